#include "annotation/pictures/InsertImageManager.h"

#include "annotation/SceneInstance.h"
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

InsertImageManager* InsertImageManager::Instance() { return SceneInstance<InsertImageManager>(); }

void InsertImageManager::OnStart() {
    _fileBrowser = GetNode()->GetOrAdd<ImageFileBrowsingHelper>();
    _fileBrowser->FinishedLoadingImage = [this] { _fileExplorerOpen = false; };
    GlobalState::OnResolutionChange().Add(this, [this](const DeltaResolution&) {
        for (InsertImageView* view : _imagesList) view->Recalculate();
    });
}

engine::Node* InsertImageManager::UICanvas() const { return GlobalState::IsPhone() ? _phoneUICanvas : _tabletUICanvas; }

InsertImageView* InsertImageManager::Item(int index) const { return _imagesList.at(static_cast<std::size_t>(index)); }

// --- coming and going ---

void InsertImageManager::Create(NewImage image) {
    const engine::Vector2 middle{engine::Device::ScreenWidth() / 2, engine::Device::ScreenHeight() / 2};
    engine::Node* node = engine::Node::Copy(imgTemplate, UICanvas());
    node->SetName("Picture");
    node->SetActive(true);
    node->SetPosition({image.position.value_or(middle), 0});

    auto* view = node->Get<InsertImageView>();
    view->Initialize(*this);
    if (image.size) view->SetSize(*image.size);
    if (image.image && !image.image->IsEmpty()) view->SetImage(std::move(*image.image));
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

void InsertImageManager::OnRemoved(InsertImageView& view) {
    engine::LogWarning("deleted view");
    if (IsImageViewEditing(view)) ExitEditMode();
    std::erase(_imagesList, &view);
    OnImagesUpdated.Raise();
}

void InsertImageManager::DeleteAll() {
    while (!_imagesList.empty()) _imagesList.back()->DestroyImageView();
}

// --- editing ---

bool InsertImageManager::IsImageViewEditing(const InsertImageView& view) const { return _selectedImage.Get() == &view; }

void InsertImageManager::EnterEditMode(InsertImageView& view) {
    ExitEditMode();
    UIStateManager& states = UIStateManager::Instance();
    if (!states.CurrentState().IsInsertImagePanelOpened()) states.ClickedOnInsertImagePanelClicked();
    InterceptTaps();
    _selectedImage = &view;
    view.OnEditEnter();
}

// A tap on the scene ends the editing, and does nothing else.
void InsertImageManager::InterceptTaps() {
    const auto endEditing = [this] {
        if (!_fileExplorerOpen) ExitEditMode();
    };
    _taps.Take([endEditing](const engine::MeshHit&) { endEditing(); },
               [endEditing](engine::Vector2) {
                   engine::LogInfo("intercepted screen click");
                   endEditing();
               });
}

void InsertImageManager::ExitEditMode() {
    if (!_selectedImage) return;
    _taps.Release();
    std::exchange(_selectedImage, nullptr)->OnEditExit();
}

// --- bookmarks ---

std::vector<Bookmark::InsertImageState> InsertImageManager::Snapshot() const {
    std::vector<Bookmark::InsertImageState> states;
    for (const InsertImageView* view : _imagesList) {
        states.push_back({.size = view->Size(), .position = view->Position()});
        const std::shared_ptr<const engine::Texture> texture = view->GetTexture();
        if (!texture) continue;
        states.back().imageWidth = texture->Width();
        states.back().imageHeight = texture->Height();
        states.back().source = [texture] { return texture->Pixels(); };
    }
    return states;
}

void InsertImageManager::SetupFromBookmark(const Bookmark& bookmark) {
    DeleteAll();
    for (const Bookmark::InsertImageState& state : bookmark.insertImageStates) {
        Create({.size = UsableVector(state.size), .position = UsableVector(state.position), .image = state.GetImage()});
        // Its place is in pixels of a window that may have been larger.
        engine::Node& picture = *_imagesList.back()->GetNode();
        const engine::Vector2 screen = engine::Device::ScreenSize(), place(picture.Position());
        if (place == glm::clamp(place, engine::Vector2(0), screen)) continue;
        const engine::Vector2 half = glm::min(picture.Rect()->Size() * picture.WorldScale().x, screen) / 2.0f;
        picture.SetPosition({glm::clamp(place, half, screen - half), 0});
    }
}

}  // namespace atlas
