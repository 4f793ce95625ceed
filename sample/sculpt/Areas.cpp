/*
 * Shares out the texels of a structure's texture among its named areas, paints each area in its
 * flat colour, and measures what came of it. One AreaPainter serves all maps of a mesh, so the
 * texels, and the Ways once they are needed, are made a single time. For each map, Paint compares
 * the claims of all areas on every texel, colours the picture, and only then lets Measure choose a
 * pin and a view. Sizes and claims are in the units of the mesh, centimetres.
 */
#include "sculpt/Areas.h"

#include <optional>

#include "sculpt/Paint.h"
#include "sculpt/Sight.h"
#include "sculpt/Ways.h"

namespace sample {
namespace {

// An area can be tapped when it has that many texels, and is as large as a square of that share of the structure's
// length: some ten pixels across while the structure fills the screen.
constexpr size_t FewestTexels = 25;
// For a structure 40 cm long, the area must be as large as a square of 0.5 cm, or 0.25 square
// centimetres.
constexpr float SmallestShare = 1 / 80.f;

// Keeps a reference to the mesh, which must outlive it. Its box must stay declared before its
// length, which is computed from it.
class AreaPainter {
public:
    AreaPainter(const Mesh& mesh, int width, int height, bool symmetric, bool standing)
        : _mesh(mesh),
          _box(mesh.Bounds()),
          _length(std::max({_box.Size().x, _box.Size().y, _box.Size().z})),
          _width(width),
          _height(height),
          _symmetric(symmetric),
          _standing(standing),
          _texels(TexelsOf(mesh, width, height)) {}

    // The comparison is strict: of two equal claims, the area listed first keeps the texel.
    PaintedMap Paint(const AreaMap& map) {
        if (map.empty()) return {};
        std::vector<float> best(_texels.size(), Ways::Far);
        std::vector<const Area*> owners(_texels.size());
        for (const Area& area : map) {
            const std::vector<float> claims = Claims(area);
            for (size_t i = 0; i < _texels.size(); ++i)
                if (claims[i] < best[i]) best[i] = claims[i], owners[i] = &area;
        }
        PaintedMap painted{Picture(_width, _height), {}};
        std::map<const Area*, std::vector<const Texel*>> owned;
        // Texels that no area reaches gather under the null key, which is never asked for, so they
        // get no colour here. That happens where a map has patches only.
        for (size_t i = 0; i < _texels.size(); ++i) owned[owners[i]].push_back(&_texels[i]);
        for (const Area& area : map) {
            const Vec colour = Colour(area.colour.c_str());
            for (const Texel* texel : owned[&area]) painted.picture.Set(texel->x, texel->y, colour);
        }
        Pad(painted.picture, _texels);
        // Needs all areas painted already, since the search for a pin compares a texel's colour
        // with those around it. An area that won nothing gets an empty list.
        for (const Area& area : map) painted.areas.push_back(Measure(area, owned[&area], painted.picture));
        return painted;
    }

private:
    // How strongly the area asks for each texel; the least wins. A patch lies over what is merely nearest.
    std::vector<float> Claims(const Area& area) {
        // A length of 10 cm gives 0.4 cm; below about 3.3 cm it stays at 0.2, and above 20 cm at
        // 0.7.
        const float usual = std::clamp(0.03f * _length + 0.1f, 0.2f, 0.7f);
        const bool isPatch = area.reach == Area::Reach::Patch;
        const float reach = !isPatch ? Ways::Far : area.width > 0 ? area.width / 2 : usual;
        std::vector<float> claims = area.sided ? AlongSurface(LinesOf(area), reach) : ThroughSpace(LinesOf(area));
        // Patches claim from 0 up to 1 and the others from 1 upwards, so a patch wins wherever it
        // reaches. With a width of 2 its reach is 1, and a texel 0.6 away is claimed with 0.6,
        // while a line of the other kind right through that texel claims 1.
        for (float& claim : claims) claim = claim >= reach ? Ways::Far : isPatch ? claim / reach : 1 + claim;
        return claims;
    }

