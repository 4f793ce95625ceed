#include "sculpt/Sight.h"

#include "sculpt/Ways.h"

namespace sample {

bool IsBlocked(const Mesh& mesh, Vec from, Vec direction) {
    for (size_t i = 0; i < mesh.indices.size(); i += 3) {
        const Vec a = mesh.positions[mesh.indices[i]];
        const Vec ab = mesh.positions[mesh.indices[i + 1]] - a, ac = mesh.positions[mesh.indices[i + 2]] - a;
        const Vec across = glm::cross(direction, ac);
        const float area = glm::dot(ab, across), u = glm::dot(from - a, across) / area;
        if (!(u >= 0 && u <= 1)) continue;
        const Vec up = glm::cross(from - a, ab);
        const float v = glm::dot(direction, up) / area;
        if (v >= 0 && u + v <= 1 && glm::dot(ac, up) / area > 0) return true;
    }
    return false;
}

namespace {

constexpr int RaysAround = 6;

// How many rays of a ring around the direction get out; -1 when it is blocked itself.
int RoomAround(const Cover& isCovered, Vec from, Vec direction) {
    if (isCovered(from, direction)) return -1;
    const Vec side = glm::normalize(glm::cross(direction, std::abs(direction.y) < 0.9f ? Vec(0, 1, 0) : Vec(1, 0, 0)));
    int room = 0;
    for (int ray = 0; ray < RaysAround; ++ray) {
        const float angle = glm::radians(360.0f) * float(ray) / RaysAround;
        const Vec aside = side * std::sin(angle) + glm::cross(direction, side) * std::cos(angle);
        room += !isCovered(from, direction + aside * 0.45f);
    }
    return room;
}

// Evenly over a sphere, the wanted one first and then the nearest.
std::vector<Vec> DirectionsAround(Vec wanted) {
    constexpr int Count = 120;
    constexpr float GoldenAngle = 2.39996f;
    std::vector<Vec> directions{wanted};
    for (int i = 0; i < Count; ++i) {
        const float y = 1 - 2 * (float(i) + 0.5f) / Count, radius = std::sqrt(1 - y * y);
        directions.emplace_back(radius * std::sin(GoldenAngle * float(i)), y,
                                radius * std::cos(GoldenAngle * float(i)));
    }
    std::ranges::stable_sort(directions, std::greater(), [&](Vec direction) { return glm::dot(direction, wanted); });
    return directions;
}

}  // namespace

Vec ClearestView(const Mesh& mesh, Vec place, Vec wanted, const Cover& further) {
    const Cover isCovered = [&](Vec from, Vec direction) {
        return IsBlocked(mesh, from, direction) || (further && further(from, direction));
    };
    const Spot spot = NearestSpot(mesh, place);
    const Vec from = spot.at + spot.normal * 0.01f;
    Vec best = wanted;
    int mostRoom = -1;
    for (const Vec direction : DirectionsAround(wanted)) {
        if (glm::dot(direction, spot.normal) < 0) continue;
        const int room = RoomAround(isCovered, from, direction);
        if (room > mostRoom) best = direction, mostRoom = room;
        if (room == RaysAround) break;
    }
    return best;
}

}  // namespace sample
