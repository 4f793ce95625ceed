#include "engine/app/Window.h"

#include <SDL.h>
#include <epoxy/gl.h>

#ifdef __GLIBC__
#include <malloc.h>
#include <sys/mman.h>
#include <unistd.h>
#endif

#include "engine/app/Application.h"
#include "engine/app/Device.h"
#include "engine/app/WindowPlace.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/input/Input.h"
#include "engine/input/SystemText.h"
#include "engine/io/Resources.h"
#include "engine/io/Settings.h"
#include "engine/render/Camera.h"
#include "engine/render/CanvasPainter.h"
#include "engine/render/Image.h"
#include "engine/render/RenderTarget.h"
#include "engine/render/ScreenCover.h"
#include "engine/render/gpu/GpuObject.h"
#include "engine/render/gpu/Motion.h"
#include "engine/render/gpu/ScreenPicture.h"

namespace engine {

namespace {

SDL_Window* window = nullptr;
SDL_GLContext context = nullptr;
bool isHidden = false;
bool isDrawing = true;
std::uint64_t shownVersion = 0;  // of the picture in the window; 0: it has to be shown again
bool staysUpright = false;
bool wasMaximized = false;  // before it filled the screen
std::string keptAs;
glm::ivec2 sizeOfProgram{0};  // which it has given the window by itself: no choice of the user's
WindowPlace place;

[[noreturn]] void Fail(std::string_view what, std::string_view advice) {
    const std::string reason = SDL_GetError();
    Window::Close();
    throw std::runtime_error(Format("{0}: {1}. {2}", what, reason, advice));
}

void AskForContext(bool embedded) {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK,
                        embedded ? SDL_GL_CONTEXT_PROFILE_ES : SDL_GL_CONTEXT_PROFILE_CORE);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, embedded ? 0 : 3);
}

// --- the display ---

// Drawn pixels for each that the window's size counts.
float Density() {
    int drawn = 0, size = 0;
    SDL_GL_GetDrawableSize(window, &drawn, nullptr);
    SDL_GetWindowSize(window, &size, nullptr);
    return drawn > 0 && size > 0 ? static_cast<float>(drawn) / static_cast<float>(size) : 1;
}

void TellDisplay() {
    DeviceFacts facts = Device::Facts();
    const int display = SDL_GetWindowDisplayIndex(window);
    if (SDL_GetDisplayDPI(display, &facts.dotsPerInch, nullptr, nullptr) != 0) facts.dotsPerInch = 0;
    facts.desktopScale = DesktopScale(window) * Density();
    facts.resolutions.clear();
    for (int i = SDL_GetNumDisplayModes(display) - 1; i >= 0; --i) {
        SDL_DisplayMode mode;
        if (SDL_GetDisplayMode(display, i, &mode) == 0)
            facts.resolutions.push_back({mode.w, mode.h, mode.refresh_rate});
    }
    Device::SetFacts(std::move(facts));
}

bool IsFullScreen() { return SDL_GetWindowFlags(window) & SDL_WINDOW_FULLSCREEN_DESKTOP; }

void TellSize() {
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window, &width, &height);
    Device::ScreenChanged(width, height, IsFullScreen());
}

