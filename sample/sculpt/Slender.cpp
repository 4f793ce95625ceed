/*
 * Covers branching lines with a mesh of tubes, using about as many triangles as asked for. Chained
 * joins the lines into ways; the constructor of Skin measures them, drops the hidden ones, roots
 * ends in the walls of others and lays out the bands with openings. DensityFor then searches the
 * ring density by counting with CountWith. Cover builds the tubes and closes their ends
 * afterwards, because a branch is sewn to corners that its host's tube has written. StretchesOf
 * and GapsIn serve both counting and building, which keeps the two in step.
 */
#include "sculpt/Slender.h"

#include <array>
#include <cmath>
#include <numeric>
#include <optional>

namespace sample {
namespace {

constexpr float Pi = 3.14159265f;

// A place on a way, and how far from it something lies.
struct Nearby {
    float along = 0, away = 1e9f, radius = 0;
};

// A line of stations with widths. While ways are being joined just _line is used; Measure then
// fills _along, _bends, _tangents and _sides, one entry for each station, and Length, FrameAt,
// Nearest and BendsAt need them.
class Way {
public:
    explicit Way(std::vector<Station> line) : _line(std::move(line)) {}

    Vec End(bool last) const { return last ? _line.back().at : _line.front().at; }
    float Radius(bool last) const { return last ? _line.back().width : _line.front().width; }
    // Back into the way.
    Vec Inwards(bool last) const {
        // Looks two stations inwards where there are as many, since a single piece at the end may
        // point askew. A lone station would give a zero vector to normalize, so Chained takes no
        // such lines.
        const size_t n = _line.size(), by = std::min<size_t>(2, n - 1);
        return glm::normalize(last ? _line[n - 1 - by].at - _line[n - 1].at : _line[by].at - _line[0].at);
    }
    void Turn() { std::ranges::reverse(_line); }
    // Whether a place lies in it, but not at its ends.
    bool Passes(Vec p) const {
        constexpr float AtEnd = 0.3f;
        if (std::min(glm::distance(p, End(false)), glm::distance(p, End(true))) < AtEnd) return false;
        for (size_t i = 0; i + 1 < _line.size(); ++i) {
            const Vec piece = _line[i + 1].at - _line[i].at, from = p - _line[i].at;
            const float share = std::clamp(glm::dot(from, piece) / std::max(glm::dot(piece, piece), 1e-9f), 0.f, 1.f);
            if (glm::length(from - piece * share) < _line[i].width) return true;
        }
        return false;
    }
    // Goes on in another one, whose first place is this one's last.
    void Append(const Way& next) {
        // Both meet just within a tolerance, so the joint becomes the middle of the two and the
        // first station of next is left out: 5 and 4 stations make 8.
        _line.back().at = glm::mix(_line.back().at, next._line.front().at, 0.5f);
        _line.back().width = 0.5f * (_line.back().width + next._line.front().width);
        _line.insert(_line.end(), next._line.begin() + 1, next._line.end());
    }

    // To be called when it is whole. Rings are closer together where it bends, and where it `widens`, if that matters.
    void Measure(bool widens) {
        // The order counts: slopes need the softened widths and _along, and _bends needs the
        // tangents. _tangents and _sides are added to without being cleared, so a way is to be
        // measured once.
        SoftenWidths();
        // Each step is at least 1e-4, so _along rises strictly and neither PieceAt nor the bends
        // below divide by zero.
        _along.assign(1, 0);
        for (size_t i = 1; i < _line.size(); ++i)
            _along.push_back(_along.back() + std::max(glm::distance(_line[i].at, _line[i - 1].at), 1e-4f));
        for (size_t i = 0; i < _line.size(); ++i) {
            const Vec tangent =
                glm::normalize(_line[std::min(i + 1, _line.size() - 1)].at - _line[i > 0 ? i - 1 : 0].at);
            // Each side is the one before with its part along the tangent taken out, so the rings
            // do not twist along the way. The first starts from an axis that is not nearly
            // parallel to the tangent.
            Vec side = i > 0 ? _sides.back() : std::abs(tangent.y) < 0.8f ? Vec(0, 1, 0) : Vec(1, 0, 0);
            side = glm::normalize(side - tangent * glm::dot(side, tangent));
            _tangents.push_back(tangent), _sides.push_back(side);
        }
        _bends.assign(1, 0);
        for (size_t i = 1; i < _line.size(); ++i) {
            const float step = _along[i] - _along[i - 1];
            const float turn = std::acos(std::clamp(glm::dot(_tangents[i], _tangents[i - 1]), -1.f, 1.f)) +
                               (widens ? std::abs(SlopeAt(i) - SlopeAt(i - 1)) : 0);
            // Equal gaps in bends put rings closer by the root of the bending. A straight piece of
            // length 1 adds sqrt(0.012) = 0.11, one that turns by 0.5 on the way sqrt(0.512) =
            // 0.72.
            _bends.push_back(_bends.back() + step * std::sqrt(turn / step + Least));
        }
    }

