// Undo and redo of everything that changes the display.
#include "SmallBody.h"
#include "body/filters/BodySystemLayersHelper.h"
#include "engine/base/Random.h"
#include "engine/fields/Enums.h"
#include "interaction/selection/BodySceneActionController.h"
#include "state/UIStateManager.h"

using namespace atlas;
using engine::Random;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Takes pictures of how the body looks, undoes and redoes actions, and compares the pictures. Now
// builds one from the selected ids and from the type and colour of the final structures; Make and
// Paint carry out actions that enter the history, and DoSomething picks one at random. The first
// test checks long random sequences against recorded pictures, the others play short scenes for
// single rules.
class UndoTest : public SmallBody {
protected:
    using Display = std::map<std::string, std::string>;

    static BodySceneActionController& Actions() { return BodySceneActionController::Instance(); }
    static int HistoryLength() { return static_cast<int>(Actions().HistoryActions().size()); }
    static Display Now() {
        // The ids go in as one printed string, so the order of the selection counts in a
        // comparison, too.
        Display display{{"selected", testing::PrintToString(Selected())}};
        for (const ModelObjectPtr& object : Structures([](const ModelObject&) { return true; }))
            display[object->ObjectId()] =
                engine::EnumName(object->GetSelectionType()) + " " + object->FinalColor().ToHex();
        return display;
    }
    static ModelObjectList Structures(const std::function<bool(const ModelObject&)>& condition) {
        ModelObjectList found;
        for (const auto& [id, object] : Manager().GetBodyModel().ModelObjects)
            if (object->IsFinalBodyObject() && condition(*object)) found.push_back(object);
        return found;
    }
    static void Make(SceneAction action, const ModelObjectList& objects) {
        Actions().MakeAction(action, objects, true);
    }
    static void Paint(const ModelObjectList& objects, engine::Color color) {
        SceneActionData data;
        for (const ModelObjectPtr& object : objects) {
            // Read before the action changes it, since undo has to bring it back. Both colour
            // lists run parallel to the objects, one entry for each.
            data.previous.color.push_back(object->ColorizedColor());
            data.current.color.push_back(color);
        }
        Actions().MakeAction(SceneAction::Colorize, objects, true, nullptr, std::make_shared<SceneActionData>(data));
    }

    // What the buttons around the body do.
    static void DoSomething() {
        const ModelObjectList selected = Manager().SelectedObjects();
        const auto isOther = [](const ModelObject& object) { return !object.IsHidden() && !object.IsSelected(); };
        // The upper bound is exclusive, as the index into shown requires, so 0 to 11 come up: four
        // values click, 4 to 10 have their own case, and 11 paints. With nothing selected the
        // click is the only choice, because Hide, Fade and Paint below take their structures from
        // the selection.
        const int choice = Random::Int(0, 12);
        if (choice < 4 || selected.empty()) {
            const ModelObjectList shown = Structures([](const ModelObject& object) { return !object.IsHidden(); });
            // With everything hidden nothing is left to click on, so all is shown again.
            if (shown.empty()) return Make(SceneAction::Show, Structures([](const ModelObject&) { return true; }));
            return Manager().GetSelector()->ClickedOn(
                shown[static_cast<std::size_t>(Random::Int(0, static_cast<int>(shown.size())))]);
        }
        switch (choice) {
            case 4:
                return Manager().GetSelector()->DeselectAllObjects();
            case 5:
                return Make(SceneAction::Hide, selected);
            case 6:
                return Make(selected.front()->IsFaded() ? SceneAction::RemoveFade : SceneAction::Fade, selected);
            case 7:
                // The list is empty when all the rest is hidden. Such an action leaves no entry,
                // so the caller has to look at the index.
                return Make(SceneAction::HideAllOthers, Structures(isOther));
            case 8:
                return Make(SceneAction::Show, Structures([](const ModelObject& object) { return object.IsHidden(); }));
            case 9:
                return Make(SceneAction::FadeOthers, Structures([&](const ModelObject& object) {
                                return isOther(object) && !object.IsFaded();
                            }));
            case 10:
                return Make(SceneAction::Show,
                            Structures([&](const ModelObject& object) { return isOther(object) && object.IsFaded(); }));
            default:
                return Paint(selected, {1, 0, Random::Int(0, 2) * 1.0f});
        }
    }
};

