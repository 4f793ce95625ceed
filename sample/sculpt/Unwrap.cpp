/*
 * Cuts a mesh into flat charts, packs them into one picture and replaces the mesh by one with uvs.
 * Run fixes the order: edges are matched into neighbours, triangles get one of six directions,
 * connected triangles of one direction grow into charts, and the charts are packed. The mesh is
 * rewritten last, because everything before refers to the old triangle numbers. Packing tries
 * shelves at several picture sizes and, where a large picture still falls short of the wanted
 * density, lets the charts interlock on a grid of squares.
 */
#include "sculpt/Unwrap.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <map>
#include <stdexcept>

namespace sample {
namespace {

constexpr float Gap = 3;            // free texels around every chart
constexpr float Enlarged = 2.5f;    // how much larger a fine area is drawn
constexpr int Large = 2048 * 1024;  // a texture that is worth the time to pack it closely

struct Chart {
    int direction = 0;
    std::vector<uint32_t> triangles;
    Vec2 right{1, 0};             // in the plane of the direction: the way its picture is turned
    Vec2 low{1e9f}, high{-1e9f};  // in its picture, centimetres
    Vec2 at{0};                   // lower corner in the texture, texels
    Vec2 Turned(Vec2 p) const { return {glm::dot(p, right), glm::dot(p, Vec2(-right.y, right.x))}; }
};

// The axes along which the points spread most and least, longest first.
Mat PrincipalAxes(const Mesh& mesh) {
    Vec mean(0);
    for (Vec p : mesh.positions) mean += p / float(mesh.positions.size());
    Mat spread(0);
    for (Vec p : mesh.positions) spread += glm::outerProduct(p - mean, p - mean);
    // Multiplying by the spread again and again pulls a vector towards the longest axis. A start
    // at right angles to that axis would never get there, hence the crooked numbers.
    Vec first(0.3f, 1, 0.2f);
    for (int i = 0; i < 40; ++i) first = glm::normalize(spread * first);
    Vec second = glm::normalize(glm::cross(first, Vec(0.31f, 0.17f, 0.93f)));
    for (int i = 0; i < 40; ++i) {
        // Without taking the first axis out each time, rounding would draw the second one back to
        // it.
        const Vec next = spread * second, flat = next - first * glm::dot(next, first);
        if (glm::length(flat) < 1e-9f) break;
        second = glm::normalize(flat);
    }
    return Mat(first, second, glm::cross(first, second));
}

class Unwrapper {
public:
    // Turned charts try 36 angles, five degrees apart, the others only the angle zero. The mesh
    // and the field are held by reference and must outlive the object.
    Unwrapper(Mesh& mesh, Charts charts, const Field& fineArea)
        : _mesh(mesh), _turns(charts == Charts::Turned ? 36 : 1), _fineArea(fineArea), _axes(PrincipalAxes(mesh)) {
        for (int i = 0; i < 6; ++i) {
            const Vec out = _axes[i / 2] * (i % 2 ? -1.f : 1.f);
            // The picture's right runs along the longest axis that lies in the plane, so that charts lie lengthwise.
            const Vec right = i / 2 == 0 ? _axes[1] : _axes[0];
            // Right, up and out form a right-handed frame, so a triangle that looks along `out`
            // runs counter-clockwise in its picture. Cover's edge test relies on this.
            _out[i] = out, _right[i] = right, _up[i] = glm::cross(out, right);
        }
    }

    Size Run(float density, int most) {
        FindNeighbours();
        Label();
        GatherCharts();
        const Size size = Pack(density, most);
        Write(size);
        return size;
    }

private:
    Vec Corner(uint32_t triangle, int k) const { return _mesh.positions[_mesh.indices[triangle * 3 + size_t(k)]]; }

