/*
 * Draws small scenes into a window of 400 by 300 pixels and reads the pixels back, to check
 * blending, order, depth, overlays, canvases, shadows and shaders. A test builds nodes and
 * materials, calls Step for a frame and then looks at chosen points or counts exact colours. Hooks
 * draw overlays after a camera, and they often hold references to a test's local variables, which
 * must therefore outlive the frames that use them. Quality settings, global shader values and the
 * software switch are shared state that the tests set before stepping.
 */
#include <gmock/gmock.h>

#include "engine/app/Window.h"
#include "engine/render/AmbientOcclusion.h"
#include "engine/render/CanvasPainter.h"
#include "engine/render/Light.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/Overlay.h"
#include "engine/render/RenderTarget.h"
#include "engine/render/Shader.h"
#include "engine/render/gpu/ShaderPrograms.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ImageView.h"
#include "engine/ui/RawImageView.h"
#include "support/TestPicture.h"

using namespace engine;
using testing::ElementsAre;

namespace {

// Dark is opaque black, the colour of the test camera's background wherever nothing is drawn.
constexpr Color32 Red{255, 0, 0, 255}, Green{0, 255, 0, 255}, Blue{0, 0, 255, 255}, Dark{0, 0, 0, 255};

// Calls back after each camera.
struct AfterHook : Component {
    std::function<void(Camera&)> call;
    void OnAfterCamera(Camera& camera) override {
        // The function is set after the component has been added, so until then it may be empty.
        if (call) call(camera);
    }
};

struct DrawingTest : TestPicture {
    // The blend factors 1 and 0 let the new colour replace the old one, and the depth is written.
    // Queue 2000 makes scene order decide among these materials, until one of them gets a higher
    // number.
    static std::shared_ptr<Material> Solid(Color color) {
        auto material = Flat(color);
        material->SetFloat("_SrcBlend", 1);
        material->SetFloat("_DstBlend", 0);
        material->SetFloat("_ZWrite", 1);
        material->SetQueue(2000);
        return material;
    }

    static AfterHook* AddHook(std::function<void(Camera&)> call) {
        auto* hook = Node::Create("Hook")->Add<AfterHook>();
        hook->call = std::move(call);
        return hook;
    }

    static Node* AddImage(std::string_view name, Vector2 size, Vector2 place) {
        // The images of a test share one canvas, made on first use. The variable outlives the
        // test, so the check makes a new canvas once the reference holds no node any more.
        static Ref<Node> canvas;
        if (!canvas) {
            canvas = Node::CreateRect("Canvas");
            canvas->Add<Canvas>();
        }
        Node* node = Node::CreateRect(name, canvas);
        // With anchors and pivot in the corner, place is the image's lower left corner and size
        // its extent, which lets the tests name pixels directly. The node has no graphic yet; the
        // caller adds one.
        node->Rect()->SetAnchors({0, 0}, {0, 0});
        node->Rect()->SetPivot({0, 0});
        node->Rect()->SetSizeDelta(size);
        node->Rect()->SetAnchoredPosition(place);
        return node;
    }

    // A material is cut out, blended or premultiplied, never two of them.
    static bool HasSeveralModes(const Shader& shader, std::uint64_t keywords) {
        // Bit i of keywords switches on the shader's keyword i. If those at bits 0 and 2 both
        // begin with _ALPHA, the set 5 has two modes and is left out.
        int modes = 0;
        for (std::size_t i = 0; i < shader.Keywords().size(); ++i)
            modes += (keywords >> i & 1) && shader.Keywords()[i].starts_with("_ALPHA");
        return modes > 1;
    }

    static int CountOf(const Image& image, Color32 color) {
        // Pixels must match in all four channels, so mixed edge pixels count for no colour.
        return static_cast<int>(std::count(image.Pixels().begin(), image.Pixels().end(), color));
    }
};

}  // namespace

TEST_F(DrawingTest, LayersLieOnAllPartsInListOrder) {
    const auto half = [](float x) { return Mesh::Part{Mesh::Quad(), glm::translate(Matrix4(1), {x, 0, 0})}; };
    const std::shared_ptr<Mesh> halves = Mesh::Combine({half(-0.5f), half(0.5f)}, false);
    const Color colors[] = {{1, 0, 0, 0.5f}, {0, 1, 0, 0.5f}, {0, 0, 1, 0.5f}, {1, 1, 0, 0.5f}, {0, 1, 1, 0.5f}};
    MaterialList layers{Flat(Black), Flat(Black)};
    Color expected = Black;
    for (const Color color : colors) {
        layers.push_back(Flat(color));
        // Half transparent layers mix evenly with what is below, so the order shows in the result.
        // The five layers over black end at (0.28, 0.81, 0.63), with the last colour weighing
        // most.
        expected = Lerp(expected, color, 0.5f);
    }
    MeshRenderer* quad = AddMesh(halves, {0, 0, 0});
    quad->GetNode()->SetLocalScale(Vector3(4));
    quad->SetMaterials(layers);
    Step();
    const Color32 wanted = expected.To32();
    // The two points lie left and right of the middle, one on each part of the mesh. The first two
    // materials belong to the parts, and the five others must cover both alike.
    for (const Color32 shown : {At(180, 150), At(220, 150)})
        for (const auto& [a, b] : {std::pair(shown.r, wanted.r), {shown.g, wanted.g}, {shown.b, wanted.b}})
            EXPECT_NEAR(a, b, 2);
}

