// Shows one of several levels of detail, by how high the object stands in the picture.
#pragma once

#include <vector>

#include "engine/render/Renderer.h"

namespace engine {

class Camera;

// Drawn from this share of the picture's height up, until a finer level takes over.
struct LodLevel {
    float screenHeight = 0;
    std::vector<Ref<Renderer>> renderers;
    BOOST_DESCRIBE_CLASS(LodLevel, (), (screenHeight, renderers), (), ())
};

class LodGroup final : public Component {
public:
    // The finest first.
    const std::vector<LodLevel>& Levels() const { return _levels; }
    void SetLevels(std::vector<LodLevel> levels);

    // The level that the camera draws at this moment; -1 below the last one's height.
    int LevelFor(const Camera& camera) const;

    void OnEnabled() override;
    void OnDisabled() override;

    BOOST_DESCRIBE_CLASS(LodGroup, (Component), (), (), (_levels))

private:
    void Bind();
    void Release();
    float HeightIn(const Camera& camera) const;

    std::vector<LodLevel> _levels;
};

}  // namespace engine
