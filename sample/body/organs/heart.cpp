// The chambers of the heart, its arteries and veins.
#include "body/organs/Heart.h"
#include "body/organs/Spaces.h"
#include "sculpt/Living.h"
#include "sculpt/Shape.h"
#include "sculpt/Stroke.h"

namespace sample {
namespace {

// Its lower wall rises backwards, so that the groove between the ventricles is seen from behind as well.
Field LeftVentricleForm() {
  const Field body = Sweep({{{2.3f, 130.1f, -0.6f}, 2.4f}, {{3.7f, 129.2f, 0.5f}, 2.95f}, {{5.2f, 127.95f, 2.2f}, 2.45f}, {{6.0f, 127.5f, 3.1f}, 1.6f}});
  const Field tip = Ellipsoid({5.5f, 127.85f, 2.55f}, {2.05f, 2.05f, 3.5f}, {26, 41, 0});  // blunt and without a waist
  return body.Join(tip, 0.8f).Join(Ellipsoid({1.2f, 129.7f, -0.9f}, {2.0f, 1.7f, 1.7f}), 1.0f);
}

Field RightVentricleForm() {
  const Field body = Sweep({{{-0.3f, 128.0f, 2.0f}, 2.3f}, {{1.4f, 128.0f, 3.0f}, 2.3f, 2.25f}, {{3.6f, 127.3f, 4.1f}, 1.75f, 1.7f}, {{4.7f, 127.0f, 4.4f}, 1.4f, 1.3f}, {{5.6f, 127.0f, 4.1f}, 0.8f}}, {.side = {0, 1, 0}});
  const Field way = Sweep({{{0.6f, 128.8f, 3.0f}, 2.2f}, {{1.4f, 131.0f, 3.7f}, 1.75f}, {{1.75f, 132.6f, 3.5f}, 1.4f}});  // to the pulmonary trunk
  const Field behind = Sweep({{{-0.1f, 127.8f, -0.6f}, 1.9f}, {{1.6f, 127.0f, 0.6f}, 2.0f}, {{3.4f, 126.5f, 2.4f}, 1.75f}, {{4.9f, 126.5f, 3.5f}, 1.2f}});
  return body.Join(way, 1.0f).Join(behind, 1.2f);
}

// The ventricles end in one even cone, over which the groove between them runs out.
float AtTip(Vec p) { return Smooth(5.4f, 1.6f, glm::distance(p, Vec(7.0f, 126.3f, 5.0f))); }

// The auricles lie around the great arteries like small ears with a notched border.
Field Auricle(const std::vector<Station>& stations, Vec side) {
  constexpr float Notches = 6.5f, Deep = 0.17f;
  return Sweep(stations, {.side = side, .profile = [](float angle, float along) {
    const float border = std::cos(angle), between = std::cos(3.14159265f * (along * Notches + (border > 0 ? 0.3f : 0.75f)));
    return 1 - Deep * std::pow(std::abs(between), 6.f) * border * border;
  }});
}

Field RightAtriumForm() {
  const Field body = Ellipsoid({-2.6f, 129.8f, 0.3f}, {2.2f, 3.5f, 2.7f}, {0, 0, -4});
  return body.Join(Auricle({{{-3.0f, 131.2f, 0.9f}, 2.0f, 1.1f}, {{-2.2f, 132.0f, 2.55f}, 1.8f, 0.65f}, {{-1.45f, 132.65f, 3.35f}, 1.3f, 0.42f}, {{-0.95f, 133.05f, 3.65f}, 0.75f, 0.3f}, {{-0.6f, 133.25f, 3.75f}, 0.35f, 0.22f}}, {0, 1, 0}), 0.8f);
}

Field LeftAtriumBody() { return Ellipsoid({0.85f, 132.3f, -1.9f}, {2.75f, 2.05f, 1.75f}, {8, 0, 6}); }
Field LeftAtriumForm() {
  return LeftAtriumBody().Join(Auricle({{{3.0f, 132.9f, -1.0f}, 1.3f, 1.0f}, {{4.35f, 133.15f, 0.7f}, 1.2f, 0.75f}, {{4.7f, 133.1f, 2.1f}, 1.05f, 0.52f}, {{4.45f, 132.95f, 3.1f}, 0.92f, 0.38f}, {{4.1f, 132.75f, 3.7f}, 0.65f, 0.27f}, {{3.85f, 132.6f, 4.0f}, 0.3f, 0.2f}}, {0, 1, 0}), 0.7f);
}

// The way of a vessel in the groove between two chambers; `beside` moves it to the left of that way, as seen from outside, where it leaves
// room for another.
std::vector<Vec> InGroove(Chamber a, Chamber b, std::vector<Vec> way, float beside = 0) {
  for (Vec& p : way) p = Heart().InGroove(a, b, p);
  const std::vector<Vec> middle = way;
  for (size_t i = 0; i < way.size(); ++i) {
    const Vec along = middle[std::min(i + 1, way.size() - 1)] - middle[std::max<size_t>(i, 1) - 1];
    const Vec left = glm::normalize(glm::cross(Slope(Heart().Whole(), middle[i]), along));
    way[i] = Onto(Heart().Whole(), middle[i] + left * beside, 0.06f);
  }
  return way;
}

// Over the flesh, away from the grooves.
std::vector<Vec> Over(std::vector<Vec> way) {
  for (Vec& p : way) p = Onto(Heart().Whole(), p, 0.05f);
  return way;
}

// Of artery and vein, from the middle of the groove that they share.
constexpr float BesideOther = 0.21f;

std::vector<Vec> From(Vec stem, std::vector<Vec> way) { return way.insert(way.begin(), stem), way; }

// Off the groove where the lower caval vein enters the heart.
std::vector<Vec> BesideCaval(std::vector<Vec> way) {
  const Field& vein = FieldOf("v. cava inferior");
  for (Vec& p : way)
    while (vein(p) < 0.2f) p = Onto(Heart().Whole(), p + Vec(0.15f, 0, 0.12f), 0.06f);
  return way;
}

// With more places between each two: where the heart is hollow, a straight way would leave it, and elsewhere it would run through the flesh.
std::vector<Vec> Closer(std::vector<Vec> way) {
  for (int round = 0; round < 2; ++round) {
    std::vector<Vec> closer{way.front()};
    for (size_t i = 1; i < way.size(); ++i) closer.insert(closer.end(), {Onto(Heart().Whole(), 0.5f * (way[i - 1] + way[i]), 0.06f), way[i]});
    way = closer;
  }
  return way;
}

// In the groove at the back, from the atria towards the tip.
std::vector<Vec> BehindVentricles(float beside) { return InGroove(RightVentricle, LeftVentricle, {{0.2f, 128.6f, -2.4f}, {1.6f, 127.8f, -2.1f}, {3.0f, 127.0f, -1.2f}, {4.3f, 126.2f, 0.3f}, {5.5f, 125.7f, 2.2f}}, beside); }

// Without the small corners that the places of a groove leave.
std::vector<Vec> Evened(std::vector<Vec> way, int rounds = 4) {
  constexpr float Lift = 0.06f;
  for (int round = 0; round < rounds; ++round) {
    const std::vector<Vec> rough = way;
    for (size_t i = 1; i + 1 < way.size(); ++i)
      if (std::abs(Heart().Whole()(rough[i])) < 0.2f) way[i] = Onto(Heart().Whole(), 0.5f * rough[i] + 0.25f * (rough[i - 1] + rough[i + 1]), Lift);
  }
  return way;
}

// A tube along such a way. Its end becomes thin and sinks into the flesh, where painted twigs go on.
std::vector<Station> Run(const std::vector<Vec>& way, float first, float last) {
  std::vector<Station> run;
  for (size_t i = 0; i < way.size(); ++i) run.push_back({way[i], Mix(first, last, float(i) / float(way.size() - 1))});
  return Finer(run, 0.3f);
}
std::vector<Station> RunningOut(std::vector<Vec> way, float first) {
  way = Evened(std::move(way));
  way.back() = Onto(Heart().Whole(), way.back(), -0.01f);
  return Run(way, first, 0.035f);
}

Field RightAtriumWithMouths();

// Drawn with one stroke. What lay on the heart does so still.
std::vector<Vec> Drawn(const std::vector<Vec>& way, float room) {
  constexpr float Step = 0.25f, Near = 0.25f, Lift = 0.06f;
  std::vector<Station> run;
  for (const Vec p : way) run.push_back({p, 1});
  std::vector<Vec> places;
  for (const Station& station : InEvenSteps(run, Step)) places.push_back(station.at);
  std::vector<float> rooms(places.size(), room);
  rooms.front() = rooms.back() = 0;
  std::vector<Vec> drawn = Stroke(places, rooms);
  for (Vec& p : drawn)
    if (std::abs(Heart().Whole()(p)) < Near) p = Onto(Heart().Whole(), p, Lift);
  return drawn;
}

// A branch first runs along with its stem and then bends off.
std::vector<Vec> Leaving(const std::vector<Vec>& stem, Vec at, std::vector<Vec> way) {
  constexpr size_t Together = 2;
  const size_t nearest = size_t(std::ranges::min_element(stem, {}, [&](Vec p) { return glm::distance(p, at); }) - stem.begin());
  way.insert(way.begin(), stem.begin() + long(std::max(nearest, Together) - Together), stem.begin() + long(nearest));
  return way;
}

Branches RightCoronary() {
  constexpr float Bends = 0.22f;
  std::vector<Vec> way = BesideCaval(InGroove(RightAtrium, RightVentricle, {{-1.1f, 131.2f, 4.0f}, {-1.4f, 129.6f, 4.0f}, {-1.6f, 127.8f, 3.4f}, {-1.8f, 126.8f, 1.8f}, {-1.3f, 126.9f, -0.2f}, {-1.0f, 127.8f, -1.5f}, {-0.8f, 128.8f, -2.2f}}));
  const Vec toFront = way[0], toBorder = way[2], turn = way.back();
  way = Closer(way);
  const std::vector<Vec> behind = Closer(BehindVentricles(-BesideOther));
  way.insert(way.end(), behind.begin(), behind.end());
  way = Drawn(From({-0.35f, 132.4f, 1.9f}, From({-0.6f, 132.1f, 2.7f}, way)), Bends);
  // Below, the atrium swells around the mouth of the caval vein.
  static const Field atrium = RightAtriumWithMouths();
  for (int round = 0; round < 8; ++round) {
    for (Vec& p : way)
      if (p.y < 130 && atrium(p) < 0.05f) p = Onto(atrium, p, 0.05f);
    const std::vector<Vec> rough = way;
    for (size_t i = 1; i + 1 < way.size(); ++i) way[i] = 0.5f * rough[i] + 0.25f * (rough[i - 1] + rough[i + 1]);
  }
  way.back() = Onto(Heart().Whole(), way.back(), -0.01f);
  const size_t last = size_t(std::ranges::min_element(way, {}, [&](Vec p) { return glm::distance(p, turn); }) - way.begin());
  std::vector<Station> stem;
  // It rises out of the aorta's wall with a wide mouth.
  constexpr float Mouth = 0.12f, Reach = 0.75f;
  const auto mouth = [](Vec p) { return Mouth * Smooth(Reach, 0, FieldOf("pars ascendens aortae")(p)); };
  for (size_t i = 0; i < way.size(); ++i) stem.push_back({way[i], mouth(way[i]) * Smooth(131.0f, 131.8f, way[i].y) + (i < last ? Mix(0.19f, 0.14f, float(i) / float(last)) : Mix(0.14f, 0.035f, float(i - last) / float(way.size() - 1 - last)))});
  return {stem, RunningOut(Drawn(Leaving(way, toBorder, Over({{-0.8f, 125.9f, 4.4f}, {1.6f, 125.6f, 5.4f}, {3.8f, 125.4f, 5.6f}})), Bends), 0.11f), RunningOut(Drawn(Leaving(way, toFront, Over({{0.1f, 130.2f, 5.0f}, {1.2f, 129.3f, 5.6f}})), Bends), 0.09f)};
}

Branches LeftCoronary() {
  const std::vector<Vec> down = InGroove(RightVentricle, LeftVentricle, {{2.9f, 132.4f, 2.6f}, {3.4f, 131.0f, 3.4f}, {4.3f, 129.4f, 4.3f}, {5.3f, 127.9f, 5.0f}, {6.3f, 126.5f, 5.4f}});
  const std::vector<Vec> around = From(down.front(), InGroove(LeftAtrium, LeftVentricle, {{4.5f, 131.7f, 1.8f}, {4.9f, 131.5f, 0.8f}, {5.0f, 131.3f, -0.3f}, {4.8f, 131.1f, -1.4f}, {4.2f, 130.9f, -2.4f}, {3.6f, 130.8f, -2.9f}}, -BesideOther));
  return {RunningOut(From({1.2f, 133.6f, 1.3f}, From({2.4f, 133.4f, 1.45f}, From({3.1f, 132.9f, 1.9f}, Closer(down)))), 0.2f), RunningOut(around, 0.16f),
          RunningOut(Closer(From(down[1], Over({{5.6f, 129.2f, 3.8f}, {6.9f, 127.4f, 4.2f}}))), 0.11f), RunningOut(Closer(From(around[3], Over({{5.7f, 129.9f, -0.2f}, {6.4f, 128.6f, 1.0f}, {7.0f, 127.2f, 2.5f}}))), 0.11f)};
}

Field Tubes(const Branches& branches) {
  std::vector<Field> tubes;
  for (const std::vector<Station>& run : branches) tubes.push_back(Sweep(run));
  return JoinAll(tubes, 0.08f);
}

// In the groove at the back; it sinks slowly into the wall of the right atrium.
std::vector<Vec> Sinus() {
  std::vector<Vec> way = InGroove(LeftAtrium, LeftVentricle, {{1.0f, 130.2f, -2.9f}, {0.2f, 129.8f, -2.7f}}, BesideOther);
  for (const auto& [at, lift] : {std::pair(Vec(-0.35f, 129.9f, -2.6f), -0.08f), std::pair(Vec(-0.9f, 129.95f, -2.5f), -0.16f)}) way.push_back(Onto(Heart().Whole(), at, lift));
  way.push_back({-1.2f, 130.1f, -1.75f});
  return way;
}
// There the great vein has come round the heart, and it begins as a spindle.
Vec SinusBegins() { return InGroove(LeftAtrium, LeftVentricle, {{2.1f, 130.6f, -3.05f}, {1.55f, 130.4f, -3.0f}, {1.0f, 130.2f, -2.9f}}, BesideOther)[1]; }
Branches CoronarySinus() {
  constexpr float Deep = -0.1f, Widths[] = {0.17f, 0.28f, 0.31f, 0.3f, 0.32f, 0.36f};
  std::vector<Station> run;
  for (Vec p : From(SinusBegins(), Sinus())) run.push_back({run.size() < 3 ? Onto(Heart().Whole(), p, Deep) : p, Widths[run.size()]});
  run = Finer(run, 0.3f);
  for (int round = 0; round < 6; ++round) {  // one soft bend into the atrium
    const std::vector<Station> rough = run;
    for (size_t i = 1; i + 1 < run.size(); ++i) run[i].at = 0.5f * rough[i].at + 0.25f * (rough[i - 1].at + rough[i + 1].at);
  }
  return {run};
}

// Up to it beside the artery between the ventricles.
Branches MiddleVein() {
  std::vector<Station> run = RunningOut(Closer(BehindVentricles(BesideOther)), 0.14f);
  const std::vector<Station> sinus = CoronarySinus().front();
  const Vec mouth = std::ranges::min_element(sinus, {}, [&](const Station& station) { return glm::distance(station.at, run.front().at); })->at;
  run.insert(run.begin(), {mouth, 0.15f});
  return {Finer(run, 0.3f)};
}

// It runs out into the four veins from the lungs.
Field LeftAtriumWithMouths() {
  constexpr float Wall = 0.13f, Reach = 0.75f;
  const Field veins = FieldOf("venae pulmonales").Join(FieldOf("venae pulmonales_CLONED"));
  return Heart().Part(LeftAtrium).Join(veins.Grown(Wall).Keep(LeftAtriumBody().Grown(Reach), 0.3f), 0.55f);
}

// Up beside the left artery's front branch, over the one that turns round the heart, and above it to the back.
Branches GreatVein() {
  std::vector<Vec> up = InGroove(RightVentricle, LeftVentricle, {{5.9f, 127.0f, 5.3f}, {5.5f, 127.55f, 5.15f}, {5.0f, 128.2f, 4.9f}, {4.2f, 129.4f, 4.3f}, {3.5f, 130.9f, 3.4f}}, -0.33f);
  const std::vector<Vec> around = Evened(InGroove(LeftAtrium, LeftVentricle, {{4.9f, 131.5f, 0.8f}, {5.0f, 131.3f, -0.3f}, {4.8f, 131.1f, -1.4f}, {4.2f, 130.9f, -2.4f}, {3.1f, 130.8f, -3.0f}}, BesideOther));
  up.insert(up.end(), {Onto(Heart().Whole(), {4.1f, 131.6f, 2.3f}, 0.35f), Onto(Heart().Whole(), {4.75f, 131.6f, 1.5f}, 0.22f)});
  const size_t turned = up.size();
  up.insert(up.end(), around.begin(), around.end());
  up.push_back(SinusBegins()), up.push_back(glm::mix(SinusBegins(), Sinus()[0], 0.4f));
  std::vector<Station> run;
  for (size_t i = 0; i < up.size(); ++i) run.push_back({up[i], i < turned ? Mix(0.04f, 0.12f, float(i) / float(turned)) : Mix(0.12f, 0.17f, float(i - turned) / float(up.size() - 1 - turned))});
  // Around the mouths of the pulmonary veins and the artery, and not through them.
  static const Field mouths = LeftAtriumWithMouths(), artery = Tubes(LeftCoronary());
  run = Finer(run, 0.4f);
  const auto giveWay = [&] {
    for (size_t i = 1; i + 2 < run.size(); ++i) {
      const float width = run[i].width;
      if (run[i].at.z < 0 && mouths(run[i].at) < 0.6f * width) run[i].at = Onto(mouths, run[i].at, 0.6f * width);
      if (artery(run[i].at) < width) run[i].at = Onto(artery, run[i].at, width);
    }
  };
  for (int round = 0; round < 3; ++round) {
    giveWay();
    const std::vector<Station> rough = run;
    for (size_t i = 1; i + 2 < run.size(); ++i) run[i].at = 0.5f * rough[i].at + 0.25f * (rough[i - 1].at + rough[i + 1].at);
  }
  giveWay();
  // Its beginning lies in the groove.
  for (Station& station : run)
    if (station.at.z > 3 && Heart().Whole()(station.at) > 0.06f) station.at = Onto(Heart().Whole(), station.at, 0.04f);
  run.front().at = Onto(Heart().Whole(), run.front().at, -0.03f);
  // It goes on in the sinus, which lies deeper.
  const std::vector<Station> sinus = CoronarySinus().front();
  constexpr float Sinking = 1.8f, Within = 0.9f;
  for (Station& station : run)
    if (const float sunk = Smooth(Sinking, 0, glm::distance(station.at, run.back().at)); sunk > 0) station.at = Onto(Heart().Whole(), station.at, Mix(Heart().Whole()(station.at), Heart().Whole()(sinus[1].at), sunk));
  run.back() = {sinus[2].at, Within * sinus[1].width};
  return {Finer(run, 0.3f)};
}

// Where the lower caval vein is cut off from it, one looks into a hollow.
constexpr Vec LowerEnd{-2.48f, 128.7f, -0.56f};
constexpr float UpperMouth = 134.2f, MouthWall = 0.14f, MouthDepth = 0.6f;
Field LowerMouth() { return FieldOf("v. cava inferior").Grown(-MouthWall).Keep(HalfSpace(LowerEnd + Vec(0, MouthDepth, 0), {0, 1, 0}), 0.3f); }
// So where the upper one is.
Field Mouths() { return LowerMouth().Join(FieldOf("v. cava superior").Grown(-MouthWall).Keep(HalfSpace({0, UpperMouth - MouthDepth, 0}, {0, -1, 0}), 0.3f)); }

// It grows out to meet the veins that open into it, like a funnel around the end of each.
Field RightAtriumWithMouths() {
  constexpr float Coat = 0.07f;  // it ends on each vein in a clean line
  const Field upper = Sweep({{{-2.96f, 134.9f, 0.46f}, 1.16f}, {{-2.94f, 134.1f, 0.42f}, 1.19f}, {{-2.8f, 133.0f, 0.45f}, 1.45f}, {{-2.7f, 131.8f, 0.4f}, 1.7f}}).Keep(HalfSpace({0, UpperMouth, 0}, {0, 1, 0}), 0.1f);
  const Field lower = Sweep({{{-2.47f, 127.9f, -0.66f}, 1.3f}, {{-2.48f, 129.0f, -0.53f}, 1.42f}, {{-2.5f, 129.7f, -0.45f}, 1.65f}, {{-2.5f, 130.8f, -0.3f}, 1.8f}}).Carve(UnderDiaphragm().Grown(0.28f), 0.1f);
  const std::vector<Vec> sinus = Sinus();
  const Field ofHeart = Sweep({{glm::mix(sinus[2], sinus[3], 0.6f), 0.28f}, {sinus[3], 0.42f}, {sinus[4], 0.85f}}).Carve(Heart().Part(LeftAtrium).Join(Heart().Part(LeftVentricle)).Grown(-0.05f));
  const Field collar = FieldOf("v. cava inferior").Grown(Coat).Keep(HalfSpace(LowerEnd, {0, -1, 0}), 0.12f);  // it runs out through the diaphragm
  const Field chamber = Heart().Part(RightAtrium);
  return chamber.Join(upper, 0.8f).Join(lower, 0.7f).Carve(UnderDiaphragm().Grown(0.3f), 0.2f).Join(ofHeart, 0.3f).Join(collar, 0.2f).Carve(Mouths(), 0.06f);
}

// The finest branches are only painted: they leave an artery on both sides and at its end, and run on over the flesh towards the tip.
Field Twigs() {
  constexpr float Apart = 0.75f, Step = 0.25f;
  std::vector<Field> twigs;
  const auto add = [&](Vec at, Vec run, float aside, float length, float width) {
    std::vector<Vec> way{at};
    for (float along = 0; along < length; along += Step) {
      const Vec out = glm::normalize(Slope(Heart().Whole(), at)), across = glm::cross(out, run);
      const Vec to = glm::normalize(run + across * (aside + 0.7f * Noise(at / 0.7f, 12)));
      way.push_back(at = Onto(Heart().Whole(), at + Step * to));
      run = glm::normalize(glm::mix(run, to, 0.2f));
    }
    twigs.push_back(Tube(way, width, 0.015f));
  };
  for (const Branches& tree : {RightCoronary(), LeftCoronary()})
    for (const std::vector<Station>& run : tree) {
      float next = Apart, along = 0, side = 1;
      for (size_t i = 1; i + 1 < run.size(); ++i) {
        along += glm::distance(run[i].at, run[i - 1].at);
        if (along < next || std::abs(Heart().Whole()(run[i].at)) > 0.3f) continue;
        const Vec towards = glm::normalize(run[i + 1].at - run[i - 1].at);
        add(run[i].at, towards, side * 0.85f, 1.5f + 0.9f * Noise(run[i].at * 3.f, 2), std::max(0.38f * run[i].width, 0.04f));
        next = along + Apart * (1 + 0.4f * Noise(run[i].at * 2.f, 3)), side = -side;
      }
      const Vec end = run.back().at, on = glm::normalize(end - run[run.size() - 3].at);
      for (const float aside : {-0.45f, 0.35f}) add(end, on, aside, 1.2f, 0.04f);
    }
  return JoinAll(twigs);
}

// Flesh, whose fibres run obliquely around the chambers, and lobules of yellow fat on the outside: where the vessels run, and around the roots of
// the great arteries.
Paint HeartPaint(Vec p, Vec, const FieldNode& body) {
  static const Field twigs = Twigs(), arteries = Tubes(RightCoronary()).Join(Tubes(LeftCoronary()));
  static const Field roots = FieldOf("truncus pulmonalis").Join(FieldOf("pars ascendens aortae"));
  const Vec along(p.x + 0.8f * p.y, p.y * 0.25f - p.x * 0.2f, p.z * 0.6f);
  const float fibres = 0.6f * Noise(along / 0.5f + 0.5f * Noise(p / 1.3f, 8), 4) + 0.4f * Noise(along / 0.2f, 6);
  const float above = Heart().Whole()(p), outside = Smooth(-0.4f, -0.1f, above) * Smooth(0.65f, 0.4f, above), lobule = Smooth(-0.15f, 0.75f, Cells(p / 0.34f, 5));
  const float onAuricle = Smooth(1.5f, 0.9f, std::min(glm::distance(p, Vec(-0.9f, 133.0f, 3.9f)), glm::distance(p, Vec(4.3f, 132.8f, 3.1f))));
  const float ragged = 0.22f * Clouds(p / 1.3f, 2, 9) + 0.07f * Noise(p / 0.3f, 10), twig = twigs(p);
  const float inGroove = 0.42f + ragged - 0.9f * AtTip(p) - 0.6f * onAuricle - FromGroove(p, body);
  const float beside = std::max(0.2f + ragged - arteries(p), 0.42f + ragged - roots(p)) - 0.3f * onAuricle;
  // It is thick in the grooves and thins out to a film over the flesh beside them.
  const float fat = outside * (0.8f * Smooth(-0.1f, 0.22f, std::max(inGroove, beside)) + 0.2f * Smooth(-0.75f, 0.15f, std::max(inGroove, beside)));
  const Vec flesh = glm::mix(Colour("AC5545"), Colour("85392F"), std::clamp(0.5f + 0.45f * fibres + 0.6f * Clouds(p / 2.0f, 2, 5), 0.f, 1.f));
  const Vec yellow = glm::mix(Colour("D8AC70"), Colour("EBCD94"), lobule);
  const Vec colour = glm::mix(flesh, yellow, 0.92f * fat);
  const float blood = outside * Smooth(0.035f, -0.03f, twig);
  return {glm::mix(colour, Colour("9E2B25"), 0.75f * blood), Mix(0.01f * fibres, 0.03f + 0.009f * lobule, fat) + 0.008f * blood};
}

const Field& CavalVeins() {
  static const Field veins = FieldOf("v. cava superior").Join(FieldOf("v. cava inferior"));
  return veins;
}

// The mouths of the veins are flesh, and have no groove of their own.
template <Chamber Atrium> Paint AtriumPaint(Vec p, Vec normal, const FieldNode&) {
  static const Field chamber = Heart().Part(Atrium);
  return HeartPaint(p, normal, *chamber.Node());
}

// Its flesh runs out over the caval veins in strands, into their colour.
Paint RightAtriumPaint(Vec p, Vec normal, const FieldNode& body) {
  static const Painter vein = PainterFor("vein");
  const Paint flesh = AtriumPaint<RightAtrium>(p, normal, body);
  const float beyond = std::max(p.y - 133.8f, 129.45f - p.y) + 0.3f * Noise({p.x / 0.3f, p.y / 1.6f, p.z / 0.3f}, 14);
  const float share = std::max(Smooth(-0.75f, 0.35f, beyond) * Smooth(0.35f, 0.2f, CavalVeins()(p)), Smooth(0.42f, 0.05f, FieldOf("sinus coronarius")(p)));
  static const Field hollow = Mouths();
  const Vec colour = glm::mix(flesh.colour, vein(p, normal, body).colour, share);
  return {glm::mix(colour, Colour("2B2A3C"), 0.7f * Smooth(0.05f, -0.02f, hollow(p))), flesh.height * (1 - share)};
}

// So the light runs over from the veins to the atrium.
Field RightAtriumWithVeins() {
  return FieldOf("atrium dextrum").Join(CavalVeins().Join(FieldOf("sinus coronarius")), 0.6f);
}

Field LeftAtriumWithVeins() {
  return FieldOf("atrium sinistrum").Join(FieldOf("venae pulmonales").Join(FieldOf("venae pulmonales_CLONED")), 0.5f);
}

// In whose light the groove between the ventricles has no edge.
Field WholeHeart() { return Heart().Whole(); }

const Shapes shapes([](ShapeList& list) {
  list.Add("atrium dextrum", 1300, RightAtriumWithMouths).Finer([] { return Mouths().Grown(0.25f); }, 0.36f).Detail(0.1f).Painted(RightAtriumPaint).Sharp(28).LitAs(RightAtriumWithVeins, 0.3f);
  list.Add("ventriculus dexter", 1300, [] { return Heart().Part(RightVentricle); }).Painted(HeartPaint).Sharp(28).LitAs(WholeHeart, 0.15f);
  list.Add("atrium sinistrum", 1400, LeftAtriumWithMouths).Painted(AtriumPaint<LeftAtrium>).Sharp(28).LitAs(LeftAtriumWithVeins, 0.3f);
  list.Add("ventriculus sinister", 1350, [] { return Heart().Part(LeftVentricle); }).Painted(HeartPaint).Sharp(28).LitAs(WholeHeart, 0.15f);
  list.Add("a. coronaria dextra", 600, [] { return Tubes(RightCoronary()); }).Branching(RightCoronary).LitAs([] { return FieldOf("pars ascendens aortae").Join(FieldOf("a. coronaria dextra"), 0.4f); }, 0.2f);
  list.Add("a. coronaria sinistra", 700, [] { return Tubes(LeftCoronary()); }).Branching(LeftCoronary);
  list.Add("sinus coronarius", 140, [] { return Tubes(CoronarySinus()); }).Branching(CoronarySinus);
  list.Add("v. cordis magna", 260, [] { return Tubes(GreatVein()); }).Branching(GreatVein);
  list.Add("v. cordis media", 140, [] { return Tubes(MiddleVein()); }).Branching(MiddleVein);
});

}  // namespace

const Divided& Heart() {
  static const Divided heart({RightAtriumForm(), RightVentricleForm(), LeftAtriumForm(), LeftVentricleForm()}, {.blend = 1.5f, .depth = 0.14f, .width = 0.45f, .share = [](Vec p) { return 1 - AtTip(p); }},
                             [](const Field& whole) { return whole.Carve(UnderDiaphragm().Grown(0.5f), 1.6f).Carve(FieldOf("pars thoracica aortae").Grown(0.5f), 0.6f); });
  return heart;
}

}  // namespace sample
