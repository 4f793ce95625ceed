// The skin of the whole body.
#include "body/landmarks.h"
#include "body/muscles/Softened.h"
#include "body/surface/Face.h"
#include "body/surface/HandsAndFeet.h"
#include "body/surface/Parts.h"
#include "body/surface/Skin.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

constexpr float MaleAreola = 1.15f, FemaleAreola = 1.75f;  // their radii
constexpr float MostBroader = 1.65f;                         // his shoulder than hers

// Its colour runs out softly, with small glands near the rim; the nipple itself is the darkest.
Paint WithAreola(Paint skin, Vec p, Vec nipple, float radius) {
  if (radius <= 0 || p.z < 4) return skin;
  const float off = glm::length(Vec2(p - nipple) * Vec2(0.92f, 1)) / radius;
  if (off > 1.4f) return skin;
  const float ragged = off + 0.07f * Noise(p / 0.3f, 51), areola = Smooth(1.12f, 0.72f, ragged);
  const float glands = areola * Smooth(0.4f, 0.6f, off) * Smooth(0.45f, 0.8f, Noise(p / 0.17f, 52));
  skin.colour = glm::mix(skin.colour, Colour("A86B57"), 0.72f * areola);
  skin.colour = glm::mix(skin.colour, Colour("8F5347"), 0.55f * Smooth(0.5f, 0.25f, off));
  skin.colour = glm::mix(skin.colour, Colour("C48E79"), 0.35f * glands);
  skin.height += 0.02f * glands;
  return skin;
}

// How near a place is to the nearest of these, 1 in its middle.
float Near(Vec p, std::initializer_list<std::pair<Vec, float>> places) {
  float sum = 0;
  for (const auto& [at, reach] : places) sum += std::exp(-glm::dot(p - at, p - at) / (reach * reach));
  return std::min(sum, 1.f);
}

// Redder where blood shines through and where the sun falls, paler and cooler where the skin is thin and hidden; darker
// at the scalp.
Paint SkinPaint(Vec q, Vec nipple, float areola) {
  const Vec p(std::abs(q.x), q.y, q.z);
  const auto near = [&](Vec at, float reach) { return std::exp(-glm::dot(p - at, p - at) / (reach * reach)); };
  // The trunk is pale; towards hands and feet the blood makes it rosier.
  const float trunk = Smooth(154, 138, p.y) * Smooth(52, 88, p.y) * Smooth(23, 12, p.x + 0.13f * (p.y - 126));
  const float ends = p.y < 60 ? Smooth(40, 4, p.y) : Smooth(104, 80, p.y) * Smooth(19, 22, p.x);
  Vec colour = glm::mix(Colour("E0B7A0"), Colour("D3A28B"), 0.5f + 0.8f * Clouds(p / 4.f, 3, 3));
  colour = glm::mix(glm::mix(colour, Colour("EAC8B3"), 0.45f * trunk), Colour("D69382"), 0.43f * ends);
  // Blood is spread unevenly, in patches as large as a hand.
  const float patches = Clouds(p / 8.f, 3, 17);
  colour = glm::mix(colour, patches > 0 ? Colour("D58F7C") : Colour("E6C7A6"), 0.24f * std::min(std::abs(patches) * 1.6f, 1.f));
  // And in small ones, which keep it from looking like wax.
  const float mottled = Clouds(p / 1.1f, 3, 61);
  colour = glm::mix(colour, mottled > 0 ? Colour("CB7F6C") : Colour("F2D3BB"), Mix(0.3f, 0.18f, Smooth(148, 153, p.y)) * std::min(std::abs(mottled), 1.f));
  const float blush = 0.15f * near({4.4f, 160.2f, 7.2f}, 2.4f) + 0.2f * near({0.5f, 160.8f, 11.4f}, 1.2f) + 0.4f * near({8.4f, 162, -1}, 2.3f) + 0.42f * near(Patella - Vec(0, 0.6f, -1), 4.8f) + 0.42f * near(Elbow + Vec(-0.5f, 0.4f, -3.2f), 4.5f) +
                      0.5f * near(Heel, 3.2f) + 0.25f * near(OuterMalleolus, 2) + 0.25f * near(InnerMalleolus, 2);
  colour = glm::mix(colour, Colour("C97F6A"), std::min(blush, 0.6f));
  const float sunny = Near(p, {{Shoulder + Vec(3, 2, 0), 7}, {{4, 141, 6}, 6}, {{5, 146, -8}, 6}, {ByElbow(2, -9, 0), 8}, {{25.5f, 97, -2}, 8}});
  const float hidden = Near(p, {{{17.2f, 127, -1}, 5}, {ByElbow(-2.5f, 2, 3), 3.5f}, {{4.5f, 76, 0}, 8}});
  colour = glm::mix(colour, Colour("C88E70"), 0.2f * sunny);
  colour = glm::mix(colour, Colour("DCBEA6"), 0.34f * hidden);
  // Where little light comes and the skin is damp.
  const float shaded = Near(p, {{{15.8f, 131.5f, -1}, 2.6f}, {{6.5f, 82.2f, -9.8f}, 2.6f}, {{3.2f, 82.6f, -8.5f}, 2.2f}, {{4.0f, 85, 6.5f}, 3.2f}, {{0, 107, 8.6f}, 0.8f}});
  colour = glm::mix(colour, Colour("B5796A"), 0.16f * shaded);
  // Where two folds lie against each other, and the seam of the scrotum, which runs on beneath the penis.
  const float cleft = std::exp(-p.x * p.x / 0.05f) * std::max(Smooth(80.5f, 82, p.y) * Smooth(87.2f, 86, p.y) * Smooth(1, 2, p.z) * Smooth(8.3f, 7.8f, p.z), Smooth(82, 84, p.y) * Smooth(97.5f, 92, p.y) * Smooth(-7, -8, p.z));
  colour = glm::mix(colour, Colour("A8695A"), 0.26f * cleft);
  // The jaw keeps the light from the neck.
  const float belowJaw = 152.2f + 0.42f * (7.5f - p.z) - p.y;
  colour *= glm::mix(Vec(1), Vec(0.80f, 0.70f, 0.66f), 0.25f * Smooth(0.2f, 1.4f, belowJaw) * Smooth(6.5f, 1.4f, belowJaw) * Smooth(-0.5f, 3.5f, p.z));
  return WithAreola(OnHandsAndFeet(p, {colour, Mix(0.0022f, 0.004f, Smooth(144, 148, p.y)) * Noise(p / 0.25f, 8)}), p, nipple, areola);
}

