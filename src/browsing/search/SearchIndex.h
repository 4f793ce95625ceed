// Finds structures, parts of bones and groups by a piece of their name. It keeps the texts of one body in one language,
// for both sexes, in the form in which they are compared.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "body/model/ModelsHierarchy.h"

namespace atlas {

using ContentUnitPtr = std::shared_ptr<IBaseContentUnit>;
using ContentUnitList = std::vector<ContentUnitPtr>;

// Russians write "е" for "ё". Every character keeps its place.
std::string WithPlainLetters(std::string_view text);

class AnatomySystemSearch {
public:
    virtual ~AnatomySystemSearch() = default;
    virtual ContentUnitList Search(std::string_view filter) const = 0;
    // Those whose name, Latin name or id contains the text, whatever the letter case.
    static ContentUnitList Filter(const ContentUnitList& input, std::string_view searchedText);
};

class SearchIndex : public AnatomySystemSearch {
public:
    SearchIndex(const ModelObjectList& structures, const ModelsHierarchy& groups);
    // Every structure once, system by system; without regions.
    static ModelObjectList StructuresOf(const BodyModel& body);

    // What the present sex has: structures, then parts of bones, then groups.
    ContentUnitList Search(std::string_view filter) const override;

private:
    struct Candidate {
        std::string texts;  // a line for each
        ContentUnitPtr unit;
        Sex sex;
    };
    static void AddMatches(const std::vector<Candidate>& candidates, std::string_view folded, ContentUnitList& found);

    std::vector<Candidate> _allModels;
    std::vector<Candidate> _groups;
};

}  // namespace atlas
