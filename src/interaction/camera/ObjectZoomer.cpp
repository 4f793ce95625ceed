#include "interaction/camera/ObjectZoomer.h"

#include <glm/gtc/matrix_transform.hpp>

#include "body/looks/PassingView.h"
#include "body/looks/Sight.h"
#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "common/Utils3D.h"
#include "content/rows/AbstractObjectHierarchy.h"
#include "content/rows/IBodySystemMemberPart.h"
#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "engine/rays/Rays.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "interaction/InteractionServices.h"
#include "interaction/ModelsVisibilityTracker.h"
#include "interaction/camera/CameraController.h"
#include "interaction/camera/ClearSide.h"
#include "interaction/camera/Flight.h"
#include "interaction/camera/OutsideBody.h"
#include "interaction/camera/PaintedArea.h"
#include "interaction/camera/ScreenFit.h"
#include "interaction/camera/Sheet.h"
#include "interaction/camera/ShowMeshBounds.h"
#include "state/UIStateManager.h"

namespace atlas {

using engine::Bounds;
using engine::Camera;
using engine::Matrix4;
using engine::Quaternion;
using engine::Vector2;
using engine::Vector3;

namespace {

// What a flight brings before the camera, and how.
struct Framing {
    ModelObjectList objects;
    ModelObjectList focus;      // among companions that may reach far away
    std::vector<Vector3> area;  // the part that counts of the one structure, in the space of its node
    bool isAlone = false;       // nothing else is shown
    bool comesCloser = false;
    float addedDistance = 0;
};

const Quaternion Upright(1, 0, 0, 0);
constexpr float CloserModifier = 0.925f;         // of the camera's way to the structure
constexpr float PhoneLearningPanelHeight = 210;  // at least, in canvas units

// A place in the body that the user looks at. It is the same one until he changes what is shown, or something else than
// a turn about it moves it or the camera.
struct LookedAtPlace {
    Vector3 eye{0}, inWorld{0}, inBody{0};
    std::shared_ptr<const SelectionState> shown;
};

struct FlownToPlace {
    Vector3 inBody{0};
    float distance = 0;  // from which it was to be seen
};

struct PivotMemory : engine::Object {
    PivotMemory() {
        BodyModelManager::OnModelObjectsReplaced().Add(this,
                                                       [this](const ModelObjectMapping&) { lastPivot = nullptr; });
    }
    engine::Ref<ModelObject> lastPivot;
    engine::Ref<engine::Node> rotationPivot;
    std::optional<LookedAtPlace> lookedAt;
    std::optional<FlownToPlace> flownTo;
    int flights = 0;
};
PivotMemory& Memory() { return engine::Single<PivotMemory>::Instance(); }

BodyModelManager& Body() { return BodyModelManager::Instance(); }

bool IsRootAlone(const ModelObjectList& objects) {
    return objects.size() == 1 && objects.front()->GetBodyObjectType() == BodyObjectType::RootBodyModel;
}

ModelObjectList VisibleAmong(const ModelObjectList& objects) {
    ModelObjectList visible;
    std::copy_if(objects.begin(), objects.end(), std::back_inserter(visible),
                 [](const ModelObjectPtr& object) { return object->IsVisible(); });
    return visible;
}

// --- the free part of the screen ---

bool HasSize(const Bounds& bounds) { return bounds.extents.x > 0 && bounds.extents.y > 0; }

// What the open panel covers, in pixels.
Vector2 CoveredByPanels(const PanelSizes& sizes) {
    const UIState& state = UIStateManager::Instance().CurrentState();
    const bool isLearning = !state.IsSelectedPanelOpened() && state.GetLearningPanelState().IsOpened;
    // Phones keep the place of the selected structure's strip free, whether it is open or not.
    if (GlobalState::IsPhone())
        return Vector2(0,
                       isLearning ? std::max(sizes.learningPanel.y, PhoneLearningPanelHeight) : sizes.selectPanel.y) *
               sizes.canvasScale;
    const float width = state.IsSelectedPanelOpened()  ? sizes.selectPanel.x
                        : isLearning                   ? sizes.learningPanel.x
                        : state.IsGlobalSearchOpened() ? sizes.globalSearch.x
                                                       : 0;
    return Vector2(width, 0) * sizes.canvasScale;
}

// An isolation or a chapter ends with its panel, at whose side a tablet shows it.
PagesOnScreen PagesOfFlights() {
    return GlobalState::IsPhone() || PassingScene::Current() == 0 ? PagesOnScreen::Pass : PagesOnScreen::Count;
}

ScreenFit FitOf(const Camera& camera, PagesOnScreen pages = PagesOfFlights()) {
    constexpr float Back = 4.6f;  // with the usual lens
    const CameraController* controller = CameraController::Instance();
    const auto& panelSizes = InteractionServices::Current().panelSizes;
    const PanelSizes sizes = panelSizes ? panelSizes(pages) : PanelSizes();
    const Vector2 panels = panelSizes ? CoveredByPanels(sizes) : Vector2(0);
    return {.screen = camera.PixelSize(),
            .panels = panels,
            .leftPanel = panels.x > 0 ? sizes.unfoldedSystems * sizes.canvasScale : 0,
            .fieldOfView = camera.FieldOfView(),
            .margin = controller ? controller->DistanceForObjectZoomingPercent() : 0,
            .isPhone = GlobalState::IsPhone(),
            .focusOffset = Back * camera.FocalLength(),
            .lensShift = Sheet::LensShift(),
            .lowRim = sizes.lowRim * sizes.canvasScale,
            .highRim = sizes.highRim * sizes.canvasScale};
}

// For flying to this structure among all that is shown.
ScreenFit FitAmongShown(const Camera& camera, const ModelObject& goal, const Matrix4& movement) {
    ScreenFit fit = FitOf(camera);
    if (const ModelObjectList shown = ModelsVisibilityTracker::Shown(); !shown.empty())
        fit.surroundings = Vector2(ObjectZoomer::GetBounds(ObjectZoomer::LargeEnough(shown, goal), movement).Size());
    return fit;
}

ScreenFit FitAlone(const Camera& camera) {
    ScreenFit fit = FitOf(camera);
    fit.surroundings = Vector2(0);
    return fit;
}

// The directions in the world of a camera's offset and distance.
glm::mat3 AxesOfPlace(const Camera& camera) {
    const engine::Node& node = *camera.GetNode();
    return {node.RightAxis(), -node.UpAxis(), -node.ForwardAxis()};
}

// The box around these points, and the camera's place before it.
std::pair<Bounds, Vector3> Seen(const Camera& camera, const std::vector<Vector3>& points) {
    Bounds box{points.front()};
    for (const Vector3 point : points) box.Encapsulate(point);
    return {box, glm::transpose(AxesOfPlace(camera)) * (camera.GetNode()->Position() - box.center)};
}

// Where the camera stands to show the box from this distance, or from further away where a card would cover it. It
// stays straight before the box, and its lens shifts instead: from the side, what is symmetrical would seem turned.
CameraGoal GoalToSee(const Camera& camera, const Bounds& box, float distance) {
    constexpr int Rounds = 3;  // from elsewhere, other parts of a deep box reach furthest aside
    ScreenFit fit = FitOf(camera);
    fit.lensShift = fit.StraightShift();
    Vector3 place = fit.WithinRims({0, 0, distance}, box.Size());
    for (int round = 0; round < Rounds; ++round) {
        fit.lensShift += Vector2(place) * Vector2(1, -1) / place.z;
        place = fit.WithinRims({0, 0, place.z}, box.Size());
    }
    return {box.center + AxesOfPlace(camera) * place, fit.lensShift};
}

// What lies around the middle of the free part of the screen, neither the nearest nor the farthest of it.
std::optional<engine::MeshHit> LookedAt(const Camera& camera) {
    constexpr int Steps = 2;            // to each side
    constexpr float StepShare = 0.05f;  // of the free part
    const engine::Rect free = FitOf(camera, PagesOnScreen::Count).FreePart();
    const float step = StepShare * std::min(free.width, free.height);
    std::vector<engine::MeshHit> hits;
    for (int x = -Steps; x <= Steps; ++x)
        for (int y = -Steps; y <= Steps; ++y)
            if (const auto hit = engine::Rays::CastModel(camera.ScreenRay(free.Center() + step * Vector2(x, y))))
                hits.push_back(*hit);
    if (hits.empty()) return std::nullopt;
    const auto middle = hits.begin() + std::ssize(hits) / 2;
    std::ranges::nth_element(hits, middle, {}, &engine::MeshHit::hitDistance);
    return *middle;
}

bool IsInPicture(const Camera& camera, Vector3 place) {
    const Vector3 seen = camera.WorldToViewport(place);
    return seen.z > 0 && Vector2(seen) == glm::clamp(Vector2(seen), 0.0f, 1.0f);
}

// The place that the last flight went to, until it has left the middle of the picture, or the camera has left it.
std::optional<Vector3> FlownTo(const Camera& camera) {
    constexpr float Aside = 0.2f, Farther = 1.5f;
    const std::optional<FlownToPlace>& known = Memory().flownTo;
    const engine::Node* body = Body().BodyModelNode();
    if (!known || !body) return std::nullopt;
    const Sheet::Flat flat;
    const Vector3 place = body->PointToWorld(known->inBody), seen = camera.WorldToViewport(place);
    const bool isInMiddle = Vector2(seen) == glm::clamp(Vector2(seen), Aside, 1 - Aside);
    const bool isNear = seen.z > 0 && seen.z < Farther * known->distance;
    return isInMiddle && isNear ? std::optional(place) : std::nullopt;
}

// --- the turned body ---

// What a turn of the body to this rotation about the pivot does to everything in the world.
Matrix4 TurnOfBody(Quaternion rotation, Vector3 pivot) {
    const Quaternion turn = rotation * glm::inverse(Body().BodyModelNode()->Rotation());
    return glm::translate(Matrix4(1), pivot) * glm::mat4_cast(turn) * glm::translate(Matrix4(1), -pivot);
}

Quaternion Mirrored(Vector3 bodyRotation, bool isMirrored) {
    return engine::FromEuler(isMirrored ? bodyRotation * Vector3(1, -1, -1) : bodyRotation);
}

// What an author has stored for most of them, if more than half are seen from about there.
std::optional<Quaternion> SharedRotation(const ModelObjectList& objects) {
    std::vector<Quaternion> stored;
    for (const ModelObjectPtr& object : objects)
        if (const AbstractObjectHierarchy* row = object->ObjectHierarchy(); row && row->BodyRotation && row->HitNormal)
            stored.push_back(Mirrored(*row->BodyRotation, object->IsCloned()));
    std::optional<Quaternion> shared;
    std::ptrdiff_t most = 0;
    for (const Quaternion one : stored) {
        const auto isSame = [&](Quaternion other) { return std::abs(glm::dot(one, other)) > 0.999f; };
        const auto isAlike = [&](Quaternion other) { return ClearSide::AreAlike(one, other); };
        if (2 * std::ranges::count_if(stored, isAlike) <= std::ssize(objects)) continue;
        if (const auto count = std::ranges::count_if(stored, isSame); count > most) most = count, shared = one;
    }
    return shared;
}

// From an author's side, if there is one. Whoever isolates a structure goes on looking from where he does, as long as
// that is about the author's side, or else shows it.
Quaternion SideToShow(const ModelObjectList& objects, std::optional<Quaternion> authors, const FocusOptions& options,
                      const ClearSide::EyeAfterTurn& eye, const ModelObjectList& companions) {
    if (!options.isAlone) {
        const ClearSide side(objects, eye);
        return authors ? side.Near(*authors) : side.FromFrontOrOwnSide();
    }
    const Quaternion present = Body().BodyModelNode()->Rotation();
    const ClearSide side(objects, eye, companions);
    const Quaternion best = side.Near(authors ? *authors : side.FromFrontOrOwnSide());
    const bool mayStay = !authors || ClearSide::AreAlike(present, best);
    return mayStay && side.IsAsGood(present, best) ? present : best;
}

// How the body is to be turned; none: as it is.
std::optional<Quaternion> GoalRotation(const ModelObjectList& objects, const FocusOptions& options,
                                       const ClearSide::EyeAfterTurn& eye) {
    const bool isReset = options.resetModelToDefaultPosition;
    const bool hasDirection = options.direction != DirectionTerm::Default;
    if (!isReset && !hasDirection) return std::nullopt;
    if (!options.focus && (!hasDirection || !options.subject.empty()))
        if (const auto shared = SharedRotation(options.subject.empty() ? objects : options.subject))
            return options.subject.empty() ? ClearSide(objects, eye).Near(*shared) : *shared;
    if (!options.focus && !hasDirection) return ClearSide(objects, eye).FromFrontOrOwnSide();
    const ModelObjectPtr object = isReset ? options.focus : objects.size() == 1 ? objects.front() : nullptr;
    const AbstractObjectHierarchy* row = object ? object->ObjectHierarchy() : nullptr;
    const bool hasAuthor = row && row->BodyRotation && (row->HitNormal || !isReset);
    if (object && (hasAuthor || isReset)) {
        const auto authors = hasAuthor ? std::optional(Mirrored(*row->BodyRotation, object->IsCloned())) : std::nullopt;
        return SideToShow({object}, authors, options, eye, objects);
    }
    return hasDirection ? engine::FromEuler(GetMainModelRotationVector(options.direction)) : Upright;
}

float LongestSide(const Bounds& bounds) { return 2 * std::max({bounds.extents.x, bounds.extents.y, bounds.extents.z}); }

// With what is near around it.
Bounds Around(const Bounds& own, const Bounds& all) {
    constexpr float SidesAround = 1.5f, LeastAround = 2;
    const Vector3 reach(std::max(SidesAround * LongestSide(own), LeastAround));
    return Bounds::FromMinMax(glm::max(all.Min(), own.center - reach), glm::min(all.Max(), own.center + reach));
}

// What is small beside its companions doesn't become a speck for the sake of their far ends.
Bounds AroundFocus(const ModelObjectList& companions, const ModelObjectList& focus, const Matrix4& turn) {
    constexpr float Small = 0.2f;
    const Bounds all = ObjectZoomer::GetBounds(companions, turn), own = ObjectZoomer::GetBounds(focus, turn);
    return LongestSide(own) > Small * LongestSide(all) ? all : Around(own, all);
}

// Nor does a part of a large structure.
Bounds AroundArea(const ModelObjectPtr& structure, const std::vector<Vector3>& area, const Matrix4& movement) {
    const Matrix4 toPlace = movement * structure->SceneNode()->LocalToWorld();
    const auto placeOf = [&](Vector3 point) { return Vector3(toPlace * engine::Vector4(point, 1)); };
    Bounds own{placeOf(area.front())};
    for (const Vector3 point : area) own.Encapsulate(placeOf(point));
    return Around(own, ObjectZoomer::GetBounds({structure}, movement));
}

// Not so close to some of them that a turn about the middle of all would take these away, as from above the head.
bool IsFarFromAll(const ModelObjectList& objects) {
    constexpr float Far = 0.25f;  // from their front, times half their depth, with the usual lens
    const Camera* camera = GlobalState::MainCamera();
    if (!camera || objects.empty()) return true;
    const Bounds bounds = ObjectZoomer::GetBounds(objects);
    const Vector3 forward = camera->GetNode()->ForwardAxis();
    return glm::dot(bounds.center - camera->GetNode()->Position(), forward) >
           (1 + Far * camera->FocalLength()) * glm::dot(bounds.extents, glm::abs(forward));
}

bool ComesCloserOnPhones(const ModelObject& object) {
    return GlobalState::IsPhone() && Sight::LookOf(object).display != SpecialSelection::Default;
}

// Everything has to be in the picture as it will stand after this movement.
CameraGoal GoalFor(const Framing& framing, const Camera& camera, const Matrix4& movement) {
    const ScreenFit fit =
        framing.isAlone ? FitAlone(camera) : FitAmongShown(camera, *framing.objects.front(), movement);
    const Bounds bounds = !framing.area.empty()   ? AroundArea(framing.objects.front(), framing.area, movement)
                          : framing.focus.empty() ? ObjectZoomer::GetBounds(framing.objects, movement)
                                                  : AroundFocus(framing.objects, framing.focus, movement);
    const float distance = fit.Distance(bounds.Size()) + framing.addedDistance;
    const float closer = std::max(CloserModifier * distance, std::min(distance, fit.FillingDistance(bounds.Size())));
    return GoalToSee(camera, bounds, framing.comesCloser ? closer : distance);
}

// From within the body, one would see the inner side of what lies before the structure.
CameraGoal Outside(CameraGoal goal, const Camera& camera, const Matrix4& movement) {
    constexpr float Room = 7;  // with the usual lens
    const Matrix4 back = glm::inverse(movement);
    const Vector3 outwards = -camera.GetNode()->ForwardAxis();
    const Vector3 place = back * engine::Vector4(goal.place, 1);
    const float depth = OutsideBody::DepthOf(place, glm::mat3(back) * outwards);
    if (depth > 0) goal.place += outwards * (depth + Room * camera.FocalLength());
    return goal;
}

}  // namespace

// --- bounds and pivots ---

Bounds ObjectZoomer::GetBounds(const ModelObjectList& objects, const Matrix4& movement) {
    if (objects.empty()) {
        engine::LogWarning("objects list is empty!");
        return {};
    }
    if (IsRootAlone(objects)) {
        const Bounds bounds = Body().GetBodyModel().GetBounds();
        return {movement * engine::Vector4(bounds.center, 1), bounds.extents};
    }
    std::optional<Bounds> all;
    for (const ModelObjectPtr& object : objects) {
        if (!object->IsFinalBodyObject() || !object->GetRenderer()) continue;
        const Bounds bounds = object->OriginalBounds.Transformed(movement * object->SceneNode()->LocalToWorld());
        if (all)
            all->Encapsulate(bounds);
        else
            all = bounds;
    }
    return all.value_or(Bounds{});
}

ModelObjectList ObjectZoomer::LargeEnough(const ModelObjectList& objects, const ModelObject& chosen) {
    constexpr float Small = 0.3f;
    const BodyObjectPosition side = chosen.IsFinalBodyObject() ? chosen.BodyPosition() : BodyObjectPosition::Center;
    if (side == BodyObjectPosition::Center) return objects;
    ModelObjectList onItsSide;
    for (const ModelObjectPtr& object : objects) {
        if (!object->IsFinalBodyObject()) return objects;
        const BodyObjectPosition position = object->BodyPosition();
        if (position == side || position == BodyObjectPosition::Center) onItsSide.push_back(object);
    }
    // However the body stands: in an oblique view, the boxes of both sides seem to lie closer together.
    const engine::Node* body = Body().BodyModelNode();
    const Matrix4 intoBody = body ? body->WorldToLocal() : Matrix4(1);
    const bool isSmall = !onItsSide.empty() && LongestSide(GetBounds(onItsSide, intoBody)) <
                                                   Small * LongestSide(GetBounds(objects, intoBody));
    return isSmall ? onItsSide : objects;
}

Vector3 ObjectZoomer::GetRotationPivot() {
    if (const ModelObject* last = Memory().lastPivot) return last->WorldBoundsCenter();
    engine::Ref<engine::Node>& pivot = Memory().rotationPivot;
    const engine::Node* body = Body().BodyModelNode();
    if (!pivot && body) pivot = body->Find(HelpLinesNodeName);
    return pivot ? pivot->Position() : Body().GetBodyModel().GetBounds().center;
}

Vector3 ObjectZoomer::GetRotationPivot(const ModelObjectList& objects) {
    if (objects.empty() || IsRootAlone(objects)) return GetRotationPivot();
    Memory().lastPivot = objects.front().get();
    // However the body stands, the middle between them is the same place in it.
    const engine::Node* body = Body().BodyModelNode();
    const auto centerInBody = [body](const ModelObjectPtr& object) {
        return body ? body->PointToLocal(object->WorldBoundsCenter()) : object->WorldBoundsCenter();
    };
    Bounds centers{centerInBody(objects.front())};
    for (const ModelObjectPtr& object : objects) centers.Encapsulate(centerInBody(object));
    return body ? body->PointToWorld(centers.center) : centers.center;
}

void ObjectZoomer::ResetLastPivot() { Memory().lastPivot = nullptr; }

void ObjectZoomer::TurnAbout(const ModelObjectList& objects) {
    _pivot = GetRotationPivot(objects);
    _pivotObject = Memory().lastPivot;
}

void ObjectZoomer::CalculatePivot() {
    const ModelObjectList chosen = VisibleAmong(Body().GetCurrentlySelectedObjects());
    if (!chosen.empty()) return TurnAbout(chosen);
    const ModelObjectList visible = VisibleAmong(ModelsVisibilityTracker::GetInstance().NotHidden());
    TurnAbout(visible);
    KeepLookedAt(visible);
}

// Large structures reach into the picture from afar, and a turn about the middle of them all would take away what the
// user looks at. Then only those count that lie around that.
void ObjectZoomer::KeepLookedAt(const ModelObjectList& visible) {
    constexpr float SamePlace = 0.01f;
    const Camera* camera = GlobalState::MainCamera();
    const engine::Node* body = Body().BodyModelNode();
    if (!camera || !body) return;
    const Vector3 eye = camera->GetNode()->Position();
    const auto shown = UIStateManager::Instance().CurrentState().BodySelectionState();
    std::optional<LookedAtPlace>& known = Memory().lookedAt;
    const bool isSame = known && known->shown == shown && glm::distance(known->eye, eye) < SamePlace &&
                        glm::distance(known->inWorld, body->PointToWorld(known->inBody)) < SamePlace;
    if (const auto place = FlownTo(*camera))
        _pivot = *place;
    else if (isSame)
        _pivot = known->inWorld;
    else if (const auto hit = LookedAt(*camera))
        TurnAboutThoseAround(*hit, visible);
    known = {eye, _pivot, body->PointToLocal(_pivot), shown};
}

void ObjectZoomer::TurnAboutThoseAround(const engine::MeshHit& lookedAt, const ModelObjectList& visible) {
    const Camera& camera = *GlobalState::MainCamera();
    const Vector3 middle = lookedAt.hitPoint;
    const engine::Rect free = FitOf(camera, PagesOnScreen::Count).FreePart();
    const float reach = camera.HalfHeight(glm::distance(middle, camera.GetNode()->Position())) *
                        std::min(free.width, free.height) / camera.PixelSize().y / 2;
    const auto isAround = [&](Vector3 place) { return glm::distance(place, middle) < reach; };
    if (isAround(_pivot)) return;
    ModelObjectList around;
    std::ranges::copy_if(visible, std::back_inserter(around), [&](const ModelObjectPtr& object) {
        return object->IsFinalBodyObject() && isAround(object->WorldBoundsCenter());
    });
    const ModelObjectPtr hit = Body().FindBy(lookedAt.hitObject.Get());
    if (around.empty() && hit && IsInPicture(camera, hit->WorldBoundsCenter())) around = {hit};
    if (around.empty())
        _pivot = middle;
    else
        TurnAbout(around);
}

void ObjectZoomer::KeepPivotFrom(Vector3 camera) const {
    constexpr float SamePlace = 0.01f;
    std::optional<FlownToPlace>& known = Memory().flownTo;
    const engine::Node* body = Body().BodyModelNode();
    if (known && body && glm::distance(body->PointToWorld(known->inBody), _pivot) < SamePlace)
        known->distance = glm::distance(camera, _pivot);
}

// Once the camera is close, a turn about the middle of the body would take away what the user looks at.
void ObjectZoomer::CalculatePivotFromVisible() {
    const ModelObjectList shown = ModelsVisibilityTracker::Shown();
    const bool isAllSeen = std::all_of(shown.begin(), shown.end(), [](const ModelObjectPtr& object) {
        return !object->IsFinalBodyObject() || object->IsVisible();
    });
    if (isAllSeen && IsFarFromAll(shown))
        TurnAbout(shown);
    else
        CalculatePivot();
}

void ObjectZoomer::Rotate(float deltaX, float deltaY, float yMinLimit, float yMaxLimit) {
    engine::Node* body = Body().BodyModelNode();
    if (!body) return;
    if (Body().IsIsolationMode())
        deltaX = Utils3D::ClampAngle(deltaX, yMinLimit, yMaxLimit);
    else if (_pivotObject)
        Memory().lastPivot = _pivotObject;
    body->RotateAround(_pivot, engine::Right, -Utils3D::ClampAngle(deltaY, yMinLimit, yMaxLimit));
    body->RotateAround(_pivot, body->UpAxis(), -deltaX);
}

// --- focus ---

float ObjectZoomer::Zoom(const ModelObjectPtr& object) {
    return IsolationFocus({object}, {.resetModelToDefaultPosition = true, .focus = object});
}

float ObjectZoomer::Zoom(const ModelObjectList& objects, const ModelObjectPtr& focus) {
    return IsolationFocus(objects, {.focus = focus});
}

float ObjectZoomer::IsolationFocus(const ModelObjectList& objects, const FocusOptions& options) {
    const Camera* camera = GlobalState::MainCamera();
    const CameraController* controller = CameraController::Instance();
    if (!camera || !controller || !HasSize(GetBounds(objects))) return 0;
    ++Memory().flights;
    Flight flight;
    // From another side, the whole body stays in the picture as when the cube turns it.
    const bool isWholeTurned = IsRootAlone(objects) && !options.resetModelToDefaultPosition;
    if (isWholeTurned) CalculatePivotFromVisible();
    const Vector3 pivot = isWholeTurned ? _pivot : GetRotationPivot(objects);
    const ModelObjectList focus = options.focus ? ModelObjectList{options.focus} : options.subject;
    const Framing framing{.objects = objects,
                          .focus = options.isAlone ? focus : ModelObjectList(),
                          .isAlone = options.isAlone,
                          .comesCloser = options.resetModelToDefaultPosition &&
                                         (options.zoomCloser || ComesCloserOnPhones(*objects.front()))};
    const auto goalAfter = [&](const Matrix4& turn) {
        const CameraGoal goal = GoalFor(framing, *camera, turn);
        return framing.isAlone ? goal : Outside(goal, *camera, turn);
    };
    const ClearSide::EyeAfterTurn eye = [&](Quaternion goal) {
        const Matrix4 turn = TurnOfBody(goal, pivot);
        return Vector3(glm::inverse(turn) * engine::Vector4(goalAfter(turn).place, 1));
    };
    const std::optional<Quaternion> rotation = GoalRotation(objects, options, eye);
    const Matrix4 turn = rotation ? TurnOfBody(*rotation, pivot) : Matrix4(1);
    ShowMeshBounds::Draw(GetBounds(objects, turn));
    if (const engine::Node* body = Body().BodyModelNode())
        Memory().flownTo = {body->PointToLocal(pivot), glm::distance(goalAfter(turn).place, pivot)};
    if (!rotation) {
        const CameraGoal goal = goalAfter(turn);
        const float duration = CameraController::GetSelectionAnimationDuration(flight.Start(), goal.place);
        flight.MoveCamera(goal);
        flight.Begin(duration, controller->selectionAnimationCurve);
        return duration;
    }
    flight.TurnBody(*rotation, pivot);
    if (options.resetModelToDefaultPosition) flight.MoveCamera(goalAfter(turn));
    flight.Begin(controller->isolateTransitionDuration, controller->isolateAnimationCurve);
    return controller->isolateTransitionDuration;
}

float ObjectZoomer::IsolationFocus(const ModelObjectPtr& object, const IBodySystemMemberPart& part, bool zoomCloser,
                                   bool wasAlreadyIsolated, bool assumeThereIsTwoSided) {
    const Camera* camera = GlobalState::MainCamera();
    const CameraController* controller = CameraController::Instance();
    if (!camera || !controller || !HasSize(GetBounds({object}))) return 0;
    ++Memory().flights;
    Flight flight;
    const Vector3 pivot = GetBounds({object}).center;
    const bool isOnOtherSide = !object->IsCloned() && object->SpecialParameters().side == BodyObjectPosition::Right;
    const bool isMirrored = object->IsCloned() || isOnOtherSide ||
                            (assumeThereIsTwoSided && object->BodyPosition() == BodyObjectPosition::Right);
    const Quaternion rotation = Mirrored(part.BodyRotation, isMirrored);
    flight.TurnBody(rotation, pivot);
    if (!wasAlreadyIsolated) {
        const Matrix4 turn = TurnOfBody(rotation, pivot);
        ShowMeshBounds::Draw(GetBounds({object}, turn));
        std::vector<Vector3> area = PaintedArea::PlacesOf(*object, part);
        if (isOnOtherSide)
            for (Vector3& place : area) place.x = -place.x;
        const Framing framing{.objects = {object},
                              .area = std::move(area),
                              .comesCloser = zoomCloser || ComesCloserOnPhones(*object),
                              .addedDistance = controller->DistanceOffsetForLandmarksZooming()};
        flight.MoveCamera(GoalFor(framing, *camera, turn));
    }
    flight.Begin(controller->isolateTransitionDuration, controller->isolateAnimationCurve);
    return controller->isolateTransitionDuration;
}

void ObjectZoomer::ComeCloserTo(const ModelObjectList& alone) {
    constexpr float Rounding = 1.02f;
    const Camera* camera = GlobalState::MainCamera();
    const Bounds bounds = camera && !alone.empty() ? GetBounds(alone) : Bounds{};
    if (!HasSize(bounds)) return;
    const float present = glm::distance(camera->GetNode()->Position(), bounds.center);
    if (FitAlone(*camera).Distance(bounds.Size()) < Rounding * present) IsolationFocus(alone, {.isAlone = true});
}

int ObjectZoomer::FlightCount() { return Memory().flights; }

ModelObjectList ObjectZoomer::WhollyInPicture() {
    const Camera* camera = GlobalState::MainCamera();
    if (!camera) return {};
    ModelObjectList inPicture = ModelsVisibilityTracker::Shown();
    std::erase_if(inPicture, [&](const ModelObjectPtr& object) {
        if (!object->IsFinalBodyObject()) return true;
        const auto corners = GetBounds({object}).Corners();
        return !std::ranges::all_of(corners, [&](Vector3 corner) { return IsInPicture(*camera, corner); });
    });
    return inPicture;
}

std::optional<engine::Rect> ObjectZoomer::PlaceInPicture(const ModelObjectList& objects) {
    const Camera* camera = GlobalState::MainCamera();
    if (!camera || objects.empty() || !HasSize(GetBounds(objects))) return std::nullopt;
    Vector2 low(engine::Infinity), high(-engine::Infinity);
    for (const Vector3 corner : GetBounds(objects).Corners()) {
        const Vector3 place = camera->WorldToScreen(corner);
        const bool isBehind = place.z <= 0;  // so what is before the camera fills the picture
        low = glm::min(low, isBehind ? Vector2(0) : Vector2(place));
        high = glm::max(high, isBehind ? camera->PixelSize() : Vector2(place));
    }
    low = glm::max(low, 0.0f), high = glm::min(high, camera->PixelSize());
    return glm::all(glm::lessThan(low, high)) ? std::optional(engine::Rect::FromCorners(low, high)) : std::nullopt;
}

engine::Rect ObjectZoomer::Room(PagesOnScreen pages) {
    const Camera* camera = GlobalState::MainCamera();
    return camera ? FitOf(*camera, pages).Room() : engine::Rect{};
}

Vector3 ObjectZoomer::ClearOfCards(const ModelObjectList& objects, Vector3 place) {
    const Camera* camera = GlobalState::MainCamera();
    if (!camera || objects.empty() || !HasSize(GetBounds(objects))) return place;
    const Bounds bounds = GetBounds(objects);
    const glm::mat3 axes = AxesOfPlace(*camera);
    ScreenFit fit = FitOf(*camera, PagesOnScreen::Count);
    fit.fieldOfView = 2 * glm::degrees(std::atan(camera->HalfHeight(1)));
    fit.lensShift = camera->GetLens().shift;
    return bounds.center + axes * fit.WithinRims(glm::transpose(axes) * (place - bounds.center), bounds.Size());
}

void ObjectZoomer::KeepInPicture(const std::vector<Vector3>& points) {
    const Camera* camera = GlobalState::MainCamera();
    if (!camera || points.empty()) return;
    const auto [box, place] = Seen(*camera, points);
    camera->GetNode()->SetPosition(box.center + AxesOfPlace(*camera) * FitOf(*camera).WithinRims(place, box.Size()));
}

void ObjectZoomer::MoveInto(const engine::Rect& partOfScreen, const std::vector<Vector3>& points) {
    constexpr float Farthest = 3;  // times as far as with all of the screen, or too little would be seen
    Camera* camera = GlobalState::MainCamera();
    if (!camera || points.empty()) return;
    const auto [box, place] = Seen(*camera, points);
    const Vector3 before(0, 0, place.z);
    ScreenFit fit = FitOf(*camera);
    fit.lensShift = fit.ShiftToShowAt(partOfScreen.Center());
    ScreenFit within = fit;
    within.lowRim = glm::max(fit.lowRim, partOfScreen.Min());
    within.highRim = glm::max(fit.highRim, fit.screen - partOfScreen.Max());
    Vector3 goal = within.WithinRims(before, box.Size());
    goal *= std::min(1.0f, Farthest * fit.WithinRims(before, box.Size()).z / goal.z);
    Sheet::SetLensShift(fit.lensShift);
    camera->GetNode()->SetPosition(box.center + AxesOfPlace(*camera) * goal);
}

std::vector<TransitionPtr> ObjectZoomer::RotateAndMoveToOriginPosition(const ModelObjectList& objects) {
    const CameraController* controller = CameraController::Instance();
    if (!controller) return {};
    const Vector3 pivot = GetRotationPivot(objects);
    std::vector<TransitionPtr> moves;
    for (const ModelObjectPtr& object : objects)
        if (engine::Node* node = object->SceneNode())
            moves.push_back(Transition::RotateAndMoveToPosition(
                node, object->OriginalRotation, pivot, object->OriginalPosition, controller->isolateTransitionDuration,
                controller->isolateAnimationCurve));
    return moves;
}

}  // namespace atlas
