// What the user lays over the body: a label, a picture. The slide keeps the place that he has given it, also while a
// window shows it elsewhere because it has no room for it there.
#pragma once

#include "annotation/Slide.h"
#include "ui/panels/DragPanel.h"

namespace atlas {

class ArrangedPanel : public DragPanel {
public:
    ArrangedPanel();

    engine::Vector2 Size() const;  // canvas units
    CanvasPlace ShownPlace() const;
    CanvasPlace OwnPlace() const;                         // in this window, where the user has it
    virtual bool GoesWithScene() const { return false; }  // stays on what it lies on, and as large as that
    virtual engine::Vector2 SizeHere(engine::Vector2 chosen) const { return chosen; }  // as far as there is room
    virtual CanvasPlace WithWords(const CanvasPlace& own) const { return own; }        // which may need more room
    // In another window, where it has had this size so far.
    virtual engine::Vector2 SizeElsewhere(engine::Vector2 size) const { return size; }
    // As the window has room for it.
    virtual void ShowAt(const CanvasPlace& place, float scale);
    virtual void SetWaits(bool) {}  // out of sight, until there is room for it again
    // While a panel lies over its place. It goes back there, unless the user drags it meanwhile.
    void StepAside(engine::Vector2 way);  // in drawn pixels
    void ComeBack();
    bool IsAside() const { return _isAside; }
    void MoveTo(engine::Vector2 place);  // in drawn pixels, as the user does
    void OnDrag(const engine::PointerData& data) override;
    void OnDestroyed() override;

    int Number() const { return _number; }  // in the order of creation

    BOOST_DESCRIBE_CLASS(ArrangedPanel, (DragPanel), (), (), ())

protected:
    bool IsTransformingParent() const override { return false; }

private:
    const int _number;
    bool _isAside = false;
};

}  // namespace atlas
