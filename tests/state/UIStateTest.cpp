/*
 * Commits changes to the UIStateManager and compares which panels are open afterwards. A test
 * calls Begin first, which chooses the layout and binds the services that the rules ask, and then
 * acts through the manager's clicks or through Select and Isolate. Open turns a state into a set
 * of names, and Walk checks such a set after each of several actions that build on one another.
 * The manager is a shared instance, so tests that begin more than once call ResetSingles before
 * the next Begin.
 */
#include "state/UIState.h"

#include <random>

#include "common/GlobalState.h"
#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "state/StateServices.h"
#include "state/UIStateManager.h"
#include "support/TestWorld.h"

using namespace atlas;
using enum UIFlag;

namespace {

// The rules only count and compare objects.
ModelObjectPtr AnObject() {
    // The result shares ownership of the int and borrows its address, so objects that are alive
    // together are unequal and the memory is freed as an int. It must not be dereferenced, because
    // no ModelObject lives there.
    auto place = std::make_shared<int>();
    return {place, reinterpret_cast<ModelObject*>(place.get())};
}

// The objects are new at each call, so selecting one object twice is a real change of selection. A
// count of 0 gives an empty list, which is how tests deselect and leave isolation.
SharedModelObjects Objects(int count) {
    ModelObjectList objects;
    for (int i = 0; i < count; ++i) objects.push_back(AnObject());
    return Share(std::move(objects));
}

// Answers the questions that the layout rules put to the rest of the program. A test changes the
// fields at any time after Bind, and the next question sees the new value.
struct Surroundings {
    bool isMulti = false;
    std::optional<InfoPanelContentType> page;
    void Bind() {
        // The functions keep a pointer to this object, so it must stay alive and in place as long
        // as the manager may call them.
        StateServices::Current() = {.isMultiSelectionAllowed = [this] { return isMulti; },
                                    .setMultiSelectionAllowed = [this](bool allowed) { isMulti = allowed; },
                                    .shownInfoPage = [this](const ModelObjectList&) { return page; },
                                    .numberOfLevels = [](BodySystemsType) { return 4; }};
    }
};

class StateTest : public TestWorld {
protected:
    // Must come before the first use of the manager in a test, because the layout decides which
    // state it begins with.
    void Begin(bool isPhone) {
        GlobalState::SetIsPhone(isPhone);
        around->Bind();
    }
    // Derives the new selection from the current one and commits it through the manager, so the
    // layout rules and the listeners run as they do for a click.
    static void Select(int count) {
        UIStateManager::Instance().ChangeBodySelectionState(
            UIStateManager::CurrentBodySelection().ChangeSelected(Objects(count)));
    }
    static void Isolate(int count) {
        UIStateManager::Instance().ChangeBodySelectionState(
            UIStateManager::CurrentBodySelection().ChangeIsolated(Objects(count)));
    }
    // The open flags of a state; "BodySystems" and "Learning" for the two panels with a state of their own.
    static std::set<std::string> Open(const UIState& state = UIStateManager::Instance().CurrentState()) {
        // A set makes comparisons independent of the order in which flags are declared.
        std::set<std::string> open;
// UI_STATE_FLAGS expands this once for each flag in its list, and #Name turns the getter's name
// into the string that tests compare. A flag added to that list appears here by itself, and tests
// in which it is open must then expect it.
#define FLAG(Name, Change, Habits) \
    if (state.Name()) open.insert(#Name);
        UI_STATE_FLAGS(FLAG)
#undef FLAG
        if (state.GetBodySystemPanelState().IsOpened()) open.insert("BodySystems");
        if (state.GetLearningPanelState().IsOpened) open.insert("Learning");
        return open;
    }

    // The set holds all that should be open after the action, so a panel left open by mistake
    // fails as surely as one that is missing.
    struct Step {
        std::string what;
        std::function<void()> action;
        std::set<std::string> open;
    };
    // The state is not reset between steps, and a failed step does not end the walk. The first
    // failure is therefore the one to look at, since later ones may follow from it.
    static void Walk(const std::vector<Step>& steps) {
        for (const Step& step : steps) {
            step.action();
            EXPECT_EQ(Open(), step.open) << "after " << step.what;
        }
    }

    // Made anew for each test, so answers changed by one test do not reach the next.
    std::shared_ptr<Surroundings> around = std::make_shared<Surroundings>();
};

using Strings = std::set<std::string>;

}  // namespace

TEST_F(StateTest, TabletLayoutFollowsSelectionAndTools) {
    Begin(false);
    UIStateManager& manager = UIStateManager::Instance();
    // Two states are already in the list before the test has done anything.
    EXPECT_EQ(manager.States().size(), 2u);
    const Strings idle{"IsMainMenuOpened", "IsSelectionMenuOpened", "BodySystems"};
    const Strings one{"IsMainMenuOpened", "IsSelectionMenuOpened", "IsSelectedPanelOpened", "IsControlsButtonsOpen",
                      "IsBreadcrumbPanelOpened"};
    // The same as for one selected structure but without the selected panel, which has no single
    // structure to describe.
    const Strings two{"IsMainMenuOpened", "IsSelectionMenuOpened", "IsControlsButtonsOpen", "IsBreadcrumbPanelOpened"};
    EXPECT_EQ(Open(), idle);
    // Labels and then paint take each other's place, yet closing paint leads back to the layout
    // for one selected structure and not to the labels. What comes back is the layout from before
    // the first panel.
    Walk({
        {"selecting one", [] { Select(1); }, one},
        {"opening labels",
         [&] { manager.ClickedOnLabelToolsPanelClicked(); },
         {"IsLabelsPanelOpened", "IsBreadcrumbPanelOpened"}},
        {"painting in place of labels",
         [&] { manager.ClickedOnPaintPanelClicked(); },
         {"IsPaintPanelOpened", "IsBreadcrumbPanelOpened"}},
        {"closing the paint panel", [&] { manager.ClickedOnPaintPanelClicked(); }, one},
        {"selecting two", [] { Select(2); }, two},
        {"selecting none", [] { Select(0); }, idle},
        {"isolating", [] { Isolate(1); }, {"IsSelectionMenuOpened", "IsBreadcrumbPanelOpened"}},
        {"leaving isolation", [] { Isolate(0); }, idle},
        {"the tools menu",
         [&] { manager.ClickedOnMenuSubtools(); },
         {"IsSubtoolsOpened", "IsSelectionMenuOpened", "BodySystems"}},
        {"the main menu", [&] { manager.ClickedOnMainMenu(); }, idle},
    });
}

TEST_F(StateTest, SeveralSelectedKeepPagesOfRelatedStructuresOpen) {
    Begin(false);
    around->page = InfoPanelContentType::Hierarchy;
    // The second selection below has the same count but new objects, so it is a change and the
    // rules ask for the page again. With Hierarchy the panel stays, with Brief it closes.
    Select(2);
    EXPECT_TRUE(Open().contains("IsSelectedPanelOpened"));
    around->page = InfoPanelContentType::Brief;
    Select(2);
    EXPECT_FALSE(Open().contains("IsSelectedPanelOpened"));
}

TEST_F(StateTest, AColorizePanelWithNothingSelectedOpensAndIsClosedByTheNextChange) {
    Begin(false);
    UIStateManager& manager = UIStateManager::Instance();
    manager.ClickedOnColorize();
    EXPECT_TRUE(manager.CurrentState().IsColorizePanelOpened());
    // The rate button has nothing to do with colours; it merely causes the next commit, in which
    // the colorize panel may no longer stay.
    manager.ClickedOnRateButton();
    EXPECT_FALSE(manager.CurrentState().IsColorizePanelOpened());
}

TEST_F(StateTest, AStateThatCannotBeMendedIsLoggedOnce) {
    Begin(false);
    UIStateManager& manager = UIStateManager::Instance();
    // Nothing is selected, so an open selected panel contradicts the rules. The state is committed
    // as asked for all the same, and one error tells of it.
    manager.ChangeState(
        manager.CurrentState().CloseAll().ChangeIsHelpPanelOpen(true).ChangeIsSelectedPanelOpened(true));
    EXPECT_TRUE(manager.CurrentState().IsSelectedPanelOpened());
    EXPECT_EQ(Logged(engine::LogLevel::Error).size(), 1u);
}

TEST_F(StateTest, TheHistoryOpensInPlaceOfAMultipleSelection) {
    for (const bool isPhone : {false, true}) {
        // Gives each layout a fresh manager. Begin must follow, so that the layout and the
        // services are in place when the manager is next asked for.
        engine::ResetSingles();
        Begin(isPhone);
        // Set by hand as if the user had allowed multiple selection. Opening the history must take
        // it back through setMultiSelectionAllowed, which the last check reads here.
        around->isMulti = true;
        UIStateManager::Instance().ChangeMultiSelectionPanelState(true);
        UIStateManager::Instance().ClickedOnHistoryButton();
        EXPECT_TRUE(Open().contains("IsHistoryOpened"));
        EXPECT_FALSE(Open().contains("IsMultiSelectPanelOpened"));
        EXPECT_FALSE(around->isMulti);
    }
}

TEST_F(StateTest, LearningCoversWhatIsSelected) {
    Begin(false);
    UIStateManager& manager = UIStateManager::Instance();
    Select(1);
    // No list is passed with the request; the state fills in the objects that are selected, which
    // the comparison below shows.
    manager.ChangeLearningPanelState({true, nullptr});
    const SharedModelObjects selected = UIStateManager::CurrentBodySelection().SelectedList();
    EXPECT_EQ(manager.CurrentState().GetLearningPanelState(), (LearningPanelState{true, selected}));
    // The structure is still selected, so its panel returns once learning no longer covers it.
    manager.ChangeLearningPanelState({false, nullptr});
    EXPECT_TRUE(Open().contains("IsSelectedPanelOpened"));
}

TEST_F(StateTest, PhonePanelsAreStacked) {
    Begin(true);
    UIStateManager& manager = UIStateManager::Instance();
    const Strings bars{"IsPhoneTopNavigationOpened", "IsBottomNavigationOpened"};
    // Takes the set by value, so the bars are added to a copy and the caller's list stays short.
    const auto with = [&](Strings open) {
        open.insert(bars.begin(), bars.end());
        return open;
    };
    const Strings one = with({"IsPhoneTopButtonsOpen", "IsControlsButtonsOpen", "IsSelectedPanelOpened"});
    const Strings idle = with({"IsPhoneTopButtonsOpen", "BodySystems"});
    // Expectations written without the helper are those in which a page covers the navigation
    // bars. Labels opened over the bookmarks close to the idle layout and not to the bookmarks, so
    // one page replaces another instead of lying on top of it.
    Walk({
        {"the bookmarks",
         [&] { manager.ClickedOnBookmarksButton(); },
         {"IsBookmarksPanelOpened", "IsPhoneTopButtonsOpen", "BodySystems"}},
        {"labels in their place", [&] { manager.ClickedOnLabelToolsPanelClicked(); }, {"IsLabelsPanelOpened"}},
        {"closing labels", [&] { manager.ClickedOnLabelToolsPanelClicked(); }, idle},
        {"selecting one", [] { Select(1); }, one},
        {"its information",
         [&] { manager.ClickedOnPhoneInfoContent(); },
         {"IsPhoneInfoContentOpen", "IsSelectedPanelOpened"}},
        {"closing it", [&] { manager.ClickedOnPhoneInfoContent(); }, one},
        {"the more panel", [&] { manager.ClickedOnPhoneMorePanelButton(); },
         with({"IsPhoneMorePanelOpen", "IsControlsButtonsOpen", "IsSelectedPanelOpened"})},
        {"the strip of the selected", [&] { manager.ClickedOnPhoneSelectInfoButton(); },
         with({"IsPhoneSelectInfoOpen", "IsSelectedPanelOpened"})},
        {"closing the strip", [&] { manager.ClickedOnPhoneSelectInfoButton(); }, one},
        {"choosing a page in the strip, and closing it",
         [&] {
             // Choosing a page leaves the strip for good: closing the page shows the layout for
             // one selected structure, not the strip again.
             manager.ClickedOnPhoneSelectInfoButton();
             manager.ClickedOnPhoneInfoContent();
             manager.ClickedOnPhoneInfoContent();
         },
         one},
        {"isolating", [] { Isolate(1); },
         with({"IsPhoneTopButtonsOpen", "IsSelectedPanelOpened", "IsPhoneIsolationOpen"})},
        {"leaving and deselecting",
         [] {
             Isolate(0);
             Select(0);
         },
         idle},
    });
}

// The bars come back with the layout from before, so a page that goes without being closed must not take them along.
TEST_F(StateTest, APhoneKeepsItsNavigationWhenThereIsNothingLeftToTellAbout) {
    Begin(true);
    UIStateManager& manager = UIStateManager::Instance();
    const Strings idle{"IsPhoneTopNavigationOpened", "IsBottomNavigationOpened", "IsPhoneTopButtonsOpen",
                       "BodySystems"};
    // The comma operator runs its sides from left to right, so the structure is selected before
    // its information is opened.
    const auto inform = [&] { Select(1), manager.ClickedOnPhoneInfoContent(); };
    // Each step begins and must end in the idle layout. The first has nothing to tell about, and
    // the others lose their subject while the page is open, or while a search covers it.
    Walk({
        {"information about nothing", [&] { manager.ClickedOnPhoneInfoContent(); }, idle},
        {"deselecting below the information", [&] { inform(), Select(0); }, idle},
        {"deselecting below a page that was chosen in the strip",
         [&] { Select(1), manager.ClickedOnPhoneSelectInfoButton(), manager.ClickedOnPhoneInfoContent(), Select(0); },
         idle},
        {"deselecting in a search over it",
         [&] { inform(), manager.ChangeGlobalSearchOpened(true), Select(0), manager.ChangeGlobalSearchOpened(false); },
         idle},
    });
}

TEST_F(StateTest, APhonesPagesGiveBackOnlyTheLayout) {
    using Manager = UIStateManager;
    using enum BodySystemsType;
    // Pages that cover the layout on a phone. Each function both opens and closes its page, as the
    // loop below calls it twice.
    const std::function<void(Manager&)> pages[]{[](Manager& manager) { manager.ClickedOnPhoneInfoContent(); },
                                                &Manager::ClickedOnBookmarksButton, &Manager::ClickedOnAboutButton,
                                                &Manager::ClickedOnShareButton};
    for (const auto& toggle : pages)
        for (const auto& [chosen, after] : {std::pair{Muscular, Muscular}, {Unknown, Skeletal}}) {
            engine::ResetSingles();
            Begin(true);
            Manager& manager = Manager::Instance();
            Select(1);
            Strings expected = Open();
            // The layout is noted before the page opens, and the rate panel is opened while it is
            // there. Closing the page must bring back the first without undoing the second.
            expected.insert("IsRatePanelOpened");
            toggle(manager);
            manager.ClickedOnRateButton();
            manager.ChangeBodySystemPanelState(
                manager.CurrentState().GetBodySystemPanelState().ChangeCurrentBodySystem(chosen));
            toggle(manager);
            // The distance from the start of the array is the index of the page, since the
            // functions themselves have no name to print.
            EXPECT_EQ(Open(), expected) << "page " << &toggle - pages;
            EXPECT_EQ(manager.CurrentState().GetBodySystemPanelState().CurrentBodySystemsType, after);
        }
}

// Chance walks through the panels, the same at every run.
TEST_F(StateTest, TheLayoutFollowsTheSelectionAndComesBackWhateverWasOpened) {
    using Manager = UIStateManager;
    // Pairs each flag with the action that toggles it, so the end of a walk can close whatever is
    // still open. The order matters twice: the colorize panel must be first, and the panels of the
    // phone must be last.
    const std::vector<std::pair<UIFlag, std::function<void(Manager&)>>> panels{
        {IsColorizePanelOpened, &Manager::ClickedOnColorize},
        {IsLabelsPanelOpened, &Manager::ClickedOnLabelToolsPanelClicked},
        {IsPaintPanelOpened, &Manager::ClickedOnPaintPanelClicked},
        {IsBookmarksPanelOpened, &Manager::ClickedOnBookmarksButton},
        {IsStylesPanelOpened, &Manager::ClickedOnStylesPanelButton},
        {IsGlobalSearchOpened,
         [](Manager& manager) { manager.ChangeGlobalSearchOpened(!manager.CurrentState().IsGlobalSearchOpened()); }},
        {IsHistoryOpened, &Manager::ClickedOnHistoryButton},
        {IsMainMenuOpened, &Manager::ClickedOnMainMenu},
        {IsPhoneMorePanelOpen, &Manager::ClickedOnPhoneMorePanelButton},
        {IsPhoneSelectInfoOpen, &Manager::ClickedOnPhoneSelectInfoButton},
        {IsPhoneInfoContentOpen, [](Manager& manager) { manager.ClickedOnPhoneInfoContent(); }},
    };
    // The number of entries at the end of the list that a tablet leaves out. It must grow with
    // each phone panel added there.
    constexpr std::size_t phonePanels = 3;
    // Keeps 400 walks from filling the log. The failed expectations below do not leave the test,
    // so the log is switched on again at the end.
    engine::Log::SetEnabled(false);
    for (unsigned seed = 0; seed < 400; ++seed) {
        engine::ResetSingles();
        // Even seeds walk on a phone and odd ones on a tablet, 200 of each.
        const bool isPhone = seed % 2 == 0;
        Begin(isPhone);
        Manager& manager = Manager::Instance();
        // Commits once before the idle layout is noted, because the walk will also end with a
        // commit of an empty selection.
        Select(0);
        const Strings idle = Open();
        // The numbers of this generator are fixed by the standard, and the remainder is used in
        // place of a library distribution, whose results may differ. A seed in a failure message
        // thus repeats the same walk elsewhere.
        std::mt19937 chance(seed);
        const std::size_t panelCount = panels.size() - (isPhone ? 0 : phonePanels);
        for (int step = 0; step < 6; ++step) {
            // On a phone there are 11 panels, so the choice is from 0 to 14: up to 10 toggles a
            // panel, 11 isolates or leaves isolation, and 12 to 14 select up to two objects.
            // Selecting is so three times as likely as any one panel.
            const std::size_t choice = chance() % (panelCount + 4);
            if (choice < panelCount)
                panels[choice].second(manager);
            else if (choice == panelCount)
                Isolate(static_cast<int>(chance() % 2));
            else
                Select(static_cast<int>(chance() % 3));
            // A committed state must already satisfy the rules, so processing it again may change
            // no panel. Choice 0 is the colorize panel, which may be open with nothing selected
            // until the next change and would be closed here.
            if (choice > 0) EXPECT_EQ(Open(manager.Process(manager.CurrentState())), Open()) << "walk " << seed;
        }
        Isolate(0);
        Select(0);
        // Closing one panel can bring back another that was checked earlier in the list, hence
        // three passes. The flag is tested first, because toggling a closed panel would open it.
        for (std::size_t i = 0; i < 3 * panelCount; ++i)
            if (const auto& [flag, toggle] = panels[i % panelCount]; manager.CurrentState().Has(flag)) toggle(manager);
        EXPECT_EQ(Open(), idle) << "walk " << seed;
    }
    engine::Log::SetEnabled(true);
}

TEST_F(StateTest, ListenersMayCommitAndHearTheOlderChangeLater) {
    Begin(false);
    UIStateManager& manager = UIStateManager::Instance();
    std::vector<std::size_t> heard;
    engine::Object listener;
    // Commits a second change while the first is still being told. AddOnce matters, since this
    // commit calls the listeners again and would otherwise never come to an end.
    manager.OnSelectionChangedHandler.AddOnce(&listener, [&](const DeltaState&) { Select(0); });
    manager.OnSelectionChangedHandler.Add(&listener, [&](const DeltaState& change) {
        // Reads the size from the change and not from the manager, whose current state is already
        // the newer, empty one when the older change arrives.
        heard.push_back(change.NewState.BodySelectionState()->Selected().size());
    });
    Select(3);
    // The inner change, to 0 objects, is told completely before the outer one, to 3, reaches this
    // listener. The last change heard is therefore not the current state.
    EXPECT_EQ(heard, (std::vector<std::size_t>{0, 3}));
    EXPECT_TRUE(UIStateManager::CurrentBodySelection().Selected().empty());
}

TEST_F(StateTest, AllStatesNameTheObjectsOfAReplacedBody) {
    Begin(false);
    UIStateManager& manager = UIStateManager::Instance();
    Select(2);
    const ModelObjectPtr kept = UIStateManager::CurrentBodySelection().Selected()[0];
    const ModelObjectPtr now = AnObject();
    // One selected object is exchanged for another and the second is mapped to null, which removes
    // it from the selection.
    manager.MapModelObjects([&](const ModelObjectPtr& object) { return object == kept ? now : nullptr; });
    EXPECT_EQ(UIStateManager::CurrentBodySelection().Selected(), ModelObjectList{now});
    // Earlier states must follow too, or going back to one would select objects of the body that
    // is gone. States with an empty selection pass with nothing to compare.
    for (const UIState& state : manager.States())
        for (const ModelObjectPtr& object : state.BodySelectionState()->Selected()) EXPECT_EQ(object, now);
}

TEST_F(StateTest, VisibleLevelsAndTheSharedRefreshFlag) {
    Begin(false);
    const auto state = BodySystemVisibilityState::GetDefault();
    EXPECT_EQ(state->GetVisibleLevels(BodySystemsType::Skeletal), (std::vector<int>{1, 2, 3, 4}));
    EXPECT_TRUE(state->Get(BodySystemsType::Sensory)->VisibleLevels.empty());

    const auto muscles = state->ChangeLevels(BodySystemsType::Muscular, {2, 1});
    // The order of levels counts: {2, 1} and {1, 2} are one difference.
    EXPECT_EQ(muscles->Difference(*muscles->ChangeLevels(BodySystemsType::Muscular, {1, 2})).size(), 1u);
    // ChangeLevels returns a new state, so the one it was called on still has no visible muscles.
    EXPECT_TRUE(state->Get(BodySystemsType::Muscular)->VisibleLevels.empty());

    // Builds the state anew at each call, because the refresh flag raised below changes the
    // outcome although the levels are the same.
    const auto same = [&] { return state->ChangeLevels(BodySystemsType::Skeletal, {1, 2, 3, 4}); };
    EXPECT_TRUE(state->Difference(*same()).empty());
    // The flag is shared, so the state returned does not differ from the one it came from.
    // Afterwards, however, setting the same levels again counts as one difference, which is how a
    // refresh is brought about.
    EXPECT_TRUE(state->Difference(*state->SetForRefresh(BodySystemsType::Skeletal, true)).empty());
    EXPECT_EQ(state->Difference(*same()).size(), 1u);
    // Lymphatic is answered with an exception here and not passed over in silence.
    EXPECT_THROW(state->SetForRefresh(BodySystemsType::Lymphatic, true), std::out_of_range);
}