// One mesh cannot be sorted by distance: without its depth, the farther quad would shine through the nearer one.
TEST_F(DrawingTest, WhatIsSeeThroughWithADepthShowsItsNearestSurface) {
    const auto quad = [](float z) { return Mesh::Part{Mesh::Quad(), glm::translate(Matrix4(1), {0, 0, z})}; };
    const auto red = Flat({1, 0, 0, 0.5f});
    red->SetInt("_ZWrite", 1);
    MeshRenderer* pane = AddMesh(Mesh::Quad(), {0, 0, 0});
    pane->GetNode()->SetLocalScale(Vector3(4));
    pane->SetMaterial(red);
    for (const float first : {-0.5f, 0.5f}) {
        pane->SetMesh(Mesh::Combine({quad(first), quad(-first)}, true));
        Step();
        // One half transparent layer over black gives 0.5. If both quads were blended it would be
        // 0.75. Both triangle orders are tried, since the one with the far quad first is the
        // harder case.
        EXPECT_NEAR(At(200, 150).r, Color(0.5f, 0, 0).To32().r, 2);
    }
}

// A red wall that faces us, and a green one behind it that faces away.
TEST_F(DrawingTest, WhatIsSeeThroughFromBothSidesShowsItsFarWallsBehindTheNearOnes) {
    const auto wall = [](float u, Vector3 place, float scale) {
        // The quad is copied because the shared mesh must keep its own texture coordinates. All
        // vertices get the same u, so a wall has a single colour: 0.25 is the middle of the red
        // texel, 0.75 that of the green one.
        auto mesh = std::make_shared<Mesh>(*Mesh::Quad());
        mesh->SetUV(std::vector<Vector2>(mesh->Positions().size(), {u, 0.5f}));
        return Mesh::Part{mesh, glm::scale(glm::translate(Matrix4(1), place), {scale, 1, scale})};
    };
    // A scale of -1 in both x and z is half a turn about y, so the far wall shows us its back
    // without being mirrored.
    const Mesh::Part near = wall(0.25f, {0, 0, -0.5f}, 1), far = wall(0.75f, {0, 0, 0.5f}, -1);
    const auto material = Flat({1, 1, 1, 0.5f});
    material->SetTexture(std::make_shared<Texture>(Image(2, 1, {Red, Green}), TextureOptions{}));
    MeshRenderer* box = AddMesh(Mesh::Quad(), {0, 0, 0});
    box->GetNode()->SetLocalScale(Vector3(4));
    box->SetMaterial(material);
    for (const auto& parts : {std::vector{near, far}, std::vector{far, near}}) {
        box->SetMesh(Mesh::Combine(parts));
        Step();
        EXPECT_NEAR(At(200, 150).r, Color(0.5f, 0, 0).To32().r, 2);
        // The green wall must be blended first and the red one over it: green is 0.5 and then
        // halved to 0.25, red stays 0.5. This must hold for either order of the parts.
        EXPECT_NEAR(At(200, 150).g, Color(0, 0.25f, 0).To32().g, 2);
    }
}

TEST_F(DrawingTest, OfSurfacesInTheSamePlaceTheLastInTheSceneShows) {
    Node* parent = Node::Create("Parent");
    AddMesh(Mesh::Cube(), {0, 0, 0}, parent)->SetMaterial(Solid({1, 0, 0}));
    MeshRenderer* green = AddMesh(Mesh::Cube(), {0, 0, 0}, parent);
    green->SetMaterial(Solid({0, 1, 0}));
    Step();
    EXPECT_EQ(At(200, 150), Green);
    // Both cubes have equal depth at every pixel, so the one drawn later wins. As first sibling
    // the green one is now drawn before the red.
    green->GetNode()->SetAsFirstSibling();
    Step();
    EXPECT_EQ(At(200, 150), Red);
    green->GetNode()->SetParent(nullptr);  // behind the parent
    Step();
    EXPECT_EQ(At(200, 150), Green);
    parent->SetAsLastSibling();
    Step();
    EXPECT_EQ(At(200, 150), Red);
    // The queue counts before the place in the scene: 2001 comes after 2000, although the green
    // node stands first.
    green->SharedMaterial()->SetQueue(2001);
    Step();
    EXPECT_EQ(At(200, 150), Green);
    green->GetNode()->SetActive(false);
    Step();
    EXPECT_EQ(At(200, 150), Red);
}