// Below the neck, hollows are darker and warmer, and where a bone or a muscle lifts the skin it is paler. Hands and feet
// have finer forms.
Paint Modelled(Paint skin, const Field& form, Vec p, Vec normal) {
  const float here = Smooth(150, 145, p.y) * Smooth(8, 13, p.y) * (std::abs(p.x) > 20 ? Smooth(86, 92, p.y) : 1);
  if (here <= 0) return skin;
  const float furrow = std::exp(-p.x * p.x / 6) * Smooth(136, 142, p.y) * Smooth(-3, -6, p.z);  // down the nape, which would look dirty
  // Looked at near and far, so that a shade has no end: it would look like a stroke of paint.
  const float fine = Bend(form, p, normal, 1.3f), all = (fine + Bend(form, p, normal, 2.1f) + Bend(form, p, normal, 3) + Bend(form, p, normal, 4)) / 4;
  const float hollow = Smooth(0.08f, -0.24f, all), ridge = Smooth(0.08f, 0.4f, fine);
  skin.colour = glm::mix(skin.colour, Colour("B06C58"), 0.42f * here * (1 - 0.8f * furrow) * hollow);
  skin.colour = glm::mix(skin.colour, Colour("F4D9C4"), 0.36f * here * ridge);
  return skin;
}

// Little light comes into the hollows of the ear, and its rims are redder where they are thin.
Paint WithEars(Paint skin, Vec q, Vec normal) {
  const Vec p(std::abs(q.x), q.y, q.z);
  static const Vec middle = InEar(0, 0, 0.3f);
  if (glm::distance(p, middle) > 4) return skin;
  static const Field ear = EarForm();
  const float on = Smooth(0.12f, 0, std::abs(ear(p))), bend = Bend(ear, p, q.x < 0 ? Mirror(normal) : normal, 0.28f);
  skin.colour = glm::mix(skin.colour, Colour("8E4A3A"), 0.6f * on * Smooth(0.02f, -0.5f, bend));
  skin.colour = glm::mix(skin.colour, Colour("F0C6AE"), 0.2f * on * Smooth(0.25f, 0.7f, bend));
  return skin;
}

Painter SkinPainter(Vec nipple, float areola, const Field& (*form)()) {
  return [=](Vec p, Vec normal, const FieldNode&) { return Modelled(SkinPaint(p, nipple, areola), form(), p, normal); };
}

