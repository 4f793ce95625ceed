// The group pages in the info panel, on the sample atlas and a few rows of the tests' own.
#include "body/filters/BodySystemLayersHelper.h"
#include "body/filters/SexObjectDataManager.h"
#include "body/looks/EnvironmentStyle.h"
#include "body/looks/EnvironmentStyleManager.h"
#include "body/looks/Sight.h"
#include "browsing/groups/GroupTables.h"
#include "browsing/hierarchy/HierarchyController.h"
#include "engine/io/Resources.h"
#include "interaction/camera/OutsideBody.h"
#include "interaction/selection/BodySceneActionController.h"
#include "selection/history/SelectionHistoryController.h"
#include "support/ContentDatabase.h"
#include "support/InfoPages.h"
#include "support/Menus.h"

using namespace atlas;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Below "Test": a structure with two parts, a heading with a structure that has rows below it, and odd rows.
constexpr const char* Veins = R"(
    DELETE FROM content_venous WHERE object_id LIKE 'v. azygos%'
        OR object_id IN ('v. hemiazygos', 'v. facialis', 'v. subclavia', 'sinus rectus', 'v. cephalica', 'v. basilica');
    INSERT INTO content_venous (id, en, object_id, parent, custom_hierarchy, type, color, cell_type) VALUES
        (9001, 'Test', '', 'Venae magnae', '1.9', 0, '', 0),
        (9002, 'Azygos', 'v. azygos', 'Test', '1.9.1', 0, '', 0),
        (9003, 'Arch', 'v. azygos,!v. cava superior', 'Azygos', '1.9.1.1', 1, 'FF0000', 0),
        (9004, 'Root', 'v. azygos', 'Azygos', '1.9.1.2', 2, '00FF00', 0),
        (9005, 'Heading', '', 'Test', '1.9.2', 0, '', 0),
        (9006, 'Facial', 'v. facialis', 'Heading', '1.9.2.1', 0, '', 0),
        (9007, 'Valve', 'v. subclavia', 'Heading', '1.9.2.2', 1, '0000FF', 0),
        (9008, 'Nothing', '', 'Test', '1.9.3', 0, '', 0),
        (9009, 'Caption', 'v. hemiazygos', 'Test', '1.9.4', 0, '', 9),
        (9010, 'Again', 'v. cava inferior', 'Test', '1.9.5', 3, '', 0);
    UPDATE content_venous SET main_group = 'Great veins', sub_group = 'Test', visibility = 7, system = 'venous' WHERE id > 9000;
    INSERT INTO content_venous (id, en, object_id, main_group, sub_group, visibility)
        VALUES (9011, 'Lost', 'sinus rectus', 'Nowhere', '', 7), 
               (9012, 'Else', '', 'Headless', 'Else', 7), (9013, 'Subclavian', 'v. subclavia', 'Headless', 'Else', 7),
               (9014, 'Twice', '', 'Twice', '', 7), (9015, 'Once more', 'v. basilica', 'Twice', '', 7),
               (9016, 'Arm', '', 'Twice', 'Arm', 7), (9017, 'Cephalic', 'v. cephalica', 'Twice', 'Arm', 7);
    UPDATE content_venous SET latin = '' WHERE id > 9000;)";

// The helpers work on page, which OpenPage sets: call Open or OpenWith first, then OpenPage, and
// only then Rows, Cell, Up or TapRow. Table() looks the controller up at each call, so a second
// OpenPage moves the helpers to the new page.
struct GroupPages : WithInfoPanel {
    // Runs the SQL on a copy in the test's data folder, so that the shared sample atlas keeps its
    // rows. The folder with the copy is listed before the sample, which has a database under the
    // same relative path, and Open comes last so that it starts on the changed rows. By default
    // copy_file fails when the target exists, so this works once per data folder.
    void OpenWith(const std::string& sql) const {
        const engine::Path database = DataFolder() / "own/db/somavista.sqlite";
        std::filesystem::create_directories(database.parent_path());
        std::filesystem::copy_file(SampleAtlas() / "db/somavista.sqlite", database);
        content_database::Run(database, sql);
        engine::Resources::SetFolders({DataFolder() / "own", SampleAtlas(), SourceFolder() / "assets"});
        Open();
    }
    // The enum's name is also the name of the tab, so VenousGroup presses "VenousGroup". A failed
    // ASSERT leaves this function but not the test that called it, and page already holds the new
    // node by then.
    void OpenPage(std::string_view id, InfoPanelContentType type) {
        Choose(id);
        PressTab(engine::EnumName(type));
        page = InfoPanelContentController::Instance()->NodeOfPage(type);
        ASSERT_TRUE(page->ActiveInHierarchy());
    }

