// What the user adds to the scene besides the body: pins, labels, pictures. Whoever keeps some says here how they are
// loaded at the start, taken away by Home, and set up from a bookmark. They are called in the order of the fields.
#pragma once

#include <functional>

#include "engine/base/Single.h"

namespace atlas {

struct Bookmark;

struct SceneKeeper {
    std::function<void()> load;
    std::function<void()> reset;
    std::function<void(const Bookmark&)> setupFromBookmark;
};

struct SceneKeepers {
    SceneKeeper pins;
    SceneKeeper labels;
    SceneKeeper pictures;

    static SceneKeepers& Instance() { return engine::Single<SceneKeepers>::Instance(); }

    template <class Operation, class... Arguments>
    void Call(Operation SceneKeeper::*operation, const Arguments&... arguments) const {
        for (const SceneKeeper* keeper : {&pins, &labels, &pictures})
            if (keeper->*operation) (keeper->*operation)(arguments...);
    }
};

}  // namespace atlas
