/*
 * Finds out how much of some structures can be seen from a place, what covers them, and to which
 * side the body should be turned to show them better. SpotsOn spreads sample spots over their
 * surface, and ForEachInPicture casts rays from the eye to each spot. CoversOf adds up the result
 * for each cover, SizeAfter for a turn that is only being considered. Near and FromFrontOrOwnSide
 * compare such turns and return one; nothing in the scene is moved here.
 */
#include "interaction/camera/ClearSide.h"

#include "body/looks/Sight.h"
#include "body/model/BodyModelManager.h"
#include "engine/rays/Rays.h"
#include "engine/render/MeshRenderer.h"

namespace atlas {

using engine::Quaternion;
using engine::Vector3;

namespace {

constexpr float Touching = 0.05f;  // what lies so near to a place doesn't cover it

// Spread evenly over their surface, however many vertices each part of it has.
std::vector<SurfaceSpot> SpotsOn(const ModelObjectList& objects) {
    constexpr int Samples = 320;
    constexpr std::size_t MostFaces = 20'000;  // of all: the whole body has far more
    std::vector<const engine::MeshRenderer*> shapes;
    std::size_t count = 0;
    for (const ModelObjectPtr& object : objects)
        for (const auto& renderer : object->GetRenderers())
            if (const auto* shape = dynamic_cast<const engine::MeshRenderer*>(renderer.Get());
                shape && shape->SharedMesh() && !shape->SharedMesh()->Positions().empty()) {
                shapes.push_back(shape);
                count += static_cast<std::size_t>(shape->SharedMesh()->TriangleCount());
            }
    // Three corners make a face, so the step is a multiple of 3. With 50,000 faces it is 9, and
    // every third face is taken, about 16,700.
    const std::size_t step = 3 * (count / MostFaces + 1);
    std::vector<std::pair<float, SurfaceSpot>> faces;  // each with the area of all up to it
    float area = 0;
    for (const engine::MeshRenderer* shape : shapes) {
        const std::vector<Vector3>& points = shape->SharedMesh()->Positions();
        const std::vector<unsigned> corners = shape->SharedMesh()->Triangles();
        for (std::size_t i = 0; i + 2 < corners.size(); i += step) {
            const auto corner = [&](std::size_t at) { return shape->GetNode()->PointToWorld(points[corners[i + at]]); };
            // The cross product stands upright on the face, and half its length is the area of the
            // face.
            const Vector3 a = corner(0), b = corner(1), c = corner(2), surface = glm::cross(b - a, c - a) / 2.0f;
            area += glm::length(surface);
            faces.push_back({area, {(a + b + c) / 3.0f, surface}});
        }
    }
    std::vector<SurfaceSpot> spots;
    for (int i = 0; i < Samples && area > 0; ++i) {
        const float at = area * (static_cast<float>(i) + 0.5f) / Samples;
        // Picks the first face whose sum reaches the mark. With areas of 1 and 3 the sums are 1
        // and 4, and 80 of the 320 spots fall on the first face, 240 on the second. A face without
        // area is passed over, as its sum is no higher than the one before.
        const SurfaceSpot spot = std::ranges::lower_bound(faces, at, {}, &decltype(faces)::value_type::first)->second;
        spots.push_back({spot.place, glm::normalize(spot.surface) * area / static_cast<float>(Samples)});
    }
    return spots;
}

// As the cornea.
bool IsClear(const ModelObject& object) {
    const engine::MaterialList& worn = object.OriginalMaterial;
    // One material that lacks the property, or has 0 there, makes the whole structure count as
    // covering; so does having no materials.
    return !worn.empty() && std::ranges::all_of(worn, [](const auto& material) {
        return material && material->Has("_DstBlend") && material->Int("_DstBlend") != 0;
    });
}

bool CoversNow(const ModelObjectPtr& object) { return !Sight::LookOf(*object).IsFaded() && !IsClear(*object); }

// The share of the picture that each spot has, and what of all others lies before it.
void ForEachInPicture(const ModelObjectList& objects, const std::vector<SurfaceSpot>& spots, Vector3 eye,
                      const std::function<bool(const ModelObjectPtr&)>& mayCover,
                      const std::function<void(float size, const ModelObjectPtr& cover)>& use) {
    engine::RayShapes own;
    for (const ModelObjectPtr& object : objects) std::ranges::copy(object->Shapes(), std::back_inserter(own));
    const auto counts = [&](const engine::Node* node) {
        const ModelObjectPtr object = BodyModelManager::Instance().FindBy(node);
        return object && !Contains(objects, object) && mayCover(object);
    };
    for (const auto& [place, surface] : spots) {
        const engine::Ray ray{eye, glm::normalize(place - eye)};
        const float distance = glm::distance(place, eye) - Touching;
        // Spots on the far side, or behind another of the same structures, are no part of the
        // picture and count neither as seen nor as covered.
        if (engine::Rays::CastShapes(own, ray, distance)) continue;
        const auto hit = engine::Rays::CastModel(ray, distance, counts);
        // The area as it looks along the ray: a spot seen edge-on counts nothing, one tilted by 60
        // degrees half. The whole of it goes to the one structure that was hit, whatever else lies
        // behind that.
        use(std::abs(glm::dot(surface, ray.direction)),
            hit ? BodyModelManager::Instance().FindBy(hit->hitObject.Get()) : nullptr);
    }
}

// Brings this side of the body before the camera. First the turn aside, so that the body never leans in the picture.
Quaternion TurnTowards(Vector3 side) {
    // Only the angles matter, so the side may have any length but 0. For (1, 0, 0) it is -90
    // degrees aside and no tilt.
    const float aside = std::atan2(-side.x, side.z), tilt = std::atan2(side.y, std::hypot(side.x, side.z));
    return engine::AngleAxis(glm::degrees(tilt), engine::Right) * engine::AngleAxis(glm::degrees(aside), engine::Up);
}

Vector3 SideSeen(Quaternion turn) { return glm::inverse(turn) * engine::Forward; }

// At this angle from it, all around.
std::vector<Vector3> SidesAround(Vector3 side, float degrees) {
    constexpr int Count = 8;
    // Near the vertical, the cross product with Up would be almost 0 and give no direction, so
    // Forward steps in.
    const Vector3 across = glm::normalize(glm::cross(std::abs(side.y) < 0.9f ? engine::Up : engine::Forward, side));
    std::vector<Vector3> sides;
    for (int i = 0; i < Count; ++i)
        sides.push_back(engine::AngleAxis(360.0f * static_cast<float>(i) / Count, side) *
                        (engine::AngleAxis(degrees, across) * side));
    return sides;
}

// Of the body, as it is before the program turns it. 0 unless they all lie on one side.
float OwnSide(const ModelObjectList& objects) {
    const auto isAt = [&](BodyObjectPosition side) {
        return !objects.empty() &&
               std::ranges::all_of(objects, [&](const auto& object) { return object->BodyPosition() == side; });
    };
    return isAt(BodyObjectPosition::Left) ? -1.0f : isAt(BodyObjectPosition::Right) ? 1.0f : 0.0f;
}

}  // namespace

Covers CoversOf(const ModelObjectList& objects, Vector3 eye) {
    float all = 0;
    Covers covers;
    ForEachInPicture(objects, SpotsOn(objects), eye, CoversNow, [&](float size, const ModelObjectPtr& cover) {
        all += size;
        if (cover) covers[cover] += size;
    });
    // Without a spot in the picture there are no covers either, and nothing is divided by 0.
    for (auto& [cover, share] : covers) share /= all;
    return covers;
}

float ShareSeen(const Covers& covers) {
    float seen = 1;
    for (const auto& [cover, share] : covers) seen -= share;
    return seen;
}

// The spots are taken once, where the structures are now, and serve for all turns. Instead of the
// body, the eye is moved: it has to return the place from which the body, as it stands, looks as
// it would after the turn.
ClearSide::ClearSide(const ModelObjectList& objects, EyeAfterTurn eye)
    : _objects(objects), _eye(std::move(eye)), _mayCover(CoversNow), _spots(SpotsOn(objects)) {}

ClearSide::ClearSide(const ModelObjectList& objects, EyeAfterTurn eye, const ModelObjectList& companions)
    : ClearSide(objects, std::move(eye)) {
    _doCoversShine = false;
    // Only the companions count as covers, also those that are faded at present. The list is
    // copied, as the function outlives the call.
    _mayCover = [companions](const ModelObjectPtr& object) {
        return Contains(companions, object) && !IsClear(*object);
    };
}

ClearSide::Size ClearSide::SizeAfter(Quaternion turn) const {
    Size size;
    ForEachInPicture(_objects, _spots, _eye(turn), _mayCover, [&](float part, const ModelObjectPtr& cover) {
        size.all += part;
        size.seen += cover ? 0 : part;
    });
    return size;
}

Quaternion ClearSide::Near(Quaternion preferred) const {
    constexpr float NextToNothing = 0.08f;  // of the whole structure in the picture
    const float something = _doCoversShine ? 0.3f : 0.5f;
    const auto shareAfter = [&](Quaternion turn) {
        const Size size = SizeAfter(turn);
        return size.all > 0 ? size.seen / size.all : 0;
    };
    float most = shareAfter(preferred);
    // The preferred turn stays if it shows just a little, so that the body isn't turned without
    // need.
    if (most > NextToNothing) return preferred;
    Quaternion best = preferred;
    for (const float degrees : {25, 50, 90, 135}) {
        // Covers that shine through allow only the nearest ring. If the best there shows 0.2, that
        // is not over 0.3, and the preferred turn stays.
        if (_doCoversShine && degrees > 25) return preferred;
        for (const Vector3 side : SidesAround(SideSeen(preferred), degrees)) {
            const Quaternion turn = TurnTowards(side);
            if (const float share = shareAfter(turn); share > most) most = share, best = turn;
        }
        // The rings go outwards, so the smallest change that shows enough wins, though a wider one
        // might show more. If none does, the best of all rings is taken, however little it shows.
        if (most > something) return best;
    }
    return best;
}

// What lies deep shines through from all sides. Then the larger picture of it tells more.
Quaternion ClearSide::FromFrontOrOwnSide() const {
    constexpr float PlainlyMore = 1.5f, Something = 0.2f;
    const Quaternion front(1, 0, 0, 0);
    const float outwards = OwnSide(_objects);
    if (outwards == 0) return front;
    std::vector<std::pair<Quaternion, Size>> sides;
    // From the front, half aside and fully aside, towards the side on which the structures lie.
    for (const Vector3 side : {engine::Forward, Vector3(outwards, 0, 1), Vector3(outwards, 0, 0)})
        sides.emplace_back(TurnTowards(side), SizeAfter(TurnTowards(side)));
    const bool isSeen =
        std::ranges::any_of(sides, [](const auto& side) { return side.second.seen > Something * side.second.all; });
    const auto sizeFrom = [&](const auto& side) { return isSeen ? side.second.seen : side.second.all; };
    // Another side has to beat the front by half: if the front shows 10, then 14 is too little and
    // 16 wins. After that, the sides compete on equal terms.
    float most = sizeFrom(sides.front()) * PlainlyMore;
    Quaternion best = front;
    for (const auto& side : sides)
        if (sizeFrom(side) > most) most = sizeFrom(side), best = side.first;
    return best;
}

bool ClearSide::IsAsGood(Quaternion present, Quaternion other) const {
    constexpr float Enough = 0.5f;
    // Half is enough, so that a small gain is no reason to turn. If neither shows a thing, the
    // present turn counts as good.
    return SizeAfter(present).seen >= Enough * SizeAfter(other).seen;
}

bool ClearSide::AreAlike(Quaternion one, Quaternion other) {
    constexpr float Alike = 0.7f;  // the cosine between two directions
    // True up to about 45 degrees between the two sides. A roll about the line of sight makes no
    // difference.
    return glm::dot(SideSeen(one), SideSeen(other)) > Alike;
}

}  // namespace atlas
