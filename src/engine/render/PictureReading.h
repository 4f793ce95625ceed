// A picture file on its way to the GPU. Whoever comes first decodes it: a worker in the background, or the main thread
// when it wants to draw.
#pragma once

#include <atomic>
#include <mutex>

#include "engine/render/Image.h"

namespace engine {

class Texture;

// The picture, and with `all` the smaller ones for the distance, down to a single pixel. Making them here is quicker
// than letting a driver without a graphics card draw them.
std::vector<Image> WithSmallerPictures(Image image, bool all);

class PictureReading {
public:
    PictureReading(Path file, int width, int height, bool withSmaller)
        : _file(std::move(file)), _width(width), _height(height), _withSmaller(withSmaller) {}

    // The texture that will want it. Null: not any more.
    static void SetReader(const Texture& texture, const std::shared_ptr<PictureReading>& reading);
    // Has a texture's file decoded in the background, if there is one that the GPU does not have yet. False when there
    // is none, or it is ready.
    static bool Begin(const Texture& texture);

    // Waits for the worker that has it. What cannot be read is logged, and gives a plain picture. Once.
    std::vector<Image> Take(Color32 plain);

private:
    void Read();

    Path _file;
    int _width, _height;
    bool _withSmaller;
    bool _isBegun = false;
    std::atomic<bool> _isReady = false;
    std::once_flag _isRead;
    std::vector<Image> _pictures;
    std::string _error;
};

}  // namespace engine
