/*
 * Reports structures that lie in a room enclosed by walls, even where they touch none of them.
 * WithinWalls goes through AllRooms, lets RoomsIn gather the wall solids with their common box,
 * and then asks IsWithin about the points of what is kept out. IsWithin sends the directions from
 * Lines through a point and counts those that meet a wall on both sides.
 */
#include "examination/Hollows.h"

#include "examination/Each.h"
#include "examination/Enclosures.h"
#include "examination/Tubes.h"

namespace sample {
namespace {

// What has walls around a room: each of these alone, or all of them together.
struct Rooms {
    const char* walls;
    bool together;
    const char* keptOut;
    int sides;  // of the thirteen lines through a place: so many meet a wall both ways if it is in the room
};
const Rooms AllRooms[] = {
    {"capsula *,ligamentum anulare radii", false, Tubes, 7},
    {"Bones of the braincase", true, "muscular", 13},
};

// From the middle of a cube to its corners, edges and faces, one of each two that are opposite.
const std::vector<Vec>& Lines() {
    static const std::vector<Vec> lines = [] {
        std::vector<Vec> all;
        // Read as three digits of base 3, the numbers 0 to 26 are the places of a cube, with 13 as
        // its middle. So 14 gives (0, 0, 1) and 26 gives (1, 1, 1), while 0 to 12 would repeat the
        // same lines backwards. The small shift keeps the lines off the exact axes.
        for (int i = 14; i < 27; ++i) all.push_back(glm::normalize(Vec(i / 9 - 1, i / 3 % 3 - 1, i % 3 - 1) + 0.01f));
        return all;
    }();
    return lines;
}

using Walls = std::vector<const Solid*>;

bool IsWithin(const Walls& walls, Vec p, int sides) {
    if (std::ranges::any_of(walls, [&](const Solid* wall) { return wall->Contains(p); })) return false;
    const auto meetsBothWays = [&](Vec line) {
        bool before = false, behind = false;
        // Crossings are signed distances from the place in rising order, so the first and the last
        // suffice. One wall may stand before the place and another behind it.
        for (const Solid* wall : walls)
            if (const std::vector<float> crossings = wall->Crossings(p, line); !crossings.empty())
                before |= crossings.front()<0, behind |= crossings.back()> 0;
        return before && behind;
    };
    return std::ranges::count_if(Lines(), meetsBothWays) >= sides;
}

struct Room {
    std::vector<Placed> of;
    Walls walls;
    Box box;
};
std::vector<Room> RoomsIn(const Rooms& rooms, const Solids& solids) {
    std::vector<Room> all;
    for (const Placed& wall : solids.All(rooms.walls)) {
        // Walls that act together share one room; otherwise each opens its own. Either way a room
        // has at least one wall, which `of[0]` relies on.
        if (all.empty() || !rooms.together) all.emplace_back();
        all.back().of.push_back(wall), all.back().walls.push_back(&solids.Of(wall));
        all.back().box.Add(solids.Of(wall).Bounds());
    }
    return all;
}

}  // namespace

std::vector<Fault> WithinWalls(const Solids& solids) {
    constexpr float Short = 0.5f;
    std::vector<Fault> faults;
    for (const Rooms& rooms : AllRooms) {
        const std::vector<Room> all = RoomsIn(rooms, solids);
        const auto look = [&](const Placed& one) {
            std::vector<Fault> found;
            for (const Room& room : all) {
                if (!AreMeasured(one, room.of[0], solids)) continue;
                std::vector<Vec> within;
                Box box;
                // The box test comes first and spares the points outside it the thirteen lines.
                for (Vec p : solids.Of(one).Points())
                    if (DistanceTo(room.box, p) == 0 && IsWithin(room.walls, p, rooms.sides))
                        within.push_back(p), box.Add(p);
                if (within.empty() || glm::length(box.Size()) < Short) continue;
                found.push_back({"within walls", one.Id(),
                                 one.Id() + " lies within " + (rooms.together ? rooms.walls : room.of[0].Id()),
                                 glm::length(box.Size()), within[within.size() / 2], room.of[0].structure->id});
            }
            return found;
        };
        std::ranges::move(FaultsOfEach(solids.All(rooms.keptOut), look), std::back_inserter(faults));
    }
    return faults;
}

}  // namespace sample
