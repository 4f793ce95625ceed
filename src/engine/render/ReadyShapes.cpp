// The ready shapes: cube, sphere and quad.
#include "engine/render/Mesh.h"

namespace engine {

namespace {

// Gathers the vertices and triangles of one mesh. The three vertex lists grow together, since a
// triangle's number stands for the same entry in each. Finish moves the lists out, so a Shape
// serves for one mesh.
class Shape {
public:
    void AddVertex(Vector3 position, Vector3 normal, Vector2 uv) {
        _positions.push_back(position);
        _normals.push_back(normal);
        _uv.push_back(uv);
    }

    // Corners in the order lower left, upper left, upper right, lower right, as seen from outside.
    void AddQuad(unsigned lowerLeft, unsigned upperLeft, unsigned upperRight, unsigned lowerRight) {
        // Both triangles share the diagonal from lower left to upper right and run clockwise as
        // seen from outside; another order would turn the face inwards.
        _triangles.insert(_triangles.end(), {lowerLeft, upperLeft, upperRight, lowerLeft, upperRight, lowerRight});
    }

    // A square of side 1 that faces along the normal.
    void AddSquare(Vector3 center, Vector3 normal, Vector3 up) {
        // Taken before the corners are added, so that it is the number of the first of them.
        const auto first = static_cast<unsigned>(_positions.size());
        // Has length 1 only if the normal and up are unit vectors at right angles; otherwise the
        // square is distorted.
        const Vector3 right = glm::cross(normal, up);
        for (const Vector2 uv : {Vector2(0, 0), Vector2(0, 1), Vector2(1, 1), Vector2(1, 0)})
            AddVertex(center + right * (uv.x - 0.5f) + up * (uv.y - 0.5f), normal, uv);
        AddQuad(first, first + 1, first + 2, first + 3);
    }

    std::shared_ptr<Mesh> Finish(std::string name) {
        auto mesh = std::make_shared<Mesh>(std::move(name));
        mesh->SetPositions(std::move(_positions));
        mesh->SetNormals(std::move(_normals));
        mesh->SetUV(std::move(_uv));
        mesh->SetTriangles(std::move(_triangles));
        mesh->RecalculateTangents();
        return mesh;
    }

private:
    std::vector<Vector3> _positions, _normals;
    std::vector<Vector2> _uv;
    std::vector<unsigned> _triangles;
};

std::shared_ptr<Mesh> MakeCube() {
    Shape cube;
    for (const Vector3 normal : {Forward, -Forward, Right, -Right}) cube.AddSquare(normal * 0.5f, normal, Up);
    // Up is parallel to these normals, and the cross product would be zero. The top takes Forward
    // and the bottom its opposite. Each face has corners of its own, 24 in all, so that the
    // normals stay sharp at the edges.
    for (const Vector3 normal : {Up, -Up}) cube.AddSquare(normal * 0.5f, normal, normal.y * Forward);
    return cube.Finish("Cube");
}

std::shared_ptr<Mesh> MakeSphere() {
    constexpr unsigned Columns = 32, Rows = 16;
    Shape sphere;
    // Both loops include the last number, which makes 17 rows of 33 vertices. The last column lies
    // where the first does but has a uv.x of 1 instead of 0, so the texture does not run backwards
    // over the seam.
    for (unsigned row = 0; row <= Rows; ++row)
        for (unsigned column = 0; column <= Columns; ++column) {
            const Vector2 uv(float(column) / Columns, float(row) / Rows);
            // Height goes from minus a quarter turn at the bottom to a quarter turn at the top;
            // row 8 is the equator.
            const float around = uv.x * glm::two_pi<float>(), height = (uv.y - 0.5f) * glm::pi<float>();
            const Vector3 normal(std::sin(around) * std::cos(height), std::sin(height),
                                 -std::cos(around) * std::cos(height));
            sphere.AddVertex(normal * 0.5f, normal, uv);
        }
    for (unsigned row = 0; row < Rows; ++row)
        for (unsigned column = 0; column < Columns; ++column) {
            // The row above begins 33 vertices later: row 1, column 2 has 35 at the lower left and
            // 68 at the upper left. At the poles one triangle of each quad has no area.
            const unsigned lowerLeft = row * (Columns + 1) + column, upperLeft = lowerLeft + Columns + 1;
            sphere.AddQuad(lowerLeft, upperLeft, upperLeft + 1, lowerLeft + 1);
        }
    return sphere.Finish("Sphere");
}

std::shared_ptr<Mesh> MakeQuad() {
    Shape quad;
    quad.AddSquare(Vector3(0), -Forward, Up);
    return quad.Finish("Quad");
}

}  // namespace

const std::shared_ptr<Mesh>& Mesh::Cube() {
    static const std::shared_ptr<Mesh> cube = MakeCube();
    return cube;
}

const std::shared_ptr<Mesh>& Mesh::Sphere() {
    static const std::shared_ptr<Mesh> sphere = MakeSphere();
    return sphere;
}

const std::shared_ptr<Mesh>& Mesh::Quad() {
    static const std::shared_ptr<Mesh> quad = MakeQuad();
    return quad;
}

}  // namespace engine
