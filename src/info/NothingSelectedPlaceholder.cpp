/*
 * Folds the card while this node is enabled and opens it again when it is disabled. Show and Close
 * only switch the node, and the engine's callbacks do the layout.
 */
#include "info/NothingSelectedPlaceholder.h"

#include "engine/ui/RectTransform.h"

namespace atlas {

REGISTER_CLASS(NothingSelectedPlaceholder);

void NothingSelectedPlaceholder::Show(const ModelObjectPtr&, const std::shared_ptr<AbstractObjectContent>&,
                                      std::function<void()>) {
    GetNode()->SetActive(true);
}

void NothingSelectedPlaceholder::Close(bool deactivatePanel) {
    if (deactivatePanel) GetNode()->SetActive(false);
}

void NothingSelectedPlaceholder::OnEnabled() {
    // Read before the fold, which overwrites the value that OnDisabled puts back.
    _openHeight = _card->Rect()->SizeDelta().y;
    PutLowerEdge(1, _foldedHeight);
}

void NothingSelectedPlaceholder::OnDisabled() { PutLowerEdge(0, _openHeight); }

// With the lower anchor at 1 the size delta is the card's whole height; at 0 it is only what the
// card adds to its zone's.
void NothingSelectedPlaceholder::PutLowerEdge(float anchor, float height) {
    if (!_card || !_foot) return;
    engine::RectTransform& rect = *_card->Rect();
    rect.SetAnchorMin({rect.AnchorMin().x, anchor});
    rect.SetSizeDelta({rect.SizeDelta().x, height});
    _foot->SetActive(anchor == 0);
}

}  // namespace atlas
