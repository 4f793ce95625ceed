// The interface in all its languages.
#include "atlas/AtlasProgram.h"
#include "common/LocalizationManager.h"

using namespace atlas;

struct LanguagesTest : AtlasProgram, testing::WithParamInterface<bool> {};

// Panels that are closed, too.
TEST_P(LanguagesTest, NoTextIsCut) {
    if (GetParam()) engine::Device::SetResolution(720, 1560, false);
    Open(GetParam());
    const engine::Node* interface = ControllerReferenceHolder::Instance()->GetMainCanvas()->GetNode();
    for (const LanguageEntry& language : LocalizationManager::Instance().Languages()) {
        LocalizationManager::Instance().SetCurrentLanguage(language.DBId);
        Step();
        for (const engine::Label* label : interface->GetAllBelow<engine::Label>(true))
            EXPECT_FALSE(label->IsOverflowing())
                << language.Language << ": " << label->GetNode()->Path() << " does not show all of " << label->Text();
    }
}
INSTANTIATE_TEST_SUITE_P(, LanguagesTest, testing::Bool(),
                         [](const auto& test) { return test.param ? "OnPhones" : "OnTablets"; });
