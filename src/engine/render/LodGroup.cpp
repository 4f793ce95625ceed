/*
 * Chooses a level of detail by comparing the object's height in the picture with each level's
 * threshold. Binding writes this group and a level number into the listed renderers, and releasing
 * takes the group out again. The links therefore have to be released before the list is replaced.
 */
#include "engine/render/LodGroup.h"

#include "engine/render/Camera.h"
#include "engine/render/QualitySettings.h"
#include "engine/scene/Places.h"

namespace engine {

REGISTER_CLASS(LodGroup);

void LodGroup::OnEnabled() { Bind(); }
void LodGroup::OnDisabled() { Release(); }

void LodGroup::SetLevels(std::vector<LodLevel> levels) {
    Release();
    _levels = std::move(levels);
    // While disabled the levels are only stored; OnEnabled binds them later.
    if (IsActiveAndEnabled()) Bind();
}

void LodGroup::Bind() {
    Places::Changed();
    for (std::size_t level = 0; level < _levels.size(); ++level)
        for (const Ref<Renderer>& renderer : _levels[level].renderers) {
            if (!renderer) continue;
            renderer->_lodGroup = this;
            renderer->_lodLevel = static_cast<int>(level);
        }
}

void LodGroup::Release() {
    Places::Changed();
    // A renderer that another group has bound since keeps that link.
    for (const LodLevel& level : _levels)
        for (const Ref<Renderer>& renderer : level.renderers)
            if (renderer && renderer->_lodGroup == this) renderer->_lodGroup = nullptr;
}

int LodGroup::LevelFor(const Camera& camera) const {
    if (_levels.empty()) return -1;
    const float height = HeightIn(camera) * QualitySettings::Values().lodBias;
    for (std::size_t level = 0; level < _levels.size(); ++level)
        if (height >= _levels[level].screenHeight)
            return std::min(static_cast<int>(level), std::max(QualitySettings::Values().maximumLodLevel, 0));
    return -1;
}

// The share of the picture's height that the finest level's box takes.
float LodGroup::HeightIn(const Camera& camera) const {
    // Reads the first level unchecked, so the caller must have ruled out an empty list.
    std::optional<Bounds> box;
    for (const Ref<Renderer>& renderer : _levels[0].renderers) {
        if (!renderer) continue;
        if (box)
            box->Encapsulate(renderer->WorldBounds());
        else
            box = renderer->WorldBounds();
    }
    if (!box) return 0;
    const float distance = glm::distance(box->center, camera.GetNode()->Position());
    // The camera may stand at the box's very centre; the near distance then keeps the divisor from
    // shrinking to nothing.
    const float halfHeight = camera.HalfHeight(std::max(distance, camera.Near()));
    return std::max({box->extents.x, box->extents.y, box->extents.z}) / halfHeight;
}

}  // namespace engine
