#include "annotation/SlideLayout.h"

#include "annotation/FreeRoom.h"
#include "annotation/SlideSight.h"
#include "annotation/labels/LabelLines.h"
#include "annotation/labels/LabelRows.h"
#include "annotation/labels/LabelView.h"
#include "annotation/pictures/GroundOfPictures.h"
#include "body/looks/PassingView.h"
#include "body/model/BodyModelManager.h"
#include "engine/app/Device.h"
#include "engine/render/Camera.h"
#include "engine/ui/RectTransform.h"
#include "interaction/ModelsVisibilityTracker.h"
#include "interaction/camera/ObjectZoomer.h"
#include "interaction/camera/ScenePose.h"
#include "interaction/camera/Sheet.h"
#include "interaction/touch/PointedAt.h"
#include "ui/panels/StandingCards.h"

namespace atlas {

using engine::Rect;
using engine::Vector2;
using engine::Vector3;

namespace {

const engine::Camera& Camera() { return *GlobalState::MainCamera(); }

// --- what the slide shows of the body ---

// From the middle of the picture, in halves of its height, which every window shows alike.
Vector2 InPicture(Vector3 place) {
    return (Vector2(Camera().WorldToViewport(place)) * 2.0f - 1.0f) * Vector2(Camera().Aspect(), 1);
}

Vector2 MostInPicture(const SlideWindow& slide) { return {slide.canvas.x / slide.canvas.y, 1}; }

// What the slide shows of the world at a distance; of its depth, everything.
engine::Bounds SeenOnSlide(const SlideWindow& slide, float distance) {
    const Vector2 most = MostInPicture(slide) / Vector2(Camera().Aspect(), 1);
    engine::Bounds seen{Camera().ViewportToWorld({(1.0f - most) / 2.0f, distance})};
    seen.Encapsulate(Camera().ViewportToWorld({(1.0f + most) / 2.0f, distance}));
    seen.extents.z = engine::Infinity;
    return seen;
}

// The corners of all these together, when the slide has all of them; else none.
std::vector<Vector3> PlacesOfWhole(const SlideWindow& slide, const ModelObjectList& objects) {
    constexpr float Slack = 1.05f;  // the body does not fill its box
    const engine::Bounds bounds = ObjectZoomer::GetBounds(objects);
    const auto isInSlide = [&](Vector3 corner) {  // seen from below, the feet may lie behind the camera
        return Camera().WorldToViewport(corner).z > 0 &&
               glm::all(glm::lessThanEqual(glm::abs(InPicture(corner)), Slack * MostInPicture(slide)));
    };
    if (!std::ranges::all_of(bounds.Corners(), isInSlide)) return {};
    return {bounds.Min(), bounds.Max()};
}

// The corners of each structure that the slide has whole.
std::vector<Vector3> PlacesOfEachWhole(const SlideWindow& slide) {
    std::vector<Vector3> places;
    for (const ModelObjectPtr& object : ModelsVisibilityTracker::Shown())
        for (const Vector3 place : PlacesOfWhole(slide, {object})) places.push_back(place);
    return places;
}

// Whether the slide shows any of the body beyond the sides of this window.
bool HasBodyBesideWindow(const SlideWindow& slide) {
    constexpr float Grid = 0.04f;
    const Vector2 most = MostInPicture(slide);
    for (float x = Camera().Aspect() + Grid / 2; x < most.x; x += Grid)
        for (float y = Grid / 2 - most.y; y < most.y; y += Grid)
            for (const float side : {-x, x}) {
                const Vector2 inViewport = (Vector2(side / Camera().Aspect(), y) + 1.0f) / 2.0f;
                if (PointedAt::On(Camera().ScreenRay(inViewport * Camera().PixelSize()))) return true;
            }
    return false;
}

std::pair<Vector3, Vector3> Corners(const std::vector<Vector3>& places) {
    std::pair corners{places.front(), places.front()};
    for (const Vector3 place : places) corners = {glm::min(corners.first, place), glm::max(corners.second, place)};
    return corners;
}

// With those that the slide has whole among them, as the jaw among the bones of the face: labels cover them no more
// than there.
std::vector<Vector3> WithNeighbours(const SlideWindow& slide, std::vector<Vector3> structures) {
    constexpr float LeastShare = 0.3f;  // of its height and of its width
    const auto [low, high] = Corners(structures);
    for (const ModelObjectPtr& object : ModelsVisibilityTracker::Shown()) {
        if (!object->IsFinalBodyObject()) continue;
        const engine::Bounds bounds = ObjectZoomer::GetBounds({object});
        const Vector2 within =
            glm::min(Vector2(high), Vector2(bounds.Max())) - glm::max(Vector2(low), Vector2(bounds.Min()));
        if (!glm::all(glm::greaterThan(within, LeastShare * Vector2(bounds.Size())))) continue;
        for (const Vector3 place : PlacesOfWhole(slide, {object}))  // there is no room to spare at the sides
            structures.push_back({glm::clamp(place.x, low.x, high.x), place.y, place.z});
    }
    return structures;
}

bool IsOnScreen(Vector3 place) {
    const Vector2 point = Camera().WorldToScreen(place), screen = engine::Device::ScreenSize();
    return Rect{0, 0, screen.x, screen.y}.Contains(point);
}

float DistanceOf(const std::vector<Vector3>& structures) {
    if (structures.empty()) return 1;
    const auto [low, high] = Corners(structures);
    return Camera().WorldToViewport((low + high) / 2.0f).z;
}

// --- notes ---

using Note = ShownNote;

bool IsShown(const ArrangedPanel* panel) { return panel->GetNode()->ActiveSelf(); }
bool IsPicture(const ArrangedPanel* panel) { return panel->GoesWithScene(); }

Rect BoxAt(const ArrangedPanel* panel, const CanvasPlace& place) {
    const Vector2 low = place.position - panel->GetNode()->Rect()->Pivot() * place.size;
    return {low.x, low.y, place.size.x, place.size.y};  // so labels of one size stay so
}

// Of those that are shown.
ByNote<Rect> BoxesOf(const ByNote<Note>& notes) {
    ByNote<Rect> boxes;
    for (const auto& [panel, note] : notes)
        if (IsShown(panel)) boxes[panel] = BoxAt(panel, {note.place.position, note.place.size * note.scale});
    return boxes;
}

// With its chosen size, as far as this window has room for that.
ByNote<Note> NotesOf(const SlideView& view) {
    ByNote<Note> notes;
    for (const auto& [panel, place] : view.places)
        notes[panel] = {{place.position, panel->SizeHere(place.size)}, IsPicture(panel) ? 1 : view.window.labelScale};
    return notes;
}

Rect OnScreen(const SlideWindow& window, const Rect& box) {
    const Vector2 low = window.ToScreen(box.Min()), size = box.Size() * window.screen / window.canvas;
    return {low.x, low.y, size.x, size.y};
}

// Which is on the screen.
void PutAt(const SlideWindow& window, const ArrangedPanel* panel, Note& note, Vector2 corner) {
    note.place.position = window.ToCanvas(corner) + panel->GetNode()->Rect()->Pivot() * note.place.size * note.scale;
}

// A picture may reach over the edges of its slide. A smaller window shows as much of it as the slide does, but smaller.
Vector2 SizeOfPicture(const SlideWindow& window, const SlideWindow& slide, Vector2 size) {
    if (window.HasRoomFor(slide)) return size;
    const Vector2 share = window.canvas / slide.canvas,
                  room = window.canvas * glm::max(Vector2(1), size / slide.canvas);
    return size * std::min({1.0f, std::sqrt(share.x * share.y), room.x / size.x, room.y / size.y});
}

Vector2 PlaceOfPicture(const SlideWindow& window, const SlideWindow& slide, const CanvasPlace& picture) {
    const Vector2 half = window.canvas / 2.0f, most = glm::abs(window.canvas - picture.size) / 2.0f;
    const bool isSeen = picture.position == glm::clamp(picture.position, -half, half);
    return isSeen && window.HasRoomFor(slide) ? picture.position : glm::clamp(picture.position, -most, most);
}

// The nearest place on the screen that no card covers, straight up, down or aside; the box itself where that is none.
Rect OutFromUnder(const std::vector<Rect>& cards, const Rect& box, float air) {
    const Vector2 screen = engine::Device::ScreenSize();
    const auto isFree = [&](const Rect& place) {
        return std::ranges::none_of(cards, [&](const Rect& card) { return card.Overlaps(place); });
    };
    if (isFree(box)) return box;
    Rect nearest = box;
    float shortest = engine::Infinity;
    for (const Rect& card : cards)
        for (const Vector2 way : {Vector2(0, card.Max().y - box.y + air), Vector2(0, card.y - box.Max().y - air),
                                  Vector2(card.Max().x - box.x + air, 0), Vector2(card.x - box.Max().x - air, 0)}) {
            const Rect place{box.x + way.x, box.y + way.y, box.width, box.height};
            const bool isOnScreen =
                place.Min() == glm::max(place.Min(), Vector2(0)) && place.Max() == glm::min(place.Max(), screen);
            if (glm::length(way) >= shortest || !isOnScreen || !isFree(place)) continue;
            shortest = glm::length(way);
            nearest = place;
        }
    return nearest;
}

// One that only touches a card stays beside it; any other goes down, and its column with it.
std::optional<Rect> OutOfCover(const FreeRoom& free, const Rect& box) {
    if (const auto beside = free.Beside(box, box.width / 2)) return beside;
    const auto below = free.Below(box);
    return below ? below : free.Nearest(box);
}

// Out from under the cards: from the top, so that one pushes the next ones on. The user may have put one at the very
// edge; one that has grown with its words pushes its neighbours, too.
ByNote<Note> OutFromCards(ByNote<Note> notes, const SlideWindow& window, const std::set<const ArrangedPanel*>& grown) {
    constexpr float Air = 12;
    const Vector2 half = window.canvas / 2.0f, inner = half - LabelView::MarginOnCanvas;
    const std::vector<Rect> cards = StandingCards::Places();
    const FreeRoom canvas(Rect::FromCorners(-half, half), {}),
        uncovered(Rect::FromCorners(-half, half), CardsOnCanvas(window, cards, 0));
    FreeRoom free(Rect::FromCorners(-inner, inner), CardsOnCanvas(window, cards, Air));
    std::vector<std::pair<ArrangedPanel*, Rect>> labels;
    for (const auto& [panel, box] : BoxesOf(notes))
        if (!IsPicture(panel)) labels.emplace_back(panel, box);
    std::ranges::stable_sort(labels, std::greater(), [](const auto& label) { return label.second.Max().y; });
    std::vector<Rect> moved, done;
    for (const auto& [panel, own] : labels) {
        const Vector2 corner = glm::max(-inner, glm::min(own.Min(), inner - own.Size()));
        const Rect box = canvas.Has(own) ? own : Rect{corner.x, corner.y, own.width, own.height};
        const bool hasGrown = grown.contains(panel);
        const auto isThere = [&](const Rect& other) { return other.Overlaps(box); };
        const bool isPushed = std::ranges::any_of(hasGrown ? done : moved, isThere);
        const Rect place = uncovered.Has(box) && !isPushed ? box : OutOfCover(free, box).value_or(box);
        done.push_back(place);
        free.Take(place);
        if (place == own && !hasGrown) continue;
        moved.push_back(place);
        notes.at(panel).place.position += place.Min() - own.Min();
    }
    return notes;
}

// --- the window ---

class Layout {
public:
    Layout(const SlideWindow& window, const SlideView& slide) : _now(window), _slide(slide), _notes(NotesOf(slide)) {}

