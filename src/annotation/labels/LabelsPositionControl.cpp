#include "annotation/labels/LabelsPositionControl.h"

#include <numeric>
#include <span>

#include "annotation/labels/LabelManager.h"
#include "annotation/labels/LabelRows.h"
#include "annotation/labels/LabelView.h"
#include "annotation/labels/LabelViewBodyRaycaster.h"
#include "body/model/ModelObject.h"
#include "engine/app/Device.h"
#include "engine/base/Random.h"
#include "engine/ui/RectTransform.h"
#include "ui/layout/UprightPlace.h"
#include "ui/panels/StandingCards.h"

namespace atlas {

using engine::Rect;
using engine::Vector2;
using LabelArrangement::Places;

REGISTER_CLASS(LabelsPositionControl);

// Which part of the screen the body covers, looked up where it matters.
class LabelsPositionControl::BodyOnScreen {
public:
    explicit BodyOnScreen(float cell) : _cell(cell) {}

    // How many points of a grid over this part of the screen, up to its borders, lie on the body.
    int Under(const Rect& area) { return Count(area, {5, 12}); }
    // Which part of the box hides any of it: in a wide one, that grid would let an arm or a leg slip through.
    float HiddenBy(const Rect& box) {
        const glm::ivec2 points = glm::max(glm::ivec2(glm::ceil(box.Size() / (2 * _cell))), 2);
        return static_cast<float>(Count(box, points)) / static_cast<float>(points.x * points.y);
    }
    bool IsHiddenBy(const Rect& box) { return HiddenBy(box) >= 1 / 12.0f; }  // noticeably much of it

    // How long the part of this way is that lies on the body.
    float Along(Vector2 from, Vector2 to) {
        const float step = 2 * _cell, length = glm::distance(from, to);
        float covered = 0;
        for (float at = 0; at < length; at += step) covered += step * IsAt(glm::mix(from, to, at / length));
        return covered;
    }

private:
    int Count(const Rect& area, glm::ivec2 points) {
        int count = 0;
        for (int row = 0; row < points.y; ++row)
            for (int column = 0; column < points.x; ++column)
                count += IsAt(area.Min() + Vector2(column, row) / Vector2(points - 1) * area.Size());
        return count;
    }

    bool IsAt(Vector2 place) {
        const glm::ivec2 cell(glm::round(place / _cell));
        const auto [known, isNew] = _known.try_emplace({cell.x, cell.y});
        if (isNew) {
            const auto hit = LabelViewBodyRaycaster::Pick(Vector2(cell) * _cell);
            known->second = hit && !hit->isFaded;
        }
        return known->second;
    }

