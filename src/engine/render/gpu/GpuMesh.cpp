/*
 * Packs a mesh into 36-byte vertices and one list of 32-bit indices, and puts both into ranges of
 * buffers that meshes share. `GpuMesh::Of` is the way in: it keeps the result on the mesh and
 * builds it anew when the mesh's version moves on or the page's context is gone. Building counts
 * the indices, takes ranges from a page, writes the indices with the first vertex already added,
 * and uploads. Drawing then only binds the page and names a range, and the destructor gives the
 * ranges back.
 */
#include "engine/render/gpu/GpuMesh.h"

#include <cstddef>

#include <epoxy/gl.h>

#include "engine/render/gpu/GpuObject.h"
#include "engine/render/gpu/GpuState.h"
#include "engine/render/gpu/RangeAllocator.h"

namespace engine {

namespace {

struct Vertex {
    Vector3 position;
    std::uint32_t normal;  // three times 10 bits, as the other directions
    Vector2 uv;
    Color32 color;
    std::uint32_t outline;  // the direction in which outlines push the surface out
    std::uint32_t tangent;  // the last two bits say on which side the bitangent is
};
// 12 + 4 + 8 + 4 + 4 + 4 bytes without padding. Vertices are uploaded as raw bytes, and this size
// is also the stride.
static_assert(sizeof(Vertex) == 36);

// Each part becomes a signed 10-bit number, x lowest: 1 gives 511, and -1 gives -511, which is 513
// after the mask. Without the clamp a longer vector would wrap round to a wrong direction.
std::uint32_t PackDirection(Vector3 direction) {
    const auto bits = [](float value) {
        return static_cast<std::uint32_t>(static_cast<int>(std::round(std::clamp(value, -1.0f, 1.0f) * 511))) & 1023;
    };
    return bits(direction.x) | bits(direction.y) << 10 | bits(direction.z) << 20;
}

// The top two bits are signed too: 3 reads as -1 and 1 as 1. A w of 0 counts as positive.
std::uint32_t PackTangent(Vector4 tangent) { return PackDirection(tangent) | (tangent.w < 0 ? 3u : 1u) << 30; }

// Normal maps need tangents; a mesh that brings none gets them from its texture coordinates.
std::vector<Vector4> TangentsOf(const Mesh& mesh) {
    // The result may be empty, where texture coordinates or normals are missing too; `Pack` then
    // writes 0.
    if (!mesh.Tangents().empty() || mesh.UV().empty() || mesh.Normals().empty()) return mesh.Tangents();
    Mesh copy(mesh);
    copy.RecalculateTangents();
    return copy.Tangents();
}

// What the mesh lacks gets a neutral value, white for the colour and 0 for the rest. An array that
// isn't empty is read for each position, so it must be at least as long as the positions.
std::vector<Vertex> Pack(const Mesh& mesh) {
    const auto tangents = TangentsOf(mesh);
    const auto& outlines = mesh.UV3().empty() ? mesh.Normals() : mesh.UV3();
    std::vector<Vertex> vertices(mesh.Positions().size());
    for (std::size_t i = 0; i < vertices.size(); ++i) {
        Vertex& vertex = vertices[i];
        vertex.position = mesh.Positions()[i];
        vertex.normal = mesh.Normals().empty() ? 0 : PackDirection(mesh.Normals()[i]);
        vertex.uv = mesh.UV().empty() ? Vector2(0) : mesh.UV()[i];
        vertex.color = mesh.Colors().empty() ? Color32{255, 255, 255, 255} : mesh.Colors()[i].To32();
        vertex.outline = outlines.empty() ? 0 : PackDirection(outlines[i]);
        vertex.tangent = tangents.empty() ? 0 : PackTangent(tangents[i]);
    }
    return vertices;
}

// Quads become triangles and strips single lines.
unsigned AppendIndices(const SubMesh& part, unsigned firstVertex, std::vector<unsigned>& indices) {
    // Indices come out counted from the start of the page, so drawing needs no base vertex: index
    // 2 of a mesh placed at 1000 becomes 1002.
    const auto& source = part.indices;
    const auto add = [&](std::size_t i) { indices.push_back(firstVertex + source[i]); };
    switch (part.topology) {
        case Topology::Quads:
            // Corners 0 1 2 3 give the triangles 0 1 2 and 0 2 3. One to three indices left over
            // at the end are dropped.
            for (std::size_t i = 0; i + 3 < source.size(); i += 4)
                for (const std::size_t corner : {0, 1, 2, 0, 2, 3}) add(i + corner);
            return GL_TRIANGLES;
        case Topology::LineStrip:
            // 5 6 7 gives 5 6 and 6 7. Adding on the left keeps an empty list from wrapping round,
            // as size() - 1 would.
            for (std::size_t i = 0; i + 1 < source.size(); ++i) add(i), add(i + 1);
            return GL_LINES;
        default:
            for (std::size_t i = 0; i < source.size(); ++i) add(i);
            return part.topology == Topology::Triangles ? GL_TRIANGLES
                   : part.topology == Topology::Lines   ? GL_LINES
                                                        : GL_POINTS;
    }
}

// Must agree with what `AppendIndices` writes, because the range is taken before the list exists.
// Dividing first drops an incomplete quad: 10 indices give 10 / 4 * 6 = 12. A strip of 4 gives 6,
// an empty one 0.
int IndexCount(const SubMesh& part) {
    const int count = static_cast<int>(part.indices.size());
    if (part.topology == Topology::Quads) return count / 4 * 6;
    if (part.topology == Topology::LineStrip) return std::max(count - 1, 0) * 2;
    return count;
}

}  // namespace

// Buffers that many meshes share.
class GpuPage {
public:
    // The least that a page holds, 131072 vertices and 524288 indices. A mesh that needs more gets
    // a page of its own measure.
    static constexpr int Vertices = 1 << 17;
    static constexpr int Indices = 1 << 19;