    using Lines = std::vector<std::vector<Vec>>;
    Lines LinesOf(const Area& area) const {
        Lines lines;
        for (std::vector<Vec> line : area.lines) {
            // Mirrored only after it is placed in the box, because the mirror works on the
            // coordinates of the mesh.
            for (Vec& point : line) point = _box.low + point * _box.Size();
            lines.push_back(line);
            if (!_symmetric) continue;
            for (Vec& point : line) point = Mirror(point);
            lines.push_back(line);
        }
        return lines;
    }

    std::vector<float> ThroughSpace(const Lines& lines) const {
        std::vector<float> distances(_texels.size(), Ways::Far);
        for (const std::vector<Vec>& line : lines)
            for (size_t k = 0; k < line.size(); ++k) {
                // The last point is paired with itself, so a line of a single point works as well.
                const Vec a = line[k], b = line[std::min(k + 1, line.size() - 1)];
                for (size_t i = 0; i < _texels.size(); ++i) {
                    const Vec p = _texels[i].point;
                    distances[i] = std::min(distances[i], glm::distance(p, glm::mix(a, b, ShareAlong(a, b, p))));
                }
            }
        return distances;
    }

    // Brings the points of each line onto the surface, joins them by ways along it, and spreads
    // from all these spots at once. Every line needs at least one point. The reach limits the
    // spread; what lies further is dropped by Claims anyway.
    std::vector<float> AlongSurface(const Lines& lines, float reach) {
        if (!_ways) _ways.emplace(_mesh);
        std::vector<Spot> spots;
        for (const std::vector<Vec>& line : lines) {
            spots.push_back(NearestSpot(_mesh, line[0]));
            for (size_t k = 1; k < line.size(); ++k) {
                const Spot next = NearestSpot(_mesh, line[k]);
                for (const Spot& spot : _ways->Between(spots.back(), next)) spots.push_back(spot);
                spots.push_back(next);
            }
        }
        const Ways::Spread spread = _ways->From(spots, reach);
        std::vector<float> distances;
        for (const Texel& texel : _texels) distances.push_back(spread.At({texel.triangle, texel.point, texel.normal}));
        return distances;
    }

    // The square centimetres that a texel covers.
    float SizeOf(const Texel& texel) const {
        // Both areas are doubled, so the halves cancel: a triangle of 1 square centimetre over 100
        // texels gives 2 / 200 = 0.01. The lower limit of 2 counts a tiny triangle as one whole
        // texel.
        const uint32_t* v = &_mesh.indices[3 * texel.triangle];
        const Vec2 a = _mesh.uvs[v[1]] - _mesh.uvs[v[0]], b = _mesh.uvs[v[2]] - _mesh.uvs[v[0]];
        const Vec across = glm::cross(_mesh.positions[v[1]] - _mesh.positions[v[0]],  //
                                      _mesh.positions[v[2]] - _mesh.positions[v[0]]);
        return glm::length(across) / std::max(std::abs(a.x * b.y - a.y * b.x) * float(_width * _height), 2.f);
    }

    // The thighs meet there, too, but with surfaces that face each other.
    bool LiesAcrossTheMiddle(const std::vector<const Texel*>& texels) const {
        // If the area reaches 10 cm to the side, the strip is 1 cm wide on either side of the
        // middle. More than a fiftieth of the area must lie in it, with normals that do not point
        // mainly sideways.
        constexpr float Near = 0.1f, Sideways = 0.7f, Enough = 0.02f;
        float widest = 0, size = 0, across = 0;
        for (const Texel* texel : texels) widest = std::max(widest, std::abs(texel->point.x));
        for (const Texel* texel : texels) {
            size += SizeOf(*texel);
            if (std::abs(texel->point.x) < Near * widest && std::abs(texel->normal.x) < Sideways)
                across += SizeOf(*texel);
        }
        return across > Enough * size;
    }

    Vec ViewFromTheMiddle(const std::vector<const Texel*>& texels) const {
        constexpr size_t Samples = 200;
        constexpr float Pull = 2;  // the pelvis has more surface behind
        std::vector<Patch> patches;
        // Takes 200 samples at most: 1000 texels give a step of 6 and 167 samples. Each normal is
        // as long as its texel is large.
        for (size_t i = 0; i < texels.size(); i += texels.size() / Samples + 1)
            patches.push_back({texels[i]->point, texels[i]->normal * SizeOf(*texels[i])});
        const auto isCovered = [&](Vec from, Vec direction) { return IsBlocked(_mesh, from, direction); };
        return BestView(patches, Vec(0, 0, Pull), isCovered, true);
    }

