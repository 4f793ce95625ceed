// While nothing changes, the last picture is left standing; any change has to be in the very next one.
#include "engine/render/AmbientOcclusion.h"
#include "engine/render/Light.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/MeshLevels.h"
#include "engine/render/Overlay.h"
#include "engine/render/SceneLighting.h"
#include "engine/render/gpu/DraftSize.h"
#include "engine/render/gpu/GpuObject.h"
#include "engine/render/gpu/Motion.h"
#include "engine/render/gpu/ScreenPicture.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ImageView.h"
#include "engine/ui/RawImageView.h"
#include "support/TestPicture.h"

using namespace engine;

namespace {

// Lets a test draw overlays after a camera by setting a function, and take them away by setting
// none.
struct AfterHook : Component {
    std::function<void()> call;
    void OnAfterCamera(Camera&) override {
        if (call) call();
    }
};

// A lit, textured ball over a floor that takes its shadow, a picture on the canvas, and one that a camera draws.
struct StandingPictureTest : TestPicture {
    std::shared_ptr<Texture> texture = std::make_shared<Texture>(Image(4, 4, {200, 180, 160, 255}));
    std::shared_ptr<Material> material = std::make_shared<Material>("Surface");
    // A copy of the common sphere, since tests change its positions and levels. Members are
    // initialised from top to bottom, so the mesh and the body have to stand before the ball that
    // uses them.
    std::shared_ptr<Mesh> mesh = std::make_shared<Mesh>(*Mesh::Sphere());
    std::shared_ptr<RenderTarget> target = std::make_shared<RenderTarget>(32, 32);
    Node* body = Node::Create("Body");
    MeshRenderer* ball = AddMesh(mesh, {0, 0, 0}, body);
    MeshRenderer* floor = AddMesh(Mesh::Cube(), {0, -2, 0});
    Light* light = Node::Create("Light")->Add<Light>();
    AmbientOcclusion* occlusion = camera->GetNode()->Add<AmbientOcclusion>();
    LineRenderer* line = Node::Create("Line")->Add<LineRenderer>();
    AfterHook* hook = Node::Create("Hook")->Add<AfterHook>();
    Node* canvas = Node::CreateRect("Canvas");
    ImageView* image;
    Camera* second = Node::Create("Second")->Add<Camera>();
    Node* seenBySecond = Node::Create("Small");

    // Tests count on these 160 by 120 pixels in their limits and loops.
    StandingPictureTest() : TestPicture(160, 120) {
        QualitySettings::Values().shadows = true;
        material->SetTexture(texture);
        ball->SetMaterial(material);
        floor->SetMaterial(std::make_shared<Material>("Surface"));
        floor->GetNode()->SetLocalScale({8, 0.5f, 8});
        camera->GetNode()->SetPosition({0, 1, -8});
        light->GetNode()->SetEuler({60, 20, 0});
        line->SetPoints({{-3, 2, 0}, {-1, 2, 0}});
        line->SetWidths(0.2f, 0.2f);

        canvas->Add<Canvas>();
        image = Node::CreateRect("Image", canvas)->Add<ImageView>();
        image->Rect()->SetSizeDelta({20, 20});
        image->Rect()->SetAnchoredPosition({60, 40});
        auto* shown = Node::CreateRect("Shown", canvas)->Add<RawImageView>();
        // The canvas shows what the second camera draws, so a change that this camera alone sees
        // still has to reach the screen.
        shown->SetTexture(target);
        shown->Rect()->SetSizeDelta({32, 32});
        shown->Rect()->SetAnchoredPosition({-60, 40});

        // Masks are bits: 1 stands for layer 0, 2 for layer 1. Each camera sees what the other
        // does not, so a test can tell which of them had to draw.
        camera->SetLayerMask(1);
        second->SetLayerMask(2);
        second->SetTarget(target);
        second->GetNode()->SetPosition({0, 0, -3});
        AddMesh(Mesh::Cube(), {0, 0, 0}, seenBySecond)->SetMaterial(Flat(Color(1, 0, 0)));
        // Comes after the cube was added below the node, so that the cube changes its layer as
        // well.
        seenBySecond->SetLayerWithChildren(1);
    }

