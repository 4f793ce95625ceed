/*
 * Turns the field of a shape into a finished model: a mesh, its normals, its textures and the maps
 * of its areas. Build takes a dense surface from the field, reduces it, unwraps it, directs its
 * corners, and then bakes and paints, each step on the mesh that the one before has left. A copy
 * goes another way: its original is built and then mirrored, moved and perhaps reshaped. BuildAll
 * does this for many orders on several threads, which share only a counter and write to separate
 * places.
 */
#include "sculpt/Build.h"

#include <atomic>
#include <chrono>
#include <cmath>
#include <cstdio>
#include <numeric>
#include <set>
#include <stdexcept>
#include <thread>
#include <utility>

#include "sculpt/Corners.h"
#include "sculpt/Covering.h"
#include "sculpt/Parallel.h"
#include "sculpt/Patched.h"
#include "sculpt/Reduce.h"
#include "sculpt/Solid.h"
#include "sculpt/Unwrap.h"

namespace sample {
namespace {

constexpr float DenserThanBudget = 5;  // triangles taken from the field for each one that stays
// Texels to a centimetre, and at most for one structure. Bones are looked at closely, and tapped for their parts.
constexpr float BoneDensity = 22, FibreDensity = 20, TissueDensity = 13;
constexpr int MostBoneTexels = 512 * 512, MostTissueTexels = 512 * 256, MostSkinTexels = 1024 * 1024;
constexpr float WholeBody = 10000;  // square centimetres: such a skin has twice as many

// A cell size that gives the wanted number of triangles, from a first coarse look at the shape. Most shapes need
// smaller cells than that for their details: then a rough look is enough.
float CellFor(const Shape& shape) {
    constexpr float Rough = 1.5f;  // how far its area may be off
    const Field& model = shape.Model();
    const Vec size = model.Node()->Bounds().Size();
    // A surface smaller than this, for so long a shape, means that the coarse cells have missed
    // most of it.
    const float longest = std::max({size.x, size.y, size.z}), least = 0.02f * longest * longest;
    const float thin = model.Node()->Thinnest() * 0.45f, detail = shape.DetailSize();
    const auto cellOf = [&](float area) {
        // A square of the surface as wide as a cell counts as two triangles. For 100 square
        // centimetres and 1000 triangles that is a cell of 0.2 cm: 2500 squares, or 5000
        // triangles, five for each that stays.
        const float wanted = std::sqrt(2 * area / (DenserThanBudget * float(shape.triangles)));
        // Without a detail size, the thinnest part asks for smaller cells, but not below 0.3 of
        // the wanted size: that would already be eleven times as many triangles.
        return detail > 0 ? std::min(wanted, detail) : std::min(wanted, std::max(thin, wanted * 0.3f));
    };
    float cell = longest / 30, area = 0;
    // Starts with a thirtieth of the length and halves it while too little is found, down to a
    // 480th at the fifth try.
    for (int tries = 0; tries < 5; ++tries, cell *= 0.5f) {
        if (detail > 0) cell = std::min(cell, detail * 2.5f);
        Surface look(model, cell, Surface::Finish::Rough);
        area = look.Triangles().Area();
        // Where the area may be wrong by half and the cell is still the same, a limit decides it
        // and not the area. The exact comparison works because both sides then return that very
        // limit.
        if (area > Rough * least && cellOf(area / Rough) == cellOf(area * Rough)) return cellOf(area);
        look.Smoothen();
        area = look.Triangles().Area();
        if (area > least) break;
    }
    // A small area is accepted after the last try; only nothing at all is a fault.
    if (area <= 0) throw std::runtime_error("The shape " + shape.id + " is empty");
    return cellOf(area);
}

// Where a body is thinner than the cells, or neighbours have nearly worn it through, there are pinholes and hairs.
Surface SurfaceOf(const Shape& shape, std::optional<int> holes) {
    constexpr float Small = 3.5f;  // around the hole
    const float cell = CellFor(shape);
    Surface surface(shape.Model(), cell);
    Field body = shape.Model();
    // Without a number of holes nothing is patched. Each round adds to the body patched so far and
    // takes the whole surface anew. Crumbs go first, lest their holes be counted, and after the
    // third round the surface is taken as it is.
    for (int round = 0; holes && round < 3; ++round) {
        const auto surplus = SurplusHoles(WithoutCrumbs(surface.Triangles(), shape.Crumbs()), *holes, Small);
        if (surplus.empty()) break;
        body = Patched(body, surplus, 1.5f * cell);
        surface = Surface(body, cell);
    }
    return surface;
}

bool IsFibrous(const std::string& material) {
    static const std::set<std::string> all = {"muscle", "tendon", "aponeurosis", "ligament", "interosseous", "capsule"};
    return all.contains(material);
}

void Fill(Picture& picture, Vec colour) {
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x) picture.Set(x, y, colour);
}

// An odd last row or column is dropped.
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

// The normal of the form that a piece is lit as, on the side that looks out of it; elsewhere its own.
Vec NormalLitAs(const Lighting& as, Vec at, Vec own) {
    // The cosine of 60 degrees. The far side of a thin piece looks away from the form and would be
    // lit inside out, so it keeps its own normal.
    constexpr float Outwards = 0.5f;
    if (!as.form) return own;
    // Without softness the form counts fully, however far away it is.
    const float share = as.soft > 0 ? Smooth(as.soft, 0, std::abs(as.form(at))) : 1;
    if (share <= 0) return own;
    const Vec normal = glm::normalize(Slope(as.form, at));
    return glm::dot(normal, own) > Outwards ? glm::normalize(glm::mix(own, normal, share)) : own;
}

// The same for the corners of a mesh. Those of a triangle that looks elsewhere keep their own.
std::vector<Vec> CornersLitAs(const Lighting& as, const Mesh& mesh) {
    constexpr float Sideways = 0.3f;
    std::vector<Vec> lit(mesh.positions.size());
    ForEach(lit.size(), 1000, [&](size_t i) { lit[i] = NormalLitAs(as, mesh.positions[i], mesh.normals[i]); });
    // One after the other, since triangles share corners. A corner that is turned back for one
    // triangle is turned back for all that use it.
    for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3) {
        const uint32_t* v = &mesh.indices[i];
        const Vec a = mesh.positions[v[0]], face = glm::cross(mesh.positions[v[1]] - a, mesh.positions[v[2]] - a);
        for (size_t k = 0; k < 3; ++k)
            if (glm::dot(lit[v[k]], face) < Sideways * glm::length(face)) lit[v[k]] = mesh.normals[v[k]];
    }
    return lit;
}

