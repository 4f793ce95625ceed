// A content database from the service, while the atlas is in use.
#include "common/LocalizationManager.h"
#include "content/rows/AbstractObjectContent.h"
#include "engine/io/Settings.h"
#include "engine/io/Web.h"
#include "shell/update/BackendController.h"
#include "support/AtlasProgram.h"
#include "support/ContentDatabase.h"
#include "ui/dialogs/ModalDialogPanel.h"

using namespace atlas;
using namespace engine;

namespace {

// All bones and their texts get the next number.
const char* const Renumbered = R"(
    UPDATE content_skeleton SET id = -id; UPDATE content_skeleton SET id = 1 - id;
    UPDATE skeletal_hierarchy_parts SET id = -id; UPDATE skeletal_hierarchy_parts SET id = 1 - id;
    UPDATE LocalizationData SET Key = rtrim(substr(Key, 1, instr(Key, '_')), ' ') ||
        (CAST(substr(Key, instr(Key, '_') + 1) AS INTEGER) + 1) ||
        ltrim(substr(Key, instr(Key, '_') + 1), '0123456789')
        WHERE Key GLOB 'skeletalcontent_[0-9]*' OR Key GLOB 'skeletalpart_[0-9]*')";

}  // namespace

using NewerDatabaseTest = AtlasProgram;

// The newer database differs in its numbers alone, so names and texts must read the same
// afterwards. Whatever still held an old number would show the text of a neighbour or none.
TEST_F(NewerDatabaseTest, BringsItsNamesAndTextsAlong) {
    constexpr int German = 7;
    Open();
    LocalizationManager::Instance().SetCurrentLanguage(German);
    // Looks the structures up afresh at each call and joins names and descriptions into one
    // string, so a single comparison covers three bones.
    const auto texts = [] {
        std::string all;
        for (const char* id : {"patella", "femur", "tibia"})
            all +=
                Structure(id)->DecoratedName() + ": " + Structure(id)->Texts()->Text(ContentText::Description) + "\n";
        return all;
    };
    const std::string before = texts();
    EXPECT_THAT(before, testing::StartsWith("Kniescheibe (links)"));

    const Path newer = DataFolder() / "newer.sqlite";
    Files::Copy(SampleAtlas() / "db/somavista.sqlite", newer);
    // Ids go through negative numbers because they must stay unique: 5 becomes -5 and then 6,
    // while a direct step could meet the 6 still in place. The keys of the texts follow, so
    // skeletalcontent_5 turns into skeletalcontent_6 with its ending kept.
    content_database::Run(newer, Renumbered);
    // Whatever address is asked for, the answer is the changed file. The lambda holds newer by
    // reference, which therefore has to outlive the requests.
    WebRequest::AnswerWith([&](std::string_view) -> WebRequest::Answer {
        return {.headers = OrderedMap<std::string, std::string>{{"STATUS", "HTTP/2 200"}},
                .body = Files::ReadBytes(newer)};
    });
    Settings::SetText("ContentBackend", "https://content.example");
    BackendController::Instance()->ClickedOnUpdateDatabaseButton();
    Settle();
    EXPECT_TRUE(IsSeen("Dialog/Window"));
    // The message about the update has to go before the femur can be tapped.
    ModalDialogPanel::Instance()->ClosePanel();
    Settle();

    EXPECT_EQ(texts(), before);
    TapStructure("femur");
    EXPECT_EQ(TextOf("Selected/Names/Title"), Structure("femur")->DecoratedName());
}
