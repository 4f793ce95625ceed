/*
 * Stores a mesh as parallel lists, one entry per vertex, plus parts whose indices point into them.
 * The setters keep two rules: an attribute is either empty or as long as the positions, and no
 * index passes the last vertex. Positions therefore come first, then attributes and faces. Changes
 * to positions or faces renew the shape number and drop the coarser levels, while other attributes
 * renew only the version. Normals, tangents and combined meshes are worked out from the plain
 * triangle list and stored through the same setters.
 */
#include "engine/render/Mesh.h"

#include "engine/rays/ShapeBoxes.h"

#include <stdexcept>

namespace engine {

namespace {

void AppendTriangles(std::vector<unsigned>& triangles, const SubMesh& part) {
    // Incomplete faces are left out: of 7 triangle indices 6 are taken. A quad 0 1 2 3 becomes 0 1
    // 2 and 0 2 3, and other topologies add nothing.
    const std::vector<unsigned>& from = part.indices;
    if (part.topology == Topology::Triangles)
        triangles.insert(triangles.end(), from.begin(), from.end() - static_cast<std::ptrdiff_t>(from.size() % 3));
    if (part.topology == Topology::Quads)
        for (std::size_t i = 0; i + 4 <= from.size(); i += 4)
            triangles.insert(triangles.end(), {from[i], from[i + 1], from[i + 2], from[i], from[i + 2], from[i + 3]});
}

// The cross product with a nearly parallel axis would be close to zero, so a normal close to
// vertical is crossed with Right instead.
Vector3 AnyPerpendicular(Vector3 normal) {
    return Normalize(glm::cross(normal, std::abs(normal.y) < 0.9f ? Up : Right));
}

// Appends one part after the other; what a part lacks is filled where another part has it.
class Combiner {
public:
    // Looks at all parts before the first is added, because an early part must already be filled
    // up for an attribute that only a later one has.
    explicit Combiner(const std::vector<Mesh::Part>& parts) {
        for (const Mesh::Part& part : parts) {
            _hasNormals |= !part.mesh->Normals().empty();
            _hasTangents |= !part.mesh->Tangents().empty();
            _hasColors |= !part.mesh->Colors().empty();
            _hasUV |= !part.mesh->UV().empty();
            _hasUV3 |= !part.mesh->UV3().empty();
        }
    }

    void Add(const Mesh::Part& part) {
        const Mesh& mesh = *part.mesh;
        const glm::mat3 turn(part.placement);
        // The inverse transpose keeps normals upright on their surface under uneven scaling.
        // Stretched to double along x, a normal (1, 1, 0) turns towards (0.5, 1, 0), not (2, 1,
        // 0).
        const glm::mat3 turnOfNormals = glm::transpose(glm::inverse(turn));
        const bool isMirrored = glm::determinant(turn) < 0;

        // Must be taken before the positions are appended; it is what this part's indices are
        // shifted by.
        const auto firstVertex = static_cast<unsigned>(_positions.size());
        for (Vector3 position : mesh.Positions()) _positions.emplace_back(part.placement * Vector4(position, 1));
        if (_hasNormals)
            for (Vector3 normal : mesh.Normals()) _normals.push_back(Normalize(turnOfNormals * normal));
        if (_hasTangents)
            for (Vector4 tangent : mesh.Tangents())
                _tangents.emplace_back(Normalize(turn * Vector3(tangent)), isMirrored ? -tangent.w : tangent.w);
        if (_hasColors) _colors.insert(_colors.end(), mesh.Colors().begin(), mesh.Colors().end());
        if (_hasUV) _uv.insert(_uv.end(), mesh.UV().begin(), mesh.UV().end());
        if (_hasUV3) _uv3.insert(_uv3.end(), mesh.UV3().begin(), mesh.UV3().end());
        // Has to follow each part, so that every list is as long as the positions and the next
        // part's values start at its own first vertex.
        FillUp();

        for (SubMesh subMesh : mesh.SubMeshes()) {
            for (unsigned& index : subMesh.indices) index += firstVertex;
            // Mirroring turns faces inside out, and reversing the list turns them back: 0 1 2 3 4
            // 5 becomes the triangles 5 4 3 and 2 1 0. A line strip has no facing side.
            if (isMirrored && subMesh.topology != Topology::LineStrip) std::ranges::reverse(subMesh.indices);
            _subMeshes.push_back(std::move(subMesh));
        }
    }

