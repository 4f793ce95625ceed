#include "common/EncodedVectors.h"
#include "common/LocalizationManager.h"
#include "content/database/DataControl.h"
#include "engine/io/Settings.h"
#include "interaction/touch/TouchManager.h"
#include "parts/editor/PivotSelectController.h"
#include "parts/editor/SkeletalPartEditAdminController.h"
#include "support/AreaPages.h"
#include "ui/dialogs/ModalDialogPanel.h"

using namespace atlas;
using namespace engine;
using namespace testing;

namespace {

struct AuthoringTest : WithAreaPages {
    static SkeletalPartEditAdminController& Editor() { return *SkeletalPartEditAdminController::Instance(); }
    static void Edit(const Part& part) { Press(CellOf(part).editButton->GetNode()); }
    static bool AreTapsCaught() { return TouchManager::Instance().OnObjectClickedListener.HasListeners(); }
    // From the file, by a connection of its own.
    static std::string Stored(const std::string& column, const std::string& table, int id) {
        const auto file = SqliteDatabase::OpenExisting(SqliteDatabase::GetDbFilePath(DataControl::DB_NAME));
        const auto found =
            file->ExecuteQuery(Format("SELECT '' || {0} AS cell FROM {1} WHERE id = {2}", column, table, id));
        return found.value().Rows().at(0)["cell"].TextOrNone().value_or("");
    }
    static std::string Stored(const std::string& column, const Part& part) {
        return Stored(column, "skeletal_hierarchy_parts", part->DbId);
    }

    static void EveryWayOutGivesTheTapsBackAndLeavesTheRow() {
        OpenParts("femur");
        const Part head = Listed("Caput femoris"), shaft = Listed("Corpus femoris");
        const std::string color = head->ColorHex();
        PressRow(shaft);
        Edit(head);
        Tap(OnScreen(SpotOf("femur", shaft)));
        EXPECT_NE(head->ColorHex(), color);
        Press("RowEditor/Cancel");
        EXPECT_EQ(head->ColorHex(), color);

        DataControl::Instance().Connection().ExecuteNonQuery(
            "CREATE TRIGGER refuse BEFORE INSERT ON skeletal_hierarchy_parts BEGIN SELECT RAISE(ABORT, 'full'); END");
        const std::function<void()> waysOut[] = {[] { Key(Key::Escape); },
                                                 [] {
                                                     Press("RowEditor/Save");
                                                     ASSERT_TRUE(IsSeen("Dialog/Window"));
                                                     ModalDialogPanel::Instance()->ClosePanel();
                                                 },
                                                 &EndIsolation};
        for (const auto& leave : waysOut) {
            Edit(head);
            EXPECT_TRUE(AreTapsCaught());
            Editor().english->SetText("Ball");
            leave();
            EXPECT_FALSE(AreTapsCaught());
            EXPECT_FALSE(IsSeen("RowEditor"));
            EXPECT_EQ(head->GetName(), "Head of the femur");
        }
        DataControl::Instance().Connection().ExecuteNonQuery("DROP TRIGGER refuse");
    }

    static void OffersTheEnglishNameInEveryLanguage() {
        constexpr int English = 1, German = 7;
        LocalizationManager::Instance().SetCurrentLanguage(German);
        OpenParts("femur");
        Edit(Listed("Caput femoris"));
        EXPECT_EQ(Editor().english->Text(), "Head of the femur");
        Press("RowEditor/Cancel");
        LocalizationManager::Instance().SetCurrentLanguage(English);
    }

    static void ATapPlacesAnOpeningOrAnAttachment() {
        OpenParts("os occipitale", "All");
        const Part opening = Listed("Foramen magnum"), other = Table().Parts().back();
        ASSERT_NE(other->EnumCoverType(), CoverType::Foramen);
        PressRow(opening);
        Edit(other);
        PutPinsAway();
        Tap(OpeningNear(SpotOf("os occipitale", opening)).value());
        EXPECT_EQ(other->EnumCoverType(), CoverType::Foramen);
        EXPECT_LT(glm::distance(other->HitPosition, opening->HitPosition), 1.5f);
        Press("RowEditor/Cancel");
        EndIsolation();

        OpenAttachments("scapula");
        const Part picked = Table().Parts().front(), edited = Table().Parts().back();
        PressRow(picked);
        Edit(edited);
        PutPinsAway();
        Tap(OnScreen(SpotOf("scapula", picked)));
        EXPECT_EQ(edited->ColorHex(), picked->ColorHex());
        EXPECT_LT(glm::distance(edited->HitPosition, picked->HitPosition), 0.5f);
        Press("RowEditor/Cancel");
    }