    PaintedArea Measure(const Area& area, std::vector<const Texel*> texels, const Picture& picture) const {
        PaintedArea painted{area.name, area.colour};
        // Of two areas, one on each side, the finger meets one.
        const bool isInTheMiddle = _symmetric && _standing && LiesAcrossTheMiddle(texels);
        // From here on the count, the size and the pin are those of one side only.
        if (_symmetric && !isInTheMiddle) std::erase_if(texels, [](const Texel* texel) { return texel->point.x < 0; });
        // Leaves a size of zero that cannot be tapped, and keeps the divisions below from dividing
        // by zero.
        if (texels.empty()) return painted;
        Vec middle(0), facing(0);
        for (const Texel* texel : texels) {
            const float size = SizeOf(*texel);
            painted.size += size, middle += texel->point * size, facing += texel->normal * size;
        }
        middle /= painted.size, facing /= painted.size;
        painted.texels = texels.size();
        painted.canBeTapped = texels.size() >= FewestTexels && std::sqrt(painted.size) >= SmallestShare * _length;

        // What goes all round shows best from outside the structure, and from the front.
        painted.seenFrom =
            isInTheMiddle ? ViewFromTheMiddle(texels)
                          : glm::normalize(facing + (middle - _box.Centre()) / _box.Size() * 0.4f + Vec(0, 0, 0.15f));
        // Distance counts in sides of a square as large as the area. One side away and facing the
        // viewer gives 1 - 0.5 = 0.5, still better than the very middle at a border, with 0 - 0.5
        // + 2 = 1.5.
        const auto badness = [&](const Texel* texel) {
            Vec aside = texel->point - middle;
            if (isInTheMiddle) aside -= painted.seenFrom * glm::dot(aside, painted.seenFrom);
            return glm::length(aside) / std::sqrt(painted.size) - glm::dot(texel->normal, painted.seenFrom) * 0.5f +
                   (IsAtABorder(*texel, picture) ? 2.f : 0.f);
        };
        // The wall of a hollow within the structure is seen by nobody.
        std::ranges::sort(texels, {}, badness);
        // Lifted a little off the surface, so that the ray does not start by hitting its own
        // triangle.
        const auto isOutside = [&](const Texel* texel) {
            return !IsBlocked(_mesh, texel->point + texel->normal * 0.02f, painted.seenFrom);
        };
        const auto seen = std::find_if(texels.begin(), texels.begin() + std::min(std::ssize(texels), 400l), isOutside);
        // With more than 400 texels, a vain search stops at one that was not tested, not at the
        // end; hence the second test. If that fails too, the least bad texel serves.
        painted.pin = (seen != texels.end() && isOutside(*seen) ? *seen : texels.front())->point;
        return painted;
    }

    // Looks at four texels placed diagonally around this one. Only colours are compared, so
    // neighbours of the same colour have no border between them.
    bool IsAtABorder(const Texel& texel, const Picture& picture) const {
        constexpr int Margin = 3;
        for (const int x : {texel.x - Margin, texel.x + Margin})
            for (const int y : {texel.y - Margin, texel.y + Margin})
                if (picture.Get(std::clamp(x, 0, _width - 1), std::clamp(y, 0, _height - 1)) !=
                    picture.Get(texel.x, texel.y))
                    return true;
        return false;
    }

    const Mesh& _mesh;
    const Box _box;
    const float _length;
    const int _width, _height;
    const bool _symmetric, _standing;
    const std::vector<Texel> _texels;
    std::optional<Ways> _ways;
};

}  // namespace

std::vector<PaintedMap> PaintAreas(const Mesh& mesh, int width, int height, const std::vector<AreaMap>& maps,
                                   bool symmetric, bool standing) {
    // Returns before the painter works out the texels, which would be for nothing.
    if (maps.empty()) return {};
    AreaPainter painter(mesh, width, height, symmetric, standing);
    std::vector<PaintedMap> painted;
    for (const AreaMap& map : maps) painted.push_back(painter.Paint(map));
    return painted;
}

}  // namespace sample
