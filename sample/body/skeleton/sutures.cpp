// The bones of the skull: the whole, cut along its sutures, so that they fit.
#include "body/landmarks.h"
#include "body/skeleton/Hollows.h"
#include "body/skeleton/Skull.h"
#include "body/skeleton/Teeth.h"
#include "sculpt/Shape.h"

#include <set>

namespace sample {
namespace {

using namespace mark;

// Each bone takes what lies in its region and in no earlier one. Regions are given for the left half, by functions that are
// negative inside and grow about as fast as the distance.
struct Region {
  float (*outside)(Vec);
  Box box;
};

float Plane(Vec p, Vec through, Vec outward) { return glm::dot(p - through, glm::normalize(outward)); }

// Inside all of these, with round edges.
float Rounded(std::initializer_list<float> sides, float radius) {
  float out = -1e6f;
  for (float side : sides) {
    const float melt = std::max(radius - std::abs(out - side), 0.f);
    out = std::max(out, side) + melt * melt * 0.25f / radius;
  }
  return out;
}

// Most sutures run in gentle waves, those of the vault in and out.
float Waves(Vec p) { return 0.05f * Noise(p / 0.8f, 7); }
float Zigzag(Vec p) { return 0.1f * Noise(p / 1.1f, 3); }  // what is finer is painted

float Coronal(Vec p) { return Plane(p, {0, 174.0f, 1.6f}, {0, 0.336f, 0.942f}) + Zigzag(p); }                 // grows forwards
float Lambdoid(Vec p) { return Plane(p, {0, 170.4f, -7.7f}, {0.7f, 0.67f, 0.28f}) + Zigzag(p); }             // grows upwards
float OrbitAxis(float z) { return 1.4f + 0.29f * (z - 2.7f); }
// Under the brow: the roof of the orbit belongs to the frontal bone, its walls do not. Grows downwards.
float BelowBrow(Vec p) {
  const float axis = OrbitAxis(p.z);
  const float height = p.x > axis ? 163.65f + 0.48f * (p.x - axis) : std::min(163.65f + 1.1f * (axis - p.x), 164.72f + 0.2f * Smooth(1.2f, 0.2f, p.x) - 1.1f * std::max(p.x - 1.0f, 0.f));
  return (height - p.y) * 0.85f + Waves(p);
}

// The orbit's floor belongs to the upper jaw, as far back as the wall that closes it. Grows upwards.
float AboveFloor(Vec p) {
  const float aside = p.x - OrbitAxis(p.z);
  return (p.y - std::min(163.65f - (aside < 0 ? -1.0f : 0.75f) * aside, 162.7f)) * 0.85f + Waves(p);
}

float Zygomatic(Vec p) {
  const float jaw = Plane(p, {4.0f, 160.9f, 7.3f}, {-0.8f, -0.55f, -0.35f}) + Waves(p);  // from the middle of the orbit's rim down to the molars
  const float arch = Plane(p, {6.5f, 161.3f, 3.7f}, {0, -0.5f, -0.87f});     // half way along the arch
  const float inside = Plane(p, {4.7f, 163.4f, 4.9f}, {-0.55f, 0, -0.83f});  // in the orbit, against the sphenoid
  const float beside = 3.0f - p.x;                                           // high beside the nose the first plane has passed the middle of the face
  return std::max({jaw, arch, -BelowBrow(p), inside, beside});
}
float Nasal(Vec p) {
  const float side = p.x - 0.5f - 0.17f * std::max(164.2f - p.y, 0.f);
  return std::max({side, -BelowBrow(p), Plane(p, {0, 164.8f, 8.25f}, {0, -0.2f, -0.97f}), 161.5f - p.y});
}
float Lacrimal(Vec p) {
  const float front = Plane(p, {1.3f, 163.4f, 8.05f}, {0, 0.12f, 1}), back = Plane(p, {1.3f, 163.4f, 7.1f}, {0, 0.05f, -1});
  return Rounded({std::abs(p.x - 1.35f) - 0.45f, front, back, 162.62f - p.y, -BelowBrow(p)}, 0.25f) + Waves(p) * 0.6f;
}
// Its place, which the neighbours leave free: the bone itself is modelled in ethmoid.cpp.
float Ethmoid(Vec p) {
  const float top = p.y - 165.82f + 0.9f * Smooth(1.0f, 1.5f, p.x);  // the frontal bone covers its air cells
  const float front = std::max(p.z - 7.95f, std::min(p.x - 0.6f, p.z - 7.5f));  // the lacrimal bone goes on from there
  const float labyrinth = Rounded({p.x - 1.75f, front, 3.95f - p.z, -AboveFloor(p), 162.2f - p.y, top}, 0.35f);
  const float sieve = Rounded({p.x - 0.6f, std::abs(p.z - 5.9f) - 1.58f, std::abs(p.y - 166.3f) - 1.2f}, 0.25f);
  return std::min(labyrinth, sieve);
}
float Palatine(Vec p) {
  // An L: the back of the palate, and a thin plate that rises from its outer border beside the nose; a knob fills the corner behind.
  const float suture = p.z - 4.55f + 0.12f * p.x, behind = 3.1f - p.z;
  const float palate = Rounded({Plane(p, {2.22f, 159.8f, 3.8f}, {1, 0, 0.4f}), suture, behind, p.y - 160.05f, 158.85f - p.y}, 0.2f);
  const float wall = Rounded({p.x - 1.42f - 0.1f * std::max(160.6f - p.y, 0.f), 0.7f - p.x, suture, behind, p.y - 162.05f, 159.5f - p.y}, 0.15f);
  const float knob = glm::length(p - Vec(1.75f, 159.55f, 3.5f)) - 0.48f;
  return std::min({palate, wall, std::max(knob, 158.7f - p.y)}) + 0.5f * Waves(p);
}
float Maxillary(Vec p) {
  // Above the last molar it ends against the palatine and sphenoid bones.
  const float lower = Mix(3.35f, 1.8f, Smooth(2.0f, 2.5f, p.x) * Smooth(159.8f, 159.2f, p.y));
  const float behind = Mix(lower, 4.8f, Smooth(1.8f, 1.4f, p.x) * Smooth(161.7f, 162.1f, p.y));  // above the nose the sphenoid's body lies there
  const float body = Rounded({AboveFloor(p), behind - p.z, std::min({p.x - 3.9f, 5.4f - p.z, p.y - 161.2f})}, 0.5f);
  const float underLacrimal = 7.7f - 0.6f * Smooth(162.9f, 162.6f, p.y);  // it closes the wall of the orbit there
  const float process = std::max({p.x - 2.1f, 0.4f - p.x, -BelowBrow(p), std::min(7.95f - p.z, std::max(underLacrimal - p.z, 0.9f - p.x))});
  return std::min(body, process);
}
// Between the petrous part and the occipital bone, through the jugular opening. Grows backwards.
// Above the clivus, the petrous part keeps its tip.
float BehindPetrous(Vec p) { return Plane(p, {4.4f, 161, -3.5f}, {-0.815f, 0, -0.58f}) + Waves(p) * 1.5f - 0.65f * Smooth(162.4f, 162.7f, p.y) * Smooth(1.49f, 1.59f, p.x) * Smooth(3.2f, 2.6f, p.x); }
float Temporal(Vec p) {
  // The squama's border is an arc that falls off slowly to the back.
  const float along = (p.z + 0.2f) / (p.z > -0.2f ? 3.5f : 4.9f), up = (p.y - 162.3f) / 4.4f;
  const float arc = (std::sqrt(up * up + along * along) - 1) * 4.0f + Waves(p) * 1.5f;
  const float mastoid = Rounded({p.y - 162.8f - Waves(p), -p.z - 5.6f, p.z - 1.5f}, 0.8f);
  const float process = std::max({5.55f - p.x, p.y - 163.0f, p.z - 4.6f});
  // Seen from below, the sphenoid's great wing reaches back to its spine, between the socket of the jaw and the petrous part. The
  // socket is the temporal bone's alone, with the tubercle before it.
  const float beforeSocket = 1.1f * std::clamp(p.z - 2.6f, 0.f, 0.85f);
  const float wing = Mix(3.0f, 3.75f + 0.12f * std::clamp(p.z - 0.2f, 0.f, 2.4f) + beforeSocket, Smooth(160.0f, 160.6f, p.y)) + Waves(p);
  const float ridgeEnd = 5.05f * Smooth(165.2f, 165.5f, p.y) * Smooth(1.2f, 1.6f, p.z);  // the ridge on the inner side is the sphenoid's
  const float side = std::max(std::min({arc, mastoid, process}), (std::max(Mix(wing, 3.9f, Smooth(162.7f, 164, p.y)), ridgeEnd) - p.x) * 0.85f);
  // The petrous part tapers towards the middle, between the sphenoid and the occipital bone.
  const float ridge = Mix(163.0f, 164.8f, Smooth(1.2f, 2.2f, p.x));
  const float pyramid = std::max({p.y - ridge, 159.4f - p.y, -4.4f - p.z, Plane(p, {2.7f, 161, 0.37f}, {0.15f, 0, 0.99f}) + Waves(p), p.x - 5.5f});
  const float occipital = BehindPetrous(p);
  const float condyle = 1.25f - glm::length(p - Vec(1.65f, 159.2f, -1.0f));  // the occipital bone's
  return std::max({std::min(side, pyramid), occipital, condyle});
}
float Occipital(Vec p) {
  const float squama = std::max(Lambdoid(p), p.z + 3.0f);
  const float clivus = Plane(p, {0, 161.0f, 0.95f}, {0, 0.7f, 0.72f});
  return std::min(squama, std::max({p.y - 162.6f, clivus, p.x - 5.5f, p.z - 1.1f, -BehindPetrous(p)}));
}
float Frontal(Vec p) {
  const float floor = std::max({p.x - 4.6f - 0.6f * std::max(p.y - 165.2f, 0.f), p.y - 166.8f, 2.6f - p.z});  // under the brain it reaches further back, to the sphenoid's small wings
  const float wings = Plane(p, {0, 165.5f, 4.1f - 0.2f * std::min(p.x, 4.8f)}, {0, -0.5f, -0.86f});
  // It reaches in between the sphenoid's wings, as far as the fissure. The small one runs out on the ridge above.
  const float outwards = p.x - 3.3f, above = p.y - 164.7f - 0.55f * outwards, half = 0.14f + 0.22f * outwards;
  const float between = std::max({-above - half, std::min(above - half, std::max(3.95f - p.x, wings)), -outwards, 0.6f - p.z});
  const float notch = std::max({p.x - 0.62f, p.z - 4.36f, p.y - 167});  // in the middle the sphenoid reaches the ethmoid bone
  return std::max({std::min(-Coronal(p), floor), BelowBrow(p), std::min(wings, between), -notch});
}
float Sphenoidal(Vec p) {
  // Behind the pituitary's seat it ends at the clivus; at the temple only a narrow wing shows.
  const float middle = -0.7f * Smooth(161.4f, 162.2f, p.y), temple = 0.5f + 2.0f * Smooth(162.8f, 164, p.y) - 0.8f * Smooth(165.0f, 165.4f, p.y) * Smooth(5.3f, 5.0f, p.x);
  const float back = Mix(middle, temple, Smooth(3.7f, 4.2f, p.x));
  const float arched = 0.35f * std::min((p.z - 3.9f) * (p.z - 3.9f), 2.f) * Smooth(4.4f, 5.2f, p.x);
  const float ridge = 0.9f * Smooth(5.1f, 4.7f, p.x);  // between the front and the middle part of the skull's floor
  const float front = Mix(5.6f, 4.0f, Smooth(2.0f, 1.6f, p.x) * Smooth(163.2f, 162.7f, p.y));  // above the nose the ethmoid bone goes on
  return Rounded({Plane(p, {0, 166.1f, 4}, {0, 1, -0.25f}) + arched - ridge + Waves(p), back - p.z, p.z - front}, 0.4f);
}
float Parietal(Vec p) { return std::max(162.6f - p.y, -p.x); }

enum Bone { ZygomaticBone, NasalBone, LacrimalBone, EthmoidBone, PalatineBone, MaxillaBone, TemporalBone, OccipitalBone, FrontalBone, SphenoidBone, ParietalBone };
const Region Regions[] = {{Zygomatic, {{3, 158.5f, 3}, {8, 166, 9}}},
                          {Nasal, {{0, 161.5f, 8}, {1.5f, 165.5f, 11}}},
                          {Lacrimal, {{0.8f, 162, 6.9f}, {1.9f, 165, 8.4f}}},
                          {Ethmoid, {{0, 162, 3.6f}, {1.9f, 167.2f, 8.1f}}},
                          {Palatine, {{0, 158.6f, 2.6f}, {2.8f, 162.2f, 4.7f}}},
                          {Maxillary, {{0, 156.5f, 1.7f}, {5.8f, 165, 10.5f}}},
                          {Temporal, {{1, 157, -6.2f}, {8, 167.2f, 5}}},
                          {Occipital, {{0, 158, -10}, {7, 171.5f, 2.2f}}},
                          {Frontal, {{0, 163.5f, 1}, {7, 175, 11}}},
                          {Sphenoidal, {{0, 158, -0.8f}, {7, 167.2f, 5.8f}}},
                          {Parietal, {{0, 162.4f, -9.5f}, {8, 175, 6}}}};

// The joints of those that make the skull's outer face are painted, and need no groove.
bool IsOutside(Bone bone) {
  static const std::set<Bone> outside = {FrontalBone, ParietalBone, OccipitalBone, SphenoidBone, ZygomaticBone, MaxillaBone, NasalBone};
  return outside.contains(bone);
}

// One bone out of the whole. A suture is the groove between two rounded edges; underneath the bones overlap by a hair, so that
// no light falls through. A gap would tear thin edges where bones meet at a sharp angle.
class Piece : public FieldNode {
public:
  Piece(FieldPtr whole, Bone bone, bool bothHalves) : _whole(std::move(whole)), _bone(bone), _bothHalves(bothHalves) {
    for (int i = 0; i < bone; ++i) _earlier.push_back(Bone(i));
  }

