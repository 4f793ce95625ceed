// The atlas of two bones, made by the very commands of docs/content.md.
#include <cstdlib>

#include "common/LocalizationManager.h"
#include "engine/io/Resources.h"
#include "state/UIStateManager.h"
#include "support/AreaPages.h"
#include "support/Menus.h"

using namespace atlas;
using namespace engine;
using namespace testing;

namespace {

std::vector<std::string> CommandsOfPage() {
    std::vector<std::string> blocks = Split(Files::ReadText(SourceFolder() / "docs/content.md"), "```sh\n");
    blocks.erase(blocks.begin());
    for (std::string& block : blocks) block.resize(block.find("```"));
    return blocks;
}

struct OwnContentTest : WithAreaPages {
    // What the page calls harmless.
    OwnContentTest() {
        for (const char* lack : {"ntegrity test", "body system can not be find", "Unknown body type", "Regions not"})
            ExpectError(lack);
    }
    void OpenAfter(std::span<const std::string> commands) {
        Files::Write(DataFolder() / "page.sh", Join(std::vector(commands.begin(), commands.end()), ""));
        const std::string run =
            Format("cd '{0}' && HOME='{1}' bash -e '{1}/page.sh'", SourceFolder().string(), DataFolder().string());
        ASSERT_EQ(std::system(run.c_str()), 0);
        Resources::SetFolders({DataFolder() / "my-atlas", SourceFolder() / "assets"});
        Open();
    }
    static std::vector<std::string> TextsIn(const Node& node) {
        std::vector<std::string> texts;
        for (const Label* label : node.GetAllBelow<Label>()) texts.push_back(label->Text());
        return texts;
    }
    static void ExpectShown(const std::string& text, const Node& place = *MainCanvasNode()) {
        EXPECT_THAT(TextsIn(place), Contains(HasSubstr(text)));
    }
};
ON_BOTH_LAYOUTS(OwnContentTest);

}  // namespace

TEST_P(OwnContentTest, ThreeStepsMakeAnAtlas) {
    OpenAfter(std::span<const std::string>(CommandsOfPage()).first(3));
    Picture("own-start");
    if (IsPhone()) TapEmptySpace();  // shuts the layers
    TapStructure("tibia_CLONED");
    ExpectShown("Shin bone (right)");
    Press("Actions/Hide");
    EXPECT_FALSE(IsShown("tibia_CLONED"));
    TapStructure("femur");
    ExpectShown("Thigh bone (left)");
    OpenPage(InfoPanelContentType::Brief);
    ExpectShown("Above the knee.", Page());
    Picture("own-brief");
    OpenPage(InfoPanelContentType::Hierarchy);
    ExpectShown("Leg", Page());
    Picture("own-hierarchy");

    UIStateManager::Instance().ChangeLearningPanelState({true, nullptr});
    Settle();
    ExpectShown("It bears the body.");
    Picture("own-learning");
}

TEST_P(OwnContentTest, TheOtherStepsAddPartsATranslationAndAGroup) {
    OpenAfter(CommandsOfPage());
    OpenParts("femur");
    const Part upper = Listed("Pars proximalis");
    Tap(OnScreen(Structure("femur")->SceneNode()->PointToWorld({0, 5, 1})));
    EXPECT_EQ(ChosenOn("femur"), upper);
    Picture("own-parts");
    EndIsolation();
    TapEmptySpace();
    Menus::GoHome();

    Menus::Choose("Search");
    Type("limb");
    ExpectShown("Lower", NodeAt("Search"));
    Picture("own-search");

    LocalizationManager::Instance().SetCurrentLanguage(7);
    EXPECT_EQ(Structure("tibia")->DecoratedName(), "Schienbein (links)");
    EXPECT_EQ(Structure("femur")->DecoratedName(), "Thigh bone (links)");
}
