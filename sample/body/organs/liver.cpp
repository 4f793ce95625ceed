// Liver, gallbladder and bile ducts, pancreas and spleen.
#include "body/organs/Spaces.h"
#include "body/surface/Skin.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

// How far a place lies above the liver's lower face, which rises from the right to the left and is hollow in the middle.
float AboveFace(Vec p) {
  const float hollow = 1.6f * std::exp(-std::pow((p.x + 2) / 5.5f, 2.f) - std::pow((p.z - 1) / 3.7f, 2.f));
  const float tip = 0.075f * std::pow(std::max(p.x - 1, 0.f), 2.f);
  return (p.y - (118.0f + 0.58f * p.x - 0.25f * (p.z - 2) + hollow + tip)) * 0.75f;
}

const Field& Liver() {
  static const Field liver = [] {
    const auto outside = [](Vec p) { return std::max(-AboveFace(p), std::min(p.x - 0.8f, -1.0f - p.z) * 0.8f); };  // the stomach's place behind the left lobe
    const Field caval = Tube({{-2.1f, 115.0f, -1.6f}, {-2.4f, 121.0f, -1.7f}, {-2.5f, 128.0f, -0.8f}}, 1.25f);
    return UnderDiaphragm().Grown(-0.6f).Keep(Formula(outside, {{-14, 108, -12}, {8, 130, 10}}), 1.0f)
        .Keep(Skin().Moved({0, 0, -2.7f}), 0.8f)  // behind the deepest layer of the belly's wall
        .Carve(FieldOf("gaster").Grown(0.1f), 0.5f).Carve(caval, 0.3f).Carve(FieldOf("pars abdominalis aortae").Grown(0.2f), 0.3f).Carve(FieldOf("pars thoracica aortae").Grown(0.2f), 0.3f).Carve(FieldOf("ren_CLONED").Grown(0.12f), 0.6f).Carve(FieldOf("gl. suprarenalis_CLONED").Grown(0.08f), 0.3f).Carve(FieldOf("vesica biliaris"), 0.15f).Carve(FieldOf("duodenum").Grown(0.08f), 0.4f);
  }();
  return liver;
}

// The lobes, each outside of the earlier ones. Two small ones lie on the lower face, in front of and behind the liver's gate.
float Left(Vec p) { return -0.6f - p.x + 0.06f * p.z; }
float Quadrate(Vec p) { return std::max({-5.9f - 0.25f * (p.z - 3) - p.x, 0.9f - p.z, p.z - 4.6f, AboveFace(p) - 1.6f}); }
float Caudate(Vec p) { return std::max({-3.4f - p.x, p.z + 0.5f, AboveFace(p) - 2.6f}); }
float Right(Vec) { return -1; }

Field LiverLobe(size_t lobe) {
  static constexpr float (*Lobes[])(Vec) = {Left, Quadrate, Caudate, Right};
  constexpr float Seam = 0.03f;
  const auto outside = [lobe](Vec p) {
    float d = Lobes[lobe](p) + Seam;
    for (size_t earlier = 0; earlier < lobe; ++earlier) d = std::max(d, Seam - Lobes[earlier](p));
    return d;
  };
  return Liver().Keep(Formula(outside, {{-14, 108, -12}, {9, 130, 10}}), 0.45f);
}

Field Spleen() {
  // Along the tenth rib, its outer face against the diaphragm.
  const Vec run = glm::normalize(Vec(0.45f, -0.66f, 0.6f)), out = glm::normalize(glm::cross(run, glm::cross(Vec(0.8f, 0.1f, -0.6f), run)));
  const Field bean = Ellipsoid(Vec(0), {3.0f, 4.8f, 1.8f}).Placed(Mat(glm::cross(run, out), run, out), {9.4f, 120.4f, -4.4f});
  return bean.Keep(UnderDiaphragm().Grown(-0.6f), 0.5f).Carve(FieldOf("gaster").Grown(0.1f), 0.6f).Carve(FieldOf("ren").Grown(0.1f), 0.6f).Rough(0.05f, 1.5f, 2);
}