    float Length() const { return _along.back(); }
    // Of its thickest share.
    float Thickness(float share) const {
        std::vector<float> radii;
        for (const Station& station : _line) radii.push_back(station.width);
        std::ranges::sort(radii, std::greater());
        radii.resize(std::max(size_t(share * float(radii.size())), size_t(1)));
        return std::accumulate(radii.begin(), radii.end(), 0.f) / float(radii.size());
    }
    // How far from that end it is a funnel.
    float MouthAt(bool last) const {
        // Walks inwards while the radius is above 1.15 times that at 0.7 from the end. Ways under
        // 2.1 long have no mouth, and one shorter than two steps counts as none.
        constexpr float Neck = 0.7f, Wider = 1.15f, Step = 0.05f;
        if (Length() < 3 * Neck) return 0;
        const auto radius = [&](float from) { return FrameAt(last ? Length() - from : from).radius; };
        float from = 0;
        while (from < Neck && radius(from) > Wider * radius(Neck)) from += Step;
        return from < 2 * Step ? 0 : from;
    }
    // From that end on it is thinner than that.
    float ThinFor(float radius, bool last) const {
        size_t count = 0;
        while (count < _line.size() && _line[last ? _line.size() - 1 - count : count].width < radius) ++count;
        return count == 0 ? 0 : last ? Length() - _along[_line.size() - count] : _along[count - 1];
    }
    // How many rings it needs up to there, compared with others.
    float BendsAt(float along) const { return At(_bends, along); }
    // The inverse of BendsAt: finds the piece where _bends passes the value and mixes within it.
    // Values before the first or behind the last give the way's ends.
    float AlongAt(float bends) const {
        const size_t i = size_t(std::ranges::lower_bound(_bends, bends) - _bends.begin());
        if (i == 0) return 0;
        if (i >= _bends.size()) return Length();
        return Mix(_along[i - 1], _along[i], (bends - _bends[i - 1]) / std::max(_bends[i] - _bends[i - 1], 1e-6f));
    }

    struct Frame {
        Vec at, tangent, side, third;
        float radius;
    };
    Frame FrameAt(float along) const {
        const auto [i, share] = PieceAt(along);
        const Vec tangent = glm::normalize(glm::mix(_tangents[i], _tangents[i + 1], share));
        // Mixing two sides leaves them slightly askew to the tangent, so the part along it is
        // taken out again. Going from side to third runs counter-clockwise with the tangent
        // pointing at the eye, and the facing of the triangles in AddBand rests on that.
        Vec side = glm::mix(_sides[i], _sides[i + 1], share);
        side = glm::normalize(side - tangent * glm::dot(side, tangent));
        return {glm::mix(_line[i].at, _line[i + 1].at, share), tangent, side, glm::cross(tangent, side),
                Mix(_line[i].width, _line[i + 1].width, share)};
    }

    Nearby Nearest(Vec p) const {
        Nearby nearest;
        for (size_t i = 0; i + 1 < _line.size(); ++i) {
            const Vec piece = _line[i + 1].at - _line[i].at, from = p - _line[i].at;
            const float share = std::clamp(glm::dot(from, piece) / std::max(glm::dot(piece, piece), 1e-9f), 0.f, 1.f);
            if (const float away = glm::length(from - piece * share); away < nearest.away)
                nearest = {Mix(_along[i], _along[i + 1], share), away, Mix(_line[i].width, _line[i + 1].width, share)};
        }
        return nearest;
    }

private:
    static constexpr float Least = 0.012f;  // straight ones get some rings, too

    void SoftenWidths() {
        for (int round = 0; round < 3; ++round) {
            // A copy, so that a station is mixed from its neighbours' widths of the round before
            // and not from those just changed. The ends keep theirs.
            const std::vector<Station> before = _line;
            for (size_t i = 1; i + 1 < _line.size(); ++i)
                _line[i].width = 0.25f * (before[i - 1].width + 2 * before[i].width + before[i + 1].width);
        }
    }
    // How much it widens there.
    float SlopeAt(size_t i) const {
        const size_t before = i > 0 ? i - 1 : 0, after = std::min(i + 1, _line.size() - 1);
        return (_line[after].width - _line[before].width) / std::max(_along[after] - _along[before], 1e-4f);
    }
    std::pair<size_t, float> PieceAt(float along) const {
        // i + 1 is a valid station even at or past the end: with _along 0, 1, 3 the place 2 gives
        // {1, 0.5} and 3 gives {1, 1}.
        const size_t next = size_t(std::ranges::upper_bound(_along, along) - _along.begin());
        const size_t i = std::clamp<size_t>(next, 1, _along.size() - 1) - 1;
        return {i, std::clamp((along - _along[i]) / (_along[i + 1] - _along[i]), 0.f, 1.f)};
    }
    float At(const std::vector<float>& values, float along) const {
        const auto [i, share] = PieceAt(along);
        return Mix(values[i], values[i + 1], share);
    }

