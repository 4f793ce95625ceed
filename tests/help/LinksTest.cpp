// What leads outside the program: about, rating, promotion, feedback and books.
#include "common/SettingsStore.h"
#include "engine/app/Application.h"
#include "engine/io/Desktop.h"
#include "engine/io/Settings.h"
#include "engine/ui/Button.h"
#include "help/feedback/ShakeDetector.h"
#include "help/prompts/RatePanelController.h"
#include "state/UIStateManager.h"
#include "support/Menus.h"

using namespace atlas;
using engine::Settings;
using testing::ElementsAre;

namespace {

// Prefix of the paths into the about page; it ends with a slash so that names can be appended.
const std::string AboutPage = "About/Card/Content/View/Page/";

// Runs on the phone layout and on the wide one, with links recorded instead of opened.
struct LinksTest : OnBothLayouts {
    void Open() {
        // Takes the place of starting a program and keeps the last part of the command, which is
        // the link. It is set before the application opens.
        engine::Desktop::SetStand({{.start = [this](const auto& command) { opened.push_back(command.back()); }}});
        OnBothLayouts::Open();
        Step(6, 0.1f);
    }
    static void Accelerate(float x) {
        // The facts are read first and written back whole, so those other than the acceleration
        // stay as they are.
        engine::DeviceFacts facts = engine::Device::Facts();
        facts.acceleration = engine::Vector3(x, 0, 0);
        engine::Device::SetFacts(facts);
    }
    // One frame of strong acceleration starts the detector. After five quiet frames it still
    // counts as shaking; five more follow before the caller looks for a panel.
    static void Shake() {
        Accelerate(3);
        Step();
        EXPECT_TRUE(ShakeDetector::Started());
        Accelerate(0);
        Step(5, 1 / 60.0f);
        EXPECT_TRUE(ShakeDetector::IsShaking());
        Step(5, 1 / 60.0f);
    }
    static bool CanBePressed(std::string_view path) { return NodeAt(path).Get<engine::Button>()->IsInteractable(); }

    std::vector<std::string> opened;
};
ON_BOTH_LAYOUTS(LinksTest);

}  // namespace

// Sets no link or address, unlike the tests below, so neither the prompts nor the menu entries may
// appear, even after a shake.
TEST_P(LinksTest, WhatWouldLeadNowhereIsNotShown) {
    Settings::SetInt("RatePanelController", 9);
    Open();
    Shake();
    UIStateManager::Instance().ChangeSomavistaPromoState(true);
    for (const char* panel : {"Rate", "Feedback/Choice", "Promotion"}) EXPECT_FALSE(IsSeen(panel)) << panel;
    for (const char* entry : {"Feedback", "Books"})
        EXPECT_FALSE(NodeAt(IsPhone() ? "Menu" : "More").FindDeep(entry)->ActiveSelf()) << entry;
    Menus::Choose("About");
    Picture("about");
    EXPECT_EQ(TextOf(AboutPage + "Version"), engine::Device::Facts().version);
    EXPECT_FALSE(IsSeen(AboutPage + "Buttons/Rate") || IsSeen(AboutPage + "Buttons/Contact"));
    EXPECT_EQ(IsSeen(AboutPage + "Upright"), IsPhone());
    // A square window counts as lying, so on a phone the page has to change over from its upright
    // form.
    engine::Device::SetResolution(900, 900, false);
    Settle();
    EXPECT_TRUE(IsSeen(AboutPage + "Lying") && !IsSeen(AboutPage + "Upright"));
    Key(engine::Key::Escape);
    EXPECT_FALSE(IsSeen("About"));
}

