/*
 * Reads statements on how structures run and lie to each other, and measures them on the solids.
 * They come from the course tables, from the enclosures that must hold and from the visible
 * relations, and all take the same form. For each side that matters, the structure's points are
 * narrowed to the stated places and then measured; what is off by more than the tolerance becomes
 * a fault. Other functions draw muscle orders and coverings from the same statements.
 */
#include "examination/Courses.h"

#include <set>
#include <stdexcept>

#include "database/Atlas.h"
#include "examination/Each.h"
#include "examination/Enclosures.h"
#include "examination/Places.h"
#include "examination/Relations.h"
#include "examination/Sizes.h"
#include "output/AreaTables.h"

namespace sample {
namespace {

std::vector<std::string> ListIn(const std::string& cell) {
    std::vector<std::string> items = Split(cell, ',');
    // Only leading blanks go, so "a, b" gives "a" and "b". An item of nothing but blanks becomes
    // empty.
    for (std::string& item : items) item.erase(0, item.find_first_not_of(' '));
    return items;
}

// Of what relations.tsv says, this must be seen: neighbours are neighbours, and a nerve comes to its muscle. The rest
// is done by branches too thin for the sample.
bool IsSeen(const std::string& relation, const std::string& structure, const std::string& other) {
    // Innervation needs a fitting prefix at both ends: "m. deltoideus" with "n. axillaris" passes,
    // but a branch whose name starts with "r. " does not.
    const auto starts = [](const std::string& id, std::initializer_list<const char*> words) {
        return std::ranges::any_of(words, [&](const char* word) { return id.starts_with(word); });
    };
    return relation == "neighbours" ||
           (relation == "innervation" && starts(structure, {"m. ", "mm. "}) && starts(other, {"n. ", "nn. "}));
}

// The wording shown in the faults, such as "A, place, medial to B (0.5)", or "A touches B (1.5)"
// without a place. A size of zero is left out.
std::string TextOf(const Statement& statement) {
    std::string text = statement.structure.Text();
    for (const std::string& place : statement.places) text += ", " + place;
    text += (statement.places.empty() ? " " : ", ") + statement.relation;
    if (statement.other) text += " " + statement.other->Text();
    if (statement.centimetres > 0) text += Line(" (%g)", statement.centimetres);
    return text;
}

// "all os metacarpi *" are those it matches, but for the structure itself.
std::vector<Named> OthersIn(const std::string& cell, const Named& structure, const std::vector<Structure>& structures) {
    // The pattern begins after the four characters of "all ". A pattern that matches nothing adds
    // nothing, so the list can end up empty although the cell was not.
    std::vector<Named> others;
    for (const std::string& item : ListIn(cell))
        if (!item.starts_with("all "))
            others.push_back(ReadNamed(item));
        else
            for (const Structure& other : structures)
                if (other.id != structure.id && Matches(other, item.substr(4))) others.push_back({other.id});
    return others;
}

// One for each of the others.
std::vector<Statement> StatementsIn(const TableRow& row, const std::vector<Structure>& structures) {
    const std::string &relation = row.at("relation"), &cm = row.at("cm");
    Statement statement{
        ReadNamed(row.at("structure")), ListIn(row.at("place")), relation, {}, cm.empty() ? 0 : std::stof(cm)};
    // Always throws, so the code after each check can rely on what was checked.
    const auto refuse = [&](const std::string& why) {
        throw std::runtime_error("courses/, " + statement.structure.Text() + ", " + relation + ": " + why);
    };
    const std::vector<Named> others = OthersIn(row.at("others"), statement.structure, structures);
    // Lying within another structure is refused here, because ReadCourses makes those statements
    // itself from the enclosures.
    if (relation == LiesIn || (!IsSize(relation) && !IsComparison(relation) && !IsRelation(relation)))
        refuse("there is no such relation");
    // A size must have no other, and every other relation at least one. Later code reads the other
    // structure without testing for it, and depends on this.
    if (IsSize(relation) != others.empty()) refuse(others.empty() ? "it names no other" : "it needs no other");
    if (IsSize(relation) && cm.empty()) refuse("it says no size");
    const auto isPart = [](const Named& named) { return !named.part.empty(); };
    if (IsOfTheWhole(relation) && (isPart(statement.structure) || std::ranges::any_of(others, isPart)))
        refuse("no part is measured so");
    if (others.empty()) return {statement};
    // The row is copied once for each other structure, so three names give three statements that
    // are measured and reported separately.
    std::vector<Statement> statements(others.size(), statement);
    for (size_t i = 0; i < others.size(); ++i) statements[i].other = others[i];
    return statements;
}

// The sides of the body on which a statement is measured. It holds for both; but of two mirrored pairs the right ones
// lie to each other as the left ones do.
std::string SidesOf(const Statement& statement, const Solids& solids) {
    const std::string& id = statement.structure.id;
    const std::vector<Named> names = statement.Names();
    // A side named for the structure itself decides alone, before anything else is looked at.
    if (statement.structure.side) return {statement.structure.side};
    // When no name without a side is paired, both sides would give the same answer, and one is
    // enough.
    if (std::ranges::none_of(names, [&](const Named& named) { return !named.side && solids.IsPaired(named.id); }))
        return "l";
    // A structure found on one side only is measured there; positive x is the left.
    if (solids.IsOneSided(id)) return solids.Of({id}, 'l').Bounds().Centre().x > 0 ? "l" : "r";
    const bool isBetween = statement.relation == "medial to" || statement.relation == "lateral to";
    // Here the structure is unpaired, so the paired name is the other or a landmark. The side "b"
    // stands for one measurement instead of one for each side.
    if (isBetween && !solids.IsPaired(id)) return "b";
    // If everything named is symmetric, the right would repeat the left. A single asymmetric name
    // makes both sides necessary.
    return std::ranges::all_of(names, [&](const Named& named) { return solids.IsSymmetric(named.id); }) ? "l" : "lr";
}

Measured Measure(const Statement& statement, const Points& points, const Solids& solids, char side) {
    // Leaves out the part, so comparisons get the extent of the whole structure along with the
    // chosen points.
    const auto whole = [&](const Named& named) -> const Solid& { return solids.Of({named.id, "", named.side}, side); };
    const Extent extent{points, whole(statement.structure)};
    // Sizes return before the other structure is read, as they have none.
    if (IsSize(statement.relation)) return MeasureSize(statement.relation, extent, statement.centimetres);
    const Solid& other = solids.Of(*statement.other, side);
    if (!IsComparison(statement.relation))
        return MeasureRelation(statement.relation, points, other, statement.centimetres);
    return Compare(statement.relation, extent, {other.Points(), whole(*statement.other)}, statement.centimetres);
}

}  // namespace

std::vector<Named> Statement::Names() const {
    std::vector<Named> names{structure};
    if (other) names.push_back(*other);
    // Landmarks within places count as names too, so they are checked against the tables and have
    // a say in the choice of sides.
    for (const std::string& place : places)
        if (const auto landmark = ReadPlace(place).other) names.push_back(*landmark);
    return names;
}

std::vector<Statement> ReadCourses(const std::filesystem::path& tables) {
    // An empty second half stands for the whole structure, so a part and its structure are looked
    // up in the same way.
    std::set<std::pair<std::string, std::string>> known;  // structures and their parts
    const std::vector<Structure> structures = ReadStructures(tables);
    for (const TableRow& row : ReadTable(tables / "structures.tsv")) known.insert({row.at("id"), ""});
    for (const TableRow& row : ReadTable(tables / "parts.tsv")) known.insert({row.at("structure"), row.at("latin")});
    for (const TableRow& row : ReadTable(tables / "attachments.tsv"))
        if (!row.at("from").empty()) known.insert({row.at("bone"), AttachmentOf(row)});
    std::vector<Statement> courses;
    for (const TableRow& row : ReadTables(tables / "courses"))
        for (const Statement& statement : StatementsIn(row, structures)) courses.push_back(statement);
    // Only enclosures marked as a must become statements; the rest demand nothing here.
    for (const Enclosure& row : ReadEnclosures(tables))
        if (row.must) courses.push_back({{row.structure}, {}, LiesIn, Named{row.in}, 0});
    // This check precedes the reading of relations.tsv, so it covers the course tables and
    // enclosures alone.
    for (const Statement& statement : courses)
        for (const Named& named : statement.Names())
            if (!known.count({named.id, named.part}))
                throw std::runtime_error("courses/ or enclosures.tsv names \"" + named.Text() + "\"");
    // Passed on as the centimetres of "touches" for every neighbour and nerve taken from
    // relations.tsv.
    constexpr float Beside = 1.5f;
    for (const TableRow& row : ReadTable(tables / "relations.tsv"))
        for (const std::string& other : ListIn(row.at("others")))
            if (IsSeen(row.at("relation"), row.at("structure"), other))
                courses.push_back({ReadNamed(row.at("structure")), {}, "touches", ReadNamed(other), Beside});
    return courses;
}

std::vector<MuscleOrder> MuscleOrdersIn(const std::vector<Statement>& courses) {
    std::vector<MuscleOrder> orders;
    for (const Statement& statement : courses) {
        const auto direction = Directions().find(statement.relation);
        // A statement with a place holds only for that stretch and says nothing on the order of
        // the whole muscles. Those about parts are left out below for the same reason.
        if (direction == Directions().end() || !statement.places.empty()) continue;
        if (statement.structure.part.empty() && statement.other->part.empty())
            orders.push_back({statement.structure.id, statement.other->id, direction->second});
    }
    return orders;
}

Coverings CoveringsIn(const std::vector<Statement>& courses) {
    Coverings coverings;
    for (const Statement& statement : courses) {
        // The covering structure comes first in the pair, so "A deep to B" and "B superficial to
        // A" give the same one. Parts and places are ignored here, unlike in the muscle orders.
        if (statement.relation == "deep to") coverings.insert({statement.other->id, statement.structure.id});
        if (statement.relation == "superficial to") coverings.insert({statement.structure.id, statement.other->id});
    }
    return coverings;
}

std::vector<Fault> FalseCourses(const std::vector<Statement>& courses, const Solids& solids) {
    constexpr float Exact = 0.05f;  // as far as the triangles are
    const auto measure = [&](const Statement& statement, char side) -> std::vector<Fault> {
        // The right one of a pair is reported under its own id, with "_CLONED" at the end; an
        // unpaired structure keeps its plain id on either side.
        const std::string id =
            statement.structure.id + (side == 'r' && solids.IsPaired(statement.structure.id) ? "_CLONED" : "");
        Points points = solids.Of(statement.structure, side).Points();
        // Each place narrows what the one before it left, so the points measured lie in all of
        // them. Once none are left, the remaining places are passed over.
        for (const std::string& text : statement.places) {
            const Place place = ReadPlace(text);
            if (!points.empty()) points = Within(points, place, place.other ? &solids.Of(*place.other, side) : nullptr);
        }
        // Having no points is itself a fault; otherwise a statement about a missing stretch would
        // pass without being measured.
        if (points.empty()) return {{"course", id, TextOf(statement) + ": there is nothing of it"}};
        const auto [off, at, found] = Measure(statement, points, solids, side);
        // Being off by 0.03 passes, by 0.2 gives a fault.
        if (off <= Exact) return {};
        return {{"course", id, TextOf(statement) + (found.empty() ? "" : ": " + found), off, at,
                 statement.other ? statement.other->id : ""}};
    };
    return FaultsOfEach(courses, [&](const Statement& statement) {
        std::vector<Fault> faults;
        // A statement measured on "lr" can give two faults, one for each side.
        for (char side : SidesOf(statement, solids))
            for (const Fault& fault : measure(statement, side)) faults.push_back(fault);
        return faults;
    });
}

}  // namespace sample
