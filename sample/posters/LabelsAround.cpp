// Labels all around a picture: a phone has no room for columns beside it.
#include "Choice.h"
#include "PosterLabels.h"
#include "engine/text/TextLayout.h"

namespace sample {

using namespace atlas;
using namespace engine;

namespace {

// Costs are squares of lengths: as bad as a line that is so long.
constexpr float Meeting = 300000, PointsTouch = 75000, CoversTheBody = 400000, StepOverOther = 2500, LesserMark = 1000;

// So large that its text has letters of the usual size.
Vector2 SizeFor(const std::string& text, Vector2 least) {
    constexpr Vector2 Frame(24, 8);
    TextSettings settings{.font = "OpenSans-Semibold", .size = 13, .wraps = false};
    const float widestWord = TextLayout::Measure(Replace(text, " ", "\n"), settings, Infinity).x;
    const float width = std::max(least.x, std::ceil(widestWord + Frame.x));
    settings.wraps = true;
    const float height = TextLayout::Measure(text, settings, width - Frame.x).y;
    return {width, std::max(least.y, std::ceil(height + Frame.y))};
}

}  // namespace

// All labels are placed at once, for a good place for one is often in the way of others.
void PosterLabels::ArrangeAround(const std::vector<Marks>& choices) {
    std::vector<std::vector<Way>> ways;
    std::vector<std::vector<float>> costs;
    for (const Marks& marks : choices) {
        ways.push_back(WaysOf(marks, ways.size()));
        if (ways.back().empty()) {
            _leftOut.push_back(marks.front().text);
            ways.pop_back();
            continue;
        }
        costs.emplace_back();
        for (const Way& way : ways.back()) costs.back().push_back(way.cost);
    }
    const Choice choice = ChooseTogether(costs, [&](auto label, auto way, auto other, auto otherWay) {
        return CostOfTwo(ways[label][way].place, ways[other][otherWay].place);
    });
    for (std::size_t label = 0; label < ways.size(); ++label) {
        const Way& way = ways[label][choice.ways[label]];
        _marks.push_back(*way.mark);
        _places.push_back(way.place);
    }
    _tangleAround = {static_cast<int>(_leftOut.size()), choice.cost};
    for (const LabelArrangement::Place& one : _places)
        for (const LabelArrangement::Place& other : _places)
            if (one.label < other.label && CostOfTwo(one, other) >= Meeting) ++_tangleAround.meetings;
}

// In rows from the edges of the room inwards, clear of all that labels speak of.
std::vector<PosterLabels::Spot> PosterLabels::FreeSpots(Vector2 size) const {
    constexpr float Air = 6;
    constexpr int Steps = 4;  // to either side
    const Rect& room = _page.room;
    const float pitch = _page.label.y + Gap, farthest = (room.width - size.x) / 2;
    std::vector<float> rows;
    for (float way = 0; 2 * way + size.y < room.height; way += pitch) {
        rows.push_back(room.y + way);
        rows.push_back(room.Max().y - way - size.y);
    }
    const auto look = [&](const Rect& box) -> std::optional<Spot> {
        float covered = 0, all = 0;
        for (float x = -Air; x <= box.width + Air; x += Air)
            for (float y = -Air; y <= box.height + Air; y += Air, ++all) {
                const Vector2 place = box.Min() + Vector2(x, y);
                if (SeenAt(place).label >= 0 || SeenAt(place / _page.leastScale).label >= 0) return {};
                covered += _view.filled.Contains(place) && SeenAt(place).thickness > 0;
            }
        return Spot{box, covered / all};
    };
    std::vector<Spot> spots;
    for (const float y : rows)
        for (int step = -Steps; step <= Steps; ++step) {
            const float middle = room.Center().x + farthest * static_cast<float>(step) / Steps;
            if (const auto spot = look({middle - size.x / 2, y, size.x, size.y})) spots.push_back(*spot);
        }
    return spots;
}

std::vector<PosterLabels::Way> PosterLabels::WaysOf(const Marks& marks, std::size_t label) const {
    std::vector<Way> ways;
    for (const Spot& spot : FreeSpots(SizeFor(marks.front().text, _page.label)))
        for (std::size_t mark = 0; mark < marks.size(); ++mark) {
            const LabelArrangement::Place place{spot.box, marks[mark].place, label};
            const auto stepsOverOthers = static_cast<float>(StepsOverOthers(marks[mark], spot.box));
            ways.push_back({place, &marks[mark],
                            LabelArrangement::Measure({place}).length + CoversTheBody * spot.covered +
                                StepOverOther * stepsOverOthers + LesserMark * static_cast<float>(mark)});
        }
    return ways;
}

// On all screens, which show more or less of a picture between the same labels.
float PosterLabels::CostOfTwo(const LabelArrangement::Place& one, const LabelArrangement::Place& other) const {
    constexpr float LeastApart = 16, Air = Gap - 0.5f;
    if (Rect::FromCorners(one.box.Min() - Air, one.box.Max() + Air).Overlaps(other.box)) return 3 * Meeting;
    float cost = glm::distance(one.point, other.point) < LeastApart ? PointsTouch : 0;
    for (const float scale : {_page.leastScale, 1.0f, _page.mostScale}) {
        LabelArrangement::Places both{one, other};
        for (LabelArrangement::Place& place : both) place.point *= scale;
        cost += Meeting * static_cast<float>(LabelArrangement::Measure(both).meetings);
    }
    return cost;
}

}  // namespace sample
