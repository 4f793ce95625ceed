// The interface in all its languages.
#include "common/LocalizationManager.h"
#include "engine/ui/Button.h"
#include "support/AtlasProgram.h"

using namespace atlas;
using engine::Label;

struct LanguagesTest : AtlasProgram, testing::WithParamInterface<bool> {
    // Labels that are as wide as their text may be wider than what they stand on.
    static bool LeavesItsButton(const Label& label) {
        const engine::Node* node = label.GetNode()->Parent();
        if (!node || !node->Get<engine::Button>()) return false;
        return label.GetNode()->Rect()->Width() > node->Rect()->Width();
    }
};

// Panels that are closed, too.
TEST_P(LanguagesTest, NoTextIsCut) {
    if (GetParam()) engine::Device::SetResolution(720, 1560, false);
    Open(GetParam());
    const engine::Node* interface = ControllerReferenceHolder::Instance()->GetMainCanvas()->GetNode();
    for (const LanguageEntry& language : LocalizationManager::Instance().Languages()) {
        LocalizationManager::Instance().SetCurrentLanguage(language.DBId);
        Step();
        for (const Label* label : interface->GetAllBelow<Label>(true))
            EXPECT_FALSE(label->IsOverflowing() || LeavesItsButton(*label))
                << language.Language << ": " << label->GetNode()->Path() << " does not show all of " << label->Text();
    }
}
INSTANTIATE_TEST_SUITE_P(, LanguagesTest, testing::Bool(),
                         [](const auto& test) { return test.param ? "OnPhones" : "OnTablets"; });
