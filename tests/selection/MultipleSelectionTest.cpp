// Several structures by taps and by frames, and the way back to earlier selections, on the sample.
#include "common/SettingsStore.h"
#include "engine/rays/Rays.h"
#include "engine/render/Camera.h"
#include "interaction/camera/ObjectZoomer.h"
#include "interaction/selection/BodySceneActionController.h"
#include "interaction/selection/Selector.h"
#include "selection/history/SelectionHistoryController.h"
#include "selection/multiple/MultipleSelectList.h"
#include "selection/multiple/RectSelectionController.h"
#include "state/UIStateManager.h"
#include "support/Menus.h"
#include "ui/lists/TableView.h"
#include "ui/theme/ButtonDecorator.h"

using namespace atlas;
using engine::Vector2;
using testing::ElementsAre;

namespace {

const ModelObjectList& Selected() { return BodyModelManager::Instance().SelectedObjects(); }

// The tests run on both layouts. The phone keeps the tools and the list in two separate views,
// elsewhere both sit in the panel of the selection; Tool and List hide that difference.
struct MultipleSelectionTest : OnBothLayouts {
    static std::string Tool(std::string_view name) {
        return (IsPhone() ? "MultipleTools/Tools/" : "Selected/Multiple/Tools/") + std::string(name);
    }
    static std::string List(std::string_view name) {
        return (IsPhone() ? "MultipleView/List/" : "Selected/Multiple/List/") + std::string(name);
    }
    static bool IsMarked(std::string_view tool) { return NodeAt(Tool(tool)).Get<ButtonDecorator>()->IsSelected(); }
    static engine::Node* Row(const engine::Node& table, int row) {
        return table.Get<TableView>()->GetTableViewCell(row)->GetNode();
    }
    // Uses the camera and the body as they stand now. A place fetched before one of them moves is
    // out of date afterwards.
    static Vector2 OnScreen(std::string_view id) {
        return GlobalState::MainCamera()->WorldToScreen(Structure(id)->WorldBoundsCenter());
    }
    // Arms the tool first, then draws from one corner to the opposite one. The tool is disarmed by
    // the drag, so each call has to press it again.
    static void DragFrame(std::string_view tool, Vector2 from, Vector2 to) {
        Press(Tool(tool));
        Drag(from, to);
        Settle();
    }
    // Feeds a single event and lets one step pass, so a test can stop in the middle of a drag and
    // look at the half-drawn frame.
    static void Mouse(Kind kind, Vector2 place) {
        engine::Input::Feed(engine::InputEvent::Mouse(kind, place));
        Step();
    }
    // Goes straight to the selector and replaces what was selected; an empty list selects nothing.
    // It does not settle, so callers do that once after their last selection.
    static void Select(std::initializer_list<const char*> ids) {
        ModelObjectList objects;
        for (const char* id : ids) objects.push_back(Structure(id));
        BodyModelManager::Instance().GetSelector()->DoSelect(objects);
    }
};
ON_BOTH_LAYOUTS(MultipleSelectionTest);

}  // namespace

