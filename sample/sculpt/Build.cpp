#include "sculpt/Build.h"

#include <atomic>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <numeric>
#include <stdexcept>
#include <thread>
#include <utility>

#include "sculpt/Unwrap.h"

namespace sample {
namespace {

constexpr float DenserThanBudget = 7;  // triangles taken from the field for each one that stays
// Texels to a centimetre, and at most for one structure. Bones are looked at closely, and tapped for their parts.
constexpr float BoneDensity = 22, TissueDensity = 13;
constexpr int MostBoneTexels = 512 * 512, MostTissueTexels = 512 * 256, MostSkinTexels = 1024 * 1024;
constexpr int Padding = 6;  // texels that every chart is continued by
constexpr float FarAway = 1e9f;

// A cell size that gives the wanted number of triangles, from a first coarse look at the shape.
float CellFor(const Shape& shape) {
    const Vec size = shape.Model().Node()->Bounds().Size();
    const float longest = std::max({size.x, size.y, size.z});
    float cell = longest / 30, area = 0;
    for (int tries = 0; tries < 5; ++tries, cell *= 0.5f) {
        if (shape.DetailSize() > 0) cell = std::min(cell, shape.DetailSize() * 2.5f);
        area = Surface(shape.Model(), cell).Triangles().Area();
        if (area > 0.02f * longest * longest) break;
    }
    if (area <= 0) throw std::runtime_error("The shape " + shape.id + " is empty");
    const float wanted = std::sqrt(2 * area / (DenserThanBudget * float(shape.triangles)));
    const float thin = shape.Model().Node()->Thinnest() * 0.45f;
    return shape.DetailSize() > 0 ? std::min(wanted, shape.DetailSize())
                                  : std::min(wanted, std::max(thin, wanted * 0.3f));
}

// One texel of a chart: where it lies on the body.
struct Texel {
    int x, y;
    Vec point;
    Mat axes;    // of the normal map
    Vec normal;  // of the true surface
};

std::vector<Texel> TexelsOf(const Mesh& mesh, int width, int height) {
    std::vector<Texel> out;
    std::vector<char> seen(size_t(width) * size_t(height));
    const auto add = [&](size_t t, int x, int y, float a, float b, float c) {
        if (std::exchange(seen[size_t(y * width + x)], 1)) return;
        const auto mix = [&](const std::vector<Vec>& of) {
            return of[mesh.indices[t]] * a + of[mesh.indices[t + 1]] * b + of[mesh.indices[t + 2]] * c;
        };
        out.push_back({x, y, mix(mesh.positions), BumpAxes(mesh, t, glm::normalize(mix(mesh.normals))), Vec(0)});
    };
    std::vector<std::pair<size_t, Vec2>> slivers;  // lie between the texels' centres
    for (size_t t = 0; t < mesh.indices.size(); t += 3) {
        Vec2 q[3];
        for (size_t k = 0; k < 3; ++k) q[k] = mesh.uvs[mesh.indices[t + k]] * Vec2(float(width), float(height)) - 0.5f;
        const Vec2 e1 = q[1] - q[0], e2 = q[2] - q[0];
        const float det = e1.x * e2.y - e1.y * e2.x;
        const Vec2 low = glm::min(q[0], glm::min(q[1], q[2])), high = glm::max(q[0], glm::max(q[1], q[2]));
        bool covers = false;
        for (int y = std::max(int(std::ceil(low.y - 0.5f)), 0); y <= std::min(int(high.y + 0.5f), height - 1); ++y)
            for (int x = std::max(int(std::ceil(low.x - 0.5f)), 0); x <= std::min(int(high.x + 0.5f), width - 1); ++x) {
                if (std::abs(det) < 1e-9f) continue;
                const Vec2 d = Vec2(float(x), float(y)) - q[0];
                const float b = (d.x * e2.y - d.y * e2.x) / det, c = (e1.x * d.y - e1.y * d.x) / det, a = 1 - b - c;
                if (std::min({a, b, c}) < -1e-4f) continue;
                covers = true;
                add(t, x, y, a, b, c);
            }
        if (!covers) slivers.emplace_back(t, (q[0] + q[1] + q[2]) / 3.f);
    }
    for (const auto& [t, middle] : slivers)
        add(t, std::clamp(int(std::lround(middle.x)), 0, width - 1),
            std::clamp(int(std::lround(middle.y)), 0, height - 1), 1 / 3.f, 1 / 3.f, 1 / 3.f);
    return out;
}

// Continues the painted texels outwards, so that filtering never finds the background.
void Pad(Picture& picture, std::vector<char> painted, int rounds) {
    const int w = picture.width, h = picture.height;
    for (int round = 0; round < rounds; ++round) {
        std::vector<char> next = painted;
        for (int y = 0; y < h; ++y)
            for (int x = 0; x < w; ++x) {
                if (painted[size_t(y * w + x)]) continue;
                for (const auto& [dx, dy] :
                     {std::pair{-1, 0}, {1, 0}, {0, -1}, {0, 1}, {-1, -1}, {1, -1}, {-1, 1}, {1, 1}}) {
                    const int nx = x + dx, ny = y + dy;
                    if (nx < 0 || ny < 0 || nx >= w || ny >= h || !painted[size_t(ny * w + nx)]) continue;
                    std::copy_n(picture.At(nx, ny), picture.channels, picture.At(x, y));
                    next[size_t(y * w + x)] = 1;
                    break;
                }
            }
        painted.swap(next);
    }
}

void Fill(Picture& picture, Vec colour) {
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x) picture.Set(x, y, colour);
}

Picture Halved(const Picture& picture) {
    Picture half(picture.width / 2, picture.height / 2);
    for (int y = 0; y < half.height; ++y)
        for (int x = 0; x < half.width; ++x)
            half.Set(x, y,
                     (picture.Get(2 * x, 2 * y) + picture.Get(2 * x + 1, 2 * y) + picture.Get(2 * x, 2 * y + 1) +
                      picture.Get(2 * x + 1, 2 * y + 1)) *
                         0.25f);
    return half;
}

class Baker {
public:
    Baker(const BuildOrder& order, const Surface& surface, Model& model, Size size)
        : _order(order),
          _surface(surface),
          _model(model),
          _size(size),
          _texels(TexelsOf(model.mesh, size.width, size.height)) {
        _painted.assign(size_t(size.width) * size_t(size.height), 0);
        for (Texel& t : _texels) {
            Settle(t);
            _painted[size_t(t.y * size.width + t.x)] = 1;
        }
    }

