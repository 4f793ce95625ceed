/*
 * Draws highlights and the selection over the finished picture of a camera. Add gives a node an
 * overlay with its own material from a pool and returns a handle; Remove takes one handle or the
 * whole node away and puts the materials back into the pool. After each camera, OnAfterCamera
 * gathers the selected meshes it draws, compares sizes and decides whether the selection or the
 * highlights come first. Both are drawn in passes of masks, fills and outlines, for which the
 * meshes carry smoothed normals in their third UV set.
 */
#include "body/looks/HighlightRenderer.h"

#include <unordered_map>

#include "body/looks/ShaderManager.h"
#include "body/looks/Sight.h"
#include "common/CodeUtils.h"
#include "common/Constants.h"
#include "engine/base/Single.h"
#include "engine/render/Camera.h"
#include "engine/render/Overlay.h"
#include "engine/render/Pulse.h"
#include "engine/scene/Scene.h"
#include "state/UIStateManager.h"

namespace atlas {

REGISTER_CLASS(HighlightRenderer);

using engine::Color;
using engine::Vector3;

namespace {

constexpr Color SelectionColor{0.07f, 0.72f, 0.55f, 1};

// Paler and brighter than the overlay; brighter than white is allowed.
Color OutlineFor(Color color) {
    // A colour with saturation 0.2 and value 0.9 becomes one with 0 and 1.2: the saturation is
    // stopped at zero, the value is not limited.
    float hue = 0, saturation = 0, value = 0;
    color.ToHSV(hue, saturation, value);
    return Color::FromHSV(hue, std::max(saturation - 0.3f, 0.0f), value + 0.3f);
}

struct PositionHash {
    std::size_t operator()(const Vector3& p) const {
        // Zero and minus zero are equal but differ in their bits. Both are hashed as plain zero,
        // because equal keys must have equal hashes.
        const auto bits = [](float value) { return std::bit_cast<std::uint32_t>(value == 0 ? 0 : value); };
        return (bits(p.x) * 73856093u) ^ (bits(p.y) * 19349663u) ^ (bits(p.z) * 83492791u);
    }
};

// The ways in which an outline leaves the mesh: vertices at one place share theirs, so that it does not tear at edges.
std::vector<Vector3> SmoothNormals(const engine::Mesh& mesh) {
    std::unordered_map<Vector3, std::pair<Vector3, int>, PositionHash> sums;
    const auto& positions = mesh.Positions();
    std::vector<Vector3> normals = mesh.Normals();
    // The first pass only adds up, and the second writes, since a shared direction is known only
    // when all vertices at its place have been seen. Only exactly equal positions count as one
    // place.
    for (std::size_t i = 0; i < normals.size(); ++i) {
        auto& [sum, count] = sums[positions[i]];
        sum += normals[i];
        ++count;
    }
    for (std::size_t i = 0; i < normals.size(); ++i) {
        const auto& [sum, count] = sums[positions[i]];
        // A vertex alone at its place keeps its normal as it is.
        if (count > 1) normals[i] = engine::Normalize(sum);
    }
    return normals;
}

// Kept with the mesh, so that highlighting it again costs nothing.
void PrepareForOutline(engine::Mesh& mesh) {
    // One entry for each normal is the sign that the mesh is prepared, so other data of that
    // length in this UV set would be taken for directions.
    if (mesh.UV3().size() != mesh.Normals().size()) mesh.SetUV3(SmoothNormals(mesh));
}

// Half the diagonal of the largest single box, not of all together: extents of 3, 4 and 0 give 5.
// Renderers that are gone are skipped, and an empty list gives 0.
template <class Meshes>
float SizeOf(const Meshes& meshes) {
    float largest = 0;
    for (const auto& mesh : meshes)
        if (mesh) largest = std::max(largest, glm::length(mesh->WorldBounds().extents));
    return largest;
}

float AlphaNow(const HighlightRenderer::RenderSettings& settings) {
    if (!settings.Flicker) return settings.Color.a;
    const HighlightRenderer::FlickerSettings& flicker = *settings.Flicker;
    const float beat = engine::TimeWithinBeat(2 / flicker.Speed) * flicker.Speed;
    const float strength = 1 - std::abs(beat - 1);
    return flicker.MinimumAlpha + std::max(flicker.MaximumAlpha - flicker.MinimumAlpha, 0.0f) * strength;
}

}  // namespace

HighlightRenderer& HighlightRenderer::Instance() {
    struct Found {
        engine::Ref<HighlightRenderer> instance;
    };
    // The reference turns null when the renderer is destroyed. Then one is looked for in the
    // scene, and only if there is none is a new node made.
    engine::Ref<HighlightRenderer>& instance = engine::Single<Found>::Instance().instance;
    if (!instance) instance = engine::FindFirst<HighlightRenderer>(true);
    if (!instance) {
        engine::Node* node = engine::Node::Create("HighlightRenderer");
        CodeUtils::KeepAcrossSceneLoads(node);
        instance = node->Add<HighlightRenderer>();
    }
    return *instance;
}

void HighlightRenderer::OnCreated() {
    constexpr std::array shaders{"Somavista/Highlight", "Somavista/Highlight Always", "Somavista/Highlight Seethrough"};
    // The order matters: the material index given to Add is the place in this list.
    for (std::size_t i = 0; i < shaders.size(); ++i) _overlays[i] = std::make_shared<engine::Material>(shaders[i]);
    _seenMask = std::make_shared<engine::Material>("Custom/Outline Mask");
    // This mask and _outlineMask share a shader and differ in the depth test: this one marks only
    // what is in view, the other the whole shape.
    _seenMask->SetInt("_ZTest", 4);  // what nothing covers
    _inside = std::make_shared<engine::Material>("Custom/Inside");
    _inside->SetColor(SelectionColor);
    _outlineMask = std::make_shared<engine::Material>("Custom/Outline Mask");
    _outlineFill = std::make_shared<engine::Material>("Custom/Outline Fill");
    _selectionOutline = std::make_shared<engine::Material>("Custom/Outline Fill");
    for (const auto& outline : {_outlineMask, _outlineFill, _selectionOutline}) outline->SetInt("_ZTest", 8);  // always
    _outlineFill->SetFloat("_OutlineWidth", 0.4f);
    _selectionOutline->SetFloat("_OutlineWidth", 0.2f);
    _selectionOutline->SetColor("_OutlineColor", SelectionColor);
}

HighlightRenderer::Handle HighlightRenderer::Add(engine::Node* node, Color color, int materialIndex,
                                                 std::optional<FlickerSettings> flicker) {
    if (!node) return nullptr;
    // The overlays copied below are made in OnCreated, so this has to come first.
    EnsureCreated();
    auto& pool = _materialPool.at(static_cast<std::size_t>(materialIndex));
    // Each highlight needs a material to itself, because colour and alpha are set on it and
    // several can be shown at once. A copy is made only when none has been given back.
    if (pool.empty()) pool.push_back(_overlays[static_cast<std::size_t>(materialIndex)]->Copy());
    auto settings = std::make_shared<RenderSettings>();
    settings->Material = pool.back();
    pool.pop_back();
    settings->Material->SetColor(color);
    settings->Index = materialIndex;
    settings->Flicker = flicker;
    settings->Color = color;
    settings->Outline = OutlineFor(color);
    for (engine::MeshRenderer* renderer : node->GetAllBelow<engine::MeshRenderer>()) {
        const int layer = renderer->GetNode()->Layer();
        // Pins may hang below the node but are not part of its shape, so they get no overlay.
        if (!renderer->SharedMesh() || layer == LayerMapping::CustomPins || layer == LayerMapping::LandmarkPins)
            continue;
        PrepareForOutline(*renderer->SharedMesh());
        settings->Renderers.emplace_back(renderer);
    }
    // A node has one entry, however many highlights it wears; a second Add appends to it.
    Highlighted* known = Find(node);
    (known ? *known : _toRender.emplace_back(Highlighted{node, {}})).settings.push_back(settings);
    return settings;
}

// A null handle means all highlights of the node, and the entry goes with them.
void HighlightRenderer::Remove(engine::Node* node, const Handle& settings) {
    Highlighted* known = node ? Find(node) : nullptr;
    if (!known) return;
    if (settings) {
        // Only a handle that was really in the list gives its material back. Removing it twice
        // would otherwise put the material into the pool twice, and two highlights would share it.
        if (std::erase(known->settings, settings) > 0) GiveBack(*settings);
        return;
    }
    for (const Handle& each : known->settings) GiveBack(*each);
    // Find returns a pointer into the vector, so the distance from its start is the index. Nothing
    // may be added to the vector in between.
    _toRender.erase(_toRender.begin() + (known - _toRender.data()));
}

void HighlightRenderer::GiveBack(const RenderSettings& settings) {
    _materialPool[static_cast<std::size_t>(settings.Index)].push_back(settings.Material);
}

// Returns no materials to the pool. They go when their last handle does, and Add makes new copies
// as needed.
void HighlightRenderer::Clear() { _toRender.clear(); }

// The pointer holds only until entries are added or removed.
HighlightRenderer::Highlighted* HighlightRenderer::Find(const engine::Node* node) {
    const auto found =
        std::find_if(_toRender.begin(), _toRender.end(), [&](const Highlighted& entry) { return entry.node == node; });
    return found == _toRender.end() ? nullptr : &*found;
}

// A node that is itself switched off counts as not highlighted, though its entry stays.
bool HighlightRenderer::IsHightlightRendering(const engine::Node* node) const {
    return node && node->ActiveSelf() && std::any_of(_toRender.begin(), _toRender.end(), [&](const Highlighted& entry) {
               return entry.node == node;
           });
}

HighlightRenderer::Selection HighlightRenderer::SeenSelection(const engine::Camera& camera) {
    Selection seen;
    if (ShaderManager::Instance().GetOverride(MaterialLoader::MaterialType::Selected) ==
        MaterialLoader::MaterialType::Unknown)
        return seen;  // it is not to be seen
    // The meshes are plain pointers, gathered anew for each camera and not kept beyond its
    // drawing. Those of the skin are listed twice, so that DrawSelection can tell them apart.
    const auto add = [&](const ModelObject& object) {
        for (const auto& renderer : object.GetRenderers())
            if (auto* mesh = dynamic_cast<engine::MeshRenderer*>(renderer.Get());
                mesh && mesh->SharedMesh() && camera.Draws(*mesh)) {
                seen.meshes.push_back(mesh);
                if (object.GetParentSystemType() == BodySystemsType::Integumentary) seen.skin.insert(mesh);
            }
    };
    for (const ModelObjectPtr& object : UIStateManager::CurrentBodySelection().Selected())
        if (Sight::LookOf(*object).IsSelected()) add(*object);
    return seen;
}

// What others cover of them is filled, so that one sees what lies there, and the nearest of them stays before the rest.
// All of them are marked before any outline is drawn, so that it goes around a group and not through it.
void HighlightRenderer::DrawSelection(engine::Camera& camera, Selection selection) {
    auto& [selected, skin] = selection;
    const Vector3 eye = camera.GetNode()->Position();
    // Nearest first, so that the marks of a near shape are there before a farther one is drawn.
    std::ranges::stable_sort(
        selected, {}, [&](const engine::MeshRenderer* mesh) { return glm::distance(mesh->WorldBounds().center, eye); });
    // The materials form the outer loop: each pass goes over all shapes before the next begins.
    // First what is in view is marked, then the covered rest is filled, then whole shapes are
    // marked, and last the outlines follow.
    for (const auto& material : {_seenMask, _inside, _outlineMask, _selectionOutline})
        for (engine::MeshRenderer* shape : selected) {
            PrepareForOutline(*shape->SharedMesh());
            // The skin gets its marks and its outline but no fill.
            if (material == _inside && skin.contains(shape)) continue;
            if (const engine::Mesh* mesh = shape->MeshFor(camera))
                engine::Overlay::DrawMesh(*mesh, shape->Placement(), *material);
        }
}

// Equal sizes do not count as larger. With nothing selected the size is 0 and almost any highlight
// is larger, which does no harm, as DrawSelection then has nothing to draw.
bool HighlightRenderer::HasLargerThan(const Selection& selection) const {
    const float size = SizeOf(selection.meshes);
    for (const Highlighted& entry : _toRender)
        for (const Handle& settings : entry.settings)
            if (SizeOf(settings->Renderers) > size) return true;
    return false;
}

// Nothing of the selection is drawn over what has been marked before. So it comes after what is smaller, as an artery
// within a selected muscle, and before what is larger, as the skull around a selected gland.
void HighlightRenderer::OnAfterCamera(engine::Camera& camera) {
    // Nodes may have been destroyed since the last frame; their entries go before sizes are
    // compared and anything is drawn.
    std::erase_if(_toRender, [](const Highlighted& entry) { return !entry.node; });
    const Selection selection = SeenSelection(camera);
    const bool isWithinLarger = HasLargerThan(selection);
    if (isWithinLarger) DrawSelection(camera, selection);
    DrawHighlights(camera);
    if (!isWithinLarger) DrawSelection(camera, selection);
}

void HighlightRenderer::DrawHighlights(engine::Camera& camera) {
    for (const Highlighted& entry : _toRender)
        for (const Handle& settings : entry.settings) {
            settings->Material->SetColor(settings->Color.WithAlpha(AlphaNow(*settings)));
            // One fill material serves all highlights, so its colour must be set anew before each
            // of them is drawn. The overlay material set above belongs to this highlight alone.
            _outlineFill->SetColor("_OutlineColor", settings->Outline);
            for (const auto& material : {_outlineMask, _outlineFill, settings->Material}) {
                // Spans all renderers of one pass and ends before the next material, so the parts
                // of a highlight are handled as a unit.
                const engine::Overlay::Together together;
                for (const auto& renderer : settings->Renderers)
                    if (const engine::Mesh* mesh =
                            renderer && camera.Draws(*renderer) ? renderer->MeshFor(camera) : nullptr)
                        engine::Overlay::DrawMesh(*mesh, renderer->Placement(), *material);
            }
        }
}

}  // namespace atlas
