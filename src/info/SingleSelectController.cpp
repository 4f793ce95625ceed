#include "info/SingleSelectController.h"

#include "body/model/ModelObject.h"
#include "engine/ui/Label.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(SingleSelectController);

void SingleSelectController::Show(const ModelObjectList& modelObjects, InfoPanelContentType, bool) {
    if (modelObjects.empty()) return Close({});
    _isShown = true;
    // Isolated together with others, a structure stays the one that is named.
    const bool isContinued = !_modelObjects.empty() && _modelObjects.front() == modelObjects.front() &&
                             Contains(modelObjects, _modelObjects.back());
    if (!isContinued) _modelObjects = modelObjects;
    GetNode()->SetActive(true);
    Render();
}

void SingleSelectController::Close(std::function<void()> onClosed) {
    if (!std::exchange(_isShown, false)) return;
    if (onClosed) onClosed();
}

void SingleSelectController::Render() {
    const ModelObject* shown = _modelObjects.empty() ? nullptr : _modelObjects.back().get();
    const std::string name = shown ? shown->DecoratedName() : "";
    const std::string latin = shown ? shown->DecoratedLatin() : "";
    const bool standsAlone = latin.empty() && bodyObjectOnlyTitle;
    SetText(bodyObjectTitle, standsAlone ? "" : name);
    SetText(bodyObjectLatinTitle, latin);
    SetText(bodyObjectOnlyTitle, standsAlone ? name : "");
}

}  // namespace atlas
