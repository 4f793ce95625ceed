/*
 * Hands out one shared set of values by reference; Update only marks the environment as changed.
 */
#include "engine/render/SceneLighting.h"

#include "engine/base/Single.h"
#include "engine/render/gpu/Environment.h"

namespace engine {

LightingValues& SceneLighting::Values() { return Single<LightingValues>::Instance(); }
void SceneLighting::Update() { Environment::Instance().MarkChanged(); }

}  // namespace engine
