/*
 * After a click, waits a frame and then scrolls in two steps: a rough jump by the index of the
 * chosen entry, then a correction by the entry's real rectangle.
 */
#include "ui/widgets/DropdownScrollToValue.h"

#include "engine/ui/Dropdown.h"
#include "engine/ui/ScrollView.h"

namespace atlas {

REGISTER_CLASS(DropdownScrollToValue);

void DropdownScrollToValue::OnPointerClick(const engine::PointerData&) { StartRoutine(ScrollToValue()); }

engine::Routine DropdownScrollToValue::ScrollToValue() {
    co_await engine::NextFrame();  // until the list is there
    const auto* dropdown = Get<engine::Dropdown>();
    engine::Node* list = GetNode()->FindDeep("Dropdown List");
    auto* view = list ? list->GetBelow<engine::ScrollView>() : nullptr;
    // Also ends here when no list is open; without options the division below would be by zero.
    if (!dropdown || !view || dropdown->Options().empty()) co_return;
    const auto count = static_cast<float>(dropdown->Options().size());
    // Position 1 is the top: of 10 options, value 0 gives 1 and value 3 gives 0.7.
    view->SetVerticalPosition(1 - static_cast<float>(dropdown->Value()) / count);
    // The last ones would lie just below the edge.
    const engine::Node* chosen = list->FindDeep("Item " + std::to_string(dropdown->Value()));
    if (chosen) view->BringIntoView(*chosen->Rect());
}

}  // namespace atlas
