// Walks to an entry of the menus as a user does, on either layout, and presses it: `Menus::Choose("Labels")`.
#pragma once

#include "support/AtlasProgram.h"

class Menus : AtlasProgram {
public:
    // By the name of its node.
    static void Choose(std::string_view entry) {
        Press(atlas::GlobalState::IsPhone() ? ReachOnPhone(entry) : ReachOnTablet(entry));
    }
    // Which asks first.
    static void GoHome() {
        Choose("Home");
        Confirm();
    }
    static void Confirm() { Press("Dialog/Window/Card/Buttons/Confirm"); }

private:
    static const engine::Node* ReachOnTablet(std::string_view entry) {
        const std::pair<const char*, const char*> menus[] = {{"Commands", nullptr},
                                                             {"Menu", nullptr},
                                                             {"ToolsMenu", "Menu/Tools"},
                                                             {"ToolActions", "Menu/Tools"},
                                                             {"More", "Menu/More"}};
        for (const auto& [menu, opener] : menus) {
            const engine::Node* button = NodeAt(menu).FindDeep(entry);
            if (!button) continue;
            for (const char* back : {"ToolsMenu/Back", "More/Back"})
                if (!IsSeen(menu) && IsSeen(back)) Press(back);
            if (!IsSeen(menu) && opener) Press(opener);
            return button;
        }
        return nullptr;
    }
    static const engine::Node* ReachOnPhone(std::string_view entry) {
        const std::pair<const char*, const char*> menus[] = {
            {"Top", nullptr}, {"BarZone/More", "Top/More"}, {"Menu", "Top/Menu"}};
        for (const auto& [menu, opener] : menus) {
            const engine::Node* button = NodeAt(menu).FindDeep(entry);
            if (!button) continue;
            for (const char* close : {"BarZone/More/Close", "Menu/Card/Header/Close"})
                if (!IsSeen(menu) && IsSeen(close)) Press(close);
            if (!IsSeen(menu) && opener) Press(opener);
            return button;
        }
        return nullptr;
    }
};
