/*
 * Gets together what the building of a shape needs to know. ReadAllAreas returns the areas and
 * hands the rest of the tables to state that is shared by the program, so it has to run before
 * anything that reads that state. OrderFor then joins a structure with its shape and the areas
 * found for it, and WithoutShape lists the structures for which there is no shape to order.
 */
#include "output/Orders.h"

#include <stdexcept>

#include "body/joints/Beneath.h"
#include "body/muscles/FoundCourses.h"
#include "body/skeleton/Hollows.h"
#include "examination/Courses.h"

namespace sample {

AreaMaps ReadAllAreas(const std::filesystem::path& tables) {
    AreaMaps areas = ReadAreas(tables);
    SetHolds(HoldsIn(areas));
    const std::vector<Statement> courses = ReadCourses(tables);
    SetMuscleOrders(MuscleOrdersIn(courses));
    SetCoverings(CoveringsIn(courses));
    SetFoundCourses(ReadFoundCourses(tables));
    for (const Structure& s : ReadStructures(tables)) {
        Painter painter = s.color.empty() ? PainterFor(s.material) : Mottled(Colour(s.color.c_str()), 0.02f);
        // The painter chosen above is wrapped, not replaced, so a bone with its own colour keeps
        // it.
        if (s.material == "bone") painter = InHollows(s.id, std::move(painter));
        ShapeList::Instance().SetTissue(s.id, {std::move(painter), s.IsPaired() || s.IsTwin()});
    }
    return areas;
}

std::vector<Fault> WithoutShape(const std::vector<Structure>& structures, const std::string& names) {
    std::vector<Fault> faults;
    for (const Structure& s : structures)
        if (!ShapeList::Instance().Find(s.id) && Matches(s, names))
            faults.push_back({"no shape", s.id, s.id + " (" + s.system + ")"});
    return faults;
}

BuildOrder OrderFor(const Structure& s, const Shape& shape, const AreaMaps& areas) {
    // The right one of a pair wears the textures of the left.
    const auto maps = areas.find(shape.id);
    // Areas are looked up by the shape's id, not the structure's.
    const bool hasAreas = maps != areas.end();
    if (hasAreas && !s.HasOwnTexture()) throw std::runtime_error(s.id + " has areas, but no texture of its own");
    // Areas are painted for the triangles of the left one. A right one that is a copy has the same
    // triangles and can wear them, one with a shape of its own cannot.
    if (const Shape* right = ShapeList::Instance().Find(s.id + "_CLONED"); hasAreas && right && !right->copy)
        throw std::runtime_error(s.id + " has areas, but its right one has other triangles");
    const bool symmetric = s.side == "middle" && (s.system == "skeletal" || s.system == "generalanatomy");
    return {&shape, s.material, s.HasOwnTexture(), symmetric, hasAreas ? maps->second : std::vector<AreaMap>{},
            s.holes};
}

}  // namespace sample