    // Both vertex arrays read the same vertices and differ in the index buffer: the page's own, or
    // the one of `DraftTriangles`.
    GpuPage(int vertexCount, int indexCount)
        : vertices(vertexCount),
          indices(indexCount),
          _array(GpuKind::VertexArray),
          _pickingArray(GpuKind::VertexArray),
          _vertexBuffer(GpuKind::Buffer),
          _indexBuffer(GpuKind::Buffer) {
        SetUp(_array, _indexBuffer.Name());
        // `SetUp` has left the page's two buffers bound, so these calls give them their storage,
        // still without content. After the second `SetUp` the index buffer bound would be that of
        // `DraftTriangles`.
        glBufferData(GL_ARRAY_BUFFER, vertexCount * GLsizeiptr{sizeof(Vertex)}, nullptr, GL_STATIC_DRAW);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, indexCount * GLsizeiptr{sizeof(unsigned)}, nullptr, GL_STATIC_DRAW);
        SetUp(_pickingArray, DraftTriangles::Buffer());
    }

    bool IsValid() const { return _array.IsValid(); }
    void Bind() const { GpuState::BindVertexArray(_array.Name()); }
    void BindForPicked() const { GpuState::BindVertexArray(_pickingArray.Name()); }

    void Upload(int firstVertex, const std::vector<Vertex>& data, int firstIndex,
                const std::vector<unsigned>& list) const {
        // The index buffer is bound along with the vertex array, the vertex buffer is not and
        // needs its own call. With another array bound, the indices would land in that one's
        // buffer.
        Bind();
        glBindBuffer(GL_ARRAY_BUFFER, _vertexBuffer.Name());
        glBufferSubData(GL_ARRAY_BUFFER, firstVertex * GLsizeiptr{sizeof(Vertex)},
                        static_cast<GLsizeiptr>(data.size() * sizeof(Vertex)), data.data());
        glBufferSubData(GL_ELEMENT_ARRAY_BUFFER, firstIndex * GLsizeiptr{sizeof(unsigned)},
                        static_cast<GLsizeiptr>(list.size() * sizeof(unsigned)), list.data());
    }