    GroupTableViewController& Table() const { return *page->Get<GroupTableViewController>(); }
    // Takes the names from the contents of the rows and not from the labels of the cells, which
    // may differ: the row "Pectoralis major" has the label "M. pectoralis major".
    std::vector<std::string> Rows() const {
        std::vector<std::string> names;
        for (int index = 0; index < Table().GetNumberOfCells(); ++index)
            names.push_back(Table().ModelHelper().RowAt(index).Content()->DecoratedName());
        return names;
    }
    // The position of the name in Rows() is the index of the cell. With equal names the first row
    // is taken, and a cell of another type makes the cast throw.
    ContentCellView& Cell(const std::string& name) const {
        const std::vector<std::string> rows = Rows();
        const auto index = static_cast<int>(std::ranges::find(rows, name) - rows.begin());
        TableViewCell* cell = Table().GetTableView().GetTableViewCell(index);
        // An unknown name gives the index rows.size(), one past the last row, so a missing cell is
        // reported here by its name.
        if (!cell) throw std::runtime_error("There is no row " + name);
        return dynamic_cast<ContentCellView&>(*cell);
    }
    // Phones lower the page after a structure was chosen in it.
    void PressInPage(const std::function<const engine::Node*()>& find) const {
        // The node is asked for twice, once for its place and once for the press, because lowering
        // the page comes between the two.
        if (IsPhone() && find()->Rect()->WorldRect().Center().y < 200) Press("InfoPage/Card/Header/Lower");
        Press(find());
        // Twelve steps of 0.1 s let 1.2 s pass before the wait for things to settle.
        for (int i = 0; i < 12; ++i) Step(0.1f);
        Settle();
    }
    // The button is a path below the page: "Sub" leads to the list of subgroups, "Main" to the
    // list of main groups.
    void Up(const char* button) const {
        PressInPage([&] { return page->Find(button); });
    }
    // The part is a path within the cell: "Row" chooses, "Row/Expand" opens or closes a branch,
    // "Row/Colorize" is the colour toggle. The cell is looked up inside the function, so that it
    // is found anew after the page was lowered.
    void TapRow(const std::string& name, const std::string& part = "Row") const {
        PressInPage([&] { return Cell(name).GetNode()->Find(part); });
    }
    // Needs a selection, as it asks for the first selected object without a check.
    static std::string Selected() { return BodyModelManager::Instance().SelectedObjects().at(0)->ObjectId(); }

    engine::Node* page = nullptr;
};
struct GroupPagesTest : GroupPages {};
ON_BOTH_LAYOUTS(GroupPagesTest);
// For what is the same in both layouts.
struct GroupRowsTest : GroupPages {};
INSTANTIATE_TEST_SUITE_P(OnTablets, GroupRowsTest, testing::Values(false));

using enum InfoPanelContentType;