    // Adds up the cameras that were drawn in so many frames. Zero means that the last picture was
    // left standing.
    int CamerasOf(int frames) {
        int count = 0;
        for (; frames > 0; --frames) {
            Step();
            count += Graphics::Statistics().cameras;
        }
        return count;
    }
    Image Drawn() {
        Step();
        return Screen::Read();
    }
    // The same without anything that was left standing.
    Image DrawnAnew() {
        // Flipping the lowest bit makes another setting, which nothing kept fits any more; the
        // second flip restores it. The picture is then drawn once more, so that what is returned
        // was made under the old setting.
        QualitySettings::Values().textureLimit ^= 1;
        Step();
        QualitySettings::Values().textureLimit ^= 1;
        return Drawn();
    }
};

}  // namespace

TEST_F(StandingPictureTest, AnyChangeIsInTheNextPicture) {
    // The changes add up: each starts from what the ones before have left. Their order counts, as
    // "one less" destroys the camera that "one more camera" made, and the last ones leave hardly
    // anything to be seen.
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"a node moves",
         [&] {
             ball->GetNode()->SetLocalPosition({0.5f, 0, 0});
         }},
        {"its parent turns",
         [&] {
             body->SetEuler({0, 90, 0});
         }},
        {"the camera moves",
         [&] {
             camera->GetNode()->SetPosition({0, 1, -7});
         }},
        {"the lens", [&] { camera->SetFieldOfView(50); }},
        {"the background", [&] { camera->SetBackgroundColor(Color(0.2f, 0.3f, 0.4f)); }},
        {"a background picture", [&] { camera->SetBackgroundPicture(texture); }},
        {"pixels of a texture",
         [&] {
             // Replaces 2 by 2 pixels in the middle of the texture, not the texture itself.
             texture->SetPixels(Image(2, 2, {0, 0, 255, 255}), 1, 1);
         }},
        {"a colour", [&] { material->SetColor(Color(0.5f, 1, 0.5f)); }},
        {"a keyword",
         [&] { material->SetColor("_EmissionColor", Color(0.3f, 0, 0)), material->EnableKeyword("_EMISSION"); }},
        {"another material", [&] { floor->SetMaterial(material); }},
        {"a second layer",
         [&] {
             ball->SetMaterials({material, Flat(Color(0, 0, 1, 0.5f))});
         }},
        {"a shape",
         [&] {
             // The mesh keeps its object and its number of triangles; only its contents change, so
             // comparing pointers would not be enough to notice.
             std::vector<Vector3> positions = mesh->Positions();
             for (Vector3& position : positions) position.y *= 1.5f;
             mesh->SetPositions(std::move(positions));
         }},
        {"normals", [&] { mesh->SetNormals(std::vector<Vector3>(mesh->Positions().size(), Up)); }},
        {"the light turns",
         [&] {
             light->GetNode()->SetEuler({40, -40, 0});
         }},
        {"its colour", [&] { light->SetColor(Color(1, 0.5f, 0.5f)); }},
        {"its strength", [&] { light->SetIntensity(0.5f); }},
        {"the light all around",
         [&] {
             SceneLighting::Values().ambientSource = AmbientSource::Color;
             SceneLighting::Update();
         }},
        {"occlusion", [&] { occlusion->SetValue(OcclusionValue::Radius, 20); }},
        {"no occlusion", [&] { occlusion->SetEnabled(false); }},
        {"no shadows", [&] { QualitySettings::Values().shadows = false; }},
        {"smooth edges", [&] { QualitySettings::Values().antiAliasing = 4; }},
        {"a line",
         [&] {
             line->SetPoint(1, {0, 2.5f, 0});
         }},
        {"what another camera sees",
         [&] {
             seenBySecond->SetEuler({0, 0, 45});
         }},
        {"a stamp on its target",
         [&] {
             // The camera is switched off along with it, or it would draw over the stamp.
             target->SetPixels(Image(8, 8, {0, 255, 0, 255})), second->SetEnabled(false);
         }},
        {"a colour on the canvas", [&] { image->SetColor(Color(1, 1, 0)); }},
        {"a place on the canvas",
         [&] {
             image->Rect()->SetAnchoredPosition({50, 40});
         }},
        {"an overlay", [&] { hook->call = [] {
                                 Overlay::DrawLines({{{-2, 0, -2}, White}, {{2, 0, -2}, White}});
                             }; }},
        {"another overlay",
         [&] { hook->call = [] {
                   // Differs from the overlay before in the height of a single point, with just as
                   // many lines.
                   Overlay::DrawLines({{{-2, 0.3f, -2}, White}, {{2, 0, -2}, White}});
               }; }},
        {"no overlay", [&] { hook->call = nullptr; }},
        {"one more camera",
         [&] {
             auto* over = Node::Create("Over")->Add<Camera>();
             // Clears the depth alone, so the picture of the first camera stays beneath. Its order
             // puts it after that one.
             over->SetClear(CameraClear::Depth);
             over->SetLayerMask(2);
             over->SetOrder(1);
             over->GetNode()->SetPosition({0, 0, -6});
         }},
        {"one less", [&] { FindNode("Over")->Destroy(); }},
        {"a layer", [&] { floor->GetNode()->SetLayer(5); }},
        {"a renderer", [&] { line->SetEnabled(false); }},
        {"a node", [&] { body->SetActive(false); }},
        {"the screen", [&] { Device::SetResolution(120, 120, false); }},
        {"no camera", [&] { camera->SetEnabled(false); }},
    };
    for (const auto& [name, change] : changes) {
        // Lets the change before this one settle, so that the two pictures differ by one change
        // alone.
        Step();
        const Image before = Drawn();
        change();
        const Image after = Drawn();
        // Proves that the change can be seen at all. Without this, the comparison below would also
        // hold for a change that has no effect.
        EXPECT_FALSE(before == after) << name;
        // Finds anything that was kept although it no longer fits.
        EXPECT_TRUE(after == DrawnAnew()) << name;
    }
}