  float At(Vec p) const override {
    const float body = _whole->At(p);
    if (body > 0.6f) return body;
    const float beyond = Beyond(p) - (IsOutside(_bone) ? 0.05f : 0.006f);
    const float melt = std::max(Blend - std::abs(body - beyond), 0.f);
    return std::max(body, beyond) + melt * melt * 0.25f / Blend;
  }
  Box Bounds() const override {
    Box box = Regions[_bone].box;
    if (_bothHalves) box.low.x = -box.high.x;
    return box;
  }
  float Thinnest() const override { return _whole->Thinnest(); }

  FieldPtr Near(Vec centre, float radius, float reach) const override {
    const auto simpler = _whole->Near(centre, radius, reach);
    const FieldPtr& whole = simpler ? simpler : _whole;
    const float far = radius * 1.6f + reach + 0.2f;
    if (Beyond(centre) < -far) return whole;  // no suture is near
    auto piece = std::make_shared<Piece>(*this);
    piece->_whole = whole;
    std::erase_if(piece->_earlier, [&, p = Half(centre)](Bone b) { return Regions[b].outside(p) > far; });
    return piece;
  }

  float Beyond(Vec at) const {
    const Vec p = Half(at);
    float d = Regions[_bone].outside(p);
    for (Bone earlier : _earlier) d = std::max(d, -Regions[earlier].outside(p));
    return _bothHalves ? d : std::max(d, -p.x);
  }

private:
  static constexpr float Blend = 0.075f;

