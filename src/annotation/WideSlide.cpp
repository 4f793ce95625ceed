/*
 * Carries a slide arranged in a wide window through its time on a phone and back into its stored
 * form. The places of labels and pictures stay in the units of the wide canvas, while the scene
 * map, camera way and lens way gather how far the phone has moved from it. Each new slide of the
 * phone has to pass through Leave, since those ways count from the phone's latest camera. Notes
 * added on the phone wait in their phone places until Stored converts them in a copy. A label then
 * looks for free room on a grid, with Desk pricing what each spot would hide.
 */
#include "annotation/WideSlide.h"

#include "annotation/labels/LabelArrangement.h"
#include "annotation/labels/LabelManager.h"
#include "annotation/labels/LabelView.h"
#include "annotation/pictures/InsertImageManager.h"
#include "annotation/pictures/InsertImageView.h"
#include "engine/render/Camera.h"
#include "engine/ui/RectTransform.h"
#include "interaction/camera/WayOfWindow.h"
#include "interaction/isolation/SceneBehind.h"
#include "interaction/touch/PointedAt.h"

namespace atlas {

using engine::Rect;
using engine::Vector2;
using engine::Vector3;

// Entries are matched to the present labels and pictures by index alone, so both managers must
// list them in the order in which Stored wrote them. Without a stored wide slide, or with one that
// does not fit the two counts, there is no result.
std::optional<WideSlide> WideSlide::Of(const Bookmark& bookmark) {
    if (!bookmark.arrangement || !bookmark.arrangement->wideSlide) return std::nullopt;
    const Bookmark::StoredSlide& stored = *bookmark.arrangement->wideSlide;
    const std::vector<LabelView*> labels = LabelManager::Instance().StoredLabels();
    const std::vector<InsertImageView*> pictures = InsertImageManager::StoredItems();
    if (!stored.IsFor(labels.size(), pictures.size())) return std::nullopt;

    WideSlide slide(Slide{.window = SlideWindow::Of(bookmark.InWideWindow())});
    for (std::size_t i = 0; i < labels.size(); ++i)
        slide._places[labels[i]] = {stored.labels[i].position.GetVector2(), stored.labels[i].size.GetVector2()};
    // Pictures are stored in screen places and labels in canvas ones, so only pictures are
    // converted here. Stored does the reverse with ToScreen.
    for (std::size_t i = 0; i < pictures.size(); ++i)
        slide._places[pictures[i]] = {slide._window.ToCanvas(stored.pictures[i].position.GetVector2()),
                                      stored.pictures[i].size.GetVector2()};
    slide._scene = {stored.scale, stored.way.GetVector2()};
    slide._cameraWay = stored.cameraWay.GetVector3();
    if (bookmark.cameraPosition) slide._phone = bookmark.cameraPosition->GetVector3();
    slide._lensWay = stored.lensWay.GetVector2();
    return slide;
}

// One that came empty, and was filled only here, has none on the desk yet.
CanvasPlace WideSlide::PlaceOf(const ArrangedPanel& note) const {
    const auto own = _places.find(&note);
    return own == _places.end() ? note.OwnPlace() : own->second;
}

// With notes still waiting, a copy places them and stores itself. SetAdded empties the copy's
// list, so the call goes only one level deep, and this object keeps its waiting notes, which can
// still move before the next call.
Bookmark::StoredSlide WideSlide::Stored(Vector3 phone) const {
    if (!_added.empty()) {
        WideSlide whole = *this;
        whole.SetAdded();
        return whole.Stored(phone);
    }
    Bookmark::StoredSlide stored;
    stored.screen = _window.screen;
    stored.canvas = _window.canvas;
    stored.labelScale = _window.labelScale;
    for (LabelView* label : LabelManager::Instance().StoredLabels()) {
        const CanvasPlace place = PlaceOf(*label);
        // A stored entry takes the size first, a CanvasPlace the position first.
        stored.labels.push_back({place.size, place.position});
    }
    for (InsertImageView* picture : InsertImageManager::StoredItems()) {
        const CanvasPlace place = PlaceOf(*picture);
        stored.pictures.push_back({place.size, _window.ToScreen(place.position)});
    }
    stored.cameraWay = CameraWayFrom(phone);
    stored.lensWay = _lensWay;
    stored.scale = _scene.scale;
    stored.way = _scene.way;
    return stored;
}

// Rebuilds both known cameras, takes the ratio of their depths to the named middle as scale, and
// carries the given phone camera over by the same relation. With depths of 3 from the phone and 2
// from the desk the scale is 1.5. A way of exactly zero means that both cameras coincide, and
// stays zero.
Vector3 WideSlide::CameraWayFrom(Vector3 phone) const {
    if (_cameraWay == Vector3(0)) return _cameraWay;
    const Vector3 onDesk = _phone + _cameraWay, named = LabelManager::Instance().MiddleOfNamed();
    const float scale = WayOfWindow::DepthFrom(_phone, named) / WayOfWindow::DepthFrom(onDesk, named);
    const WayOfWindow way{onDesk, _phone, {}, scale};
    return way.ToOthers(phone, named, SlideWindow::Present().Aspect(), _window.Aspect()) - phone;
}

void WideSlide::Leave(const SlideMap& scene, const SceneSetup& before, const SceneSetup& now) {
    _scene = {_scene.scale * scene.scale, scene.FromSlide(_scene.way)};
    // Must come before `_phone` changes, because CameraWayFrom still reads the old pair. Adding
    // the phone's own move keeps the desk camera where it was: a way of 2 from 10 becomes 5 from
    // 7, and both lead to 12. The lens way below follows the same rule.
    _cameraWay = CameraWayFrom(before.cameraPosition) + before.cameraPosition - now.cameraPosition;
    _phone = now.cameraPosition;
    _lensWay += before.lensShift - now.lensShift;
}

void WideSlide::Add(ArrangedPanel& note, const CanvasPlace& onPhone) { _added[&note] = onPhone; }

// Moving a note that the desk already had leaves its desk place alone, as only waiting notes are
// looked up.
void WideSlide::Follow(ArrangedPanel& note, const CanvasPlace& onPhone) {
    if (const auto added = _added.find(&note); added != _added.end()) added->second = onPhone;
}

// Not before somebody asks: the user may still move them.
void WideSlide::SetAdded() {
    for (const auto& [note, onPhone] : std::exchange(_added, {})) {
        // A note that goes with the scene shrinks or grows with it: 300 wide on the phone at a
        // scale of 1.5 makes 200 on the desk. The others keep their size and only have their
        // position converted.
        const float scale = note->GoesWithScene() ? _scene.scale : 1;
        const CanvasPlace place{_scene.ToSlide(onPhone.position), onPhone.size / scale};
        // Each label is entered before the next one is placed, so labels added together also avoid
        // each other.
        _places[note] = note->GoesWithScene() ? place : BesideOthers(*note, place, true);
    }
}

// The position marks the pivot, not a corner. A width of 200 at a label scale of 1.5 fills 300,
// and with a pivot of 0.5 at position 0 it begins at -150.
Rect WideSlide::BoxOf(const ArrangedPanel& label, const CanvasPlace& place) const {
    const Vector2 size = place.size * _window.labelScale,
                  low = place.position - label.GetNode()->Rect()->Pivot() * size;
    return {low.x, low.y, size.x, size.y};
}

// Notes that go with the scene are left out, so they do not block a label.
std::vector<Rect> WideSlide::LabelsBeside(const ArrangedPanel& label) const {
    std::vector<Rect> others;
    for (const auto& [note, own] : _places)
        if (note != &label && !note->GoesWithScene()) others.push_back(BoxOf(*note, own));
    return others;
}

// The body as the desk shows it, though a phone does not.
class WideSlide::Desk {
public:
    // The label to be placed has to be the first entry, as Point and CostOf read and change the
    // front. Eye, lens and slope must be set before PlaceOf projects with them.
    Desk(const WideSlide& slide, const ArrangedPanel& label)
        : _camera(*GlobalState::MainCamera()->GetNode()), _isPointing(LabelView::Pointing(&label) != nullptr) {
        const SceneSetup pose = SceneBehind::Pose();
        _eye = pose.cameraPosition + slide.CameraWayFrom(pose.cameraPosition);
        _lens = pose.lensShift + slide._lensWay;
        // The height of the view at distance 1, shared out over the canvas: 90 degrees and 1000
        // units give 0.002.
        _slope = 2 * std::tan(glm::radians(GlobalState::MainCamera()->FieldOfView()) / 2) / slide._window.canvas.y;
        _labels.push_back(PlaceOf(label, {}));
        for (const auto& [note, own] : slide._places)
            if (note != &label && LabelView::Pointing(note)) _labels.push_back(PlaceOf(*note, slide.BoxOf(*note, own)));
    }