TEST_P(MultipleSelectionTest, TapsGatherRowsAndTheLastListComesBack) {
    Open();
    TapStructure("mandibula");
    // The first structure is let go again, so that the multiple selection has to start empty
    // although something was selected before.
    Press("Selected/Close");
    Menus::Choose("Multiple");
    EXPECT_TRUE(IsSeen(List("Empty")));
    EXPECT_FALSE(IsSeen("Selected/Names"));
    Picture("multiple-empty");
    for (const char* id : {"mandibula", "sternum", "humerus"}) TapStructure(id);
    Picture("multiple");
    // The two dots lead to the parent of the tools, so the whole bar is looked through.
    NoTextIsCut(Find(Tool("..")));
    if (IsPhone()) {
        // The title names the structure that was tapped last, followed by the number of those
        // selected.
        EXPECT_EQ(TextOf("Multiple/Text"), Structure("humerus")->DecoratedName() + " (3)");
        Press("Multiple/Switch");
        EXPECT_FALSE(IsSeen("MultipleTools"));
        Picture("multiple-list");
    }
    // The newest structure stands on top: humerus, sternum, mandibula. Row 1 is therefore the
    // sternum, and the other two remain in this order.
    Press(Row(NodeAt(List("Rows")), 1)->Find("Remove"));
    const ModelObjectList two{Structure("humerus"), Structure("mandibula")};
    EXPECT_EQ(Selected(), two);
    if (IsPhone()) {
        const std::string title = TextOf("Multiple/Text");
        Press("Multiple/Close");
        EXPECT_EQ(TextOf("Group/Names/Title"), title) << "it is the same selection";
        Press("Group/Multiple");
        EXPECT_EQ(TextOf("Multiple/Text"), title);
        // The panel opens with its tools again, so the phone has to switch once more before the
        // rows used below can be seen.
        Press("Multiple/Switch");
    }

    // Empties the selection past the panel, as other parts of the program may do. The panel has to
    // notice it and offer the last list.
    const auto deselectAll = [] {
        BodyModelManager::Instance().GetSelector()->DeselectAllObjects();
        Settle();
    };
    deselectAll();
    // While there is a last list, it is offered in place of the notice that nothing is selected.
    EXPECT_FALSE(IsSeen(List("Empty")));
    Press(List("Last"));
    EXPECT_EQ(Selected(), two);
    deselectAll();
    Press(List("Last/Remove"));
    UIStateManager::Instance().ClickedOnBreadcrumb();  // anything that renders anew
    // The offer must stay away after the redraw too: hiding its row alone would not be enough.
    EXPECT_FALSE(IsSeen(List("Last")));
    EXPECT_TRUE(IsSeen(List("Empty")));
}

// A wide, low frame across the forearms holds both arms, and nothing far above or below them.
TEST_P(MultipleSelectionTest, AFrameHoldsWhatLiesInItFromEveryCorner) {
    Open();
    Menus::Choose("Multiple");
    engine::Node& camera = *GlobalState::MainCamera()->GetNode();
    const engine::Vector3 home = camera.Position();
    // The signs of the direction decide in which corner the drag begins: {1, 1} starts at middle -
    // half, {-1, 1} at the other side of the same height. Distance and turn vary the view with it.
    const struct {
        Vector2 direction;
        float distance, turn;
    } cases[] = {{{1, 1}, 1, 0}, {{-1, 1}, 1.4f, 0}, {{1, -1}, 0.8f, 180}, {{-1, -1}, 1, 30}};
    for (const auto& [direction, distance, turn] : cases) {
        SCOPED_TRACE(testing::Message() << distance << " " << turn);
        // Only z is scaled, so the camera keeps its height and its sideways place and moves nearer
        // or farther: 1.4 is farther than home, 0.8 nearer.
        camera.SetPosition(home * engine::Vector3(1, 1, distance));
        BodyModelManager::Instance().BodyModelNode()->SetRotation(glm::angleAxis(glm::radians(turn), engine::Up));
        // Read before the drag and compared exactly after it: while a tool is armed, a drag must
        // not turn the body.
        const float turned = TurnOfBody();
        const Vector2 left = OnScreen("radius"), right = OnScreen("radius_CLONED");
        // The frame reaches 4 beyond both centres and is 16 high. With centres at x 300 and 500
        // the half width is 104, from 296 to 504. The absolute value is needed because a turn of
        // 180 degrees swaps the two arms on the screen.
        const Vector2 half = Vector2(std::abs(left.x - right.x) / 2 + 4, 8) * direction;
        const Vector2 middle = (left + right) / 2.0f;

        DragFrame("Frame", middle - half, middle + half);
        for (const char* id : {"radius", "radius_CLONED"}) EXPECT_TRUE(Structure(id)->IsSelected()) << id;
        for (const char* id : {"sternum", "patella", "m. sartorius"}) EXPECT_FALSE(Structure(id)->IsSelected()) << id;
        EXPECT_EQ(TurnOfBody(), turned);
        EXPECT_FALSE(IsMarked("Frame"));
        // The same frame drawn backwards takes out what the first one took in, so the next case
        // starts from an empty selection.
        DragFrame("Unframe", middle + half, middle - half);
        EXPECT_TRUE(Selected().empty());
    }

    // Close to the knee, far from the middle of the body.
    BodyModelManager::Instance().BodyModelNode()->SetRotation(glm::angleAxis(0.0f, engine::Up));
    camera.SetPosition(Structure("patella")->WorldBoundsCenter() + GlobalState::MainCamera()->ForLens({0, -7, 16}));
    // A square of 20 around the kneecap, seen from close by, where the perspective is much
    // stronger.
    DragFrame("Frame", OnScreen("patella") - Vector2(10), OnScreen("patella") + Vector2(10));
    EXPECT_TRUE(Structure("patella")->IsSelected());
}

