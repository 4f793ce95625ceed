// Small operations that many folders share.
#pragma once

#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "common/saved/BookmarkFolders.h"
#include "engine/scene/Node.h"

namespace atlas::CodeUtils {

// The academic edition orbits on after a drag.
bool IsSomavistaAcademic();

void KeepAcrossSceneLoads(engine::Node* node);
void Destroy(engine::Node* node);
std::vector<engine::Node*> GetSavedObjects();

// "Costa VII", "Discus C II-C III" and "Cartilagines V–VII" keep their capitals.
std::string ToLowerButNumerals(std::string_view latin);
// Every word with a capital initial, by English rules; words wholly in capitals stay.
std::string Capitalize(std::string_view title);
// The same for a name in the user's language, which only English writes so.
std::string CapitalizeName(std::string_view name);
void ClearChildren(engine::Node* node);

// Addresses of the maker; empty until the settings name them.
std::string ContactEmail();
std::string GetLink(std::string_view name);
enum class CompanionLink {
    TabreloAnatomy,
    TabreloEBooks,
    TabreloDictionary,
    TabreloBooks,
    CompanionSite,
    TabreloQuizAndroid,
    TabreloQuizIOS,
    TabreloHistologyAndroid,
    TabreloHistologyIOS,
    TabreloGooglePlay,
    TabreloAppStore,
    TabreloAnatomyBook,
};
BOOST_DESCRIBE_ENUM(CompanionLink, TabreloAnatomy, TabreloEBooks, TabreloDictionary, TabreloBooks, CompanionSite,
                    TabreloQuizAndroid, TabreloQuizIOS, TabreloHistologyAndroid, TabreloHistologyIOS, TabreloGooglePlay,
                    TabreloAppStore, TabreloAnatomyBook)
std::string GetCompanionLink(CompanionLink link);

}  // namespace atlas::CodeUtils
