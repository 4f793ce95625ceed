// Reads the previews of ePosters, one at a time, and keeps those in use and a few more until it is cleared.
#pragma once

#include <deque>

#include "engine/render/Texture.h"
#include "engine/scene/Routine.h"

namespace atlas {

class EPosterPreviewLoader : public engine::Object {
public:
    using Preview = std::shared_ptr<engine::Texture>;
    using Callback = std::function<void(const Preview&)>;  // null: there is none
    static constexpr int NoRequest = -1;

    static EPosterPreviewLoader& Instance();

    // The location is a file among the user's previews, which ends in ".preview", or else a resource. NoRequest when
    // the callback has been called from the cache; it is never called once its owner is gone.
    int GetPreview(const engine::Object* owner, std::string location, Callback callback);
    void Cancel(int request);
    // For an ePoster that was deleted: nobody waits for its picture any longer.
    void Forget(const std::string& location);
    // Forgets the pictures and who waits for one; the load under way still calls back.
    void Clear();
    int ReadCount() const { return _readCount; }

private:
    struct Request {
        int id = NoRequest;
        engine::LifeHolder owner;
        std::string location;
        Callback callback;
    };

    engine::Routine Serve();
    engine::Routine Load(std::string location);
    const Preview* FindLoaded(const std::string& location);  // null: it is not kept
    void Keep(const std::string& location, Preview preview);

    std::vector<std::pair<std::string, Preview>> _loadedPreviews;  // the last one used at the end
    std::deque<Request> _loadingQueue;
    Request _running;
    engine::RoutineHandle _serving;
    int _id = 0;
    int _readCount = 0;
};

}  // namespace atlas
