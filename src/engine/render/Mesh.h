// A shape: vertices with their attributes and one index list for each sub-mesh. Lives without an OpenGL context; GPU
// buffers and the tree for ray casts are made on demand and belong to the mesh. As a resource it is a ready shape
// ("Cube", "Sphere", "Quad") or that of a node in a model ("models/pin/Head" for the node "Head" in "models/pin.glb").
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include <boost/describe.hpp>

#include "engine/base/Color.h"
#include "engine/base/Maths.h"
#include "engine/render/Versions.h"

namespace engine {

enum class Topology { Triangles, Quads, Lines, LineStrip, Points };
BOOST_DESCRIBE_ENUM(Topology, Triangles, Quads, Lines, LineStrip, Points)

struct SubMesh {
    std::vector<unsigned> indices;
    Topology topology = Topology::Triangles;
};

// Coarser triangles over the same vertices, for pictures whose pixels are too large to show the difference.
struct MeshLevel {
    float error = 0;  // how far the surface strays
    std::vector<SubMesh> subMeshes;
};

class Mesh {
public:
    explicit Mesh(std::string name = "");
    ~Mesh();
    // The data, with GPU buffers of its own. The ray tree is shared until one of the two changes its shape.
    Mesh(const Mesh& other);
    Mesh& operator=(const Mesh&) = delete;

    const std::string& Name() const { return _name; }
    void SetName(std::string name) { _name = std::move(name); }

    // Attributes other than positions are empty or as long as the positions, and indices name one of these; setters
    // throw std::invalid_argument where this does not hold. Positions of another count drop the other attributes.
    const std::vector<Vector3>& Positions() const { return _positions; }
    const std::vector<Vector3>& Normals() const { return _normals; }
    const std::vector<Vector4>& Tangents() const { return _tangents; }  // bitangent = cross(normal, tangent) * w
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
    // The finest first; dropped as soon as the shape changes. Empty until they are made (MeshLevels.h).
    const std::vector<MeshLevel>& Levels() const { return _levels; }
    void SetLevels(std::vector<MeshLevel> levels) {
        _levels = std::move(levels);
        _version = NextVersion();
    }

    // Three indices each, of all sub-meshes one after the other; a quad gives two, lines and points give none.
    std::vector<unsigned> Triangles() const;
    int TriangleCount() const;
    const Bounds& LocalBounds() const { return _bounds; }
    void RecalculateBounds();
    void RecalculateNormals();   // smooth; clockwise faces
    void RecalculateTangents();  // along the growing u; needs texture coordinates

    struct Part {
        std::shared_ptr<const Mesh> mesh;
        Matrix4 placement{1};
    };
    // One mesh of all parts. With `merge` their triangles share one sub-mesh, else each keeps its own.
    static std::shared_ptr<Mesh> Combine(const std::vector<Part>& parts, bool merge = true);

    // Ready shapes: cube of side 1, sphere of diameter 1, quad of side 1 facing -z. One shared mesh each.
    static const std::shared_ptr<Mesh>& Cube();
    static const std::shared_ptr<Mesh>& Sphere();
    static const std::shared_ptr<Mesh>& Quad();

    // A number that no other content has, and grows with every change of it; caches on the GPU compare it.
    std::uint64_t Version() const { return _version; }
    // A number that no other shape has; changes with positions and triangles only. Caches for rays compare it.
    std::uint64_t ShapeNumber() const { return _shapeNumber; }
    // What the drawing and the ray casts keep with the mesh; freed with it.
    struct Cache {
        virtual ~Cache() = default;
    };
    mutable std::shared_ptr<Cache> gpuCache;
    mutable std::shared_ptr<Cache> rayCache;
    mutable std::shared_ptr<Cache> roundedCache;

private:
    void ShapeChanged();
    template <class Attribute>
    void SetAttribute(std::vector<Attribute>& attribute, std::vector<Attribute> values);

    std::string _name;
    std::vector<Vector3> _positions;
    std::vector<Vector3> _normals;
    std::vector<Vector4> _tangents;
    std::vector<Color> _colors;
    std::vector<Vector2> _uv;
    std::vector<Vector3> _uv3;
    std::vector<SubMesh> _subMeshes;
    std::vector<MeshLevel> _levels;
    Bounds _bounds;
    std::uint64_t _version = NextVersion();
    std::uint64_t _shapeNumber = _version;
};

}  // namespace engine