    SlideView Run() {
        SetBesideEachOther();
        if (GlobalState::MainCamera()) ShowScene();
        return View();
    }

    SlideView RunInRows(const Rect& room) {
        const std::vector<Vector3> structures = PlacesOfStructures();
        const GroundOfPictures ground(_slide.window, DistanceOf(structures));
        if (!structures.empty()) SetInRows(structures, room);
        _scene = ground.SeenIn(_now);
        return View();
    }

private:
    SlideView View() const {
        SlideView view{.window = _now};
        view.window.labelScale = _slide.window.labelScale;
        for (const auto& [panel, note] : _notes) {
            const bool isPicture = IsPicture(panel);
            view.places[panel] = {note.place.position,
                                  isPicture ? note.place.size : _slide.places.find(panel)->second.size};
            if (!isPicture) view.window.labelScale = note.scale;
        }
        for (const auto& [panel, end] : _slide.ends) view.ends[panel] = _scene.FromSlide(end);
        view.TakeCamera();
        return view;
    }
    template <class Condition, class Action>
    void ForEach(Condition isMeant, Action action) {
        for (auto& [panel, note] : _notes)
            if (isMeant(panel)) action(panel, note);
    }
    std::vector<ArrangedPanel*> ShownLabels() const {
        std::vector<ArrangedPanel*> labels;
        for (const auto& [panel, note] : _notes)
            if (IsShown(panel) && !IsPicture(panel)) labels.push_back(panel);
        return labels;
    }
    bool IsAnyShown() const {
        return std::ranges::any_of(_notes, [](const auto& entry) { return IsShown(entry.first); });
    }