    float _cell;
    std::map<std::pair<int, int>, bool> _known;
};

namespace {

using Label = LabelsPositionControl::Label;
using Layout = LabelsPositionControl::Layout;

std::vector<Rect> BoxesOf(const std::vector<LabelView*>& labels) {
    std::vector<Rect> boxes;
    for (const LabelView* label : labels) boxes.push_back(label->GetNode()->Rect()->WorldRect());
    return boxes;
}

// With what stays free between a label and a card or the body.
Rect WithAir(const Rect& place, Vector2 scale) {
    const Vector2 air = 12.0f * scale;
    return Rect::FromCorners(place.Min() - air, place.Max() + air);
}

// As large as a column of all labels, as far as there are that many points below.
Vector2 SizeOfColumn(const std::vector<Rect>& labels, float room) {
    Vector2 size{0};
    for (const Rect& label : labels) size = {std::max(size.x, label.width), size.y + label.height};
    return {size.x, std::min(size.y, room)};
}

}  // namespace

// --- the columns ---

LabelsPositionControl::Columns LabelsPositionControl::ColumnsFor(const Boxes& labels, BodyOnScreen& body) const {
    const Vector2 scale = GetNode()->WorldScale();
    Columns columns{Padding(labels, true, body) * scale.x, Padding(labels, false, body) * scale.x,
                    _alignPadding.z * scale.y, _alignPadding.w * scale.y};
    StandBesideTheBody(columns, labels, body);
    return columns;
}

// On a screen wider than usual, they stand further inwards, beside the body and not at the far edges.
void LabelsPositionControl::StandBesideTheBody(Columns& columns, const Boxes& labels, BodyOnScreen& body) const {
    constexpr float UsualAspect = 1.6f, Steps = 8;
    const Vector2 screen = engine::Device::ScreenSize();
    const float spare = std::max(0.0f, (screen.x - UsualAspect * screen.y) / 2);
    const Vector2 size = SizeOfColumn(labels, screen.y - columns.aboveLeft - _lowerPositionTreschold * screen.y);
    const auto inwards = [&](float left, float above, float direction) {
        float by = 0;
        while (by < spare) {
            const float next = by + spare / Steps;
            const Rect column{left + next * direction, screen.y - above - size.y, size.x, size.y};
            if (body.Under(WithAir(column, GetNode()->WorldScale()))) break;
            by = next;
        }
        return by;
    };
    columns.left += inwards(columns.left, columns.aboveLeft, 1);
    columns.right += inwards(screen.x - columns.right - size.x, columns.aboveRight, -1);
}

// Beside the cards that stand at that side, or else at the edge, where they leave room for the labels or come over
// them.
float LabelsPositionControl::Padding(const Boxes& labels, bool isLeft, BodyOnScreen& body) const {
    const Vector2 scale = GetNode()->WorldScale(), screen = engine::Device::ScreenSize();
    const float usual = isLeft ? _alignPadding.x : _alignPadding.y, edge = std::min(usual, _edgePadding);
    if (IsScreenUpright() || edge == usual) return isLeft ? edge : usual;
    const float top = screen.y - (isLeft ? _alignPadding.z : _alignPadding.w) * scale.y;
    const Vector2 size = SizeOfColumn(labels, top - _lowerPositionTreschold * screen.y);
    const auto covered = [&](float padding) {
        const float inwards = padding * scale.x, left = isLeft ? inwards : screen.x - inwards - size.x;
        return body.Under(WithAir({left, top - size.y, size.x, size.y}, scale));
    };
    return covered(edge) < covered(usual) ? edge : usual;
}

// The tools, which stand there now, leave room for the labels, too.
std::vector<Rect> LabelsPositionControl::CardsAndTools() const {
    Boxes cards = StandingCards::Places();
    if (_tool) cards.push_back(StandingCards::ShownPlaceOf(*_tool));
    if (_toolsMenu) {
        // In a smaller window, it stands so much nearer to the middle, where the labels stay.
        const Vector2 nearer = Vector2(128, 28) * Vector2(GetNode()->WorldScale());
        const Rect menu = StandingCards::ShownPlaceOf(*_toolsMenu);
        cards.push_back(Rect::FromCorners(menu.Min() - nearer, menu.Max()));
    }
    for (Rect& card : cards) card = WithAir(card, GetNode()->WorldScale());
    return cards;
}

bool LabelsPositionControl::FindPlaceBelow(Rect& box, const Boxes& obstacles) const {
    Rect place = box;
    const float lowest = _lowerPositionTreschold * engine::Device::ScreenSize().y;
    do {
        const auto hit = std::ranges::find_if(obstacles, [&](const Rect& other) { return place.Overlaps(other); });
        if (hit == obstacles.end()) {
            box = place;
            return true;
        }
        place.y -= place.Max().y - hit->y + 1;
    } while (place.Max().y > lowest);
    return false;
}

// --- layouts ---

class LabelsPositionControl::Placing {
public:
    // The columns are as wide as the widest of all labels, and these others stay where they are.
    Placing(const LabelsPositionControl& control, const Boxes& all, const Boxes& others, BodyOnScreen& body)
        : _control(control),
          _columns(control.ColumnsFor(all, body)),
          _obstacles(control.CardsAndTools()),
          _step(SizeOfColumn(all, 0).x / 4),
          _body(body) {
        _obstacles.insert(_obstacles.end(), others.begin(), others.end());
    }

    // From the heads of the columns downwards.
    Layout Stacked(const std::vector<Label>& labels, std::size_t mostAtLeft) {
        std::vector<std::size_t> order(labels.size());
        std::iota(order.begin(), order.end(), 0);
        Layout layout = InColumns(labels, order, mostAtLeft);
        Disentangle(labels, layout, order);
        return Completed(labels, InColumns(labels, order, mostAtLeft));
    }