    void Look() {
        const Painter painter = _order.shape->OwnPainter() ? _order.shape->OwnPainter()
                                : !_order.colour.empty()   ? Mottled(Colour(_order.colour.c_str()), 0.02f)
                                                           : PainterFor(_order.material);
        _model.albedo = Picture(_size.width, _size.height), _model.normals = Picture(_size.width, _size.height);
        Vec sum(0);
        Fill(_model.normals, Vec(0.5f, 0.5f, 1));
        for (const Texel& t : _texels) {
            const Vec n = t.normal;
            const auto paint = [&](Vec p) { return painter(p, n, _surface.FieldAt(p)); };
            const Vec tangent = glm::normalize(glm::cross(n, std::abs(n.y) < 0.9f ? Vec(0, 1, 0) : Vec(1, 0, 0))),
                      up = glm::cross(n, tangent);
            constexpr float Step = 0.03f;
            const Paint here = paint(t.point);
            const float right = paint(t.point + tangent * Step).height, above = paint(t.point + up * Step).height;
            const Vec bumped =
                glm::normalize(n - tangent * ((right - here.height) / Step) - up * ((above - here.height) / Step));
            Vec local = glm::inverse(t.axes) * bumped;
            local.z = std::max(local.z, 0.15f);
            _model.albedo.Set(t.x, t.y, here.colour);
            _model.normals.Set(t.x, t.y, glm::normalize(local) * 0.5f + 0.5f);
            sum += here.colour;
        }
        const Vec mean = sum / float(std::max<size_t>(_texels.size(), 1));
        for (int y = 0; y < _size.height; ++y)
            for (int x = 0; x < _size.width; ++x)
                if (!_painted[size_t(y * _size.width + x)]) _model.albedo.Set(x, y, mean);
        Pad(_model.albedo, _painted, Padding);
        _model.albedo = Halved(_model.albedo);  // colours are softer than forms
        Pad(_model.normals, _painted, Padding);
    }

