// Walks the menus: every entry opens its panel on both layouts, and the panel's own button leads back to the layout
// from before, with input free.
#include "state/UIStateManager.h"
#include "support/Menus.h"

using namespace atlas;

namespace {

const UIState& State() { return UIStateManager::Instance().CurrentState(); }

bool IsOpen(const Menus::Way& way) {
    return way.flag ? State().Has(*way.flag) : State().GetLearningPanelState().IsOpened;
}

// What is open. Whether the body systems are unfolded is their own affair.
std::string Layout() {
    return State()
        .ChangeBodySystemPanelState(State().GetBodySystemPanelState().ChangeExpandedState(OpenStateEnum::Closed))
        .Dump();
}

struct ScreenMapTest : OnBothLayouts {
    // From the menu that the entry was in to the first screen.
    static void LeaveMenus() {
        const auto ways = IsPhone() ? std::array{"StripZone/More/Close", "Menu/Card/Header/Close"}
                                    : std::array{"ToolsMenu/Back", "More/Back"};
        for (const char* back : ways)
            if (IsSeen(back)) Press(back);
    }
};
ON_BOTH_LAYOUTS(ScreenMapTest);

}  // namespace

TEST_P(ScreenMapTest, EveryEntryOpensItsPanelAndThatLeadsBack) {
    Open();
    const std::string start = Layout();
    for (const Menus::Way& way : Menus::Ways) {
        const char* back = IsPhone() ? way.phoneBack : way.tabletBack;
        if (!back) continue;
        SCOPED_TRACE(way.entry);
        Menus::Choose(way.entry);
        ASSERT_TRUE(IsOpen(way));
        Press(back);
        ASSERT_FALSE(IsOpen(way));
        EXPECT_FALSE(IsSeen(back));
        EXPECT_EQ(GlobalState::Instance()->InteractionBlockCount(), 0);
        LeaveMenus();
        ASSERT_EQ(Layout(), start);
        EXPECT_TRUE(IsSeen(IsPhone() ? "Top" : "Commands"));
    }
}

// The state of the interface knows nothing of this panel, and phones do not have it.
TEST_P(ScreenMapTest, TheAdministratorsPanelLeadsBack) {
    if (IsPhone()) return;
    BecomeAdministrator();
    Open();
    for (const char* back : {"SideZone/Admin/Card/Header/Close", "Menu/Admin/Settings"}) {
        Menus::Choose("Settings");
        ASSERT_TRUE(IsSeen("SideZone/Admin"));
        Press(back);
        EXPECT_FALSE(IsSeen("SideZone/Admin"));
        EXPECT_EQ(GlobalState::Instance()->InteractionBlockCount(), 0);
    }
}
