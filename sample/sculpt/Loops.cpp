#include "sculpt/Loops.h"

#include <algorithm>
#include <numeric>
#include <queue>

#include "sculpt/Groups.h"

namespace sample {
namespace {

constexpr uint32_t None = ~0u;
constexpr float Far = 1e9f;

uint32_t Next(uint32_t corner) { return corner % 3 == 2 ? corner - 2 : corner + 1; }
uint32_t Previous(uint32_t corner) { return corner % 3 == 0 ? corner + 2 : corner - 1; }

// Each corner stands for the edge that leads from it to the next one of its triangle. Where the surface merely touches
// itself, it is apart.
class Sewn {
public:
    explicit Sewn(const Mesh& mesh)
        : _mesh(mesh), _points(mesh.positions), _at(mesh.indices), _other(_at.size(), None) {
        std::vector<uint32_t> first(_points.size() + 1), leaving(_at.size());  // the edges that leave each point
        for (uint32_t at : _at) ++first[at + 1];
        std::partial_sum(first.begin(), first.end(), first.begin());
        std::vector<uint32_t> next(first.begin(), first.end() - 1);
        for (uint32_t e = 0; e < _at.size(); ++e) leaving[next[_at[e]]++] = e;
        for (uint32_t e = 0; e < _at.size(); ++e) {
            const uint32_t to = _at[Next(e)];
            for (uint32_t i = first[to]; i < first[to + 1] && _other[e] == None; ++i)
                if (const uint32_t back = leaving[i]; _at[Next(back)] == _at[e] && _other[back] == None)
                    _other[e] = back, _other[back] = e;
        }
        _isClosed = std::ranges::count(_other, None) == 0;
        FindPlaces();
    }

    bool IsClosed() const { return _isClosed; }
    int Holes() const { return int(_pieces.size()) - (int(_edgeFrom.size()) - int(_at.size() / 6)) / 2; }

    // The shortest loop that does not divide the surface.
    std::vector<uint32_t> ShortestLoop(float longest) const {
        std::vector<uint32_t> best;
        float least = longest;
        // From where they begin, loops lead to a hole, around it and back: from beside the hole there are shorter ones.
        for (const std::vector<uint32_t>& far : LoopsFrom(_pieces, Far))
            for (uint32_t root = _place[far[far.size() / 2]];;) {
                const auto loops = LoopsFrom({root}, least);
                const auto shortest = std::ranges::min_element(loops, {}, [&](const auto& l) { return Length(l); });
                if (shortest == loops.end() || Length(*shortest) >= least) break;
                best = *shortest, least = Length(best), root = _place[best[best.size() / 2]];
            }
        return best;
    }

    // The shortest one that crosses the given one. If that leads around a strand, this one does around the hole beside.
    std::vector<uint32_t> ShortestAcross(const std::vector<uint32_t>& loop, float longest) const {
        Sewn open = *this;
        open.Cut(loop);
        // The corners of the lids begin there. Each lid has as many triangles as the loop has edges.
        const uint32_t first = uint32_t(_at.size()), count = uint32_t(loop.size());
        const std::vector<uint32_t> middles = {open._place[first + 2], open._place[first + 3 * count + 2]};
        std::vector<uint32_t> best;
        for (uint32_t i = 0; i < count; i += 1 + count / 8) {
            const uint32_t to = open._place[Next(_other[loop[i]])];
            const Tree tree = open.Grown({open._place[loop[i]]}, longest, middles);
            if (tree.way[to] >= longest) continue;
            longest = tree.way[to], best = open.WayTo(to, tree);
        }
        // Back on the whole surface: an edge of a lid is the one that the lid has taken the place of.
        for (uint32_t& e : best)
            if (e >= first) e = _other[open._other[e]];
        return WithoutDetour(best);
    }

