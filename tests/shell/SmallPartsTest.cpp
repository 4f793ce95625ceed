// The small components of the shell's scenes.
#include <gmock/gmock.h>

#include "engine/ui/Label.h"
#include "support/TestWorld.h"

using namespace engine;

namespace {

struct SmallPartsTest : TestWorld {
    // What a label says beside this component.
    std::string Says(const std::string& component) const {
        // The component shares its node with a Label, whose text is what it can change. Each call
        // writes the same file anew, so the scene must be loaded again to show the new component.
        WriteAsset("scenes/label.xml", "<scene><node name='Canvas'><Canvas/><node name='Text' anchor='fill'><Label/>" +
                                           component + "</node></node></scene>");
        SceneManager::Load("label");
        // One frame lets the components start before the text is read.
        Step();
        return FindNode("Text")->Get<Label>()->Text();
    }
};

}  // namespace

TEST_F(SmallPartsTest, LabelsSayWhichVersionThisIs) {
    // The facts are taken, changed and put back whole, so the test sets the version and leaves the
    // others as they were.
    DeviceFacts facts = Device::Facts();
    facts.version = "2.1";
    Device::SetFacts(facts);
    EXPECT_EQ(Says("<DisplayVersion/>"), "");
    EXPECT_EQ(Says("<DisplayVersion text='.' Pre='Version ' Post='!'/>"), "Version 2.1!");
    EXPECT_EQ(Says("<DisplayVersion richText='.'/>"), "2.1");

    // A manifest that is missing, has no known keys or cannot be parsed gives the same text, the
    // version with a space after it.
    const std::pair<const char*, const char*> manifests[] = {
        {"", "v2.1 "},
        {"{}", "v2.1 "},
        {R"({"buildNumber": 7})", "v2.1 u7"},
        {R"({"buildStartTime": "2024-05-17", "scmCommitId": "4f5e"})", "v2.1 \n2024-05-17\n4f5e"},
        {"not JSON", "v2.1 "},
    };
    for (const auto& [manifest, text] : manifests) {
        // The empty entry means that there is no file. It must stay first, because later entries
        // write the file and nothing removes it.
        if (*manifest) WriteAsset("build-manifest.json", manifest);
        EXPECT_EQ(Says("<CurrentVersionLabel/>"), text) << manifest;
    }
}

TEST_F(SmallPartsTest, HelpersOfAuthorsGoWhenTheSceneStarts) {
    WriteAsset("scenes/help.xml", "<scene><node name='Help'><DestroyOnStart/></node><node name='Body'/></scene>");
    SceneManager::Load("help");
    // Loading alone keeps the node; it goes in the first frame.
    EXPECT_TRUE(FindNode("Help"));
    Step();
    EXPECT_FALSE(FindNode("Help"));
    EXPECT_TRUE(FindNode("Body"));
}

// The display of the test can show 1920 by 1080.
TEST_F(SmallPartsTest, TheWindowBeginsAsAWindowAndFillsTheScreenAtItsBest) {
    WriteAsset("scenes/window.xml", "<scene><node name='Window'><FullScreenToggleManager/></node></scene>");
    Device::ScreenChanged(1024, 768, true);
    SceneManager::Load("window");
    Step(2, 0.1f);
    EXPECT_FALSE(Device::IsFullScreen());
    EXPECT_EQ(Device::ScreenSize(), Vector2(960, 540));

    WriteAsset("scenes/next.xml", "<scene/>");
    SceneManager::Load("next");
    // Another scene has been loaded by now, so the size must be corrected without the first
    // scene's help.
    Device::ScreenChanged(1366, 768, true);  // the user fills the screen
    Step();
    EXPECT_EQ(Device::ScreenSize(), Vector2(1920, 1080));
    EXPECT_TRUE(Device::IsFullScreen());

    // A size reported for a window is kept as it is.
    Device::ScreenChanged(1024, 768, false);  // and leaves it
    Step();
    EXPECT_EQ(Device::ScreenSize(), Vector2(1024, 768));
}