// The full screen keeps the display's own mode; a picture of another size is scaled to it. Without it the window takes
// the size, which counts drawn pixels.
void SetResolution(int width, int height, bool fullScreen) {
    SDL_SetWindowFullscreen(window, fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    if (fullScreen) return Device::ScreenChanged(width, height, true);
    const float density = Density();
    if (SDL_GetWindowFlags(window) & SDL_WINDOW_MAXIMIZED) SDL_RestoreWindow(window);
    SDL_SetWindowSize(window, static_cast<int>(std::lround(static_cast<float>(width) / density)),
                      static_cast<int>(std::lround(static_cast<float>(height) / density)));
    SDL_GetWindowSize(window, &sizeOfProgram.x, &sizeOfProgram.y);
    if (isHidden) return Device::ScreenChanged(width, height, false);
    TellSize();  // the desktop may have given it another one
}

// A window cannot be turned as a phone can: one that is to be upright gives up the width that it has too much.
void KeepUpright() {
    constexpr float Widest = 9.0f / 16;
    if (!staysUpright || isHidden || IsFullScreen()) return;
    int width = 0, height = 0;
    SDL_GetWindowSize(window, &width, &height);
    const int most = static_cast<int>(static_cast<float>(height) * Widest);
    if (width <= most) return;
    SDL_RestoreWindow(window);
    SDL_SetWindowSize(window, most, height);
}

void SetOrientation(Orientation orientation) {
    staysUpright = orientation == Orientation::Portrait;
    KeepUpright();
    SDL_SetHint(SDL_HINT_ORIENTATIONS, orientation == Orientation::Portrait    ? "Portrait PortraitUpsideDown"
                                       : orientation == Orientation::Landscape ? "LandscapeLeft LandscapeRight"
                                                                               : "");
}

// The user's own way there and back.
void TakeKey(const SDL_KeyboardEvent& event) {
    if (event.keysym.sym != SDLK_F11 || event.repeat || staysUpright) return;
    if (IsFullScreen()) {
        SDL_SetWindowFullscreen(window, 0);
        if (std::exchange(wasMaximized, false)) SDL_MaximizeWindow(window);
    } else {
        wasMaximized = SDL_GetWindowFlags(window) & SDL_WINDOW_MAXIMIZED;
        SDL_SetWindowFullscreen(window, SDL_WINDOW_FULLSCREEN_DESKTOP);
    }
    TellSize();
}

SDL_Rect RoomOnDisplay(int display) {
    SDL_Rect room{};
    SDL_GetDisplayUsableBounds(display, &room);
    return room;
}

// A maximised window keeps the place to which it comes back. It gets the size of the room before it is told that it is
// maximised, so that is never the user's own.
void NotePlace() {
    const Uint32 flags = SDL_GetWindowFlags(window);
    if (flags & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_FULLSCREEN)) return;
    place.isMaximized = flags & SDL_WINDOW_MAXIMIZED;
    const SDL_Rect room = RoomOnDisplay(SDL_GetWindowDisplayIndex(window));
    int width = 0, height = 0, left = 0, top = 0;
    SDL_GetWindowSize(window, &width, &height);
    SDL_GetWindowBordersSize(window, &top, &left, nullptr, nullptr);
    if (place.isMaximized || (width >= room.w && height + top >= room.h)) return;
    if (glm::ivec2(width, height) == sizeOfProgram) return;
    place.width = width, place.height = height;
    SDL_GetWindowPosition(window, &place.x, &place.y);
    place.x -= left, place.y -= top;  // of the frame, which is what the desktop will place
}

void TakeWindowEvent(const SDL_WindowEvent& event) {
    shownVersion = 0;  // it may have been uncovered, moved or resized
    switch (event.event) {
        case SDL_WINDOWEVENT_SIZE_CHANGED:
            KeepUpright();
            // A full screen keeps the size that was asked for.
            if (!IsFullScreen() || !Device::IsFullScreen()) TellSize();
            return;
        case SDL_WINDOWEVENT_MINIMIZED:
        case SDL_WINDOWEVENT_HIDDEN:
            return Application::SetPaused(true);
        case SDL_WINDOWEVENT_RESTORED:
        case SDL_WINDOWEVENT_MAXIMIZED:
        case SDL_WINDOWEVENT_SHOWN:
            return Application::SetPaused(false);
        default:
            return;
    }
}

// A question in a minimised window would be seen by nobody.
void AskToClose() {
    Application::Close();
    if (!Application::IsQuitting() && Window::IsMinimized()) SDL_RestoreWindow(window);
}

// A picture that stands is not shown again, so the display does not set the pace then.
void WaitAsTheDisplayWould() {
    if (Device::TargetFrameRate() <= 0) SDL_Delay(16);
}

