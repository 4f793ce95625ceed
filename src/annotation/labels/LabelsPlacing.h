// The room that one window has for labels, and the layouts that are tried in it.
#pragma once

#include <span>

#include "annotation/labels/BodyOnScreen.h"
#include "annotation/labels/LabelsPositionControl.h"

namespace atlas {

class LabelsPositionControl::Placing {
public:
    // The columns are as wide as the widest of all labels, and these others stay where they are.
    Placing(const LabelsPositionControl& control, const Boxes& all, const Boxes& others, BodyOnScreen& body);

    // From the heads of the columns downwards.
    Layout Stacked(const std::vector<Label>& labels, std::size_t mostAtLeft);
    // Each as near to the height of its point as the others allow; so many at the left, as a rule those that point
    // there.
    Layout BesideTheirPoints(const std::vector<Label>& labels, std::size_t atLeft);

private:
    using Rect = engine::Rect;
    using Vector2 = engine::Vector2;
    using Places = LabelArrangement::Places;
    static constexpr int CostOfMeeting = 40;  // as of so much of the body that is hidden

    Layout Completed(const std::vector<Label>& labels, Layout layout);
    float TopOf(bool isLeft) const;
    Rect AtTop(Vector2 size, bool isLeft) const;
    bool HasRoom(const Rect& box);
    // One below the other, as high as the middle of their points or as near to that as the column reaches.
    Places AroundMiddle(const std::vector<Label>& labels, std::span<const std::size_t> column, bool isLeft) const;
    // They have changed places, which may be of different sizes.
    Layout WithOwnSizes(const std::vector<Label>& labels, Places places) const;
    Layout InColumns(const std::vector<Label>& labels, const std::vector<std::size_t>& order, std::size_t mostAtLeft);
    std::optional<Rect> InColumn(Vector2 size, bool isLeft, const Boxes& obstacles) const;
    // Which label stands at which of the places is chosen so that no line can be misread.
    static void Disentangle(const std::vector<Label>& labels, const Layout& layout, std::vector<std::size_t>& order);
    // Wherever it hides least of the body and no line runs through it, as near to the columns as that allows.
    std::optional<Rect> InFreeRoom(const std::vector<Label>& labels, const Layout& layout, std::size_t number);
    int CostOf(const std::vector<Label>& labels, const Layout& layout, std::size_t number, const Rect& box);
    // One that points at nothing has no line.
    static LabelArrangement::Place PlaceOf(const Label& label, const Rect& box, std::size_t number);
    void Measure(const std::vector<Label>& labels, Layout& layout);

    const LabelsPositionControl& _control;
    Columns _columns;
    Boxes _obstacles;
    float _step;  // from one column to the next one that is tried
    BodyOnScreen& _body;
};

}  // namespace atlas