// The skin of the sac is darker and finely wrinkled, that of the shaft rosier towards its tip; each runs out into the other.
Paint MaleSkinPaint(Vec p, Vec normal, const Field& shared) {
  Paint skin = Modelled(SkinPaint(p, Nipple, 0), shared, p, normal);
  const float shaft = PenisForm()(p), sac = Smooth(2.0f, -0.1f, ScrotumForm()(p)) * Smooth(-0.2f, 1.0f, shaft) * Smooth(88.5f, 84, p.y);
  const float soft = Clouds(p / 0.9f, 2, 3), fine = ScrotalFolds(p), tip = Smooth(0.4f, 0, shaft) * Smooth(84.5f, 79, p.y) * Smooth(7.4f, 8, p.z);
  const float vein = std::exp(-std::pow((p.x - 0.12f * Noise({0, p.y / 1.2f, 0}, 41)) / 0.14f, 2.f)) * Smooth(8.6f, 9.2f, p.z) * Smooth(83, 84.5f, p.y) * Smooth(88, 86.5f, p.y) * (1 - sac);
  skin.colour = glm::mix(skin.colour, Colour("C48D76"), (0.5f + 0.15f * soft) * sac);
  skin.colour = glm::mix(skin.colour, Colour("A87261"), 0.18f * sac * Smooth(0, -0.6f, fine));
  skin.colour = glm::mix(skin.colour, Colour("BFA09A"), 0.12f * vein);
  skin.colour = glm::mix(skin.colour, Colour("C68673"), (0.5f + 0.15f * soft) * tip);
  skin.height += 0.012f * fine * sac + 0.015f * vein;
  return skin;
}

Painter FacePainter(const Features& (*of)(), const Field& (*form)()) {
  return [=](Vec p, Vec normal, const FieldNode&) { return FacePaint(p, normal, Modelled(SkinPaint(p, Nipple, 0), form(), p, normal), of(), form()); };
}

}  // namespace

float Bend(const Field& form, Vec p, Vec normal, float reach) {
  const Vec aside = glm::normalize(glm::cross(normal, std::abs(normal.y) < 0.9f ? Vec(0, 1, 0) : Vec(1, 0, 0))) * reach, up = glm::cross(normal, aside);
  return ((form(p + aside) + form(p - aside) + form(p + up) + form(p - up)) / 4 - form(p)) / reach;
}

const Field& BodyForm() {
  // The thighs part below the pelvic floor.
  const Field betweenThighs = Sweep({{{0, 78.4f, -5.0f}, 0.7f, 1.6f}, {{0, 78.8f, 0.0f}, 0.75f, 1.7f}, {{0, 79.4f, 4.5f}, 1.1f, 1.9f}});
  static const Field form = TrunkForm().Join(LegForm(), 2.4f).Carve(betweenThighs, 1.2f).Join(FootForm(), 1.4f).Join(ArmForm(), 1.6f).Join(HandForm(), 1.0f).Join(NeckForm(), 1.6f).Join(HeadForm(), 1.5f).Symmetric(0.35f);
  return form;
}

// What lies close under the form: over it the skin swells a little. Over some bones there is room for a flat muscle, too.
static Field Bony() {
  static const std::pair<const char*, float> covers[] = {{"fibula", 0.15f}, {"mandibula", 0.46f}, {"clavicula", 0.58f}};
  const Field forehead = Ellipsoid({0, 167.6f, 6.9f}, {3.6f, 2.3f, 2.95f});
  std::vector<Field> near{forehead};
  for (const auto& [id, thickness] : covers) near.push_back(FieldOf(id).Grown(thickness));
  return JoinAll(near).Symmetric().Cached(0.3f);
}

Field PressedSmooth(const Field& body, const Field& where, float reach, float deepest, float highest) {
  constexpr float Soft = 2.5f;
  const Box box = where.Node()->Bounds();
  const auto smooth = std::make_shared<Softened>([=](Vec p) { return body(p * reach) / reach; }, Box{box.low / reach, box.high / reach});
  return body.Ridged([=](Vec p, float here) {
    const float share = Smooth(0, Soft, -where(p));
    if (share <= 0) return 0.f;
    const float off = here - smooth->At(p / reach) * reach;
    return share * (off < 0 && deepest > 0 ? deepest * std::tanh(off / deepest) : std::clamp(off, 0.f, highest));
  }, std::max(deepest, highest));
}

// From the ribs to the hip the waist is one line. The forearm beside it stays as it is.
static Field WithWaist(const Field& body) {
  return PressedSmooth(body, Ellipsoid({11.0f, 107.5f, 2.0f}, {6.5f, 17, 11}).Symmetric(), 4, 0.25f, 0.9f);
}

// From the cheek over the jaw to the chin the face goes over into one line.
static Field SmoothCheeks(const Field& head) {
  const Field cheeks = Tube({{5.6f, 157.5f, 1.5f}, {4.9f, 155.6f, 4.6f}, {3.6f, 154.6f, 6.8f}, {2.6f, 153.8f, 8.0f}}, 3.2f, 2.6f).Symmetric();
  return PressedSmooth(head, cheeks, 3, 0.25f, 0.3f);
}