    std::vector<Station> _line;
    std::vector<float> _along, _bends;
    std::vector<Vec> _tangents, _sides;
};

// Joins ways that meet end to end, the straightest and thickest pairs first.
std::vector<Way> Chained(const Branches& branches) {
    constexpr float Touching = 0.12f, Straightest = 0.3f;
    std::vector<Way> ways;
    std::vector<Vec> joints;  // there the others grow out of the pair
    for (const auto& line : branches)
        if (line.size() > 1) ways.emplace_back(line);
    while (true) {
        float best = 0;
        std::array<size_t, 2> pair{};
        std::array<bool, 2> last{};
        for (size_t i = 0; i < ways.size(); ++i)
            for (size_t k = i + 1; k < ways.size(); ++k)
                for (int ends = 0; ends < 4; ++ends) {
                    const bool a = ends & 1, b = ends & 2;
                    const auto isNear = [&](Vec p) { return glm::distance(p, ways[i].End(a)) < Touching; };
                    // A joint serves one pair; a third way that ends there stays apart and is left
                    // for Settle to root in the wall.
                    if (!isNear(ways[k].End(b)) || std::ranges::any_of(joints, isNear)) continue;
                    // Both branch off there.
                    if (std::ranges::any_of(ways, [&](const Way& way) { return way.Passes(ways[i].End(a)); })) continue;
                    const float straight = -glm::dot(ways[i].Inwards(a), ways[k].Inwards(b));
                    if (straight < Straightest) continue;
                    const auto [thin, thick] = std::minmax(ways[i].Radius(a), ways[k].Radius(b));
                    if (const float worth = straight * (thin / thick) * thin; worth > best)
                        best = worth, pair = {i, k}, last = {a, b};
                }
        if (best == 0) return ways;
        joints.push_back(ways[pair[0]].End(last[0]));
        // The first has to end at the joint and the second to begin there, as Append expects.
        // pair[0] is the smaller index, so erasing the other leaves it valid.
        if (!last[0]) ways[pair[0]].Turn();
        if (last[1]) ways[pair[1]].Turn();
        ways[pair[0]].Append(ways[pair[1]]);
        ways.erase(ways.begin() + long(pair[1]));
    }
}

// Where an end grows out of the wall of another way: at one of its openings.
struct Root {
    // Indices into _stems and into the host's openings, so no stem may be erased and no opening
    // reordered once Settle has run.
    size_t way, opening;
};
struct Opening {
    float along, half;  // its place, and how far it reaches on both sides
    Vec towards;        // where the branch leaves
    size_t side = 0;    // of the ring
    // The mesh corners around the hole, written by AddTube for Close to read; they belong to the
    // mesh being built.
    std::array<uint32_t, 4> border{};
};
// A stretch of the tube whose sides can be open.
struct Band {
    float from, to, turn;
    std::vector<size_t> openings;
};
struct Stem {
    Way way;
    int sides;
    std::array<float, 2> thin, mouths;  // how much of each end has fewer, or more
    float from, to;                     // the stretch that is outside of others
    std::array<std::optional<Root>, 2> roots{};
    std::vector<Opening> openings{};
    std::vector<Band> bands{};
    std::array<std::vector<uint32_t>, 2> ends{};  // the first and the last ring
};

// A tube has as many sides from that radius on.
struct Girth {
    float radius;
    int sides;
};
// Radii have to rise from 0, so that the search in GirthFor ends for each radius from 0 on, and
// the sides have to differ, since RadiusOf finds an entry by them. A radius of 0.25 gets 5 sides.
constexpr std::array<Girth, 5> Girths = {{{0, 3}, {0.09f, 4}, {0.2f, 5}, {0.3f, 6}, {0.5f, 8}}};
size_t GirthFor(float radius) {
    size_t i = Girths.size() - 1;
    while (radius < Girths[i].radius) --i;
    return i;
}
// So that a ring with few corners looks as broad as a round one.
float Corner(float radius, int sides) { return radius * Pi / (float(sides) * std::sin(Pi / float(sides))); }

class Skin {
public:
    // Spared triangles go where a tube is thick, and to its mouths. Tubes that are `slim` have fewer sides.
    Skin(const Branches& branches, bool spared, bool slim, TubeEnds ends) : _isSpared(spared), _ends(ends) {
        // Scales the radius that picks the sides: a thicker half of 0.25 gives 0.3125 and 6 sides,
        // but slim 0.175 and 4. thin undoes the scale, 0.3 / 1.25 = 0.24, so it can be compared
        // with the widths themselves.
        const float Rounder = slim ? 0.7f : 1.25f;
        for (Way& way : Chained(branches)) {
            way.Measure(spared);
            const float length = way.Length();
            if (!spared) {
                const int sides = Girths[GirthFor(way.Thickness(1))].sides;
                _stems.push_back({std::move(way), sides, {}, {}, 0, length});
                continue;
            }
            const Girth girth = Girths[GirthFor(Rounder * way.Thickness(0.5f))];
            const float thin = girth.radius / Rounder;
            const std::array<float, 2> ends{way.ThinFor(thin, false), way.ThinFor(thin, true)},
                mouths{way.MouthAt(false), way.MouthAt(true)};
            _stems.push_back({std::move(way), girth.sides, ends, mouths, 0, length});
        }
        // One at a time, so that of two tubes lying in each other the second test no longer finds
        // the first. Done before Settle, whose roots hold indices into _stems.
        for (size_t i = 0; i < _stems.size();) {
            if (IsHidden(i))
                _stems.erase(_stems.begin() + long(i));
            else
                ++i;
        }
        for (size_t i = 0; i < _stems.size(); ++i)
            for (const bool last : {false, true}) Settle(i, last);
        for (Stem& stem : _stems) Arrange(stem);
    }

