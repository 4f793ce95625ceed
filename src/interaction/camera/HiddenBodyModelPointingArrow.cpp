/*
 * Looks in each frame whether some structure is still visible, and if none is, places the button
 * on the line from the middle of the canvas towards the middle of what is shown. The press handler
 * first restores the default position, and flies to the shown structures only if that left them
 * out of sight.
 */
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

// Mostly the one that was seen in the last frame still is.
bool HiddenBodyModelPointingArrow::IsBodySeen() {
    // Asking the remembered one first spares a search through all structures in most frames.
    if (_seen && _seen->IsVisible()) return true;
    const auto& objects = BodyModelManager::Instance().GetBodyModel().ModelObjects;
    const auto seen = std::ranges::find_if(objects, [](const auto& entry) { return entry.second->IsVisible(); });
    _seen = seen == objects.end() ? nullptr : seen->second.get();
    return _seen;
}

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
    // Empty also while the body is seen, so the costlier list and its bounds are needed only when
    // it isn't.
    const ModelObjectList shown = IsBodySeen() ? ModelObjectList() : ModelsVisibilityTracker::Shown();
    const engine::Vector3 middle = shown.empty() ? engine::Vector3(0) : ObjectZoomer::GetBounds(shown).center;
    // A viewport place of 1.25 becomes (1.25 - 0.5) * 2 = 1.5, which is outside.
    const Vector2 aside = (Vector2(camera->WorldToViewport(middle)) - 0.5f) * 2.0f;  // 1 at the edges
    const float distance = std::max(std::abs(aside.x), std::abs(aside.y));
    const bool isNeeded = !shown.empty() && distance > 1;
    button->GetNode()->SetActive(isNeeded);
    if (!isNeeded) return;
    // At the edge, or as far from it as a panel reaches there.
    constexpr float Step = 0.05f;
    // Dividing by the larger coordinate brings it to 1, so (2, 1) becomes (1, 0.5). Half the
    // canvas less the node's own size then keeps the node inside: 450 for widths of 1000 and 100.
    const Vector2 edge = aside / distance / 2.0f * (canvas->GetNode()->Rect()->Size() - GetNode()->Rect()->Size());
    for (float share = 1; share > 0; share -= Step) {
        // Has to be set before the test, which reads the button's rectangle in the world.
        GetNode()->SetLocalPosition({edge * share, 0});
        if (StandingCards::IsFree(button->GetNode()->Rect()->WorldRect(), button->GetNode())) return;
    }
    // No step was free, so the edge has to do.
    GetNode()->SetLocalPosition({edge, 0});
}

}  // namespace atlas