// Collar bones, shoulder blades and the corner of the shoulder are softly covered.
static Field WithShoulders(const Field& body) {
  const Field collarBones = Tube({{1.5f, 143.0f, 4.4f}, {5.0f, 143.3f, 4.6f}, {8.0f, 143.6f, 3.8f}, {12.0f, 144.0f, 0.8f}, {16.0f, 143.8f, -1.8f}}, 4.4f);
  const Field back = Ellipsoid({0, 136, -11}, {17, 15, 8}).Join(Ellipsoid({0, 102, -10.5f}, {15, 8, 8})), corners = Ball(Shoulder + Vec(2.2f, 1.0f, 0), 7);
  const Field pit = Ellipsoid({0, 144.5f, 6.8f}, {1.5f, 1.5f, 1.4f});
  // Beside the neck the skin sweeps down in a hollow curve, and over the shoulder it rounds out.
  const Field besideNeck = Tube({{3.6f, 155.0f, -3.0f}, {5.6f, 151.5f, -2.6f}, {8.6f, 148.0f, -2.2f}, {12.5f, 145.6f, -2.2f}}, 4.6f);
  const Field throat = Tube({{0, 152.5f, 3.0f}, {0, 146.5f, 4.5f}}, 4.6f);
  const Field deltoid = Ellipsoid({17.6f, 139.2f, -0.4f}, {4.0f, 5.4f, 3.3f});
  const Field necked = PressedSmooth(body.Join(deltoid.Symmetric(), 2.6f), besideNeck.Join(throat, 3).Symmetric(), 4, 0.1f, 1.1f);
  const Field covered = PressedSmooth(PressedSmooth(necked, collarBones.Symmetric(), 2.5f, 0.12f, 0.8f), back, 2.5f, 0.12f, 0.8f);
  const Vec joint = AcromioclavicularJoint + Vec(0, 0.6f, 0.9f);  // its ligament lies right under the skin
  return PressedSmooth(covered, corners.Symmetric(), 4, 0.33f, 1.1f).Carve(pit, 2.6f).Ridged([=](Vec p) {
    p.x = std::abs(p.x);
    return 0.08f * std::exp(-glm::dot(p - joint, p - joint));
  }, 0.08f);
}

// Before anything shows through it.
static const Field& SkinAlone() {
  static const Field skin = [] {
    // Fat, where the belly goes over into the thighs, and from the mound between them down.
    const Field groins = Ellipsoid({5.8f, 85.6f, 3.0f}, {3.4f, 5.0f, 3.3f}, {0, 0, -25}).Symmetric(), mound = Ellipsoid({0, 88.3f, 4.1f}, {3.9f, 4.6f, 3.2f}, {-10, 0, 0}), overHip = Sweep({{{8.8f, 111, 0.2f}, 5.4f, 6.0f}, {{9.5f, 104.5f, 0.4f}, 6.1f, 6.4f}, {{10.1f, 98.5f, 0.4f}, 6.4f, 6.5f}, {{10.5f, 92, 0.2f}, 6.3f, 6.3f}, {{10.4f, 86, 0}, 5.4f, 5.4f}, {{10.2f, 80, 0}, 3.8f, 3.8f}}).Symmetric();
    const Field behindLobe = Capsule(InEar(0.45f, -2.1f, -0.7f), InEar(-0.25f, -2.3f, -0.65f), 0.5f).Symmetric();  // it has grown to the cheek
    const Field behindEar = Tube({InEar(-0.5f, 2.0f, -0.6f), InEar(-1.0f, 0.9f, -0.65f), InEar(-0.9f, -0.4f, -0.65f), InEar(-0.5f, -1.5f, -0.6f)}, 0.42f).Symmetric();  // no cleft
    const Field pocket = Capsule(InEar(0.2f, 2.2f, 0), InEar(0.7f, 1.95f, 0), 0.4f).Symmetric();  // shallow, below the ear's rim
    const Field belowEar = Capsule({4.75f, 158.4f, -3.1f}, {4.35f, 155.6f, -3.1f}, 1.2f, 1.1f).Symmetric();  // the neck begins softly there
    const Field body = WithSeat(WithThroat(BodyForm().Grown(0.06f))).Join(behindLobe, 1.0f).Join(behindEar, 0.5f).Join(pocket, 0.3f).Join(belowEar, 1.2f).Join(groins, 2.4f).Join(mound, 2.0f).Join(overHip, 2.4f).Join(Bony(), 0.6f);
    const Field groin = PressedSmooth(body, Ellipsoid({0, 86.5f, 3}, {13, 7, 9}), 1);
    const Field foreFoot = Ellipsoid(InFoot(1.4f, 3.6f, 11.0f), {5.2f, 2.2f, 3.0f});
    const Field joints = PressedSmooth(groin, foreFoot.Join(Ball(Elbow, 6.5f)).Symmetric(), 2, 0.3f, 0.6f);
    const Field backOfHand = Ellipsoid(InHand(-0.2f, -5.5f, -1.6f), {5.5f, 6, 3.6f}).Symmetric();
    const Field hands = PressedSmooth(joints, backOfHand, 1);
    // The bones of the ankle rise slowly out of the leg.
    const Field ankleBones = Capsule(InnerMalleolus + Vec(0.5f, 2.2f, 0.1f), ByAnkle(-0.75f, 8.0f, 0.3f), 1.05f, 1.3f).Join(Capsule(OuterMalleolus + Vec(-0.35f, 2.0f, 0), ByAnkle(1.9f, 6.0f, -0.5f), 1.2f, 1.3f));
    const Field ankles = PressedSmooth(hands.Join(ankleBones.Symmetric(), 1.0f), Ellipsoid(ByAnkle(0, 2.5f, -0.5f), {6, 9, 6.5f}).Symmetric(), 2, 0.06f, 0.35f);
    return WithContours(WithShoulders(WithWaist(SmoothCheeks(ankles))));
  }();
  return skin;
}

