// Typed into an administrator's form, and pressed something else: nothing of it is lost without a question.
#include "body/looks/ModelObjectMaterialSetter.h"
#include "common/LocalizationManager.h"
#include "content/registry/HierarchyWrapper.h"
#include "engine/app/Application.h"
#include "engine/input/PointerRouter.h"
#include "interaction/SceneCommands.h"
#include "parts/editor/SkeletalPartEditAdminController.h"
#include "state/UIStateManager.h"
#include "support/AreaPages.h"
#include "support/Menus.h"

using namespace atlas;
using namespace engine;
using namespace testing;

namespace {

UIStateManager& State() { return UIStateManager::Instance(); }

// Helpers for entries that are typed into the form but not saved. Editor reaches the one instance
// of the form, and ReturnToFemur brings the page of the femur back from wherever a test has led.
struct KeptEntriesTest : WithAreaPages {
    static SkeletalPartEditAdminController& Editor() { return *SkeletalPartEditAdminController::Instance(); }
    static void Edit(const Part& part) { Press(CellOf(part).editButton->GetNode()); }
    // Runs a toggle twice, so a panel is opened and closed again, and lets the program settle
    // after each press. It takes a plain function pointer, so a lambda passed here cannot capture.
    static void Twice(void (*toggle)()) {
        for (int press = 0; press < 2; ++press) {
            toggle();
            Settle();
        }
    }
    static void ReturnToFemur() {
        // Some ways end with the form already in sight, and then nothing may be pressed.
        if (IsSeen("RowEditor")) return;
        EndIsolation();
        Choose("femur");
        // Choosing the bone can be enough to bring the form back; only otherwise is the page
        // opened, by the way each layout has for it.
        if (!IsSeen("RowEditor")) IsPhone() ? PressKind("Parts") : OpenPage(InfoPanelContentType::Landmarks);
    }
};
ON_BOTH_LAYOUTS(KeptEntriesTest);

}  // namespace

TEST_P(KeptEntriesTest, TheFormOfAPartComesBackWithItsPage) {
    // Each way leaves the form by a different route. The text names the way in a failure and marks
    // the search, which gets an extra check below.
    const std::pair<const char*, void (*)()> ways[] = {
        {"search, where another part was chosen",
         [] {
             const SkeletalPartList& parts =
                 HierarchyWrapper::Instance().GetSkeletalHierarchy().GetPartsAndSurfaces("femur");
             const Part other = *std::ranges::find(parts, "Corpus femoris", &SkeletalPartHierarchy::GetLatin);
             State().ChangeGlobalSearchOpened(true);
             Settle();
             // While the search is open the bone shows another part alone. After the return it has
             // to show the head again, the part the form is about.
             Structure("femur")->SetSpecialType(ModelObjectMaterialSetter::Instance(),
                                                BodyModelManager::Instance().GetBodyModel(), SpecialSelection::PartOnly,
                                                other);
             State().ChangeGlobalSearchOpened(false);
             Settle();
         }},
        {"history", [] { Twice([] { State().ClickedOnHistoryButton(); }); }},
        {"multiple selection",
         [] {
             // The state is read anew at each press, so the second undoes the first.
             Twice([] { State().ChangeMultiSelectionPanelState(!State().CurrentState().IsMultiSelectPanelOpened()); });
         }},
        {"ePosters", [] { Twice([] { State().ClickedOnBookmarksButton(); }); }},
        {"a language", [] { LocalizationManager::Instance().SetCurrentLanguage(7); }},
        {"Home", &SceneCommands::ResetAllEnvironment},
        {"another bone",
         [] {
             EndIsolation();
             OpenParts("humerus");
             EXPECT_FALSE(IsSeen("RowEditor"));
             // The form still holds entries for the femur, so editing a row of another bone first
             // asks about them. Escape declines: no form opens here and the entries are kept.
             Edit(Table().Parts().front());
             EXPECT_THAT(TextOf("Dialog/Window/Card/Message"), HasSubstr("Head of the femur"));
             Key(Key::Escape);
             EXPECT_FALSE(IsSeen("RowEditor"));
         }},
        {"the same row on the other side",
         [] {
             EndIsolation();
             OpenParts("femur_CLONED");
             // Both sides share one row, so this goes on with the kept entries and has nothing to
             // ask.
             Edit(Listed("Caput femoris"));
             EXPECT_FALSE(IsSeen("Dialog/Window"));
         }},
    };
    BecomeAdministrator();
    Open();
    for (const auto& [pressed, press] : ways) {
        SCOPED_TRACE(pressed);
        OpenParts("femur");
        const Part head = Listed("Caput femoris");
        const Vector3 place = head->HitPosition;
        Edit(head);
        // With the form open, a tap on the bone moves the place of the edited part. It is changed
        // in the part itself, so the old place is remembered above.
        Tap(OnScreen(SpotOf("femur", Listed("Corpus femoris"))));
        const Vector3 newPlace = head->HitPosition;
        EXPECT_NE(newPlace, place);
        Editor().english->SetText("Ball");
        press();
        Settle();
        // The unsaved place may stand in the part only while the form is in sight; when the form
        // is put away, the part must have its old place again.
        EXPECT_EQ(head->HitPosition, IsSeen("RowEditor") ? newPlace : place);
        // With entries pending, closing must lead to a question and not to quitting. Escape then
        // takes the question away.
        Application::Close();
        EXPECT_FALSE(Application::IsQuitting());
        Key(Key::Escape);

        ReturnToFemur();
        // An assertion, since the lines below read and press the form; without it the test ends
        // here.
        ASSERT_TRUE(IsSeen("RowEditor"));
        EXPECT_EQ(Editor().english->Text(), "Ball");
        EXPECT_EQ(head->HitPosition, newPlace);
        if (std::string_view(pressed).starts_with("search")) {
            EXPECT_EQ(ChosenOn("femur"), head) << "the bone shows what the form speaks of";
        }
        // Cancelling is confirmed and gives up the entries, so the next way starts with the old
        // place and nothing pending.
        Press("RowEditor/Cancel");
        Menus::Confirm();
        EXPECT_FALSE(IsSeen("RowEditor"));
        EXPECT_EQ(head->HitPosition, place);
        EndIsolation();
        SceneCommands::ResetAllEnvironment();
        Settle();
        LocalizationManager::Instance().SetCurrentLanguage(1);
    }
    Application::Close();
    EXPECT_TRUE(Application::IsQuitting()) << "nothing is left to be asked for";
}

