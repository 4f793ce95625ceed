// The furrows of the cortex: curves on the surface of a hemisphere, and the soft grooves along them.
#pragma once

#include "sculpt/Field.h"

namespace sample {

struct Furrow {
  std::vector<Vec> way;  // on the surface, a short step from one to the next
  float depth = 1;       // compared with the others; it runs out at its ends
  bool isAlone = false;  // no other one branches off
  bool branches = false;  // from another, at its first end
};

class Furrows {
public:
  // What the named ones leave of `smooth` others fill, which run between their neighbours as these do, until no ridge is
  // twice as broad as `ridge`. From all of them short notches reach into the ridges, now from one side and now from the
  // other, so that these wind. None closes a ring.
  Furrows(const Field& smooth, std::vector<Furrow> named, float ridge);

  // How deep it is there: 1 in the middle of a furrow, 0 so far away from it.
  float operator()(Vec p, float halfWidth) const;

private:
  struct Step {
    Vec from, to, normal;
    float depth, depthAfter;
  };
  void Index();
  const std::vector<uint32_t>* Near(Vec p) const;
  std::vector<Step> _steps;
  Box _box;
  int _size[3];
  std::vector<std::vector<uint32_t>> _cells;  // the steps near each
};

}  // namespace sample
