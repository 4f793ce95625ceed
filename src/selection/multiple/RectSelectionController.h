// Lets the user drag a frame over the body, and tells which structures reach into it. While it is armed its container
// covers the scene, so only a press that begins there starts a frame, and the body does not turn.
#pragma once

#include "engine/input/Pointer.h"
#include "engine/scene/Component.h"
#include "engine/ui/Graphic.h"
#include "state/ModelObjects.h"

namespace atlas {

// The frame on the screen.
class RectSelector : public engine::Component {
public:
    void SetSelecting(bool selecting);

    BOOST_DESCRIBE_CLASS(RectSelector, (engine::Component), (), (),
                         (lineRenderer, backgroundImage, selectColor, deselectColor))

private:
    engine::Ref<engine::Graphic> lineRenderer;
    engine::Ref<engine::Graphic> backgroundImage;
    engine::Color selectColor;
    engine::Color deselectColor;
};

class RectSelectionController : public engine::Component,
                                public engine::IPointerDown,
                                public engine::IDrag,
                                public engine::IPointerUp {
public:
    using OnSelectionFinished = std::function<void(const ModelObjectList& found)>;

    static RectSelectionController* Instance();  // the phone's or the tablet's

    // For one frame. Everybody who has armed it before that frame hears of it.
    void Activate(bool isSelecting, OnSelectionFinished onFinished);
    void Cancel();  // nobody is called back
    // Of which any surface lies in the frame, also behind others.
    static ModelObjectList TouchedStructures(const engine::Rect& onScreen);

    void OnPointerDown(const engine::PointerData& data) override;
    void OnDrag(const engine::PointerData& data) override;
    void OnPointerUp(const engine::PointerData& data) override;

    BOOST_DESCRIBE_CLASS(RectSelectionController, (engine::Component), (), (), (parentContainer, rectSelectorTemplate))

private:
    bool IsDrawing(const engine::PointerData& data) const;
    engine::Rect FrameTo(engine::Vector2 position) const;
    void Draw(const engine::Rect& onScreen);

    engine::Ref<engine::Node> parentContainer;
    engine::Ref<RectSelector> rectSelectorTemplate;

    engine::Ref<engine::Node> _poly;  // the frame that is being drawn
    int _pointer = 0;                 // that draws it
    engine::Vector2 _startPoint{0};
    bool _isSelecting = true;
    std::vector<OnSelectionFinished> _onFinished;
};

}  // namespace atlas
