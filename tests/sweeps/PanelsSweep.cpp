// Walks through the panels in English and the light style, then again in the dark style and in other languages: nothing
// may be cut off, and nothing may be left from before.
#include <regex>

#include "admin/AdminPanel.h"
#include "body/looks/EnvironmentStyleManager.h"
#include "body/looks/SelectionTypes.h"
#include "common/LocalizationManager.h"
#include "engine/io/Settings.h"
#include "engine/ui/Button.h"
#include "engine/ui/ImageView.h"
#include "interaction/SceneCommands.h"
#include "menus/MenuEntries.h"
#include "state/UIStateManager.h"
#include "support/InfoPages.h"
#include "support/Menus.h"
#include "ui/theme/Decoration.h"

using namespace atlas;
using namespace engine;

namespace {

// Visits the panels again and again and looks at every graphic on the canvas for cut texts, broken
// words, light colours and English left over. WalkThroughAll leads through the stops; at each,
// Check inspects what is there and Leave goes back to the state the walk began with. The first
// walk, with language 0, judges nothing but lets the panels appear in the light style and in
// English, so that later walks can catch what they keep. Before Become changes the style,
// RememberEnglishAndLight has to note the colours and texts to look for. The numbers here are
// passed on as languages, and Russian is also a column in the table of texts.
constexpr int German = 7, Russian = 8, Hungarian = 9;

// What the user or the content has chosen: the texts of ePosters, the look of labels, the names of the languages.
const std::regex NotOurs("/Gallery/Page/Body/List/|/Style/Preview/|/Language/Card/Content/Form/List/");

class PanelsSweep : public WithInfoPanel {
protected:
    void WalkThroughAll() {
        // Taken anew at the beginning of each walk; Leave returns to it after the stops, so no
        // panel may be open yet.
        _start = UIStateManager::Instance().CurrentState();
        Check("start");
        for (const Menus::Way& way : Menus::Ways) {
            // Entries that have no way back on the current layout are left out.
            if (!(IsPhone() ? way.phoneBack : way.tabletBack)) continue;
            Menus::Choose(way.entry);
            CheckAndLeave(std::string(way.entry));
        }
        WalkThroughFinding();
        WalkThroughSelection();
        WalkThroughTools();
        WalkThroughEPosters();
        WalkThroughDialogs();
        WalkThroughAdministration();
    }
    void Become(int language) {
        // The style is set on each call, though after the first one only the language still
        // changes.
        EnvironmentStyleManager::ChangeStyle(*FindNode("Styles")->Find("Night")->Get<EnvironmentStyle>(), false);
        LocalizationManager::Instance().SetCurrentLanguage(language);
        _language = language;
        Step(60, 0.1f);  // a notice that is on the screen keeps its language
    }
    void RememberEnglishAndLight() {
        // Has to run while the light style is on, since Decoration answers with the colours of the
        // current one. Six hex digits are kept, so a colour is also found where digits after them,
        // such as its alpha, differ.
        for (const ThemeColor slot :
             {ThemeColor::TextDark, ThemeColor::TextLight, ThemeColor::KeyColor, ThemeColor::Background2,
              ThemeColor::ButtonBackground, ThemeColor::Hierarchy_HighlightedBackground,
              ThemeColor::Hierarchy_HighlightedText})
            _lightColors.push_back(Decoration::Instance().GetColor(slot).ToHex().substr(0, 6));
        const std::string texts = Files::ReadText(SourceFolder() / "sample/tables/interface_texts.tsv");
        for (const std::string& line : Split(texts, "\n")) {
            // Rows too short to have a Russian cell are skipped, and so are texts that are the
            // same in both languages, because seeing those on a Russian screen proves nothing.
            const auto cells = Split(line, "\t");
            if (cells.size() > Russian && cells[1] != cells[Russian]) _english.insert(cells[1]);
        }
        // These words are Latin names as well and may rightly stand on a Russian screen.
        for (const char* alsoLatin : {"Trachea", "Ureter"}) _english.erase(alsoLatin);
    }

private:
    void WalkThroughFinding() {
        Key(Key::Digit3);
        CheckAndLeave("layers");
        // Raises the event itself, which needs no place on the screen to press.
        NodeAt("Systems").FindDeep("Regions")->Get<Button>()->OnClick.Raise();  // on phones it is out of view
        CheckAndLeave("regions");
        Menus::Choose("Search");
        // A text from an earlier walk may still be in the field. Clearing it when the button is
        // there makes this stop the empty search in each walk.
        if (IsSeen("Search/Card/Head/Clear")) Press("Search/Card/Head/Clear");
        Check("search-empty");
        Type("femor");
        CheckAndLeave("search");
        // The learning panel is opened for the structure chosen here.
        Choose("m. deltoideus");
        Menus::Choose("Learning");
        Check("learning");
        Press(NodeAt("Learning").FindDeep("Chapters"));
        CheckAndLeave("chapters");
    }
    // Every CheckAndLeave goes back to the start and resets the scene, so the next panel begins
    // with its own Choose.
    void WalkThroughSelection() {
        Choose("m. biceps brachii");
        Check("selected");
        for (const auto page : {InfoPanelContentType::Brief, InfoPanelContentType::MuscleGroup,
                                InfoPanelContentType::Hierarchy, InfoPanelContentType::Related}) {
            OpenPage(page);
            Check(EnumName(page));
        }
        Leave();
        WalkThroughGroups();
        Choose("m. biceps brachii");
        PressTab("MuscleIO");
        CheckAndLeave("attachments");
        Choose("femur");
        // The parts are behind different tabs on the two layouts.
        PressTab(IsPhone() ? "Kinds/Parts" : "Landmarks");
        CheckAndLeave("parts");
        Choose("femur");
        Press("Actions/Isolate");
        CheckAndLeave("isolation");
        Choose("femur");
        UIStateManager::Instance().ClickedOnColorize();
        CheckAndLeave("colour");
    }
    // Opens one group page after the other, each through a structure that belongs to it. The name
    // of the page also names the stop.
    void WalkThroughGroups() {
        using enum InfoPanelContentType;
        const std::pair<const char*, InfoPanelContentType> groups[] = {
            {"meniscus medialis", ConnectiveJoint}, {"ren", UrogenitalGroup},      {"trachea", RespiratoryGroup},
            {"planum medianum", GeneralGroup},      {"gaster", DigestiveGroup},    {"arcus aortae", ArterialGroup},
            {"v. portae hepatis", VenousGroup},     {"n. radialis", NervousGroup}, {"pons", CNSGroup},
            {"hypophysis", EndocrynGroup}};
        for (const auto& [id, page] : groups) {
            Choose(id);
            OpenPage(page);
            CheckAndLeave(EnumName(page));
        }
    }
    // Runs on tablets only. TogglePanel both opens and closes, so its calls have to stay in pairs:
    // one too few would leave the panel open for the stops that follow.
    void WalkThroughAdministration() {
        if (IsPhone()) return;
        AdminPanel::Instance()->TogglePanel();
        Check("admin");
        Press("Admin/Card/Content/View/Rows/Scene/Ids");
        Check("admin-ids");
        Press("SelectedIds/Header/Close");
        AdminPanel::Instance()->TogglePanel();
        Choose("femur");
        OpenPage(InfoPanelContentType::PivotSelect);
        CheckAndLeave("pivot");
    }
    void WalkThroughTools() {
        Press(IsPhone() ? "Top/Menu" : "Menu/Tools");
        CheckAndLeave("menu");
        Press(IsPhone() ? "Top/More" : "Menu/More");
        CheckAndLeave("more");
        Menus::Choose("Labels");
        // Phones keep the settings behind a further button; on tablets the check follows at once.
        if (IsPhone()) Press("LabelTool/Head/Header/Settings");
        CheckAndLeave("labels");
        Menus::Choose("Pen");
        if (IsPhone()) Press("PaintTool/Header/Settings");
        Check("pen");
        NodeAt("PaintTool/Settings/View/Content/Buttons/More").Get<Button>()->Click();  // on phones it is out of view
        CheckAndLeave("mixer");
        // The pins are visited on tablets only. The mixer has been left by now, so phones return
        // with nothing open.
        if (IsPhone()) return;
        Menus::Choose("Pins");
        TapStructure("femur");
        Check("pin");
        Press("Pin/Card/Buttons/Confirm");
        Leave();
    }
    void WalkThroughEPosters() {
        Menus::Choose("EPosters");
        Check("eposters");
        Press(NodeAt("EPosters/Gallery/Page/Head").FindDeep("Filter"));
        Check("filters");
        // The filters lie over the gallery and are closed by their own button before Leave changes
        // the state.
        Press(NodeAt("EPosters/Filters").FindDeep("Close"));
        Leave();
        Menus::Choose("SaveView");
        Check("editor");
        Press(NodeAt("EPosters/Editor").FindDeep("Cancel"));
        Leave();
    }
    void WalkThroughDialogs() {
        MenuEntries::Books();
        Check("books");
        Press("Books/Card/Header/Close");
        MenuEntries::Feedback();
        Check("feedback");
        Press("Feedback/Choice/Card/Write");
        Check("feedback-form");
        Press("Feedback/Form/Card/Header/Close");
        Leave();
        UIStateManager::Instance().ClickedOnRateButton();
        Check("rate");
        Press("Rate/Card/Question/No");
        CheckAndLeave("rate-better");
        UIStateManager::Instance().ClickedOnWelcomeButton();
        CheckAndLeave("welcome");
        UIStateManager::Instance().ChangeSomavistaPromoState(true);
        CheckAndLeave("promotion");
        Menus::Choose("Home");
        Check("question");
        // The question has to be answered before the walk goes on; Leave then clears up after the
        // answer.
        Menus::Confirm();
        Leave();
    }

