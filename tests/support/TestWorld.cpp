/*
 * Starts the program from the same state for each test and takes it down again afterwards. The
 * constructor makes a data folder, puts it into the options and calls Begin, which sets clock,
 * culture, random numbers, device and asset folders before the application starts. Restart goes
 * through Begin as well, but keeps the folder, which only the destructor removes.
 */
#include "support/TestWorld.h"

#include <filesystem>

#include "engine/base/Culture.h"
#include "engine/base/Random.h"
#include "engine/io/Resources.h"

using namespace engine;

namespace {

// The counter lasts as long as the process: the first world gets data-1, the next data-2, so files
// of one test don't show up in another.
Path MakeDataFolder() {
    static int count = 0;
    const Path folder = ScratchFolder() / ("data-" + std::to_string(++count));
    std::filesystem::create_directories(folder);
    return folder;
}

}  // namespace

TestWorld::TestWorld(const ApplicationOptions& options) : _options(options), _dataFolder(MakeDataFolder()) {
    _options.dataFolder = _dataFolder.string();
    Begin();
    Log::SetEnabled(true);
    // Recording begins after Begin, so what the program logs during its first start is not in
    // Logged().
    Log::StartRecording();
}

TestWorld::~TestWorld() {
    Application::Shutdown();
    Clock::Reset();
    DateTime::SetUtcOffset({});
    // With an error code, a folder that can't be removed doesn't throw out of the destructor.
    std::error_code ignored;
    std::filesystem::remove_all(_dataFolder, ignored);
}

void TestWorld::Begin() {
    Clock::Reset();
    Clock::HoldStopwatch(true);  // or the number of frames that a scene takes to load would depend on the machine
    Clock::SetDate(DateTime::Of(2024, 5, 17, 10, 30, 0, DateTimeKind::Utc));
    DateTime::SetUtcOffset(120);
    Culture::SetCurrent(Culture("en-GB"));
    Culture::SetCurrent(Culture("en-US"));
    Random::Seed(1);
    Device::Reset();
    Device::SetFacts({.platform = PlatformKind::Linux,
                      .memoryMegabytes = 8192,
                      .model = "test",
                      .system = "test",
                      .id = "test-device",
                      .dotsPerInch = 96,
                      .resolutions = {{800, 600, 60}, {1920, 1080, 60}}});
    Resources::SetFolders({_dataFolder / "assets", SourceFolder() / "assets"});
    Application::Start(_options);
}

void TestWorld::WriteAsset(std::string_view path, std::string_view text) const {
    const Path file = _dataFolder / "assets" / path;
    Files::MakeFolder(file.parent_path());
    Files::Write(file, text);
}

void TestWorld::Restart() {
    Application::Shutdown();
    Begin();
}

ApplicationOptions TestWorld::WithoutWindow() { return {.width = 1920, .height = 1080, .withGraphics = false}; }

ApplicationOptions TestWorld::OffScreen(int width, int height) {
    return {.width = width, .height = height, .hidden = true};
}

// Both arguments are needed here: a lone Step(10) picks the other overload and means one frame of
// ten seconds.
void TestWorld::Step(int frames, float seconds) {
    for (int i = 0; i < frames; ++i) Application::Step(seconds);
}

std::vector<std::string> TestWorld::Logged(LogLevel from) {
    std::vector<std::string> texts;
    for (const LogEntry& entry : Log::Recorded())
        if (entry.level >= from) texts.push_back(entry.text);
    return texts;
}