    void SetBesideEachOther() {
        ForEach(&IsPicture, [&](const ArrangedPanel*, Note& picture) {
            picture.place.size = SizeOfPicture(_now, _slide.window, picture.place.size);
        });
        const float aside = WayAside();
        for (auto& [panel, note] : _notes) note.place.position.x += aside;
        BringPicturesIn();
        if (!GlobalState::IsPhone()) ClearPictures();
    }

    // Beside the cards and notes of the slide's own window, a picture may lie under the cards of this one, or under a
    // note that has less room beside it.
    void ClearPictures() {
        const ByNote<Rect> onSlide = BoxesOf(NotesOf(_slide));
        const float air = LabelView::MarginOnCanvas * _now.screen.x / _now.canvas.x;
        const auto free = [&](const Rect& box, const std::vector<Rect>& taken) {
            return OutFromUnder(taken, box, air);
        };
        ForEach(&IsPicture, [&](const ArrangedPanel* panel, Note& picture) {
            const std::vector<Rect> cards = StandingCards::Places();
            std::vector<Rect> taken = cards;
            for (const auto& [other, box] : BoxesOf(OutFromCards(_notes, _now, {})))
                if (IsShown(panel) && other != panel && !onSlide.at(other).Overlaps(onSlide.find(panel)->second))
                    taken.push_back(OnScreen(_now, box));
            const Rect box = OnScreen(_now, BoxAt(panel, picture.place)), beside = free(box, taken);
            const Rect place = beside != box ? beside : free(box, cards);
            if (place != box) PutAt(_now, panel, picture, place.Min());
        });
    }

