/*
 * Lists object ids as one line of text and keeps it current. Both the subscription made in
 * Initialize and ShowPanel end in SetObjects, which replaces the whole text.
 */
#include "admin/AdminShowSelectedObjectsController.h"

#include "body/model/BodyModelManager.h"
#include "engine/base/Text.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "interaction/EscapeKey.h"
#include "state/FollowState.h"
#include "ui/panels/PanelOfLayout.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(AdminShowSelectedObjectsController);

AdminShowSelectedObjectsController* AdminShowSelectedObjectsController::Instance() {
    return PanelOfLayout<AdminShowSelectedObjectsController>();
}

void AdminShowSelectedObjectsController::Initialize() {
    const auto close = [this] { GetNode()->SetActive(false); };
    BindClick(CloseButton, this, close);
    HandleEscape(this, close);
    // The state serves only as a signal; the selection itself is asked from the model manager each
    // time.
    FollowState(this,
                [this](const UIState&) { SetObjects(BodyModelManager::Instance().GetCurrentlySelectedObjects()); });
}

void AdminShowSelectedObjectsController::ShowPanel(const ModelObjectList& modelObjects) {
    GetNode()->SetAsLastSibling();
    GetNode()->SetActive(true);
    SetObjects(modelObjects);
}

// Ids A and B become "A, B"; an empty list empties the field.
void AdminShowSelectedObjectsController::SetObjects(const ModelObjectList& modelObjects) {
    std::vector<std::string> ids;
    for (const ModelObjectPtr& object : modelObjects) ids.push_back(object->ObjectId());
    InputField->SetText(engine::Join(ids, ", "));
}

}  // namespace atlas
