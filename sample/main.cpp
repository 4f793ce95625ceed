// sample_generator: makes the sample body and its content from the tables and shapes beside this file.
#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstring>
#include <fstream>
#include <iostream>
#include <regex>
#include <sstream>

#include "Drawings.h"
#include "body/muscles/FoundCourses.h"
#include "body/vessels/Course.h"
#include "database/Database.h"
#include "examination/Examination.h"
#include "materials/Materials.h"
#include "output/LastBody.h"
#include "output/Orders.h"
#include "output/Scene.h"
#include "output/Textures.h"

namespace sample {
namespace {

// More than help: IsOption looks options up in this text, so a new option is refused until it is
// described here.
const char* Usage =
    R"(sample_generator --out DIR          writes the sample atlas (nothing to do when it is up to date; --force writes anyway)
    --content           only the content database, materials and their neighbours, for the body that is there
    --body              only the body
    --new PATTERNS      makes only these anew in the body that is there, to look at them in the program; the next one
                        without it makes all
sample_generator --check            examines the body: tables that disagree, structures without a shape, areas too small
                                    to tap, labels that point beside their structures, torn or unsound surfaces, muscles
                                    that miss their bones, whatever lies in another structure or out of the skin, hangs
                                    on nothing, or does not run or lie where the tables say
    --only PATTERNS     only what concerns these, and the neighbours that moved with them
    --made              the body made last as it is: how its structures lie to each other, in half a minute
sample_generator --preview FILE.png draws the body
    --only PATTERNS     structures or systems to show: 'femur', 'costa *', 'muscular', joined by ','
    --without PATTERNS  leaves these out
    --zoom PATTERNS     fills the picture with these
    --view NAME         front, back, left, right, top, bottom, or YAW,PITCH in degrees; several, side by side: front+left+20,30
    --size WxH          of each view, in pixels
    --parts, --surfaces, --attachments    the flat colours of the bones' areas
    --left              without the mirrored right side
    --made              as the body made last has them, in plain colours: at once
    --new PATTERNS      but for these, which are built
    --times             how long every shape takes
sample_generator --lay              keeps the new courses of the muscles that have changed; and with
    --lay PATTERNS      finds anew those of these muscles, and of all that they touch
sample_generator --section FILE.png draws three cuts through a place of the body made last, with names: level, from the
                                    front, lengthwise; with --only, --without, --new, --left
    --at X,Y,Z          the place
    --around CM         how far the cuts reach, 3 if not told
    --size PIXELS       of each cut
sample_generator --neighbours       tells who touches whom in the body made last, and at which place; with --only, --left
sample_generator --sheet DIR        draws every muscle on the bones it holds on to, a picture each; with --view, --size
    --only PATTERNS     draws these structures instead, of any kind
    --alone             without the bones
sample_generator --help             tells all this
Always: --tables DIR    the tables, when they are not where they were built from
)";

// A misspelt --only would have the whole body examined.
bool IsOption(const std::string& argument) {
    // The first pattern lets only small letters through, so the argument can go into the second as
    // it is. The word boundary refuses beginnings of names: "--siz" is not found in "--size".
    return std::regex_match(argument, std::regex("--[a-z]+")) && std::regex_search(Usage, std::regex(argument + "\\b"));
}

// Turns the arguments into names without their dashes and values. An option without a value is
// kept with an empty one, so Has can still tell that it was given. A value that follows no option
// is refused like an unknown option.
Options ParseOptions(int count, char** arguments) {
    Options options;
    for (int i = 1; i < count; ++i) {
        if (!IsOption(arguments[i])) throw std::runtime_error(std::string("What is ") + arguments[i] + "?");
        const std::string name = arguments[i] + 2;
        // Only two dashes begin an option, so "--view -20,30" keeps its negative angle.
        const bool hasValue = i + 1 < count && std::strncmp(arguments[i + 1], "--", 2) != 0;
        // The increment steps over the value, or the next round would take it for an option. Of an
        // option given twice, the last value stays.
        options.values[name] = hasValue ? arguments[++i] : "";
    }
    return options;
}

// A file that cannot be opened reads as empty text. The callers count on that: a stamp that is not
// there then differs from any fingerprint.
std::string ReadFile(const std::filesystem::path& file) {
    std::ifstream in(file, std::ios::binary);
    std::ostringstream text;
    text << in.rdbuf();
    return text.str();
}

// The body that examinations and drawings read. It does not follow --out, so a body written
// elsewhere is not the one they see.
std::filesystem::path LastBody() { return std::filesystem::path(SAMPLE_SOURCES).parent_path() / "build/sample"; }

// To look at those that the options name.
std::vector<Structure> ReadNamedStructures(const Options& options, const std::filesystem::path& tables) {
    const std::vector<Structure> structures = ReadStructures(tables);
    // All options that take patterns are checked here, before any long work starts, whichever
    // command was given.
    for (const char* option : {"only", "without", "zoom", "new", "lay"}) RefuseUnknown(options.Get(option), structures);
    return structures;
}

int Check(const Options& options, const std::filesystem::path& tables) {
    const ExaminedBody body{ReadNamedStructures(options, tables), tables, SAMPLE_SOURCES "/body", LastBody()};
    // The exit status is 0 when the examination returns true and 1 otherwise, so a script can act
    // on it.
    return (options.Has("made") ? ExamineMade : Examine)(body, options.Get("only")) ? 0 : 1;
}

// Finds the courses of the named muscles anew and writes the whole set back to the tables. The
// steps build on each other: the courses kept so far, and the names of those to be replaced, have
// to be set before CoursesOfMuscles is asked.
int LayMuscles(const Options& options, const std::filesystem::path& tables) {
    std::set<std::string> anew;
    for (const Structure& s : ReadNamedStructures(options, tables))
        if (Matches(s, options.Get("lay"))) anew.insert(s.id);
    // Called for its effect, as the result is not used here.
    ReadAllAreas(tables);
    SetFoundCourses(ReadFoundCourses(tables), anew);
    WriteFoundCourses(CoursesOfMuscles(), tables);
    return 0;
}

// A number for the contents of these files and folders.
std::string Fingerprint(const std::vector<std::filesystem::path>& places) {
    uint64_t hash = 1469598103934665603ull;
    const auto add = [&](const std::string& bytes) {
        // Each byte is mixed in and then spread by the multiplication, so the order of the bytes
        // counts as well as their values.
        for (unsigned char c : bytes) hash = (hash ^ c) * 1099511628211ull;
    };
    std::vector<std::filesystem::path> files;
    for (const auto& place : places) {
        // Whatever is no folder goes in as it is, even if it does not exist: it then adds its name
        // and no contents, and the fingerprint changes once it appears. Notes ending in .md are
        // left out only when found in a folder.
        if (!std::filesystem::is_directory(place))
            files.push_back(place);
        else
            for (const auto& entry : std::filesystem::recursive_directory_iterator(place))
                if (entry.is_regular_file() && entry.path().extension() != ".md") files.push_back(entry.path());
    }
    // Folders are listed in no particular order; without sorting, the same files could give
    // different fingerprints.
    std::sort(files.begin(), files.end());
    // The name goes in without its folders, so the path to the source tree is not itself part of
    // the number. Renaming a file changes it even if the contents stay the same.
    for (const auto& file : files) add(file.filename().string()), add(ReadFile(file));
    char text[32];
    std::snprintf(text, sizeof text, "%016llx", static_cast<unsigned long long>(hash));
    return text;
}

// What the body depends on: its texts are no reason to model it again.
std::vector<std::filesystem::path> BodySources(const std::filesystem::path& tables) {
    // Source folders not named here, such as the database, materials and examination, can change
    // without the body being made again. A new source or table that shapes the body has to be
    // added, or its changes go unnoticed.
    const std::filesystem::path sources = SAMPLE_SOURCES;
    return {sources / "main.cpp",      sources / "body",         sources / "output",   sources / "sculpt",
            tables / "structures.tsv", tables / "materials.tsv", tables / "parts.tsv", tables / "attachments.tsv",
            tables / "courses",        tables / FoundCoursesFile};
}

// Two builds of one source tree write to the same place: the second waits, and finds the work done.
class OnlyOne {
public:
    // Waits here for as long as another process holds the lock. The descriptor is closed on exec,
    // so a program started from here cannot keep the lock alive.
    explicit OnlyOne(const std::filesystem::path& file)
        : _file(open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644)) {
        if (_file < 0 || flock(_file, LOCK_EX) != 0) throw std::runtime_error("Cannot lock " + file.string());
    }
    // Closing gives the lock up, also when an exception leaves the scope. The lock file itself
    // stays for the next run.
    ~OnlyOne() { close(_file); }
    // A copy would close the same descriptor a second time.
    OnlyOne(const OnlyOne&) = delete;

private:
    int _file;
};

