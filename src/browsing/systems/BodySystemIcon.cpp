/*
 * Looks up the icon character and the name of a body system in one fixed table, with a substitute
 * for a system that has no entry.
 */
#include "browsing/systems/BodySystemIcon.h"

#include "common/LocalizationManager.h"

namespace atlas {

namespace {

struct Look {
    BodySystemsType system;
    std::string_view glyph;
    std::string_view nameKey;
};

const Look* LookOf(BodySystemsType system) {
    using enum BodySystemsType;
    // Static, so the pointer that is returned stays valid after the call. The characters "w" and
    // "9" occur twice, for different fonts, so a character alone does not tell the system.
    static constexpr std::array looks{
        Look{Skeletal, "0", "BodySystem_Skeletal"},
        Look{Connective, "2", "BodySystem_Connective"},
        Look{Muscular, "1", "BodySystem_Muscular"},
        Look{Nervous, "3", "BodySystem_Nervous"},
        Look{Digestive, "7", "BodySystem_Digestive"},
        Look{Respiratory, "6", "BodySystem_Respiratory"},
        Look{Urogenital, "9", "BodySystem_Urogenital"},
        Look{Integumentary, "w", "BodySystem_Integumentary"},  // of the second icon font
        Look{GeneralAnatomy, "(", "BodySystem_General"},
        Look{Arterial, "5", "BodySystem_Arterial"},
        Look{Venous, "4", "BodySystem_Venous"},
        Look{Regions, "w", "BodySystem_Regions"},
        Look{CNS, "q", "BodySystem_CNS"},
        Look{Endocryn, "9", "BodySystem_Endocryn"},  // of the second icon font
    };
    const auto found = std::ranges::find(looks, system, &Look::system);
    return found == looks.end() ? nullptr : &*found;
}

}  // namespace

std::string BodySystemIcon::GetIconFromSystem(BodySystemsType system) {
    const Look* look = LookOf(system);
    // A system without an entry is drawn as "!".
    return std::string(look ? look->glyph : "!");
}

std::string BodySystemIcon::GetNameFromSystem(BodySystemsType system) {
    const Look* look = LookOf(system);
    // The key is translated at each call and so follows the present language; the substitute is
    // fixed text without a key.
    return look ? Localized(look->nameKey) : "Unknown System";
}

}  // namespace atlas