    std::optional<Vector2> Point() const { return _isPointing ? std::optional(_labels.front().point) : std::nullopt; }
    // What a label hides there, and what its line meets, as so long a way.
    float CostOf(const Rect& box) {
        constexpr float OfBody = 30, OfMeeting = 600;
        int hidden = 0;
        // Going one cell beyond the box samples its far edge too: from 0 to 20 the samples lie at
        // 0, 8, 16 and 24.
        for (float x = box.x; x < box.Max().x + Cell; x += Cell)
            for (float y = box.y; y < box.Max().y + Cell; y += Cell) hidden += IsBody({x, y});
        _labels.front().box = box;
        // Without a target the point follows the box, so that its line has no length.
        if (!_isPointing) _labels.front().point = box.Center();
        const int meetings = LabelArrangement::MeasureAround(_labels, {0}).meetings;
        return OfBody * static_cast<float>(hidden) + OfMeeting * static_cast<float>(meetings);
    }

private:
    static constexpr float Cell = 8;  // no slender bone lies between two of them

    // Projects the anchor onto the canvas, the reverse of the ray in IsBody. An anchor 1 aside at
    // depth 4, with no lens shift and a slope of 0.002, lands at 0.25 / 0.002 = 125 units.
    LabelArrangement::Place PlaceOf(const ArrangedPanel& panel, const Rect& box) const {
        const LabelView* label = LabelView::Pointing(&panel);
        if (!label) return {box, box.Center(), _labels.size()};
        const Vector3 way = label->AnchorPoint() - _eye;
        const Vector2 aside(glm::dot(way, _camera.RightAxis()), glm::dot(way, _camera.UpAxis()));
        return {box, (aside / glm::dot(way, _camera.ForwardAxis()) - _lens) / _slope, _labels.size()};
    }