TEST_F(DrawingTest, ALayerNeverFlickersWhileTheCameraFlies) {
    MeshRenderer* ball = AddMesh(Mesh::Sphere(), {0, 0, 0});
    ball->GetNode()->SetLocalScale({12, 9, 10});
    ball->GetNode()->SetEuler({10, 20, 30});
    ball->SetMaterials({std::make_shared<Material>("Surface"), Solid({1, 0, 0}), Solid({0, 1, 0})});
    // The distance grows by a factor, giving 14 uneven values from 20 to about 192, so that
    // rounding of the depth falls differently each time.
    for (float distance = 20; distance <= 200; distance *= 1.19f) {
        camera->GetNode()->SetPosition({0, 0, -distance});
        Step();
        const Image picture = Screen::Read();
        const int green = CountOf(picture, Green);
        EXPECT_GT(green, 0);
        // The green material is the last layer and opaque, so every pixel must be green or
        // background. A single red, grey or mixed pixel breaks the sum.
        EXPECT_EQ(green + CountOf(picture, Dark), picture.Width() * picture.Height()) << "at distance " << distance;
    }
}

TEST_F(DrawingTest, HighlightsBehindAWallAreHiddenFullOrFaint) {
    AddMesh(Mesh::Cube(), {0, 0, 0})->SetMaterial(Flat({0, 0, 0}));
    camera->GetNode()->SetPosition({0, 0, -3});
    auto* wall = AddMesh(Mesh::Cube(), {0, 0, 0});
    wall->GetNode()->SetLocalScale({10, 10, 0.1f});
    wall->SetMaterial(std::make_shared<Material>("Surface"));
    wall->SharedMaterial()->SetColor(Black);
    const auto ball = Mesh::Sphere();
    const char* kinds[] = {"Somavista/Highlight", "Somavista/Highlight Always", "Somavista/Highlight Seethrough"};
    std::array<int, 3> behind{}, before{};
    for (int kind = 0; kind < 3; ++kind)
        for (const bool isBehind : {true, false}) {
            Material material(kinds[kind]);
            material.SetColor({1, 0, 0, 1});
            // The hook refers to this round's material and isBehind. It is destroyed before the
            // round ends, as it would otherwise draw again in the next one with references to
            // variables that are gone.
            AfterHook* hook = AddHook([&](Camera&) {
                Overlay::DrawMesh(*ball, glm::translate(Matrix4(1), {0, 0, isBehind ? 2.0f : -1.0f}), material);
            });
            Step();
            (isBehind ? behind : before)[static_cast<std::size_t>(kind)] = At(200, 150).r;
            hook->GetNode()->Destroy();
        }
    // In front of the wall all three kinds show in full red. Behind it the first disappears, the
    // second stays full and the third stays visible but below half strength.
    EXPECT_THAT(before, ElementsAre(255, 255, 255));
    EXPECT_LT(behind[0], 30);
    EXPECT_EQ(behind[1], 255);
    EXPECT_GT(behind[2], 50);
    EXPECT_LT(behind[2], 128);
}

TEST_F(DrawingTest, OutlinesAreEquallyThickAtEveryDistance) {
    Mesh ball(*Mesh::Sphere());
    ball.SetUV3(ball.Normals());
    const Material mask("Custom/Outline Mask");
    Material fill("Custom/Outline Fill");
    fill.SetColor("_OutlineColor", {0, 1, 0});
    fill.SetFloat("_OutlineWidth", 2);  // 6 of 300 pixels
    int layer = 0;
    AddHook([&](Camera&) {
        // The mask has to come before the fill. The list needs pointers of one type, so the fill,
        // which is not const, is passed as const too.
        for (const Material* material : {&mask, &std::as_const(fill)})
            Overlay::DrawMesh(ball, glm::scale(Matrix4(1), Vector3(6)), *material, layer);
    });
    const auto thickness = [&](float distance) {
        camera->GetNode()->SetPosition({0, 0, -distance});
        Step();
        // The row runs from the left edge to the middle of the picture, so it crosses the outline
        // once. Its green pixels are then the thickness.
        return CountOf(Screen::Read({0, 150, 200, 1}), Green);
    };
    EXPECT_NEAR(thickness(20), 6, 1);
    EXPECT_NEAR(thickness(200), 6, 1);
    // The hook reads the layer by reference, so the next frame draws on layer 3, which the
    // camera's mask leaves out. Overlays must obey that mask like nodes do.
    layer = 3;
    camera->SetLayerMask(AllLayers & ~LayerBit(3));
    EXPECT_EQ(thickness(20), 0);
}