// The display on which the window stands comes first.
std::vector<DisplayRoom> Displays() {
    const int own = std::max(SDL_GetWindowDisplayIndex(window), 0);
    std::vector<DisplayRoom> displays;
    for (int display = 0; display < SDL_GetNumVideoDisplays(); ++display) {
        const SDL_Rect room = RoomOnDisplay(display);
        if (!SDL_RectEmpty(&room))
            displays.insert(display == own ? displays.begin() : displays.end(), {room.x, room.y, room.w, room.h});
    }
    return displays;
}

void Place(const WindowOptions& options) {
    keptAs = options.keptAs;
    const std::vector<DisplayRoom> displays = Displays();
    if (displays.empty()) return;
    const auto kept = keptAs.empty() ? std::nullopt : WindowPlace::FromText(Settings::GetText(keptAs));
    const float scale = keptAs.empty() ? 1 : DesktopScale(window);
    const PlacedWindow placed = PlaceOnDisplays(kept, options.width, options.height, scale, displays);
    if (placed.place == kept) place = *kept;
    SDL_SetWindowMinimumSize(window, placed.leastWidth, placed.leastHeight);
    SDL_SetWindowSize(window, placed.place.width, placed.place.height);
    SDL_SetWindowPosition(window, placed.place.x, placed.place.y);
    if (placed.place.isMaximized) SDL_MaximizeWindow(window);
}

void SetIcon() {
    const Path file = Resources::FindFile("pictures/icon", {".png"});
    if (file.empty()) return;
    Image icon = Image::Load(file);
    for (int y = 0; y < icon.Height() / 2; ++y)  // the window wants the top row first
        std::swap_ranges(&icon.At(0, y), &icon.At(0, y) + icon.Width(), &icon.At(0, icon.Height() - 1 - y));
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(icon.Pixels().data(), icon.Width(), icon.Height(), 32,
                                                              icon.Width() * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(window, surface);
    SDL_FreeSurface(surface);
}

// Drawing without a graphics card takes and frees megabytes in every frame. Handing them back to the system each time
// would cost as much as the drawing, and so would taking them page by page: large pages come five hundred at once.
void KeepFreedMemory() {
#ifdef __GLIBC__
    constexpr std::size_t Room = 256 << 20, LargePage = 2 << 20;  // room only; it is taken when it is used
    static const bool isDone = [] {
        mallopt(M_TRIM_THRESHOLD, Room);
        mallopt(M_MMAP_THRESHOLD, 32 << 20);
        mallopt(M_TOP_PAD, Room);
        void* volatile any = std::malloc(LargePage);  // makes the room
        std::free(any);
        mallopt(M_TOP_PAD, LargePage);
        const auto end = reinterpret_cast<std::uintptr_t>(sbrk(0)) / LargePage * LargePage;
        return madvise(reinterpret_cast<void*>(end - Room + LargePage), Room - LargePage, MADV_HUGEPAGE) == 0;
    }();
    static_cast<void>(isDone);
#endif
}

}  // namespace

