// Opening the learning panel on a chapter of 2,000 rows, beside the bare measuring of its texts.
#include <benchmark/benchmark.h>
#include <pango/pangoft2.h>

#include "Started.h"
#include "body/model/BodyModelManager.h"
#include "content/database/DataControl.h"
#include "content/registry/ContentWrapper.h"
#include "interaction/selection/Selector.h"
#include "learning/hosts/LearningCore.h"
#include "learning/lists/LearningSinglePanelController.h"
#include "shell/Program.h"
#include "state/UIStateManager.h"

using namespace atlas;

namespace {

// What differs between the chapters. The strings are pasted into the SQL of Lengthen:
// furtherChanges is a list of assignments, and must neither begin nor end with a comma.
struct LongChapter {
    BodySystemsType system;
    const char *structure, *table, *subGroupColumn;
    int addedRows;
    const char* furtherChanges;
};
// A muscle has two rows, one of them in the overview.
constexpr LongChapter Muscles{BodySystemsType::Muscular,
                              "m. deltoideus",
                              "content_muscular",
                              "muscle_group",
                              1000,
                              "en_origin = en_origin || ' ' || id, en_insertion = en_insertion || ' ' || id, "
                              "en_function = en_function || ' ' || id, en_innervation = en_innervation || ' ' || id"};
constexpr LongChapter Arteries{BodySystemsType::Arterial,
                               "arcus aortae",
                               "content_arterial",
                               "sub_group",
                               2000,
                               "en_description = en_description || ' ' || id, type = 3, visibility = 15"};

// Puts the system's structures beside the one of the chapter, over and over, each time with texts of their own.
void Lengthen(const LongChapter& chapter) {
    // Joining the table with itself repeats its rows until LIMIT cuts them: 50 rows give up to
    // 2,500, enough for 2,000. A table that is too small yields fewer. The ids become 100001,
    // 100002 and so on, in a statement of their own, because assignments within one UPDATE still
    // see the old id, and the texts must get the new one to differ from each other. The groups and
    // the parent come from the row of the chapter's structure.
    DataControl::Instance().Connection().ExecuteScript(engine::Format(
        "CREATE TABLE added AS SELECT rows.* FROM {0} AS rounds, {0} AS rows WHERE rows.object_id <> '' LIMIT {3};"
        "UPDATE added SET id = 100000 + rowid;"
        "UPDATE added SET latin = latin || ' ' || id, en = en || ' ' || id, cell_type = 0, {4},"
        "  (main_group, {1}, parent) = (SELECT main_group, {1}, parent FROM {0} WHERE object_id = '{2}');"
        "INSERT INTO {0} SELECT * FROM added",
        chapter.table, chapter.subGroupColumn, chapter.structure, chapter.addedRows, chapter.furtherChanges));
    // After the script, so that the reading finds the added rows.
    ContentWrapper::Instance().GetContent(chapter.system)->LoadFromDb();
}

double MillisecondsOf(const std::function<void()>& work) {
    // Processor time of the whole process: worker threads add to it, and waiting does not.
    const std::clock_t begin = std::clock();
    work();
    return 1000.0 * static_cast<double>(std::clock() - begin) / CLOCKS_PER_SEC;
}

// The heading and the description of each row, without any markup.
std::vector<std::string> TextsOf(const LearningCellModels& rows) {
    using enum ContentText;
    // A row gives up to two texts. A muscle with an origin and a function gives its name and Latin
    // name as one, and both descriptions, joined by a line break, as the other; its row in the
    // overview gives the heading only.
    std::vector<std::string> texts;
    for (const LearningCellModelPtr& row : rows) {
        texts.push_back(row->Content()->GetName() + "\n" + row->Content()->GetLatin());
        std::vector<std::string> lines;
        for (const ContentText kind : {Description, Origin, Insertion, Function, Innervation})
            if (std::string line = row->Content()->Text(kind); !line.empty()) lines.push_back(std::move(line));
        if (!row->IsOverview && !lines.empty()) texts.push_back(engine::Join(lines, "\n"));
    }
    return texts;
}

// In the font and the width of the panel. Loading the font is not counted.
double MillisecondsOfPango(const std::vector<std::string>& texts) {
    // A configuration of its own, with this one font file, so that the result does not depend on
    // the fonts installed on the machine.
    FcConfig* config = FcConfigCreate();
    const std::string file = (SourceFolder() / "assets/fonts/OpenSans-Regular.ttf").string();
    FcConfigAppFontAddFile(config, reinterpret_cast<const FcChar8*>(file.c_str()));
    PangoFontMap* fonts = pango_ft2_font_map_new();
    pango_fc_font_map_set_config(PANGO_FC_FONT_MAP(fonts), config);
    PangoContext* context = pango_font_map_create_context(fonts);
    PangoLayout* layout = pango_layout_new(context);
    PangoFontDescription* font = pango_font_description_from_string("Open Sans 14px");
    pango_layout_set_font_description(layout, font);
    // Pango counts in 1/1024 of a unit, so 428 becomes 438272. The width makes long texts wrap,
    // which is much of the work to be measured.
    pango_layout_set_width(layout, 428 * PANGO_SCALE);
    const auto measure = [&](const std::string& text) {
        int height = 0;
        pango_layout_set_text(layout, text.c_str(), -1);
        // Setting a text only stores it; asking for the size is what makes Pango lay it out.
        pango_layout_get_size(layout, nullptr, &height);
    };
    measure("Loaded");
    const double milliseconds = MillisecondsOf([&] { std::ranges::for_each(texts, measure); });
    pango_font_description_free(font);
    // The layout holds a reference to its context and the context to its font map, so each object
    // lasts as long as it is needed.
    for (gpointer object : std::initializer_list<gpointer>{layout, context, fonts}) g_object_unref(object);
    FcConfigDestroy(config);
    return milliseconds;
}

// From the change of the state to the end of its frame: the snapshot, the tree, the rows, their heights, and the
// display of the body.
void OpenPanel() {
    UIStateManager::Instance().ChangeLearningPanelState({true, nullptr});
    engine::Application::Step();
}

// The counters are milliseconds of the processor.
void BM_OpenLongChapter(benchmark::State& state, const LongChapter& chapter) {
    const Started program(false);
    Program::Begin(false);
    while (!Program::HasArrived()) engine::Application::Step();
    BodyModelManager& body = BodyModelManager::Instance();
    body.GetSelector()->ClickedOn(body.FindBy(chapter.structure), {.forceToSelect = true});
    engine::Application::Step();
    // After the selection and its frame, so that their cost and that of the database stay out of
    // the first opening.
    Lengthen(chapter);
    LearningCore& panel = *LearningCore::Instance();
    for (auto _ : state) {
        state.counters["first"] = MillisecondsOf(&OpenPanel);
        // Closed, with a frame in between, so that the second opening starts from a closed panel,
        // but with whatever the first one has left prepared.
        panel.Exit();
        engine::Application::Step();
        state.counters["again"] = MillisecondsOf(&OpenPanel);
    }
    // Read while the panel is still open from the last measure.
    const LearningCellModels& rows = panel.ActiveController()->CellModels();
    // Guards against measuring a short chapter: 1,000 added muscles with two rows each, or 2,000
    // added arteries, must arrive here.
    if (rows.size() < 2000) return state.SkipWithError("The chapter has not grown");
    state.counters["rows"] = static_cast<double>(rows.size());
    state.counters["pango"] = MillisecondsOfPango(TextsOf(rows));
    state.counters["first/pango"] = state.counters["first"] / state.counters["pango"];
}
// A single iteration, since a second one would overwrite "first" with the cost of a panel that had
// been opened before.
BENCHMARK_CAPTURE(BM_OpenLongChapter, muscles, Muscles)->Unit(benchmark::kMillisecond)->Iterations(1);
BENCHMARK_CAPTURE(BM_OpenLongChapter, arteries, Arteries)->Unit(benchmark::kMillisecond)->Iterations(1);

}  // namespace
