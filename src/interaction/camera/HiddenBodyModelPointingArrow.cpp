#include "interaction/camera/HiddenBodyModelPointingArrow.h"

#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "common/Utils3D.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "interaction/ModelsVisibilityTracker.h"
#include "interaction/SceneCommands.h"
#include "interaction/camera/ObjectZoomer.h"

namespace atlas {

using engine::Vector2;

REGISTER_CLASS(HiddenBodyModelPointingArrow);

namespace {

bool IsBodySeen() {
    return std::ranges::any_of(BodyModelManager::Instance().GetBodyModel().ModelObjects,
                               [](const auto& entry) { return entry.second->IsVisible(); });
}

}  // namespace

void HiddenBodyModelPointingArrow::OnButtonPress() {
    GlobalState* state = GlobalState::Instance();
    if (!state) return;
    SceneCommands::MoveCameraAndBodyModelToDefaultPosition();
    // A body that was turned may lie elsewhere.
    if (!IsBodySeen()) ObjectZoomer().Zoom(ModelsVisibilityTracker::Shown());
}

void HiddenBodyModelPointingArrow::OnUpdate() {
    const engine::Camera* camera = GlobalState::MainCamera();
    const auto* canvas = GetNode()->GetAbove<engine::Canvas>();
    if (!camera || !canvas || !button) return;
    const engine::Vector3 body =
        camera->WorldToViewport(BodyModelManager::Instance().GetBodyModel().GetBounds().center);
    const Vector2 aside = (Vector2(body) - 0.5f) * 2.0f;  // 1 at the edges
    const float distance = std::max(std::abs(aside.x), std::abs(aside.y));
    const bool isNeeded = distance > 1 && !IsBodySeen();
    button->GetNode()->SetActive(isNeeded);
    const Vector2 room = canvas->GetNode()->Rect()->Size() - GetNode()->Rect()->Size();
    if (isNeeded) GetNode()->SetLocalPosition({aside / distance / 2.0f * room, 0});
}

}  // namespace atlas
