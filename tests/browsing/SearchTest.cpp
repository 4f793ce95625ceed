/*
 * Types words into the global search, reads the rows it finds and checks what a chosen result does
 * to selection, camera and isolation. Seek opens the panel and replaces the words, Names turns the
 * controller's current rows into text, CellOf finds the cell for such a text, and Choose presses
 * it and waits until the body has come to rest. The first groups of tests look at the results
 * themselves, in several languages and under other names. The later ones follow a choice into the
 * scene, with undo, locked regions and states that were left open.
 */
#include "body/filters/RegionObjectDataManager.h"
#include "body/filters/SexObjectDataManager.h"
#include "bookmarks/store/BookmarkFactory.h"
#include "browsing/search/GlobalSearchCell.h"
#include "browsing/search/GlobalSearchController.h"
#include "browsing/systems/BodySystemPanelController.h"
#include "common/LocalizationManager.h"
#include "content/database/DataControl.h"
#include "content/registry/HierarchyWrapper.h"
#include "engine/app/Device.h"
#include "engine/render/Camera.h"
#include "engine/ui/InputField.h"
#include "interaction/SceneCommands.h"
#include "interaction/selection/BodySceneActionController.h"
#include "interaction/selection/Selector.h"
#include "menus/MenuEntries.h"
#include "state/UIStateManager.h"
#include "support/AreaPages.h"
#include "support/Menus.h"
#include "ui/lists/MultiTemplateTableView.h"

using namespace atlas;
using namespace testing;

