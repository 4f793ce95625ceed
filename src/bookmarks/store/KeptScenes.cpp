/*
 * Finds the file in which the scene of a body is kept. It goes through the numbered files in
 * order, loads each one and compares the structures named in it with those of the body, so that a
 * body is recognised by its content and not by a name.
 */
#include "bookmarks/store/KeptScenes.h"

#include "body/model/BodyModel.h"
#include "bookmarks/store/BookmarkFactory.h"
#include "engine/base/Text.h"
#include "engine/io/Resources.h"

namespace atlas {

namespace {

engine::Path FileOf(int number) {
    const std::string name(KeptScenes::Name);
    return engine::Files::DataFolder() / (number == 1 ? name : name + "-" + engine::ToText(number));
}

}  // namespace

const engine::Path& KeptScenes::ContentFolder() { return engine::Resources::Folders().front(); }

// More than zero and at least half must be shared. Say a scene has 10 structures, all of them in a
// body of 30: from the same folder 20 >= 10 holds, from another 20 >= 30 does not.
bool KeptScenes::IsOf(const BodyModel& body, const KeptScene& kept) {
    const std::vector<Bookmark::ModelObjectState>& states = kept.scene.objectStates;
    const auto isHere = [&](const Bookmark::ModelObjectState& state) {
        const ModelObjectPtr object = body.Find(state.objectId.value_or(""));
        return object && BookmarkFactory::TakesDown(*object);
    };
    const auto isTakenDown = [](const auto& entry) { return BookmarkFactory::TakesDown(*entry.second); };
    const auto common = std::ranges::count_if(states, isHere);
    const auto ofScene = std::ssize(states), ofBody = std::ranges::count_if(body.ModelObjects, isTakenDown);
    // In the same folder, an atlas may have grown to any size since.
    const bool isSameFolder = kept.contentFolder == ContentFolder().string();
    return common > 0 && 2 * common >= (isSameFolder ? ofScene : std::max(ofScene, ofBody));
}

KeptScenes::Kept KeptScenes::Find(const BodyModel& body) {
    std::optional<engine::Path> free;
    // The first missing number ends the search, so files behind a gap are not seen.
    for (int number = 1;; ++number) {
        const engine::Path file = FileOf(number);
        const bool isThere = engine::Files::Exists(file);
        std::optional<KeptScene> scene = isThere ? BookmarkFactory::Load(file) : std::nullopt;
        if (scene && IsOf(body, *scene)) return {file, std::move(scene)};
        // The first file that is missing or can't be loaded is offered for a new body. The missing
        // one that ends the loop sets it at the latest, so it has a value at the return.
        if (!scene && !free) free = file;
        if (!isThere) return {*free, std::nullopt};
    }
}

}  // namespace atlas
