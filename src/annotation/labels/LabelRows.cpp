#include "annotation/labels/LabelRows.h"

#include "annotation/labels/LabelArrangement.h"
#include "common/GlobalState.h"
#include "engine/app/Device.h"
#include "engine/render/Camera.h"
#include "ui/panels/PanelOfLayout.h"
#include "ui/panels/StandingCards.h"

namespace atlas {

using engine::Rect;
using engine::Vector2;
using LabelArrangement::Places;
using LabelArrangement::Row;

namespace {

constexpr float Gap = 8;    // between rows and at the edges, in canvas units
constexpr float Aisle = 2;  // gaps between the labels of a row, for the lines of the next one

using LabelRows::Label;
using Numbers = LabelArrangement::Numbers;

// Until the body is shown between the rows, each has its own place on the slide for its point.
Places BoxesOf(const std::vector<Label>& labels, const Numbers& chosen, float scale) {
    Places places;
    for (const std::size_t number : chosen) {
        const Rect& own = labels[number].box;
        places.push_back({Rect::FromCorners({0, 0}, own.Size() * scale), own.Center(), places.size()});
    }
    return places;
}

// Rows that are stacked as one, from its lower left corner: a single one, or a label of many lines and several rows
// beside it.
struct Shelf {
    std::vector<Row> rows;
    float height = 0;

    void MoveTo(Vector2 corner) {
        for (Row& row : rows) row.strip.x += corner.x, row.strip.y += corner.y;
    }
};

class Shelves {
public:
    // In their order, as many in each row as it has room for. The highest come first.
    Shelves(const Places& places, const Rect& room, float gap) : _places(places), _room(room), _gap(gap) {
        while (_next < places.size()) {
            const float rowsBeside = std::floor((Height(_next) + gap) / (Height(_next + 1) + gap));
            const float widthBeside = room.width - places[_next].box.width - Aisle * gap;
            const bool hasRowsBeside = rowsBeside > 1 && widthBeside >= places[_next + 1].box.width;
            _shelves.push_back(hasRowsBeside ? WithRowsBeside(rowsBeside, widthBeside) : OfOneRow());
        }
    }

    void AddEmpty(std::size_t count) {
        if (_shelves.empty()) return;
        const float height = _shelves.back().rows.back().strip.height;
        _shelves.resize(_shelves.size() + count, {{{{0, 0, _room.width, height}}}, height});
    }

    // One below the other. Returns how high they are.
    float StackFrom(float top) {
        float height = 0;
        for (Shelf& shelf : _shelves) {
            height += shelf.height + _gap;
            shelf.MoveTo({_room.x, top - height + _gap});
        }
        return height;
    }

    // By turns from the top and from the foot of the room. What is left between them.
    Rect StackFromBothEnds() {
        Rect rest = _room;
        for (std::size_t number = 0; number < _shelves.size(); ++number) {
            Shelf& shelf = _shelves[number];
            const bool isAbove = number % 2 == 0;
            shelf.MoveTo({rest.x, isAbove ? rest.Max().y - shelf.height : rest.y});
            rest.height -= shelf.height + _gap;
            if (!isAbove) rest.y += shelf.height + _gap;
        }
        return rest;
    }

    std::vector<Row> Rows() const {
        std::vector<Row> rows;
        for (const Shelf& shelf : _shelves) rows.insert(rows.end(), shelf.rows.begin(), shelf.rows.end());
        return rows;
    }

private:
    float Height(std::size_t number) const { return _places[std::min(number, _places.size() - 1)].box.height; }

    void Fill(Row& row) {
        for (float room = row.strip.width; _next < _places.size() && _places[_next].box.width <= room; ++_next) {
            row.places.push_back(_places[_next].label);
            room -= _places[_next].box.width + Aisle * _gap;
        }
    }

    Shelf OfOneRow() {
        const float height = Height(_next);
        Row row{{0, 0, std::max(_room.width, _places[_next].box.width), height}};
        Fill(row);
        return {{row}, height};
    }

    // It stands at the side where the slide has it.
    Shelf WithRowsBeside(float count, float width) {
        const Rect high = _places[_next].box;
        const bool isRight = _places[_next].point.x > _room.Center().x;
        Shelf shelf{{{{isRight ? _room.width - high.width : 0, 0, high.width + 1, high.height}, {_next++}}},
                    high.height};
        const float height = (high.height + _gap) / count;
        for (float number = 1; number <= count; ++number) {
            const float left = isRight ? 0 : high.width + Aisle * _gap;
            Row row{{left, high.height + _gap - number * height, width, height - _gap}};
            Fill(row);
            shelf.rows.push_back(std::move(row));
        }
        return shelf;
    }