    // Goes back to the start state but keeps the selection of the body as it is now. This is done
    // before the reset of the environment and once more after it, so the walk continues from the
    // start state even if the reset has changed something.
    void Leave() {
        UIStateManager& state = UIStateManager::Instance();
        const auto closePanels = [&] {
            state.ChangeState(_start.ChangeBodySelectionState(state.CurrentState().BodySelectionState()));
            Settle();
        };
        closePanels();
        SceneCommands::ResetAllEnvironment();
        Settle();
        closePanels();
    }
    void CheckAndLeave(const std::string& stop) {
        Check(stop);
        Leave();
    }
    // Waits in every walk, so that the panel is really built, and judges only from the second walk
    // on. Pictures are taken in Russian alone.
    void Check(const std::string& stop) {
        Settle();
        Step(3, 0.1f);
        if (_language == 0) return;
        if (_language == Russian) Picture("dark-" + stop);
        for (const Graphic* graphic : MainCanvasNode()->GetAllBelow<Graphic>()) {
            const auto* label = dynamic_cast<const Label*>(graphic);
            // An empty label shows nothing, so its colour and its text do not matter.
            if (label && label->Text().empty()) continue;
            if (label) CheckText(*label);
            if (IsLight(*graphic)) Report(*graphic, "is left in the light style");
        }
    }
    void CheckText(const Label& label) {
        // A rich label that is set to overflow may run past its own box; any other that does is
        // reported.
        const bool flowsOn = label.IsRich() && label.Overflow() == TextOverflow::Overflow;  // in a row made to measure
        if (label.IsOverflowing() && !flowsOn) Report(label, "does not show all of " + label.Text());
        if (BreaksAWord(label)) Report(label, "breaks a word of " + label.Text());
        // Compares the whole text, so an English word within a longer label is not found.
        if (_language == Russian && _english.contains(label.Text()))
            Report(label, "is left in English: " + label.Text());
    }
    bool IsLight(const Graphic& graphic) const {
        const auto* label = dynamic_cast<const Label*>(&graphic);
        // Rich labels can carry colours in their text, so that is searched along with the colour
        // of the graphic, in upper case to match the hex digits.
        const std::string colors =
            graphic.GetColor().ToHex() + (label && label->IsRich() ? ToUpper(label->Text()) : "");
        const Vector2 size = graphic.GetNode()->Rect()->Size();
        // Plain white is looked for only on images of the size of a card: 44 by 100 counts, while
        // 40 by 300 and 90 by 90 do not. Smaller white images, such as icons, may stay.
        const bool isWhiteCard = dynamic_cast<const ImageView*>(&graphic) && graphic.GetColor() == White &&
                                 std::min(size.x, size.y) >= 44 && std::max(size.x, size.y) >= 100;
        return isWhiteCard || std::ranges::any_of(
                                  _lightColors, [&](const auto& hex) { return colors.find(hex) != std::string::npos; });
    }
    // Leaves out what lies under the paths of NotOurs. The same fault at the same path is reported
    // once, however many stops and languages show it.
    void Report(const Graphic& graphic, const std::string& fault) {
        if (std::regex_search(graphic.GetNode()->Path(), NotOurs)) return;
        const std::string report = graphic.GetNode()->Path() + " " + fault;
        if (_reported.insert(report).second) ADD_FAILURE() << report;
    }

