// Small values that outlive the program: an int or a text under an exact key. On disk by the end of the frame.
#pragma once

#include <string>
#include <string_view>

#include "engine/base/Text.h"

namespace engine {

class Settings {
public:
    static bool Has(std::string_view key);
    static int GetInt(std::string_view key, int fallback = 0);
    static std::string GetText(std::string_view key, std::string_view fallback = "");
    static void SetInt(std::string_view key, int value);
    static void SetText(std::string_view key, std::string_view value);
    static void Delete(std::string_view key);
    // Writes at once what has changed; the frame loop does it at the end of each frame. False when it could not: what
    // has changed is then written the next time.
    static bool Save();
    static void Reload();   // reads the file of the data folder anew
    static void Refresh();  // takes over what other programs have written there since
    // Under this key stands where a file that could not be read has been put aside, and what is wrong with it, until
    // somebody who has told the user deletes it.
    static constexpr std::string_view DamageNote = "Note_SettingsDamaged";
};

}  // namespace engine
