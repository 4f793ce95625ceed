// A page of the select panel: presents what is selected.
#pragma once

#include <functional>
#include <memory>

#include "state/InfoPanelContentType.h"
#include "state/ModelObjects.h"

namespace atlas {

class SkeletalPartHierarchy;

class ISelectController {
public:
    virtual ~ISelectController() = default;
    virtual void Render() = 0;
    // A part of a bone was picked; null: a place without a part.
    virtual void Select(const std::shared_ptr<SkeletalPartHierarchy>& skeletalPart, bool isClickedOnBodyModel) = 0;
    // Never calls back when it is closed already.
    virtual void Close(std::function<void()> onClosed) = 0;

    virtual bool IsShown() const = 0;
    virtual void Show(const ModelObjectList& modelObjects, InfoPanelContentType contentType,
                      bool changeCurrentContentTypeForPhone) = 0;
};

}  // namespace atlas
