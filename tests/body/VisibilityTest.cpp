// What is seen of the body: display type, layers, region lock and sex together.
#include "BodyWorld.h"
#include "body/filters/BodySystemLayersHelper.h"
#include "body/filters/BodySystemLayersManager.h"
#include "body/looks/Sight.h"
#include "common/saved/Bookmark.h"

using namespace atlas;
using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::IsSupersetOf;
using testing::Not;
using enum BodySystemsType;

namespace {

// Checks what decides whether a structure is seen: its display type, the visible levels of its
// systems, locked regions, the sex, and what is selected, isolated or read about. The tests change
// these through the shared managers and read the outcome from the scene, mostly as the list of
// shown ids. Locking a region does not by itself stand for a changed scene, so tests that look at
// nodes after LockRegion call RefreshRegionVisibility in between. Several tests go through a chain
// of steps in which each one starts from the state left by the last.
class VisibilityTest : public BodyWorld {
protected:
    static RegionObjectDataManager& Regions() { return RegionObjectDataManager::Instance(); }
    static SexObjectDataManager& Sexes() { return SexObjectDataManager::Instance(); }
    static std::vector<int> Levels(BodySystemsType system) {
        return Manager().GetBodySystemVisibilityState()->Get(system)->VisibleLevels;
    }
    // A selection lives in two places: the type on each object and the list in the selection
    // state. Both are set, so that objects and manager agree. ChangeSelected returns a changed
    // state, which counts only once it is handed back to the manager.
    static void Select(const ModelObjectList& objects) {
        for (const ModelObjectPtr& object : objects) object->SetSelectionType(Setter(), SelectionType::Selected);
        Manager().SetSelectionState(Manager().GetSelectionState().ChangeSelected(Share(objects)));
    }
    static void ShowAll() {
        for (const BodySystemsType system : {Skeletal, Muscular, Connective, Urogenital})
            BodySystemLayersHelper::ShowLayers(system, {1, 2});
    }
};

}  // namespace

// Hide, HideOthers and the wrong sex hide a structure, while a locked region hides only what lies
// in another one and is not selected. The femur is in region 1 and its copy in region 2: with
// region 2 locked, the femur vanishes as Default and stays as Selected. A structure in no region
// is not touched by a lock.
TEST_F(VisibilityTest, TypeRegionAndSexDecideTogether) {
    const std::vector<RegionPtr>& regions = Regions().GetAllRegions();  // thorax, left thigh, right thigh
    // The region is an index into the list above, and -1 means that none is locked.
    const struct {
        const char* structure;
        SelectionType type;
        int lockedRegion;
        Sex sex;
        bool isShown;
    } cases[] = {
        {"femur", SelectionType::Default, -1, Sex::Male, true},
        {"femur", SelectionType::Fade, 1, Sex::Male, true},
        {"femur", SelectionType::Selected, 2, Sex::Male, true},  // chosen from a list
        {"femur", SelectionType::Default, 2, Sex::Male, false},
        {"femur_CLONED", SelectionType::Default, 2, Sex::Male, true},
        {"femur_CLONED", SelectionType::HideOthers, 2, Sex::Male, false},
        {"femur", SelectionType::Hide, -1, Sex::Male, false},
        {"prostata", SelectionType::Default, 0, Sex::Male, true},  // in no region
        {"prostata", SelectionType::Default, -1, Sex::Female, false},
        {"uterus", SelectionType::Selected, -1, Sex::Female, true},
    };
    // Locks would add up from case to case, so they are cleared first. Region and sex are set
    // before the type, so the type is applied under the conditions of its own case.
    for (const auto& each : cases) {
        Regions().ClearLockedRegions();
        if (each.lockedRegion >= 0) Regions().LockRegion(*regions[static_cast<std::size_t>(each.lockedRegion)]);
        BodySystemLayersHelper::RefreshRegionVisibility();
        Sexes().ChangeCurrentSex(each.sex);
        Set(each.structure, each.type);
        const ModelObjectPtr object = Find(each.structure);
        EXPECT_EQ(object->SceneNode()->ActiveSelf(), each.isShown) << each.structure;
        // The rule is asked directly as well, since the node's flag and the answer of Sight must
        // not drift apart.
        EXPECT_EQ(Sight::Shows(*object), each.isShown) << each.structure;
        // A colour is no reason to appear.
        object->SetColorizedColor(Setter(), {1, 0, 0});
        EXPECT_EQ(object->SceneNode()->ActiveSelf(), each.isShown) << each.structure;
    }
}