    void BringPicturesIn() {
        ForEach(&IsPicture, [&](const ArrangedPanel*, Note& picture) {
            picture.place.position = PlaceOfPicture(_now, _slide.window, picture.place);
        });
    }

    // A slide has its cards at one side, and what is arranged beside them at the other. In a narrower window all of
    // that moves to the middle, as far as it would not be seen otherwise.
    float WayAside() const {
        if (!IsAnyShown() || _now.canvas.x > _slide.window.canvas.x - 0.5f) return 0;
        const float half = _now.canvas.x / 2 - LabelView::MarginOnCanvas, halfOfSlide = _slide.window.canvas.x / 2;
        float least = halfOfSlide, most = -halfOfSlide;
        for (const auto& [panel, box] : BoxesOf(_notes)) {
            least = std::min(least, std::max(box.x, -halfOfSlide));
            most = std::max(most, std::min(box.Max().x, halfOfSlide));
        }
        if (most - least > 2 * half) return -(least + most) / 2;
        return std::clamp(0.0f, -half - least, half - most);
    }

    // Or it would lie outside, or labels and pictures over what they speak of. Home is each window's own.
    void ShowScene() {
        const bool isHome = !IsAnyShown() && IsAtHome(PresentPose()),
                   mayMoveCamera = PassingScene::Current() == 0 && !isHome, hasRoom = _now.HasRoomFor(_slide.window);
        const std::vector<Vector3> structures = PlacesOfStructures();
        const GroundOfPictures ground(_slide.window, DistanceOf(structures));
        if (GlobalState::IsPhone())
            ShowOnPhone(ground, structures, mayMoveCamera);
        else if (mayMoveCamera && !hasRoom && IsAnyShown())
            ShowOnTablet(ground);
        else if (mayMoveCamera && !hasRoom && !structures.empty())
            ShowAllOf({}, structures);
        _scene = ground.SeenIn(_now);
    }

