// Walks the menus: every entry opens its panel on both layouts, and the panel's own button leads back to the layout
// from before, with input free.
#include "state/UIStateManager.h"
#include "support/Menus.h"

using namespace atlas;
using enum UIFlag;

namespace {

struct Way {
    std::string_view entry;
    std::optional<UIFlag> flag;  // none: the learning panel's own state
    // The panel's button that leads back; null: the layout has no such entry.
    const char* tabletBack;
    const char* phoneBack;
};

const Way Ways[] = {
    {"Search", IsGlobalSearchOpened, "Search/Card/Head/Back", "Search/Card/Head/Back"},
    {"Multiple", IsMultiSelectPanelOpened, "Selected/Multiple/Header/Close", "Multiple/Close"},
    {"History", IsHistoryOpened, "History/Header/Close", "History/Card/Header/Close"},
    {"Learning", std::nullopt, "Learning/Card/Header/Exit", "Learning/Exit"},
    {"EPosters", IsBookmarksPanelOpened, "EPosters/Gallery/Page/Head/Row/Back", "EPosters/Gallery/Page/Head/Row/Back"},
    {"Styles", IsStylesPanelOpened, "StyleTool/Header/Done", "StyleTool/Header/Done"},
    {"Labels", IsLabelsPanelOpened, "LabelTool/Head/Header/Done", "LabelTool/Head/Header/Done"},
    {"Pen", IsPaintPanelOpened, "PaintTool/Header/Done", "PaintTool/Header/Done"},
    {"Image", IsInsertImagePanelOpened, "PictureTool/Header/Done", "PictureTool/Header/Done"},
    {"Share", IsSharePanelOpened, "ShareTool/Panel/Header/Close", "ShareTool/Panel/Header/Close"},
    {"Help", IsHelpPanelOpen, "Tutorial/Card/Header/Close", "Tutorial/Card/Header/Close"},
    {"Language", IsLanguagePanelOpen, "Language/Card/Header/Close", "Language/Card/Header/Close"},
    {"About", IsAboutPanelOpened, "About/Card/Header/Close", "About/Card/Header/Close"},
    {"Shortcuts", IsShortcutsPanelOpen, "Shortcuts/Card/Header/Close", nullptr},
};

const UIState& State() { return UIStateManager::Instance().CurrentState(); }

bool IsOpen(const Way& way) { return way.flag ? State().Has(*way.flag) : State().GetLearningPanelState().IsOpened; }

// What is open. Whether the body systems are unfolded is their own affair.
std::string Layout() {
    return State()
        .ChangeBodySystemPanelState(State().GetBodySystemPanelState().ChangeExpandedState(OpenStateEnum::Closed))
        .Dump();
}

struct ScreenMapTest : OnBothLayouts {
    // From the menu that the entry was in to the first screen.
    static void LeaveMenus() {
        const auto ways = IsPhone() ? std::array{"BarZone/More/Close", "Menu/Card/Header/Close"}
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
    for (const Way& way : Ways) {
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