bool Window::HasDisplay() {
    if (!SDL_WasInit(SDL_INIT_VIDEO) && SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    if (driver != "offscreen" && driver != "dummy") return true;
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return false;
}

void Window::Open(const WindowOptions& options) {
    isHidden = options.hidden;
    shownVersion = 0;
    KeepFreedMemory();
    if (isHidden) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // the click that brings the window to the front counts
    if (!SDL_WasInit(SDL_INIT_VIDEO) && SDL_InitSubSystem(SDL_INIT_VIDEO) != 0)
        Fail("There is no display", "Is the program allowed to use it?");
    SystemText::Listen();
    AskForContext(options.embedded);
    // Stays loaded until the process ends: drivers do not bear being unloaded.
    [[maybe_unused]] static const int library = SDL_GL_LoadLibrary(nullptr);
    const Uint32 flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | SDL_WINDOW_HIDDEN |
                         (options.fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
    window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, options.width,
                              options.height, flags);
    if (!window) Fail("The window cannot be opened", "Is the graphics driver installed?");
    context = SDL_GL_CreateContext(window);
    if (!context)
        Fail("OpenGL 3.3 is missing",
             "Is the graphics driver installed? The package libgl1-mesa-dri draws without a card.");
    SDL_GL_SetSwapInterval(1);
    GpuContext::Open();
    Motion::SetAllowsDrafts(!isHidden);

    Device::SetScreen({&SetResolution, &SetOrientation});
    if (isHidden) return Device::ScreenChanged(options.width, options.height, false);
    if (!options.fullScreen) Place(options);
    SetIcon();
    SDL_ShowWindow(window);
    TellDisplay();
    TellSize();
}

void Window::Close() {
    Device::SetScreen({});
    staysUpright = false;
    keptAs.clear();
    place = {};
    if (context) {
        GpuContext::Close();
        SDL_GL_DeleteContext(std::exchange(context, nullptr));
    }
    if (window) SDL_DestroyWindow(std::exchange(window, nullptr));
}

bool Window::IsOpen() { return window != nullptr; }
bool Window::IsMinimized() { return window && !isHidden && (SDL_GetWindowFlags(window) & SDL_WINDOW_MINIMIZED); }

bool Window::IsOnX11() {
    const char* driver = window ? SDL_GetCurrentVideoDriver() : nullptr;
    return driver && std::string_view(driver) == "x11";
}

bool Window::KeepBefore(std::string_view dialog) { return engine::KeepBefore(window, dialog); }

void Window::SetDrawing(bool isOn) { isDrawing = isOn; }

void Window::PumpEvents() {
    SDL_Event event;
    while (window && SDL_PollEvent(&event)) {
        if (event.type == SDL_QUIT) AskToClose();
        if (event.type == SDL_WINDOWEVENT && !isHidden) TakeWindowEvent(event.window);
        if (event.type == SDL_KEYDOWN && !isHidden) TakeKey(event.key);
        Input::FeedSdl(event);
    }
    if (window && !keptAs.empty()) NotePlace();
}

void Window::Present() {
    if (!window || isHidden || IsMinimized()) return;
    const std::uint64_t version = ScreenPicture::Latest().Version();
    if (std::exchange(shownVersion, version) == version) return WaitAsTheDisplayWould();
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(window, &width, &height);
    ScreenPicture::Show(width, height);
    SDL_GL_SwapWindow(window);
}

// --- its place in the frame ---

namespace {

void OpenForApplication() {
    const ApplicationOptions& options = Application::Options();
    if (!options.withGraphics) return;
    try {
        Window::Open({.title = options.title,
                      .width = options.width,
                      .height = options.height,
                      .keptAs = options.windowKeptAs,
                      .fullScreen = options.fullScreen,
                      .hidden = options.hidden});
    } catch (const std::runtime_error& error) {
        LogError(error.what());
        Application::Quit(1);
    }
}

void DrawFrame() {
    if (!isDrawing || Window::IsMinimized()) return;
    if (!ScreenCover::IsClosed() || ScreenCover::IsStill()) Camera::DrawAll();
    CanvasPainter::DrawAll();
}

const PhaseHook open(FramePhase::Startup, &OpenForApplication);
const PhaseHook pump(FramePhase::Window, &Window::PumpEvents);
const PhaseHook draw(FramePhase::Draw, &DrawFrame);
const PhaseHook present(FramePhase::Present, &Window::Present);
const PhaseHook keep(FramePhase::Cleanup, [] {
    if (Application::IsQuitting() && window && place.width > 0) Settings::SetText(keptAs, place.ToText());
});
const PhaseHook close(FramePhase::Shutdown, [] {
    if (Window::IsOpen()) Window::Close();
});

}  // namespace

}  // namespace engine
