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
    for (const LabelView* label : LabelManager::Instance().ShownLabels())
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
        count += hit && !hit->isFaded;
    }
    return count;
}

}  // namespace

void LabelsPositionControl::UpdatePadding() {
    const Vector2 scale = GetNode()->WorldScale();
    _topBottomOffset = Vector2(_alignPadding.z, _alignPadding.w) * scale;
    _sideOffset = Vector2(LeftPadding(), _alignPadding.y) * scale;
    _sideOffset += BesideTheBody();
    engine::LogInfo([&] { return engine::Format("Side offset: ({0}, {1})", _sideOffset.x, _sideOffset.y); });
    engine::LogInfo([&] { return engine::Format("Top bottom: ({0}, {1})", _topBottomOffset.x, _topBottomOffset.y); });
}

// By how much the columns at the left and right stand further inwards on a screen wider than usual: beside the body,
// not at the far edges.
Vector2 LabelsPositionControl::BesideTheBody() const {
    constexpr float UsualAspect = 1.6f, Steps = 8;
    const Vector2 screen = engine::Device::ScreenSize();
    const float spare = std::max(0.0f, (screen.x - UsualAspect * screen.y) / 2);
    const Vector2 size = SizeOfColumn(screen.y - _topBottomOffset.x - _lowerPositionTreschold * screen.y);
    const auto inwards = [&](float left, float top, float direction) {
        float by = 0;
        while (by < spare) {
            const float next = by + spare / Steps;
            const Rect column{left + next * direction, screen.y - top - size.y, size.x, size.y};
            if (BodyUnder(WithAir(column, GetNode()->WorldScale()))) break;
            by = next;
        }
        return by;
    };
    return {inwards(_sideOffset.x, _topBottomOffset.x, 1),
            inwards(screen.x - _sideOffset.y - size.x, _topBottomOffset.y, -1)};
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
    for (LabelView* target : SetInColumns(targets))
        if (!TryFurtherColumns(*target)) SetOnRandomPosition(*target);
}

std::vector<LabelView*> LabelsPositionControl::SetInColumns(const std::vector<LabelView*>& targets,
                                                            std::size_t mostAtLeft) {
    constexpr float OutOfTheWay = 1000000;
    UpdatePadding();
    for (LabelView* target : targets) target->SetPosition(OutOfTheWay, OutOfTheWay);
    std::vector<LabelView*> rest;
    for (LabelView* target : targets) {
        const bool startsAtLeft = mostAtLeft > 0;
        if (startsAtLeft) --mostAtLeft;
        const bool isPlaced =
            startsAtLeft ? TryAtLeft(*target) || TryAtRight(*target) : TryAtRight(*target) || TryAtLeft(*target);
        if (!isPlaced) rest.push_back(target);
    }
    return rest;
}

bool LabelsPositionControl::TryAtLeft(LabelView& target, float inwards) const {
    return TryToSetOnTheVerticalLine(target,
                                     {_sideOffset.x + inwards, engine::Device::ScreenSize().y - _topBottomOffset.x},
                                     LabelManager::Instance().ShownLabels());
}

bool LabelsPositionControl::TryAtRight(LabelView& target, float inwards) const {
    const Vector2 screen = engine::Device::ScreenSize();
    const float rightOfPivot = WorldRect(target, Vector2(0)).Max().x;
    const Vector2 start{screen.x - _sideOffset.y - inwards - rightOfPivot, screen.y - _topBottomOffset.y};
    return _allowPlacingInRightSide && TryToSetOnTheVerticalLine(target, start, LabelManager::Instance().ShownLabels());
}

// In further columns beside the first ones: where the screen has room at the left, else over the body.
bool LabelsPositionControl::TryFurtherColumns(LabelView& target) const {
    const float step = WithAir({0, 0, SizeOfColumn(0).x, 0}, GetNode()->WorldScale()).width;
    for (float outwards = step; outwards < _sideOffset.x; outwards += step)
        if (TryAtLeft(target, -outwards)) return true;
    for (float inwards = step; inwards < engine::Device::ScreenSize().x / 2; inwards += step)
        if (TryAtLeft(target, inwards) || TryAtRight(target, inwards)) return true;
    return false;
}

void LabelsPositionControl::BringIntoSight(std::vector<LabelView*> labels) {
    std::ranges::stable_sort(labels, std::greater(), [](const LabelView* label) { return WorldRect(*label).Max().y; });
    std::vector<LabelView*> moved;
    for (LabelView* label : labels) {
        const bool wasOnCanvas = !label->KeepOnCanvas();
        const Rect place = WorldRect(*label);
        const auto isThere = [&](const LabelView* other) { return WorldRect(*other).Overlaps(place); };
        if (wasOnCanvas && !StandingCards::Cover(place) && std::ranges::none_of(moved, isThere)) continue;
        const std::vector<Rect> obstacles = Obstacles(*label, moved);
        if (!TryAside(*label, obstacles) && !TryBelow(*label, label->GetNode()->Position(), obstacles))
            SetOnFreePosition(*label);
        moved.push_back(label);
    }
}

std::vector<Rect> LabelsPositionControl::Obstacles(const LabelView& target,
                                                   const std::vector<LabelView*>& others) const {
    std::vector<Rect> obstacles = StandingCards::Places();
    for (Rect& card : obstacles) card = WithAir(card, GetNode()->WorldScale());
    for (const LabelView* label : others)
        if (label != &target) obstacles.push_back(WorldRect(*label));
    return obstacles;
}

// A label that only touches a card stays nearly where it is.
bool LabelsPositionControl::TryAside(LabelView& target, const std::vector<Rect>& obstacles) const {
    const Rect box = WorldRect(target);
    const Vector2 place = target.GetNode()->Position();
    for (const Rect& card : obstacles)
        for (const float way : {card.Min().x - box.Max().x - 1, card.Max().x - box.Min().x + 1}) {
            const Rect moved{box.x + way, box.y, box.width, box.height};
            const bool isFree =
                moved.x >= 0 && moved.Max().x <= engine::Device::ScreenSize().x &&
                std::ranges::none_of(obstacles, [&](const Rect& other) { return other.Overlaps(moved); });
            if (!card.Overlaps(box) || std::abs(way) > box.width / 2 || !isFree) continue;
            target.SetPosition(place.x + way, place.y);
            return true;
        }
    return false;
}

// The tools, which stand there now, leave room for the label, too.
bool LabelsPositionControl::TryToSetOnTheVerticalLine(LabelView& target, Vector2 start,
                                                      const std::vector<LabelView*>& others) const {
    std::vector<Rect> obstacles = Obstacles(target, others);
    for (const engine::Node* card : {_tool.Get(), _toolsMenu.Get()})
        if (card) obstacles.push_back(WithAir(StandingCards::ShownPlaceOf(*card), GetNode()->WorldScale()));
    return TryBelow(target, start, obstacles);
}

bool LabelsPositionControl::TryBelow(LabelView& target, Vector2 start, const std::vector<Rect>& obstacles) const {
    const float lowest = _lowerPositionTreschold * engine::Device::ScreenSize().y;
    Vector2 place = start;
    do {
        const Rect box = WorldRect(target, place);
        const auto hit = std::ranges::find_if(obstacles, [&](const Rect& other) { return box.Overlaps(other); });
        if (hit == obstacles.end()) {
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
