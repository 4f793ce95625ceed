/*
 * Brings the model scene up and afterwards keeps the camera's home fitted to the screen. OnStart
 * runs SetUp inside a catch, so that an exception from the content, the body or the check between
 * them ends in LoadingScreen::GiveUp with its text as the reason. The pose found at the start is
 * stored in GlobalState, and MoveHome then shifts it, once during the start and again at each
 * change of resolution. The end of the component destroys the body's manager and its layers.
 */
#include "shell/start/OnStartupSetup.h"

#include "annotation/Annotations.h"
#include "annotation/pins/PinManager.h"
#include "body/filters/BodySystemLayersManager.h"
#include "body/looks/HighlightRenderer.h"
#include "body/model/BodyModelLoader.h"
#include "body/model/BodyModelManager.h"
#include "common/FrameRate.h"
#include "common/GlobalState.h"
#include "common/Tracking.h"
#include "content/registry/ContentWrapper.h"
#include "content/registry/HierarchyWrapper.h"
#include "engine/app/Device.h"
#include "engine/render/Camera.h"
#include "interaction/camera/ScenePose.h"
#include "interaction/isolation/SceneBehind.h"
#include "shell/start/LoadingScreen.h"
#include "ui/layout/UprightPlace.h"

namespace atlas {

REGISTER_CLASS(OnStartupSetup);

namespace {

// What the systems may hang on by mistake.
std::string StrangersIn(const BodyModelManager& body) {
    // Null without a body node, or without a loader on it. The text then stays empty and the
    // message of SetUp merely lacks this part.
    const auto* loader = body.BodyModelNode() ? body.BodyModelNode()->Get<BodyModelLoader>() : nullptr;
    std::string text;
    if (loader)
        for (const engine::Node* stranger : loader->Strangers())
            text += engine::Format("Its root \"{0}\" is no body system. ", stranger->Name());
    return text;
}

}  // namespace

bool OnStartupSetup::HasKnownStructure(const BodyModel& body, const HierarchyWrapper& hierarchies) {
    // An object counts only if it is final and has a hierarchy as well. One hit is enough, and an
    // empty model gives false.
    return std::ranges::any_of(body.ModelObjects, [&](const auto& entry) {
        return entry.second->IsFinalBodyObject() && hierarchies.GetObjectHierarchy(*entry.second);
    });
}

void OnStartupSetup::OnStart() {
    try {
        SetUp();
    } catch (const std::exception& error) {
        LoadingScreen::GiveUp(error.what());
    }
}

void OnStartupSetup::SetUp() {
    Tracking::Instance().Send(&ITrackingService::AppStart);
    engine::Device::SetTargetFrameRate(TARGET_FRAME_RATE);
    ContentWrapper::Instance();
    BodyModelManager& body = BodyModelManager::Instance();
    if (!HasKnownStructure(body.GetBodyModel(), HierarchyWrapper::Instance()))
        throw std::runtime_error(
            "The model holds no structure that the content database knows. " + StrangersIn(body) +
            "A bone, say, needs a mesh below the node \"skeletal\", and a row with the name of its node in "
            "hierarchy_skeleton: see docs/content.md");
    if (PinManager* pins = PinManager::Instance()) pins->LoadDataFromFile();
    HighlightRenderer::Instance();  // draws around what is selected
    // Comes before SetupStartupScene, which records the present pose: home would otherwise keep
    // the place from before the lens was allowed for.
    if (const engine::Camera* camera = GlobalState::MainCamera())
        camera->GetNode()->SetPosition(camera->ForLens(camera->GetNode()->Position()));
    SetupStartupScene();
    // Needs the pose stored just before, since it only adds to the camera position in it.
    MoveHome();
    GlobalState::OnResolutionChange().Add(this, [this](const DeltaResolution&) { MoveHome(); });
    // The model comes with everything switched on.
    body.SetBodySystemsVisibilityState(body.GetBodySystemVisibilityState(),
                                       {.forceIteratingOverAllObjects = true, .instantChange = true});
}

// For the screen as it stands now. A camera that has left home stays where it is, and so does one for which labels or
// pictures are arranged.
void OnStartupSetup::MoveHome() {
    GlobalState* state = GlobalState::Instance();
    const engine::Camera* camera = GlobalState::MainCamera();
    if (!camera || !state) return;
    // The phone is asked about first, so an upright phone takes the phone's shift and not the
    // upright one.
    const engine::Vector3 shift = camera->ForLens(GlobalState::IsPhone() ? _phoneCameraShift
                                                  : IsScreenUpright()    ? _uprightCameraShift
                                                                         : engine::Vector3(0));
    engine::Vector3& home = state->sceneSetup.cameraPosition;
    // Has to be asked before home changes. Afterwards the camera would no longer stand at home and
    // would be left behind.
    const bool isAtHome = IsAtHome(SceneBehind::Pose()) && !Annotations::AreThereAny();
    // Takes the old shift out and puts the new one in, so that shifts don't add up. On one axis:
    // home at 10 with a shift of 2 in it and a new shift of 5 gives 10 + (5 - 2) = 13; a second
    // call with 5 adds 0.
    home += shift - std::exchange(_shift, shift);
    if (isAtHome) SceneBehind::MoveCamera(home);
}

void OnStartupSetup::SetupStartupScene() {
    if (GlobalState* state = GlobalState::Instance()) state->sceneSetup = PresentPose();
}

void OnStartupSetup::OnDestroyed() {
    BodyModelManager::Destroy();
    BodySystemLayersManager::Destroy();
}

}  // namespace atlas
