// Names at the pointer, help lines, and the colour panel of phones.
#include <SDL.h>

#include "annotation/hover/HoverPanel.h"
#include "annotation/labels/LabelManager.h"
#include "annotation/lines/HelpLines.h"
#include "annotation/lines/HelpLinesDrawer.h"
#include "body/looks/ModelObjectMaterialSetter.h"
#include "common/CodeUtils.h"
#include "engine/render/Camera.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/ImageView.h"
#include "interaction/selection/Selector.h"
#include "state/UIStateManager.h"
#include "support/Menus.h"
#include "ui/panels/UICanvas.h"
#include "ui/theme/DecorationUISetup.h"

using namespace atlas;
using engine::Vector2;

namespace {

struct AidsTest : AtlasProgram {
    using AtlasProgram::AtlasProgram;

    // One move event, then three steps of 0.2, together 0.6, without further movement. That pause
    // is what lets the pointer count as resting.
    static void RestAt(Vector2 place) {
        engine::Input::Feed(engine::InputEvent::Mouse(Kind::Move, place));
        Step(3, 0.2f);
    }
    static bool IsLit(std::string_view id) {
        return HighlightRenderer::Instance().IsHightlightRendering(Structure(id)->SceneNode());
    }
};

// Starts the program on an off-screen target of 1280 x 800, for the test that counts draw calls.
// The other tests use the constructor inherited from AtlasProgram.
struct DrawnAidsTest : AidsTest {
    DrawnAidsTest() : AidsTest(OffScreen(1280, 800)) {}
};

}  // namespace

TEST_F(AidsTest, ARestingPointerNamesItsStructure) {
    Open();
    // Taken before the camera moves. The two translations below cancel each other, so the place
    // still holds when the pointer rests there later.
    const Vector2 femur = *PlaceOf("femur");
    RestAt(*PlaceOf("os frontale"));
    EXPECT_EQ(TextOf("HoverZone/Hover/Label"), "Os frontale");
    Picture("hover");
    // The pointer does not move here: the keys alone turn the Latin name into the English one on
    // the label that is already shown.
    Key(engine::Key::Space, engine::Key::LeftAlt);
    EXPECT_EQ(TextOf("HoverZone/Hover/Label"), "Frontal bone");
    Step(5, 0.2f);
    engine::Node& camera = *GlobalState::MainCamera()->GetNode();
    // No pointer event follows, so the label has to notice by itself, within one step, that the
    // structure is gone from under the pointer and, after the way back, that it is there again.
    camera.Translate({100, 0, 0});
    Step();
    EXPECT_FALSE(IsSeen("HoverZone/Hover/Label")) << "the body has moved away";
    camera.Translate({-100, 0, 0});
    Step();
    EXPECT_TRUE(IsSeen("HoverZone/Hover/Label"));
    SDL_Event left{.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_LEAVE}};
    engine::Input::FeedSdl(left);
    Step();
    EXPECT_FALSE(IsSeen("HoverZone/Hover/Label")) << "the mouse has left the window";
    // The pointer first returns into the window, so that the name stays away afterwards because of
    // the commands under the pointer and not because the mouse had left.
    RestAt(*PlaceOf("os frontale"));
    RestAt(MiddleOf("Commands"));
    EXPECT_FALSE(IsSeen("HoverZone/Hover/Label"));

    // From here on a resting pointer lights the structure without naming it. Space then moves the
    // state on to Off, which is tried on another structure so that light left on the femur cannot
    // matter.
    Menus::Choose("Hover");
    RestAt(femur);
    EXPECT_FALSE(IsSeen("HoverZone/Hover/Label"));
    EXPECT_TRUE(IsLit("femur"));
    Key(engine::Key::Space);
    EXPECT_EQ(HoverPanel::Instance()->CurrentState(), HoverPanel::HoverState::Off);
    RestAt(*PlaceOf("femur_CLONED"));
    EXPECT_FALSE(IsLit("femur_CLONED"));
}

TEST_F(AidsTest, LatinNamesKeepTheirNumerals) {
    Open();
    EXPECT_EQ(Structure("costa vii")->DecoratedLatinWithPosition(), "Costa VII (left)");
    // Only whole numerals keep their capitals: the C that begins both words is a numeral sign too,
    // yet it goes to lower case.
    EXPECT_EQ(CodeUtils::ToLowerButNumerals("Cartilagines Costales V–VII"), "cartilagines costales V–VII");
}

