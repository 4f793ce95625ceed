// What of a chapter lies before the chosen structure steps aside whenever the camera has come to rest, until most of
// the structure is seen. It is back when another one is chosen.
#pragma once

#include <functional>

#include "engine/scene/Routine.h"
#include "state/ModelObjects.h"

namespace atlas {

class ClearedWay {
public:
    using MayStepAside = std::function<bool(const ModelObjectPtr&)>;

    explicit ClearedWay(const engine::Object& list) : _list(list) {}  // ends with it
    void Keep(ModelObjectList chosen, MayStepAside mayStepAside);
    void End();  // what has stepped aside stays there

private:
    engine::Routine Watch(ModelObjectList chosen, MayStepAside mayStepAside);
    void Clear(const ModelObjectList& chosen, const MayStepAside& mayStepAside);

    const engine::Object& _list;
    ModelObjectList _aside;
    engine::RoutineHandle _doWatch;
};

}  // namespace atlas
