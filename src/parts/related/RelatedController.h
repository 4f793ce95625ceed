// The page of what supplies a structure and lies beside it. A tap on a row highlights its structures in the body, a
// second one flies there; headings and groups fold.
#pragma once

#include "pages/rows/RowsPage.h"
#include "parts/related/RelatedRows.h"

namespace atlas {

class RelatedController : public RowsPage {
public:
    using RowsPage::Select;

    void Select(const ModelObjectPtr& modelObject) override;
    void Close(bool deactivatePanel) override;
    bool DidSelectRow(int index);
    void Fold(int index);  // open or shut
    void Colorize(const LearningCellModel& row);

    void OnCreated() override;

    BOOST_DESCRIBE_CLASS(RelatedController, (RowsPage), (), (), (_relatedHightlightAlpha))

protected:
    std::string_view UsageEvent() const override { return "Show Related"; }
    LearningCellModels CreateCellModels() override;
    void RenderCell(LearningCell& cell, int index) override;
    void ForgetBody() override;

private:
    void Highlight(const ModelObjectList& objects);
    void RemoveHighlights();
    void Mark(const LearningCellModels& rows);
    void MarkHeadings();
    void FollowBody();

    float _relatedHightlightAlpha = 0.7f;

    RelatedGroups _groups;
    RelatedRows _rows;
    ModelObjectList _selectedModels;  // highlighted by this page
    engine::DelayedCall _reloadAfterFolding;
};

}  // namespace atlas
