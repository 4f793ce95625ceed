/*
 * Turns rough places along a muscle into solid forms, and paints them. Bellies and sheets have
 * their places set to a depth under the skin, read from Outline(), which is negative inside the
 * body; they come back as stations or rows of fibres with a thickness. AddMuscle hands such a
 * model to the arrangement by id, and the shape later asks for the result under the same id. The
 * painters mix flesh with tendon by a share worked out for each point.
 */
#include "body/muscles/Muscle.h"

#include <mutex>

#include "body/landmarks.h"
#include "body/muscles/Arrangement.h"
#include "body/skeleton/Skull.h"
#include "body/surface/Skin.h"

namespace sample {
namespace {

// The room that a muscle and the skin above take up: less at the neck.
float CoverLayer(Vec at) { return Mix(1.6f, 1.3f, Smooth(138, 144, at.y)); }

}  // namespace

Vec OnBone(Vec at, float thickness) {
  static const Field bones = [] {
    std::vector<Field> all{WholeSkull(), Ball(mark::Eye, 1.2f), FieldOf("mandibula"), FieldOf("scapula"), FieldOf("clavicula")};
    for (const char* number : {"iv", "v", "vi", "vii", "viii", "ix", "x"}) all.push_back(FieldOf(std::string("costa ") + number)), all.push_back(FieldOf(std::string("cartilago costalis ") + number));
    return JoinAll(all);
  }();
  // Each round moves by the smaller of what the bone still asks and what the skin leaves. At a
  // thickness of 0.4 the place wants to be 0.27 from the bone and 0.18 under the skin; where both
  // cannot be had, the skin wins. The nearest bone and the normal change on the way, hence the
  // repeats.
  for (int i = 0; i < 3; ++i) {
    const float lack = 0.5f * thickness + 0.07f - bones(at), room = -Outline()(at) - std::max(0.1f, 0.45f * thickness);
    if (lack <= 0 || room <= 0) break;
    at += SkinNormal(at) * std::min(lack, room);
  }
  return at;
}

Vec FromFront(Vec2 at, float depth) { return FormPoint({at.x, at.y, 16}, {at.x, at.y, -4}, depth); }

Vec Below(Vec at, float depth) {
  if (std::abs(at.x) > 1.5f) return Onto(Outline(), at, -depth);
  const float inwards = at.z > 0 ? -1.f : 1.f;
  // The search starts 3 further out and goes 0.8 of the remaining distance at a time, back again
  // if it went too far, so it settles where Outline() equals -depth.
  Vec p(at.x, at.y, at.z - 3 * inwards);
  for (int i = 0; i < 60; ++i) p.z += inwards * 0.8f * (Outline()(p) + depth);
  return p;
}

Vec AtLeastBelow(Vec at, float depth) { return Outline()(at) > -depth ? Below(at, depth) : at; }

Flesh Belly(const std::vector<Knot>& knots, Lie lie, float swelling) {
  std::vector<Station> stations;
  for (size_t i = 0; i < knots.size(); ++i) {
    const Knot& k = knots[i];
    const float depth = k.depth > 0 ? k.depth : k.width * 0.8f;
    const bool end = i == 0 || i + 1 == knots.size();
    // The two ends are pushed in where they would stick out, but not drawn up, so they can stay on
    // a deep bone.
    stations.push_back({lie == Lie::Under && !end ? Below(k.at, depth + FatLayer) : AtLeastBelow(k.at, depth + (lie == Lie::Covered ? CoverLayer(k.at) : FatAbove(k.at, depth))), k.width, depth});
    // Added once the place is fixed, so swelling does not sink the station. A depth up to 0.35
    // gains nothing; a depth of 1 with a swelling of 0.35 becomes 1.35, or 1.14 if covered.
    const float swollen = (lie == Lie::Covered ? 0.4f : 1.f) * swelling * Smooth(0.35f, 1.0f, depth);
    stations.back().width += swollen, stations.back().depth += swollen;
  }
  // The side that the way runs along least; from there every station is turned until its breadth lies along the skin.
  const Vec way = glm::abs(stations.back().at - stations.front().at);
  // This axis must not run along the muscle, or its projection below would have no length. A way
  // of (2, 10, 3) takes x, one of (5, 1, 1) takes z.
  const Vec side = way.x <= way.y && way.x <= way.z ? Vec(1, 0, 0) : way.z <= way.y ? Vec(0, 0, 1) : Vec(0, 1, 0);
  float last = 0;
  for (size_t i = 0; i < stations.size(); ++i) {
    // Needs at least two knots at different places, since a zero length cannot be normalised.
    const Vec run = glm::normalize(stations[std::min(i + 1, stations.size() - 1)].at - stations[i == 0 ? 0 : i - 1].at);
    const Vec breadth = glm::cross(SkinNormal(stations[i].at), run);
    const Vec across = glm::normalize(side - run * glm::dot(side, run)), third = glm::cross(run, across);
    // A breadth has no direction, so half turns may be added freely: after 80 degrees a raw -85
    // becomes 95, a turn of 15 and not of 165.
    float turn = glm::degrees(std::atan2(glm::dot(breadth, third), glm::dot(breadth, across)));
    while (turn - last > 90) turn -= 180;
    while (turn - last < -90) turn += 180;
    stations[i].turn = last = turn;
  }
  return Strand{stations, side, lie == Lie::Covered ? 1.1f : 0};
}

Flesh FlatBelly(const std::vector<Vec>& from, const std::vector<Knot>& knots, Vec across) {
  constexpr int Fibres = 7, Places = 20;
  constexpr float Border = 0.4f, AtBone = 0.15f;  // half its thickness there
  const auto sideAt = [&](size_t i) {
    const Vec run = glm::normalize(knots[std::min(i + 1, knots.size() - 1)].at - (i > 0 ? knots[i - 1].at : 0.5f * (from.front() + from.back())));
    const Vec side = glm::normalize(glm::cross(SkinNormal(knots[i].at), run));
    // Turned to agree with `across`, or the fibres would change sides between two knots.
    return glm::dot(side, across) < 0 ? -side : side;
  };
  std::vector<std::vector<Vec>> rows;
  for (int r = 0; r < Fibres; ++r) {
    const float t = float(r) / (Fibres - 1);
    std::vector<Vec> way{CurveAt(from, t)};
    for (size_t i = 0; i < knots.size(); ++i) {
      const Knot& k = knots[i];
      const float deep = std::max(-Outline()(k.at), k.depth + FatAbove(k.at, k.depth));  // it bends with the skin
      // 2t - 1 puts the first fibre at -width and the last at +width.
      way.push_back(Onto(Outline(), k.at + sideAt(i) * (k.width * (2 * t - 1)), -deep));
    }
    std::vector<Vec>& row = rows.emplace_back();
    for (int i = 0; i < Places; ++i) row.push_back(CurveAt(way, float(i) / (Places - 1)));
  }
  float thickest = AtBone;
  for (const Knot& k : knots) thickest = std::max(thickest, k.depth);
  // The layer keeps this function, so it holds its own copy of the knots. Place 0 is the line on
  // the bone and place i is knot i - 1: with three knots, `along` 0.5 is place 1.5, midway between
  // the first two depths. The fourth power keeps the sides full for long: 96 percent at `aside`
  // 0.75, then 40 at 1.
  const auto share = [=](float along, float aside) {
    const float at = along * float(knots.size()), next = std::ceil(at);
    const auto half = [&](float i) { return i < 1 ? AtBone : knots[size_t(i) - 1].depth; };
    const float depth = Mix(half(next - 1), half(next), Smooth(next - 1, next, at));
    return depth / thickest * Mix(1, Border, std::pow(std::abs(2 * aside - 1), 4.f));
  };
  return Layer{std::move(rows), {.thickness = 2 * thickest, .profile = share}};
}

Flesh Broad(std::vector<std::vector<Vec>> rows, float thickness, float below, float border) {
  constexpr float Thinnest = 0.3f;  // a finer rim would crumple
  // Up to a thickness of about 1.14 the ends keep 0.35 of it; beyond that they stay 0.4 thick,
  // which is a share of 0.2 for a thickness of 2.
  const float end = std::min(0.35f, 0.4f / thickness);  // a thicker one would stand off its bone
  const auto share = [thickness, end, border](float along, float across) {
    const float tapered = Mix(end, 1, Smooth(0, 0.3f, along) * Smooth(1, 0.7f, along)) * Mix(1, border, std::pow(std::abs(2 * across - 1), 4.f));
    // At thickness 1 and border 0.5 a corner would taper to 0.175 and is held at 0.3. A layer of
    // 0.3 or less does not taper at all.
    return std::max(tapered, std::min(Thinnest / thickness, 1.f));
  };
  for (size_t r = 0; r < rows.size(); ++r)
    for (size_t i = 0; i < rows[r].size(); ++i) {
      // Needs two rows and two places in each, or the shares become 0 / 0.
      const float half = 0.5f * thickness * share(float(i) / float(rows[r].size() - 1), float(r) / float(rows.size() - 1));
      const bool isEnd = i == 0 || i + 1 == rows[r].size();  // on a bone, which may lie deeper
      // With thickness 1 and `below` 0.8 the outer side lies 0.3 deep, so a place with a half
      // thickness of 0.2 has its middle at 0.5.
      const float depth = below >= 0 ? below - 0.5f * thickness + half : half + FatLayer;
      rows[r][i] = below >= 0 && !isEnd ? Below(rows[r][i], depth) : AtLeastBelow(rows[r][i], depth);
      // Comes last, because setting the depth may have pressed a shallow layer into a bone.
      if (below >= 0 && below < 1) rows[r][i] = OnBone(rows[r][i], 2 * half);
    }
  return Layer{std::move(rows), {.thickness = thickness, .profile = share}};
}

Strand Cord(const std::vector<Vec>& way, float first, float last) {
  std::vector<Station> stations;
  for (size_t i = 0; i < way.size(); ++i) stations.push_back({way[i], Mix(first, last, float(i) / float(way.size() - 1)), Mix(first, last, float(i) / float(way.size() - 1))});
  const Vec run = way.back() - way.front();
  // The cross product would vanish for a run along the chosen axis, so a steep cord takes x
  // instead of y.
  return {stations, glm::cross(run, std::abs(run.y) < 0.7f * glm::length(run) ? Vec(0, 1, 0) : Vec(1, 0, 0))};
}

namespace {
Painter WithSinew(float firstTendon, std::function<float(Vec, const Grain&)> share, const std::string& tendon = "tendon") {
  // The flesh gets no tendon of its own at the far end, because `share` decides where that begins.
  return [flesh = MusclePainter(firstTendon, 0), sinew = PainterFor(tendon), share = std::move(share)](Vec p, Vec n, const FieldNode& body) {
    const float reached = share(p, body.GrainAt(p));
    const Paint a = flesh(p, n, body), b = sinew(p, n, body);
    return Paint{glm::mix(a.colour, b.colour, reached), Mix(a.height, b.height, reached)};
  };
}
}  // namespace

Painter LongMusclePainter(std::function<float(Vec)> reached, float firstTendon, const std::string& tendon) {
  return WithSinew(firstTendon, [reached = std::move(reached)](Vec p, const Grain& g) { return Interlocked(p, g, reached(p), 2.5f); }, tendon);
}

float IntoSheet(Vec p, const Grain& grain, float beyond) {
  const float fibres = 0.35f * Streaks(p, grain, 0.3f, 41, 0.13f) + 0.3f * Streaks(p, grain, 0.16f, 42, 0.1f);
  // Without streaks, `beyond` 0 is already 0.8 / 1.3, about 0.6, of the way through the ramp; the
  // streaks shift this from fibre to fibre.
  return Smooth(-0.8f, 0.5f, beyond + fibres);
}

Painter SheetTendonPainter(std::function<float(Vec)> reached, float firstTendon) {
  return WithSinew(firstTendon, [reached = std::move(reached)](Vec p, const Grain& g) { return IntoSheet(p, g, reached(p)); });
}

Painter WithFibres(std::function<Field()> fibres, Painter painter) {
  // A once_flag cannot be copied, so it sits behind a shared pointer with its field, and all
  // copies of the painter share one build. That happens at the first painted point; other threads
  // wait for it.
  const auto form = std::make_shared<std::pair<std::once_flag, Field>>();
  return [=](Vec p, Vec n, const FieldNode&) {
    std::call_once(form->first, [&] { form->second = fibres(); });
    return painter(p, n, *form->second.Node());
  };
}

Painter TwoBelliedPainter(float from, float to) {
  return [flesh = MusclePainter(0.04f, 0.04f), sinew = PainterFor("tendon"), from, to](Vec p, Vec n, const FieldNode& body) {
    const Grain g = body.GrainAt(p);
    // Both are centimetres and positive inside the tendon, so the smaller is the distance to its
    // nearer end. From 0.4 to 0.6 of a length of 20, a point at 0.45 has 1 and 3 and takes 1.
    const float first = (g.along - from) * g.length, last = (to - g.along) * g.length;
    const Paint a = flesh(p, n, body), b = sinew(p, n, body);
    return Paint{glm::mix(a.colour, b.colour, Interlocked(p, g, std::min(first, last), 0.5f)), a.height};
  };
}

Shape& AddMuscle(ShapeList& list, const std::string& id, size_t triangles, std::function<Flesh()> model, float firstTendon, float lastTendon) {
  AddToArrangement(id, std::move(model));
  return list.Add(id, triangles, [id] { return Arranged(id); }).Painted(MusclePainter(firstTendon, lastTendon)).Single();
}

}  // namespace sample