    // Each as near to the height of its point as the others allow; so many at the left, as a rule those that point
    // there.
    Layout BesideTheirPoints(const std::vector<Label>& labels, std::size_t atLeft) {
        std::vector<std::size_t> order;
        for (std::size_t i = 0; i < labels.size(); ++i)
            if (labels[i].point) order.push_back(i);
        std::ranges::stable_sort(order, {}, [&](std::size_t number) { return labels[number].point->x; });
        atLeft = std::min(atLeft, order.size());
        Places places;
        const std::span all(order);
        for (const std::span column : {all.first(atLeft), all.subspan(atLeft)}) {
            std::ranges::stable_sort(column, std::greater(),
                                     [&](std::size_t number) { return labels[number].point->y; });
            const Places stacked = AroundMiddle(labels, column, column.data() == all.data() && atLeft > 0);
            places.insert(places.end(), stacked.begin(), stacked.end());
        }
        const float gap = 8 * _control.GetNode()->WorldScale().y;
        LabelArrangement::ExchangeAndMove(
            places, {0, 1}, [this](const Rect& box) { return HasRoom(box); }, gap);
        return Completed(labels, WithOwnSizes(labels, std::move(places)));
    }

private:
    static constexpr int CostOfMeeting = 40;  // as of so much of the body that is hidden

    Layout Completed(const std::vector<Label>& labels, Layout layout) {
        for (std::size_t i = 0; i < labels.size(); ++i)
            if (!layout.boxes[i]) layout.boxes[i] = InFreeRoom(labels, layout, i);
        // Once all stand, some may have a better place.
        for (std::size_t i = 0; i < labels.size(); ++i)
            if (layout.boxes[i] && CostOf(labels, layout, i, *layout.boxes[i]) >= CostOfMeeting)
                layout.boxes[i] = InFreeRoom(labels, layout, i);
        Measure(labels, layout);
        return layout;
    }

    float TopOf(bool isLeft) const {
        return engine::Device::ScreenSize().y - (isLeft ? _columns.aboveLeft : _columns.aboveRight);
    }
    Rect AtTop(Vector2 size, bool isLeft) const {
        const float left = isLeft ? _columns.left : engine::Device::ScreenSize().x - _columns.right - size.x;
        return {left, TopOf(isLeft) - size.y, size.x, size.y};
    }
    bool HasRoom(const Rect& box) {
        const Vector2 screen = engine::Device::ScreenSize();
        return box.Max().y <= TopOf(box.Center().x < screen.x / 2) &&
               box.Max().y > _control._lowerPositionTreschold * screen.y &&
               std::ranges::none_of(_obstacles, [&](const Rect& other) { return other.Overlaps(box); }) &&
               !_body.IsHiddenBy(box);
    }

    // One below the other, as high as the middle of their points or as near to that as the column reaches.
    Places AroundMiddle(const std::vector<Label>& labels, std::span<const std::size_t> column, bool isLeft) const {
        const float gap = 8 * _control.GetNode()->WorldScale().y;
        float height = -gap, middle = 0;
        for (const std::size_t number : column) {
            height += labels[number].size.y + gap;
            middle += labels[number].point->y / static_cast<float>(column.size());
        }
        const float lowest = _control._lowerPositionTreschold * engine::Device::ScreenSize().y;
        float top = std::min(std::max(middle + height / 2, lowest + height), TopOf(isLeft));
        Places places;
        for (const std::size_t number : column) {
            Rect box = AtTop(labels[number].size, isLeft);
            box.y = top - box.height;
            places.push_back({box, *labels[number].point, number});
            top = box.y - gap;
        }
        return places;
    }

    // They have changed places, which may be of different sizes.
    Layout WithOwnSizes(const std::vector<Label>& labels, Places places) const {
        std::ranges::stable_sort(places, std::greater(),
                                 [](const LabelArrangement::Place& place) { return place.box.Max().y; });
        Layout layout{.boxes{labels.size()}};
        Boxes obstacles = _obstacles;
        for (const LabelArrangement::Place& place : places) {
            const Vector2 size = labels[place.label].size;
            Rect box = AtTop(size, place.box.Center().x < engine::Device::ScreenSize().x / 2);
            box.y = std::min(box.y, place.box.Center().y - size.y / 2);
            if (!_control.FindPlaceBelow(box, obstacles)) continue;
            obstacles.push_back(box);
            layout.boxes[place.label] = box;
        }
        return layout;
    }

