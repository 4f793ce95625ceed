/*
 * Turns the command line into ProgramOptions and runs the atlas by them, until the user quits or
 * until one picture is written. Run looks for the resource folders before there is a window, then
 * chooses the data folder, starts the platform and calls Begin, which sets the product name, the
 * layout and the bindings before the first scene loads. For a picture, a routine started ahead of
 * the main loop waits for HasArrived, saves the screen and quits.
 */
#include "shell/Program.h"

#include <charconv>
#include <cstdio>
#include <functional>
#include <map>
#include <stdexcept>

#include "body/looks/QualityManager.h"
#include "bookmarks/store/AutoSaveController.h"
#include "common/GlobalState.h"
#include "engine/app/Application.h"
#include "engine/app/Device.h"
#include "engine/app/Signals.h"
#include "engine/app/Window.h"
#include "engine/base/Log.h"
#include "engine/io/Resources.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scene.h"
#include "help/CopyrightPanel.h"
#include "interaction/camera/CameraController.h"
#include "shell/Bindings.h"
#include "shell/start/StartNotices.h"
#include "shell/start/StartScreen.h"

namespace atlas {

namespace {

// Both names serve twice: Begin opens one of them, and HasArrived takes either one still being
// there as a start that is not finished.
constexpr std::string_view PhoneStart = "init_scene";
constexpr std::string_view DesktopStart = "desktop_init_scene";
constexpr std::string_view Edition = "Somavista Academic";  // the one in which the body can be left swinging

// The whole text must be one number from 100 to 16384. from_chars stops at the first character
// that does not belong to a number, so "800px" leaves a rest and throws; an empty text, or a
// number too large for int, comes back as an error and throws too.
int ReadNumber(std::string_view text) {
    int number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    if (error != std::errc() || end != text.data() + text.size() || number < 100 || number > 16384)
        throw std::invalid_argument("--size wants a width and a height, such as 1280x800");
    return number;
}

// "1280x800" is cut at index 4 into 1280 and 800. Without an x the height is read from an empty
// text, so "1280" alone throws like any other bad number.
void ReadSize(ProgramOptions& options, const std::string& text) {
    const std::size_t cross = text.find('x');
    options.width = ReadNumber(text.substr(0, cross));
    options.height = ReadNumber(cross == std::string::npos ? "" : text.substr(cross + 1));
}

void ReadLayout(ProgramOptions& options, const std::string& text) {
    if (text != "phone" && text != "tablet") throw std::invalid_argument("--layout wants \"phone\" or \"tablet\"");
    options.isPhone = text == "phone";
}

// The sample atlas is made beside the program; installed, it lies beside the assets.
engine::Path ContentFolder(const std::string& wanted, const engine::Path& assets) {
    // A folder named by the user is taken as it is, with no fallback to the sample; FindResources
    // checks that it exists.
    if (!wanted.empty()) return wanted;
    const engine::Path installed = assets.parent_path() / "sample-atlas";
    return engine::Files::IsFolder(installed) ? installed : assets.parent_path() / "build/sample";
}

// The build leaves its note there.
engine::Path ProgramFolder() {
    // The error code keeps read_symlink from throwing; if the link cannot be read, the result is
    // an empty path.
    std::error_code none;
    return std::filesystem::read_symlink("/proc/self/exe", none).parent_path();
}

// False, with the reason on the screen, when there is nothing to show.
bool FindResources(const ProgramOptions& options) {
    const std::vector<engine::Path> assets = engine::Resources::Folders();
    if (assets.empty()) {
        std::fputs("The folder \"assets\" is missing beside the program.\n", stderr);
        return false;
    }
    const engine::Path content = ContentFolder(options.contentFolder, assets.back());
    if (!engine::Files::IsFolder(content)) {
        std::fprintf(
            stderr,
            "There is no atlas in %s.\nMake the sample atlas by \"./atlas run\", or name a folder of your own by "
            "--content.\n",
            content.c_str());
        return false;
    }
    // Of several asset folders only the last is kept, the same one beside which ContentFolder
    // looks for the sample.
    engine::Resources::SetFolders({content, assets.back(), ProgramFolder()});
    return true;
}

void ChooseDataFolder(const ProgramOptions& options) {
    try {
        engine::Files::SetDataFolder(options.dataFolder.empty() ? engine::Files::DataFolder()
                                                                : engine::Path(options.dataFolder));
    } catch (const engine::FileError&) {
        // The start screen tries again, and has the box that tells why it fails.
    }
}

engine::ApplicationOptions WindowFor(const ProgramOptions& options) {
    engine::ApplicationOptions window{
        .title = "Somavista", .width = options.isPhone ? 405 : 1280, .height = options.isPhone ? 878 : 800};
    // A size asked for sets both sides, as ReadSize reads them together, and is not kept for the
    // next run. Neither is the window of a picture, which so has its fixed size, 405x878 or
    // 1280x800, wherever the user left the window.
    if (options.width > 0) {
        window.width = options.width;
        window.height = options.height;
    } else if (options.screenshot.empty()) {
        window.windowKeptAs = options.isPhone ? "Window_Phone" : "Window";
    }
    window.hidden = !engine::Window::HasDisplay();
    return window;
}

// A run for a picture greets nobody, and leaves the user's scene and first start to the user.
void ShowOnlyTheAtlas() {
    AutoSaveController::KeepStoredScene();
    GlobalState::SetIsFirstTimeRun(false);
    GlobalState::SetIsFirstTimeVersionRun(false);
}

// The file name is taken by value, as the routine outlives the call that makes it. isWritten
// refers to a local of RunForPicture, which stays alive because that function waits in
// Application::Run.
engine::Routine TakePicture(std::string file, bool isOfAtlas, bool& isWritten) {
    co_await engine::NextFrame();
    // A developers' scene is not waited for: HasArrived asks for the model scene. A failed start
    // ends the wait as well, and its error becomes the picture.
    if (isOfAtlas) co_await engine::Until([] { return Program::HasArrived() || StartScreen::HasFailed(); });
    if (StartScreen::HasFailed()) co_await engine::Seconds(0.5f);  // until the error has faded in
    // What is told for a moment is no part of the picture.
    if (auto* strip = engine::FindFirst<CopyrightPanel>()) strip->GetNode()->SetActive(false);
    co_await engine::EndOfFrame();
    // A failed write must not leave the routine, or Quit below would not be reached and the
    // program would run on.
    try {
        engine::Screen::SavePng(file);
        isWritten = true;
    } catch (const std::exception& error) {
        std::fprintf(stderr, "%s\n", error.what());
    }
    engine::Application::Quit();
}

int RunForPicture(const ProgramOptions& options) {
    bool isWritten = false;
    engine::RoutineRunner::StartPersistent(TakePicture(options.screenshot, options.scene.empty(), isWritten));
    const int exitCode = engine::Application::Run();
    // Without a picture the run counts as failed, even if the program itself ended well, for
    // instance because it was closed early.
    if (isWritten) return exitCode;
    std::fprintf(stderr, "The atlas has ended without writing %s.\n", options.screenshot.c_str());
    return 1;
}

}  // namespace

ProgramOptions ProgramOptions::Read(const std::vector<std::string>& arguments) {
    ProgramOptions options;
    const std::map<std::string_view, std::function<void(const std::string&)>> withValue{
        {"--layout", [&](const std::string& value) { ReadLayout(options, value); }},
        {"--size", [&](const std::string& value) { ReadSize(options, value); }},
        {"--screenshot", [&](const std::string& value) { options.screenshot = value; }},
        {"--data", [&](const std::string& value) { options.dataFolder = value; }},
        {"--content", [&](const std::string& value) { options.contentFolder = value; }},
        {"--scene", [&](const std::string& value) { options.scene = value; }},
    };
    // An option that takes a value also consumes the next argument, whatever it looks like. When
    // an option is repeated, the last value stays.
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        const std::string& argument = arguments[i];
        if (argument == "--help") {
            options.wantsHelp = true;
        } else if (argument == "--log") {
            options.writesLog = true;
        } else if (const auto option = withValue.find(argument); option == withValue.end()) {
            throw std::invalid_argument("there is no option \"" + argument + "\"; --help lists them all");
        } else if (++i == arguments.size() || arguments[i].empty()) {
            // The index already stands on the value here, while argument still refers to the
            // option, so the message names the option.
            throw std::invalid_argument(argument + " wants a value");
        } else {
            option->second(arguments[i]);
        }
    }
    // Done after the loop, so that --size and --layout may come in either order: 1280x800 becomes
    // 800x1280 for phones.
    if (options.isPhone && options.width > options.height) std::swap(options.width, options.height);
    return options;
}

