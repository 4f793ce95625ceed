// What the faces of the two sexes have of their own. Both stand on the head that they share.
#pragma once

#include "sculpt/Paint.h"

namespace sample {

Field NoseOfCartilages();  // the form that the nose's cartilages and muscles follow, below the skin
Field FaceOutline();  // how far the faces reach
float FaceBorder(Vec p);  // how far within it they lie on the skin that both share
// On the head, whose skin is without features.
Field FaceOfWoman(const Field& head);
Field FaceOfMan(const Field& head);

Paint WithShortHair(Vec p, Paint skin);
float OnLongHairline(Vec p);  // 1 where the woman's long hair covers the skin
Field HairForm(const Field& head);  // on the woman's head
Field HairLight(const Field& head);  // as if it had no border, which would shine
Field ShortHairForm(const Field& head);  // on the man's
Field ShortHairLight(const Field& head);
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
Paint PaintEyes(Vec p, Vec normal, Paint skin, const Lids& lids, float lashes, Vec iris);

// The hairs of the left brow, as seen from the front.
class Brow {
public:
  struct Shape {
    float height, rise;  // of its inner end, and how far it arches above that
    float halfWidth;
    int hairs;
  };
  explicit Brow(const Shape& shape);
  float Covers(Vec2 p) const;  // how much of the skin

private:
  static constexpr float Length = 3.6f;
  Vec2 Middle(float along) const;
  float HalfWidth(float along) const;

  Shape _shape;
  std::vector<std::pair<Vec2, Vec2>> _hairs;  // root and tip
};
// What tells the faces apart.
struct Features {
  float jaw;  // the breadth of its front
  Lids lids;
  float lashes;  // their length
  float fold;    // how far the upper lid hangs down over itself
  Vec iris;      // what its colour is tinted with
  float nose;  // its breadth
  float bridge;  // how far its back stands out, or sinks
  Field nostril;
  float mouth;  // its breadth
  Vec lips;
  float lipsShare;  // how much of it is seen
  float fullness;   // of the lips
  Brow brow;
  float beard, blush;
  bool hasLongHair;
};
const Features& Woman();
const Features& Man();
// `form` is the face itself, by which it is shaded.
Paint FacePaint(Vec p, Vec normal, Paint skin, const Features& features, const Field& form);

}  // namespace sample