    Layout InColumns(const std::vector<Label>& labels, const std::vector<std::size_t>& order, std::size_t mostAtLeft) {
        Layout layout{.boxes{labels.size()}};
        Boxes obstacles = _obstacles;
        for (const std::size_t number : order) {
            const Vector2 size = labels[number].size;
            const bool startsAtLeft = mostAtLeft > 0;
            if (startsAtLeft) --mostAtLeft;
            std::optional<Rect> box = InColumn(size, startsAtLeft, obstacles);
            if (!box) box = InColumn(size, !startsAtLeft, obstacles);
            if (box) obstacles.push_back(*box);
            layout.boxes[number] = box;
        }
        return layout;
    }

    std::optional<Rect> InColumn(Vector2 size, bool isLeft, const Boxes& obstacles) const {
        if (!isLeft && !_control._allowPlacingInRightSide) return std::nullopt;
        Rect box = AtTop(size, isLeft);
        return _control.FindPlaceBelow(box, obstacles) ? std::optional(box) : std::nullopt;
    }

    // Which label stands at which of the places is chosen so that no line can be misread.
    static void Disentangle(const std::vector<Label>& labels, const Layout& layout, std::vector<std::size_t>& order) {
        Places places;
        std::vector<std::size_t> turns;
        for (std::size_t turn = 0; turn < order.size(); ++turn) {
            const std::size_t number = order[turn];
            if (!layout.boxes[number] || !labels[number].point) continue;
            places.push_back({*layout.boxes[number], *labels[number].point, number});
            turns.push_back(turn);
        }
        LabelArrangement::Exchange(places);
        for (std::size_t i = 0; i < turns.size(); ++i) order[turns[i]] = places[i].label;
    }

    // Wherever it hides least of the body and no line runs through it, as near to the columns as that allows.
    std::optional<Rect> InFreeRoom(const std::vector<Label>& labels, const Layout& layout, std::size_t number) {
        Boxes obstacles = _obstacles;
        for (std::size_t i = 0; i < labels.size(); ++i)
            if (i != number && layout.boxes[i]) obstacles.push_back(*layout.boxes[i]);
        const Vector2 size = labels[number].size, screen = engine::Device::ScreenSize();
        const float lowest = _control._lowerPositionTreschold * screen.y - size.y;
        std::optional<Rect> best = layout.boxes[number];
        int least = best ? CostOf(labels, layout, number, *best) : std::numeric_limits<int>::max();
        const float edge = 12 * _control.GetNode()->WorldScale().x, rightmost = screen.x - edge - size.x;
        const auto tryColumn = [&](float left, float above) {
            if (left < edge || left > rightmost) return;
            Rect place{left, screen.y - above - size.y, size.x, size.y};
            for (; least > 0 && place.y > lowest && _control.FindPlaceBelow(place, obstacles); place.y -= size.y / 2)
                if (const int cost = CostOf(labels, layout, number, place); cost < least) least = cost, best = place;
        };
        for (float left = _columns.left; left >= edge; left -= _step) tryColumn(left, _columns.aboveLeft);
        for (float inwards = 0; inwards < screen.x / 2; inwards += _step) {
            tryColumn(_columns.left + inwards, _columns.aboveLeft);
            tryColumn(screen.x - _columns.right - inwards - size.x, _columns.aboveRight);
        }
        return best;
    }

    int CostOf(const std::vector<Label>& labels, const Layout& layout, std::size_t number, const Rect& box) {
        Places places{PlaceOf(labels[number], box, 0)};
        for (std::size_t i = 0; i < labels.size(); ++i)
            if (i != number && layout.boxes[i]) places.push_back(PlaceOf(labels[i], *layout.boxes[i], i));
        return _body.Under(WithAir(box, _control.GetNode()->WorldScale())) +
               CostOfMeeting * (LabelArrangement::MeasureAround(places, {0}).meetings +
                                Layout::MeetingsForCover * _body.IsHiddenBy(box));
    }

    // One that points at nothing has no line.
    static LabelArrangement::Place PlaceOf(const Label& label, const Rect& box, std::size_t number) {
        return {box, label.point.value_or(box.Center()), number};
    }

