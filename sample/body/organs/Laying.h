// Ducts that run over other organs, muscles and vessels, and tubes that find their place among them.
#pragma once

#include "sculpt/Shape.h"

namespace sample {

// The way with many more places, lifted towards `up` wherever a tube of that radius would run through one of the bodies.
// It is stretched like a string: it makes no dents between two places that hold it up. Its first place stays.
std::vector<Vec> LaidOver(const std::vector<Field>& bodies, const std::vector<Vec>& way, Vec up, float radius);

// The way of a tube that is mobile in its room: every place moves until it fits, and takes its neighbours along. Where the room is narrow,
// so is the tube. Its end stays.
std::vector<Station> FittedInto(const Field& room, std::vector<Station> way);

// The same way without corners, as where one that was laid over others goes on by itself.
std::vector<Vec> Eased(const std::vector<Vec>& way);

// A round duct through these stations, which bends without corners.
Shape& AddDuct(ShapeList& list, const std::string& id, size_t triangles, std::function<std::vector<Station>()> way);
// The same through places, with a radius that runs from first to last.
Shape& AddDuct(ShapeList& list, const std::string& id, size_t triangles, std::function<std::vector<Vec>()> way, float first, float last);

}  // namespace sample
