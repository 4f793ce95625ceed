// Who stands where among several labels, so that no line can be misread: none meets another label's point or box, or
// another line, and the labels beside each other stand in the order of their points. Knows places only, in any unit.
#pragma once

#include <functional>
#include <vector>

#include "engine/base/Maths.h"

namespace atlas::LabelArrangement {

engine::Rect WithAir(const engine::Rect& box,
                     engine::Vector2 scale);  // what stays free between it and a card or the body
// As large as a column of all these, as far as there is so much room below.
engine::Vector2 SizeOfColumn(const std::vector<engine::Rect>& boxes, float room);

struct Place {
    engine::Rect box;
    engine::Vector2 point;  // of the label that stands here
    std::size_t label;      // its number, which goes where the point goes
};
using Places = std::vector<Place>;

// The lower, the better. Lines that meet something count most, then how long the lines are.
struct Tangle {
    int meetings = 0;
    float length = 0;
    auto operator<=>(const Tangle&) const = default;
};
Tangle Measure(const Places& places);
// Without those of points that touch, which no arrangement avoids.
int AvoidableMeetings(const Places& places);
using Numbers = std::vector<std::size_t>;
Tangle MeasureAround(const Places& places, const Numbers& touched);  // the part of it that these places have

struct Line {
    engine::Vector2 start, end;
};

// The tangle of labels that move by turns: what stays is not measured again.
class MovingTangle {
public:
    explicit MovingTangle(const Places& places);
    // These have moved: the part that they had, and have now.
    std::pair<Tangle, Tangle> Follow(const Places& places, const Numbers& moved);
    void TakeBack();  // the last move

private:
    int& Between(std::size_t a, std::size_t b) { return _meetings[std::max(a, b) * _lines.size() + std::min(a, b)]; }
    Tangle Around(const Numbers& touched);

    std::vector<Line> _lines;
    std::vector<int> _meetings;  // of each pair
    std::vector<bool> _isTouched;
    std::vector<std::pair<std::size_t, Line>> _linesBefore;
    std::vector<std::pair<std::size_t, int>> _meetingsBefore;
};

// Labels change places for as long as that makes the tangle less.
void Exchange(Places& places);
// The boxes move along their rows, too: up and down, or to and fro, each within this room and clear of the others.
void ExchangeAndMove(Places& places, engine::Vector2 along, const engine::Rect& room, float gap);
using Room = std::function<bool(const engine::Rect& box)>;  // whether there is any for such a box
void ExchangeAndMove(Places& places, engine::Vector2 along, const Room& room, float gap);

// A strip across the screen, and the places whose boxes stand there, from left to right.
struct Row {
    engine::Rect strip;
    Numbers places;
};
// In the middle of their rows.
void SetInRows(Places& places, const std::vector<Row>& rows, float gap);
// Each box goes to the row, and to the place in it, where the lines of all are least in each other's way. They stand in
// these rows to begin with, so all of them have room.
void ChooseInRows(Places& places, const std::vector<Row>& rows, float gap);

}  // namespace atlas::LabelArrangement
