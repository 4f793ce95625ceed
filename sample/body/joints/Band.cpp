/*
 * Shapes ligaments, bands, capsules and cartilage rims as distance fields, and paints their way
 * into bone. AddLigament joins the named bones on demand and hands that body both to the model
 * callback and to the rooting. A strap is a grid of points, fitted to the bones and then turned
 * into a sheet, while bands and sleeves are swept along stations. Both fading painters end in the
 * same blend, which is steered by how much fibre is left.
 */
#include "body/joints/Band.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <mutex>

namespace sample {

namespace {

// Several ligaments lean on each bone.
Field Remembered(const std::string& id) {
  static std::mutex mutex;
  static std::map<std::string, Field> bones;
  const Field& whole = FieldOf(id);
  // FieldOf has run before the lock is taken, so the mutex is not held while it works. The caching
  // happens under the lock, so that two threads never build the same bone twice.
  const std::lock_guard lock(mutex);
  Field& bone = bones[id];
  if (!bone) bone = whole.Cached(0.1f);
  return bone;
}

// `left`: what its fibres still have before them.
Paint FadingToBone(const Paint& own, Vec p, Vec normal, const FieldNode& body, const Grain& grain, float length, float left) {
  static const Painter ofBone = PainterFor("bone");
  const float streaks = 0.7f * Streaks(p, grain, 0.32f, 71) + 0.4f * Streaks(p, grain, 0.14f, 72);
  // The limits are reversed: bone is full up to 0.3 of `length` from the end and gone at `length`.
  // For 0.9 that is 0.27 and 0.9. A positive streak counts as more fibre left, so there the bone
  // colour begins nearer to the end.
  const float ends = Smooth(length, 0.3f * length, left + 0.4f * length * streaks);
  if (ends <= 0) return own;
  const Paint bone = ofBone(p, normal, body);
  return Paint{glm::mix(own.colour, bone.colour, ends), Mix(own.height, bone.height, ends)};
}

}  // namespace

// Fades at both ends, by the distance to the nearer one. With the defaults a fibre of 10 would
// fade over 2.4 and is held to 0.9, while one of 2 fades over 0.48. Without a grain length the
// plain ligament paint stays.
Painter GrowingIn(float share, float longest) {
  return [=](Vec p, Vec normal, const FieldNode& body) {
    static const Painter ligament = PainterFor("ligament");
    const Grain grain = body.GrainAt(p);
    const Paint own = ligament(p, normal, body);
    return grain.length > 0 ? FadingToBone(own, p, normal, body, grain, std::min(longest, share * grain.length), std::min(grain.along, 1 - grain.along) * grain.length) : own;
  };
}

Field BonesInOne(const std::vector<const char*>& bones) {
  std::vector<Field> all;
  for (const char* id : bones) {
    const Field bone = Remembered(id);
    all.push_back(bone);
    // Only a bone that lies wholly on the positive side of x gets its mirror image; one that
    // reaches the middle plane is taken as it is.
    if (bone.Node()->Bounds().low.x > 0) all.push_back(bone.Mirrored());
  }
  return JoinAll(all);
}

Shape& AddLigament(ShapeList& list, const std::string& id, size_t triangles, const std::vector<const char*>& bones, std::function<Field(const Field& bones)> model, float foot) {
  // Joins the bones only when called. The copy holds the pointers and not the characters, so the
  // names must live as long as the shape can ask, as string literals do.
  const auto ground = [=] { return BonesInOne(bones); };
  return list.Add(id, triangles, [=] { return model(ground()); }).Painted(GrowingIn()).Rooted(ground, foot).Detail(Fine);
}

// Needs at least one row, no empty row, and a middle row with some length, since that length is
// divided by.
Field Strap(const Field& bones, std::vector<std::vector<Vec>> rows, float thickness, const std::function<float(float along, float across)>& share) {
  constexpr float Step = 0.5f, RunOut = 1.4f, AtEnd = 0.45f;  // over so many centimetres it grows thin
  const float half = 0.5f * thickness;
  // The middle of the sheet goes as deep as half its thickness at the end, so its outer side comes
  // out level with the bone: for a thickness of 0.2 both are 0.045.
  for (std::vector<Vec>& row : rows)
    for (Vec* end : {&row.front(), &row.back()}) *end = Onto(bones, *end, -AtEnd * half);
  // Comes after the ends are set, so that the new points lead to them, and before the lifting
  // below, which tests only points.
  rows = Finer(rows, Step);
  const std::vector<Vec>& middle = rows[rows.size() / 2];
  float length = 0;
  for (size_t i = 0; i + 1 < middle.size(); ++i) length += glm::distance(middle[i], middle[i + 1]);
  // Takes a share of the length, not centimetres. A strap of 7 reaches full thickness after 0.2 of
  // its way; for one of 2 the share would be 0.7 and is capped at 0.4, which leaves a full middle.
  const auto full = [=](float along) { return Smooth(0, std::min(RunOut / length, 0.4f), std::min(along, 1 - along)); };
  // Lifts only what is too low; points that span a hollow stay. The least height grows from the
  // sunken end to half the thickness, where the underside just rests on the bone.
  for (std::vector<Vec>& row : rows)
    for (size_t i = 0; i < row.size(); ++i)
      if (const float least = half * Mix(-AtEnd, 1, full(float(i) / float(row.size() - 1))); bones(row[i]) < least) row[i] = Onto(bones, row[i], least);
  return Sheet(rows, {.thickness = thickness, .profile = [=](float along, float across) { return Mix(0.6f, 1, Smooth(0, 0.2f, std::min(across, 1 - across))) * Mix(AtEnd, 1, full(along)) * (share ? share(along, across) : 1); }});
}

Field Strap(const Field& bones, const std::vector<Across>& way, float thickness, Vec side) {
  constexpr int Rows = 5;
  std::vector<std::vector<Vec>> rows(Rows);
  for (size_t i = 0; i < way.size(); ++i) {
    // The direction comes from both neighbours, or from one at the ends. `side` is made square to
    // it and so must not run parallel to the way.
    const Vec along = glm::normalize(way[std::min(i + 1, way.size() - 1)].at - way[i > 0 ? i - 1 : 0].at), aside = glm::normalize(side - along * glm::dot(side, along));
    for (int r = 0; r < Rows; ++r) rows[size_t(r)].push_back(way[i].at + aside * (way[i].width * (float(r) / (Rows - 1) - 0.5f)));
  }
  return Strap(bones, rows, thickness);
}

// Unlike GrowingIn it fades only towards the far end of the grain, unless `left` measures
// otherwise.
Painter RunningOut(Painter own, float length, std::function<float(Vec)> left) {
  return [=](Vec p, Vec normal, const FieldNode& body) {
    const Grain grain = body.GrainAt(p);
    return FadingToBone(own(p, normal, body), p, normal, body, grain, length, left ? left(p) : (1 - grain.along) * grain.length);
  };
}

Painter Film() { return PainterFor("capsule"); }

// Needs two points or more, since the share of the way divides by their count less one.
Field Band(const std::vector<Vec>& points, float firstWidth, float lastWidth, float thickness, Vec side) {
  std::vector<Station> stations;
  for (size_t i = 0; i < points.size(); ++i)
    stations.push_back({points[i], Mix(firstWidth, lastWidth, float(i) / float(points.size() - 1)) * 0.5f, thickness * 0.5f});
  // A flat one has rounded corners at its ends, where it sinks into the bone; the end of a thick one is round by itself.
  const float flat = std::max(1 - 3.2f * thickness / (firstWidth + lastWidth), 0.f);
  // Follows a quarter circle over the outer 0.12 of the length. With widths of 1 and a thickness
  // of 0.1, `flat` is 0.84 and the very end keeps about 0.66 of its size.
  const auto rounded = [flat](float, float along) {
    const float before = std::max(1 - std::min(along, 1 - along) / 0.12f, 0.f);
    return 1 - 0.4f * flat * (1 - std::sqrt(1 - before * before));
  };
  return Sweep(stations, {.side = side, .ends = Mix(0.8f, 1.2f, flat), .square = 2.4f, .profile = rounded});
}

Field Capsular(const Field& body, const std::vector<const char*>& bones, float slack) {
  Field out = body;
  for (const char* bone : bones) out = out.Carve(FieldOf(bone).Grown(slack), 0.05f);
  return out;
}

Field Sleeve(const std::vector<Station>& stations, float thickness, Vec side, const Field& within) {
  // Cut off short of its round ends, so that it is open.
  const Vec first = stations[0].at, second = stations[1].at, last = stations.back().at, before = stations[stations.size() - 2].at;
  Field body = Sweep(stations, {.side = side, .ends = 0.3f});
  if (within) body = body.Join(within, 0.3f);
  // Hollowed first and cut afterwards: a shrunken copy of an already cut body would stop short of
  // the cuts and leave both ends closed.
  return body.Carve(body.Grown(-thickness), 0.02f).Keep(HalfSpace(glm::mix(first, second, 0.3f), first - second), 0.04f).Keep(HalfSpace(glm::mix(last, before, 0.3f), last - before), 0.04f);
}

Field Lip(Vec centre, Vec axis, Vec along, float width, float length, float thickness) {
  // `along` is made square to the axis, so the two must not be parallel. The last of the 13 points
  // falls on the first and closes the ring.
  const Vec n = glm::normalize(axis), v = glm::normalize(along - n * glm::dot(along, n)), u = glm::cross(v, n);
  std::vector<Vec> points;
  for (int i = 0; i <= 12; ++i) {
    const float a = float(i) * 6.2831853f / 12;
    points.push_back(centre + u * std::cos(a) * width + v * std::sin(a) * length);
  }
  return Tube(points, thickness);
}

}  // namespace sample
