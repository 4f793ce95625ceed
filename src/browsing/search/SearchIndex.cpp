/*
 * Prepares the names of structures, parts of bones and groups once, and later compares typed text
 * with these texts alone. The constructor stores for each candidate its names in three spellings
 * and its other names in one. Search brings the typed text into the same spellings, skips
 * candidates of the other sex, lets Rank grade the rest by means of FitOf, and joins the results
 * by rank. Names are kept in one string with a line break between them, and FitOf relies on that
 * to see where a name begins and ends. The texts do not follow later changes of names, so the
 * owner has to build a new index then.
 */
#include "browsing/search/SearchIndex.h"

#include "body/filters/SexObjectDataManager.h"
#include "body/model/BodyModel.h"
#include "body/model/StructureNames.h"
#include "browsing/search/GlobalSearchCellModel.h"
#include "common/EnumExtensions.h"
#include "common/NameMatch.h"
#include "common/ObjectIds.h"
#include "content/registry/HierarchyWrapper.h"
#include "content/trees/SkeletalPartsTree.h"

namespace atlas {

namespace {

using NameMatch::Spelling;
using Names = std::vector<std::string>;

bool Has(std::string_view texts, std::string_view typed) { return texts.find(typed) != std::string_view::npos; }

// A line break is the border between names, so a match that fills a line is a whole name.
std::string Read(const Names& names, Spelling spelling) {
    std::vector<std::string> lines;
    for (const std::string& name : names) lines.push_back(NameMatch::Readings(name, spelling));
    return engine::Join(lines, "\n");
}

Names NamesOf(const IBaseContentUnit& unit) {
    // Without the mark of a mirrored copy, which nobody knows.
    return {unit.DecoratedName(), unit.DecoratedLatin(), GetNormalizedObjectId(unit.GetId())};
}

// Nobody types the side of a structure to name it whole.
Names NamesOf(const ModelObjectPtr& object) {
    Names names = NamesOf(*object);
    if (object->BodyPosition() != BodyObjectPosition::Center) names.push_back(NameOf(*object, NameForm::Short));
    return names;
}

// As its row is called, with its bone.
Names NamesOf(const SkeletalPartPtr& part) {
    // The row is made just to ask it for its full name, so that what the list shows can also be
    // found.
    GlobalSearchCellModel row(TableViewCellType::Item, part);
    row.AddParentName = true;
    return {row.GetFullName(), part->DecoratedName(), part->DecoratedLatin()};
}

Names OtherNamesOf(const IBaseContentUnit& unit) { return engine::Split(unit.OtherNames(), ","); }

// How well what was typed fits the best of some names, the best first.
enum Fit { WholeName, WholeWords, StartOfWord, WithinWord, Nowhere };

// Looks at each occurrence, overlapping ones too, and keeps the best. For "axillary" in "maxillary
// nerve", line break, "axillary nerve", the first hit at 1 follows an "m" and is WithinWord; the
// second at 16 follows the line break and ends at a blank, which makes WholeWords. The typed text
// must not be empty, as that would be found everywhere.
Fit FitOf(std::string_view texts, std::string_view typed) {
    Fit best = Nowhere;
    for (std::size_t at = texts.find(typed); at != std::string_view::npos; at = texts.find(typed, at + 1)) {
        const std::size_t end = at + typed.size();
        // The ends of the string count as line breaks, so the first and last names are judged like
        // those between.
        const char before = at == 0 ? '\n' : texts[at - 1], behind = end == texts.size() ? '\n' : texts[end];
        const bool isStart = before == ' ' || before == '\n', isEnd = behind == ' ' || behind == '\n';
        if (before == '\n' && behind == '\n') return WholeName;
        // The smaller value is the better fit. A hit that ends a word without starting it is still
        // WithinWord.
        best = std::min(best, !isStart ? WithinWord : isEnd ? WholeWords : StartOfWord);
    }
    return best;
}

bool IsSearched(const SkeletalPartHierarchy& row) {
    using enum SkeletalPartHierarchy::CoverType;
    constexpr std::array searched{Part, Surface, Landmark, Foramen};
    return std::ranges::find(searched, row.EnumCoverType()) != searched.end() &&
           IsFlagSet(row.Visibility, SkeletalPartsTree::Listed());  // or it would lead to a page without it
}

}  // namespace

// Keeps the order of the input and does not rank. A text that is empty once prepared is contained
// in every name and lets all units pass, whereas Search returns nothing for it.
ContentUnitList AnatomySystemSearch::Filter(const ContentUnitList& input, std::string_view searchedText) {
    const std::string typed = NameMatch::Typed(searchedText);
    ContentUnitList found;
    std::ranges::copy_if(input, std::back_inserter(found), [&](const ContentUnitPtr& unit) {
        return Has(Read(NamesOf(*unit), Spelling::Plain), typed) ||
               Has(Read(OtherNamesOf(*unit), Spelling::Plain), typed);
    });
    return found;
}

SearchIndex::SearchIndex(const ModelObjectList& structures, const ModelsHierarchy& groups) {
    // The other names are stored in the plain spelling alone, since Rank compares them in no
    // other.
    const auto add = [](std::vector<Candidate>& candidates, const Names& names, const ContentUnitPtr& unit, Sex sex) {
        candidates.push_back({Read(names, Spelling::Plain), Read(names, Spelling::WithAccents),
                              Read(names, Spelling::Spoken), Read(OtherNamesOf(*unit), Spelling::Plain), unit, sex});
    };
    for (const ModelObjectPtr& object : structures) add(_allModels, NamesOf(object), object, object->GetSex());
    // A part has no sex of its own here; it takes the one found for the id of its bone.
    for (const SkeletalPartPtr& row : HierarchyWrapper::Instance().GetSkeletalHierarchy().FullHierarchy())
        if (IsSearched(*row))
            add(_parts, NamesOf(row), row, SexObjectDataManager::Instance().GetSex(row->ModelObjectId()));
    for (const auto& [group, sex] : groups.SexLookup()) {
        Names names = NamesOf(*group);
        names.insert(names.end(), {group->English(), group->Latin()});
        add(_groups, names, group, sex);
    }
}

ModelObjectList SearchIndex::StructuresOf(const BodyModel& body) {
    ModelObjectList structures;
    for (const auto& system : body.BodySystems) {
        if (system->Type() == BodySystemsType::Regions) continue;
        for (const ModelObjectPtr& member : system->RelatedModelObjects()) {
            const bool hasRow = member->ObjectHierarchy() || system->Type() == BodySystemsType::Integumentary;
            // A structure may be related to several systems. It is taken only from the one it
            // names as its own, which keeps it from appearing twice.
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

// The lowest number wins: 0 to 2 are whole names, 3 to 6 hits with the typed accents or by sound,
// 8 to 10 hits without the accents, 11 other names. The value of Fit is added as an offset, so its
// order matters. For "axillary", the axillary nerve gets 3 + 1 = 4 and the maxillary nerve 3 + 3 =
// 6.
std::optional<int> SearchIndex::Candidate::Rank(const Sought& sought) const {
    constexpr int WholeWithAccents = 0, Whole = 1, WholeOtherName = 2, WithAccents = 3, Others = 7, OtherNames = 11;
    const Fit fit = FitOf(names, sought.plain), otherFit = fit == WholeName ? Nowhere : FitOf(otherNames, sought.plain);
    if (otherFit == WholeName) return WholeOtherName;
    if (fit == Nowhere) {
        const Fit spokenFit = sought.spoken.empty() ? Nowhere : FitOf(spokenNames, sought.spoken);
        // Sound is tried only when the plain spelling fits nowhere, and a hit inside a word does
        // not count.
        if (spokenFit <= StartOfWord) return WithAccents + spokenFit;
        return otherFit == Nowhere ? std::nullopt : std::optional(OtherNames);
    }
    const Fit exactFit = FitOf(namesWithAccents, sought.withAccents);
    if (fit == WholeName) return exactFit == WholeName ? WholeWithAccents : Whole;
    // Right letters with other accents still count, but later: the start of a word gives 7 + 2 = 9
    // instead of 3 + 2 = 5.
    return exactFit == Nowhere ? Others + fit : WithAccents + exactFit;
}

ContentUnitList SearchIndex::Search(std::string_view filter, Sex sex) const {
    const Sought sought{NameMatch::Typed(filter), NameMatch::Typed(filter, Spelling::WithAccents),
                        NameMatch::Typed(filter, Spelling::Spoken)};
    if (sought.plain.empty()) return {};
    // The map yields the ranks in ascending order. Within a rank the units stay in the order of
    // the loops below, so structures precede parts and parts precede groups.
    std::map<int, ContentUnitList> byRank;
    for (const auto* candidates : {&_allModels, &_parts, &_groups})
        for (const Candidate& candidate : *candidates) {
            // Neutral candidates belong to both sexes.
            if (candidate.sex != Sex::Neutral && candidate.sex != sex) continue;
            if (const auto rank = candidate.Rank(sought)) byRank[*rank].push_back(candidate.unit);
        }
    ContentUnitList found;
    for (const auto& [rank, units] : byRank) found.insert(found.end(), units.begin(), units.end());
    return found;
}

}  // namespace atlas
