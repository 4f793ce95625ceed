/*
 * Creates pictures from a template, keeps them in order of creation, and lets at most one be
 * edited at a time. A picture that is destroyed reports back through its callback, and that is how
 * it leaves the list. While a file is being picked, taps do not end the editing and empty frames
 * are kept; the browser's finishing callback lifts this. Bookmarks pass through Snapshot and
 * SetupFromBookmark, which convert positions between window pixels and the canvas.
 */
#include "annotation/pictures/InsertImageManager.h"

#include "annotation/SceneInstance.h"
#include "annotation/SlideFit.h"
#include "annotation/StoredVector.h"
#include "annotation/pictures/ImageFileBrowsingHelper.h"
#include "annotation/pictures/InsertImageView.h"
#include "common/GlobalState.h"
#include "engine/app/Device.h"
#include "engine/base/Log.h"
#include "engine/render/Texture.h"
#include "engine/ui/RectTransform.h"
#include "interaction/isolation/HideToolsIsolation.h"
#include "state/UIStateManager.h"

namespace atlas {

REGISTER_CLASS(InsertImageManager);

using engine::Vector2;

InsertImageManager* InsertImageManager::Instance() { return SceneInstance<InsertImageManager>(); }

void InsertImageManager::OnStart() {
    _fileBrowser = GetNode()->GetOrAdd<ImageFileBrowsingHelper>();
    _fileBrowser->FinishedLoadingImage = [this] {
        // Cleared first, or DeleteEmptyFrames would refuse. If the tool was closed during the
        // pick, the sweep that was skipped then is made up for here.
        _fileExplorerOpen = false;
        if (!UIStateManager::Instance().CurrentState().IsInsertImagePanelOpened()) DeleteEmptyFrames();
    };
}

engine::Node* InsertImageManager::UICanvas() const { return GlobalState::IsPhone() ? _phoneUICanvas : _tabletUICanvas; }

// An index out of range throws; a negative one turns into a huge number and throws as well.
InsertImageView* InsertImageManager::Item(int index) const { return _imagesList.at(static_cast<std::size_t>(index)); }

std::vector<InsertImageView*> InsertImageManager::Items() const { return {_imagesList.begin(), _imagesList.end()}; }

// --- coming and going ---

void InsertImageManager::Create(NewImage image) {
    const Vector2 middle{engine::Device::ScreenWidth() / 2, engine::Device::ScreenHeight() / 2};
    engine::Node* node = engine::Node::Copy(imgTemplate, UICanvas());
    node->SetName("Picture");
    node->SetActive(true);
    node->SetPosition({image.position.value_or(middle), 0});

    auto* view = node->Get<InsertImageView>();
    // Has to precede SetImage, which needs the aspect ratio component that is set up here.
    view->Initialize(*this);
    // Without an image, or with an empty one, the frame stays empty and counts as such for
    // DeleteEmptyFrames and StoredItems.
    if (image.image && !image.image->IsEmpty()) view->SetImage(std::move(*image.image));
    SlideFit::Instance().Add(*view);
    view->OnRemoveInsertImageView = [this](InsertImageView& removed) { OnRemoved(removed); };
    if (image.enterEditMode) EnterEditMode(*view);
    _imagesList.emplace_back(view);
    HideToolsIsolation::ShowNewOne();
    OnImagesUpdated.Raise();
}

void InsertImageManager::LoadImageFromFile(InsertImageView& view) {
    _fileExplorerOpen = true;
    _fileBrowser->LoadImageFromFile(view);
}

// Called while the view still exists, so that ExitEditMode can still reach it before it goes from
// the list.
void InsertImageManager::OnRemoved(InsertImageView& view) {
    engine::LogWarning("deleted view");
    if (IsImageViewEditing(view)) ExitEditMode();
    std::erase(_imagesList, &view);
    OnImagesUpdated.Raise();
}

void InsertImageManager::DeleteAll() {
    while (!_imagesList.empty()) _imagesList.back()->DestroyImageView();
}

// One that a file is being picked for waits for that.
void InsertImageManager::DeleteEmptyFrames() {
    if (_fileExplorerOpen) return;
    // Walks over a copy, since each destroyed view changes the list itself.
    for (InsertImageView* view : Items())
        if (!view->GetTexture()) view->DestroyImageView();
}

// --- editing ---

bool InsertImageManager::IsImageViewEditing(const InsertImageView& view) const { return _selectedImage.Get() == &view; }

// Whatever was edited before is left first. The view enters last, when the tool is open, because
// it then steps out of the panel's way.
void InsertImageManager::EnterEditMode(InsertImageView& view) {
    ExitEditMode();
    UIStateManager& states = UIStateManager::Instance();
    // The Done button makes the same call to close the tool, so it is made here only if the tool
    // is not open.
    if (!states.CurrentState().IsInsertImagePanelOpened()) states.ClickedOnInsertImagePanelClicked();
    InterceptTaps();
    _selectedImage = &view;
    view.OnEditEnter();
}

// A tap on the scene ends the editing, and does nothing else.
void InsertImageManager::InterceptTaps() {
    const auto endEditing = [this] {
        // Taps are still intercepted while a file is being picked, but the picture stays selected
        // to receive it.
        if (!_fileExplorerOpen) ExitEditMode();
    };
    _taps.Take([endEditing](const engine::MeshHit&) { endEditing(); },
               [endEditing](Vector2) {
                   engine::LogInfo("intercepted screen click");
                   endEditing();
               });
}

void InsertImageManager::ExitEditMode() {
    if (!_selectedImage) return;
    _taps.Release();
    // The selection is cleared before the view is told, so the view no longer counts as being
    // edited during OnEditExit.
    std::exchange(_selectedImage, nullptr)->OnEditExit();
}

// --- bookmarks ---

std::vector<InsertImageView*> InsertImageManager::StoredItems() {
    const InsertImageManager* manager = Instance();
    // Without a manager the list is simply empty, so callers need no check of their own.
    std::vector<InsertImageView*> items = manager ? manager->Items() : std::vector<InsertImageView*>();
    std::erase_if(items, [](const InsertImageView* view) { return !view->GetTexture(); });
    return items;
}

std::vector<Bookmark::InsertImageState> InsertImageManager::Snapshot() const {
    const SlideWindow& window = SlideFit::Instance().Window();
    std::vector<Bookmark::InsertImageState> states;
    for (const InsertImageView* view : StoredItems()) {
        const std::shared_ptr<const engine::Texture> texture = view->GetTexture();
        const CanvasPlace place = view->OwnPlace();
        states.push_back({.imageWidth = texture->Width(),
                          .imageHeight = texture->Height(),
                          .size = place.size,
                          .position = window.ToScreen(place.position)});
        // The pixels are fetched when somebody asks for them. The function shares the texture, so
        // that works even after the picture is deleted.
        states.back().source = [texture] { return texture->Pixels(); };
        states.back().shown = texture;
    }
    return states;
}

void InsertImageManager::SetupFromBookmark(const Bookmark& bookmark) {
    constexpr float Least = 16;  // on a phone, a picture from the desk is smaller than any that can be made there
    const SlideWindow window = SlideWindow::Of(bookmark);
    DeleteAll();
    for (const Bookmark::InsertImageState& state : bookmark.insertImageStates) {
        Create({.image = state.GetImage()});
        // Create appends, so the last one is the picture just made.
        InsertImageView& picture = *_imagesList.back();
        // The place that a new picture gets is the fallback, and each stored part replaces it only
        // if usable. A stored size of (300, 12) is dropped because 12 is less than 16, while its
        // position may still be taken.
        CanvasPlace place = picture.ShownPlace();
        const std::optional<Vector2> size = UsableVector(state.size), middle = UsableVector(state.position);
        if (size && std::min(size->x, size->y) >= Least) place.size = *size;
        if (middle) place.position = window.ToCanvas(*middle);
        picture.ShowAt(place, 1);
        // Create has already added it, but with the place it had before the stored one was
        // applied.
        SlideFit::Instance().Add(picture);
    }
}

}  // namespace atlas
