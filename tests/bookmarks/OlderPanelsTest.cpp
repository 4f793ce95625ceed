/*
 * Loads the older bookmark panels beside the running program and takes posters through listing,
 * creating, marking, deleting and opening. Buttons in the panels change the same store and files
 * that the test reads. The table shows two posters in a row, and the steps rely on Leg being the
 * first of them.
 */
#include <gmock/gmock.h>

#include "bookmarks/Posters.h"
#include "bookmarks/editing/PreviewView.h"
#include "bookmarks/older/BookmarkCells.h"
#include "bookmarks/older/BookmarkController.h"
#include "engine/base/Async.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "state/UIStateManager.h"
#include "support/AtlasProgram.h"
#include "ui/lists/TableView.h"

using namespace atlas;
using namespace engine;
using namespace testing;

using OlderPanelsTest = AtlasProgram;

TEST_F(OlderPanelsTest, ListCreateMarkDeleteAndApply) {
    ExpectError("preview bookmark with does not exist");
    Open();
    Bookmark withoutTibia = Named("Leg");
    withoutTibia.objectStates = {{"tibia", SelectionType::Hide}};
    const BookmarkPtr leg = Saved(withoutTibia);
    // An odd count leaves the last row half empty: seven posters fill rows 0 to 3, and row 7 / 2 =
    // 3 has no second one.
    if (Store().GetAllBookmarks().size() % 2 == 0) Saved(Named("Odd one"));
    const int count = static_cast<int>(Store().GetAllBookmarks().size());

    Node* canvas = SceneManager::Load("older-bookmarks", SceneMode::Add)->FindRoot("OlderBookmarks");
    canvas->GetBelow<BookmarkController>(true)->Initialize();
    UIStateManager::Instance().ClickedOnBookmarksButton();
    Settle();
    Picture("older-bookmarks");
    // Looks the cell up at each call, since the table may have changed in between.
    const auto row = [&](int index) {
        return canvas->GetBelow<TableView>()->GetTableViewCell(index)->Get<BookmarkDoubleCell>();
    };
    for (int i = 0; i < 40; ++i) Background::FinishAll(), Step(0.11f);
    EXPECT_TRUE(row(0)->cellOne->rawImage->GetTexture());
    EXPECT_FALSE(row(count / 2)->cellTwo->GetNode()->ActiveSelf());

    Node* dialog = canvas->Find("NewBookmark");
    Press(canvas->FindDeep("New"));
    Press(dialog->FindDeep("Cancel"));
    EXPECT_THAT(Logged(), Contains("Name not defined - cancelled"));
    Press(canvas->FindDeep("New"));
    Picture("older-new-bookmark");
    // An empty name and a taken one are refused, and the message must be confirmed before the next
    // try.
    for (const auto& [name, complaint] : {std::pair("", "must specify"), std::pair("Leg", "already exists")}) {
        dialog->FindDeep("Name")->Get<InputField>()->SetText(name);
        Press(dialog->FindDeep("Create"));
        EXPECT_THAT(TextOf("Dialog/Window/Card/Message"), HasSubstr(complaint));
        NodeAt("Dialog/Window/Card/Buttons/Confirm").Get<Button>()->Click();
        Settle();
    }
    // Names are compared with their case, so leg is accepted beside Leg.
    dialog->FindDeep("Name")->Get<InputField>()->SetText("leg");
    Press(dialog->FindDeep("Create"));
    EXPECT_TRUE(Store().ExistsBookmarkWithName("leg"));

    Press(row(0)->cellOne->favoriteButton->GetNode());
    EXPECT_TRUE(FromBookmarkJson(Files::ReadText(UserFolder() / *leg->fileName)).favorite);
    // One was created and one is deleted, so the count is back where it began.
    Press(row(0)->cellTwo->deleteButton->GetNode());
    EXPECT_THAT(Store().GetAllBookmarks(), SizeIs(count));
    Press(row(0)->cellOne->GetNode());
    EXPECT_FALSE(IsShown("tibia"));
    EXPECT_FALSE(canvas->Find("Bookmarks")->ActiveSelf());
}