// After every undo and redo the body looks as it did when the user was there before.
TEST_F(UndoTest, AlwaysReturnsToTheSameDisplay) {
    engine::Log::SetEnabled(false);
    for (const bool isMultiple : {false, true}) {
        Manager().GetSelector()->SetMultiSelectionAllowed(isMultiple);
        UIStateManager::Instance().ChangeMultiSelectionPanelState(isMultiple);
        // One picture for each history index; -1 stands for the look before the first entry.
        std::map<int, Display> displays{{-1, Now()}};
        const auto check = [&](const char* what) {
            const int index = Actions().HistoryActionIndex();
            // A failed ASSERT leaves only this lambda; the test itself stops at HasFatalFailure in
            // the loop.
            ASSERT_EQ(Now(), displays.at(index)) << what << " to entry " << index;
        };
        for (int i = 0; i < 600; ++i) {
            // Of the ten values 6 to 9 act, 2 to 5 undo, and 0 and 1 redo, so many actions start
            // from an older entry and not from the newest.
            const int choice = Random::Int(0, 10);
            if (choice >= 6) {
                const int index = Actions().HistoryActionIndex();
                DoSomething();
                // The new entry comes right after the old index, and its picture replaces the one
                // of an undone entry that stood there.
                if (Actions().HistoryActionIndex() != index) displays[index + 1] = Now();
            } else if (choice >= 2) {
                Actions().DoUndo();
                check("undo");
            } else {
                Actions().DoRedo();
                check("redo");
            }
            if (HasFatalFailure()) return;
        }
        while (Actions().HistoryActionIndex() + 1 < HistoryLength()) Actions().DoRedo();
        // On the way to the newest entry, and then back to -1, only the end is compared.
        check("redo of all");
        while (Actions().HistoryActionIndex() >= 0) Actions().DoUndo();
        check("undo of all");
    }
}

TEST_F(UndoTest, LeavesHiddenWhatALayerHasTakenAlongSince) {
    Tap("femur");
    Tap("tibia");
    // Femur is at level 1 and tibia at level 2, so this hides femur. Undoing the second tap would
    // select femur again, but what is hidden now stays hidden and unselected.
    BodySystemLayersHelper::ShowLayers(BodySystemsType::Skeletal, {2});  // without the femur
    Actions().DoUndo();
    EXPECT_THAT(Selected(), IsEmpty());
    EXPECT_EQ(TypeOf("tibia"), SelectionType::Default);
    Actions().DoUndo();
    EXPECT_EQ(TypeOf("femur"), SelectionType::Hide);
}

TEST_F(UndoTest, ASelectionTakesAlongWhatWasDoneBeforeIt) {
    Tap("femur");
    Make(SceneAction::Hide, Manager().SelectedObjects());
    Tap("tibia");
    // One step takes back both the tap on tibia and the hiding of femur.
    Actions().DoUndo();
    EXPECT_EQ(Actions().HistoryActionIndex(), 0);
    EXPECT_THAT(Selected(), ElementsAre("femur"));
    Tap("humerus");  // what was undone is gone
    EXPECT_EQ(HistoryLength(), 2);
}

TEST_F(UndoTest, WhatWasAddedToASelectionIsAddedAgain) {
    Selector& selector = *Manager().GetSelector();
    selector.SetMultiSelectionAllowed(true);
    for (const char* bone : {"femur", "tibia", "humerus"}) Tap(bone);
    // Switched off before the redo, which must still add each structure to the selection and not
    // replace it.
    selector.SetMultiSelectionAllowed(false);
    const Display all = Now();
    for (int i = 0; i < 2; ++i) Actions().DoUndo();
    EXPECT_THAT(Selected(), ElementsAre("femur"));
    for (int i = 0; i < 2; ++i) Actions().DoRedo();
    EXPECT_EQ(Now(), all);
}