TEST_F(DrawingTest, TwoHighlightsOnOneMeshBothShow) {
    Material mask("Custom/Outline Mask"), first("Somavista/Highlight Always"), second("Somavista/Highlight Always");
    first.SetColor({1, 0, 0, 0.5f});
    second.SetColor({0, 0, 1, 0.5f});
    AddHook([&](Camera&) {
        // The mask is drawn anew before the second highlight, so that the first one does not keep
        // it from showing.
        for (const Material* material : {&mask, &first, &mask, &second})
            Overlay::DrawMesh(*Mesh::Cube(), Matrix4(1), *material);
    });
    Step();
    const Color32 shown = At(200, 150);
    // Red reaches 0.5 and is halved by the blue layer over it, 0.25 * 255 = 64, while blue is 0.5
    // * 255 = 128. Drawing front and back would give blue 0.75, or 191.
    EXPECT_NEAR(shown.r, 64, 2);  // each once, though front and back of the cube lie there
    EXPECT_NEAR(shown.b, 128, 2);
}

TEST_F(DrawingTest, ACamerasPictureIsOnTheCanvasInTheSameFrame) {
    const auto target = std::make_shared<RenderTarget>(64, 64);
    auto* own = Node::Create("Own camera")->Add<Camera>();
    // The scene for this camera stands 100 units aside, out of the main camera's view, so green
    // can reach the screen through the canvas alone.
    own->GetNode()->SetPosition({100, 0, -2});
    own->SetTarget(target);
    own->SetBackgroundColor(Clear);
    MeshRenderer* cube = AddMesh(Mesh::Quad(), {100, 0, 0});
    cube->GetNode()->SetLocalScale({1, 10, 1});
    cube->SetMaterial(Flat({0, 1, 0}));
    AddImage("Picture", {64, 64}, {0, 0})->Add<RawImageView>()->SetTexture(target);
    std::vector<Camera*> order;
    AddHook([&](Camera& drawn) { order.push_back(&drawn); });
    camera->SetBackgroundColor({0, 0, 1});

    Step();
    // The camera with a target must be drawn first, although it was created later. Otherwise the
    // canvas would show its picture one frame late.
    EXPECT_THAT(order, ElementsAre(own, camera));
    EXPECT_EQ(At(32, 60), Green);
    EXPECT_EQ(At(2, 32), Blue);  // clear there
    // The upright bar becomes a horizontal one: it leaves the point near the upper edge and
    // reaches the one near the left edge. Both are checked after a single frame.
    cube->GetNode()->SetEuler({0, 0, 90});
    Step();
    EXPECT_EQ(At(32, 60), Blue);
    EXPECT_EQ(At(2, 32), Green);
}

TEST_F(DrawingTest, CanvasColoursReachTheScreenByteForByte) {
    AddMesh(Mesh::Sphere(), {0, 0, 0});
    Node* shown = AddImage("Shown", {50, 50}, {10, 10});
    shown->Add<ImageView>()->SetColor(Color32{65, 62, 76, 255});
    Node* hidden = AddImage("Hidden", {400, 300}, {0, 0});
    hidden->Add<ImageView>()->SetColor(Color32{1, 2, 3, 255});
    Step();
    // The later image covers the whole window and lies on top. The comparison is exact, so even a
    // rounding step in a colour conversion would fail it.
    EXPECT_EQ(At(30, 30), (Color32{1, 2, 3, 255}));
    hidden->SetActive(false);
    Step();
    EXPECT_EQ(At(30, 30), (Color32{65, 62, 76, 255}));
    EXPECT_EQ(At(70, 70), Dark);
    // Without a camera nothing of the last frame is left either.
    camera->SetEnabled(false);
    shown->Rect()->SetAnchoredPosition({200, 10});
    Step();
    EXPECT_EQ(At(30, 30), Dark);
    EXPECT_EQ(At(220, 30), (Color32{65, 62, 76, 255}));
}

