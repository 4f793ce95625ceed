// Notes how structures were displayed before they changed, for as long as it lives. So nobody has to look over the
// whole body to find out what an action has done.
#pragma once

#include <cstdint>
#include <utility>

#include "common/BodySystems.h"
#include "state/ModelObjects.h"

namespace atlas {

class TypeChanges {
public:
    using Types = std::vector<std::pair<ModelObjectPtr, SelectionType>>;

    TypeChanges();
    ~TypeChanges();
    TypeChanges(const TypeChanges&) = delete;
    TypeChanges& operator=(const TypeChanges&) = delete;

    // What has another type now than at the beginning, with the type that it had; in the order of the body.
    Types Since() const;

    // Grows whenever anything is hidden, faded or shown, and with each new structure. Marks of the selection don't
    // count.
    static std::uint64_t Version();

private:
    friend class ModelObject;
    static void Note(ModelObject& object, SelectionType before);
    static void NoteNew();

    Types _notes;
};

}  // namespace atlas
