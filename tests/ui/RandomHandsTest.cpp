// Restless hands on all widgets of the toolkit: whatever they do, it comes to rest in order.
#include <gmock/gmock.h>

#include "common/GlobalState.h"
#include "engine/base/Random.h"
#include "engine/input/Input.h"
#include "engine/io/Resources.h"
#include "engine/ui/Label.h"
#include "engine/ui/Selectable.h"
#include "support/TestWorld.h"
#include "ui/dialogs/ModalDialogPanel.h"
#include "ui/lists/TableView.h"
#include "ui/motion/UIAnimator.h"
#include "ui/panels/PanelController.h"
#include "ui/theme/DecorationUISetup.h"
#include "ui/theme/ImageBackgroundColor.h"
#include "ui/theme/TextDecorator.h"

using namespace atlas;
using namespace engine;

namespace {

// Runs a seeded random sequence of clicks, drags, panel calls, theme, language and screen changes
// on a gallery scene and regularly checks that it settles. The constructor loads the scene, gives
// each animated node a HandledPanel, fills the table from rows and records where the panels stand.
// DoSomething then picks one deed at a time, and after each eighth one the test restores the usual
// screen, waits and calls the three Expect methods. They compare against the recorded places, the
// rows and a fresh decoration, so rows has to change together with the table.
struct HandledPanel : PanelController {
    using PanelController::ClosePanel;
    using PanelController::ShowPanel;
    BOOST_DESCRIBE_CLASS(HandledPanel, (PanelController), (), (), ())
};
REGISTER_CLASS(HandledPanel);

// Both languages hold the same single key under the ids 1 and 2, which are the ids that
// DoSomething switches between.
std::shared_ptr<LocalizationContent> TwoLanguages() {
    auto content = std::make_shared<LocalizationContent>();
    content->Set({{1, "English"}, {2, "Deutsch"}}, {{1, {{"DialogCancel", {1, "DialogCancel", "Cancel", 1}}}},
                                                    {2, {{"DialogCancel", {2, "DialogCancel", "Abbrechen", 2}}}}});
    return content;
}

struct RandomHandsTest : TestWorld, testing::WithParamInterface<bool> {
    using Kind = InputEvent::Kind;

