/*
 * Gives copies of a layout with one part changed, finds the panels that share a habit, and writes
 * a layout out for the log. The flag list of the header is expanded here into a table, which both
 * habit queries scan, and again into the log lines, so a flag added to that list reaches both. No
 * operation alters the value it is called on.
 */
#include "state/UIState.h"

#include "engine/base/Text.h"
#include "engine/fields/Dump.h"
#include "state/StateServices.h"

namespace atlas {

namespace {

using namespace PanelHabits;

#define FLAG(Name, Change, Habits) {UIFlag::Name, Habits},
constexpr std::pair<UIFlag, int> HabitsOfPanels[] = {UI_STATE_FLAGS(FLAG)};
#undef FLAG

// A null list is treated as an empty one.
std::string IdsOf(const SharedModelObjects& objects) {
    std::vector<std::string> ids;
    if (objects)
        for (const ModelObjectPtr& object : *objects) ids.push_back(StateServices::Current().objectId(*object));
    return engine::Join(ids, ", ");
}

}  // namespace

// One common bit is enough: IsHelpPanelOpen has Tool | CoversBody, 7 | 16 = 23, so it is found for
// AloneOnTablets (1) and for CoversBody (16). Beside is 0 and finds nothing. The result keeps the
// order of the flag list.
std::vector<UIFlag> PanelsThat(Habit habit) {
    std::vector<UIFlag> panels;
    for (const auto& [panel, habits] : HabitsOfPanels)
        if (habits & habit) panels.push_back(panel);
    return panels;
}

bool UIState::HasPanelThat(Habit habit) const {
    return std::ranges::any_of(HabitsOfPanels,
                               [&](const auto& panel) { return (panel.second & habit) && Has(panel.first); });
}

UIState UIState::With(UIFlag flag, bool isOpen) const {
    UIState changed = *this;
    changed._flags[static_cast<std::size_t>(flag)] = isOpen;
    return changed;
}

UIState UIState::ChangeBodySelectionState(Selection selection) const {
    UIState changed = *this;
    changed._selection = std::move(selection);
    return changed;
}

UIState UIState::ChangeBodySystemPanelState(BodySystemPanelState state) const {
    UIState changed = *this;
    changed._bodySystemPanel = state;
    return changed;
}

UIState UIState::ChangeIsBodySystemsPanelOpened(bool isOpen) const {
    return ChangeBodySystemPanelState(_bodySystemPanel.ChangeOpenState(isOpen));
}

UIState UIState::ChangeLearningPanelState(LearningPanelState state) const {
    UIState changed = *this;
    changed._learningPanel = std::move(state);
    return changed;
}

std::string UIState::Dump() const {
    std::string text = "UIState {\n";
    const auto line = [&](std::string_view name, std::string_view value) {
        text += engine::Format("|   {0} => {1}\n", name, value);
    };
    // A state built with UIState() has no selection yet; its two lines are then left out.
    if (_selection) {
        line("Isolated", IdsOf(_selection->IsolatedList()));
        line("Selected", IdsOf(_selection->SelectedList()));
    }
#define FLAG(Name, Change, Habits) line(#Name, engine::ToText(Name()));
    UI_STATE_FLAGS(FLAG)
#undef FLAG
    line("BodySystemPanelState", engine::Dump(_bodySystemPanel));
    line("LearningPanelState",
         engine::ToText(_learningPanel.IsOpened) + " " + IdsOf(_learningPanel.CurrentModelObjects));
    return text + "}\n";
}

}  // namespace atlas
