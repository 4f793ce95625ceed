// What the faces of the two sexes have of their own. Both stand on the head that they share.
#pragma once

#include "sculpt/Paint.h"

namespace sample {

// Slenderer than the one that the flesh follows; 1 is the breadth between a woman's and a man's. Without its openings.
Field VisibleNose(float breadth);
Field FaceOutline();  // how far they reach
Field FaceInCommon(const Field& head);
Field FaceOfWoman(const Field& head);
Field FaceOfMan(const Field& head);

float OnScalp(Vec p);  // 1 where short hair grows
Field HairForm(const Field& head);
Paint HairPaint(Vec p);

// What is painted on their skin.
struct FaceColours {
  Vec lips;
  float lipsShare;  // how much of it is seen
  float browWidth, browRise;
  float beard, blush;
};
extern const FaceColours ColoursOfWoman, ColoursOfMan;
Paint FacePaint(Vec p, Paint skin, const FaceColours& colours);

}  // namespace sample
