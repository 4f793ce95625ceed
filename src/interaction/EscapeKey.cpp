/*
 * Keeps one list of panels with their closing functions and, on each press, calls at most one of
 * them. HandleEscape fills the list and connects the single shared listener to the keyboard's
 * event. Which panel is in front is worked out anew at every press from the node tree, so the
 * order of registration does not matter for panels on different nodes.
 */
#include "interaction/EscapeKey.h"

#include "engine/base/Single.h"
#include "engine/scene/Node.h"
#include "engine/ui/Dropdown.h"
#include "interaction/KeyboardShortcutsController.h"
#include "ui/dialogs/ModalDialogPanel.h"

namespace atlas {

namespace {

// Its place among its siblings and that of each node above it, from the root. Who is drawn later has the greater one.
std::vector<std::ptrdiff_t> DrawingPlace(const engine::Node* node) {
    // Vectors compare element by element: {0, 2} lies before {0, 1, 5}, and a child at {1, 3}
    // before its parent at {1}. The root yields an empty place.
    std::vector<std::ptrdiff_t> place;
    for (; node->Parent(); node = node->Parent()) {
        const std::vector<engine::Node*> siblings = node->Parent()->Children();
        place.insert(place.begin(), std::find(siblings.begin(), siblings.end(), node) - siblings.begin());
    }
    return place;
}

struct EscapeKey : engine::Object {
    struct Handler {
        engine::Ref<engine::Component> panel;
        std::function<void()> close;
    };
    std::vector<Handler> handlers;

    void OnPressed() {
        if (engine::Dropdown* list = engine::Dropdown::Opened()) return list->Close();
        if (ModalDialogPanel* dialog = ModalDialogPanel::Instance(); dialog && dialog->IsShown())
            return dialog->Decline();
        const Handler* front = nullptr;
        for (const Handler& handler : handlers) {
            if (!handler.panel || !handler.panel->GetNode()->ActiveInHierarchy()) continue;
            if (!front || DrawingPlace(handler.panel->GetNode()) > DrawingPlace(front->panel->GetNode()))
                front = &handler;
        }
        // Copied, because closing may lead to HandleEscape, which changes the list and would
        // destroy the function while it runs.
        if (const auto close = front ? front->close : nullptr) close();
    }
};

}  // namespace

void HandleEscape(engine::Component* panel, std::function<void()> close) {
    EscapeKey& key = engine::Single<EscapeKey>::Instance();
    // Drops panels that are gone as well as an earlier entry of this one, so a second call
    // replaces the first.
    std::erase_if(key.handlers, [&](const auto& handler) { return !handler.panel || handler.panel.Get() == panel; });
    key.handlers.push_back({panel, std::move(close)});
    // The keyboard forgets its listeners with every scene.
    KeyboardShortcutsController::OnCancelInvoked.RemoveAllOf(&key);
    KeyboardShortcutsController::OnCancelInvoked.Add(&key, &EscapeKey::OnPressed);
}

}  // namespace atlas
