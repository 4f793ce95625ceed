#include "sculpt/Surface.h"

#include <cmath>
#include <numeric>

#include "sculpt/Parallel.h"

namespace sample {
namespace {

int FloorDivide(int a, int b) { return a >= 0 ? a / b : -((b - 1 - a) / b); }

Vec Gradient(const FieldNode& f, Vec p, float h) {
    const Vec a(1, -1, -1), b(-1, -1, 1), c(-1, 1, -1), d(1, 1, 1);
    return (a * f.At(p + a * h) + b * f.At(p + b * h) + c * f.At(p + c * h) + d * f.At(p + d * h)) / (4 * h);
}

// A cell's corners are numbered by their bits: 1 to the right, 2 above, 4 in front. The edge along an axis that begins
// at that corner:
size_t EdgeOf(int axis, int corner) {
    const int across = axis == 0 ? corner >> 1 : axis == 1 ? (corner & 1) | (corner >> 1 & 2) : corner & 3;
    return size_t(axis * 4 + across);
}

// For each edge of a cell the sheet of the surface that crosses it. Sheets run over the cell's faces from edge to edge;
// where a face leaves the choice, its middle decides what hangs together.
std::array<uint8_t, 12> SheetsIn(const float* value) {
    std::array<uint8_t, 12> root;
    std::iota(root.begin(), root.end(), uint8_t(0));
    const auto join = [&](size_t a, size_t b) {
        const uint8_t from = root[a], to = root[b];
        std::replace(root.begin(), root.end(), from, to);
    };
    for (int axis = 0; axis < 3; ++axis)
        for (int side = 0; side < 2; ++side) {
            const int u = (axis + 1) % 3, v = (axis + 2) % 3, base = side << axis;
            const int corners[4] = {base, base | 1 << u, base | 1 << u | 1 << v, base | 1 << v};
            const size_t edges[4] = {EdgeOf(u, corners[0]), EdgeOf(v, corners[1]), EdgeOf(u, corners[3]),
                                     EdgeOf(v, corners[0])};
            size_t crossed[4], count = 0;
            for (size_t i = 0; i < 4; ++i)
                if ((value[corners[i]] < 0) != (value[corners[(i + 1) % 4]] < 0)) crossed[count++] = i;
            if (count == 2) join(edges[crossed[0]], edges[crossed[1]]);
            if (count < 4) continue;
            const float a = value[corners[0]], b = value[corners[1]], c = value[corners[2]], d = value[corners[3]];
            const bool isInside = (a * c - b * d) / (a + c - b - d) < 0;
            for (size_t i = 0; i < 4; ++i)
                if ((value[corners[i]] < 0) != isInside) join(edges[(i + 3) % 4], edges[i]);
        }
    // Numbered from 0, in the order of the edges that are crossed.
    std::array<uint8_t, 12> sheets{};
    std::vector<uint8_t> known;
    for (int axis = 0; axis < 3; ++axis)
        for (int c = 0; c < 8; ++c) {
            if ((c >> axis & 1) || (value[c] < 0) == (value[c | 1 << axis] < 0)) continue;
            const size_t edge = EdgeOf(axis, c);
            const auto it = std::find(known.begin(), known.end(), root[edge]);
            sheets[edge] = uint8_t(it - known.begin());
            if (it == known.end()) known.push_back(root[edge]);
        }
    return sheets;
}

}  // namespace

Surface::Surface(const Field& field, float cell, Finish finish) : _field(field), _cell(cell) {
    const Box box = field.Node()->Bounds().Grown(cell);
    _origin = box.low;
    const Vec size = box.Size() / (cell * Side);
    int blocks = 1;
    while (float(blocks) < std::max({size.x, size.y, size.z})) blocks *= 2;
    Search(blocks);
    Follow();
    for (Block& block : _blocks) PlaceVertices(block);
    Connect();
    PartTouching();
    Divide(std::vector<bool>(_mesh.positions.size()));
    if (finish == Finish::Whole) Smoothen();
}

void Surface::Smoothen() {
    Relax();
    MeetEdges();
}

// From one cube around all down to single blocks, by halves: only those that the surface may cross are looked into.
void Surface::Search(int blocks) {
    constexpr size_t Few = 7;
    struct Part {
        FieldPtr field;
        Spot low;
    };
    std::vector<Part> parts{{_field.Node(), {0, 0, 0}}};
    for (;; blocks /= 2) {
        const float half = float(blocks * Side) * _cell * 0.5f, radius = half * 1.7321f;
        ForEach(parts.size(), Few, [&](size_t i) {
            Part& part = parts[i];
            const Vec centre = CornerAt(part.low, 0, 0, 0) + half;
            if (std::abs(part.field->At(centre)) > radius * 1.1f + _cell)
                part.field = nullptr;
            else if (const auto simpler = part.field->Near(centre, radius, 2 * _cell))
                part.field = simpler;
        });
        std::erase_if(parts, [](const Part& part) { return !part.field; });
        if (blocks == 1) break;
        const int b = blocks / 2;
        std::vector<Part> halves;
        for (const auto& [field, low] : parts)
            for (int i = 0; i < 8; ++i)
                halves.push_back({field, {low.x + (i & 1 ? b : 0), low.y + (i & 2 ? b : 0), low.z + (i & 4 ? b : 0)}});
        parts = std::move(halves);
    }
    std::vector<std::vector<float>> corners(parts.size());
    ForEach(parts.size(), Few, [&](size_t i) { corners[i] = CornersOf(*parts[i].field, parts[i].low); });
    for (size_t i = 0; i < parts.size(); ++i) AddBlock(parts[i].field, parts[i].low, std::move(corners[i]));
}

// Corner by corner only where the surface may be near: elsewhere one of each 27 speaks for its neighbours.
std::vector<float> Surface::CornersOf(const FieldNode& field, Spot at) const {
    constexpr int N = Side + 1, Few = N / 3;
    static_assert(N % 3 == 0);
    const float near = 5 * _cell;  // the groups reach two steps aslant, and many fields grow too fast
    std::vector<float> corners(N * N * N);
    std::array<bool, Few * Few * Few> isGuessed{};
    const auto place = [](int x, int y, int z) { return size_t((z * N + y) * N + x); };
    const auto each = [](int group, const auto& work) {
        const int low[3] = {group % Few * 3, group / Few % Few * 3, group / (Few * Few) * 3};
        for (int z = low[2]; z < low[2] + 3; ++z)
            for (int y = low[1]; y < low[1] + 3; ++y)
                for (int x = low[0]; x < low[0] + 3; ++x) work(x, y, z);
    };
    const auto look = [&](int group) {
        isGuessed[size_t(group)] = false;
        each(group, [&](int x, int y, int z) { corners[place(x, y, z)] = field.At(CornerAt(at, x, y, z)); });
    };
    for (int group = 0; group < Few * Few * Few; ++group) {
        const float middle =
            field.At(CornerAt(at, group % Few * 3 + 1, group / Few % Few * 3 + 1, group / (Few * Few) * 3 + 1));
        isGuessed[size_t(group)] = std::abs(middle) > near;
        if (isGuessed[size_t(group)])
            each(group, [&](int x, int y, int z) { corners[place(x, y, z)] = middle; });
        else
            look(group);
    }
    // A field that misjudges its distance is found out where the surface would run between the groups.
    const auto isCrossed = [&](int group) {
        bool crossed = false;
        each(group, [&](int x, int y, int z) {
            const bool inside = corners[place(x, y, z)] < 0;
            for (const auto& [i, j, k] :
                 {std::array{x - 1, y, z}, {x + 1, y, z}, {x, y - 1, z}, {x, y + 1, z}, {x, y, z - 1}, {x, y, z + 1}})
                if (std::min({i, j, k}) >= 0 && std::max({i, j, k}) < N)
                    crossed |= (corners[place(i, j, k)] < 0) != inside;
        });
        return crossed;
    };
    for (bool isSure = false; !isSure;) {
        isSure = true;
        for (int group = 0; group < Few * Few * Few; ++group)
            if (isGuessed[size_t(group)] && isCrossed(group)) look(group), isSure = false;
    }
    return corners;
}

void Surface::AddBlock(const FieldPtr& field, Spot at, std::vector<float> corners) {
    if (!_places.emplace(at, _blocks.size()).second) return;
    Block block{at, field, std::move(corners), {}};
    AgreeWithNeighbours(block);
    _blocks.push_back(std::move(block));
}

// Each block knows the field in its own simpler form. Where blocks touch, one of them decides: if they differed about
// what is inside, the surface would have a gap.
void Surface::AgreeWithNeighbours(Block& block) const {
    constexpr int N = Side + 1;
    const auto from = [](int step) { return step > 0 ? Side : 0; };
    const auto to = [](int step) { return step < 0 ? 0 : Side; };
    for (int k = -1; k <= 1; ++k)
        for (int j = -1; j <= 1; ++j)
            for (int i = -1; i <= 1; ++i) {
                const auto other = _places.find({block.at.x + i, block.at.y + j, block.at.z + k});
                if ((i == 0 && j == 0 && k == 0) || other == _places.end()) continue;
                const std::vector<float>& known = _blocks[other->second].corners;
                for (int z = from(k); z <= to(k); ++z)
                    for (int y = from(j); y <= to(j); ++y)
                        for (int x = from(i); x <= to(i); ++x)
                            block.corners[size_t((z * N + y) * N + x)] =
                                known[size_t(((z - k * Side) * N + y - j * Side) * N + x - i * Side)];
            }
}

// A field that misjudges its distance can hide a block from the search. The surface itself tells: where it leaves a
// block, the neighbour must be there.
void Surface::Follow() {
    constexpr int N = Side + 1;
    for (size_t b = 0; b < _blocks.size(); ++b) {
        for (int face = 0; face < 6; ++face) {
            const int axis = face / 2, plane = face % 2 ? Side : 0;
            Spot next = _blocks[b].at;
            (axis == 0 ? next.x : axis == 1 ? next.y : next.z) += face % 2 ? 1 : -1;
            if (_places.count(next)) continue;
            int inside = 0;
            for (int i = 0; i < N; ++i)
                for (int j = 0; j < N; ++j) {
                    const int x = axis == 0 ? plane : i,
                              y = axis == 1   ? plane
                                  : axis == 0 ? i
                                              : j,
                              z = axis == 2 ? plane : j;
                    inside += _blocks[b].corners[size_t((z * N + y) * N + x)] < 0;
                }
            if (inside == 0 || inside == N * N) continue;
            const float half = float(Side) * _cell * 0.5f;
            const auto simpler = _field.Node()->Near(CornerAt(next, 0, 0, 0) + half, half * 1.7321f, 2 * _cell);
            const FieldPtr& near = simpler ? simpler : _field.Node();
            AddBlock(near, next, CornersOf(*near, next));
        }
    }
}

Vec Surface::CornerAt(Spot b, int x, int y, int z) const {
    return _origin + Vec(float(b.x * Side + x), float(b.y * Side + y), float(b.z * Side + z)) * _cell;
}

// One vertex in a cell for each sheet of the surface that runs through it, at the middle of the sheet's crossings with
// the cell's edges. So the two sides of a thin layer stay apart.
void Surface::PlaceVertices(Block& block) {
    constexpr int N = Side + 1;
    block.vertices.assign(Side * Side * Side, None);
    block.sheets.assign(Side * Side * Side, {});
    for (int z = 0, cell = 0; z < Side; ++z)
        for (int y = 0; y < Side; ++y)
            for (int x = 0; x < Side; ++x, ++cell) {
                float value[8];
                int inside = 0;
                for (int c = 0; c < 8; ++c) {
                    value[c] = block.corners[size_t(((z + (c >> 2)) * N + y + ((c >> 1) & 1)) * N + x + (c & 1))];
                    inside += value[c] < 0;
                }
                if (inside == 0 || inside == 8) continue;
                const Sheets sheets = SheetsIn(value);
                Vec sum[4]{};
                float count[4]{};
                for (int c = 0; c < 8; ++c)
                    for (int axis = 0; axis < 3; ++axis) {
                        const int other = c | 1 << axis;
                        if (other == c || (value[c] < 0) == (value[other] < 0)) continue;
                        Vec at(float(c & 1), float((c >> 1) & 1), float(c >> 2));
                        at[axis] = value[c] / (value[c] - value[other]);
                        const size_t sheet = sheets[EdgeOf(axis, c)];
                        sum[sheet] += at, count[sheet] += 1;
                    }
                block.vertices[size_t(cell)] = uint32_t(_mesh.positions.size());
                block.sheets[size_t(cell)] = sheets;
                for (int sheet = 0; sheet < 4 && count[sheet] > 0; ++sheet)
                    _mesh.positions.push_back(CornerAt(block.at, x, y, z) + sum[sheet] / count[sheet] * _cell);
            }
}

// `edge` as seen from that cell.
uint32_t Surface::VertexOf(Spot c, size_t edge) const {
    const Spot b{FloorDivide(c.x, Side), FloorDivide(c.y, Side), FloorDivide(c.z, Side)};
    const auto it = _places.find(b);
    if (it == _places.end()) return None;
    const Block& block = _blocks[it->second];
    const size_t cell = size_t(((c.z - b.z * Side) * Side + c.y - b.y * Side) * Side + c.x - b.x * Side);
    return block.vertices[cell] == None ? None : block.vertices[cell] + block.sheets[cell][edge];
}

// Four vertices around every cell edge that the surface crosses.
void Surface::Connect() {
    constexpr int N = Side + 1;
    for (const Block& block : _blocks)
        for (int z = 0; z < Side; ++z)
            for (int y = 0; y < Side; ++y)
                for (int x = 0; x < Side; ++x) {
                    const size_t corner = size_t((z * N + y) * N + x);
                    const bool inside = block.corners[corner] < 0;
                    const size_t steps[3] = {1, size_t(N), size_t(N * N)};
                    for (int axis = 0; axis < 3; ++axis) {
                        if ((block.corners[corner + steps[axis]] < 0) == inside) continue;
                        const Spot c{block.at.x * Side + x, block.at.y * Side + y, block.at.z * Side + z};
                        Spot u{0, 0, 0}, v{0, 0, 0};
                        (axis == 0 ? u.y : axis == 1 ? u.z : u.x) = 1;
                        (axis == 0 ? v.z : axis == 1 ? v.x : v.y) = 1;
                        const int alongU = 1 << (axis + 1) % 3, alongV = 1 << (axis + 2) % 3;
                        uint32_t q[4] = {VertexOf({c.x - u.x - v.x, c.y - u.y - v.y, c.z - u.z - v.z},
                                                  EdgeOf(axis, alongU | alongV)),
                                         VertexOf({c.x - v.x, c.y - v.y, c.z - v.z}, EdgeOf(axis, alongV)),
                                         VertexOf(c, EdgeOf(axis, 0)),
                                         VertexOf({c.x - u.x, c.y - u.y, c.z - u.z}, EdgeOf(axis, alongU))};
                        if (q[0] == None || q[1] == None || q[2] == None || q[3] == None) continue;
                        if (!inside) std::swap(q[1], q[3]);
                        _quads.push_back({q[0], q[1], q[2], q[3]});
                    }
                }
}

// Where the surface touches itself along an edge between two vertices, four quads meet there. Each two of them get
// vertices of their own, or the edge would stay as it is when everything around it is reduced.
void Surface::PartTouching() {
    std::vector<uint32_t> first(_mesh.positions.size() + 1), quads(4 * _quads.size());  // the quads at each vertex
    for (const auto& quad : _quads)
        for (uint32_t v : quad) ++first[v + 1];
    std::partial_sum(first.begin(), first.end(), first.begin());
    std::vector<uint32_t> next(first.begin(), first.end() - 1);
    for (uint32_t q = 0; q < _quads.size(); ++q)
        for (uint32_t v : _quads[q]) quads[next[v]++] = q;

    const std::vector<std::array<uint32_t, 4>> touching = _quads;
    const auto beside = [&](uint32_t v, uint32_t q, size_t step) {
        const auto& quad = touching[q];
        return quad[(size_t(std::ranges::find(quad, v) - quad.begin()) + step) % 4];
    };
    for (uint32_t v = 0; v + 1 < first.size(); ++v) {
        std::vector<uint32_t> left(quads.begin() + first[v], quads.begin() + first[v + 1]);
        const auto isDouble = [&](uint32_t q) {
            return std::ranges::count(left, beside(v, q, 1), [&](uint32_t p) { return beside(v, p, 1); }) > 1;
        };
        if (std::ranges::none_of(left, isDouble)) continue;
        // Around the vertex from quad to quad. Of two that share an edge, the first goes with the first beyond it, and
        // so it does at the edge's other end.
        const std::vector<uint32_t> all = left;
        for (uint32_t own = v; !left.empty(); own = uint32_t(_mesh.positions.size())) {
            if (own != v) _mesh.positions.push_back(_mesh.positions[v]);
            for (uint32_t q = left.front(); std::erase(left, q) > 0;) {
                std::ranges::replace(_quads[q], v, own);
                const uint32_t to = beside(v, q, 1);
                const auto rank =
                    std::ranges::count_if(all, [&](uint32_t p) { return p < q && beside(v, p, 1) == to; });
                auto beyond = std::ranges::find(all, to, [&](uint32_t p) { return beside(v, p, 3); });
                for (long i = 0; i < rank && beyond != all.end(); ++i)
                    beyond = std::find_if(beyond + 1, all.end(), [&](uint32_t p) { return beside(v, p, 3) == to; });
                if (beyond == all.end()) break;
                q = *beyond;
            }
        }
    }
}

// Two triangles of each four vertices. An edge of the form must not be cut across; otherwise the shorter diagonal gives
// the better triangles.
void Surface::Divide(const std::vector<bool>& isOnEdge) {
    const auto& p = _mesh.positions;
    _mesh.indices.clear();
    for (const auto& q : _quads) {
        const bool first = isOnEdge[q[0]] && isOnEdge[q[2]], second = isOnEdge[q[1]] && isOnEdge[q[3]];
        const bool isFirst =
            first != second ? first : glm::distance(p[q[0]], p[q[2]]) <= glm::distance(p[q[1]], p[q[3]]);
        const uint32_t t[6] = {q[0], q[1], isFirst ? q[2] : q[3], isFirst ? q[0] : q[1], q[2], q[3]};
        _mesh.indices.insert(_mesh.indices.end(), t, t + 6);
    }
}

// Spreads the vertices evenly and puts them onto the true surface.
void Surface::Relax() {
    constexpr size_t Few = 20000;
    auto& points = _mesh.positions;
    std::vector<Vec> sum(points.size());
    std::vector<float> count(points.size());
    for (int round = 0; round < 2; ++round) {
        std::fill(sum.begin(), sum.end(), Vec(0));
        std::fill(count.begin(), count.end(), 0.f);
        for (size_t i = 0; i < _mesh.indices.size(); i += 3)
            for (size_t k = 0; k < 3; ++k) {
                const uint32_t a = _mesh.indices[i + k], b = _mesh.indices[i + (k + 1) % 3];
                sum[a] += points[b], sum[b] += points[a], count[a] += 1, count[b] += 1;
            }
        ForEach(points.size(), Few, [&](size_t i) {
            if (count[i] > 0) points[i] = Projected((sum[i] / count[i] + points[i]) * 0.5f);
        });
    }
    _mesh.normals.resize(points.size());
    ForEach(points.size(), Few, [&](size_t i) { _mesh.normals[i] = NormalAt(points[i]); });
}

// Which vertices look elsewhere than one of their neighbours: only there can an edge be, and most of a body is smooth.
std::vector<bool> Surface::NearBends() const {
    constexpr float Bent = 0.9f;
    std::vector<bool> isBent(_mesh.positions.size());
    for (size_t i = 0; i < _mesh.indices.size(); i += 3)
        for (size_t k = 0; k < 3; ++k) {
            const uint32_t a = _mesh.indices[i + k], b = _mesh.indices[i + (k + 1) % 3];
            if (glm::dot(_mesh.normals[a], _mesh.normals[b]) < Bent) isBent[a] = isBent[b] = true;
        }
    return isBent;
}

// A vertex beside an edge goes onto it, where the planes around it meet; otherwise the edge would be frayed.
void Surface::MeetEdges() {
    constexpr float Sharp = 0.75f;  // directions that agree less have an edge between them
    struct Around {
        Mat square{0};
        Vec sum{0}, normals{0};
        float count = 0;
    };
    auto& points = _mesh.positions;
    std::vector<Around> around(points.size());
    std::vector<bool> isOnEdge(points.size());
    const std::vector<bool> isBent = NearBends();
    for (size_t i = 0; i < _mesh.indices.size(); i += 3) {
        const uint32_t* v = &_mesh.indices[i];
        if (!isBent[v[0]] && !isBent[v[1]] && !isBent[v[2]]) continue;
        const Vec at = Projected((points[v[0]] + points[v[1]] + points[v[2]]) / 3.f), n = NormalAt(at);
        for (size_t k = 0; k < 3; ++k) {
            Around& a = around[v[k]];
            a.square += glm::outerProduct(n, n), a.sum += n * glm::dot(n, at - points[v[k]]);
            a.normals += n, a.count += 1;
        }
    }
    for (size_t i = 0; i < points.size(); ++i) {
        const Around& a = around[i];
        if (!isBent[i] || a.count == 0 || glm::length(a.normals) > Sharp * 1.15f * a.count) continue;
        isOnEdge[i] = true;
        const Vec step = glm::inverse(a.square + Mat(0.05f * a.count)) * a.sum;
        points[i] += step * std::min(1.f, 0.7f * _cell / std::max(glm::length(step), 1e-9f));
    }
    Divide(isOnEdge);
}

const FieldNode& Surface::FieldAt(Vec p) const {
    const Vec q = (p - _origin) / (_cell * Side);
    const auto it = _places.find({int(std::floor(q.x)), int(std::floor(q.y)), int(std::floor(q.z))});
    return it == _places.end() ? *_field.Node() : *_blocks[it->second].field;
}

Vec Surface::NormalAt(Vec p) const {
    const Vec g = Gradient(FieldAt(p), p, _cell * 0.35f);
    const float l = glm::length(g);
    return l > 1e-6f ? g / l : Vec(0, 1, 0);
}

Vec Surface::Projected(Vec p) const {
    const FieldNode& f = FieldAt(p);
    const Vec g = Gradient(f, p, _cell * 0.25f);
    const float l2 = glm::dot(g, g);
    if (l2 < 0.01f) return p;
    const Vec step = g * (f.At(p) / l2);
    const float length = glm::length(step);
    return p - (length > _cell ? step * (_cell / length) : step);
}

}  // namespace sample