    // Two triangles are neighbours when they run along an edge in opposite directions: 5 to 9 in
    // one meets 9 to 5 in the other. Entry 3 * t + k belongs to the edge from corner k of triangle
    // t to its next corner; ~0u means that nobody is there.
    void FindNeighbours() {
        const size_t count = _mesh.Triangles();
        _neighbours.assign(count * 3, ~0u);
        std::map<std::pair<uint32_t, uint32_t>, size_t> open;
        for (size_t i = 0; i < count * 3; ++i) {
            const uint32_t a = _mesh.indices[i], b = _mesh.indices[i / 3 * 3 + (i + 1) % 3];
            const auto it = open.find({b, a});
            if (it == open.end()) {
                open[{a, b}] = i;
                continue;
            }
            _neighbours[i] = uint32_t(it->second / 3), _neighbours[it->second] = uint32_t(i / 3);
            open.erase(it);
        }
    }

    void Label() {
        const size_t count = _mesh.Triangles();
        std::vector<Vec> normals(count);
        for (uint32_t t = 0; t < count; ++t) {
            const Vec n = glm::cross(Corner(t, 1) - Corner(t, 0), Corner(t, 2) - Corner(t, 0));
            const float l = glm::length(n);
            // A triangle without area scores alike in all directions, so its neighbours decide.
            normals[t] = l > 1e-12f ? n / l : Vec(0);
        }
        _labels.assign(count, 0);
        for (int round = 0; round < 6; ++round) {
            std::vector<int> next(count);
            for (size_t t = 0; t < count; ++t) {
                float best = -9;
                for (int d = 0; d < 6; ++d) {
                    float score = glm::dot(normals[t], _out[d]);
                    // A unit normal agrees with one of the six by at least 0.57, and three
                    // neighbours add at most 0.66. Taking off 4 therefore keeps a triangle out of
                    // any direction that sees it edge-on or from behind.
                    if (score < 0.15f) score -= 4;
                    for (size_t k = 0; round > 0 && k < 3; ++k) {
                        const uint32_t n = _neighbours[t * 3 + k];
                        // This smooths ragged borders: 0.75 for one direction with one neighbour
                        // makes 0.97, 0.66 for another with two makes 1.10, and the triangle
                        // changes over.
                        if (n != ~0u && _labels[n] == d) score += 0.22f;
                    }
                    if (score > best) best = score, next[t] = d;
                }
            }
            _labels.swap(next);
        }
        // The 6 is added after the rounds, which compare labels with plain directions. Since the
        // labels then differ, no chart mixes the two scales.
        for (uint32_t t = 0; _fineArea && t < count; ++t)
            if (_fineArea((Corner(t, 0) + Corner(t, 1) + Corner(t, 2)) / 3.f) < 0) _labels[t] += 6;
    }

    // Connected triangles of one direction. Where a chart would cover itself, the covering triangle waits for another
    // chart.
    void GatherCharts() {
        const size_t count = _mesh.Triangles();
        std::vector<char> taken(count, 0);
        // The skin has ears and toes: of two small triangles that share texels, one wears the other's colour and light.
        constexpr size_t Many = 8000;
        // This grid only serves the overlap test. Beyond 8000 triangles it has about 40 cells to a
        // triangle, so 10000 triangles get 400000; smaller meshes get 20000 in all.
        const float texel = std::sqrt(_mesh.Area() / (count > Many ? 40.f * float(count) : 20000.f));
        for (uint32_t seed = 0; seed < count; ++seed) {
            if (taken[seed]) continue;
            Chart chart;
            chart.direction = _labels[seed];
            std::map<std::pair<int, int>, uint32_t> covered;
            std::vector<uint32_t> open{seed};
            taken[seed] = 1;
            while (!open.empty()) {
                const uint32_t t = open.back();
                open.pop_back();
                if (!Cover(covered, t, chart.direction, texel)) {
                    // Freed again, so that another neighbour or a later seed can take it. A seed
                    // itself finds nothing covered yet, so each chart gets at least one triangle.
                    taken[t] = 0;
                    continue;
                }
                chart.triangles.push_back(t);
                for (int k = 0; k < 3; ++k) {
                    const uint32_t n = _neighbours[t * 3 + size_t(k)];
                    if (n != ~0u && !taken[n] && _labels[n] == chart.direction) taken[n] = 1, open.push_back(n);
                }
            }
            Turn(chart);
            _charts.push_back(std::move(chart));
            if (!taken[seed]) taken[seed] = 1;
        }
    }

