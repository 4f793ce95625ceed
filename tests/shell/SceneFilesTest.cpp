// Every scene of the program loads in both layouts, and starts without an error that its author could mend.
#include <gmock/gmock.h>

#include "common/GlobalState.h"
#include "engine/io/Resources.h"
#include "shell/Bindings.h"
#include "support/Folders.h"
#include "support/TestWorld.h"

using namespace engine;

namespace {

// Takes the stems of the files in the scene folder, so a new scene gets its tests with no change
// here. The list is made while the tests are registered, before a fixture exists.
std::vector<std::string> SceneNames() {
    std::vector<std::string> names;
    for (const Path& file : Files::List(SourceFolder() / "assets/scenes")) names.push_back(file.stem().string());
    return names;
}

struct SceneFilesTest : TestWorld, testing::WithParamInterface<std::tuple<std::string, bool>> {};

}  // namespace

TEST_P(SceneFilesTest, Loads) {
    const auto [name, isPhone] = GetParam();
    ASSERT_TRUE(HasSampleAtlas()) << "there is no sample atlas";
    Resources::SetFolders({SourceFolder() / "build/sample", SourceFolder() / "assets"});
    atlas::GlobalState::SetIsPhone(isPhone);
    atlas::BindEverything();
    SceneManager::Load(name);
    Step();
    // Other warnings may be logged without harm; a text such as "label is not set" fails the test.
    for (const std::string& text : Logged(LogLevel::Warning))
        EXPECT_THAT(text, testing::Not(testing::HasSubstr("not set")));
}

INSTANTIATE_TEST_SUITE_P(Scenes, SceneFilesTest, testing::Combine(testing::ValuesIn(SceneNames()), testing::Bool()),
                         [](const auto& info) {
                             // Test names may hold letters, digits and underscores and must be
                             // unique, so a scene "a-b" becomes "a_b_phone" and "a_b_tablet".
                             // Scenes that differ just in '-' and '_' would clash.
                             std::string name =
                                 std::get<0>(info.param) + (std::get<1>(info.param) ? "_phone" : "_tablet");
                             std::replace(name.begin(), name.end(), '-', '_');
                             return name;
                         });