// The page is opened for the mirrored copy of a muscle, while the rows carry names without a side.
// A choice in the list therefore has to find the side by itself, and the way up and down has to
// end in another group.
TEST_P(GroupPagesTest, LeadsUpAndDownTheGroupsToAnotherMuscleOfTheSameSide) {
    Open();
    OpenPage("m. pectoralis major_CLONED", MuscleGroup);
    EXPECT_THAT(Rows(), testing::IsSupersetOf({"Pectoralis major", "Pectoralis minor"}));
    EXPECT_TRUE(Cell("Pectoralis major").IsFocused());
    EXPECT_EQ(Cell("Pectoralis major").NameLabel->Get<engine::Label>()->Text(), "M. pectoralis major");

    // The row stands for the muscle of both sides; the one with the suffix must be taken because
    // the page was opened for such a copy.
    TapRow("Pectoralis minor");
    EXPECT_EQ(Selected(), "m. pectoralis minor_CLONED");
    EXPECT_TRUE(IsShown("m. pectoralis minor_CLONED"));
    EXPECT_TRUE(Cell("Pectoralis minor").IsFocused());
    EXPECT_FALSE(Cell("Pectoralis major").IsFocused());
    TapRow("Pectoralis major", "Row/Colorize");
    Picture("group-muscles");

    // In the list of subgroups there is no further "Sub" to go up to, so that button goes away,
    // and in the list of main groups "Main" does too.
    Up("Sub");
    EXPECT_THAT(Rows(), testing::Contains("Muscles from the thorax to the upper limb"));
    EXPECT_FALSE(page->Find("Sub")->ActiveSelf());
    Up("Main");
    EXPECT_FALSE(page->Find("Main")->ActiveSelf());
    Picture("group-main-groups");
    // Two taps lead down again, from the main group to its subgroup and from there to the muscles.
    // The button "Main" then bears the name of the main group that was entered.
    TapRow("Muscles of the head");
    TapRow("Muscles of facial expression");
    EXPECT_EQ(page->Find("Main/Text")->Get<engine::Label>()->Text(), "Muscles of the head");
    EXPECT_THAT(Rows(), testing::Contains("Orbicularis oculi"));
}

TEST_P(GroupRowsTest, AToggleColoursItsStructureAndFollowsUndo) {
    Open();
    OpenPage("m. pectoralis major_CLONED", MuscleGroup);
    const ModelObjectPtr minor = Structure("m. pectoralis minor_CLONED");
    // The three taps leave the steps on, off and on behind, which the undos at the end of the test
    // walk back.
    for (const bool isOn : {true, false, true}) {
        TapRow("Pectoralis minor", "Row/Colorize");
        EXPECT_EQ(minor->IsColorized(), isOn);
        EXPECT_EQ(Cell("Pectoralis minor").SelectionToggle->IsOn(), isOn);
    }
    EXPECT_TRUE(IsShown("m. pectoralis minor_CLONED"));
    // The colour belongs to one side: the muscle without the suffix must stay plain.
    EXPECT_FALSE(Structure("m. pectoralis minor")->IsColorized());

    EnvironmentStyleManager::ChangeStyle(*engine::FindNode("Night")->Get<EnvironmentStyle>(), false);
    const ContentCellView& off = Cell("Subclavius");
    // In the dark style the icon of a toggle that is off has to take the colour of the stripe in
    // its row.
    EXPECT_TRUE(engine::Same(off.SelectionToggle->GetNode()->GetBelow<engine::IconView>()->GetColor(),
                             off.StripeImage->GetColor()));
    Picture("group-dark");

    // The first undo takes back the third tap, so the colour is off; the second takes back the
    // second tap, so it is on again. The change of style in between must not count as a step.
    BodySceneActionController::Instance().DoUndo();
    EXPECT_FALSE(minor->IsColorized());
    EXPECT_FALSE(Cell("Pectoralis minor").SelectionToggle->IsOn());
    BodySceneActionController::Instance().DoUndo();
    EXPECT_TRUE(minor->IsColorized());
    EXPECT_TRUE(Cell("Pectoralis minor").SelectionToggle->IsOn());
}

