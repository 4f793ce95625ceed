// What structures are called, as it is read in the language of the user.
#pragma once

#include <optional>

#include "common/saved/Bookmark.h"
#include "state/ModelObjects.h"

namespace atlas {

// Many texts leave out what stands in brackets, such as the side.
enum class NameForm { Whole, Short };

std::string NameOf(const ModelObject& structure, NameForm form);
// How a text names the structure in any language, as a file may have been written in; none when it does not.
std::optional<NameForm> FormOfName(const ModelObject& structure, std::string_view text);
bool SaysName(const Bookmark::LabelState& label);  // of what it points at, unless somebody has typed that

std::string WithSide(const ModelObject& structure, const std::string& name, bool inLowerCase);

}  // namespace atlas
