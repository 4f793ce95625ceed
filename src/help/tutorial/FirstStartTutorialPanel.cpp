/*
 * Runs the help as a row of pages in a scroll view, with _index as the page that counts and the
 * scroll position derived from it. Buttons and swipes go through TurnTo, which limits the page,
 * refreshes the buttons and starts the scrolling. Opening and closing go through the help flag,
 * whose follower calls Show or closes the panel. Initialize must choose the beginning before it
 * localizes, since the start text depends on _skipIndex.
 */
#include "help/tutorial/FirstStartTutorialPanel.h"

#include "common/GlobalState.h"
#include "common/Tracking.h"
#include "engine/app/Clock.h"
#include "engine/app/Device.h"
#include "engine/input/SwipeDetector.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "interaction/EscapeKey.h"
#include "state/FollowState.h"
#include "state/UIStateManager.h"
#include "ui/theme/TextDecorator.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(FirstStartTutorialPanel);

namespace {

constexpr float ScrollSeconds = 0.25f;
constexpr float ResizeDelay = 0.05f;

bool IsHelpOpen() { return UIStateManager::Instance().CurrentState().IsHelpPanelOpen(); }

// The click toggles the flag, so asking for a state that already holds must not click.
void SetHelpOpen(bool isOpen) {
    if (IsHelpOpen() != isOpen) UIStateManager::Instance().ClickedOnHelpButton();
}

void Leave() { SetHelpOpen(false); }

}  // namespace

// --- set-up ---

void FirstStartTutorialPanel::Initialize() {
    ChooseBeginning();
    Localize();
    LocalizationManager::Instance().RegisterLocalizable(this);
    // Dragging would move the content without changing _index; swipes arrive through OnSwipe
    // instead.
    _scrollRect->SetDraggable(false);
    ResizeContent();
    WireButtons();
    FollowFlags();
    engine::SwipeDetector::OnSwipe().Add(this, &FirstStartTutorialPanel::OnSwipe);
    GlobalState::OnResolutionChange().Add(
        this, [this](const DeltaResolution&) { Delay(ResizeDelay, [this] { ResizeContent(); }); });
}

void FirstStartTutorialPanel::OnDestroyed() { LocalizationManager::Instance().UnregisterLocalizable(this); }

bool FirstStartTutorialPanel::ShouldOpenOnStart() { return GlobalState::IsFirstTimeRun(); }

// An update whose version is not listed has nothing new to tell.
void FirstStartTutorialPanel::ChooseBeginning() {
    // The place in the list is the number of features to pass over. If the running version stands
    // third, _skipIndex is 2, and with a language page Next leads to page 3 + 2 = 5. The first
    // version listed gives 0 and keeps the default start text, but its introduction is still
    // shown.
    const auto version = std::ranges::find(_contentImageVersions, engine::Device::Facts().version);
    const bool isUpdate = !ShouldOpenOnStart() && GlobalState::IsFirstTimeVersionRun();
    const bool hasNews = isUpdate && version != _contentImageVersions.end();
    _shownAlready = !ShouldOpenOnStart() && !hasNews;
    _skipIndex = hasNews ? static_cast<int>(version - _contentImageVersions.begin()) : 0;
}

void FirstStartTutorialPanel::Localize() {
    SetText(_startText, _skipIndex > 0
                            ? engine::Format(Localized(_startingWhatsNewText), engine::Device::Facts().version)
                            : Localized(_startingDefaultText));
}

void FirstStartTutorialPanel::WireButtons() {
    BindClick(_languageNextButton, this, [this] { TurnTo(1); });
    // Leads to the last introduction page: 2 with a language page, 1 without.
    BindClick(_nextIntroductionButton, this, [this] { TurnTo(FirstFeature() - 1); });
    BindClick(_nextButton, this, [this] {
        // The buttons over the features stay hidden during the introduction, and appear on leaving
        // it.
        EnableButtons(true);
        TurnTo(FirstFeature() + _skipIndex);
    });
    BindClick(_nextFeatureButton, this, [this] { IsOnLastPage() ? Leave() : TurnTo(_index + 1); });
    for (int page = FirstFeature(); const auto& button : _pageButtons)
        BindClick(button, this, [this, page = page++] { TurnTo(page); });
    for (const auto& button : {_skipIntroductionButton, _skipButton, _skipFeaturesButton, _closeButton})
        BindClick(button, this, &Leave);
    HandleEscape(this, &Leave);
}