    void Areas() {
        for (const AreaMap& map : _order.maps) {
            Picture& picture = _model.maps.emplace_back();
            if (map.areas.empty()) continue;
            picture = Picture(_size.width, _size.height);
            const std::vector<Line> lines = LinesOf(map);
            for (const Texel& t : _texels) {
                float least = 1;
                for (const Line& line : lines) {
                    const float share = line.Distance(t) / line.reach;
                    if (share < least) least = share, picture.Set(t.x, t.y, line.colour);
                }
            }
            Pad(picture, _painted, Padding);
        }
    }

private:
    // Onto the true surface. In thin layers the shortest way may lead to the other side or to the rim: there the
    // triangle's own direction is better, and its own place when that fails as well.
    void Settle(Texel& t) const {
        constexpr float Doubtful = 0.7f, Wrong = 0.3f;
        const Vec out = t.axes[2];
        Vec there = _surface.Projected(t.point);
        t.normal = _surface.NormalAt(there);
        if (glm::dot(t.normal, out) < Doubtful) {
            Vec straight = t.point;
            for (int i = 0; i < 3; ++i) straight -= out * _surface.FieldAt(straight).At(straight);
            const Vec normal = _surface.NormalAt(straight);
            if (glm::dot(normal, out) > glm::dot(t.normal, out)) there = straight, t.normal = normal;
        }
        if (glm::dot(t.normal, out) > Wrong)
            t.point = there;
        else
            t.normal = out;
    }

    struct Line {
        Vec colour;
        float reach, otherSide;  // what a place on the other side of the bone is further away
        std::vector<Pin> points;
        float Distance(const Texel& t) const {
            float least = FarAway;
            for (size_t i = 0; i < points.size(); ++i) {
                const float detour = glm::dot(points[i].normal, t.axes[2]) < -0.2f ? otherSide : 0;
                const Vec d = points[std::min(i + 1, points.size() - 1)].at - points[i].at, q = t.point - points[i].at;
                least = std::min(
                    least, glm::length(q - d * std::clamp(glm::dot(q, d) / std::max(glm::dot(d, d), 1e-9f), 0.f, 1.f)) +
                               detour);
            }
            return least;
        }
    };

    // The lines of a map in space.
    std::vector<Line> LinesOf(const AreaMap& map) const {
        const Box box = _model.mesh.Bounds();
        const Vec size = box.Size();
        const float usual = std::clamp(0.05f * std::max({size.x, size.y, size.z}) + 0.2f, 0.25f, 1.3f);
        std::vector<Line> lines;
        for (const Area& area : map.areas)
            for (const bool mirrored : {false, true}) {
                if (mirrored && !_order.symmetric) continue;
                const float reach = !map.patches ? FarAway : area.width > 0 ? area.width / 2 : usual;
                Line line{area.colour, reach, map.patches ? reach : glm::length(size), {}};
                const int steps = area.from == area.to ? 0 : 10;
                for (int i = 0; i <= steps; ++i) {
                    Vec fraction = glm::mix(area.from, area.to, float(i) / float(std::max(steps, 1)));
                    if (mirrored) fraction.x = 1 - fraction.x;
                    line.points.push_back(map.sided ? PinAt(_model.mesh, fraction)
                                                    : Pin{box.low + fraction * size, Vec(0)});
                }
                lines.push_back(std::move(line));
            }
        return lines;
    }

    const BuildOrder& _order;
    const Surface& _surface;
    Model& _model;
    Size _size;
    std::vector<Texel> _texels;
    std::vector<char> _painted;
};

}  // namespace

