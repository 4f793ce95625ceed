/*
 * A node's setting is found by walking from it up through its parents: alphas are multiplied, and
 * for a flag the first enabled group that says no ends the search. Alpha and pointer blocking are
 * looked up anew by those who draw or test for hits, so a change only has to be noted.
 * Interactability is passed on instead, by refreshing the widgets below.
 */
#include "engine/ui/CanvasGroup.h"

#include "engine/ui/RectTransform.h"
#include "engine/ui/Selectable.h"

namespace engine {

REGISTER_CLASS(CanvasGroup);

void CanvasGroup::SetAlpha(float alpha) {
    alpha = Clamp01(alpha);
    if (_alpha == alpha) return;
    _alpha = alpha;
    RectTransform::NoteChange();
}

void CanvasGroup::SetInteractable(bool interactable) {
    if (_interactable == interactable) return;
    _interactable = interactable;
    RefreshWidgets();
}

void CanvasGroup::SetBlocksPointers(bool blocks) {
    if (_blocksPointers == blocks) return;
    _blocksPointers = blocks;
    RectTransform::NoteChange();
}

float CanvasGroup::AlphaAbove(const Node* node) {
    float alpha = 1;
    for (; node; node = node->Parent())
        if (const CanvasGroup* group = node->Get<CanvasGroup>(); group && group->Enabled())
            alpha *= Clamp01(group->_alpha);
    return alpha;
}

bool CanvasGroup::AllAbove(const Node* node, bool CanvasGroup::*flag) {
    for (; node; node = node->Parent())
        if (const CanvasGroup* group = node->Get<CanvasGroup>(); group && group->Enabled() && !(group->*flag))
            return false;
    return true;
}

bool CanvasGroup::InteractableAbove(const Node* node) { return AllAbove(node, &CanvasGroup::_interactable); }
bool CanvasGroup::BlocksPointersAbove(const Node* node) { return AllAbove(node, &CanvasGroup::_blocksPointers); }

// A group that allows interaction makes no difference to the widgets by coming or going, so only
// one that forbids it refreshes them.
void CanvasGroup::OnEnabled() {
    if (!_interactable) RefreshWidgets();
}

void CanvasGroup::OnDisabled() { OnEnabled(); }

void CanvasGroup::RefreshWidgets() {
    for (Selectable* widget : GetNode()->GetAllBelow<Selectable>()) widget->Refresh();
}

}  // namespace engine