    Loop Described(const std::vector<uint32_t>& edges) const {
        Loop loop{{}, {}, Length(edges)};
        for (uint32_t e : edges) {
            loop.points.push_back(_points[_at[e]]);
            loop.normals.push_back(_at[e] < _mesh.normals.size() ? _mesh.normals[_at[e]] : Vec(0));
        }
        return loop;
    }

    // Closes both sides of the cut with a fan around its middle.
    void Cut(const std::vector<uint32_t>& edges) {
        Vec middle(0);
        for (uint32_t e : edges) middle += _points[_at[e]] / float(edges.size());
        std::vector<uint32_t> others;
        for (uint32_t e : edges) others.push_back(_other[e]);
        std::ranges::reverse(others);
        for (const std::vector<uint32_t>& border : {edges, others}) {
            const uint32_t centre = uint32_t(_points.size()), first = uint32_t(_at.size()),
                           count = uint32_t(border.size());
            _points.push_back(middle);
            for (uint32_t i = 0; i < count; ++i) {
                const uint32_t e = border[i], t = first + 3 * i;
                _at.insert(_at.end(), {_at[Next(e)], _at[e], centre});
                _other.insert(_other.end(),
                              {e, first + 3 * ((i + count - 1) % count) + 2, first + 3 * ((i + 1) % count) + 1});
                _other[e] = t;
            }
        }
        FindPlaces();
    }

private:
    // What lies between two visits of one place is a loop of its own.
    std::vector<uint32_t> WithoutDetour(const std::vector<uint32_t>& loop) const {
        for (size_t length = 1; length < loop.size(); ++length)
            for (size_t i = 0; i + length < loop.size(); ++i)
                if (_place[loop[i]] == _place[loop[i + length]])
                    return {loop.begin() + long(i), loop.begin() + long(i + length)};
        return loop;
    }

    void FindPlaces() {
        Groups places(_at.size()), pieces(_at.size() / 3);
        for (uint32_t e = 0; e < _at.size(); ++e)
            if (_other[e] != None) places.Join(e, Next(_other[e])), pieces.Join(e / 3, _other[e] / 3);
        _place.assign(_at.size(), None), _edgeFrom.clear(), _pieces.clear();
        for (uint32_t e = 0; e < _at.size(); ++e) {
            uint32_t& place = _place[places.Of(e)];
            if (place == None) place = uint32_t(_edgeFrom.size()), _edgeFrom.push_back(e);
            _place[e] = place;
        }
        for (uint32_t t = 0; t < _at.size() / 3; ++t)
            if (pieces.Of(t) == t) _pieces.push_back(_place[3 * t]);
    }

    float LengthOf(uint32_t e) const { return glm::distance(_points[_at[e]], _points[_at[Next(e)]]); }
    float Length(const std::vector<uint32_t>& edges) const {
        float length = 0;
        for (uint32_t e : edges) length += LengthOf(e);
        return length;
    }

    // The shortest ways from the roots, no longer than `longest`.
    struct Tree {
        std::vector<float> way;
        std::vector<uint32_t> by;  // the edge that leads to each place
    };
    Tree Grown(const std::vector<uint32_t>& roots, float longest, const std::vector<uint32_t>& barred = {}) const {
        Tree tree{std::vector<float>(_edgeFrom.size(), Far), std::vector<uint32_t>(_edgeFrom.size(), None)};
        for (uint32_t place : barred) tree.way[place] = -1;
        std::priority_queue<std::pair<float, uint32_t>, std::vector<std::pair<float, uint32_t>>, std::greater<>> next;
        for (uint32_t root : roots) tree.way[root] = 0, next.emplace(0.f, root);
        while (!next.empty()) {
            const auto [length, place] = next.top();
            next.pop();
            if (length > tree.way[place]) continue;
            uint32_t e = _edgeFrom[place];
            do {
                const uint32_t to = _place[Next(e)];
                if (const float there = length + LengthOf(e); there < tree.way[to] && there <= longest)
                    tree.way[to] = there, tree.by[to] = e, next.emplace(there, to);
                e = _other[Previous(e)];
            } while (e != _edgeFrom[place]);
        }
        return tree;
    }

