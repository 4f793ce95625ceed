// Every name of the sample, typed as each language shows it.
#include "body/filters/SexObjectDataManager.h"
#include "browsing/search/GlobalSearchController.h"
#include "content/registry/HierarchyWrapper.h"
#include "support/AtlasProgram.h"

using namespace atlas;

namespace {

struct SearchSweep : AtlasProgram {
    static bool Finds(const ContentUnitPtr& unit, const std::string& typed) {
        GlobalSearchController& search = *GlobalSearchController::Instance();
        search.SetSearchFilterText(typed);
        return std::ranges::any_of(search.GetFilteredCells(),
                                   [&](const SearchRow& row) { return row->objectContent == unit; });
    }

    static std::vector<std::pair<ContentUnitPtr, Sex>> EverythingNamed() {
        std::vector<std::pair<ContentUnitPtr, Sex>> units;
        const SexObjectDataManager& sexes = SexObjectDataManager::Instance();
        for (const ModelObjectPtr& structure : SearchIndex::StructuresOf(BodyModelManager::Instance().GetBodyModel()))
            units.emplace_back(structure, structure->GetSex());
        using enum SkeletalPartHierarchy::CoverType;
        for (const SkeletalPartPtr& part : HierarchyWrapper::Instance().GetSkeletalHierarchy().FullHierarchy())
            if (part->EnumCoverType() <= Foramen) units.emplace_back(part, sexes.GetSex(part->ModelObjectId()));
        ModelsHierarchy groups;
        groups.Preload();
        for (const auto& [group, sex] : groups.SexLookup()) units.emplace_back(group, sex);
        return units;
    }
};

TEST_F(SearchSweep, FindsEveryNameAsItIsShown) {
    Open();
    const auto units = EverythingNamed();
    EXPECT_GT(units.size(), 1900u);
    LocalizationManager& texts = LocalizationManager::Instance();
    for (const LanguageEntry& language : std::vector(texts.Languages())) {
        texts.SetCurrentLanguage(language.DBId);
        for (const Sex sex : {Sex::Female, Sex::Male}) {
            SexObjectDataManager::Instance().ChangeCurrentSex(sex);
            for (const auto& [unit, own] : units) {
                if (own != sex && (own != Sex::Neutral || sex == Sex::Male)) continue;
                for (const std::string& name : {unit->DecoratedName(), unit->DecoratedLatin()})
                    if (!name.empty()) EXPECT_TRUE(Finds(unit, name)) << language.Language << ": " << name;
            }
        }
        if (HasFailure()) return;
    }
}

}  // namespace
