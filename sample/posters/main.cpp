// poster_generator SOURCES ASSETS ATLAS: writes the ePosters of SOURCES/posters.txt into the atlas, each for tablets
// and for phones, with their previews and their manifest. Several processes share them, each with a program of its own.
// poster_generator SCENES ASSETS ATLAS FOLDER: draws the scenes of a file like posters.txt from three sides, to judge
// the body by the program's own light. With --cut-out behind that, each is a single square picture on nothing, as the
// one that is seen while the program starts.
#include <sys/wait.h>
#include <unistd.h>

#include <thread>

#include "Staging.h"
#include "common/GlobalState.h"
#include "common/SettingsStore.h"
#include "engine/app/Application.h"
#include "engine/app/Window.h"
#include "engine/base/Async.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/fields/Json.h"
#include "engine/io/Resources.h"
#include "shell/Program.h"

namespace sample {
namespace {

using namespace atlas;
using namespace engine;

// Of the table, of this generator, of the body and the lens that shows it, and of the views that say where labels
// point.
std::string Fingerprint(const Path& sources, const Path& assets, const Path& atlas) {
    std::string all = Files::ReadText(atlas / "fingerprint");
    all += Files::ReadText(assets / "scenes" / "main_scene.xml");
    all += Files::ReadText(sources.parent_path() / "tables" / "views.tsv");
    for (const Path& file : Files::List(sources)) all += Files::ReadText(file);
    return ToText(std::hash<std::string>()(all));
}

// The program without a window and without a user, for as long as this lives.
class RunningAtlas {
public:
    RunningAtlas() { Application::Start({.hidden = true, .dataFolder = _dataFolder}); }
    ~RunningAtlas() {
        Application::Shutdown();
        std::error_code ignored;
        std::filesystem::remove_all(_dataFolder, ignored);
    }