    RandomHandsTest() {
        // The texts and the screen size are set before the scene loads, so its components start
        // with them.
        LocalizationManager::SetContentProvider(TwoLanguages);
        SetUsualScreen();
        SceneManager::Load(GetParam() ? "gallery-phone" : "gallery");
        Node::Create("State")->Add<GlobalState>();
        for (atlas::UIAnimator* animator : FindAll<atlas::UIAnimator>(true)) animator->GetNode()->Add<HandledPanel>();
        for (int i = 0; i < 10'000; ++i) rows.push_back("row " + std::to_string(i));
        list = FindFirst<TableView>();
        // Both callbacks read rows at the moment of the call, so the table sees a changed list
        // without being wired again.
        list->cellCountForTableView = [this](TableView&) { return static_cast<int>(rows.size()); };
        list->willShowCellAtIndex = [this](TableView&, TableViewCell& cell, int row) {
            cell.GetNode()->Find("Texts/Title")->Get<TextDecorator>()->SetText(RowText(row));
        };
        list->Reload(true, true);
        // The places are compared exactly later on, so the scene has to come to rest before they
        // are recorded.
        Step(4, 0.1f);
        for (const HandledPanel* panel : FindAll<HandledPanel>(true))
            places[panel] = panel->GetNode()->Rect()->WorldRect();
    }
    // The recorded places hold only for this size, so the test returns to it before comparing.
    static void SetUsualScreen() {
        GetParam() ? Device::SetResolution(720, 1560, false) : Device::SetResolution(1280, 800, false);
    }
    const std::string& RowText(int row) const { return rows.at(static_cast<std::size_t>(row)); }

    // --- hands ---
    template <class List>
    static auto& AnyOf(const List& things) {
        // This relies on the upper bound of Random::Int being left out, and the list must not be
        // empty. The result refers into the list, so with a temporary list the element must be
        // used or copied in the same expression, as the callers do.
        return things[static_cast<std::size_t>(Random::Int(0, static_cast<int>(things.size())))];
    }
    static Vector2 PlaceOfAnyWidget() {
        return AnyOf(FindAll<Selectable>(true))->GetNode()->Rect()->WorldRect().Center();
    }
    // Each event gets a frame of its own, so that a press and its release are not handled
    // together.
    static void Mouse(Kind kind, Vector2 place) {
        Input::Feed(InputEvent::Mouse(kind, place));
        Step();
    }
    static void Drag(Vector2 from, Vector2 to) {
        Mouse(Kind::Move, from);
        Mouse(Kind::Press, from);
        // Three moves cover a third of the way each: from x = 0 to 300 they go to 100, 200 and
        // 300. With equal ends the drag is a plain click.
        for (int i = 1; i <= 3; ++i) Mouse(Kind::Move, glm::mix(from, to, static_cast<float>(i) / 3));
        Mouse(Kind::Release, to);
    }
    void ChangeRows(bool inserts) {
        // Three neighbouring rows near the top change at once. At most 80 deeds can take 240 of
        // the 10,000 rows, so the range to erase always exists.
        const int row = Random::Int(0, 8);
        const std::set<int> changed{row, row + 1, row + 2};
        if (inserts) {
            // The rows change first and the table is told afterwards, because it asks for count
            // and texts through the callbacks. For row = 2 the new texts stand at 2, 3 and 4, just
            // the indices in the set.
            rows.insert(rows.begin() + row, {"a" + std::to_string(rows.size()), "b", "c"});
            list->InsertCells(changed);
        } else {
            rows.erase(rows.begin() + row, rows.begin() + row + 3);
            list->RemoveCells(changed, 0);
        }
    }
    void DoSomething() {
        HandledPanel* panel = AnyOf(FindAll<HandledPanel>(true));
        const bool either = Random::Int(0, 2) == 0;
        // Exactly one of these runs, before the function returns, so capturing by reference is
        // enough. The typed text mixes characters of one, two and four bytes in UTF-8. Feeding it
        // takes no step, so it may still be waiting when the next deed comes.
        const std::function<void()> deeds[] = {
            [] {
                const Vector2 place = PlaceOfAnyWidget();
                Drag(place, place);
            },
            [] { Drag(PlaceOfAnyWidget(), PlaceOfAnyWidget()); },
            [] { Input::Feed(InputEvent::Typed("aä𝄞")); },
            [&] { either ? panel->ShowPanel() : panel->ClosePanel(); },
            [&] { panel->GetNode()->Parent()->SetActive(either); },
            [] { Device::SetResolution(Random::Int(300, 1500), Random::Int(400, 1500), false); },
            [&] {
                DecorationUISetup::Instance()->colorSetup =
                    Resources::Load<ColorSetup>(either ? "themes/light" : "themes/dark");
                DecorationUISetup::Instance()->start = true;
            },
            [&] { LocalizationManager::Instance().SetCurrentLanguage(either ? 1 : 2); },
            [&] { FindFirst<ModalDialogPanel>(true)->ShowQuestion("Really?"); },
            [&] { ChangeRows(either); },
            [&] { list->ScrollToItem(Random::Int(0, 200)); },
            [&] { list->Reload(either, Random::Int(0, 2) == 0); },
        };
        // The span gives the plain array the size() that AnyOf asks for.
        AnyOf(std::span(deeds))();
    }

    // --- order ---
    void ExpectPanelsInPlace() const {
        EXPECT_EQ(GlobalState::Instance()->InteractionBlockCount(), 0);
        for (const auto& [panel, place] : places) {
            // The panel's own flag is compared, not whether its parents are active, because a deed
            // may have switched a parent off. Only shown panels have a recorded place to match.
            EXPECT_EQ(panel->IsShown(), panel->GetNode()->ActiveSelf());
            if (panel->IsShown()) EXPECT_EQ(panel->GetNode()->Rect()->WorldRect(), place) << panel->GetNode()->Name();
        }
    }
    void ExpectRowsInPlace() const {
        std::map<float, std::string> shown, expected;
        // Cells are keyed by their distance from the top. Texts at the same distance are joined,
        // so two cells on one spot give "row 3row 3" and fail, as does a leftover cell outside the
        // visible range.
        for (const Node* cell : list->GetNode()->Find("View/Content")->Children())
            if (cell->ActiveSelf())
                shown[-cell->Rect()->AnchoredPosition().y] += cell->Find("Texts/Title")->Get<Label>()->Text();
        // Both ends of the range count as visible, hence the <= below. With cells 40 high, row 3
        // is expected at 120.
        const Point range = list->visibleRange();
        for (int row = range.x; row <= range.y; ++row)
            expected[static_cast<float>(row * list->cellSize)] = RowText(row);
        EXPECT_EQ(shown, expected);
    }
    static void ExpectOneStyle() {
        // Colours are compared in their 32-bit form. The node needs a Graphic, while a missing
        // label counts as empty text.
        const auto look = [](const Component* component) {
            const auto* label = component->Get<Label>();
            return std::pair(component->Get<Graphic>()->GetColor().To32(), label ? label->Text() : "");
        };
        const auto expectDecorated = [&](auto decorators) {
            for (auto* decorator : decorators) {
                const auto before = look(decorator);
                // Decorating once more must change nothing. If it does, the component had missed a
                // change of theme or language.
                decorator->Decorate();
                EXPECT_TRUE(before == look(decorator)) << decorator->GetNode()->Path();
            }
        };
        expectDecorated(FindAll<ImageBackgroundColor>());
        expectDecorated(FindAll<TextDecorator>());
    }

    TableView* list;
    std::vector<std::string> rows;
    std::map<const HandledPanel*, engine::Rect> places;  // where they are shown
};

}  // namespace

TEST_P(RandomHandsTest, LeaveEverythingInOrder) {
    // The fixed seed repeats the same choices on each run, so the step named by the trace can be
    // reached again.
    Random::Seed(3);
    for (int i = 0; i < 80 && !HasFailure(); ++i) {
        SCOPED_TRACE(i);
        DoSomething();
        // Zero to seven short frames pass, at most 0.35 seconds, so the next deed often meets a
        // movement that is still running.
        Step(Random::Int(0, 8), 0.05f);
        // The checks run for i = 7, 15 and so on up to 79, ten times in all.
        if (i % 8 != 7) continue;
        // Deeds may have switched off a panel's parent, left a question open or changed the
        // screen. These are put right first, then two seconds let the movements end.
        FindNode("Canvas")->SetActive(true);
        FindFirst<ModalDialogPanel>()->ClosePanel();
        SetUsualScreen();
        Step(20, 0.1f);
        ExpectPanelsInPlace();
        // Another parent of the list may still be switched off, and then its cells need not be up
        // to date.
        if (list->IsActiveAndEnabled()) ExpectRowsInPlace();
        ExpectOneStyle();
    }
    EXPECT_THAT(Logged(LogLevel::Error), testing::IsEmpty());
}
// Bool() supplies false and true, so the suite runs once on the tablet gallery and once on the
// phone one.
INSTANTIATE_TEST_SUITE_P(, RandomHandsTest, testing::Bool(),
                         [](const auto& test) { return test.param ? "OnPhones" : "OnTablets"; });
