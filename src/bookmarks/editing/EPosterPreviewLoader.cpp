/*
 * Answers requests for previews from a cache and fills that from files, one after the other.
 * GetPreview calls back at once for a picture that is kept; otherwise it queues the request and
 * starts Serve if that is not running. Serve lets Load decode the file in the background and then
 * looks into the cache for the answer, so a failed load shows as a missing entry and gives null.
 * Failures are not remembered: the next request for that location reads again.
 */
#include "bookmarks/editing/EPosterPreviewLoader.h"

#include "bookmarks/store/BookmarkDatabase.h"
#include "engine/base/Async.h"
#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "engine/base/Text.h"
#include "engine/io/Resources.h"

namespace atlas {

using engine::Image;
using engine::Path;

namespace {

constexpr float Pause = 0.1f;  // before each picture

// Empty when there is none.
Path FileOf(const std::string& location) {
    if (!location.ends_with(".preview")) return engine::Resources::FindFile(location, {".bytes", ".png", ".jpg", ""});
    if (const std::optional<Path> preview = BookmarkDatabase::Instance().FindPreview(location)) return *preview;
    engine::LogError("preview bookmark with does not exist. path: " + location);
    return {};
}

// As large as it is ever shown. A small file can claim a huge picture.
Image ReadSmall(const Path& file) {
    constexpr int MostPixels = 32'000'000, LongestSide = 1024;
    const engine::Bytes content = engine::Files::ReadBytes(file);
    const auto [width, height] = Image::SizeOf(content);
    // Checked before decoding, which would need the memory for the whole picture. The product is
    // taken in 64 bits, as 50,000 x 50,000 would overflow an int.
    if (std::int64_t{width} * height > MostPixels)
        throw std::runtime_error(engine::Format("{0} x {1} pixels are too many for a preview", width, height));
    const int longest = std::max(width, height);
    // Keeps the proportions: 4000 x 2000 becomes 1024 x 512. A side of 3 beside 4000 would come to
    // 0 and is held at 1.
    const auto shrunk = [&](int side) { return std::max(side * LongestSide / longest, 1); };
    Image image = Image::Decode(content);
    return longest > LongestSide ? image.ResizedBilinear(shrunk(width), shrunk(height)) : image;
}

std::shared_ptr<engine::AsyncResult<Image>> DecodeInBackground(const Path& file) {
    auto result = std::make_shared<engine::AsyncResult<Image>>();
    engine::Background::Run([result, file]() -> engine::Background::Delivery {
        try {
            // The picture sits behind a pointer because the lambda's own copies are const: moving
            // from one held directly would copy the pixels.
            return
                [result, image = std::make_shared<Image>(ReadSmall(file))] { result->FinishWith(std::move(*image)); };
        } catch (const std::exception& error) {
            return [result, reason = std::string(error.what())] { result->Fail(reason); };
        }
    });
    return result;
}

}  // namespace

EPosterPreviewLoader& EPosterPreviewLoader::Instance() { return engine::Single<EPosterPreviewLoader>::Instance(); }

int EPosterPreviewLoader::GetPreview(const engine::Object* owner, std::string location, Callback callback) {
    if (const Preview* loaded = FindLoaded(location)) {
        // Passes a copy of the pointer, since the callback may ask for other previews and so move
        // or drop the cache entry.
        callback(Preview(*loaded));
        return NoRequest;
    }
    const int id = _id++;
    _loadingQueue.push_back({id, owner->GetLife(), std::move(location), std::move(callback)});
    // Started after the request is queued, because Serve ends on an empty queue.
    if (!_serving.IsRunning()) _serving = engine::RoutineRunner::Start(Serve(), this);
    return id;
}

void EPosterPreviewLoader::Cancel(int request) {
    std::erase_if(_loadingQueue, [&](const Request& waiting) { return waiting.id == request; });
    // The request being served has left the queue, so it loses just its callback; its picture is
    // still loaded and kept.
    if (_running.id == request) _running.callback = nullptr;
}

void EPosterPreviewLoader::Forget(const std::string& location) {
    std::erase_if(_loadedPreviews, [&](const auto& loaded) { return loaded.first == location; });
    std::erase_if(_loadingQueue, [&](const Request& waiting) { return waiting.location == location; });
}

void EPosterPreviewLoader::Clear() {
    _loadedPreviews.clear();
    _loadingQueue.clear();
}

// There is only ever one of these, also across Clear.
engine::Routine EPosterPreviewLoader::Serve() {
    while (!_loadingQueue.empty()) {
        co_await engine::Seconds(Pause);
        std::erase_if(_loadingQueue, [](const Request& waiting) { return !waiting.owner.Alive(); });
        // Requests can be cancelled or lose their owners during the pause.
        if (_loadingQueue.empty()) break;
        _running = std::move(_loadingQueue.front());
        _loadingQueue.pop_front();
        if (!FindLoaded(_running.location)) co_await Load(_running.location);

        // Taken out before the callback runs, so that calls made from there find no request in
        // service.
        const Request served = std::exchange(_running, {});
        const Preview* loaded = FindLoaded(served.location);
        if (served.callback && served.owner.Alive()) served.callback(loaded ? Preview(*loaded) : nullptr);
    }
}

// Takes the location by value, as the routine still needs it after waiting.
engine::Routine EPosterPreviewLoader::Load(std::string location) {
    const Path file = FileOf(location);
    if (file.empty()) co_return;
    ++_readCount;
    const auto reading = DecodeInBackground(file);
    co_await reading;
    if (reading->Failed()) {
        engine::LogError(engine::Format("The preview {0} cannot be read: {1}", location, reading->Error()));
        co_return;
    }
    Keep(location, std::make_shared<engine::Texture>(
                       reading->TakeResult(),
                       engine::TextureOptions{.wrap = engine::TextureWrap::Clamp, .mipmaps = true}, location));
}

const EPosterPreviewLoader::Preview* EPosterPreviewLoader::FindLoaded(const std::string& location) {
    const auto loaded = std::ranges::find(_loadedPreviews, location, [](const auto& kept) { return kept.first; });
    if (loaded == _loadedPreviews.end()) return nullptr;
    // Moves the hit to the end: A in [A, B, C] gives [B, C, A]. The pointer returned holds until
    // the list changes next, which includes another hit.
    std::rotate(loaded, loaded + 1, _loadedPreviews.end());
    return &_loadedPreviews.back().second;
}

void EPosterPreviewLoader::Keep(const std::string& location, Preview preview) {
    constexpr int MostIdle = 24;
    const auto isIdle = [](const auto& kept) { return kept.second.use_count() == 1; };
    // A use count of 1 means that the cache alone holds the picture. With 30 idle ones tooMany is
    // 6, and the six idle ones used longest ago go; with 20 it is -4 and none goes. The new
    // picture is added afterwards, so it is not dropped itself.
    auto tooMany = std::ranges::count_if(_loadedPreviews, isIdle) - MostIdle;
    std::erase_if(_loadedPreviews, [&](const auto& kept) { return isIdle(kept) && tooMany-- > 0; });
    _loadedPreviews.emplace_back(location, std::move(preview));
}

}  // namespace atlas
