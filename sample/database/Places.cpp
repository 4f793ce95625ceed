/*
 * Finds where on the model a pin sits and from which side it is best seen, and writes both as text
 * for the database. The constructor loads the meshes and the pins of areas into maps that the
 * other methods only read; without a scene these stay empty, and so do the places looked up in
 * them. Of and OfArea find a pin, and InPlainView then turns it to where nothing covers it. Focus
 * does the like for a whole structure. All reckoning uses the scene's own coordinates, and only
 * the texts are mirrored.
 */
#include "database/Places.h"

#include <tiny_gltf.h>

#include <cmath>
#include <cstdio>
#include <cstring>
#include <stdexcept>

#include "output/AreaTables.h"
#include "output/Structures.h"
#include "sculpt/LabelPoint.h"
#include "sculpt/Ways.h"

namespace sample {

namespace {

std::string Encoded(const glm::vec3& v) {
    char text[96];
    // Adding zero turns a negative zero, as mirroring an x of 0 gives, into a plain one, so that
    // no minus sign is written.
    std::snprintf(text, sizeof text, "%.5f,%.5f,%.5f", v.x + 0.0f, v.y + 0.0f, v.z + 0.0f);
    return text;
}

// T has to match the accessor's component type and count, as nothing here checks it.
template <class T>
std::vector<T> Values(const tinygltf::Model& gltf, int index) {
    const tinygltf::Accessor& accessor = gltf.accessors[size_t(index)];
    const tinygltf::BufferView& view = gltf.bufferViews[size_t(accessor.bufferView)];
    const unsigned char* data = gltf.buffers[size_t(view.buffer)].data.data() + view.byteOffset + accessor.byteOffset;
    std::vector<T> values(accessor.count);
    // Steps by the stride, because attributes may lie interleaved, and copies bytes, because they
    // need not be aligned for T.
    for (size_t i = 0; i < values.size(); ++i)
        std::memcpy(&values[i], data + i * size_t(accessor.ByteStride(view)), sizeof(T));
    return values;
}

Mesh MeshOf(const tinygltf::Model& gltf, const tinygltf::Primitive& primitive) {
    Mesh mesh;
    mesh.positions = Values<Vec>(gltf, primitive.attributes.at("POSITION"));
    mesh.normals = Values<Vec>(gltf, primitive.attributes.at("NORMAL"));
    // Indices are expected in 32 or 16 bits; the shorter ones are widened.
    if (gltf.accessors[size_t(primitive.indices)].componentType == TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT)
        mesh.indices = Values<uint32_t>(gltf, primitive.indices);
    else
        for (const uint16_t index : Values<uint16_t>(gltf, primitive.indices)) mesh.indices.push_back(index);
    return mesh;
}

// The point is given in shares of the bounding box: 0.25 along a side that starts at 2 and is 4
// long gives 3.
Vec InBox(const Mesh& mesh, const std::string& point) {
    const Box box = mesh.Bounds();
    return box.low + ReadPoint(point) * box.Size();
}

// Turns the body so that `view` points at the viewer, who stands in front of it.
glm::vec3 RotationTowardsViewer(const glm::vec3& view) {
    constexpr float Aside = 0.001f;  // less is straight from above or below, with no turn
    const float aside = std::hypot(view.x, view.z);
    // Straight from above or below, x and z are too small to give a steady direction, so the body
    // is not turned.
    const float yaw = aside > Aside ? -std::atan2(view.x, view.z) : 0;
    const float tilt = std::atan2(view.y, aside);
    // First the yaw, then the tilt, written as angles that turn about z, x and y, in this order.
    const float sinX = std::sin(tilt) * std::cos(yaw);
    // Rounding could push the sine just past 1, for which asin has no answer.
    const float x = std::asin(glm::clamp(sinX, -1.0f, 1.0f));
    const float y = std::atan2(std::sin(yaw), std::cos(tilt) * std::cos(yaw));
    const float z = std::atan2(std::sin(tilt) * std::sin(yaw), std::cos(tilt));
    // Brings angles into 0 to 360. A view along x gives a yaw of -90 degrees, written as 270.
    const auto degrees = [](float angle) { return std::fmod(glm::degrees(angle) + 360.0f, 360.0f); };
    return {degrees(x), degrees(y), degrees(z)};
}

// The program mirrors x when it loads a scene.
Places::Place PlaceAt(Vec position, Vec normal) {
    // The texts are mirrored for the program, while the plain vectors after them stay as the scene
    // has them, for further tests against the meshes.
    return {Encoded(Mirror(position)),
            Encoded(Mirror(normal)),
            Encoded(RotationTowardsViewer(Mirror(normal))),
            position,
            normal,
            {}};
}

}  // namespace

Places::Places(const std::filesystem::path& out) {
    const std::filesystem::path scene = out / "Models" / "main_scene.glb";
    // Returns before the pins are read, so areas have no places either.
    if (!std::filesystem::exists(scene)) return;
    tinygltf::Model gltf;
    std::string error, warning;
    if (!tinygltf::TinyGLTF().LoadBinaryFromFile(&gltf, &error, &warning, scene.string()))
        throw std::runtime_error(scene.string() + ": " + error);
    for (const tinygltf::Node& node : gltf.nodes) {
        if (node.mesh < 0) continue;
        _nodes.insert(node.name);
        // Takes only the first primitive and does not apply the node's transform, so points are as
        // the mesh stores them.
        _meshes[node.name] = MeshOf(gltf, gltf.meshes[size_t(node.mesh)].primitives.at(0));
        _boxes[node.name] = _meshes[node.name].Bounds();
    }
    for (const TableRow& row : ReadTable(out / AreaPinsFile))
        _areas[{row.at("structure"), row.at("kind"), row.at("color")}] =
            PlaceAt(ReadPoint(row.at("pin")), ReadPoint(row.at("seen_from")));
}

Places::Place Places::Of(const std::string& structure, const NamedPart& part) const {
    if (part.kind == "part" || part.kind == "surface") return OfArea(structure, part.kind, part.color);
    const auto mesh = _meshes.find(structure);
    if (mesh == _meshes.end()) return {};
    const Vec pin = InBox(mesh->second, part.pin);
    // A point given in shares of the box seldom lies on the structure, so it is moved to the
    // nearest spot of the surface.
    const Spot spot = NearestSpot(mesh->second, pin);
    const auto at = [&](Vec position, Vec facing) {
        Place place = PlaceAt(position, facing);
        place.foramen = part.foramen;
        return place;
    };
    if (part.seenFrom.empty()) return at(spot.at, spot.normal);
    const Vec from = glm::normalize(ReadPoint(part.seenFrom));
    // The test starts a little off the surface, or the ray could hit the very spot it leaves from.
    // Only a blocked pin of an opening is moved; others keep their spot and take the given
    // direction.
    if (part.foramen.empty() || !IsBlocked(mesh->second, spot.at + spot.normal * 0.01f, from)) return at(spot.at, from);
    return at(NearestSpot(mesh->second, MouthOf(part.foramen, mesh->second, pin, from)).at, from);
}

// Where an opening that leads through the bone comes to light, as near to the place as can be.
Vec Places::MouthOf(const std::string& foramen, const Mesh& bone, Vec place, Vec from) const {
    // An opening may be one node or several numbered ones, of which the first is taken. Without a
    // mesh, the pin stays where it is.
    auto opening = _meshes.find(foramen);
    if (opening == _meshes.end()) opening = _meshes.find(foramen + " 1");
    if (opening == _meshes.end()) return place;
    std::vector<Vec> seen = opening->second.positions;
    // Keeps the points of the opening from which the bone leaves the view free. If there are none,
    // the pin stays too.
    std::erase_if(seen, [&](Vec point) { return IsBlocked(bone, point, from); });
    return seen.empty() ? place : std::ranges::min(seen, {}, [&](Vec point) { return glm::distance(point, place); });
}

Places::Place Places::OfArea(const std::string& structure, const std::string& kind, const std::string& color) const {
    const auto found = _areas.find({structure, kind, color});
    return found == _areas.end() ? Place{} : found->second;
}

Places::Place Places::InPlainView(const std::string& structure, const Place& place) const {
    // A zero vector means that no direction is wanted, and without further cover only the
    // structure itself can be in the way.
    return SeenFrom(structure, place, Vec(0), nullptr);
}

Places::Place Places::InPlainView(const std::string& structure, const Place& place, const View& view,
                                  const std::vector<std::string>& neighbours) const {
    const Vec wanted = view.from.empty() ? Vec(0) : glm::normalize(ReadPoint(view.from));
    return SeenFrom(structure, place, wanted, [&](Vec from, Vec direction) {
        return std::ranges::any_of(neighbours, [&](const std::string& id) { return IsCoveredBy(id, from, direction); });
    });
}

Places::Place Places::SeenFrom(const std::string& structure, const Place& place, Vec wanted,
                               const Cover& further) const {
    const auto mesh = _meshes.find(structure);
    // A structure without a mesh, or a place that was not found, passes through unchanged.
    if (mesh == _meshes.end() || place.position.empty()) return place;
    const Cover isCovered = [&](Vec from, Vec direction) {
        return IsBlocked(mesh->second, from, direction) || (further && further(from, direction));
    };
    const Vec view = BestView(PatchesOf(mesh->second, place), wanted, isCovered);
    // The pin stays and only the direction changes. The opening is not handed on, so a second call
    // with this result would look at the surface around the pin.
    return {place.position, Encoded(Mirror(view)), Encoded(RotationTowardsViewer(Mirror(view))), place.at, view, {}};
}

// An opening is seen by looking through it.
std::vector<Patch> Places::PatchesOf(const Mesh& mesh, const Place& place) const {
    constexpr float Least = 1, ShareOfLength = 1 / 40.0f;  // a hand's breadth on the whole body
    const Vec size = mesh.Bounds().Size();
    // A structure 180 long gives 4.5, while one of 20 would give 0.5 and is raised to 1.
    const float around = std::max(Least, ShareOfLength * std::max({size.x, size.y, size.z}));
    for (const std::string& id : {place.foramen, place.foramen + " 1"})
        if (const auto opening = _meshes.find(id); opening != _meshes.end())
            return PatchesAround(opening->second, place.at, around);
    std::vector<Patch> patches = PatchesAround(mesh, place.at, around);
    // Patches on the far side of a thin structure may lie near the pin, but must not draw the view
    // to that side.
    std::erase_if(patches, [&](const Patch& patch) { return glm::dot(patch.surface, place.facing) < 0; });
    return patches;
}

// Mirrored copies are stored as their originals lie.
bool Places::IsCoveredBy(const std::string& node, Vec from, Vec direction) const {
    const auto mesh = _meshes.find(node);
    if (mesh == _meshes.end()) return false;
    // The ray is mirrored instead of the mesh. This has to come before the box is tested, since
    // the box is that of the stored mesh.
    if (node.ends_with("_CLONED")) from = Mirror(from), direction = Mirror(direction);
    // The box rules out most rays cheaply before the triangles are searched.
    return MayMeet(_boxes.at(node), from, direction) && IsBlocked(mesh->second, from, direction);
}

Places::Place Places::Focus(const Entry& entry) const {
    const View& view = entry.view;
    const auto mesh = _meshes.find(entry.id);
    if (mesh == _meshes.end()) return {};
    const auto right = _meshes.find(entry.id + "_CLONED");
    // A right side with the same points is a mere mirrored copy. Only one of its own shape has a
    // say in where the label goes.
    const bool hasOwnRight = right != _meshes.end() && right->second.positions != mesh->second.positions;
    const Vec from = view.from.empty() ? Vec(0, 0, 1) : glm::normalize(ReadPoint(view.from));
    const LabelPoint label =
        LabelPointOf(mesh->second, hasOwnRight ? &right->second : nullptr, from, IsBranched(entry.system));
    Place place = PlaceAt(label.at, from);
    // Cleared texts become null in the hierarchy tables: the position if the label lies in the
    // middle, the direction and turn if no view was asked for. The front view then served only to
    // find the label.
    if (label.isMiddle) place.position.clear();
    if (view.from.empty()) place.normal.clear(), place.bodyRotation.clear();
    return place;
}

}  // namespace sample