    // Moves the lists out, so a combiner can finish only once.
    std::shared_ptr<Mesh> Finish(bool merge) {
        auto mesh = std::make_shared<Mesh>("Combined");
        // Goes first, because the other setters check their lengths and indices against the
        // positions.
        mesh->SetPositions(std::move(_positions));
        if (_hasNormals) mesh->SetNormals(std::move(_normals));
        if (_hasTangents) mesh->SetTangents(std::move(_tangents));
        if (_hasColors) mesh->SetColors(std::move(_colors));
        if (_hasUV) mesh->SetUV(std::move(_uv));
        if (_hasUV3) mesh->SetUV3(std::move(_uv3));
        mesh->SetSubMeshes(std::move(_subMeshes));
        // Replaces all parts by a single one of triangles; lines are lost in this.
        if (merge) mesh->SetTriangles(mesh->Triangles());
        return mesh;
    }

private:
    void FillUp() {
        const std::size_t count = _positions.size();
        if (_hasNormals) _normals.resize(count, Up);
        if (_hasTangents) _tangents.resize(count, {1, 0, 0, 1});
        if (_hasColors) _colors.resize(count, White);
        if (_hasUV) _uv.resize(count, Vector2(0));
        if (_hasUV3) _uv3.resize(count, Vector3(0));
    }