TEST_F(VisibilityTest, OnlyWhatAPanelSpeaksOfIsShownOutsideLockedRegions) {
    const ModelObjectPtr femur = Find("femur");
    Select({femur});
    // The selection has opened its panel, and that is what keeps the femur in sight once another
    // region is locked.
    EXPECT_TRUE(UIStateManager::Instance().CurrentState().IsSelectedPanelOpened());
    // The first region is the thorax, in which the femur does not lie.
    Regions().LockRegion(*Regions().GetAllRegions()[0]);
    BodySystemLayersHelper::RefreshRegionVisibility();
    femur->SetColorizedColor(Setter(), {1, 0, 0});
    EXPECT_THAT(Shown(), Contains("femur"));
    // The femur is still coloured at this point, so its vanishing shows that a colour alone does
    // not hold it in sight.
    femur->Deselect(Setter(), Body());
    EXPECT_THAT(Shown(), Not(Contains("femur")));
    // Clearing the colours sets looks anew, which must not bring the femur back.
    Manager().DoClearColorized();
    EXPECT_THAT(Shown(), Not(Contains("femur")));

    // The isolated set is only recorded in the state; the refresh afterwards applies it to the
    // nodes.
    const auto isolate = [](SharedModelObjects isolated) {
        Manager().SetSelectionState(Manager().GetSelectionState().ChangeIsolated(std::move(isolated)));
        BodySystemLayersHelper::RefreshRegionVisibility();
    };
    isolate(Share({femur}));
    EXPECT_THAT(Shown(), Contains("femur")) << "isolated with a muscle that it holds";
    isolate(nullptr);

    // Ends the selection, so that from here on only the learning panel can be the reason to show
    // the femur.
    Manager().SetSelectionState(Manager().GetSelectionState().ChangeSelected(nullptr));
    const UIState reading = UIStateManager::Instance().CurrentState().ChangeLearningPanelState({true, nullptr});
    // The panel is not open in the current state yet. The state passed in is the one to come, and
    // the femur has to be judged by that.
    femur->SetSelectionType(Setter(), SelectionType::Default, &reading);
    EXPECT_THAT(Shown(), Contains("femur"));
    UIStateManager::Instance().ChangeState(reading);
    femur->SetColorizedColor(Setter(), {1, 0, 0});
    EXPECT_THAT(Shown(), Contains("femur")) << "coloured";
    // Default is the type that it already has; setting it again must not lose what the panel
    // grants.
    femur->SetSelectionType(Setter(), SelectionType::Default);
    EXPECT_THAT(Shown(), Contains("femur")) << "set to what it is";
    // Closing the panel has to hide the femur on its own, as no refresh follows here.
    UIStateManager::Instance().ChangeLearningPanelState({false, nullptr});
    EXPECT_THAT(Shown(), Not(Contains("femur")));
}

// Else it would be hidden but selected, and come back when it is deselected.
TEST_F(VisibilityTest, ALevelThatComesOrGoesTakesItsObjectsOutOfTheSelection) {
    ShowAll();
    const ModelObjectPtr femur = Find("femur"), rectus = Find("m. rectus"), sartorius = Find("m. sartorius");
    Select({femur, rectus, sartorius});
    rectus->SetSpecialType(Setter(), Body(), SpecialSelection::InsertionOrigin);
    // Level 1 goes and with it the rectus, which loses its selection and its special display. The
    // sartorius is on level 2 and the femur in another system, so both stay selected.
    BodySystemLayersHelper::ShowLayers(Muscular, {2});
    EXPECT_THAT(Manager().SelectedObjects(), ElementsAre(femur, sartorius));
    EXPECT_EQ(rectus->SpecialType(), SpecialSelection::Default);
    // Level 1 comes back, but the rectus is not selected again. Level 2 was visible before and
    // after, so the sartorius keeps its selection.
    BodySystemLayersHelper::ShowLayers(Muscular, {1, 2});
    EXPECT_THAT(Manager().SelectedObjects(), ElementsAre(femur, sartorius)) << "its level was there";
}

