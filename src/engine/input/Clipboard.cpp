/*
 * Passes text to and from SDL's clipboard while SDL's video is running, and otherwise answers with
 * the text last set here.
 */
#include "engine/input/Clipboard.h"

#include <SDL.h>

#include "engine/base/Single.h"

namespace engine {

namespace {
struct OwnClipboard {
    std::string text;
};
std::string& OwnText() { return Single<OwnClipboard>::Instance().text; }
}  // namespace

std::string Clipboard::Text() {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return OwnText();
    const std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), &SDL_free);
    return text ? text.get() : "";
}

void Clipboard::SetText(std::string_view text) {
    OwnText() = text;
    // SDL wants a terminated string, which a view does not promise; the stored copy is one.
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetClipboardText(OwnText().c_str());
}

}  // namespace engine
