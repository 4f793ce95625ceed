/*
 * Checks the shared helpers for texts, vectors, object ids, colours, settings, device class and
 * input blocking. Much of what they use is state of the whole process, such as settings, device
 * facts, the log and the language manager, so the tests set it up before they ask for results. The
 * localization tests give their content provider before they first ask for the manager. Faults
 * that are logged rather than thrown are checked by recording the log and counting its errors.
 */
#include <gmock/gmock.h>

#include "common/EncodedVectors.h"
#include "common/EnumExtensions.h"
#include "common/GlobalState.h"
#include "common/LocalizationManager.h"
#include "common/ObjectIds.h"
#include "common/SettingsStore.h"
#include "common/Utils3D.h"
#include "engine/app/Device.h"
#include "engine/base/Culture.h"
#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "engine/io/Files.h"
#include "engine/io/Settings.h"
#include "support/TestWorld.h"

using namespace atlas;
using engine::Vector3;

namespace {

using CommonTest = TestWorld;

// Counts the whole recording, so StartRecording has to come right before the calls to be judged.
int ErrorsLogged() {
    const auto& entries = engine::Log::Recorded();
    return static_cast<int>(std::count_if(entries.begin(), entries.end(),
                                          [](const auto& entry) { return entry.level == engine::LogLevel::Error; }));
}

// Only_English is missing from the second language on purpose, to show what happens to a key that
// is not translated.
std::shared_ptr<LocalizationContent> SmallLocalization() {
    auto content = std::make_shared<LocalizationContent>();
    content->Set({{1, "English"}, {2, "Čeština"}},
                 {{1, {{"Menu_Undo", {1, "Menu_Undo", "Undo", 1}}, {"Only_English", {2, "Only_English", "x", 1}}}},
                  {2, {{"Menu_Undo", {3, "Menu_Undo", "Zpět", 2}}}}});
    return content;
}

struct Panel : engine::Object, ILocalizable {
    std::function<void()> onLocalize;
    int count = 0;
    void Localize() override {
        // Counted before the callback runs, so a panel that throws still shows that it was
        // reached.
        ++count;
        if (onLocalize) onLocalize();
    }
};

}  // namespace

TEST_F(CommonTest, WhatAnOlderAtlasLacksIsSaidInTheWordsOfTheProgram) {
    // There is one column per language. The written \n becomes a line break, and "=" takes over
    // the English text.
    WriteAsset("interface_texts.tsv",
               "key\ten\tcs\nMenu_Undo\tTake back\tVrátit\nNew\tNew\\nline\tNový\n"
               "Named\tBones\t=\nFault_Missing\tIt is gone\tJe pryč\n");
    LocalizationManager::SetContentProvider(SmallLocalization);
    LocalizationManager& manager = LocalizationManager::Instance();
    // The atlas has this key itself, so its text wins over "Take back" from the file.
    EXPECT_EQ(manager.Get("Menu_Undo"), "Undo");
    EXPECT_EQ(manager.Get("New"), "New\nline");
    manager.SetCurrentLanguage(2);
    EXPECT_EQ(manager.Get("New"), "Nový");
    EXPECT_EQ(manager.Get("Named"), "Bones");
    EXPECT_FALSE(manager.Get("Nobody's"));
    // The error's own message comes from the same table, in the language current at the time of
    // the throw.
    EXPECT_THAT([] { engine::Files::ReadText("/nowhere"); },
                testing::ThrowsMessage<engine::FileError>(testing::HasSubstr("Je pryč")));
}

TEST_F(CommonTest, EncodedVectorsReadAndWriteWhateverTheLocale) {
    // German writes decimals with a comma, which here would run into the separator between the
    // components.
    engine::Culture::SetCurrent(engine::Culture("de-DE"));
    EXPECT_EQ(SomaVector3(Vector3(0.123456f, -1, 2.5f)).ToString(), "0.12346,-1.00000,2.50000");

    struct Case {
        std::string_view text;
        Vector3 expected;
        int errors;
    };
    // Empty text and "Null" mean zero without an error, but " null" with a space in front is an
    // error. Reading stops at the first bad part and keeps what came before: "1.5,abc,3" gives
    // 1.5, 0, 0 and one error. A fourth part is ignored, and the typographic minus sign counts as
    // a minus.
    for (const Case& c : {Case{"", {0, 0, 0}, 0}, Case{"Null", {0, 0, 0}, 0}, Case{" 1 , 2 ,3 ", {1, 2, 3}, 0},
                          Case{"\u22120.5,1e3,2,9", {-0.5f, 1000, 2}, 0}, Case{"1,2", {1, 2, 0}, 1},
                          Case{"1.5,abc,3", {1.5f, 0, 0}, 1}, Case{" null", {0, 0, 0}, 1}}) {
        // Starts an empty recording, otherwise the errors of earlier cases would be counted again.
        engine::Log::StartRecording();
        EXPECT_EQ(SomaVector3(c.text).GetVector3(), c.expected) << c.text;
        EXPECT_EQ(ErrorsLogged(), c.errors) << c.text;
    }
}