// Unless some of it is made anew, too.
void TakeFleshFrom(const KeptBody& unchanged, const std::vector<BuildOrder>& orders) {
    // All or nothing: the triangles are handed over only if every flesh shape ordered is among the
    // kept ones. One that is missing ends the function before TakeFlesh, and nothing is passed on.
    std::vector<Solid::Triangle> flesh;
    for (const BuildOrder& order : orders) {
        const std::string& id = order.shape->id;
        if (!IsFlesh(id)) continue;
        const auto kept = unchanged.find(id);
        if (kept == unchanged.end()) return;
        for (const Solid::Triangle& triangle : TrianglesOf(kept->second.model.mesh)) flesh.push_back(triangle);
    }
    TakeFlesh(std::move(flesh));
}

// Makes the body, or with --new only some of its shapes, and writes scene, textures and what later
// runs reuse. Each structure is turned into orders, the orders into models, and the models back
// into scene objects by way of `places`.
int Write(const Options& options, const std::vector<Structure>& structures, const std::filesystem::path& tables) {
    const std::filesystem::path out = options.Get("out"), stamp = out / "fingerprint";
    std::filesystem::create_directories(out);
    const OnlyOne lock(out / "lock");
    // Taken after the lock, so a run that had to wait compares with the finished stamp. Taken
    // before the build, so a source edited meanwhile still differs from the stamp next time.
    const std::string fingerprint = Fingerprint(BodySources(tables));
    const bool isPart = options.Has("new");
    // A run with --new goes on even if the stamp fits, as its purpose is to make the named shapes
    // again.
    if (!isPart && !options.Has("force") && ReadFile(stamp) == fingerprint) return 0;
    if (!options.Has("body")) CheckTables(tables);  // a fault there is told now, not when the body has been made
    // Gone before anything is written, so a run that breaks off is not taken for a finished one.
    // With --new it is not written back, and the next full run makes everything.
    std::filesystem::remove(stamp);
    const auto begin = std::chrono::steady_clock::now();
    std::printf("Making the sample body\n"), std::fflush(stdout);

    const AreaMaps areas = ReadAllAreas(tables);
    KeptBody unchanged = isPart ? ReadKeptBody(out) : KeptBody();
    std::vector<BuildOrder> orders;
    std::vector<SceneObject> objects, made;
    std::vector<std::pair<size_t, size_t>> places;  // of the model and of the right side's, in `orders`
    constexpr size_t None = ~size_t(0);
    // Adds an order and returns its position, or None if there is nothing to build. With --new, a
    // matching shape is struck from the kept ones here, so this has to run for all structures
    // before `unchanged` is used below.
    const auto order = [&](const Structure& s, const std::string& id) {
        const Shape* shape = ShapeList::Instance().Find(id);
        if (!shape || shape->IsOnlyMoved()) return None;  // that is the left one at another place
        if (isPart && Matches(s, options.Get("new"))) unchanged.erase(id);
        orders.push_back(OrderFor(s, *shape, areas));
        return orders.size() - 1;
    };
    for (const Structure& s : structures) {
        const size_t left = order(s, s.id);
        // An unpaired structure has no right side. A paired one gets None too if its right shape
        // is only the left one moved.
        places.push_back({left, s.IsPaired() ? order(s, s.id + "_CLONED") : None});
    }
    if (isPart) TakeFleshFrom(unchanged, orders);
    // The models come in the order of `orders`, so the positions in `places` hold for both. The
    // scene objects below point into this vector, which therefore has to stay unchanged until they
    // are written.
    const std::vector<Model> models = BuildAllBut(unchanged, orders, options.Has("times"));
    std::string tooSmall;
    // Collects all of them into one message, so that one run tells everything. Throwing here
    // leaves the stamp missing and the scene of the last run untouched.
    for (const Fault& fault : AreasTooSmall(models)) tooSmall += "\n" + fault.kind + ": " + fault.what;
    if (!tooSmall.empty()) throw std::runtime_error(tooSmall);
    for (size_t i = 0; i < structures.size(); ++i) {
        const auto [left, right] = places[i];
        objects.push_back(
            {&structures[i], left == None ? nullptr : &models[left], right == None ? nullptr : &models[right]});
        // Judged by the left side's id. In a full run nothing is kept, so every structure counts
        // as made.
        if (!unchanged.count(structures[i].id)) made.push_back(objects.back());
    }
    WriteScene(objects, tables, out / "Models" / "main_scene.glb");
    WriteTextures(made, out);
    KeepBody(models, unchanged, out);
    // The stamp comes last, when all else has been written.
    if (!isPart) WriteAreaPins(models, out), std::ofstream(stamp) << fingerprint;
    std::printf("%zu shapes in %.1f s\n", made.size(),
                std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count());
    return 0;
}

