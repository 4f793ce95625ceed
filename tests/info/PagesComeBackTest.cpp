// Whatever takes the place of a page for a while, the user finds it as he left it.
#include "browsing/hierarchy/HierarchyController.h"
#include "engine/ui/ScrollView.h"
#include "learning/hosts/LearningCore.h"
#include "menus/MenuEntries.h"
#include "selection/SelectPanelController.h"
#include "state/UIStateManager.h"
#include "support/AreaPages.h"

using namespace atlas;
using enum InfoPanelContentType;

namespace {

UIStateManager& States() { return UIStateManager::Instance(); }
SelectPanelController& Commands() { return *SelectPanelController::Instance(); }

struct Way {
    const char* name;
    void (*out)();
    void (*back)();
    // GoAndReturn expects Brief after such a way if the page was one that NeedsIsolation, and the
    // unchanged page otherwise.
    bool endsIsolation = false;
    // Such a way is tried with a chosen row but not with a scrolled list, as the test skips that
    // pair.
    bool deselects = false;
};

// The gallery goes in and out by the same call, and so do the colours and the isolation, so out
// and back must run exactly once each and in that order.
constexpr Way Ways[] = {
    {"a chapter", &MenuEntries::Learning, [] { LearningCore::Instance()->Exit(); }, true},
    {"the search", [] { States().ChangeGlobalSearchOpened(true); }, [] { States().ChangeGlobalSearchOpened(false); }},
    {"the gallery", &MenuEntries::EPosters, &MenuEntries::EPosters},
    {"the colours", [] { States().ClickedOnColorize(); }, [] { States().ClickedOnColorize(); }},
    {"an isolation", [] { Commands().OnIsolateClick(); }, [] { Commands().OnIsolateClick(); }, true},
    {"a fade", [] { Commands().OnFadeClick(); }, &SceneCommands::DoUndo},
    {"an undone hiding", [] { Commands().OnHideClick(); }, &SceneCommands::DoUndo, false, true},
};

struct PagesComeBackTest : WithAreaPages {
    static void OpenPageOf(const std::string& id, InfoPanelContentType page) {
        if (page == IO) return OpenAttachments(id);
        if (page == Landmarks) return OpenParts(id);
        Choose(id);
        OpenPage(page);
    }
    // A page that holds neither of the two tables is left as it is, and the round trip is then
    // tried on it without a chosen row.
    static void ChooseLastRow() {
        if (auto* areas = Page().Get<AreaTable>()) return PressRow(areas->Parts().back());
        if (auto* hierarchy = Page().Get<HierarchyController>())
            hierarchy->DidSelectRow(static_cast<int>(hierarchy->CellModels().size()) - 1);
    }
    static void ScrollOn() {
        if (auto* list = Page().GetBelow<engine::ScrollView>()) list->SetVerticalPosition(0.5f);
    }
    // The page's name, and what can be read of it.
    static std::multiset<std::string> Seen() {
        if (Panel().CurrentInfoType() == Unknown || !Page().ActiveInHierarchy()) return {};
        // A multiset keeps equal texts apart: two labels that both read "left" count twice, so
        // losing one of them is noticed.
        std::multiset<std::string> seen{engine::EnumName(Panel().CurrentInfoType())};
        const auto* list = Page().GetBelow<engine::ScrollView>();
        if (!list) return seen;
        // Labels outside the viewport are left out, so a list that came back at another scroll
        // position gives another set and fails the comparison.
        const engine::Rect view = list->Viewport()->WorldRect();
        for (const engine::Label* label : Page().GetAllBelow<engine::Label>())
            if (view.Overlaps(label->GetNode()->Rect()->WorldRect())) seen.insert(label->Text());
        return seen;
    }
    static void GoAndReturn(const Way& way, InfoPanelContentType page) {
        const std::multiset<std::string> before = Seen();
        // The name of the page is one entry by itself, so more than one means that at least one
        // label can be read. Otherwise two empty pages would compare as equal.
        ASSERT_GT(before.size(), 1);
        for (void (*step)() : {way.out, way.back}) {
            step();
            Settle();
        }
        // Half a second more, as after the preparation in the test, so that both readings are
        // taken from a page at rest.
        Step(5, 0.1f);
        if (way.endsIsolation && NeedsIsolation(page)) {
            EXPECT_EQ(Panel().CurrentInfoType(), Brief);
            EXPECT_GT(Seen().size(), 1) << "the page is empty";
        } else {
            EXPECT_EQ(Seen(), before);
        }
    }
    static void GoHome() {
        // The isolation is ended before the reset, so that the next round starts from the whole
        // body.
        if (BodyModelManager::Instance().IsIsolationMode()) EndIsolation();
        SceneCommands::ResetAllEnvironment();
        Settle();
    }
};
// On phones nothing can take the place of an open page.
INSTANTIATE_TEST_SUITE_P(OnTablets, PagesComeBackTest, testing::Values(false));

}  // namespace

TEST_P(PagesComeBackTest, AsTheyWereLeft) {
    Open();
    for (const std::string id : {"femur", "m. pectoralis major", "gaster"})
        for (const InfoPanelContentType page : PagesOf(*Structure(id)))
            for (const Way& way : Ways)
                for (void (*use)() : {&ChooseLastRow, &ScrollOn}) {
                    if (page == PivotSelect || (way.deselects && use == &ScrollOn)) continue;
                    SCOPED_TRACE(id + ", " + engine::EnumName(page) + ", after " + way.name);
                    OpenPageOf(id, page);
                    use();
                    Settle();
                    Step(5, 0.1f);
                    GoAndReturn(way, page);
                    GoHome();
                }
}
