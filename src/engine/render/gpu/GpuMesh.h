// A mesh as the GPU has it: 36 bytes for each vertex, in buffers that many meshes share.
#pragma once

#include <memory>
#include <vector>

#include "engine/render/Mesh.h"
#include "engine/render/gpu/DraftTriangles.h"

namespace engine {

class GpuPage;

class GpuMesh final : public Mesh::Cache {
public:
    // Made or brought up to date on demand.
    static const GpuMesh& Of(const Mesh& mesh);

    explicit GpuMesh(const Mesh& mesh);
    ~GpuMesh() override;

    std::uint64_t Version() const { return _version; }  // the mesh's
    int FirstVertex() const { return _firstVertex; }    // in the buffer
    int VertexCount() const { return _vertexCount; }
    int PartCount() const { return _partCount; }
    int TriangleCount() const { return _triangleCount; }
    bool HasSides() const;  // lines and points have none
    // The coarsest one whose surface strays no further in the world than this; 0 is the mesh itself.
    int LevelWithin(float error, const Matrix4& placement) const;
    // One sub-mesh, or all; returns how many triangles that has.
    static constexpr int AllParts = -1;
    int Draw(int part, int level = 0) const;
    // Made when it is first asked for, by any thread, but by one at a time.
    bool HasShape(int level) const;
    const DraftShape& ShapeOf(const Mesh& mesh, int level) const;
    bool SharesBuffers(const GpuMesh& other) const { return _page == other._page; }
    int DrawPicked(DraftTriangles::Range triangles) const;
    void DrawVertices() const;  // as points

private:
    struct Part {
        unsigned mode;
        int firstIndex;
        int indexCount;
    };

    std::shared_ptr<GpuPage> _page;
    int _firstVertex = 0;
    int _vertexCount = 0;
    int _firstIndex = 0;
    int _indexCount = 0;
    int _partCount = 0;
    int _triangleCount = 0;
    std::vector<Part> _parts;                                  // level by level
    std::vector<float> _errors;                                // of the levels after the first
    mutable std::vector<std::unique_ptr<DraftShape>> _shapes;  // of the levels
    std::uint64_t _version;
};

}  // namespace engine