// Fat covers what lies beneath, as on a woman.
static const Field& PaddedSkin() {
  static const Field skin = WithMuscles(SkinAlone());
  return skin;
}

const Field& Skin() {
  const Field navel = Ellipsoid(Navel + Vec(0, 0.15f, 1.0f), {0.4f, 0.6f, 0.6f});
  static const Field skin = WithFlesh(PaddedSkin(), SkinAlone()).Carve(navel, 0.9f);
  return skin;
}

// For those that ask often.
static const Field& QuickSkin() {
  static const Field skin = Skin().Cached(0.35f, Grid::Smooth);
  return skin;
}

const Field& MaleSkin() {
  static const Field skin = ScrotumForm().Join(PenisForm(), 0.5f);
  return skin;
}

// What one sex alone has on the skin: the whole of that region with it, and how far it reaches. Its layer lies just above
// the shared skin, so that neither shows through the other, and dives into it at its border, aslant: a steep edge would
// catch the light, and a flat one would fray.
struct OfOneSex {
  static constexpr float Below = 0.16f, Deepest = 1.5f * Below;
  Field form, outline;
  float steepness = 1;  // at the border
  float above = 0.07f;
  Field Over(const Field& ground) const {
    return form.Ridged([outline = outline, steepness = steepness, above = above](Vec p) { return std::clamp(-steepness * outline(p), -Deepest, above); }, Deepest).Keep(outline.Grown(Deepest / steepness)).Carve(ground);
  }
};

// Where belly, hips and thighs of the woman have a skin of their own: from the breasts to the knees.
static float BesideHips(Vec p) { return std::max(p.y - 122.5f, 54 - p.y); }

// The skin of the belly runs out softly on the shaft, and that of the thighs on the sac; behind it, no cleft is left.
static const OfOneSex& MaleGroin() {
  static const OfOneSex groin = [] {
    constexpr float Blend = 2.2f;
    const Field behind = Tube({{0, 85.5f, 5.0f}, {0, 83.8f, 3.0f}, {0, 82.8f, 0.8f}, {0, 82.5f, -1.6f}}, 1.2f, 0.8f), mound = Ellipsoid({0, 88.4f, 4.7f}, {3.2f, 3.0f, 2.4f}, {-15, 0, 0});
    return OfOneSex{QuickSkin().Join(behind, 1.0f).Join(mound, Blend).Join(MaleSkin(), 0.9f), MaleSkin().Join(mound).Join(behind).Grown(Blend), 0.25f, 0.08f};
  }();
  return groin;
}

constexpr float BreastBlend = 1.2f;  // how softly they run into the chest

static Field BetweenArms() { return HalfSpace({16.5f, 126, 0}, {1, 0.13f, 0}).Keep(HalfSpace({-16.5f, 126, 0}, {-1, 0.13f, 0})); }

const Field& FemaleSkin() {
  static const Field skin = [] {
    constexpr float Cover = 0.3f, Highest = 2.8f;  // the fat over her muscles
    const Field &common = QuickSkin(), padded = PaddedSkin().Cached(0.35f, Grid::Smooth);
    // Over the ribs only in front: beside them are the arms.
    const Field belly = Sweep({{{0, 90, 0}, 19, 17}, {{0, 106, 0}, 19, 17}, {{0, 115, 4}, 16, 13}, {{0, 124, 8}, 13, 9}}, {.ends = 0.2f});
    const Field covered = padded.Keep(BetweenArms()).Ridged([](Vec p) { return Cover * Mix(Smooth(0, 5, p.z), 1, Smooth(100, 92, p.y)); }, Highest);  // it is still felt up there
    const Field soft = PressedSmooth(covered, belly, 3, 0.2f, 0.6f);
    const Field own = WithHipLine(PressedSmooth(WithHips(soft), Ellipsoid({0, 104, -9}, {18, 20, 8}), 3, 0.2f, 0.4f));
    return WithVulva(common.Ridged([=](Vec p, float here) {
      const float share = Smooth(0, 3, -BesideHips(p)) * Smooth(54, 64, p.y);
      if (share <= 0) return 0.f;
      const float higher = here - own(p);  // where it is not, the one runs out softly into the other
      return std::min(share * 0.5f * (higher + std::sqrt(higher * higher + 0.02f)), Highest);
    }, Highest));
  }();
  return skin;
}

