#include "parts/pins/PinHeads.h"

#include "body/model/BodyModelManager.h"
#include "common/Constants.h"
#include "common/GlobalState.h"
#include "engine/rays/Rays.h"
#include "engine/render/Camera.h"
#include "engine/ui/Canvas.h"
#include "interaction/camera/ObjectZoomer.h"
#include "ui/panels/PanelOfLayout.h"

namespace atlas::PinHeads {

namespace {

using engine::Vector2;
using engine::Vector3;

constexpr unsigned BodyLayers = engine::Rays::UsualLayers & ~engine::LayerBit(LayerMapping::LandmarkPins);
// In units of the canvas:
constexpr float Narrow = 40;       // a bone on which a head doesn't seem to mean one side
constexpr float Clearly = 5;       // beside the middle
constexpr float ClearOfHead = 24;  // from its place to the chosen head, with its halo
constexpr float HeadRadius = 14;

constexpr float BestMerit = 4;
constexpr float OverItsBone = 3.5f;

struct View {
    const engine::Camera& camera;
    float unit;  // of the canvas, in pixels

    Vector3 Eye() const { return camera.GetNode()->Position(); }
    Vector2 Of(Vector3 place) const { return Vector2(camera.WorldToScreen(place)) / unit; }
};

struct Foot {
    const LandmarkPin* pin;
    Vector2 place;
};

// What the head of one pin has around it. Ways lead from its place, on the screen.
class Surroundings {
public:
    Surroundings(const View& view, const LandmarkPin& pin, const std::vector<Foot>& seen,
                 const std::vector<Vector2>& heads = {})
        : _view(view),
          _pin(pin),
          _heads(heads),
          _bone(BodyModelManager::Instance().FindBy(pin.GetNode()->Parent())),
          _shapes(_bone->Shapes()),
          _place(view.Of(pin.GetNode()->Position())) {
        for (const Foot& foot : seen)
            if (foot.pin != &pin) _others.push_back(foot.place - _place);
        for (const Vector3 corner : ObjectZoomer::GetBounds({_bone}).Corners()) {
            const float depth = view.camera.WorldToScreen(corner).z;
            _nearest = std::min(_nearest, depth);
            _farthest = std::max(_farthest, depth);
        }
    }

    Vector2 WayTo(Vector3 head) const { return _view.Of(head) - _place; }
    // To the right, from the place to the middle of the bone.
    float ToMiddle() const { return Across({1, 0}).middle; }

