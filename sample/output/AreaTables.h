// The areas that parts.tsv and attachments.tsv ask for, and what the content needs to know of them once they are
// painted.
#pragma once

#include "body/muscles/Holds.h"
#include "output/Faults.h"
#include "output/Structures.h"
#include "sculpt/Build.h"

namespace sample {

// A structure's maps, in this order.
inline constexpr const char* AreaKinds[] = {"part", "surface", "attachment"};
using AreaMaps = std::map<std::string, std::vector<AreaMap>>;  // by structure
AreaMaps ReadAreas(const std::filesystem::path& tables);
std::string AttachmentOf(const TableRow& row);  // "origin of m. soleus": how a row of attachments.tsv is called
// Where the muscles hold on to the bones.
std::vector<Hold> HoldsIn(const AreaMaps& areas);

Vec ReadPoint(const std::string& text);  // "x,y,z"

// What a finger would miss.
std::vector<Fault> AreasTooSmall(const std::vector<Model>& models);

// A table beside the model scene: `structure`, `kind`, `color`, `pin`, `seen_from`.
inline constexpr const char* AreaPinsFile = "area pins.tsv";
void WriteAreaPins(const std::vector<Model>& models, const std::filesystem::path& out);

}  // namespace sample
