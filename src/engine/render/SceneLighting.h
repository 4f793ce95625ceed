// The light that comes from all around: sky, ambient light, reflections. Values can be read at once; Update applies a
// change to the picture.
#pragma once

#include <memory>

#include "engine/base/Color.h"
#include "engine/scene/Object.h"

namespace engine {

class CubeMap;
class Material;

enum class AmbientSource { Skybox, Color };
enum class ReflectionSource { Skybox, CubeMap };

struct LightingValues {
    std::shared_ptr<Material> skybox;  // null: a soft studio
    AmbientSource ambientSource = AmbientSource::Skybox;
    Color ambientColor{0.6f, 0.6f, 0.6f};  // for the source Color
    float ambientIntensity = 1;
    ReflectionSource reflectionSource = ReflectionSource::Skybox;
    std::shared_ptr<CubeMap> reflectionCubeMap;
    float reflectionIntensity = 1;
    int reflectionBounces = 1;  // how often light is thrown to and fro; 0: no reflections
};

class SceneLighting {
public:
    static LightingValues& Values();
    static void Update();
};

BOOST_DESCRIBE_ENUM(AmbientSource, Skybox, Color)
BOOST_DESCRIBE_ENUM(ReflectionSource, Skybox, CubeMap)

}  // namespace engine
