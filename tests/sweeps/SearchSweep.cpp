// Every name of the sample, typed as each language shows it.
#include "body/filters/SexObjectDataManager.h"
#include "body/model/StructureNames.h"
#include "browsing/search/GlobalSearchController.h"
#include "common/NameMatch.h"
#include "content/registry/HierarchyWrapper.h"
#include "support/AtlasProgram.h"

using namespace atlas;

namespace {

// Types the names of structures, skeletal parts and groups into the search, in each language and
// for both sexes, and expects the unit among the rows and its name at the top. EverythingNamed
// collects the units once, together with the sex they belong to. Finds sets the search text, and
// FirstFor then reads the rows that this left in the shared controller, so it has to follow Finds
// with the same text.
struct SearchSweep : AtlasProgram {
    static bool Finds(const ContentUnitPtr& unit, const std::string& typed) {
        GlobalSearchController& search = *GlobalSearchController::Instance();
        search.SetSearchFilterText(typed);
        return std::ranges::any_of(search.GetFilteredCells(),
                                   [&](const SearchRow& row) { return row->objectContent == unit; });
    }

    // Below its heading, with the accents that were typed.
    static std::string FirstFor(const std::string& typed) {
        const SearchRows& rows = GlobalSearchController::Instance()->GetFilteredCells();
        // Row 0 is the heading and row 1 the first hit. The empty text for a missing hit can't
        // equal a name, as the test skips empty ones.
        if (rows.size() < 2 || rows[0]->searchCellType != TableViewCellType::Group) return "";
        const ContentUnitPtr& first = rows[1]->objectContent;
        const auto* structure = dynamic_cast<const ModelObject*>(first.get());
        const auto spelt = [](const std::string& name) {
            return NameMatch::Typed(name, NameMatch::Spelling::WithAccents);
        };
        // Compares names, not units, since several units may share one. If a form of the first hit
        // matches, the typed text itself is returned and the test's comparison holds; otherwise
        // the name of the hit shows up in the failure.
        for (const std::string& name : {first->DecoratedName(), first->DecoratedLatin(),
                                        structure ? NameOf(*structure, NameForm::Short) : std::string()})
            if (spelt(name) == spelt(typed)) return typed;
        return first->DecoratedName();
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

TEST_F(SearchSweep, FindsEveryNameAsItIsShownAndPutsItFirst) {
    Open();
    const auto units = EverythingNamed();
    EXPECT_GT(units.size(), 1900u);
    LocalizationManager& texts = LocalizationManager::Instance();
    // Goes over a copy, so that changing the language can't disturb the loop.
    for (const LanguageEntry& language : std::vector(texts.Languages())) {
        texts.SetCurrentLanguage(language.DBId);
        for (const Sex sex : {Sex::Female, Sex::Male}) {
            SexObjectDataManager::Instance().ChangeCurrentSex(sex);
            for (const auto& [unit, own] : units) {
                // A female unit is tested in the female round, a male one in the male round, and a
                // neutral one in the female round only, which spares typing it twice.
                if (own != sex && (own != Sex::Neutral || sex == Sex::Male)) continue;
                const auto* structure = dynamic_cast<const ModelObject*>(unit.get());
                const bool hasSide = structure && structure->BodyPosition() != BodyObjectPosition::Center;
                // Stays empty for what lies in the center, and is skipped below.
                const std::string sideless = hasSide ? NameOf(*structure, NameForm::Short) : "";
                for (const std::string& name : {unit->DecoratedName(), unit->DecoratedLatin(), sideless}) {
                    if (name.empty()) continue;
                    EXPECT_TRUE(Finds(unit, name)) << language.Language << ": " << name;
                    EXPECT_EQ(FirstFor(name), name) << language.Language;
                }
            }
        }
        // Ends after the first language with failures, as the others would likely repeat them.
        if (HasFailure()) return;
    }
}

}  // namespace
