/*
 * Walks down from a system's node to the tagged structures and rebuilds those that are arrows.
 * Tail and tip are worked out from the vertices of the mesh alone. The mesh then moves to a node
 * below a new one at the tail, placed so that the arrow looks as before, and the animation gets a
 * distance that suits the arrow's length.
 */
#include "body/model/DirectionArrows.h"

#include "common/ObjectIds.h"
#include "content/registry/AbstractHierarchy.h"
#include "engine/render/MeshRenderer.h"
#include "ui/motion/AnimateArrowOnSelect.h"

namespace atlas {

namespace {

using engine::Node;
using engine::Vector3;
using Places = std::vector<Vector3>;

// Both ends are vertices of the mesh, in its local space.
struct Arrow {
    Vector3 tail, tip;
};

// The list must not be empty, as the result of max_element is dereferenced; IsArrow sees to that.
Vector3 FarthestFrom(Vector3 place, const Places& places) {
    return *std::ranges::max_element(places, {}, [&](Vector3 other) { return glm::distance(place, other); });
}

// Its head is the widest part.
Arrow ArrowOf(const Places& places) {
    // Two passes find the ends of a long shape. With vertices at 0, 4 and 10 on a line and the
    // start at 4, the first pass gives 10 and the second 0.
    const Vector3 one = FarthestFrom(places.front(), places), other = FarthestFrom(one, places);
    // The cross product's length is the distance from the axis times the length of the axis. That
    // length is the same for every vertex, so the largest value marks the widest place.
    const auto widthAt = [&](Vector3 place) { return glm::length(glm::cross(other - one, place - one)); };
    const Vector3 head = *std::ranges::max_element(places, {}, widthAt);
    // The tip is the end nearer to the head: with ends at 0 and 10 and the widest place at 8, the
    // arrow runs from 0 to 10.
    return glm::distance(head, one) < glm::distance(head, other) ? Arrow{other, one} : Arrow{one, other};
}

bool IsArrow(const Node& structure, AbstractHierarchy& hierarchy) {
    const auto* renderer = structure.Get<engine::MeshRenderer>();
    const auto* row = hierarchy.GetObjectHierarchy(GetNormalizedObjectId(structure.Name()));
    // LetSwing puts nodes below the structure, so an arrow that has been made ready fails the test
    // for children and isn't rebuilt.
    return row && row->Material.starts_with("arrow") && structure.ChildCount() == 0 && renderer &&
           renderer->SharedMesh() && !renderer->SharedMesh()->Positions().empty();
}

// What moves is a node at its tail, which looks back along it, with the mesh below.
void LetSwing(Node& structure) {
    auto* own = structure.Get<engine::MeshRenderer>();
    const Arrow arrow = ArrowOf(own->SharedMesh()->Positions());
    Node* moving = Node::Create("", &structure);
    Node* shape = Node::Create("", &structure);
    shape->SetLayer(structure.Layer());
    auto* renderer = shape->Add<engine::MeshRenderer>();
    renderer->SetMesh(own->SharedMesh());
    renderer->SetMaterials(own->SharedMaterials());
    // Mesh and materials have been handed over by now; if this renderer stayed, the arrow would be
    // drawn twice.
    own->Destroy();

    const engine::Quaternion back = engine::FromToRotation(engine::Right, glm::normalize(arrow.tail - arrow.tip));
    moving->SetLocalPosition(arrow.tail);
    moving->SetLocalRotation(back);
    // The shape's local values undo those of the moving node: a vertex p is first taken to the
    // inverse rotation of p - tail, and the moving node brings it back to p.
    shape->SetParent(moving, false);
    shape->SetLocalRotation(glm::inverse(back));
    shape->SetLocalPosition(glm::inverse(back) * -arrow.tail);

    const engine::Curve toAndFro({{0, 0, 0, 0}, {0.5f, 1, 0, 0}, {1, 0, 0, 0}});
    constexpr float ShareOfLength = 0.15f, LargestScale = 1.2f;
    // An arrow 2 units long gets a distance of 0.3.
    structure.Add<AnimateArrowOnSelect>()->SetMotion(toAndFro, ShareOfLength * glm::distance(arrow.tail, arrow.tip),
                                                     LargestScale);
}

}  // namespace

void LetArrowsSwing(Node& system, AbstractHierarchy& hierarchy) {
    // The descent ends at a tagged structure. LetSwing adds nodes below that structure alone, so
    // the list of children that the caller is walking stays as it is.
    if (system.Tag() == ModelTag) {
        if (IsArrow(system, hierarchy)) LetSwing(system);
        return;
    }
    for (Node* child : system.Children()) LetArrowsSwing(*child, hierarchy);
}

}  // namespace atlas
