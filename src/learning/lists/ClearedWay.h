// What of a chapter lies before the chosen structure fades, until most of that is seen. It does so when the structure
// is chosen and when the camera has flown to something; a turn by hand changes nothing. It is back when another one is
// chosen.
#pragma once

#include "common/BodySystems.h"
#include "engine/scene/Routine.h"
#include "state/ModelObjects.h"

namespace atlas {

class ClearedWay {
public:
    explicit ClearedWay(const engine::Object& list) : _list(list) {}  // ends with it
    void Keep(ModelObjectList chosen);
    void End();  // what has stepped aside stays there

private:
    engine::Routine Watch(ModelObjectList chosen);
    void PutBack();
    void Clear(const ModelObjectList& chosen);
    void Fade(const ModelObjectList& objects);

    const engine::Object& _list;
    ModelObjectList _aside;
    engine::RoutineHandle _doWatch;
};

}  // namespace atlas
