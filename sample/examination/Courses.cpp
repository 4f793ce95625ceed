#include "examination/Courses.h"

#include <functional>
#include <numbers>
#include <set>
#include <stdexcept>

#include "database/Atlas.h"
#include "examination/Each.h"
#include "examination/Enclosures.h"
#include "examination/Outwards.h"

namespace sample {
namespace {

using Points = std::vector<Vec>;

// How many centimetres are missing to what a row says, and where. Zero or less: it is true.
struct Measured {
    float off;
    Vec at;
    bool operator<(const Measured& other) const { return off < other.off; }
};

Measured Least(const Points& points, const std::function<float(Vec)>& of) {
    Measured least{1e9f, Vec(0)};
    for (Vec p : points) least = std::min(least, Measured{of(p), p});
    return least;
}

Measured Most(const Points& points, const std::function<float(Vec)>& of) {
    Measured most = Least(points, [&](Vec p) { return -of(p); });
    return {-most.off, most.at};
}

// ---- directions, as they are for a place on either side of the body

using Direction = Vec (*)(Vec at);

const std::map<std::string, Direction>& Directions() {
    static const std::map<std::string, Direction> directions = {
        {"in front of", [](Vec) { return Vec(0, 0, 1); }},
        {"behind", [](Vec) { return Vec(0, 0, -1); }},
        {"above", [](Vec) { return Vec(0, 1, 0); }},
        {"below", [](Vec) { return Vec(0, -1, 0); }},
        {"lateral to", [](Vec at) { return Vec(at.x < 0 ? -1 : 1, 0, 0); }},
        {"medial to", [](Vec at) { return Vec(at.x < 0 ? 1 : -1, 0, 0); }},
        {"superficial to", [](Vec at) { return TowardsSkin(at); }},
        {"deep to", [](Vec at) { return -TowardsSkin(at); }},
    };
    return directions;
}

// How far the other reaches beyond `p`, by the stretch of it that is nearest to `p` on the line along the direction.
std::optional<float> ReachBeyond(const Solid& other, Vec p, Vec direction) {
    const std::vector<float> crossings = other.Crossings(p, direction);
    std::optional<float> reach;
    float least = 1e9f;
    for (size_t i = 0; i + 1 < crossings.size(); i += 2)
        if (const float gap = std::max({crossings[i], -crossings[i + 1], 0.f}); gap < least)
            least = gap, reach = crossings[i + 1];
    return reach;
}

// How far `p` lies in the other, or before it instead of beyond it; zero where it lies beside it.
float LacksToBeBeyond(const Solid& other, Vec p, Vec direction) {
    constexpr float Plainly = 0.5f;
    if (const float distance = other.DistanceTo(p); distance <= 0) return -distance;
    const Vec away = p - other.NearestTo(p);
    const float before = -glm::dot(away, direction);
    if (before <= Plainly * glm::length(away)) return 0;
    return std::max(before, ReachBeyond(other, p, direction).value_or(0));
}

// Judged wherever the two are neighbours; if they are none, at their closest places.
Measured LiesBeyond(const Points& points, const Solid& other, Direction direction) {
    constexpr float Neighbours = 1.5f;
    const auto distance = [&](Vec p) { return other.DistanceTo(p); };
    const float near = std::max(Neighbours, Least(points, distance).off + 0.01f);
    return Most(points, [&](Vec p) { return distance(p) > near ? 0 : LacksToBeBeyond(other, p, direction(p)); });
}

// ---- relations

constexpr const char* LiesIn = "lies in";  // only from enclosures.tsv

// `limit`: the column cm, or else what is usual for the relation.
struct Relation {
    float usual;
    Measured (*measure)(const Points& points, const Solid& other, float limit);
};

Measured Closest(const Points& points, const Solid& other) {
    return Least(points, [&](Vec p) { return other.DistanceTo(p); });
}

Measured Touches(const Points& points, const Solid& other, float limit) {
    const auto [gap, at] = Closest(points, other);
    return {gap - limit, at};
}

Measured RunsAlong(const Points& points, const Solid& other, float limit) {
    const auto [gap, at] = Most(points, [&](Vec p) { return other.DistanceTo(p); });
    return {gap - limit, at};
}

Measured KeepsClear(const Points& points, const Solid& other, float limit) {
    const auto [gap, at] = Closest(points, other);
    return {-gap - limit, at};
}

Measured Reaches(const Points& points, const Solid& other, float limit) {
    const auto [gap, at] = Closest(points, other);
    return {gap + limit, at};
}

// Of the other's flat side that looks away from the middle of the body it covers nothing: it ends at the borders.
Measured LeavesFree(const Points& points, const Solid& other, float limit) {
    constexpr float Over = 0.5f, Flat = 0.97f;
    const auto [thickness, at] = Most(points, [&](Vec p) {
        const Vec away = p - other.NearestTo(p), out = glm::normalize(Vec(p.x, 0, p.z + 1.5f));
        const float distance = glm::length(away);
        if (distance > Over || glm::dot(away, out) < Flat * distance || other.Contains(p)) return 0.f;
        const std::vector<float> crossings = other.Crossings(p, -out);
        for (size_t i = 0; i + 1 < crossings.size(); i += 2)
            if (crossings[i] > 0) return crossings[i] < 2 * Over ? crossings[i + 1] - crossings[i] : 0;
        return 0.f;
    });
    return {thickness - limit, at};
}

Measured IsAway(const Points& points, const Solid& other, float limit) {
    const auto [gap, at] = Closest(points, other);
    return {std::abs(gap - limit) - std::max(0.2f * limit, 0.3f), at};
}

// ---- sizes, of the structure alone

constexpr float AboutAsLong = 0.15f;

Measured IsLong(const Points& points, const Solid&, float limit) {
    const Vec one = Most(points, [&](Vec p) { return glm::distance(p, points[0]); }).at;
    const auto [length, other] = Most(points, [&](Vec p) { return glm::distance(p, one); });
    return {std::abs(length - limit) - AboutAsLong * limit, one};
}

// Along its windings: a tube's surface and volume tell its length.
Measured RunsFor(const Points& points, const Solid& itself, float limit) {
    const float length = itself.Area() * itself.Area() / (4 * std::numbers::pi_v<float> * itself.Volume());
    return {std::abs(length - limit) - AboutAsLong * limit, points[0]};
}

const std::map<std::string, Relation>& Relations() {
    static const std::map<std::string, Relation> relations = {
        {"touches", {0.2f, Touches}}, {"runs along", {1, RunsAlong}},      {"keeps clear of", {0.1f, KeepsClear}},
        {LiesIn, {0.1f, Reaches}},    {"is away from", {0, IsAway}},       {"is long", {0, IsLong}},
        {"runs for", {0, RunsFor}},   {"leaves free", {0.5f, LeavesFree}},
    };
    return relations;
}

Measured Measure(const Statement& statement, const Points& points, const Solid& other) {
    constexpr float Overlap = 0.3f;  // of what lies on each other
    if (const auto relation = Relations().find(statement.relation); relation != Relations().end())
        return relation->second.measure(points, other,
                                        statement.centimetres > 0 ? statement.centimetres : relation->second.usual);
    const auto [reach, at] = LiesBeyond(points, other, Directions().at(statement.relation));
    return {reach - (statement.centimetres > 0 ? statement.centimetres : Overlap), at};
}

// ---- places

// "below patella", "by aorta", "upper end": a word and a structure, or an end.
struct Place {
    std::string word;
    std::optional<Named> other;
};

const std::map<std::string, Vec> Ends = {{"upper end", {0, 1, 0}}, {"lower end", {0, -1, 0}},
                                         {"front end", {0, 0, 1}}, {"back end", {0, 0, -1}},
                                         {"outer end", {1, 0, 0}}, {"inner end", {-1, 0, 0}}};

Place ReadPlace(const std::string& text) {
    if (Ends.count(text)) return {text, {}};
    if (text.starts_with("by ")) return {"by", ReadNamed(text.substr(3))};
    for (const auto& [word, direction] : Directions())
        if (text.starts_with(word + " ")) return {word, ReadNamed(text.substr(word.size() + 1))};
    throw std::runtime_error("courses.tsv has the unknown place \"" + text + "\"");
}

// The points for which the function is no more than `reach` above its least.
Points Lowest(const Points& points, float reach, const std::function<float(Vec)>& of) {
    const float limit = Least(points, of).off + reach;
    Points lowest;
    std::ranges::copy_if(points, std::back_inserter(lowest), [&](Vec p) { return of(p) <= limit; });
    return lowest;
}

Points Within(const Points& points, const Place& place, const Solid* other) {
    constexpr float End = 0.5f, Beside = 1;
    if (!other) {
        const Vec end = Ends.at(place.word) * Vec(points[0].x < 0 ? -1 : 1, 1, 1);
        return Lowest(points, End, [&](Vec p) { return -glm::dot(p, end); });
    }
    if (place.word == "by") return Lowest(points, Beside, [&](Vec p) { return other->DistanceTo(p); });
    const Vec middle = other->Bounds().Centre();
    const Direction direction = Directions().at(place.word);
    Points within;
    std::ranges::copy_if(points, std::back_inserter(within),
                         [&](Vec p) { return glm::dot(p - middle, direction(p)) > 0; });
    return within;
}

// ---- rows

std::vector<std::string> ListIn(const std::string& cell) {
    std::vector<std::string> items = Split(cell, ',');
    for (std::string& item : items) item.erase(0, item.find_first_not_of(' '));
    return items;
}

// Of what relations.tsv says, this must be seen: neighbours are neighbours, and a nerve comes to its muscle. The rest
// is done by branches too thin for the sample.
bool IsSeen(const std::string& relation, const std::string& structure, const std::string& other) {
    const auto starts = [](const std::string& id, std::initializer_list<const char*> words) {
        return std::ranges::any_of(words, [&](const char* word) { return id.starts_with(word); });
    };
    return relation == "neighbours" ||
           (relation == "innervation" && starts(structure, {"m. ", "mm. "}) && starts(other, {"n. ", "nn. "}));
}

std::string TextOf(const Statement& statement) {
    std::string text = statement.structure.Text();
    for (const std::string& place : statement.places) text += ", " + place;
    text += (statement.places.empty() ? " " : ", ") + statement.relation;
    if (statement.other) text += " " + statement.other->Text();
    if (statement.centimetres > 0) text += Line(" (%g cm)", statement.centimetres);
    return text;
}

// The sides of the body on which a statement is measured. It holds for both; but of two mirrored pairs the right ones
// lie to each other as the left ones do.
std::string SidesOf(const Statement& statement, const Solids& solids) {
    const std::string& id = statement.structure.id;
    const std::vector<Named> names = statement.Names();
    if (statement.structure.side) return {statement.structure.side};
    if (std::ranges::none_of(names, [&](const Named& named) { return !named.side && solids.IsPaired(named.id); }))
        return "l";
    if (solids.IsOneSided(id)) return solids.Of({id}, 'l').Bounds().Centre().x > 0 ? "l" : "r";
    const bool isBetween = statement.relation == "medial to" || statement.relation == "lateral to";
    if (isBetween && !solids.IsPaired(id)) return "b";
    return std::ranges::all_of(names, [&](const Named& named) { return solids.IsSymmetric(named.id); }) ? "l" : "lr";
}

}  // namespace

std::vector<Named> Statement::Names() const {
    std::vector<Named> names{structure};
    if (other) names.push_back(*other);
    for (const std::string& place : places)
        if (const auto landmark = ReadPlace(place).other) names.push_back(*landmark);
    return names;
}

std::vector<Statement> ReadCourses(const std::filesystem::path& tables) {
    std::set<std::pair<std::string, std::string>> known;  // structures and their parts
    for (const TableRow& row : ReadTable(tables / "structures.tsv")) known.insert({row.at("id"), ""});
    for (const TableRow& row : ReadTable(tables / "parts.tsv")) known.insert({row.at("structure"), row.at("latin")});
    std::vector<Statement> courses;
    for (const TableRow& row : ReadTable(tables / "courses.tsv")) {
        const std::string& cm = row.at("cm");
        Statement statement{ReadNamed(row.at("structure")),
                            ListIn(row.at("place")),
                            row.at("relation"),
                            {},
                            cm.empty() ? 0 : std::stof(cm)};
        if (statement.relation == LiesIn ||
            (!Relations().count(statement.relation) && !Directions().count(statement.relation)))
            throw std::runtime_error("courses.tsv has the unknown relation \"" + statement.relation + "\"");
        const std::vector<std::string> others = ListIn(row.at("others"));
        if (others.empty()) courses.push_back(statement);
        for (const std::string& other : others) statement.other = ReadNamed(other), courses.push_back(statement);
    }
    for (const Enclosure& row : ReadEnclosures(tables))
        if (row.must) courses.push_back({{row.structure}, {}, LiesIn, Named{row.in}, 0});
    for (const Statement& statement : courses)
        for (const Named& named : statement.Names())
            if (!known.count({named.id, named.part}))
                throw std::runtime_error("courses.tsv or enclosures.tsv names \"" + named.Text() + "\"");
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
        if (direction == Directions().end() || !statement.places.empty()) continue;
        if (statement.structure.part.empty() && statement.other->part.empty())
            orders.push_back({statement.structure.id, statement.other->id, direction->second});
    }
    return orders;
}

std::vector<Fault> FalseCourses(const std::vector<Statement>& courses, const Solids& solids) {
    constexpr float Exact = 0.05f;  // as far as the triangles are
    const auto measure = [&](const Statement& statement, char side) -> std::vector<Fault> {
        const std::string id =
            statement.structure.id + (side == 'r' && solids.IsPaired(statement.structure.id) ? "_CLONED" : "");
        Points points = solids.Of(statement.structure, side).Points();
        for (const std::string& text : statement.places) {
            const Place place = ReadPlace(text);
            if (!points.empty()) points = Within(points, place, place.other ? &solids.Of(*place.other, side) : nullptr);
        }
        if (points.empty()) return {{"course", id, TextOf(statement) + ": there is nothing of it"}};
        const auto [off, at] =
            Measure(statement, points, solids.Of(statement.other.value_or(statement.structure), side));
        if (off <= Exact) return {};
        return {{"course", id, TextOf(statement), off, at, statement.other ? statement.other->id : ""}};
    };
    return FaultsOfEach(courses, [&](const Statement& statement) {
        std::vector<Fault> faults;
        for (char side : SidesOf(statement, solids))
            for (const Fault& fault : measure(statement, side)) faults.push_back(fault);
        return faults;
    });
}

}  // namespace sample
