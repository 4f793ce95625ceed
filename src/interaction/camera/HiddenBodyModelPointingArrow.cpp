#include "interaction/camera/HiddenBodyModelPointingArrow.h"

#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "common/Utils3D.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "interaction/ModelsVisibilityTracker.h"
#include "interaction/SceneCommands.h"
#include "interaction/camera/ObjectZoomer.h"
#include "ui/panels/StandingCards.h"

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
    if (!isNeeded) return;
    // At the edge, or as far from it as a panel reaches there.
    constexpr float Step = 0.05f;
    const Vector2 edge = aside / distance / 2.0f * (canvas->GetNode()->Rect()->Size() - GetNode()->Rect()->Size());
    for (float share = 1; share > 0; share -= Step) {
        GetNode()->SetLocalPosition({edge * share, 0});
        if (StandingCards::IsFree(button->GetNode()->Rect()->WorldRect(), button->GetNode())) return;
    }
    GetNode()->SetLocalPosition({edge, 0});
}

}  // namespace atlas
