#include "browsing/search/SearchIndex.h"

#include "body/filters/SexObjectDataManager.h"
#include "body/model/BodyModel.h"
#include "browsing/search/GlobalSearchCellModel.h"
#include "common/NameMatch.h"
#include "common/ObjectIds.h"
#include "content/registry/HierarchyWrapper.h"
#include "content/rows/SkeletalPartHierarchy.h"

namespace atlas {

namespace {

std::string TextsOf(const IBaseContentUnit& unit) {
    // Without the mark of a mirrored copy, which nobody knows.
    const std::string id = GetNormalizedObjectId(unit.GetId());
    return engine::Join({NameMatch::Readings(unit.DecoratedName()), NameMatch::Readings(unit.DecoratedLatin()),
                         NameMatch::Readings(id), NameMatch::Readings(unit.OtherNames())},
                        "\n");
}

// As its row is called, with its bone.
std::string TextsOf(const SkeletalPartPtr& part) {
    GlobalSearchCellModel row(TableViewCellType::Item, part);
    row.AddParentName = true;
    return engine::Join({NameMatch::Readings(row.GetFullName()), NameMatch::Readings(part->DecoratedLatin()),
                         NameMatch::Readings(part->OtherNames())},
                        "\n");
}

bool IsSearched(const SkeletalPartHierarchy& row) {
    using enum SkeletalPartHierarchy::CoverType;
    constexpr std::array searched{Part, Surface, Landmark, Foramen};
    return std::ranges::find(searched, row.EnumCoverType()) != searched.end();
}

}  // namespace

ContentUnitList AnatomySystemSearch::Filter(const ContentUnitList& input, std::string_view searchedText) {
    const std::string typed = NameMatch::Typed(searchedText);
    ContentUnitList found;
    std::ranges::copy_if(input, std::back_inserter(found),
                         [&](const ContentUnitPtr& unit) { return TextsOf(*unit).find(typed) != std::string::npos; });
    return found;
}

SearchIndex::SearchIndex(const ModelObjectList& structures, const ModelsHierarchy& groups) {
    for (const ModelObjectPtr& object : structures) _allModels.push_back({TextsOf(*object), object, object->GetSex()});
    for (const SkeletalPartPtr& row : HierarchyWrapper::Instance().GetSkeletalHierarchy().FullHierarchy())
        if (IsSearched(*row))
            _parts.push_back({TextsOf(row), row, SexObjectDataManager::Instance().GetSex(row->ModelObjectId())});
    for (const auto& [group, sex] : groups.SexLookup())
        _groups.push_back({TextsOf(*group) + "\n" + NameMatch::Readings(group->English()) + "\n" +
                               NameMatch::Readings(group->Latin()),
                           group, sex});
}

ModelObjectList SearchIndex::StructuresOf(const BodyModel& body) {
    ModelObjectList structures;
    for (const auto& system : body.BodySystems) {
        if (system->Type() == BodySystemsType::Regions) continue;
        for (const ModelObjectPtr& member : system->RelatedModelObjects()) {
            const bool isOwn = member->GetBodyObjectType() != BodyObjectType::BodyRegionType &&
                               member->ObjectHierarchy() && member->GetBodySystem() == system->Type();
            if (isOwn) structures.push_back(member);
        }
    }
    return structures;
}

void SearchIndex::AddMatches(const std::vector<Candidate>& candidates, std::string_view typed, ContentUnitList& found) {
    const Sex sex = SexObjectDataManager::Instance().CurrentSex();
    for (const Candidate& candidate : candidates)
        if ((candidate.sex == Sex::Neutral || candidate.sex == sex) && candidate.texts.find(typed) != std::string::npos)
            found.push_back(candidate.unit);
}

ContentUnitList SearchIndex::Search(std::string_view filter) const {
    const std::string typed = NameMatch::Typed(filter);
    ContentUnitList found;
    if (typed.empty()) return found;
    for (const auto* candidates : {&_allModels, &_parts, &_groups}) AddMatches(*candidates, typed, found);
    return found;
}

}  // namespace atlas