TEST_F(StandingPictureTest, WhatStaysTheSameIsNotDrawnAgain) {
    Step();
    // The frame above has drawn everything; from then on no camera has work.
    EXPECT_EQ(CamerasOf(3), 0);
    const Image still = Screen::Read();
    image->SetColor(Color(1, 0, 0));
    EXPECT_EQ(CamerasOf(2), 0) << "a canvas lies over the picture";
    image->SetColor(White);
    // Equal to the last pixel, though the canvas was drawn over the standing picture twice in
    // between.
    EXPECT_TRUE(Drawn() == still);
    seenBySecond->SetEuler({0, 0, 30});
    // One camera in three frames: the second draws its target, and the first one's picture is left
    // as it is.
    EXPECT_EQ(CamerasOf(3), 1);
    // Drawing by hand must not set off further drawing in the frames that follow.
    camera->Draw();
    EXPECT_EQ(CamerasOf(3), 0);
}

TEST_F(StandingPictureTest, WhatLiesOnSolidSurfacesChangesWithoutThemBeingDrawn) {
    GpuContext::SetSoftware(true);
    QualitySettings::Values().antiAliasing = 4;
    const auto veil = Flat(Color(0, 0, 1, 0.5f));
    Material tint("Somavista/Highlight"), mask("Custom/Outline Mask"), outline("Custom/Outline Fill");
    MeshRenderer* small = AddMesh(Mesh::Cube(), {0.6f, -0.4f, 0});  // partly inside the ball
    small->SetMaterial(veil);
    // Refers to the three local materials, so the hook must not keep it beyond the test; "it goes"
    // removes it. The layers are drawn in the order mask, outline, tint.
    const auto highlight = [&] {
        for (const Material* layer : {&mask, &outline, &tint})
            Overlay::DrawMesh(*Mesh::Cube(), floor->Placement(), *layer);
    };
    const std::pair<const char*, std::function<void()>> changes[] = {
        {"a veil pulses", [&] { veil->SetColor("_TintColor", Color(1, 0, 0, 0.8f)); }},
        {"it moves under the canvas",
         [&] {
             small->GetNode()->SetPosition({4.6f, 4, 0});
         }},
        {"an outline comes", [&] { hook->call = highlight; }},
        {"its tint pulses", [&] { tint.SetColor(Color(1, 0, 1, 0.3f)); }},
        {"it goes", [&] { hook->call = nullptr; }},
        {"the veil goes", [&] { small->SetEnabled(false); }},
    };
    Step();
    for (const auto& [name, change] : changes) {
        const Image before = Drawn();
        change();
        const Image after = Drawn();
        // Fewer triangles than the ball alone has: the ball was not drawn again. The numbers are
        // those of the last frame, so they have to be read before DrawnAnew draws everything.
        EXPECT_LT(Graphics::Statistics().triangles, mesh->TriangleCount()) << name;
        EXPECT_FALSE(before == after) << name;
        EXPECT_TRUE(after == DrawnAnew()) << name;
    }
}

