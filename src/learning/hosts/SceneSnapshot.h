// The scene as it was before the learning lists began to hide and colour: the pose, and how each structure looked.
#pragma once

#include "body/model/ModelObject.h"
#include "interaction/camera/ScenePose.h"
#include "state/SelectionState.h"

namespace atlas {

class SceneSnapshot {
public:
    // Of the present scene. Moves under way end, and count as if they had arrived.
    SceneSnapshot();
    // What is `selected` gets the mark of that.
    void GiveBack(const ModelObjectList& selected) const;
    void MapModelObjects(const ModelObjectMapping& mapping);

private:
    struct Look {
        ModelObjectPtr object;
        SelectionType type;
        engine::Color color;
        float hue;
        SpecialSelection display;
        MemberPartPtr part;
        PartColors shownParts;
    };

    SceneSetup _pose;
    SelectionState::Visibility _layers;  // keys can change them meanwhile
    std::vector<Look> _looks;
};

}  // namespace atlas
