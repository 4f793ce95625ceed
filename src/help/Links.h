// Where help/ leads outside the program. All of it is empty until the settings name it (docs/settings.md).
#pragma once

#include <string>
#include <string_view>

namespace atlas::Links {

// In the store of the running platform: that of iOS there, that of Android everywhere else.
std::string StorePage();
std::string PromotedStorePage();
std::string CommunityChat();

bool HasContact();
// Opens the mail program with a mail to the makers; nothing without their address.
void WriteMail(std::string_view subject = {}, std::string_view body = {});

}  // namespace atlas::Links
