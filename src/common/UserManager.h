// Who uses the program. The account that is signed in is the operating system's; the setting "Administrators" names those
// who may change the content, with commas between them. That guards against mistakes, not against the machine's owner.
#pragma once

#include <string>

namespace atlas {

struct User {
    std::string Name;
    bool IsAdmin() const;
};

struct UserManager {
    static User CurrentUser();  // without a name when the system knows none
    static bool IsCurrentUserAdmin() { return CurrentUser().IsAdmin(); }
};

}  // namespace atlas