// The content database, the materials and their neighbours; they take a moment and follow the body that is there.
int WriteContent(const Options& options, const std::filesystem::path& tables) {
    const std::filesystem::path out = options.Get("out"), stamp = out / "content fingerprint";
    std::filesystem::create_directories(out);
    const OnlyOne lock(out / "lock");
    // The body's own stamp is among the places, so a body made anew brings new content even when
    // the tables are the same. After a run with --new that stamp is missing, which changes the
    // number too.
    const std::string fingerprint =
        Fingerprint({SAMPLE_SOURCES "/database", SAMPLE_SOURCES "/materials", tables, out / "fingerprint"});
    if (!options.Has("force") && ReadFile(stamp) == fingerprint) return 0;
    // As with the body: removed first and written last, so half-written content is made again.
    std::filesystem::remove(stamp);
    WriteDatabase(tables, out);
    WriteMaterials(tables, out);
    std::ofstream(stamp) << fingerprint;
    return 0;
}

// The first command that fits is carried out and the others are ignored: --check together with
// --out only examines. The order of these lines is therefore the order of precedence.
int Run(const Options& options) {
    const std::filesystem::path tables = options.Get("tables", SAMPLE_TABLES);
    if (options.Has("check")) return Check(options, tables);
    if (options.Has("lay")) return LayMuscles(options, tables);
    if (options.Has("sheet")) return Sheet(options, ReadNamedStructures(options, tables), tables);
    if (options.Has("preview")) return Preview(options, ReadNamedStructures(options, tables), tables, LastBody());
    if (options.Has("neighbours")) return Neighbours(options, ReadNamedStructures(options, tables), tables, LastBody());
    if (options.Has("section")) return Section(options, ReadNamedStructures(options, tables), tables, LastBody());
    // The body has to come before the content, whose fingerprint reads the stamp that Write
    // leaves. With --content the body is left as it is.
    if (options.Has("out") && !options.Has("content")) Write(options, ReadNamedStructures(options, tables), tables);
    if (options.Has("out")) return options.Has("body") || options.Has("new") ? 0 : WriteContent(options, tables);
    std::cout << Usage;
    // Reached by --help as well as by a call without any command; both print the usage and end
    // with 2.
    return 2;
}

}  // namespace
}  // namespace sample

// Every exception thrown below, from a misspelt option to a faulty table, ends here as one line on
// the error stream and status 1.
int main(int count, char** arguments) {
    try {
        return sample::Run(sample::ParseOptions(count, arguments));
    } catch (const std::exception& fault) {
        std::cerr << "sample_generator: " << fault.what() << "\n";
        return 1;
    }
}