// Paints the colours and the relief of a model. The constructor moves the texels onto the true
// surface and Look paints them there. It keeps references to all that it is given and needs a mesh
// that is already unwrapped and directed, with the size that Unwrap returned.
class Baker {
public:
    Baker(const BuildOrder& order, const Surface& surface, const Lighting& lighting, Model& model, Size size)
        : _order(order),
          _surface(surface),
          _lighting(lighting),
          _model(model),
          _size(size),
          _texels(TexelsOf(model.mesh, size.width, size.height)) {
        // Marks the texels that belong to the mesh; Look fills the others with the mean colour.
        _painted.assign(size_t(size.width) * size_t(size.height), 0);
        ForEach(_texels.size(), FewTexels, [&](size_t i) { Settle(_texels[i]); });
        for (const Texel& t : _texels) _painted[size_t(t.y * size.width + t.x)] = 1;
    }

    void Look() {
        const Painter& painter = _order.shape->Look();
        const Covering covering(*_order.shape, _model.mesh);
        _model.albedo = Picture(_size.width, _size.height), _model.normals = Picture(_size.width, _size.height);
        Vec sum(0);
        Fill(_model.normals, Vec(0.5f, 0.5f, 1));
        const bool isFibrous = IsFibrous(_order.material);
        // Relief finer than the texels would only speckle them.
        const float texel = std::sqrt(_model.mesh.Area() / float(std::max<size_t>(_texels.size(), 1)));
        // For 100 square centimetres on 40000 texels, a texel is 0.05 cm wide, and so is the step;
        // for fibres it is 0.07.
        const float step = std::max(0.03f, (isFibrous ? 1.4f : 1) * texel);
        std::vector<Vec> colours(_texels.size());
        ForEach(_texels.size(), FewTexels, [&](size_t i) {
            const Texel& t = _texels[i];
            const Vec n = t.normal;
            const auto paint = [&](Vec p) { return painter(p, n, _surface.FieldAt(p)); };
            // Any direction square to the normal will do here. The other axis is taken near the
            // vertical, where the product would shrink to nothing.
            const Vec tangent = glm::normalize(glm::cross(n, std::abs(n.y) < 0.9f ? Vec(0, 1, 0) : Vec(1, 0, 0))),
                      up = glm::cross(n, tangent);
            Paint here = paint(t.point);
            const Paint right = paint(t.point + tangent * step), above = paint(t.point + up * step);
            Vec2 rise = Vec2(right.height - here.height, above.height - here.height) / step;
            // Slanting fibres as fine as the texels would become beads.
            if (isFibrous) {
                const Paint left = paint(t.point - tangent * step), below = paint(t.point - up * step);
                // Measured over both sides, so that the slope belongs to the texel itself and not
                // to a place half a step away.
                rise = Vec2(right.height - left.height, above.height - below.height) / (2 * step);
                // The weights add up to 1, so the blur does not change the brightness.
                here.colour = 0.3f * here.colour + 0.175f * (right.colour + above.colour + left.colour + below.colour);
            }
            // Where the relief rises, the normal leans back from the rise.
            Vec bumped = glm::normalize(n - tangent * rise.x - up * rise.y);
            covering.Dress(t.point, n, _surface.FieldAt(t.point), here.colour, bumped);
            // Multiplying from the left brings the normal into the texel's own axes, in which the
            // normal map is stored.
            Vec local = bumped * t.axes;
            // Keeps steep relief from pointing the normal into the surface. An untouched normal is
            // stored as 0.5, 0.5, 1, the same value that fills the rest of the picture.
            local.z = std::max(local.z, 0.15f);
            _model.albedo.Set(t.x, t.y, here.colour);
            _model.normals.Set(t.x, t.y, glm::normalize(local) * 0.5f + 0.5f);
            colours[i] = here.colour;
        });
        // Summed up after the parallel loop: within it the threads would disturb each other, and
        // the order of adding would vary.
        for (const Vec colour : colours) sum += colour;
        const Vec mean = sum / float(std::max<size_t>(_texels.size(), 1));
        for (int y = 0; y < _size.height; ++y)
            for (int x = 0; x < _size.width; ++x)
                if (!_painted[size_t(y * _size.width + x)]) _model.albedo.Set(x, y, mean);
        Pad(_model.albedo, _texels);
        // The skin's colours are softer than its forms.
        if (_order.shape->Density() <= 0 && _order.material == "skin") _model.albedo = Halved(_model.albedo);
        Pad(_model.normals, _texels);
    }

private:
    static constexpr size_t FewTexels = 100000;

