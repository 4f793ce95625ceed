/*
 * Turns each request for an outside page into a lookup by key, made anew at every call, with the
 * platform choosing between two keys for the store pages. Mail goes out as a mailto link, whose
 * subject and body are percent-encoded first.
 */
#include "help/Links.h"

#include "common/CodeUtils.h"
#include "engine/app/Device.h"
#include "engine/io/Desktop.h"

namespace atlas::Links {

namespace {

bool IsIOS() { return engine::Device::Facts().platform == engine::PlatformKind::IOS; }

// So that nothing in a text can end it, or add a recipient or an attachment.
std::string PercentEncoded(std::string_view text) {
    constexpr std::string_view Plain = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-._~";
    constexpr std::string_view Digits = "0123456789ABCDEF";
    std::string encoded;
    for (const char character : text) {
        // A plain char can be negative, and so would be the index into Digits. As an unsigned
        // byte, 0xC3 gives 12 and 3, thus %C3.
        const auto byte = static_cast<unsigned char>(character);
        if (Plain.find(character) != std::string_view::npos)
            encoded += character;
        else if (character == '\n')
            encoded += "%0D%0A";
        else
            encoded += {'%', Digits[byte / 16], Digits[byte % 16]};
    }
    return encoded;
}

}  // namespace

std::string StorePage() { return CodeUtils::GetLink(IsIOS() ? "StoreIOS" : "StoreAndroid"); }
std::string PromotedStorePage() { return CodeUtils::GetLink(IsIOS() ? "SomavistaIOS" : "SomavistaAndroid"); }
std::string CommunityChat() { return CodeUtils::GetLink("CommunityChat"); }

bool HasContact() { return !CodeUtils::ContactEmail().empty(); }

void WriteMail(std::string_view subject, std::string_view body) {
    if (!HasContact()) return;
    std::string link = "mailto:" + CodeUtils::ContactEmail();
    // One text alone still adds both fields, the other being empty; without either, the link is
    // the bare address.
    if (!subject.empty() || !body.empty())
        link += "?subject=" + PercentEncoded(subject) + "&body=" + PercentEncoded(body);
    engine::Desktop::OpenLink(link);
}

}  // namespace atlas::Links
