/*
 * Measures the box around all renderers once, then keeps its size and its centre in the body's own
 * space, so later calls only have to carry the centre back into the world.
 */
#include "body/model/RootBodyObject.h"

namespace atlas {

engine::Bounds RootBodyObject::GetBounds(bool recalculate) {
    const engine::Node* node = SceneNode();
    if (!node) return {};
    if (recalculate || !_bounds) {
        _bounds.reset();
        for (const engine::Renderer* renderer : node->GetAllBelow<engine::Renderer>()) {
            // Starts from a real box, so that no default one can widen the result.
            if (!_bounds) _bounds = renderer->WorldBounds();
            _bounds->Encapsulate(renderer->WorldBounds());
        }
        // Nothing is kept here, so the next call measures again.
        if (!_bounds) return {node->Position(), engine::Vector3(0)};
        _localCenter = node->PointToLocal(_bounds->center);
    }
    return {node->PointToWorld(_localCenter), _bounds->extents};
}

}  // namespace atlas
