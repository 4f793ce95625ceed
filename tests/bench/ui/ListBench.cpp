// A list of 2,000 rows whose texts have one to four lines: opening it, and scrolling from one end to the other.
#include <benchmark/benchmark.h>

#include "engine/app/Application.h"
#include "engine/base/Log.h"
#include "engine/io/Resources.h"
#include "engine/scene/NodeTemplate.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasRenderer.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "support/Folders.h"
#include "ui/lists/TableView.h"
#include "ui/theme/TextDecorator.h"
#include "ui/widgets/JustifiedText.h"

using namespace atlas;
using namespace engine;

namespace {

constexpr int RowCount = 2000;
// The width at which the texts are broken into lines when the height of a row is worked out.
constexpr float TextWidth = 300;
constexpr int Padding = 24;

// A table with its texts, in an application without graphics. The callbacks hold this object's
// address, so it must stay where it was built: the benchmarks keep it in a local variable or
// behind a pointer and never copy it.
struct List {
    List() {
        Log::SetEnabled(false);
        Resources::SetFolders({SourceFolder() / "assets"});
        Application::Start({.withGraphics = false});
        Node* canvas = Node::CreateRect("Canvas");
        canvas->Add<Canvas>();
        Node* node = Resources::Load<NodeTemplate>("templates/list/table")->Make(canvas);
        for (int row = 0; row < RowCount; ++row) {
            std::string text = "Row " + std::to_string(row);
            // The number of words is 7 * row modulo 30: row 1 has 7, row 5 has 5. As 7 and 30
            // share no factor, 30 rows in sequence have each number from 0 to 29 once, so short
            // and long texts are mixed evenly.
            for (int word = 0; word < row * 7 % 30; ++word) text += word % 3 ? " musculus" : " longissimus";
            texts.push_back(std::move(text));
        }
        // This label serves as the measure for all rows: its settings go into CalculateHeight, and
        // it must wrap for long texts to become higher.
        label = node->FindDeep("Title")->Get<Label>();
        label->SetWraps(true);
        table = node->Get<TableView>();
        view = node->Get<ScrollView>();
        table->cellCountForTableView = [](TableView&) { return RowCount; };
        // The height comes from the text alone, without a cell, so the table can ask for rows that
        // are out of view.
        table->sizeForCellInTableView = [this](TableView&, int row) {
            return Padding +
                   RoundToInt(JustifiedText::CalculateHeight(texts[static_cast<std::size_t>(row)], *label, TextWidth));
        };
        // A cell gets its text when it is about to be shown, so the cost of setting texts falls on
        // the rows that come into view.
        table->willShowCellAtIndex = [this](TableView&, TableViewCell& cell, int row) {
            cell.GetNode()->Find("Texts/Title")->Get<TextDecorator>()->SetText(texts[static_cast<std::size_t>(row)]);
        };
        Application::Step();
    }
    ~List() { Application::Shutdown(); }

    std::vector<std::string> texts;
    Label* label;
    TableView* table;
    ScrollView* view;
};

// Asks for the drawing lists after the step, because they are part of a frame's cost even though
// there are no graphics to draw them.
void Frame() {
    Application::Step();
    benchmark::DoNotOptimize(CanvasRenderer::Instance().Lists());
}

void OpenForTheFirstTime(benchmark::State& state) {
    for (auto _ : state) {
        state.PauseTiming();
        // A new list for each iteration, so that Reload meets a table that has not been filled
        // before. Starting the application is kept out of the time.
        auto list = std::make_unique<List>();
        state.ResumeTiming();
        list->table->Reload(true, true);
        Frame();
        state.PauseTiming();
        // Destroyed while the clock stands, so the shutdown is not timed, and before the next
        // iteration starts the application again.
        list.reset();
        state.ResumeTiming();
    }
}
BENCHMARK(OpenForTheFirstTime)->Unit(benchmark::kMillisecond);

void OpenAgain(benchmark::State& state) {
    // One list serves all iterations, so apart from the first Reload each one can use what the
    // earlier ones left behind.
    List list;
    for (auto _ : state) {
        list.table->Reload(true, true);
        Frame();
    }
}
BENCHMARK(OpenAgain)->Unit(benchmark::kMillisecond);

// A frame of a fast swipe, in which two or three rows come into view.
void ScrollOneFrame(benchmark::State& state) {
    List list;
    list.table->Reload(true, true);
    float place = 0;
    for (auto _ : state) {
        // Moves on by 120 and starts again near the top when it comes within 1000 of the content's
        // end. With a content height of 100,000 the limit is 99,000, and 98,950 + 120 becomes 70.
        place = std::fmod(place + 120, list.view->Content()->Height() - 1000);
        list.view->Content()->SetAnchoredPosition({0, place});
        Frame();
    }
    // Both ends of the range belong to it, hence the 1: rows 10 to 17 are 8 rows.
    state.counters["rows in view"] = list.table->visibleRange().y - list.table->visibleRange().x + 1;
}
BENCHMARK(ScrollOneFrame)->Unit(benchmark::kMicrosecond);

}  // namespace