// Their boxes reach into it: that of the occiput into the air behind the neck, that of the temple round the teeth.
TEST_P(MultipleSelectionTest, AFrameTakesNothingThatHasNoSurfaceInIt) {
    Open();
    BodyModelManager::Instance().BodyModelNode()->SetRotation(glm::angleAxis(glm::radians(90.0f), engine::Up));
    ObjectZoomer().Zoom(Structure("os occipitale"));
    Settle();
    const engine::Camera& camera = *GlobalState::MainCamera();
    const engine::Bounds occiput = ObjectZoomer::GetBounds({Structure("os occipitale")});
    // The corners of the box may land on the screen in either order. Mixing between them works
    // both ways.
    const Vector2 low = camera.WorldToScreen(occiput.Min()), high = camera.WorldToScreen(occiput.Max());
    int inAir = 0;
    for (int i = 0; i < 64; ++i) {
        // The 64 frames form a grid of 8 by 8. The factor runs from -0.5 for index 0 to 1.5 for
        // index 7, so the grid reaches half a box beyond each side, where there is air.
        const Vector2 middle = glm::mix(low, high, 2.0f * Vector2(i % 8, i / 8) / 7.0f - 0.5f), half(4);
        const ModelObjectList found = RectSelectionController::TouchedStructures({middle.x - 4, middle.y - 4, 8, 8});
        std::set<std::string> seen;  // also behind others
        // The 25 rays stand 2 apart, from -4 to 4 in both directions, and so cover the frame of 8
        // by 8 up to its edges.
        for (int ray = 0; ray < 25; ++ray) {
            const Vector2 place = middle - half + Vector2(ray % 5, ray / 5) * 2.0f;
            const auto hit = engine::Rays::CastModel(camera.ScreenRay(place));
            if (hit) seen.insert(hit->hitObject->Name());
        }
        for (const std::string& id : seen) EXPECT_TRUE(Contains(found, Structure(id))) << id;
        // Where a ray hits something, what else was found is not judged: a thin structure can slip
        // between rays that are 2 apart.
        if (!seen.empty()) continue;
        ++inAir;
        EXPECT_THAT(found, testing::SizeIs(testing::Le(1))) << "but for what only touches its edge";
    }
    // Makes sure that enough frames were really empty. Otherwise the loop could pass without
    // having tested one.
    EXPECT_GT(inAir, 5);
}

TEST_P(MultipleSelectionTest, OnlyTheLastArmingActsAndOnlyOnce) {
    Open();
    Menus::Choose("Multiple");
    const Vector2 chest = OnScreen("sternum"), half{40, 30};
    const auto& history = BodySceneActionController::Instance().HistoryActions();
    int heard = 0;
    // Arms the frame directly, with a listener of its own, before the two tools are pressed. The
    // count must be one after the first frame and stay there during the later ones.
    RectSelectionController::Instance()->Activate(true, [&](const ModelObjectList&) { ++heard; });
    Press(Tool("Unframe"));
    Press(Tool("Frame"));
    // Arming one tool takes the mark from the other.
    EXPECT_TRUE(IsMarked("Frame") && !IsMarked("Unframe"));
    // The drag is fed event by event, so that the picture shows the frame before it is let go.
    Mouse(Kind::Press, chest - half);
    Mouse(Kind::Move, chest + half);
    Picture("frame");
    Mouse(Kind::Release, chest + half);
    Settle();
    EXPECT_TRUE(Structure("sternum")->IsSelected());
    // Three armings and one drag leave one action: those that were replaced do not act as well.
    EXPECT_EQ(history.size(), 1u);
    EXPECT_EQ(heard, 1);

    Press(Tool("Unframe"));
    // A tap begins and ends in the same place, so the frame has no size. It selects nothing and
    // records nothing, yet it uses up the arming.
    Tap(chest);
    EXPECT_EQ(history.size(), 1u) << "a frame without a size holds nothing";
    EXPECT_FALSE(IsMarked("Unframe"));

    Press(Tool("Unframe"));
    // Closing the panel has to disarm the tool. The drag that follows would otherwise take out the
    // sternum and add an action.
    Press(IsPhone() ? "Multiple/Close" : "Selected/Multiple/Header/Close");
    Drag(chest - half, chest + half);
    EXPECT_EQ(history.size(), 1u) << "the frame went with its panel";
    EXPECT_EQ(heard, 1);
}