    // Onto the true surface. In thin layers the shortest way may lead to the other side or to the rim: there the
    // triangle's own direction is better, and its own place when that fails as well.
    void Settle(Texel& t) const {
        constexpr float Doubtful = 0.7f;
        // How well the surface's normal must agree with the triangle's before the texel may move
        // there. Thin shapes demand much more, because their other side is so near.
        const float wrong = _order.shape->Model().Node()->Thinnest() < 0.6f ? 0.85f : 0.3f;
        const Vec out = t.axes[2];
        Vec there = _surface.Projected(t.point);
        t.normal = _surface.NormalAt(there);
        if (glm::dot(t.normal, out) < Doubtful) {
            Vec straight = t.point;
            // Walks along the triangle's direction by the distance that the field reports, three
            // times, which comes close to the surface if the field is near to a true distance. The
            // result counts only if its normal agrees better.
            for (int i = 0; i < 3; ++i) straight -= out * _surface.FieldAt(straight).At(straight);
            const Vec normal = _surface.NormalAt(straight);
            if (glm::dot(normal, out) > glm::dot(t.normal, out)) there = straight, t.normal = normal;
        }
        const float agreement = glm::dot(t.normal, out);
        if (agreement > wrong) t.point = there;
        // Fades from the triangle's direction to the surface's normal, so that no edge shows where
        // one gives way to the other. With a limit of 0.3 the surface's normal counts fully from
        // an agreement of 0.65, with 0.85 from 0.925.
        t.normal = glm::normalize(glm::mix(out, t.normal, Smooth(wrong, 0.5f * (wrong + 1), agreement)));
        if (_lighting.form) t.normal = NormalLitAs(_lighting, t.point, _lighting.soft > 0 ? t.normal : out);
    }

    const BuildOrder& _order;
    const Surface& _surface;
    const Lighting& _lighting;
    Model& _model;
    Size _size;
    std::vector<Texel> _texels;
    std::vector<char> _painted;
};

// The corner of the whole mesh that lies furthest from the reduced one. It looks one way only:
// what the reduced mesh has in addition goes unnoticed.
Difference LostOf(const Mesh& whole, const Mesh& reduced) {
    const Solid solid(TrianglesOf(reduced));
    Difference lost;
    for (Vec p : whole.positions)
        if (const float by = glm::distance(solid.NearestTo(p), p); by > lost.by) lost = {by, p};
    return lost;
}

