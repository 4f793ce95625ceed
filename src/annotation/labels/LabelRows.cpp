#include "annotation/labels/LabelRows.h"

#include "annotation/labels/LabelArrangement.h"
#include "annotation/labels/LabelView.h"
#include "common/GlobalState.h"
#include "engine/app/Device.h"
#include "engine/render/Camera.h"
#include "engine/ui/RectTransform.h"
#include "ui/panels/StandingCards.h"

namespace atlas {

using engine::Rect;
using engine::Vector2;
using LabelArrangement::Places;
using LabelArrangement::Row;

namespace {

constexpr float Gap = 8;    // between rows and at the edges, in canvas units
constexpr float Aisle = 2;  // gaps between the labels of a row, for the lines of the next one

using Labels = std::vector<LabelView*>;

Places BoxesOf(const Labels& labels) {
    Places places;
    for (const LabelView* label : labels)
        places.push_back({Rect::FromCorners({0, 0}, label->WorldSize()), {}, places.size()});
    return places;
}

void Show(const Labels& labels, const Places& places) {
    for (const LabelArrangement::Place& place : places)
        labels[place.label]->SetPosition(place.box.x, place.box.Max().y);
}

// In their order, as many in each as it has room for.
std::vector<Row> InRows(const Places& places, float width, float gap) {
    std::vector<Row> rows;
    float left = 0;
    for (const LabelArrangement::Place& place : places) {
        if (rows.empty() || left < place.box.width) {
            rows.push_back({{0, 0, width, 0}});
            left = width;
        }
        Row& row = rows.back();
        row.places.push_back(place.label);
        row.strip.height = std::max(row.strip.height, place.box.height);
        left -= place.box.width + Aisle * gap;
    }
    return rows;
}

// By turns from the top and from the foot of the room. What is left between them.
Rect StackFromBothEnds(std::vector<Row>& rows, Rect room, float gap) {
    for (std::size_t number = 0; number < rows.size(); ++number) {
        Rect& strip = rows[number].strip;
        const bool isAbove = number % 2 == 0;
        strip = {room.x, isAbove ? room.Max().y - strip.height : room.y, room.width, strip.height};
        room.height -= strip.height + gap;
        if (!isAbove) room.y += strip.height + gap;
    }
    return room;
}

// One row below the other. Returns how high they are.
float SetFrom(float top, const Labels& labels, const Rect& room, float gap) {
    Places places = BoxesOf(labels);
    std::vector<Row> rows = InRows(places, room.width, gap);
    float height = 0;
    for (Row& row : rows) {
        row.strip = {room.x, top - height - row.strip.height, room.width, row.strip.height};
        height += row.strip.height + gap;
    }
    LabelArrangement::SetInRows(places, rows, Aisle * gap);
    Show(labels, places);
    return height;
}

class RowsOfLabels {
public:
    RowsOfLabels(const Labels& labels, const Rect& room, const LabelRows::ShowBody& showBody)
        : _labels(labels), _showBody(showBody) {
        _gap = Gap * labels.front()->GetNode()->Parent()->WorldScale().x;
        _room = Rect::FromCorners(room.Min() + _gap, room.Max() - _gap);
        for (LabelView* label : labels) {
            const bool isAbove = label->GetNode()->Rect()->WorldRect().Center().y > engine::Device::ScreenSize().y / 2;
            (label->ModelAnchor() ? _pointing : isAbove ? _textAbove : _textBelow).push_back(label);
        }
        const auto top = [](const LabelView* label) { return label->GetNode()->Position().y; };
        for (Labels* text : {&_textAbove, &_textBelow}) std::ranges::stable_sort(*text, std::greater(), top);
        // So every row has room for what begins there, and for all that is lower.
        std::ranges::stable_sort(_pointing, std::greater(), [](const LabelView* label) { return label->Size().y; });
    }

    void Set() {
        for (const auto& [scale, spareRows] : Ways)
            if (!_best || _best->meetings > 0) Try(scale, spareRows);
        SetText(_best->scale);
        _showBody(_best->rest);
        Show(_pointing, _best->places);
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

    // What points at nothing stands outermost, where no line passes it. What is left between.
    Rect SetText(float scale) const {
        for (LabelView* label : _labels) label->GetNode()->SetLocalScale({scale, scale, 1});
        const float above = SetFrom(_room.Max().y, _textAbove, _room, _gap),
                    below = SetFrom(_room.Max().y, _textBelow, _room, _gap);
        SetFrom(_room.y + below - _gap, _textBelow, _room, _gap);
        return {_room.x, _room.y + below, _room.width, _room.height - above - below};
    }

    void Try(float scale, std::size_t spareRows) {
        constexpr float MostOfRoom = 0.6f;  // or they would leave none for the body
        const Rect room = SetText(scale);
        Attempt attempt{scale, BoxesOf(_pointing)};
        std::vector<Row> rows = InRows(attempt.places, room.width, _gap);
        if (!rows.empty()) rows.resize(rows.size() + spareRows, {rows.back().strip});
        attempt.rest = StackFromBothEnds(rows, room, _gap);
        const bool isTooHigh = attempt.rest.height < (1 - MostOfRoom) * _room.height;
        if (isTooHigh && (_best || scale > Smallest)) return;

        _showBody(attempt.rest);
        for (LabelArrangement::Place& place : attempt.places)
            place.point = GlobalState::MainCamera()->WorldToScreen(_pointing[place.label]->AnchorPoint());
        LabelArrangement::ChooseInRows(attempt.places, rows, Aisle * _gap);
        attempt.meetings = LabelArrangement::AvoidableMeetings(attempt.places);
        if (!_best || attempt.meetings < _best->meetings) _best = std::move(attempt);
    }

    const Labels& _labels;
    const LabelRows::ShowBody& _showBody;
    float _gap;
    Rect _room;
    Labels _pointing, _textAbove, _textBelow;
    std::optional<Attempt> _best;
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

void LabelRows::Set(const std::vector<LabelView*>& labels, const Rect& room, const ShowBody& showBody) {
    labels.empty() ? showBody(room) : RowsOfLabels(labels, room, showBody).Set();
}

}  // namespace atlas
