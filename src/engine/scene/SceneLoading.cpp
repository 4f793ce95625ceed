// Scenes from files: at once, or in slices over many frames.
#include "engine/base/Log.h"
#include "engine/scene/NodeLife.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneBuilder.h"

namespace engine {

// Nobody sees this scene yet; it goes again unless it is handed over.
class SceneManager::UnfinishedScene {
public:
    explicit UnfinishedScene(std::string_view name) : _scene(new Scene(name)) {}
    UnfinishedScene(const UnfinishedScene&) = delete;
    // Destroys the scene after a failure or a cancelled load; after HandOver the pointer is null
    // and the new owner keeps the scene.
    ~UnfinishedScene() {
        if (_scene) NodeLife::Destroy(*_scene);
    }

    bool Continue(double seconds) {
        // The builder is made on the first call and not in the constructor, so that what it throws
        // reaches the try block of a running load instead of the caller of LoadAsync.
        if (!_builder) _builder.emplace(_scene->Name(), *_scene);
        return _builder->Continue(seconds);
    }
    float Progress() const { return _builder ? _builder->Progress() : 0; }
    Scene& HandOver() { return *std::exchange(_scene, nullptr); }

private:
    Scene* _scene;
    std::optional<SceneBuilder> _builder;
};

class SceneManager::RunningLoad : public SceneLoad {
public:
    RunningLoad(std::string_view name, SceneMode mode)
        : _unfinished(std::make_unique<UnfinishedScene>(name)), _mode(mode) {}

    // Once built, a load that may not activate yet comes back here each time and checks again
    // without building. After an error or Cancel, _unfinished is null and nothing more happens.
    void Continue(double seconds) {
        if (!_unfinished || !Build(seconds) || !AllowActivation()) return;
        Scene& scene = _unfinished->HandOver();
        _unfinished.reset();
        _scene = &scene;
        Activate(scene, _mode);
        Finish();
    }
    void Cancel() { _unfinished.reset(); }

private:
    // False while there is more to do, and when the file is faulty.
    bool Build(double seconds) {
        if (_isBuilt) return true;
        try {
            _isBuilt = _unfinished->Continue(seconds);
            // Building fills the range up to Resting: half done shows as about 0.45.
            SetProgress(_isBuilt ? Resting : _unfinished->Progress() * Resting);
        } catch (const std::exception& error) {
            LogError(error.what());
            _unfinished.reset();
            Finish(error.what());
        }
        return _isBuilt;
    }

    // The float above 0.9, so that waiting while it is below 0.9 ends for floats and doubles.
    static constexpr float Resting = 0.90000004f;

    std::unique_ptr<UnfinishedScene> _unfinished;
    SceneMode _mode;
    bool _isBuilt = false;
};

namespace {
// Seconds of a frame for each loading priority.
constexpr std::array<double, 5> shares = {0.002, 0.005, 0.01, 0.025, 0.05};

std::vector<std::shared_ptr<SceneLoad>>& Loads() {
    static std::vector<std::shared_ptr<SceneLoad>> loads;
    return loads;
}
}  // namespace

// Errors go to the caller, and unwinding destroys the half-built scene.
Scene* SceneManager::Load(std::string_view name, SceneMode mode) {
    UnfinishedScene unfinished(name);
    while (!unfinished.Continue(Infinity)) continue;
    Scene& scene = unfinished.HandOver();
    Activate(scene, mode);
    return &scene;
}

std::shared_ptr<SceneLoad> SceneManager::LoadAsync(std::string_view name, SceneMode mode) {
    Loads().push_back(std::make_shared<RunningLoad>(name, mode));
    return Loads().back();
}

bool SceneManager::Exists(std::string_view name) { return SceneFile::Exists("scenes/" + std::string(name)); }

void SceneManager::ContinueLoads() {
    // A copy, because activating a scene may start or cancel loads and so change the list during
    // the loop. It also keeps each load alive until its turn is over.
    const std::vector<std::shared_ptr<SceneLoad>> loads = Loads();
    if (loads.empty()) return;
    // The loads divide one budget: two loads at index 2 get 0.01 / 2 = 0.005 seconds each.
    const double share = shares[static_cast<std::size_t>(LoadingPriority())] / static_cast<double>(loads.size());
    // The cast holds because LoadAsync, which makes RunningLoads, is the one place that adds to
    // this list.
    for (const std::shared_ptr<SceneLoad>& load : loads) static_cast<RunningLoad&>(*load).Continue(share);
    std::erase_if(Loads(), [](const std::shared_ptr<SceneLoad>& load) { return load->IsDone(); });
}

void SceneManager::CancelLoads() {
    for (const std::shared_ptr<SceneLoad>& load : std::exchange(Loads(), {})) static_cast<RunningLoad&>(*load).Cancel();
}

}  // namespace engine
