/*
 * Checks the page of texts about a structure on the complete user interface, once for each layout.
 * Read() selects a structure and brings its page into view, after which the steps look at the page
 * from two sides: the row models, through Names(), and the labels on the screen, through
 * ShownText() and CellOf(). The steps run one after another in a single opened program and share
 * its selection, language and style. The last step changes language, style and a setting without
 * putting them back, so it has to stay last.
 */
#include "body/looks/EnvironmentStyle.h"
#include "body/looks/EnvironmentStyleManager.h"
#include "common/LocalizationManager.h"
#include "content/registry/ContentWrapper.h"
#include "content/rows/ObjectContents.h"
#include "engine/io/Settings.h"
#include "info/InfoPanelContentController.h"
#include "info/InfoSteps.h"
#include "info/brief/BriefTextController.h"
#include "interaction/selection/Selector.h"
#include "ui/dialogs/TabreloInfoModalDialog.h"

using namespace atlas;
using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;

namespace {

struct BriefPageTest : InfoSteps {
    static Node* PageNode() { return InfoPanelContentController::Instance()->NodeOfPage(InfoPanelContentType::Brief); }
    static BriefTextController& Page() { return *PageNode()->Get<BriefTextController>(); }

    // Selects the structure by a forced click. Elsewhere than on phones that is enough; a phone
    // needs the chooser to open the page, unless it is open already from the structure before.
    static void Read(std::string_view id) {
        BodyModelManager::Instance().GetSelector()->ClickedOn(Structure(id), {.forceToSelect = true});
        Settle();
        if (!IsPhone() || PageNode()->ActiveInHierarchy()) return;
        Press("Selected/Info");
        Press("Chooser/Brief");
    }
    // All that can be read on the page now.
    static std::string ShownText() {
        std::string text;
        for (const Label* label : PageNode()->GetAllBelow<Label>()) text += label->Text() + "\n";
        return text;
    }
    // Gives the parent of the first label that begins with the text, or null when no label does.
    // Comparing only the beginning lets a caller name a row without its further lines.
    static Node* CellOf(std::string_view text) {
        for (const Label* label : PageNode()->GetAllBelow<Label>())
            if (label->Text().starts_with(text)) return label->GetNode()->Parent();
        return nullptr;
    }
    // Rows for books are named "book" without asking for their content, so a list can be compared
    // whole, in its order.
    static std::vector<std::string> Names() {
        std::vector<std::string> names;
        for (const LearningCellModelPtr& row : Page().CellModels())
            names.push_back(row->isTabrelo ? "book" : row->Content()->GetName());
        return names;
    }

    static void TellsAboutEachKindOfStructure() {
        // The words for the artery and the nerve lack their first letter, so that they match with
        // a capital and without one.
        const struct {
            const char *id, *picture, *says;
        } cases[] = {
            {"femur", "bone", "CLINICAL NOTES"},
            {"m. procerus", "muscle", "Skin between the eyebrows."},
            {"ligamentum sphenomandibulare", "joint", "The ligament from the spine of the sphenoid bone"},
            {"a. facialis", "artery", "acial artery"},
            {"n. facialis", "nerve", "acial nerve"},
            {"lingua", "organ", "The muscular organ of taste"},
        };
        for (const auto& [id, picture, says] : cases) {
            Read(id);
            EXPECT_THAT(ShownText(), HasSubstr(says)) << id;
            // A "<" followed by a zero-width space stands for a tag that is shown as text instead
            // of being applied.
            EXPECT_THAT(ShownText(), Not(HasSubstr("<\u200B"))) << id << " shows markup as it is written";
            Picture(std::string("brief-") + picture);
        }
    }

    static void ListsWhatBelongsToTheStructureAndNothingOfTheOneBefore() {
        Read("discus articulationis temporomandibularis");
        // The first row carries its heading in bold and the description in one name, hence the
        // closing tag and the line break in the middle of it.
        EXPECT_THAT(Names(), ElementsAre(HasSubstr("</b>\nThe disc of fibrous cartilage"), "Temporomandibular joint",
                                         "CLINICAL NOTES", "ABOUT THE JOINTS", "book"));
        EXPECT_FALSE(Page().SelectCell(1));

        for (const char* id : {"ureter", "a. facialis"}) {
            Read(id);
            std::vector<std::string> names = Names();
            // adjacent_find() sees only neighbours that are equal, so the names are sorted first
            // to bring a repeated heading together.
            std::ranges::sort(names);
            EXPECT_EQ(std::ranges::adjacent_find(names), names.end()) << id << " has a heading twice";
        }

        // A chosen group that is no structure has only its own texts; also in the system of the arteries.
        const ModelObjectPtr atrium = Structure("atrium dextrum");
        Page().Show(atrium, ContentWrapper::Instance().GetArterialContent().GetMainGroup("Heart"), {});
        EXPECT_THAT(Names(),
                    ElementsAre(HasSubstr("The muscular pump"), "CLINICAL NOTES", "GENERAL DESCRIPTION", "book"));

        // A group without texts must leave the list empty; rows kept from the heart just before,
        // its book included, would show up here.
        Page().Show(atrium, std::make_shared<BodyRegionContentObject>(), {});
        EXPECT_THAT(Names(), ElementsAre());
        EXPECT_THROW(Page().Show(atrium, nullptr, [] {}), std::logic_error);
    }

