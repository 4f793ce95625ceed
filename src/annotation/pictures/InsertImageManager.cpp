#include "annotation/pictures/InsertImageManager.h"

#include "annotation/SceneInstance.h"
#include "annotation/StoredVector.h"
#include "annotation/pictures/ImageFileBrowsingHelper.h"
#include "annotation/pictures/InsertImageView.h"
#include "common/GlobalState.h"
#include "engine/app/Device.h"
#include "engine/base/Log.h"
#include "engine/render/Texture.h"
#include "engine/ui/CanvasScaler.h"
#include "interaction/isolation/HideToolsIsolation.h"
#include "state/UIStateManager.h"
#include "ui/panels/PanelOfLayout.h"

namespace atlas {

REGISTER_CLASS(InsertImageManager);

using engine::Vector2;

namespace {

float ScaleOfCanvas(Vector2 screen) {
    const auto* scaler = MainCanvasNode()->Get<engine::CanvasScaler>();
    return scaler ? scaler->FactorFor(screen) : 1;
}

// Of a place in the pixels of another window: as far from the middle as there, in canvas units.
Vector2 PlaceHere(Vector2 place, Vector2 otherScreen) {
    const Vector2 screen = engine::Device::ScreenSize();
    if (screen == otherScreen) return place;
    const float growth = ScaleOfCanvas(screen) / ScaleOfCanvas(otherScreen);
    return screen / 2.0f + (place - otherScreen / 2.0f) * growth;
}

}  // namespace

InsertImageManager* InsertImageManager::Instance() { return SceneInstance<InsertImageManager>(); }

void InsertImageManager::OnStart() {
    _fileBrowser = GetNode()->GetOrAdd<ImageFileBrowsingHelper>();
    _fileBrowser->FinishedLoadingImage = [this] { _fileExplorerOpen = false; };
    // A frame later, when the canvas has its new size.
    GlobalState::OnResolutionChange().Add(this, [this](const DeltaResolution&) {
        Delay(0, [this] {
            for (InsertImageView* view : _imagesList) view->Recalculate();
        });
    });
}

engine::Node* InsertImageManager::UICanvas() const { return GlobalState::IsPhone() ? _phoneUICanvas : _tabletUICanvas; }

InsertImageView* InsertImageManager::Item(int index) const { return _imagesList.at(static_cast<std::size_t>(index)); }

// --- coming and going ---

void InsertImageManager::Create(NewImage image) {
    const Vector2 middle{engine::Device::ScreenWidth() / 2, engine::Device::ScreenHeight() / 2};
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
               [endEditing](Vector2) {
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
        states.push_back({.size = view->OwnSize(), .position = view->OwnPosition()});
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
    const Vector2 screen = bookmark.screen.value_or(engine::Device::ScreenSize());
    for (const Bookmark::InsertImageState& state : bookmark.insertImageStates) {
        std::optional<Vector2> place = UsableVector(state.position);
        if (place) place = PlaceHere(*place, screen);
        Create({.size = UsableVector(state.size), .position = place, .image = state.GetImage()});
        _imagesList.back()->Recalculate(screen / ScaleOfCanvas(screen));
    }
}

}  // namespace atlas
