/*
 * When a drag ends, picks the page to rest on and stores its scroll position as the target, which
 * OnUpdate then approaches frame by frame. The page buttons follow the current page.
 */
#include "ui/widgets/ScrollRectHorizontalPager.h"

#include "engine/app/Clock.h"
#include "engine/ui/EventTrigger.h"
#include "engine/ui/ScrollView.h"

namespace atlas {

REGISTER_CLASS(ScrollRectHorizontalPager);

void ScrollRectHorizontalPager::OnStart() {
    if (!_scrollRect) _scrollRect = Get<engine::ScrollView>();
    if (!_eventTrigger) _eventTrigger = GetNode()->GetOrAdd<engine::EventTrigger>();
    _eventTrigger->OnDragEnded.Add(this, [this](const engine::PointerData&) { SnapToPage(); });
    // Without a target OnUpdate leaves the view alone, so it does not pull against the finger.
    _eventTrigger->OnDragBegan.Add(this, [this](const engine::PointerData&) { _targetScroll.reset(); });
    ShowPageButtons();
}

void ScrollRectHorizontalPager::ShowPageButtons() {
    for (std::size_t i = 0; i < _pageButtons.size(); ++i)
        if (_pageButtons[i]) _pageButtons[i]->SetActive(static_cast<int>(i) == _currentPage);
}

void ScrollRectHorizontalPager::OnUpdate() {
    if (!_targetScroll || !_scrollRect) return;
    // Covers a part of the remaining way each frame, so the movement slows down towards the
    // target.
    const float part = engine::Clock::FrameTime() * static_cast<float>(_scrollToSpeed);
    _scrollRect->SetHorizontalPosition(engine::Lerp(_scrollRect->HorizontalPosition(), *_targetScroll, part));
}

void ScrollRectHorizontalPager::SnapToPage() {
    constexpr float SecondsAhead = 0.01f;
    // One page would make the divisor of the target zero.
    if (!_scrollRect || _pageCount < 2) return;
    const float place = _scrollRect->HorizontalPosition() - SecondsAhead * _scrollRect->Velocity().x;
    const float step = engine::Clamp01(place) * static_cast<float>(_pageCount) - static_cast<float>(_currentPage);
    // Moves one page at most: from page 0 of 4, a place of 0.9 gives a step of 3.6, rounded to 4
    // and cut to 1, so the target is 1/3.
    _currentPage = std::clamp(_currentPage + std::clamp(engine::RoundToInt(step), -1, 1), 0, _pageCount - 1);
    _targetScroll = static_cast<float>(_currentPage) / static_cast<float>(_pageCount - 1);
    ShowPageButtons();
}

}  // namespace atlas
