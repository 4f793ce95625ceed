#include "interaction/camera/HiddenBodyModelPointingArrow.h"

#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "common/Utils3D.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"

namespace atlas {

using engine::Vector2;

REGISTER_CLASS(HiddenBodyModelPointingArrow);

void HiddenBodyModelPointingArrow::OnButtonPress() {
    if (GlobalState* state = GlobalState::Instance()) state->MoveCameraAndBodyModelToDefaultPosition();
}

void HiddenBodyModelPointingArrow::OnUpdate() {
    const engine::Camera* camera = GlobalState::MainCamera();
    const auto* canvas = GetNode()->GetAbove<engine::Canvas>();
    if (!camera || !canvas || !button) return;
    const engine::Vector3 body =
        camera->WorldToViewport(BodyModelManager::Instance().GetBodyModel().GetBounds().center);
    const Vector2 aside = (Vector2(body) - 0.5f) * 2.0f;  // 1 at the edges
    const float distance = std::max(std::abs(aside.x), std::abs(aside.y));
    button->GetNode()->SetActive(distance > 1);
    if (distance > 1) GetNode()->SetLocalPosition({aside / distance / 2.0f * canvas->GetNode()->Rect()->Size(), 0});
}

}  // namespace atlas
