// The system's clipboard for text. Without a display it holds texts for this program alone.
#pragma once

#include <string>
#include <string_view>

namespace engine {

class Clipboard {
public:
    static std::string Text();
    static void SetText(std::string_view text);  // UTF-8; may be empty
};

}  // namespace engine