namespace {

struct SearchTest : WithAreaPages {
    static bool IsOpen() { return UIStateManager::Instance().CurrentState().IsGlobalSearchOpened(); }
    // A reference to the controller's own rows, which change with the words searched for; Names()
    // makes a copy that can be kept for comparison.
    static const SearchRows& Rows() { return GlobalSearchController::Instance()->GetFilteredCells(); }
    static const ModelObjectList& Selected() { return BodyModelManager::Instance().SelectedObjects(); }
    // Does nothing while the search is open, so Seek can call it each time.
    static void OpenSearch() {
        if (!IsOpen()) Menus::Choose("Search");
    }
    // Replaces the words, whereas Type alone may go on from what is in the field. The button for
    // clearing is pressed only when it is seen.
    static void Seek(std::string_view text) {
        OpenSearch();
        if (IsSeen("Search/Card/Head/Clear")) Press("Search/Card/Head/Clear");
        Type(text);
    }
    // Headers in brackets.
    static std::vector<std::string> Names() {
        std::vector<std::string> names;
        for (const SearchRow& row : Rows()) {
            const bool isHeader = row->searchCellType == TableViewCellType::Group;
            // Only the heading rows are cast to read their System; the others give their full
            // name, such as "Head of the femur - Femur".
            names.push_back(isHeader ? "[" + static_cast<AbstractObjectContent&>(*row->objectContent).System + "]"
                                     : row->GetFullName());
        }
        return names;
    }
    static GlobalSearchItemCell& CellOf(std::string_view name) {
        // Names() keeps the headings, so a position in it is also the row in the table. A missing
        // name throws with the whole list, which tells more than a failed look-up.
        const std::vector<std::string> names = Names();
        const auto found = std::ranges::find(names, name);
        if (found == names.end()) throw std::runtime_error("not among " + engine::Join(names, "; "));
        auto* table = NodeAt("Search/Card/Content/List").Get<MultiTemplateTableView>();
        return *table->GetTableViewCell(static_cast<int>(found - names.begin()))->Get<GlobalSearchItemCell>();
    }
    // Needs the name exactly as Names() gives it, with its side or its bone. It hides the Choose
    // of the base class, which takes an id and has to be called with its qualified name.
    static void Choose(std::string_view text, std::string_view name) {
        Seek(text);
        Press(CellOf(name).GetNode());
        Step(5, 1.0f / 60);  // it goes on over several frames in which nothing moves
        Settle();
        Step(5, 1.0f / 60);
        Settle();
    }
    static void ExpectInFreePart(const ModelObject& object) {
        // Only the centre of the bounds is tested, so a long bone may reach beyond the free part.
        // The limits are in pixels: on phones 0 to 720 across and 368 to 1560 in height, on
        // tablets 0 to 904 and 0 to 800.
        const engine::Vector3 place = GlobalState::MainCamera()->WorldToScreen(object.WorldBoundsCenter());
        EXPECT_THAT(place.x, IsPhone() ? AllOf(Gt(0), Lt(720)) : AllOf(Gt(0), Lt(904))) << object.ObjectId();
        EXPECT_THAT(place.y, IsPhone() ? AllOf(Gt(368), Lt(1560)) : AllOf(Gt(0), Lt(800))) << object.ObjectId();
    }
};
ON_BOTH_LAYOUTS(SearchTest);

// What does not depend on the layout.
struct SearchResultsTest : SearchTest {};
INSTANTIATE_TEST_SUITE_P(, SearchResultsTest, Values(false));

TEST_P(SearchTest, ListsWhatMatchesBySystem) {
    Open();
    OpenSearch();
    EXPECT_EQ(TextOf("Search/Card/Content/Empty/Text"), "Insert a search term in the input field above!");
    Picture("search-empty");
    Type("ž");  // one letter of two bytes
    EXPECT_EQ(TextOf("Search/Card/Content/Empty/Text"), "Type at least two letters!");
    Seek("head of tibia");  // words of other names, and no heading is left of them
    EXPECT_THAT(Names(), IsEmpty());
    EXPECT_THAT(TextOf("Search/Card/Content/Empty/Text"), StartsWith("Nothing was found"));
    // A word that exists for the other sex gets its own message instead of the plain one that
    // nothing was found.
    Seek("prostate");
    EXPECT_THAT(TextOf("Search/Card/Content/Empty/Text"), StartsWith("Only the male body has this"));

    Seek("FEMOR");
    // A comma is not taken into the field, so the results for the word before it remain.
    Type(",");
    EXPECT_EQ(NodeAt("Search/Card/Head/Field").Get<engine::InputField>()->Text(), "FEMOR");
    EXPECT_FALSE(IsSeen("Search/Card/Content/Empty"));
    EXPECT_THAT(Names(), IsSupersetOf({"[Skeleton]", "Head of the femur - Femur", "[Muscles]", "Rectus femoris (left)",
                                       "Rectus femoris (right)", "[Arteries]"}));
    Picture("search");
    const GlobalSearchItemCell& cell = CellOf("Head of the femur - Femur");
    // The words were typed in capitals, but the name keeps its own letters: "femor" is marked
    // inside "femoris" and the ending "is" stays outside. The title is Latin and the line below it
    // English.
    EXPECT_EQ(cell.title->Text(), "Caput <font=\"OpenSans-SemiBold SDF\"><color=#2B62C9FF>femor</color></font>is");
    EXPECT_EQ(cell.subtitle->Text(), "Head of the femur - Femur");

    Seek("A");
    // Typed piece by piece this makes "A. popl", so a full stop and a space must not be dropped or
    // end the search.
    for (const char* typed : {".", " ", "popl"}) Type(typed);
    EXPECT_THAT(Names(), Contains("Popliteal artery (left)"));

    // It closes in three ways, and keeps its results.
    const std::vector<std::string> before = Names();
    Key(engine::Key::Escape);
    EXPECT_FALSE(IsSeen("Search"));
    OpenSearch();
    EXPECT_EQ(Names(), before);
    Type("tibia");  // in place of the old words
    EXPECT_EQ(NodeAt("Search/Card/Head/Field").Get<engine::InputField>()->Text(), "tibia");
    // Phones have a button to go back; on tablets a tap beside the card closes it. Either way the
    // keyboard shortcuts must work again afterwards.
    IsPhone() ? Press("Search/Card/Head/Back") : Tap({300, 700});
    EXPECT_FALSE(IsOpen());
    EXPECT_FALSE(GlobalState::Instance()->AreShostcutsDisabled());
    EXPECT_TRUE(IsSeen("Systems"));
}

TEST_P(SearchResultsTest, FollowSexLanguageAndBody) {
    Open();
    Seek("testis");
    EXPECT_THAT(Names(), Not(Contains(StartsWith("Testis"))));
    Press("Search/Card/Head/Back");
    // The sex changes while the search is closed. Opening it again without typing must give the
    // new results for the old word.
    SexObjectDataManager::Instance().ChangeCurrentSex(Sex::Male);
    OpenSearch();
    EXPECT_THAT(Names(), IsSupersetOf({"Testis (left)", "Testis (right)"}));

    BodyModelManager::RecreateInstance();
    // Row 0 is a heading, so row 1 is the first result. It must hold the object of the new body
    // and not the one that was replaced.
    EXPECT_EQ(Rows().at(1)->objectContent, Structure(Rows().at(1)->objectContent->GetId()));

    LocalizationManager& texts = LocalizationManager::Instance();
    // The capitals find nothing in English. After the change of language the same words are
    // searched again and match "прав" in small letters, so the case is ignored beyond the Latin
    // alphabet too.
    Seek("ПРАВ");
    EXPECT_THAT(Names(), IsEmpty());
    texts.SetCurrentLanguage(std::ranges::find(texts.Languages(), "Русский", &LanguageEntry::Language)->DBId);
    EXPECT_THAT(Names(), Contains(HasSubstr("прав")));
    // Both spellings, with е and with ё, must lead to the same name.
    for (const char* typed : {"селезен", "селезён"}) {
        Seek(typed);
        EXPECT_THAT(Names(), Contains("Селезёнка"));
    }
    texts.SetCurrentLanguage(std::ranges::find(texts.Languages(), "Deutsch", &LanguageEntry::Language)->DBId);
    Seek("Bizeps");
    EXPECT_EQ(Rows().at(1)->objectContent->GetId(), "m. biceps brachii") << "before the groove that is called so";
    // The typed "oe" has to match the "ö" of the name.
    Seek("luftroehre");
    EXPECT_THAT(Names(), Contains("Luftröhre"));
}

TEST_P(SearchResultsTest, KnowEverydayAndOlderNames) {
    Open();
    for (const auto& [typed, found] : {std::pair("knee cap", "Patella (left)"),
                                       {"peroneal nerve", "Common fibular nerve (right)"},
                                       {"Adam's apple", "Thyroid cartilage"},
                                       {"sit bone", "Ischial tuberosity - Hip bone"},
                                       {"deep artery of thigh", "Deep artery of the thigh (left)"},
                                       {"wrist", "Carpal bones"}}) {
        // The typed words need not occur in the name that is shown: "knee cap" has to lead to
        // "Patella (left)".
        Seek(typed);
        EXPECT_THAT(Names(), Contains(found)) << typed;
    }
    // What begins with it comes before the maxillary nerve, and what is called so before what once was.
    Seek("axillary nerve");
    // "maxillary nerve" contains these words as well, so a plain search inside names could put it
    // first. Row 0 is the heading.
    EXPECT_EQ(Names().at(1), "Axillary nerve (left)");
    Seek("navicular");
    EXPECT_EQ(Names().at(1), "Navicular (left)");
    EXPECT_THAT(Names(), Contains("Scaphoid (left)"));
}

TEST_P(SearchTest, TakesNamesAsTheyAreShownOneAfterTheOther) {
    Open();
    OpenSearch();
    // Twelve single letters, each a search of its own. The space and the brackets must neither be
    // dropped nor empty the list, as the name is shown with them.
    for (const char letter : std::string_view("Femur (left)")) Type(std::string(1, letter));
    EXPECT_THAT(Names(), Contains("Femur (left)"));
    Seek("clo");  // is in no name, but in the ids of all mirrored copies
    EXPECT_THAT(Names(), Not(Contains("Femur (right)")));
    if (IsPhone()) return;  // it has closed for the result

    const auto typed = [] { return NodeAt("Search/Card/Head/Field").Get<engine::InputField>()->Text(); };
    Choose("scapula", "Scapula (left)");
    // After a choice the next word takes the place of the old one, so the field must not read
    // "scapulahumerus". The second round presses the field first and must end the same way.
    Type("humerus");
    EXPECT_EQ(typed(), "humerus");
    Choose("scapula", "Scapula (left)");
    Press("Search/Card/Head/Field");
    Type("humerus");
    EXPECT_EQ(typed(), "humerus");
}

TEST_P(SearchResultsTest, FindTheRowThatWasRenamed) {
    Open();
    Seek("caput femoris");
    EXPECT_THAT(Names(), Contains("Head of the femur - Femur"));
    const SkeletalPartList& parts = HierarchyWrapper::Instance().GetSkeletalHierarchy().GetPartsAndSurfaces("femur");
    // The same object that the search lists is renamed, found by its Latin name, which does not
    // change.
    const SkeletalPartPtr head = *std::ranges::find(parts, "Caput femoris", &SkeletalPartHierarchy::GetLatin);
    head->SetEnglish("Ball of the hip");
    DataControl::Instance().Save(*head);
    // No new search is needed here: the row that was already found shows the new name at once.
    EXPECT_THAT(Names(), Contains("Ball of the hip - Femur"));
    Seek("ball of");
    // The new name must be searchable too, and the row must still hold the same part and not a
    // copy.
    EXPECT_THAT(Names(), ElementsAre("[Skeleton]", "Ball of the hip - Femur"));
    EXPECT_EQ(Rows().back()->objectContent, head);
}

TEST_P(SearchResultsTest, TheLastOfTwoQuickChoicesCounts) {
    Open();
    Seek("tibia");
    for (const char* name : {"Tibia (left)", "Tibia (right)"}) {
        // The second click comes 0.2 s after the first, while the first choice may still be under
        // way. Comparing the whole list makes sure that the left tibia was not selected as well.
        Click(CellOf(name).GetNode()->Rect()->WorldRect().Center());
        Step(0.1f);
        Step(0.1f);
    }
    Press("Search/Card/Head/Back");
    EXPECT_EQ(Selected(), ModelObjectList{Structure("tibia_CLONED")});
}

TEST_P(SearchResultsTest, OneThatStandsForNothingChangesNothing) {
    Open();
    Seek("caput femoris");
    const engine::Vector3 camera = GlobalState::GetMainCameraPosition();
    // The last row keeps its text but now points to an id that no structure has.
    static_cast<AbstractObjectContent&>(*Rows().back()->objectContent).SetModelObjectId("no such bone");
    GlobalSearchController::Instance()->DidSelectRow(static_cast<int>(Rows().size()) - 1);
    // Thirty frames of a sixtieth make half a second, time enough for a delayed choice to show.
    // Neither the selection nor the camera may have changed.
    Step(30, 1.0f / 60);
    EXPECT_THAT(Selected(), IsEmpty());
    EXPECT_EQ(GlobalState::GetMainCameraPosition(), camera);
}

// The row of a part is chosen a moment after its bone is isolated.
TEST_P(SearchTest, APartIsForgottenWhenItsIsolationEndsAtOnce) {
    Open();
    BodyModelManager& body = BodyModelManager::Instance();
    Choose("Head of the femur", "Head of the femur - Femur");
    // The part is kept from a normal choice so that the bone can be isolated with it again, this
    // time without waiting for the end.
    const SkeletalPartPtr part = Structure("femur")->SpecialTypeSkeletalHierarchyPart();
    body.DoDeisolate();
    Settle();
    body.DoIsolate(Structure("femur"), part);
    while (!body.IsIsolationMode()) Step();
    // Two frames are a thirtieth of a second, meant to end the isolation before the row of the
    // part is chosen. If that choice still came, the part of the femur would land on the tibia,
    // which is selected by then.
    Step(2, 1.0f / 60);
    body.DoDeisolate();
    body.GetSelector()->ClickedOn(Structure("tibia"));
    Step(30, 1.0f / 60);
    Settle();
    EXPECT_FALSE(Structure("tibia")->SpecialTypePart());
}

TEST_P(SearchTest, LeadsToAMuscleAGroupAndAPartOfABone) {
    Open();
    Choose("rectus fem", "Rectus femoris (right)");
    ASSERT_THAT(Selected(), SizeIs(1));
    EXPECT_EQ(Selected().front()->DecoratedName(), "Rectus femoris (right)");
    EXPECT_FALSE(Selected().front()->IsHidden());
    ExpectInFreePart(*Selected().front());
    // Phones close the search for the result, tablets leave it open beside the body.
    EXPECT_EQ(IsOpen(), !IsPhone());
    Picture("search-muscle");

    Choose("Head of the femur", "Head of the femur - Femur");
    EXPECT_THAT(BodyModelManager::Instance().IsolatedObjects(), Contains(Structure("femur")));
    ASSERT_TRUE(Structure("femur")->SpecialTypeSkeletalHierarchyPart());
    EXPECT_EQ(Structure("femur")->SpecialTypeSkeletalHierarchyPart()->GetLatin(), "Caput femoris");
    ExpectInFreePart(*Structure("femur"));
    Picture("search-part");
    // A second part of the bone that is already isolated: it has to replace the first.
    Choose("collum femoris", "Neck of the femur - Femur");
    EXPECT_EQ(Structure("femur")->SpecialTypeSkeletalHierarchyPart()->GetLatin(), "Collum femoris");
    EXPECT_EQ(IsOpen(), !IsPhone());

    Choose("Supra-orbital margin", "Supra-orbital margin - Frontal bone");  // a pin without an area
    EXPECT_EQ(Structure("os frontale")->SpecialTypeSkeletalHierarchyPart()->GetLatin(), "Margo supraorbitalis");
    ExpectInFreePart(*Structure("os frontale"));
    Picture("search-landmark");
    EXPECT_EQ(IsOpen(), !IsPhone());

    Choose("musculi membri inf", "Muscles of the lower limb");
    // A group ends the isolation that the part before it had brought, or most of its muscles would
    // stay hidden.
    EXPECT_FALSE(BodyModelManager::Instance().IsIsolationMode());
    EXPECT_THAT(Selected(), SizeIs(Gt(10)));
    // The view has to hold the whole group, so the centre of each muscle is tested and not just
    // one of them.
    for (const ModelObjectPtr& muscle : Selected()) ExpectInFreePart(*muscle);
    EXPECT_EQ(IsOpen(), !IsPhone());
    Picture("search-group");
    // The cerebellum lies at the back, so the body has to be turned by half a circle, within one
    // degree.
    Choose("cerebellum", "Cerebellum");
    EXPECT_NEAR(TurnOfBody(), 180, 1) << "not through the face";
    Choose("musculi membri inf", "Muscles of the lower limb");
    if (!IsPhone()) return;

    const std::string count = " (" + std::to_string(Selected().size()) + ")";
    EXPECT_EQ(TextOf("NamesZone/Group/Names/Title"), "Muscles of the lower limb" + count);
    // The button for multiple selection hides the card of the group. Closing that mode brings the
    // card back, and only closing the card clears the selection.
    Press("NamesZone/Group/Multiple");
    EXPECT_FALSE(IsSeen("NamesZone/Group"));
    Press("StripZone/Multiple/Close");
    Press("NamesZone/Group/Close");
    EXPECT_THAT(Selected(), IsEmpty());
    EXPECT_TRUE(IsSeen("StripZone/Systems") && !IsSeen("NamesZone/Group"));
}

TEST_P(SearchTest, AResultOutsideTheLockedRegionsIsSeenWhileItIsChosen) {
    Open();
    BodySystemPanelController::SetCurrentState(
        {OpenStateEnum::Opened, OpenStateEnum::Opened, BodySystemsType::Regions});
    Settle();
    // With the panel on regions a tap locks the region that was hit, here the head.
    TapStructure("head");
    // Asks the scene node itself, as what counts here is whether the structure is really drawn.
    const auto isDrawn = [](std::string_view id) { return Structure(id)->SceneNode()->ActiveInHierarchy(); };

    Choose("tibia", "Tibia (left)");
    ASSERT_THAT(Selected(), SizeIs(1));
    const ModelObjectPtr tibia = Selected().front();
    EXPECT_TRUE(isDrawn(tibia->ObjectId()));
    ExpectInFreePart(*tibia);
    EXPECT_TRUE(IsSeen("RegionLock")) << "tells why it is alone";
    Choose("caput femoris", "Head of the femur - Femur");
    EXPECT_TRUE(isDrawn("femur"));
    Picture("search-outside-lock");
    // The mandible lies in the locked head. The two results from outside have to go, together with
    // the hint, while the lock itself was there all along.
    Choose("mandib", "Mandible");
    EXPECT_FALSE(isDrawn("femur"));
    EXPECT_FALSE(isDrawn(tibia->ObjectId()));
    EXPECT_FALSE(IsSeen("RegionLock"));
    EXPECT_THAT(RegionObjectDataManager::Instance().GetLockedRegions(), SizeIs(1));
}

TEST_P(SearchTest, UndoLeadsBackToTheSelectionFromBefore) {
    Open();
    TapStructure("tibia");
    const BodySceneActionController& actions = BodySceneActionController::Instance();
    for (const auto& [text, name] : {std::pair{"rectus fem", "Rectus femoris (left)"},
                                     {"caput femoris", "Head of the femur - Femur"},
                                     {"muscles of the lower", "Muscles of the lower limb"}}) {
        SCOPED_TRACE(text);
        Choose(text, name);
        // A choice can take several steps, so the count is left open. Index 0 is the tap on the
        // tibia, which is why that selection is what remains, and the next round starts from it.
        while (actions.HistoryActionIndex() > 0) {
            SceneCommands::DoUndo();
            Settle();
        }
        EXPECT_THAT(Selected(), ElementsAre(Structure("tibia")));
        // Undo must also hide the muscle again that the search had shown, and bring back what an
        // isolation had hidden.
        EXPECT_FALSE(IsShown("m. rectus femoris"));
        EXPECT_TRUE(IsShown("femur"));
    }
}

// Adds a table of situations that may be open when a part is looked for, and the helpers that lead
// into them.
struct FoundPartTest : SearchTest {
    // The function is a plain pointer, so the lambdas in the table can capture nothing and rely on
    // static helpers.
    struct State {
        const char* name;
        void (*enter)();
    };
    // The objects are selected first and then isolated as an action of the scene, the way a user
    // would do it.
    static void Isolate(const ModelObjectList& objects) {
        BodyModelManager::Instance().GetSelector()->DoSelect(objects);
        BodySceneActionController::Instance().MakeAction(SceneAction::Isolate, objects, false);
        Settle();
    }
    // The scene is recorded while the structure is alone and loaded after that isolation has
    // ended, so that the isolation comes from the bookmark.
    static void OpenEPosterOf(const ModelObjectPtr& alone) {
        Isolate({alone});
        const Bookmark scene = BookmarkFactory::CreateBookmarkOfWhatIsSeen(BodyModelManager::Instance().GetBodyModel());
        EndIsolation();
        SceneCommands::LoadFromBookmark(scene);
    }
    static void LockRegionOf(std::string_view id) {
        // A structure can lie in several regions; the first is locked, and there must be one.
        RegionObjectDataManager& regions = RegionObjectDataManager::Instance();
        regions.LockRegion(*regions.GetRegionsForObjectId(id).front());
    }
    static void OpenChapterOf(std::string_view id) {
        WithAreaPages::Choose(id);
        MenuEntries::Learning();
    }
    // The search looks for a part of the temporal bone, so the entries cover that bone, its other
    // side, other structures and a region without it.
    static constexpr State States[] = {
        {"a muscle's attachments", [] { OpenAttachments("m. sternocleidomastoideus"); }},
        {"a muscle isolated", [] { Isolate({Structure("m. sternocleidomastoideus")}); }},
        {"several isolated",
         [] {
             Isolate({Structure("os temporale"), Structure("mandibula")});
         }},
        {"the bone isolated", [] { Isolate({Structure("os temporale")}); }},
        {"the other side's isolated", [] { Isolate({Structure("os temporale_CLONED")}); }},
        {"the bone's attachments", [] { OpenAttachments("os temporale"); }},
        {"another part of it",
         [] {
             OpenParts("os temporale", "All");
             PressRow(Table().Parts().front());
         }},
        {"a chapter", [] { OpenChapterOf("os temporale"); }},
        {"an ePoster of a muscle", [] { OpenEPosterOf(Structure("m. sternocleidomastoideus")); }},
        {"a locked region", [] { LockRegionOf("tibia"); }},
    };
};
ON_BOTH_LAYOUTS(FoundPartTest);

TEST_P(FoundPartTest, IsReachedFromWhateverWasOpen) {
    Open();
    const ModelObjectPtr bone = Structure("os temporale");
    for (const State& state : States) {
        // The states share one loop, so a failure needs the name of the one it happened in.
        SCOPED_TRACE(state.name);
        state.enter();
        Settle();
        UIStateManager::Instance().ChangeGlobalSearchOpened(true);  // a key does so where the menu is away
        Settle();
        SearchTest::Choose("mastoid process", "Mastoid process - Temporal bone");
        if (!IsPhone()) Press("Search/Card/Head/Back");
        Settle();

        EXPECT_THAT(Selected(), ElementsAre(bone));
        EXPECT_EQ(BodyModelManager::Instance().IsolatedObjects().front(), bone);
        const SkeletalPartPtr part = ChosenOn("os temporale");
        // Without a part the checks below would read through a null pointer, so the test ends
        // here.
        ASSERT_TRUE(part);
        EXPECT_EQ(part->GetLatin(), "Processus mastoideus");
        // The part must be marked in three places: on the bone, by its pin, and by name, which
        // phones show below the body and tablets as a row.
        const LandmarkPin* pin = AreaPage::LineLabelsConroller().PinOf(part);
        EXPECT_TRUE(pin && pin->IsHighlighted());
        EXPECT_TRUE(IsFree(OnScreen(SpotOf("os temporale", part))));
        if (IsPhone())
            EXPECT_EQ(TextOf("ChosenPart/OfBone/Name"), part->DecoratedName());
        else
            EXPECT_TRUE(RowWith(part->Description()));

        // Isolation, locked regions and the rest of the environment are taken back in turn, so
        // that the next state begins without traces of this one.
        EndIsolation();
        RegionObjectDataManager::Instance().ClearLockedRegions();
        SceneCommands::ResetAllEnvironment();
        Settle();
    }
}

TEST_P(FoundPartTest, IsNamedOnPhonesAlsoWhenItIsTheFirstAndHasNoArea) {
    if (!IsPhone()) return;
    for (const auto& [name, bone] :
         {std::pair{"Mental foramen - Mandible", "mandibula"}, {"Linea aspera - Femur", "femur"}}) {
        Open();
        // Twelve letters are enough to search with: "Mental foram" and "Linea aspera". The full
        // name then picks the row.
        SearchTest::Choose(std::string_view(name).substr(0, 12), name);
        ASSERT_TRUE(ChosenOn(bone)) << name;
        EXPECT_TRUE(IsSeen("ChosenPart/OfBone/Name")) << name;
        EXPECT_EQ(TextOf("ChosenPart/OfBone/Name"), ChosenOn(bone)->DecoratedName());
        // Each name starts in a fresh program, since what matters is the first part that is
        // chosen.
        Restart();
    }
}

TEST_P(FoundPartTest, StaysWhenTheSearchIsOpenedAndLeftAgain) {
    Open();
    for (const auto& [name, bone] : {std::pair{"Mastoid process - Temporal bone", "os temporale"},
                                     {"Supra-orbital margin - Frontal bone", "os frontale"}}) {
        SCOPED_TRACE(name);
        SearchTest::Choose(std::string_view(name).substr(0, 12), name);
        const SkeletalPartPtr part = ChosenOn(bone);
        ASSERT_TRUE(part);
        // The place on the screen is noted before the search opens; afterwards it may have moved
        // by less than a pixel.
        const engine::Vector2 place = OnScreen(SpotOf(bone, part));
        OpenSearch();
        Press("Search/Card/Head/Back");
        Settle();
        EXPECT_EQ(ChosenOn(bone), part);
        const LandmarkPin* pin = AreaPage::LineLabelsConroller().PinOf(part);
        EXPECT_TRUE(pin && pin->IsHighlighted());
        EXPECT_LT(glm::distance(OnScreen(SpotOf(bone, part)), place), 1);
        if (IsPhone()) EXPECT_TRUE(IsSeen("ChosenPart/OfBone/Name"));

        EndIsolation();  // by himself, so that no undo has to
        // A single undo must lead back to the empty selection, so opening and leaving the search
        // may not have added a step.
        SceneCommands::DoUndo();
        Settle();
        EXPECT_THAT(Selected(), IsEmpty());
    }
}

}  // namespace
