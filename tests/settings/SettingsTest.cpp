// Language, quality and style: chosen in their panels, and still there after a restart.
#include "body/looks/EnvironmentStyleManager.h"
#include "body/looks/QualityManager.h"
#include "body/looks/SelectionTypes.h"
#include "common/LocalizationManager.h"
#include "common/SettingsStore.h"
#include "common/saved/Bookmark.h"
#include "engine/render/MeshRenderer.h"
#include "engine/ui/Toggle.h"
#include "support/Menus.h"

using namespace atlas;

namespace {

// Prefix of the nodes in the language panel. Before the restart they are pressed and afterwards
// only read, so both halves of the test look at the same toggles.
const std::string Form = "Language/Card/Content/Form/";

struct SettingsTest : OnBothLayouts {
    static bool IsOn(const std::string& path) { return NodeAt(path).Get<engine::Toggle>()->IsOn(); }
    static std::string Style() { return SelectionTypes::Instance()->EnvironmentStyle->Name(); }
    // Reads the picture through the material that the cube's front face is drawn with. It is
    // returned by value, so one taken before a language change can be compared with one taken
    // after it.
    static engine::Image FrontOfCube() {
        const engine::Node* front = engine::FindNode("OrientationCube")->Find("Cube/Front/Picture");
        return front->Get<engine::MeshRenderer>()->SharedMaterial()->GetTexture()->Pixels();
    }
};
ON_BOTH_LAYOUTS(SettingsTest);

}  // namespace

TEST_P(SettingsTest, LanguageQualityAndStyleSurviveARestart) {
    Open();
    const engine::Image english = FrontOfCube();
    Menus::Choose("Language");
    // Opening the panel must not store a quality by itself. This has to be checked before the
    // press on High below, which stores one.
    EXPECT_FALSE(SettingsStore::HasCurrentQuality());
    Press(Form + "List/de");
    // The question is already put in the new language while the dialog is still open, before
    // anything is confirmed.
    EXPECT_THAT(TextOf("Dialog/Window/Card/Message"), testing::StartsWith("Diese Sprache"));
    Menus::Confirm();
    EXPECT_FALSE(FrontOfCube() == english);
    Press(Form + "Graphics/High");
    Picture("language");
    EXPECT_EQ(TextOf(Form + "Foot/Next"), "Fertig") << "no tutorial follows";
    Press(Form + "Foot/Next");
    EXPECT_FALSE(IsSeen("Tutorial"));
    Menus::Choose("Styles");
    Press("StyleTool/Tiles/Night");
    // The node keeps the style's name, Night, in every language; only its text is translated.
    EXPECT_EQ(TextOf("StyleTool/Tiles/Night"), "Nacht");
    Picture("styles");

    Restart();
    Open();
    EXPECT_EQ(LocalizationManager::Instance().CurrentLanguage().DBId, 7);
    EXPECT_EQ(QualityManager::GetQuality(), QualityLevel::High);
    EXPECT_EQ(Style(), "Night");
    EXPECT_TRUE(NodeAt(Form + "List/de/Selected").ActiveSelf());
    EXPECT_FALSE(NodeAt(Form + "List/en/Selected").ActiveSelf());
    EXPECT_TRUE(IsOn(Form + "Graphics/High"));
    EXPECT_TRUE(IsOn("StyleTool/Tiles/Night"));
}

TEST_P(SettingsTest, TheStylesPanelShowsTheStyleInForce) {
    // Stored before Open, so the start meets a name that fits no style and ends up with Studio.
    SettingsStore::SetStyleName("one that is gone");
    Open();
    EXPECT_TRUE(IsOn("StyleTool/Tiles/Studio"));
    Bookmark poster;
    poster.style = "Drawing";
    // The style changes here without a press on a tile, so the panel has to take its state from
    // the style in force.
    EnvironmentStyleManager::SetupFromBookmark(poster);
    Menus::Choose("Styles");
    EXPECT_TRUE(IsOn("StyleTool/Tiles/Drawing"));
    EXPECT_FALSE(IsOn("StyleTool/Tiles/Studio"));

    // Counting starts after the bookmark, with Drawing in force. The first press changes the style
    // to Studio and is counted; the second finds Studio already chosen and must announce nothing,
    // which leaves the count at 1.
    int changes = 0;
    EnvironmentStyleManager::OnStyleChanged().Add(SelectionTypes::Instance(), [&] { ++changes; });
    Press("StyleTool/Tiles/Studio");
    Press("StyleTool/Tiles/Studio");
    EXPECT_EQ(Style(), "Studio");
    EXPECT_EQ(changes, 1);
}
