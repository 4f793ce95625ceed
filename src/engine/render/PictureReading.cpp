/*
 * Decodes the file of a reading once, on whichever thread comes first, and builds the row of
 * halved pictures. SetReader ties a reading to its texture, and Begin finds it there and sends
 * Read to the background. Take calls Read too, so it decodes by itself, waits for the worker or
 * finds the work done, and then gives the pictures away.
 */
#include "engine/render/PictureReading.h"

#include <unordered_map>

#include "engine/app/Application.h"
#include "engine/base/Async.h"
#include "engine/base/Log.h"

namespace engine {

namespace {

// Each pixel is the average of four.
Image Halved(const Image& image) {
    // Odd sizes round down: a width of 5 gives 2 pixels, and the fifth column is left out. A side
    // of 1 stays 1.
    const int width = std::max(image.Width() / 2, 1), height = std::max(image.Height() / 2, 1);
    // A side of 1 has no neighbour, so the same pixel counts twice instead of one beyond the edge.
    const int right = image.Width() > 1 ? 1 : 0, up = image.Height() > 1 ? 1 : 0;
    Image halved(width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const int left = x * 2, low = y * 2;
            const Color32 a = image.At(left, low), b = image.At(left + right, low);
            const Color32 c = image.At(left, low + up), d = image.At(left + right, low + up);
            const auto average = [](int sum) { return static_cast<std::uint8_t>((sum + 2) / 4); };
            halved.At(x, y) = {average(a.r + b.r + c.r + d.r), average(a.g + b.g + c.g + d.g),
                               average(a.b + b.b + c.b + d.b), average(a.a + b.a + c.a + d.a)};
        }
    return halved;
}

// Outlives the last static texture.
std::unordered_map<const Texture*, std::weak_ptr<PictureReading>>& Readers() {
    static auto& readers = *new std::unordered_map<const Texture*, std::weak_ptr<PictureReading>>();
    return readers;
}

}  // namespace

std::vector<Image> WithSmallerPictures(Image image, bool all) {
    std::vector<Image> pictures;
    pictures.push_back(std::move(image));
    while (all && pictures.back().Width() * pictures.back().Height() > 1) pictures.push_back(Halved(pictures.back()));
    return pictures;
}

void PictureReading::SetReader(const Texture& texture, const std::shared_ptr<PictureReading>& reading) {
    if (reading)
        Readers()[&texture] = reading;
    else
        Readers().erase(&texture);
}

bool PictureReading::Begin(const Texture& texture) {
    const auto found = Readers().find(&texture);
    if (found == Readers().end()) return false;
    const std::weak_ptr<PictureReading> waiting = found->second;
    PictureReading& reading = *found->second.lock();
    // A second call starts no other worker and only tells whether the pictures are still to come.
    if (std::exchange(reading._isBegun, true)) return !reading._isReady;
    Background::Run(
        [waiting](const Background::Unwanted& unwanted) -> Background::Delivery {
            // The worker holds a weak pointer until here, so a reading that was dropped in the
            // meantime is not decoded.
            if (const auto wanted = waiting.lock(); wanted && !unwanted) wanted->Read();
            return nullptr;
        },
        [] { return !Application::IsQuitting(); });
    return true;
}

std::vector<Image> PictureReading::Take(Color32 plain) {
    Read();
    if (!_error.empty()) LogError(_error);
    return _error.empty() ? std::move(_pictures) : WithSmallerPictures(Image(_width, _height, plain), _withSmaller);
}

// A file whose header was fine may still be broken, or gone by now.
void PictureReading::Read() {
    // An exception leaving this block would leave the flag unset, and the next caller would decode
    // again. So it is caught inside and kept as text for Take.
    std::call_once(_isRead, [this] {
        try {
            Image image = Image::Load(_file);
            if (image.Width() != _width || image.Height() != _height)
                throw std::runtime_error(_file.string() + " was replaced by a picture of another size.");
            _pictures = WithSmallerPictures(std::move(image), _withSmaller);
        } catch (const std::exception& error) {
            _error = error.what();
        }
        // Set after a failure too, or Begin would go on answering true.
        _isReady = true;
    });
}

}  // namespace engine