// Whatever the list is that it was made in.
TEST_P(GroupPagesTest, AChoiceInAListIsAStep) {
    Open();
    // An earlier selection, so that the history has a second row to choose later on.
    TapStructure("femur");
    OpenPage("m. pectoralis major_CLONED", MuscleGroup);
    // The choice must change the selection, and a single undo must bring back exactly the former
    // one. The name of the list is only there for the message of a failure.
    const auto expectStep = [](const char* list, auto choose) {
        const ModelObjectList before = BodyModelManager::Instance().SelectedObjects();
        choose();
        EXPECT_NE(BodyModelManager::Instance().SelectedObjects(), before) << list;
        BodySceneActionController::Instance().DoUndo();
        Settle();
        EXPECT_EQ(BodyModelManager::Instance().SelectedObjects(), before) << list;
    };
    expectStep("Group", [&] { TapRow("Pectoralis minor"); });
    // The undo has restored the selection, yet the page is opened again for the same muscle, now
    // as its hierarchy, so that both lists start alike.
    OpenPage("m. pectoralis major_CLONED", Hierarchy);
    expectStep("Hierarchy", [&] {
        page->GetBelow<HierarchyController>(true)->DidSelectRow(1);
        Settle();
    });
    expectStep("History", [] {
        Menus::Choose("History");
        NodeAt("History").Get<SelectionHistoryController>()->DidSelectRow(1);
        Settle();
    });
}

TEST_P(GroupRowsTest, OneBranchIsOpenAtATime) {
    OpenWith(Veins);
    OpenPage("v. facialis", VenousGroup);
    // Facial lies under Heading, so that branch is open from the start. Azygos is closed, which is
    // why Arch and Root are missing from the seven rows.
    EXPECT_THAT(Rows(), ElementsAre("Azygos", "Heading", "Facial", "Valve", "Nothing", "Caption", "Again"));
    const auto left = [&](const char* name) { return Cell(name).Button->GetNode()->Rect()->OffsetMin().x; };
    // Facial is one level deeper than Heading, and a level moves the button 12 units to the right.
    EXPECT_EQ(left("Facial") - left("Heading"), 12);

    // Opening Azygos adds its two parts and at the same time closes Heading, so Facial and Valve
    // go.
    TapRow("Azygos", "Row/Expand");
    EXPECT_THAT(Rows(), ElementsAre("Azygos", "Arch", "Root", "Heading", "Nothing", "Caption", "Again"));
    Picture("group-tree");
    // The first tap opens Heading and thereby closes Azygos, the second closes Heading again. No
    // branch is open then and the five rows of the upper level are left.
    TapRow("Heading");
    TapRow("Heading");
    EXPECT_THAT(Rows(), ElementsAre("Azygos", "Heading", "Nothing", "Caption", "Again"));
    // Nothing has no object id. Caption has one, but its cell_type is 9, and that alone must keep
    // the row from being chosen.
    for (const char* idle : {"Nothing", "Caption"}) {
        EXPECT_FALSE(Cell(idle).Button->IsInteractable()) << "it would light up under the pointer";
        TapRow(idle);
    }
    EXPECT_EQ(Selected(), "v. facialis");

    TapRow("Azygos");
    EXPECT_EQ(Selected(), "v. azygos");
    // The row names v. cava inferior but lies in the group Test. After the choice the list must
    // still be that group and not another one with the same vein.
    TapRow("Again");
    EXPECT_EQ(Selected(), "v. cava inferior");
    EXPECT_THAT(Rows(), testing::Contains("Again")) << "a duplicate stays in its own group";
}

TEST_P(GroupPagesTest, WhoLeavesAPartOfAnOrganStandsBeforeTheBody) {
    Open();
    OpenPage("vesica biliaris", DigestiveGroup);
    // With the muscles shown there is something in front of the gallbladder, so a camera that
    // stays close to its neck would be noticed by the depth check.
    BodySystemLayersHelper::ShowLayers(BodySystemsType::Muscular, {1, 2, 3, 4, 5});
    TapRow("Gallbladder", "Row/Expand");
    TapRow("Neck of the gallbladder");
    BodyModelManager::Instance().GetSelector()->DeselectAllObjects();
    // Five steps of 0.1 s give the camera half a second to start moving back before the wait.
    Step(5, 0.1f);
    Settle();
    EXPECT_EQ(OutsideBody::DepthOf(GlobalState::GetMainCameraPosition(), engine::Forward), 0);
    Picture("group-part-left");
}