    bool IsOwn(Vector3 head) const {
        const Vector2 way = WayTo(head);
        const float length = glm::length(way);
        const auto isNearer = [&](Vector2 other) { return glm::distance(way, other) < length + 1; };
        return std::ranges::none_of(_others, isNearer) && !IsOverAnotherBone(head) && !IsPastMiddle(way);
    }
    float ToNearestOther(Vector3 head) const {
        float nearest = engine::Infinity;
        for (const Vector2 other : _others) nearest = std::min(nearest, glm::distance(WayTo(head), other));
        return nearest;
    }
    // With its whole width: over no other bone, and not cut by any.
    bool IsClear(Vector3 head) const {
        const auto isClear = [&](Vector3 place) { return IsOpen(place) && !IsOverAnotherBone(place); };
        return IsOpen(head) && std::ranges::all_of(RimOf(head), isClear);
    }
    bool IsOverAnotherHead(Vector3 head) const {
        const Vector2 place = _view.Of(head);
        return std::ranges::any_of(_heads, [&](Vector2 other) { return glm::distance(place, other) < 2 * HeadRadius; });
    }
    // Where it hides some of what it is about.
    bool IsOverItsBone(Vector3 head) const {
        const auto isOver = [&](Vector3 place) {
            return engine::Rays::CastShapes(_shapes, {_view.Eye(), engine::Normalize(place - _view.Eye())}).has_value();
        };
        return isOver(head) || std::ranges::any_of(RimOf(head), isOver);
    }
    bool IsWhollyCovered(Vector3 head) const {
        return !IsOpen(head) && std::ranges::none_of(RimOf(head), [&](Vector3 place) { return IsOpen(place); });
    }
    bool IsOpen(Vector3 head) const {
        const Vector3 eye = _view.Eye();
        return !engine::Rays::CastModel({eye, engine::Normalize(head - eye)}, glm::distance(eye, head), BodyLayers);
    }

private:
    std::vector<Vector3> RimOf(Vector3 head) const {
        const engine::Node& camera = *_view.camera.GetNode();
        std::vector<Vector3> rim;
        for (float turn = 0; turn < 360; turn += 45)
            rim.push_back(head + _pin.HeadRadius() * (engine::AngleAxis(turn, camera.ForwardAxis()) * camera.UpAxis()));
        return rim;
    }
    struct Extent {
        float middle = 0, width = 0;
    };
    // The bone along a line through the place, in whatever depth.
    Extent Across(Vector2 way) const {
        constexpr float Far = 200;  // in the world
        constexpr int Slices = 10;
        const engine::Node& camera = *_view.camera.GetNode();
        const Vector2 along = glm::normalize(way);
        const Vector3 line = along.x * camera.RightAxis() + along.y * camera.UpAxis();
        const Vector3 foot = _pin.GetNode()->Position(), eye = _view.Eye();
        float from = 0, to = 0;
        for (int slice = 0; slice < Slices; ++slice) {
            const float depth = engine::Lerp(_nearest, _farthest, (slice + 0.5f) / Slices);
            const Vector3 inside = eye + (foot - eye) * depth / glm::dot(foot - eye, camera.ForwardAxis());
            if (const auto back = engine::Rays::CastShapes(_shapes, {inside - Far * line, line}))
                from = std::min(from, glm::dot(WayTo(back->hitPoint), along));
            if (const auto front = engine::Rays::CastShapes(_shapes, {inside + Far * line, -line}))
                to = std::max(to, glm::dot(WayTo(front->hitPoint), along));
        }
        return {(from + to) / 2, to - from};
    }
    bool IsPastMiddle(Vector2 way) const {
        const float length = glm::length(way);
        if (length < Clearly) return false;
        const Extent bone = Across(way);
        return bone.width > Narrow && bone.middle > Clearly && length > bone.middle;
    }
    bool IsOverAnotherBone(Vector3 head) const {
        const Vector3 eye = _view.Eye();
        const auto hit = engine::Rays::CastModel({eye, engine::Normalize(head - eye)}, engine::Infinity, BodyLayers);
        const ModelObjectPtr below = hit ? BodyModelManager::Instance().FindBy(hit->hitObject.Get()) : nullptr;
        return below && below != _bone && below->GetParentSystemType() == BodySystemsType::Skeletal;
    }

