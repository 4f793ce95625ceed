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

namespace {

constexpr float Gap = 8;    // between rows and at the edges, in canvas units
constexpr float Aisle = 2;  // gaps between the labels of a row, for the lines of the next one

struct Row {
    std::vector<LabelView*> labels;
    Vector2 size{0};
};

// The one at the screen's edge first. It may have fewer labels, whose lines pass between those of the next.
std::vector<Row> InRows(std::span<LabelView* const> outwards, float width, float gap) {
    std::vector<Row> rows;
    for (LabelView* label : outwards) {
        const Vector2 size = label->WorldSize();
        if (rows.empty() || rows.back().size.x + size.x > width) rows.emplace_back();
        Row& row = rows.back();
        row.labels.push_back(label);
        row.size = {row.size.x + size.x + Aisle * gap, std::max(row.size.y, size.y + gap)};
    }
    std::ranges::reverse(rows);
    return rows;
}

struct Halves {
    std::vector<Row> upper, lower;

    float Height() const {
        float height = 0;
        for (const std::vector<Row>* rows : {&upper, &lower})
            for (const Row& row : *rows) height += row.size.y;
        return height;
    }
};

Halves InHalves(const std::vector<LabelView*>& labels, float width, float gap) {
    const auto middle = labels.begin() + static_cast<std::ptrdiff_t>((labels.size() + 1) / 2);
    const std::vector<LabelView*> upper(std::reverse_iterator(middle), labels.rend()), lower(middle, labels.end());
    return {InRows(upper, width, gap), InRows(lower, width, gap)};
}

// Where they would leave no room for the body, all are smaller, as long as they can be read.
Halves InFittingHalves(const std::vector<LabelView*>& labels, const Rect& room, float gap) {
    constexpr float MostOfRoom = 0.6f, Smallest = 0.7f, Step = 0.1f;
    for (float scale = 1;; scale -= Step) {
        for (LabelView* label : labels) label->GetNode()->SetLocalScale({scale, scale, 1});
        const Halves halves = InHalves(labels, room.width, gap);
        if (halves.Height() <= MostOfRoom * room.height || scale - Step < Smallest - Step / 2) return halves;
    }
}

void SetBelow(const Row& row, float top, const Rect& room, float gap) {
    float left = room.Center().x - (row.size.x - Aisle * gap) / 2;
    for (LabelView* label : row.labels) {
        const Vector2 size = label->WorldSize();
        const Vector2 place = Vector2(left, top - size.y) + size * label->GetNode()->Rect()->Pivot();
        label->SetPosition(place.x, place.y);
        left += size.x + Aisle * gap;
    }
}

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

Rect LabelRows::Set(const std::vector<LabelView*>& labels, Rect room) {
    if (labels.empty()) return room;
    for (LabelView* label : labels) label->KeepOnCanvas();  // which makes those smaller that are wider than that
    const float gap = Gap * labels.front()->GetNode()->Parent()->WorldScale().x;
    room = Rect::FromCorners(room.Min() + gap, room.Max() - gap);
    const Halves halves = InFittingHalves(labels, room, gap);
    for (const Row& row : halves.upper) {
        SetBelow(row, room.Max().y, room, gap);
        room.height -= row.size.y;
    }
    for (const Row& row : halves.lower) {
        SetBelow(row, room.y + row.size.y - gap, room, gap);
        room.y += row.size.y;
        room.height -= row.size.y;
    }
    return room;
}

void LabelRows::Disentangle(std::vector<LabelView*>& labels) {
    LabelArrangement::Places places;
    for (std::size_t i = 0; i < labels.size(); ++i)
        if (labels[i]->ModelAnchor())
            places.push_back({labels[i]->GetNode()->Rect()->WorldRect(),
                              Vector2(GlobalState::MainCamera()->WorldToScreen(labels[i]->AnchorPoint())), i});
    std::vector<std::size_t> numbers;
    for (const LabelArrangement::Place& place : places) numbers.push_back(place.label);
    LabelArrangement::Exchange(places);
    const std::vector<LabelView*> before = labels;
    for (std::size_t i = 0; i < places.size(); ++i) labels[numbers[i]] = before[places[i].label];
}

}  // namespace atlas