    // What the slide shows of the labelled structures themselves, or else of everything.
    std::vector<Vector3> PlacesOfStructures() const {
        std::vector<ModelObjectList> spokenOf;
        for (const ArrangedPanel* label : ShownLabels())
            if (LabelView::Pointing(label)) spokenOf.push_back({LabelView::Pointing(label)->ModelAnchor()});
        if (spokenOf.empty()) spokenOf.push_back(ModelsVisibilityTracker::Shown());
        std::vector<Vector3> places;
        for (const ModelObjectList& objects : spokenOf) {
            if (objects.empty()) continue;
            const engine::Bounds bounds = ObjectZoomer::GetBounds(objects);
            const engine::Bounds seen = SeenOnSlide(_slide.window, Camera().WorldToViewport(bounds.center).z);
            places.push_back(glm::clamp(bounds.Min(), seen.Min(), seen.Max()));
            places.push_back(glm::clamp(bounds.Max(), seen.Min(), seen.Max()));
        }
        return places;
    }

    void ShowOnTablet(const GroundOfPictures& ground) {
        const std::set<const ArrangedPanel*> onBody = PicturesOnBody();
        const auto beside = [&](ByNote<Rect> boxes) {
            std::erase_if(boxes, [&](const auto& entry) { return onBody.contains(entry.first); });
            return boxes;
        };
        SlideSight onSlide(_slide.window, beside(BoxesOf(NotesOf(_slide))));
        const Vector3 eye = Camera().GetNode()->Position();
        const auto moveCamera = [&] {
            Camera().GetNode()->SetPosition(eye);
            return onSlide.MoveCamera(beside(BoxesOf(OutFromCards(_notes, _now, {}))));
        };
        if (!moveCamera()) {
            RaiseLabels();
            moveCamera();
        }
        ShowPicturesWithScene(ground.SeenIn(_now), [&](const ArrangedPanel* panel) { return onBody.contains(panel); });
    }

    // Which cover what they speak of, as a radiograph its knee: these stay on it. While the camera stands where the
    // slide has it.
    std::set<const ArrangedPanel*> PicturesOnBody() const {
        constexpr int Grid = 5;
        constexpr float LeastShare = 0.4f;
        const Vector2 window(Camera().Aspect(), 1);
        std::set<const ArrangedPanel*> onBody;
        for (const auto& [panel, box] : BoxesOf(NotesOf(_slide))) {
            if (!IsPicture(panel)) continue;
            int hits = 0;
            for (int i = 0; i < Grid * Grid; ++i) {
                const Vector2 place = box.Min() + box.Size() * (Vector2(i % Grid, i / Grid) + 0.5f) / float(Grid),
                              inViewport = place / _slide.window.canvas.y / window + 0.5f;
                hits += PointedAt::On(Camera().ScreenRay(inViewport * Camera().PixelSize())).has_value();
            }
            if (hits >= LeastShare * Grid * Grid) onBody.insert(panel);
        }
        return onBody;
    }

    // What they point at may be higher or lower in the window than beside them on the slide.
    void RaiseLabels() {
        LabelArrangement::Places labels;
        std::vector<Rect> others;
        for (const auto& [panel, box] : BoxesOf(OutFromCards(_notes, _now, {}))) {
            const LabelView* label = LabelView::Pointing(panel);
            const Rect place = OnScreen(_now, box);
            if (label)
                labels.push_back({place, Camera().WorldToScreen(label->AnchorPoint()), labels.size()});
            else
                others.push_back(place);
        }
        const float up = LabelLines::ClearWayUp(labels, others) * _now.canvas.y / _now.screen.y;
        for (auto& [panel, note] : _notes) {
            if (!LabelView::Pointing(panel)) continue;
            note.place.position.y += up;
        }
    }

