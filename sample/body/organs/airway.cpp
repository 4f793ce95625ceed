// Sinuses, larynx, windpipe and bronchi.
#include "body/landmarks.h"
#include "body/organs/Spaces.h"
#include "body/skeleton/Openings.h"
#include "body/skeleton/Skull.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

// Two plates that meet in front at the Adam's apple; each has a horn above, and one below that is jointed to the ring's side.
Field ThyroidCartilage() {
  // The three rows run from the midline outwards, the upper edge first. Their first places have x
  // = 0, so the mirrored half meets this one in front without a gap.
  const Field plate = Sheet({{{0, 150.1f, 4.55f}, {0.95f, 151.1f, 3.4f}, {1.75f, 151.3f, 1.7f}}, {{0, 149.2f, 4.4f}, {1.0f, 149.6f, 3.2f}, {1.8f, 149.8f, 1.5f}}, {{0, 148.5f, 4.05f}, {0.9f, 148.3f, 3.1f}, {1.65f, 148.4f, 1.6f}}}, {.thickness = 0.3f, .edge = 0.85f});
  // One rod makes both horns: it starts below the plate at 147.85, follows its hind edge, and
  // leaves it above for the tip at 152.5. If that edge moves, the middle places have to go with
  // it.
  const Field horns = Sweep({{{1.36f, 147.85f, 1.95f}, 0.16f}, {{1.56f, 148.3f, 1.7f}, 0.18f}, {{1.75f, 148.9f, 1.5f}, 0.22f}, {{1.85f, 151.1f, 1.5f}, 0.2f}, {{1.9f, 152.5f, 1.2f}, 0.12f}});
  return plate.Join(horns, 0.2f).Symmetric();
}

// A signet ring, its plate behind.
Field CricoidCartilage() {
  // The wall is a rounded rectangle led around an upright axis at z = 2.35. In front it stands
  // from 147.25 to 147.95, behind from 147.0 to 149.4, and `back` blends the two between z = 3.0
  // and 1.3.
  const auto ring = [](Vec p) {
    constexpr float Edge = 0.1f;
    const float back = Smooth(3.0f, 1.3f, p.z), top = Mix(147.95f, 149.4f, back), bottom = Mix(147.25f, 147.0f, back);
    // First how far p lies outside the wall's thickness, then outside its height, both from a core
    // that is smaller by Edge. Taking Edge off again below rounds the corners.
    const Vec2 out(std::abs(std::hypot(p.x, (p.z - 2.35f) * 0.93f) - 1.12f) - 0.19f + Edge, std::abs(p.y - 0.5f * (top + bottom)) - 0.5f * (top - bottom) + Edge);
    // Outside the core the length counts, inside it the nearer side. Since the height changes with
    // z and z is squeezed, this is no exact distance, and the factor makes it smaller.
    return (glm::length(glm::max(out, Vec2(0))) + std::min(std::max(out.x, out.y), 0.f) - Edge) * 0.85f;
  };
  // The box has to hold the whole ring: outwards that is 1.12 + 0.19 = 1.31, and in z 1.31 / 0.93,
  // about 1.41, so from 0.94 to 3.76.
  return Formula(ring, {{-1.5f, 146.8f, 0.8f}, {1.5f, 149.6f, 4}});
}

// A tube that cartilages hold open. Behind, between their ends, it is closed by a soft wall, which arches a little.
Field Windpipe(const std::vector<Station>& stations) {
  // The profile scales the radius by direction. Ends / behind keeps the wall at 0.74 of the radius
  // behind the axis, which is a flat chord; the arch lifts its middle to 0.84. At behind = 0.74
  // the quotient is 1, so the wall joins the round part without a step.
  return Sweep(stations, {.ends = 0.4f, .profile = [](float angle, float) {
    constexpr float Ends = 0.74f, Arch = 0.1f;
    const float behind = -std::sin(angle);
    return behind < Ends ? 1.f : Ends / behind + Arch * Smooth(Ends, 1, behind);
  }});
}

// Above it is cut open, since the larynx is often hidden: one looks down into it.
constexpr Vec WindpipeTop{0, 147.1f, 2.35f}, WindpipeWay{0, -0.875f, -0.485f};
// It starts 0.6 above the cut, so that the opening goes right through, and ends blind 1.7 below
// it; further down the windpipe stays solid. The same field carves the trachea and tells the paint
// where its inside is.
const Field& WindpipeLumen() {
  static const Field lumen = Windpipe({{WindpipeTop - 0.6f * WindpipeWay, 0.79f, 0.77f}, {WindpipeTop + 0.8f * WindpipeWay, 0.77f, 0.75f}, {WindpipeTop + 1.7f * WindpipeWay, 0.62f, 0.6f}});
  return lumen;
}

