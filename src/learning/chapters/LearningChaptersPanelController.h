// Lists the groups of bones; a tap takes the learning panel to the first bone of one.
#pragma once

#include "content/rows/SkeletalPartHierarchy.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "ui/lists/TableView.h"
#include "ui/lists/TableViewCell.h"
#include "ui/panels/PanelController.h"

namespace atlas {

class LearningChapterCell : public TableViewCell {
public:
    engine::Ref<engine::Label> Title;
    engine::Ref<engine::Button> Button;

    BOOST_DESCRIBE_CLASS(LearningChapterCell, (TableViewCell), (Title, Button), (), ())
};

class LearningChaptersPanelController : public PanelController {
public:
    void Initialize();

    BOOST_DESCRIBE_CLASS(LearningChaptersPanelController, (PanelController), (), (), (_tableView, _closeButton))

private:
    void Render();
    void OpenChapter(const SkeletalPartHierarchy& chapter);

    engine::Ref<TableView> _tableView;
    engine::Ref<engine::Button> _closeButton;

    SkeletalPartList _chapters;
};

}  // namespace atlas