TEST_F(DrawingTest, AmbientOcclusionDarkensCornersOnly) {
    camera->GetNode()->SetPosition({0, 6, -12});
    camera->GetNode()->SetEuler({25, 0, 0});
    Node::Create("Light", camera->GetNode())->Add<Light>();
    for (const bool isFloor : {true, false}) {
        auto* box = AddMesh(Mesh::Cube(), isFloor ? Vector3(0, -1, 0) : Vector3(0, 4, 3));
        // The floor's top is at y = -0.5 and the wall's front at z = 2.5, so the two meet in a
        // line along x. The points measured below are chosen from these numbers.
        box->GetNode()->SetLocalScale(isFloor ? Vector3(30, 1, 6) : Vector3(30, 10, 1));
        box->SetMaterial(std::make_shared<Material>("Surface"));
    }
    AddImage("Image", {50, 50}, {0, 0})->Add<ImageView>()->SetColor(Color32{65, 62, 76, 255});
    const auto glass = Flat({1, 0, 0, 1});
    auto* faded = AddMesh(Mesh::Quad(), {0, -0.45f, 2.2f});
    faded->SetMaterial(glass);

    Step();
    const Image plain = Screen::Read();
    auto* occlusion = camera->GetNode()->Add<AmbientOcclusion>();
    Step();
    Save("occlusion");
    const Image darker = Screen::Read();
    occlusion->SetEnabled(false);
    Step();
    // Switched off again, the effect must leave the picture equal to the first one in every pixel.
    EXPECT_EQ(Screen::Read(), plain);

    const auto at = [&](Vector3 place) { return Vector2(camera->WorldToScreen(place)); };
    const auto loss = [&](Vector2 point) {
        const int x = static_cast<int>(point.x), y = static_cast<int>(point.y);
        return plain.At(x, y).g - darker.At(x, y).g;
    };
    // The first point is on the floor, 0.1 from the wall, and must lose light. The second is on
    // the wall, 5.5 above the floor, and must keep nearly all of it.
    EXPECT_GT(loss(at({4, -0.5f, 2.4f})), 15);
    EXPECT_LT(loss(at({4, 5, 2.5f})), 4);
    const Vector2 red = at({0, -0.3f, 2.2f});
    // What is see-through and the canvas are not darkened, so both keep their exact colours, even
    // though the red quad stands right in the corner.
    EXPECT_EQ(darker.At(static_cast<int>(red.x), static_cast<int>(red.y)), Red);
    EXPECT_EQ(darker.At(20, 20), (Color32{65, 62, 76, 255}));
}

// As a scanner writes it: without texture coordinates there is no place for a relief, but still light.
TEST_F(DrawingTest, AMeshWithoutCoordinatesIsLitAlsoByAMaterialWithARelief) {
    camera->GetNode()->SetPosition({0, 0, -3});
    Node::Create("Light", camera->GetNode())->Add<Light>();
    // This is a copy, so the shared cube keeps its coordinates for other tests.
    Mesh scan = *Mesh::Cube();
    scan.SetUV({});
    MeshRenderer* cube = AddMesh(std::make_shared<Mesh>(scan), {0, 0, 0});
    cube->SetMaterial(std::make_shared<Material>("Surface"));
    const auto middle = [] {
        const Image picture = Screen::Read();
        return picture.At(picture.Width() / 2, picture.Height() / 2);
    };
    Step();
    const Color32 plain = middle();
    cube->SharedMaterial()->EnableKeyword("_NORMALMAP");
    Step();
    EXPECT_EQ(middle(), plain);
}

TEST_F(DrawingTest, RegionsShowBySameRuleAsThePick) {
    // Four areas side by side: black, and three colours of which two are close to each other.
    Image areas(4, 1);
    areas.Pixels() = {{0, 0, 0, 255}, {200, 40, 40, 255}, {215, 40, 40, 255}, {40, 40, 200, 255}};
    const auto material = std::make_shared<Material>("Regions");
    material->SetTexture("_RegionsTex", std::make_shared<Texture>(areas, TextureOptions{TextureContent::Data}));
    Material::SetGlobalFloat("_CompareColorDelta", 0.1f);
    Node::Create("Light", camera->GetNode())->Add<Light>();
    MeshRenderer* quad = AddMesh(Mesh::Quad(), {0, 0, 0});
    quad->GetNode()->SetLocalScale(Vector3(8));
    quad->SetMaterial(material);
    const auto shown = [&] {
        Step();
        std::string areasShown;
        // A letter for each area makes a failure readable: '-' is exactly the background, 'x'
        // anything else.
        for (const int x : {100, 170, 230, 300}) areasShown += At(x, 150) == Dark ? '-' : 'x';
        return areasShown;
    };
    EXPECT_EQ(shown(), "-xxx");
    material->SetFloat("_ActiveHighlight", 1);
    material->SetColor("_ActiveColorToHighlight", Color32{200, 40, 40, 255});
    EXPECT_EQ(shown(), "-xxx");
    material->SetFloat("_ShowNonHighlightedRegions", 0);
    // The two reds differ by 15 / 255 = 0.059 in one channel. With a delta of 0.1 both count as
    // the highlighted colour, with 0.05 just the exact one does.
    EXPECT_EQ(shown(), "-xx-");
    Material::SetGlobalFloat("_CompareColorDelta", 0.05f);
    EXPECT_EQ(shown(), "-x--");
    material->SetFloat("_ActiveHighlight", 0);
    // With the highlight off, the list of shown colours decides instead, and its count says how
    // many entries are valid.
    material->SetColors("_ShownColors", {Color32{40, 40, 200, 255}});
    material->SetFloat("_ShownColorsCount", 1);
    EXPECT_EQ(shown(), "---x");
    material->SetFloat("_ShownColorsCount", 0);
    material->SetFloat("_BlackIsClear", 0);
    // Against a green background a black area that was left clear would show green, so a low green
    // value proves that it is painted.
    camera->SetBackgroundColor({0, 1, 0});
    Step();
    EXPECT_LT(At(100, 150).g, 80);  // painted black
}

