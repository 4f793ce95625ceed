/*
 * Makes the view of a label by copying the prototype of its style onto the canvas of the phone or
 * tablet layout. The prototype, owned by the tools panel, gives both the look and the default
 * size. The copy is set up from the model first, and then gets its place, size and pointer from
 * the LabelPlace, where each absent value has a fallback.
 */
#include "annotation/labels/TextLabelCreatorController.h"

#include "annotation/SceneInstance.h"
#include "annotation/SlideFit.h"
#include "annotation/labels/LabelToolsPanelController.h"
#include "annotation/labels/LabelView.h"
#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "common/Tracking.h"
#include "engine/app/Device.h"
#include "engine/base/Random.h"
#include "engine/ui/RectTransform.h"

namespace atlas {

REGISTER_CLASS(TextLabelCreatorController);

namespace {

// In the second tenth of the screen from the left and from the top; a tenth lower on phones.
engine::Vector3 RandomPlace() {
    const int height = engine::Device::ScreenHeight();
    // At least one pixel, so that neither range is empty on a tiny screen. A tablet of 1000 by 800
    // gives x from 100 to 200 and y from 640 to 720; on a phone y is 80 lower.
    const int across = std::max(1, engine::Device::ScreenWidth() / 10), down = std::max(1, height / 10);
    const int x = engine::Random::Int(across, 2 * across);
    const int y = engine::Random::Int(height - 2 * down, height - down);
    return {x, GlobalState::IsPhone() ? y - down : y, 0};
}

}  // namespace

TextLabelCreatorController* TextLabelCreatorController::Instance() {
    return SceneInstance<TextLabelCreatorController>();
}

engine::Node* TextLabelCreatorController::UICanvas() const {
    return GlobalState::IsPhone() ? _phoneUICanvas : _tabletUICanvas;
}

const LabelView* TextLabelCreatorController::GetCurrentTextLabel(int labelTypeIndex) const {
    return LabelToolsPanelController::Instance()->GetPrototypeView(labelTypeIndex);
}

// The index must belong to a style with a prototype, because the size is read from it.
engine::Vector2 TextLabelCreatorController::DefaultLabelSize(int labelTypeIndex) const {
    return GetCurrentTextLabel(labelTypeIndex)->Size();
}

LabelView* TextLabelCreatorController::CreateNewLabelView(const LabelModel& model, const LabelPlace& place) const {
    Tracking::Instance().Send(&ITrackingService::ToolLabels, true);
    const LabelView* style = GetCurrentTextLabel(model.GetLabelSetting().LabelTypeIndex);
    engine::Node* node = engine::Node::Copy(style->GetNode(), UICanvas());
    node->SetName("Label");
    node->SetActive(true);
    auto* view = node->Get<LabelView>();
    view->EnsureCreated();  // the labels may be out of the way
    view->Setup(model.InternalId());

    // A given position is relative to the anchors of the rectangle, a random one is in pixels of
    // the screen, hence the two setters.
    if (place.position)
        node->Rect()->SetAnchoredPosition(*place.position);
    else
        node->SetPosition(RandomPlace());
    if (place.size) view->SetSize(*place.size, false);
    SlideFit::Instance().Add(*view);
    // A structure that is found wins over a free end.
    if (const ModelObjectPtr anchor = BodyModelManager::Instance().FindBy(model.AnchorObjectId().value_or("")))
        view->SetWorldPointerAnchor(anchor, place.anchorOffset.value_or(engine::Vector3(0)));
    else if (place.freeEnd)
        view->PointIntoGap(*place.freeEnd);
    return view;
}

}  // namespace atlas