TEST_F(VisibilityTest, HiddenStateChangesAreTold) {
    const ModelObjectPtr femur = Find("femur");
    int changes = 0;
    // The handler counts changes between hidden and not hidden, not changes of type.
    femur->HiddenStateChanged.Add(femur.get(), [&](ModelObject&) { ++changes; });
    Set("femur", SelectionType::Fade);
    EXPECT_EQ(changes, 0);
    Set("femur", SelectionType::Hide);
    // Hiding what is hidden changes nothing, so it must not be told a second time.
    Set("femur", SelectionType::Hide);
    EXPECT_EQ(changes, 1);
    // Previous ends the hiding, which is the second change. It leads to Default here, not to the
    // Fade set before.
    Set("femur", SelectionType::Previous);
    EXPECT_EQ(changes, 2);
    EXPECT_EQ(femur->GetSelectionType(), SelectionType::Default);
}

TEST_F(VisibilityTest, LayersShowAndHideWithWhatIsLent) {
    Manager().Reset({});
    EXPECT_THAT(Shown(), ElementsAre("sternum", "femur", "dens", "femur_CLONED"));
    // This level holds the capsule and also borrows the sartorius and its copy from the muscular
    // system, whose own levels are still off.
    BodySystemLayersHelper::ShowLayers(Connective, {2});
    EXPECT_THAT(Shown(), ElementsAre("sternum", "femur", "dens", "femur_CLONED", "m. sartorius", "m. sartorius_CLONED",
                                     "capsula"));
    // The muscle stays as long as one of its two systems shows it.
    BodySystemLayersHelper::Select(Muscular, 1);
    // Each call adds one level, so it takes two to have levels 1 and 2 before both are cleared.
    BodySystemLayersHelper::Select(Muscular, 1);
    BodySystemLayersHelper::ClearLayers(Muscular, false);
    EXPECT_THAT(Shown(), IsSupersetOf({"m. sartorius", "m. sartorius_CLONED"}));
    EXPECT_THAT(Shown(), Not(Contains("m. rectus")));
    // The return value is the new state of the level: false, as it is now off. With it goes the
    // last system that showed the sartorius.
    EXPECT_FALSE(BodySystemLayersHelper::ToggleLayer(Connective, 2));
    EXPECT_THAT(Shown(), Not(Contains("m. sartorius")));

    // Only what has changed is touched, unless single structures were hidden before.
    Set("sternum", SelectionType::Hide);
    // The first call takes away the other bones but leaves level 1 as it was, so the sternum stays
    // hidden and nothing is seen. The second finds no level to change and brings back the bone
    // that was hidden singly.
    BodySystemLayersHelper::ShowLayers(Skeletal, {1});
    EXPECT_THAT(Shown(), IsEmpty());
    BodySystemLayersHelper::ShowLayers(Skeletal, {1});
    EXPECT_THAT(Shown(), ElementsAre("sternum"));
}

TEST_F(VisibilityTest, ALevelTakesNoGroupAlongThatHoldsOtherLevels) {
    engine::Node* group = engine::Node::Create("muscles of the thigh", root->Find("muscular"));
    root->Find("muscular/m. sartorius")->SetParent(group);
    ShowAll();
    BodySystemLayersHelper::ShowLayers(Muscular, {2});
    // Asks for the whole hierarchy, as a group switched off would hide the muscle while the
    // muscle's own flag still said active.
    EXPECT_TRUE(Find("m. sartorius")->SceneNode()->ActiveInHierarchy());
}

TEST_F(VisibilityTest, LevelsGoUpAndDownOneByOne) {
    Manager().Reset({});
    // A step beyond the last level is refused as a whole, not cut down to the highest level.
    BodySystemLayersHelper::Select(Muscular, 5);  // more than there are
    EXPECT_THAT(Levels(Muscular), IsEmpty());
    BodySystemLayersHelper::Select(Muscular, 2);  // one level at a time
    EXPECT_THAT(Levels(Muscular), ElementsAre(1));
    BodySystemLayersHelper::Select(Muscular, -1);
    // The list is empty by now, and one step further down leaves it so.
    BodySystemLayersHelper::Select(Muscular, -1);
    EXPECT_THAT(Levels(Muscular), IsEmpty());
    EXPECT_TRUE(BodySystemLayersHelper::ToggleLayer(Muscular, 2));
    // The highest visible level is 2 and there is no 3, so the missing level 1 is filled in. It
    // goes behind the 2, which gives 2, 1.
    BodySystemLayersHelper::Select(Muscular, 1);  // there is no third
    EXPECT_THAT(Levels(Muscular), ElementsAre(2, 1));
    EXPECT_FALSE(BodySystemLayersHelper::ToggleLayer(Muscular, 1));
    // Switched on again by ToggleLayer, level 1 stands before the 2, unlike above.
    EXPECT_TRUE(BodySystemLayersHelper::ToggleLayer(Muscular, 1));
    EXPECT_THAT(Levels(Muscular), ElementsAre(1, 2));
}