    // The state Leave returns to, apart from the selection.
    UIState _start;
    int _language = 0;  // none: the first walk
    // Six hex digits each, without alpha.
    std::vector<std::string> _lightColors;
    // English texts whose Russian is different; filled once, before the first walk.
    std::set<std::string> _english;
    std::set<std::string> _reported;
};
ON_BOTH_LAYOUTS(PanelsSweep);

}  // namespace

TEST_P(PanelsSweep, NothingIsCutOffOrLeftInAnotherStyleOrLanguage) {
    // The address, the state of the rating and the links are set before Open, so that even the
    // first walk meets them.
    Settings::SetText("ContactEmail", "makers@example.org");
    Settings::SetInt("RatePanelController_DontShow", 1);
    Settings::SetInt("RatePanelController_Shown", 1);
    for (const char* link : {"CommunityChat", "StoreAndroid", "SomavistaAndroid", "TabreloAnatomy", "TabreloEBooks",
                             "TabreloHistologyAndroid", "TabreloDictionary"})
        Settings::SetText(std::string("Link_") + link, "https://example.org");
    BecomeAdministrator();
    Open();
    // Belongs between Open and the first Become: after that, the light colours could no longer be
    // read.
    RememberEnglishAndLight();
    WalkThroughAll();
    // One session goes through all the languages without a restart, so a label that misses a
    // change keeps its old text and can be found.
    for (const int language : {German, Russian, Hungarian}) {
        Become(language);
        WalkThroughAll();
    }
}