    // Gaps between rings for a unit of bends, with so many triangles.
    float DensityFor(size_t triangles) {
        constexpr float AllThereAre = 60, Round = 2.4f;
        // Bisects by the geometric mean, as the range spans factors: 0.02 to 60 first tries 1.1.
        // fewest moves up to densities that keep to the count, but 0.02 itself is returned
        // untested, so a tiny count can be overrun.
        float fewest = 0.02f, most = _isSpared ? Round : AllThereAre;
        for (int round = 0; round < 24; ++round) {
            const float middle = std::sqrt(fewest * most);
            (CountWith(middle) > triangles ? most : fewest) = middle;
        }
        return fewest;
    }

    Mesh Cover(float density) {
        _mesh = {};
        for (Stem& stem : _stems) AddTube(stem, density);
        for (Stem& stem : _stems)
            for (const bool last : {false, true}) Close(stem, last);
        return std::move(_mesh);
    }

private:
    // Whether it lies in others from end to end.
    bool IsHidden(size_t own) const {
        constexpr int Places = 8;
        const Way& way = _stems[own].way;
        for (int k = 0; k <= Places; ++k) {
            const Vec p = way.FrameAt(way.Length() * float(k) / Places).at;
            const auto holds = [&](const Stem& other) {
                const Nearby wall = other.way.Nearest(p);
                return &other != &_stems[own] && wall.away < wall.radius;
            };
            if (std::ranges::none_of(_stems, holds)) return false;
        }
        // A short bridge between two others holds them together.
        return HostOf(own, way.End(false)) == HostOf(own, way.End(true));
    }

    // Of ends that lie in each other, one grows out of the other. Of several, none does so by way of the rest.
    bool GrowsOutOf(size_t one, size_t other, Vec there) const {
        constexpr float Together = 0.3f;
        // Follows the roots from one stem to the next as long as they are at ends within 0.3 of
        // the place. The steps are bounded by the number of stems, so a circle of roots ends, too.
        for (size_t steps = 0; steps < _stems.size(); ++steps) {
            const Stem& stem = _stems[one];
            if (std::ranges::any_of(stem.roots, [&](const auto& root) { return root && root->way == other; }))
                return true;
            const bool last = glm::distance(stem.way.End(true), there) < glm::distance(stem.way.End(false), there);
            if (!stem.roots[last] || glm::distance(stem.way.End(last), there) > Together) return false;
            one = stem.roots[last]->way;
        }
        return false;
    }

    // The way in whose wall a place lies, or nearly. Ends that meet there grow out of what passes by, and not in
    // circles out of each other.
    std::optional<size_t> HostOf(size_t own, Vec end) const {
        constexpr float Reach = 0.1f, AtEnd = 0.05f, Rather = 1;
        std::optional<size_t> in;
        // Lets in ways that end there, with their surcharge of 1, if the wall is less than 0.1
        // off. A passing way 0.05 off scores 0.05, one that ends there and holds the place 0.3
        // deep scores 0.7, so the passing one wins.
        float best = Reach + Rather;
        for (size_t i = 0; i < _stems.size(); ++i) {
            if (i == own || GrowsOutOf(i, own, end)) continue;
            const Way& way = _stems[i].way;
            const Nearby spot = way.Nearest(end);
            const float away = spot.away - spot.radius;
            const bool isPassing = spot.along > AtEnd && spot.along < way.Length() - AtEnd;
            if (away < Reach && away + (isPassing ? 0 : Rather) < best) best = away + (isPassing ? 0 : Rather), in = i;
        }
        return in;
    }