// Pale cartilages like horseshoes, with moist membrane between them and behind.
Paint WindpipePaint(Vec p, Vec, const FieldNode& body) {
  // The rings are 0.54 apart along the way. As `along` is a share, it is multiplied by the length
  // first, which gives short and long tubes the same spacing.
  constexpr float Apart = 0.54f;
  const Grain g = body.GrainAt(p);
  // The lower bound keeps the division from failing on the axis, where both parts are zero.
  const float behind = -g.above / std::max(std::hypot(g.above, g.across), 1e-3f), uneven = 0.25f * Noise(p / 1.1f, 4);
  // `open` sets in around 0.74, where the profile in Windpipe turns flat, so the two must change
  // together.
  const float ring = std::sin(6.2831853f * (g.along * g.length / Apart + 0.25f * uneven)), open = Smooth(0.66f, 0.76f, behind + 0.12f * uneven);
  // Cartilage is full where the sine is above -0.2, a good half of the spacing, so the rings are
  // wider than the gaps. The noise for the muscle is ten times finer in height than across, which
  // draws it out into cross stripes.
  const float cartilage = Smooth(-0.8f, -0.2f, ring) * (1 - open), muscle = Noise(Vec(p.x / 0.9f, p.y / 0.09f, p.z / 0.9f), 5);
  const Vec pale = Colour("E4DCCE") * (1 + 0.05f * Clouds(p / 0.8f, 2, 6)), moist = glm::mix(Colour("CF9F8D"), Colour("BF8273"), std::clamp(0.5f + 0.5f * muscle, 0.f, 1.f));
  // The inside is settled first and gets no rings. It darkens to 0.3 of its colour by a depth of
  // 1.4, so that the blind end does not show as a floor.
  if (WindpipeLumen()(p) < 0.03f) return {moist * Mix(1, 0.3f, Smooth(0.1f, 1.4f, glm::dot(p - WindpipeTop, WindpipeWay))), 0};
  const Vec between = glm::mix(Colour("CFA795"), moist, open);
  return {glm::mix(between, pale, cartilage), 0.05f * cartilage + 0.004f * muscle * open};
}

// Most segments start where the way to a lobe ends; one on each side leaves the lower lobe's way
// higher up, and its start has to stay within that tube.
struct Segment {
  Vec from, to;   // of one segment of the lung
};

// Every branch divides once more before it ends.
Field BronchialTree(const std::vector<std::vector<Vec>>& lobes, const std::vector<Segment>& segments) {
  std::vector<Field> tubes;
  for (const auto& way : lobes) tubes.push_back(Tube(way, 0.5f, 0.36f));
  for (const Segment& s : segments) {
    // `side` stands across the run. A run of no length or one parallel to the fixed vector would
    // make the cross product zero, and normalizing it would yield no direction.
    const Vec run = s.to - s.from, side = glm::normalize(glm::cross(run, Vec(0.3f, 0.4f, 0.85f))), fork = s.from + run * 0.55f + side * 0.25f;
    tubes.push_back(Tube({s.from, fork, s.to}, 0.3f, 0.13f));
    // The second twig leaves at the fork and bends to the other side. With a run of 6 the fork
    // lies 3.3 along it, and this twig ends 5.1 along and 1.32 aside.
    tubes.push_back(Tube({fork, s.from + run * 0.85f - side * glm::length(run) * 0.22f}, 0.2f, 0.11f));
  }
  // Carving comes after joining, so that twigs which reach too low are cut back to 0.7 above the
  // domes.
  return JoinAll(tubes, 0.18f).Carve(UnderDiaphragm().Grown(0.7f), 0.2f);
}

