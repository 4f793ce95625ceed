/*
 * Keeps pose, layers and looks of a scene while others pass before it, and puts them back in two
 * steps, MoveBack for the pose and ComeBack for the rest. Living instances are listed in order of
 * creation, which lets the static functions find the user's own scene beneath several.
 */
#include "interaction/isolation/SceneBehind.h"

#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/model/BodyModelManager.h"
#include "engine/base/Single.h"
#include "engine/render/Camera.h"
#include "interaction/camera/CameraController.h"
#include "interaction/camera/ScenePose.h"

namespace atlas {

namespace {

struct Holder {
    std::vector<SceneBehind*> scenes;  // the user's own is the first that is there
};
std::vector<SceneBehind*>& Scenes() { return engine::Single<Holder>::Instance().scenes; }

void MarkOnly(const ModelObjectList& selected) {
    std::unordered_set<const ModelObject*> marked;
    for (const ModelObjectPtr& object : selected) marked.insert(object.get());
    for (const auto& [id, object] : BodyModelManager::Instance().GetBodyModel().ModelObjects) {
        const SelectionType type = object->GetSelectionType();
        // Changes the mark and keeps the type beneath it, so selecting does not alter how an
        // object is otherwise shown.
        const SelectionType wanted = WithMark(WithoutMark(type), marked.contains(object.get()));
        if (object->IsFinalBodyObject() && type != wanted)
            object->SetSelectionType(ModelObjectMaterialSetter::Instance(), wanted);
    }
}

}  // namespace

// Members are initialised in the order of their declaration: pose and layers are read before the
// passing scene opens.
SceneBehind::SceneBehind(PassingScene::Colors colors)
    : _pose(TakeOverMoves()), _layers(BodyModelManager::Instance().GetBodySystemVisibilityState()), _passing(colors) {
    Scenes().push_back(this);
}

SceneBehind::~SceneBehind() { std::erase(Scenes(), this); }

void SceneBehind::MoveBack(const ModelObjectList& pivotObjects) const {
    if (!IsThere()) return;
    MoveBackTo(_pose, pivotObjects);
}

void SceneBehind::ComeBack(const SharedModelObjects& selected) {
    if (!IsThere()) return;
    // The passing scene ends first, so that the marks are set on the types in force after it. The
    // selection state follows with the layers recorded at the start.
    _passing.End();
    MarkOnly(*selected);
    BodyModelManager& body = BodyModelManager::Instance();
    body.RefreshRegionVisibility();
    body.SetSelectionState(std::make_shared<const SelectionState>(nullptr, selected, _layers));
}

SceneBehind* SceneBehind::Own() {
    // The oldest entry whose passing scene is still open; those that have ended are skipped.
    const auto own = std::ranges::find_if(Scenes(), &SceneBehind::IsThere);
    return own == Scenes().end() ? nullptr : *own;
}

SceneSetup SceneBehind::Pose() {
    const SceneBehind* own = Own();
    return own ? own->_pose : LastingPose();
}

void SceneBehind::MoveCamera(engine::Vector3 place) {
    if (SceneBehind* own = Own()) {
        // Something stands before the user's scene, so the place is only noted and takes effect
        // when that scene moves back.
        own->_pose.cameraPosition = place;
        return;
    }
    CameraController::FinishMoves();
    SceneSetup pose = LastingPose();
    pose.cameraPosition = place;
    Take(pose);
}

SelectionState::Visibility SceneBehind::Layers() {
    const SceneBehind* own = Own();
    return own ? own->_layers : BodyModelManager::Instance().GetBodySystemVisibilityState();
}

}  // namespace atlas
