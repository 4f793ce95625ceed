#include "sculpt/Surface.h"

#include <cmath>

namespace sample {
namespace {

int FloorDivide(int a, int b) { return a >= 0 ? a / b : -((b - 1 - a) / b); }

Vec Gradient(const FieldNode& f, Vec p, float h) {
    const Vec a(1, -1, -1), b(-1, -1, 1), c(-1, 1, -1), d(1, 1, 1);
    return (a * f.At(p + a * h) + b * f.At(p + b * h) + c * f.At(p + c * h) + d * f.At(p + d * h)) / (4 * h);
}

}  // namespace

Surface::Surface(const Field& field, float cell) : _field(field), _cell(cell) {
    const Box box = field.Node()->Bounds().Grown(cell);
    _origin = box.low;
    const Vec size = box.Size() / (cell * Side);
    int blocks = 1;
    while (float(blocks) < std::max({size.x, size.y, size.z})) blocks *= 2;
    Descend(field.Node(), {0, 0, 0}, blocks);
    Follow();
    for (Block& block : _blocks) PlaceVertices(block);
    Connect();
    Relax();
}

void Surface::Descend(const FieldPtr& field, Spot low, int blocks) {
    const float half = float(blocks * Side) * _cell * 0.5f, radius = half * 1.7321f;
    const Vec centre = CornerAt(low, 0, 0, 0) + half;
    if (std::abs(field->At(centre)) > radius * 1.1f + _cell) return;
    const auto simpler = field->Near(centre, radius, 2 * _cell);
    const FieldPtr& near = simpler ? simpler : field;
    if (blocks == 1) return AddBlock(near, low);
    const int b = blocks / 2;
    for (int i = 0; i < 8; ++i)
        Descend(near, {low.x + (i & 1 ? b : 0), low.y + (i & 2 ? b : 0), low.z + (i & 4 ? b : 0)}, b);
}

void Surface::AddBlock(const FieldPtr& field, Spot at) {
    if (!_places.emplace(at, _blocks.size()).second) return;
    constexpr int N = Side + 1;
    Block block{at, field, std::vector<float>(N * N * N), {}};
    for (int z = 0, i = 0; z < N; ++z)
        for (int y = 0; y < N; ++y)
            for (int x = 0; x < N; ++x, ++i) block.corners[size_t(i)] = field->At(CornerAt(at, x, y, z));
    _blocks.push_back(std::move(block));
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
            AddBlock(simpler ? simpler : _field.Node(), next);
        }
    }
}

Vec Surface::CornerAt(Spot b, int x, int y, int z) const {
    return _origin + Vec(float(b.x * Side + x), float(b.y * Side + y), float(b.z * Side + z)) * _cell;
}

// One vertex in every cell that the surface crosses, at the middle of its crossings with the edges.
void Surface::PlaceVertices(Block& block) {
    constexpr int N = Side + 1;
    block.vertices.assign(Side * Side * Side, None);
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
                Vec sum(0);
                float count = 0;
                for (int c = 0; c < 8; ++c)
                    for (int axis = 1; axis < 8; axis *= 2) {
                        if ((c & axis) || (value[c] < 0) == (value[c | axis] < 0)) continue;
                        const float f = value[c] / (value[c] - value[c | axis]);
                        Vec at(float(c & 1), float((c >> 1) & 1), float(c >> 2));
                        (axis == 1 ? at.x : axis == 2 ? at.y : at.z) = f;
                        sum += at, count += 1;
                    }
                block.vertices[size_t(cell)] = uint32_t(_mesh.positions.size());
                _mesh.positions.push_back(CornerAt(block.at, x, y, z) + sum / count * _cell);
            }
}

uint32_t Surface::VertexOf(Spot c) const {
    const Spot b{FloorDivide(c.x, Side), FloorDivide(c.y, Side), FloorDivide(c.z, Side)};
    const auto it = _places.find(b);
    if (it == _places.end()) return None;
    return _blocks[it->second]
        .vertices[size_t(((c.z - b.z * Side) * Side + c.y - b.y * Side) * Side + c.x - b.x * Side)];
}

// Two triangles around every cell edge that the surface crosses.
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
                        uint32_t q[4] = {VertexOf({c.x - u.x - v.x, c.y - u.y - v.y, c.z - u.z - v.z}),
                                         VertexOf({c.x - v.x, c.y - v.y, c.z - v.z}), VertexOf(c),
                                         VertexOf({c.x - u.x, c.y - u.y, c.z - u.z})};
                        if (q[0] == None || q[1] == None || q[2] == None || q[3] == None) continue;
                        if (!inside) std::swap(q[1], q[3]);
                        // The shorter diagonal gives the better triangles.
                        const auto& p = _mesh.positions;
                        const bool first = glm::length(p[q[0]] - p[q[2]]) <= glm::length(p[q[1]] - p[q[3]]);
                        const uint32_t t[6] = {q[0], q[1], first ? q[2] : q[3], first ? q[0] : q[1], q[2], q[3]};
                        _mesh.indices.insert(_mesh.indices.end(), t, t + 6);
                    }
                }
}

// Spreads the vertices evenly and puts them onto the true surface.
void Surface::Relax() {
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
        for (size_t i = 0; i < points.size(); ++i)
            if (count[i] > 0) points[i] = Projected((sum[i] / count[i] + points[i]) * 0.5f);
    }
    _mesh.normals.resize(points.size());
    for (size_t i = 0; i < points.size(); ++i) _mesh.normals[i] = NormalAt(points[i]);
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
