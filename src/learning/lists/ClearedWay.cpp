#include "learning/lists/ClearedWay.h"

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
        if (object->IsFinalBodyObject() && IsBone(object) && !object->IsHiddenType() && mayStepAside(object))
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
        if (object->IsFaded()) ChapterDisplay::SetType(*object, SelectionType::Default);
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

// The one that covers most of it goes first. Nothing disappears: what is joined to it would end in the air, and an
// organ would be torn. Bones fade all alike, where it isn't one of them.
void ClearedWay::Clear(const ModelObjectList& chosen, const MayStepAside& mayStepAside) {
    constexpr float Most = 0.7f, Half = 0.5f, Little = 0.15f;
    constexpr int Steps = 30;
    if (ChapterDisplay::IsIsolated()) return;
    PutBack();
    const bool isOfBones = std::ranges::any_of(chosen, &IsBone);
    for (int step = 0; step < Steps; ++step) {
        Covers covers = CoversOf(chosen, GlobalState::GetMainCameraPosition());
        const float seen = ShareSeen(covers);
        if (seen >= Most) return;
        std::erase_if(covers, [&](const auto& cover) {
            return !mayStepAside(cover.first) || (cover.second < Little && seen >= Half);
        });
        if (covers.empty()) return;
        const ModelObjectPtr most = std::ranges::max_element(covers, {}, &Covers::value_type::second)->first;
        Fade(IsBone(most) && !isOfBones ? ShownBones(mayStepAside) : ModelObjectList{most});
    }
}

void ClearedWay::Fade(const ModelObjectList& objects) {
    for (const ModelObjectPtr& object : objects) {
        ChapterDisplay::SetType(*object, SelectionType::Fade);
        _aside.push_back(object);
    }
}

}  // namespace atlas