    // Where an end that lies in another way comes out of its wall.
    struct Emergence {
        size_t host;
        float after;  // from the end
        Nearby wall;
    };
    std::optional<Emergence> Emerging(size_t own, bool last) const {
        constexpr float Step = 0.04f, Most = 0.45f;  // of its length
        const Way& way = _stems[own].way;
        const std::optional<size_t> in = HostOf(own, way.End(last));
        if (!in) return {};
        const float length = way.Length();
        Emergence place{*in, 0, {}};
        // Steps inwards until the middle line is clear of the wall, for a host of 0.4 and a branch
        // of 0.2 at 1.15 * 0.4 + 0.5 * 0.2 = 0.56. If that does not happen, it stops near 0.45 of
        // the length, which leaves the other end its share.
        for (; place.after < Most * length; place.after += Step) {
            const Way::Frame frame = way.FrameAt(last ? length - place.after : place.after);
            place.wall = _stems[*in].way.Nearest(frame.at);
            if (place.wall.away > 1.15f * place.wall.radius + 0.5f * frame.radius) break;
        }
        return place;
    }

    void Settle(size_t own, bool last) {
        const auto place = Emerging(own, last);
        if (!place) return;
        Stem& stem = _stems[own];
        Stem& host = _stems[place->host];
        const float along = last ? stem.way.Length() - place->after : place->after;
        const Way::Frame frame = stem.way.FrameAt(along), wall = host.way.FrameAt(place->wall.along);
        // A host this short has no room for the opening, so the end keeps its place and is closed
        // like a free one.
        if (host.way.Length() < 4 * frame.radius) return;
        (last ? stem.to : stem.from) = along;
        // 0 for a branch at a right angle, 1 along the host, where the hole has to be longer: a
        // radius of 0.2 reaches 0.24 or 0.48 to each side.
        const float slant = std::abs(glm::dot(frame.tangent, wall.tangent));
        stem.roots[last] = Root{place->host, host.openings.size()};
        host.openings.push_back({place->wall.along, frame.radius * (1.2f + 1.2f * slant), frame.at - wall.at});
    }

    // Gives each opening its own side of a band; those close to each other share the band.
    void Arrange(Stem& stem) {
        // Sorts indices and not the openings themselves, whose numbers the roots hold.
        std::vector<size_t> order(stem.openings.size());
        std::iota(order.begin(), order.end(), size_t(0));
        std::ranges::sort(order, {}, [&](size_t i) { return stem.openings[i].along; });
        std::vector<Band>& bands = stem.bands;
        for (const size_t i : order) {
            Opening& opening = stem.openings[i];
            float from = opening.along - opening.half, to = opening.along + opening.half;
            if (!bands.empty() && from < bands.back().to) {
                Band& band = bands.back();
                const size_t side = SideOf(stem, opening.towards, 0.5f * (band.from + band.to), band.turn);
                const bool isFree = std::ranges::none_of(
                    band.openings, [&](size_t other) { return stem.openings[other].side == side; });
                // Shared if the side is free, the opening starts before the band's middle, and at
                // least one side of the ring stays closed. Otherwise it moves behind: after a band
                // from 1.0 to 1.4 an opening from 1.3 to 1.7 becomes 1.42 to 1.82.
                if (isFree && from < 0.5f * (band.from + band.to) && int(band.openings.size()) + 1 < stem.sides) {
                    opening.side = side, band.openings.push_back(i);
                    continue;
                }
                from = band.to + 0.02f, to = std::max(to, from + 2 * opening.half);
            }
            Band band{from, to, 0, {i}};
            // A side of the ring faces the branch.
            const Way::Frame frame = stem.way.FrameAt(0.5f * (from + to));
            const float angle =
                std::atan2(glm::dot(opening.towards, frame.third), glm::dot(opening.towards, frame.side));
            const float step = 2 * Pi / float(stem.sides), before = bands.empty() ? 0 : bands.back().turn;
            band.turn = angle - 0.5f * step;
            // Turning by whole sides changes nothing for the branch, so the turn nearest to that
            // of the band before is taken, which keeps the tube from twisting. With 4 sides, an
            // angle of 30 degrees and 80 before, -15 becomes 75.
            band.turn += step * std::round((before - band.turn) / step);
            opening.side = SideOf(stem, opening.towards, 0.5f * (from + to), band.turn);
            bands.push_back(band);
        }
        // What would reach beyond the ends moves back.
        constexpr float Margin = 0.02f;
        float end = stem.to - Margin;
        // From the last band backwards: each moves with its length, but not before the stem's
        // start.
        for (size_t k = bands.size(); k-- > 0;) {
            Band& band = bands[k];
            if (band.to > end) band.from = std::max(band.from - (band.to - end), stem.from), band.to = end;
            end = std::min(end, band.from - Margin);
        }
        float begin = stem.from + Margin;
        for (Band& band : bands) {
            // Pushed forwards again where the start or the band before is in the way, keeping at
            // least 0.6 of its length: 0.8 to 1.2 with begin at 1.0 becomes 1.0 to 1.24.
            if (band.from < begin) band.to = std::max(band.to, begin + 0.6f * (band.to - band.from)), band.from = begin;
            begin = band.to + Margin;
        }
        if (begin > stem.to) stem.to = begin;
    }

