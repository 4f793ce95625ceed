// What lies within what, whatever the two are: tables/enclosures.tsv says what belongs into what, and the skin belongs
// around everything.
#pragma once

#include "examination/Solids.h"
#include "output/Faults.h"

namespace sample {

// "This may lie in that", or even must.
struct Enclosure {
    enum Kind { In, Through };  // in its substance, or out again on its other side
    std::string structure, in;  // ids, patterns of them, groups, systems
    Kind kind;
    bool must;
    float length;  // of a vessel or nerve that may disappear there
};
// Before the name of an organ: what lies there leaves it at the hilum alone.
inline const std::string OnlyIn = "only ";
std::vector<Enclosure> ReadEnclosures(const std::filesystem::path& tables);

// What the table says of any two structures, whichever of them is named first: whether a vein lies in its groove or the
// organ around the vein is a matter of taste.
class Allowances {
public:
    static constexpr float Any = 1e9f;
    Allowances(const std::vector<Enclosure>& enclosures, const std::vector<Structure>& structures,
               Enclosure::Kind kind = Enclosure::In);
    // Zero where neither belongs into the other.
    float LengthOf(const Structure& one, const Structure& other) const;

private:
    std::map<std::pair<const Structure*, const Structure*>, float> _lengths;
};

// Nobody has the organs of both sexes, and the mirror image of another pair tells nothing new.
bool AreMeasured(const Placed& one, const Placed& other, const Solids& solids);

std::vector<Fault> LyingInOthers(const Allowances& allowed, const Solids& solids);
std::vector<Fault> ThroughTheSkin(const Solids& solids);

}  // namespace sample
