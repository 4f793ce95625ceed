/*
 * Takes the user from the process's effective account and checks the name against the
 * administrators in the settings.
 */
#include "common/UserManager.h"

#include <pwd.h>
#include <unistd.h>

#include "engine/base/Text.h"
#include "engine/io/Settings.h"

namespace atlas {

bool User::IsAdmin() const {
    const std::string administrators = engine::Settings::GetText("Administrators");
    // Blanks around a listed name are ignored, letter case counts, and an empty user name matches
    // nothing.
    for (const auto& name : engine::Split(administrators, ","))
        if (!Name.empty() && engine::Trim(name) == Name) return true;
    return false;
}

User UserManager::CurrentUser() {
    static const std::string name = [] {
        const passwd* account = getpwuid(geteuid());
        return std::string(account ? account->pw_name : "");
    }();
    return {name};
}

}  // namespace atlas
