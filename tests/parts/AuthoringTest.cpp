/*
 * Drives the form in which an administrator edits rows of the part and attachment tables, and the
 * page that sets a structure's pivot. A test opens a table, presses a row's edit button, changes
 * fields or taps the body, and then saves or discards. The result is compared in three places: the
 * row in memory, what the interface shows, and the database file read by a second connection.
 * EditsTest adds snapshots of whole tables, which show that a save touches one row and only the
 * expected columns. Many steps share one opened body, so they put back the language, the rights
 * and the isolation that later steps count on.
 */
#include "browsing/search/SearchIndex.h"
#include "common/EncodedVectors.h"
#include "common/LocalizationManager.h"
#include "content/database/DataControl.h"
#include "engine/io/Settings.h"
#include "interaction/selection/SkeletalPartPick.h"
#include "interaction/touch/TouchManager.h"
#include "parts/editor/PivotSelectController.h"
#include "parts/editor/SkeletalPartEditAdminController.h"
#include "state/UIStateManager.h"
#include "support/AreaPages.h"
#include "support/Menus.h"
#include "ui/dialogs/ModalDialogPanel.h"

using namespace atlas;
using namespace engine;
using namespace testing;

namespace {

struct AuthoringTest : WithAreaPages {
    using CoverType = SkeletalPartHierarchy::CoverType;
    static SkeletalPartEditAdminController& Editor() { return *SkeletalPartEditAdminController::Instance(); }
    static void Edit(const Part& part) { Press(CellOf(part).editButton->GetNode()); }
    static bool AreTapsCaught() { return TouchManager::Instance().OnObjectClickedListener.HasListeners(); }
    // For a form with changes: Cancel asks first, and the answer is given here. Where nothing was
    // changed the tests press Cancel alone.
    static void Discard() {
        Press("RowEditor/Cancel");
        Menus::Confirm();
    }
    // From the file, by a connection of its own.
    static std::string Stored(const std::string& column, const std::string& table, int id) {
        const auto file = SqliteDatabase::OpenExisting(SqliteDatabase::GetDbFilePath(DataControl::DB_NAME));
        // The column may be an expression such as "muscle_id || type". Joining it to '' makes the
        // cell text. A NULL in it makes the whole cell NULL, which comes back as an empty string;
        // an id without a row throws at at(0).
        const auto found =
            file->ExecuteQuery(Format("SELECT '' || {0} AS cell FROM {1} WHERE id = {2}", column, table, id));
        return found.value().Rows().at(0)["cell"].TextOrNone().value_or("");
    }
    static std::string Stored(const std::string& column, const Part& part) {
        return Stored(column, "skeletal_hierarchy_parts", part->DbId);
    }

