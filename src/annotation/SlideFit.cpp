#include "annotation/SlideFit.h"

#include "annotation/SlideSight.h"
#include "annotation/StoredVector.h"
#include "annotation/labels/LabelLines.h"
#include "annotation/labels/LabelManager.h"
#include "annotation/labels/LabelRows.h"
#include "annotation/labels/LabelToolsPanelController.h"
#include "annotation/labels/LabelView.h"
#include "annotation/pictures/GroundOfPictures.h"
#include "annotation/pictures/InsertImageManager.h"
#include "annotation/pictures/InsertImageView.h"
#include "body/looks/PassingView.h"
#include "engine/app/Device.h"
#include "engine/base/Single.h"
#include "engine/render/Camera.h"
#include "engine/ui/CanvasScaler.h"
#include "engine/ui/RectTransform.h"
#include "interaction/ModelsVisibilityTracker.h"
#include "interaction/camera/ObjectZoomer.h"
#include "interaction/camera/PassingMoves.h"
#include "interaction/touch/PointedAt.h"
#include "ui/panels/PanelOfLayout.h"
#include "ui/panels/StandingCards.h"

namespace atlas {

using engine::Rect;
using engine::Vector2;
using engine::Vector3;

namespace {

std::vector<LabelView*> Labels() { return LabelManager::Instance().ShownLabels(); }

float ScaleOfLabels() {
    float scale = 1;
    for (const LabelView* label : Labels()) scale = std::min(scale, label->GetNode()->LocalScale().x);
    return scale;
}

std::vector<InsertImageView*> Pictures() {
    const InsertImageManager* pictures = InsertImageManager::Instance();
    return pictures ? pictures->Items() : std::vector<InsertImageView*>();
}

// Also those that are hidden with their structures.
std::vector<ArrangedPanel*> AllNotes() {
    std::vector<ArrangedPanel*> notes;
    for (LabelView* label : LabelManager::Instance().GetAllLabels()) notes.push_back(label);
    for (InsertImageView* picture : Pictures()) notes.push_back(picture);
    return notes;
}

std::vector<ArrangedPanel*> ShownNotes() {
    std::vector<ArrangedPanel*> notes = AllNotes();
    std::erase_if(notes, [](const ArrangedPanel* note) { return !note->GetNode()->ActiveSelf(); });
    return notes;
}

Vector3 Eye() { return GlobalState::MainCamera()->GetNode()->Position(); }

// From the middle of the picture, in halves of its height, which every window shows alike.
Vector2 InPicture(Vector3 place) {
    const engine::Camera* camera = GlobalState::MainCamera();
    return (Vector2(camera->WorldToViewport(place)) * 2.0f - 1.0f) * Vector2(camera->Aspect(), 1);
}

Vector2 MostInPicture(const SlideWindow& slide) { return {slide.canvas.x / slide.canvas.y, 1}; }

// What the slide shows of the world at a distance; of its depth, everything.
engine::Bounds SeenOnSlide(const SlideWindow& slide, float distance) {
    const engine::Camera* camera = GlobalState::MainCamera();
    const Vector2 most = MostInPicture(slide) / Vector2(camera->Aspect(), 1);
    engine::Bounds seen{camera->ViewportToWorld({(1.0f - most) / 2.0f, distance})};
    seen.Encapsulate(camera->ViewportToWorld({(1.0f + most) / 2.0f, distance}));
    seen.extents.z = engine::Infinity;
    return seen;
}

// Of which structures the labels speak, or else everything.
std::vector<ModelObjectList> SpokenOf() {
    std::vector<ModelObjectList> structures;
    for (const LabelView* label : Labels())
        if (label->ModelAnchor()) structures.push_back({label->ModelAnchor()});
    if (structures.empty()) structures.push_back(ModelsVisibilityTracker::Shown());
    std::erase(structures, ModelObjectList());
    return structures;
}

// What the slide shows of the labelled structures themselves, or else of everything.
std::vector<Vector3> PlacesOfStructures(const SlideWindow& slide) {
    std::vector<Vector3> places;
    for (const ModelObjectList& objects : SpokenOf()) {
        const engine::Bounds bounds = ObjectZoomer::GetBounds(objects);
        const engine::Bounds seen = SeenOnSlide(slide, GlobalState::MainCamera()->WorldToViewport(bounds.center).z);
        places.push_back(glm::clamp(bounds.Min(), seen.Min(), seen.Max()));
        places.push_back(glm::clamp(bounds.Max(), seen.Min(), seen.Max()));
    }
    return places;
}

// The corners of all these together, when the slide has all of them; else none.
std::vector<Vector3> PlacesOfWhole(const SlideWindow& slide, const ModelObjectList& objects) {
    constexpr float Slack = 1.05f;  // the body does not fill its box
    const engine::Bounds bounds = ObjectZoomer::GetBounds(objects);
    const auto isInSlide = [&](Vector3 corner) {  // seen from below, the feet may lie behind the camera
        return GlobalState::MainCamera()->WorldToViewport(corner).z > 0 &&
               glm::all(glm::lessThanEqual(glm::abs(InPicture(corner)), Slack * MostInPicture(slide)));
    };
    const auto corners = bounds.Corners();
    if (!std::ranges::all_of(corners, isInSlide)) return {};
    return {bounds.Min(), bounds.Max()};
}

// The corners of each structure that the slide has whole.
std::vector<Vector3> PlacesOfEachWhole(const SlideWindow& slide) {
    std::vector<Vector3> places;
    for (const ModelObjectPtr& object : ModelsVisibilityTracker::Shown())
        for (const Vector3 place : PlacesOfWhole(slide, {object})) places.push_back(place);
    return places;
}

SlideSight::Notes BoxesOf(const std::vector<SlideFit::NoteAt>& notes) {
    SlideSight::Notes boxes;
    for (const auto& [note, place] : notes) {
        const Vector2 low = place.position - note->GetNode()->Rect()->Pivot() * place.size;
        if (note->GetNode()->ActiveSelf()) boxes[note] = Rect::FromCorners(low, low + place.size);
    }
    return boxes;
}

// Whether the slide shows any of the body beyond the sides of this window.
bool HasBodyBesideWindow(const SlideWindow& slide) {
    constexpr float Grid = 0.04f;
    const engine::Camera& camera = *GlobalState::MainCamera();
    const Vector2 most = MostInPicture(slide);
    for (float x = camera.Aspect() + Grid / 2; x < most.x; x += Grid)
        for (float y = Grid / 2 - most.y; y < most.y; y += Grid)
            for (const float side : {-x, x}) {
                const Vector2 inViewport = (Vector2(side / camera.Aspect(), y) + 1.0f) / 2.0f;
                if (PointedAt::On(camera.ScreenRay(inViewport * camera.PixelSize()))) return true;
            }
    return false;
}

std::pair<Vector3, Vector3> Corners(const std::vector<Vector3>& places) {
    std::pair corners{places.front(), places.front()};
    for (const Vector3 place : places) corners = {glm::min(corners.first, place), glm::max(corners.second, place)};
    return corners;
}

bool IsOnScreen(Vector3 place) {
    const Vector2 point = GlobalState::MainCamera()->WorldToScreen(place);
    return Rect{0, 0, engine::Device::ScreenSize().x, engine::Device::ScreenSize().y}.Contains(point);
}

// A picture may reach over the edges of its slide. A smaller window shows as much of it as the slide does, but smaller.
Vector2 SizeOfPicture(const SlideWindow& window, const SlideWindow& slide, Vector2 size) {
    if (window.HasRoomFor(slide)) return size;
    const Vector2 share = window.canvas / slide.canvas,
                  room = window.canvas * glm::max(Vector2(1), size / slide.canvas);
    return size * std::min({1.0f, std::sqrt(share.x * share.y), room.x / size.x, room.y / size.y});
}

float DistanceOf(const std::vector<Vector3>& structures) {
    if (structures.empty()) return 1;
    const auto [low, high] = Corners(structures);
    return GlobalState::MainCamera()->WorldToViewport((low + high) / 2.0f).z;
}

// Side by side at the foot of the room. What is left above them.
Rect SetPicturesBelow(const Rect& room) {
    constexpr float MostOfRoom = 0.2f;
    std::vector<InsertImageView*> pictures = Pictures();
    std::erase_if(pictures, [](const InsertImageView* picture) { return !picture->GetNode()->ActiveSelf(); });
    if (pictures.empty()) return room;
    const SlideWindow now = SlideWindow::Present();
    const float gap = LabelView::MarginOnCanvas * now.screen.x / now.canvas.x;
    const auto widthOf = [](const InsertImageView* picture) {
        return picture->Size().x / std::max(picture->Size().y, 1.0f);
    };
    float widths = 0, gaps = -gap;  // of all of them, were they one pixel high
    for (const InsertImageView* picture : pictures) widths += widthOf(picture), gaps += gap;
    const float height = std::min(room.height * MostOfRoom, (room.width - 2 * gap - gaps) / widths);
    float left = room.Center().x - (height * widths + gaps) / 2;
    for (InsertImageView* picture : pictures) {
        const Vector2 size = height * Vector2(widthOf(picture), 1), low(left, room.y + gap);
        picture->ShowAt({now.ToCanvas(low + size / 2.0f), size * now.canvas / now.screen});
        left += size.x + gap;
    }
    return Rect::FromCorners({room.x, room.y + gap + height}, room.Max());
}

Vector2 PlaceOfPicture(const SlideWindow& window, const SlideWindow& slide, const CanvasPlace& picture) {
    const Vector2 half = window.canvas / 2.0f, most = glm::abs(window.canvas - picture.size) / 2.0f;
    const bool isSeen = picture.position == glm::clamp(picture.position, -half, half);
    return isSeen && window.HasRoomFor(slide) ? picture.position : glm::clamp(picture.position, -most, most);
}

}  // namespace

// --- windows ---

SlideWindow SlideWindow::Present() {
    const engine::Node* canvas = MainCanvasNode();
    const Vector2 screen = engine::Device::ScreenSize();
    return {screen, canvas ? canvas->Rect()->Size() : screen};
}

SlideWindow SlideWindow::Of(const Bookmark& bookmark) {
    constexpr Vector2 Usual(1280, 800);
    const auto usable = [](const SomaVector2& size) {
        return UsableVector(std::optional(size)) && size.x > 0 && size.y > 0;
    };
    if (bookmark.arrangement && usable(bookmark.arrangement->screen)) {
        const Vector2 screen = bookmark.arrangement->screen.GetVector2();
        const float stored = bookmark.arrangement->labelScale, scale = stored > 0.5f && stored < 1 ? stored : 1;
        if (usable(bookmark.arrangement->canvas)) return {screen, bookmark.arrangement->canvas.GetVector2(), scale};
        const auto* scaler = MainCanvasNode()->Get<engine::CanvasScaler>();
        return {screen, screen / (scaler ? scaler->FactorFor(screen) : 1), scale};
    }
    const SlideWindow present = Present();
    const auto isBeyond = [&](const Bookmark::LabelState& label) {
        const std::optional<Vector2> place = UsableVector(label.position);
        const Vector2 size = UsableVector(label.size).value_or(Vector2(0)), half = present.canvas / 2.0f;
        return place &&
               (place->x < -half.x || place->x + size.x > half.x || place->y > half.y || place->y - size.y < -half.y);
    };
    return std::ranges::any_of(bookmark.labelStates, isBeyond) ? SlideWindow{Usual, Usual} : present;
}

bool SlideWindow::HasRoomFor(const SlideWindow& other) const {
    return glm::all(glm::greaterThanEqual(canvas + 0.5f, other.canvas));
}

// --- the slide ---

SlideFit& SlideFit::Instance() { return engine::Single<SlideFit>::Instance(); }

void SlideFit::Begin(const SlideWindow& arrangedFor) {
    _arrangedFor = _fittedTo = arrangedFor;
    KeepAsItIsShown();
    _isInRows = _isShrunk = false;
}

// What is arranged in a window that has room for all of the slide makes it one for that window. A smaller one only adds
// to it, except on phones: these arrange all of it in their own way, so nothing would stay where the user moves it.
SlideWindow SlideFit::ArrangedIn(const SlideWindow& window) const {
    const std::vector<ArrangedPanel*> notes = AllNotes();
    const auto isNew = std::mem_fn(&ArrangedPanel::IsArrangedAnew);
    const auto isMoved = [](const ArrangedPanel* note) {
        return note->GoesWithScene() ? note->IsArrangedAnew() : note->IsMoved();
    };
    const bool isOfWindow = !_arrangedFor || std::ranges::all_of(notes, isNew) ||
                            (window.HasRoomFor(*_arrangedFor) && std::ranges::any_of(notes, isNew)) ||
                            (GlobalState::IsPhone() && std::ranges::any_of(notes, isMoved));
    if (!isOfWindow) return *_arrangedFor;
    const bool wasOfWindow = !notes.empty() && _arrangedFor && _arrangedFor->canvas == window.canvas;
    return {window.screen, window.canvas, wasOfWindow ? _arrangedFor->labelScale : ScaleOfLabels()};
}

// Otherwise it would be fitted a second time.
void SlideFit::KeepAsItIsShown() {
    for (LabelView* label : LabelManager::Instance().GetAllLabels()) label->KeepFreeEndAsShown();
    _scene.reset();
    MoveForWindow::KeepForGood();
    _withScene.reset();
    _aside = _up = 0;
}

SlideWindow SlideFit::ArrangedFor() const { return ArrangedIn(SlideWindow::Present()); }

bool SlideFit::IsArrangedAnew() const {
    if (!_arrangedFor || !_fittedTo || _arrangedFor->canvas == _fittedTo->canvas || AllNotes().empty()) return false;
    return ArrangedIn(*_fittedTo).canvas == _fittedTo->canvas;
}

void SlideFit::Fit() {
    const SlideWindow now = SlideWindow::Present(), before = _fittedTo.value_or(now);
    std::vector<NoteAt> own;
    for (ArrangedPanel* note : AllNotes()) own.emplace_back(note, note->OwnPlace());
    if (IsArrangedAnew()) KeepAsItIsShown(), _isInRows = _isShrunk = false;
    _arrangedFor = ArrangedIn(before);
    _fittedTo = now;
    if (now.canvas == _arrangedFor->canvas) {  // also when all that was fitted is gone
        _scene.reset();
        _withScene.reset();
        _isInRows = _isShrunk = false;
        _aside = _up = 0;
    }

    if (now.canvas == before.canvas && _isInRows) {  // they stay, and so does what was arranged there since
        FitLabels();
        for (const auto& [note, place] : own) note->KeepOwnPlace(place);
        return;
    }
    for (LabelView* label : LabelManager::Instance().GetAllLabels())
        label->GetNode()->SetLocalScale({_arrangedFor->labelScale, _arrangedFor->labelScale, 1});
    for (const auto& [note, place] : own) note->ShowAt(place);
    for (InsertImageView* picture : Pictures())
        picture->ShowAt({picture->ShownPlace().position, SizeOfPicture(now, *_arrangedFor, picture->Size())});
    if (now.canvas != before.canvas) _aside = WayAside(now), _up = 0;
    for (const auto& [note, place] : own) note->ShowAt({place.position + WayOf(*note), note->Size()});
    for (InsertImageView* picture : Pictures())
        picture->ShowAt({PlaceOfPicture(now, *_arrangedFor, picture->ShownPlace()), picture->Size()});
    if (now.canvas != before.canvas) {
        FitLabelsWithCamera(now, own);
    } else {
        ShowPicturesWithScene(own);
        if (_isShrunk) ShrinkLabels(now, own);
        FitLabels();
    }
    for (const auto& [note, place] : own) note->KeepOwnPlace(place);
}

// A slide has its cards at one side, and what is arranged beside them at the other. In a narrower window all of that
// moves to the middle, as far as it would not be seen otherwise.
float SlideFit::WayAside(const SlideWindow& now) const {
    const std::vector<ArrangedPanel*> notes = ShownNotes();
    if (notes.empty() || now.canvas.x > _arrangedFor->canvas.x - 0.5f) return 0;
    const float half = now.canvas.x / 2 - LabelView::MarginOnCanvas, halfOfSlide = _arrangedFor->canvas.x / 2;
    float least = halfOfSlide, most = -halfOfSlide;
    for (const ArrangedPanel* note : notes) {
        const float left = note->ShownPlace().position.x - note->GetNode()->Rect()->Pivot().x * note->Size().x;
        least = std::min(least, std::max(left, -halfOfSlide));
        most = std::max(most, std::min(left + note->Size().x, halfOfSlide));
    }
    if (most - least > 2 * half) return -(least + most) / 2;
    return std::clamp(0.0f, -half - least, half - most);
}

Vector2 SlideFit::WayOf(const ArrangedPanel& note) const { return {_aside, LabelView::Pointing(&note) ? _up : 0}; }

CanvasPlace SlideFit::InSlide(const ArrangedPanel& note, const CanvasPlace& place) const {
    const bool isWithScene = _withScene && note.GoesWithScene();
    const Vector2 way = isWithScene ? _withScene->way : WayOf(note);
    const float scale = isWithScene ? _withScene->scale : 1;
    const bool isOfThisWindow = !_fittedTo || ArrangedIn(*_fittedTo).canvas == _fittedTo->canvas;
    return isOfThisWindow ? place : CanvasPlace{(place.position - way) / scale, place.size / scale};
}

Vector2 SlideFit::FromSlide(Vector2 place) const { return _scene ? place * _scene->scale + _scene->way : place; }
Vector2 SlideFit::ToSlide(Vector2 place) const { return _scene ? (place - _scene->way) / _scene->scale : place; }

// Each covers what it covers on the slide, and reaches no further over the edges.
void SlideFit::ShowPicturesWithScene(const std::vector<NoteAt>& notes) {
    if (!_withScene) return;
    const auto& [scale, way] = *_withScene;
    const Vector2 half = _fittedTo->canvas / 2.0f;
    for (const auto& [note, own] : notes) {
        if (!note->GoesWithScene()) continue;
        const Vector2 size = own.size * scale,
                      beyond = glm::max(glm::abs(own.position) + (own.size - _arrangedFor->canvas) / 2.0f, Vector2(0)),
                      most = glm::max(half - size / 2.0f + beyond * scale, Vector2(0));
        note->ShowAt({glm::clamp(own.position * scale + way, -most, most), size});
    }
}

void SlideFit::FitLabels() {
    if (LabelToolsPanelController* labels = LabelToolsPanelController::Instance()) labels->BringIntoSight();
}

// Or labels and pictures would lie over what they speak of.
void SlideFit::FitLabelsWithCamera(const SlideWindow& now, std::vector<NoteAt> notes) {
    _isInRows = _isShrunk = false;
    _withScene.reset();
    if (!GlobalState::MainCamera()) return FitLabels();
    const bool mayMoveCamera = PassingScene::Current() == 0;
    std::optional<MoveForWindow> camera;
    if (mayMoveCamera) camera.emplace([this] { return IsArrangedAnew(); });
    const std::vector<Vector3> structures = PlacesOfStructures(*_arrangedFor);
    const GroundOfPictures ground(*_arrangedFor, DistanceOf(structures));
    if (GlobalState::IsPhone())
        FitOnPhone(now, notes, ground, structures, mayMoveCamera);
    else if (!mayMoveCamera || now.HasRoomFor(*_arrangedFor) || ShownNotes().empty())
        FitLabels();
    else
        FitOnTablet(std::move(notes));
    if (now.canvas != _arrangedFor->canvas) _scene = ground.SeenIn(now);
}

void SlideFit::FitOnTablet(std::vector<NoteAt> notes) {
    const SlideSight onSlide(*_arrangedFor, BoxesOf(notes));
    const Vector3 from = Eye();
    const auto moveCamera = [&] {
        for (auto& [note, place] : notes) place = note->ShownPlace();
        GlobalState::MainCamera()->GetNode()->SetPosition(from);
        return onSlide.MoveCamera(BoxesOf(notes));
    };
    FitLabels();
    if (!moveCamera()) {
        RaiseLabels();
        moveCamera();
    }
}

// Pictures stay on what they lie on, and grow and shrink with it, so nothing has to give way to them.
void SlideFit::FitOnPhone(const SlideWindow& now, const std::vector<NoteAt>& notes, const GroundOfPictures& ground,
                          const std::vector<Vector3>& structures, bool mayMoveCamera) {
    const Vector3 eye = Eye();
    const bool isWide = _arrangedFor->canvas.x > _arrangedFor->canvas.y, hasRoom = now.HasRoomFor(*_arrangedFor);
    if (mayMoveCamera && (hasRoom || !isWide)) StepBackWhereNarrower(now);
    const bool isMoving = mayMoveCamera && isWide && !hasRoom && !ShownNotes().empty() && !structures.empty();
    if (isMoving) {
        MakeRoomOnPhone(structures, ground.PlacesBelow(notes));
        if (_isInRows) return;
    }
    _withScene = ground.SeenIn(now);
    ShowPicturesWithScene(notes);
    if (isMoving) {
        if (Eye() != eye) RaiseLabels();
        return;
    }
    _isShrunk = mayMoveCamera && !hasRoom;
    if (_isShrunk) ShrinkLabels(now, notes);
    FitLabels();
}

// They keep their places on the scene, and can still be read.
void SlideFit::ShrinkLabels(const SlideWindow& now, const std::vector<NoteAt>& notes) const {
    constexpr float LeastScale = 0.8f;
    const Vector2 share = now.canvas / _arrangedFor->canvas;
    const float scale = std::min(share.x, share.y), own = _arrangedFor->labelScale;
    const float ofLabels = std::max(own * scale, std::min(own, LeastScale));
    for (const auto& [note, place] : notes) {
        if (note->GoesWithScene()) continue;
        const Vector2 toMiddle = place.size * Vector2(0.5f, -0.5f);  // from the upper left corner
        note->GetNode()->SetLocalScale({ofLabels, ofLabels, 1});
        note->ShowAt({(place.position + toMiddle * own) * scale - toMiddle * ofLabels, place.size});
    }
}

// For a wide slide.
void SlideFit::MakeRoomOnPhone(const std::vector<Vector3>& structures, std::vector<Vector3> belowPictures) {
    _isInRows = !Labels().empty();
    if (_isInRows) {
        const std::vector<Vector3> whole = PlacesOfWhole(*_arrangedFor, ModelsVisibilityTracker::Shown());
        return FitInRows(whole.empty() ? structures : whole);
    }
    const std::vector<Vector3> whole = PlacesOfEachWhole(*_arrangedFor);
    const std::vector<Vector3>& framed = whole.empty() ? structures : whole;
    belowPictures.insert(belowPictures.end(), framed.begin(), framed.end());
    ObjectZoomer::KeepInPicture(belowPictures);
}

// What they point at may be higher or lower in the window than beside them on the slide.
void SlideFit::RaiseLabels() {
    std::vector<LabelView*> labels = Labels();
    std::erase_if(labels, [](const LabelView* label) { return !label->ModelAnchor(); });
    std::vector<Rect> others;
    for (const ArrangedPanel* note : ShownNotes())
        if (!LabelView::Pointing(note)) others.push_back(note->GetNode()->Rect()->WorldRect());
    _up = LabelLines::ClearWayUp(labels, others);
    for (LabelView* label : labels) label->ShowAt({label->ShownPlace().position + Vector2(0, _up), label->Size()});
}

// A taller phone has room for all labels, but shows less of the scene at both sides.
void SlideFit::StepBackWhereNarrower(const SlideWindow& now) {
    const auto aspect = [](const SlideWindow& window) { return window.canvas.x / window.canvas.y; };
    if (!GlobalState::IsPhone() || aspect(now) > 0.99f * aspect(*_arrangedFor)) return;
    const std::vector<Vector3> structures = PlacesOfStructures(*_arrangedFor);
    if (structures.empty()) return;
    const bool hasAll = std::ranges::all_of(structures, &IsOnScreen) && !HasBodyBesideWindow(*_arrangedFor);
    if (hasAll && Pictures().empty()) return;  // a picture beside the body would come over it
    const auto [low, high] = Corners(structures);
    const engine::Node& camera = *GlobalState::MainCamera()->GetNode();
    const float distance = glm::dot((low + high) / 2.0f - camera.Position(), camera.ForwardAxis());
    GlobalState::MainCamera()->GetNode()->SetPosition(Eye() - camera.ForwardAxis() * distance *
                                                                  (aspect(*_arrangedFor) / aspect(now) - 1));
}

// A phone has no room beside what a wide slide shows, but above and below it.
void SlideFit::FitInRows(const std::vector<Vector3>& structures) {
    const Vector3 eye = Eye();
    LabelRows::Set(Labels(), SetPicturesBelow(LabelRows::Room()), [&](const Rect& room) {
        GlobalState::MainCamera()->GetNode()->SetPosition(eye);
        ObjectZoomer::MoveInto(room, structures);
    });
}

}  // namespace atlas
