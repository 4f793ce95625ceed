#include "learning/lists/ClearedWay.h"

#include "common/GlobalState.h"
#include "interaction/camera/CameraController.h"
#include "interaction/camera/ClearSide.h"
#include "learning/lists/ChapterDisplay.h"

namespace atlas {

void ClearedWay::Keep(ModelObjectList chosen, MayStepAside mayStepAside) {
    for (const ModelObjectPtr& object : _aside) ChapterDisplay::Reveal(*object);
    End();
    if (!chosen.empty())
        _doWatch = engine::RoutineRunner::Start(Watch(std::move(chosen), std::move(mayStepAside)), &_list);
}

void ClearedWay::End() {
    _doWatch.Stop();
    _aside.clear();
}

engine::Routine ClearedWay::Watch(ModelObjectList chosen, MayStepAside mayStepAside) {
    bool wasMoving = true;
    while (true) {
        const bool isMoving = CameraController::IsAnythingMoving();
        if (wasMoving && !isMoving) Clear(chosen, mayStepAside);
        wasMoving = isMoving;
        co_await engine::NextFrame();
    }
}

// The one that covers most of it goes first.
void ClearedWay::Clear(const ModelObjectList& chosen, const MayStepAside& mayStepAside) {
    constexpr float Most = 0.6f;
    while (!ChapterDisplay::IsIsolated()) {
        Covers covers = CoversOf(chosen, GlobalState::GetMainCameraPosition());
        if (ShareSeen(covers) >= Most) return;
        std::erase_if(covers, [&](const auto& cover) { return !mayStepAside(cover.first); });
        if (covers.empty()) return;
        const ModelObjectPtr worst = std::ranges::max_element(covers, {}, &Covers::value_type::second)->first;
        ChapterDisplay::SetType(*worst, SelectionType::Hide);
        _aside.push_back(worst);
    }
}

}  // namespace atlas