TEST_P(GroupPagesTest, APartStandsAloneUntilItsStructureIsChosenOrThePageCloses) {
    OpenWith(Veins);
    // The row Arch names this vein after an exclamation mark. It must vanish with Arch and be
    // there with Root, which tells the two kinds of rows apart.
    Choose("v. cava superior");
    OpenPage("v. azygos", VenousGroup);
    std::string named;
    // Records what the page tells its listeners as "name/group", so that both values can be
    // compared at once.
    page->Get<IPartChoices>()->OnPartSelectionChange.Add(
        &Table(),
        [&](const std::string& name, const std::string& group, engine::Color) { named = name + "/" + group; });
    const ModelObjectPtr azygos = Structure("v. azygos");
    TapRow("Azygos", "Row/Expand");

    // Arch is of type 1: its structure is drawn in parts, stands alone and is not marked as
    // selected.
    TapRow("Arch");
    EXPECT_EQ(Sight::LookOf(*azygos).display, SpecialSelection::Parts);
    EXPECT_FALSE(Sight::LookOf(*azygos).IsSelected());
    EXPECT_FALSE(IsShown("v. cava superior") || IsShown("femur"));
    EXPECT_TRUE(Cell("Arch").IsFocused() && !Cell("Azygos").IsFocused());
    EXPECT_EQ(named, "Arch/Great veins");
    if (IsPhone()) EXPECT_EQ(TextOf("ChosenPart/OfGroup/Name"), "Arch");

    // Root is of type 2 and shows surfaces. The other vein comes back, while the femur stays
    // hidden.
    TapRow("Root");
    EXPECT_EQ(Sight::LookOf(*azygos).display, SpecialSelection::Surfaces);
    EXPECT_TRUE(IsShown("v. cava superior") && !IsShown("femur"));

    // The row of the structure itself ends the choice of a part. The listeners then get an empty
    // name and group, of which the slash is left.
    TapRow("Azygos");
    EXPECT_EQ(Sight::LookOf(*azygos).display, SpecialSelection::Default);
    EXPECT_TRUE(Sight::LookOf(*azygos).IsSelected() && IsShown("femur"));
    EXPECT_EQ(named, "/");

    TapRow("Arch");
    // The body is made anew while a part stands alone, and closing the page must still restore
    // what was shown. The pointer from above belongs to the former body, so the last check asks
    // for the vein again.
    BodyModelManager::RecreateInstance();
    PressTab("VenousGroup");
    if (IsPhone()) Press("InfoPage/Card/Header/Close");
    EXPECT_TRUE(IsShown("femur") && IsShown("v. cava superior"));
    EXPECT_FALSE(IsShown("m. pectoralis minor")) << "it was hidden before";
    EXPECT_EQ(Sight::LookOf(*Structure("v. azygos")).display, SpecialSelection::Default);
}

TEST_P(GroupPagesTest, AStructureIsMarkedAgainWhenItsPartGoesWithThePage) {
    OpenWith(Veins);
    OpenPage("v. facialis", VenousGroup);
    // Valve belongs to v. subclavia, another structure than the one the page was opened for, so
    // the mark has to return to the newly selected vein.
    TapRow("Valve");
    ASSERT_FALSE(Sight::LookOf(*Structure("v. subclavia")).IsSelected());
    IsPhone() ? Press("InfoPage/Card/Header/Close") : PressTab("Hierarchy");
    EXPECT_EQ(Selected(), "v. subclavia");
    EXPECT_TRUE(Sight::LookOf(*Structure("v. subclavia")).IsSelected());
}

TEST_P(GroupRowsTest, APartOfAnotherStructureIsShownOnTheSameSideAndHomeEndsIt) {
    OpenWith(Veins);
    // Going home must hide this muscle again although it was chosen here, which shows that the
    // body returns to its start and not to the state before the part.
    Choose("m. pectoralis minor");
    OpenPage("v. facialis_CLONED", VenousGroup);
    TapRow("Valve");
    EXPECT_EQ(Selected(), "v. subclavia_CLONED");
    EXPECT_EQ(Sight::LookOf(*Structure("v. subclavia_CLONED")).display, SpecialSelection::Parts);
    EXPECT_TRUE(Cell("Valve").IsFocused());

    Menus::GoHome();
    Settle();
    EXPECT_TRUE(IsShown("femur"));
    EXPECT_FALSE(IsShown("m. pectoralis minor"));
    EXPECT_EQ(Sight::LookOf(*Structure("v. subclavia_CLONED")).display, SpecialSelection::Default);
}

