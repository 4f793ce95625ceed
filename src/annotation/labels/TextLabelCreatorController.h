// Makes the views of labels, on the canvas of the layout in use.
#pragma once

#include <optional>

#include "engine/scene/Node.h"

namespace atlas {

class LabelModel;
class LabelView;

struct LabelPlace {
    std::optional<engine::Vector2> size;
    std::optional<engine::Vector2> position;  // anchored; without one somewhere at the upper left
    std::optional<engine::Vector3> anchorOffset;
    std::optional<engine::Vector2> freeEnd;  // of a line to no structure
};

class TextLabelCreatorController : public engine::Component {
public:
    static TextLabelCreatorController* Instance();

    engine::Node* UICanvas() const;
    const LabelView* GetCurrentTextLabel(int labelTypeIndex) const;  // the template of that style
    engine::Vector2 DefaultLabelSize(int labelTypeIndex) const;
    // Unanchored when the body has no structure of the model's anchor id.
    LabelView* CreateNewLabelView(const LabelModel& model, const LabelPlace& place) const;

    BOOST_DESCRIBE_CLASS(TextLabelCreatorController, (engine::Component), (), (), (_phoneUICanvas, _tabletUICanvas))

private:
    engine::Ref<engine::Node> _phoneUICanvas;
    engine::Ref<engine::Node> _tabletUICanvas;
};

}  // namespace atlas
