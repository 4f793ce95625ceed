// Content of 30,000 rows: both registries loaded, a name sought, and the largest group as a tree.
#include <benchmark/benchmark.h>

#include "content/database/DataControl.h"
#include "content/registry/ContentWrapper.h"
#include "content/registry/HierarchyWrapper.h"
#include "content/trees/GroupTrees.h"
#include "engine/app/Application.h"
#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "engine/base/Text.h"
#include "engine/io/Resources.h"
#include "support/ContentDatabase.h"
#include "support/Folders.h"

using namespace atlas;

namespace {

// Measures the content registries and the venous group tree on a generated database. FillDatabase
// writes the tables with SQL that counts its own rows, and LargeContent puts that file into a
// resource folder of its own, starts the application and opens the database. The benchmarks then
// reach the data through the shared wrappers. This number is both the count of venous rows written
// and the size the finished tree is checked against, so the two change together.
constexpr int LargestGroup = 3000;

// INSERT ... for i = 1 to count.
std::string Rows(const std::string& into, int count, const std::string& values) {
    // The counter starts with the row 1 and adds rows while i is below the count: for 3 it gives
    // 1, 2 and 3. The first row comes without a test, so even a count of 0 inserts one. The values
    // may use i in any expression.
    return "WITH RECURSIVE n(i) AS (SELECT 1 UNION ALL SELECT i + 1 FROM n WHERE i < " + std::to_string(count) +
           ") INSERT INTO " + into + " SELECT " + values + " FROM n;";
}

void FillDatabase(const engine::Path& file) {
    content_database::Make(file);
    const std::string text =
        "'A text of some length about the structure with the number ' || i || ', as there are many.'";
    // Clears the venous table first, so that it holds exactly the generated rows and their ids
    // from 1 are free.
    std::string sql = "DELETE FROM content_venous;";
    for (const std::string system : {"arterial", "venous", "nervous", "cns", "generalanatomy", "urinary", "respiratory",
                                     "digestive", "endocryn"}) {
        const int count = system == "venous" ? LargestGroup : 800;
        // Row 250 gets the hierarchy '2.50' and the parent 'row 25'. Rows 1 to 10 have a NULL
        // parent and so form the top of the tree.
        sql += Rows("content_" + system +
                        " (id, object_id, latin, en, custom_hierarchy, main_group, sub_group, parent, en_description, "
                        "general_description)",
                    count,
                    "i, 'object ' || i, 'Row ' || i, 'English ' || i, (i / 100) || '.' || (i % 100), 'Group', 'Sub', "
                    "CASE WHEN i > 10 THEN 'row ' || (i / 10) END, " +
                        text + ", " + text);
        // Levels run from 1 to 5: row 4 gets 5, row 5 gets 1 again.
        sql += Rows("hierarchy_" + system + " (object_id, level, hierarchy1)", count,
                    "'object ' || i, 1 + i % 5, 'trunk'");
    }
    // Integer division gives twenty parts to a bone: 20 to 39 belong to 'bone 1'. The ends are
    // smaller, with nineteen parts for bone 0 and one for bone 400.
    sql += Rows("skeletal_hierarchy_parts (object_id, la_tabrelo, en_tabrelo, type, main_group, description)", 8000,
                "'bone ' || (i / 20), 'Pars ' || i, 'Part ' || i, 'surface', 'bones', " + text);
    // The pairs repeat after 400 rows, so each of the 400 different pairs is written five times.
    sql += Rows("hierarchy_io (bone_id, muscle_id, color)", 2000,
                "'bone ' || (i % 200), 'muscle ' || (i % 400), 'FF0000'");
    content_database::Run(file, sql);
}

class LargeContent {
public:
    LargeContent() : _folder(ScratchFolder() / "atlas-bench-content") {
        std::filesystem::remove_all(_folder);
        // Data and resources lie under the same folder, so removing that one folder clears both.
        engine::Application::Start({.withGraphics = false, .dataFolder = (_folder / "data").string()});
        engine::Log::SetEnabled(false);
        FillDatabase(_folder / "resources/db/somavista.sqlite");
        engine::Resources::SetFolders({_folder / "resources"});
        // Comes last, when the database file is written and the resource folder points to it.
        DataControl::Instance().InitDatabase();
    }
    ~LargeContent() {
        engine::Application::Shutdown();
        std::filesystem::remove_all(_folder);
    }

private:
    engine::Path _folder;
};

void LoadBothRegistries(benchmark::State& state) {
    LargeContent content;
    for (auto _ : state) {
        // Both are reset, so that no pass finds a registry left by the one before.
        HierarchyWrapper::Reset();
        ContentWrapper::Reset();
        benchmark::DoNotOptimize(ContentWrapper::Instance());
    }
}
BENCHMARK(LoadBothRegistries)->Unit(benchmark::kMillisecond);

void BuildTheLargestTree(benchmark::State& state) {
    LargeContent content;
    // Fetched before the loop, which also keeps the first loading of the registry out of the time.
    const ContentPtr row = ContentWrapper::Instance().GetVenousContent().Get(1);
    for (auto _ : state) {
        const auto tree =
            VenousGroupTree::Empty().GetTree(row.get(), true, AbstractObjectContent::VisibilityEnum::All, false, true);
        if (tree->GetFlattenList().size() != LargestGroup) state.SkipWithError("rows are missing");
    }
}
BENCHMARK(BuildTheLargestTree)->Unit(benchmark::kMillisecond);

// What a tap on a row of that tree costs.
void OpenARow(benchmark::State& state) {
    LargeContent content;
    // Every generated row has this main group, so the list is the large one.
    const ContentList& rows = ContentWrapper::Instance().GetVenousContent().GetSubGroupObjects("Group");
    VenousGroupTree::Rows nodes;
    for (const ContentPtr& row : rows) nodes.push_back(VenousTreeNode::Create(row));
    auto tree = std::make_shared<VenousGroupTree>(nodes);
    auto opened = TreeNode::VisibleState::Default;
    for (auto _ : state) {
        // The state alternates, so each pass makes a real change; the first one expands.
        opened = opened == TreeNode::VisibleState::Default ? TreeNode::VisibleState::Expanded
                                                           : TreeNode::VisibleState::Default;
        const auto changed = tree->FlattenedList()[3]->ChangeState(opened, false);
        // The new tree replaces the old one, and the next pass changes the result of this one.
        tree = VenousGroupTree::CreateWithTopRootFrom<VenousGroupTree>(*changed, false, false);
    }
}
BENCHMARK(OpenARow)->Unit(benchmark::kMicrosecond);

}  // namespace
