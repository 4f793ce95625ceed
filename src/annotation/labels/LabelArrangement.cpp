/*
 * Measures how badly the lines of labels get in each other's way, and lowers that by local search.
 * LineOf derives each line from a box and its point, and a Tangle sums up meetings first, squared
 * lengths second. Exchanges and Moves try single changes through Improves, which asks a
 * MovingTangle for the touched part before and after, and undoes what does not help. Untangle
 * repeats such steps from several beginnings and keeps the least tangle. The places and their
 * MovingTangle must change together, and be taken back together.
 */
#include "annotation/labels/LabelArrangement.h"

#include <numeric>

namespace atlas::LabelArrangement {

using engine::Rect;
using engine::Vector2;

namespace {

Rect Grown(const Rect& box, float by) { return Rect::FromCorners(box.Min() - by, box.Max() + by); }

bool Holds(const Rect& room, const Rect& box) {
    // Neither corner may widen the room, so a box that touches the border still fits.
    return glm::min(room.Min(), box.Min()) == room.Min() && glm::max(room.Max(), box.Max()) == room.Max();
}

// What stays free between a line and what it may not meet.
float AirAround(const Rect& box) { return 0.2f * box.height; }

float Squared(Vector2 way) { return glm::dot(way, way); }

// Lines leave their box in the middle of a side, or near a corner.
Line LineOf(const Place& place) {
    const Vector2 middle = place.box.Center(), half = place.box.Size() / 2.0f;
    Line line{middle, place.point};
    float least = engine::Infinity;
    for (const Vector2 share : {Vector2(-1, 0), Vector2(1, 0), Vector2(0, -1), Vector2(0, 1), Vector2(-0.85f, -0.75f),
                                Vector2(0.85f, -0.75f), Vector2(-0.85f, 0.75f), Vector2(0.85f, 0.75f)}) {
        const Vector2 start = middle + share * half;
        // Strictly less, so of equal lengths the earlier start stays, and the middles of the sides
        // come first.
        if (const float length = Squared(line.end - start); length < least) least = length, line.start = start;
    }
    return line;
}

float Distance(const Line& line, Vector2 point) {
    const Vector2 way = line.end - line.start;
    // The lower bound avoids dividing by zero where a line starts at its own point.
    const float share = glm::dot(point - line.start, way) / std::max(glm::dot(way, way), 0.001f);
    return glm::distance(point, line.start + glm::clamp(share, 0.0f, 1.0f) * way);
}

// The sign tells on which side of the way from a to b the point c lies; 0 means on it.
float Turn(Vector2 a, Vector2 b, Vector2 c) { return (b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x); }

bool Cross(const Line& a, const Line& b) {
    // Both ends of each line must lie on different sides of the other; lines that only touch, as
    // at a common end, give 0 and do not count.
    return Turn(a.start, a.end, b.start) * Turn(a.start, a.end, b.end) < 0 &&
           Turn(b.start, b.end, a.start) * Turn(b.start, b.end, a.end) < 0;
}

bool Meets(const Line& line, const Rect& box) {
    const Vector2 min = box.Min(), max = box.Max();
    // A line that passes through with both ends outside crosses a diagonal, so the four sides need
    // no test of their own.
    return box.Contains(line.start) || box.Contains(line.end) || Cross(line, {min, max}) ||
           Cross(line, {{min.x, max.y}, {max.x, min.y}});
}

// The first one's line with what belongs to the other one.
int MeetingsOf(const Place& place, const Line& line, const Place& other) {
    // With a box 20 high, the line must stay 4 away from the other point and 2 away from the other
    // box. Both ways and the crossing of the lines together, one pair counts up to 5 meetings.
    const float air = AirAround(place.box);
    return (Distance(line, other.point) < air) + Meets(line, Grown(other.box, air / 2));
}

}  // namespace

// Squares of lengths are least in the order of the points.
Tangle MeasureAround(const Places& places, const Numbers& touched) {
    std::vector<Line> lines;
    for (const Place& place : places) lines.push_back(LineOf(place));
    const auto meetings = [&](std::size_t a, std::size_t b) {
        return MeetingsOf(places[a], lines[a], places[b]) + MeetingsOf(places[b], lines[b], places[a]) +
               Cross(lines[a], lines[b]);
    };
    std::vector<bool> isTouched(places.size());
    for (const std::size_t one : touched) isTouched[one] = true;
    Tangle tangle;
    for (const std::size_t one : touched) {
        tangle.length += Squared(lines[one].end - lines[one].start);
        // Skips the place itself, and counts a pair of two touched places once, from the higher
        // number.
        for (std::size_t other = 0; other < places.size(); ++other)
            if (!isTouched[other] || other < one) tangle.meetings += meetings(one, other);
    }
    return tangle;
}

// --- moving ones ---

MovingTangle::MovingTangle(const Places& places)
    : _lines(places.size()), _meetings(places.size() * places.size()), _isTouched(places.size()) {
    // Everything counts as moved once, which fills the lines and the pairs; what Follow returns is
    // of no use here.
    Numbers all(places.size());
    std::iota(all.begin(), all.end(), 0);
    Follow(places, all);
}

Tangle MovingTangle::Around(const Numbers& touched) {
    Tangle tangle;
    for (const std::size_t one : touched) {
        tangle.length += Squared(_lines[one].end - _lines[one].start);
        // Relies on the marks in _isTouched, so it may run only while Follow has them set for
        // these same places.
        for (std::size_t other = 0; other < _lines.size(); ++other)
            if (other != one && (!_isTouched[other] || other < one)) tangle.meetings += Between(one, other);
    }
    return tangle;
}

std::pair<Tangle, Tangle> MovingTangle::Follow(const Places& places, const Numbers& moved) {
    for (const std::size_t one : moved) _isTouched[one] = true;
    // Must come before the lines change, as it reads the old lengths and meetings.
    const Tangle before = Around(moved);
    // Only the last move is kept, so TakeBack can undo just that one.
    _linesBefore.clear();
    _meetingsBefore.clear();
    // All lines come first, as a pair of two moved places needs both new ones.
    for (const std::size_t one : moved) {
        _linesBefore.emplace_back(one, _lines[one]);
        _lines[one] = LineOf(places[one]);
    }
    for (const std::size_t one : moved)
        for (std::size_t other = 0; other < places.size(); ++other) {
            if (other == one || (_isTouched[other] && other > one)) continue;
            int& meetings = Between(one, other);
            _meetingsBefore.emplace_back(&meetings - _meetings.data(), meetings);
            meetings = MeetingsOf(places[one], _lines[one], places[other]) +
                       MeetingsOf(places[other], _lines[other], places[one]) + Cross(_lines[one], _lines[other]);
        }
    const Tangle after = Around(moved);
    for (const std::size_t one : moved) _isTouched[one] = false;
    return {before, after};
}

// Restores only what was measured; the caller puts the places back itself.
void MovingTangle::TakeBack() {
    for (const auto& [one, line] : _linesBefore) _lines[one] = line;
    for (const auto& [place, meetings] : _meetingsBefore) _meetings[place] = meetings;
}

namespace {

// Takes the change back where the tangle is not less with it.
bool Improves(Places& places, MovingTangle& tangle, const Numbers& touched, const std::function<void()>& change,
              const std::function<void()>& takeBack) {
    // A gain of less than a ten-thousandth in length is refused, lest rounding keep the loop in
    // Untangle going. From 2 meetings and a length of 1000, 1 meeting and 5000 is taken, 2 and
    // 999.95 is not.
    constexpr float Noticeable = 0.9999f;
    change();
    const auto [before, after] = tangle.Follow(places, touched);
    if (after < Tangle{before.meetings, Noticeable * before.length}) return true;
    takeBack();
    tangle.TakeBack();
    return false;
}

bool Exchanges(Places& places) {
    MovingTangle tangle(places);
    bool isBetter = false;
    for (std::size_t a = 0; a < places.size(); ++a)
        for (std::size_t b = 0; b < a; ++b) {
            // Points and labels change over while the boxes stay. Done twice, this restores the
            // old state, so it also serves as its own undoing.
            const auto exchange = [&] {
                std::swap(places[a].point, places[b].point);
                std::swap(places[a].label, places[b].label);
            };
            isBetter |= Improves(places, tangle, {a, b}, exchange, exchange);
        }
    return isBetter;
}

bool Moves(Places& places, Vector2 along, const Room& room, float gap) {
    const auto isFree = [&](const Place& mover, const Rect& box) {
        // The mover must be an element of places, as it is told from the others by its address.
        return room(box) && std::ranges::none_of(places, [&](const Place& other) {
                   return &other != &mover && Grown(box, gap).Overlaps(other.box);
               });
    };
    MovingTangle tangle(places);
    bool isBetter = false;
    for (std::size_t mover = 0; mover < places.size(); ++mover)
        for (const float gaps : {-4.0f, -1.0f, -0.25f, 0.25f, 1.0f, 4.0f}) {
            // Read anew for each step, since an accepted one has moved the box. With a gap of 8,
            // the steps are 32, 8 and 2 either way.
            const Rect before = places[mover].box;
            const Vector2 corner = before.Min() + gaps * gap * along;
            const Rect after{corner.x, corner.y, before.width, before.height};
            isBetter |= isFree(places[mover], after) && Improves(
                                                            places, tangle, {mover}, [&] { places[mover].box = after; },
                                                            [&] { places[mover].box = before; });
        }
    return isBetter;
}

// Each beginning may end in a knot that no single step undoes, so there are several.
void Untangle(Places& places, const std::function<bool(Places&)>& step) {
    constexpr std::size_t Beginnings = 6;
    const Places given = places;
    std::optional<Tangle> least;
    for (std::size_t beginning = 0; beginning < std::min(Beginnings, given.size()); ++beginning) {
        Places tried = given;
        for (std::size_t i = 0; i < given.size(); ++i) {
            // Shifts the points round the boxes: of 12 labels, the beginnings start 0, 2, 4, 6, 8
            // and 10 places on.
            const Place& other = given[(i + beginning * given.size() / Beginnings) % given.size()];
            tried[i].point = other.point;
            tried[i].label = other.label;
        }
        // Each accepted change makes the tangle less, so this comes to an end.
        while (step(tried)) {
        }
        const Tangle tangle = Measure(tried);
        // On a tie the earlier beginning stays, so the given order is preferred.
        if (least && *least <= tangle) continue;
        least = tangle;
        places = std::move(tried);
    }
}

}  // namespace

Rect WithAir(const Rect& box, Vector2 scale) {
    const Vector2 air = 12.0f * scale;
    return Rect::FromCorners(box.Min() - air, box.Max() + air);
}

Vector2 SizeOfColumn(const std::vector<Rect>& boxes, float room) {
    Vector2 size{0};
    // Boxes of 80 by 20 and 100 by 30 with room for 40 give 100 by 40.
    for (const Rect& box : boxes) size = {std::max(size.x, box.width), size.y + box.height};
    return {size.x, std::min(size.y, room)};
}

Tangle Measure(const Places& places) {
    Numbers all(places.size());
    std::iota(all.begin(), all.end(), 0);
    return MeasureAround(places, all);
}

int AvoidableMeetings(const Places& places) {
    int meetings = Measure(places).meetings;
    // Where two points are nearer than the air, the line that ends at the one is sure to count the
    // other in MeetingsOf, so that count is taken off again. Both places must use the same air, or
    // the result could fall below 0.
    for (const Place& one : places)
        for (const Place& other : places)
            if (&one != &other && glm::distance(one.point, other.point) < AirAround(one.box)) --meetings;
    return meetings;
}

void Exchange(Places& places) { Untangle(places, Exchanges); }

void ExchangeAndMove(Places& places, Vector2 along, const Rect& room, float gap) {
    ExchangeAndMove(
        places, along, [&](const Rect& box) { return Holds(room, box); }, gap);
}

void ExchangeAndMove(Places& places, Vector2 along, const Room& room, float gap) {
    // Boxes move only when a whole pass of exchanges has brought nothing.
    Untangle(places, [&](Places& tried) { return Exchanges(tried) || Moves(tried, along, room, gap); });
}

}  // namespace atlas::LabelArrangement
