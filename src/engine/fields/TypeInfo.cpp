#include "engine/fields/TypeInfo.h"

namespace engine {

namespace {
std::map<std::string, const TypeInfo*, std::less<>>& Registered() {
    static std::map<std::string, const TypeInfo*, std::less<>> types;
    return types;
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

void TypeInfo::Register(const TypeInfo& type) {
    Registered().emplace(type.Name(), &type);
    Registered().emplace(type.StoredName(), &type);
}

const FieldInfo* TypeInfo::Field(std::string_view name) const { return FindByName(_fields, name); }

const OperationInfo* TypeInfo::Operation(std::string_view name) const { return FindByName(_operations, name); }

// "... [T = atlas::Fader]" → "Fader"
std::string TypeInfo::ShortName(std::string_view prettyFunction) {
    std::string_view name = prettyFunction.substr(prettyFunction.find("T = ") + 4);
    name = name.substr(0, name.rfind(']'));
    const std::size_t templateStart = name.find('<');
    const std::size_t colons = name.substr(0, templateStart).rfind("::");
    return std::string(colons == std::string_view::npos ? name : name.substr(colons + 2));
}

}  // namespace engine
