// What the faces of the two sexes have of their own. Both stand on the head that they share.
#pragma once

#include "sculpt/Paint.h"

namespace sample {

// Slenderer than the one that the flesh follows; 1 is the breadth between a woman's and a man's. Without its openings.
Field VisibleNose(float breadth);
constexpr float WomansNose = 0.75f;
Field FaceOutline();  // how far they reach
struct Head {
  Field skin;
  Field plain;  // its ground, without ears and features
};
Field FaceInCommon(const Head& head);
Field FaceOfWoman(const Head& head);
Field FaceOfMan(const Head& head);

Paint WithShortHair(Vec p, Paint skin);
constexpr float ShortHairHighest = 0.9f;
float ShortHairHeight(Vec p);
float OnLongHairline(Vec p);  // 1 where the woman's long hair covers the skin
Field HairForm(const Field& head);  // on the woman's head
Field HairLight(const Field& head);  // as if it had no border, which would shine
Paint HairPaint(Vec p, Vec normal);

// The border of the open lids, as seen from the front, on the left.
class Lids {
public:
  // The corners, and how far the lids arch above and below the line between them.
  struct Shape {
    Vec2 inner, outer;
    float above, below;
  };
  struct Place {
    float inside;  // how far within the opening
    bool isUpper;  // whether the upper lid is nearer
    float along;   // 0 at the inner corner, 1 at the outer one
  };

  explicit Lids(const Shape& shape);
  Place At(Vec2 p) const;
  Vec2 Inner() const { return _outline.front(); }  // the corner beside the nose

private:
  std::vector<Vec2> _outline;
};
Field WithLids(const Field& face);  // before they are opened
Field WithEyes(const Field& face, const Lids& lids);
Paint PaintEyes(Vec p, Paint skin, const Lids& lids, float lashes);

struct Relief {
  float lips;  // how full they are
  float brow;  // how far its ridge stands out
  float chin;  // half its breadth
  float jaw;   // how much thicker than usual
};
// What tells the faces apart.
struct Features {
  Lids lids;
  float lashes;  // their length
  float nose;  // its breadth
  Field nostril;
  float mouth;  // its breadth
  Vec lips;
  float lipsShare;  // how much of it is seen
  Relief relief;
  float brow, browWidth, browRise;  // the height of its inner end, half its width, and how far it arches
  float beard, blush;
  bool hasLongHair;
  float slender;  // how much the sides of jaw and neck lie in the shade
};
const Features& Woman();
const Features& Man();
Paint FacePaint(Vec p, Vec normal, Paint skin, const Features& features);

}  // namespace sample
