#include "engine/render/Rounding.h"

#include <meshoptimizer.h>

namespace engine {

namespace {

constexpr unsigned None = ~0u;

// What lies halfway between two others, found by their numbers.
class Halves {
public:
    explicit Halves(std::size_t count) : _first(count, None) { _all.reserve(count * 3); }

    // None where nobody has asked yet; it is to be filled in then, before the next one is asked for.
    unsigned& Between(unsigned a, unsigned b) {
        const auto [least, most] = std::minmax(a, b);
        unsigned* next = &_first[least];
        while (*next != None) {
            Half& half = _all[*next];
            if (half.other == most) return half.number;
            next = &half.next;
        }
        *next = static_cast<unsigned>(_all.size());
        return _all.emplace_back(Half{most}).number;
    }

private:
    struct Half {
        unsigned other;
        unsigned number = None;
        unsigned next = None;
    };
    std::vector<unsigned> _first;  // of those whose lower number this is
    std::vector<Half> _all;
};

// The surface without its attributes. Where textures meet, several vertices share a place, and so what is decided for
// an edge holds on both of its sides.
class Form {
public:
    explicit Form(const Mesh& mesh) : placeOf(mesh.Positions().size()) {
        const std::vector<Vector3>& positions = mesh.Positions();
        _places.resize(meshopt_generateVertexRemap(placeOf.data(), nullptr, positions.size(), positions.data(),
                                                   positions.size(), sizeof(Vector3)));
        for (std::size_t i = 0; i < positions.size(); ++i) _places[placeOf[i]].position = positions[i];
        FindNormals(mesh);
        KeepVolume(mesh);
    }

    // How far the middle of the curve between two places lies from that of the straight edge. It bends at both ends, to
    // the same side: where one end alone does, as at a pointed tip, the edge is nearly straight.
    Vector3 Bulge(unsigned a, unsigned b) const {
        constexpr float MostOfLength = 0.1f, Unlike = 3;
        const Place &from = _places[a], &to = _places[b];
        const Vector3 along = to.position - from.position;
        float first = -glm::dot(along, from.normal), last = glm::dot(along, to.normal);
        if (first * last <= 0) return Vector3(0);
        const float most = Unlike * std::min(std::abs(first), std::abs(last));
        first = std::clamp(first, -most, most), last = std::clamp(last, -most, most);
        const Vector3 bulge = Across(first * from.normal + last * to.normal, along) / 8.0f;
        const float length = glm::length(bulge), longest = MostOfLength * glm::length(along);
        return length > longest ? bulge * (longest / length) : bulge;
    }

    unsigned AddHalf(unsigned a, unsigned b) {
        const Place from = _places[a], to = _places[b];
        const bool isSharp = from.normal == Vector3(0) || to.normal == Vector3(0);
        const Vector3 normal = Across(from.normal + to.normal, to.position - from.position);
        _places.push_back(
            {(from.position + to.position) / 2.0f + Bulge(a, b), isSharp ? Vector3(0) : Normalize(normal)});
        return static_cast<unsigned>(_places.size() - 1);
    }

    std::size_t CountOfPlaces() const { return _places.size(); }
    Vector3 PositionOf(unsigned vertex) const { return _places[placeOf[vertex]].position; }

    std::vector<unsigned> placeOf;  // each vertex

private:
    // Without what of it runs along the edge. At a pointed tip, most does.
    static Vector3 Across(Vector3 direction, Vector3 edge) {
        const float length = glm::dot(edge, edge);
        return length > 0 ? direction - edge * (glm::dot(direction, edge) / length) : direction;
    }

    struct Place {
        Vector3 position{0};
        Vector3 normal{0};  // none where an edge is sharp
    };

