// What panels see of the shell around them, besides the input block and GlobalState (phone or tablet, changes of the
// resolution). The shell sets its own; without one, panels find their way by themselves, which is enough for a single
// scene and for tests.
#pragma once

#include <memory>

namespace engine {
class Canvas;
class Curve;
}  // namespace engine

namespace atlas {

class ColorPicker;
class ModalDialogPanel;
class TabreloInfoModalDialog;
class UICanvas;

class PanelSurroundings {
public:
    virtual ~PanelSurroundings() = default;

    // The phone's or the tablet's, whichever is in use.
    virtual engine::Canvas* MainCanvas() const;
    // Eases every panel in and out: from 0 to 1 over 0 to 1.
    virtual const engine::Curve& PanelCurve() const;

    // Those of the main canvas; null when there is none.
    virtual ModalDialogPanel* ModalDialog() const;
    virtual TabreloInfoModalDialog* CompanionDialog() const;
    virtual ColorPicker* SharedColorPicker() const;
    virtual UICanvas* CanvasFader() const;

    static PanelSurroundings& Current();
    static void Set(std::shared_ptr<PanelSurroundings> surroundings);
};

}  // namespace atlas
