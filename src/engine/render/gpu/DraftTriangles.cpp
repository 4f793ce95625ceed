#include "engine/render/gpu/DraftTriangles.h"

#include <epoxy/gl.h>

#include "engine/base/AllCores.h"
#include "engine/render/Mesh.h"
#include "engine/render/gpu/GpuObject.h"
#include "engine/render/gpu/GpuState.h"

namespace engine {

namespace {

using Turned = DraftTriangles::Turned;

// In the last draft.
struct Place {
    Vector2 cell{0};
    float depth = 0;
    bool isCovered = false;
};

struct Picked {
    std::vector<unsigned> indices;
    std::vector<int> ends;  // of the parts
};

// Whether a shape was hidden by others in the last draft.
class Cover {
public:
    Cover(const Turned& turned, const DraftDepths& depths) : _turned(turned), _depths(depths) {}

    bool HidesAll() const {
        std::array<Place, 8> places;
        std::ranges::transform(_turned.shape->bounds.Corners(), places.begin(),
                               [this](Vector3 corner) { return PlaceOf(corner); });
        return HidesBetween(places);
    }
    void LookAtPlaces() {
        _places.clear();
        for (const Vector3 position : _turned.shape->places) {
            Place& place = _places.emplace_back(PlaceOf(position));
            place.isCovered = _depths.IsCovered(place.cell, place.cell, place.depth);
        }
    }
    bool Hides(const unsigned* corners) const {
        const Place &a = _places[corners[0]], &b = _places[corners[1]], &c = _places[corners[2]];
        return a.isCovered && b.isCovered && c.isCovered && HidesBetween(std::array{a, b, c});
    }

private:
    template <std::size_t Count>
    bool HidesBetween(const std::array<Place, Count>& places) const {
        Vector2 low = places[0].cell, high = low;
        float nearest = places[0].depth;
        for (const Place& place : places) {
            low = glm::min(low, place.cell);
            high = glm::max(high, place.cell);
            nearest = std::min(nearest, place.depth);
        }
        return _depths.IsCovered(low, high, nearest);
    }

    Place PlaceOf(Vector3 position) const {
        const Vector4 at = _turned.toCells * Vector4(position, 1);
        const Vector4 before = at - _turned.nearer;
        if (!(at.w > 0 && before.w > 0)) return {{}, -Infinity};  // beside the camera or behind it
        return {Vector2(at) / at.w, before.z / before.w};
    }

    const Turned& _turned;
    const DraftDepths& _depths;
    std::vector<Place> _places;
};

bool FacesAway(const Turned& turned, const unsigned* corners) {
    const std::vector<Vector3>& places = turned.shape->places;
    const Vector3 first = places[corners[0]];
    const Vector3 face = glm::cross(places[corners[1]] - first, places[corners[2]] - first);
    return glm::dot(face, Vector3(turned.eye) - first * turned.eye.w) < 0;
}

void PickFrom(const Turned& turned, const DraftDepths& depths, Picked& picked) {
    const DraftShape& shape = *turned.shape;
    picked.indices.resize(shape.corners.size());
    picked.ends.assign(shape.ends.size(), 0);
    Cover cover(turned, depths);
    if (turned.mayBeCovered && cover.HidesAll()) return;
    if (turned.mayBeCovered) cover.LookAtPlaces();
    int corner = 0, end = 0;
    for (std::size_t part = 0; part < shape.ends.size(); ++part) {
        for (; corner < shape.ends[part]; corner += 3) {
            const unsigned* corners = &shape.corners[static_cast<std::size_t>(corner)];
            if (turned.isOneSided && FacesAway(turned, corners)) continue;
            if (turned.mayBeCovered && cover.Hides(corners)) continue;
            for (int i = 0; i < 3; ++i)
                picked.indices[static_cast<std::size_t>(end++)] = turned.firstVertex + shape.vertices[corners[i]];
        }
        picked.ends[part] = end;
    }
}

GpuObject buffer;

}  // namespace

DraftShape::DraftShape(const Mesh& mesh, int level) : bounds(mesh.LocalBounds()) {
    constexpr unsigned None = ~0u;
    std::vector<unsigned> placeOf(mesh.Positions().size(), None);
    for (const SubMesh& part :
         level > 0 ? mesh.Levels()[static_cast<std::size_t>(level - 1)].subMeshes : mesh.SubMeshes()) {
        for (const unsigned vertex : part.indices) {
            if (placeOf[vertex] == None) {
                placeOf[vertex] = static_cast<unsigned>(places.size());
                places.push_back(mesh.Positions()[vertex]);
                vertices.push_back(vertex);
            }
            corners.push_back(placeOf[vertex]);
        }
        ends.push_back(static_cast<int>(corners.size()));
    }
}

unsigned DraftTriangles::Buffer() {
    if (!buffer.IsValid()) buffer = GpuObject(GpuKind::Buffer);
    return buffer.Name();
}

std::vector<DraftTriangles::Range> DraftTriangles::Pick(const std::vector<Turned>& shapes, const DraftDepths& depths) {
    static std::vector<Picked> picked;  // kept for its memory
    if (picked.size() < shapes.size()) picked.resize(shapes.size());
    constexpr std::size_t CornersOfGroup = 40'000;  // fewer are picked before another core wakes up
    std::vector<std::size_t> ends;                  // of the groups
    std::size_t corners = 0;
    for (std::size_t i = 0; i < shapes.size(); ++i) {
        corners += shapes[i].shape->corners.size();
        if (corners < CornersOfGroup && i + 1 < shapes.size()) continue;
        ends.push_back(i + 1);
        corners = 0;
    }
    OnAllCores(ends.size(), [&](std::size_t group) {
        for (std::size_t i = group > 0 ? ends[group - 1] : 0; i < ends[group]; ++i)
            PickFrom(shapes[i], depths, picked[i]);
    });
    std::vector<Range> ranges;
    static std::vector<unsigned> indices;
    indices.clear();
    for (std::size_t i = 0; i < shapes.size(); ++i) {
        const auto first = static_cast<int>(indices.size());
        int begin = 0;
        for (const int end : picked[i].ends) {
            ranges.push_back({first + begin, end - begin});
            begin = end;
        }
        indices.insert(indices.end(), picked[i].indices.begin(), picked[i].indices.begin() + begin);
    }
    glBindBuffer(GL_COPY_WRITE_BUFFER, Buffer());
    glBufferData(GL_COPY_WRITE_BUFFER, static_cast<GLsizeiptr>(indices.size() * sizeof(unsigned)), indices.data(),
                 GL_STREAM_DRAW);
    return ranges;
}

}  // namespace engine