TEST_F(StandingPictureTest, APulseIsDrawnForOneBeatAndThenRepeated) {
    GpuContext::SetSoftware(true);
    QualitySettings::Values().antiAliasing = 4;
    const auto veil = Flat(White), other = Flat(Color(0, 1, 0, 0.5f));
    AddMesh(Mesh::Cube(), {0.6f, -0.4f, -1})->SetMaterial(veil);
    AddMesh(Mesh::Cube(), {-1.2f, -0.4f, -1})->SetMaterial(other);
    // Steps 0, 1 and 2 give an alpha of 0.2, 0.4 and 0.6.
    const auto pulse = [&](std::size_t step) { veil->SetColor("_TintColor", Color(1, 0, 0, 0.2f * float(step + 1))); };
    std::vector<Image> beat;
    // The pictures to compare with, each drawn without anything kept.
    for (std::size_t step = 0; step < 3; ++step) pulse(step), beat.push_back(DrawnAnew());
    for (int round = 0; round < 3; ++round)
        for (std::size_t step = 0; step < 3; ++step) {
            pulse(step);
            EXPECT_TRUE(Drawn() == beat[step]) << round << step;
            // The first round draws each step once. In the second and third the same colours come
            // back, and the kept pictures are shown without any camera.
            EXPECT_EQ(Graphics::Statistics().cameras, round == 0 ? 1 : 0);
        }

    // One change in what shows through and one in a solid surface. Either makes the kept pictures
    // of the beat useless.
    const std::function<void()> changes[] = {[&] { other->SetColor("_TintColor", Color(0, 0, 1, 0.5f)); },
                                             [&] { material->SetColor(Color(0.5f, 1, 0.5f)); }};
    for (const auto& change : changes) {
        // After 0, 1 and 2 are drawn, the second 0 comes from what was kept. The change then has
        // to be seen although the pulse itself stands at a step that is known.
        for (const std::size_t step : {0, 1, 2, 0}) pulse(step), Step();  // the last one is repeated
        change();
        const Image after = Drawn();
        EXPECT_TRUE(after == DrawnAnew());
    }
}

TEST_F(StandingPictureTest, AMovingPictureIsADraftAndTheWholeOneFadesIn) {
    GpuContext::SetSoftware(true);
    QualitySettings::Values().antiAliasing = 4;
    const auto move = [&](float to) {
        camera->GetNode()->SetPosition({to, 1, -8});
        Step();
    };
    // Drawn before drafts are allowed, so this is the finished picture that later ones are
    // measured by.
    move(1);
    const Image whole = Screen::Read();
    // Adds up how far the green of the picture on show is from the finished one; 0 means that it
    // has arrived. Latest gives what is on show, drafts included, whereas Screen::Read would not.
    const auto missing = [&] {
        const Image shown = ScreenPicture::Latest().Pixels();
        int sum = 0;
        for (std::size_t i = 0; i < shown.Pixels().size(); ++i)
            sum += std::abs(shown.Pixels()[i].g - whole.Pixels()[i].g);
        return sum;
    };

    Motion::SetAllowsDrafts(true);
    // Ends where the finished picture was taken, so that what differs is the draft's roughness and
    // not the view.
    move(-2), move(0), move(1);
    const int ofDraft = missing();
    EXPECT_GT(ofDraft, 0);
    // On average less than 3 of 255 for each pixel.
    EXPECT_LT(ofDraft, 160 * 120 * 3) << "it is the same scene";
    int cameras = 0;
    for (int frame = 0, before = ofDraft; frame < 30; ++frame) {
        cameras += CamerasOf(1);
        // exchange hands out the difference of the frame before and stores the present one. No
        // frame may take more than a third of the way, so the picture fades in and does not jump.
        EXPECT_LT(std::abs(std::exchange(before, missing()) - missing()), ofDraft / 3) << frame;
    }
    EXPECT_EQ(missing(), 0);
    // As many draws as antiAliasing asks for; in the other frames of the 30 the picture only fades
    // or stands.
    EXPECT_EQ(cameras, 4) << "one turn after the other";

    move(0), move(1);
    EXPECT_TRUE(Screen::Read() == whole) << "what is read is never a draft";
}

TEST_F(StandingPictureTest, APictureOnACanvasIsRoughOnlyWhileItMoves) {
    GpuContext::SetSoftware(true);
    QualitySettings::Values().antiAliasing = 4;
    const auto turn = [&](float to) {
        seenBySecond->SetEuler({0, to, 20});
        Step();
        return target->Pixels();
    };
    // The finished picture of this angle, taken while drafts are not yet allowed.
    const Image whole = turn(30);
    Motion::SetAllowsDrafts(true);
    // Sets the cube in motion, so that the third turn, back to 30 degrees, is drawn as a draft.
    turn(10), turn(20);
    EXPECT_FALSE(turn(30) == whole);
    // At most one draw for the target and four for the picture that shows it, in all 30 frames.
    EXPECT_LE(CamerasOf(30), 5) << "the whole one comes once, and the other camera's in its turns";
    EXPECT_TRUE(target->Pixels() == whole);
}

