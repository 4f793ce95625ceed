#include "annotation/WideSlide.h"

#include "annotation/labels/LabelManager.h"
#include "annotation/labels/LabelView.h"
#include "annotation/pictures/InsertImageManager.h"
#include "annotation/pictures/InsertImageView.h"
#include "engine/ui/RectTransform.h"

namespace atlas {

using engine::Rect;
using engine::Vector2;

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
    _added.insert(&note);
    Follow(note, onPhone);
}

void WideSlide::Follow(ArrangedPanel& note, const CanvasPlace& onPhone) {
    if (!_added.contains(&note)) return;
    const float scale = note.GoesWithScene() ? _scene.scale : 1;
    const CanvasPlace place{_scene.ToSlide(onPhone.position), onPhone.size / scale};
    _places[&note] = note.GoesWithScene() ? place : BesideOthers(note, place);
}

Rect WideSlide::BoxOf(const ArrangedPanel& label, const CanvasPlace& place) const {
    const Vector2 size = place.size * _window.labelScale,
                  low = place.position - label.GetNode()->Rect()->Pivot() * size;
    return {low.x, low.y, size.x, size.y};
}

std::vector<Rect> WideSlide::LabelsBeside(const ArrangedPanel& label) const {
    std::vector<Rect> others;
    for (const auto& [note, own] : _places)
        if (note != &label && !note->GoesWithScene()) others.push_back(BoxOf(*note, own));
    return others;
}

// The nearest free place among them, or in the middle, where no card of the desk stands.
CanvasPlace WideSlide::BesideOthers(const ArrangedPanel& label, CanvasPlace place) const {
    constexpr Vector2 Cards(360, 140);
    constexpr float Step = 8;
    const std::vector<Rect> others = LabelsBeside(label);
    Vector2 low = glm::min(Cards - _window.canvas / 2.0f, Vector2(0)), high = -low;
    for (const Rect& other : others) {
        low = glm::min(low, glm::max(other.Min(), -_window.canvas / 2.0f));
        high = glm::max(high, glm::min(other.Max(), _window.canvas / 2.0f));
    }
    const Rect box = BoxOf(label, place);
    const Vector2 air(LabelView::MarginOnCanvas);
    std::optional<Vector2> nearest;
    for (float x = low.x; x + box.width <= high.x; x += Step)
        for (float y = low.y; y + box.height <= high.y; y += Step) {
            const Vector2 corner(x, y), way = corner - box.Min();
            if (nearest && glm::length(way) >= glm::length(*nearest)) continue;
            const Rect withAir = Rect::FromCorners(corner - air, corner + box.Size() + air);
            if (std::ranges::none_of(others, [&](const Rect& other) { return other.Overlaps(withAir); })) nearest = way;
        }
    place.position += nearest.value_or(Vector2(0));
    return place;
}

void WideSlide::Remove(const ArrangedPanel& note) {
    _added.erase(&note);
    if (const auto own = _places.find(&note); own != _places.end()) _places.erase(own);
}

void WideSlide::KeepSize(ArrangedPanel& note) {
    const auto own = _places.find(&note);
    if (own == _places.end() || note.GoesWithScene()) return;
    const Vector2 size = note.SizeElsewhere(own->second.size);
    if (size == std::exchange(own->second.size, size)) return;
    const Rect box = BoxOf(note, own->second);
    if (std::ranges::any_of(LabelsBeside(note), [&](const Rect& other) { return other.Overlaps(box); }))
        own->second = BesideOthers(note, own->second);
}

}  // namespace atlas