    // Those that the light goes by, as long as they agree with each other and with the faces.
    void FindNormals(const Mesh& mesh) {
        constexpr float Agreement = 0.85f;
        std::vector<Vector3> ofFaces(_places.size(), Vector3(0));
        const std::vector<unsigned> triangles = mesh.Triangles();
        for (std::size_t i = 0; i < triangles.size(); i += 3) {
            const std::array<unsigned, 3> corners{placeOf[triangles[i]], placeOf[triangles[i + 1]],
                                                  placeOf[triangles[i + 2]]};
            const auto edge = [&](std::size_t from, std::size_t to) {
                return Normalize(_places[corners[to % 3]].position - _places[corners[from]].position);
            };
            const Vector3 normal = Normalize(glm::cross(edge(0, 1), edge(0, 2)));
            for (std::size_t corner = 0; corner < 3; ++corner)
                ofFaces[corners[corner]] +=
                    normal *
                    std::acos(std::clamp(glm::dot(edge(corner, corner + 1), edge(corner, corner + 2)), -1.0f, 1.0f));
        }
        std::vector<Vector3> first(_places.size(), Vector3(0));
        std::vector<bool> isSharp(_places.size());
        for (const unsigned vertex : triangles) {
            const unsigned place = placeOf[vertex];
            const Vector3 normal = mesh.Normals()[vertex];
            if (first[place] == Vector3(0)) first[place] = normal;
            isSharp[place] = isSharp[place] || glm::dot(first[place], normal) < Agreement;
            _places[place].normal += normal;
        }
        for (std::size_t i = 0; i < _places.size(); ++i) {
            Vector3& normal = _places[i].normal;
            normal = Normalize(normal);
            if (isSharp[i] || glm::dot(normal, Normalize(ofFaces[i])) < Agreement) normal = Vector3(0);
        }
    }

    // Flat triangles stand for a curved surface when their corners lie as far outside of it as their middles lie
    // within. So the corners go back to it, and neighbours that lay side by side still do.
    void KeepVolume(const Mesh& mesh) {
        constexpr float Share = 0.55f;  // of what the edges at a corner are short of the curve
        std::vector<float> sums(_places.size()), counts(_places.size());
        const std::vector<unsigned> triangles = mesh.Triangles();
        for (std::size_t i = 0; i < triangles.size(); ++i) {
            const unsigned a = placeOf[triangles[i]], b = placeOf[triangles[i % 3 == 2 ? i - 2 : i + 1]];
            const Vector3 bulge = Bulge(a, b);
            for (const unsigned place : {a, b}) {
                sums[place] += glm::dot(bulge, _places[place].normal);
                ++counts[place];
            }
        }
        for (std::size_t i = 0; i < _places.size(); ++i)
            if (counts[i] > 0) _places[i].position -= _places[i].normal * (Share * sums[i] / counts[i]);
    }

    std::vector<Place> _places;
};

bool CanBeRounded(const Mesh& mesh) {
    return !mesh.Normals().empty() && std::ranges::all_of(mesh.SubMeshes(), [](const SubMesh& part) {
        return part.topology == Topology::Triangles;
    });
}

class Rounding {
public:
    explicit Rounding(const Mesh& mesh)
        : _form(mesh),
          _normals(mesh.Normals()),
          _tangents(mesh.Tangents()),
          _colors(mesh.Colors()),
          _uv(mesh.UV()),
          _uv3(mesh.UV3()),
          _parts(mesh.SubMeshes()) {}

    float Most() const {
        float most = 0;
        for (const SubMesh& part : _parts)
            for (std::size_t i = 0; i + 3 <= part.indices.size(); i += 3)
                for (std::size_t corner = 0; corner < 3; ++corner)
                    most = std::max(
                        most, glm::length(_form.Bulge(PlaceAt(part, i + corner), PlaceAt(part, i + (corner + 1) % 3))));
        return most;
    }

    // Halves each edge that strays by more. False when none did.
    bool Refine(float error) {
        const std::size_t before = _form.placeOf.size();
        Halves places(_form.CountOfPlaces()), vertices(before);
        for (SubMesh& part : _parts) {
            std::vector<unsigned> refined;
            refined.reserve(part.indices.size() * 2);
            for (std::size_t i = 0; i + 3 <= part.indices.size(); i += 3) {
                const unsigned* triangle = &part.indices[i];
                std::array<unsigned, 3> halves{};
                for (std::size_t corner = 0; corner < 3; ++corner)
                    halves[corner] = Half(triangle[corner], triangle[(corner + 1) % 3], error, places, vertices);
                AddPieces(triangle, halves, refined);
            }
            part.indices = std::move(refined);
        }
        return _form.placeOf.size() > before;
    }

