// Parts of the phone's panels that remember whether they are open. A second open or close does nothing, and does not
// call back.
#pragma once

#include "ui/panels/MultipleStatesPanelController.h"

namespace atlas {

class PhoneSubpanel : public PanelController {
public:
    bool IsOpen() const { return _isOpen; }
    virtual void Open(Callback onFinished = {});
    virtual void Close(Callback onFinished = {});

    BOOST_DESCRIBE_CLASS(PhoneSubpanel, (PanelController), (), (), ())

protected:
    bool _isOpen = false;
};

class PhoneMultipleStateSubpanel : public MultipleStatesPanelController {
public:
    bool IsOpen() const { return _isOpen; }
    void Open(Callback onFinished = {});
    // Also from one open position to the other.
    bool Open(UIAnimationState openState, Callback onFinished = {});
    void Close(Callback onFinished = {});

    BOOST_DESCRIBE_CLASS(PhoneMultipleStateSubpanel, (MultipleStatesPanelController), (), (), ())

protected:
    bool _isOpen = false;
};

}  // namespace atlas
