/*
 * Works out where the columns for labels begin, which obstacles they must avoid, and which of many
 * tried layouts is best. A Placing is made for each set of label sizes and asks back here for
 * columns, obstacles and the next free place further down. Arranged only returns the best layout
 * and moves nothing, whereas SetOnFreePositions lays out new labels around those already shown and
 * then moves them. Distances set in canvas units are multiplied by the node's world scale before
 * they are compared with pixels.
 */
#include "annotation/labels/LabelsPositionControl.h"

#include "annotation/labels/LabelManager.h"
#include "annotation/labels/LabelRows.h"
#include "annotation/labels/LabelView.h"
#include "annotation/labels/LabelsPlacing.h"
#include "engine/app/Device.h"
#include "engine/base/Random.h"
#include "engine/ui/RectTransform.h"
#include "ui/layout/UprightPlace.h"
#include "ui/panels/StandingCards.h"

namespace atlas {

using engine::Rect;
using engine::Vector2;
using LabelArrangement::SizeOfColumn;
using LabelArrangement::WithAir;

REGISTER_CLASS(LabelsPositionControl);

namespace {

using Label = LabelsPositionControl::Label;
using Layout = LabelsPositionControl::Layout;

std::vector<Rect> BoxesOf(const std::vector<LabelView*>& labels) {
    std::vector<Rect> boxes;
    for (const LabelView* label : labels) boxes.push_back(label->GetNode()->Rect()->WorldRect());
    return boxes;
}

}  // namespace

// --- the columns ---

LabelsPositionControl::Columns LabelsPositionControl::ColumnsFor(const Boxes& labels, BodyOnScreen& body) const {
    // Padding answers in canvas units, while Columns holds pixels. The distances from the top must
    // be set before the next call, which measures the columns by them.
    const Vector2 scale = GetNode()->WorldScale();
    Columns columns{Padding(labels, true, body) * scale.x, Padding(labels, false, body) * scale.x,
                    _alignPadding.z * scale.y, _alignPadding.w * scale.y};
    StandBesideTheBody(columns, labels, body);
    return columns;
}

// On a screen wider than usual, they stand further inwards, beside the body and not at the far edges.
void LabelsPositionControl::StandBesideTheBody(Columns& columns, const Boxes& labels, BodyOnScreen& body) const {
    // Half of the width beyond 1.6 times the height can be used at each side, in eighths: a screen
    // of 2000 by 1000 has 200 to spare and steps of 25. At 1600 by 1000 or narrower nothing is
    // spare, and the columns stay.
    constexpr float UsualAspect = 1.6f, Steps = 8;
    const Vector2 screen = engine::Device::ScreenSize();
    const float spare = std::max(0.0f, (screen.x - UsualAspect * screen.y) / 2);
    const Vector2 size = SizeOfColumn(labels, screen.y - columns.aboveLeft - _lowerPositionTreschold * screen.y);
    const auto inwards = [&](float left, float above, float direction) {
        float by = 0;
        while (by < spare) {
            const float next = by + spare / Steps;
            const Rect column{left + next * direction, screen.y - above - size.y, size.x, size.y};
            // The next step is tested before it is taken, so the column stops at the last place
            // where it was clear of the body.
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
    // How much of the body a column of full height would hide at this padding. The edge is chosen
    // only if it hides less; when both hide the same, the usual padding stays.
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
    // The air is added to the obstacles here, so the overlap tests against them keep a distance
    // without adding one themselves.
    for (Rect& card : cards) card = WithAir(card, GetNode()->WorldScale());
    return cards;
}

// Moves the box straight down to the first free place and leaves it untouched when there is none.
// The place it comes with is tested even if it is already below the limit.
bool LabelsPositionControl::FindPlaceBelow(Rect& box, const Boxes& obstacles) const {
    Rect place = box;
    const float lowest = _lowerPositionTreschold * engine::Device::ScreenSize().y;
    do {
        const auto hit = std::ranges::find_if(obstacles, [&](const Rect& other) { return place.Overlaps(other); });
        if (hit == obstacles.end()) {
            box = place;
            return true;
        }
        // One pixel below the obstacle: a box with its top at 140 that hits one whose lower edge
        // is at 120 drops by 21, to 119. The new place may hit another obstacle, so all are tested
        // again.
        place.y -= place.Max().y - hit->y + 1;
    } while (place.Max().y > lowest);
    return false;
}

// --- layouts ---

LabelsPositionControl::Layout LabelsPositionControl::Arranged(const std::vector<Label>& labels,
                                                              const std::vector<float>& scales) const {
    BodyOnScreen body(6 * GetNode()->WorldScale().x);
    std::optional<Layout> best;
    // The scales must come with the largest first, since the search ends at the first one that
    // gives a layout without crowding or meetings. On equal cost the earlier layout stays, hence
    // the larger scale.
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
        // Five labels have a half of 3 and try each split from 0 to 5 at the left; twelve have a
        // half of 6 and try 4 to 8. The inner minimum keeps the unsigned difference from wrapping
        // below zero.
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
    // The others count twice: their sizes help to set the width of the columns, and their boxes
    // are obstacles. All new labels start at the left, and those without room there try the right.
    Boxes all = others;
    for (const Label& label : labels) all.push_back({0, 0, label.size.x, label.size.y});
    BodyOnScreen body(6 * GetNode()->WorldScale().x);
    return Placing(*this, all, others, body).Stacked(labels, labels.size());
}

void LabelsPositionControl::SetOnFreePositions(const std::vector<LabelView*>& targets) {
    std::vector<LabelView*> others = LabelManager::Instance().ShownLabels();
    // The targets' own present boxes must not block the places sought for them.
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

// The last resort when no free place was found; it tests no obstacles, so the label may cover
// others. With the default limit of 0.15, the height lies between 0.16 and 0.2 of the screen's.
void LabelsPositionControl::SetOnRandomPosition(LabelView& target) const {
    const Vector2 screen = engine::Device::ScreenSize();
    const float left = _alignPadding.x * GetNode()->WorldScale().x;
    const float x = left + target.WorldSize().x / 2 + engine::Random::Float(-0.02f, 0.02f) * screen.x;
    target.SetPosition(x, (_lowerPositionTreschold + engine::Random::Float(0.01f, 0.05f)) * screen.y);
}

Rect LabelsPositionControl::RoomForRows() const {
    const Rect room = LabelRows::Room();
    // The card can only raise the foot: with the room beginning at 100, a card that reaches up to
    // 260 moves it there, and one that ends at 80 changes nothing.
    const float foot = _tool ? std::max(room.y, StandingCards::ShownPlaceOf(*_tool).Max().y) : room.y;
    return Rect::FromCorners({room.x, foot}, room.Max());
}

}  // namespace atlas