TEST_F(DrawingTest, EdgesAreSmoothWithAndWithoutACard) {
    MeshRenderer* quad = AddMesh(Mesh::Quad(), {0, 0, 0});
    quad->GetNode()->SetLocalScale(Vector3(6));
    // A slight turn makes the edges cross the pixel rows, which leaves partly covered pixels for
    // smoothing to mix. Upright edges could fall exactly between pixels.
    quad->GetNode()->SetEuler({0, 0, 8});
    quad->SetMaterial(Flat({0, 1, 0}));
    for (const bool software : {true, false}) {
        GpuContext::SetSoftware(software);
        const auto mixed = [&](int samples) {
            QualitySettings::Values().antiAliasing = samples;
            Step();
            const Image picture = Screen::Read();
            // What is neither the quad's colour nor the background is a mixed edge pixel. Without
            // samples there must be none, also after samples were in use.
            return picture.Width() * picture.Height() - CountOf(picture, Green) - CountOf(picture, Dark);
        };
        EXPECT_EQ(mixed(0), 0);
        EXPECT_GT(mixed(2), 100) << "also where the device begins with four";
        EXPECT_GT(mixed(4), 200);
        EXPECT_EQ(At(200, 150), Green);
        EXPECT_EQ(mixed(0), 0);
    }
}

TEST_F(DrawingTest, StampsAddUpInATarget) {
    GpuContext::SetSoftware(false);
    const auto target = std::make_shared<RenderTarget>(64, 64);
    camera->SetTarget(target);
    camera->SetOrthographic(true);
    camera->SetOrthographicSize(2);
    // Without clearing, the target keeps what earlier frames drew, so both stamps must be there at
    // the end, even though the number of samples changes between the two frames.
    camera->SetClear(CameraClear::Nothing);
    MeshRenderer* stamp = AddMesh(Mesh::Quad(), {-1, 0, 0});
    stamp->SetMaterial(Flat({1, 0, 0}));
    for (const int samples : {4, 0}) {
        QualitySettings::Values().antiAliasing = samples;
        Step();
        stamp->GetNode()->SetPosition({1, 0, 0});
    }
    // The view is 4 units high on 64 pixels, 16 for each unit, so stamps at x = -1 and 1 have
    // their middles at 32 - 16 = 16 and 32 + 16 = 48. Pixel 32 lies in the gap between them.
    EXPECT_EQ(target->Pixel(16, 32), Red);
    EXPECT_EQ(target->Pixel(48, 32), Red);
    EXPECT_EQ(target->Pixel(32, 32), (Color32{0, 0, 0, 0}));
    // The 2 by 2 image covers columns 15 and 16 and rows 31 and 32, so pixel 16 turns blue and its
    // neighbour 17 stays red.
    target->SetPixels(Image(2, 2, Blue), 15, 31);
    EXPECT_EQ(target->Pixel(16, 32), Blue);
    EXPECT_EQ(target->Pixel(17, 32), Red);
    target->Clear();
    EXPECT_EQ(target->Pixel(16, 32), (Color32{0, 0, 0, 0}));
}

TEST_F(DrawingTest, DrawingNowWorksForADisabledCameraAndAnyTarget) {
    AddMesh(Mesh::Quad(), {0, 0, 0})->SetMaterial(Flat({1, 0, 0}));
    camera->SetEnabled(false);
    const auto target = RenderTarget::Temporary(40, 20);
    camera->DrawInto(target);
    EXPECT_EQ(target->Pixel(20, 10), Red);
    // Drawing into another target is for that one call: the camera still has none of its own and
    // still measures the window's 400 pixels.
    EXPECT_EQ(camera->Target(), nullptr);
    EXPECT_EQ(camera->PixelWidth(), 400);
}

TEST_F(DrawingTest, AHookMayLetGoOfTheTarget) {
    // The test keeps no pointer to the target, so when the hook lets go of it in the middle of the
    // drawing, the camera's share in it ends. The first frame must still finish, and the second
    // one goes to the screen.
    camera->SetTarget(std::make_shared<RenderTarget>(64, 64));
    AddHook([](Camera& drawing) { drawing.SetTarget(nullptr); });
    AddMesh(Mesh::Cube(), {0, 0, 0})->SetMaterial(Solid(White));
    Step();
    Step();
    EXPECT_EQ(At(200, 150), (Color32{255, 255, 255, 255}));
}