    // A page with room for both ranges, which are taken.
    static std::shared_ptr<GpuPage> WithRoom(int vertexCount, int indexCount, int& firstVertex, int& firstIndex) {
        // Weak, so that a page goes with the last mesh that holds it.
        static std::vector<std::weak_ptr<GpuPage>> pages;
        // Pages of an earlier context go as well, or a new mesh could be put into buffers that no
        // longer exist.
        std::erase_if(pages, [](const auto& page) { return page.expired() || !page.lock()->IsValid(); });
        for (const auto& known : pages) {
            const auto page = known.lock();
            firstVertex = page->vertices.Take(vertexCount);
            if (firstVertex < 0) continue;
            firstIndex = page->indices.Take(indexCount);
            if (firstIndex >= 0) return page;
            // Room for the vertices alone is no use; unless it is given back, the range would stay
            // taken with no owner.
            page->vertices.Give(firstVertex, vertexCount);
        }
        const auto page = std::make_shared<GpuPage>(std::max(vertexCount, Vertices), std::max(indexCount, Indices));
        pages.push_back(page);
        firstVertex = page->vertices.Take(vertexCount);
        firstIndex = page->indices.Take(indexCount);
        return page;
    }

    // Counted in vertices and indices, not in bytes. Meshes give their ranges back here
    // themselves.
    RangeAllocator vertices;
    RangeAllocator indices;

private:
    void SetUp(const GpuObject& array, unsigned indexBuffer) const {
        GpuState::BindVertexArray(array.Name());
        glBindBuffer(GL_ARRAY_BUFFER, _vertexBuffer.Name());
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer);
        Attribute(0, 3, GL_FLOAT, offsetof(Vertex, position));
        // The packed format demands a count of 4, even where the shader needs three.
        Attribute(1, 4, GL_INT_2_10_10_10_REV, offsetof(Vertex, normal));
        Attribute(2, 2, GL_FLOAT, offsetof(Vertex, uv));
        Attribute(3, 4, GL_UNSIGNED_BYTE, offsetof(Vertex, color));
        Attribute(4, 4, GL_INT_2_10_10_10_REV, offsetof(Vertex, outline));
        Attribute(5, 4, GL_INT_2_10_10_10_REV, offsetof(Vertex, tangent));
    }

    static void Attribute(unsigned place, int count, GLenum type, std::size_t offset) {
        glEnableVertexAttribArray(place);
        // Everything but floats is normalised, so a colour byte of 255 and a direction of 511 both
        // reach the shader as 1.
        glVertexAttribPointer(place, count, type, type != GL_FLOAT, sizeof(Vertex),
                              reinterpret_cast<const void*>(offset));
    }

    GpuObject _array;
    GpuObject _pickingArray;
    GpuObject _vertexBuffer;
    GpuObject _indexBuffer;
};

// The reference holds until the mesh's cache is replaced, so ask again after changing the mesh. A
// mesh without vertices has no page and is rebuilt only for a new version.
const GpuMesh& GpuMesh::Of(const Mesh& mesh) {
    const auto* known = static_cast<const GpuMesh*>(mesh.gpuCache.get());
    if (!known || known->_version != mesh.Version() || (known->_page && !known->_page->IsValid())) {
        mesh.gpuCache.reset();  // its place may do for the new one
        mesh.gpuCache = std::make_shared<GpuMesh>(mesh);
    }
    return static_cast<const GpuMesh&>(*mesh.gpuCache);
}