TEST_F(CommonTest, ObjectIdsOfBothSides) {
    EXPECT_EQ(GetMirroredObjectId("femur", false), "femur_CLONED");
    EXPECT_EQ(GetMirroredObjectId("femur_CLONED", false), "femur");
    // Without the flag a trailing 1 and 2 are the two sides; with it the number is left alone and
    // the suffix is added.
    EXPECT_EQ(GetMirroredObjectId("foramen 1", false), "foramen 2");
    EXPECT_EQ(GetMirroredObjectId("foramen 1", true), "foramen 1_CLONED");
    EXPECT_EQ(GetPairedType(""), PairedType::NotPaired);
    EXPECT_EQ(NormalizeName("Os_Femoris__low seamscolor"), "os femoris");
    EXPECT_EQ(NormalizeName("BodyModel"), "BodyModel");
    EXPECT_EQ(GetSystemType(" General Anatomy "), BodySystemsType::GeneralAnatomy);
    EXPECT_EQ(GetSystemType("HelpLines"), BodySystemsType::Unknown);
}

TEST_F(CommonTest, ColoursAndAngles) {
    EXPECT_EQ(Utils3D::ColorToHex({255, 128, 0, 7}), "FF8000");
    // Only the first six digits are read, in either case, and alpha is full.
    EXPECT_EQ(Utils3D::HexToColor("ff8000zz").To32(), (engine::Color32{255, 128, 0, 255}));
    // Unreadable digits give opaque black.
    EXPECT_EQ(Utils3D::HexToColor("GG8000"), engine::Color(0, 0, 0, 1));
    // With both alphas at zero there is no weight to divide by, so the result must be a plain zero
    // colour and not NaN.
    EXPECT_EQ(Utils3D::MixColors({1, 0, 0, 0}, {0, 1, 0, 0}), engine::Color(0, 0, 0, 0));
    // Alpha adds up as in layering: 0.5 + 0.5 * (1 - 0.5) = 0.75.
    EXPECT_FLOAT_EQ(Utils3D::MixColors({1, 0, 0, 0.5f}, {0, 1, 0, 0.5f}).a, 0.75f);
    // A full turn is added first, -400 + 360 = -40, and that already lies within the limits.
    EXPECT_EQ(Utils3D::ClampAngle(-400, -90, 90), -40);
    EXPECT_EQ(Utils3D::NormalizeAngleTo180(190), -170);
}

TEST_F(CommonTest, SettingsCountByExistence) {
    EXPECT_EQ(SettingsStore::GetSelectedLanguageIndex(), 1);
    // Asking for the language has stored the default as well.
    EXPECT_TRUE(engine::Settings::Has("Selected_Language"));
    EXPECT_FALSE(SettingsStore::HasCurrentQuality());
    EXPECT_EQ(SettingsStore::GetCurrentQuality(), QualityLevel::Extreme);
    // The stored 0 still counts as a first run, because existence decides and not the value.
    engine::Settings::SetInt("FirstRun", 0);
    EXPECT_TRUE(SettingsStore::HasFirstTimeRun());
    EXPECT_FALSE(SettingsStore::HasCurrentVersionRun());
    SettingsStore::CreateCurrentVersion();
    EXPECT_FALSE(SettingsStore::GetEPostersFilter());

    EPosterFilter filter;
    filter.Folders = {{"a", "A", {{"b", "B", {}}}}};
    SettingsStore::SetEPostersFilter(filter);
    engine::Settings::Save();
    // Reloading makes sure that the values below come from storage and not from memory.
    engine::Settings::Reload();
    EXPECT_TRUE(SettingsStore::HasCurrentVersionRun());
    EXPECT_EQ(SettingsStore::GetEPostersFilter(), filter);

    engine::Settings::SetText("EPostersFilter", "{broken");
    // A filter that cannot be parsed reads as none instead of throwing.
    EXPECT_FALSE(SettingsStore::GetEPostersFilter());
}

TEST_F(CommonTest, LanguagesFallBackAndReachEveryPanel) {
    LocalizationManager::SetContentProvider(SmallLocalization);
    engine::Settings::SetInt("Selected_Language", 77);
    LocalizationManager& manager = LocalizationManager::Instance();
    // The stored 77 matches no language, so language 1 is used.
    EXPECT_EQ(manager.CurrentLanguage().DBId, 1);

    Panel first, failing, last;
    auto gone = std::make_unique<Panel>();
    for (Panel* panel : {&first, gone.get(), &failing, &last}) manager.RegisterLocalizable(panel);
    // Destroyed while still registered; the manager must pass over it and not call into freed
    // memory.
    gone.reset();
    // An exception from one panel must not keep the language from those after it.
    failing.onLocalize = [] { throw std::runtime_error("no text"); };
    // The texts have to be switched before the panels are told, or they would fetch the old ones.
    first.onLocalize = [&] { EXPECT_EQ(manager.Get(ShortLocalizationKeys::Menu_Undo), "Zpět"); };
    manager.SetCurrentLanguage(2);
    EXPECT_EQ(first.count + failing.count + last.count, 3);
    // A key missing in the current language gives nothing, not the English text.
    EXPECT_FALSE(manager.Get("Only_English"));
    EXPECT_FALSE(manager.Get("menu_undo"));
    EXPECT_EQ(manager.GetCurrentCulture().Name(), "cs-CZ");

    // Its check expects the Czech text and would fail at the next change.
    first.onLocalize = nullptr;
    manager.SetCurrentLanguage(5);
    // An unknown language also falls back to 1, and the setting holds the language used, not the
    // one asked for.
    EXPECT_EQ(SettingsStore::GetSelectedLanguageIndex(), 1);
    EXPECT_EQ(last.count, 2);
}

