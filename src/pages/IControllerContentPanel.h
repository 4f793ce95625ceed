// A page of the info panel, which knows its pages by nothing else.
#pragma once

#include <functional>
#include <memory>

#include "state/ModelObjects.h"

namespace atlas {

class AbstractObjectContent;
struct PartOnSide;

class IControllerContentPanel {
public:
    virtual ~IControllerContentPanel() = default;

    // `selectedContent` is the row that was chosen for the structure, or a part of a bone; null: the structure itself.
    // A page that supports it calls back when it is ready.
    virtual void Show(const ModelObjectPtr& modelObject, const std::shared_ptr<AbstractObjectContent>& selectedContent,
                      std::function<void()> onCompletionFinished) = 0;
    virtual void Select(const ModelObjectPtr&) {}
    // A part of a bone was picked, on the body or otherwise; or none.
    virtual void Select(const PartOnSide&, bool /*isClickedByUser*/) {}
    virtual void Close(bool deactivatePanel) = 0;
    // The move of the panel around it has ended.
    virtual void OnAnimationHideFinished() {}
    virtual void OnAnimationShowFinished() {}
};

}  // namespace atlas
