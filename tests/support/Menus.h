// Walks to an entry of the menus as a user does, on either layout, and presses it: `Menus::Choose("Labels")`.
#pragma once

#include "engine/ui/ScrollView.h"
#include "state/UIState.h"
#include "support/AtlasProgram.h"

// Choose looks the entry up in the menus of the layout, opens the menu that holds it, scrolls
// until nothing covers the button and then presses it. The methods are static, so a test of
// another fixture can call them; the private base lends them its presses and drags without passing
// these on to callers.
class Menus : AtlasProgram {
public:
    // What a menu opens: `ScreenMapTest` walks there and back, `PanelsSweep` looks at it in other styles and languages.
    struct Way {
        std::string_view entry;
        std::optional<atlas::UIFlag> flag;  // none: the learning panel's own state
        // The panel's button that leads back; null: the layout has no such entry.
        const char* tabletBack;
        const char* phoneBack;
    };

    using enum atlas::UIFlag;
    // Only "Shortcuts" has no way back on phones, so test phoneBack for null before pressing it.
    static inline const Way Ways[] = {
        {"Search", IsGlobalSearchOpened, "Search/Card/Head/Back", "Search/Card/Head/Back"},
        {"Multiple", IsMultiSelectPanelOpened, "Selected/Multiple/Header/Close", "Multiple/Close"},
        {"History", IsHistoryOpened, "History/Header/Close", "History/Card/Header/Close"},
        {"Learning", std::nullopt, "Learning/Card/Header/Exit", "Learning/Exit"},
        {"EPosters", IsBookmarksPanelOpened, "EPosters/Gallery/Page/Head/Row/Back",
         "EPosters/Gallery/Page/Head/Row/Back"},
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

    // By the name of its node.
    static void Choose(std::string_view entry) {
        const engine::Node* button = atlas::GlobalState::IsPhone() ? ReachOnPhone(entry) : ReachOnTablet(entry);
        // ScrollTo needs a node, so an entry that no menu holds skips it and reaches Press as
        // null.
        if (button) ScrollTo(*button);
        Press(button);
    }
    // Which asks first.
    static void GoHome() {
        Choose("Home");
        Confirm();
    }
    static void Confirm() { Press("Dialog/Window/Card/Buttons/Confirm"); }

    // In a menu that is longer than its place, however long.
    static void ScrollTo(const engine::Node& button) {
        constexpr int MostDrags = 30;
        const auto* menu = button.GetAbove<engine::ScrollView>();
        // Ends at once for a button outside any scroll view. The limit stops a walk that never
        // uncovers the button, so it may still be covered afterwards.
        for (int drags = 0; menu && drags < MostDrags && !Obstacle(button).empty(); ++drags) {
            const engine::Rect view = menu->GetNode()->Rect()->WorldRect();
            // The content has to move by the way from the button's centre to the view's. At most
            // 0.4 of the view's size goes into one drag, which keeps its end inside the view: with
            // a height of 600, a button 500 away takes drags of 240, 240 and 20, unless it comes
            // free earlier.
            const engine::Vector2 way = view.Center() - button.Rect()->WorldRect().Center(), most = view.Size() * 0.4f;
            Drag(view.Center(), view.Center() + glm::clamp(way, -most, most));
            Settle();
        }
    }

private:
    static const engine::Node* ReachOnTablet(std::string_view entry) {
        // Each menu with the button that opens it, null where none has to be pressed. The first
        // menu that holds the entry wins, so the order counts.
        const std::pair<const char*, const char*> menus[] = {{"Commands", nullptr},
                                                             {"Menu", nullptr},
                                                             {"ToolsMenu", "Menu/Tools"},
                                                             {"ToolActions", "Menu/Tools"},
                                                             {"More", "Menu/More"}};
        for (const auto& [menu, opener] : menus) {
            const engine::Node* button = NodeAt(menu).FindDeep(entry);
            if (!button) continue;
            // A submenu in view is left first if the wanted menu is not to be seen. With "More"
            // open and an entry of "ToolsMenu", this presses "More/Back" and then "Menu/Tools".
            // Visibility is asked anew each time, as a press may already have brought the menu
            // back.
            for (const char* back : {"ToolsMenu/Back", "More/Back"})
                if (!IsSeen(menu) && IsSeen(back)) Press(back);
            if (!IsSeen(menu) && opener) Press(opener);
            return button;
        }
        return nullptr;
    }
    static const engine::Node* ReachOnPhone(std::string_view entry) {
        const std::pair<const char*, const char*> menus[] = {
            {"Top", nullptr}, {"StripZone/More", "Top/More"}, {"Menu", "Top/Menu"}};
        for (const auto& [menu, opener] : menus) {
            const engine::Node* button = NodeAt(menu).FindDeep(entry);
            if (!button) continue;
            // As on tablets, the other menu is closed before the opener in "Top" is pressed; a
            // menu already in view is left as it is.
            for (const char* close : {"StripZone/More/Close", "Menu/Card/Header/Close"})
                if (!IsSeen(menu) && IsSeen(close)) Press(close);
            if (!IsSeen(menu) && opener) Press(opener);
            return button;
        }
        return nullptr;
    }
};