    // --- phones ---

    // Pictures stay on what they lie on, and grow and shrink with it, so nothing has to give way to them. A phone has
    // no room beside what a wide slide shows, but above and below it.
    void ShowOnPhone(const GroundOfPictures& ground, const std::vector<Vector3>& structures, bool mayMoveCamera) {
        const SlideWindow& own = _slide.window;
        const bool isOfDesk = !own.IsOfPhone(), hasRoom = _now.HasRoomFor(own);
        if (mayMoveCamera && (hasRoom || !isOfDesk)) StepBackWhereNarrower(structures);
        if (mayMoveCamera && isOfDesk && !hasRoom && !structures.empty()) {
            if (!ShownLabels().empty()) return SetInRows(structures, LabelRows::Room());
            ShowAllOf(ground.PlacesBelow(_slide), structures);
        }
        ShowPicturesWithScene(ground.SeenIn(_now), &IsPicture);
        if (mayMoveCamera && !hasRoom) ShrinkLabels();
    }

    // A taller phone has room for all labels, but shows less of the scene at both sides.
    void StepBackWhereNarrower(const std::vector<Vector3>& structures) const {
        const auto aspect = [](const SlideWindow& window) { return window.canvas.x / window.canvas.y; };
        if (aspect(_now) > 0.99f * aspect(_slide.window) || structures.empty()) return;
        const bool hasAll = std::ranges::all_of(structures, &IsOnScreen) && !HasBodyBesideWindow(_slide.window);
        const bool hasPictures =
            std::ranges::any_of(_slide.places, [](const auto& entry) { return IsPicture(entry.first); });
        if (hasAll && !hasPictures) return;  // one beside the body would come over it
        const auto [low, high] = Corners(structures);
        engine::Node& camera = *Camera().GetNode();
        const float distance = glm::dot((low + high) / 2.0f - camera.Position(), camera.ForwardAxis());
        camera.SetPosition(camera.Position() -
                           camera.ForwardAxis() * distance * (aspect(_slide.window) / aspect(_now) - 1));
    }

    void ShowAllOf(std::vector<Vector3> places, const std::vector<Vector3>& structures) const {
        const std::vector<Vector3> whole = PlacesOfEachWhole(_slide.window);
        const std::vector<Vector3>& framed = whole.empty() ? structures : whole;
        places.insert(places.end(), framed.begin(), framed.end());
        ObjectZoomer::KeepInPicture(places);
    }

    // Each covers what it covers on the slide, and reaches no further over the edges.
    template <class Condition>
    void ShowPicturesWithScene(const SlideMap& scene, Condition isMeant) {
        const Vector2 half = _now.canvas / 2.0f;
        ForEach(isMeant, [&](const ArrangedPanel* panel, Note& picture) {
            const CanvasPlace& own = _slide.places.find(panel)->second;
            const Vector2 size = own.size * scene.scale,
                          beyond = glm::max(glm::abs(own.position) + (own.size - _slide.window.canvas) / 2.0f, 0.0f),
                          most = glm::max(half - size / 2.0f + beyond * scene.scale, 0.0f);
            picture.place = {glm::clamp(scene.FromSlide(own.position), -most, most), size};
        });
    }

    // They keep their places on the scene, and can still be read.
    void ShrinkLabels() {
        constexpr float LeastScale = 0.8f, LeastOfSmall = 0.55f;
        const Vector2 share = _now.canvas / _slide.window.canvas;
        const float scale = std::min(share.x, share.y), ownScale = _slide.window.labelScale;
        for (auto& [panel, note] : _notes) {
            if (IsPicture(panel)) continue;
            const CanvasPlace& own = _slide.places.find(panel)->second;
            const CanvasPlace place{own.position, panel->SizeHere(own.size)};
            const Vector2 toMiddle = place.size * Vector2(0.5f, -0.5f);  // from the upper left corner
            note.scale = std::max(ownScale * scale, ownScale < LeastScale ? LeastOfSmall : LeastScale);
            note.place.position = (place.position + toMiddle * ownScale) * scale - toMiddle * note.scale;
        }
    }

