/*
 * Two small components: one passes a slider's value on to a static tolerance and a global shader
 * value, the other moves a label to its object's place on the screen before the camera draws.
 */
#include "admin/tools/LiveTools.h"

#include "body/looks/ShaderManager.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(ModifyIO);
REGISTER_CLASS(TempHoverLabel);

void ModifyIO::OnStart() {
    if (!_slider) return engine::LogError("ModifyIO needs a slider.", GetNode());
    // Shows the present tolerance without setting it again.
    _slider->SetValueSilently(ShaderManager::COMPARE_IO_COLOR_DELTA);
    SetText(_value, engine::ToText(ShaderManager::COMPARE_IO_COLOR_DELTA));
    _slider->OnValueChanged.Add(this, &ModifyIO::SetTolerance);
}

void ModifyIO::SetTolerance(float tolerance) {
    ShaderManager::COMPARE_IO_COLOR_DELTA = tolerance;
    SetText(_value, engine::ToText(tolerance));
    engine::Material::SetGlobalFloat("_CompareColorDelta", tolerance);
}

void TempHoverLabel::OnBeforeCamera(engine::Camera& camera) {
    // Another camera would place the label by its own view.
    if (!NameLabel || &camera != engine::Camera::Main()) return;
    const engine::Vector2 place(camera.WorldToScreen(GetNode()->Position()));
    NameLabel->GetNode()->SetPosition({place, 0});
}

}  // namespace atlas