    const Places& _places;
    Rect _room;
    float _gap;
    std::size_t _next = 0;
    std::vector<Shelf> _shelves;
};

class RowsOfLabels {
public:
    RowsOfLabels(const std::vector<Label>& labels, const Rect& room, const LabelRows::ShowBody& showBody)
        : _labels(labels), _showBody(showBody), _rows{std::vector<Vector2>(labels.size())} {
        _gap = Gap * MainCanvasNode()->WorldScale().x;
        _room = Rect::FromCorners(room.Min() + _gap, room.Max() - _gap);
        for (std::size_t number = 0; number < labels.size(); ++number) {
            const bool isAbove = labels[number].box.Center().y > engine::Device::ScreenSize().y / 2;
            (labels[number].point ? _pointing : isAbove ? _textAbove : _textBelow).push_back(number);
        }
        const auto top = [&](std::size_t number) { return labels[number].box.Max().y; };
        for (Numbers* text : {&_textAbove, &_textBelow}) std::ranges::stable_sort(*text, std::greater(), top);
        // So every row has room for what begins there, and for all that is lower.
        std::ranges::stable_sort(_pointing, std::greater(),
                                 [&](std::size_t number) { return labels[number].box.height; });
    }

    LabelRows::Rows Run() {
        for (const auto& [scale, spareRows] : Ways)
            if (!_best || _best->meetings > 0) Try(scale, spareRows);
        _rows.scale = _best->scale;
        SetText(_best->scale);
        _showBody(_best->rest);
        Keep(_pointing, _best->places);
        return std::move(_rows);
    }

private:
    struct Attempt {
        float scale;
        Places places;
        Rect rest;
        int meetings = 0;
    };
    // What spoils the picture least comes first: somewhat smaller labels, more rows, and then ever smaller ones.
    static constexpr float Smallest = 0.7f;  // that can be read
    static constexpr std::pair<float, std::size_t> Ways[] = {{1, 0},    {0.9f, 0},    {1, 1},        {0.9f, 1},
                                                             {0.8f, 0}, {0.8f, 1},    {Smallest, 0}, {Smallest, 1},
                                                             {0.8f, 2}, {Smallest, 2}};

    void Keep(const Numbers& labels, const Places& places) {
        for (const LabelArrangement::Place& place : places) _rows.corners[labels[place.label]] = place.box.Min();
    }

    // Returns how high they are.
    float SetFrom(float top, const Numbers& labels, float scale) {
        Places places = BoxesOf(_labels, labels, scale);
        Shelves shelves(places, _room, _gap);
        const float height = shelves.StackFrom(top);
        LabelArrangement::SetInRows(places, shelves.Rows(), Aisle * _gap);
        Keep(labels, places);
        return height;
    }

    // What points at nothing stands outermost, where no line passes it. What is left between.
    Rect SetText(float scale) {
        const float above = SetFrom(_room.Max().y, _textAbove, scale),
                    below = SetFrom(_room.Max().y, _textBelow, scale);
        SetFrom(_room.y + below - _gap, _textBelow, scale);
        return {_room.x, _room.y + below, _room.width, _room.height - above - below};
    }

    void Try(float scale, std::size_t spareRows) {
        constexpr float MostOfRoom = 0.6f;  // or they would leave none for the body
        const Rect room = SetText(scale);
        Attempt attempt{scale, BoxesOf(_labels, _pointing, scale)};
        Shelves shelves(attempt.places, room, _gap);
        shelves.AddEmpty(spareRows);
        attempt.rest = shelves.StackFromBothEnds();
        const bool isTooHigh = attempt.rest.height < (1 - MostOfRoom) * _room.height;
        if (isTooHigh && (_best || scale > Smallest)) return;

        _showBody(attempt.rest);
        for (LabelArrangement::Place& place : attempt.places)
            place.point = GlobalState::MainCamera()->WorldToScreen(*_labels[_pointing[place.label]].point);
        LabelArrangement::ChooseInRows(attempt.places, shelves.Rows(), Aisle * _gap);
        attempt.meetings = LabelArrangement::AvoidableMeetings(attempt.places);
        if (!_best || attempt.meetings < _best->meetings) _best = std::move(attempt);
    }

    const std::vector<Label>& _labels;
    const LabelRows::ShowBody& _showBody;
    float _gap;
    Rect _room;
    Numbers _pointing, _textAbove, _textBelow;
    std::optional<Attempt> _best;
    LabelRows::Rows _rows;
};

}  // namespace

Rect LabelRows::Room() {
    const Vector2 screen = engine::Device::ScreenSize();
    Vector2 low(0), high = screen;
    for (const Rect& card : StandingCards::Places()) {
        if (card.Center().y > screen.y / 2)
            high.y = std::min(high.y, card.y);
        else
            low.y = std::max(low.y, card.Max().y);
    }
    return Rect::FromCorners(low, high);
}

LabelRows::Rows LabelRows::Set(const std::vector<Label>& labels, const Rect& room, const ShowBody& showBody) {
    return RowsOfLabels(labels, room, showBody).Run();
}

}  // namespace atlas