    void SetInRows(const std::vector<Vector3>& structures, const Rect& room) {
        std::vector<Vector3> framed = PlacesOfWhole(_slide.window, ModelsVisibilityTracker::Shown());
        if (framed.empty()) framed = WithNeighbours(_slide.window, structures);
        const std::vector<ArrangedPanel*> labels = ShownLabels();
        std::vector<LabelRows::Label> rows;
        for (ArrangedPanel* panel : labels) {
            const LabelView* label = LabelView::Pointing(panel);
            const Note& note = _notes.at(panel);
            rows.push_back(
                {OnScreen(_now, BoxAt(panel, note.place)), label ? std::optional(label->AnchorPoint()) : std::nullopt});
        }
        const Vector3 eye = Camera().GetNode()->Position();
        const auto [corners, scale] = LabelRows::Set(rows, SetPicturesBelow(room), [&](const Rect& middle) {
            Camera().GetNode()->SetPosition(eye);
            ObjectZoomer::MoveInto(middle, framed);
        });
        for (std::size_t i = 0; i < labels.size(); ++i) {
            Note& note = _notes.at(labels[i]);
            note.scale = scale;
            PutAt(_now, labels[i], note, corners[i]);
        }
    }

    // Side by side at the foot of the room. What is left above them.
    Rect SetPicturesBelow(const Rect& room) {
        constexpr float MostOfRoom = 0.2f;
        const float gap = LabelView::MarginOnCanvas * _now.screen.x / _now.canvas.x;
        const auto widthOf = [](const Note& picture) {
            return picture.place.size.x / std::max(picture.place.size.y, 1.0f);
        };
        const auto isMeant = [](const ArrangedPanel* panel) { return IsPicture(panel) && IsShown(panel); };
        float widths = 0, gaps = -gap;  // of all of them, were they one pixel high
        ForEach(isMeant, [&](const ArrangedPanel*, const Note& picture) { widths += widthOf(picture), gaps += gap; });
        if (widths == 0) return room;
        const float height = std::min(room.height * MostOfRoom, (room.width - 2 * gap - gaps) / widths);
        float left = room.Center().x - (height * widths + gaps) / 2;
        ForEach(isMeant, [&](const ArrangedPanel* panel, Note& picture) {
            const Vector2 size = height * Vector2(widthOf(picture), 1);
            picture.place.size = size * _now.canvas / _now.screen;
            PutAt(_now, panel, picture, {left, room.y + gap});
            left += size.x + gap;
        });
        return Rect::FromCorners({room.x, room.y + gap + height}, room.Max());
    }