TEST_P(MultipleSelectionTest, ColouredStructuresAreSelectedOrMissed) {
    Open();
    Menus::Choose("Multiple");
    // Nothing is coloured yet, so the button explains itself in a dialog. That has to be confirmed
    // before the tool can be pressed again.
    Press(Tool("Coloured"));
    EXPECT_THAT(TextOf("Dialog/Window/Card/Message"), testing::HasSubstr("colour of its own"));
    Menus::Confirm();
    // The colour is applied to a structure that is not selected, so the tool can find it by its
    // colour alone.
    auto red = std::make_shared<SceneActionData>();
    red->current.color = {engine::Color{1, 0, 0, 1}};
    BodySceneActionController::Instance().MakeAction(SceneAction::Colorize, {Structure("femur")}, false, nullptr, red);
    Press(Tool("Coloured"));
    EXPECT_THAT(Selected(), ElementsAre(Structure("femur")));
}

TEST_P(MultipleSelectionTest, TheHistoryMergesNeighboursAndSelectsAgain) {
    SettingsStore::SetStyleName("Night");
    Open();
    Menus::Choose("History");
    const engine::Node& panel = NodeAt("History");
    EXPECT_TRUE(panel.FindDeep("Empty")->ActiveInHierarchy());
    Picture("history-empty");
    // Eight selections leave five rows, newest first. The empty one leaves none, so the femur
    // before it and the femur after it become one row. Of the two multiple selections in a row
    // only the later stays. The first femur keeps its own row, because the tibia lies in between.
    Select({"femur"});
    Select({"tibia"});
    Select({"femur"});
    Select({});
    Select({"femur"});
    Select({"femur", "tibia"});
    Select({"sternum", "mandibula"});
    Select({"patella"});
    Settle();
    Picture("history");
    std::vector<ModelObjectList> rows;
    for (const auto& row : panel.Get<SelectionHistoryController>()->CellModels()) rows.push_back(row->Selected());
    const auto one = [](const char* id) { return ModelObjectList{Structure(id)}; };
    const ModelObjectList several{Structure("sternum"), Structure("mandibula")};
    EXPECT_THAT(rows, ElementsAre(one("patella"), several, one("femur"), one("tibia"), one("femur")));

    const engine::Node* row = Row(*panel.FindDeep("Rows"), 1);
    EXPECT_EQ(row->Find("Several")->Get<engine::Label>()->Text(), "<b>Multiple selection:</b> Sternum, Mandible");
    BodyModelManager::Instance().DoIsolate(Structure("patella"));
    Settle();
    // The row is fetched again, since the table may have rebuilt its cells after the isolation.
    // Its structures are hidden by then, so choosing it must end the isolation to show them.
    Press(Row(*panel.FindDeep("Rows"), 1));
    EXPECT_TRUE(IsShown("femur")) << "the isolation has ended";
    EXPECT_FALSE(Structure("patella")->IsSelected());
    EXPECT_EQ(Selected(), several);
    // On the phone the history closes after a choice. On the other layout it stays open beside the
    // body.
    EXPECT_EQ(IsSeen("History"), !IsPhone());
    // One undo leads back to the selection from before the choice.
    BodySceneActionController::Instance().DoUndo();
    EXPECT_EQ(Selected(), one("patella"));
}
