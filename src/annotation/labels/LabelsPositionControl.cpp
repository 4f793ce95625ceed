#include "annotation/labels/LabelsPositionControl.h"

#include <numeric>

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

REGISTER_CLASS(LabelsPositionControl);

namespace {

using Boxes = LabelsPositionControl::Boxes;

Boxes BoxesOf(const std::vector<LabelView*>& labels) {
    Boxes boxes;
    for (const LabelView* label : labels) boxes.push_back(label->GetNode()->Rect()->WorldRect());
    return boxes;
}

// With what stays free between a label and a card or the body.
Rect WithAir(const Rect& place, Vector2 scale) {
    const Vector2 air = 12.0f * scale;
    return Rect::FromCorners(place.Min() - air, place.Max() + air);
}

bool IsFree(const Rect& box, const Boxes& obstacles) {
    return std::ranges::none_of(obstacles, [&](const Rect& other) { return other.Overlaps(box); });
}

// As large as a column of all labels, as far as there are that many points below.
Vector2 SizeOfColumn(const Boxes& labels, float room) {
    Vector2 size{0};
    for (const Rect& label : labels) size = {std::max(size.x, label.width), size.y + label.height};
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

// Which part of the screen the body covers, looked up where it matters.
class BodyOnScreen {
public:
    explicit BodyOnScreen(float cell) : _cell(cell) {}

    int Under(const Rect& place) {
        int count = 0;
        const glm::ivec2 low(glm::floor(place.Min() / _cell)), high(glm::ceil(place.Max() / _cell));
        for (int x = low.x; x <= high.x; ++x)
            for (int y = low.y; y <= high.y; ++y) count += IsAt({x, y});
        return count;
    }

private:
    bool IsAt(std::pair<int, int> cell) {
        const auto [known, isNew] = _known.try_emplace(cell);
        if (isNew) {
            const auto hit = LabelViewBodyRaycaster::Pick(Vector2(cell.first, cell.second) * _cell);
            known->second = hit && !hit->isFaded;
        }
        return known->second;
    }

    float _cell;
    std::map<std::pair<int, int>, bool> _known;
};

}  // namespace

// --- the columns ---

LabelsPositionControl::Columns LabelsPositionControl::ColumnsFor(const Boxes& labels) const {
    const Vector2 scale = GetNode()->WorldScale();
    Columns columns{Padding(labels, true) * scale.x, Padding(labels, false) * scale.x, _alignPadding.z * scale.y,
                    _alignPadding.w * scale.y};
    StandBesideTheBody(columns, labels);
    return columns;
}

// On a screen wider than usual, they stand further inwards, beside the body and not at the far edges.
void LabelsPositionControl::StandBesideTheBody(Columns& columns, const Boxes& labels) const {
    constexpr float UsualAspect = 1.6f, Steps = 8;
    const Vector2 screen = engine::Device::ScreenSize();
    const float spare = std::max(0.0f, (screen.x - UsualAspect * screen.y) / 2);
    const Vector2 size = SizeOfColumn(labels, screen.y - columns.aboveLeft - _lowerPositionTreschold * screen.y);
    const auto inwards = [&](float left, float above, float direction) {
        float by = 0;
        while (by < spare) {
            const float next = by + spare / Steps;
            const Rect column{left + next * direction, screen.y - above - size.y, size.x, size.y};
            if (BodyUnder(WithAir(column, GetNode()->WorldScale()))) break;
            by = next;
        }
        return by;
    };
    columns.left += inwards(columns.left, columns.aboveLeft, 1);
    columns.right += inwards(screen.x - columns.right - size.x, columns.aboveRight, -1);
}

// Beside the cards that stand at that side, or else at the edge, where they leave room for the labels or come over
// them.
float LabelsPositionControl::Padding(const Boxes& labels, bool isLeft) const {
    const Vector2 scale = GetNode()->WorldScale(), screen = engine::Device::ScreenSize();
    const float usual = isLeft ? _alignPadding.x : _alignPadding.y, edge = std::min(usual, _edgePadding);
    if (IsScreenUpright() || edge == usual) return isLeft ? edge : usual;
    const float top = screen.y - (isLeft ? _alignPadding.z : _alignPadding.w) * scale.y;
    const Vector2 size = SizeOfColumn(labels, top - _lowerPositionTreschold * screen.y);
    const auto covered = [&](float padding) {
        const float inwards = padding * scale.x, left = isLeft ? inwards : screen.x - inwards - size.x;
        return BodyUnder(WithAir({left, top - size.y, size.x, size.y}, scale));
    };
    return covered(edge) < covered(usual) ? edge : usual;
}

Boxes LabelsPositionControl::Cards() const {
    Boxes cards = StandingCards::Places();
    for (Rect& card : cards) card = WithAir(card, GetNode()->WorldScale());
    return cards;
}

// The tools, which stand there now, leave room for the labels, too.
Boxes LabelsPositionControl::CardsAndTools() const {
    Boxes cards = Cards();
    for (const engine::Node* card : {_tool.Get(), _toolsMenu.Get()})
        if (card) cards.push_back(WithAir(StandingCards::ShownPlaceOf(*card), GetNode()->WorldScale()));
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

// --- places for one label after the other ---

class LabelsPositionControl::Placing {
public:
    // The columns are as wide as the widest of all labels.
    Placing(const LabelsPositionControl& control, const Boxes& all)
        : _control(control),
          _columns(control.ColumnsFor(all)),
          _cards(control.CardsAndTools()),
          _step(SizeOfColumn(all, 0).x / 4),
          _body(12 * control.GetNode()->WorldScale().x) {}

    void KeepClearOf(const Boxes& labels) {
        _obstacles = _cards;
        _obstacles.insert(_obstacles.end(), labels.begin(), labels.end());
    }

    bool InColumn(Rect& box, bool startsAtLeft) {
        return startsAtLeft ? AtLeft(box) || AtRight(box) : AtRight(box) || AtLeft(box);
    }

    // Wherever it hides least of the body, as near to the columns as that allows.
    bool InFreeRoom(Rect& box) {
        std::optional<Rect> best;
        int least = std::numeric_limits<int>::max();
        const auto tryColumn = [&](float left, float above) {
            Rect place{left, engine::Device::ScreenSize().y - above - box.height, box.width, box.height};
            for (; least > 0 && _control.FindPlaceBelow(place, _obstacles); place.y -= box.height / 2)
                if (const int hidden = _body.Under(place); hidden < least) least = hidden, best = place;
        };
        const float width = engine::Device::ScreenSize().x, edge = 12 * _control.GetNode()->WorldScale().x;
        for (float left = _columns.left; left >= edge; left -= _step) tryColumn(left, _columns.aboveLeft);
        for (float inwards = _step; inwards < width / 2; inwards += _step) {
            tryColumn(_columns.left + inwards, _columns.aboveLeft);
            tryColumn(width - _columns.right - inwards - box.width, _columns.aboveRight);
        }
        if (best) _obstacles.push_back(box = *best);
        return best.has_value();
    }

private:
    bool AtLeft(Rect& box) { return Below(box, _columns.left, _columns.aboveLeft); }
    bool AtRight(Rect& box) {
        const float left = engine::Device::ScreenSize().x - _columns.right - box.width;
        return _control._allowPlacingInRightSide && Below(box, left, _columns.aboveRight);
    }
    bool Below(Rect& box, float left, float above) {
        Rect place{left, engine::Device::ScreenSize().y - above - box.height, box.width, box.height};
        if (!_control.FindPlaceBelow(place, _obstacles)) return false;
        _obstacles.push_back(box = place);
        return true;
    }

    const LabelsPositionControl& _control;
    Columns _columns;
    Boxes _cards, _obstacles;
    float _step;  // from one column to the next one that is tried
    BodyOnScreen _body;
};

namespace {

void SetAt(LabelView& label, const Rect& box) { label.SetPosition(box.x, box.Max().y); }

// Of the labels that stay where they are.
Boxes BoxesOfOthers(const std::vector<LabelView*>& targets) {
    std::vector<LabelView*> others = LabelManager::Instance().ShownLabels();
    std::erase_if(others, [&](LabelView* label) { return std::ranges::find(targets, label) != targets.end(); });
    return BoxesOf(others);
}

}  // namespace

void LabelsPositionControl::SetOnFreePositions(const std::vector<LabelView*>& targets) {
    Placing placing(*this, BoxesOf(LabelManager::Instance().ShownLabels()));
    placing.KeepClearOf(BoxesOfOthers(targets));
    std::vector<LabelView*> rest;
    for (LabelView* target : targets) {
        Rect box = target->GetNode()->Rect()->WorldRect();
        placing.InColumn(box, true) ? SetAt(*target, box) : rest.push_back(target);
    }
    for (LabelView* target : rest) {
        Rect box = target->GetNode()->Rect()->WorldRect();
        placing.InFreeRoom(box) ? SetAt(*target, box) : SetOnRandomPosition(*target);
    }
}

std::vector<LabelView*> LabelsPositionControl::SetInColumns(const std::vector<LabelView*>& targets,
                                                            std::size_t mostAtLeft) {
    constexpr float OutOfTheWay = 1000000;
    Placing placing(*this, BoxesOf(LabelManager::Instance().ShownLabels()));
    placing.KeepClearOf(BoxesOfOthers(targets));
    std::vector<LabelView*> rest;
    for (LabelView* target : targets) {
        Rect box = target->GetNode()->Rect()->WorldRect();
        const bool startsAtLeft = mostAtLeft > 0;
        if (startsAtLeft) --mostAtLeft;
        if (placing.InColumn(box, startsAtLeft)) {
            SetAt(*target, box);
        } else {
            target->SetPosition(OutOfTheWay, OutOfTheWay);
            rest.push_back(target);
        }
    }
    return rest;
}

void LabelsPositionControl::SetInFreeRoom(const std::vector<LabelView*>& targets) {
    Placing placing(*this, BoxesOf(LabelManager::Instance().ShownLabels()));
    placing.KeepClearOf(BoxesOfOthers(targets));
    for (LabelView* target : targets) {
        Rect box = target->GetNode()->Rect()->WorldRect();
        if (placing.InFreeRoom(box)) SetAt(*target, box);
    }
}

int LabelsPositionControl::BodyHiddenBy(const std::vector<LabelView*>& labels) {
    int count = 0;
    for (const Rect& box : BoxesOf(labels)) count += BodyUnder(box);
    return count;
}

bool LabelsPositionControl::AreOverBody(const std::vector<LabelView*>& labels) {
    constexpr int Noticeable = 5;  // of the points that are asked: an arm is slender
    return std::ranges::any_of(BoxesOf(labels), [](const Rect& box) { return BodyUnder(box) >= Noticeable; });
}

Rect LabelsPositionControl::RoomForRows() const {
    const Rect room = LabelRows::Room();
    const float foot = _tool ? std::max(room.y, StandingCards::ShownPlaceOf(*_tool).Max().y) : room.y;
    return Rect::FromCorners({room.x, foot}, room.Max());
}

void LabelsPositionControl::SetOnRandomPosition(LabelView& target) const {
    const Vector2 screen = engine::Device::ScreenSize();
    const float left = _alignPadding.x * GetNode()->WorldScale().x;
    const float x = left + target.WorldSize().x / 2 + engine::Random::Float(-0.02f, 0.02f) * screen.x;
    target.SetPosition(x, (_lowerPositionTreschold + engine::Random::Float(0.01f, 0.05f)) * screen.y);
}

// --- out from under the cards ---

namespace {

// The nearest place on the screen. The user may have put it at the very edge.
Rect OnScreen(const Rect& box, float margin) {
    constexpr float Rounding = 0.5f;
    const auto within = [&](float air) {
        return glm::max(Vector2(air), glm::min(box.Min(), engine::Device::ScreenSize() - box.Size() - air));
    };
    if (glm::distance(within(0), box.Min()) < Rounding) return box;
    return {within(margin).x, within(margin).y, box.width, box.height};
}

// A label that only touches a card stays nearly where it is.
bool StepsAside(Rect& box, const Boxes& obstacles) {
    for (const Rect& card : obstacles)
        for (const float way : {card.Min().x - box.Max().x - 1, card.Max().x - box.Min().x + 1}) {
            const Rect moved{box.x + way, box.y, box.width, box.height};
            if (!card.Overlaps(box) || std::abs(way) > box.width / 2 || moved.x < 0 ||
                moved.Max().x > engine::Device::ScreenSize().x || !IsFree(moved, obstacles))
                continue;
            box = moved;
            return true;
        }
    return false;
}

}  // namespace

Boxes LabelsPositionControl::InSight(Boxes labels) const {
    const float margin = LabelView::MarginOnCanvas * GetNode()->WorldScale().x;
    const Boxes standing = StandingCards::Places(), cards = Cards();
    std::vector<std::size_t> fromTop(labels.size());
    std::iota(fromTop.begin(), fromTop.end(), 0);
    std::ranges::stable_sort(fromTop, std::greater(), [&](std::size_t label) { return labels[label].Max().y; });
    Boxes moved;
    std::optional<Placing> placing;  // for those that find no place near their own
    for (const std::size_t number : fromTop) {
        Rect& label = labels[number];
        const Rect before = std::exchange(label, OnScreen(label, margin));
        if (label == before && IsFree(label, standing) && IsFree(label, moved)) continue;
        Boxes obstacles = cards;
        obstacles.insert(obstacles.end(), moved.begin(), moved.end());
        if (!StepsAside(label, obstacles) && !FindPlaceBelow(label, obstacles)) {
            if (!placing) placing.emplace(*this, labels);
            Boxes others = labels;
            others.erase(others.begin() + static_cast<std::ptrdiff_t>(number));
            placing->KeepClearOf(others);
            if (!placing->InColumn(label, true)) placing->InFreeRoom(label);
        }
        moved.push_back(label);
    }
    return labels;
}

}  // namespace atlas