// Threads thinner than a pixel are in some of the turns only.
TEST_F(StandingPictureTest, NothingStaysOfWhatIsTakenAway) {
    GpuContext::SetSoftware(true);
    QualitySettings::Values().antiAliasing = 4;
    Motion::SetAllowsDrafts(true);
    // Everything that could cover a leftover or be taken for one goes first.
    for (Node* node : {floor->GetNode(), line->GetNode(), canvas}) node->SetActive(false);
    occlusion->SetEnabled(false);
    Node* threads = Node::Create("Threads");
    for (int i = 0; i < 40; ++i) {
        // The odd distance puts each thread at another fraction of a pixel, and the angles run
        // from 0 to 18 degrees, so that different turns catch different threads.
        MeshRenderer* thread = AddMesh(Mesh::Cube(), {-4 + 0.2013f * float(i), 2.5f, 0}, threads);
        thread->SetMaterial(material);
        thread->GetNode()->SetLocalScale({0.01f, 2, 0.01f});
        thread->GetNode()->SetEuler({0, 0, 3.0f * float(i % 7)});
    }
    for (const bool isThere : {true, false}) {
        threads->SetActive(isThere);
        // Long enough for all turns, first with the threads and then without them.
        CamerasOf(30);
    }
    // Taken before DrawnAnew, which draws without anything kept and so shows what should be there.
    const Image after = ScreenPicture::Latest().Pixels();
    EXPECT_TRUE(after == DrawnAnew());
}

// A slow machine gets coarser drafts, in steps that only go down while something moves.
TEST(DraftSize, FitsTheFrameWithoutTrembling) {
    DraftSize size;
    // Plays a movement of 60 frames and returns the share that it ended with. Rest tells that the
    // movement is over, and the share is read before it, since rest may change it.
    const auto move = [&](double secondsAtFullSize, double secondsAtAnySize = 0) {
        float finest = size.Share();
        for (int frame = 0; frame < 60; ++frame) {
            // The share is that of a side, so the work on pixels goes with its square: 0.6 of the
            // side leaves 0.36 of the time. The second part costs the same at any size.
            const double seconds = secondsAtAnySize + secondsAtFullSize * size.Share() * size.Share();
            size.Note(seconds * (frame % 7 == 3 ? 4 : 1));  // others work, too
            // The first frame may start higher than the last movement ended, which is why it is
            // left out.
            if (frame > 0) EXPECT_LE(size.Share(), finest) << frame;
            finest = size.Share();
        }
        size.Rest();
        return finest;
    };
    EXPECT_EQ(move(0.008), 1);
    // At a share of 0.6 the 30 milliseconds become about 11.
    const float slow = move(0.03);
    EXPECT_LT(slow, 0.7f);
    EXPECT_GT(slow, 0.5f);
    EXPECT_EQ(move(0.03), slow) << "the next move looks the same";
    // Even a second for each frame does not push the share below 0.4.
    EXPECT_GE(move(1), 0.4f) << "one still sees what turns";
    // The share rises only between movements, so a first quick one has to show that there is time
    // before the next is back at full size.
    move(0.005);
    EXPECT_EQ(move(0.005), 1);
    move(0.002, 0.02);
    // Of 22 milliseconds only 2 depend on the pixels.
    EXPECT_EQ(move(0.002, 0.02), 1) << "fewer pixels would spare nothing";
    EXPECT_LT(move(0.04, 0.002), 0.7f);
}

TEST_F(StandingPictureTest, ADraftFromAfarTakesFewerTrianglesAndSoDoesWhatLiesOnThem) {
    GpuContext::SetSoftware(true);
    mesh->SetLevels(MakeMeshLevels(*mesh));
    material->SetColor(Color(0, 1, 0));
    camera->SetLayerMask(1);
    floor->SetEnabled(false);
    Motion::SetAllowsDrafts(true);
    const auto drawFrom = [&](float distance) {
        camera->GetNode()->SetPosition({0, 0, -distance});
        Step();
        return Graphics::Statistics().triangles;
    };
    // The first position sets the camera in motion; the next one is then drawn as a draft.
    drawFrom(20);
    EXPECT_LT(drawFrom(21), mesh->TriangleCount() * 3 / 4);
    // From near, the ball must keep its shape: the triangles that face the camera have to be there
    // in number.
    EXPECT_GE(drawFrom(1.2f), mesh->TriangleCount() / 4) << "of all that do not face away";

    const auto cover = Flat(Color(1, 0, 0));
    // Draws the same mesh at the same place once more, in red. If it took another level than the
    // ball beneath, green would show through between the two shapes.
    hook->call = [&] { Overlay::DrawMesh(*mesh, ball->Placement(), *cover); };
    drawFrom(21);
    const Image covered = ScreenPicture::Latest().Pixels();
    // A pixel with more green than red is a piece of the ball that the cover missed.
    EXPECT_TRUE(std::ranges::none_of(covered.Pixels(), [](Color32 pixel) { return pixel.g > pixel.r; }));
}