// As the colour panel does, which gives its colour to whatever is selected while it is open.
TEST_F(UndoTest, WhatAnswersAnActionIsUndoneBeforeIt) {
    Tap("femur");
    const Display before = Now();
    // Femur was tapped before the listener came, so it is not painted in the first picture. The
    // tap on tibia brings a second entry, made from within the listener, hence two undos. The
    // listener stays attached while femur is selected again, yet femur must end up unpainted.
    UIStateManager::Instance().OnSelectionChangedHandler.Add(body, [](const DeltaState&) {
        const ModelObjectList selected = Manager().SelectedObjects();
        if (!selected.empty() && !selected.front()->IsColorized()) Paint(selected, {1, 0, 0});
    });
    Tap("tibia");
    const Display after = Now();
    for (int i = 0; i < 2; ++i) Actions().DoUndo();
    EXPECT_EQ(Now(), before);
    for (int i = 0; i < 2; ++i) Actions().DoRedo();
    EXPECT_EQ(Now(), after);
}

TEST_F(UndoTest, IsToldWhenEverythingIsTrue) {
    Tap("femur");
    Make(SceneAction::Fade, Manager().SelectedObjects());
    const Display faded = Now();
    Make(SceneAction::Hide, Manager().SelectedObjects());
    std::vector<Display> told;
    engine::Object listener;
    UIStateManager::Instance().OnSelectionChangedHandler.Add(&listener,
                                                             [&](const DeltaState&) { told.push_back(Now()); });
    BodySceneActionController::OnSceneActionExecuted().Add(&listener, [&](SceneAction) { told.push_back(Now()); });
    Actions().DoUndo();
    // Each also holds for an empty list, so the count comes first. Every notice, from either
    // source, must already see the final display.
    EXPECT_GE(told.size(), 2u);
    EXPECT_THAT(told, testing::Each(faded));

    // Tibia is not selected, so the redo below changes a colour but not the selection, and the
    // listeners are told all the same.
    Paint({Find("tibia")}, engine::White);
    const Display painted = Now();
    Actions().DoUndo();
    told.clear();
    Actions().DoRedo();
    EXPECT_GE(told.size(), 2u) << "panels show colours, too";
    EXPECT_THAT(told, testing::Each(painted));
}

TEST_F(UndoTest, AnActionOnNothingLeavesNoEntry) {
    Tap("femur");
    Make(SceneAction::Show, {});
    Make(SceneAction::Colorize, Manager().SelectedObjects());  // without colours
    // One undo reaches the tap on femur, so neither call above has left an entry.
    Actions().DoUndo();
    EXPECT_THAT(Selected(), IsEmpty());
}

// The content database was replaced: the body is parsed anew, and the history goes on with its structures.
TEST_F(UndoTest, GoesOnWithANewBody) {
    Tap("femur");
    Paint(Manager().SelectedObjects(), engine::White);
    // Weak, so that the test itself does not keep the old structure alive; if it has not expired,
    // something else still holds on to it.
    const std::weak_ptr<ModelObject> old = Find("femur");
    Manager().GetSelector()->SetMultiSelectionAllowed(true);
    BodyModelManager::RecreateInstance();
    EXPECT_TRUE(old.expired());
    EXPECT_TRUE(Manager().GetSelector()->IsMultiSelectionAllowed());
    EXPECT_THAT(Selected(), ElementsAre("femur"));
    Actions().DoUndo();
    // Find asks the new body, so entries made on the old one must take effect on the new femur.
    EXPECT_FALSE(Find("femur")->IsColorized());
    Actions().DoUndo();
    EXPECT_EQ(TypeOf("femur"), SelectionType::Default);
}

}  // namespace
