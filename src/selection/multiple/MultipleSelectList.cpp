/*
 * Shows the selected structures as table rows and remembers the last selection that was not empty,
 * to offer it once nothing is selected. Show replaces _modelObjects, and Render brings
 * _lastSelected and the offer up to date before the table is reloaded. A deselect click leaves the
 * list alone: it sends an action to BodySceneActionController, and the rows change with the next
 * Show.
 */
#include "selection/multiple/MultipleSelectList.h"

#include "body/model/BodyModelManager.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "interaction/selection/BodySceneActionController.h"
#include "selection/SelectInWholeBody.h"
#include "ui/lists/TableView.h"
#include "ui/lists/WhenShown.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(MultipleSelectCell);
REGISTER_CLASS(MultipleSelectList);

void MultipleSelectCell::Render(const ModelObject& modelObject, int index, OnClick onSelectClick,
                                OnClick onDeselectClick) {
    SetText(nameTitle, modelObject.DecoratedName());
    SetText(latinTitleName, modelObject.DecoratedLatin());
    BindClick(selectButton, this, [=] { onSelectClick(index); });
    BindClick(deselectButton, this, [=] { onDeselectClick(index); });
}

void MultipleSelectList::Initialize() {
    tableView->cellSize = tableItemCellHeight;
    tableView->cellCountForTableView = [this](TableView&) { return static_cast<int>(_modelObjects.size()); };
    tableView->willShowCellAtIndex = [this](TableView&, TableViewCell& cell, int row) { FillCell(cell, row); };
    BindClick(LastSelectionButton->selectButton, this, &MultipleSelectList::BringBackLastSelection);
    BindClick(LastSelectionButton->deselectButton, this, [this] {
        // Forgetting the selection keeps later calls of Render from offering it again.
        _lastSelected.clear();
        OfferLastSelection(false);
    });
    OfferLastSelection(false);
    BodyModelManager::OnModelObjectsReplaced().Add(this, [this](const ModelObjectMapping& mapping) {
        // The remembered selection is mapped as well, or it would bring back replaced objects.
        // Those mapped to null are dropped, since FillCell dereferences its entry: {A, B} with no
        // successor for B becomes {A'}.
        for (ModelObjectList* list : {&_modelObjects, &_lastSelected}) {
            std::transform(list->begin(), list->end(), list->begin(), mapping);
            std::erase(*list, nullptr);
        }
        Render();
    });
}

void MultipleSelectList::Show(const ModelObjectList& modelObjects) {
    _modelObjects = modelObjects;
    Render();
}

void MultipleSelectList::Render() {
    // Going from {A, B} to {A} to nothing leaves {A} on offer, not {A, B}.
    if (!_modelObjects.empty()) _lastSelected = _modelObjects;
    OfferLastSelection(_modelObjects.empty() && !_lastSelected.empty());
    WhenShown::Render(*tableView->GetNode(), [this] { tableView->Reload(true, true); });
}

void MultipleSelectList::FillCell(TableViewCell& cell, int row) {
    // The list can shrink before the table has reloaded, so a row past its end is left as it is.
    if (row >= std::ssize(_modelObjects)) return;
    cell.Get<MultipleSelectCell>()->Render(
        *_modelObjects[static_cast<std::size_t>(row)], row, [](int) {},
        [this](int index) { DidClickDeselectRow(index); });
}

void MultipleSelectList::DidClickDeselectRow(int index) {
    if (index >= std::ssize(_modelObjects)) return;
    BodySceneActionController::Instance().MakeAction(SceneAction::Deselect,
                                                     {_modelObjects[static_cast<std::size_t>(index)]}, true);
}

void MultipleSelectList::BringBackLastSelection() {
    SelectInWholeBody(_lastSelected);
    OfferLastSelection(false);
}

void MultipleSelectList::OfferLastSelection(bool isOffered) {
    SetActive(LastSelectionButton, isOffered);
    // The offer and this text exclude each other; while there are rows, the text is hidden in any
    // case.
    SetActive(_nothingSelectedText, _modelObjects.empty() && !isOffered);
}

}  // namespace atlas
