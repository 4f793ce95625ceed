// Liver, gallbladder and bile ducts, pancreas and spleen.
#include "body/organs/Spaces.h"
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
    const Field caval = Tube({{-2.0f, 115.0f, -1.0f}, {-2.5f, 121.0f, -1.6f}, {-2.5f, 128.0f, -0.8f}}, 1.25f);
    return UnderDiaphragm().Grown(-0.35f).Keep(Formula(outside, {{-14, 108, -12}, {8, 130, 10}}), 1.0f)
        .Carve(FieldOf("gaster").Grown(0.1f), 0.5f).Carve(caval, 0.3f).Carve(FieldOf("ren_CLONED").Grown(0.12f), 0.6f).Carve(FieldOf("vesica biliaris"), 0.15f).Carve(FieldOf("duodenum").Grown(0.08f), 0.4f);
  }();
  return liver;
}

// The lobes, each outside of the earlier ones. Two small ones lie on the lower face, in front of and behind the liver's gate.
float Left(Vec p) { return -0.6f - p.x + 0.06f * p.z; }
float Quadrate(Vec p) { return std::max({-4.9f - p.x, 0.9f - p.z, p.z - 5.6f, AboveFace(p) - 1.6f}); }
float Caudate(Vec p) { return std::max({-3.4f - p.x, p.z + 0.5f, AboveFace(p) - 2.6f}); }
float Right(Vec) { return -1; }

Field LiverLobe(size_t lobe) {
  static constexpr float (*Lobes[])(Vec) = {Left, Quadrate, Caudate, Right};
  constexpr float Seam = 0.015f;
  const auto outside = [lobe](Vec p) {
    float d = Lobes[lobe](p) + Seam;
    for (size_t earlier = 0; earlier < lobe; ++earlier) d = std::max(d, Seam - Lobes[earlier](p));
    return d;
  };
  return Liver().Keep(Formula(outside, {{-14, 108, -12}, {9, 130, 10}}), 0.12f);
}

Field Spleen() {
  // Along the tenth rib, its outer face against the diaphragm.
  const Vec run = glm::normalize(Vec(0.45f, -0.66f, 0.6f)), out = glm::normalize(glm::cross(run, glm::cross(Vec(0.8f, 0.1f, -0.6f), run)));
  const Field bean = Ellipsoid(Vec(0), {3.3f, 5.6f, 1.9f}).Placed(Mat(glm::cross(run, out), run, out), {9.3f, 119.8f, -4.2f});
  return bean.Keep(UnderDiaphragm().Grown(-0.35f), 0.5f).Carve(FieldOf("gaster").Grown(0.1f), 0.6f).Carve(FieldOf("ren").Grown(0.1f), 0.6f).Rough(0.05f, 1.5f, 2);
}

// The pancreas is one long, lobulated body, cut in three.
Field Pancreas(float from, float to) {
  static const Field whole = Sweep({{{-2.6f, 110.9f, 1.3f}, 1.1f, 0.9f}, {{-2.5f, 112.8f, 1.0f}, 1.9f, 1.1f}, {{-0.6f, 114.2f, 1.5f}, 1.3f, 0.8f}, {{2.2f, 115.6f, 0.9f}, 1.45f, 0.8f}, {{5.2f, 116.5f, -1.2f}, 1.35f, 0.75f}, {{7.6f, 117.4f, -2.6f}, 0.9f, 0.6f}}, {.side = {0.3f, 1, 0}})
                                 .Carve(FieldOf("duodenum").Grown(0.06f), 0.2f).Rough(0.12f, 0.7f, 6);
  return whole.Keep(Formula([=](Vec p) { return std::max(from - p.x, p.x - to) + 0.02f; }, {{-6, 108, -5}, {10, 120, 4}}), 0.08f);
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

  list.Add("vesica biliaris", 260, [] { return Sweep({{{-6.7f, 113.5f, 6.0f}, 0.9f}, {{-6.1f, 114.5f, 4.7f}, 1.45f}, {{-5.3f, 115.7f, 2.7f}, 1.25f}, {{-4.4f, 116.8f, 0.9f}, 0.65f}, {{-3.7f, 117.4f, 0.2f}, 0.32f}}); });
  list.Add("ductus cysticus", 100, [] { return Sweep({{{-3.7f, 117.4f, 0.2f}, 0.26f}, {{-3.3f, 117.7f, -0.1f}, 0.2f}, {{-2.9f, 117.1f, 0.0f}, 0.22f}, {{-2.6f, 116.5f, -0.1f}, 0.22f}}); });
  list.Add("ductus hepaticus communis", 160, [] { return Tube({{-2.4f, 118.6f, 0.4f}, {-2.5f, 117.6f, 0.2f}, {-2.6f, 116.5f, -0.1f}}, 0.28f).Join(Tube({{-2.4f, 118.6f, 0.4f}, {-3.2f, 119.4f, 0.5f}}, 0.25f, 0.18f), 0.1f).Join(Tube({{-2.4f, 118.6f, 0.4f}, {-1.4f, 119.5f, 0.7f}}, 0.25f, 0.18f), 0.1f); });
  list.Add("ductus choledochus", 140, [] { return Tube({{-2.6f, 116.5f, -0.1f}, {-2.6f, 114.8f, -0.5f}, {-3.1f, 113.0f, -0.6f}, {-4.2f, 111.9f, -0.3f}}, 0.3f, 0.24f); });

  list.Add("caput pancreatis", 320, [] { return Pancreas(-9, 0); });
  list.Add("corpus pancreatis", 300, [] { return Pancreas(0, 5.6f); });
  list.Add("cauda pancreatis", 160, [] { return Pancreas(5.6f, 12); });
  list.Add("splen", 460, Spleen);

  // An apron of fat that hangs from the stomach in front of the intestines.
  list.Add("omentum majus", 1100, [] {
    std::vector<std::vector<Vec>> rows;
    for (int row = 0; row <= 6; ++row) {
      const float t = float(row) / 6, y = Mix(111.5f, 98.6f, t);
      std::vector<Vec> points;
      for (int i = 0; i <= 8; ++i) {
        const float across = float(i) / 4 - 1, x = across * Mix(7.6f, 6.2f, t * t);
        Vec p(x, y + 1.4f * across * across * (1 - t) + 0.5f * std::sin(float(i) * 2.1f) * t, 9);
        for (int step = 0; step < 60 && BellyRoom()(p) > -0.35f; ++step) p.z -= 0.12f;
        points.push_back(p);
      }
      rows.push_back(points);
    }
    return Sheet(rows, {.thickness = 0.5f, .edge = 0.5f}).Rough(0.1f, 0.9f, 8);
  });
});

}  // namespace
}  // namespace sample
