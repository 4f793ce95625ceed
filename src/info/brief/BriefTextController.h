// The page that the info panel opens with: a rich text for a bone, and a short list of rows for any other structure. A
// tap on a row selects its structure, on the same side of the body.
#pragma once

#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "pages/IControllerContentPanel.h"
#include "pages/rows/LearningCell.h"
#include "pages/rows/RowSystems.h"

namespace atlas {

class SkeletalPartHierarchy;
class TableView;

class BriefTextController : public engine::Component, public IControllerContentPanel {
public:
    // Systems whose rows look alike may share a list.
    struct TableViewPair {
        BodySystemsType SystemType = BodySystemsType::Unknown;
        engine::Ref<engine::Node> TargetNode;  // of `pages/list`
        BOOST_DESCRIBE_CLASS(TableViewPair, (), (SystemType, TargetNode), (), ())
    };

    // Takes no completion.
    void Show(const ModelObjectPtr& modelObject, const ContentPtr& selectedContent,
              std::function<void()> onCompletionFinished) override;
    using IControllerContentPanel::Select;
    void Select(const ModelObjectPtr& modelObject) override;
    void Close(bool deactivatePanel) override;

    const LearningCellModels& CellModels() const { return _cellModels; }
    bool SelectCell(int index);  // false for a row without a structure

    void OnCreated() override;

private:
    engine::Node* TableNode() const;  // of the structure's system; null when that has none
    LearningCell* RowTemplate() const;
    void GiveSelectedLook() const;
    void ForgetBody();

    void SetupModel();
    void SetupTreeModel(const RowSystem& system, const AbstractObjectContent& content);
    void SetupSkeletalModel();
    template <class Make>
    void TakeTree(const AbstractObjectContent& content, Make make);
    template <class Fits>
    TreePtr<TreeNode> FindInTree(Fits fits) const;

    void Render();
    bool BeginsAnew(const std::string& beginning);
    void RenderLearning(TableView& table);
    void ShowHighlighted(TableView& table);
    void RenderText();
    LearningCellModelPtr GetCellModel(int index) const;  // null outside the list
    int SizeForCell(const LearningCellModelPtr& row) const;

    std::vector<TableViewPair> _tableViewLookup;
    engine::Ref<engine::ScrollView> _scrollTextView;
    engine::Ref<engine::Label> RichText;
    std::string _boneTitleFormat =
        "<line-height=250%>\n<align=center><style=headline_group><size=32px>{0}</size></style></align>\n</line-height>";
    int _groupHeadingHeight = 100;
    int _groupPadding = 20;  // below a group's description

    ModelObjectPtr _modelObject;
    ContentPtr _selectedContent;
    using TreeKey = std::pair<const AbstractObjectContent*, bool>;  // and whether the content was chosen
    std::shared_ptr<ITreeWrapper> _tree;
    TreeKey _treeKey;
    std::shared_ptr<SkeletalPartHierarchy> _selectedBone;
    LearningCellModels _cellModels;
    std::string _shownBeginning;  // another text is read from its top
    std::string _shownHighlight;
    engine::DelayedCall _scrolling;

    BOOST_DESCRIBE_CLASS(BriefTextController, (engine::Component), (), (),
                         (_tableViewLookup, _scrollTextView, RichText, _boneTitleFormat, _groupHeadingHeight,
                          _groupPadding))
};

}  // namespace atlas
