// What is seen of the body on a screen, in canvas units from its middle.
#pragma once

#include "Poster.h"
#include "engine/rays/Rays.h"
#include "state/ModelObjects.h"

namespace sample {

// Those of a pattern's ids, or of a whole system: "@Muscular", or "@Muscular 2" for its first two layers. Throws
// std::runtime_error for a pattern that names none.
atlas::ModelObjectList Structures(const Patterns& patterns);
// The middles of about so many of its triangles, in the world; with more rows, further points all over each of them.
std::vector<engine::Vector3> PointsOn(const atlas::ModelObject& structure, std::size_t count, int rows = 1);
// That of a tube with as much volume and surface, in the units of its mesh.
float Thickness(const atlas::ModelObject& structure);

// The camera before a screen. It looks along -z, so its right is -x.
struct View {
    // So near that these points, which are in the world, just fill the box.
    View(const std::vector<engine::Vector3>& framed, float screenHeight, const engine::Rect& box);

    // From the camera to a place on a screen.
    static engine::Vector3 WayTo(engine::Vector2 place, float screenHeight);
    engine::Vector2 Project(engine::Vector3 point) const;
    // Nothing lies before it, and it does not turn away there.
    bool Sees(const atlas::ModelObject& structure, engine::Vector3 point) const;
    // What is seen there.
    std::optional<engine::MeshHit> HitAt(engine::Vector2 place) const;
    // It is also what is seen this far from the place, on all four sides.
    bool Surrounds(const atlas::ModelObject& structure, engine::Vector2 place, float distance) const;

    engine::Vector3 camera;
    float height;         // of the screen
    float focalLength;    // canvas units
    engine::Rect filled;  // by what is framed
};

}  // namespace sample
