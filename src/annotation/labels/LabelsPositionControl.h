// Finds free places for labels, clear of each other and of the cards: in a column at the left, then in one at the
// right, else where they hide least of the body. All places are drawn pixels.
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
    void SetInFreeRoom(const std::vector<LabelView*>& targets);      // each where it hides least of the body
    static int BodyHiddenBy(const std::vector<LabelView*>& labels);  // how many points of it, of a grid over each label
    static bool AreOverBody(const std::vector<LabelView*>& labels);  // any of them
    engine::Rect RoomForRows() const;                                // on a phone
    // Where labels with these boxes go: onto the canvas and out from under the cards. In a column, they push the next
    // ones on.
    using Boxes = std::vector<engine::Rect>;
    Boxes InSight(Boxes labels) const;

    BOOST_DESCRIBE_CLASS(LabelsPositionControl, (engine::Component), (), (),
                         (_allowPlacingInRightSide, _lowerPositionTreschold, _edgePadding, _tool, _toolsMenu))

private:
    // Where the outer columns begin, from the edges of the screen.
    struct Columns {
        float left = 0, right = 0, aboveLeft = 0, aboveRight = 0;
    };
    class Placing;

    Columns ColumnsFor(const Boxes& labels) const;
    float Padding(const Boxes& labels, bool isLeft) const;
    void StandBesideTheBody(Columns& columns, const Boxes& labels) const;
    Boxes Cards() const;
    Boxes CardsAndTools() const;
    bool FindPlaceBelow(engine::Rect& box, const Boxes& obstacles) const;
    void SetOnRandomPosition(LabelView& target) const;

    engine::Vector4 _alignPadding{150};
    bool _allowPlacingInRightSide = true;
    float _lowerPositionTreschold = 0.15f;  // of the screen's height: no box begins below
    float _edgePadding = 16;               // on an upright screen at the left, and where the column would hide the body
    engine::Ref<engine::Node> _tool;       // the card by which labels are made, which may cover none of them
    engine::Ref<engine::Node> _toolsMenu;  // nor may what stands there when that closes
};

}  // namespace atlas
