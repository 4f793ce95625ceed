// Hands and eyes for the gallery of ePosters, its filters and its editor.
#pragma once

#include <gmock/gmock.h>

#include "bookmarks/Posters.h"
#include "bookmarks/gallery/EPosterGrid.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "support/Menus.h"

// Finds the gallery's widgets by node path and works them as a user would, for tests on both
// layouts. The lookups are static and search the live node tree at each call, so nothing found is
// stored here.
struct Gallery : OnBothLayouts {
    using OnBothLayouts::OnBothLayouts;

    static engine::Node* In(std::string_view panel, std::string_view name) { return NodeAt(panel).FindDeep(name); }
    static engine::Node* Head(std::string_view name) { return In("EPosters/Gallery/Page/Head", name); }
    static engine::Node* Filter(std::string_view name) { return In("EPosters/Filters/Card/Content/Fields", name); }
    static engine::Node* Editor(std::string_view name) { return In("EPosters/Editor", name); }
    static engine::Node* Field(std::string_view path) { return Editor("Fields")->Find(path); }
    static atlas::EPosterGrid& Grid() { return *NodeAt("EPosters").GetBelow<atlas::EPosterGrid>(true); }
    static std::vector<std::string> Listed() { return NamesOf(Grid().Bookmarks()); }
    // Gives the first cell whose poster has this name, so of several equal names just one can be
    // reached, and null when no cell shows it.
    static engine::Node* Cell(std::string_view name) {
        for (const atlas::EPosterCell* cell : Grid().GetNode()->GetAllBelow<atlas::EPosterCell>())
            if (cell->GetBookmark()->name == name) return cell->GetNode();
        return nullptr;
    }
    static bool IsUsable(const engine::Node* widget) { return widget->Get<engine::Selectable>()->IsInteractable(); }
    // The press gives the field the keyboard, and selecting the old text makes the typed one
    // replace it.
    static void Enter(engine::Node* field, std::string_view text) {
        Press(field);
        field->Get<engine::InputField>()->SelectAll();
        Type(text);
    }
    // A missing option fails here and leaves this helper, but the calling test goes on. The third
    // option is set as value 2.
    static void Choose(engine::Node* dropdown, std::string_view option) {
        const auto& options = dropdown->Get<engine::Dropdown>()->Options();
        ASSERT_THAT(options, testing::Contains(option));
        dropdown->Get<engine::Dropdown>()->SetValue(
            static_cast<int>(std::ranges::find(options, option) - options.begin()));
    }
    // Forty rounds of 0.11 let 4.4 seconds of program time pass, with background work finished
    // before each step.
    static void WaitForPreviews() {
        for (int i = 0; i < 40; ++i) engine::Background::FinishAll(), Step(0.11f);
    }
};