    static void MovesThePivotAndLeavesTheCameraWhereItWas() {
        if (IsPhone()) return;  // phones have no such page
        const ModelObjectPtr patella = Structure("patella_CLONED");
        const AbstractObjectHierarchy& row = *patella->ObjectHierarchy();
        const auto cameraPoint = [&] {
            return patella->SceneNode()->PointToWorld(patella->Pivot() + row.HitNormal.value());
        };
        const auto press = [](std::string_view button) { Press(Page().Find(button)); };
        Choose(patella->ObjectId());
        BodyModelManager::Instance().BodyModelNode()->SetLocalEuler({0, 20, 0});
        OpenPage(InfoPanelContentType::PivotSelect);
        NoTextIsCut(&Page());
        EXPECT_FALSE(Page().Find("ResetPivot")->Get<ButtonDecorator>()->IsEnabled());

        Key(Key::F, Key::LeftControl);
        TapEmptySpace();
        TapStructure("patella");
        EXPECT_FALSE(row.Pivot);
        EXPECT_EQ(patella->GetSelectionType(), SelectionType::Selected);
        TapStructure(patella->ObjectId());
        Key(Key::G, Key::LeftControl);
        Picture("pivot");
        EXPECT_NEAR(row.BodyRotation.value().y, -20, 0.01f);
        EXPECT_LT(
            glm::distance(SomaVector3(Stored("pivot", "hierarchy_skeleton", row.DbId)).GetVector3(), row.Pivot.value()),
            0.01f);

        press("ResetPivot");
        EXPECT_EQ(Stored("pivot", "hierarchy_skeleton", row.DbId), "");
        EXPECT_LT(glm::distance(cameraPoint(), GlobalState::GetMainCameraPosition()), 0.01f);

        Settings::SetText("Administrators", "");
        press("ResetFocus");
        EXPECT_TRUE(row.HitNormal);
        ASSERT_TRUE(IsSeen("Dialog/Window"));
        ModalDialogPanel::Instance()->ClosePanel();
        BodyModelManager::Instance().GetSelector()->DeselectAllObjects();
        Settle();
        EXPECT_FALSE(AreTapsCaught());
        BecomeAdministrator();
    }

    static void WritesWhatWasEditedAndNothingElse() {
        LocalizationManager::Instance().SetCurrentLanguage(LocalizationManager::Instance().Languages().at(1).DBId);
        OpenParts("femur");
        const Part head = Listed("Caput femoris"), shaft = Listed("Corpus femoris");
        const std::string untouched = "en_tabrelo || type || visibility || description",
                          before = Stored(untouched, head);
        PressRow(shaft);
        Edit(head);
        NoTextIsCut(Editor().GetNode());
        Picture("row-editor");
        Editor().latin->SetText("Caput ossis femoris");
        Tap(OnScreen(SpotOf("femur", shaft)));
        EXPECT_FALSE(AreTapsCaught());
        Press("RowEditor/Save");
        EXPECT_FALSE(IsSeen("RowEditor"));
        EXPECT_EQ(CellOf(head).title->Text(), "Caput Ossis Femoris");
        EXPECT_EQ(Stored("la_tabrelo", head), "Caput ossis femoris");
        EXPECT_EQ(Stored("color", head), shaft->ColorHex());
        EXPECT_LT(glm::distance(SomaVector3(Stored("hit_position", head)).GetVector3(), shaft->HitPosition), 0.5f);
        EXPECT_EQ(Stored(untouched, head), before);
        if (!IsPhone()) return;

        PressRow(head);
        Edit(head);
        Editor().latin->SetText("Caput");
        Press("RowEditor/Save");
        EXPECT_EQ(TextOf("ChosenPart/OfBone/Second"), "Caput");
    }

    static void KeepsAMuscleThatTheBodyLacksAndIsForAdministratorsOnly() {
        OpenAttachments("mandibula");
        const SkeletalPartList rows = Table().Parts();
        const auto lacking = std::ranges::find_if(rows, [](const Part& part) {
            return !BodyModelManager::Instance().Exists(dynamic_cast<HierarchyIO&>(*part).MuscleId);
        });
        ASSERT_NE(lacking, rows.end());
        const auto row = std::dynamic_pointer_cast<HierarchyIO>(*lacking);
        const std::string muscle = row->MuscleId, otherKind = ToText(1 - row->Type());
        Edit(row);
        EXPECT_EQ(Editor().muscleId->Value(), -1);
        Press(Editor().muscleId->GetNode());
        Picture("row-editor-attachment");
        Editor().muscleId->Close();
        Editor().ioType->SetValue(1 - row->Type());
        Press("RowEditor/Save");
        EXPECT_EQ(Stored("muscle_id || type", "hierarchy_io", row->DbId), muscle + otherKind);

        Settings::SetText("Administrators", "");
        Edit(row);
        EXPECT_FALSE(IsSeen("RowEditor"));
        EndIsolation();
        OpenParts("femur");
        EXPECT_FALSE(CellOf(Listed("Corpus femoris")).editButton->GetNode()->ActiveSelf());
    }
};
ON_BOTH_LAYOUTS(AuthoringTest);

}  // namespace

TEST_P(AuthoringTest, AnAdministratorEditsRowsAndPivots) {
    BecomeAdministrator();
    ExpectError("could not be saved");
    Open();
    InTurn({OffersTheEnglishNameInEveryLanguage, EveryWayOutGivesTheTapsBackAndLeavesTheRow,
            ATapPlacesAnOpeningOrAnAttachment, MovesThePivotAndLeavesTheCameraWhereItWas,
            WritesWhatWasEditedAndNothingElse, KeepsAMuscleThatTheBodyLacksAndIsForAdministratorsOnly});
}