TEST_P(KeptEntriesTest, AFieldThatGetsTheKeysIsSeen) {
    BecomeAdministrator();
    Open();
    OpenParts("femur");
    Edit(Listed("Caput femoris"));
    const SkeletalPartEditAdminController& editor = Editor();
    Press(editor.english->GetNode());
    // Presses Tab, with or without Shift, and expects the given field to be edited and also to be
    // what the pointer hits at its centre. A field scrolled away or covered would have the keys
    // but fail the second check.
    const auto expectNext = [](const engine::Ref<InputField>& field, engine::Key held) {
        Key(Key::Tab, held);
        Step(2, 0.1f);
        EXPECT_TRUE(field->IsEditing());
        const Node* node = field->GetNode();
        EXPECT_EQ(PointerRouter::Hit(node->Rect()->WorldRect().Center()), node) << node->Name();
    };
    // The test starts in the English field. The comment is listed twice because it is the last
    // one: another Tab leaves the keys there. With Shift the way back then starts at the parent.
    for (const auto& field : {editor.latin, editor.hierarchy, editor.parent, editor.comment, editor.comment})
        expectNext(field, engine::Key::None);
    for (const auto& field : {editor.parent, editor.hierarchy, editor.latin, editor.english})
        expectNext(field, engine::Key::LeftShift);
}

TEST_P(KeptEntriesTest, TheFormOfAnAttachmentGoesOnAtItsOtherEnd) {
    BecomeAdministrator();
    Open();
    OpenAttachments("m. brachialis");
    const auto row = std::dynamic_pointer_cast<HierarchyIO>(Table().Parts().back());
    // Types are 0 and 1, so this gives the other one.
    const int otherKind = 1 - row->Type();
    Edit(row);
    Editor().ioType->SetValue(otherKind);
    EndIsolation();
    // The same attachment is now looked up from its bone, which the two layouts reach by different
    // pages.
    IsPhone() ? OpenAttachments(row->BoneId) : OpenParts(row->BoneId, "IO");
    EXPECT_FALSE(IsSeen("RowEditor"));
    Edit(row);
    ASSERT_TRUE(IsSeen("RowEditor"));
    // The type is not set again at this end. That it is saved as otherKind shows that the entry
    // came along from the muscle's page.
    Press("RowEditor/Save");
    EXPECT_EQ(row->Type(), otherKind);
    EXPECT_FALSE(IsSeen("RowEditor"));
    Application::Close();
    EXPECT_TRUE(Application::IsQuitting());
}
