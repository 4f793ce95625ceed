/*
 * Keeps the program's small persistent values in engine::Settings, each under a key named here.
 * Flags are written through SetFlag and read back by asking whether the key exists. Structured
 * values are stored as JSON text and come back through ReadRecord, which turns unreadable text
 * into an absent value, so callers handle one case instead of two.
 */
#include "common/SettingsStore.h"

#include "common/EncodedVectors.h"
#include "engine/app/Device.h"
#include "engine/base/Log.h"
#include "engine/fields/Json.h"
#include "engine/io/Settings.h"

namespace atlas::SettingsStore {

using engine::Settings;

namespace {

constexpr std::string_view SelectedLanguage = "Selected_Language";
constexpr std::string_view FirstRun = "FirstRun";
constexpr std::string_view HintsClosedColorize = "HintsClosedColorize";
constexpr std::string_view FirstVersionRun = "FirstVersionRun";
constexpr std::string_view Feature = "Feature_";
constexpr std::string_view RatePanelShown = "RatePanelController_Shown";
constexpr std::string_view RatePanelDontShow = "RatePanelController_DontShow";
constexpr std::string_view CurrentQuality = "CurrentQuality";
constexpr std::string_view FeedbackHelpShown = "FeedbackHelpShown";
constexpr std::string_view StyleName = "StyleName";
constexpr std::string_view EPostersFilter = "EPostersFilter";
constexpr std::string_view UserBookmarkFolders = "UserBookmarkFolders";
constexpr std::string_view Screen = "Screen_";

// The 1 carries no meaning, since readers ask only for the key. Storing 0 would not clear a flag;
// Settings::Delete does.
void SetFlag(std::string_view key) { Settings::SetInt(key, 1); }

std::string FeatureKey(std::string_view feature) { return std::string(Feature).append(feature); }

template <class T>
std::optional<T> ReadRecord(std::string_view key) {
    // A key that was never stored is normal and gives no warning, unlike text that cannot be
    // parsed.
    if (!Settings::Has(key)) return std::nullopt;
    try {
        return engine::FromJson<T>(Settings::GetText(key));
    } catch (const std::exception& error) {
        // The unreadable text stays in the settings, so the warning returns at each read until a
        // setter replaces it.
        engine::LogWarning("The setting " + std::string(key) + " cannot be read and counts as absent: " + error.what());
        return std::nullopt;
    }
}

}  // namespace

int GetSelectedLanguageIndex() {
    if (!Settings::Has(SelectedLanguage)) Settings::SetInt(SelectedLanguage, 1);
    return Settings::GetInt(SelectedLanguage);
}
void SetSelectedLanguageIndex(int index) { Settings::SetInt(SelectedLanguage, index); }

void CreateFirstTime() {
    if (!Settings::Has(FirstRun)) SetFlag(FirstRun);
    // Written only when missing, so a value stored earlier survives. ClearFirstTime leaves this
    // key in place.
    if (!Settings::Has(HintsClosedColorize)) Settings::SetInt(HintsClosedColorize, 0);
}
void ClearFirstTime() { Settings::Delete(FirstRun); }
bool HasFirstTimeRun() { return Settings::Has(FirstRun); }

// Stores the version itself and not a flag, so the answer of HasCurrentVersionRun lapses with an
// update: with "2.0" stored, a program at "2.1" gets false.
void CreateCurrentVersion() { Settings::SetText(FirstVersionRun, engine::Device::Facts().version); }
void ClearCurrentVersion() { Settings::Delete(FirstVersionRun); }
bool HasCurrentVersionRun() {
    const std::string stored = Settings::GetText(FirstVersionRun);
    return !stored.empty() && stored == engine::Device::Facts().version;
}

void CreateSeenFeature(std::string_view feature) { SetFlag(FeatureKey(feature)); }
bool HasUserSeenFeature(std::string_view feature) { return Settings::Has(FeatureKey(feature)); }

bool GetRatePanelShown() { return Settings::Has(RatePanelShown); }
void SetRatePanelShown() { SetFlag(RatePanelShown); }
bool GetDontShowRatePanel() { return Settings::Has(RatePanelDontShow); }
void SetDontShowRatePanel() { SetFlag(RatePanelDontShow); }

bool HasCurrentQuality() { return Settings::Has(CurrentQuality); }
QualityLevel GetCurrentQuality() {
    // The setting holds the enumerator's number, VeryLow being -1. Renumbering QualityLevel would
    // change the meaning of settings already stored.
    return static_cast<QualityLevel>(Settings::GetInt(CurrentQuality, static_cast<int>(QualityLevel::Extreme)));
}
void SetCurrentQuality(QualityLevel quality) { Settings::SetInt(CurrentQuality, static_cast<int>(quality)); }

bool HasFeedbackHelpShown() { return Settings::Has(FeedbackHelpShown); }
void SetFeedbackHelpShown() { SetFlag(FeedbackHelpShown); }

engine::OptionalText GetStyleName() {
    // Tells a stored empty name from none at all.
    if (!Settings::Has(StyleName)) return std::nullopt;
    return Settings::GetText(StyleName);
}
void SetStyleName(std::string_view styleName) { Settings::SetText(StyleName, styleName); }

std::optional<EPosterFilter> GetEPostersFilter() { return ReadRecord<EPosterFilter>(EPostersFilter); }
void SetEPostersFilter(const EPosterFilter& filter) { Settings::SetText(EPostersFilter, engine::ToJson(filter)); }

std::optional<engine::Vector2> GetScreenOf(std::string_view scene) {
    const auto size = ReadRecord<SomaVector2>(std::string(Screen).append(scene));
    // Both sides must be above zero: 1920 by 0 counts as no size.
    return size && size->x > 0 && size->y > 0 ? std::optional(size->GetVector2()) : std::nullopt;
}

// Another atlas may have added some.
std::optional<BookmarkStructureFolderList> GetUserBookmarkFolders() {
    // Has to come before the read, or folders stored meanwhile by another process could be missed.
    Settings::Refresh();
    return ReadRecord<BookmarkStructureFolderList>(UserBookmarkFolders);
}
void SetUserBookmarkFolders(const BookmarkStructureFolderList& folders) {
    // Replaces the whole list, so a change should start from a fresh GetUserBookmarkFolders.
    Settings::SetText(UserBookmarkFolders, engine::ToJson(folders));
}

}  // namespace atlas::SettingsStore
