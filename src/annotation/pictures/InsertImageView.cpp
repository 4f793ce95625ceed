#include "annotation/pictures/InsertImageView.h"

#include "annotation/PanelDragger.h"
#include "annotation/pictures/InsertImageManager.h"
#include "engine/render/Texture.h"
#include "engine/ui/AspectRatio.h"
#include "engine/ui/Button.h"
#include "engine/ui/RawImageView.h"
#include "engine/ui/RectTransform.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

using engine::Vector2;

REGISTER_CLASS(InsertImageView);

void InsertImageView::Initialize(InsertImageManager& manager) {
    _insertImageManager = &manager;
    _aratioFitter = GetNode()->GetOrAdd<engine::AspectRatio>();
    _aratioFitter->SetMode(engine::AspectMode::HeightControlsWidth);
    _aratioFitter->SetRatio(_minimumSize.x / _minimumSize.y);
    BindClick(InterceptingButton, this, [this] {
        if (!IsEditing()) _insertImageManager->EnterEditMode(*this);
    });
    BindClick(DeleteButton, this, &InsertImageView::DestroyImageView);
    BindClick(LoadImageButton, this, [this] { _insertImageManager->LoadImageFromFile(*this); });
    ResizeDragger->OnPanelDraggedDeltaChange.Add(
        this, [this](Vector2 delta) { SetSize(Size() + Vector2(-delta.x, delta.y)); });
    SetToMinimumSize();
}

void InsertImageView::DestroyImageView() {
    if (OnRemoveInsertImageView) OnRemoveInsertImageView(*this);
    GetNode()->Destroy();
}

void InsertImageView::SetImage(engine::Image image) {
    _aratioFitter->SetRatio(static_cast<float>(image.Width()) / static_cast<float>(image.Height()));
    const engine::TextureOptions options{.wrap = engine::TextureWrap::Clamp, .mipmaps = true};
    _img->SetTexture(std::make_shared<engine::Texture>(std::move(image), options, "Inserted picture"));
    SetActive(_img, true);
    SetActive(_placeholder, false);
}

std::shared_ptr<engine::Texture> InsertImageView::GetTexture() const { return _img->GetTexture(); }

// --- size and place ---

Vector2 InsertImageView::Position() const { return GetNode()->Position(); }

void InsertImageView::SetSize(Vector2 size) { GetNode()->Rect()->SetSizeDelta(glm::max(size, _minimumSize)); }

// --- editing ---

bool InsertImageView::IsEditing() const {
    return _insertImageManager && _insertImageManager->IsImageViewEditing(*this);
}

void InsertImageView::OnEditEnter() { SetActive(EditingButtons, true); }
void InsertImageView::OnEditExit() { SetActive(EditingButtons, false); }

void InsertImageView::OnDrag(const engine::PointerData& data) {
    if (IsEditing()) DragPanel::OnDrag(data);
}

}  // namespace atlas
