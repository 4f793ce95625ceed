/*
 * Turns the rows of a bone or muscle into pins taken from a pool, and gives them back when the
 * isolation ends or the body is replaced. Render either rebuilds the pins or, for an unchanged
 * request, only marks the chosen one. Each late update then compares where the feet of the pins
 * fall on the screen with the frame before, and has the heads arranged once the view is still.
 * Rebuilding, marking and movement share _areHeadsArranged, which they clear to ask for a new
 * arrangement.
 */
#include "parts/pins/SkeletalPartsLineLabelsController.h"

#include "body/model/BodyModelManager.h"
#include "common/EnumExtensions.h"
#include "common/GlobalState.h"
#include "content/registry/HierarchyWrapper.h"
#include "content/trees/SkeletalPartsTree.h"
#include "engine/base/Log.h"
#include "engine/render/Camera.h"
#include "engine/scene/Scene.h"
#include "parts/Attachments.h"
#include "parts/pins/PinHeads.h"
#include "state/FollowState.h"

namespace atlas {

REGISTER_CLASS(SkeletalPartsLineLabelsController);

namespace {

using Kind = SkeletalPartHierarchy::CoverType;

// Attachments come without regard to the list. For the other kinds, an object without a skeletal
// hierarchy gives no rows and leaves an error in the log.
SkeletalPartList RowsOf(const ModelObject& object, Kind kind, Visibility list) {
    if (kind == Kind::IO) {
        const HierarchyIOList attachments = Attachments::Of(object);
        return {attachments.begin(), attachments.end()};
    }
    if (!dynamic_cast<SkeletalHierarchy*>(HierarchyWrapper::Instance().GetHierarchy(object))) {
        engine::LogError("unknown hierarchy for the pins of: " + object.DecoratedName());
        return {};
    }
    SkeletalPartList parts = SkeletalPartsTree::GetSkeletalParts(object, Kind::All, list);
    std::erase_if(parts,
                  [=](const SkeletalPartPtr& part) { return kind != Kind::All && part->EnumCoverType() != kind; });
    return parts;
}

// A bone in the middle has one row for the muscles of both sides.
bool LiesOnOtherSide(const ModelObject& muscle, const ModelObject& bone, const HierarchyIO& row) {
    // Left is the negative x: for a left muscle a row at x = 0.02 lies on the other side, and one
    // at x = 0 does not.
    if (muscle.GetParentSystemType() != BodySystemsType::Muscular) return false;
    if (bone.BodyPosition() != BodyObjectPosition::Center) return false;
    return (muscle.BodyPosition() == BodyObjectPosition::Left && row.HitPosition.x > 0) ||
           (muscle.BodyPosition() == BodyObjectPosition::Right && row.HitPosition.x < 0);
}

}  // namespace

SkeletalPartsLineLabelsController* SkeletalPartsLineLabelsController::Instance() {
    static engine::Ref<SkeletalPartsLineLabelsController> present;
    if (!present) present = engine::FindFirst<SkeletalPartsLineLabelsController>();
    return present;
}

void SkeletalPartsLineLabelsController::OnCreated() {
    FollowState(this, [this](const UIState& state) {
        if (!state.BodySelectionState()->IsIsolationMode()) Close();
    });
    BodyModelManager::OnModelObjectsReplaced().Add(this, [this](const ModelObjectMapping&) { Close(); });
}

void SkeletalPartsLineLabelsController::Render(const ModelObjectPtr& modelObject, CoverType coverType, Visibility list,
                                               OnLineLabelSelectDelegate onLineLabelSelect, bool reload,
                                               const ModelObjectPtr& targetModelObject) {
    if (!modelObject) return Close();
    _onSelect = std::move(onLineLabelSelect);
    _isActive = true;
    const SkeletalPartPtr chosen =
        (targetModelObject ? targetModelObject : modelObject)->SpecialTypeSkeletalHierarchyPart();
    const bool isSame = modelObject == _modelObject && coverType == _coverType && list == _list;
    // isSame goes first, because PointsToOtherOpening reads _modelObject, which is null after
    // Close. The new callback counts even on this short way, since the pins look up _onSelect only
    // when they are tapped.
    if (isSame && !reload && !PointsToOtherOpening(chosen)) return Mark(chosen);
    _modelObject = modelObject;
    _coverType = coverType;
    _list = list;
    _areHeadsArranged = false;
    ReturnPins();
    for (const SkeletalPartPtr& part : RowsOf(*modelObject, coverType, list)) AddPin(part);
    Mark(chosen);
}

PartOnSide SkeletalPartsLineLabelsController::AsPinned(const SkeletalPartPtr& part) const {
    const LandmarkPin* pin = part && part->EnumCoverType() == Kind::Foramen ? PinOf(part) : nullptr;
    return {part, pin && pin->IsMirrored()};
}

bool SkeletalPartsLineLabelsController::PointsToOtherOpening(const SkeletalPartPtr& chosen) const {
    // One foramen row serves two openings, so an unchanged request may still need its pin at the
    // other one. Marking alone cannot move it.
    return chosen && chosen->EnumCoverType() == Kind::Foramen && PinOf(chosen) &&
           AsPinned(chosen).isOnRight != _modelObject->ShowsRightOpening();
}

void SkeletalPartsLineLabelsController::Mark(const SkeletalPartPtr& chosen) {
    // Without a chosen part IsSamePart is false for every pin, and the last flag tells them that
    // nothing is chosen.
    for (LandmarkPin* pin : _pins)
        if (pin) pin->SetActive(true, IsSamePart(pin->PartHierarchy(), chosen), chosen != nullptr);
    _areHeadsArranged = false;
}

void SkeletalPartsLineLabelsController::OnLateUpdate() {
    if (_isActive) ArrangeHeads();
}

// When the view rests: while it moves, the heads go with the bone.
void SkeletalPartsLineLabelsController::ArrangeHeads() {
    const engine::Camera* camera = GlobalState::MainCamera();
    if (!camera) return;
    std::vector<engine::Vector3> feet;
    for (const LandmarkPin* pin : _pins)
        if (pin) feet.push_back(camera->WorldToScreen(pin->GetNode()->Position()));
    // _feet takes the new positions in either case, so the first frame equal to the one before
    // arranges the heads. The frames after it do nothing until the flag is cleared.
    if (std::exchange(_feet, feet) != feet) {
        _areHeadsArranged = false;
    } else if (!std::exchange(_areHeadsArranged, true)) {
        PinHeads::Arrange(_pins);
    }
}

LandmarkPin* SkeletalPartsLineLabelsController::PinOf(const SkeletalPartPtr& part) const {
    for (LandmarkPin* pin : _pins)
        if (pin && IsSamePart(pin->PartHierarchy(), part)) return pin;
    return nullptr;
}

void SkeletalPartsLineLabelsController::AddPin(const SkeletalPartPtr& part) {
    // A hit position of zero counts as no place, so such a row gets no pin.
    if (engine::Same(part->HitPosition, engine::Vector3(0))) return;
    const auto* attachment = dynamic_cast<const HierarchyIO*>(part.get());
    const ModelObjectPtr bone = attachment ? Attachments::IsolatedBoneOf(*attachment) : _modelObject;
    if (!bone) return;
    const auto select = [this, part] {
        // The delegate is copied before the call, because it may lead to Close or Render, which
        // replace _onSelect while it still runs.
        if (const OnLineLabelSelectDelegate onSelect = _onSelect) onSelect(part);
    };
    LandmarkPin& pin = Pool().Get();
    const bool isChosen = IsSamePart(part, _modelObject->SpecialTypeSkeletalHierarchyPart());
    // An attachment is mirrored by where its muscle lies. Of a bone's own parts only the chosen
    // one can be, when the object shows the right opening.
    const bool isOnOtherSide =
        attachment ? LiesOnOtherSide(*_modelObject, *bone, *attachment) : isChosen && _modelObject->ShowsRightOpening();
    pin.SetupAndRender(*bone, part, isOnOtherSide, select, isChosen);
    _pins.emplace_back(&pin);
}

void SkeletalPartsLineLabelsController::Close() {
    if (!std::exchange(_isActive, false)) return;
    ReturnPins();
    _onSelect = nullptr;
    _modelObject = nullptr;
}

void SkeletalPartsLineLabelsController::ReturnPins() {
    for (LandmarkPin* pin : std::exchange(_pins, {})) {
        if (!pin) continue;
        pin->SetActive(false, false, false);
        Pool().Add(*pin, true);
    }
}

LandmarkPinPool<LandmarkPin>& SkeletalPartsLineLabelsController::Pool() {
    // The pool is built on first use and kept, so the template is handed over once.
    return _pool ? *_pool : _pool.emplace(LandmarkPinTemplate);
}

}  // namespace atlas
