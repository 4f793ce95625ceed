// A mesh as the GPU has it: 36 bytes for each vertex, in buffers that many meshes share.
#pragma once

#include <memory>
#include <vector>

#include "engine/render/Mesh.h"

namespace engine {

class GpuPage;

class GpuMesh final : public Mesh::Cache {
public:
    // Made or brought up to date on demand.
    static const GpuMesh& Of(const Mesh& mesh);

    explicit GpuMesh(const Mesh& mesh);
    ~GpuMesh() override;

    std::uint64_t Version() const { return _version; }  // the mesh's
    int PartCount() const { return static_cast<int>(_parts.size()); }
    int TriangleCount() const { return _indexCount / 3; }
    // One sub-mesh, or all; returns how many triangles that has.
    static constexpr int AllParts = -1;
    int Draw(int part) const;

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
    std::vector<Part> _parts;
    std::uint64_t _version;
};

}  // namespace engine