TEST_F(DrawingTest, AMeshWithoutVerticesCastsNoShadow) {
    QualitySettings::Values().shadows = true;
    Node::Create("Light")->Add<Light>();
    const auto empty = std::make_shared<Mesh>("Empty");
    empty->SetTriangles({});
    AddMesh(empty, {0, 0, 0})->SetMaterial(Solid(White));
    AddMesh(Mesh::Cube(), {0, 0, 0})->SetMaterial(Solid(White));
    Step();
    // The cube must still be drawn and fully lit with an empty mesh beside it, which has no point
    // from which an extent could be taken.
    EXPECT_EQ(At(200, 150), (Color32{255, 255, 255, 255}));
}

// Without a card their map is coarser from afar, which moves a few pixels at their edges, but not from near.
TEST_F(DrawingTest, ShadowsLookTheSameWithAndWithoutACard) {
    QualitySettings::Values().antiAliasing = 0;
    Node* light = Node::Create("Light");
    light->Add<Light>();
    light->SetEuler({20, 40, 0});
    MeshRenderer* wall = AddMesh(Mesh::Quad(), {0, 0, 1.5f});
    wall->GetNode()->SetLocalScale(Vector3(8));
    for (MeshRenderer* renderer : {wall, AddMesh(Mesh::Cube(), {-1.5f, 0.5f, 0})})
        renderer->SetMaterial(std::make_shared<Material>("Surface"));
    const auto picture = [&](bool software, bool shadows) {
        GpuContext::SetSoftware(software);
        QualitySettings::Values().shadows = shadows;
        Step();
        return Screen::Read();
    };
    const auto differing = [](const Image& a, const Image& b, int allowed) {
        int count = 0;
        for (std::size_t i = 0; i < a.Pixels().size(); ++i)
            count += std::abs(a.Pixels()[i].g - b.Pixels()[i].g) > allowed;
        return count;
    };
    for (const auto& [distance, allowed] : {std::pair(10.0f, 12), std::pair(2.0f, 0)}) {
        camera->GetNode()->SetPosition({0, 0, -distance});
        const Image onCard = picture(false, true);
        // This makes sure that there is a shadow at all: it must change more than 1000 pixels by
        // over 20. Two pictures without shadows would agree and prove nothing.
        EXPECT_GT(differing(onCard, picture(false, false), 20), 1000) << distance;
        // The same number serves twice, as the difference a pixel may have and as the count of
        // pixels that may exceed it. From near both are 0, so the green channels must be equal.
        EXPECT_LE(differing(onCard, picture(true, true), allowed), allowed) << distance;
    }
}

TEST_F(DrawingTest, DressingLeavesNothingBehind) {
    MeshRenderer* cube = AddMesh(Mesh::Cube(), {0, 0, 0});
    const auto original = std::make_shared<Material>("Surface");
    const auto dress = [&] {
        // Each dressing makes two materials and a texture, and replaces those of the one before,
        // which nothing else holds.
        auto copy = original->Copy();
        copy->SetTexture(std::make_shared<Texture>(Image(2, 2, Red)));
        cube->SetMaterials({copy, original->Copy()});
    };
    dress();
    Step();
    const auto alive = [] {
        return std::tuple(Material::LiveCount(), Texture::LiveCount(), Graphics::Statistics().gpuObjects);
    };
    // Counted after a first dressing and a frame, this is the state with one set in use, which
    // must not grow.
    const auto before = alive();
    for (int round = 0; round < 10000; ++round) {
        dress();
        // A frame in every 500 rounds means that some sets are drawn and get objects on the card,
        // while most are dropped without having been drawn.
        if (round % 500 == 0) Step();
    }
    Step();
    EXPECT_EQ(alive(), before);
}

TEST_F(DrawingTest, EveryShaderCompilesWithEveryKeywordSet) {
    for (const std::string& name : Shader::Names()) {
        const auto shader = Shader::Find(name);
        // With n keywords there are 2 to the power of n sets, so each keyword added to a shader
        // doubles this part of the test.
        const std::uint64_t own = std::uint64_t{1} << shader->Keywords().size();
        const std::uint64_t lit = std::uint64_t{1} << ShaderPrograms::LightsShift | ShaderPrograms::Shadows;
        for (std::uint64_t keywords = 0; keywords < own; ++keywords)
            for (const bool embedded : {false, true}) {
                if (HasSeveralModes(*shader, keywords)) continue;
                // Odd sets are compiled with one light and shadows. Even ones are compiled as
                // covered where the shader draws that way, or with no scene bits at all.
                const std::uint64_t scene = keywords % 2 ? lit : shader->DrawsCovered() ? ShaderPrograms::Covered : 0;
                EXPECT_NO_THROW(ShaderPrograms::Compile(*shader, keywords | scene, embedded))
                    << name << " " << keywords;
                // The draft variant matters just for shaders whose source mentions COARSE, and
                // there every third set is tried.
                if (shader->Source().find("COARSE") == std::string::npos || keywords % 3 != 0) continue;
                const std::uint64_t draft = ShaderPrograms::Draft | ShaderPrograms::Coarse;
                EXPECT_NO_THROW(ShaderPrograms::Compile(*shader, keywords | draft, embedded))
                    << name << " " << keywords;
            }
    }
}

