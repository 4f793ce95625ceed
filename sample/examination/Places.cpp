/*
 * Turns the text of a place into a word with an optional other structure, and picks the points
 * that lie there. ReadPlace decides which of three kinds it is, an end, "by" or a direction, and
 * Within has a rule for each.
 */
#include "examination/Places.h"

#include <stdexcept>

namespace sample {
namespace {

const std::map<std::string, Vec> Ends = {{"upper end", {0, 1, 0}}, {"lower end", {0, -1, 0}},
                                         {"front end", {0, 0, 1}}, {"back end", {0, 0, -1}},
                                         {"outer end", {1, 0, 0}}, {"inner end", {-1, 0, 0}}};

// The points for which the function is no more than `reach` above its least.
Points Lowest(const Points& points, float reach, const std::function<float(Vec)>& of) {
    // For the upper end, heights of 10, 9.6 and 9.4 become -10, -9.6 and -9.4. With a reach of 0.5
    // the limit is -9.5, so the first two stay.
    const float limit = Least(points, of).value + reach;
    Points lowest;
    std::ranges::copy_if(points, std::back_inserter(lowest), [&](Vec p) { return of(p) <= limit; });
    return lowest;
}

}  // namespace

Place ReadPlace(const std::string& text) {
    if (Ends.count(text)) return {text, {}};
    if (text.starts_with("by ")) return {"by", ReadNamed(text.substr(3))};
    for (const auto& [word, direction] : Directions())
        if (text.starts_with(word + " ")) return {word, ReadNamed(text.substr(word.size() + 1))};
    throw std::runtime_error("courses/ has the unknown place \"" + text + "\"");
}

// `other` may be null only for an end. There must be at least one point, since the first one tells
// the side of the body and so which way is outer.
Points Within(const Points& points, const Place& place, const Solid* other) {
    constexpr float End = 0.5f, Beside = 1;
    if (!other) {
        const Vec end = Ends.at(place.word) * Vec(points[0].x < 0 ? -1 : 1, 1, 1);
        return Lowest(points, End, [&](Vec p) { return -glm::dot(p, end); });
    }
    if (place.word == "by") return Lowest(points, Beside, [&](Vec p) { return other->DistanceTo(p); });
    // A direction is judged from the middle of the other's box, not from its surface.
    const Vec middle = other->Bounds().Centre();
    const Direction direction = Directions().at(place.word);
    Points within;
    std::ranges::copy_if(points, std::back_inserter(within),
                         [&](Vec p) { return glm::dot(p - middle, direction(p)) > 0; });
    return within;
}

}  // namespace sample
