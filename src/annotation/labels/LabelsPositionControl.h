// Finds free places for labels, clear of each other and of the cards: in a column at the left, then in one at the
// right, else somewhere at the lower left. All places are drawn pixels.
#pragma once

#include <vector>

#include "engine/base/Maths.h"
#include "engine/scene/Component.h"

namespace atlas {

class LabelView;

class LabelsPositionControl : public engine::Component {
public:
    // In canvas units: left, right, above the left column, above the right column.
    void Init(engine::Vector4 padding) { _alignPadding = padding; }
    void SetOnFreePosition(LabelView& target) { SetOnFreePositions({&target}); }
    void SetOnFreePositions(const std::vector<LabelView*>& targets);  // in this order
    // The same for the columns alone: the rest, for which they have no room, lies out of the way.
    std::vector<LabelView*> SetInColumns(const std::vector<LabelView*>& targets, std::size_t mostAtLeft = 1000);
    // Onto the canvas and out from under the cards. In a column, they push the next ones on.
    void BringIntoSight(std::vector<LabelView*> labels);

    BOOST_DESCRIBE_CLASS(LabelsPositionControl, (engine::Component), (), (),
                         (_allowPlacingInRightSide, _lowerPositionTreschold, _edgePadding, _tool, _toolsMenu))

private:
    void UpdatePadding();
    float LeftPadding() const;
    engine::Vector2 BesideTheBody() const;
    bool TryAtLeft(LabelView& target, float inwards = 0) const;
    bool TryAtRight(LabelView& target, float inwards = 0) const;
    bool TryFurtherColumns(LabelView& target) const;
    bool TryToSetOnTheVerticalLine(LabelView& target, engine::Vector2 start,
                                   const std::vector<LabelView*>& others) const;
    std::vector<engine::Rect> Obstacles(const LabelView& target, const std::vector<LabelView*>& others) const;
    bool TryAside(LabelView& target, const std::vector<engine::Rect>& obstacles) const;
    bool TryBelow(LabelView& target, engine::Vector2 start, const std::vector<engine::Rect>& obstacles) const;
    void SetOnRandomPosition(LabelView& target) const;

    engine::Vector4 _alignPadding{150};
    bool _allowPlacingInRightSide = true;
    float _lowerPositionTreschold = 0.15f;  // of the screen's height: no box begins below
    float _edgePadding = 16;               // at the left, on an upright screen and where the column would hide the body
    engine::Ref<engine::Node> _tool;       // the card by which labels are made, which may cover none of them
    engine::Ref<engine::Node> _toolsMenu;  // nor may what stands there when that closes
    engine::Vector2 _sideOffset{0};        // left, right
    engine::Vector2 _topBottomOffset{0};   // above the left column, above the right one
};

}  // namespace atlas
