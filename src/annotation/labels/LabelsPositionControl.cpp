#include "annotation/labels/LabelsPositionControl.h"

#include "annotation/labels/LabelManager.h"
#include "annotation/labels/LabelView.h"
#include "annotation/labels/LabelViewBodyRaycaster.h"
#include "body/model/ModelObject.h"
#include "engine/app/Device.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/ui/RectTransform.h"
#include "ui/layout/UprightPlace.h"
#include "ui/panels/StandingCards.h"

namespace atlas {

using engine::Rect;
using engine::Vector2;

REGISTER_CLASS(LabelsPositionControl);

namespace {

Rect WorldRect(const LabelView& label, Vector2 position) {
    const Vector2 corner = position - label.WorldSize() * label.GetNode()->Rect()->Pivot();
    return Rect::FromCorners(corner, corner + label.WorldSize());
}

Rect WorldRect(const LabelView& label) { return WorldRect(label, label.GetNode()->Position()); }

// With what stays free between a label and a card or the body.
Rect WithAir(const Rect& place, Vector2 scale) {
    const Vector2 air = 12.0f * scale;
    return Rect::FromCorners(place.Min() - air, place.Max() + air);
}

// As large as a column of all labels, as far as there are that many points below.
Vector2 SizeOfColumn(float room) {
    Vector2 size{0};
    for (const LabelView* label : LabelManager::Instance().GetAllLabels())
        size = {std::max(size.x, label->WorldSize().x), size.y + label->WorldSize().y};
    return {size.x, std::min(size.y, room)};
}

// How many points of a grid over this part of the screen, up to its borders, lie on the body.
int BodyUnder(const Rect& area) {
    constexpr int Columns = 5, Rows = 12;
    int count = 0;
    for (int i = 0; i < Columns * Rows; ++i) {
        const Vector2 share(i % Columns / (Columns - 1.0f), i / Columns / (Rows - 1.0f));
        const auto hit = LabelViewBodyRaycaster::Pick(area.Min() + share * area.Size());
        count += hit && !hit->structure->IsFaded();
    }
    return count;
}

}  // namespace

void LabelsPositionControl::UpdatePadding() {
    const Vector2 scale = GetNode()->WorldScale();
    _sideOffset = Vector2(LeftPadding(), _alignPadding.y) * scale;
    _topBottomOffset = Vector2(_alignPadding.z, _alignPadding.w) * scale;
    engine::LogInfo([&] { return engine::Format("Side offset: ({0}, {1})", _sideOffset.x, _sideOffset.y); });
    engine::LogInfo([&] { return engine::Format("Top bottom: ({0}, {1})", _topBottomOffset.x, _topBottomOffset.y); });
}

// Beside the cards that stand at the left, or else at the edge, where they fold for the labels.
float LabelsPositionControl::LeftPadding() const {
    const Vector2 scale = GetNode()->WorldScale();
    const float edge = std::min(_alignPadding.x, _edgePadding);
    if (IsScreenUpright() || edge == _alignPadding.x) return edge;
    const float height = engine::Device::ScreenSize().y, top = height - _alignPadding.z * scale.y;
    const Vector2 size = SizeOfColumn(top - _lowerPositionTreschold * height);
    const auto covered = [&](float left) {
        return BodyUnder(WithAir({left * scale.x, top - size.y, size.x, size.y}, scale));
    };
    return covered(edge) < covered(_alignPadding.x) ? edge : _alignPadding.x;
}

void LabelsPositionControl::SetOnFreePositions(const std::vector<LabelView*>& targets) {
    constexpr float OutOfTheWay = 1000000;
    UpdatePadding();
    for (LabelView* target : targets) target->SetPosition(OutOfTheWay, OutOfTheWay);
    for (LabelView* target : targets) Place(*target);
}

void LabelsPositionControl::Place(LabelView& target) const {
    const Vector2 screen = engine::Device::ScreenSize();
    if (TryToSetOnTheVerticalLine(target, {_sideOffset.x, screen.y - _topBottomOffset.x})) return;
    const float rightOfPivot = WorldRect(target, Vector2(0)).Max().x;
    const Vector2 rightStart{screen.x - _sideOffset.y - rightOfPivot, screen.y - _topBottomOffset.y};
    if (_allowPlacingInRightSide && TryToSetOnTheVerticalLine(target, rightStart)) return;
    SetOnRandomPosition(target);
}

void LabelsPositionControl::LeaveCards(LabelView& target) {
    if (!StandingCards::Cover(WorldRect(target)) || TryToSetOnTheVerticalLine(target, target.GetNode()->Position()))
        return;
    SetOnFreePosition(target);
}

bool LabelsPositionControl::TryToSetOnTheVerticalLine(LabelView& target, Vector2 start) const {
    std::vector<Rect> others = StandingCards::Places();
    for (Rect& card : others) card = WithAir(card, GetNode()->WorldScale());
    for (const LabelView* label : LabelManager::Instance().GetAllLabels())
        if (label != &target) others.push_back(WorldRect(*label));

    const float lowest = _lowerPositionTreschold * engine::Device::ScreenSize().y;
    Vector2 place = start;
    do {
        const Rect box = WorldRect(target, place);
        const auto hit = std::ranges::find_if(others, [&](const Rect& other) { return box.Overlaps(other); });
        if (hit == others.end()) {
            target.SetPosition(place.x, place.y);
            return true;
        }
        place.y -= box.Max().y - hit->y + 1;
    } while (place.y > lowest);
    return false;
}

void LabelsPositionControl::SetOnRandomPosition(LabelView& target) const {
    const Vector2 screen = engine::Device::ScreenSize();
    const float left = _alignPadding.x * GetNode()->WorldScale().x;
    const float x = left + target.WorldSize().x / 2 + engine::Random::Float(-0.02f, 0.02f) * screen.x;
    target.SetPosition(x, (_lowerPositionTreschold + engine::Random::Float(0.01f, 0.05f)) * screen.y);
}

}  // namespace atlas