TEST_P(GroupRowsTest, GroupsThatTheDatabaseLacksAreLogged) {
    OpenWith(Veins);
    // Errors are announced before the step that logs them. Both come from choosing the sinus
    // rectus, whose row 9011 lies in a main group without further rows.
    ExpectError("Problem to create list for main: Nowhere");
    ExpectError("There is no content cells for modelObject with id: sinus rectus");
    OpenPage("v. azygos", VenousGroup);
    Choose("sinus rectus");
    EXPECT_THAT(Rows(), IsEmpty());
    EXPECT_TRUE(page->Find("Rows/Empty")->ActiveInHierarchy());
    // The empty page still has a way out: the list of main groups does not depend on the missing
    // one.
    Up("Main");
    EXPECT_THAT(Rows(), testing::Contains("Great veins"));

    ExpectError("Could not find muscle groups for main group: Headless");
    Choose("v. subclavia");
    const std::vector<std::string> before = Rows();
    // Headless has just the rows 9012 and 9013, both in the subgroup Else. None has an empty
    // sub_group, which would stand for the main group itself, so the list stays as it was.
    Up("Sub");
    EXPECT_EQ(Rows(), before) << "the main group has no row of its own";

    // In the group Twice two rows, 9014 and 9015, have an empty sub_group. Going up brings a
    // dialog that ends with the id of the first.
    Choose("v. cephalica");
    Up("Sub");
    EXPECT_THAT(NodeAt("Dialog").GetAllBelow<engine::Label>(),
                testing::Contains(testing::Property(&engine::Label::Text, testing::EndsWith("(datbase): \n9014"))));
}

TEST_P(GroupRowsTest, OrgansAreListedByTheirTagAndTheSexAndUncoveredByTheirRow) {
    Open();
    // Chosen first so that this piece of bowel can be seen to go with the tagged Duodenum and to
    // come back with the untagged Jejunum.
    Choose("colon transversum");
    OpenPage("duodenum", DigestiveGroup);
    TapRow("Duodenum");  // tagged "hide_parts"
    EXPECT_TRUE(!IsShown("colon transversum") && IsShown("femur") && Structure("duodenum")->IsSelected());
    TapRow("Jejunum");
    EXPECT_TRUE(IsShown("colon transversum"));

    OpenPage("ren", UrogenitalGroup);
    Up("Main");
    EXPECT_THAT(Rows(), ElementsAre("Urinary organs"));

    // The sex is changed before the testis is chosen, and the main groups then list the male
    // organs in place of the urinary ones.
    SexObjectDataManager::Instance().ChangeCurrentSex(Sex::Male);
    Choose("testis");
    Up("Main");
    EXPECT_THAT(Rows(), ElementsAre("Male genital organs"));
}

// Turns the order of the tagged rows round: 100 - id gives 90 for the id 10 and 80 for 20. The
// captions must stand before their groups even so.
TEST_P(GroupRowsTest, TheCaptionsOfTheAirwaysStandBeforeTheirGroups) {
    OpenWith(R"(UPDATE content_respiratory SET custom_hierarchy = 100 - id WHERE tags IS NOT NULL;
                UPDATE content_respiratory SET tags = 'upper' WHERE object_id = 'epiglottis';)");
    OpenPage("sinus frontalis", RespiratoryGroup);
    Up("Main");
    EXPECT_THAT(Rows(), ElementsAre("Upper respiratory tract", "Nose and larynx", "Lower respiratory tract", "Lungs",
                                    "Trachea and bronchi"));
    Picture("group-airways");
    // A caption leads nowhere, so the list must still be the one of the main groups after the tap.
    TapRow("Lower respiratory tract");
    EXPECT_EQ(Table().CurrentContentItemType(), ContentItemType::MainGroup);

    // The epiglottis now has the tag 'upper', and its list has no groups below the caption of the
    // lower tract, which itself stays.
    Choose("epiglottis");
    Up("Main");
    EXPECT_THAT(Rows(), ElementsAre("Upper respiratory tract", "Nose and larynx", "Lower respiratory tract"));
}

