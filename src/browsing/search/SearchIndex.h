// Finds structures, parts of bones and groups by a piece of their name. It keeps the texts of one body in one language,
// for both sexes, in the form in which they are compared.
#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "body/model/ModelsHierarchy.h"

namespace atlas {

using ContentUnitPtr = std::shared_ptr<IBaseContentUnit>;
using ContentUnitList = std::vector<ContentUnitPtr>;

class AnatomySystemSearch {
public:
    virtual ~AnatomySystemSearch() = default;
    virtual ContentUnitList Search(std::string_view filter) const = 0;
    // Those whose name, Latin name, id or other names contain the text.
    static ContentUnitList Filter(const ContentUnitList& input, std::string_view searchedText);
};

class SearchIndex : public AnatomySystemSearch {
public:
    SearchIndex(const ModelObjectList& structures, const ModelsHierarchy& groups);
    // Every structure once, system by system; without regions.
    static ModelObjectList StructuresOf(const BodyModel& body);

    // What the present sex has: structures, then parts of bones, then groups. What is called just so comes first, then
    // names with the accents that were typed, and each time whole words before others: the axillary nerve before the
    // maxillary one. What has the text only among its other names, which no row shows, comes last: the navicular before
    // the scaphoid, the "navicular of the hand".
    ContentUnitList Search(std::string_view filter) const override;
    ContentUnitList Search(std::string_view filter, Sex sex) const;

private:
    // As names are compared (NameMatch.h).
    struct Sought {
        std::string plain, withAccents, spoken;
    };
    struct Candidate {
        std::string names, namesWithAccents, spokenNames, otherNames;
        ContentUnitPtr unit;
        Sex sex;

        // The lowest comes first; none when nothing fits.
        std::optional<int> Rank(const Sought& sought) const;
    };
    std::vector<Candidate> _allModels;
    std::vector<Candidate> _parts;  // of bones, as far as the user finds them on their page
    std::vector<Candidate> _groups;
};

}  // namespace atlas
