// Fades and switches everything on its node and below. Alphas multiply downwards; a single "no" above wins. Alpha does
// not change what takes pointers: an invisible group still covers what lies behind it.
#pragma once

#include "engine/scene/Component.h"

namespace engine {

class CanvasGroup final : public Component {
public:
    float Alpha() const { return _alpha; }
    void SetAlpha(float alpha);  // clamped to 0..1
    bool Interactable() const { return _interactable; }
    void SetInteractable(bool interactable);
    bool BlocksPointers() const { return _blocksPointers; }
    void SetBlocksPointers(bool blocks);

    // All groups from the node outwards taken together.
    static float AlphaAbove(const Node* node);
    static bool InteractableAbove(const Node* node);
    static bool BlocksPointersAbove(const Node* node);

    void OnEnabled() override;
    void OnDisabled() override;

    BOOST_DESCRIBE_CLASS(CanvasGroup, (Component), (), (), (_alpha, _interactable, _blocksPointers))

private:
    static bool AllAbove(const Node* node, bool CanvasGroup::*flag);
    void RefreshWidgets();

    float _alpha = 1;
    bool _interactable = true;
    bool _blocksPointers = true;
};

}  // namespace engine
