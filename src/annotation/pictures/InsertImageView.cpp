/*
 * One picture on the canvas, with its buttons for loading, deleting and resizing. The height is
 * what counts for its size, as the aspect ratio component derives the width from it. Clicks go to
 * the manager, which decides who is edited and calls OnEditEnter and OnEditExit in return. Changes
 * of size are passed on to SlideFit, and during editing the picture moves aside if the tool's
 * panel would cover it.
 */
#include "annotation/pictures/InsertImageView.h"

#include "annotation/PanelDragger.h"
#include "annotation/SlideFit.h"
#include "annotation/pictures/InsertImageManager.h"
#include "annotation/pictures/InsertImagePanelController.h"
#include "engine/app/Device.h"
#include "engine/render/Texture.h"
#include "engine/ui/AspectRatio.h"
#include "engine/ui/Button.h"
#include "engine/ui/RawImageView.h"
#include "engine/ui/RectTransform.h"
#include "ui/panels/StandingCards.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

using engine::Rect;
using engine::Vector2;

REGISTER_CLASS(InsertImageView);

void InsertImageView::Initialize(InsertImageManager& manager) {
    _insertImageManager = &manager;
    _aratioFitter = GetNode()->GetOrAdd<engine::AspectRatio>();
    _aratioFitter->SetMode(engine::AspectMode::HeightControlsWidth);
    _aratioFitter->SetRatio(_minimumSize.x / _minimumSize.y);
    BindClick(InterceptingButton, this, [this] {
        // Entering again would first end the editing that is already going on.
        if (!IsEditing()) _insertImageManager->EnterEditMode(*this);
    });
    BindClick(DeleteButton, this, &InsertImageView::DestroyImageView);
    BindClick(LoadImageButton, this, [this] { _insertImageManager->LoadImageFromFile(*this); });
    ResizeDragger->OnPanelDraggedDeltaChange.Add(
        this, [this](Vector2 delta) { SetSize(Size() + Vector2(-delta.x, delta.y)); });
    SetToMinimumSize();
}

void InsertImageView::DestroyImageView() {
    // Goes before the destruction, as the manager still has to end the editing and forget this
    // view.
    if (OnRemoveInsertImageView) OnRemoveInsertImageView(*this);
    GetNode()->Destroy();
}

void InsertImageView::SetImage(engine::Image image) {
    _aratioFitter->SetRatio(static_cast<float>(image.Width()) / static_cast<float>(image.Height()));
    const engine::TextureOptions options{.wrap = engine::TextureWrap::Clamp, .mipmaps = true};
    _img->SetTexture(std::make_shared<engine::Texture>(std::move(image), options, "Inserted picture"));
    SetActive(_img, true);
    SetActive(_placeholder, false);
    SlideFit::Instance().KeepSize(*this);  // the width has followed the picture
}

void InsertImageView::SetPickedImage(engine::Image image) {
    // Asked before the new picture changes the ratio, on which the least size depends. A frame
    // that the user has enlarged keeps its height, an untouched one gets the minimum for the new
    // ratio.
    const bool isSmallest = Size().y <= LeastSize().y;
    SetImage(std::move(image));
    if (isSmallest) SetToMinimumSize();
}

std::shared_ptr<engine::Texture> InsertImageView::GetTexture() const { return _img->GetTexture(); }

// --- size and place ---

Vector2 InsertImageView::Position() const { return GetNode()->Position(); }

// A very wide picture may be lower, or it would not fit on a phone.
Vector2 InsertImageView::LeastSize() const {
    const float ratio = _aratioFitter ? _aratioFitter->Ratio() : 1, wide = 2 * _minimumSize.x;
    // With a minimum of (200, 150), a ratio of 4 gives 400 / 4 = 100 for the height. A ratio of 10
    // would give 40 and is held at 50, and a ratio of 1 is held at 150.
    return {_minimumSize.x, std::clamp(wide / ratio, _minimumSize.y / 3, _minimumSize.y)};
}

void InsertImageView::SetSize(Vector2 size) {
    GetNode()->Rect()->SetSizeDelta(glm::max(size, LeastSize()));
    SlideFit::Instance().KeepSize(*this);
}

// --- editing ---

bool InsertImageView::IsEditing() const {
    return _insertImageManager && _insertImageManager->IsImageViewEditing(*this);
}

void InsertImageView::OnEditEnter() {
    SetActive(EditingButtons, true);
    if (const auto* panel = InsertImagePanelController::Instance())
        StepOutOf(StandingCards::ShownPlaceOf(*panel->GetNode()));
}

void InsertImageView::OnEditExit() {
    SetActive(EditingButtons, false);
    // Undoes the step aside that OnEditEnter may have made.
    ComeBack();
}

// With its buttons, by the shortest way that the screen has room for; a very high one goes up as far as it can.
void InsertImageView::StepOutOf(const Rect& panel) {
    Rect box = GetNode()->Rect()->WorldRect();
    for (const engine::Node* button : {DeleteButton->GetNode(), LoadImageButton->GetNode(), ResizeDragger->GetNode()}) {
        const Rect place = button->Rect()->WorldRect();
        box = Rect::FromCorners(glm::min(box.Min(), place.Min()), glm::max(box.Max(), place.Max()));
    }
    if (!panel.Overlaps(box)) return;
    const Vector2 room = glm::max(engine::Device::ScreenSize() - box.Max(), Vector2(0));
    const float up = panel.Max().y - box.y, right = panel.Max().x - box.x, left = box.Max().x - panel.x;
    // Going up is the first candidate if it fits. Otherwise the distance is infinite, so a side
    // with enough room wins, and without one the picture goes up by the room there is.
    float shortest = up <= room.y ? up : engine::Infinity;
    Vector2 way(0, std::min(up, room.y));
    // With up 120, right 80, left 300 and room (50, 200), right is shorter but does not fit into
    // 50, and left is longer, so the way stays (0, 120).
    if (right < shortest && right <= room.x) way = {shortest = right, 0};
    if (left < shortest && left <= box.x) way = {-left, 0};
    StepAside(way);
}

void InsertImageView::OnDrag(const engine::PointerData& data) {
    // Outside editing a drag leaves the picture where it is.
    if (IsEditing()) ArrangedPanel::OnDrag(data);
}

}  // namespace atlas
