// A shape: vertices with their attributes and one index list for each sub-mesh. Lives without an OpenGL context; GPU
// buffers and the tree for ray casts are made on demand and belong to the mesh.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Color.h"
#include "engine/base/Maths.h"

namespace engine {

enum class Topology { Triangles, Quads, Lines, LineStrip, Points };

struct SubMesh {
    std::vector<unsigned> indices;
    Topology topology = Topology::Triangles;
};

class Mesh {
public:
    explicit Mesh(std::string name = "");
    ~Mesh();
    Mesh(const Mesh& other);  // the data, with GPU buffers and ray tree of its own
    Mesh& operator=(const Mesh&) = delete;

    const std::string& Name() const { return _name; }
    void SetName(std::string name) { _name = std::move(name); }

    // Attributes other than positions are empty or as long as the positions.
    const std::vector<Vector3>& Positions() const { return _positions; }
    const std::vector<Vector3>& Normals() const { return _normals; }
    const std::vector<Vector4>& Tangents() const { return _tangents; }  // w: the sign of the bitangent
    const std::vector<Color>& Colors() const { return _colors; }
    const std::vector<Vector2>& UV() const { return _uv; }
    const std::vector<Vector3>& UV3() const { return _uv3; }
    const std::vector<SubMesh>& SubMeshes() const { return _subMeshes; }
    void SetPositions(std::vector<Vector3> positions);  // bounds follow
    void SetNormals(std::vector<Vector3> normals);
    void SetTangents(std::vector<Vector4> tangents);
    void SetColors(std::vector<Color> colors);
    void SetUV(std::vector<Vector2> uv);
    void SetUV3(std::vector<Vector3> uv3);
    void SetSubMeshes(std::vector<SubMesh> subMeshes);
    void SetTriangles(std::vector<unsigned> indices);  // one sub-mesh
    void Clear();

    int TriangleCount() const;
    const Bounds& LocalBounds() const { return _bounds; }
    void SetLocalBounds(const Bounds& bounds) { _bounds = bounds; }
    void RecalculateBounds();
    void RecalculateNormals();  // smooth; clockwise faces
    void RecalculateTangents();

    struct Part {
        std::shared_ptr<const Mesh> mesh;
        Matrix4 placement{1};
    };
    // One mesh of all parts; with `merge` they share one sub-mesh.
    static std::shared_ptr<Mesh> Combine(const std::vector<Part>& parts, bool merge = true);

    // Ready shapes: cube of side 1, sphere of diameter 1, quad of side 1 facing -z. One shared mesh each.
    static const std::shared_ptr<Mesh>& Cube();
    static const std::shared_ptr<Mesh>& Sphere();
    static const std::shared_ptr<Mesh>& Quad();

    // Grows with every change of the data; caches on the GPU and for rays compare it.
    unsigned Version() const { return _version; }
    // What the drawing and the ray casts keep with the mesh; freed with it.
    struct Cache {
        virtual ~Cache() = default;
    };
    mutable std::shared_ptr<Cache> gpuCache;
    mutable std::shared_ptr<Cache> rayCache;

private:
    std::string _name;
    std::vector<Vector3> _positions;
    std::vector<Vector3> _normals;
    std::vector<Vector4> _tangents;
    std::vector<Color> _colors;
    std::vector<Vector2> _uv;
    std::vector<Vector3> _uv3;
    std::vector<SubMesh> _subMeshes;
    Bounds _bounds;
    unsigned _version = 1;
};

}  // namespace engine
