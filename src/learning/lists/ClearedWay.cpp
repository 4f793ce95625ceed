#include "learning/lists/ClearedWay.h"

#include "body/looks/Sight.h"
#include "body/model/BodyModelManager.h"
#include "common/GlobalState.h"
#include "engine/app/Clock.h"
#include "interaction/camera/CameraController.h"
#include "interaction/camera/ClearSide.h"
#include "interaction/camera/ScenePose.h"
#include "learning/lists/ChapterDisplay.h"

namespace atlas {

namespace {

bool IsBone(const ModelObjectPtr& object) { return object->GetParentSystemType() == BodySystemsType::Skeletal; }

ModelObjectList ShownBones(const ClearedWay::MayStepAside& mayStepAside) {
    ModelObjectList bones;
    for (const auto& [id, object] : BodyModelManager::Instance().GetBodyModel().ModelObjects)
        if (object->IsFinalBodyObject() && IsBone(object) && Sight::Shows(*object) && mayStepAside(object))
            bones.push_back(object);
    return bones;
}

}  // namespace

void ClearedWay::Keep(ModelObjectList chosen, MayStepAside mayStepAside) {
    PutBack();
    End();
    if (!chosen.empty())
        _doWatch = engine::RoutineRunner::Start(Watch(std::move(chosen), std::move(mayStepAside)), &_list);
}

void ClearedWay::End() {
    _doWatch.Stop();
    _aside.clear();
}

void ClearedWay::PutBack() {
    for (const ModelObjectPtr& object : std::exchange(_aside, {}))
        if (object->IsHidden() || object->IsFaded()) ChapterDisplay::SetType(*object, SelectionType::Default);
}

engine::Routine ClearedWay::Watch(ModelObjectList chosen, MayStepAside mayStepAside) {
    constexpr float AtRest = 0.15f;  // seconds; turns by hand stop now and then
    SceneSetup pose;
    float resting = 0;
    while (true) {
        const float before = resting;
        const bool isMoving = CameraController::IsAnythingMoving() || !IsPresent(pose);
        resting = isMoving ? 0 : before + engine::Clock::FrameTime();
        if (before < AtRest && resting >= AtRest) Clear(chosen, mayStepAside);
        pose = PresentPose();
        co_await engine::NextFrame();
    }
}

// The one that covers most of it goes first. What holds on to bones would float without them, so these only fade, and
// all of them alike.
void ClearedWay::Clear(const ModelObjectList& chosen, const MayStepAside& mayStepAside) {
    constexpr float Most = 0.6f;
    if (ChapterDisplay::IsIsolated()) return;
    PutBack();
    const bool isOfBones = std::ranges::any_of(chosen, &IsBone);
    while (true) {
        Covers covers = CoversOf(chosen, GlobalState::GetMainCameraPosition());
        if (ShareSeen(covers) >= Most) return;
        std::erase_if(covers, [&](const auto& cover) { return !mayStepAside(cover.first); });
        if (covers.empty()) return;
        if (!isOfBones) std::erase_if(covers, [](const auto& cover) { return IsBone(cover.first); });
        if (covers.empty()) return StepAside(ShownBones(mayStepAside), SelectionType::Fade);
        StepAside({std::ranges::max_element(covers, {}, &Covers::value_type::second)->first}, SelectionType::Hide);
    }
}

void ClearedWay::StepAside(const ModelObjectList& objects, SelectionType how) {
    for (const ModelObjectPtr& object : objects) {
        ChapterDisplay::SetType(*object, how);
        _aside.push_back(object);
    }
}

}  // namespace atlas
