// The spinal cord and the roots that hang from its end.
#include "body/brain/Brain.h"
#include "body/landmarks.h"
#include "body/organs/Divided.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

constexpr float EndOfCord = 20.8f;

// From one vertebra to another; thicker where the nerves of the limbs leave it, with a furrow in front and behind.
Field Cord(float from, float to) {
  const std::vector<Vec> thickness = {{0, 0.54f, 0.45f}, {1.1f, 0.58f, 0.49f}, {4, 0.62f, 0.45f}, {6, 0.68f, 0.46f}, {9, 0.43f, 0.37f}, {16, 0.41f, 0.36f}, {18.4f, 0.55f, 0.46f}, {19.2f, 0.46f, 0.4f}, {19.85f, 0.3f, 0.28f}, {20.4f, 0.13f, 0.13f}, {EndOfCord, 0.05f, 0.05f}};  // it runs out into a thread
  std::vector<Station> stations;
  const int steps = int((to - from) * 3) + 2;
  for (int s = 0; s <= steps; ++s) {
    const float at = Mix(from, to, float(s) / float(steps));
    size_t i = 1;
    while (i + 1 < thickness.size() && thickness[i].x < at) ++i;
    const Vec t = glm::mix(thickness[i - 1], thickness[i], std::clamp((at - thickness[i - 1].x) / (thickness[i].x - thickness[i - 1].x), 0.f, 1.f));
    stations.push_back({CordMiddle(at), t.y, t.z});
  }
  return Sweep(stations, {.ends = 0.2f, .profile = [](float angle, float) { return 1 - 0.16f * Smooth(0.9f, 1, std::abs(std::sin(angle))); }});
}

// A part of it, from one vertebra to another.
Field CordBetween(float from, float to) {
  const float top = from == 0 ? UpperEndOfCord : SpinalCanal(from).y, bottom = to < 20 ? SpinalCanal(to).y : 0;
  return UpTo(UpTo(MedullaAndCord(), [top](Vec p) { return p.y - top; }, 0.05f), [bottom](Vec p) { return bottom - p.y; }, 0.05f);
}

const Shapes shapes([](ShapeList& list) {
  list.Add("pars cervicalis medullae spinalis", 420, [] { return CordBetween(0, 7.5f); }).LitAs(MedullaAndCord).Painted(StrandPaint);
  list.Add("pars thoracica medullae spinalis", 430, [] { return CordBetween(7.5f, 17.2f); }).LitAs(MedullaAndCord).Painted(StrandPaint);
  list.Add("pars lumbalis medullae spinalis", 200, [] { return CordBetween(17.2f, EndOfCord); }).LitAs(MedullaAndCord).Painted(StrandPaint);
  list.Add("cauda equina", 980, [] {
    // Each root runs down beside the others and leaves at its own height, where its nerve begins; the last ones together in the sacrum.
    const auto nerve = [](int number) { return SpinalNerve(number).front(); };
    const std::vector<Vec> inSacrum = {SacralBase + Vec(0.35f, -0.7f, -2.3f), {0.35f, 98.8f, -6.5f}, {0.3f, 96.6f, -7.9f}, {0.3f, 95.0f, -8.4f}, nerve(28)};
    std::vector<Field> roots{Tube({SpinalCanal(EndOfCord - 0.2f), SpinalCanal(22), SpinalCanal(24), SacralBase + Vec(0, -0.6f, -2.3f), {0, 99.4f, -5.5f}}, 0.05f), Tube({inSacrum[1], nerve(26)}, 0.07f).Symmetric(), Tube({inSacrum[2], nerve(27)}, 0.07f).Symmetric()};
    for (int i = 0; i < 7; ++i) {
      const float a = 0.35f + 0.42f * float(i), start = 18.6f + 0.25f * float(i), end = std::min(20.2f + float(i), 24.f);
      std::vector<Vec> way;
      for (int s = 0; s <= 5; ++s) {
        const float t = float(s) / 5;
        way.push_back(SpinalCanal(Mix(start, end, t)) + Vec(std::sin(a) * Mix(0.35f, 0.72f, t * t), 0, std::cos(a) * 0.38f * std::sin(3.14f * std::min(t + 0.2f, 1.f))));
      }
      if (i < 5) way.push_back(nerve(20 + i));
      if (i == 5) way.push_back(SacralBase + Vec(0.5f, -0.9f, -2.4f)), way.push_back(nerve(25));
      if (i == 6) way.insert(way.end(), inSacrum.begin(), inSacrum.end());
      roots.push_back(Tube(way, 0.085f, 0.075f).Symmetric());
    }
    return JoinAll(roots, 0.02f);
  });
});

}  // namespace

namespace {

// What a cut across shows: the grey matter within, like a butterfly, broad in front and slender behind.
float GreyHorns(Vec p) {
  constexpr float Step = 0.05f, Last = EndOfCord;
  float vertebra = 0;
  while (vertebra < Last && SpinalCanal(vertebra).y > p.y) vertebra += Step;
  const Vec at(std::abs(p.x), p.y, p.z - CordMiddle(vertebra).z);
  const Field horns = JoinAll({Capsule({0, p.y, 0}, {0.16f, p.y, 0}, 0.035f), Capsule({0.17f, p.y, 0.06f}, {0.22f, p.y, 0.13f}, 0.075f), Capsule({0.17f, p.y, 0}, {0.27f, p.y, -0.24f}, 0.04f, 0.03f)}, 0.04f);
  return Smooth(0.02f, -0.02f, horns(at));
}

}  // namespace

Paint StrandPaint(Vec p, Vec normal, const FieldNode&) {
  const float side = std::abs(normal.x), behind = Smooth(0.1f, -0.2f, normal.z);
  const float middle = std::exp(-std::pow(p.x / 0.05f, 2.f)) * Smooth(0.5f, 0.8f, std::abs(normal.z)), roots = std::exp(-std::pow((side - 0.75f) / 0.08f, 2.f)) * behind;
  const float fibres = 0.5f + 0.5f * Noise({p.x / 0.06f, p.y / 2.5f, p.z / 0.06f}, 5);
  const Paint outside{glm::mix(Colour("EBDDC9"), Colour("AD8D78"), std::clamp(0.6f * middle + 0.4f * roots + 0.16f * fibres, 0.f, 1.f)), -0.02f * middle - 0.012f * roots};
  const float cut = Smooth(0.8f, 0.95f, std::abs(normal.y));
  return cut > 0 ? Paint{glm::mix(outside.colour, glm::mix(Colour("F0E4D2"), Colour("B98F80"), GreyHorns(p)), cut), outside.height * (1 - cut)} : outside;
}

// At the top it lies at the front of its canal, so that it comes down from the brain in one soft bend.
Vec CordMiddle(float vertebra) { return SpinalCanal(vertebra) + Vec(0, 0, 0.22f * Smooth(3.5f, 0.3f, vertebra)); }

const Field& MedullaAndCord() {
  static const Field whole = Medulla().Join(Cord(0.15f, EndOfCord), 0.1f);
  return whole;
}

}  // namespace sample