    // What goes on in another line goes on where it has begun, however wide the words before it are.
    static void TextsKeepTheirColumnInEveryLanguage() {
        constexpr std::u32string_view Sought = U"External surfaces of";
        Read("m. obliquus externus abdominis");
        // Counts down so that the loop ends with language 1, whose English names the next step
        // looks for.
        for (int language = 9; language >= 1; --language) {
            LocalizationManager::Instance().SetCurrentLanguage(language);
            Settle();
            int found = 0;
            for (const Label* label : PageNode()->GetAllBelow<Label>()) {
                const std::vector<TextCharacter>& text = label->Characters();
                // Compares the code points of the characters as they were laid out. If the words
                // are absent, search() returns an empty range at the end, and the label is passed
                // over.
                const auto begin = std::ranges::search(text, Sought, {}, &TextCharacter::code).begin();
                if (begin == text.end()) continue;
                // The first character on the following line. It must begin where the sought words
                // begin, within 0.6, and not at the left edge of the label.
                const auto next = std::ranges::find(begin, text.end(), begin->line + 1, &TextCharacter::line);
                ASSERT_NE(next, text.end());
                EXPECT_NEAR(next->left, begin->left, 0.6f) << language;
                ++found;
            }
            // Guards the loop against passing without having compared anything, and against the
            // words appearing in two labels.
            EXPECT_EQ(found, 1);
        }
    }

    static void ATapOnARowSelectsItsStructureOnTheSameSide() {
        Read("a. facialis_CLONED");
        ASSERT_NE(CellOf("Facial artery"), nullptr) << "scrolled into view";
        Press(CellOf("Occipital artery"));
        EXPECT_THAT(BodyModelManager::Instance().SelectedObjects(), ElementsAre(Structure("a. occipitalis_CLONED")));
        // The rows hold the structure without the suffix even when the clone is selected. So the
        // row of "a. occipitalis" is highlighted while "a. occipitalis_CLONED" is the selection,
        // and no other row may be.
        for (const LearningCellModelPtr& row : Page().CellModels())
            EXPECT_EQ(row->IsHighlighted, row->ModelObject == Structure("a. occipitalis"));
    }

    static void FollowsLanguageAndStyleAndOffersAConfiguredBook() {
        Read("m. procerus");
        // No link to the book is set yet, so the page must not offer it, although its models can
        // contain a row for one.
        EXPECT_THAT(ShownText(), Not(HasSubstr("Books")));
        LocalizationManager::Instance().SetCurrentLanguage(2);
        Settle();
        EXPECT_THAT(ShownText(), HasSubstr("Začátek"));

        // Picks the dark style by its background, with red below one half; the text of each label
        // must then be above one half to be readable on it.
        for (EnvironmentStyle* style : FindAll<EnvironmentStyle>(true))
            if (style->Colors().backgroundMenuColor.r < 0.5f) EnvironmentStyleManager::ChangeStyle(*style, true);
        Settle();
        for (const Label* label : PageNode()->GetAllBelow<Label>())
            EXPECT_GT(label->GetColor().r, 0.5f) << label->Text();
        // Colours written into the texts come from the style sheet and not from the label, so the
        // sheet has to follow the style too.
        EXPECT_THAT(TextStyleSheet::Default()->Find("caption")->opening, HasSubstr("#A9B3BE"));
        Read("a. facialis");
        Picture("brief-dark");

        Settings::SetText("Link_TabreloAnatomy", "https://example.org");
        // Another structure is read after the link has been set, so that the page is filled again
        // with the link in place.
        Read("m. procerus");
        PageNode()->Find("Muscles")->Get<ScrollView>()->SetVerticalPosition(0);
        Settle();
        Picture("brief-book");
        // The language is still 2 here, so the row is looked up by its localized name.
        Press(CellOf(Localized("Menu_Books")));
        EXPECT_TRUE(TabreloInfoModalDialog::Instance()->GetNode()->Find("Window")->ActiveSelf());
    }
};
ON_BOTH_LAYOUTS(BriefPageTest);

TEST_P(BriefPageTest, TellsAboutTheSelectedStructure) {
    Open();
    InTurn({TellsAboutEachKindOfStructure, ListsWhatBelongsToTheStructureAndNothingOfTheOneBefore,
            TextsKeepTheirColumnInEveryLanguage, ATapOnARowSelectsItsStructureOnTheSameSide,
            FollowsLanguageAndStyleAndOffersAConfiguredBook});
}

}  // namespace
