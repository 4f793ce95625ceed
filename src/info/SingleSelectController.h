// The page of the select panel for one structure: its name and its Latin name.
#pragma once

#include "engine/scene/Component.h"
#include "selection/ISelectController.h"

namespace engine {
class Label;
}

namespace atlas {

class SingleSelectController : public engine::Component, public ISelectController {
public:
    void Render() override;
    void Select(const std::shared_ptr<SkeletalPartHierarchy>&, bool) override {}
    void Close(std::function<void()> onClosed) override;
    bool IsShown() const override { return _isShown; }
    void Show(const ModelObjectList& modelObjects, InfoPanelContentType contentType,
              bool changeCurrentContentTypeForPhone) override;

    BOOST_DESCRIBE_CLASS(SingleSelectController, (engine::Component), (), (),
                         (bodyObjectTitle, bodyObjectLatinTitle, bodyObjectOnlyTitle))

private:
    engine::Ref<engine::Label> bodyObjectTitle;
    engine::Ref<engine::Label> bodyObjectLatinTitle;
    engine::Ref<engine::Label> bodyObjectOnlyTitle;  // for a name without a Latin one; may be absent

    ModelObjectList _modelObjects;
    bool _isShown = false;
};

}  // namespace atlas