    static void EveryWayOutGivesTheTapsBackAndLeavesTheRow() {
        // Gives the undo stack an entry. It must still be there after each way out, which shows
        // that the undo tried while the form is open was not carried out.
        BodySceneActionController::Instance().MakeAction(SceneAction::Hide, {Structure("clavicula")}, true);
        OpenParts("femur");
        const Part head = Listed("Caput femoris"), shaft = Listed("Corpus femoris");
        const std::string color = head->ColorHex();
        PressRow(shaft);
        Edit(head);
        // A tap on the shaft's spot gives the head another colour in memory at once, before any
        // save, so discarding has to restore the row itself.
        Tap(OnScreen(SpotOf("femur", shaft)));
        EXPECT_NE(head->ColorHex(), color);
        Discard();
        EXPECT_EQ(head->ColorHex(), color);

        // Makes every update of this table fail inside SQLite, so that Save meets an error. The
        // trigger is dropped at the end, or later steps could not save rows of this table.
        DataControl::Instance().Connection().ExecuteNonQuery(
            "CREATE TRIGGER refuse BEFORE UPDATE ON skeletal_hierarchy_parts BEGIN SELECT RAISE(ABORT, 'full'); END");
        // Two ways out: Escape with its question confirmed, and a refused Save, after which the
        // form stays open with the typed text until it is discarded.
        const std::function<void()> waysOut[] = {[] {
                                                     Key(Key::Escape);
                                                     Menus::Confirm();
                                                 },
                                                 [] {
                                                     Press("RowEditor/Save");
                                                     ASSERT_TRUE(IsSeen("Dialog/Window"));
                                                     ModalDialogPanel::Instance()->ClosePanel();
                                                     EXPECT_EQ(Editor().english->Text(), "Ball") << "to try again";
                                                     Discard();
                                                 }};
        for (const auto& leave : waysOut) {
            Edit(head);
            EXPECT_TRUE(AreTapsCaught());
            Editor().english->SetText("Ball");
            BodySceneActionController::Instance().DoUndo();  // would leave the page
            EXPECT_EQ(Editor().english->Text(), "Ball");
            leave();
            EXPECT_TRUE(BodySceneActionController::Instance().CanUndo());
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
        // Nothing was edited, so no question has to be confirmed. English is then set again
        // because the next step compares English names.
        Press("RowEditor/Cancel");
        LocalizationManager::Instance().SetCurrentLanguage(English);
    }

    static void ATapPlacesAnOpeningOrAnAttachment() {
        OpenParts("os occipitale", "All");
        const Part opening = Listed("Foramen magnum");
        SkeletalPartList points = Table().Parts();
        // Keeps the landmarks only, so the edited row surely starts with another cover type than
        // the foramen it is to become. With no landmark left, at(0) throws.
        std::erase_if(points, [](const Part& part) { return part->EnumCoverType() != CoverType::Landmark; });
        const Part other = points.at(0);
        PressRow(opening);
        Edit(other);
        PutPinsAway();
        // The tap goes to a place near the opening's stored spot and not to the spot itself, hence
        // the tolerance of 1.5 below where the attachment gets 0.5.
        Tap(OpeningNear(SpotOf("os occipitale", opening)).value());
        EXPECT_EQ(other->EnumCoverType(), CoverType::Foramen);
        EXPECT_LT(glm::distance(other->HitPosition, opening->HitPosition), 1.5f);
        Discard();
        EndIsolation();

        OpenAttachments("scapula");
        const Part picked = Table().Parts().front(), edited = Table().Parts().back();
        PressRow(picked);
        Edit(edited);
        PutPinsAway();
        Tap(OnScreen(SpotOf("scapula", picked)));
        EXPECT_EQ(edited->ColorHex(), picked->ColorHex());
        EXPECT_LT(glm::distance(edited->HitPosition, picked->HitPosition), 0.5f);
        Discard();
        EndIsolation();

        OpenAttachments("m. brachialis");
        const auto boneOf = [](const Part& part) { return dynamic_cast<const HierarchyIO&>(*part).BoneId; };
        const Part upper = Table().Parts().front(), lower = Table().Parts().back();
        // The case needs two rows on different bones: the form edits the upper row while the tap
        // goes to the bone of the lower one.
        ASSERT_NE(boneOf(upper), boneOf(lower));
        PressRow(lower);
        Edit(upper);
        PutPinsAway();
        const Vector2 beside = OnScreen(SpotOf(boneOf(lower), lower));
        // Makes sure that the ray meets the other bone. Were something else in front, the tap
        // would test a different case.
        ASSERT_EQ(BodyModelManager::Instance().FindBy(HitAt(beside).value().hitObject.Get()), Structure(boneOf(lower)));
        Tap(beside);
        EXPECT_TRUE(AreTapsCaught()) << "as the form still says";
        Press("RowEditor/Cancel");
        EndIsolation();

        OpenAttachments("m. masseter_CLONED");
        const std::vector<Part> held = Table().Parts();
        // Searches by the bone id through the projection. The result is dereferenced unchecked, so
        // the muscle must have a row for the mandibula.
        const Part jaw = *std::ranges::find(held, "mandibula", boneOf);
        PressRow(jaw);
        const Vector3 view = jaw->BodyRotation;
        Edit(jaw);
        PutPinsAway();
        Tap(OnScreen(Structure("m. masseter_CLONED")->WorldBoundsCenter()));
        // The remainder brings the difference of the angles into -180 to 180, so a full turn does
        // not count: 359.5 against 0.2 differs by 359.3, which becomes -0.7 and passes.
        EXPECT_LT(std::abs(std::remainder(jaw->BodyRotation.y - view.y, 360.0f)), 1) << "the row serves both sides";
        Discard();
    }

    static void MovesThePivotAndLeavesTheCameraWhereItWas() {
        if (IsPhone()) return;  // phones have no such page
        const ModelObjectPtr patella = Structure("patella_CLONED");
        const AbstractObjectHierarchy& row = *patella->ObjectHierarchy();
        // The row's hit normal serves here as the camera's offset from the pivot, in the
        // structure's own space. The lambda reads both anew at each call, so it follows a reset of
        // the pivot.
        const auto cameraPoint = [&] {
            return patella->SceneNode()->PointToWorld(patella->Pivot() + row.HitNormal.value());
        };
        const auto press = [](std::string_view button) { Press(Page().Find(button)); };
        Choose(patella->ObjectId());
        // A turn of the body by 20 degrees about y is expected in the row as -20.
        BodyModelManager::Instance().BodyModelNode()->SetLocalEuler({0, 20, 0});
        OpenPage(InfoPanelContentType::PivotSelect);
        NoTextIsCut(&Page());
        EXPECT_FALSE(Page().Find("ResetPivot")->Get<ButtonDecorator>()->IsEnabled());

        // With picking started, neither empty space nor the patella of the other side may set a
        // pivot or take the selection away. The tap on the chosen structure comes last and is the
        // one that counts.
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
        // A removed pivot reads as an empty text, whether the cell is NULL or empty.
        EXPECT_EQ(Stored("pivot", "hierarchy_skeleton", row.DbId), "");
        EXPECT_LT(glm::distance(cameraPoint(), GlobalState::GetMainCameraPosition()), 0.01f);

        // Without the right to edit, the reset must end in a dialog and leave the focus in the
        // row. The right is given back at the end of the step, since the following ones edit
        // again.
        Settings::SetText("Administrators", "");
        press("ResetFocus");
        EXPECT_TRUE(row.HitNormal);
        ASSERT_TRUE(IsSeen("Dialog/Window"));
        ModalDialogPanel::Instance()->ClosePanel();
        // With nothing selected the page has to let go of the taps it was catching.
        BodyModelManager::Instance().GetSelector()->DeselectAllObjects();
        Settle();
        EXPECT_FALSE(AreTapsCaught());
        BecomeAdministrator();
    }

    static void WritesWhatWasEditedAndNothingElse() {
        LocalizationManager::Instance().SetCurrentLanguage(LocalizationManager::Instance().Languages().at(1).DBId);
        OpenParts("femur");
        const Part head = Listed("Caput femoris"), shaft = Listed("Corpus femoris");
        // Four columns joined into one text, so a single comparison before and after the save
        // covers them all.
        const std::string untouched = "en_tabrelo || type || visibility || description",
                          before = Stored(untouched, head);
        PressRow(shaft);
        Edit(head);
        NoTextIsCut(Editor().GetNode());
        Picture("row-editor");
        Editor().latin->SetText("Caput ossis femoris");
        // The first tap misses the shaft's spot by 3 units and the second corrects it. The stored
        // position must lie within 0.5 of the shaft's, so the last tap is the one that is saved.
        Tap(OnScreen(SpotOf("femur", shaft) + Vector3(0, 3, 0)));
        PutPinsAway();
        Tap(OnScreen(SpotOf("femur", shaft)));  // better
        Press("RowEditor/Save");
        EXPECT_FALSE(IsSeen("RowEditor"));
        // The title is shown with capitals, while the database keeps the words as they were typed.
        EXPECT_EQ(CellOf(head).title->Text(), "Caput Ossis Femoris");
        EXPECT_EQ(Stored("la_tabrelo", head), "Caput ossis femoris");
        EXPECT_EQ(Stored("color", head), shaft->ColorHex());
        EXPECT_LT(glm::distance(SomaVector3(Stored("hit_position", head)).GetVector3(), shaft->HitPosition), 0.5f);
        EXPECT_EQ(Stored(untouched, head), before);
        if (!IsPhone()) return;

        // On phones the heading of the chosen part is checked too: it must take up the new name
        // after the save without the row being pressed again.
        PressRow(head);
        Edit(head);
        Editor().latin->SetText("Caput");
        Press("RowEditor/Save");
        EXPECT_EQ(TextOf("ChosenPart/OfBone/Second"), "Caput");
    }

    static void KeepsAMuscleThatTheBodyLacksAndIsForAdministratorsOnly() {
        OpenAttachments("mandibula");
        const SkeletalPartList rows = Table().Parts();
        // Picks a row whose muscle id has no structure in the scene, the case in which the form
        // cannot show the present muscle as a choice.
        const auto lacking = std::ranges::find_if(rows, [](const Part& part) {
            return !BodyModelManager::Instance().Exists(dynamic_cast<HierarchyIO&>(*part).MuscleId);
        });
        ASSERT_NE(lacking, rows.end());
        const auto row = std::dynamic_pointer_cast<HierarchyIO>(*lacking);
        // There are two kinds, 0 and 1, so 1 minus the kind is the other one: 1 becomes 0 and 0
        // becomes 1.
        const std::string muscle = row->MuscleId, otherKind = ToText(1 - row->Type());
        Edit(row);
        // The list stands at -1, no entry. It is opened and closed without a choice, and the save
        // must then keep the old muscle id and not write an empty one.
        EXPECT_EQ(Editor().muscleId->Value(), -1);
        Press(Editor().muscleId->GetNode());
        Picture("row-editor-attachment");
        Editor().muscleId->Close();
        Editor().ioType->SetValue(1 - row->Type());
        Press("RowEditor/Save");
        EXPECT_EQ(Stored("muscle_id || type", "hierarchy_io", row->DbId), muscle + otherKind);

        // From here on the rights are gone: the edit button must open no form, and in a newly
        // opened table it is not even active. They are not given back, so this step stands last in
        // its test.
        Settings::SetText("Administrators", "");
        Edit(row);
        EXPECT_FALSE(IsSeen("RowEditor"));
        EndIsolation();
        OpenParts("femur");
        EXPECT_FALSE(CellOf(Listed("Corpus femoris")).editButton->GetNode()->ActiveSelf());
    }
};
ON_BOTH_LAYOUTS(AuthoringTest);

// Each edit of a row changes that row of the database, and of it what the edit is about.
struct EditsTest : AuthoringTest {
    using Cells = std::map<std::string, std::string>;

