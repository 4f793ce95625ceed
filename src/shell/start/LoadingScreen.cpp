#include "shell/start/LoadingScreen.h"

#include "body/looks/QualityManager.h"
#include "engine/app/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/ui/Canvas.h"

namespace atlas {

namespace {

constexpr float EmptyBar = 0.1f;
constexpr float BarSpeed = 0.5f;  // full lengths in a second
constexpr int BehindPanels = -1;  // some of which cover the whole screen

}  // namespace

void LoadingScreen::OnCreated() {
    _startSize = BarLength();
    _targetHeight = EmptyBar * _startSize;
    SetBarLength(_targetHeight);
}

float LoadingScreen::BarLength() const { return _loadingBar ? _loadingBar->LocalScale().x : 1; }

void LoadingScreen::SetBarLength(float length) {
    if (!_loadingBar) return;
    const engine::Vector3 scale = _loadingBar->LocalScale();
    _loadingBar->SetLocalScale({length, scale.y, scale.z});
}

void LoadingScreen::KeepPicture(std::size_t index) {
    for (std::size_t i = 0; i < _images.size(); ++i)
        if (i != index && _images[i]) _images[i]->Destroy();
}

void LoadingScreen::KeepRandomPicture() {
    if (!_images.empty())
        KeepPicture(static_cast<std::size_t>(engine::Random::Int(0, static_cast<int>(_images.size()))));
}

// The box needs its button, and its ground where the body may have been seen already.
void LoadingScreen::Fail(std::string_view reason) {
    _canvasGroup->SetInteractable(true);
    _canvasGroup->SetBlocksPointers(true);
    if (_cover) _cover->SetAlpha(1);
    NoteError(reason);
    ShowError();
}

void LoadingScreen::GiveUp(std::string_view reason) {
    auto* screen = engine::FindFirst<LoadingScreen>();
    if (!screen) return engine::LogError(reason);
    if (HasFailed()) return;  // the first reason is the true one
    screen->StopAllRoutines();
    screen->Fail(reason);
    engine::SceneManager::Unload(QualityManager::GetModelSceneName());
}

// Null when it cannot even begin.
std::shared_ptr<engine::SceneLoad> LoadingScreen::StartLoading() {
    try {
        return _loadingController->LoadScene([this] {
            if (HasFailed()) return;
            StartRoutine(DoUncover());
            StartRoutine(DoFinishLoad());
        });
    } catch (const std::exception& error) {
        Fail(error.what());
        return nullptr;
    }
}

engine::Routine LoadingScreen::LoadModelScene() {
    _canvasGroup->SetInteractable(false);  // it covers the body, and hears nothing itself
    StartRoutine(DoFill());
    const std::shared_ptr<engine::SceneLoad> load = StartLoading();
    if (!load) co_return;
    while (!load->IsDone()) {
        _targetHeight = (load->Progress() * (1 - EmptyBar) + EmptyBar) * _startSize;
        co_await engine::NextFrame();
    }
    if (load->Failed())
        Fail(load->Error());
    else
        _targetHeight = _startSize;
}

engine::Routine LoadingScreen::DoFill() {
    const float speed = BarSpeed * _startSize;
    while (true) {
        const float step = speed * engine::Clock::FrameTime();
        const float rest = _targetHeight - BarLength();
        SetBarLength(std::abs(rest) <= step ? _targetHeight : BarLength() + std::copysign(step, rest));
        co_await engine::NextFrame();
    }
}

// The user sees the body, and may touch it from now on: nobody has to wait for the bar. The first frame of the body
// takes long, and does not count.
engine::Routine LoadingScreen::DoUncover() {
    constexpr float Duration = 0.15f;
    _canvasGroup->SetBlocksPointers(false);
    if (!_cover) co_return;
    co_await engine::NextFrame();
    for (float elapsed = 0; elapsed < Duration; elapsed += std::min(engine::Clock::FrameTime(), Duration / 3)) {
        _cover->SetAlpha(1 - elapsed / Duration);
        co_await engine::NextFrame();
    }
    _cover->SetAlpha(0);
    if (auto* canvas = _canvasGroup->GetNode()->Get<engine::Canvas>()) canvas->SetOrder(BehindPanels);
}

engine::Routine LoadingScreen::DoFinishLoad() {
    co_await engine::Until([this] { return std::abs(BarLength() - _startSize) <= 1e-6f * std::abs(_startSize); });
    const float start = engine::Clock::TimeSinceSceneLoad();
    while (true) {
        const float elapsed = engine::Clock::TimeSinceSceneLoad() - start;
        if (elapsed >= SceneTransitionDuration) break;
        _canvasGroup->SetAlpha(1 - elapsed / SceneTransitionDuration);
        co_await engine::NextFrame();
    }
    _canvasGroup->SetAlpha(0);
    engine::SceneManager::Unload(_sceneToUnloadName);
}

}  // namespace atlas
