#include "body/brain/Sulci.h"

#include "body/brain/Brain.h"

namespace sample {
namespace {

// Places on the outer side are told by how far in front they lie, and by the degrees around the lengthwise axis: 0 at the
// upper border, 90 at the side, more at the base. Those on the inner side by how far in front and how high they lie.
constexpr float Axis = 166.5f;
float Around(Vec p) { return glm::degrees(std::atan2(p.x, p.y - Axis)); }

Vec Outer(Vec2 place) {
  const float around = glm::radians(place.y);
  const Vec out(std::sin(around), std::cos(around), 0), from(0.3f, Axis, place.x);
  float best = 1e6f;
  Vec found = from;
  for (float far = 9; far > 0 && best > 0; far -= 0.1f) {
    const Vec p = from + far * out;
    if (const float d = Hemisphere()(p); d < best) best = d, found = p;
  }
  return Onto(Hemisphere(), found);
}
// The first place of the hemisphere that one meets from outside.
Vec Met(Vec from, Vec way) {
  constexpr float Nearest = 0.02f;
  for (float d = Hemisphere()(from); d > Nearest; d = Hemisphere()(from)) from += way * std::max(0.5f * d, Nearest);
  return Onto(Hemisphere(), from);
}
// Those on its base are told by how far in front and how far aside they lie, those on its front pole by how far aside and how high.
Vec Under(Vec2 place) { return Met({place.y, 158, place.x}, {0, 1, 0}); }
Vec Before(Vec2 place) { return Met({place.x, place.y, 10}, {0, 0, -1}); }
Vec Inner(Vec2 place) { return Onto(Hemisphere(), {0.1f, place.y, place.x}); }

// A smooth curve through the places, which winds a little, as nothing in the cortex is straight.
std::vector<Vec> Way(const std::vector<Vec2>& places, Vec (*onSurface)(Vec2), float winding = 0.4f) {
  std::vector<Vec> points;
  for (Vec2 place : places) points.push_back(onSurface(place));
  constexpr float Step = 0.13f;
  std::vector<Vec> way;
  const int steps = 24 * int(points.size());
  for (int i = 0; i <= steps; ++i) {
    const Vec at = CurveAt(points, float(i) / float(steps));
    if (!way.empty() && glm::length(at - way.back()) < Step && i < steps) continue;
    way.push_back(at);
  }
  std::vector<Vec> wound = way;
  for (size_t i = 1; i + 1 < way.size(); ++i) {
    const Vec aside = glm::normalize(glm::cross(way[i + 1] - way[i - 1], Slope(Hemisphere(), way[i])));
    wound[i] += aside * (winding * Noise(way[i] / 0.95f, 12) + 0.25f * winding * Noise(way[i] / 0.4f, 13));
  }
  for (Vec& at : wound) at = Onto(Hemisphere(), at);
  return wound;
}

// The part of a way between two of its places, which are told by one of their coordinates.
std::vector<Vec> Part(const std::vector<Vec>& way, float (*coordinate)(Vec), float from, float to) {
  std::vector<Vec> part;
  for (Vec p : way)
    if (coordinate(p) >= from && coordinate(p) <= to) part.push_back(p);
  return part;
}
float InFront(Vec p) { return p.z; }

// The borders of the lobes. They run on where the furrows end.
const std::vector<Vec>& CentralWay() {
  static const std::vector<Vec> way = Way({{-2.4f, 2}, {-2.0f, 16}, {-1.3f, 29}, {-1.15f, 42}, {-0.4f, 55}, {-0.1f, 67}, {0.7f, 80}, {0.85f, 88}, {0.6f, 96}, {0.4f, 104}}, Outer);
  return way;
}
const std::vector<Vec>& LateralWay() {
  static const std::vector<Vec> way = Way({{3.1f, 97}, {2.3f, 97.5f}, {1.4f, 97.5f}, {0.2f, 94}, {-1.5f, 89}, {-2.8f, 85}, {-3.5f, 85}, {-4.4f, 89}, {-5.3f, 91}, {-6.3f, 90}, {-7.4f, 88}}, Outer, 0.1f);
  return way;
}
const std::vector<Vec>& RearWay() {
  static const std::vector<Vec> way = Way({{-6.0f, 2}, {-6.1f, 16}, {-6.8f, 33}, {-7.0f, 48}, {-6.6f, 64}, {-6.3f, 80}, {-6.1f, 95}, {-5.6f, 108}, {-5.2f, 120}, {-4.8f, 132}}, Outer);
  return way;
}

// One coordinate of a way by another, in even steps, so that it can be told quickly.
class Line {
public:
  Line(const std::vector<Vec>& way, float (*key)(Vec), float (*value)(Vec), float step) : _step(step) {
    std::vector<Vec2> known;
    for (Vec p : way) known.push_back({key(p), value(p)});
    std::sort(known.begin(), known.end(), [](Vec2 a, Vec2 b) { return a.x < b.x; });
    _first = known.front().x;
    size_t i = 1;
    for (float at = _first; at < known.back().x; at += step) {
      while (i + 1 < known.size() && known[i].x < at) ++i;
      _values.push_back(Mix(known[i - 1].y, known[i].y, std::clamp((at - known[i - 1].x) / std::max(known[i].x - known[i - 1].x, 1e-4f), 0.f, 1.f)));
    }
  }
  float operator()(float at) const {
    const float x = std::clamp((at - _first) / _step, 0.f, float(_values.size()) - 1.01f);
    return Mix(_values[size_t(x)], _values[size_t(x) + 1], x - std::floor(x));
  }