    const View& _view;
    const LandmarkPin& _pin;
    const std::vector<Vector2> _heads;  // that have their places
    const ModelObjectPtr _bone;
    const engine::RayShapes _shapes;  // of the bone
    Vector2 _place;
    std::vector<Vector2> _others;                      // ways to other pins' places
    float _nearest = engine::Infinity, _farthest = 0;  // depth of the bone
};

// Away from the middle of the bone, else to the other side, else up or down. Towards the viewer the head stays near its
// place; that of a chosen pin behind the bone has to look out from there.
std::vector<Vector3> WaysAside(const View& view, const LandmarkPin& pin, const Surroundings& around) {
    constexpr float FromBehind = 80;  // degrees from the line to the viewer
    const engine::Node& camera = *view.camera.GetNode();
    const Vector3 foot = pin.GetNode()->Position(), toEye = engine::Normalize(view.Eye() - foot);
    const float middle = around.ToMiddle();
    const bool isLeft = std::abs(middle) > Clearly ? middle > 0 : around.WayTo(foot + pin.OutOfBone()).x < 0;
    const float most = pin.IsSeenFrom(view.Eye()) ? pin.HighlightedRotation : FromBehind;
    std::vector<Vector3> ways;
    for (const float lean : {most, most / 2})
        for (const float turn : {0, 30, -30, 180, 150, -150, 60, -60, 120, -120, 90, -90}) {
            const Vector3 aside = engine::AngleAxis(turn, toEye) * (isLeft ? -camera.RightAxis() : camera.RightAxis());
            ways.push_back(engine::Normalize(toEye + std::tan(glm::radians(lean)) * aside));
        }
    if (!pin.IsHighlighted()) ways.push_back(toEye);
    return ways;
}

// How well a head stands there; 0: not at all. Beside a chosen pin no other is seen, so its head may rather stand near
// the place of another than hide its own.
float MeritOf(const LandmarkPin& pin, const Surroundings& around, Vector3 head) {
    constexpr float BesideOthers = 2;
    const bool leavesPlaceFree = !pin.IsHighlighted() || glm::length(around.WayTo(head)) > ClearOfHead;
    const bool isOwn = around.IsOwn(head), isClear = around.IsClear(head);
    const bool isAlone = !around.IsOverAnotherHead(head);
    if (leavesPlaceFree && isOwn && isClear && isAlone) return around.IsOverItsBone(head) ? OverItsBone : BestMerit;
    if (leavesPlaceFree && isOwn) return BestMerit - 1;
    const float apart = around.ToNearestOther(head);
    if (leavesPlaceFree && isClear && pin.IsHighlighted() && apart > HeadRadius) return BesideOthers - 1 / apart;
    return isOwn ? BesideOthers - 1 : 0;
}

Vector3 WayOf(const View& view, const LandmarkPin& pin, const std::vector<Foot>& seen,
              const std::vector<Vector2>& heads) {
    const Surroundings around(view, pin, seen, heads);
    const Vector3 foot = pin.GetNode()->Position();
    const auto headAt = [&](Vector3 way) { return foot + pin.Length() * way; };
    std::vector<Vector3> ways = WaysAside(view, pin, around);
    if (pin.IsHighlighted()) ways.insert(ways.begin(), pin.OutOfBone());
    std::erase_if(ways, [&](Vector3 way) { return !around.IsOpen(headAt(way)); });
    if (!pin.IsHighlighted()) ways.insert(ways.begin(), pin.OutOfBone());
    Vector3 best = engine::Normalize(view.Eye() - foot);
    float most = 0;
    for (const Vector3 way : ways) {
        if (most == BestMerit) break;
        if (most == OverItsBone && around.IsOverItsBone(headAt(way))) continue;
        const float merit = MeritOf(pin, around, headAt(way));
        if (merit > most) most = merit, best = way;
    }
    return best;
}

// A pin behind the bone points out of it there. Its head may look out past the edge, but not through the bone, nor cut
// by it, nor where it would seem to mean something else.
bool LooksOutWell(const View& view, const LandmarkPin& pin, const std::vector<Foot>& seen) {
    const Surroundings around(view, pin, seen);
    const Vector3 head = pin.GetNode()->Position() + pin.Length() * pin.OutOfBone();
    return around.IsWhollyCovered(head) || (pin.IsSeenFrom(head) && around.IsOwn(head) && around.IsClear(head));
}

}  // namespace

void Arrange(const std::vector<engine::Ref<LandmarkPin>>& pins) {
    const engine::Camera* camera = GlobalState::MainCamera();
    const engine::Canvas* canvas = MainCanvas();
    if (!camera) return;
    const View view{*camera, canvas ? canvas->ScaleFactor() : 1};
    std::vector<Foot> seen;
    for (const LandmarkPin* pin : pins)
        if (pin && pin->IsSeenFrom(view.Eye())) seen.push_back({pin, view.Of(pin->GetNode()->Position())});
    std::vector<Vector2> heads;
    for (LandmarkPin* pin : pins) {
        if (!pin || (pin->IsThereSelection() && !pin->IsHighlighted())) continue;
        const bool isBehind = !pin->IsHighlighted() && std::ranges::find(seen, pin, &Foot::pin) == seen.end();
        const Vector3 way = isBehind ? pin->OutOfBone() : WayOf(view, *pin, seen, heads);
        pin->PointTo(way);
        pin->SetIsAway(isBehind && !LooksOutWell(view, *pin, seen));
        if (!isBehind) heads.push_back(view.Of(pin->GetNode()->Position() + pin->Length() * way));
    }
}

}  // namespace atlas::PinHeads
