// The page of the select panel that tablets show while every tap adds to the selection.
#pragma once

#include "selection/ISelectController.h"
#include "ui/panels/PanelController.h"

namespace engine {
class Button;
}

namespace atlas {

class MultipleSelectList;
class MultipleSelectTools;

class MultipleSelectController : public PanelController, public ISelectController {
public:
    // Shared with the phone's controller, whose Select throws the same text.
    static constexpr const char* TakesNoParts =
        "trying to select skeletal part while having multiselect controller opened";

    void Show(const ModelObjectList& modelObjects, InfoPanelContentType, bool) override;
    void Render() override;
    void Select(const PartOnSide&, bool) override;  // throws
    // With an empty onClosed the panel closes as well; a given one is called only if the page was
    // open.
    void Close(std::function<void()> onClosed) override;
    bool IsShown() const override { return _isOpen; }
    // Returns a copy, which stays as it is when the list changes.
    ModelObjectList GetModelObjects() const;

    void OnCreated() override;

    BOOST_DESCRIBE_CLASS(MultipleSelectController, (PanelController), (), (), (CloseButton, _tools, _list))

private:
    engine::Ref<engine::Button> CloseButton;
    engine::Ref<MultipleSelectTools> _tools;
    engine::Ref<MultipleSelectList> _list;
    // Set by Show and taken back by Close. IsShown goes by this, not by the panel, which Close
    // leaves alone when given a callback.
    bool _isOpen = false;
};

}  // namespace atlas