TEST_F(AidsTest, HelpLinesSurroundTheSelectionAndTurnItsSidesToTheUser) {
    Open();
    EXPECT_FALSE(HelpLines::Instance()->IsActive());
    Menus::Choose("HelpLines");
    Step(10, 0.1f);
    NoTextIsCut(Find("Tools/HelpLines"));
    Picture("help-lines-body");
    EXPECT_TRUE(IsSeen("Tools/HelpLines/Anterior"));
    EXPECT_FALSE(IsSeen("Tools/HelpLines/Posterior")) << "it lies under the nearest";
    Drag({640, 300}, {645, 300});  // about what is nearest
    Press("Tools/HelpLines/Superior");
    EXPECT_LT(glm::distance(MiddleOf("Tools/HelpLines/Superior"), Vector2(640, 400)), 100)
        << "that side faces the user";

    BodyModelManager::Instance().GetSelector()->DoSelect({Structure("femur")});
    Settle();
    // The body turns after the selection has settled, and a single step must be enough for the
    // centre of the lines to follow the femur to within 2.
    BodyModelManager::Instance().BodyModelNode()->RotateAround({0, 80, 0}, engine::Up, 50);
    Step();
    EXPECT_LT(glm::distance(HelpLines::Instance()->Center().Position(), Structure("femur")->WorldBoundsCenter()), 2);
    EXPECT_LT(HelpLines::Instance()->GetRadius(), 35);
    Picture("help-lines");

    BodyModelManager::Instance().GetSelector()->DoSelect({Structure("patella")});
    // Takes back the turn of 50 from above, so that the small structure is seen from the first
    // direction again.
    BodyModelManager::Instance().BodyModelNode()->RotateAround({0, 80, 0}, engine::Up, -50);
    Step();
    EXPECT_FALSE(IsSeen("Tools/HelpLines/Superior")) << "it would hide what is so small";
    for (const char* side : {"LateralLeft", "LateralRight", "Anterior", "Posterior"})
        EXPECT_TRUE(IsSeen(std::string("Tools/HelpLines/") + side)) << side;
    Picture("help-lines-small");

    const auto opacity = [] { return UICanvas::Instance()->Get<engine::CanvasGroup>()->Alpha(); };
    // After 25 steps of 0.1 the interface is still fully opaque, and after 15 more it is gone: the
    // fade starts no earlier than 2.5 and has ended by 4.
    HelpLines::Instance()->PlanFade();
    Step(25, 0.1f);
    EXPECT_EQ(opacity(), 1);
    Step(15, 0.1f);
    EXPECT_EQ(opacity(), 0);
}

TEST(HelpLinesDrawer, TheCirclesAreClosedHalfWay) {
    // The number of points doubles, from 200 to 400, as the second argument goes from 0.25 to 0.5.
    // With fill set and the argument at 1 there are 600.
    EXPECT_EQ(HelpLinesDrawer().Lines(1, 0.25f).size(), 200u);
    EXPECT_EQ(HelpLinesDrawer().Lines(1, 0.5f).size(), 400u);
    EXPECT_EQ(HelpLinesDrawer{.fill = true}.Lines(1, 1).size(), 600u);
}

TEST_F(DrawnAidsTest, LabelsHelpLinesAndARestingPointerDrawNothing) {
    Open();
    LabelManager::Instance().CreateWithModelObject(Structure("sternum"), {});
    HelpLines::Instance()->SetIsActive(true);
    RestAt(*PlaceOf("femur"));
    // Further steps before the counting, so that what the aids draw on appearing is over. The
    // assertion after them makes sure that the zeros below are measured while a highlight is
    // really on.
    Step(3, 0.2f);
    ASSERT_TRUE(IsLit("femur"));
    for (int frame = 0; frame < 5; ++frame) {
        Step(0.2f);
        EXPECT_EQ(engine::Graphics::Statistics().cameras, 0);
        EXPECT_EQ(engine::Graphics::Statistics().drawCalls, 0);
    }
}

TEST_F(AidsTest, OnPhonesThePaletteAndTheSettingsOfColoursTakeTurns) {
    Open(true);
    BodyModelManager::Instance().GetSelector()->DoSelect({Structure("femur"), Structure("tibia")});
    UIStateManager::Instance().ClickedOnColorize();
    Settle();
    Press("Colour/Palette/Colours/Swatch_10");
    EXPECT_EQ(Find("Colour/Head/Swatch")->Get<engine::ImageView>()->GetColor().ToHex(), "E0685E");
    EXPECT_FALSE(IsSeen("Colour/Head/Text")) << "two structures of one colour";
    EXPECT_FALSE(IsSeen("Colour/Hues"));
    Picture("colour");

    Press("Colour/Head/Settings");
    EXPECT_FALSE(IsSeen("Colour/Palette"));
    Press("Colour/Clear/One");
    EXPECT_EQ(TextOf("Colour/Head/Text"), "No colour");
    Press("Colour/Hues/Large");
    NoTextIsCut(Find("Colour"));
    Picture("colour-settings");
    Press("Colour/Head/Done");

    const ModelObjectPtr femur = Structure("femur");
    std::vector<engine::Color>& palette = DecorationUISetup::Instance()->ColorPalette;
    EXPECT_EQ(palette[0], engine::White) << "it was opened for several";
    // The palette is a reference into the setup, so this changes the colour that Swatch_10 gives
    // when it is pressed below.
    palette[10] = engine::Color(0, 1, 1);  // as the pen's mixer does
    femur->SetSelectionType(ModelObjectMaterialSetter::Instance(), SelectionType::SelectedFade);
    // Counted before the panel opens, as the measure for both checks below: more materials while
    // the colour is chosen, and the same number again after Done.
    const std::size_t fadedLayers = femur->GetRenderer()->SharedMaterials().size();
    UIStateManager::Instance().ClickedOnColorize();
    Settle();
    Press("Colour/Palette/Colours/Swatch_10");
    EXPECT_EQ(femur->ColorizedColor(), palette[10]);
    EXPECT_GT(femur->GetRenderer()->SharedMaterials().size(), fadedLayers) << "a contour, while its colour is chosen";
    Press("Colour/Head/Done");
    EXPECT_EQ(femur->GetRenderer()->SharedMaterials().size(), fadedLayers);
}