    const SlideWindow& _now;
    const SlideView& _slide;
    ByNote<Note> _notes;
    SlideMap _scene;  // from the other window
};

}  // namespace

SlideView FitInto(const SlideWindow& window, const SlideView& other) { return Layout(window, other).Run(); }
SlideView InRows(const SlideView& present, const Rect& room) { return Layout(present.window, present).RunInRows(room); }

std::vector<Rect> CardsOnCanvas(const SlideWindow& window, std::vector<Rect> cards, float air) {
    for (Rect& card : cards)
        card = Rect::FromCorners(window.ToCanvas(card.Min()) - air, window.ToCanvas(card.Max()) + air);
    return cards;
}

ByNote<Rect> ChosenBoxes(const SlideView& view) { return BoxesOf(OutFromCards(NotesOf(view), view.window, {})); }

CanvasPlace WithinReach(const SlideWindow& window, const CanvasPlace& picture) {
    return {PlaceOfPicture(window, window, picture), picture.size};
}

ByNote<ShownNote> InSight(const SlideView& view) {
    ByNote<ShownNote> notes = NotesOf(view);
    std::set<const ArrangedPanel*> grown;
    for (auto& [panel, note] : notes) {
        const CanvasPlace place = panel->WithWords(view.places.find(panel)->second);
        if (place.size != note.place.size) grown.insert(panel);
        note.place = place;
    }
    return OutFromCards(std::move(notes), view.window, grown);
}

// --- on the sheet ---

namespace {

bool IsOfChosen(const ArrangedPanel* panel) {
    const LabelView* label = LabelView::Pointing(panel);
    return label && label->ModelAnchor()->IsSelected();
}

// Those of what the page speaks of come first.
std::vector<ArrangedPanel*> LabelsInOrder(const ByNote<ShownNote>& notes) {
    std::vector<ArrangedPanel*> labels;
    for (const auto& [panel, note] : notes)
        if (IsShown(panel) && !IsPicture(panel)) labels.push_back(panel);
    std::ranges::stable_partition(labels, IsOfChosen);
    return labels;
}

FreeRoom RoomBesidePages(const SlideWindow& window) {
    constexpr float Air = 12;
    if (GlobalState::IsPhone()) {  // its cards give way to the page
        const Rect room = ObjectZoomer::Room(PagesOnScreen::Count);
        return {Rect::FromCorners(window.ToCanvas(room.Min()), window.ToCanvas(room.Max())), {}};
    }
    std::vector<Rect> taken = CardsOnCanvas(window, StandingCards::PlacesNow(), 0);
    std::ranges::copy(CardsOnCanvas(window, StandingCards::OpenPanels(), Air), std::back_inserter(taken));
    return {Rect::FromCorners(-window.canvas / 2.0f, window.canvas / 2.0f), std::move(taken)};
}

// What a page speaks of, on a sheet that has shrunk for it: labels, which have not, would hide it.
std::optional<Rect> PlaceOfChosen(const SlideWindow& window, const SlideMap& sheet) {
    const ModelObjectList& chosen = BodyModelManager::Instance().SelectedObjects();
    const std::optional<Rect> place = sheet.scale < 1 && !chosen.empty() ? Sheet::PlaceOf(chosen) : std::nullopt;
    if (!place) return std::nullopt;
    const Vector2 rim = place->Size() / 8.0f;  // nothing fills its box
    return Rect::FromCorners(sheet.FromSlide(window.ToCanvas(place->Min() + rim)),
                             sheet.FromSlide(window.ToCanvas(place->Max() - rim)));
}

}  // namespace

ByNote<ShownNote> OnSheet(const SlideView& view, const SlideMap& sheet) {
    constexpr float MostAside = 0.5f;  // of its width
    ByNote<ShownNote> notes = InSight(view);
    if (sheet == SlideMap()) return notes;
    for (auto& [panel, note] : notes)
        if (IsPicture(panel)) note.place = {sheet.FromSlide(note.place.position), note.place.size * sheet.scale};
    FreeRoom room = RoomBesidePages(view.window);
    const FreeRoom evenOverChosen = room;
    if (const auto chosen = PlaceOfChosen(view.window, sheet)) room.Take(*chosen);
    for (ArrangedPanel* panel : LabelsInOrder(notes)) {
        ShownNote& note = notes.at(panel);
        const Rect box = BoxAt(panel, {note.place.position, note.place.size * note.scale});
        const Vector2 way = sheet.FromSlide(box.Center()) - box.Center();
        const Rect moved{box.x + way.x, box.y + way.y, box.width, box.height};
        std::optional<Rect> free = room.Nearest(moved, IsOfChosen(panel) ? engine::Infinity : MostAside * box.width);
        if (!free && IsOfChosen(panel)) free = evenOverChosen.Nearest(moved);
        note.waits = !free;
        note.place.position += free.value_or(moved).Min() - box.Min();
        if (free) room.Take(*free);
    }
    return notes;
}

int LabelsOutOfSight(const SlideView& view, const SlideMap& sheet) {
    const std::vector<Rect> panels = CardsOnCanvas(view.window, StandingCards::OpenPanels(), 0);
    const ByNote<ShownNote> notes = OnSheet(view, sheet);
    const ByNote<Rect> boxes = BoxesOf(notes);
    return static_cast<int>(std::ranges::count_if(boxes, [&](const auto& entry) {
        const auto& [panel, box] = entry;
        const auto covers = [&](const Rect& other) { return other.Overlaps(box); };
        const bool isLabelInUse =
            !IsPicture(panel) && panel->GetNode()->ActiveInHierarchy();  // the tools may be hidden
        return isLabelInUse && (notes.at(panel).waits || std::ranges::any_of(panels, covers));
    }));
}

}  // namespace atlas