// With or without a graphics card.
TEST_F(StandingPictureTest, WhatIsNearIsRoundAndSoIsWhatLiesOnIt) {
    material->SetColor(Color(0, 1, 0));
    floor->SetEnabled(false);
    const auto cover = Flat(Color(1, 0, 0));
    for (const bool isSoftware : {false, true}) {
        GpuContext::SetSoftware(isSoftware);
        // The cover of the round before would otherwise be counted among the triangles.
        hook->call = {};
        camera->GetNode()->SetPosition({0, 0, -20});
        Step();
        const auto fromAfar = Graphics::Statistics().triangles;
        camera->GetNode()->SetPosition({0, 0, -1.2f});
        Step();
        // The same ball gets more than twice the triangles when the camera comes from 20 to 1.2.
        EXPECT_GT(Graphics::Statistics().triangles, 2 * fromAfar);
        hook->call = [&] { Overlay::DrawMesh(*mesh, ball->Placement(), *cover); };
        Step();
        const Image covered = ScreenPicture::Latest().Pixels();
        EXPECT_TRUE(std::ranges::none_of(covered.Pixels(), [](Color32 pixel) { return pixel.g > pixel.r; }));
    }
}

TEST_F(StandingPictureTest, ADraftKeepsWhatIsPainted) {
    GpuContext::SetSoftware(true);
    Image squares(1024, 1024);
    // Red and blue squares of 64 pixels, 16 in a row. A draft that takes too small a level of the
    // texture would blend them to purple.
    for (int y = 0; y < 1024; ++y)
        for (int x = 0; x < 1024; ++x)
            squares.At(x, y) = (x / 64 + y / 64) % 2 ? Color32{255, 0, 0} : Color32{0, 0, 255};
    material->SetTexture(std::make_shared<Texture>(std::move(squares), TextureOptions{.mipmaps = true}));
    floor->SetEnabled(false);
    Motion::SetAllowsDrafts(true);
    // Two positions, so that the second picture is one of a movement.
    for (const float distance : {4.0f, 4.1f}) {
        camera->GetNode()->SetPosition({0, 0, -distance});
        Step();
    }
    const Image draft = ScreenPicture::Latest().Pixels();
    int mixed = 0, all = 0;
    for (const Color32 pixel : draft.Pixels()) {
        const int least = std::min(pixel.r, pixel.b), most = std::max(pixel.r, pixel.b);
        // Leaves out pixels that are not of the squares: those with green in them and the dark
        // ones.
        if (pixel.g > 40 || most < 60) continue;
        // Counts as blended if the weaker of red and blue is more than half the stronger: 120
        // beside 200 does, 90 beside 200 does not.
        ++all, mixed += 2 * least > most;
    }
    // Enough pixels of the ball have to be left for the ratio to say anything.
    EXPECT_GT(all, 300);
    EXPECT_LT(mixed, all / 3);
}