    std::vector<uint32_t> WayTo(uint32_t place, const Tree& tree) const {
        std::vector<uint32_t> edges;
        for (; tree.by[place] != None; place = _place[tree.by[place]]) edges.push_back(tree.by[place]);
        std::ranges::reverse(edges);
        return edges;
    }

    // Another tree grows over the triangles, between the branches of the first, and takes the edges that would close
    // long loops. The edges in neither close the loops that do not divide the surface.
    std::vector<std::vector<uint32_t>> LoopsFrom(const std::vector<uint32_t>& roots, float longest) const {
        const Tree tree = Grown(roots, longest);
        Groups triangles(_at.size() / 3);
        std::vector<std::pair<float, uint32_t>> closing;
        for (uint32_t e = 0; e < _at.size(); ++e) {
            const uint32_t from = _place[e], to = _place[Next(e)];
            if (e > _other[e] || tree.by[to] == e || tree.by[from] == _other[e]) continue;
            if (tree.way[from] < Far && tree.way[to] < Far)
                closing.emplace_back(tree.way[from] + tree.way[to] + LengthOf(e), e);
            else
                triangles.Join(e / 3, _other[e] / 3);
        }
        std::ranges::sort(closing, std::greater<>());
        std::vector<std::vector<uint32_t>> loops;
        for (const auto& [length, e] : closing)
            if (!triangles.Join(e / 3, _other[e] / 3)) loops.push_back(ClosedBy(e, tree));
        return loops;
    }

    // The way that leads from the fork of the tree over the edge and back.
    std::vector<uint32_t> ClosedBy(uint32_t edge, const Tree& tree) const {
        const std::vector<uint32_t> there = WayTo(_place[edge], tree), back = WayTo(_place[Next(edge)], tree);
        const size_t fork = size_t(std::ranges::mismatch(there, back).in1 - there.begin());
        std::vector<uint32_t> loop(there.begin() + long(fork), there.end());
        loop.push_back(edge);
        for (size_t i = back.size(); i > fork; --i) loop.push_back(_other[back[i - 1]]);
        return loop;
    }

    const Mesh& _mesh;
    std::vector<Vec> _points;
    std::vector<uint32_t> _at;        // the point of each corner
    std::vector<uint32_t> _other;     // the same edge, in the triangle beyond it
    std::vector<uint32_t> _place;     // of each corner
    std::vector<uint32_t> _edgeFrom;  // one from each place
    std::vector<uint32_t> _pieces;    // a place on each
    bool _isClosed;
};

}  // namespace

Vec Loop::Middle() const {
    Vec sum(0);
    for (Vec p : points) sum += p;
    return sum / float(points.size());
}

bool Loop::IsAroundHole() const {
    const Vec middle = Middle();
    float towards = 0;
    for (size_t i = 0; i < points.size(); ++i) towards += glm::dot(normals[i], middle - points[i]);
    return towards > 0;
}

std::vector<Loop> SurplusHoles(const Mesh& mesh, int wanted, float longest) {
    Sewn sewn(mesh);
    std::vector<Loop> holes;
    while (sewn.IsClosed() && sewn.Holes() > std::max(wanted, 0)) {
        std::vector<uint32_t> loop = sewn.ShortestLoop(longest);
        if (loop.empty()) break;
        if (!sewn.Described(loop).IsAroundHole()) {
            const std::vector<uint32_t> across = sewn.ShortestAcross(loop, longest);
            if (across.empty()) {  // the hole beside the strand is large, and so one of those that are wanted
                sewn.Cut(loop), --wanted;
                continue;
            }
            loop = across;
        }
        holes.push_back(sewn.Described(loop));
        sewn.Cut(loop);
    }
    return holes;
}

}  // namespace sample
