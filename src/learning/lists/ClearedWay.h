// What of a chapter lies before the chosen structure fades whenever the view has come to rest, until most of the
// structure is seen. It is back when another one is chosen, or does not lie before it any more.
#pragma once

#include <functional>

#include "common/BodySystems.h"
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
    void PutBack();
    void Clear(const ModelObjectList& chosen, const MayStepAside& mayStepAside);
    void Fade(const ModelObjectList& objects);

    const engine::Object& _list;
    ModelObjectList _aside;
    engine::RoutineHandle _doWatch;
};

}  // namespace atlas
