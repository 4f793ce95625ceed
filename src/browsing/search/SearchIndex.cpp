#include "browsing/search/SearchIndex.h"

#include "body/filters/SexObjectDataManager.h"
#include "body/model/BodyModel.h"
#include "common/ObjectIds.h"
#include "content/registry/HierarchyWrapper.h"
#include "content/rows/SkeletalPartHierarchy.h"

namespace atlas {

namespace {

// By way of the capitals, for scripts that have two small forms of a letter.
std::string Folded(std::string_view text) { return WithPlainLetters(engine::ToLower(engine::ToUpper(text))); }

// Without punctuation, which the search field does not take: "A. poplitea" is typed as "A poplitea".
std::string Sought(std::string_view text) {
    std::string folded = Folded(text);
    std::erase_if(folded, [](unsigned char character) { return std::ispunct(character); });
    return folded;
}

std::string TextsOf(const IBaseContentUnit& unit) {
    // Without the mark of a mirrored copy, which nobody knows.
    return Sought(
        engine::Join({unit.DecoratedName(), unit.DecoratedLatin(), GetNormalizedObjectId(unit.GetId())}, "\n"));
}

void AddParts(std::string_view text, ContentUnitList& found) {
    using enum SkeletalPartHierarchy::CoverType;
    for (const SkeletalPartPtr& row : HierarchyWrapper::Instance().GetSkeletalHierarchy().FulltextSearch(text)) {
        const bool isArea = row->EnumCoverType() == Part || row->EnumCoverType() == Surface;
        if (isArea && SexObjectDataManager::Instance().IsVisible(row->ModelObjectId())) found.push_back(row);
    }
}

}  // namespace

std::string WithPlainLetters(std::string_view text) {
    return engine::Replace(engine::Replace(text, "ё", "е"), "Ё", "Е");
}

ContentUnitList AnatomySystemSearch::Filter(const ContentUnitList& input, std::string_view searchedText) {
    const std::string sought = Sought(searchedText);
    ContentUnitList found;
    std::ranges::copy_if(input, std::back_inserter(found),
                         [&](const ContentUnitPtr& unit) { return TextsOf(*unit).find(sought) != std::string::npos; });
    return found;
}

SearchIndex::SearchIndex(const ModelObjectList& structures, const ModelsHierarchy& groups) {
    for (const ModelObjectPtr& object : structures) _allModels.push_back({TextsOf(*object), object, object->GetSex()});
    for (const auto& [group, sex] : groups.SexLookup())
        _groups.push_back({TextsOf(*group) + Sought("\n" + group->English() + "\n" + group->Latin()), group, sex});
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

void SearchIndex::AddMatches(const std::vector<Candidate>& candidates, std::string_view folded,
                             ContentUnitList& found) {
    const Sex sex = SexObjectDataManager::Instance().CurrentSex();
    for (const Candidate& candidate : candidates)
        if ((candidate.sex == Sex::Neutral || candidate.sex == sex) &&
            candidate.texts.find(folded) != std::string::npos)
            found.push_back(candidate.unit);
}

ContentUnitList SearchIndex::Search(std::string_view filter) const {
    const std::string folded = Folded(filter);
    ContentUnitList found;
    AddMatches(_allModels, folded, found);
    AddParts(folded, found);
    AddMatches(_groups, folded, found);
    return found;
}

}  // namespace atlas