TEST_F(DrawingTest, ABrokenShaderNamesFileAndLineAndShowsMagenta) {
    const Shader broken(
        "//! name Broken\n#ifdef VERTEX\nvoid main() { gl_Position = vec4(0.0); }\n#else\nvoid main() {\n  "
        "nonsense;\n}\n#endif\n",
        "broken.glsl");
    broken.Programs().Program(0);
    // The faulty word is on the sixth line of the source above, in the part outside VERTEX. The
    // message must count the lines of that source, whatever is put before it for the compiler.
    EXPECT_THAT(Logged(LogLevel::Error), ElementsAre(testing::HasSubstr("broken.glsl:6")));

    AddMesh(Mesh::Cube(), {0, 0, 0})->SetMaterial(std::make_shared<Material>("No such shader"));
    Step();
    EXPECT_EQ(At(200, 150), (Color32{255, 0, 255, 255}));
}

TEST_F(DrawingTest, LinesFaceTheCameraAndDebugLinesPass) {
    auto* line = Node::Create("Line")->Add<LineRenderer>();
    line->SetPoints({{-2, 0, 0}, {2, 0, 4}});
    line->SetColors({1, 0, 0}, {0, 0, 1});
    line->SetWidths(0.5f, 0.5f);
    camera->GetNode()->SetPosition({0, 0, -5});
    Step();
    EXPECT_GT(At(110, 150).r, 200);
    EXPECT_GT(At(250, 150).b, 150);
    EXPECT_EQ(At(200, 200), Dark);
    // Half the width grows from 0.25 to 2 units, which now reaches the point 50 pixels above the
    // middle.
    line->SetWidthMultiplier(8);
    Step();
    EXPECT_NE(At(200, 200), Dark);
    line->GetNode()->Destroy();

    AddHook([](Camera&) {
        // The pushed matrix lifts the line by 1, away from the blue one at -1. Push and pop must
        // pair up, or the shift would stay for whatever is drawn next.
        Overlay::PushMatrix(glm::translate(Matrix4(1), {0, 1, 0}));
        Overlay::DrawLines({{{-5, 0, 0}, {1, 0, 0}}, {{5, 0, 0}, {1, 0, 0}}});
        Overlay::PopMatrix();
    });
    DebugLines::Add({-5, -1, 0}, {5, -1, 0}, {0, 0, 1}, 1);
    Step();
    // A single column is read, so a level line counts as many pixels as it is thick.
    const auto rowsOf = [](Color32 color) { return CountOf(Screen::Read({300, 0, 1, 300}), color); };
    EXPECT_EQ(rowsOf(Red), 1);
    EXPECT_EQ(rowsOf(Blue), 0);
    // The blue line was added while debug lines were hidden. It is kept all the same and appears
    // as soon as they are shown.
    DebugLines::SetShown(true);
    Step();
    EXPECT_EQ(rowsOf(Blue), 1);
    // The line was added for 1 second, so a frame of 1.5 uses that up and the frame after it must
    // be without the line.
    Step(1.5f);
    Step();
    EXPECT_EQ(rowsOf(Blue), 0);
    // The switch is shared, so it is turned off again for the tests that follow.
    DebugLines::SetShown(false);
}

TEST_F(TestWorld, OpenGLEmbeddedDrawsTheSame) {
    Window::Open({.width = 100, .height = 100, .hidden = true, .embedded = true});
    // Without the embedded context the rest would test nothing new, so the test stops here.
    ASSERT_TRUE(GpuContext::IsEmbedded());
    Node::Create("Camera")->Add<Camera>()->GetNode()->Add<AmbientOcclusion>();
    QualitySettings::Values().shadows = true;
    Node::Create("Light")->Add<Light>();
    Node* cube = Node::Create("Cube");
    cube->SetPosition({0, 0, 2});
    auto* renderer = cube->Add<MeshRenderer>();
    renderer->SetMesh(Mesh::Cube());
    // The second material lies over the first on the cube's one part, so the middle must be pure
    // white whatever the light and the occlusion do below it.
    renderer->SetMaterials({std::make_shared<Material>("Surface"), std::make_shared<Material>("Unlit")});
    Step();
    EXPECT_EQ(Screen::Read({50, 50, 1, 1}).At(0, 0), (Color32{255, 255, 255, 255}));
    // A shader that failed to compile would be logged as an error, so an empty log covers the
    // passes that the one pixel cannot show.
    EXPECT_THAT(Logged(LogLevel::Error), ElementsAre());
}
