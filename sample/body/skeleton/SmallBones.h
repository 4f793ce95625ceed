// The bones of fingers and toes, which are all built alike.
#pragma once

#include "body/skeleton/Facets.h"
#include "sculpt/Field.h"

namespace sample {

struct RayBone {
  Vec base, head;        // the middles of its joint surfaces
  Vec side;              // across the finger
  float baseWidth, shaftWidth, headWidth;  // half widths
  float flat = 0.8f;     // depth as a share of the width
  bool isOnPulley = false;  // whether the bone before it ends in two knuckles
};
Field Metapodial(const RayBone& bone);     // metacarpals and metatarsals: a round head
Field Phalanx(const RayBone& bone);        // a head like a spool
Field LastPhalanx(const RayBone& bone);    // a tip like a small spade
Field EndsOf(const RayBone& bone);         // where their form needs the triangles
Facet HeadOf(const RayBone& bone);         // what their neighbours glide on
Facet SeatOf(const RayBone& bone);

}  // namespace sample