// A step here is a set of levels, not one more level: {1}, {1, 2}, {1, 3, 4}, {1, 5}. GetMaxLevel
// tells the number of the step, so {1, 5} gives 4 and not 5. Going past either end stays at that
// end.
TEST_F(VisibilityTest, GeneralAnatomyHasStepsOfItsOwn) {
    BodySystemLayersManager& layers = BodySystemLayersManager::Instance();
    const struct {
        int delta;
        std::vector<int> levels;
        int number;
    } steps[] = {{1, {1}, 1},    {1, {1, 2}, 2}, {1, {1, 3, 4}, 3}, {1, {1, 5}, 4},
                 {1, {1, 5}, 4}, {-4, {}, 0},    {-1, {}, 0}};
    // The deltas build on each other: four steps up, one that finds the end, four back to nothing,
    // and one below that.
    for (const auto& step : steps) {
        layers.SelectLayer(GeneralAnatomy, step.delta);
        EXPECT_EQ(Levels(GeneralAnatomy), step.levels);
        EXPECT_EQ(layers.GetMaxLevel(GeneralAnatomy), step.number);
    }
    // The set counts, not its order: 4, 3, 1 is known as step 3, and so one step up leads to {1,
    // 5}.
    BodySystemLayersHelper::ShowLayers(GeneralAnatomy, {4, 3, 1});  // as a saved scene may have them
    EXPECT_EQ(layers.GetMaxLevel(GeneralAnatomy), 3);
    layers.SelectLayer(GeneralAnatomy, 1);
    EXPECT_THAT(Levels(GeneralAnatomy), ElementsAre(1, 5));
    EXPECT_EQ(layers.GetNumberOfLevels(GeneralAnatomy), 4);
    EXPECT_EQ(layers.GetLevelName(GeneralAnatomy, 0), "Layers");
    EXPECT_EQ(layers.GetLevelName(GeneralAnatomy, 3), "Directions");
    EXPECT_EQ(layers.GetLevelName(Skeletal, 2), "Layers");
}

TEST_F(VisibilityTest, AHandlerDressesTheShellForTheStepsOfGeneralAnatomy) {
    using enum SpecialSelection;
    AddSystem("general", {"body main"});
    GeneralAnatomyBodyLayerEventHandler handler;
    BodySystemLayersManager& layers = BodySystemLayersManager::Instance();
    layers.SetChangeHandler(GeneralAnatomy, &handler);
    // The deltas lead to steps 3, 4 and 2 in turn. Step 2 shows that the handler also takes the
    // special display off again.
    for (const auto& [delta, display] : {std::pair{3, Parts}, {1, Surfaces}, {-2, Default}}) {
        layers.SelectLayer(GeneralAnatomy, delta);
        EXPECT_EQ(Find("body main")->SpecialType(), display);
    }
}

