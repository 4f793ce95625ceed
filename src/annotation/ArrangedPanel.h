// What the user lays over the body: a label, a picture. It keeps the place that he has given it, also while a window
// shows it elsewhere because it has no room for it there.
#pragma once

#include "ui/panels/DragPanel.h"

namespace atlas {

// In canvas units, from the middle of the canvas.
struct CanvasPlace {
    engine::Vector2 position{0};
    engine::Vector2 size{0};
    bool operator==(const CanvasPlace&) const = default;
};

class ArrangedPanel : public DragPanel {
public:
    engine::Vector2 Size() const;  // canvas units

    CanvasPlace ShownPlace() const;
    virtual void ShowAt(const CanvasPlace& place);
    CanvasPlace OwnPlace() const;
    virtual bool GoesWithScene() const { return false; }  // stays on what it lies on, and as large as that
    // While a panel lies over its place. It goes back there, unless the user has dragged it meanwhile.
    void StepAside(engine::Vector2 way);  // in drawn pixels
    void ComeBack();
    void OnDrag(const engine::PointerData& data) override;
    // Whoever has moved it to fit a window says so; every other change is the user's.
    void KeepOwnPlace(const CanvasPlace& own);
    bool IsArrangedAnew() const { return ShownPlace() != _instead; }  // since then
    bool IsMoved() const { return ShownPlace().position != _instead.position; }

    BOOST_DESCRIBE_CLASS(ArrangedPanel, (DragPanel), (), (), ())

protected:
    bool IsTransformingParent() const override { return false; }

private:
    CanvasPlace _own, _instead;
    std::optional<engine::Vector2> _asideFrom;
};

}  // namespace atlas
