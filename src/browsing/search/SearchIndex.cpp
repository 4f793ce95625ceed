#include "browsing/search/SearchIndex.h"

#include "body/filters/SexObjectDataManager.h"
#include "body/model/BodyModel.h"
#include "browsing/search/GlobalSearchCellModel.h"
#include "common/EnumExtensions.h"
#include "common/NameMatch.h"
#include "common/ObjectIds.h"
#include "content/registry/HierarchyWrapper.h"
#include "content/trees/SkeletalPartsTree.h"

namespace atlas {

namespace {

bool Has(std::string_view texts, std::string_view typed) { return texts.find(typed) != std::string_view::npos; }

bool BeginsAWord(std::string_view texts, std::string_view typed) {
    std::size_t found = texts.find(typed);
    while (found != std::string_view::npos && found > 0 && texts[found - 1] != ' ' && texts[found - 1] != '\n')
        found = texts.find(typed, found + 1);
    return found != std::string_view::npos;
}

std::string TextsOf(const IBaseContentUnit& unit) {
    // Without the mark of a mirrored copy, which nobody knows.
    const std::string id = GetNormalizedObjectId(unit.GetId());
    return engine::Join({NameMatch::Readings(unit.DecoratedName()), NameMatch::Readings(unit.DecoratedLatin()),
                         NameMatch::Readings(id)},
                        "\n");
}

// As its row is called, with its bone.
std::string TextsOf(const SkeletalPartPtr& part) {
    GlobalSearchCellModel row(TableViewCellType::Item, part);
    row.AddParentName = true;
    return NameMatch::Readings(row.GetFullName()) + "\n" + NameMatch::Readings(part->DecoratedLatin());
}

bool IsSearched(const SkeletalPartHierarchy& row) {
    using enum SkeletalPartHierarchy::CoverType;
    constexpr std::array searched{Part, Surface, Landmark, Foramen};
    return std::ranges::find(searched, row.EnumCoverType()) != searched.end() &&
           IsFlagSet(row.Visibility, SkeletalPartsTree::Listed());  // or it would lead to a page without it
}

}  // namespace

ContentUnitList AnatomySystemSearch::Filter(const ContentUnitList& input, std::string_view searchedText) {
    const std::string typed = NameMatch::Typed(searchedText);
    ContentUnitList found;
    std::ranges::copy_if(input, std::back_inserter(found), [&](const ContentUnitPtr& unit) {
        return Has(TextsOf(*unit), typed) || Has(NameMatch::Readings(unit->OtherNames()), typed);
    });
    return found;
}

SearchIndex::SearchIndex(const ModelObjectList& structures, const ModelsHierarchy& groups) {
    const auto add = [](std::vector<Candidate>& candidates, std::string texts, const ContentUnitPtr& unit, Sex sex) {
        candidates.push_back({std::move(texts), NameMatch::Readings(unit->OtherNames()), unit, sex});
    };
    for (const ModelObjectPtr& object : structures) add(_allModels, TextsOf(*object), object, object->GetSex());
    for (const SkeletalPartPtr& row : HierarchyWrapper::Instance().GetSkeletalHierarchy().FullHierarchy())
        if (IsSearched(*row))
            add(_parts, TextsOf(row), row, SexObjectDataManager::Instance().GetSex(row->ModelObjectId()));
    for (const auto& [group, sex] : groups.SexLookup())
        add(_groups,
            engine::Join({TextsOf(*group), NameMatch::Readings(group->English()), NameMatch::Readings(group->Latin())},
                         "\n"),
            group, sex);
}

ModelObjectList SearchIndex::StructuresOf(const BodyModel& body) {
    ModelObjectList structures;
    for (const auto& system : body.BodySystems) {
        if (system->Type() == BodySystemsType::Regions) continue;
        for (const ModelObjectPtr& member : system->RelatedModelObjects()) {
            const bool hasRow = member->ObjectHierarchy() || system->Type() == BodySystemsType::Integumentary;
            const bool isOwn = member->GetBodyObjectType() != BodyObjectType::BodyRegionType && hasRow &&
                               member->GetBodySystem() == system->Type();
            if (isOwn) structures.push_back(member);
        }
    }
    return structures;
}

ContentUnitList SearchIndex::Search(std::string_view filter) const {
    return Search(filter, SexObjectDataManager::Instance().CurrentSex());
}

ContentUnitList SearchIndex::Search(std::string_view filter, Sex sex) const {
    const std::string typed = NameMatch::Typed(filter);
    ContentUnitList found, foundWithinWords, foundByOtherNames;
    if (typed.empty()) return found;
    for (const auto* candidates : {&_allModels, &_parts, &_groups})
        for (const Candidate& candidate : *candidates) {
            if (candidate.sex != Sex::Neutral && candidate.sex != sex) continue;
            if (Has(candidate.texts, typed))
                (BeginsAWord(candidate.texts, typed) ? found : foundWithinWords).push_back(candidate.unit);
            else if (Has(candidate.otherNames, typed))
                foundByOtherNames.push_back(candidate.unit);
        }
    for (const ContentUnitList* later : {&foundWithinWords, &foundByOtherNames})
        found.insert(found.end(), later->begin(), later->end());
    return found;
}

}  // namespace atlas
