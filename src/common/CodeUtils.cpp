/*
 * Gathers small helpers for scene nodes, the casing of names and addresses from the settings.
 * Nodes kept across scene loads are also recorded in one shared list, so they should be destroyed
 * through Destroy here, which takes them off it.
 */
#include "common/CodeUtils.h"

#include "common/LocalizationManager.h"
#include "engine/app/Device.h"
#include "engine/base/Text.h"
#include "engine/fields/Enums.h"
#include "engine/io/Settings.h"
#include "engine/scene/Scene.h"

namespace atlas::CodeUtils {

namespace {
std::vector<engine::Ref<engine::Node>>& SavedObjects() {
    static std::vector<engine::Ref<engine::Node>> saved;
    return saved;
}
}  // namespace

bool IsSomavistaAcademic() { return engine::Device::Facts().productName == "Somavista Academic"; }

void KeepAcrossSceneLoads(engine::Node* node) {
    SavedObjects().emplace_back(node);
    engine::SceneManager::KeepForever(node);
}

void Destroy(engine::Node* node) {
    auto& saved = SavedObjects();
    // The entry is looked up and erased while the node still exists; a node that was never kept is
    // simply destroyed.
    const auto found = std::find(saved.begin(), saved.end(), engine::Ref<engine::Node>(node));
    if (found != saved.end()) saved.erase(found);
    node->Destroy();
}

std::vector<engine::Node*> GetSavedObjects() {
    std::vector<engine::Node*> nodes;
    for (const auto& saved : SavedObjects())
        if (saved) nodes.push_back(saved.Get());
    return nodes;
}

std::string Capitalize(std::string_view title) { return engine::ToTitleCase(title); }

std::string ToLowerButNumerals(std::string_view latin) {
    std::vector<std::string> words = engine::Split(latin, " ");
    for (std::string& word : words) {
        // Only the part before an asterisk is tested, and a word stays as it is if it consists
        // wholly of the listed characters. "Discus C II-C III" becomes "discus C II-C III".
        const bool isNumeral = word.substr(0, word.find('*')).find_first_not_of("IVX-–CTLS") == std::string::npos;
        if (!isNumeral) word = engine::ToLower(word);
    }
    return engine::Join(words, " ");
}

std::string CapitalizeName(std::string_view name) {
    constexpr int English = 1;
    const bool isEnglish = LocalizationManager::Instance().CurrentLanguage().DBId == English;
    return isEnglish ? Capitalize(name) : std::string(name);
}

void ClearChildren(engine::Node* node) {
    for (engine::Node* child : node->Children()) child->Destroy();
}

std::string ContactEmail() { return engine::Settings::GetText("ContactEmail"); }

std::string GetLink(std::string_view name) { return engine::Settings::GetText("Link_" + std::string(name)); }

// The enumerator's name is part of the settings key, CompanionSite being read from
// "Link_CompanionSite", so renaming one changes the key.
std::string GetCompanionLink(CompanionLink link) { return GetLink(engine::EnumName(link)); }

}  // namespace atlas::CodeUtils
