// A page that is one list of rows about a structure. The rows stay as the user has left them until another structure
// is shown, or this one has left the selection.
#pragma once

#include "engine/scene/Component.h"
#include "pages/IControllerContentPanel.h"
#include "pages/rows/LearningCell.h"
#include "ui/lists/TableView.h"

namespace atlas {

class RowsPage : public engine::Component, public IControllerContentPanel {
public:
    using IControllerContentPanel::Select;

    // Never calls back.
    void Show(const ModelObjectPtr& modelObject, const ContentPtr& selectedContent, std::function<void()>) override;
    void Select(const ModelObjectPtr& modelObject) override;
    void Close(bool deactivatePanel) override;
    bool IsShown() const { return _isShown; }
    const LearningCellModels& CellModels() const { return _cellModels; }

    BOOST_DESCRIBE_CLASS(RowsPage, (engine::Component), (), (_tableView),
                         (_measuringCell, tableItemCellHeight, tableItemCellPadding))

protected:
    virtual std::string_view UsageEvent() const = 0;
    virtual LearningCellModels CreateCellModels() = 0;  // for `_modelObject`
    virtual void RenderCell(LearningCell& cell, int index) = 0;
    virtual void ForgetBody() = 0;  // it was replaced
    void ReloadTable(bool resetScroll);

    engine::Ref<TableView> _tableView;
    ModelObjectPtr _modelObject;
    ContentPtr _selectedContent;
    LearningCellModels _cellModels;

private:
    void Connect();
    void SetupModels();
    void FollowSelection();
    int HeightOf(int index);

    engine::Ref<LearningCell> _measuringCell;
    float tableItemCellHeight = 60;  // at least
    float tableItemCellPadding = 5;  // around a heading that would come closer to the row's edges

    bool _isShown = false;
    bool _isConnected = false;
};

}  // namespace atlas
