// The ids of what is isolated, or else of what is selected, in a field from which they can be copied.
#pragma once

#include "body/model/ModelObject.h"
#include "engine/scene/Component.h"

namespace engine {
class Button;
class InputField;
}  // namespace engine

namespace atlas {

class AdminShowSelectedObjectsController : public engine::Component {
public:
    static AdminShowSelectedObjectsController* Instance();  // null on phones

    void Initialize();
    void ShowPanel(const ModelObjectList& modelObjects);
    void SetObjects(const ModelObjectList& modelObjects);

    BOOST_DESCRIBE_CLASS(AdminShowSelectedObjectsController, (engine::Component), (), (), (CloseButton, InputField))

private:
    engine::Ref<engine::Button> CloseButton;
    engine::Ref<engine::InputField> InputField;
};

}  // namespace atlas