// All that a woman's trunk shows. Her pieces of skin are cut out of this one form and lit as it, so no border is seen
// where they meet.
static const Field& FemaleTrunk() {
  static const Field trunk = FemaleSkin().Join(BreastForm().Symmetric(), BreastBlend);
  return trunk;
}

static const Field& QuickFemaleTrunk() {
  static const Field trunk = FemaleTrunk().Cached(0.35f, Grid::Smooth);
  return trunk;
}

static const OfOneSex& FemaleHips() {
  static const OfOneSex hips{FemaleTrunk(), Formula(BesideHips, {{-22, 52, -19}, {22, 124, 16}}), 0.12f, 0.12f};
  return hips;
}

// Within the body, where nobody sees it, her layer has a plain side.
static Field WithinHips() {
  const Field trunk = Sweep({{{0, 126.0f, -0.4f}, 12.5f, 8.0f}, {{0, 116.0f, -0.4f}, 12.5f, 8.0f}, {{0, 107.0f, -0.4f}, 12.0f, 7.2f}, {{0, 98.0f, -1.0f}, 13.2f, 7.2f}, {{0, 90.0f, -1.8f}, 13.0f, 7.0f}});
  const Field thigh = Sweep({{{9.2f, 92.0f, -1.2f}, 6.2f, 6.2f}, {{9.5f, 78.0f, -0.6f}, 6.0f, 6.4f}, {{9.2f, 62.0f, 0.0f}, 4.6f, 5.0f}, {{8.8f, 46.0f, 0.0f}, 3.4f, 3.6f}});
  return trunk.Join(thigh.Symmetric(), 2);
}

static Field HipsLayer() { return FemaleHips().Over(WithinHips()).Keep(BetweenArms()); }

static const OfOneSex& FemaleChest() {
  const Field beforeArm = HalfSpace({14.9f, 127, 3}, {0.8f, 0, -0.6f});
  static const OfOneSex chest{FemaleTrunk(), BreastForm().Grown(1.1f * BreastBlend).Keep(beforeArm), 0.25f, 0.18f};  // it ends over the skin of the belly
  return chest;
}

// Far enough below the shared skin that the layer has no thin places.
static Field WithinChest() { return QuickSkin().Grown(-1.8f); }

// His shoulders are broader, with more muscle on them; the skin that both share is as slender as hers. Towards neck, breastbone and elbow they run out into it.
static float Broader(Vec p, const Field& where) {
  struct Mass {
    Vec at, reach;
    float height;
  };
  static constexpr Mass masses[] = {{{23.5f, 133.5f, -2}, {9, 8, 8}, MostBroader}, {{14, 147, -3}, {5, 5, 6}, 0.7f}, {{9.5f, 134, 9}, {6, 5, 5}, 0.5f}};
  const float here = Smooth(0, 4, -where(p));
  if (here <= 0) return 0;
  float sum = 0;
  for (const Mass& mass : masses) {
    const Vec off = (p - mass.at) / mass.reach;
    sum += mass.height * std::exp(-glm::dot(off, off));
  }
  return here * std::min(sum, MostBroader);
}

// Between the muscles of his shoulder and arm are shallow furrows, and each swells. No furrow reaches the shared skin.
static float Muscled(Vec p) {
  struct Line {
    Field way;
    float height, width;
  };
  static const Line lines[] = {
      {Tube({{13.2f, 142.6f, 6.4f}, {15.6f, 138.2f, 4.9f}, {17.6f, 134.6f, 4.0f}, {20.6f, 130.6f, 2.8f}, {23.4f, 127.0f, 0.6f}}, 0.1f), -0.34f, 1.0f},  // before the deltoid
      {Tube({{16.6f, 136.8f, -9.0f}, {19.6f, 132.6f, -8.0f}, {22.6f, 128.8f, -6.0f}, {24.2f, 126.4f, -3.4f}}, 0.1f), -0.3f, 1.0f},  // and behind it
      {Tube({{19.0f, 130.0f, 3.0f}, {19.9f, 125.0f, 3.0f}, {20.4f, 121.5f, 2.6f}}, 0.3f), 0.26f, 1.5f},  // biceps
      {Tube({{20.6f, 131.0f, -8.0f}, {21.6f, 126.0f, -7.8f}, {21.8f, 122.5f, -7.2f}}, 0.3f), 0.24f, 1.5f},  // triceps
  };
  float sum = 0;
  for (const Line& line : lines) {
    const float off = line.way(p) / line.width;
    sum += off < 3 ? line.height * std::exp(-off * off) : 0;
  }
  return sum;
}

