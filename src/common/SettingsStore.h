// The one place that knows the keys of the values kept between runs. A flag counts as set when its key exists, whatever
// value it holds.
#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "common/QualityLevel.h"
#include "common/saved/BookmarkFolders.h"
#include "engine/base/Maths.h"
#include "engine/base/Text.h"

namespace atlas::SettingsStore {

// 1 when none is stored; that 1 is then stored.
int GetSelectedLanguageIndex();
void SetSelectedLanguageIndex(int index);

void CreateFirstTime();
void ClearFirstTime();
bool HasFirstTimeRun();
void CreateCurrentVersion();
void ClearCurrentVersion();
bool HasCurrentVersionRun();

void CreateSeenFeature(std::string_view feature);
bool HasUserSeenFeature(std::string_view feature);

bool GetRatePanelShown();
void SetRatePanelShown();
bool GetDontShowRatePanel();
void SetDontShowRatePanel();

bool HasCurrentQuality();
QualityLevel GetCurrentQuality();  // Extreme when none is stored
void SetCurrentQuality(QualityLevel quality);

bool HasFeedbackHelpShown();
void SetFeedbackHelpShown();

engine::OptionalText GetStyleName();
void SetStyleName(std::string_view styleName);

// None when never stored, and when the stored text cannot be read.
std::optional<EPosterFilter> GetEPostersFilter();
void SetEPostersFilter(const EPosterFilter& filter);
// The window in which the pictures of a scene were laid out, where its file is too old to tell.
std::optional<engine::Vector2> GetScreenOf(std::string_view scene);

std::optional<BookmarkStructureFolderList> GetUserBookmarkFolders();
void SetUserBookmarkFolders(const BookmarkStructureFolderList& folders);

}  // namespace atlas::SettingsStore