// A panel that makes its rows anew when the language changes.
TEST_F(CommonTest, ALanguageReachesEveryPanelAlsoWhenOthersLeaveMeanwhile) {
    LocalizationManager::SetContentProvider(SmallLocalization);
    LocalizationManager& manager = LocalizationManager::Instance();
    Panel row, panel, leaving, last, added;
    for (Panel* each : {&row, &panel, &leaving, &last}) manager.RegisterLocalizable(each);
    // Changes the list while the manager is walking through it: one panel that has had its turn
    // leaves and a new one joins, which must still be reached in the same round.
    panel.onLocalize = [&] {
        manager.UnregisterLocalizable(&row);
        manager.RegisterLocalizable(&added);
    };
    // Leaving during its own call moves the panels behind it forward, and a plain index would then
    // skip the last one.
    leaving.onLocalize = [&] { manager.UnregisterLocalizable(&leaving); };
    manager.SetCurrentLanguage(2);
    EXPECT_EQ(leaving.count, 1);
    EXPECT_EQ(last.count, 1);
    EXPECT_EQ(added.count, 1);
}

TEST_F(CommonTest, DeviceClass) {
    struct Case {
        engine::PlatformKind platform;
        float dotsPerInch;
        bool isPhone;
    };
    using enum engine::PlatformKind;
    // The height is 0, so the diagonal is 1300 pixels. On Android 1300 / 200 = 6.5 inches is still
    // a phone, 1300 / 199 = 6.53 is not, and neither is a device with unknown density. The other
    // platforms are decided by their kind alone.
    for (const Case& c :
         {Case{Linux, 100, false}, Case{Windows, 100, false}, Case{IOS, 0, true}, Case{Android, 200, true},
          Case{Android, 199, false}, Case{Android, 0, false}, Case{Unknown, 100, true}}) {
        // Keeps what the singles hold from carrying over into the next case.
        engine::ResetSingles();
        engine::Device::ScreenChanged(1300, 0, false);
        engine::DeviceFacts facts;
        facts.platform = c.platform;
        facts.dotsPerInch = c.dotsPerInch;
        engine::Device::SetFacts(facts);
        EXPECT_EQ(GlobalState::IsPhone(), c.isPhone) << static_cast<int>(c.platform) << " " << c.dotsPerInch;
    }
}

TEST_F(CommonTest, InputIsBlockedUntilEveryHolderEnded) {
    bool blocked = false;
    GlobalState::SetServices({.blockInput = [&](bool block) { blocked = block; }});
    GlobalState* state = engine::Node::Create("Global")->Add<GlobalState>();

    InputBlock first("panel", nullptr);
    {
        InputBlock second("panel", state->GetNode());
        // The block moves along with the object, so leaving the scope ends it once and not twice.
        InputBlock moved = std::move(second);
        first.Release();
        // A second release does nothing; otherwise it would take away the block that the moved
        // holder still has.
        first.Release();
        EXPECT_EQ(state->InteractionBlockCount(), 1);
        EXPECT_TRUE(blocked);
    }
    EXPECT_FALSE(blocked);

    engine::Log::StartRecording();
    // Ending a block that nobody holds is logged and must not push the count below zero.
    state->EnableInteraction("unknown", "");
    EXPECT_EQ(state->InteractionBlockCount(), 0);
    EXPECT_EQ(ErrorsLogged(), 1);
}

TEST_F(CommonTest, ResolutionChangesAreToldOncePerFrame) {
    engine::Node::Create("Global")->Add<GlobalState>();
    engine::Device::ScreenChanged(800, 600, false);
    std::vector<glm::ivec2> sizes;
    engine::Object owner;
    GlobalState::OnResolutionChange().Add(&owner, [&](const DeltaResolution& change) { sizes.push_back(change.New); });
    Step();
    // Nothing has changed since the last frame, so this step must not add an entry.
    Step();
    engine::Device::ScreenChanged(900, 600, false);
    Step();
    EXPECT_EQ(sizes, (std::vector<glm::ivec2>{{800, 600}, {900, 600}}));
}