TEST_P(LinksTest, TheRatePromptAsksUntilItIsAnswered) {
    // Without a store link the prompt would not be shown at all.
    Settings::SetText("Link_StoreAndroid", "https://example.org/store");
    Open();
    // Stands in for another start of the program. Open was the first start, so the first call here
    // is the second.
    const auto asksAtNextStart = [] {
        PanelOfLayout<RatePanelController>()->CheckShowOnRun();
        Settle();
        return IsSeen("Rate");
    };
    EXPECT_FALSE(IsSeen("Rate"));
    ASSERT_TRUE(asksAtNextStart());
    EXPECT_FALSE(IsSeen("Rate/Card/Question/DontShow"));
    // Three stars lead to the card "Better" instead of the store, as the single link recorded
    // further down confirms.
    Press("Rate/Card/Question/Stars/3");
    Picture("rate");
    Press("Rate/Card/Question/Rate");
    Press("Rate/Card/Better/Close");
    // Starts 3 to 5 stay quiet, and the sixth asks again.
    for (int start = 3; start < 6; ++start) EXPECT_FALSE(asksAtNextStart());
    ASSERT_TRUE(asksAtNextStart());
    // Rate waits for a choice of stars.
    EXPECT_FALSE(CanBePressed("Rate/Card/Question/Rate"));
    Press("Rate/Card/Question/Stars/5");
    Press("Rate/Card/Question/Stars/4");
    Press("Rate/Card/Question/Rate");
    EXPECT_THAT(opened, ElementsAre("https://example.org/store"));
    // After a visit to the store the prompt is done. The loop includes start 10, where the same
    // distance of four starts would have brought it back.
    for (int start = 7; start < 11; ++start) EXPECT_FALSE(asksAtNextStart());
}

TEST_P(LinksTest, FeedbackGoesToTheMailProgramAndThenHasABreak) {
    Settings::SetText("ContactEmail", "makers@example.org");
    Open();
    Menus::Choose("Feedback");
    // The chat has no link in this test, so writing is the one way offered.
    EXPECT_FALSE(IsSeen("Feedback/Choice/Card/Chat"));
    Press("Feedback/Choice/Card/Write");
    EXPECT_FALSE(CanBePressed("Feedback/Form/Card/Send"));
    // An umlaut, a space, an ampersand and an equals sign: unescaped, the last two would begin a
    // new field of the mail link. The umlaut becomes its two UTF-8 bytes, %C3%A4.
    Type("ä &cc=x");
    Picture("feedback");
    // With text in the form, closing the program raises a question first, and Escape answers it by
    // staying.
    engine::Application::Close();
    EXPECT_FALSE(engine::Application::IsQuitting()) << "it asks first";
    Key(engine::Key::Escape);
    // A shake does not open the choice over a form that is already open.
    Shake();
    EXPECT_FALSE(IsSeen("Feedback/Choice"));
    Press("Feedback/Form/Card/Send");
    EXPECT_THAT(opened, ElementsAre(testing::AllOf(testing::StartsWith("mailto:makers@example.org?subject="),
                                                   testing::EndsWith("&body=%C3%A4%20%26cc%3Dx"))));
    Press("Feedback/Alert/Card/Header/Close");
    // After these 9.6 s and the shake, the button shows 20 seconds left; the 200 steps of 0.1 s
    // below use them up.
    Step(96, 0.1f);
    Shake();
    EXPECT_EQ(TextOf("Feedback/Choice/Card/Write"), "Write to us (20)");
    EXPECT_FALSE(CanBePressed("Feedback/Choice/Card/Write"));
    Step(200, 0.1f);
    EXPECT_EQ(TextOf("Feedback/Choice/Card/Write"), "Write to us");
    EXPECT_TRUE(CanBePressed("Feedback/Choice/Card/Write"));
}

TEST_P(LinksTest, BooksAreListedWhereTheyHaveLinks) {
    Settings::SetText("Link_TabreloEBooks", "https://example.org/e-books");
    Settings::SetText("Link_TabreloBooks", "https://example.org/books");
    Open();
    Menus::Choose("Books");
    Picture("books");
    // Books whose link is not set are left out of the list, while the two set above can be
    // pressed.
    EXPECT_FALSE(IsSeen("Books/Card/Dictionary"));
    for (const char* book : {"AnatomyEBook", "HistologyBook"}) Press(std::string("Books/Card/") + book);
    EXPECT_THAT(opened, ElementsAre("https://example.org/e-books", "https://example.org/books"));
    Press("Books/Card/Header/Close");
    EXPECT_FALSE(IsSeen("Books"));
}
