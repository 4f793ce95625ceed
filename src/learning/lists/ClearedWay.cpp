/*
 * Fades what hides the chosen structure from the camera, and restores it later. Keep starts the
 * routine Watch, which waits until the camera rests and then calls Clear; that measures the
 * covers, fades the largest with what belongs to it, and measures again. _aside lists what has
 * been faded, so that PutBack can undo it before a new attempt.
 */
#include "learning/lists/ClearedWay.h"

#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "common/ObjectIds.h"
#include "engine/render/MeshRenderer.h"
#include "interaction/camera/CameraController.h"
#include "interaction/camera/ClearSide.h"
#include "interaction/camera/ObjectZoomer.h"
#include "learning/lists/ChapterDisplay.h"

namespace atlas {

namespace {

bool IsBone(const ModelObjectPtr& object) { return object->GetParentSystemType() == BodySystemsType::Skeletal; }

// Hidden bones are left out, since the type Fade would replace their hidden one.
ModelObjectList OtherBones(const ModelObjectList& chosen) {
    ModelObjectList bones;
    for (const auto& [id, object] : BodyModelManager::Instance().GetBodyModel().ModelObjects)
        if (object->IsFinalBodyObject() && IsBone(object) && !object->IsHiddenType() && !Contains(chosen, object))
            bones.push_back(object);
    return bones;
}

// It hides nothing for good, and without a vessel its branches would begin in the air.
bool IsSlender(const ModelObject& object) {
    constexpr float MostGirth = 4, MostShareOfLength = 0.25f;  // cm
    float surface = 0, length = 0;
    for (const auto& renderer : object.GetRenderers()) {
        const auto* shape = dynamic_cast<const engine::MeshRenderer*>(renderer.Get());
        if (!shape || !shape->SharedMesh()) continue;
        const std::vector<engine::Vector3>& points = shape->SharedMesh()->Positions();
        const std::vector<unsigned> corners = shape->SharedMesh()->Triangles();
        for (std::size_t i = 0; i + 2 < corners.size(); i += 3) {
            const engine::Vector3 a = points[corners[i]], b = points[corners[i + 1]], c = points[corners[i + 2]];
            surface += glm::length(glm::cross(b - a, c - a)) / 2;
        }
        length += 2 * glm::length(shape->WorldBounds().extents);
    }
    // Surface divided by length is the mean girth. At length 10 the limit is min(4, 2.5) = 2.5, so
    // a surface under 25 is slender; from length 16 on the 4 decides. Without a mesh both are 0,
    // and 0 < 0 says no.
    return surface < std::min(MostGirth, MostShareOfLength * length) * length;
}

// Before what lies in the middle, half a pair would look like a defect of the body.
ModelObjectList WithTwin(const ModelObjectPtr& cover, const ModelObjectList& chosen) {
    const auto isInMiddle = [](const ModelObjectPtr& object) {
        return object->BodyPosition() == BodyObjectPosition::Center;
    };
    const ModelObjectPtr twin =
        BodyModelManager::Instance().FindBy(GetMirroredObjectId(cover->ObjectId(), cover->IsCloned()));
    const bool goesAlong =
        twin && !twin->IsHiddenType() && !Contains(chosen, twin) && std::ranges::all_of(chosen, isInMiddle);
    return goesAlong ? ModelObjectList{cover, twin} : ModelObjectList{cover};
}

bool IsOfOneGroup(const ModelObject& one, const ModelObject& other) {
    return one.GetParentSystemType() == other.GetParentSystemType() && one.Texts()->Parent == other.Texts()->Parent;
}

// The tendon of muscles that fade would stand there like a plank.
ModelObjectList WithItsGroup(const ModelObjectPtr& cover, const Covers& covers, const ModelObjectList& chosen) {
    constexpr float Noticeable = 0.03f;
    ModelObjectList group = WithTwin(cover, chosen);
    const auto isOfIt = [&](const ModelObjectPtr& object) { return IsOfOneGroup(*object, *cover); };
    // Where a chosen structure belongs to the group itself, its other members stay. So nothing
    // chosen can get in through the loop below.
    if (std::ranges::any_of(chosen, isOfIt)) return group;
    for (const auto& [other, share] : covers)
        if (share >= Noticeable && isOfIt(other) && !Contains(group, other)) group.push_back(other);
    return group;
}

}  // namespace

// PutBack must come before End, which empties _aside and would leave nothing to restore. With an
// empty list it only restores and stops.
void ClearedWay::Keep(ModelObjectList chosen) {
    PutBack();
    End();
    if (!chosen.empty()) _doWatch = engine::RoutineRunner::Start(Watch(std::move(chosen)), &_list);
}

void ClearedWay::End() {
    _doWatch.Stop();
    _aside.clear();
}

// What has got another type since keeps it; only what is still faded returns to Default.
void ClearedWay::PutBack() {
    for (const ModelObjectPtr& object : std::exchange(_aside, {}))
        if (object->IsFaded()) ChapterDisplay::SetType(*object, SelectionType::Default);
}

engine::Routine ClearedWay::Watch(ModelObjectList chosen) {
    // Empty at first, so the first frame at rest counts as a new flight; after that only a changed
    // count does.
    std::optional<int> flights;
    while (true) {
        co_await engine::NextFrame();
        if (CameraController::IsAnythingMoving() || flights == ObjectZoomer::FlightCount()) continue;
        flights = ObjectZoomer::FlightCount();
        Clear(chosen);
    }
}

// The one that covers most of it goes first. Nothing disappears: what is joined to it would end in the air, and an
// organ would be torn. Bones fade all alike, where it isn't one of them.
void ClearedWay::Clear(const ModelObjectList& chosen) {
    constexpr float Most = 0.7f, Half = 0.5f, Little = 0.15f;
    constexpr int Steps = 30;
    if (ChapterDisplay::IsIsolated()) return;
    // From the new place of the camera other objects may be in the way, so each attempt starts
    // with the earlier ones restored.
    PutBack();
    const bool isOfBones = std::ranges::any_of(chosen, &IsBone);
    // A round fades one cover with its company and measures again; the bound ends the loop even if
    // the shares never change.
    for (int step = 0; step < Steps; ++step) {
        const Covers all = CoversOf(chosen, GlobalState::GetMainCameraPosition());
        const float seen = ShareSeen(all);
        if (seen >= Most) return;
        float byBones = 0;
        for (const auto& [cover, share] : all) byBones += IsBone(cover) ? share : 0;
        Covers covers = all;
        // With 0.6 seen, a cover of 0.1 stays, as it is below Little. With 0.4 seen it goes,
        // unless it is a bone that would take all bones along: then the bones together must reach
        // 0.15.
        std::erase_if(covers, [&](const auto& cover) {
            const bool takesAllBones = IsBone(cover.first) && !isOfBones;
            const bool isWorthIt = cover.second >= Little || (seen < Half && (!takesAllBones || byBones >= Little));
            return Contains(chosen, cover.first) || !isWorthIt || IsSlender(*cover.first);
        });
        if (covers.empty()) return;
        const ModelObjectPtr most = std::ranges::max_element(covers, {}, &Covers::value_type::second)->first;
        Fade(IsBone(most) && !isOfBones ? OtherBones(chosen) : WithItsGroup(most, all, chosen));
    }
}

void ClearedWay::Fade(const ModelObjectList& objects) {
    for (const ModelObjectPtr& object : objects) {
        ChapterDisplay::SetType(*object, SelectionType::Fade);
        _aside.push_back(object);
    }
}

}  // namespace atlas
