// The rules of object ids. An object's id is its scene node's name. A structure modelled twice ends in "1" (left) and
// "2" (right); one modelled once has a mirrored copy whose id ends in "_CLONED", and the copy is the right one.
#pragma once

#include <string>
#include <string_view>

#include "common/BodySystems.h"

namespace atlas {

inline constexpr std::string_view CLONED_NAME_SUFFIX = "_CLONED";
inline constexpr std::string_view PARENT_CLONED_NAME_SUFFIX = "_CLONED_PARENT_";
inline constexpr std::string_view HelpLinesNodeName = "HelpLines";
inline constexpr std::string_view BodyModelName = "BodyModel";
inline constexpr std::string_view ModelTag = "Model";

enum class PairedType { NotPaired = 0, PairedLeft = 1, PairedRight = 2 };
BOOST_DESCRIBE_ENUM(PairedType, NotPaired, PairedLeft, PairedRight)

bool IsClonedObjectId(std::string_view id);
bool IsCloneContainer(std::string_view id);
// Without the mark of a mirrored copy.
std::string GetNormalizedObjectId(std::string_view id);
PairedType GetPairedType(std::string_view id);
std::string_view GetPairedLastChart(BodyObjectPosition position);
// The id of the other side of a structure modelled twice; any other id unchanged.
std::string GetPairedObjectId(std::string_view id);
std::string GetMirroredObjectId(std::string_view id, bool isClone);
// Both present and equal, whatever the letter case.
bool CompareObjectIds(std::string_view a, std::string_view b);

// The name of an exported mesh node as an object id.
std::string NormalizeName(std::string_view name);

// "skin" → Integumentary; surrounding blanks and letter case do not count.
BodySystemsType GetSystemType(std::string_view nodeName);
// "skeletal"; empty for systems without such a name.
std::string_view GetInternalSystemName(BodySystemsType type);

}  // namespace atlas