// An entry has a name, a number of triangles and a function that makes its field. Unless mirrored,
// a paired piece is written for the left, where x is positive.
const Shapes shapes([](ShapeList& list) {
  list.Add("sinus frontalis", 140, [] { return Ellipsoid({1.25f, 166.7f, 8.0f}, {0.95f, 0.95f, 0.5f}, {-14, 14, 0}).Rough(0.08f, 0.6f, 2).Keep(WholeSkull().Grown(-0.1f), 0.1f); });
  list.Add("sinus maxillaris", 180, [] {
    // It fills the upper jaw, with bays into the cheek bone and down to the molars; along its roof runs the canal of the nerve.
    const Field body = Sweep({{{2.1f, 160.6f, 4.1f}, 0.7f, 0.85f}, {{2.45f, 160.5f, 5.0f}, 1.12f, 1.2f}, {{2.5f, 160.45f, 6.3f}, 1.2f, 1.2f}, {{2.3f, 160.5f, 7.2f}, 0.85f, 0.9f}}, {.ends = 0.4f, .square = 2.8f});
    // The bays are joined before the bone trims them, so they cannot break through it either; the
    // nerve's canal is cut after that.
    return body.Join(Ellipsoid({3.7f, 160.9f, 5.9f}, {0.65f, 0.65f, 0.75f}), 0.5f).Join(Ellipsoid({2.5f, 159.6f, 5.5f}, {0.8f, 0.8f, 1.5f}), 0.4f).Keep(WholeSkull().Grown(-0.14f), 0.2f).Carve(Tube(OutOf("foramen infraorbitale"), 0.13f), 0.1f).Rough(0.06f, 0.9f, 3);
  });
  list.Add("sinus sphenoidalis", 140, [] { return Ellipsoid({0.65f, 162.7f, 2.95f}, {0.68f, 0.9f, 1.0f}).Symmetric().Keep(WholeSkull().Grown(-0.14f), 0.2f).Rough(0.06f, 0.6f, 4); });

  list.Add("epiglottis", 200, [] {
    return Sheet({{{0, 150.0f, 3.95f}, {0, 151.4f, 3.6f}, {0, 152.9f, 2.7f}, {0, 153.7f, 2.3f}}, {{0.25f, 150.1f, 3.9f}, {0.65f, 151.4f, 3.45f}, {0.95f, 152.8f, 2.5f}, {0.7f, 153.6f, 2.1f}}, {{0.35f, 150.2f, 3.8f}, {0.85f, 151.4f, 3.25f}, {1.2f, 152.6f, 2.25f}, {0.95f, 153.3f, 1.9f}}}, {.thickness = 0.24f, .edge = 0.7f}).Symmetric();
  });
  list.Add("cartilago thyroidea", 460, ThyroidCartilage);
  list.Add("cartilago cricoidea", 600, CricoidCartilage).Detail(0.08f);
  // The small capsule points forwards to the hind end of the ligamentum vocale below; move one
  // with the other.
  list.Add("cartilago arytenoidea", 180, [] { return Sweep({{{0.6f, 149.4f, 1.5f}, 0.36f, 0.3f}, {{0.5f, 150.1f, 1.6f}, 0.2f}, {{0.4f, 150.6f, 1.4f}, 0.1f}}).Join(Capsule({0.55f, 149.5f, 1.6f}, {0.35f, 149.4f, 2.3f}, 0.2f, 0.09f), 0.12f); });
  list.Add("membrana thyrohyoidea", 160, [] { return Sheet({{{0, 150.5f, 4.4f}, {0.95f, 151.3f, 3.4f}, {1.75f, 151.5f, 1.7f}}, {{0, 151.6f, 4.5f}, {1.0f, 152.0f, 3.7f}, {1.8f, 152.2f, 1.6f}}, {{0, 152.3f, 4.5f}, {1.05f, 152.4f, 4.0f}, {1.85f, 152.9f, 1.8f}}}, {.thickness = 0.14f, .edge = 0.9f}).Symmetric(); });
  // It overlaps the ring's upper edge and the lower edge of the plates by about 0.15, which leaves
  // no slit.
  list.Add("ligamentum cricothyroideum medianum", 90, [] { return Sheet({{{0, 147.8f, 3.58f}, {0, 148.2f, 3.82f}, {0, 148.65f, 4.05f}}, {{0.55f, 147.8f, 3.42f}, {0.5f, 148.15f, 3.55f}, {0.45f, 148.55f, 3.62f}}, {{1.0f, 147.85f, 2.98f}, {0.95f, 148.15f, 3.02f}, {0.9f, 148.45f, 3.1f}}}, {.thickness = 0.14f, .edge = 0.9f}).Symmetric(); });
  list.Add("ligamentum vocale", 90, [] { return Sweep({{{0.08f, 149.1f, 3.85f}, 0.1f, 0.07f}, {{0.36f, 149.35f, 2.25f}, 0.11f, 0.07f}}); });

  // It goes on a little into both main bronchi, narrower than they are.
  const auto fork = [](Vec to) { return Sweep({{{-0.15f, 138.3f, -1.65f}, 0.85f}, {glm::mix(Vec(-0.15f, 138.3f, -1.65f), to, 0.55f), 0.78f}, {to, 0.5f}}, {.ends = 0.5f}); };
  // The forks are joined before the top is cut and the lumen carved. At the cut the wall is about
  // 0.2 thick, from a radius of 1.0 to one of nearly 0.8.
  list.Add("trachea", 700, [=] { return Windpipe({{WindpipeTop, 1.0f, 0.98f}, {{0, 145.2f, 1.3f}, 0.97f}, {{0, 142.6f, -0.5f}, 0.95f}, {{-0.05f, 140.0f, -1.55f}, 0.95f}, {{-0.2f, 137.9f, -1.8f}, 1.0f}}).Join(fork({-1.05f, 136.4f, -2.15f}), 0.25f).Join(fork({1.05f, 136.6f, -2.2f}), 0.25f).Carve(HalfSpace(WindpipeTop, WindpipeWay), 0.05f).Carve(WindpipeLumen(), 0.08f); }).Detail(0.09f).Painted(WindpipePaint).Sharp(22);
  list.Add("bronchus principalis dexter", 260, [] { return Windpipe({{{-0.65f, 137.0f, -2.05f}, 0.75f}, {{-1.15f, 136.2f, -2.2f}, 0.8f}, {{-1.75f, 135.2f, -2.4f}, 0.62f}}); }).Painted(WindpipePaint).Sharp(22);
  // The trachea's left fork ends inside this tube: its radius of 0.5 there is less than the 0.55
  // that the flat back leaves of 0.66. Moving either needs a look at the other.
  list.Add("bronchus principalis sinister", 320, [] { return Windpipe({{{0.0f, 137.5f, -2.0f}, 0.62f}, {{1.7f, 136.0f, -2.4f}, 0.66f}, {{3.9f, 134.4f, -3.0f}, 0.6f}}); }).Painted(WindpipePaint).Sharp(22);
  list.Add("bronchi lobares et segmentales dextri", 930, [] {
    const Vec upper{-4.6f, 136.7f, -2.7f}, middle{-5.6f, 132.0f, -1.5f}, lower{-4.9f, 130.6f, -4.0f};
    // The ways to the middle and lower lobe part at the same place, (-3.7, 132.6, -2.9), so they
    // join without a gap.
    return BronchialTree({{{-1.8f, 135.6f, -2.4f}, {-3.2f, 135.9f, -2.6f}, upper}, {{-1.75f, 135.3f, -2.4f}, {-2.6f, 133.9f, -2.7f}, {-3.7f, 132.6f, -2.9f}, middle}, {{-3.7f, 132.6f, -2.9f}, lower}},
                         {{upper, {-5.2f, 142.4f, -3.6f}}, {upper, {-8.3f, 138.2f, -6.2f}}, {upper, {-7.8f, 136.0f, 1.8f}}, {middle, {-9.2f, 129.2f, 2.2f}}, {middle, {-7.4f, 129.4f, 4.6f}}, {{-4.2f, 132.0f, -3.4f}, {-6.0f, 133.6f, -8.4f}},
                          {lower, {-4.9f, 125.6f, -6.8f}}, {lower, {-8.0f, 125.2f, -7.6f}}, {lower, {-11.0f, 125.4f, -3.4f}}, {lower, {-9.6f, 128.0f, -0.6f}}});
  });
  list.Add("bronchi lobares et segmentales sinistri", 930, [] {
    const Vec upper{5.4f, 134.8f, -2.2f}, tongue{7.0f, 133.3f, -1.5f}, lower{5.2f, 131.0f, -4.4f};
    // Two of the ways start at the last station of the left main bronchus, with a radius of 0.5
    // inside its 0.6. The one to `tongue` goes on from the upper lobe's.
    return BronchialTree({{{3.9f, 134.4f, -3.0f}, upper}, {upper, tongue}, {{3.9f, 134.4f, -3.0f}, lower}},
                         {{upper, {5.4f, 142.0f, -3.6f}}, {upper, {8.4f, 138.0f, -5.6f}}, {upper, {7.8f, 136.4f, 1.8f}}, {tongue, {10.3f, 132.2f, 0.9f}}, {tongue, {9.5f, 131.8f, 3.8f}}, {{4.6f, 132.6f, -3.8f}, {6.0f, 133.6f, -8.4f}},
                          {lower, {5.2f, 125.2f, -7.0f}}, {lower, {8.2f, 124.6f, -7.6f}}, {lower, {11.2f, 124.8f, -3.6f}}, {lower, {9.8f, 127.0f, -1.0f}}});
  });
});

}  // namespace
}  // namespace sample
