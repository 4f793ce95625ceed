/*
 * Keeps the tables in which registered classes are found by name or by type index, and copies and
 * compares objects field by field through their descriptions. Register fills the tables and both
 * forms of Find read them. They hold bare pointers, so a registered TypeInfo must stay alive, as
 * the static ones from Of do.
 */
#include "engine/fields/TypeInfo.h"

#include <cstdio>
#include <cstdlib>

namespace engine {

namespace {
// Made on first use, because classes register during static initialisation, whose order across
// source files is not fixed.
std::map<std::string, const TypeInfo*, std::less<>>& Registered() {
    static std::map<std::string, const TypeInfo*, std::less<>> types;
    return types;
}

std::unordered_map<std::type_index, const TypeInfo*>& RegisteredByIndex() {
    static std::unordered_map<std::type_index, const TypeInfo*> types;
    return types;
}

// Files could not tell two classes of one name apart, so the program does not even start with them.
void RegisterName(const std::string& name, const TypeInfo& type) {
    const auto [place, isNew] = Registered().emplace(name, &type);
    // A class whose stored name equals its name comes here twice, which is fine.
    if (isNew || place->second->Index() == type.Index()) return;
    std::fprintf(stderr, "Two classes are registered as \"%s\".\n", name.c_str());
    std::abort();
}

template <class Info>
const Info* FindByName(const std::vector<Info>& infos, std::string_view name) {
    for (const Info& info : infos)
        if (info.name == name) return &info;
    return nullptr;
}
}  // namespace

const TypeInfo* TypeInfo::Find(std::string_view name) {
    const auto found = Registered().find(name);
    return found == Registered().end() ? nullptr : found->second;
}

const TypeInfo* TypeInfo::Find(std::type_index index) {
    const auto found = RegisteredByIndex().find(index);
    return found == RegisteredByIndex().end() ? nullptr : found->second;
}

void TypeInfo::Register(const TypeInfo& type) {
    RegisterName(type.Name(), type);
    RegisterName(type.StoredName(), type);
    RegisteredByIndex().emplace(type.Index(), &type);
}

const FieldInfo* TypeInfo::Field(std::string_view name) const { return FindByName(_fields, name); }

const OperationInfo* TypeInfo::Operation(std::string_view name) const { return FindByName(_operations, name); }

// Compares names without namespaces; a differing stored name does not count.
bool TypeInfo::Is(std::string_view className) const {
    return std::find(_lineage.begin(), _lineage.end(), className) != _lineage.end();
}

void TypeInfo::CopyFields(void* to, const void* from) const {
    for (const FieldInfo& field : _fields) field.type->Copy(field.address(to), field.address(const_cast<void*>(from)));
}

// Stops at the first difference; without fields, two objects are equal.
bool TypeInfo::EqualFields(const void* a, const void* b) const {
    return std::all_of(_fields.begin(), _fields.end(), [&](const FieldInfo& field) {
        return field.type->Equal(field.address(const_cast<void*>(a)), field.address(const_cast<void*>(b)));
    });
}

std::string type_detail::ShortName(std::string_view prettyName) {
    std::string_view name = prettyName.substr(prettyName.find("T = ") + 4);
    name = name.substr(0, name.rfind(']'));
    const std::size_t templateStart = name.find('<');
    // Looks for colons only before the template arguments, so a::Box<b::Item> becomes
    // Box<b::Item>.
    const std::size_t colons = name.substr(0, templateStart).rfind("::");
    return std::string(colons == std::string_view::npos ? name : name.substr(colons + 2));
}

}  // namespace engine
