// The one component of its class in the model scene, searched for at the first use; null where there is none.
#pragma once

#include "engine/scene/Scene.h"

namespace atlas {

template <class T>
T* SceneInstance() {
    static engine::Ref<T> instance;
    if (!instance) instance = engine::FindFirst<T>();
    return instance.Get();
}

}  // namespace atlas
