// What the system says of a failure: "No space left on device".
#pragma once

#include <map>
#include <string>

namespace engine {

class SystemFaults {
public:
    static std::string Text(int code);  // of errno
    // In place of the system's own words, as in the language of the user. Workers read them, too.
    static void SetTexts(std::map<int, std::string> texts);
};

}  // namespace engine