    static size_t SideOf(const Stem& stem, Vec towards, float along, float turn) {
        const Way::Frame frame = stem.way.FrameAt(along);
        const float angle = std::atan2(glm::dot(towards, frame.third), glm::dot(towards, frame.side)) - turn;
        // Can be below 0, since turn is not held within one round; the double remainder takes -1
        // of 5 sides to 4.
        const int side = int(std::floor(angle / (2 * Pi) * float(stem.sides)));
        return size_t((side % stem.sides + stem.sides) % stem.sides);
    }

    size_t GapsBetween(const Stem& stem, float from, float to, float density) const {
        return size_t(std::max(std::round((stem.way.BendsAt(to) - stem.way.BendsAt(from)) * density), 1.f));
    }

    // From the end of the one before up to there.
    struct Stretch {
        float to, turn;
        int sides;
        const Band* band = nullptr;  // whose sides are open
        size_t least = 1;            // gaps between its rings
    };
    static std::vector<Stretch> StretchesOf(const Stem& stem) {
        constexpr float Shortest = 1, Apart = 0.3f;
        constexpr int Mouth = 8;
        // The stretches follow each other without gaps from stem.from, and the last one ends at
        // stem.to. Around a band the sides are the stem's own, because its openings are numbered
        // by them; mouths and thin ends change the count at least 0.3 away from it.
        const std::vector<Band>& bands = stem.bands;
        const float firstBand = bands.empty() ? stem.to : bands.front().from,
                    lastBand = bands.empty() ? stem.from : bands.back().to;
        const float first = bands.empty() ? 0 : bands.front().turn, last = bands.empty() ? 0 : bands.back().turn;
        // A hair below the own girth falls to the next thinner one: 8 sides give 0.4995 and so 6,
        // while 3 stay 3.
        const int fewer = Girths[GirthFor(0.999f * RadiusOf(stem.sides))].sides;
        const float thickFrom = std::min(stem.thin[0], firstBand - Apart),
                    thickTo = std::max(stem.way.Length() - stem.thin[1], lastBand + Apart);
        const auto mouth = [&](bool isLast) { return stem.roots[isLast] ? 0 : stem.mouths[isLast]; };
        std::vector<Stretch> all;
        if (const float wide = mouth(false); wide > 0 && stem.from + wide < firstBand - Apart)
            all.push_back({stem.from + wide, first, Mouth, nullptr, 2});
        else if (thickFrom > stem.from + Shortest)
            all.push_back({thickFrom, first, fewer});
        for (const Band& band : bands)
            all.push_back({band.from, band.turn, stem.sides}), all.push_back({band.to, band.turn, stem.sides, &band});
        if (const float wide = mouth(true); wide > 0 && stem.to - wide > lastBand + Apart)
            all.push_back({stem.to - wide, last, stem.sides}), all.push_back({stem.to, last, Mouth, nullptr, 2});
        else if (thickTo < stem.to - Shortest && thickTo > thickFrom)
            all.push_back({thickTo, last, stem.sides}), all.push_back({stem.to, last, fewer});
        else
            all.push_back({stem.to, last, stem.sides});
        return all;
    }
    size_t GapsIn(const Stem& stem, float from, const Stretch& stretch, float density) const {
        // One gap for a band, so that each opening is a single four-sided hole between two rings.
        return stretch.band ? 1 : std::max(GapsBetween(stem, from, stretch.to, density), stretch.least);
    }
    static float RadiusOf(int sides) { return std::ranges::find(Girths, sides, &Girth::sides)->radius; }

