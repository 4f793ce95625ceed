/*
 * Answers what an object id says about its structure by looking at the text alone, and finds body
 * systems by name. The marks for sides and mirrored copies are tested at the end of an id, and
 * GetMirroredObjectId combines those tests to step from one side to the other. The system lookups
 * go through one shared table from top to bottom and take the first match.
 */
#include "common/ObjectIds.h"

#include "engine/base/Text.h"

namespace atlas {

namespace {

struct SystemNames {
    BodySystemsType type;
    std::string_view internalName;
    std::vector<std::string_view> names;
};

// In the order in which a name is looked up.
const std::vector<SystemNames>& AllSystemNames() {
    using enum BodySystemsType;
    // Built on the first call and shared afterwards. The names must be in lower case, because
    // GetSystemType lowers its input before it compares.
    static const std::vector<SystemNames> names{
        {Skeletal, "skeletal", {"skeletal", "skeleton", "skeletal system"}},
        {SkeletalForamen,
         "skeletal_foramen",
         {"skeletal_foramen", "skeletal_holes", "skeletal_foramens", "skeleton_holes", "skeleton_foramen",
          "skeleton holes"}},
        {Muscular, "muscular", {"muscular", "muscles"}},
        {Connective, "connective", {"connective", "ligaments"}},
        {Nervous, "nervous", {"nervous"}},
        {Digestive, "", {"digestive"}},
        {Urogenital, "", {"urogenital"}},
        {Respiratory, "", {"respiratory"}},
        {Integumentary, "", {"integumentary", "skin"}},
        {GeneralAnatomy, "", {"general anatomy", "general"}},
        {Arterial, "", {"arterial"}},
        {Venous, "", {"venous"}},
        {Regions, "regions", {"regions"}},
        {CNS, "cns", {"cns"}},
        {Endocryn, "endocryn", {"endocryn"}},
    };
    return names;
}

}  // namespace

bool IsClonedObjectId(std::string_view id) { return id.ends_with(CLONED_NAME_SUFFIX); }

// Searches the whole id, since more text may follow the mark.
bool IsCloneContainer(std::string_view id) { return id.find(PARENT_CLONED_NAME_SUFFIX) != std::string_view::npos; }

std::string GetNormalizedObjectId(std::string_view id) {
    // Takes off one mark: "Rib_CLONED" becomes "Rib".
    return std::string(IsClonedObjectId(id) ? id.substr(0, id.size() - CLONED_NAME_SUFFIX.size()) : id);
}

PairedType GetPairedType(std::string_view id) {
    if (id.ends_with('1')) return PairedType::PairedLeft;
    if (id.ends_with('2')) return PairedType::PairedRight;
    return PairedType::NotPaired;
}

std::string_view GetPairedLastChart(BodyObjectPosition position) {
    if (position == BodyObjectPosition::Left) return "1";
    if (position == BodyObjectPosition::Right) return "2";
    return "";
}

std::string GetPairedObjectId(std::string_view id) {
    std::string paired(id);
    switch (GetPairedType(id)) {
        case PairedType::PairedLeft:
            paired.back() = '2';
            break;
        case PairedType::PairedRight:
            paired.back() = '1';
            break;
        case PairedType::NotPaired:
            break;
    }
    return paired;
}

std::string GetMirroredObjectId(std::string_view id, bool isClone) {
    // "Femur1" gives "Femur2", and "Sternum" gives "Sternum_CLONED" and back again. With isClone
    // set the digit is ignored, so "Femur1" gives "Femur1_CLONED".
    if (const std::string paired = GetPairedObjectId(id); paired != id && !isClone) return paired;
    if (IsClonedObjectId(id)) return GetNormalizedObjectId(id);
    return std::string(id).append(CLONED_NAME_SUFFIX);
}

bool CompareObjectIds(std::string_view a, std::string_view b) {
    return !a.empty() && !b.empty() && engine::ToLower(a) == engine::ToLower(b);
}

std::string NormalizeName(std::string_view name) {
    // These two keep their capitals; lowered, they would no longer equal their constants.
    if (name == HelpLinesNodeName || name == BodyModelName) return std::string(name);
    constexpr std::string_view exportMark = " seamscolor";
    if (name.ends_with(exportMark)) name.remove_suffix(exportMark.size());
    // The cut must come before single underscores turn into blanks, or "__" could not be found.
    // "Left_Femur__2 seamscolor" loses its mark, then "__2", and ends as "left femur". Without
    // "__" the whole name stays.
    name = name.substr(0, name.find("__"));
    return engine::ToLower(engine::Trim(engine::Replace(name, "_", " "), ' '));
}

BodySystemsType GetSystemType(std::string_view nodeName) {
    const std::string name = engine::ToLower(engine::Trim(nodeName));
    for (const SystemNames& system : AllSystemNames())
        if (std::find(system.names.begin(), system.names.end(), name) != system.names.end()) return system.type;
    return BodySystemsType::Unknown;
}

std::string_view GetInternalSystemName(BodySystemsType type) {
    for (const SystemNames& system : AllSystemNames())
        if (system.type == type) return system.internalName;
    return "";
}

}  // namespace atlas