// A green ball behind a wall: it takes no time, and is there in the very frame in which it can be seen.
TEST_F(StandingPictureTest, ADraftLeavesOutOnlyWhatNobodySees) {
    GpuContext::SetSoftware(true);
    material->SetColor(Color(0, 1, 0));
    camera->SetLayerMask(1);
    floor->SetEnabled(false);
    MeshRenderer* wall = AddMesh(Mesh::Cube(), {0, 0, -2});
    wall->SetMaterial(std::make_shared<Material>("Surface"));
    wall->GetNode()->SetLocalScale({1.5f, 1.5f, 0.1f});
    Motion::SetAllowsDrafts(true);
    const auto greenIn = [](const Image& picture) {
        // The margin of 40 keeps greyish pixels out of the count.
        return std::ranges::count_if(picture.Pixels(), [](Color32 pixel) { return pixel.g > pixel.r + 40; });
    };
    const auto drawFrom = [&](float side) {
        camera->GetNode()->SetPosition({side, 0, -8});
        Step();
        // Read before Screen::Read, which may draw the whole picture and would then change the
        // numbers.
        const auto triangles = Graphics::Statistics().triangles;
        const auto green = greenIn(ScreenPicture::Latest().Pixels());
        // Compares the green on show with that of the whole picture. The allowance grows with the
        // count, since a draft's edges are rougher, but a ball that comes a frame late would
        // exceed it.
        EXPECT_NEAR(green, greenIn(Screen::Read()), 12 + green / 10) << side;
        return triangles;
    };
    drawFrom(0);
    // Fewer triangles than a single cube has, so the ball cannot be among them.
    EXPECT_LT(drawFrom(0.01f), Mesh::Cube()->TriangleCount()) << "the ball is left out";
    // Small steps, so that the frame in which the ball first looks out from behind the wall is
    // among them.
    for (float side = 0; side < 5; side += 0.1f) drawFrom(side);
    EXPECT_GT(drawFrom(5), mesh->TriangleCount() / 8) << "of all, but for what lies between the pixels";
    // Shows the ball and hides it again, so that it is left out at the moment the wall disappears.
    // The camera hardly moves then, and the ball has to come back in that very frame.
    drawFrom(0), drawFrom(0.01f), drawFrom(5), drawFrom(0), drawFrom(0.01f);
    wall->SetEnabled(false);
    EXPECT_GT(drawFrom(0.02f), mesh->TriangleCount() / 8);
}

// A further layer, which nobody sees, makes a draft draw each for itself.
TEST_F(StandingPictureTest, ADraftDrawsManyMaterialsTogetherAndShowsTheSame) {
    GpuContext::SetSoftware(true);
    Motion::SetAllowsDrafts(true);
    floor->SetEnabled(false);
    canvas->SetActive(false);
    std::vector<MeshRenderer*> balls{ball};
    const auto add = [&](const char* shader, Vector3 position, Color color) {  // all stand in one place, as a body's do
        const auto moved = std::make_shared<Mesh>(*mesh);
        std::vector<Vector3> positions = mesh->Positions();
        for (Vector3& each : positions) each += position;
        moved->SetPositions(std::move(positions));
        balls.push_back(AddMesh(moved, {0, 0, 0}, body));
        balls.back()->SetMaterial(std::make_shared<Material>(shader));
        // The material was made for this ball alone, so the colour does not reach the others.
        balls.back()->SharedMaterials()[0]->SetColor(color);
        return balls.back();
    };
    add("Surface", {1.2f, 0, 0}, {0.2f, 0.8f, 0.3f})->SharedMaterials()[0]->SetFloat("_Glossiness", 0.8f);
    const auto& glowing = add("Surface", {-1.2f, 0, 0}, {0.3f, 0.2f, 0.8f})->SharedMaterials()[0];
    glowing->SetColor("_EmissionColor", {0.4f, 0.1f, 0});
    glowing->EnableKeyword("_EMISSION");
    // A negative scale mirrors the mesh and turns its triangles the other way round. Such a ball
    // cannot simply share a draw with the others, which is where the two sides in the count below
    // come from.
    add("Surface", {0, 1.2f, 0}, {0.8f, 0.2f, 0.3f})->GetNode()->SetLocalScale({-1, 1, 1});
    add("Custom/Veil", {0.4f, 0.3f, -1.2f}, {0.9f, 0.9f, 1, 0.4f})->SharedMaterials()[0]->SetFloat("_Edge", 0.5f);
    add("Custom/Veil", {-0.8f, 0, -2}, {1, 0.5f, 0.5f, 0.3f})->GetNode()->SetLocalScale({-1, 1, 1});
    // Three moves that end at the same height each time, so that both pictures are drafts from one
    // and the same place.
    const auto draft = [&] {
        for (const float to : {0.9f, 0.95f, 1.0f}) {
            camera->GetNode()->SetPosition({0, to, -8});
            Step();
        }
        return ScreenPicture::Latest().Pixels();
    };
    draft(), CamerasOf(60);  // while nothing changes, the next ones are made ready
    const Image together = draft();
    // Has to be read here, as the next draft replaces the numbers.
    const int calls = Graphics::Statistics().drawCalls;
    // Adds the unseen further layer to each ball, so the picture should look the same but be drawn
    // one by one.
    for (MeshRenderer* each : balls) each->SetMaterials({each->SharedMaterials()[0], Flat(Clear)});
    const Image apart = draft();
    EXPECT_LE(calls, 5) << "two sides of solid surfaces, what shows through, a line, and what the other camera sees";
    EXPECT_GE(Graphics::Statistics().drawCalls, std::ssize(balls));
    int most = 0;
    for (std::size_t i = 0; i < apart.Pixels().size(); ++i) {
        const Color32 a = apart.Pixels()[i], b = together.Pixels()[i];
        most = std::max({most, std::abs(a.r - b.r), std::abs(a.g - b.g), std::abs(a.b - b.b)});
    }
    // The two ways may round differently, hence up to 6 of 255 in any channel, but no more in any
    // pixel.
    EXPECT_LE(most, 6);
    Save("draft-together");
}

