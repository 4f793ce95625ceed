#include "annotation/labels/LabelsPositionControl.h"

#include "annotation/labels/LabelManager.h"
#include "annotation/labels/LabelView.h"
#include "body/model/ModelObject.h"
#include "common/GlobalState.h"
#include "engine/app/Device.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/render/Camera.h"
#include "engine/ui/RectTransform.h"

namespace atlas {

using engine::Rect;
using engine::Vector2;

REGISTER_CLASS(LabelsPositionControl);

namespace {

Rect WorldRect(const LabelView& label, Vector2 position) {
    const Vector2 corner = position - label.WorldSize() * label.GetNode()->Rect()->Pivot();
    return Rect::FromCorners(corner, corner + label.WorldSize());
}

// Boxes that only touch do not.
bool IsOverlaps(const Rect& a, const Rect& b) {
    return a.x < b.Max().x && b.x < a.Max().x && a.y < b.Max().y && b.y < a.Max().y;
}

// How many pixels of the width of the labelled structures a column of the labels that begins here would cover.
float LabelledUnder(float left) {
    const engine::Camera* camera = GlobalState::MainCamera();
    float from = engine::Infinity, to = -engine::Infinity, right = left;
    for (const LabelView* label : LabelManager::Instance().GetAllLabels()) {
        right = std::max(right, left + label->WorldSize().x);
        const engine::Renderer* renderer = label->ModelAnchor() ? label->ModelAnchor()->GetRenderer() : nullptr;
        if (!camera || !renderer) continue;
        for (const engine::Vector3 corner : renderer->WorldBounds().Corners()) {
            const float x = camera->WorldToScreen(corner).x;
            from = std::min(from, x);
            to = std::max(to, x);
        }
    }
    return std::max(0.0f, std::min(to, right) - std::max(from, left));
}

}  // namespace

void LabelsPositionControl::UpdatePadding() {
    const Vector2 scale = GetNode()->WorldScale();
    const float edge = std::min(_alignPadding.x, _edgePadding);
    const auto covered = [&](float left) { return LabelledUnder(left * scale.x); };
    const bool isUpright = engine::Device::ScreenHeight() > engine::Device::ScreenWidth();
    const float left = isUpright || covered(edge) < covered(_alignPadding.x) ? edge : _alignPadding.x;
    _sideOffset = Vector2(left, _alignPadding.y) * scale;
    _topBottomOffset = Vector2(_alignPadding.z, _alignPadding.w) * scale;
    engine::LogInfo([&] { return engine::Format("Side offset: ({0}, {1})", _sideOffset.x, _sideOffset.y); });
    engine::LogInfo([&] { return engine::Format("Top bottom: ({0}, {1})", _topBottomOffset.x, _topBottomOffset.y); });
}

void LabelsPositionControl::SetOnFreePosition(LabelView& target) {
    UpdatePadding();
    std::vector<Rect> others;
    for (const LabelView* label : LabelManager::Instance().GetAllLabels())
        if (label != &target) others.push_back(WorldRect(*label, label->GetNode()->Position()));

    const Vector2 screen = engine::Device::ScreenSize();
    if (TryToSetOnTheVerticalLine(target, others, {_sideOffset.x, screen.y - _topBottomOffset.x})) return;
    const float rightOfPivot = WorldRect(target, Vector2(0)).Max().x;
    const Vector2 rightStart{screen.x - _sideOffset.y - rightOfPivot, screen.y - _topBottomOffset.y};
    if (_allowPlacingInRightSide && TryToSetOnTheVerticalLine(target, others, rightStart)) return;
    SetOnRandomPosition(target);
}

bool LabelsPositionControl::TryToSetOnTheVerticalLine(LabelView& target, const std::vector<Rect>& others,
                                                      Vector2 start) const {
    const float lowest = _lowerPositionTreschold * engine::Device::ScreenSize().y;
    Vector2 place = start;
    do {
        const Rect box = WorldRect(target, place);
        const auto hit =
            std::find_if(others.begin(), others.end(), [&](const Rect& other) { return IsOverlaps(box, other); });
        if (hit == others.end()) {
            target.SetPosition(place.x, place.y);
            return true;
        }
        place.y -= box.Max().y - hit->y + 1;
    } while (place.y > lowest);
    return false;
}

void LabelsPositionControl::SetOnRandomPosition(LabelView& target) {
    const Vector2 screen = engine::Device::ScreenSize();
    const float x = _sideOffset.x + target.WorldSize().x / 2 + engine::Random::Float(-0.02f, 0.02f) * screen.x;
    target.SetPosition(x, (_lowerPositionTreschold + engine::Random::Float(0.01f, 0.05f)) * screen.y);
}

}  // namespace atlas