TEST_F(VisibilityTest, ABookmarkBringsBackDisplayLayersAndFilters) {
    engine::Node::Create("State")->Add<GlobalState>();
    ShowAll();
    Bookmark bookmark;
    bookmark.sex = Sex::Male;
    // An id that belongs to no region has to be passed over, so that the rest of the bookmark
    // still takes hold.
    bookmark.lockedRegionIDs = {983332639, 7};  // the right thigh, and none
    bookmark.bodyPosition = engine::Vector3(1, 2, 3);
    bookmark.bodySystemLayerStates = {{Muscular, {1}, true}, {Unknown, {1}, false}};
    // The sternum is named but lies outside the locked thigh, so it stays hidden; the last id
    // matches no structure and must do no harm.
    bookmark.objectStates = {{"femur_CLONED", SelectionType::Fade, SomaColor({1, 0, 0, 1}), 0.5f},
                             {"prostata", SelectionType::Default, {}, 0},
                             {"sternum", SelectionType::Default, {}, 0},
                             {"dens", SelectionType::Selected, {}, 0},
                             {"nobody", SelectionType::Default, {}, 0}};
    std::vector<std::string> told;
    // Notes what is in sight at the moment of the message. If listeners were told before all was
    // in place, this list would differ from the final one.
    UIStateManager::Instance().OnSelectionChangedHandler.Add(root, [&](const DeltaState&) { told = Shown(); });
    // Sex and regions come before the body, so that its structures are judged by the bookmark's
    // filters.
    Sexes().SetupFromBookmark(bookmark);
    Regions().SetupFromBookmark(&bookmark);
    Manager().SetupFromBookmark(bookmark);

    // The tooth lies in no region; what the bookmark does not name follows the layers.
    EXPECT_THAT(Shown(), ElementsAre("dens", "femur_CLONED", "m. rectus", "prostata"));
    EXPECT_EQ(told, Shown());
    EXPECT_TRUE(Find("dens")->IsSelected());
    EXPECT_THAT(Manager().SelectedObjects(), ElementsAre(Find("dens")));
    EXPECT_TRUE(Find("femur_CLONED")->IsColorized());
    EXPECT_THAT(Levels(Muscular), ElementsAre(1));
    EXPECT_EQ(root->Position(), engine::Vector3(1, 2, 3));
    // No such sex exists, so the setting has to stay as it was.
    bookmark.sex = static_cast<Sex>(9);
    Sexes().SetupFromBookmark(bookmark);
    EXPECT_EQ(Sexes().CurrentSex(), Sex::Male);
}

TEST_F(VisibilityTest, RegionsKeepTheirNumbers) {
    const std::vector<RegionPtr>& regions = Regions().GetAllRegions();
    ASSERT_EQ(regions.size(), 3u);
    // Bookmarks store locked regions by these numbers, so a change in how they are computed would
    // lose the regions of saved ones. The id needs no name, and the two thighs differ by their
    // side.
    EXPECT_EQ(Region({.DBId = 1}, BodyObjectPosition::Center).ID, -634785336);
    EXPECT_EQ(regions[1]->ID, -179466775);
    EXPECT_EQ(regions[2]->ID, 983332639);
    EXPECT_EQ(regions[2]->NameLocationKey(), "thigh_right");
    EXPECT_EQ(regions[2]->Name(), "thigh (Right)");  // without a text of its own
    // Null means no region: it counts as visible and is not locked.
    EXPECT_TRUE(Regions().IsRegionVisible(nullptr));
    EXPECT_FALSE(Regions().IsRegionLocked(nullptr));
    // An unknown region is logged as an error and must not enter the list, where it would act as a
    // lock.
    Regions().LockRegion(Region({.DBId = 3, .Name = "tail"}, BodyObjectPosition::Center));
    EXPECT_THAT(Logged(engine::LogLevel::Error), Contains("Region tail Center does not exist."));
    EXPECT_THAT(Regions().GetLockedRegions(), IsEmpty());
    Regions().LockRegion(*regions[1]);
    // With the left thigh locked, the tooth stays because it lies in no region, while the sternum
    // and the right femur drop out.
    EXPECT_THAT(Manager().GetVisibleModelsInSystemInRegion(Skeletal), ElementsAre("dens", "femur"));
}

TEST_F(VisibilityTest, RowsFollowTheSex) {
    // A row names its ids with commas between them, and one that suits the sex is enough. An id
    // after "!" does not count in the row's favour, so "!femur" alone hides the row, while a row
    // without ids is shown.
    const struct {
        const char* ids;
        bool isVisible;
    } cases[] = {
        {"", true},       {"uterus", true}, {"prostata", false}, {"!uterus,prostata", false}, {"prostata,femur", true},
        {"!femur", false}};
    Sexes();
    for (const auto& each : cases) {
        SystemsObjectContent row;
        row.SetModelObjectId(each.ids);
        EXPECT_EQ(SexVisibility::IsVisible(row), each.isVisible) << each.ids;
    }
}
