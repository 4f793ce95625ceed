// Ways of the main camera for tests that bring it before something: told as with the usual lens, they show the same
// through any other.
#pragma once

#include "common/GlobalState.h"
#include "engine/render/Camera.h"

inline engine::Vector3 WithOwnLens(engine::Vector3 way) {
    return way * engine::Vector3(1, 1, atlas::GlobalState::MainCamera()->FocalLength());
}
