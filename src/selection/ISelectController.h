// A page of the select panel: presents what is selected.
#pragma once

#include <functional>
#include <memory>

#include "state/InfoPanelContentType.h"
#include "state/ModelObjects.h"

namespace atlas {

struct PartOnSide;

class ISelectController {
public:
    virtual ~ISelectController() = default;
    virtual void Render() = 0;
    // A part of a bone was picked; none: a place without a part.
    virtual void Select(const PartOnSide& part, bool isClickedOnBodyModel) = 0;
    // Never calls back when it is closed already.
    virtual void Close(std::function<void()> onClosed) = 0;

    virtual bool IsShown() const = 0;
    virtual void Show(const ModelObjectList& modelObjects, InfoPanelContentType contentType,
                      bool changeCurrentContentTypeForPhone) = 0;
};

}  // namespace atlas
