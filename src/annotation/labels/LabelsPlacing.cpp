/*
 * Computes layouts of label boxes for one window and measures each, so that they can be compared.
 * Two ways lead in: one stacks the labels from the heads of the columns, the other starts from the
 * heights of their points. Both end in Completed, which seeks room for what is left over and then
 * measures. Cards, tools and the labels that stay are lasting obstacles, while boxes of the layout
 * at hand go into local copies, so one instance can try many layouts in turn. The y axis points
 * upwards, and a box's y is its lower edge.
 */
#include "annotation/labels/LabelsPlacing.h"

#include <numeric>

#include "engine/app/Device.h"

namespace atlas {

using engine::Rect;
using engine::Vector2;
using Label = LabelsPositionControl::Label;
using Layout = LabelsPositionControl::Layout;
using LabelArrangement::Places;
using LabelArrangement::SizeOfColumn;
using LabelArrangement::WithAir;

LabelsPositionControl::Placing::Placing(const LabelsPositionControl& control, const Boxes& all, const Boxes& others,
                                        BodyOnScreen& body)
    : _control(control),
      _columns(control.ColumnsFor(all, body)),
      _obstacles(control.CardsAndTools()),
      _step(SizeOfColumn(all, 0).x / 4),
      _body(body) {
    _obstacles.insert(_obstacles.end(), others.begin(), others.end());
}

// The first run through the columns shows which places there are, and Disentangle deals them out
// anew. The second run is needed because labels of other heights, in a new order, shift those
// below them.
Layout LabelsPositionControl::Placing::Stacked(const std::vector<Label>& labels, std::size_t mostAtLeft) {
    std::vector<std::size_t> order(labels.size());
    std::iota(order.begin(), order.end(), 0);
    Layout layout = InColumns(labels, order, mostAtLeft);
    Disentangle(labels, layout, order);
    return Completed(labels, InColumns(labels, order, mostAtLeft));
}

Layout LabelsPositionControl::Placing::BesideTheirPoints(const std::vector<Label>& labels, std::size_t atLeft) {
    std::vector<std::size_t> order;
    // Labels without a point are left out, so their boxes stay empty until Completed seeks a place
    // for them.
    for (std::size_t i = 0; i < labels.size(); ++i)
        if (labels[i].point) order.push_back(i);
    std::ranges::stable_sort(order, {}, [&](std::size_t number) { return labels[number].point->x; });
    atLeft = std::min(atLeft, order.size());
    Places places;
    const std::span all(order);
    for (const std::span column : {all.first(atLeft), all.subspan(atLeft)}) {
        std::ranges::stable_sort(column, std::greater(), [&](std::size_t number) { return labels[number].point->y; });
        // With atLeft = 0, the empty left part and the right part begin at the same address, so
        // comparing addresses alone would send all labels to the left.
        const Places stacked = AroundMiddle(labels, column, column.data() == all.data() && atLeft > 0);
        places.insert(places.end(), stacked.begin(), stacked.end());
    }
    const float gap = 8 * _control.GetNode()->WorldScale().y;
    LabelArrangement::ExchangeAndMove(
        places, {0, 1}, [this](const Rect& box) { return HasRoom(box); }, gap);
    return Completed(labels, WithOwnSizes(labels, std::move(places)));
}

Layout LabelsPositionControl::Placing::Completed(const std::vector<Label>& labels, Layout layout) {
    // Each box found here is an obstacle to the labels after it. One that finds no room stays
    // empty and is counted as crowded.
    for (std::size_t i = 0; i < labels.size(); ++i)
        if (!layout.boxes[i]) layout.boxes[i] = InFreeRoom(labels, layout, i);
    // Once all stand, some may have a better place.
    for (std::size_t i = 0; i < labels.size(); ++i)
        if (layout.boxes[i] && CostOf(labels, layout, i, *layout.boxes[i]) >= CostOfMeeting)
            layout.boxes[i] = InFreeRoom(labels, layout, i);
    // Measure adds to the counters of the layout, so it runs once, on the final boxes.
    Measure(labels, layout);
    return layout;
}

float LabelsPositionControl::Placing::TopOf(bool isLeft) const {
    return engine::Device::ScreenSize().y - (isLeft ? _columns.aboveLeft : _columns.aboveRight);
}

Rect LabelsPositionControl::Placing::AtTop(Vector2 size, bool isLeft) const {
    const float left = isLeft ? _columns.left : engine::Device::ScreenSize().x - _columns.right - size.x;
    return {left, TopOf(isLeft) - size.y, size.x, size.y};
}

// The lower limit holds for the top edge, as in FindPlaceBelow, so a box may reach below it. Its
// centre tells the side, since the two columns may have heads at different heights.
bool LabelsPositionControl::Placing::HasRoom(const Rect& box) {
    const Vector2 screen = engine::Device::ScreenSize();
    return box.Max().y <= TopOf(box.Center().x < screen.x / 2) &&
           box.Max().y > _control._lowerPositionTreschold * screen.y &&
           std::ranges::none_of(_obstacles, [&](const Rect& other) { return other.Overlaps(box); }) &&
           !_body.IsHiddenBy(box);
}

Places LabelsPositionControl::Placing::AroundMiddle(const std::vector<Label>& labels,
                                                    std::span<const std::size_t> column, bool isLeft) const {
    const float gap = 8 * _control.GetNode()->WorldScale().y;
    // Starting at minus one gap leaves gaps only between the labels: three of height 30 with a gap
    // of 8 make 106.
    float height = -gap, middle = 0;
    for (const std::size_t number : column) {
        height += labels[number].size.y + gap;
        middle += labels[number].point->y / static_cast<float>(column.size());
    }
    const float lowest = _control._lowerPositionTreschold * engine::Device::ScreenSize().y;
    // With a middle of 500 and a height of 106, the top is 553, and three boxes of 30 begin at
    // 523, 485 and 447. The head of the column is applied last, so a column too tall for its room
    // begins there and runs past the lower limit.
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

Layout LabelsPositionControl::Placing::WithOwnSizes(const std::vector<Label>& labels, Places places) const {
    // From the top down, since FindPlaceBelow moves a box only downwards: the upper labels take
    // their places first and push the lower ones.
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

Layout LabelsPositionControl::Placing::InColumns(const std::vector<Label>& labels,
                                                 const std::vector<std::size_t>& order, std::size_t mostAtLeft) {
    Layout layout{.boxes{labels.size()}};
    Boxes obstacles = _obstacles;
    for (const std::size_t number : order) {
        const Vector2 size = labels[number].size;
        const bool startsAtLeft = mostAtLeft > 0;
        if (startsAtLeft) --mostAtLeft;
        std::optional<Rect> box = InColumn(size, startsAtLeft, obstacles);
        // A full column sends the label to the other one. Where the right side is not allowed,
        // InColumn refuses it at once, so labels meant for it come to the left.
        if (!box) box = InColumn(size, !startsAtLeft, obstacles);
        if (box) obstacles.push_back(*box);
        layout.boxes[number] = box;
    }
    return layout;
}

std::optional<Rect> LabelsPositionControl::Placing::InColumn(Vector2 size, bool isLeft, const Boxes& obstacles) const {
    if (!isLeft && !_control._allowPlacingInRightSide) return std::nullopt;
    Rect box = AtTop(size, isLeft);
    return _control.FindPlaceBelow(box, obstacles) ? std::optional(box) : std::nullopt;
}

void LabelsPositionControl::Placing::Disentangle(const std::vector<Label>& labels, const Layout& layout,
                                                 std::vector<std::size_t>& order) {
    Places places;
    std::vector<std::size_t> turns;
    // Labels without a box or a point keep their turn, and the others swap around them: if 1 has
    // no point, the order 0, 1, 2 can become 2, 1, 0.
    for (std::size_t turn = 0; turn < order.size(); ++turn) {
        const std::size_t number = order[turn];
        if (!layout.boxes[number] || !labels[number].point) continue;
        places.push_back({*layout.boxes[number], *labels[number].point, number});
        turns.push_back(turn);
    }
    LabelArrangement::Exchange(places);
    for (std::size_t i = 0; i < turns.size(); ++i) order[turns[i]] = places[i].label;
}

std::optional<Rect> LabelsPositionControl::Placing::InFreeRoom(const std::vector<Label>& labels, const Layout& layout,
                                                               std::size_t number) {
    Boxes obstacles = _obstacles;
    for (std::size_t i = 0; i < labels.size(); ++i)
        if (i != number && layout.boxes[i]) obstacles.push_back(*layout.boxes[i]);
    const Vector2 size = labels[number].size, screen = engine::Device::ScreenSize();
    // Subtracting the label's height turns the limit for the top edge into one for y: on a screen
    // 1000 high with a share of 0.15, a label of 40 needs a y above 110.
    const float lowest = _control._lowerPositionTreschold * screen.y - size.y;
    std::optional<Rect> best = layout.boxes[number];
    int least = best ? CostOf(labels, layout, number, *best) : std::numeric_limits<int>::max();
    const float edge = 12 * _control.GetNode()->WorldScale().x, rightmost = screen.x - edge - size.x;
    // Goes down from the head, past obstacles and then by half a label's height, until the column
    // ends or a place costs nothing. Only a lower cost replaces the best, so among equals the one
    // tried first stays.
    const auto tryColumn = [&](float left, float above) {
        if (left < edge || left > rightmost) return;
        Rect place{left, screen.y - above - size.y, size.x, size.y};
        for (; least > 0 && place.y > lowest && _control.FindPlaceBelow(place, obstacles); place.y -= size.y / 2)
            if (const int cost = CostOf(labels, layout, number, place); cost < least) least = cost, best = place;
    };
    // First outwards to the edge, then inwards from both sides, so ties go to places near the
    // columns. The step must be above zero, as both loops advance by it alone.
    for (float left = _columns.left; left >= edge; left -= _step) tryColumn(left, _columns.aboveLeft);
    for (float inwards = 0; inwards < screen.x / 2; inwards += _step) {
        tryColumn(_columns.left + inwards, _columns.aboveLeft);
        tryColumn(screen.x - _columns.right - inwards - size.x, _columns.aboveRight);
    }
    return best;
}

int LabelsPositionControl::Placing::CostOf(const std::vector<Label>& labels, const Layout& layout, std::size_t number,
                                           const Rect& box) {
    // The label itself goes in first, so that index 0 finds it whatever its number.
    Places places{PlaceOf(labels[number], box, 0)};
    for (std::size_t i = 0; i < labels.size(); ++i)
        if (i != number && layout.boxes[i]) places.push_back(PlaceOf(labels[i], *layout.boxes[i], i));
    // With 25 of the body beneath and one meeting, the cost is 65. If the box also counts as
    // hiding the body, 120 more are added.
    return _body.Under(WithAir(box, _control.GetNode()->WorldScale())) +
           CostOfMeeting * (LabelArrangement::MeasureAround(places, {0}).meetings +
                            Layout::MeetingsForCover * _body.IsHiddenBy(box));
}

LabelArrangement::Place LabelsPositionControl::Placing::PlaceOf(const Label& label, const Rect& box,
                                                                std::size_t number) {
    return {box, label.point.value_or(box.Center()), number};
}

void LabelsPositionControl::Placing::Measure(const std::vector<Label>& labels, Layout& layout) {
    constexpr float CostOfTouch = 100;  // as of a line that is so much longer
    Places places;
    for (std::size_t i = 0; i < labels.size(); ++i) {
        if (!layout.boxes[i]) {
            ++layout.crowded;
            continue;
        }
        places.push_back(PlaceOf(labels[i], *layout.boxes[i], i));
        // The box with air around it counts only towards the length, so a label close to the body
        // is worse than one further off without counting as touching it.
        const Rect around = WithAir(*layout.boxes[i], _control.GetNode()->WorldScale());
        layout.covering += _body.IsHiddenBy(*layout.boxes[i]);
        layout.touching += _body.HiddenBy(*layout.boxes[i]) > 0;
        layout.length += CostOfTouch * static_cast<float>(_body.Under(around)) +
                         glm::distance(places.back().box.Center(), places.back().point) +
                         _body.Along(places.back().point, places.back().box.Center());
    }
    layout.meetings = LabelArrangement::AvoidableMeetings(places);
}

}  // namespace atlas