void Program::Begin(bool isPhone, std::string_view scene) {
    // The facts are copied, so the version and the rest stay as they are. They must be set before
    // the load, as components of the first scene read them when they are created.
    engine::DeviceFacts facts = engine::Device::Facts();
    facts.productName = Edition;
    engine::Device::SetFacts(std::move(facts));
    GlobalState::SetIsPhone(isPhone);
    BindEverything();
    engine::SceneManager::Load(!scene.empty() ? scene : isPhone ? PhoneStart : DesktopStart);
}

bool Program::HasArrived() {
    using engine::SceneManager;
    // Either loading scene still present means that its picture may still be fading over the body.
    return SceneManager::Find(QualityManager::GetModelSceneName()) && !SceneManager::Find(PhoneStart) &&
           !SceneManager::Find(DesktopStart) && GlobalState::IsInteractionEnabled() &&
           !CameraController::IsAnythingMoving();
}

int Program::Run(const ProgramOptions& options) {
    if (!FindResources(options)) return 1;
    ChooseDataFolder(options);
    engine::Log::ForceEnabled(options.writesLog);
    const engine::ApplicationOptions window = WindowFor(options);
    if (window.hidden) std::fputs("There is no display: the atlas draws without one.\n", stderr);
    engine::Signals::QuitInOrder();
    engine::Application::Start(window);
    // The start may already have ended in a wish to quit. The main loop is never entered then, so
    // the platform is shut down here.
    if (engine::Application::IsQuitting()) {
        engine::Application::Shutdown();
        return 1;
    }
    engine::Log::SetEnabled(false);  // the window's complaints are for everybody, the rest for those who ask
    // Has to come before Begin, so that the first scene already finds these settings.
    if (!options.screenshot.empty()) ShowOnlyTheAtlas();
    Begin(options.isPhone, options.scene);
    if (!options.screenshot.empty()) return RunForPicture(options);
    StartNotices::TellSoon();
    return engine::Application::Run();
}

}  // namespace atlas