    void Measure(const std::vector<Label>& labels, Layout& layout) {
        constexpr float CostOfTouch = 100;  // as of a line that is so much longer
        Places places;
        for (std::size_t i = 0; i < labels.size(); ++i) {
            if (!layout.boxes[i]) {
                ++layout.crowded;
                continue;
            }
            places.push_back(PlaceOf(labels[i], *layout.boxes[i], i));
            const Rect around = WithAir(*layout.boxes[i], _control.GetNode()->WorldScale());
            layout.covering += _body.IsHiddenBy(*layout.boxes[i]);
            layout.touching += _body.HiddenBy(*layout.boxes[i]) > 0;
            layout.length += CostOfTouch * static_cast<float>(_body.Under(around)) +
                             glm::distance(places.back().box.Center(), places.back().point) +
                             _body.Along(places.back().point, places.back().box.Center());
        }
        layout.meetings = LabelArrangement::AvoidableMeetings(places);
    }

    const LabelsPositionControl& _control;
    Columns _columns;
    Boxes _obstacles;
    float _step;  // from one column to the next one that is tried
    BodyOnScreen& _body;
};

LabelsPositionControl::Layout LabelsPositionControl::Arranged(const std::vector<Label>& labels,
                                                              const std::vector<float>& scales) const {
    BodyOnScreen body(6 * GetNode()->WorldScale().x);
    std::optional<Layout> best;
    for (const float scale : scales) {
        std::vector<Label> scaled = labels;
        Boxes boxes;
        for (Label& label : scaled) {
            label.size *= scale;
            boxes.push_back({0, 0, label.size.x, label.size.y});
        }
        Placing placing(*this, boxes, {}, body);
        const auto consider = [&](Layout layout) {
            layout.scale = scale;
            if (!best || layout.Cost() < best->Cost()) best = std::move(layout);
        };
        const std::size_t half = (labels.size() + 1) / 2;
        // Of many, about half must stand at each side anyway.
        const std::size_t uneven = labels.size() < 10 ? half : 2;
        for (std::size_t atLeft = half - std::min(half, uneven); atLeft <= std::min(half + uneven, labels.size());
             ++atLeft)
            consider(placing.BesideTheirPoints(scaled, atLeft));
        for (const std::size_t mostAtLeft : {labels.size(), half, half + 1, half - 1, std::size_t(0)})
            consider(placing.Stacked(scaled, mostAtLeft));
        if (best->crowded == 0 && best->meetings == 0) break;  // smaller ones would hide hardly less
    }
    return best.value_or(Layout{});
}

// --- new labels ---

Layout LabelsPositionControl::Beside(const std::vector<Label>& labels, const Boxes& others) const {
    Boxes all = others;
    for (const Label& label : labels) all.push_back({0, 0, label.size.x, label.size.y});
    BodyOnScreen body(6 * GetNode()->WorldScale().x);
    return Placing(*this, all, others, body).Stacked(labels, labels.size());
}

void LabelsPositionControl::SetOnFreePositions(const std::vector<LabelView*>& targets) {
    std::vector<LabelView*> others = LabelManager::Instance().ShownLabels();
    std::erase_if(others, [&](LabelView* label) { return std::ranges::find(targets, label) != targets.end(); });
    std::vector<Label> labels;
    for (const LabelView* target : targets)
        labels.push_back({target->GetNode()->Rect()->WorldRect().Size(),
                          target->ModelAnchor() ? std::optional(target->PointerPosition()) : std::nullopt});
    const Layout layout = Beside(labels, BoxesOf(others));
    for (std::size_t i = 0; i < targets.size(); ++i)
        if (const std::optional<Rect>& box = layout.boxes[i])
            targets[i]->SetPosition(box->x, box->Max().y);
        else
            SetOnRandomPosition(*targets[i]);
}

void LabelsPositionControl::SetOnRandomPosition(LabelView& target) const {
    const Vector2 screen = engine::Device::ScreenSize();
    const float left = _alignPadding.x * GetNode()->WorldScale().x;
    const float x = left + target.WorldSize().x / 2 + engine::Random::Float(-0.02f, 0.02f) * screen.x;
    target.SetPosition(x, (_lowerPositionTreschold + engine::Random::Float(0.01f, 0.05f)) * screen.y);
}

Rect LabelsPositionControl::RoomForRows() const {
    const Rect room = LabelRows::Room();
    const float foot = _tool ? std::max(room.y, StandingCards::ShownPlaceOf(*_tool).Max().y) : room.y;
    return Rect::FromCorners({room.x, foot}, room.Max());
}

}  // namespace atlas