Mat BumpAxes(const Mesh& mesh, size_t first, Vec normal) {
    const uint32_t a = mesh.indices[first], b = mesh.indices[first + 1], c = mesh.indices[first + 2];
    const Vec e1 = mesh.positions[b] - mesh.positions[a], e2 = mesh.positions[c] - mesh.positions[a];
    const Vec2 d1 = mesh.uvs[b] - mesh.uvs[a], d2 = mesh.uvs[c] - mesh.uvs[a];
    const Vec across1 = glm::cross(normal, e1), across2 = glm::cross(e2, normal);
    const Vec red = across2 * d1.x + across1 * d2.x, green = -(across2 * d1.y + across1 * d2.y);  // rows grow downwards
    const float longest = std::max(glm::length(red), glm::length(green));
    const float size = (glm::dot(glm::cross(e1, e2), normal) < 0 ? -1.f : 1.f) / std::max(longest, 1e-12f);
    const Mat axes(red * size, green * size, normal);
    return std::abs(glm::determinant(axes)) > 0.02f
               ? axes
               : Mat(glm::normalize(glm::cross(normal, Vec(0.3f, 0.2f, 0.9f))),
                     glm::cross(normal, glm::normalize(glm::cross(normal, Vec(0.3f, 0.2f, 0.9f)))), normal);
}

Pin PinAt(const Mesh& mesh, Vec fraction) {
    const Box box = mesh.Bounds();
    const Vec wanted = box.low + fraction * box.Size();
    size_t nearest = 0;
    for (size_t i = 1; i < mesh.positions.size(); ++i)
        if (glm::length(mesh.positions[i] - wanted) < glm::length(mesh.positions[nearest] - wanted)) nearest = i;
    // From the vertex on to the place between the vertices.
    const Vec normal = mesh.normals[nearest], off = wanted - mesh.positions[nearest],
              along = off - normal * glm::dot(off, normal);
    const float furthest = 0.03f * std::max({box.Size().x, box.Size().y, box.Size().z});
    return {mesh.positions[nearest] + along * std::min(1.f, furthest / std::max(glm::length(along), 1e-6f)), normal};
}

Model Build(const BuildOrder& order) {
    const Shape& shape = *order.shape;
    Model model;
    model.id = shape.id;
    const Surface surface(shape.Model(), CellFor(shape));
    model.mesh = Simplified(WithoutCrumbs(surface.Triangles(), shape.Crumbs()), shape.triangles, shape.FinerArea());
    RemoveSplinters(model.mesh);
    const bool isBone = order.material == "bone" || order.material == "tooth";
    const int most = isBone || order.material == "shell" || shape.Density() > 0 ? MostBoneTexels
                     : order.material == "skin"                                 ? MostSkinTexels
                                                                                : MostTissueTexels;
    const Size size = Unwrap(model.mesh,
                             shape.Density() > 0 ? shape.Density()
                             : isBone            ? BoneDensity
                                                 : TissueDensity,
                             most, shape.FinerArea().area);
    if (!isBone) SharpenEdges(model.mesh);  // bones are round: on a thin shaft it would show the triangles
    if (!order.ownTextures) return model;
    Baker baker(order, surface, model, size);
    baker.Look();
    baker.Areas();
    return model;
}

std::vector<Model> BuildAll(const std::vector<BuildOrder>& orders, bool progress) {
    std::vector<size_t> largestFirst(orders.size());
    std::iota(largestFirst.begin(), largestFirst.end(), size_t(0));
    std::stable_sort(largestFirst.begin(), largestFirst.end(),
                     [&](size_t a, size_t b) { return orders[a].shape->triangles > orders[b].shape->triangles; });
    std::vector<Model> models(orders.size());
    std::vector<std::string> faults(orders.size());
    std::atomic<size_t> next = 0;
    const auto work = [&] {
        for (size_t i; (i = next++) < orders.size();) {
            const size_t at = largestFirst[i];
            const auto begin = std::chrono::steady_clock::now();
            try {
                models[at] = Build(orders[at]);
            } catch (const std::exception& fault) {
                faults[at] = fault.what();
            }
            const double seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
            if (progress || seconds > 8)
                std::printf("%6.2f s %6zu triangles  %s\n", seconds, models[at].mesh.Triangles(),
                            orders[at].shape->id.c_str());
        }
    };
    std::vector<std::jthread> workers;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i) workers.emplace_back(work);
    workers.clear();
    std::string all;
    for (size_t i = 0; i < orders.size(); ++i)
        if (!faults[i].empty()) all += "\n" + orders[i].shape->id + ": " + faults[i];
    if (!all.empty()) throw std::runtime_error("Some shapes failed:" + all);
    return models;
}

}  // namespace sample
