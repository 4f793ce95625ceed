// Discs, ligaments and cartilages of the head and trunk.
#include "body/joints/Band.h"
#include "body/joints/Drawn.h"
#include "body/landmarks.h"
#include "body/skeleton/Cartilage.h"
#include "body/skeleton/Skull.h"
#include "body/surface/Skin.h"
#include "sculpt/Shape.h"

namespace sample {
namespace {

using namespace mark;

constexpr const char* Discs[] = {"c ii-c iii", "c iii-c iv", "c iv-c v", "c v-c vi", "c vi-c vii", "c vii-t i", "t i-t ii", "t ii-t iii", "t iii-t iv", "t iv-t v", "t v-t vi", "t vi-t vii",
                                 "t vii-t viii", "t viii-t ix", "t ix-t x", "t x-t xi", "t xi-t xii", "t xii-l i", "l i-l ii", "l ii-l iii", "l iii-l iv", "l iv-l v", "l v-s i"};

const std::vector<const char*> Spine{"atlas", "axis", "vertebra cervicalis iii", "vertebra cervicalis iv", "vertebra cervicalis v", "vertebra cervicalis vi", "vertebra cervicalis vii", "vertebra thoracica i", "vertebra thoracica ii", "vertebra thoracica iii", "vertebra thoracica iv", "vertebra thoracica v", "vertebra thoracica vi", "vertebra thoracica vii", "vertebra thoracica viii",
                                     "vertebra thoracica ix", "vertebra thoracica x", "vertebra thoracica xi", "vertebra thoracica xii", "vertebra lumbalis i", "vertebra lumbalis ii", "vertebra lumbalis iii", "vertebra lumbalis iv", "vertebra lumbalis v", "os sacrum"};

// The end plate of a vertebra's body, below (-1) or above (1): as high as the bone is near the rim.
struct EndPlate {
  Vec middle, out;
  float width, depth;  // half
};
EndPlate EndPlateOf(int number, float side) {
  if (number > 24) {
    const Vec up = glm::normalize(Vec(0, 0.77f, 0.64f));
    return {SacralBase + up * 0.05f, up, 2.5f, 1.62f};
  }
  const VertebraSpot& v = Vertebra(number);
  const Field& bone = FieldOf(v.id);
  const float w = v.width * 0.5f, d = v.depth * 0.5f;
  float sum = 0;
  constexpr int Places = 7;  // around the front half: behind, the arch begins
  for (int i = 0; i < Places; ++i) {
    const float angle = 3.14159f * float(i) / (Places - 1);
    float y = v.height * 0.5f + 0.4f;
    while (y > 0 && bone(v.At({0.72f * w * std::cos(angle), side * y, 0.78f * d * std::sin(angle)})) > 0) y -= 0.01f;
    sum += y;
  }
  return {v.At({0, side * sum / Places, 0}), v.Up() * side, w, d};
}

// Along the end plates of a vertebra and the next, into which it reaches a little; it bulges beyond their rims.
Field Disc(int upper) {
  constexpr float Overlap = 0.04f;
  const float bulge = upper < 20 ? 0.53f : 0.5f;  // on the lowest ones lie the great vessels
  const EndPlate a = EndPlateOf(upper, -1), b = EndPlateOf(upper + 1, 1);
  const auto station = [](const EndPlate& plate, float out, float wider) { return Station{plate.middle + plate.out * out, plate.width * wider, plate.depth * wider}; };
  const Station middle{(a.middle + b.middle) * 0.5f, (a.width + b.width) * bulge, (a.depth + b.depth) * bulge};
  return Sweep({station(a, -0.5f, 1), station(a, 0, 1.01f), middle, station(b, 0, 1.01f), station(b, -0.5f, 1)}, {.ends = 0.1f, .square = 2.4f})
      .Keep(HalfSpace(a.middle - a.out * Overlap, -a.out), 0.14f).Keep(HalfSpace(b.middle - b.out * Overlap, -b.out), 0.14f);
}

// The rearmost point of a vertebra's spine.
Vec SpineTip(int number) {
  const Field& bone = FieldOf(Vertebra(number).id);
  const Vec centre = Vertebra(number).centre;
  Vec tip = centre;
  for (float y = centre.y + 1.5f; y > centre.y - 5; y -= 0.2f) {
    Vec p(0, y, centre.z - 9);
    while (p.z < tip.z && bone(p) > 0.03f) p.z += std::max(bone(p) * 0.8f, 0.03f);
    if (p.z < tip.z) tip = p;
  }
  return tip;
}

// Leads a way from the rim of a vertebra to that of the next, `lift` above the disc between them.
void LeadOverDisc(std::vector<Vec>& way, Vec above, Vec below, int lower, Vec out, float lift) {
  const Field& disc = FieldOf(std::string("discus intervertebralis ") + Discs[lower - 3]);
  for (const float share : {0.12f, 0.88f}) {
    Vec p = glm::mix(above, below, share);
    for (float lack; (lack = lift - disc(p)) > 0;) p += out * std::max(lack, 0.01f);
    way.push_back(p);
  }
}

// A place on the front of a vertebra's body or behind it, `high` up from its middle and `aside` of it.
using OnBody = std::function<Vec(const VertebraSpot& vertebra, float high, float aside)>;

// From the second vertebra to the sacrum.
void LeadAlongSpine(std::vector<Vec>& way, const OnBody& on, float aside, float side, Vec sacrum, float lift) {
  way.push_back(on(Vertebra(2), 0.42f, aside));
  for (int i = 2; i <= 24; ++i) {
    const VertebraSpot& v = Vertebra(i);
    LeadOverDisc(way, on(v, -0.42f, aside), i < 24 ? on(Vertebra(i + 1), 0.42f, aside) : sacrum, i + 1, v.Front() * side, lift);
  }
  way.push_back(sacrum);
}

Field BehindBodies() {
  constexpr float Lift = 0.16f;
  const auto on = [](const VertebraSpot& v, float high, float) { return v.At({0, v.height * high, -v.depth * 0.5f - Lift}); };
  std::vector<Vec> way;
  LeadAlongSpine(way, on, 0, -1, SacralBase + Vec(0, -0.8f, -1.7f), Lift);
  return Band(way, 1.0f, 0.8f, 0.16f, {1, 0, 0});
}

std::vector<std::string> SpineWithDiscs() {
  std::vector<std::string> all(Spine.begin(), Spine.end());
  for (const char* disc : Discs) all.push_back(std::string("discus intervertebralis ") + disc);
  return all;
}

// From the skull over the front of the atlas, then from disc to disc, bent around the bodies.
Field BeforeBodies() {
  constexpr int Lines = 5;
  constexpr float First = 0.34f, Last = 1.45f, Lift = 0.1f, Square = 2.4f;  // as square as the bodies are
  const Vec skull = Onto(WholeSkull(), {0, 159.6f, 0.5f}, 0.04f), atlas = Onto(FieldOf("atlas"), {0, 157.6f, 1.5f}, Lift);
  const auto on = [](const VertebraSpot& v, float high, float across) {
    const float x = across * Mix(First, Last, (Vertebra(2).centre.y - v.centre.y) / (Vertebra(2).centre.y - Vertebra(24).centre.y)), share = std::abs(x) / (v.width * 0.5f);
    return v.At({x, v.height * high, v.depth * 0.5f * std::pow(1 - std::pow(share, Square), 1 / Square) + Lift});
  };
  std::vector<std::vector<Vec>> lines;
  for (int line = 0; line < Lines; ++line) {
    const float across = Mix(-1, 1, float(line) / (Lines - 1));
    const Vec aside(First * across, 0, 0);
    std::vector<Vec>& way = lines.emplace_back(std::vector<Vec>{skull + aside, atlas + aside});
    LeadAlongSpine(way, on, across, 1, SacralBase + Vec(0.9f * Last * across, -1.5f + 0.5f * across * across, 1.45f - 0.05f * across * across), Lift);  // it ends in a round tongue
  }
  for (std::vector<Vec>& line : lines) line.back() = Onto(FieldOf("os sacrum"), line.back(), 0.01f);
  // It clings to bodies and discs, and fills only their narrow creases.
  constexpr float Step = 0.5f, Crease = 0.4f, Above = 0.07f;
  std::vector<Field> column{FieldOf("os sacrum")};
  for (const std::string& id : SpineWithDiscs()) column.push_back(FieldOf(id));
  const Field bed = JoinAll(column, Crease).Cached(0.2f);
  lines = Finer(lines, Step);
  for (std::vector<Vec>& line : lines)
    for (size_t i = 0; i + 1 < line.size(); ++i)
      if (line[i].y < Vertebra(3).centre.y) line[i] = Onto(bed, line[i], Above);
  // It is drawn tight over their waists.
  constexpr int Rounds = 8;
  for (std::vector<Vec>& line : lines)
    for (int round = 0; round < Rounds; ++round)
      for (size_t i = 1; i + 1 < line.size(); ++i)
        if (line[i].y < Vertebra(3).centre.y) line[i].z = std::max(line[i].z, 0.5f * (line[i - 1].z + line[i + 1].z));
  return Sheet(lines, {.thickness = 0.11f, .profile = [](float along, float across) { return Mix(0.4f, 1, Smooth(1, 0.97f, along)) * Mix(0.6f, 1, Smooth(0, 0.15f, std::min(across, 1 - across))); }});
}

// A thin sheet in the middle of the nape. Behind, it has a cord, which is drawn tight from the skull to the last spine of the neck, close under the skin; from there its fibres run down to the spines and in between them.
Field NapeSheet() {
  constexpr int Fibres = 25, Places = 5;
  constexpr float Fat = 0.7f, Slant = 0.12f, Between = 0.6f;
  const Field& skull = FieldOf("os occipitale");
  const Vec first = Onto(skull, {0, 162.5f, -9.6f}, -0.06f), last = SpineTip(7) + Vec(0, 0, -0.1f);
  std::vector<Vec> cord, front{{0, 161.5f, -7.9f}, {0, 160.0f, -6.4f}, Onto(FieldOf("atlas"), {0, Vertebra(1).centre.y, -6}, -0.1f)};
  for (int i = 0; i < Fibres; ++i) cord.push_back(glm::mix(first, last, float(i) / (Fibres - 1)));
  for (int round = 0; round < 400; ++round)
    for (size_t i = 1; i + 1 < cord.size(); ++i) {
      cord[i].z = std::max(0.5f * (cord[i - 1].z + cord[i + 1].z), FormPoint({0, cord[i].y, -16}, {0, cord[i].y, 0}, Fat).z);
      while (skull(cord[i]) < 0.1f) cord[i].z -= 0.005f;
    }
  for (int i = 2; i <= 7; ++i) front.push_back(SpineTip(i) + Vec(0, 0.1f, i < 7 ? Between : 0.2f));
  for (size_t i = 3; i + 1 < front.size(); ++i) front[i].z = std::max(front[i].z, 0.5f * (front[i - 1].z + front[i + 1].z));
  std::vector<std::vector<Vec>> rows;
  for (int i = 0; i < Fibres; ++i) {
    const float along = float(i) / (Fibres - 1), lower = std::min(along + Slant * Smooth(0, 0.3f, std::min(along, 1 - along)), 1.f);
    std::vector<Vec>& row = rows.emplace_back();
    for (int k = 0; k < Places; ++k) row.push_back(glm::mix(cord[size_t(i)], CurveAt(front, lower), float(k) / (Places - 1)));
  }
  return Sheet(rows, {.thickness = 0.26f, .profile = [](float along, float) { return Mix(1, 0.5f, Smooth(0, 0.2f, along)); }});
}

// A band, tight over the tips of the spines and thick enough to be seen between the muscles that begin there, and the thin sheets between these, which go on from it to the front.
Field OverSpines() {
  constexpr float Fat = 0.4f, Slant = 0.35f;
  std::vector<Station> band;
  std::vector<Vec> tips, front;
  for (int i = 7; i <= 24; ++i) {
    Vec tip = SpineTip(i);
    tip.z = std::max(tip.z - 0.02f, FormPoint({0, tip.y, -20}, {0, tip.y, 0}, Fat).z);
    const float loins = Smooth(17, 20, float(i));
    if (i > 7) band.push_back({0.5f * (tips.back() + tip), Mix(0.17f, 0.2f, loins), 0.17f});
    band.push_back({tip, Mix(0.22f, 0.3f, loins) * (i < 24 ? 1 : 0.7f), 0.2f});
    tips.push_back(tip), front.push_back(tip + Vec(0, 0, Mix(1.1f, 2.6f, loins)));
  }
  std::vector<std::vector<Vec>> rows;
  for (int i = 0; i <= 34; ++i) {
    const float along = float(i) / 34, lower = std::min(along + Slant / 17, 1.f);
    const Vec from = CurveAt(tips, along), to = CurveAt(front, lower);
    rows.push_back({from, glm::mix(from, to, 0.5f), to});
  }
  return Sweep(band, {.side = {1, 0, 0}, .ends = 0.6f}).Join(Sheet(rows, {.thickness = 0.13f, .edge = 0.9f}), 0.1f);
}

// They close the gaps between the arches, and line the canal in front of these.
Field BetweenArches() {
  constexpr int Lines = 7, Sacrum = 25;
  std::vector<std::vector<Vec>> rows(Lines);
  for (int i = 2; i <= Sacrum; ++i) {
    const Field& bone = FieldOf(i < Sacrum ? Vertebra(i).id : "os sacrum");
    const VertebraSpot& v = Vertebra(std::min(i, Sacrum - 1));
    const Vec middle = i < Sacrum ? v.At({0, -0.25f * v.height, -0.5f * v.depth - 0.7f}) : SacralBase + Vec(0, -1.9f, -3.35f), back = -v.Front();
    const float wide = i < 8 ? 0.95f : i < 20 ? 0.65f : i < Sacrum ? Mix(0.9f, 1.2f, Smooth(21, 24, float(i))) : 0.55f;  // within the canal
    for (int line = 0; line < Lines; ++line) {
      Vec p = middle + Vec(wide * Mix(-1, 1, float(line) / (Lines - 1)), 0, 0);
      if (i < Sacrum)
        for (float way = 0; way < 2 && bone(p) > 0; way += 0.03f) p += back * 0.03f;
      rows[size_t(line)].push_back(p);
    }
  }
  // Each one begins on the front of an arch and ends at the upper border of the next.
  const auto apart = [](float along, float) {
    const float next = along * float(Sacrum - 2), share = next - std::floor(next);
    return share > 0.86f && next < float(Sacrum - 3) ? -1.f : 1.f;
  };
  return Sheet(rows, {.thickness = 0.2f, .profile = apart});
}

// It goes on from the rib as that is there, becomes a flat band, and ends on the sternum without a gap.
Field CostalCartilage(int number) {
  std::vector<Vec> path = CostalCartilagePath(number);
  const Vec last = path.back(), outOfRib = glm::normalize(path[1] - path[0]);
  const bool onSternum = number < 8, isCrowded = number > 4;
  if (onSternum) path.push_back(last + glm::normalize(last - path[path.size() - 2]) * 0.6f);
  const bool isFirst = number == 1;  // short, and as flat as its rib lies
  const float rib = RibHeight(number) * (number > 2 && number < 10 ? 0.535f : 0.5f), ribDepth = isFirst ? 0.34f : 0.45f;
  const float narrow = isFirst ? 0.7f : number == 10 ? 0.35f : number > 7 ? 0.42f : isCrowded ? 0.47f : 0.5f;
  std::vector<Station> stations = {{path[0] - outOfRib * 0.3f, rib, ribDepth, -RibLean(number)}};
  for (size_t i = 0; i < path.size(); ++i) {
    const float t = float(i) / float(path.size() - 1);
    const float wider = onSternum && !isCrowded ? 0.1f * Smooth(0.6f, 1, t) : 0;
    const Vec behind{0, 0, isFirst || isCrowded ? 0 : -0.08f * Smooth(0, 0.5f, t)};  // as the muscles on its back lie
    stations.push_back({path[i] + behind, Mix(rib, narrow, Smooth(0, 0.7f, t)) + wider, Mix(ribDepth, isFirst ? 0.4f : isCrowded ? 0.33f : 0.36f, Smooth(0, 0.5f, t)), -RibLean(number) * Smooth(isFirst ? 1.2f : 0.5f, 0, t)});
  }
  const auto flat = [](float angle, float along) {
    constexpr float Square = 2.7f;
    const float corner = std::pow(std::pow(std::abs(std::cos(angle)), Square) + std::pow(std::abs(std::sin(angle)), Square), -1 / Square);
    return Mix(1, corner, Smooth(0.15f, 0.4f, along));
  };
  const Field bar = Sweep(stations, {.side = {0, 1, 0}, .ends = 0.4f, .profile = flat}).Keep(HalfSpace(path[0], -outOfRib));
  if (!onSternum) return bar;
  const Vec inwards = glm::normalize(Vec(-1, isCrowded ? 0.6f : 0.15f, 0));
  const Field whole = bar.Keep(HalfSpace(last + inwards * (isFirst ? -0.2f : 0.15f), inwards), 0.05f).Carve(FieldOf("sternum").Grown(0.01f), 0.02f);
  // The sixth one leans on the seventh.
  return number == 6 ? whole.Join(Ellipsoid({6.25f, 123.7f, 8.66f}, {0.75f, 0.85f, 0.36f}, {0, 0, 25}), 0.4f).Carve(FieldOf("cartilago costalis vii").Grown(0.01f), 0.03f) : whole;
}

const Shapes shapes([](ShapeList& list) {
  for (int i = 0; i < 23; ++i) list.Add(std::string("discus intervertebralis ") + Discs[i], 255, [i] { return Disc(i + 2); }).Detail(0.08f).Sharp(24).Painted(DiscPaint);
  list.Add("ligamentum longitudinale anterius", 1000, BeforeBodies).Painted(RunningOut(PainterFor("ligament"), 3.4f)).Feathered(SpineWithDiscs(), 0.5f).Detail(0.08f);
  list.Add("ligamentum longitudinale posterius", 420, BehindBodies);
  AddLigament(list, "ligamentum supraspinale", 520, Spine, [](const Field&) { return OverSpines(); }, 0.15f).Painted(PainterFor("ligament")).Detail(0.08f);
  list.Add("ligamenta flava", 700, BetweenArches).Painted(PainterFor("ligament")).Detail(0.08f).Loose();
  AddLigament(list, "ligamentum nuchae", 340, {"os occipitale"}, [](const Field&) { return NapeSheet(); }, 0.15f).Painted(PainterFor("interosseous")).Detail(0.07f);

  constexpr const char* numbers[] = {"", "i", "ii", "iii", "iv", "v", "vi", "vii", "viii", "ix", "x"};
  for (int i = 1; i <= 10; ++i) {
    Shape& cartilage = list.Add(std::string("cartilago costalis ") + numbers[i], 220, [i] { return CostalCartilage(i); }).Detail(0.08f);
    if (i > 7) cartilage.Rooted([above = std::string("cartilago costalis ") + numbers[i - 1]] { return FieldOf(above); }, 0.35f);  // they make one smooth margin
  }

  // Tight around the neck of the jaw, and from there up to the border of its socket.
  const Field aroundJawJoint = Ellipsoid(JawJoint + Vec(0.1f, -0.45f, 0.2f), {1.6f, 1.2f, 1.05f});
  AddLigament(list, "capsula articulationis temporomandibularis", 460, {"mandibula", "os temporale"}, [=](const Field&) {
    constexpr float Thickness = 0.1f, Lift = 0.12f, Drawn = 0.9f;
    const Field &jaw = FieldOf("mandibula"), &socket = FieldOf("os temporale");
    const Field outside = CapsuleOf(jaw.Grown(Lift).Join(socket.Grown(0.5f * Lift), Drawn), jaw.Join(socket), aroundJawJoint, 0).Cached(0.07f, Grid::Smooth);
    return outside.Carve(outside.Grown(-Thickness)).Keep(aroundJawJoint).Carve(jaw.Grown(-0.2f)).Carve(Ellipsoid(JawJoint + Vec(0.1f, 0.6f, 0.05f), {1.0f, 0.5f, 0.65f}), 0.05f);
  }, 0).Painted(CapsulePainter([](Vec p) { return Noise(Vec(p.x / 0.12f, p.y / 1.4f, p.z / 0.12f), 64); }, aroundJawJoint)).Detail(0.06f).Sharp(30).Single();
  list.Add("discus articulationis temporomandibularis", 170, [] { return Capsular(Ellipsoid(JawJoint + Vec(0.05f, 0.28f, 0.32f), {1.0f, 0.4f, 0.8f}, {26, 0, 0}), {"mandibula"}, 0.04f).Carve(WholeSkull().Grown(0.04f), 0.04f); });
  list.Add("ligamentum sphenomandibulare", 120, [] { return Band({{3.66f, 160.4f, 0.2f}, {3.85f, 159.2f, 1.4f}, {3.98f, 158.4f, 2.25f}, {4.42f, 157.85f, 2.95f}}, 0.3f, 0.8f, 0.12f, {0, 0.3f, 1}); }).Detail(Fine);
  list.Add("ligamentum stylomandibulare", 120, [] { return Band({{3.97f, 157.75f, 1.12f}, {4.2f, 156.9f, 1.5f}, JawAngle + Vec(0.06f, 0.55f, -0.15f)}, 0.25f, 0.7f, 0.12f, {0, 0.3f, 1}); }).Detail(Fine);
});

}  // namespace
}  // namespace sample
