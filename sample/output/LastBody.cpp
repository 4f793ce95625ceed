/*
 * Writes the built models to one binary file, each with a few places where its field was measured,
 * and reads them back by structure. ReadKeptBody has to take the parts in the order in which
 * KeepBody puts them, since the file holds counts and raw values but no names. BuildAllBut then
 * fills the gaps in what was read with new models, and the two MovedSince compare a kept shape
 * with its present field or its present mesh.
 */
#include "output/LastBody.h"

#include <algorithm>
#include <fstream>
#include <iterator>

#include "sculpt/Parallel.h"
#include "sculpt/Solid.h"

namespace sample {
namespace {

constexpr const char* File = "meshes";

template <class T>
void Put(std::ostream& out, const std::vector<T>& values) {
    // The count goes ahead as 64 bits, so that Take knows how many values follow. The values are
    // written as they lie in memory, so T must be plain data, and a change to its layout makes
    // older files unreadable.
    const uint64_t count = values.size();
    out.write(reinterpret_cast<const char*>(&count), sizeof count);
    out.write(reinterpret_cast<const char*>(values.data()), std::streamsize(count * sizeof(T)));
}

template <class T>
std::vector<T> Take(std::istream& in) {
    uint64_t count = 0;
    in.read(reinterpret_cast<char*>(&count), sizeof count);
    // If the count cannot be read, the vector stays empty and the stream stays failed, which the
    // caller tests after the last part.
    std::vector<T> values(in ? count : 0);
    in.read(reinterpret_cast<char*>(values.data()), std::streamsize(values.size() * sizeof(T)));
    return values;
}

std::vector<KeptShape::Mark> MarksOn(const Model& model) {
    constexpr size_t Most = 100;
    const std::vector<Vec>& places = model.mesh.positions;
    std::vector<KeptShape::Mark> marks;
    // The step is at least 1 and leaves at most 100 marks: 50 places give 50 marks with step 1,
    // and 250 give 84 with step 3.
    for (size_t i = 0; i < places.size(); i += places.size() / Most + 1)
        marks.push_back({places[i], FieldOf(model.id)(places[i])});
    return marks;
}

// A right one that is the mirrored left one, moved, is not kept itself.
KeptShape Copied(KeptShape shape, const std::string& id, Vec by) {
    shape.model.id = id;
    std::vector<uint32_t>& corners = shape.model.mesh.indices;
    for (Vec& p : shape.model.mesh.positions) p = Mirror(p) + by;
    for (Vec& n : shape.model.mesh.normals) n = Mirror(n);
    // Mirroring turns the winding of each triangle round. Swapping two of its corners turns it
    // back, so that the outside stays outside.
    for (size_t i = 0; i + 2 < corners.size(); i += 3) std::swap(corners[i], corners[i + 1]);
    for (KeptShape::Mark& mark : shape.marks) mark.at = Mirror(mark.at) + by;
    return shape;
}

}  // namespace

void KeepBody(const std::vector<Model>& models, const KeptBody& unchanged, const std::filesystem::path& out) {
    std::vector<std::vector<KeptShape::Mark>> marks(models.size());
    InParallel(int(models.size()), [&](int from, int to) {
        for (size_t i = size_t(from); i < size_t(to); ++i) {
            const auto known = unchanged.find(models[i].id);
            // The old marks belong to the kept mesh. If they were measured anew with the present
            // field, MovedSince would compare that field with itself and find nothing.
            marks[i] = known == unchanged.end() ? MarksOn(models[i]) : known->second.marks;
        }
    });
    std::ofstream file(out / File, std::ios::binary);
    for (size_t i = 0; i < models.size(); ++i) {
        const Mesh& mesh = models[i].mesh;
        Put(file, std::vector<char>(models[i].id.begin(), models[i].id.end()));
        Put(file, mesh.positions), Put(file, mesh.normals), Put(file, mesh.uvs), Put(file, mesh.tangents);
        Put(file, mesh.indices), Put(file, marks[i]);
    }
}

KeptBody ReadKeptBody(const std::filesystem::path& out) {
    std::ifstream file(out / File, std::ios::binary);
    KeptBody kept;
    // Without a file the stream fails at once and the result is empty. Looking one byte ahead ends
    // the loop after the last shape.
    while (file.good() && file.peek() != EOF) {
        const std::vector<char> id = Take<char>(file);
        KeptShape shape;
        shape.model.id.assign(id.begin(), id.end());
        Mesh& mesh = shape.model.mesh;
        mesh.positions = Take<Vec>(file), mesh.normals = Take<Vec>(file), mesh.uvs = Take<Vec2>(file);
        mesh.tangents = Take<glm::vec4>(file), mesh.indices = Take<uint32_t>(file);
        shape.marks = Take<KeptShape::Mark>(file);
        // A shape that is cut short is dropped, and the failed stream ends the loop.
        if (file) kept[shape.model.id] = std::move(shape);
    }
    for (const auto& [id, shape] : ShapeList::Instance().All())
        if (shape->IsOnlyMoved() && kept.count(shape->copy->of))
            kept[id] = Copied(kept.at(shape->copy->of), id, shape->copy->by);
    return kept;
}

std::vector<Model> BuildAllBut(const KeptBody& kept, const std::vector<BuildOrder>& orders, bool progress) {
    std::vector<BuildOrder> others;
    std::ranges::copy_if(orders, std::back_inserter(others),
                         [&](const BuildOrder& order) { return !kept.count(order.shape->id); });
    // The walk below takes the built models one by one, so BuildAll has to return them in the
    // order of `others`. With A, B and C ordered and B kept, A and C are built and the result is
    // A, B, C again.
    std::vector<Model> built = BuildAll(others, progress), models;
    auto next = built.begin();
    for (const BuildOrder& order : orders) {
        const auto known = kept.find(order.shape->id);
        models.push_back(known == kept.end() ? std::move(*next++) : known->second.model);
    }
    return models;
}

Difference MovedSince(const KeptShape& kept) {
    Difference moved;
    for (const auto& [at, distance] : kept.marks)
        if (const float by = std::abs(FieldOf(kept.model.id)(at) - distance); by > moved.by) moved = {by, at};
    return moved;
}

Difference MovedSince(const KeptShape& kept, const Model& now) {
    Difference moved;
    // Equal places mean the same surface, which saves setting up the solid.
    if (kept.model.mesh.positions == now.mesh.positions) return moved;
    const Solid solid(TrianglesOf(now.mesh));
    // Each old corner is measured to the nearest point of the new surface, not to a new corner, so
    // other triangles on the same surface hardly count as a move.
    for (Vec p : kept.model.mesh.positions)
        if (const float by = glm::distance(solid.NearestTo(p), p); by > moved.by) moved = {by, p};
    return moved;
}

}  // namespace sample