TEST_P(GroupPagesTest, ATaggedRowOfGeneralAnatomyDrawsAllPartsWhileThePageIsOpen) {
    OpenWith("UPDATE content_generalanatomy SET tags = 'par' WHERE object_id = 'body main' AND type = 0");
    OpenPage("body main", GeneralGroup);
    const ModelObjectPtr body = Structure("body main");
    // The tag acts as soon as the page is open, without a tap on a row. While all parts are drawn
    // the body is not marked, and its row has no colour toggle.
    EXPECT_EQ(Sight::LookOf(*body).display, SpecialSelection::Parts);
    EXPECT_FALSE(Sight::LookOf(*body).IsSelected() || Cell("Body").SelectionToggle->GetNode()->ActiveSelf());

    TapStructure("body main");  // there is no part of a bone to pick
    EXPECT_EQ(Sight::LookOf(*body).display, SpecialSelection::Parts);

    Up("Sub");
    TapRow("Regions of the body surface");
    // A single region replaces the drawing of all parts by surfaces, and one part is now chosen on
    // the body.
    TapRow("Parietal region");
    EXPECT_EQ(Sight::LookOf(*body).display, SpecialSelection::Surfaces);
    EXPECT_TRUE(Sight::LookOf(*body).part && IsShown("femur"));
    Picture("group-general");

    // Tablets leave the page by pressing its own tab once more, phones by the button of the card.
    IsPhone() ? Press("InfoPage/Card/Header/Close") : PressTab("GeneralGroup");
    EXPECT_EQ(Sight::LookOf(*body).display, SpecialSelection::Default);
    EXPECT_TRUE(Sight::LookOf(*body).IsSelected());
}

TEST_P(GroupRowsTest, TheBodyIsMarkedAgainWhenTheListLeavesItsTaggedGroup) {
    Open();
    OpenPage("body main", GeneralGroup);
    Up("Sub");
    TapRow("Regions of the body surface");
    Up("Sub");            // by the first row, which is tagged
    Choose("body main");  // sets the page up again
    ASSERT_EQ(Sight::LookOf(*Structure("body main")).display, SpecialSelection::Surfaces);
    // Going up to the main groups leaves the tagged group while the page stays open, and this too
    // has to end the special drawing.
    Up("Main");
    EXPECT_EQ(Sight::LookOf(*Structure("body main")).display, SpecialSelection::Default);
    EXPECT_TRUE(Sight::LookOf(*Structure("body main")).IsSelected());
}

TEST_P(GroupRowsTest, JointsListOnlyWhatCanBeSelectedAndBringNoColourBack) {
    // The two added rows name no structure, and Opening hangs below Movements, so neither a row
    // nor its child may lengthen the list of four. SQLite calls the columns of VALUES column1 and
    // column2.
    OpenWith(R"(INSERT INTO content_connective (name, joint, group_name, parent)
                SELECT column1, 'Joints of the skull', 'Temporomandibular joint', column2
                FROM (VALUES ('Movements', 'Articulatio temporomandibularis'), ('Opening', 'Movements')))");
    OpenPage("ligamentum sphenomandibulare", ConnectiveJoint);
    EXPECT_THAT(Rows(), testing::SizeIs(4));
    TapRow("Stylomandibular ligament", "Row/Colorize");
    ASSERT_TRUE(Structure("ligamentum stylomandibulare")->IsColorized());

    // Going home clears the colours. Opening the same page again must take the toggle from the
    // structure and not from what the list showed before.
    Menus::GoHome();
    Settle();
    OpenPage("ligamentum sphenomandibulare", ConnectiveJoint);
    EXPECT_FALSE(Structure("ligamentum stylomandibulare")->IsColorized());
    EXPECT_FALSE(Cell("Stylomandibular ligament").SelectionToggle->IsOn());
}

}  // namespace
