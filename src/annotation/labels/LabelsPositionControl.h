// Finds places for labels, clear of each other and of the cards: in columns beside the body, else where they hide least
// of it. It works on boxes, so many layouts can be tried; no label moves before one is chosen. All places are drawn
// pixels.
#pragma once

#include <optional>
#include <vector>

#include "annotation/labels/LabelArrangement.h"
#include "engine/scene/Component.h"

namespace atlas {

class BodyOnScreen;
class LabelView;

class LabelsPositionControl : public engine::Component {
public:
    // In canvas units: left, right, above the left column, above the right column.
    void Init(engine::Vector4 padding) { _alignPadding = padding; }
    void SetOnFreePositions(const std::vector<LabelView*>& targets);  // in this order; all others stay

    struct Label {
        engine::Vector2 size;
        std::optional<engine::Vector2> point;  // none: it points at nothing
    };
    struct Layout {
        std::vector<std::optional<engine::Rect>> boxes;  // in the order of the labels; none where there is no room
        float scale = 1;
        int crowded = 0;   // how many have no room
        int meetings = 0;  // of lines with what belongs to other labels
        int covering = 0;  // how many hide noticeably much of the body
        int touching = 0;  // how many hide any of it
        float length = 0;  // of all lines, and more where a label touches the body

        // Lines may rather cross than a label hide what they lead to.
        static constexpr int MeetingsForCover = 3;
        bool IsClear() const { return crowded == 0 && meetings == 0 && touching == 0; }
        auto Cost() const { return std::tuple(crowded, meetings + MeetingsForCover * covering, length); }
    };
    // As large as they can be, of these scales; they come sorted by the height of their points.
    Layout Arranged(const std::vector<Label>& labels, const std::vector<float>& scales) const;
    // The same beside others, which stay.
    Layout Beside(const std::vector<Label>& labels, const std::vector<engine::Rect>& others) const;
    engine::Rect RoomForRows() const;  // on a phone

    BOOST_DESCRIBE_CLASS(LabelsPositionControl, (engine::Component), (), (),
                         (_allowPlacingInRightSide, _lowerPositionTreschold, _edgePadding, _tool, _toolsMenu))

private:
    using Boxes = std::vector<engine::Rect>;
    // Where the outer columns begin, from the edges of the screen.
    struct Columns {
        float left = 0, right = 0, aboveLeft = 0, aboveRight = 0;
    };
    class Placing;

    Columns ColumnsFor(const Boxes& labels, BodyOnScreen& body) const;
    float Padding(const Boxes& labels, bool isLeft, BodyOnScreen& body) const;
    void StandBesideTheBody(Columns& columns, const Boxes& labels, BodyOnScreen& body) const;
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