// Rings along its branches, unless these lie in such a tangle that something would be missing.
Mesh SkinOf(const Branches& branches, const Mesh& whole, const Shape& shape) {
    // In centimetres. The skin must also fall into as many pieces as the whole, as branches grown
    // together could lie near enough everywhere.
    constexpr float Most = 0.4f;
    const Mesh skin = Skinned(branches, shape.triangles, shape.IsSparing(), shape.EndsOf());
    const bool isWhole = Pieces(skin).size() == Pieces(whole).size() && LostOf(whole, skin).by < Most;
    return isWhole ? skin : Reduced(whole, shape.triangles);
}

// Sets the normals and makes each tangent square to its new normal again, while the sign in w
// stays.
void Direct(Mesh& mesh, const std::function<Vec(size_t)>& normalOf) {
    for (size_t i = 0; i < mesh.positions.size(); ++i) {
        const Vec normal = normalOf(i), along(mesh.tangents[i]);
        mesh.normals[i] = normal;
        mesh.tangents[i] = glm::vec4(glm::normalize(along - normal * glm::dot(along, normal)), mesh.tangents[i].w);
    }
}

// No corner looks far aside of its triangle: where it would, the triangle gets one of its own.
void TurnToTriangles(Mesh& mesh) {
    // About 66 degrees from the triangle's normal.
    constexpr float Least = 0.4f;
    for (size_t t = 0; t < mesh.indices.size(); t += 3) {
        uint32_t* v = &mesh.indices[t];
        const Vec a = mesh.positions[v[0]], across = glm::cross(mesh.positions[v[1]] - a, mesh.positions[v[2]] - a);
        // A triangle without area has no direction to compare with.
        if (glm::length(across) < 1e-6f) continue;
        const Vec face = glm::normalize(across);
        for (int k = 0; k < 3; ++k) {
            const Vec normal = mesh.normals[v[k]], aside = normal - face * glm::dot(normal, face);
            if (glm::dot(normal, face) >= Least) continue;
            // Turned just as far as the limit, towards its old side: 0.4 along the face and 0.917
            // aside, which has a length of 1.
            const Vec turned =
                Least * face + std::sqrt(1 - Least * Least) * aside / std::max(glm::length(aside), 1e-6f);
            // All four lists grow together, because one index serves them all.
            mesh.positions.push_back(Vec(mesh.positions[v[k]])), mesh.uvs.push_back(glm::vec2(mesh.uvs[v[k]]));
            mesh.tangents.push_back(glm::vec4(mesh.tangents[v[k]])), mesh.normals.push_back(glm::normalize(turned));
            v[k] = uint32_t(mesh.positions.size() - 1);
        }
    }
}

// Takes the order by value, as it puts the original in place of the copy before it calls Build
// again. The textures and maps are those of the original, laid out on the same uvs.
Model MovedCopy(BuildOrder order) {
    const Shape& shape = *order.shape;
    order.shape = ShapeList::Instance().Find(shape.copy->of);
    Model model = Build(order);
    model.id = shape.id;
    Mesh& mesh = model.mesh;
    for (Vec& position : mesh.positions) position = Mirror(position) + shape.copy->by;
    for (Vec& normal : mesh.normals) normal = Mirror(normal);
    // A mirror image turns the other way round, so the sign in w flips along with x.
    for (glm::vec4& tangent : mesh.tangents) tangent *= glm::vec4(-1, 1, 1, -1);
    // The mirror reverses the order of each triangle's corners as well; swapping two of them makes
    // it face outwards again.
    for (size_t t = 0; t < mesh.indices.size(); t += 3) std::swap(mesh.indices[t + 1], mesh.indices[t + 2]);
    if (shape.IsOnlyMoved()) return model;
    // The relief that it wears turns with each place.
    const auto& there = shape.copy->reshaping.there;
    std::vector<Vec> lit(mesh.positions.size());
    // Follows two short ways along the surface through the reshaping; what is square to both
    // afterwards is the new normal. This needs the places from before the reshaping, so the
    // positions change only after this loop.
    for (size_t i = 0; i < lit.size(); ++i) {
        const Vec at = mesh.positions[i], along = Vec(mesh.tangents[i]), across = glm::cross(mesh.normals[i], along);
        constexpr float Step = 0.05f;
        const auto moved = [&](Vec way) { return there(at + Step * way) - there(at - Step * way); };
        lit[i] = glm::normalize(glm::cross(moved(along), moved(across)));
    }
    for (Vec& position : mesh.positions) position = there(position);
    mesh.normals = std::move(lit);
    TurnToTriangles(mesh);
    // The tangents still belong to the old normals, also at the corners that were just added.
    Direct(mesh, [&](size_t i) { return Vec(mesh.normals[i]); });
    return model;
}

}  // namespace

