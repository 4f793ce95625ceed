/*
 * Sorts the canvases that draw by themselves and finds the graphic under a point by trying them
 * from the front-most to the backmost. Within a canvas the nodes are searched in the reverse of
 * the order in which CanvasRenderer draws them, so the first hit is the one in front. Nothing is
 * kept between calls; the revision tells callers whether an earlier answer still holds.
 */
#include "engine/ui/CanvasStack.h"

#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Mask.h"

namespace engine {

namespace {

// Where a node stands in the scenes: the scene's number, then the places among its siblings from the root on.
std::vector<int> PlaceInScenes(const Node* node) {
    // Compared element by element, these lists follow the order of drawing: a parent's list is the
    // beginning of its child's and sorts before it, and {0, 2, 1} comes before {0, 3}.
    std::vector<int> place;
    const std::vector<Scene*> scenes = SceneManager::Loaded();
    const auto scene = std::find(scenes.begin(), scenes.end(), node->GetScene());
    for (; node; node = node->Parent()) place.push_back(node->SiblingIndex());
    place.push_back(static_cast<int>(scene - scenes.begin()));
    std::reverse(place.begin(), place.end());
    return place;
}

bool IsSeen(const Canvas& canvas) {
    if (!canvas.GetNode() || canvas.IsDestroyed() || !canvas.GetNode()->ActiveInHierarchy()) return false;
    // An active node is not enough, for a disabled canvas further up also hides the canvases below
    // it, even those with an order of their own.
    for (const Node* node = canvas.GetNode(); node; node = node->Parent())
        if (const Canvas* above = node->Get<Canvas>(); above && !above->Enabled()) return false;
    return true;
}

}  // namespace

std::uint64_t CanvasStack::Revision() { return RectTransform::_revision + Node::TreeVersion(); }

bool CanvasStack::DrawsByItself(const Canvas& canvas) { return canvas.Order() != 0 || canvas.IsRoot(); }

std::vector<Canvas*> CanvasStack::BackToFront() {
    std::vector<std::tuple<int, std::vector<int>, Canvas*>> places;
    for (Canvas* canvas : Canvas::All())
        if (IsSeen(*canvas) && DrawsByItself(*canvas))
            places.emplace_back(canvas->Order(), PlaceInScenes(canvas->GetNode()), canvas);
    std::sort(places.begin(), places.end());
    std::vector<Canvas*> canvases;
    for (const auto& [order, place, canvas] : places) canvases.push_back(canvas);
    return canvases;
}

// Children lie in front of their parent, and later siblings in front of earlier ones.
Graphic* CanvasStack::GraphicBelow(const RectTransform& rect, Vector2 screenPoint, const Canvas& layer,
                                   const Node* without) {
    const RectTransform::Parts& parts = rect.GetParts();
    if (parts.canvas && parts.canvas != &layer && (!parts.canvas->Enabled() || DrawsByItself(*parts.canvas)))
        return nullptr;
    // This takes out the whole branch, so the nodes below need not look upwards for groups.
    // GraphicAt asks once about those above the canvas.
    if (parts.group && parts.group->Enabled() && !parts.group->BlocksPointers()) return nullptr;
    if (parts.mask && parts.mask->Enabled() && !rect.ContainsScreenPoint(screenPoint)) return nullptr;
    for (int i = rect.GetNode()->ChildCount(); i-- > 0;) {
        const Node& child = *rect.GetNode()->Child(i);
        // Passing over a node also passes over what this canvas draws below it.
        if (!child.ActiveSelf() || !child.Rect() || &child == without) continue;
        if (Graphic* hit = GraphicBelow(*child.Rect(), screenPoint, layer, without)) return hit;
    }
    if (!parts.graphic || !parts.graphic->Enabled() || !parts.graphic->TakesPointers()) return nullptr;
    const std::optional<Vector2> local = rect.ScreenToLocal(screenPoint);
    return local && parts.graphic->Hits(*local) ? parts.graphic : nullptr;
}

Graphic* CanvasStack::GraphicAt(Vector2 screenPoint, const Node* without) {
    const std::vector<Canvas*> canvases = BackToFront();
    for (auto canvas = canvases.rbegin(); canvas != canvases.rend(); ++canvas) {
        const RectTransform* rect = (*canvas)->GetNode()->Rect();
        const Node* above = (*canvas)->GetNode()->Parent();
        if (!rect || !CanvasGroup::BlocksPointersAbove(above)) continue;
        if (Graphic* hit = GraphicBelow(*rect, screenPoint, **canvas, without)) return hit;
    }
    return nullptr;
}

}  // namespace engine
