// Loads the hierarchies and then the model scene, in the background until it is ready to be shown.
#pragma once

#include <functional>

#include "engine/scene/Scene.h"

namespace atlas {

class LoadingController : public engine::Component {
public:
    using Callback = std::function<void()>;

    // Throws when the hierarchies cannot be read. A scene that cannot be loaded is told by the load's error; the
    // callback only comes when everything is there.
    std::shared_ptr<engine::SceneLoad> LoadScene(Callback onLoaded);

    BOOST_DESCRIBE_CLASS(LoadingController, (engine::Component), (), (), ())

private:
    static engine::Routine DoLoadScene(std::shared_ptr<engine::SceneLoad> load, Callback onLoaded);
};

}  // namespace atlas