Model Build(const BuildOrder& order) {
    const Shape& shape = *order.shape;
    if (shape.copy) return MovedCopy(order);
    Model model;
    model.id = shape.id;
    const Surface surface = SurfaceOf(shape, order.holes);
    // Kept beside the reduced mesh, as the measure of what that has lost.
    const Mesh whole = WithoutCrumbs(surface.Triangles(), shape.Crumbs());
    const Branches branches = shape.BranchesOf();
    model.mesh = branches.empty() ? Reduced(whole, shape.triangles, shape.FinerArea()) : SkinOf(branches, whole, shape);
    if (shape.IsSingle()) model.mesh = WithoutCrumbs(model.mesh, 1);  // what hung by one corner has come off
    if (order.examined) model.lost = LostOf(whole, model.mesh);
    const bool isBone = order.material == "bone" || order.material == "tooth", isFibrous = IsFibrous(order.material);
    // The first case that fits decides, so a skin has its own limit even if its shape gives a
    // density. Above 10000 square centimetres it may have 2 * 1024 * 1024 texels.
    const int most = order.material == "skin" ? (model.mesh.Area() > WholeBody ? 2 : 1) * MostSkinTexels
                     : shape.Density() > 0    ? shape.MostTexels()
                     : isBone || isFibrous || order.material == "shell" ? MostBoneTexels
                                                                        : MostTissueTexels;
    // This size must serve the textures and the maps alike, or their texels would not lie in the
    // same places.
    const Size size = Unwrap(model.mesh,
                             shape.Density() > 0 ? shape.Density()
                             : isBone            ? BoneDensity
                             : isFibrous         ? FibreDensity
                                                 : TissueDensity,
                             most, isBone ? Charts::Upright : Charts::Turned, shape.SharpArea());
    DirectCorners(model.mesh, surface, branches.empty() ? Looks::AsItLies : Looks::Round);
    const Lighting lighting = shape.LitBy();
    // All lit normals are worked out before Direct starts to replace those that they are drawn
    // from.
    Direct(model.mesh, [lit = CornersLitAs(lighting, model.mesh)](size_t i) { return lit[i]; });
    if (order.ownTextures) Baker(order, surface, lighting, model, size).Look();
    model.maps =
        PaintAreas(model.mesh, size.width, size.height, order.maps, order.symmetric, order.material == "shell");
    return model;
}

std::vector<Model> BuildAll(const std::vector<BuildOrder>& orders, bool progress) {
    // A large shape begun last would keep everybody waiting for one thread. The models still come
    // back in the order of their orders.
    std::vector<size_t> largestFirst(orders.size());
    std::iota(largestFirst.begin(), largestFirst.end(), size_t(0));
    std::stable_sort(largestFirst.begin(), largestFirst.end(),
                     [&](size_t a, size_t b) { return orders[a].shape->triangles > orders[b].shape->triangles; });
    std::vector<Model> models(orders.size());
    std::vector<std::string> faults(orders.size());
    std::atomic<size_t> next = 0;
    const auto work = [&] {
        // Taking a number and counting on is one step, so no two threads get the same shape.
        for (size_t i; (i = next++) < orders.size();) {
            const size_t at = largestFirst[i];
            const auto begin = std::chrono::steady_clock::now();
            try {
                models[at] = Build(orders[at]);
            } catch (const std::exception& fault) {
                // An exception that left the thread would end the whole program. Noted here, it
                // lets the other shapes finish.
                faults[at] = fault.what();
            }
            const double seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - begin).count();
            if (progress || seconds > 8)
                std::printf("%6.2f s %6zu triangles  %s\n", seconds, models[at].mesh.Triangles(),
                            orders[at].shape->id.c_str());
        }
    };
    std::vector<std::jthread> workers;
    // The number of processors may be reported as zero; one worker is needed even then.
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i) workers.emplace_back(work);
    // Waits for all the workers. Before this, neither the faults nor the models may be read.
    workers.clear();
    std::string all;
    for (size_t i = 0; i < orders.size(); ++i)
        if (!faults[i].empty()) all += "\n" + orders[i].shape->id + ": " + faults[i];
    if (!all.empty()) throw std::runtime_error("Some shapes failed:" + all);
    return models;
}

}  // namespace sample