    size_t CountWith(float density) {
        size_t count = 0;
        for (const Stem& stem : _stems) {
            const std::vector<Stretch> stretches = StretchesOf(stem);
            float from = stem.from;
            int before = stretches.front().sides;
            for (const Stretch& stretch : stretches) {
                const size_t gaps = GapsIn(stem, from, stretch, density);
                // Has to match AddTube. The first gap may join rings of different sizes, with as
                // many triangles as both have corners; 3 gaps of 6 sides make 12 + 2 * 12 = 36.
                count += size_t(before + stretch.sides) + (gaps - 1) * size_t(2 * stretch.sides);
                from = stretch.to, before = stretch.sides;
            }
            // Each end takes a triangle for each corner, as tip or seam. An opening saves 2
            // triangles in its host and costs 4 for the border, so 2 are left to add.
            count += size_t(stretches.front().sides + before) + 2 * stem.openings.size();
            count += IsBlunt(stem, false) ? 2 * size_t(stretches.front().sides) : 0;
            count += IsBlunt(stem, true) ? 2 * size_t(before) : 0;
        }
        return count;
    }

    void AddTube(Stem& stem, float density) {
        const std::vector<Stretch> stretches = StretchesOf(stem);
        float from = stem.from, turn = stretches.front().turn;
        std::vector<uint32_t> ring = AddRing(stem, from, turn, stretches.front().sides);
        stem.ends[0] = ring;
        for (const Stretch& stretch : stretches) {
            const size_t gaps = GapsIn(stem, from, stretch, density);
            const float first = stem.way.BendsAt(from), last = stem.way.BendsAt(stretch.to);
            for (size_t i = 1; i <= gaps; ++i) {
                const float along = i == gaps ? stretch.to : stem.way.AlongAt(Mix(first, last, float(i) / float(gaps)));
                const float share = (along - from) / std::max(stretch.to - from, 1e-4f);
                const std::vector<uint32_t> next = AddRing(stem, along, Mix(turn, stretch.turn, share), stretch.sides);
                std::vector<size_t> open;
                for (const size_t which : stretch.band ? stretch.band->openings : std::vector<size_t>{}) {
                    Opening& opening = stem.openings[which];
                    // ring has stem.sides corners here, as StretchesOf ends the stretch before a
                    // band with them. The border runs counter-clockwise seen from outside, the
                    // same way round as the ring that Sew gets.
                    const size_t k = opening.side, l = (k + 1) % ring.size();
                    opening.border = {ring[k], ring[l], next[l], next[k]}, open.push_back(k);
                }
                AddBand(ring, next, open);
                ring = next;
            }
            from = stretch.to, turn = stretch.turn;
        }
        stem.ends[1] = ring;
    }

    std::vector<uint32_t> AddRing(const Stem& stem, float along, float turn, int sides) {
        const Way::Frame frame = stem.way.FrameAt(along);
        std::vector<uint32_t> ring;
        for (int k = 0; k < sides; ++k) {
            const float angle = turn + 2 * Pi * float(k) / float(sides);
            const Vec out = frame.side * std::cos(angle) + frame.third * std::sin(angle);
            ring.push_back(uint32_t(_mesh.positions.size()));
            // Corner sets the corners a little outside, so that the outline is as long as the
            // circle: 4 sides at radius 0.2 lie at 0.222.
            _mesh.positions.push_back(frame.at + out * Corner(frame.radius, sides)), _mesh.normals.push_back(out);
        }
        return ring;
    }

    void AddTriangle(uint32_t a, uint32_t b, uint32_t c) { _mesh.indices.insert(_mesh.indices.end(), {a, b, c}); }

    void AddBand(const std::vector<uint32_t>& from, const std::vector<uint32_t>& to, const std::vector<size_t>& open) {
        if (from.size() != to.size()) return Narrow(from, to);
        for (size_t k = 0; k < from.size(); ++k) {
            if (std::ranges::count(open, k)) continue;
            const size_t l = (k + 1) % from.size();
            // Counter-clockwise seen from outside, given rings that follow each other in the way's
            // direction.
            AddTriangle(from[k], from[l], to[l]), AddTriangle(from[k], to[l], to[k]);
        }
    }

    // Between rings with different numbers of corners.
    void Narrow(const std::vector<uint32_t>& from, const std::vector<uint32_t>& to) {
        const size_t n = from.size(), m = to.size();
        // Goes on along the ring whose next corner comes first as a share of the round, compared
        // crosswise without dividing. Between 6 and 4 corners that makes 10 triangles.
        for (size_t i = 0, k = 0; i < n || k < m;) {
            if (k == m || (i < n && (i + 1) * m <= (k + 1) * n))
                AddTriangle(from[i % n], from[(i + 1) % n], to[k % m]), ++i;
            else
                AddTriangle(from[i % n], to[(k + 1) % m], to[k % m]), ++k;
        }
    }