// The pancreas is one long, lobulated body, cut in three.
Field Pancreas(float from, float to) {
  static const Field whole = Ellipsoid({-2.5f, 112.2f, 1.9f}, {1.9f, 2.3f, 1.0f}).Join(Sweep({{{-2.2f, 113.4f, 2.0f}, 1.2f, 0.8f}, {{-0.6f, 114.3f, 2.1f}, 1.25f, 0.75f}, {{2.2f, 115.6f, 1.4f}, 1.4f, 0.75f}, {{5.2f, 116.5f, -0.8f}, 1.3f, 0.7f}, {{7.6f, 117.5f, -2.2f}, 0.9f, 0.6f}, {{8.8f, 118.5f, -3.1f}, 0.6f, 0.5f}}, {.side = {0.3f, 1, 0}}), 0.6f)
                                 .Carve(FieldOf("duodenum").Grown(0.06f), 0.2f).Rough(0.12f, 0.7f, 6);
  return whole.Keep(Formula([=](Vec p) { return std::max(from - p.x, p.x - to) + 0.02f; }, {{-6, 108, -5}, {11, 121, 4}}), 0.08f);
}

Paint LiverPaint(Vec p, Vec, const FieldNode&) {
  const float soft = Clouds(p / 2.6f, 3, 5), grain = Noise(p / 0.16f, 2);
  return {glm::mix(Colour("83402F"), Colour("652C23"), std::clamp(0.5f + 0.8f * soft + 0.12f * grain, 0.f, 1.f)), 0.003f * grain};
}

const Shapes shapes([](ShapeList& list) {
  list.Add("lobus quadratus hepatis", 240, [] { return LiverLobe(1); }).Painted(LiverPaint);
  list.Add("lobus caudatus hepatis", 240, [] { return LiverLobe(2); }).Painted(LiverPaint);
  list.Add("lobus sinister hepatis", 500, [] { return LiverLobe(0); }).Painted(LiverPaint);
  list.Add("lobus dexter hepatis", 1100, [] { return LiverLobe(3); }).Painted(LiverPaint);

  list.Add("vesica biliaris", 260, [] { return Sweep({{{-7.5f, 113.0f, 5.9f}, 0.9f}, {{-7.1f, 113.9f, 4.7f}, 1.4f}, {{-6.5f, 115.1f, 2.9f}, 1.2f}, {{-5.3f, 116.6f, 0.8f}, 0.62f}, {{-4.2f, 117.5f, 0.0f}, 0.3f}}).Carve(FieldOf("duodenum").Grown(0.05f), 0.2f); });
  list.Add("ductus cysticus", 100, [] { return Sweep({{{-4.2f, 117.5f, 0.0f}, 0.26f}, {{-3.5f, 117.7f, -0.2f}, 0.2f}, {{-2.9f, 117.1f, 0.0f}, 0.22f}, {{-2.6f, 116.5f, -0.1f}, 0.22f}}); });
  list.Add("ductus hepaticus communis", 160, [] { return Tube({{-2.4f, 118.6f, 0.4f}, {-2.5f, 117.6f, 0.2f}, {-2.6f, 116.5f, -0.1f}}, 0.28f).Join(Tube({{-2.4f, 118.6f, 0.4f}, {-3.2f, 119.4f, 0.5f}}, 0.25f, 0.18f), 0.1f).Join(Tube({{-2.4f, 118.6f, 0.4f}, {-1.4f, 119.5f, 0.7f}}, 0.25f, 0.18f), 0.1f); });
  list.Add("ductus choledochus", 140, [] { return Tube({{-2.6f, 116.5f, -0.1f}, {-2.7f, 114.8f, 0.45f}, {-3.2f, 113.2f, 0.5f}, {-4.2f, 111.9f, 0.2f}}, 0.3f, 0.24f); });

  list.Add("caput pancreatis", 320, [] { return Pancreas(-9, 0); });
  list.Add("corpus pancreatis", 300, [] { return Pancreas(0, 5.6f); });
  list.Add("cauda pancreatis", 160, [] { return Pancreas(5.6f, 12); });
  list.Add("splen", 460, Spleen);
});

}  // namespace
}  // namespace sample