static const OfOneSex& MaleChest() {
  // The areola is a low cushion; on it stands the nipple.
  const auto relief = [](Vec p) {
    const float off = glm::length(Vec2(p - Nipple) * Vec2(0.92f, 1));
    return p.z < 4 ? 0.f : 0.06f * Smooth(1.2f * MaleAreola, 0.5f * MaleAreola, off) + 0.2f * Smooth(0.55f, 0.2f, off);
  };
  static const Field outline = Ellipsoid({16.5f, 134.5f, -0.5f}, {11, 14.5f, 12}).Join(Capsule(Nipple - Vec(0, 0, 3), Nipple + Vec(0, 0, 3), 3.2f), 3).Carve(Ellipsoid({16.9f, 123, -2.4f}, {2.4f, 8.5f, 5}), 1);
  static const OfOneSex chest{QuickSkin().Ridged([=](Vec p) { return relief(p) + std::max(Broader(p, outline) + Muscled(p) * Smooth(0, 3, -outline(p)), 0.f); }, 0.36f + MostBroader), outline, 0.2f, 0.08f};
  return chest;
}

// Within the body it has a plain side, as hers at the hips.
static Field WithinShoulder() { return Ellipsoid({7, 132, -1.5f}, {7.2f, 13, 7.5f}).Join(Capsule({15, 139.5f, -2.6f}, {20.3f, 118, -2.4f}, 2.2f), 2); }

// What the faces are modelled on; none of it is finer than the cells.
static const Field& HeadOfSexes() {
  static const Field head = Skin().Ridged(NeckHollows, DeepestNeckHollow).Cached(0.2f, Grid::Smooth);
  return head;
}

static const OfOneSex& FemaleFace() {
  static const OfOneSex face{FaceOfWoman(HeadOfSexes()), FaceOutline(), 0.4f};
  return face;
}

static const OfOneSex& MaleFace() {
  // His neck is thicker beside the larynx, and its own as far as that.
  constexpr float Thicker = 0.8f;
  static const Field head = FaceOutline(), throat = Ellipsoid({0, 151.4f, 0.2f}, {9.4f, 5.8f, 7.4f});
  static const OfOneSex face{FaceOfMan(HeadOfSexes()).Ridged([](Vec p) {
    const float neck = Smooth(155.2f, 152.2f, p.y + 0.4f * p.z) * Smooth(1, 3.5f, std::abs(p.x));
    return neck > 0 ? Thicker * neck * Smooth(0.3f, 3.2f, -std::min(head(p), throat(p))) : 0;
  }, Thicker), head.Join(throat, 1), 0.4f};
  return face;
}

// For the painter, who asks often.
static const Field& QuickFemaleFace() {
  static const Field face = FemaleFace().form.Cached(0.12f, Grid::Smooth);
  return face;
}
static const Field& QuickMaleFace() {
  static const Field face = MaleFace().form.Cached(0.12f, Grid::Smooth);
  return face;
}

// Their inner side is seen by nobody.
static Field Mask(const OfOneSex& face) {
  const Field ears = Capsule({8.3f, 164.5f, -1.2f}, {7.7f, 159.2f, -0.6f}, 0.9f).Symmetric();
  return face.Over(Ellipsoid({0, 161, 0}, {5.3f, 8.2f, 7}).Join(ears));
}

// What both sexes wear. It sinks where each has a face of its own, and has no features there.
static Field SharedSkin() {
  constexpr float Sunk = 0.8f;
  return PressedSmooth(Skin(), FaceOutline().Grown(-0.6f), 3, 1, 0.25f).Ridged(NeckHollows, DeepestNeckHollow).Ridged([outline = FaceOutline()](Vec p) {
    return p.y < 145 ? 0.f : -Sunk * Smooth(0, 1.1f, -outline(p) - FaceBorder(p));
  }, Sunk);
}

static Vec PointBelow(const Field& surface, Vec from, Vec to, float depth) {
  const Vec step = glm::normalize(to - from);
  Vec p = from;
  for (int i = 0; i < 200 && surface(p) + depth > 0.02f && glm::dot(to - p, step) > 0; ++i) p += step * std::max((surface(p) + depth) * 0.8f, 0.02f);
  return p;
}

Vec UnderForm(Vec at, float depth) { return BodyForm()(at) > -depth ? Onto(BodyForm(), at, -depth) : at; }
Vec FormPoint(Vec from, Vec to, float depth) { return PointBelow(BodyForm(), from, to, depth); }
Vec SkinPoint(Vec from, Vec to, float depth) { return PointBelow(Skin(), from, to, depth); }