    // Lays a slanting chart down lengthwise, so that it takes up little room.
    void Turn(Chart& chart) const {
        std::vector<Vec2> corners;
        for (uint32_t t : chart.triangles)
            for (int k = 0; k < 3; ++k) corners.push_back(Flat(Corner(t, k), chart.direction));
        float least = std::numeric_limits<float>::max();
        for (int i = 0; i < _turns; ++i) {
            const float angle = float(i) * 3.14159265f / float(_turns);
            Chart turned;
            turned.right = {std::cos(angle), std::sin(angle)};
            for (Vec2 corner : corners) {
                const Vec2 q = turned.Turned(corner);
                turned.low = glm::min(turned.low, q), turned.high = glm::max(turned.high, q);
            }
            const Vec2 size = turned.high - turned.low;
            const float room = size.x * size.y * (size.y > size.x ? 1.2f : 1);  // long ones stack better lying
            // A later angle must save at least 5 percent, so near ties keep the earlier one. A box
            // of 2 by 5 counts 12 standing and 10 lying; 10 is below 0.95 * 12 = 11.4, so it is
            // laid down.
            if (room > 0.95f * least) continue;
            least = room;
            chart.right = turned.right, chart.low = turned.low, chart.high = turned.high;
        }
    }

    // Labels from 6 on are the same directions within the fine area.
    Vec2 Flat(Vec p, int label) const {
        // Label 8 is direction 2 drawn 2.5 times as large. Charts take their sizes from here, so
        // the packing needs no special case for the fine area.
        return Vec2(glm::dot(p, _right[label % 6]), glm::dot(p, _up[label % 6])) * (label < 6 ? 1 : Enlarged);
    }

    // Marks the texels whose centres the triangle covers; false when one belongs to another triangle already.
    bool Cover(std::map<std::pair<int, int>, uint32_t>& covered, uint32_t t, int direction, float texel) const {
        const Vec2 a = Flat(Corner(t, 0), direction) / texel, b = Flat(Corner(t, 1), direction) / texel,
                   c = Flat(Corner(t, 2), direction) / texel;
        const auto edge = [](Vec2 p, Vec2 q, Vec2 r) { return (q.x - p.x) * (r.y - p.y) - (q.y - p.y) * (r.x - p.x); };
        const Vec2 low = glm::min(a, glm::min(b, c)), high = glm::max(a, glm::max(b, c));
        // Collected first and marked only at the end, so that a triangle that is turned down
        // leaves no marks behind.
        std::vector<std::pair<int, int>> mine;
        for (int y = int(std::floor(low.y)); y <= int(high.y); ++y)
            for (int x = int(std::floor(low.x)); x <= int(high.x); ++x) {
                const Vec2 p(float(x) + 0.5f, float(y) + 0.5f);
                // A centre on an edge counts for neither side, so neighbours in a chart don't
                // clash over it.
                constexpr float In = 1e-3f;
                if (edge(a, b, p) <= In || edge(b, c, p) <= In || edge(c, a, p) <= In) continue;
                if (covered.count({x, y})) return false;
                mine.push_back({x, y});
            }
        for (const auto& m : mine) covered[m] = t;
        return true;
    }

    // Puts the charts onto shelves, at so many texels to a centimetre; false when they don't fit.
    bool Shelve(float scale, Size size) {
        float x = 0, y = 0, shelf = 0;
        for (size_t i : _order) {
            Chart& c = _charts[i];
            // The gap doesn't grow with the scale: 10 centimetres at 4 texels each need 40 + 6 =
            // 46.
            const Vec2 need = (c.high - c.low) * scale + 2 * Gap;
            if (x + need.x > float(size.width)) x = 0, y += shelf, shelf = 0;
            if (need.x > float(size.width) || y + need.y > float(size.height)) return false;
            // Places are written even in a trial that fails further on, so they are good only
            // after a call that returned true.
            c.at = Vec2(x + Gap, y + Gap);
            x += need.x, shelf = std::max(shelf, need.y);
        }
        return true;
    }

