// What is asked of a structure's shape.
#pragma once

#include "output/AreaTables.h"

namespace sample {

// The areas of bones, organs and vessels. The shapes are told what the tables say of them: what they consist of, where
// muscles hold on, and which of them lies over the other.
AreaMaps ReadAllAreas(const std::filesystem::path& tables);

// Of those that `names` stand for.
std::vector<Fault> WithoutShape(const std::vector<Structure>& structures, const std::string& names);

BuildOrder OrderFor(const Structure& structure, const Shape& shape, const AreaMaps& areas);

}  // namespace sample
