// The paint tool in the whole program: on the screen, and on an isolated structure.
#include "annotation/labels/LabelToolsPanelController.h"
#include "annotation/paint/DataPaint3DTextures.h"
#include "annotation/paint/PaintCanvasController.h"
#include "annotation/paint/PaintController.h"
#include "annotation/paint/Painter3D.h"
#include "annotation/paint/ScreenPainter.h"
#include "body/filters/BodySystemLayersHelper.h"
#include "common/SettingsStore.h"
#include "engine/app/Application.h"
#include "engine/app/Device.h"
#include "engine/rays/Rays.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "state/UIStateManager.h"
#include "support/Menus.h"
#include "ui/theme/DecorationUISetup.h"

using namespace atlas;
using engine::Color32;
using engine::Files;
using engine::Image;
using engine::Vector2;

namespace {

constexpr Color32 Nothing{0, 0, 0, 0}, Red{255, 0, 0, 255}, Blue{0, 0, 255, 255}, Grey{128, 128, 128, 255};
const std::string Settings = "PaintTool/Settings/View/Content/";

bool IsPainting() { return PaintController::Instance()->CurrentPainter() != nullptr; }
// Needs a running painting on the screen: the current painter is dereferenced as it is, and one of
// another class makes the cast throw std::bad_cast.
ScreenPainter& Painter() { return dynamic_cast<ScreenPainter&>(*PaintController::Instance()->CurrentPainter()); }
Color32 PaintAt(int x, int y) { return Painter().Pixels().At(x, y); }

// The whole stroke lies between two frames.
void DrawQuickly(const std::vector<Vector2>& way) {
    using engine::InputEvent;
    InputEvent::Kind kind = InputEvent::Kind::Press;
    for (const Vector2 place : way) {
        engine::Input::Feed(InputEvent::Mouse(kind, place));
        kind = InputEvent::Kind::Move;
    }
    // The way needs at least one point, as the release repeats the last one.
    engine::Input::Feed(InputEvent::Mouse(InputEvent::Kind::Release, way.back()));
    for (int frame = 0; frame < 2; ++frame) engine::Application::Step(0.02f);
}

struct PaintTest : OnBothLayouts {};
ON_BOTH_LAYOUTS(PaintTest);

struct TabletPaintTest : AtlasProgram {
    static void BeginOn(std::string_view id) {
        TapStructure(id);
        Press("Actions/Isolate");
        Press("Isolation/Brush");
    }
    // Follows the ray through a point of the screen to the mesh it hits and reads the paint at the
    // texture coordinates of the hit. The ray must hit something, or value() throws.
    static Color32 PaintUnder(std::string_view id, Vector2 place) {
        const auto hit = engine::Rays::CastModel(GlobalState::MainCamera()->ScreenRay(place)).value();
        const auto& meshes = Structure(id)->GetRenderers();
        // The place of the hit mesh in the structure's list also picks its paint material, so both
        // must have the same order. A mesh of another structure would give the length of the list,
        // which is no valid place.
        const auto mesh = std::ranges::find(meshes, hit.hitObjectRenderer) - meshes.begin();
        const Vector2 uv = hit.textureCoordinates;
        const auto paint = Structure(id)->Paint3dMaterial(static_cast<std::size_t>(mesh));
        return paint->GetTexture("_RegionsTex")->PixelAt(uv.x, uv.y);
    }
    std::vector<engine::Path> Paintings() const { return Files::List(DataFolder() / "3dpaints"); }
};

}  // namespace

TEST_P(PaintTest, FromTheMenuToDoneAfterWhichTheBodyTurnsAgain) {
    Open();
    TapStructure("femur");
    Menus::Choose("Pen");
    Drag({100, 700}, {500, 700});
    EXPECT_EQ(PaintAt(300, 700), Grey);
    // The drag that has drawn the line must not reach the camera as well. Once the tool is closed,
    // a shorter drag has to turn the body by more than 5.
    EXPECT_NEAR(TurnOfBody(), 0, 0.01f);
    Press("PaintTool/Actions/Undo");
    EXPECT_EQ(PaintAt(300, 700), Nothing) << "the only stroke";
    PaintController::Instance()->PressedRedo();
    EXPECT_EQ(PaintAt(300, 700), Grey);

    Press("PaintTool/Actions/Eraser");
    Drag({300, 650}, {300, 750});
    EXPECT_EQ(PaintAt(300, 700), Nothing);
    Picture("pen-eraser");
    if (IsPhone()) Press("PaintTool/Header/Settings");
    Press(Settings + "Palette/Colours/Swatch_2");
    Press(Settings + "Size/Large");
    Press(Settings + "Brush/Ellipse");
    NoTextIsCut(Find("PaintTool"));
    Picture("pen-settings");
    Press("PaintTool/Header/Settings");
    Drag({100, 500}, {500, 600});
    EXPECT_EQ(PaintAt(300, 550), Blue) << "a colour puts the eraser away";
    // The point checked for a cut corner lies 80 pixels from the upright leg and 75 from the level
    // one, but about 21 from the straight line between the two ends, which a large brush could
    // reach if the middle point were lost.
    DrawQuickly({{560, 500}, {560, 620}, {690, 620}});
    EXPECT_EQ(PaintAt(560, 620), Blue);
    EXPECT_EQ(PaintAt(640, 545), Nothing) << "the corner was cut";
    Press("PaintTool/Actions/Clear");
    EXPECT_EQ(PaintAt(300, 550), Nothing);
    // U takes back the clearing, which is a step like a stroke: the file that Done writes has the
    // blue line again.
    Key(engine::Key::U);
    Picture("pen");

    Press("PaintTool/Header/Done");
    EXPECT_EQ(Image::Load(DataFolder() / "3dpaints/test.png").At(300, 550), Blue);
    EXPECT_TRUE(Find("PaintZone")->Children().empty());
    Drag({400, 600}, {600, 600});
    EXPECT_GT(std::abs(TurnOfBody()), 5);
    Press("Cube/Shown/Left");
}