  // The mean of so much on both sides.
  Line Evened(float reach) const {
    Line even = *this;
    const int far = int(reach / _step), last = int(_values.size()) - 1;
    for (int i = 0; i <= last; ++i) {
      float sum = 0;
      for (int k = -far; k <= far; ++k) sum += _values[size_t(std::clamp(i + k, 0, last))];
      even._values[size_t(i)] = sum / float(2 * far + 1);
    }
    return even;
  }

private:
  float _step, _first;
  std::vector<float> _values;
};

// At the surface a border follows its way, beneath it is even, and deep inside plain.
class Border {
public:
  Border(const std::vector<Vec>& way, float plain) : _line(way, Around, InFront, 1), _even(_line.Evened(25)), _plain(plain) {}
  float operator()(Vec p) const {
    const float around = Around(p), out = std::hypot(p.x, p.y - Axis), beneath = Mix(_plain, _even(around), Smooth(0.5f, 3.8f, out));
    return Mix(beneath, _line(around), Smooth(-1.3f, -0.3f, Hemisphere()(p)) * Smooth(2, 3.8f, out));
  }

private:
  Line _line, _even;
  float _plain;
};

std::vector<Furrow> Named() {
  std::vector<Furrow> all;
  const auto outer = [&](float depth, const std::vector<Vec2>& places) { all.push_back({Way(places, Outer), depth}); };
  const auto inner = [&](float depth, const std::vector<Vec2>& places) { all.push_back({Way(places, Inner), depth}); };
  const auto before = [&](float depth, const std::vector<Vec2>& places) { all.push_back({Way(places, Before, 0.2f), depth}); };
  const auto under = [&](float depth, const std::vector<Vec2>& places) { all.push_back({Way(places, Under, 0.2f), depth}); };
  all.push_back({Part(CentralWay(), Around, 0, 87), 1.15f, true});
  all.push_back({Part(LateralWay(), InFront, -3.45f, 3.6f), 1.4f, true});
  outer(1.2f, {{-3.3f, 84.5f}, {-3.9f, 79}, {-4.4f, 73}, {-4.5f, 66}});  // its ascending end
  all.push_back({Part(LateralWay(), InFront, -6.0f, -4.5f), 0.8f});
  all.push_back({Part(RearWay(), Around, 0, 58), 0.95f});
  all.push_back({Part(RearWay(), Around, 72, 118), 0.9f});

  outer(1, {{-1.0f, 7}, {-0.3f, 22}, {0.3f, 36}});  // superior precentral sulcus
  outer(1, {{0.4f, 46}, {1.0f, 58}, {1.4f, 70}, {2.0f, 84}});  // inferior precentral sulcus
  outer(1, {{-3.7f, 7}, {-3.5f, 15}, {-3.1f, 27}, {-2.7f, 41}, {-2.0f, 54}, {-1.6f, 66}, {-0.9f, 78}});  // postcentral sulcus
  outer(1, {{-2.75f, 40}, {-3.9f, 41}, {-5.0f, 36}, {-6.1f, 35}, {-6.85f, 40}});  // intraparietal sulcus
  outer(0.9f, {{-5.2f, 50}, {-5.5f, 60}, {-5.9f, 68}});  // between angular gyrus and the ones behind

  outer(1, {{0.1f, 30}, {1.4f, 27}, {2.9f, 28}, {4.4f, 28}, {5.7f, 28}, {6.7f, 31}, {7.35f, 38}, {7.55f, 56}});  // superior frontal sulcus
  outer(1, {{1.05f, 60}, {2.3f, 61}, {3.5f, 58}, {4.7f, 62}, {5.7f, 66}});  // inferior frontal sulcus
  outer(0.7f, {{1.9f, 43}, {3.0f, 45}, {4.1f, 42}, {5.2f, 45}, {6.2f, 48}});  // through the middle frontal gyrus
  outer(0.75f, {{-0.5f, 5}, {0.2f, 10}, {1.0f, 7.5f}, {1.8f, 10.5f}, {2.5f, 8}});  // along the superior frontal gyrus
  outer(0.75f, {{3.2f, 10}, {4.0f, 7.5f}, {4.9f, 10.5f}, {5.8f, 8}, {6.6f, 11}, {7.3f, 10}, {7.8f, 18}});
  outer(0.75f, {{0.7f, 19}, {1.6f, 16.5f}, {2.4f, 18.5f}, {3.1f, 17}});
  outer(0.75f, {{3.9f, 18.5f}, {4.9f, 19.5f}, {5.9f, 17.5f}});
  outer(0.75f, {{-4.5f, 4}, {-4.7f, 11}, {-4.4f, 19}, {-4.8f, 27}});  // over the superior parietal lobule
  outer(0.95f, {{2.3f, 96}, {2.6f, 91}, {2.7f, 85}, {3.0f, 78}});  // ascending ramus of the lateral sulcus
  outer(0.95f, {{2.8f, 97}, {3.7f, 95}, {4.6f, 91}});  // horizontal ramus
  outer(0.85f, {{6.5f, 50}, {6.6f, 65}, {6.2f, 80}});  // frontomarginal sulcus

  outer(1, {{2.8f, 118}, {1.6f, 111}, {0.2f, 106.5f}, {-1.3f, 102}, {-2.8f, 98}, {-4.0f, 92}, {-4.9f, 84}, {-5.3f, 75}});  // superior temporal sulcus
  outer(0.9f, {{2.0f, 132}, {0.9f, 125}, {-0.4f, 120}, {-1.2f, 119}});  // inferior temporal sulcus
  outer(0.9f, {{-2.0f, 114}, {-3.2f, 111}, {-4.4f, 108}});
  outer(0.85f, {{-6.9f, 82}, {-7.6f, 84}, {-8.2f, 80}});  // lateral occipital sulcus

  under(1.1f, {{1.0f, 2.65f}, {0.2f, 2.85f}, {-0.8f, 2.95f}, {-2.0f, 3.0f}, {-3.2f, 3.05f}, {-4.4f, 2.95f}, {-5.6f, 2.7f}, {-6.6f, 2.6f}});  // collateral sulcus
  under(0.95f, {{2.7f, 2.5f}, {2.0f, 2.45f}, {1.4f, 2.35f}});  // rhinal sulcus, before the uncus
  under(1.1f, {{1.35f, 2.05f}, {0.8f, 2.1f}, {0.2f, 2.1f}, {-0.2f, 1.95f}, {-0.4f, 1.72f}});  // around the uncus
  under(0.9f, {{2.0f, 3.9f}, {1.0f, 4.1f}, {-0.2f, 4.15f}, {-1.5f, 4.3f}, {-2.9f, 4.35f}, {-4.2f, 4.2f}});  // occipitotemporal sulcus
  under(0.95f, {{2.9f, 0.72f}, {3.6f, 0.62f}, {4.6f, 0.52f}, {5.6f, 0.5f}, {6.8f, 0.55f}});  // olfactory sulcus
  under(0.95f, {{3.3f, 1.6f}, {4.2f, 1.55f}, {5.2f, 1.7f}, {6.2f, 1.75f}, {7.0f, 1.9f}});  // the orbital sulci make an H
  under(0.95f, {{3.5f, 4.0f}, {4.4f, 3.75f}, {5.4f, 3.7f}, {6.3f, 3.4f}});
  before(0.8f, {{1.25f, 168.1f}, {1.0f, 167.3f}, {1.15f, 166.5f}});  // over the pole
  before(0.8f, {{2.75f, 168.3f}, {2.4f, 167.4f}, {2.5f, 166.6f}});
  under(0.95f, {{4.5f, 1.6f}, {4.9f, 2.3f}, {4.85f, 3.0f}, {4.5f, 3.75f}});

  inner(1, {{3.0f, 166.3f}, {4.7f, 166.9f}, {5.8f, 168.3f}, {5.5f, 170.0f}, {4.0f, 171.1f}, {2.0f, 171.6f}, {0.2f, 171.7f}, {-1.5f, 171.4f}, {-2.6f, 171.8f}, {-3.1f, 172.9f}});  // cingulate sulcus
  inner(0.9f, {{-2.4f, 173.5f}, {-2.5f, 172.5f}});  // the end of the central sulcus
  inner(0.9f, {{-3.0f, 170.9f}, {-4.0f, 170.3f}, {-4.6f, 169.3f}});  // subparietal sulcus
  inner(1.2f, {{-6.0f, 172.2f}, {-5.8f, 170.8f}, {-5.3f, 169.3f}, {-4.7f, 167.9f}, {-4.2f, 167.0f}});  // parieto-occipital sulcus
  inner(1.2f, {{-3.6f, 167.0f}, {-4.6f, 166.9f}, {-5.9f, 166.9f}, {-7.2f, 166.5f}, {-7.8f, 166.6f}});  // calcarine sulcus
  return all;
}

}  // namespace

const Furrows& Sulci() {
  static const Furrows sulci(Hemisphere(), Named(), 1.1f);
  return sulci;
}

float BeforeCentral(Vec p) {
  static const Border border(CentralWay(), -1);
  return 0.9f * (p.z - border(p));
}

float AboveLateral(Vec p) {
  static const Line line(LateralWay(), InFront, [](Vec at) { return at.y; }, 0.1f);
  return 0.9f * (p.y - line(p.z));
}

float BeforeParietoOccipital(Vec p) {
  static const Border border(RearWay(), -4.6f);
  const float inner = std::max(std::min(-4.3f - 0.36f * (p.y - 167), -4.3f), -6.1f);
  return 0.9f * (p.z - Mix(inner, border(p), Smooth(0.3f, 2.5f, p.x)));
}

}  // namespace sample
