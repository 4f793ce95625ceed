// What labels say: the names of their structures, which follow the language, or what somebody has typed.
#include "annotation/labels/LabelManager.h"
#include "annotation/labels/LabelView.h"
#include "bookmarks/store/BookmarkFactory.h"
#include "common/LocalizationManager.h"
#include "engine/ui/Label.h"
#include "interaction/SceneCommands.h"
#include "support/AtlasProgram.h"

using namespace atlas;

namespace {

constexpr int English = 1, German = 7;

struct LabelWordsTest : AtlasProgram {
    static void Speak(int language) {
        LocalizationManager::Instance().SetCurrentLanguage(language);
        Settle();
    }
    // The words as shown, not those in the model, in the order in which the manager lists its
    // labels.
    static std::vector<std::string> Words() {
        std::vector<std::string> words;
        for (const LabelView* label : LabelManager::Instance().GetAllLabels()) words.push_back(label->ShownWords());
        return words;
    }
    // Moves the line of the first label; at() throws if there is none.
    static void PointAt(const char* id) {
        const ModelObjectPtr structure = Structure(id);
        LabelManager::Instance().GetAllLabels().at(0)->PointAt(structure, structure->WorldPivot());
    }
    // Selecting everything first makes the typed text replace the old one. Typing nothing would
    // leave the old words, so an empty text takes a backspace. Deselecting ends the writing.
    static void Write(LabelView& label, std::string_view text) {
        label.OnEditClicked();
        label.BeginWriting();
        Key(engine::Key::A, engine::Key::LeftControl);
        text.empty() ? Key(engine::Key::Backspace) : Type(text);
        LabelManager::Instance().ChangeModel(LabelManager::Instance().Model()->DeselectAll());
        Settle();
    }
};

}  // namespace

TEST_F(LabelWordsTest, ANameFollowsTheLanguageAndTheLine) {
    Open();
    LabelView* label = LabelManager::Instance().CreateWithModelObject(Structure("femur"), {});
    Speak(German);
    EXPECT_THAT(Words(), testing::ElementsAre(Structure("femur")->DecoratedName()));
    // The side is translated along with the name. The two checks after it are for the box, which
    // was made for the English words and has to fit the German ones.
    EXPECT_THAT(Words()[0], testing::HasSubstr("(links)"));
    EXPECT_FALSE(label->GetNode()->Find("Text")->Get<engine::Label>()->IsOverflowing());
    EXPECT_FALSE(BreaksAWord(*label->GetNode()->Find("Text")->Get<engine::Label>()));
    PointAt("sternum");
    EXPECT_THAT(Words(), testing::ElementsAre("Brustbein"));

    // Once the label has words of its own, pointing it elsewhere changes nothing. Emptying it
    // below gives it back to its structure.
    Write(*label, "Corpus sterni");
    PointAt("femur");
    EXPECT_THAT(Words(), testing::ElementsAre("Corpus sterni"));
    Write(*label, "");
    EXPECT_THAT(Words(), testing::ElementsAre(Structure("femur")->DecoratedName())) << "nothing of its own";
}

TEST_F(LabelWordsTest, FilesHoldThemInAnyLanguage) {
    Open();
    // Three texts for the same reading: a name with its side, a name without it, and words that
    // are no name of their anchor. The first two follow the language, and the second still comes
    // back without a side.
    const Bookmark::LabelState whole{.text = "Femur (left)", .anchorId = "femur"},
        withoutSide{.text = "Parietal bone", .anchorId = "os parietale"}, own{.text = "My bone", .anchorId = "femur"};
    Speak(German);
    LabelManager::Instance().SetupFromBookmark({.labelStates = {whole, withoutSide, own}});
    EXPECT_THAT(Words(), testing::ElementsAre(Structure("femur")->DecoratedName(), "Scheitelbein", "My bone"));
    Speak(English);
    EXPECT_THAT(Words(), testing::ElementsAre("Femur (left)", "Parietal bone", "My bone"));
    EXPECT_EQ(LabelManager::Instance().Snapshot()[1].text, "Parietal bone");
}

// "Sternum" is English, and also what a student of medicine writes in any language.
TEST_F(LabelWordsTest, WhatWasTypedStaysThoughItIsANameElsewhere) {
    Open();
    Speak(German);
    // In German the bone is called Brustbein, so this text differs from the name shown and has to
    // count as the user's own, both after a restart and on the way through a file.
    Write(*LabelManager::Instance().CreateWithModelObject(Structure("sternum"), {}), "Sternum");
    Restart();
    Open();
    EXPECT_THAT(Words(), testing::ElementsAre("Sternum"));
    const Bookmark poster = BookmarkFactory::CreateBookmarkOfWhatIsSeen(BodyModelManager::Instance().GetBodyModel());
    // Written as JSON and read again, so that only what a file can hold comes back.
    SceneCommands::LoadFromBookmark(FromBookmarkJson(ToBookmarkJson(poster)));
    Settle();
    EXPECT_THAT(Words(), testing::ElementsAre("Sternum"));
}