    bool _hasNormals = false, _hasTangents = false, _hasColors = false, _hasUV = false, _hasUV3 = false;
    std::vector<Vector3> _positions, _normals, _uv3;
    std::vector<Vector4> _tangents;
    std::vector<Color> _colors;
    std::vector<Vector2> _uv;
    std::vector<SubMesh> _subMeshes;
};

}  // namespace

Mesh::Mesh(std::string name) : _name(std::move(name)) {}

Mesh::~Mesh() = default;

// The shape number and the levels go along, as the copy has the same shape until one of the two is
// changed.
Mesh::Mesh(const Mesh& other)
    : rayCache(other.rayCache),
      _name(other._name),
      _positions(other._positions),
      _normals(other._normals),
      _tangents(other._tangents),
      _colors(other._colors),
      _uv(other._uv),
      _uv3(other._uv3),
      _subMeshes(other._subMeshes),
      _levels(other._levels),
      _bounds(other._bounds),
      _shapeNumber(other._shapeNumber) {}

// The levels were made from the old shape and no longer fit. The ray side is told only if this
// mesh has a cache there.
void Mesh::ShapeChanged() {
    _shapeNumber = _version = NextVersion();
    _levels.clear();
    if (rayCache) ShapeBoxes::MeshChanged();
}

template <class Attribute>
void Mesh::SetAttribute(std::vector<Attribute>& attribute, std::vector<Attribute> values) {
    // An empty list is always accepted and removes the attribute. The check comes before the
    // assignment, so a refused list leaves the mesh as it was.
    if (!values.empty() && values.size() != _positions.size())
        throw std::invalid_argument("The mesh \"" + _name + "\" has " + std::to_string(_positions.size()) +
                                    " vertices, but values for " + std::to_string(values.size()) + " were given.");
    attribute = std::move(values);
    _version = NextVersion();
}

void Mesh::SetPositions(std::vector<Vector3> positions) {
    // With another number of vertices the old attributes and faces could not fit, so they go. With
    // the same number they stay, which lets a caller move vertices without setting everything
    // again.
    if (positions.size() != _positions.size()) Clear();
    _positions = std::move(positions);
    RecalculateBounds();
    ShapeChanged();
}

void Mesh::SetNormals(std::vector<Vector3> normals) { SetAttribute(_normals, std::move(normals)); }
void Mesh::SetTangents(std::vector<Vector4> tangents) { SetAttribute(_tangents, std::move(tangents)); }
void Mesh::SetColors(std::vector<Color> colors) { SetAttribute(_colors, std::move(colors)); }
void Mesh::SetUV(std::vector<Vector2> uv) { SetAttribute(_uv, std::move(uv)); }
void Mesh::SetUV3(std::vector<Vector3> uv3) { SetAttribute(_uv3, std::move(uv3)); }

void Mesh::SetSubMeshes(std::vector<SubMesh> subMeshes) {
    // All indices are checked before anything is stored, so a throw leaves the old faces in place.
    for (const SubMesh& part : subMeshes)
        for (const unsigned index : part.indices)
            if (index >= _positions.size())
                throw std::invalid_argument("A face of the mesh \"" + _name + "\" names vertex " +
                                            std::to_string(index) + ", but there are only " +
                                            std::to_string(_positions.size()) + ".");
    _subMeshes = std::move(subMeshes);
    ShapeChanged();
}

void Mesh::SetTriangles(std::vector<unsigned> indices) { SetSubMeshes({{std::move(indices), Topology::Triangles}}); }

void Mesh::Clear() {
    _positions.clear();
    _normals.clear();
    _tangents.clear();
    _colors.clear();
    _uv.clear();
    _uv3.clear();
    _subMeshes.clear();
    _bounds = {};
    ShapeChanged();
}

std::vector<unsigned> Mesh::Triangles() const {
    std::vector<unsigned> triangles;
    for (const SubMesh& part : _subMeshes) AppendTriangles(triangles, part);
    return triangles;
}

int Mesh::TriangleCount() const {
    std::size_t count = 0;
    for (const SubMesh& part : _subMeshes) {
        if (part.topology == Topology::Triangles) count += part.indices.size() / 3;
        // Divides first to drop an incomplete quad, as Triangles does: 9 indices give 2 quads and
        // so 4 triangles.
        if (part.topology == Topology::Quads) count += part.indices.size() / 4 * 2;
    }
    return static_cast<int>(count);
}

void Mesh::RecalculateBounds() {
    _bounds = {};
    if (_positions.empty()) return;
    Vector3 min = _positions.front(), max = min;
    for (const Vector3& position : _positions) {
        min = glm::min(min, position);
        max = glm::max(max, position);
    }
    _bounds = Bounds::FromMinMax(min, max);
}

// Each face counts by its angle at the vertex, so that the way it is cut into triangles makes no difference.
void Mesh::RecalculateNormals() {
    std::vector<Vector3> normals(_positions.size(), Vector3(0));
    const std::vector<unsigned> triangles = Triangles();
    for (std::size_t i = 0; i < triangles.size(); i += 3) {
        const std::array<unsigned, 3> corners{triangles[i], triangles[i + 1], triangles[i + 2]};
        const auto edge = [&](std::size_t from, std::size_t to) {
            return _positions[corners[to % 3]] - _positions[corners[from]];
        };
        const Vector3 sizedNormal = glm::cross(edge(0, 1), edge(0, 2));
        const float size = glm::length(sizedNormal);
        // A triangle without area has no direction, and dividing by its size would spoil the sums
        // at its corners.
        if (size == 0) continue;
        for (std::size_t corner = 0; corner < 3; ++corner) {
            // The cross product's length is the same at all three corners, so one size serves for
            // each angle. A square's corner split into two angles of 45 degrees weighs as much as
            // an uncut one of 90.
            const float angle = std::atan2(size, glm::dot(edge(corner, corner + 1), edge(corner, corner + 2)));
            normals[corners[corner]] += sizedNormal / size * angle;
        }
    }
    // Vertices that no face uses, or whose faces cancel out exactly, point up.
    for (Vector3& normal : normals) normal = normal == Vector3(0) ? Up : glm::normalize(normal);
    SetNormals(std::move(normals));
}

void Mesh::RecalculateTangents() {
    if (_uv.empty()) return SetTangents({});
    // The tangents are laid into the plane of the normals, so these must exist by now.
    if (_normals.empty()) RecalculateNormals();

    std::vector<Vector3> alongU(_positions.size(), Vector3(0)), alongV = alongU;
    const std::vector<unsigned> triangles = Triangles();
    for (std::size_t i = 0; i < triangles.size(); i += 3) {
        const unsigned a = triangles[i], b = triangles[i + 1], c = triangles[i + 2];
        const Vector3 ab = _positions[b] - _positions[a], ac = _positions[c] - _positions[a];
        const Vector2 uvAB = _uv[b] - _uv[a], uvAC = _uv[c] - _uv[a];
        // Only the sign of the determinant is used. Its size would merely scale the sums, and
        // leaving it out avoids a division by zero where the texture coordinates collapse.
        const float turn = uvAB.x * uvAC.y - uvAC.x * uvAB.y < 0 ? -1.0f : 1.0f;
        for (const unsigned corner : {a, b, c}) {
            // With ab along x, ac along y, uvAB (1, 0) and uvAC (0, 1), alongU is x and alongV is
            // y. With uvAB (-1, 0) the sign flips and alongU becomes -x, while alongV stays y.
            alongU[corner] += (ab * uvAC.y - ac * uvAB.y) * turn;
            alongV[corner] += (ac * uvAB.x - ab * uvAC.x) * turn;
        }
    }

    std::vector<Vector4> tangents;
    for (std::size_t i = 0; i < _positions.size(); ++i) {
        const Vector3 normal = _normals[i];
        // Takes out the share along the normal, so that the tangent stands at a right angle to it.
        const Vector3 inPlane = alongU[i] - normal * glm::dot(normal, alongU[i]);
        const float length = glm::length(inPlane);
        const Vector3 tangent = length > 0 ? inPlane / length : AnyPerpendicular(normal);
        // The fourth number tells whether the texture is mirrored. For a normal along z, tangent x
        // gives a cross product of y, which agrees with an alongV of y: 1. Tangent -x gives -y:
        // -1.
        tangents.emplace_back(tangent, glm::dot(glm::cross(normal, tangent), alongV[i]) < 0 ? -1.0f : 1.0f);
    }
    SetTangents(std::move(tangents));
}

std::shared_ptr<Mesh> Mesh::Combine(const std::vector<Part>& parts, bool merge) {
    Combiner combiner(parts);
    for (const Part& part : parts) combiner.Add(part);
    return combiner.Finish(merge);
}

}  // namespace engine