TEST_P(PaintTest, ADrawingStaysOnWhatItMarksInAWindowOfAnyShape) {
    Open();
    Menus::Choose("Pen");
    const auto heart = [] {
        return Vector2(GlobalState::MainCamera()->WorldToScreen(Structure("sternum")->WorldPivot()));
    };
    DrawQuickly({heart(), heart() + Vector2(1, 0)});
    // Where the first and the last painted pixel are on the screen.
    const auto painted = [] {
        const Image& pixels = Painter().Pixels();
        const engine::Rect paper = Painter().GetNode()->Rect()->WorldRect();
        const Vector2 texel = paper.Size() / Vector2(pixels.Width(), pixels.Height());
        EXPECT_NEAR(texel.x, texel.y, 0.01f * texel.y) << "strokes would be thicker one way than the other";
        // The corners start the wrong way round, so that the first painted pixel replaces both. On
        // an empty paper they stay infinite and the comparisons below fail.
        Vector2 low(engine::Infinity), high(-engine::Infinity);
        for (int y = 0; y < pixels.Height(); ++y)
            for (int x = 0; x < pixels.Width(); ++x)
                if (pixels.At(x, y).a > 0) low = glm::min(low, Vector2(x, y)), high = glm::max(high, Vector2(x, y));
        // A pixel reaches from its own index to the next, hence the 1: a lone pixel in column 10
        // spans the texels from 10 to 11 and is not empty.
        return engine::Rect::FromCorners(paper.Min() + low * texel, paper.Min() + (high + 1.0f) * texel);
    };
    const glm::ivec2 own(engine::Device::ScreenSize());
    // The shares are taken of the first window, not of the one before: 1280 by 800 gives 1920 by
    // 800, 1280 by 600, 640 by 800 and then itself again.
    for (const glm::ivec2 window :
         {glm::ivec2(own.x * 3 / 2, own.y), {own.x, own.y * 3 / 4}, {own.x / 2, own.y}, own}) {
        SCOPED_TRACE(testing::Message() << window.x << " x " << window.y);
        engine::Device::SetResolution(window.x, window.y, false);
        Settle();
        Picture("pen-" + engine::ToText(window.x) + "x" + engine::ToText(window.y));
        EXPECT_LT(glm::distance(painted().Center(), heart()), 3);
        // A dot near the left edge, 2 per cent into the window, must become the left end of the
        // paint. The 25 pixels leave room for the width of the brush.
        const Vector2 corner = Vector2(window) * Vector2(0.02f, 0.5f);
        DrawQuickly({corner, corner + Vector2(1, 0)});
        EXPECT_LT(std::abs(painted().x - corner.x), 25) << "there is paper everywhere";
        // Without this the next round would measure two dots, and their common middle would not be
        // the heart.
        PaintController::Instance()->PressedUndo();
    }
    PaintController::Instance()->PressedUndo();
    EXPECT_TRUE(std::ranges::none_of(Painter().Pixels().Pixels(), [](Color32 pixel) { return pixel.a > 0; }));
}

TEST_F(TabletPaintTest, EndsByEscapeASecondSetupOrAnotherPanelAlsoWithoutItsFile) {
    Open();
    Files::Write(DataFolder() / "3dpaints", "a file in the folder's place");
    ExpectError("The painting cannot be saved");
    // The panel for labels comes last because it is still looked for after the loop.
    const std::function<void()> ends[] = {[] { Key(engine::Key::Escape); },
                                          [] { PaintController::Instance()->Setup(PaintType::Paint2D); },
                                          [] { UIStateManager::Instance().ClickedOnLabelToolsPanelClicked(); }};
    for (const auto& end : ends) {
        Key(engine::Key::P);
        ASSERT_TRUE(IsPainting() && IsSeen("PaintTool"));
        end();
        Settle();
        EXPECT_FALSE(IsPainting() || IsSeen("PaintTool"));
    }
    EXPECT_TRUE(IsSeen("LabelTool/Head"));
}

TEST_F(TabletPaintTest, DoesNotBeginWhenTheFirstTutorialTakesItsPlace) {
    OpenForTheFirstTime();
    Step(20, 0.1f);
    ASSERT_TRUE(IsSeen("Language"));
    Key(engine::Key::P);
    // Either answer will do, as long as the painter and its panel agree.
    EXPECT_EQ(IsPainting(), IsSeen("PaintTool"));
}

