// What the page of a bone's parts and the page of attachments have in common: a structure whose areas are listed and
// wear pins, the turn to a chosen area, muscles that fade in around it, and the editing of a row.
#pragma once

#include "body/looks/MaterialLoader.h"
#include "interaction/touch/TapGuard.h"
#include "parts/FadedMuscles.h"
#include "parts/editor/RowEditing.h"
#include "parts/pins/SkeletalPartsLineLabelsController.h"

namespace atlas {

class AreaPage : public engine::Component {
public:
    bool IsShown() const { return _isShown; }
    virtual void DidSelectRow(const SkeletalPartPtr& part) = 0;
    // For administrators. The next tap on the body says where the area lies.
    void DidEditRow(const SkeletalPartPtr& part);
    // Turns the body, and says how many seconds that takes.
    float FocusOnPart(const SkeletalPartHierarchy& part);
    float FrameAllIsolated() const;
    static SkeletalPartsLineLabelsController& LineLabelsConroller();

    void OnDisabled() override;

    BOOST_DESCRIBE_CLASS(AreaPage, (engine::Component), (), (), ())

protected:
    // These two say whether anything has changed: the info panel shows and closes its pages at every change of state.
    bool Open(const ModelObjectPtr& modelObject, MaterialLoader::MaterialType fadeMaterial);
    bool Leave(bool deactivatePanel);
    // Once the page is filled: the form that was open when this structure's page closed.
    void TakeUpEditing();
    void TurnTo(const SkeletalPartPtr& part);
    // Without a turn.
    void ChooseInThisView(const SkeletalPartPtr& part);
    // For a row that is edited: the colour of the area that is seen at this place. Where there is none, the old one
    // stays, or all bare bone would answer to the row.
    static void TakeColor(SkeletalPartHierarchy& row, const ModelObject& bone, const engine::MeshHit& hit);
    // Fades in the muscle of the attachment that is chosen on the page's bone, in place of the one before.
    void ShowChosenMuscle();

    virtual void OnOutsideObjectClicked() = 0;
    // Fills the list and sets the pins anew.
    virtual void Reload() = 0;
    virtual void OnEditingBegins() {}
    // Whether a tap gives the edited row its colour, too.
    virtual bool TakesColor(const SkeletalPartHierarchy&) const { return true; }
    void HintAtTap();  // in the open form: what a tap stores, which may change with the list
    virtual SkeletalPartPtr Chosen() const;
    SkeletalPartPtr RowBeforeEdit() const { return _editing.BeforeEdit(); }
    // False for a tap beside the row's bone.
    virtual bool SelectingPartCatcher(SkeletalPartHierarchy& part, const engine::MeshHit& hit) = 0;

    ModelObjectPtr _modelObject;  // stays when the page closes

private:
    void ShowEditing();
    bool Place(SkeletalPartHierarchy& part, const engine::MeshHit& hit);

    bool _isShown = false;
    bool _keepsView = false;
    TapGuard _outsideTaps;
    FadedMuscles _visibleMuscles;
    RowEditing _editing;
    std::string _editedOn;  // the id of the structure whose row is edited
};

}  // namespace atlas
