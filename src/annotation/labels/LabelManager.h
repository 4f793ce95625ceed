// Owns all labels: their models in one container, and a view for each. Every change of a label goes through here.
#pragma once

#include <map>

#include "annotation/labels/LabelsContainerModel.h"
#include "annotation/labels/TextLabelCreatorController.h"
#include "common/LocalizationManager.h"
#include "common/saved/Bookmark.h"
#include "engine/scene/Event.h"
#include "interaction/touch/TapGuard.h"
#include "state/ModelObjects.h"

namespace atlas {

// What is left out comes from the current setting.
struct NewLabel {
    engine::OptionalText text;  // none: the name of its structure
    NameForm nameForm = NameForm::Whole;
    std::optional<engine::Color> textColor;
    std::optional<engine::Color> fillColor;
    std::optional<engine::Color> colorizeColor;  // else it follows a given fill colour
    std::optional<LabelSize> labelSize;
    std::optional<int> labelTypeIndex;
    engine::OptionalText anchorObjectId;
    LabelPlace place;
    bool selected = false;
    bool isButton = false;
};

class LabelManager : public engine::Object, public ILocalizable {
public:
    using FunctionChangeLabelSettings = std::function<LabelSetting(const LabelSetting&)>;

    static LabelManager& Instance();
    LabelManager();

    const LabelsContainerPtr& Model();
    void ChangeModel(LabelsContainerPtr model);
    engine::Event<const LabelsContainerPtr&> OnModelChanged;

    int LabelCount() const { return static_cast<int>(_labelControllers.size()); }
    std::vector<LabelView*> GetAllLabels() const;  // in the order of creation
    std::vector<LabelView*> ShownLabels() const;   // without those whose structures are hidden
    std::vector<LabelView*> SelectedLabels();
    engine::Vector3 MiddleOfNamed();  // of what they point at, or else of the body
    int CountLabelsWithAnchor(const ModelObjectPtr& modelObject) const;
    LabelModelPtr DefaultLabelModel();  // takes an id

    LabelView* Create(const NewLabel& label);
    // Named after the structure, and pointing at it.
    LabelView* CreateWithModelObject(const ModelObjectPtr& modelObject, NewLabel label);
    void ChangeMultiselect(bool multiSelect) { ChangeModel(Model()->ChangeMultiSelect(multiSelect)); }
    // Of each selected label; of the labels to come when none is selected.
    void ChangeModelLabelSetting(const FunctionChangeLabelSettings& change);
    void Render();
    void Localize() override;
    void Reset();
    // Labels go and come with their structures. Tells whether any has.
    bool FollowStructures();
    // Those that neither say anything nor point at anything.
    void DeleteUnwritten();
    // They don't belong into a picture, and neither do the handles of selected ones, which end their selection.
    void ShowPencils(bool areShown);

    // --- bookmarks ---
    std::vector<LabelView*> StoredLabels();  // the one that lies over all others comes last
    std::vector<Bookmark::LabelState> Snapshot();
    void SetupFromBookmark(const Bookmark& bookmark);

private:
    struct Flicker {
        ModelObjectPtr structure;
        engine::Ref<LabelView> view;
    };

    // Makes its view, too; the labels are shown by `ChangeModel`.
    LabelView* AddTo(LabelsContainerPtr& labels, const NewLabel& label);
    LabelModelPtr ModelOf(const LabelView& view);
    std::string WordsOf(const LabelView& view);  // with what is being written
    bool IsUnwritten(const LabelView& view);
    void InterceptTaps(bool intercepts);
    void FollowBody();
    void OnCloseClicked(LabelView& view);
    void OnEditClicked(LabelView& view);
    void OnSelectClicked(LabelView& view);
    void OnTextChanged(LabelView& view, const std::string& text);
    void OnAnchorChanged(LabelView& view, const ModelObjectPtr& anchor);
    void StopFlicker();

    int _labelStaticIds = 0;
    bool _areNewOnesButtons = true;  // as the user has last chosen it for any label
    LabelsContainerPtr _model;
    std::map<int, engine::Ref<LabelView>> _labelControllers;
    std::optional<Flicker> _selected;  // the button label that was pressed
    TapGuard _taps;
};

}  // namespace atlas