    Size Pack(float density, int most) {
        _order.resize(_charts.size());
        for (size_t i = 0; i < _order.size(); ++i) _order[i] = i;
        // With the highest first, charts of similar height share a shelf and waste little above
        // them. Only the numbers are sorted, the charts stay where they are.
        std::stable_sort(_order.begin(), _order.end(), [&](size_t a, size_t b) {
            return _charts[a].high.y - _charts[a].low.y > _charts[b].high.y - _charts[b].low.y;
        });
        Size best;
        for (int side = 64; side * side <= most && _scale < density; side *= 2)
            for (const Size size : {Size{side, side}, Size{side * 2, side / 2}, Size{side * 4, side / 4},
                                    Size{side * 2, side}, Size{side * 4, side / 2}}) {
                if (size.width * size.height > most) continue;
                // Sixteen halvings narrow the range of 200 to about 0.003. `fits` is either 0 or a
                // scale that Shelve has accepted at this size.
                float fits = 0, tooMuch = 200;
                for (int i = 0; i < 16; ++i) {
                    const float scale = 0.5f * (fits + tooMuch);
                    (Shelve(scale, size) ? fits : tooMuch) = scale;
                }
                // While the density isn't reached, another size must gain more than 4 percent:
                // after a scale of 10 it has to pass 10.4.
                const bool better = _scale < density
                                        ? fits > _scale * 1.04f
                                        : fits >= density && size.width * size.height < best.width * best.height;
                if (better) _scale = fits, best = size;
            }
        // This also happens when `most` is below 64 * 64 = 4096, as then no size is tried.
        if (best.width == 0) throw std::runtime_error("The charts don't fit into the largest texture");
        // Later trials have moved the charts, so they are put back to where the best size had
        // them.
        Shelve(_scale, best);
        if (best.width * best.height >= Large && _scale < density) Interlock(density, best);
        return best;
    }

    // The texture in squares, which are free or taken.
    struct Squares {
        static constexpr int Side = 8;  // texels
        int width, height;
        std::vector<char> taken;
        Squares(int w, int h) : width(w), height(h), taken(size_t(w) * size_t(h), 0) {}
        char& At(int x, int y) { return taken[size_t(y) * size_t(width) + size_t(x)]; }
    };

    // Those that a chart needs, with the gap around it.
    std::vector<std::pair<int, int>> Needed(const Chart& chart, float scale) const {
        const Vec2 size = ((chart.high - chart.low) * scale + 2 * Gap) / float(Squares::Side);
        Squares squares(int(size.x) + 1, int(size.y) + 1);
        for (uint32_t t : chart.triangles) {
            Vec2 corners[3];
            // Counted from the outer corner of the gap, which Nest puts onto the corner of a
            // square, so both grids agree.
            for (int k = 0; k < 3; ++k)
                corners[k] = (chart.Turned(Flat(Corner(t, k), chart.direction)) - chart.low) * scale + Gap;
            const Vec2 low = glm::min(corners[0], glm::min(corners[1], corners[2])) - Gap,
                       high = glm::max(corners[0], glm::max(corners[1], corners[2])) + Gap;
            for (int y = int(low.y) / Squares::Side; y <= int(high.y) / Squares::Side && y < squares.height; ++y)
                for (int x = int(low.x) / Squares::Side; x <= int(high.x) / Squares::Side && x < squares.width; ++x)
                    if (Touches(corners, (Vec2(x, y) + 0.5f) * float(Squares::Side))) squares.At(x, y) = 1;
        }
        std::vector<std::pair<int, int>> needed;
        for (int y = 0; y < squares.height; ++y)
            for (int x = 0; x < squares.width; ++x)
                if (squares.At(x, y)) needed.push_back({x, y});
        return needed;
    }

    // Whether a triangle comes nearer to a square than the gap.
    static bool Touches(const Vec2 (&corners)[3], Vec2 middle) {
        const float half = 0.5f * Squares::Side + Gap;
        for (int k = 0; k < 3; ++k) {
            const Vec2 a = corners[k], run = corners[(k + 1) % 3] - a, across{run.y, -run.x};
            // `inside` tells on which side of the edge the triangle lies, so either winding works.
            // `across` needn't be normalised, because `here` and `reach` both carry its length.
            const float inside = glm::dot(corners[(k + 2) % 3] - a, across), here = glm::dot(middle - a, across);
            const float reach = half * (std::abs(across.x) + std::abs(across.y));
            // An edge with the triangle on one side and the whole grown square on the other proves
            // them apart. Whatever isn't proved counts as touching, so there may be squares too
            // many but not too few.
            if (inside > 0 ? here < -reach : here > reach) return false;
        }
        return true;
    }