namespace {

Field Details() {
  return Ball({8.2f, 162, -0.8f}, 3.6f).Join(Ball({0, 84, 3}, 4)).Join(Ball(Wrist + Vec(1, -9, 0), 13)).Join(Ball(ToeJoints(3)[2], 5.5f)).Join(Ball(Navel, 1.8f)).Symmetric();
}

// What is seen against the background when a head, a limb or the whole body fills the screen.
Field Outlines() {
  const Field nape = Ball({0, 153, -4}, 8).Carve(FaceOutline().Grown(-1.2f)), leg = Capsule(ByKnee(0.5f, 5, -1), Ankle, 9, 6), shoulder = Ball(Shoulder + Vec(2.6f, -2.4f, 0), 6.5f).Join(Capsule({5, 144, 3}, AcromioclavicularJoint, 3));
  return Details().Join(nape).Join(shoulder.Join(leg).Join(Ball(Elbow, 5)).Symmetric());
}

// The outer side of faces and hair: the inner one is seen by nobody.
Field OuterHead() { return Ball({0, 163, 0}, 30).Carve(Ellipsoid({0, 161, 0}, {5.6f, 8.5f, 7.3f})).Carve(Ellipsoid({0, 166.4f, -0.6f}, {6.6f, 7.4f, 8.4f})); }

// Eyes, nose and mouth.
Field Expression() { return Ellipsoid({3.3f, 164.5f, 8}, {2.7f, 2.5f, 3}).Symmetric().Join(Ellipsoid({0, 158.6f, 9.5f}, {3.3f, 3.2f, 3})); }

Field OuterHips() { return Block({0, 86, 0}, {20, 40, 20}, 1).Carve(WithinHips().Grown(0.4f)); }

const Shapes shapes([](ShapeList& list) {
  list.Add("cutis", 18600, [] { return SharedSkin(); })
      .Detail(0.3f)
      .Finer(Outlines, 0.7f)
      .Sharp(8)
      .SharpAt(Details)
      .Painted([paint = SkinPainter(Nipple, 0, QuickSkin)](Vec p, Vec normal, const FieldNode& body) { return WithShortHair(p, WithEars(paint(p, normal, body), p, normal)); });
  const auto face = [&](const char* id, const OfOneSex& (*which)(), const Features& (*features)(), const Field& (*quick)()) {
    list.Add(id, 4200, [=] { return Mask(which()); }).Detail(0.12f).Single().Finer(OuterHead, 0.95f).SharpAt(Expression).Sharp(20).LitAs([=] { return which().form; }).Painted(FacePainter(features, quick));
  };
  face("cutis faciei", FemaleFace, Woman, QuickFemaleFace);
  face("cutis faciei masculinae", MaleFace, Man, QuickMaleFace);
  const auto hair = [&](const char* id, size_t triangles, const OfOneSex& (*face)(), Field (*form)(const Field&), Field (*light)(const Field&), const Painter& painter) {
    list.Add(id, triangles, [=] { return form(face().form); }).Detail(0.25f).Single().Finer(OuterHead, 0.93f).Sharp(16, 1024 * 1024).SharpAt([] { return Field(); }).LitAs([=] { return light(face().form); }, 2).Painted(painter);
  };
  hair("capilli", 2480, FemaleFace, HairForm, HairLight, FacePainter(Woman, QuickFemaleFace));
  hair("capilli masculini", 1400, MaleFace, ShortHairForm, ShortHairLight, FacePainter(Man, QuickMaleFace));
  list.Add("cutis penis et scroti", 1900, [] { return MaleGroin().Over(QuickSkin().Grown(-OfOneSex::Below)); }).Detail(0.12f).Single().Sharp(20).LitAs([] { return MaleGroin().form; }).Painted([](Vec p, Vec normal, const FieldNode&) { return MaleSkinPaint(p, normal, QuickSkin()); });
  list.Add("cutis mammae masculinae", 620, [] { return MaleChest().Over(WithinShoulder()); }).Detail(0.2f).Single().Finer([] { return Block({16, 134, 0}, {20, 20, 20}, 1).Carve(WithinShoulder().Grown(0.4f)); }, 0.93f).SharpAt([] { return Ball(Nipple, 2); }).Sharp(6).LitAs([] { return MaleChest().form; }).Painted(SkinPainter(Nipple, MaleAreola, QuickSkin));
  list.Add("cutis coxae", 2900, [] { return HipsLayer(); }).Detail(0.3f).Single().Finer(OuterHips, 0.95f).SharpAt([] { return Ellipsoid({0, 84.5f, 4}, {3, 5, 5}); }).Sharp(5).LitAs([] { return FemaleHips().form; }).Painted(SkinPainter(Nipple, 0, QuickFemaleTrunk));
  list.Add("cutis mammae", 850, [] { return FemaleChest().Over(WithinChest()); }).Detail(0.12f).Single().Finer([] { return Ball({9, 128, 8}, 16).Carve(WithinChest().Grown(0.4f)); }, 0.93f).SharpAt([] { return Ball(FemaleNipple, 2.5f); }).Sharp(6).LitAs([] { return FemaleChest().form; }).Painted(SkinPainter(FemaleNipple, FemaleAreola, QuickFemaleTrunk));
});

}  // namespace
}  // namespace sample
