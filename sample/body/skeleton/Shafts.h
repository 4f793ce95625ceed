// The edges of long bones, for the profiles of their sweeps.
#pragma once

namespace sample {

// How near an angle around a shaft is to one of its edges (radians): 1 on the edge, 0 from `width` on.
inline float Edge(float angle, float at, float width) {
  constexpr float Turn = 6.2831853f;
  float d = angle - at;
  d = (d > Turn / 2 ? d - Turn : d < -Turn / 2 ? d + Turn : d) / width;
  const float near = 1 - d * d;
  return near > 0 ? near * near : 0;
}

}  // namespace sample
