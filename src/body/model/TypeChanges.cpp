/*
 * Keeps one list of all living recorders, and Note hands each of them the type that a structure
 * had before. Since boils these notes down to what is different in the end.
 */
#include "body/model/TypeChanges.h"

#include "body/model/ModelObject.h"

namespace atlas {

namespace {

std::vector<TypeChanges*> open;
std::uint64_t version = 0;

}  // namespace

TypeChanges::TypeChanges() { open.push_back(this); }
TypeChanges::~TypeChanges() { std::erase(open, this); }

std::uint64_t TypeChanges::Version() { return version; }
void TypeChanges::NoteNew() { ++version; }

void TypeChanges::Note(ModelObject& object, SelectionType before) {
    const SelectionType now = object.GetSelectionType();
    if (now == before) return;
    if (WithoutMark(now) != WithoutMark(before)) ++version;
    for (TypeChanges* changes : open) changes->_notes.emplace_back(object.shared_from_this(), before);
}

TypeChanges::Types TypeChanges::Since() const {
    Types types = _notes;
    // Stable, so the notes of one structure stay in the order they came and unique keeps the
    // oldest. After A to B to C that is A.
    std::ranges::stable_sort(types, {}, [](const auto& note) { return note.first->Index(); });
    const auto later = std::ranges::unique(types, {}, [](const auto& note) { return note.first.get(); });
    types.erase(later.begin(), later.end());
    // Drops what went from A to B and back to A.
    std::erase_if(types, [](const auto& note) { return note.first->GetSelectionType() == note.second; });
    return types;
}

}  // namespace atlas
