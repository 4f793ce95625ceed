// The rows of the multiple selection, on both layouts. Once the list has become empty, a row of its own offers what it
// held last.
#pragma once

#include "state/ModelObjects.h"
#include "ui/lists/TableViewCell.h"

namespace engine {
class Button;
class Label;
}  // namespace engine

namespace atlas {

class TableView;

class MultipleSelectCell : public TableViewCell {
public:
    using OnClick = std::function<void(int index)>;
    void Render(const ModelObject& modelObject, int index, OnClick onSelectClick, OnClick onDeselectClick);

    engine::Ref<engine::Button> selectButton;
    engine::Ref<engine::Button> deselectButton;
    engine::Ref<engine::Label> nameTitle;
    engine::Ref<engine::Label> latinTitleName;

    BOOST_DESCRIBE_CLASS(MultipleSelectCell, (TableViewCell), (selectButton, deselectButton, nameTitle, latinTitleName),
                         (), ())
};

class MultipleSelectList : public engine::Component {
public:
    void Initialize();
    void Show(const ModelObjectList& modelObjects);
    void Render();
    const ModelObjectList& ModelObjects() const { return _modelObjects; }
    void DidClickDeselectRow(int index);

    BOOST_DESCRIBE_CLASS(MultipleSelectList, (engine::Component), (), (),
                         (tableItemCellHeight, tableView, LastSelectionButton, _nothingSelectedText))

private:
    void FillCell(TableViewCell& cell, int row);
    void BringBackLastSelection();
    void OfferLastSelection(bool isOffered);

    int tableItemCellHeight = 60;
    engine::Ref<TableView> tableView;
    engine::Ref<MultipleSelectCell> LastSelectionButton;
    engine::Ref<engine::Node> _nothingSelectedText;

    ModelObjectList _modelObjects;
    ModelObjectList _lastSelected;  // empty: none is remembered
};

}  // namespace atlas
