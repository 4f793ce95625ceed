// A learning list: the group of a structure as a chapter, with only that group left on the body. Text and body follow
// each other. As it stands it serves muscles and joints; the lists of the other systems replace some of its steps.
#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/Routine.h"
#include "learning/lists/ChapterDisplay.h"
#include "learning/lists/ClearedWay.h"
#include "learning/lists/ILearningHost.h"
#include "pages/rows/LearningCell.h"
#include "ui/lists/TableView.h"

namespace atlas {

class LearningSinglePanelController : public engine::Component {
public:
    bool Serves(BodySystemsType system) const;

    // --- for the host ---
    // It is in use from here until `Close`, and may be set up again and again in between.
    virtual void Open(ILearningHost& host, const RowSystem& system);
    void Setup(const ModelObjectList& modelObjects);  // for the first of them
    // Lets go of what it holds on the body. What it has hidden and coloured stays so.
    virtual void Close();
    const RowSystem* System() const { return _system; }
    virtual bool IsModelContained(const ModelObjectList& models) const;
    virtual bool CanIsolate(const ModelObject&) const { return true; }
    // Whether a tap on the body goes through.
    virtual bool ClickedOnModelObjectFilter(const ModelObjectPtr& model);
    // Lights the rows of the selection, and paints them onto the body.
    void RenderModelSelectionChanged(const ModelObjectList& currentSelection);
    virtual void OnSelectionStateChanged();
    void ScrollToSelected();

    // --- rows ---
    const LearningCellModels& CellModels() const { return _visibleCellModels; }
    virtual void TapRow(int index);

    BOOST_DESCRIBE_CLASS(LearningSinglePanelController, (engine::Component), (),
                         (_tableView, _cellTemplate, _highlighterAlpha), (_systems))

protected:
    using Ids = LearningRows::Ids;
    struct Chapter {
        LearningCellModels rows;
        bool isNew = true;  // else list and camera stay where they are
    };

    // --- the steps of a set-up ---
    virtual void SendUsageEvent(const ModelObjectList& objects) const;
    virtual Chapter CreateChapter(const ModelObjectPtr& modelObject);
    virtual std::map<std::string, LearningCellModelPtr> MapModelObjectIds() const;
    // What stands for a row's structure in the chapter of this one; may be none.
    virtual ModelObjectPtr StandIn(const ModelObjectPtr& rowObject, const ModelObject& modelObject) const;
    virtual bool KeepsRelatedObjects() const { return false; }
    // Ids of what the whole chapter is shown with, beside what its structures are.
    virtual std::vector<std::string> Companions() const { return {}; }
    virtual int SizeForCell(const LearningCellModelPtr& row) const;

    // --- following the selection ---
    virtual void HighlightRows(const ModelObjectList& selection);
    virtual void ColorizeRow(const LearningCellModel& row);
    virtual bool IsRowToScrollTo(const LearningCellModel& row, const ModelObject& selected) const;

    // --- taps; true when something came of it ---
    virtual bool DidSelectRow(int index) { return SelectOrFocus(*GetCellModel(index), false); }
    // A row that is lit gets the camera, another one the selection; with `doesBoth` each gets both.
    bool SelectOrFocus(const LearningCellModel& row, bool doesBoth);
    void FocusOnRow(const LearningCellModel& row) const;
    bool SelectRow(const LearningCellModel& row, bool focusesLater);
    static bool IsHeading(const LearningCellModel& row);
    static bool EndsIsolation(const LearningCellModel& row) { return !IsHeading(row) && !row.IsHighlighted; }
    void UnlightRows();
    void FocusLaterOnPhones(ModelObjectList objects);
    void ClearSpecialType();

    LearningCellModelPtr GetCellModel(int index) const {
        return _visibleCellModels.at(static_cast<std::size_t>(index));
    }
    void ScrollToLast(const std::function<bool(const LearningCellModel&)>& fits);
    // The shown structure that stands for the row, of two sides the selected one; may be none.
    ModelObjectPtr KeptObject(const LearningCellModel& row) const;
    // Those of the rows that the node's ids lead to, once for each id.
    void AddKeptObjects(const TreeNode& node, ModelObjectList& objects) const;
    static bool Names(const AbstractObjectContent& content, const std::string& id);
    static Ids SelectedIds();

    ILearningHost* _host = nullptr;
    engine::Ref<TableView> _tableView;
    engine::Ref<LearningCell> _cellTemplate;  // measures the rows
    float _highlighterAlpha = 0.25f;
    LearningCellModels _allCellModels;
    ModelObjectList _visibleModelObjects;  // only these can be tapped
    bool _dontScroll = false;              // for the change of the selection that a tap on a row has made

private:
    void SetRows(LearningCellModels rows);
    ModelObjectList ListedObjects(const ModelObject& modelObject) const;
    ModelObjectList CompanionsOf(const ModelObject& modelObject) const;
    void AddOnShownSides(const ModelObjectPtr& object, const ModelObject& modelObject, ModelObjectList& objects) const;
    void ShowChapterOnBody(const ModelObject& modelObject, bool isNew);
    void ReloadTable(bool resetScroll);
    bool IsBelowLitRow(const LearningCellModel& row) const;

    std::vector<BodySystemsType> _systems;

    const RowSystem* _system = nullptr;
    bool _showsBothSides = false;
    bool _isToBeFramed = false;  // a new chapter; one that was opened in an isolation waits for its end
    LearningCellModels _visibleCellModels;
    std::map<std::string, LearningCellModelPtr> _modelObjectIdToModels;
    engine::RoutineHandle _lateFocus;
    ClearedWay _clearedWay{*this};
    ModelObjectPtr _openedWith;  // the bone that has opened the chapter, until a row is tapped or another one chosen
};

}  // namespace atlas
