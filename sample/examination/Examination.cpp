/*
 * Runs the checks on a body, prints what they find and returns whether there was nothing. Examine
 * builds the wanted shapes anew, with what they are measured by, and takes the others from the
 * body made last; ExamineMade measures that last body as it is. Both choose the wanted ids, gather
 * the courses that concern them, put the models into one Solids and pass the faults through
 * Concerning to Tell. Solids is given pointers to the models, so the kept body and the built
 * models have to outlive it unchanged.
 */
#include "examination/Examination.h"

#include "database/Database.h"
#include "examination/Canals.h"
#include "examination/Courses.h"
#include "examination/Emerging.h"
#include "examination/Enclosures.h"
#include "examination/Ends.h"
#include "examination/Hollows.h"
#include "examination/Layers.h"
#include "examination/Openings.h"
#include "examination/Piercing.h"
#include "examination/Surfaces.h"
#include "examination/Swallowed.h"
#include "examination/Trees.h"
#include "examination/Wholeness.h"
#include "output/LastBody.h"
#include "output/Orders.h"
#include "sculpt/Parallel.h"

namespace sample {
namespace {

// Of the whole body, both sides counted.
constexpr size_t MostTriangles = 650000;

using Ids = std::set<std::string>;

// Of both of a pair.
std::string Left(const std::string& id) { return id.substr(0, id.find("_CLONED")); }

// A statement stays only if all its structures are known, as it could not be measured otherwise,
// and if at least one of them is wanted.
std::vector<Statement> CoursesAbout(const Ids& wanted, const Ids& known, const std::filesystem::path& tables) {
    std::vector<Statement> courses = ReadCourses(tables);
    std::erase_if(courses, [&](const Statement& statement) {
        const std::vector<Named> names = statement.Names();
        return !std::ranges::all_of(names, [&](const Named& named) { return known.count(named.id) > 0; }) ||
               !std::ranges::any_of(names, [&](const Named& named) { return wanted.count(named.id) > 0; });
    });
    return courses;
}

// What is needed to measure the wanted ones.
Ids NeededFor(const Ids& wanted, const std::vector<Statement>& courses, const AreaMaps& areas) {
    // The bones that wanted muscles hold on to and the partners in their courses are built too,
    // though they are not wanted: they serve as the measure, and faults between such structures
    // alone are dropped by Concerning.
    Ids needed = wanted;
    for (const Hold& hold : HoldsIn(areas))
        if (wanted.count(hold.muscle)) needed.insert(hold.bone);
    for (const Statement& statement : courses)
        for (const Named& named : statement.Names()) needed.insert(named.id);
    return needed;
}

std::vector<Model> BuildShapes(const std::vector<Structure>& structures, const Ids& ids, const AreaMaps& areas) {
    std::vector<BuildOrder> orders;
    // The other side of a pair may have a shape of its own under the id with "_CLONED". The ids
    // asked for are without it, so one id brings both shapes.
    for (const Structure& s : structures)
        for (const Shape* shape : {ShapeList::Instance().Find(s.id), ShapeList::Instance().Find(s.id + "_CLONED")})
            if (shape && ids.count(s.id)) {
                BuildOrder& order = orders.emplace_back(OrderFor(s, *shape, areas));
                order.ownTextures = false, order.examined = s.system == "connective";
            }
    return BuildAll(orders, false);
}

std::vector<Fault> FaultsAmong(const Solids& solids, const std::filesystem::path& tables) {
    const std::vector<Enclosure> enclosures = ReadEnclosures(tables);
    const Allowances allowed(enclosures, solids.Structures());
    return Joined({ThroughTheSkin(solids), LyingInOthers(allowed, solids), SwallowedTubes(allowed, solids),
                   WithinWalls(solids), ComingThrough(enclosures, solids), ComingOut(solids, tables),
                   ThroughBones(solids), HangingOnNothing(solids), Stubs(solids), FalseLayers(solids, tables),
                   FalseOpenings(solids, tables)});
}

// A fault stays if either of its two structures is wanted. The first may be of one side and is cut
// to the plain id, "femur_CLONED" to "femur"; the other is compared as it stands. A fault that
// names no structure would be dropped, so those about the whole body must not come through here.
std::vector<Fault> Concerning(const Ids& wanted, const std::vector<std::vector<Fault>>& found) {
    std::vector<Fault> faults = Joined(found);
    std::erase_if(
        faults, [&](const Fault& fault) { return !wanted.count(Left(fault.structure)) && !wanted.count(fault.other); });
    return faults;
}

// What has been changed most since the last body was made.
struct Moved {
    std::string id;
    Difference by;
};
// What moved by this or less counts as unmoved, both in the printed list and in the search for
// neighbours.
constexpr float Plainly = 0.1f;

void Print(std::vector<Moved> moved) {
    std::ranges::sort(moved, std::greater<>(), [](const Moved& one) { return one.by.by; });
    std::printf("\nmoved since the last body was made: %zu\n", moved.size());
    for (const auto& [id, by] : moved)
        std::printf("%6.2f  %s  at %.1f, %.1f, %.1f\n", by.by, id.c_str(), by.at.x, by.at.y, by.at.z);
}

Ids ThoseThatMoved(const std::vector<const KeptShape*>& shapes) {
    // One char for each, not bool: a vector of bool packs several into a byte, and threads writing
    // neighbouring ones would disturb each other. The set is filled afterwards by a single thread
    // for a like reason.
    std::vector<char> moved(shapes.size());
    InParallel(int(shapes.size()), [&](int from, int to) {
        for (size_t i = size_t(from); i < size_t(to); ++i) moved[i] = MovedSince(*shapes[i]).by > Plainly;
    });
    Ids ids;
    for (size_t i = 0; i < shapes.size(); ++i)
        if (moved[i]) ids.insert(shapes[i]->model.id);
    return ids;
}

// The neighbours that gave way to the wanted structures, and those that gave way to them in turn. What lies beside one
// that has stayed where it was is not looked at: even that would take its shape.
Ids NeighboursThatMoved(const std::vector<Structure>& structures, const Ids& wanted, const KeptBody& last) {
    constexpr float Beside = 1;
    std::vector<const KeptShape*> looked, others;
    for (const Structure& s : structures)
        for (const std::string& id : {s.id, s.id + "_CLONED"})
            if (const auto kept = last.find(id); kept != last.end() && IsTissue(s))
                (wanted.count(s.id) ? looked : others).push_back(&kept->second);
    Ids moved;
    // Goes outwards in waves. The first looks at the wanted shapes, the next at those whose boxes
    // lie within 1 of one that moved, and so on. Each shape leaves `others` when its turn comes,
    // so it is looked at once, and the loop ends with the first wave in which nothing moved or
    // that has no neighbours left.
    while (!looked.empty()) {
        std::vector<Box> places;
        for (const std::string& id : ThoseThatMoved(looked)) {
            places.push_back(last.at(id).model.mesh.Bounds().Grown(Beside));
            if (!wanted.count(Left(id))) moved.insert(Left(id));
        }
        // Brings the neighbours to the front; `far` begins behind them. They have to be copied to
        // `looked` before they are erased.
        const auto far = std::ranges::partition(others, [&](const KeptShape* kept) {
            const Box box = kept->model.mesh.Bounds();
            return std::ranges::any_of(places, [&](const Box& place) { return place.Meets(box); });
        });
        looked.assign(others.begin(), far.begin());
        others.erase(others.begin(), far.begin());
    }
    return moved;
}

// Prints how many there are, both sides counted.
std::vector<Fault> TooManyTriangles(const std::vector<Structure>& structures, const std::vector<const Model*>& models) {
    std::map<std::string, size_t> counts, bySystem;
    for (const Model* model : models) counts[model->id] = model->mesh.Triangles();
    for (const Structure& s : structures) {
        // A pair with one shape of 1000 triangles counts 2000; if the other side has its own shape
        // of 1200, it counts 2200. This must be asked before the next line, where the brackets
        // enter a zero for an id that is missing.
        const bool isMirrored = (s.IsPaired() || s.IsTwin()) && !counts.count(s.id + "_CLONED");
        bySystem[s.system] += counts[s.id] * (isMirrored ? 2 : 1) + counts[s.id + "_CLONED"];
    }
    size_t triangles = 0;
    for (const auto& [system, count] : bySystem)
        triangles += count, std::printf("%8zu triangles  %s\n", count, system.c_str());
    std::printf("%8zu triangles in all, of %zu\n", triangles, MostTriangles);
    if (triangles <= MostTriangles) return {};
    return {{"too many triangles", "", "The body has too many triangles"}};
}

// The shapes without their look. With `only`, those alone, and what they are measured by.
std::vector<Fault> FaultsOfShapes(const ExaminedBody& body, const std::string& only) {
    const AreaMaps areas = ReadAllAreas(body.tables);
    const KeptBody last = ReadKeptBody(body.last);
    Ids known, wanted;
    for (const Structure& s : body.structures)
        if (ShapeList::Instance().Find(s.id)) known.insert(s.id);
    for (const Structure& s : body.structures)
        if (known.count(s.id) && Matches(s, only)) wanted.insert(s.id);
    // The neighbours have to be in before the courses and the needed ids are gathered, so that
    // they are built anew and examined like the rest.
    wanted.merge(NeighboursThatMoved(body.structures, wanted, last));
    const std::vector<Statement> courses = CoursesAbout(wanted, known, body.tables);
    const Ids needed = NeededFor(wanted, courses, areas);
    const std::vector<Model> models = BuildShapes(body.structures, needed, areas);

    std::vector<Moved> moved;
    std::vector<const Model*> all;
    for (const Model& model : models) {
        all.push_back(&model);
        if (const auto kept = last.find(model.id); kept != last.end())
            if (const Difference by = MovedSince(kept->second, model); by.by > Plainly) moved.push_back({model.id, by});
    }
    // Fills up the body with the shapes that were not built, as they were made last. Those that
    // were built are left out here, or they would be there twice.
    for (const auto& [id, kept] : last)
        if (known.count(Left(id)) && !needed.count(Left(id))) all.push_back(&kept.model);
    Print(moved);

    // Only a full examination counts triangles. The result is joined outside Concerning, as its
    // fault names no structure.
    const std::vector<Fault> tooMany = only == "*" ? TooManyTriangles(body.structures, all) : std::vector<Fault>();
    const Solids solids(body.structures, all, wanted, body.tables);
    return Joined(
        {tooMany, Concerning(wanted, {AreasTooSmall(models), WhatIsTorn(body.structures, models),
                                      LabelsBeside(body.structures, models), UnsoundSurfaces(body.structures, models),
                                      FalseCourses(courses, solids), FaultsAmong(solids, body.tables)})});
}

// Told at once, before anything is measured. A shape may be looked at before its texts are written.
std::vector<Fault> FaultsOfTables(const std::filesystem::path& tables) {
    // Tables that disagree become a fault instead of ending the examination. The message is
    // flushed at once, since building and measuring may take long.
    try {
        CheckTables(tables);
        return {};
    } catch (const std::exception& fault) {
        std::printf("%s\n", fault.what()), std::fflush(stdout);
        return {{"tables", "", "They disagree, as told at the beginning"}};
    }
}

// Shapes that no table names.
std::vector<Fault> WithoutStructure(const std::vector<Structure>& structures) {
    std::vector<Fault> faults;
    Ids known;
    // Both ids of a structure count as known, even where it has no second side.
    for (const Structure& s : structures) known.insert(s.id), known.insert(s.id + "_CLONED");
    for (const auto& [id, shape] : ShapeList::Instance().All())
        if (!known.count(id)) faults.push_back({"no structure", id, id});
    return faults;
}

bool Tell(const std::vector<Fault>& faults, const ExaminedBody& body) {
    Print(faults, body.shapes);
    std::printf("\n%zu faults\n", faults.size());
    return faults.empty();
}

}  // namespace

bool Examine(const ExaminedBody& body, const std::string& only) {
    const std::string names = only.empty() ? "*" : only;
    // The calls within the braces run from left to right, so the tables are told of before the
    // shapes are built. Shapes without a structure are sought only if no names were given.
    return Tell(Joined({FaultsOfTables(body.tables), WithoutShape(body.structures, names), FaultsOfShapes(body, names),
                        only.empty() ? WithoutStructure(body.structures) : std::vector<Fault>()}),
                body);
}

bool ExamineMade(const ExaminedBody& body, const std::string& only) {
    const KeptBody last = ReadKeptBody(body.last);
    if (last.empty()) throw std::runtime_error("There is no body in " + body.last.string());
    std::vector<Fault> faults = FaultsOfTables(body.tables);
    std::vector<const Model*> models;
    Ids known, wanted;
    // Here `known` holds the ids as they were made, with "_CLONED" where a side has its own shape;
    // the wanted ids are the plain ones.
    for (const auto& [id, kept] : last) models.push_back(&kept.model), known.insert(id);
    for (const Structure& s : body.structures)
        if (Matches(s, only.empty() ? "*" : only)) {
            wanted.insert(s.id);
            // Goes straight into `faults`: there is no solid that could show that something was
            // not made.
            if (!known.count(s.id)) faults.push_back({"not made", s.id, s.id + " is not in the body made last"});
        }
    std::vector<Statement> courses = CoursesAbout(wanted, known, body.tables);
    // Courses that name a part of a structure are left out here; those about whole structures
    // remain.
    std::erase_if(courses, [](const Statement& statement) {
        return std::ranges::any_of(statement.Names(), [](const Named& named) { return !named.part.empty(); });
    });
    if (only.empty()) faults = Joined({faults, TooManyTriangles(body.structures, models)});
    const Solids solids(body.structures, models, wanted, body.tables);
    return Tell(Joined({faults, Concerning(wanted, {FalseCourses(courses, solids), FaultsAmong(solids, body.tables)})}),
                body);
}

}  // namespace sample
