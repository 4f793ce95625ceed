/*
 * Changes how body objects look, frames them with the camera and sets the selection, in free
 * functions that keep no state of their own. Changes of the selection type go through SetType,
 * which hands the current UI state along, while colours and special displays go straight to the
 * setter. The passes over the whole body take only candidates: final objects that are visible in
 * the present sex.
 */
#include "learning/lists/ChapterDisplay.h"

#include "body/looks/HighlightRenderer.h"
#include "body/looks/ModelObjectMaterialSetter.h"
#include "body/model/BodyModelManager.h"
#include "interaction/camera/ObjectZoomer.h"
#include "interaction/selection/BodySceneActionController.h"
#include "state/UIStateManager.h"

namespace atlas::ChapterDisplay {

namespace {

BodyModel& Body() { return BodyModelManager::Instance().GetBodyModel(); }
ModelObjectMaterialSetter& Setter() { return ModelObjectMaterialSetter::Instance(); }
bool IsCandidate(const ModelObject& object) { return object.IsFinalBodyObject() && object.IsVisibleInSex(); }

}  // namespace

// For a listed A, its related B and a companion C, `listed` gets A and `withRelated` gets A, B and
// C, as far as they are candidates. An object that is in both sets of ids is still added once.
Coverage::Coverage(const ModelObjectList& listedObjects, const ModelObjectList& companions) {
    LearningRows::Ids listedIds, relatedIds;
    for (const ModelObjectPtr& companion : companions) relatedIds.insert(companion->ObjectId());
    for (const ModelObjectPtr& object : listedObjects)
        if (listedIds.insert(object->ObjectId()).second && object->IsFinalBodyObject())
            LearningRows::GetRelatedObjects(*object, relatedIds, object->IsCloned());
    for (const auto& [id, object] : Body().ModelObjects) {
        if (!IsCandidate(*object)) continue;
        if (listedIds.contains(id)) listed.push_back(object);
        if (listedIds.contains(id) || relatedIds.contains(id)) withRelated.push_back(object);
    }
}

// What is hidden already is skipped in the first pass. The second one sets Default even on objects
// that were faded or marked, so no earlier look shines through.
void ShowOnly(const ModelObjectList& objects) {
    const std::set<ModelObjectPtr> shown(objects.begin(), objects.end());
    for (const auto& [id, object] : Body().ModelObjects)
        if (IsCandidate(*object) && !shown.contains(object) && object->GetSelectionType() != SelectionType::Hide)
            SetType(*object, SelectionType::Hide);
    for (const ModelObjectPtr& object : objects) {
        Uncolor(*object);
        SetType(*object, SelectionType::Default);
    }
}

// Objects of a hidden type are passed over, so what the chapter has hidden stays hidden.
void ShowBeyondRegions() {
    for (const auto& [id, object] : Body().ModelObjects)
        if (IsCandidate(*object) && !object->IsHiddenType() && !object->IsVisibleInRegion())
            object->Decorate(Setter(), true);
}

void Frame(const ModelObjectList& objects, ModelObjectList subject) {
    if (objects.empty()) return;
    ObjectZoomer().IsolationFocus(subject.empty() ? objects : ObjectZoomer::LargeEnough(objects, *subject.front()),
                                  {.direction = subject.empty() ? DirectionTerm::Default : DirectionTerm::Anterior,
                                   .resetModelToDefaultPosition = true,
                                   .focus = objects.size() == 1 ? objects.front() : nullptr,
                                   .subject = std::move(subject),
                                   .isAlone = true});
}

void SetType(ModelObject& object, SelectionType type) {
    object.SetSelectionType(Setter(), type, &UIStateManager::Instance().CurrentState());
}

// An object can be hidden though its type isn't a hidden one. Then the same type is set once more,
// with the current state; a hidden type turns into Default.
void Reveal(ModelObject& object) {
    const SelectionType type = object.GetSelectionType();
    if (object.IsHidden()) SetType(object, IsHiddenType(type) ? SelectionType::Default : type);
}

// Skips only the change from Default to Default. Another display is set even if it is the present
// one, since the part or the shown parts may differ.
void SetSpecial(ModelObject& object, SpecialSelection display, MemberPartPtr part, ShownParts shown) {
    if (display != SpecialSelection::Default || object.SpecialType() != display)
        object.SetSpecialType(Setter(), Body(), display, std::move(part), std::move(shown));
}

void Uncolor(ModelObject& object) {
    if (object.IsColorized()) object.ClearColorize(Setter());
}

// `alpha` counts only for the overlay; the object itself is compared and coloured without it.
// Reveal comes at the end, so a hidden object appears already coloured.
void Highlight(ModelObject& object, const ModelObject& colorSource, const AbstractObjectContent& row, float alpha) {
    engine::Color color = colorSource.IsColorized() ? colorSource.FinalColor() : colorSource.Texts()->GetColor();
    if (engine::Same(color, NullColor)) color = row.GetColor();
    if (object.FinalColor() != color) object.SetColorizedColor(Setter(), color);
    HighlightRenderer::Instance().Add(object.SceneNode(), color.WithAlpha(alpha));
    Reveal(object);
}

void Select(ModelObjectList objects) {
    UIStateManager::Instance().ChangeBodySelectionState(
        UIStateManager::CurrentBodySelection().ChangeSelected(Share(std::move(objects))));
}

// The display is read before and after Select, so the order matters: undo needs both sides of the
// step.
void Choose(const ModelObjectList& objects) {
    SomavistaAction step{SceneAction::Select, Share(objects)};
    step.previous = PreviousDisplay::OfSelection();
    Select(objects);
    step.following = PreviousDisplay::OfSelection();
    BodySceneActionController::Instance().AddHistoryAction(std::move(step));
}

bool IsIsolated() { return UIStateManager::CurrentBodySelection().IsIsolationMode(); }

}  // namespace atlas::ChapterDisplay
