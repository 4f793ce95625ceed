/*
 * Decides from the type descriptions which fields of a class can hold refs or events, remembers
 * that per class, and then visits only those fields in a given component. A class without such
 * fields costs one lookup.
 */
#include "engine/scene/FieldWalk.h"

namespace engine {

namespace {

bool IsLink(const ValueType& type) { return type.Kind() == ValueKind::Ref || type.Kind() == ValueKind::Event; }

// The types on the way are noted, because a record may hold lists of its own kind.
bool MayHoldLinks(const ValueType& type, std::set<const ValueType*>& seen) {
    if (IsLink(type)) return true;
    // A type met before adds nothing: it had no links, or it is still being searched further up.
    // This also ends the recursion for records that contain themselves.
    if (!seen.insert(&type).second) return false;
    // Links that lie only in shared optionals, in sets or in the keys of maps do not make a field
    // count.
    if (const auto* optional = type.As<OptionalType>())
        return !optional->IsShared() && MayHoldLinks(optional->Content(), seen);
    if (const auto* list = type.As<ListType>()) return !list->IsSet() && MayHoldLinks(list->Element(), seen);
    if (const auto* map = type.As<MapType>()) return MayHoldLinks(map->Value(), seen);
    if (const auto* record = type.As<RecordType>())
        for (const FieldInfo& field : record->Info().Fields())
            if (MayHoldLinks(*field.type, seen)) return true;
    return false;
}

using Fields = std::vector<const FieldInfo*>;

const Fields& FieldsWithLinks(const TypeInfo& type) {
    static std::unordered_map<const TypeInfo*, Fields> known;
    // The map never moves its elements, so references returned earlier stay valid when other
    // classes are added.
    const auto [place, isNew] = known.try_emplace(&type);
    if (!isNew) return place->second;
    for (const FieldInfo& field : type.Fields()) {
        // A fresh set for each field: with a common one, the second of two fields of the same list
        // type would count as seen and be left out.
        std::set<const ValueType*> seen;
        if (MayHoldLinks(*field.type, seen)) place->second.push_back(&field);
    }
    return place->second;
}

}  // namespace

void FieldWalk::ForEachLink(Component& component, const ValueVisitor& visit) {
    const Fields& fields = FieldsWithLinks(component.Type());
    if (fields.empty()) return;
    void* object = AddressOf(component);
    for (const FieldInfo* field : fields)
        VisitValues(*field->type, field->address(object), [&](const ValueType& type, void* value) {
            if (IsLink(type)) visit(type, value);
        });
}

}  // namespace engine