  Vec Half(Vec p) const { return _bothHalves ? Vec(std::abs(p.x), p.y, p.z) : p; }

  FieldPtr _whole;
  Bone _bone;
  bool _bothHalves;  // in the middle of the body; otherwise only the left one
  std::vector<Bone> _earlier;
};

Field Cut(Bone bone, bool bothHalves = false) { return Field(std::make_shared<Piece>(WholeSkull().Node(), bone, bothHalves)); }

// Both parietal bones wear the same picture, and a line to and fro would be a chain of hearts. So it runs straight, and short
// teeth cross it.
float SagittalLine(Vec p) {
  constexpr float Between = 0.19f;
  const float along = 8 * std::atan2(p.y - 166, p.z + 1) / Between, tooth = std::floor(along);
  const auto chance = [&](int which) { return std::clamp(0.5f + 0.9f * Noise({7.3f * tooth, 0.4f, 0.7f}, which), 0.f, 1.f); };
  const float off = Between * std::abs(along - tooth - 0.25f - 0.5f * chance(14)), reach = 0.07f + 0.11f * chance(15);
  return std::max(1 - Smooth(0.015f, 0.045f, p.x), (1 - Smooth(0.02f, 0.05f, off)) * Smooth(reach, reach - 0.05f, p.x));
}

// The bones of the vault are dovetailed: too finely for the surface, so the line is painted to and fro across the joint.
Painter VaultPainter() {
  static constexpr float Near = 0.4f;
  return [bone = InHollows("os frontale", PainterFor("bone"))](Vec at, Vec normal, const FieldNode& body) {
    Paint paint = bone(at, normal, body);
    const Vec p(std::abs(at.x), at.y, at.z);
    if (glm::dot(normal, p - Vec(0, 166, -1)) < 0) return paint;  // smooth on the inner side
    const float coronal = p.y > 166.3f ? Coronal(p) : 1, lambdoid = p.z < -4 && p.y > 163.3f ? Lambdoid(p) : 1;
    const float sagittal = coronal < 0 && lambdoid > 0 && p.y > 168 ? p.x - 0.05f : 1;
    float joint = coronal;
    for (float d : {lambdoid, sagittal}) joint = std::abs(d) < std::abs(joint) ? d : joint;
    const float scale = Regions[TemporalBone].outside(p);  // whose border is bevelled and smooth
    if (std::min(std::abs(joint), std::abs(scale)) > Near) return paint;
    const float teeth = 0.26f * Noise(p / 0.27f, 12) + 0.1f * Noise(p / 0.13f, 13);
    const float line = std::abs(sagittal) <= Near && joint == sagittal ? SagittalLine(p) : 1 - Smooth(0.02f, 0.075f, std::min(std::abs(joint - teeth), std::abs(scale) + 0.02f));
    paint.colour = glm::mix(paint.colour, Colour("6E4E34"), 0.75f * line);
    paint.height -= 0.02f * line;
    return paint;
  };
}

// The bones of the face meet in hairlines.
Painter FacePainter(const std::string& id, Bone bone, bool bothHalves = false) {
  return [plain = InHollows(id, PainterFor("bone")), piece = Piece(nullptr, bone, bothHalves)](Vec p, Vec normal, const FieldNode& body) {
    Paint paint = plain(p, normal, body);
    const float line = Smooth(-0.045f, 0, piece.Beyond(p) + 0.006f * Noise(p / 0.3f, 12));
    paint.colour = glm::mix(paint.colour, Colour("6E4E34"), 0.6f * line);
    return paint;
  };
}

// The groove between two bones is lit as if it were none: the painted line tells enough.
Field Unparted() {
  static const Field skull = WholeSkull().Cached(0.12f, Grid::Smooth);
  return skull;
}

// The vault is seen from outside, and its outline shows every corner.
Field OuterFace() { return Ball({0, 166, 0}, 15).Carve(BrainRoom().Grown(0.3f)); }

// Behind the eardrum, with the attic for malleus and incus and the niche of the stapes. The facial nerve runs in its inner wall.
Field TympanicCavity() {
  return JoinAll({Ellipsoid(Eardrum + Vec(-0.05f, 0.03f, 0.03f), {0.27f, 0.48f, 0.37f}), Ellipsoid(Eardrum + Vec(-0.12f, 0.4f, -0.04f), {0.19f, 0.24f, 0.38f}), Ellipsoid(Eardrum + Vec(-0.33f, 0.01f, -0.19f), {0.25f, 0.09f, 0.17f})}, 0.06f);
}

const Shapes shapes([](ShapeList& list) {
  constexpr float Fine = 0.13f;
  list.Add("os frontale", 3440, [] { return Cut(FrontalBone, true); }).Detail(Fine).Finer(OuterFace, 0.8f).LitAs(Unparted, 0.06f).Painted(VaultPainter());
  list.Add("os parietale", 1780, [] { return Cut(ParietalBone); }).Detail(Fine).Finer(OuterFace, 0.8f).LitAs(Unparted, 0.06f).Painted(VaultPainter());
  list.Add("os occipitale", 2820, [] { return Cut(OccipitalBone, true); }).Detail(Fine).Finer(OuterFace, 0.8f).LitAs(Unparted, 0.06f).Painted(VaultPainter());
  list.Add("os temporale", 2920, [] {
    const Field roof = Ellipsoid(Eardrum + Vec(-0.27f, 0.52f, -0.1f), {0.36f, 0.3f, 0.6f});  // over the small bones of the ear
    return Cut(TemporalBone).Join(roof, 0.25f).Carve(TympanicCavity(), 0.03f);
  }).Detail(0.1f).LitAs(Unparted, 0.06f).Painted(FacePainter("os temporale", TemporalBone));
  list.Add("os sphenoidale", 2500, [] {
    // The front of its body: a crest between the openings of its two air cells, behind the ethmoid bone.
    const Field front = Ellipsoid({0, 164.0f, 3.8f}, {1.0f, 1.4f, 0.42f}).Join(Capsule({0, 163.0f, 4.15f}, {0, 164.9f, 4.15f}, 0.12f), 0.2f).Carve(Ellipsoid({0.45f, 164.1f, 4.2f}, {0.18f, 0.26f, 0.35f}).Symmetric(), 0.08f);
    return Cut(SphenoidBone, true).Join(front, 0.15f);
  }).Detail(0.1f).LitAs(Unparted, 0.06f).Painted(FacePainter("os sphenoidale", SphenoidBone, true));
  list.Add("maxilla", 3150, [] {
    // Beside the nose only the process itself: what the neighbours leave behind it would be shreds.
    const Field process = Sweep({{{1.7f, 160.0f, 8.4f}, 1.4f, 1.6f}, {{1.3f, 162.2f, 8.85f}, 0.95f, 1.1f}, {{1.1f, 163.4f, 8.65f}, 0.65f, 0.85f}, {{1.05f, 164.6f, 8.5f}, 0.75f, 0.85f}, {{1.05f, 165.8f, 8.5f}, 0.75f, 0.85f}}, {.ends = 0.6f, .square = 2.8f});
    return Cut(MaxillaBone).Keep(process.Join(HalfSpace({0, 162.9f, 0}, {0, 1, 0}), 0.2f), 0.08f).Carve(Sockets(true), 0.06f);
  }).Detail(0.08f).LitAs(Unparted, 0.06f).Painted(FacePainter("maxilla", MaxillaBone));
  list.Add("os zygomaticum", 1300, [] { return Cut(ZygomaticBone); }).Detail(0.08f).LitAs(Unparted, 0.06f).Painted(FacePainter("os zygomaticum", ZygomaticBone));
  list.Add("os nasale", 400, [] { return Cut(NasalBone).Keep(NasalBridge(0.46f), 0.1f); }).Detail(0.05f).LitAs(Unparted, 0.06f).Painted(FacePainter("os nasale", NasalBone));
  list.Add("os lacrimale", 260, [] {
    // A small thin plate in the orbit's wall. Before its crest, which ends below in a hook, lies the groove of the lacrimal sac.
    struct Line {
      float y, back, front;
    };
    std::vector<std::vector<Vec>> columns(7);
    std::vector<Vec> crest;
    const auto onWall = [](float y, float z, float deep) {
      Vec at(2.3f, y, z);
      while (at.x > 1 && WholeSkull()(at) > 0.01f) at.x -= std::max(0.7f * WholeSkull()(at), 0.01f);
      return at - Vec(deep, 0, 0);
    };
    for (const Line& l : {Line{164.45f, 7.2f, 7.95f}, {164.1f, 7.08f, 8.05f}, {163.7f, 7.1f, 8.02f}, {163.3f, 7.02f, 8.08f}, {162.95f, 7.12f, 8.0f}, {162.7f, 7.3f, 7.9f}}) {
      for (size_t i = 0; i < columns.size(); ++i) {
        const float along = float(i) / float(columns.size() - 1);
        columns[i].push_back(onWall(l.y, Mix(l.back, l.front, along), 0.06f + 0.12f * Smooth(0.5f, 0.72f, along)));
      }
      crest.push_back(onWall(l.y, Mix(l.back, l.front, 0.5f), 0.05f));
    }
    crest.push_back(onWall(162.62f, 7.85f, 0.04f));
    return Sheet(columns, {.thickness = 0.11f, .edge = 0.9f}).Join(Tube(crest, 0.045f, 0.06f), 0.06f);
  }).Detail(0.035f);
  list.Add("os palatinum", 650, [] {
    // Beside the nose it rises as a thin plate with a notch between two processes; the palate's free border is hollow on both sides
    // of the spine in the middle.
    const Field wall = Sheet({{{1.12f, 159.7f, 4.45f}, {1.08f, 160.8f, 4.45f}, {1.18f, 161.95f, 4.35f}}, {{1.2f, 159.7f, 4.05f}, {1.14f, 160.8f, 4.05f}, {1.2f, 161.85f, 4.0f}}, {{1.22f, 159.7f, 3.75f}, {1.16f, 160.6f, 3.75f}, {1.18f, 161.4f, 3.75f}}, {{1.24f, 159.7f, 3.25f}, {1.15f, 160.8f, 3.25f}, {1.08f, 161.8f, 3.3f}}}, {.thickness = 0.2f, .edge = 0.8f});
    const Field free = Ellipsoid({0.72f, 159.6f, 2.75f}, {0.6f, 0.9f, 0.62f});
    return Cut(PalatineBone).Keep(HalfSpace({0, 160.0f, 0}, {-0.2f, 1, 0}), 0.2f).Carve(free, 0.1f).Join(wall, 0.15f);
  }).Detail(0.06f);
  list.Add("vomer", 320, [] {
    // A ploughshare; two wings at its upper border embrace the sphenoid's beak.
    const Field share = Sheet(Finer({{{0, 160.05f, 8.6f}, {0, 160.95f, 6.4f}, {0, 161.75f, 4.6f}, {0, 162.2f, 3.3f}}, {{0, 159.97f, 8.5f}, {0, 160.4f, 6.2f}, {0, 160.7f, 4.5f}, {0, 161.1f, 3.45f}}, {{0, 159.92f, 8.3f}, {0, 159.9f, 6.0f}, {0, 159.88f, 4.4f}, {0, 159.9f, 3.15f}}}, 0.4f), {.thickness = 0.16f, .edge = 0.9f});
    const Field wing = Sheet({{{0, 162.0f, 4.3f}, {0, 162.2f, 3.2f}}, {{0.42f, 162.24f, 4.0f}, {0.48f, 162.34f, 3.3f}}}, {.thickness = 0.13f, .edge = 0.8f});
    return share.Join(wing.Symmetric(), 0.12f);
  }).Detail(0.06f);
  list.Add("concha nasalis inferior", 400, [] {
    // A scroll, thick and rough at its free border, pointed behind.
    const std::vector<std::vector<Vec>> rows = {{{1.08f, 160.95f, 7.9f}, {1.14f, 161.1f, 6.6f}, {1.14f, 161.05f, 5.2f}, {1.05f, 160.95f, 3.8f}}, {{0.88f, 161.15f, 7.85f}, {0.86f, 161.4f, 6.6f}, {0.85f, 161.35f, 5.2f}, {0.88f, 161.08f, 3.8f}}, {{0.64f, 161.1f, 7.75f}, {0.5f, 161.3f, 6.5f}, {0.5f, 161.25f, 5.1f}, {0.68f, 161.0f, 3.85f}}, {{0.52f, 160.85f, 7.6f}, {0.34f, 160.9f, 6.4f}, {0.34f, 160.9f, 5.2f}, {0.56f, 160.85f, 3.95f}},
                                                {{0.58f, 160.6f, 7.45f}, {0.42f, 160.5f, 6.4f}, {0.42f, 160.52f, 5.3f}, {0.6f, 160.7f, 4.0f}}, {{0.74f, 160.5f, 7.35f}, {0.68f, 160.36f, 6.4f}, {0.68f, 160.4f, 5.3f}, {0.74f, 160.64f, 4.1f}}};
    return Sheet(Finer(rows, 0.25f), {.thickness = 0.19f, .profile = [](float along, float across) { return (0.75f + 0.35f * across) * (1 - 0.3f * Smooth(0.85f, 1, along)); }}).Rough(0.025f, 0.3f, 5);
  }).Detail(0.06f);
});

}  // namespace

Field EthmoidPlace() {
  const Box& half = Regions[EthmoidBone].box;
  return Formula([](Vec p) { return Ethmoid({std::abs(p.x), p.y, p.z}); }, {{-half.high.x, half.low.y, half.low.z}, half.high});
}

Field PlaceOf(const std::string& bone) {
  static const std::map<std::string, Bone> bones = {{"os occipitale", OccipitalBone}, {"os sphenoidale", SphenoidBone}, {"os palatinum", PalatineBone}};
  const Piece piece(nullptr, bones.at(bone), true);
  return Formula([piece](Vec p) { return piece.Beyond(p); }, piece.Bounds());
}

}  // namespace sample