GpuMesh::GpuMesh(const Mesh& mesh) : _vertexCount(static_cast<int>(mesh.Positions().size())), _version(mesh.Version()) {
    for (const SubMesh& part : mesh.SubMeshes()) _indexCount += IndexCount(part);
    // Taken before the coarser levels add their indices, so it counts the mesh itself.
    _triangleCount = _indexCount / 3;
    // No page and no parts from here on, which the destructor and `Draw` with `AllParts` can cope
    // with.
    if (_vertexCount == 0) return;
    std::vector<const SubMesh*> parts;
    const auto add = [&](const std::vector<SubMesh>& level) {
        for (const SubMesh& part : level) parts.push_back(&part);
    };
    add(mesh.SubMeshes());
    _partCount = static_cast<int>(parts.size());
    // `Draw` finds a part by level times part count, so each level must have as many sub-meshes as
    // the mesh. `LevelWithin` needs the errors in rising order.
    for (const MeshLevel& level : mesh.Levels()) {
        add(level.subMeshes);
        _errors.push_back(level.error);
        for (const SubMesh& part : level.subMeshes) _indexCount += IndexCount(part);
    }
    // The index count must be complete by now and stay as it is, since the destructor gives back
    // just as much.
    _page = GpuPage::WithRoom(_vertexCount, _indexCount, _firstVertex, _firstIndex);

    std::vector<unsigned> indices;
    indices.reserve(static_cast<std::size_t>(_indexCount));
    for (const SubMesh* part : parts) {
        const int first = static_cast<int>(indices.size());
        const unsigned mode = AppendIndices(*part, static_cast<unsigned>(_firstVertex), indices);
        _parts.push_back({mode, _firstIndex + first, static_cast<int>(indices.size()) - first});
    }
    _page->Upload(_firstVertex, Pack(mesh), _firstIndex, indices);
}

GpuMesh::~GpuMesh() {
    if (!_page) return;
    _page->vertices.Give(_firstVertex, _vertexCount);
    _page->indices.Give(_firstIndex, _indexCount);
}

bool GpuMesh::HasSides() const {
    return std::ranges::any_of(_parts, [](const Part& part) { return part.mode == GL_TRIANGLES; });
}

// Brings the error into the mesh's own units by the length of the placement's x axis, so it counts
// on an even scale. The number of errors within the limit is the level: with errors 0.01, 0.05 and
// 0.2, an error of 0.12 at scale 2 allows 0.06, which gives level 2.
int GpuMesh::LevelWithin(float error, const Matrix4& placement) const {
    const float scale = glm::length(Vector3(placement[0]));
    return static_cast<int>(std::ranges::upper_bound(_errors, error / scale) - _errors.begin());
}

int GpuMesh::Draw(int part, int level) const {
    if (part == AllParts) {
        int triangles = 0;
        for (int each = 0; each < PartCount(); ++each) triangles += Draw(each, level);
        return triangles;
    }
    // With 3 sub-meshes, part 1 of level 2 is entry 7.
    const Part& drawn = _parts[static_cast<std::size_t>(level * _partCount + part)];
    _page->Bind();
    // The last argument is no real pointer but a byte offset into the bound index buffer, hence
    // the factor of 4.
    glDrawElements(drawn.mode, drawn.indexCount, GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(static_cast<std::size_t>(drawn.firstIndex) * sizeof(unsigned)));
    return drawn.mode == GL_TRIANGLES ? drawn.indexCount / 3 : 0;
}

// Makes nothing. The list is empty until `ShapeOf` is first called, so its size is checked first.
bool GpuMesh::HasShape(int level) const {
    return std::ssize(_shapes) > level && _shapes[static_cast<std::size_t>(level)];
}

const DraftShape& GpuMesh::ShapeOf(const Mesh& mesh, int level) const {
    // One place for the mesh itself and one for each coarser level. Later calls don't change the
    // size, and the shapes are held by pointer, so references handed out stay good as long as this
    // object lives.
    _shapes.resize(_errors.size() + 1);
    auto& shape = _shapes[static_cast<std::size_t>(level)];
    if (!shape) shape = std::make_unique<DraftShape>(mesh, level);
    return *shape;
}

// The range lies in the buffer of `DraftTriangles`, and its indices must count from the start of
// the page, as those of `AppendIndices` do.
int GpuMesh::DrawPicked(DraftTriangles::Range triangles) const {
    _page->BindForPicked();
    glDrawElements(GL_TRIANGLES, triangles.count, GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(static_cast<std::size_t>(triangles.first) * sizeof(unsigned)));
    return triangles.count / 3;
}

void GpuMesh::DrawVertices() const {
    _page->Bind();
    glDrawArrays(GL_POINTS, _firstVertex, _vertexCount);
}

}  // namespace engine
