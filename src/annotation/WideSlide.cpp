#include "annotation/WideSlide.h"

#include "annotation/labels/LabelManager.h"
#include "annotation/labels/LabelView.h"
#include "annotation/pictures/InsertImageManager.h"
#include "annotation/pictures/InsertImageView.h"

namespace atlas {

namespace {

std::vector<InsertImageView*> StoredPictures() {
    const InsertImageManager* pictures = InsertImageManager::Instance();
    return pictures ? pictures->StoredItems() : std::vector<InsertImageView*>();
}

}  // namespace

std::optional<WideSlide> WideSlide::Of(const Bookmark& bookmark) {
    if (!bookmark.arrangement || !bookmark.arrangement->wideSlide) return std::nullopt;
    const Bookmark::StoredSlide& stored = *bookmark.arrangement->wideSlide;
    const std::vector<LabelView*> labels = LabelManager::Instance().StoredLabels();
    const std::vector<InsertImageView*> pictures = StoredPictures();
    if (!stored.IsFor(labels.size(), pictures.size())) return std::nullopt;

    WideSlide slide(Slide{.window = SlideWindow::Of(bookmark.InWideWindow())});
    for (std::size_t i = 0; i < labels.size(); ++i)
        slide._places[labels[i]] = {stored.labels[i].position.GetVector2(), stored.labels[i].size.GetVector2()};
    for (std::size_t i = 0; i < pictures.size(); ++i)
        slide._places[pictures[i]] = {slide._window.ToCanvas(stored.pictures[i].position.GetVector2()),
                                      stored.pictures[i].size.GetVector2()};
    slide._scene = {stored.scale, stored.way.GetVector2()};
    slide._cameraWay = stored.cameraWay.GetVector3();
    slide._lensWay = stored.lensWay.GetVector2();
    return slide;
}

// One that came empty, and was filled only here, has none on the desk yet.
CanvasPlace WideSlide::PlaceOf(const ArrangedPanel& note) const {
    const auto own = _places.find(&note);
    return own == _places.end() ? note.OwnPlace() : own->second;
}

Bookmark::StoredSlide WideSlide::Stored() const {
    Bookmark::StoredSlide stored;
    stored.screen = _window.screen;
    stored.canvas = _window.canvas;
    stored.labelScale = _window.labelScale;
    for (LabelView* label : LabelManager::Instance().StoredLabels()) {
        const CanvasPlace place = PlaceOf(*label);
        stored.labels.push_back({place.size, place.position});
    }
    for (InsertImageView* picture : StoredPictures()) {
        const CanvasPlace place = PlaceOf(*picture);
        stored.pictures.push_back({place.size, _window.ToScreen(place.position)});
    }
    stored.cameraWay = _cameraWay;
    stored.lensWay = _lensWay;
    stored.scale = _scene.scale;
    stored.way = _scene.way;
    return stored;
}

void WideSlide::Leave(const SlideMap& scene, const SceneSetup& before, const SceneSetup& now) {
    _scene = {_scene.scale * scene.scale, scene.FromSlide(_scene.way)};
    _cameraWay += before.cameraPosition - now.cameraPosition;
    _lensWay += before.lensShift - now.lensShift;
}

void WideSlide::Add(ArrangedPanel& note, const CanvasPlace& onPhone) {
    const float scale = note.GoesWithScene() ? _scene.scale : 1;
    _places[&note] = {_scene.ToSlide(onPhone.position), onPhone.size / scale};
}

void WideSlide::Remove(const ArrangedPanel& note) {
    if (const auto own = _places.find(&note); own != _places.end()) _places.erase(own);
}

void WideSlide::KeepSize(ArrangedPanel& note) {
    if (const auto own = _places.find(&note); own != _places.end() && !note.GoesWithScene())
        own->second.size = note.Size();
}

}  // namespace atlas