TEST_F(StandingPictureTest, APictureThatStandsRefinesItselfAndIsThenLeftAlone) {
    GpuContext::SetSoftware(true);
    QualitySettings::Values().antiAliasing = 4;
    // Without the line and the second camera, the counts of cameras below are those of the main
    // one alone.
    line->SetEnabled(false);
    second->SetEnabled(false);
    const auto veil = Flat(Color(0, 0, 1, 0.5f));
    AddMesh(Mesh::Cube(), {3, 0, 0})->SetMaterial(veil);
    const auto paint = [&](Color color) { material->SetColor(color); };
    paint(Color(0, 1, 0));
    // The finished pictures of both colours are taken before drafts are allowed.
    const Image green = Drawn();
    paint(White);
    const Image white = Drawn();
    Motion::SetAllowsDrafts(true);
    Step(), Step();
    // mismatch stops at the first pair that differs, and reaches the end only if there is none.
    const auto differing = [](const Image& a, const Image& b) {
        return std::ranges::mismatch(a.Pixels(), b.Pixels()).in1 != a.Pixels().end();
    };
    EXPECT_FALSE(differing(ScreenPicture::Latest().Pixels(), white));

    paint(Color(0, 1, 0));
    Step();
    const Image first = ScreenPicture::Latest().Pixels();
    EXPECT_TRUE(differing(first, green)) << "edges are still rough";
    // True if neither the pixel nor its eight neighbours differ between the two finished pictures.
    // The neighbours count because a rough edge can reach one pixel further.
    const auto stays = [&](int x, int y) {
        for (int i = 0; i < 9; ++i)
            if (white.At(x + i % 3 - 1, y + i / 3 - 1) != green.At(x + i % 3 - 1, y + i / 3 - 1)) return false;
        return true;
    };
    // Leaves out the outermost pixels, whose neighbours would lie outside the 160 by 120.
    for (int y = 1; y < 119; ++y)
        for (int x = 1; x < 159; ++x)
            if (stays(x, y)) {
                // Stops at the first pixel that fails, which spares thousands of lines that say
                // the same.
                ASSERT_EQ(first.At(x, y), white.At(x, y)) << "what has not changed must not flicker";
            }
    veil->SetColor("_TintColor", Color(1, 0, 0, 0.5f));
    EXPECT_EQ(CamerasOf(1), 1) << "a pulse meanwhile";
    veil->SetColor("_TintColor", Color(0, 0, 1, 0.5f));
    // With the draw after the paint and the one during the pulse this makes four, as many as
    // antiAliasing asks for: the pulse did not make the refinement start over.
    EXPECT_EQ(CamerasOf(20), 2);
    EXPECT_FALSE(differing(ScreenPicture::Latest().Pixels(), green));
    EXPECT_EQ(CamerasOf(5), 0);
}

// Four turns give each pixel at an edge a fifth of the way between its sides: none is darker or brighter than both.
TEST_F(StandingPictureTest, NoEdgeGetsARim) {
    GpuContext::SetSoftware(true);
    QualitySettings::Values().antiAliasing = 4;
    const auto side = [](Color32 pixel) { return std::array{pixel.r, pixel.g, pixel.b, pixel.a}; };
    const auto tilted = std::make_shared<RenderTarget>(64, 64);
    second->SetTarget(tilted);
    // Nothing lies behind the cube, so the alpha of a pixel tells how much of it the cube covers.
    second->SetBackgroundColor(Clear);
    // Tilted, so that the edges run across pixels instead of along them.
    seenBySecond->SetEuler({0, 0, 20});
    Step();
    const Image picture = tilted->Pixels();
    int mixed = 0;
    for (const Color32 pixel : picture.Pixels()) {
        EXPECT_EQ(side(pixel), side({pixel.a, 0, 0, pixel.a}));  // red, multiplied with its alpha
        mixed += pixel.a > 0 && pixel.a < 255;
    }
    // Without enough half-covered pixels the check above would hold for hard edges too and prove
    // nothing.
    EXPECT_GT(mixed, 60);
}
