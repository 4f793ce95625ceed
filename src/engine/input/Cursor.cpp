/*
 * Shows a texture as the mouse cursor, or the system's default cursor if there is no picture or
 * none can be made of it. A single state for the whole program keeps the picture, the hot spot and
 * the SDL cursor in use, which it owns. Setting the same pair again does nothing.
 */
#include "engine/input/Cursor.h"

#include <SDL.h>

#include "engine/base/Single.h"
#include "engine/render/Texture.h"

namespace engine {

namespace {

struct CursorState {
    std::shared_ptr<Texture> picture;
    Vector2 hotSpot{0};
    SDL_Cursor* cursor = nullptr;

    void Show(SDL_Cursor* shown) {
        // The new cursor is set before the old one is freed, so that the one in use is not pulled
        // away.
        SDL_SetCursor(shown ? shown : SDL_GetDefaultCursor());
        if (cursor) SDL_FreeCursor(cursor);
        cursor = shown;
    }
    ~CursorState() {
        if (cursor && SDL_WasInit(SDL_INIT_VIDEO)) Show(nullptr);
    }
};

CursorState& State() { return Single<CursorState>::Instance(); }

// SDL wants the upper row first.
SDL_Cursor* Make(const Image& image, Vector2 hotSpot) {
    if (image.IsEmpty()) return nullptr;
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormat(0, image.Width(), image.Height(), 32, SDL_PIXELFORMAT_RGBA32);
    if (!surface) return nullptr;
    const std::size_t rowBytes = static_cast<std::size_t>(image.Width()) * sizeof(Color32);
    for (int y = 0; y < image.Height(); ++y) {
        // With a height of 4, the surface's row 0 is filled from the image's row 3, which starts
        // at pixel 3 * width.
        const auto row = static_cast<std::size_t>(image.Height() - 1 - y) * static_cast<std::size_t>(image.Width());
        // The surface's rows may be padded, so the target advances by the pitch and not by
        // rowBytes.
        std::memcpy(static_cast<std::uint8_t*>(surface->pixels) + y * surface->pitch, &image.Pixels()[row], rowBytes);
    }
    SDL_Cursor* cursor = SDL_CreateColorCursor(surface, static_cast<int>(hotSpot.x), static_cast<int>(hotSpot.y));
    SDL_FreeSurface(surface);
    return cursor;
}

}  // namespace

void Cursor::Set(std::shared_ptr<Texture> picture, Vector2 hotSpot) {
    CursorState& state = State();
    if (picture == state.picture && hotSpot == state.hotSpot) return;
    state.picture = std::move(picture);
    state.hotSpot = hotSpot;
    if (SDL_WasInit(SDL_INIT_VIDEO)) state.Show(state.picture ? Make(state.picture->Pixels(), hotSpot) : nullptr);
}

}  // namespace engine