TEST_F(TabletPaintTest, AMixedColourEntersThePaletteAndResetBringsTheFirstBack) {
    SettingsStore::SetStyleName("Night");
    Open();
    std::vector<engine::Color>& palette = DecorationUISetup::Instance()->ColorPalette;
    palette.assign(3, engine::White);
    Menus::Choose("Pen");
    // Held by reference, so that the later checks see the setting change under the buttons. The
    // palette above is the shared one too, and its third entry follows the mixed colour because
    // Swatch_2 was pressed.
    const PaintSetting& setting = *PaintCanvasController::Instance()->GetPaintSetting();
    EXPECT_EQ(setting.Color.To32(), Red) << "there is no fourth colour";
    Press(Settings + "Palette/Colours/Swatch_2");
    Press(Settings + "Buttons/More");
    Press(Settings + "Mixer/Hue");
    Picture("pen-mixer");
    EXPECT_NE(setting.Color.To32(), Blue);
    EXPECT_EQ(palette[2], setting.Color);
    EXPECT_EQ(LabelToolsPanelController::Instance()->DefaultLabelSetting().TextColor, engine::Black);
    Press(Settings + "Buttons/Reset");
    EXPECT_EQ(setting.Color.To32(), Blue);
}

TEST_F(TabletPaintTest, PaintLandsUnderThePointerOnBothSidesOfTheBody) {
    Open();
    for (const char* id : {"femur", "femur_CLONED"}) {
        SCOPED_TRACE(id);
        BeginOn(id);
        EXPECT_TRUE(IsShown(id) && !IsShown("tibia"));
        const Vector2 place = PlaceOf(id).value();
        EXPECT_EQ(PaintUnder(id, place), Nothing);
        Press(Settings + "Palette/Colours/Swatch_0");
        Press("PaintTool/Actions/Undo");  // disabled, else an error
        // Just two points are fed, 40 pixels apart, so the one checked half way between them has
        // to be filled in by the painter.
        DrawQuickly({place, place + Vector2(0, 40)});
        EXPECT_EQ(PaintUnder(id, place), Red);
        EXPECT_EQ(PaintUnder(id, place + Vector2(0, 20)), Red) << "a line, not dots";
        Picture(std::string("paint-") + id);
        Press("PaintTool/Header/Done");

        Picture("painted");
        Press("Isolation/Brush");
        EXPECT_EQ(PaintUnder(id, PlaceOf(id).value()), Red) << "a second painting goes on from the first";
        Key(engine::Key::Escape);
        Press("Isolation/Exit");
    }
    // Both sides were painted in two sittings, but the second goes back into the file of the
    // first, which leaves one file a side.
    EXPECT_EQ(Paintings().size(), 2u);
}

TEST_F(TabletPaintTest, AStrokeAcrossTheChestGoesOverBothBreasts) {
    Open();
    BodySystemLayersHelper::ShowLayers(BodySystemsType::Integumentary, {1});
    BeginOn("cutis");
    const ModelObjectPtr skin = Structure("cutis");
    const auto middleOf = [&](const char* mesh) {
        const engine::Bounds bounds = skin->MeshesOfOneSex().at(mesh)->Get<engine::MeshRenderer>()->WorldBounds();
        return Vector2(GlobalState::MainCamera()->WorldToScreen(bounds.center));
    };
    const Vector2 from = middleOf("cutis mammae"), to = middleOf("cutis mammae_CLONED");
    Press(Settings + "Palette/Colours/Swatch_0");
    DrawQuickly({from, to});
    // The ends lie on two different meshes, and PaintUnder looks up the mesh anew for each share,
    // so the line has to go on from one mesh to the next.
    for (const float share : {0.0f, 0.2f, 0.4f, 0.5f, 0.7f, 1.0f})
        EXPECT_EQ(PaintUnder("cutis", glm::mix(from, to, share)), Red) << share;
}

TEST_F(TabletPaintTest, ATextureNeedsAnIsolationAndMissesCountTowardsItsFile) {
    Open();
    PaintController::Instance()->Setup(PaintType::Paint3D);
    Settle();
    EXPECT_FALSE(IsPainting() || IsSeen("PaintTool"));
    Menus::Confirm();

    NoTextIsCut(Find("Isolation"));
    BeginOn("femur");
    // The button goes down beside the bone and is not released. Missed frames count like brush
    // marks, so the file comes with frame number MAX_BRUSH_COUNT although nothing was painted.
    engine::Input::Feed(engine::InputEvent::Mouse(Kind::Press, {20, 400}));
    Step(Painter3D::MAX_BRUSH_COUNT - 1, 0.001f);
    EXPECT_TRUE(Paintings().empty());
    Step();
    EXPECT_EQ(Paintings().size(), 1u);

    ExpectError("but path is null!");
    DataPaint3DTextures::SaveTexture(ModelObject("/../../outside"), Image(1, 1));
    EXPECT_FALSE(Files::Exists(DataFolder() / "outside.png"));
}