void FirstStartTutorialPanel::FollowFlags() {
    FollowFlag(this, UIFlag::IsHelpPanelOpen, [this](bool isOpen) {
        if (isOpen) return Show();
        ClosePanel([this] { OnClose(); });
    });
    FollowFlag(this, UIFlag::IsLanguagePanelOpen, [this](bool isOpen) {
        // The exchange stands last, so _opened is set only when the other conditions hold and the
        // help really opens. Closing the language panel again in this run does not reopen it.
        if (!isOpen && ShouldOpenOnStart() && !std::exchange(_opened, true)) SetHelpOpen(true);
    });
    // The welcome panel asks by a flag of its own.
    FollowFlag(this, UIFlag::IsTutorialPanelOpen, [](bool isAsked) {
        // The flag is a request: the second click takes it back, so that it can be made again.
        if (!isAsked) return;
        UIStateManager::Instance().ClickedOnTutorialButton();
        SetHelpOpen(true);
    });
}

// --- coming and going ---

void FirstStartTutorialPanel::Show() {
    SendAnalyticsEvent("Help Menu Opened");
    // Uses up the introduction: a first showing on a first run begins at page 0, the next one in
    // the same run at the first feature.
    _isIntroduction = !std::exchange(_shownAlready, true);
    _index = _isIntroduction ? 0 : FirstFeature();
    EnableButtons(!_isIntroduction);
    RefreshButtons();
    ShowPanel();
    ResizeContent();
}

// _index may stay as it is, because Show chooses it anew.
void FirstStartTutorialPanel::OnClose() {
    _scrollRect->SetHorizontalPosition(0);
    EnableButtons(false);
}

void FirstStartTutorialPanel::EnableButtons(bool areEnabled) {
    _buttons->SetAlpha(areEnabled ? 1 : 0);
    _buttons->SetInteractable(areEnabled);
    _buttons->SetBlocksPointers(areEnabled);
}

void FirstStartTutorialPanel::RefreshButtons() {
    // The dots count from the first feature, so none is selected during the introduction.
    for (int page = FirstFeature(); const auto& dot : _pageButtonImages)
        dot->SetColor(page++ == _index ? _selectedColor : _normalColor);
    SetActive(_skipFeaturesButton, _isIntroduction && !IsOnLastPage());
    if (_nextFeatureButton)
        SetTextKey(_nextFeatureButton->GetNode()->GetBelow<engine::Label>(true),
                   IsOnLastPage() ? "Button_Done" : "Button_Next");
}

// --- pages ---

int FirstStartTutorialPanel::PageCount() const {
    return static_cast<int>(_scrollRect->Content()->GetNode()->Children().size());
}

float FirstStartTutorialPanel::PositionOfPage() const {
    // Maps the pages to 0 to 1: page 2 of five, counted from 0, lies at 2 / 4 = 0.5. The lower
    // bound of 1 prevents a division by zero with a single page.
    return engine::Clamp01(static_cast<float>(_index) / static_cast<float>(std::max(PageCount() - 1, 1)));
}

void FirstStartTutorialPanel::OnSwipe(int direction) {
    // Swipes do nothing in the introduction, nor while a scroll is running. Below, the lower limit
    // keeps them from going back into it, and TurnTo sets the upper one.
    if (!IsShown() || _index < FirstFeature() || _scroll.IsRunning()) return;
    TurnTo(std::max(_index + direction, FirstFeature()));
}

void FirstStartTutorialPanel::TurnTo(int page) {
    // The maximum comes last: without pages the minimum is -1, and _index must still be 0.
    _index = std::max(std::min(page, PageCount() - 1), 0);
    RefreshButtons();
    // Two routines at once would both set the position.
    _scroll.Stop();
    _scroll = StartRoutine(DoScrollToPosition(PositionOfPage()));
}

engine::Routine FirstStartTutorialPanel::DoScrollToPosition(float position) {
    const float from = _scrollRect->HorizontalPosition();
    const float start = engine::Clock::TimeSinceSceneLoad();
    // Starts from where the content stands, so an interrupted scroll goes on without a jump. After
    // 0.125 of the 0.25 seconds the share is 0.5. A late frame can pass 1, hence the exact
    // position after the loop.
    for (float share = 0; share < 1 && !engine::Approximately(from, position);) {
        _scrollRect->SetHorizontalPosition(engine::Lerp(from, position, share));
        co_await engine::NextFrame();
        share = (engine::Clock::TimeSinceSceneLoad() - start) / ScrollSeconds;
    }
    _scrollRect->SetHorizontalPosition(position);
}

void FirstStartTutorialPanel::ResizeContent() {
    _scroll.Stop();
    engine::RectTransform& content = *_scrollRect->Content();
    // Gives each page the viewport's width: 8 pages in a viewport of 400 make 3200. The position
    // is then set again, without scrolling, to keep the current page in view.
    content.SetSizeDelta({_scrollRect->Viewport()->Width() * static_cast<float>(PageCount()), content.SizeDelta().y});
    _scrollRect->SetHorizontalPosition(PositionOfPage());
}

}  // namespace atlas