    // Rounding to the grid lets neighbouring boxes share one ray: 6 and 10 both become cell 1,
    // which is cast through 8.
    bool IsBody(Vector2 place) {
        const glm::ivec2 cell(glm::round(place / Cell));
        const auto [known, isNew] = _known.try_emplace({cell.x, cell.y});
        if (!isNew) return known->second;
        const Vector2 aside = Vector2(cell) * Cell * _slope + _lens;
        const Vector3 way = _camera.ForwardAxis() + aside.x * _camera.RightAxis() + aside.y * _camera.UpAxis();
        return known->second = PointedAt::On({_eye, glm::normalize(way)}).has_value();
    }

    const engine::Node& _camera;
    bool _isPointing;
    Vector3 _eye{0};
    Vector2 _lens{0};
    float _slope = 1;  // of a canvas unit
    LabelArrangement::Places _labels;
    // Valid for one search only, since eye and lens are fixed in the constructor.
    std::map<std::pair<int, int>, bool> _known;
};

// The free place among them, or in the middle, where no card of the desk stands, that is nearest to its own or, of a
// new one, to what it points at; rather further away than over the body or with a line through another label.
CanvasPlace WideSlide::BesideOthers(const ArrangedPanel& label, CanvasPlace place, bool isNew) const {
    constexpr Vector2 Cards(360, 140);
    constexpr float Step = 10;
    const std::vector<Rect> others = LabelsBeside(label);
    // The canvas has its zero in the middle. At 1920 by 1080 the area reaches from -600, -400 to
    // 600, 400; on a canvas too small for the cards it shrinks to nothing instead of turning
    // inside out.
    Vector2 low = glm::min(Cards - _window.canvas / 2.0f, Vector2(0)), high = -low;
    for (const Rect& other : others) {
        // Labels that stand further out widen the area up to the edge of the canvas: one from -800
        // moves the low side there, one from -1000 only to -960.
        low = glm::min(low, glm::max(other.Min(), -_window.canvas / 2.0f));
        high = glm::max(high, glm::min(other.Max(), _window.canvas / 2.0f));
    }
    const Rect box = BoxOf(label, place);
    const Vector2 air(LabelView::MarginOnCanvas);
    Desk desk(*this, label);
    const Vector2 goal = isNew ? desk.Point().value_or(box.Center()) : box.Center();
    std::vector<Rect> free;
    for (float x = low.x; x + box.width <= high.x; x += Step)
        for (float y = low.y; y + box.height <= high.y; y += Step) {
            const Vector2 corner(x, y);
            const Rect withAir = Rect::FromCorners(corner - air, corner + box.Size() + air);
            if (std::ranges::none_of(others, [&](const Rect& other) { return other.Overlaps(withAir); }))
                free.push_back({x, y, box.width, box.height});
        }
    const auto wayTo = [&](const Rect& there) { return glm::distance(there.Center(), goal); };
    // Nearest first, so that the loop below can stop early. The added cost is not negative, so
    // once the way alone reaches the least total, no later place can win, and its rays are saved.
    std::ranges::sort(free, {}, wayTo);
    Vector2 best(0);
    float least = engine::Infinity;
    for (const Rect& there : free) {
        if (wayTo(there) >= least) break;
        if (const float cost = wayTo(there) + desk.CostOf(there); cost < least)
            least = cost, best = there.Min() - box.Min();
    }
    // The shift is measured between corners, so it suits a position at any pivot. If no place was
    // free it is zero, and the label stays where it was.
    place.position += best;
    return place;
}

// SetAdded and the search for room call the notes held in these lists, so a note has to leave both
// before it is deleted.
void WideSlide::Remove(const ArrangedPanel& note) {
    if (const auto added = _added.find(&note); added != _added.end()) _added.erase(added);
    if (const auto own = _places.find(&note); own != _places.end()) _places.erase(own);
}

void WideSlide::KeepSize(ArrangedPanel& note) {
    const auto own = _places.find(&note);
    if (own == _places.end() || note.GoesWithScene()) return;
    const Vector2 size = note.SizeElsewhere(own->second.size);
    // The exchange stores the new size and compares it with the old one. A label of unchanged size
    // is not moved, and a changed one only if it now overlaps another.
    if (size == std::exchange(own->second.size, size)) return;
    const Rect box = BoxOf(note, own->second);
    if (std::ranges::any_of(LabelsBeside(note), [&](const Rect& other) { return other.Overlaps(box); }))
        own->second = BesideOthers(note, own->second, false);
}

}  // namespace atlas
