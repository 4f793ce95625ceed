// What a draft draws together, though it wears many materials.
#include "engine/app/Clock.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawLists.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/Renderer.h"
#include "engine/render/Screen.h"
#include "engine/render/gpu/CameraPainter.h"
#include "engine/render/gpu/Environment.h"
#include "engine/render/gpu/GpuMesh.h"
#include "engine/render/gpu/MaterialState.h"
#include "engine/render/gpu/Uniforms.h"

namespace engine {

namespace {

constexpr DrawState Veil{
    .sourceBlend = BlendFactor::SourceAlpha, .targetBlend = BlendFactor::OneMinusSourceAlpha, .writesDepth = false};

// Draws surfaces that bring what they are made of.
const Material& Worn(const DrawState& state) {
    const auto make = [](const DrawState& like) {
        auto material = std::make_unique<Material>("Internal/Worn");
        material->SetInt("_SrcBlend", static_cast<int>(like.sourceBlend));
        material->SetInt("_DstBlend", static_cast<int>(like.targetBlend));
        material->SetInt("_ZWrite", like.writesDepth);
        return material;
    };
    static const auto solid = make({}), seeThrough = make(Veil);
    return state == Veil ? *seeThrough : *solid;
}

}  // namespace

// Each change of material takes more time than the pixels that lie behind nearer surfaces.
void CameraPainter::GroupForDraft() {
    constexpr double Seconds = 0.002;  // for what nobody made ready
    const double end = Clock::Stopwatch() + Seconds;
    if (_lastDraft->number > 0 && _lastDraft->hasTriedOut)  // not at the start, when somebody waits
        for (const std::vector<Drawn>* list : {&_solid, &_seeThrough})
            for (const auto& [item, seen] : *list)
                if (seen->draft.isTiny || list == &_seeThrough)
                    _seen[static_cast<std::size_t>(item->renderer)].worn =
                        WornIn(*item, *seen->mesh, *seen->known, end);
    const auto order = [](const Drawn& drawn) {
        const auto& [item, seen] = drawn;
        const int layerOnTop = item->layer < seen->mesh->PartCount() ? 0 : item->layer;
        return std::tuple(item->queue, layerOnTop, seen->worn ? -1 : item->firstWearer, seen->object);
    };
    std::ranges::stable_sort(_solid, {}, order);
    JoinNeighbours(_solid);
    JoinNeighbours(_seeThrough);
}

// It draws as most do.
bool CameraPainter::CanBeWorn(const Material& material) {
    const bool isSolid = material.EffectiveQueue() <= LastSolidQueue;
    return MaterialState::StateOf(material) == (isSolid ? DrawState() : Veil) && WornColors::CanTell(material);
}

// Null when it has to be drawn by itself.
const std::vector<WornVertex>* CameraPainter::WornIn(const DrawItem& item, const GpuMesh& mesh, DraftedRenderer& known,
                                                     double end) {
    return known.isOrdinary ? known.worn.Of(mesh, *item.material, Clock::Stopwatch() < end) : nullptr;
}

// While nothing changes, so that the next move does not begin with it.
void CameraPainter::PrepareDraft() {
    if (_lastDraft->isPrepared) return;
    if (!std::exchange(_lastDraft->hasTriedOut, true)) return TryOut();
    constexpr double Seconds = 0.002;
    const double end = Clock::Stopwatch() + Seconds;
    const DrawLists& lists = DrawLists::Instance();
    FollowLists();
    for (const std::vector<DrawItem>* list : {&lists.Solid(), &lists.SeeThrough()})
        for (const DrawItem& item : *list) {
            Renderer& renderer = *lists.Renderers()[static_cast<std::size_t>(item.renderer)];
            const Mesh* mesh = _camera.Draws(renderer) ? renderer.MeshFor(_camera) : nullptr;
            if (!mesh || mesh->TriangleCount() == 0) continue;
            DraftedRenderer& known = *_lastDraft->inLists[static_cast<std::size_t>(item.renderer)];
            LookAt(known, renderer, *mesh);
            WornIn(item, GpuMesh::Of(*mesh), known, end);
            if (Clock::Stopwatch() > end) return;
        }
    _lastDraft->isPrepared = true;
}

// What draws the next draft is compiled at its first use, which takes longer than a frame. Nothing is seen of this one.
void CameraPainter::TryOut() {
    const FrameKeeper keeper;
    _frame = {_target->FrameName(), _target->Width(), _target->Height()};
    Environment::Instance().Fill(_values);
    MakeCurrent();
    Uniforms::SetObject(Matrix4(1));
    MaterialState::SetShading(Shading::Coarse);
    for (const DrawState& state : {DrawState(), Veil}) {
        MaterialState::Use(Worn(state));
        DraftTriangles::DrawPoint();
    }
    MaterialState::SetShading(Shading::Whole);
}

// Solid surfaces keep to their own placement, so that whatever lies on them finds exactly their depths.
void CameraPainter::JoinNeighbours(const std::vector<Drawn>& list) {
    const Seen* first = nullptr;
    for (const auto& [item, known] : list) {
        if (!known->worn)
            first = nullptr;
        else if (!first || (&list == &_solid && first->object != known->object))
            first = known;
        _seen[static_cast<std::size_t>(item->renderer)].first = first;
    }
}

// Up to the first that isn't among them. Their triangles lie side by side.
CameraPainter::DrawnIterator CameraPainter::DrawTogether(DrawnIterator from, DrawnIterator end) const {
    const Seen& first = *from->seen;
    const DrawState& state = MaterialState::StateOf(*from->item->material);
    DraftTriangles::Range all{PickedOf(*from->item, first).first, 0};
    for (; from != end && from->seen->first == &first; ++from) all.count += PickedOf(*from->item, *from->seen).count;
    if (all.count == 0) return from;
    Uniforms::UseObject(first.object);
    MaterialState::SetShading(Shading::Coarse);
    MaterialState::Use(Worn(state));
    DraftTriangles::DrawTogether(all, TrianglesAtOnce);
    Graphics::Statistics().triangles += all.count / 3;
    ++Graphics::Statistics().drawCalls;
    return from;
}

}  // namespace engine