    std::shared_ptr<Mesh> Finish(const std::string& name) {
        auto mesh = std::make_shared<Mesh>(name);
        std::vector<Vector3> positions;
        for (unsigned vertex = 0; vertex < _form.placeOf.size(); ++vertex)
            positions.push_back(_form.PositionOf(vertex));
        mesh->SetPositions(std::move(positions));
        mesh->SetNormals(std::move(_normals));
        mesh->SetTangents(std::move(_tangents));
        mesh->SetColors(std::move(_colors));
        mesh->SetUV(std::move(_uv));
        mesh->SetUV3(std::move(_uv3));
        mesh->SetSubMeshes(std::move(_parts));
        return mesh;
    }

private:
    static constexpr unsigned Straight = None - 1;

    unsigned PlaceAt(const SubMesh& part, std::size_t corner) const { return _form.placeOf[part.indices[corner]]; }

    // The vertex in the middle; none where the edge stays.
    unsigned Half(unsigned a, unsigned b, float error, Halves& places, Halves& vertices) {
        const unsigned from = _form.placeOf[a], to = _form.placeOf[b];
        unsigned& place = places.Between(from, to);
        if (place == None) place = glm::length(_form.Bulge(from, to)) > error ? _form.AddHalf(from, to) : Straight;
        if (place == Straight) return None;
        unsigned& vertex = vertices.Between(a, b);
        if (vertex != None) return vertex;
        vertex = static_cast<unsigned>(_form.placeOf.size());
        _form.placeOf.push_back(place);
        _normals.push_back(Normalize(_normals[a] + _normals[b]));
        if (!_tangents.empty())
            _tangents.emplace_back(Normalize(Vector3(_tangents[a]) + Vector3(_tangents[b])), _tangents[a].w);
        if (!_colors.empty()) _colors.push_back(Lerp(_colors[a], _colors[b], 0.5f));
        if (!_uv.empty()) _uv.push_back((_uv[a] + _uv[b]) / 2.0f);
        if (!_uv3.empty()) _uv3.push_back((_uv3[a] + _uv3[b]) / 2.0f);
        return vertex;
    }

    // The triangle between its corners and the vertices on its edges.
    void AddPieces(const unsigned* triangle, const std::array<unsigned, 3>& halves, std::vector<unsigned>& all) const {
        const auto count = std::ranges::count_if(halves, [](unsigned half) { return half != None; });
        // Turned until the first edge is halved and, of two, the last one is not.
        std::size_t turn = 0;
        while (count > 0 && count < 3 && (halves[turn] == None || (count == 2 && halves[(turn + 1) % 3] == None)))
            ++turn;
        const unsigned a = triangle[turn], b = triangle[(turn + 1) % 3], c = triangle[(turn + 2) % 3];
        const unsigned ab = halves[turn], bc = halves[(turn + 1) % 3], ca = halves[(turn + 2) % 3];
        const auto add = [&](std::initializer_list<unsigned> corners) { all.insert(all.end(), corners); };
        const auto distance = [&](unsigned from, unsigned to) {
            return glm::distance(_form.PositionOf(from), _form.PositionOf(to));
        };
        if (count == 0) return add({a, b, c});
        if (count == 1) return add({a, ab, c, ab, b, c});
        if (count == 3) return add({a, ab, ca, ab, b, bc, ca, bc, c, ab, bc, ca});
        add({ab, b, bc});
        if (distance(ab, c) < distance(a, bc))
            add({a, ab, c, ab, bc, c});
        else
            add({a, ab, bc, a, bc, c});
    }

    Form _form;
    std::vector<Vector3> _normals;
    std::vector<Vector4> _tangents;
    std::vector<Color> _colors;
    std::vector<Vector2> _uv;
    std::vector<Vector3> _uv3;
    std::vector<SubMesh> _parts;
};

}  // namespace

float RoundingOf(const Mesh& mesh) { return CanBeRounded(mesh) ? Rounding(mesh).Most() : 0; }

std::shared_ptr<Mesh> Rounded(const Mesh& mesh, float error) {
    constexpr int MostRounds = 2;  // an edge becomes four at most
    Rounding rounding(mesh);
    for (int round = 0; round < MostRounds && rounding.Refine(error); ++round)
        ;
    return rounding.Finish(mesh.Name());
}

}  // namespace engine
