// The program's own words for its interface. They stand in for the content database while that is not open yet, and
// for what it lacks when it is older than the program. The build leaves their table beside the program.
#pragma once

#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/base/Text.h"

namespace atlas {

class InterfaceWords {
public:
    static const InterfaceWords& Instance();  // read at its first use; without a table there are none

    // In English where the table refers to the names of the body, which only the content has.
    engine::OptionalText Get(int languageId, std::string_view key) const;
    // In the language that the user has chosen.
    std::string Get(std::string_view key) const;

    InterfaceWords();

private:
    std::unordered_map<std::string, std::vector<std::string>, engine::TextHash, std::equal_to<>> _rows;
};

}  // namespace atlas
