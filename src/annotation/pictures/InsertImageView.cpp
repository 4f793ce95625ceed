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
    _canvas = GetNode()->Parent()->Rect()->Size();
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

Vector2 InsertImageView::Size() const { return GetNode()->Rect()->Size(); }
Vector2 InsertImageView::Position() const { return GetNode()->Position(); }

void InsertImageView::SetSize(Vector2 size) { GetNode()->Rect()->SetSizeDelta(glm::max(size, _minimumSize)); }

InsertImageView::Place InsertImageView::ShownPlace() const { return {GetNode()->Rect()->AnchoredPosition(), Size().y}; }

InsertImageView::Place InsertImageView::OwnPlace() const { return ShownPlace() == _inItsStead ? _own : ShownPlace(); }

Vector2 InsertImageView::OwnSize() const { return Size() * (OwnPlace().height / Size().y); }

Vector2 InsertImageView::OwnPosition() const {
    const Vector2 way = OwnPlace().middle - ShownPlace().middle;
    return Position() + way * Vector2(GetNode()->Parent()->WorldScale());
}

// Where it was put, it may reach over the edge; a smaller window shows all of it.
void InsertImageView::Recalculate(std::optional<Vector2> canvasOfPlace) {
    const Vector2 before = std::exchange(_canvas, GetNode()->Parent()->Rect()->Size());
    if (ShownPlace() != _inItsStead) {
        _own = ShownPlace();
        _canvasOfOwn = canvasOfPlace.value_or(before);
    }
    const float ratio = Size().x / Size().y;
    GetNode()->Rect()->SetHeight(std::min({_own.height, _canvas.y, _canvas.x / ratio}));
    const Vector2 most = (_canvas - Size()) / 2.0f;
    const bool isSeen = _own.middle == glm::clamp(_own.middle, -_canvas / 2.0f, _canvas / 2.0f);
    const bool isSmaller = glm::any(glm::lessThan(_canvas + 0.5f, _canvasOfOwn));
    GetNode()->Rect()->SetAnchoredPosition(isSeen && !isSmaller ? _own.middle : glm::clamp(_own.middle, -most, most));
    _inItsStead = ShownPlace();
}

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