    static void AwaitBody() {
        if (Application::IsQuitting()) throw std::runtime_error("There is nothing to draw the previews with");
        Log::SetEnabled(false);
        Window::SetDrawing(false);
        SettingsStore::CreateFirstTime();
        SettingsStore::CreateCurrentVersion();
        Program::Begin(false);
        for (int frame = 0; !Program::HasArrived(); ++frame) {
            if (frame == 500) throw std::runtime_error("The atlas does not open");
            Background::FinishAll();
            Application::Step(0.1f);
        }
    }

private:
    Path _dataFolder = Resources::Folders().front() / Format("data of {0}", getpid());
};

std::string NameOn(const Poster& poster, bool isPhone) { return poster.id + (isPhone ? "-phone" : "-tablet"); }

void Write(const Poster& poster, int number, const Path& folder) {
    Random::Seed(number);  // the same ids whichever process writes it
    const Staging staging(poster);
    for (const bool isPhone : {false, true}) {
        Bookmark bookmark = staging.For(isPhone);
        bookmark.id = number;
        bookmark.uniqueID = SerializableGuid{Random::Guid()};
        bookmark.version = GlobalState::AppVersion;
        bookmark.customID = poster.id;
        bookmark.name = poster.title;
        bookmark.description = poster.description;
        bookmark.folderID = poster.folder;
        bookmark.language = 0;  // English
        bookmark.isSomavista = true;
        bookmark.overrideTexturePreviewPath = "Bookmarks/Previews/" + poster.id;
        Files::Write(folder / (NameOn(poster, isPhone) + ".json"), ToBookmarkJson(bookmark));
    }
    Files::Write(folder / "Previews" / (poster.id + ".png"), staging.Preview().EncodePng(false));
}

// Every so manyth of them, beginning with this one.
void WriteShare(const std::vector<Poster>& posters, std::size_t first, std::size_t every, const Path& folder) {
    const RunningAtlas program;
    RunningAtlas::AwaitBody();
    for (std::size_t i = first; i < posters.size(); i += every) Write(posters[i], int(i) + 1, folder);
}

// Calls this for each number below `count`, in a process of its own, and waits for them all.
void InProcesses(std::size_t count, const std::function<void(std::size_t)>& work) {
    std::vector<pid_t> processes;
    for (std::size_t i = 0; i < count; ++i) {
        processes.push_back(fork());
        if (processes.back() < 0) throw std::runtime_error("Cannot start another process");
        if (processes.back() > 0) continue;
        try {
            work(i);
            std::_Exit(0);
        } catch (const std::exception& fault) {
            std::fprintf(stderr, "poster_generator: %s\n", fault.what());
            std::_Exit(1);
        }
    }
    bool isDone = true;
    for (const pid_t process : processes) {
        int status = 0;
        isDone = waitpid(process, &status, 0) == process && status == 0 && isDone;
    }
    if (!isDone) throw std::runtime_error("Not all ePosters could be made");
}

void WriteManifest(const std::vector<Poster>& posters, const Path& folder) {
    BookmarkManifest manifest;
    for (const Poster& poster : posters)
        for (const bool isPhone : {false, true})
            manifest.data.push_back({.id = NameOn(poster, isPhone), .phone = isPhone, .tablet = !isPhone});
    Files::Write(folder / "Manifest.json", ToJson(manifest));
}

void DrawSheets(const Path& scenes, const Path& assets, const Path& atlas, const Path& folder, bool isCutOut) {
    constexpr std::size_t Processes = 3;
    const std::vector<Poster> posters = ReadPosters(scenes);
    Files::MakeFolder(folder);
    Resources::SetFolders({atlas, assets});
    InProcesses(Processes, [&](std::size_t first) {
        const RunningAtlas program;
        RunningAtlas::AwaitBody();
        for (std::size_t i = first; i < posters.size(); i += Processes) {
            if (isCutOut) {
                Files::Write(folder / (posters[i].id + ".png"), Staging(posters[i]).CutOut().EncodePng(true));
                continue;
            }
            for (const auto& [side, degrees] : {std::pair("1 front", 0.f), {"2 side", 90.f}, {"3 back", 180.f}}) {
                Poster seen = posters[i];
                seen.view.x += degrees;
                Files::Write(folder / Format("{0} {1}.png", seen.id, side), Staging(seen).OnSheet().EncodePng(false));
            }
        }
    });
}

void Run(const Path& sources, const Path& assets, const Path& atlas) {
    const Path folder = atlas / "Bookmarks", stamp = folder / "fingerprint";
    const std::string fingerprint = Fingerprint(sources, assets, atlas);
    if (Files::Exists(stamp) && Files::ReadText(stamp) == fingerprint) return;
    const std::vector<Poster> posters = ReadPosters(sources / "posters.txt");
    Files::Delete(folder);
    Files::MakeFolder(folder / "Previews");

    Resources::SetFolders({atlas, assets});
    constexpr long BytesEach = 1'000'000'000;
    const long fitting = sysconf(_SC_PHYS_PAGES) * sysconf(_SC_PAGESIZE) / BytesEach;
    const auto processes = static_cast<std::size_t>(
        std::clamp(std::min<long>(fitting, std::thread::hardware_concurrency()), 1L, std::ssize(posters)));
    InProcesses(processes, [&](std::size_t first) { WriteShare(posters, first, processes, folder); });
    WriteManifest(posters, folder);
    Files::Write(stamp, fingerprint);
    std::printf("%zu ePosters\n", posters.size());
}

}  // namespace
}  // namespace sample

int main(int count, char** arguments) {
    try {
        const bool isCutOut = count == 6 && std::string_view(arguments[5]) == "--cut-out";
        if (count == 5 || isCutOut)
            sample::DrawSheets(arguments[1], arguments[2], arguments[3], arguments[4], isCutOut);
        else if (count == 4)
            sample::Run(arguments[1], arguments[2], arguments[3]);
        else
            throw std::runtime_error("wants three folders: its sources, the assets, and the sample atlas");
        return 0;
    } catch (const std::exception& fault) {
        std::fprintf(stderr, "poster_generator: %s\n", fault.what());
        return 1;
    }
}
