// The user's own scene, while an isolation or a chapter stands before it: how every structure looks, the layers, and
// the pose. It comes back as it was.
#pragma once

#include "body/looks/PassingView.h"
#include "common/GlobalState.h"
#include "state/SelectionState.h"

namespace atlas {

class SceneBehind {
public:
    // Moves under way end, and count as if they had arrived.
    explicit SceneBehind(PassingScene::Colors colors);
    ~SceneBehind();
    SceneBehind(const SceneBehind&) = delete;
    SceneBehind& operator=(const SceneBehind&) = delete;

    // Home or an ePoster may have taken its place.
    bool IsThere() const { return _passing.IsOpen(); }
    void MoveBack(const ModelObjectList& pivotObjects) const;
    // The selection of now gets the mark of that.
    void ComeBack(const SharedModelObjects& selected);

    // Of the scene that is the user's own, whether something stands before it or not.
    static SceneSetup Pose();
    static SelectionState::Visibility Layers();
    static void MoveCamera(engine::Vector3 place);

private:
    static SceneBehind* Own();

    SceneSetup _pose;
    SelectionState::Visibility _layers;
    PassingScene _passing;
};

}  // namespace atlas