    // Small charts lie between the limbs of the large ones; false when they don't fit.
    bool Nest(float scale, Size size, std::vector<Vec2>& places) const {
        Squares squares(size.width / Squares::Side, size.height / Squares::Side);
        for (size_t i : _order) {
            const auto needed = Needed(_charts[i], scale);
            int right = 0, top = 0;
            for (const auto& [x, y] : needed) right = std::max(right, x), top = std::max(top, y);
            const auto isFree = [&](int x, int y) {
                return std::ranges::none_of(needed,
                                            [&](const auto& n) { return squares.At(x + n.first, y + n.second); });
            };
            int x = 0, y = 0;
            // The range is tested before isFree, which reads the squares unchecked. A chart wider
            // than the picture fails in every row until the rows run out.
            while (y + top < squares.height && !(x + right < squares.width && isFree(x, y)))
                if (++x + right >= squares.width) x = 0, ++y;
            if (y + top >= squares.height) return false;
            for (const auto& n : needed) squares.At(x + n.first, y + n.second) = 1;
            places[i] = Vec2(x, y) * float(Squares::Side) + Gap;
        }
        return true;
    }

    // Where texels are scarce, the charts move closer together than on shelves.
    void Interlock(float density, Size size) {
        std::vector<Vec2> places(_charts.size());
        // The shelves' scale is known to fit, so the search starts there. With 10 on the shelves
        // and 30 wanted, it tries 15 and then 17.5 or 12.5.
        float fits = _scale, tooMuch = std::min(density, 2 * _scale);
        for (int i = 0; i < 6; ++i) {
            const float scale = 0.5f * (fits + tooMuch);
            if (!Nest(scale, size, places)) {
                tooMuch = scale;
                continue;
            }
            fits = _scale = scale;
            // Copied only after a success, so places and scale belong together; if no trial fits,
            // the shelves stay as they are.
            for (size_t k = 0; k < places.size(); ++k) _charts[k].at = places[k];
        }
    }

    void Write(Size size) {
        Mesh out;
        for (const Chart& c : _charts) {
            // Each chart has a map of its own, so a vertex that two charts use is copied into both
            // and gets a uv in each.
            std::map<uint32_t, uint32_t> places;
            for (uint32_t t : c.triangles)
                for (size_t k = 0; k < 3; ++k) {
                    const uint32_t i = _mesh.indices[t * 3 + k];
                    const auto [it, isNew] = places.emplace(i, uint32_t(out.positions.size()));
                    if (isNew) AddVertex(out, c, i, size);
                    out.indices.push_back(it->second);
                }
        }
        _mesh = std::move(out);
    }

    void AddVertex(Mesh& out, const Chart& c, uint32_t i, Size size) const {
        const Vec p = _mesh.positions[i];
        // Needed lays the corners out by the same steps, so a change here must be made there too.
        const Vec2 texel = (c.Turned(Flat(p, c.direction)) - c.low) * _scale + c.at;
        out.positions.push_back(p), out.normals.push_back(_mesh.normals[i]);
        // The second coordinate runs against the rows of the layout: 256 of 1024 becomes 0.75.
        out.uvs.push_back({texel.x / float(size.width), 1 - texel.y / float(size.height)});
    }

    Mesh& _mesh;
    int _turns;  // that are tried
    const Field& _fineArea;
    Mat _axes;
    Vec _out[6], _right[6], _up[6];
    std::vector<uint32_t> _neighbours;
    std::vector<int> _labels;
    std::vector<Chart> _charts;
    std::vector<size_t> _order;
    // Texels to a centimetre. Starting from zero, the first size that fits at all counts as
    // better.
    float _scale = 0;
};

}  // namespace

Size Unwrap(Mesh& mesh, float density, int most, Charts charts, const Field& fineArea) {
    return Unwrapper(mesh, charts, fineArea).Run(density, most);
}

}  // namespace sample
