// The marks that muscles leave on bones. They are only painted, in relief and colour, and take no triangles.
#pragma once

#include <string>
#include <vector>

#include "sculpt/Paint.h"

namespace sample {

// A rough ridge along places near the surface. It runs out at both ends.
struct MuscleLine {
  std::vector<Vec> way;
  float width;          // half
  float height = 0.045f;
};

// Over the colours of that bone, or over those of a painter of its own.
Painter WithMuscleLines(const std::string& bone, std::vector<MuscleLine> lines, Painter plain = {});

// For a bone whose shaft runs along `axis` between these places, with fine furrows along it.
Painter ShaftPainter(const std::string& bone, Vec top, Vec bottom, std::vector<MuscleLine> lines);

}  // namespace sample
