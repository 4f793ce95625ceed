// What a draft does without: detail that its pixels are too large to show, and triangles that nobody sees.
#include "engine/base/AllCores.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawLists.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "engine/render/gpu/CameraPainter.h"
#include "engine/render/gpu/GpuMesh.h"
#include "engine/render/gpu/MaterialState.h"
#include "engine/scene/Node.h"

namespace engine {

namespace {

bool IsPlain(const Material& material) {
    const DrawState& state = MaterialState::StateOf(material);
    return (state.depthTest == DepthTest::Less || state.depthTest == DepthTest::LessOrEqual) &&
           state.stencil == Shader::Stencil::None && !material.GetShader()->DrawsCovered();
}

template <class Condition>
bool AreAll(const MaterialList& materials, Condition condition) {
    return std::ranges::all_of(materials, [&](const auto& material) { return !material || condition(*material); });
}

// As the letters on a scan of few triangles.
bool IsPainted(const MaterialList& materials, int triangleCount) {
    constexpr std::int64_t LeastPixels = 512 * 512, PixelsForATriangle = 100;
    const std::int64_t most = std::max(LeastPixels, PixelsForATriangle * triangleCount);
    return !AreAll(materials, [&](const Material& material) { return MaterialState::LargestColors(material) <= most; });
}

}  // namespace

// Keeps what is known of each renderer beside its place in the lists, and forgets those that are drawn no more.
void CameraPainter::FollowLists() const {
    const DrawLists& lists = DrawLists::Instance();
    if (std::exchange(_lastDraft->lists, lists.Version()) == lists.Version()) return;
    std::unordered_map<std::uint64_t, DraftedRenderer> before = std::exchange(_lastDraft->renderers, {});
    _lastDraft->inLists.clear();
    for (const Renderer* renderer : lists.Renderers()) {
        auto known = before.extract(renderer->Number());
        DraftedRenderer& kept = known ? _lastDraft->renderers.insert(std::move(known)).position->second
                                      : _lastDraft->renderers[renderer->Number()];
        kept.versions = 0;
        _lastDraft->inLists.push_back(&kept);
    }
    _lastDraft->depths.Forget();
}

// What shows through others, or is made of lines, is drawn whole. A texture does not fit the coarser triangles where
// its pieces meet, so they are for what takes its colours at the vertices. Parts and paint keep to exact places, too:
// further layers need all triangles.
void CameraPainter::LookAt(DraftedRenderer& known, const Renderer& renderer, const Mesh& mesh) {
    const MaterialList& materials = renderer.SharedMaterials();
    std::uint64_t versions = mesh.Version();
    for (const auto& material : materials) versions = versions * 31 + (material ? material->Version() : 0);
    if (std::exchange(known.versions, versions) == versions) return;
    ReadAhead(renderer);
    known.triangleCount = mesh.TriangleCount();
    known.canLeaveOut = AreAll(materials, &IsPlain) && std::ranges::all_of(mesh.SubMeshes(), [](const SubMesh& part) {
                            return part.topology == Topology::Triangles;
                        });
    known.isOneSided = AreAll(
        materials, [](const Material& material) { return MaterialState::StateOf(material).cull == CullMode::Back; });
    known.isPainted = IsPainted(materials, known.triangleCount);
    known.canBeCoarse = !known.isPainted && materials.size() <= mesh.SubMeshes().size() &&
                        AreAll(materials, &MaterialState::CanBeCoarse);
    known.showsThrough = materials[0] && materials[0]->EffectiveQueue() > LastSolidQueue;
    known.isOrdinary = known.canLeaveOut && !known.isPainted && mesh.SubMeshes().size() == 1 && materials.size() == 1 &&
                       materials[0] && CanBeWorn(*materials[0]);
}

// How large a pixel is there, in the world.
float CameraPainter::PixelAt(float depth) const {
    return 2 * _camera.HalfHeight(std::max(depth, 0.0f)) / (_camera.PixelSize().y * _draftShare);
}

// So tiny that shading their corners only loses nothing that an eye could follow. Goes by the pixels that the mesh's
// box covers on the average from all sides, which is a quarter of its surface.
bool CameraPainter::HasTinyTriangles(const Seen& seen, float leeway) const {
    if (seen.known->isPainted) return false;
    constexpr float PixelsForATriangle = 6;
    const Vector3 size = seen.shape->LocalBounds().extents * 2.0f * glm::length(Vector3(seen.placement[0]));
    const float covered = (size.x * size.y + size.y * size.z + size.z * size.x) / 2;
    const float pixel = PixelAt(seen.distance) * leeway;
    return covered < PixelsForATriangle * pixel * pixel * static_cast<float>(seen.known->triangleCount);
}

// No more triangles than the pixels show. A look holds until it is clearly wrong: nothing may be seen switching to and
// fro while the body turns.
DraftLook CameraPainter::DraftLookOf(const Seen& seen) const {
    constexpr float Leeway = 1.25f;
    DraftLook& look = seen.known->look;
    look.isTiny = HasTinyTriangles(seen, look.isTiny ? Leeway : 1 / Leeway);
    const float pixels = seen.known->showsThrough ? 3 : 1;
    const float error = look.isTiny && seen.known->canBeCoarse ? pixels * PixelAt(seen.front) : 0;
    look.level = std::clamp(look.level, seen.mesh->LevelWithin(error / Leeway, seen.placement),
                            seen.mesh->LevelWithin(error * Leeway, seen.placement));
    return look;
}

// How far things have moved against each other, in pixels of the last draft: no gap between two of them has grown by
// more.
float CameraPainter::MovedSinceLastDraft() const {
    const Vector2 size = Vector2(_target->Width(), _target->Height()) * _draftShare;
    Vector2 least(Infinity), most(-Infinity);
    for (const Seen& seen : _seen) {
        if (!seen.mesh || seen.draft.draft != _lastDraft->number) continue;
        for (const Vector3 corner : {seen.shape->LocalBounds().Min(), seen.shape->LocalBounds().Max()}) {
            const Vector4 now = _values.viewProjection * (seen.placement * Vector4(corner, 1));
            const Vector4 before = _lastDraft->viewProjection * (seen.draft.placement * Vector4(corner, 1));
            if (!(now.w > 0 && before.w > 0)) continue;
            const Vector2 moved = (Vector2(now) / now.w - Vector2(before) / before.w) * size / 2.0f;
            least = glm::min(least, moved);
            most = glm::max(most, moved);
        }
    }
    return least.x <= most.x ? glm::length(most - least) : 0;
}

// The lowest left one begins at zero.
Matrix4 CameraPainter::ToPixels(Vector2 size, Vector2 shift) const {
    const Vector3 half(size / 2.0f, 1);
    return glm::scale(glm::translate(Matrix4(1), {Vector2(half) + shift, 0}), half) * _values.viewProjection;
}

// On all cores, because the first picture of many structures waits for theirs.
void CameraPainter::MakeShapes() const {
    std::unordered_map<const GpuMesh*, const Seen*> missing;
    for (const Seen& seen : _seen)
        if (seen.mesh && !seen.mesh->HasShape(seen.draft.level)) missing.emplace(seen.mesh, &seen);
    const std::vector<std::pair<const GpuMesh*, const Seen*>> all(missing.begin(), missing.end());
    OnAllCores(all.size(),
               [&](std::size_t i) { all[i].first->ShapeOf(*all[i].second->shape, all[i].second->draft.level); });
}

// Gives it the next ranges. False when it is drawn whole, or has its ranges already.
bool CameraPainter::BeginPicking(const Drawn& drawn) {
    Seen& seen = _seen[static_cast<std::size_t>(drawn.item->renderer)];
    if (seen.firstPicked >= 0 || !seen.known->canLeaveOut) return false;
    seen.firstPicked = std::exchange(_pickedParts, _pickedParts + seen.mesh->PartCount());
    return true;
}

DraftTriangles::Turned CameraPainter::TurnedOf(const Drawn& drawn, const Matrix4& toPixels) const {
    const Seen& seen = *drawn.seen;
    return {.shape = &seen.mesh->ShapeOf(*seen.shape, seen.draft.level),
            .firstVertex = static_cast<unsigned>(seen.mesh->FirstVertex()),
            .isOneSided = seen.known->isOneSided,
            .isMirrored = glm::determinant(glm::mat3(seen.placement)) < 0,
            .toPixels = toPixels * seen.placement};
}

// For a whole picture: all that any of its pixels shows.
void CameraPainter::PickAllSeen(const std::vector<Drawn>& list, Vector2 shift) {
    if (!GpuContext::IsSoftware() || !_lastDraft) return;
    const Vector2 size(_target->Width(), _target->Height());
    const Matrix4 toPixels = ToPixels(size, shift);
    std::vector<DraftTriangles::Turned> shapes;
    for (Seen& seen : _seen) seen.firstPicked = -1;
    _pickedParts = 0;
    MakeShapes();
    for (const Drawn& drawn : list)
        if (IsWithinLimit(drawn.seen->area) && BeginPicking(drawn)) shapes.push_back(TurnedOf(drawn, toPixels));
    _picked = DraftTriangles::Pick(shapes, size, _lastDraft->depths);
}

void CameraPainter::PickTriangles() {
    DraftDepths& depths = _lastDraft->depths;
    const bool isFirst = _lastDraft->number == 0;  // somebody waits for it: nothing is made ready for later ones
    const bool knowsCover = depths.IsKnown() && depths.AllowFor(MovedSinceLastDraft());
    const Vector2 size = PictureStages::SizeOfDraft(_target->Area(), _draftShare);
    const Matrix4 toPixels = ToPixels(size, Vector2(0));
    std::vector<DraftTriangles::Turned> shapes;
    const auto pick = [&](const Drawn& drawn) {
        Seen& seen = _seen[static_cast<std::size_t>(drawn.item->renderer)];
        if (isFirst || !BeginPicking(drawn)) return;
        DraftTriangles::Turned shape = TurnedOf(drawn, toPixels);
        shape.worn = seen.worn;
        shape.isFirst = seen.first == &seen;
        if (seen.first && seen.first->object != seen.object)
            shape.toFirst = glm::inverse(seen.first->placement) * seen.placement;
        if (knowsCover && seen.draft.draft == _lastDraft->number) {
            const float behind = static_cast<float>(depths.Reach()) * PixelAt(seen.distance);
            shape.mayBeCovered = true;
            shape.toCells = depths.WorldToCells() * seen.draft.placement;
            shape.nearer = depths.WorldToCells() * (_values.cameraForward * behind);
        }
        shapes.push_back(shape);
    };
    _pickedParts = 0;
    if (!isFirst) MakeShapes();
    std::ranges::for_each(_solid, pick);
    std::ranges::for_each(_seeThrough, pick);
    _picked = DraftTriangles::Pick(shapes, size, depths);
    ++_lastDraft->number;
    _lastDraft->viewProjection = _values.viewProjection;
    for (const Seen& seen : _seen) {
        if (!seen.mesh) continue;
        seen.known->look.draft = _lastDraft->number;
        seen.known->look.placement = seen.placement;
    }
}

DraftTriangles::Range CameraPainter::PickedOf(const DrawItem& item, const Seen& seen) const {
    const int count = seen.mesh->PartCount();
    const auto range = [&](int part) { return _picked[static_cast<std::size_t>(seen.firstPicked + part)]; };
    if (item.layer < count) return range(item.layer);
    const DraftTriangles::Range last = range(count - 1);
    return {range(0).first, last.first + last.count - range(0).first};
}

}  // namespace engine
