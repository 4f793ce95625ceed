#include "bookmarks/editing/EPosterPreviewLoader.h"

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
    std::error_code unreadable;
    if (std::filesystem::is_regular_file(location, unreadable)) return location;
    engine::LogError("preview bookmark with does not exist. path: " + location);
    return {};
}

std::shared_ptr<engine::AsyncResult<Image>> DecodeInBackground(const Path& file) {
    auto result = std::make_shared<engine::AsyncResult<Image>>();
    engine::Background::Run([result, file]() -> engine::Background::Delivery {
        try {
            return
                [result, image = std::make_shared<Image>(Image::Load(file))] { result->FinishWith(std::move(*image)); };
        } catch (const std::exception& error) {
            return [result, reason = std::string(error.what())] { result->Fail(reason); };
        }
    });
    return result;
}

}  // namespace

EPosterPreviewLoader& EPosterPreviewLoader::Instance() { return engine::Single<EPosterPreviewLoader>::Instance(); }

int EPosterPreviewLoader::GetPreview(const engine::Object* owner, std::string location, Callback callback) {
    if (const auto cached = _loadedPreviews.find(location); cached != _loadedPreviews.end()) {
        callback(Preview(cached->second));
        return NoRequest;
    }
    const int id = _id++;
    _loadingQueue.push_back({id, owner->GetLife(), std::move(location), std::move(callback)});
    if (!_serving.IsRunning()) _serving = engine::RoutineRunner::Start(Serve(), this);
    return id;
}

void EPosterPreviewLoader::Cancel(int request) {
    std::erase_if(_loadingQueue, [&](const Request& waiting) { return waiting.id == request; });
    if (_running.id == request) _running.callback = nullptr;
}

void EPosterPreviewLoader::Forget(const std::string& location) {
    _loadedPreviews.erase(location);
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
        if (_loadingQueue.empty()) break;
        _running = std::move(_loadingQueue.front());
        _loadingQueue.pop_front();
        if (!_loadedPreviews.contains(_running.location)) co_await Load(_running.location);

        const Request served = std::exchange(_running, {});
        const auto loaded = _loadedPreviews.find(served.location);
        if (served.callback && served.owner.Alive())
            served.callback(loaded == _loadedPreviews.end() ? nullptr : loaded->second);
    }
}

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
    _loadedPreviews[location] = std::make_shared<engine::Texture>(
        reading->TakeResult(), engine::TextureOptions{.wrap = engine::TextureWrap::Clamp, .mipmaps = true}, location);
}

}  // namespace atlas