    // "table row column" and what stands there; an absent text counts as an empty one.
    static Cells Database() {
        const auto file = SqliteDatabase::OpenExisting(SqliteDatabase::GetDbFilePath(DataControl::DB_NAME));
        Cells cells;
        for (const char* table : {"skeletal_hierarchy_parts", "hierarchy_io", "hierarchy_skeleton",
                                  "hierarchy_muscular", "content_skeleton", "content_muscular"}) {
            // One row is enough to learn the column names, from which the query below is built.
            const std::vector<std::string> columns =
                file->ExecuteQuery(Format("SELECT * FROM {0} LIMIT 1", table)).value().Columns();
            // For the columns id and en this gives coalesce(`id`, '') || '\v' || coalesce(`en`,
            // ''). Without coalesce one NULL would empty the whole row. The vertical tab parts the
            // cells again below, so no cell may contain one.
            const std::string all = "coalesce(`" + Join(columns, "`, '') || '\v' || coalesce(`") + "`, '')";
            const DataTable rows = file->ExecuteQuery(Format("SELECT {0} AS cells FROM {1}", all, table)).value();
            for (std::size_t row = 0; row < rows.Rows().size(); ++row) {
                const std::vector<std::string> texts = Split(rows[row]["cells"].Text(), "\v");
                // The key is made of the table, the position of the row in the result and the
                // column, such as "hierarchy_io 4 type". The position is not the id of the row.
                for (std::size_t i = 0; i < columns.size(); ++i)
                    cells[Format("{0} {1} {2}", table, row, columns[i])] = texts.at(i);
            }
        }
        return cells;
    }
    static std::vector<std::string> ChangedColumns(const Cells& before) {
        std::set<std::string> rows, columns;
        const Cells now = Database();
        // A row added or removed changes the number of cells, which comparing cell by cell would
        // not show for a removed one.
        EXPECT_EQ(now.size(), before.size());
        for (const auto& [place, cell] : now) {
            const auto old = before.find(place);
            if (old != before.end() && old->second == cell) continue;
            // Cuts at the last space: "hierarchy_io 4 type" gives the row "hierarchy_io 4" and the
            // column "type". Column names must therefore have no spaces.
            const std::size_t column = place.rfind(' ');
            rows.insert(place.substr(0, column));
            columns.insert(place.substr(column + 1));
        }
        EXPECT_LE(rows.size(), 1u) << PrintToString(rows);
        // The set returns each name once and in alphabetical order, so expected columns have to be
        // listed in that order.
        return {columns.begin(), columns.end()};
    }
    static bool IsBareAt(std::string_view bone, Vector2 place) {
        // A place that is not free counts as not bare and is never asked for a hit.
        const auto hit = IsFree(place) ? HitAt(place) : std::nullopt;
        if (!hit || BodyModelManager::Instance().FindBy(hit->hitObject.Get()) != Structure(bone)) return false;
        return SkeletalPartPick::IsBare(SkeletalPartPick::GetSelectedColor(*Structure(bone), *hit));
    }
    // A place on the bone where the page's texture has nothing painted, nor beside it.
    static Vector2 BarePlace(std::string_view bone) {
        const Vector2 size = GlobalState::MainCamera()->PixelSize();
        // Walks a grid over the middle of the screen in steps of one hundredth of its size and
        // returns the first place that is bare together with its four neighbours 6 pixels away.
        // The margin keeps a tap off the edge of a painted area.
        for (float y = 0.2f; y < 0.9f; y += 0.01f)
            for (float x = 0.2f; x < 0.8f; x += 0.01f) {
                const Vector2 place = size * Vector2(x, y);
                const auto isBare = [&](Vector2 aside) { return IsBareAt(bone, place + aside); };
                if (isBare({0, 0}) && isBare({-6, 0}) && isBare({6, 0}) && isBare({0, -6}) && isBare({0, 6}))
                    return place;
            }
        throw std::runtime_error("All of the bone is painted");
    }
    static void SetListed(bool isListed) { Editor().visibility->SetIsOn(isListed); }
};
ON_BOTH_LAYOUTS(EditsTest);

}  // namespace

TEST_P(EditsTest, EachChangesOneRowAndOnlyWhatItSays) {
    // The members are plain function pointers, so the lambdas in the table below cannot capture
    // anything and reach the form and the body through static helpers.
    struct Deed {
        const char* what;
        void (*open)();
        const char* row;  // none: the first attachment
        void (*happens)();
        std::vector<std::string> columns;
    };
    const std::vector<std::string> place{"body_rotation", "hit_normal", "hit_position"};
    const auto parts = [] { OpenParts("femur"); };
    const auto all = [] { OpenParts("femur", "All"); };
    const auto attachments = [] { OpenAttachments("scapula"); };
    // The order counts. "Caput femoris" is renamed by the second deed, so later ones use other
    // rows, and the same row is taken out of the list before it is put back, as otherwise its
    // visibility would not change.
    const Deed deeds[] = {
        {"nothing", parts, "Caput femoris", [] {}, {}},
        {"Latin", parts, "Caput femoris", [] { Editor().latin->SetText("Caput <b>ossis"); }, {"la_tabrelo"}},
        {"English", parts, "Collum femoris", [] { Editor().english->SetText("Nape"); }, {"en", "en_tabrelo"}},
        {"comment", parts, "Collum femoris", [] { Editor().comment->SetText("checked"); }, {"comment"}},
        {"kind", all, "Corpus femoris", [] { Editor().partType->SetValue(1); }, {"type"}},
        {"out of the list", all, "Collum femoris", [] { SetListed(false); }, {"visibility"}},
        {"into the list", all, "Collum femoris", [] { SetListed(true); }, {"visibility"}},
        {"a place among all kinds", all, "Collum femoris",
         [] {
             // Turns the body a little first, so that the view stored with the tap differs from
             // the row's old one and body_rotation is among the changes. The colour is not
             // expected to change here.
             BodyModelManager::Instance().BodyModelNode()->RotateAround(Structure("femur")->WorldBoundsCenter(), Up,
                                                                        10);
             Tap(OnScreen(SpotOf("femur", Listed("Corpus femoris"))));
         },
         place},
        {"a place on an attachment's bare bone", attachments, nullptr,
         [] {
             BodyModelManager::Instance().BodyModelNode()->RotateAround(Structure("scapula")->WorldBoundsCenter(), Up,
                                                                        10);
             PutPinsAway();
             const Vector2 place = BarePlace("scapula");
             Drag(place, place + Vector2(40, 0));  // away from the row's own view
             // Sixty steps of a thirtieth of a second, two seconds in all, let the drag run out.
             // The bare place is looked for again afterwards, because the bone now lies elsewhere
             // on the screen.
             Step(60, 1.0f / 30);
             Tap(BarePlace("scapula"));
             EXPECT_THAT(Editor().hint->Text(), HasSubstr("Nothing is painted"));
         },
         place},
    };
    BecomeAdministrator();
    Open();
    for (const auto& [what, open, row, happens, columns] : deeds) {
        SCOPED_TRACE(what);
        open();
        const Part part = row ? Listed(row) : Table().Parts().front();
        if (!row) PressRow(part);
        // Taken once the table is open and before the form is, so only the edit and its save can
        // show up as changes.
        const Cells before = Database();
        Edit(part);
        happens();
        Press("RowEditor/Save");
        EXPECT_FALSE(IsSeen("RowEditor"));
        EXPECT_THAT(ChangedColumns(before), ElementsAreArray(columns));
        EXPECT_THAT(Table().Parts(), Contains(part)) << "with its pencil";
        EndIsolation();
    }
    OpenParts("femur");
    // The title capitalises the typed "<b>" to "<B>". Finding "B>" in the text shows that the tag
    // is displayed as letters and not swallowed as formatting.
    EXPECT_THAT(CellOf(Listed("Caput <b>ossis")).title->Text(), HasSubstr("B>")) << "no markup";
}

TEST_P(EditsTest, KeepWhatAnotherWindowHasWritten) {
    // Each call opens a connection and drops it at the end of the statement, so the write comes
    // from outside the one the program uses.
    const auto elsewhere = [](const std::string& sql) {
        SqliteDatabase::OpenExisting(SqliteDatabase::GetDbFilePath(DataControl::DB_NAME))->ExecuteNonQuery(sql);
    };
    BecomeAdministrator();
    Open();
    OpenParts("femur");
    const Part neck = Listed("Collum femoris");
    const std::string ofNeck = Format(" WHERE id = {0}", neck->DbId);
    // Written before the form opens, so the form must fetch the row from the database and not
    // trust what the table loaded earlier.
    elsewhere("UPDATE skeletal_hierarchy_parts SET en_tabrelo = 'Nape'" + ofNeck);
    Edit(neck);
    EXPECT_EQ(Editor().english->Text(), "Nape");
    // Written while the form is open, to columns the form does not change. Saving must write the
    // comment alone, which leaves "Nape", "Cervix", "1,2,3" and ", checked" side by side.
    elsewhere("UPDATE skeletal_hierarchy_parts SET la_tabrelo = 'Cervix', hit_position = '1,2,3'" + ofNeck);
    Editor().comment->SetText(", checked");
    Press("RowEditor/Save");
    EXPECT_EQ(Stored("en_tabrelo || la_tabrelo || hit_position || comment", neck), "NapeCervix1,2,3, checked");
    if (IsPhone()) return;

    EndIsolation();
    Choose("patella");
    OpenPage(InfoPanelContentType::PivotSelect);
    const int patella = Structure("patella")->ObjectHierarchy()->DbId;
    elsewhere(Format("UPDATE hierarchy_skeleton SET pivot = '0,1,0' WHERE id = {0}", patella));
    // Setting the focus saves the row too. The pivot written from outside must survive in the file
    // and also arrive in the row in memory.
    Press(Page().Find("SetFocus"));
    EXPECT_EQ(Stored("pivot", "hierarchy_skeleton", patella), "0,1,0");
    EXPECT_EQ(Structure("patella")->ObjectHierarchy()->Pivot, Vector3(0, 1, 0));
}

// The trapezium has one part.
TEST_P(EditsTest, WhatIsTakenOffTheListIsNeitherOfferedNorFoundUntilItIsListedAgain) {
    const std::string bone = "os trapezium";
    const auto isOffered = [&] {
        return std::ranges::count(PagesOf(*Structure(bone)), InfoPanelContentType::Landmarks) > 0;
    };
    const auto isFound = [] {
        // The index is built anew at each call, so it reflects the present visibility and rights.
        const SearchIndex index(SearchIndex::StructuresOf(BodyModelManager::Instance().GetBodyModel()), {});
        return !index.Search("Tubercle of the trapezium").empty();
    };
    const auto isLearnt = [&] {
        return !SkeletalPartsTree::GetPartsTree(*Structure(bone), CoverType::All)->GetFlattenList().empty();
    };
    BecomeAdministrator();
    Open();
    OpenParts(bone);
    const Part only = Table().Parts().front();
    // Unlisting comes first, so that listing has something to change back. What is learnt depends
    // on the list alone, whereas offering and finding also work for an administrator: an unlisted
    // part is hidden from others and still within reach of whoever can list it again.
    for (const bool isListed : {false, true}) {
        SCOPED_TRACE(isListed);
        Edit(only);
        SetListed(isListed);
        Press("RowEditor/Save");
        EXPECT_EQ(Stored("visibility", only), isListed ? "1" : "0");
        EXPECT_EQ(isLearnt(), isListed);
        for (const bool isAdministrator : {false, true}) {
            isAdministrator ? BecomeAdministrator() : Settings::SetText("Administrators", "");
            EXPECT_EQ(isOffered(), isListed || isAdministrator);
            EXPECT_EQ(isFound(), isListed || isAdministrator);
        }
        EndIsolation();
        OpenParts(bone);
        EXPECT_TRUE(AreaPage::LineLabelsConroller().PinOf(only));
    }
    Settings::SetText("Administrators", "");
    // Set in memory only and put back two lines on, so the database is not involved.
    only->Visibility = Visibility::Learning;  // as older edits have left it
    EXPECT_FALSE(isOffered() || isFound());
    only->Visibility = Visibility::LandmarkAndLearning;
    BecomeAdministrator();

    Edit(only);
    // The bone's only part changes its kind. The open list must follow it to the landmarks, and
    // the list of all kinds must hold it once and not twice.
    Editor().partType->SetValue(static_cast<int>(CoverType::Landmark));
    Press("RowEditor/Save");
    Settle();
    EXPECT_THAT(Table().Parts(), ElementsAre(only)) << "in the list that has it now";
    EndIsolation();
    OpenParts(bone, "All");
    EXPECT_THAT(Table().Parts(), ElementsAre(only));
}

TEST_P(EditsTest, LightUpTheAreaOfTheRowsPresentColour) {
    BecomeAdministrator();
    Open();
    OpenParts("ulna");
    const Part head = Listed("Caput ulnae"), shaft = Listed("Corpus ulnae");
    const std::string own = head->ColorHex();
    const auto lit = [] {
        // The lit colour is read from the renderer's last material, so this test depends on the
        // highlight being the last one in the list.
        return Structure("ulna")->GetRenderer()->SharedMaterials().back()->GetColor("_ActiveColorToHighlight").ToHex();
    };
    Edit(head);
    PutPinsAway();
    // No row was pressed before. The highlight must follow the colour the edited row has taken
    // from the tap, and return to the old colour on discarding.
    Tap(OnScreen(SpotOf("ulna", shaft)));
    EXPECT_EQ(lit(), shaft->ColorHex());
    Discard();
    EXPECT_EQ(lit(), own);
}

TEST_P(EditsTest, BeginWithTheirRowChosenAndTellOfATapBesideItsBone) {
    BecomeAdministrator();
    Open();
    OpenAttachments("m. brachialis");
    const auto boneOf = [](const Part& part) { return dynamic_cast<const HierarchyIO&>(*part).BoneId; };
    const Part edited = Table().Parts().front(), other = Table().Parts().back();
    // Chooses another row first, so that the check below can only pass if opening the form moves
    // the choice to the edited row.
    PressRow(other);
    Edit(edited);
    Settle();
    EXPECT_EQ(ChosenOn(boneOf(edited)), edited);
    PutPinsAway();
    // Aims at the middle of the other row's bone. The form must say that nothing was stored, and
    // Cancel then needs no confirmation.
    const auto beside = Structure(boneOf(other))->WorldBoundsCenter();
    Tap(OnScreen(beside));
    EXPECT_THAT(Editor().hint->Text(), HasSubstr("Nothing was stored"));
    Press("RowEditor/Cancel");
    EXPECT_EQ(OpenDescriptions(), 3) << "two headlines, and the text of the chosen row";
    EXPECT_TRUE(AreaPage::LineLabelsConroller().PinOf(edited)->IsHighlighted());
}

TEST_P(AuthoringTest, APartThatBecomesALandmarkStaysChosenInItsNewList) {
    BecomeAdministrator();
    Open();
    OpenParts("femur");
    const Part part = Listed("Corpus femoris"), other = Listed("Caput femoris");
    Edit(part);
    // The femur was opened in a list that does not name a kind, and the change moves the part to
    // the landmarks. The choice and the pin have to move along, and its former neighbour must have
    // a pin too.
    Editor().partType->SetValue(static_cast<int>(CoverType::Landmark));
    Press("RowEditor/Save");
    Settle();
    EXPECT_EQ(part->EnumCoverType(), CoverType::Landmark);
    EXPECT_EQ(ChosenOn("femur"), part);
    EXPECT_THAT(Table().Parts(), testing::Contains(part));
    for (const Part& pinned : {part, other}) EXPECT_TRUE(AreaPage::LineLabelsConroller().PinOf(pinned));
}

TEST_P(AuthoringTest, AnAdministratorEditsRowsAndPivots) {
    BecomeAdministrator();
    // The save refused by the trigger reports an error with these words. It is announced before
    // the steps run, so that it does not count as a failure.
    ExpectError("could not be saved");
    Open();
    // The steps share one body and one database, so their order matters: the one that renames
    // "Caput femoris" follows those that look for it by that name.
    InTurn({OffersTheEnglishNameInEveryLanguage, EveryWayOutGivesTheTapsBackAndLeavesTheRow,
            ATapPlacesAnOpeningOrAnAttachment, MovesThePivotAndLeavesTheCameraWhereItWas,
            WritesWhatWasEditedAndNothingElse, KeepsAMuscleThatTheBodyLacksAndIsForAdministratorsOnly});
}

TEST_P(AuthoringTest, ATapTakesTheColourOfAnAreaThatIsSeen) {
    // Works on a copy of the table's list, so the removal does not touch the table. The rows that
    // stay keep their order, on which the indices below rely.
    const auto listedFor = [](std::string_view muscle, std::string_view bone) {
        SkeletalPartList rows = Table().Parts();
        std::erase_if(rows, [&](const Part& part) {
            const auto& row = dynamic_cast<const HierarchyIO&>(*part);
            return row.MuscleId != muscle || row.BoneId != bone;
        });
        return rows;
    };
    // The place is given in the bone's own space and turned into a screen point at the moment of
    // the tap, so it holds for any view of the body.
    const auto tapAt = [](std::string_view bone, Vector3 place) {
        PutPinsAway();
        Tap(OnScreen(Structure(bone)->SceneNode()->PointToWorld(place)));
    };
    BecomeAdministrator();
    Open();
    // The layouts reach the same rows by different pages: phones by the attachments of the radius,
    // the others by its parts with the filter "IO".
    const auto openRadius = [] { IsPhone() ? OpenAttachments("radius") : OpenParts("radius", "IO"); };
    openRadius();
    const Part other = listedFor("m. pronator quadratus", "radius").at(0);
    const Vector3 place = other->HitPosition;
    PressRow(other);
    PressRow(other);  // seen, and not chosen
    Edit(listedFor("m. pronator teres", "radius").at(0));
    tapAt("radius", place);
    // Opens the global search and closes it again. On phones the isolation is also ended and the
    // page reopened. The form and its hint have to outlast both.
    for (const bool isOpened : {true, false}) {
        UIStateManager::Instance().ChangeGlobalSearchOpened(isOpened);
        Settle();
    }
    if (IsPhone()) {
        EndIsolation();
        openRadius();
    }
    ASSERT_TRUE(IsSeen("RowEditor"));
    EXPECT_THAT(Editor().hint->Text(), HasSubstr("the colour and this view"));
    Discard();
    EndIsolation();

    OpenAttachments("m. pronator teres");
    const Part own = listedFor("m. pronator teres", "radius").at(0);
    const std::string ownColor = own->ColorHex();
    const Vector3 ownPlace = own->HitPosition;
    PressRow(own);
    Edit(own);
    // Only the areas of the chosen muscle are painted now. A tap on the place of the other muscle
    // moves the position there but finds no colour to take, so the row keeps its own.
    tapAt("radius", place);
    EXPECT_LT(glm::distance(own->HitPosition, place), 0.5f);
    EXPECT_EQ(own->ColorHex(), ownColor) << "the other muscle's area is not shown";
    EXPECT_THAT(Editor().hint->Text(), HasSubstr("Nothing is painted"));
    tapAt("radius", ownPlace);
    EXPECT_THAT(Editor().hint->Text(), HasSubstr("the colour and this view"));
    Discard();
    EndIsolation();

    OpenAttachments("m. triceps brachii");
    const SkeletalPartList heads = listedFor("m. triceps brachii", "humerus");
    // Copied before the form opens, because the first of these rows is the one edited and its
    // position and colour change with the taps.
    const Vector3 places[] = {heads.at(0)->HitPosition, heads.at(1)->HitPosition};
    const std::string colors[] = {heads.at(0)->ColorHex(), heads.at(1)->ColorHex()};
    PressRow(heads.at(0));
    Edit(heads.at(0));
    // First the other head's place, then the row's own: the colour must change and then come back,
    // so an earlier tap does not narrow what a later one can take.
    for (const int head : {1, 0}) {
        tapAt("humerus", places[head]);
        EXPECT_EQ(heads.at(0)->ColorHex(), colors[head]) << "a slip can be corrected";
    }
    Discard();
    EndIsolation();

    OpenAttachments("humerus");
    const Part mended = listedFor("m. triceps brachii", "humerus").at(0);
    // The same two taps with a save after each, this time from the bone's table. The second pass
    // begins with the other head's colour already stored and must still find the way back to the
    // row's own.
    for (const int head : {1, 0}) {
        PressRow(mended);
        Edit(mended);
        tapAt("humerus", places[head]);
        Press("RowEditor/Save");
        EXPECT_EQ(mended->ColorHex(), colors[head]) << "also when it was saved";
    }
}