    // Whether it is thick there, and nothing hides it.
    bool IsBlunt(const Stem& stem, bool last) const {
        constexpr float Thick = 0.15f;
        return _isSpared && !stem.roots[last] && stem.way.FrameAt(last ? stem.to : stem.from).radius > Thick;
    }

    // A free end is pointed; another grows out of the opening.
    void Close(const Stem& stem, bool last) {
        std::vector<uint32_t> ring = stem.ends[last];
        if (last) std::ranges::reverse(ring);  // now counter-clockwise, seen from within the tube
        if (const auto& root = stem.roots[last]) {
            const Opening& opening = _stems[root->way].openings[root->opening];
            Sew(ring, {opening.border.begin(), opening.border.end()});
            return;
        }
        const Way::Frame frame = stem.way.FrameAt(last ? stem.to : stem.from);
        const Vec out = last ? frame.tangent : -frame.tangent;
        float reach = 0.7f * frame.radius;
        if (IsBlunt(stem, last)) {
            const bool isCut = _ends == TubeEnds::Cut;
            // A collar before the tip: for a cut end it is 0.2 of the radius out with the tip at
            // 0.3, which is nearly flat; otherwise 0.6 and 1, which is rounder. CountWith adds its
            // 2 triangles for each corner.
            const float up = isCut ? 0.2f : 0.6f, narrower = isCut ? 0.92f : 0.8f;
            std::vector<uint32_t> upper;
            for (const uint32_t below : ring) {
                const Vec p = _mesh.positions[below];
                upper.push_back(uint32_t(_mesh.positions.size()));
                _mesh.positions.push_back(frame.at + (p - frame.at) * narrower + out * up * frame.radius);
                _mesh.normals.push_back(glm::normalize((p - frame.at) * narrower + out * up * frame.radius));
            }
            for (size_t k = 0; k < ring.size(); ++k) {
                const size_t l = (k + 1) % ring.size();
                AddTriangle(ring[l], ring[k], upper[k]), AddTriangle(ring[l], upper[k], upper[l]);
            }
            ring = upper, reach = (isCut ? 0.3f : 1) * frame.radius;
        }
        const uint32_t tip = uint32_t(_mesh.positions.size());
        _mesh.positions.push_back(frame.at + out * reach), _mesh.normals.push_back(out);
        for (size_t k = 0; k < ring.size(); ++k) AddTriangle(ring[(k + 1) % ring.size()], ring[k], tip);
    }

    // Closes the gap between the first ring of a branch and the opening that it grows out of.
    void Sew(const std::vector<uint32_t>& ring, const std::vector<uint32_t>& border) {
        const auto at = [&](uint32_t v) { return _mesh.positions[v]; };
        size_t start = 0;
        float least = 1e9f;
        // Tries each border corner as partner of the ring's first one and takes the one with the
        // shortest links, so that the seam does not wind round. Corners are paired by share: with
        // shift 0 the fourth of 6 ring corners goes with border[2].
        for (size_t shift = 0; shift < border.size(); ++shift) {
            float sum = 0;
            for (size_t k = 0; k < ring.size(); ++k)
                sum +=
                    glm::distance(at(ring[k]), at(border[(shift + k * border.size() / ring.size()) % border.size()]));
            if (sum < least) least = sum, start = shift;
        }
        size_t i = 0, k = 0;
        while (i < ring.size() || k < border.size()) {
            const uint32_t a = ring[i % ring.size()], b = border[(start + k) % border.size()];
            const uint32_t nextA = ring[(i + 1) % ring.size()], nextB = border[(start + k + 1) % border.size()];
            // Of two possible triangles the one with the shorter new edge is added; when one loop
            // is through, the other goes on alone. Together they make as many as both have
            // corners.
            const bool isRing = k == border.size() ||
                                (i < ring.size() && glm::distance(at(nextA), at(b)) < glm::distance(at(a), at(nextB)));
            if (isRing)
                AddTriangle(nextA, a, b), ++i;
            else
                AddTriangle(a, b, nextB), ++k;
        }
    }

    bool _isSpared;
    TubeEnds _ends;
    std::vector<Stem> _stems;
    Mesh _mesh;
};

}  // namespace

Mesh Skinned(const Branches& branches, size_t triangles, bool spared, TubeEnds ends) {
    // Corners in its course are seen sooner than those around a thin tube.
    constexpr float Cornered = 1.6f;
    Skin skin(branches, spared, false, ends);
    const float density = skin.DensityFor(triangles);
    // The first skin is kept if its rings get dense enough within the count. Otherwise the tubes
    // get fewer sides, which frees triangles for more rings.
    if (!spared || density > Cornered) return skin.Cover(density);
    Skin slim(branches, spared, true, ends);
    return slim.Cover(slim.DensityFor(triangles));
}

}  // namespace sample
