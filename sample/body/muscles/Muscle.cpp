#include "body/muscles/Muscle.h"

#include "body/landmarks.h"
#include "body/muscles/Arrangement.h"
#include "body/skeleton/Skull.h"
#include "body/surface/Skin.h"

namespace sample {
namespace {

// The room that a muscle and the skin above take up: less at the neck.
float CoverLayer(Vec at) { return Mix(1.6f, 1.3f, Smooth(138, 144, at.y)); }

// The end of a flat muscle, all its rows together; what follows takes part.
void TakeToBone(std::vector<std::vector<Vec>>& rows, const Grip& grip, float thickness) {
  constexpr float Farthest = 2.5f, Bend = 1.5f;
  const std::vector<Vec> middle = rows[rows.size() / 2];
  const Vec from = grip.isInsertion ? middle.back() : middle.front(), by = grip.NearestTo(from) + grip.out * 0.4f * thickness - from;
  if (glm::length(by) > Farthest) return;
  for (auto& row : rows)
    for (size_t i = 0; i < row.size(); ++i)
      if (const float share = Smooth(Bend, 0, glm::distance(middle[i], from)); share > 0) row[i] = OnBone(row[i] + share * by, Mix(1, 0.7f, share) * thickness);
}

// Takes what lies over or under a layer into its deeper half, so that nothing of it shows on the outside, and smoothly there what
// comes near its border. Tells from which share of its length on.
float DiveInto(const Field& layer, std::vector<std::vector<Vec>>& rows) {
  constexpr float Farthest = 0.5f, Step = 0.02f, Before = 0.5f, Below = 0.08f;
  float first = 1;
  for (auto& row : rows)
    for (size_t i = 0; i < row.size(); ++i) {
      const Vec out = SkinNormal(row[i]);
      float nearest = 1e6f, by = 0;
      for (float way = -Farthest; way <= Farthest; way += Step)
        if (const float away = layer(row[i] + out * way); away < nearest) nearest = away, by = way;
      row[i] += out * (by - Below) * Smooth(Before, 0, nearest);
      if (nearest < 0) first = std::min(first, float(i) / float(row.size() - 1));
    }
  return first;
}

// Lifts a layer over the border of a deeper one, and what lies around that with it.
void LieOver(const Field& deeper, std::vector<std::vector<Vec>>& rows, float thickness) {
  constexpr int Rounds = 3;
  constexpr float Gap = 0.04f, Steeper = 0.25f;  // how much less the next place is lifted
  std::vector<std::vector<float>> by;
  for (const auto& row : rows) {
    std::vector<float>& lifts = by.emplace_back();
    for (const Vec at : row) {
      const Vec out = SkinNormal(at);
      float lift = 0;
      while (lift < 0.5f && deeper(at + out * lift) < 0.5f * thickness + Gap) lift += 0.02f;
      lifts.push_back(lift);
    }
  }
  for (int round = 0; round < Rounds; ++round) {
    const auto before = by;
    for (size_t r = 0; r < by.size(); ++r)
      for (size_t i = 0; i < by[r].size(); ++i)
        for (const float beside : {before[r > 0 ? r - 1 : 0][i], before[std::min(r + 1, by.size() - 1)][i], before[r][i > 0 ? i - 1 : 0], before[r][std::min(i + 1, by[r].size() - 1)]}) by[r][i] = std::max(by[r][i], beside - Steeper * thickness);
  }
  for (size_t r = 0; r < rows.size(); ++r)
    for (size_t i = 0; i < rows[r].size(); ++i) rows[r][i] += SkinNormal(rows[r][i]) * by[r][i];
}

}  // namespace

Vec OnBone(Vec at, float thickness) {
  static const Field bones = [] {
    std::vector<Field> all{WholeSkull(), Ball(mark::Eye, 1.2f), FieldOf("mandibula"), FieldOf("scapula"), FieldOf("clavicula")};
    for (const char* number : {"iv", "v", "vi", "vii", "viii", "ix", "x"}) all.push_back(FieldOf(std::string("costa ") + number)), all.push_back(FieldOf(std::string("cartilago costalis ") + number));
    return JoinAll(all);
  }();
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
    stations.push_back({lie == Lie::Under && !end ? Below(k.at, depth + FatLayer) : AtLeastBelow(k.at, depth + (lie == Lie::Covered ? CoverLayer(k.at) : FatAbove(k.at, depth))), k.width, depth});
    const float swollen = (lie == Lie::Covered ? 0.4f : 1.f) * swelling * Smooth(0.35f, 1.0f, depth);
    stations.back().width += swollen, stations.back().depth += swollen;
  }
  // The side that the way runs along least; from there every station is turned until its breadth lies along the skin.
  const Vec way = glm::abs(stations.back().at - stations.front().at);
  const Vec side = way.x <= way.y && way.x <= way.z ? Vec(1, 0, 0) : way.z <= way.y ? Vec(0, 0, 1) : Vec(0, 1, 0);
  float last = 0;
  for (size_t i = 0; i < stations.size(); ++i) {
    const Vec run = glm::normalize(stations[std::min(i + 1, stations.size() - 1)].at - stations[i == 0 ? 0 : i - 1].at);
    const Vec breadth = glm::cross(SkinNormal(stations[i].at), run);
    const Vec across = glm::normalize(side - run * glm::dot(side, run)), third = glm::cross(run, across);
    float turn = glm::degrees(std::atan2(glm::dot(breadth, third), glm::dot(breadth, across)));
    while (turn - last > 90) turn -= 180;
    while (turn - last < -90) turn += 180;
    stations[i].turn = last = turn;
  }
  return Strand{stations, side, lie == Lie::Covered ? 1.1f : 0};
}

Flesh Broad(std::vector<std::vector<Vec>> rows, float thickness, float below) {
  constexpr float Thinnest = 0.3f;  // a finer rim would crumple
  const float end = std::min(0.35f, 0.4f / thickness);  // a thicker one would stand off its bone
  const auto share = [thickness, end](float along, float across) {
    const float tapered = Mix(end, 1, Smooth(0, 0.3f, along) * Smooth(1, 0.7f, along)) * Mix(1, 0.5f, std::pow(std::abs(2 * across - 1), 4.f));
    return std::max(tapered, std::min(Thinnest / thickness, 1.f));
  };
  for (size_t r = 0; r < rows.size(); ++r)
    for (size_t i = 0; i < rows[r].size(); ++i) {
      const float half = 0.5f * thickness * share(float(i) / float(rows[r].size() - 1), float(r) / float(rows.size() - 1));
      const bool isEnd = i == 0 || i + 1 == rows[r].size();  // on a bone, which may lie deeper
      const float depth = below >= 0 ? below - 0.5f * thickness + half : half + FatLayer;
      rows[r][i] = below >= 0 && !isEnd ? Below(rows[r][i], depth) : AtLeastBelow(rows[r][i], depth);
      if (below >= 0 && below < 1) rows[r][i] = OnBone(rows[r][i], 2 * half);
    }
  return Layer{std::move(rows), {.thickness = thickness, .profile = share}};
}

Field Strap(const std::vector<Knot>& knots, const std::vector<Grip>& grips, const StrapStyle& style) {
  constexpr int Rows = 7;
  constexpr float Apart = 0.35f, Tip = 0.35f, Dive = 0.6f;
  std::vector<Vec> way, widths;
  for (const Knot& k : knots) way.push_back(k.at), widths.push_back({k.width, 0, 0});
  const float length = glm::distance(way.front(), way[way.size() / 2]) + glm::distance(way[way.size() / 2], way.back());
  const int last = std::max(int(length / Apart), 4);
  const auto isHeld = [&](bool last) { return std::ranges::any_of(grips, [=](const Grip& grip) { return grip.isInsertion == last; }); };
  const auto place = [&](Vec at) { return style.below > 0 ? Below(at, style.below) : AtLeastBelow(at, 0.5f * style.thickness + 0.08f); };
  std::vector<std::vector<Vec>> rows(Rows);
  for (int i = 0; i <= last; ++i) {
    const float t = float(i) / float(last), toEnd = std::min(t, 1 - t) * length / Tip;
    // An end in the skin or in another muscle is round.
    const float round = toEnd >= 1 || isHeld(t > 0.5f) ? 1.f : std::max(std::sqrt(1 - (1 - toEnd) * (1 - toEnd)), 0.4f);
    const Vec run = CurveAt(way, std::min(t + 0.1f, 1.f)) - CurveAt(way, std::max(t - 0.1f, 0.f)), at = place(CurveAt(way, t));
    const Vec across = glm::normalize(glm::cross(glm::normalize(Slope(Outline(), at, 0.6f)), run)) * CurveAt(widths, t).x * round;
    for (int r = 0; r < Rows; ++r) rows[size_t(r)].push_back(OnBone(place(at + across * (2.f * float(r) / (Rows - 1) - 1)), style.thickness));
  }
  // What the bones lift it by has no steps.
  for (int round = 0; round < 2; ++round)
    for (auto& row : rows) {
      const auto rough = row;
      for (size_t i = 1; i + 1 < row.size(); ++i) row[i] = OnBone(0.5f * rough[i] + 0.25f * (rough[i - 1] + rough[i + 1]), style.thickness);
    }
  for (const Grip& grip : grips) TakeToBone(rows, grip, style.thickness);
  if (style.over) LieOver(style.over, rows, style.thickness);
  const float dives = style.into ? DiveInto(style.into, rows) : 1;
  const float before = Dive / length;
  return Sheet(rows, {.thickness = style.thickness, .profile = [=](float along, float across) { return Mix(1, 0.65f, std::pow(std::abs(2 * across - 1), 3.f)) * Mix(1, 0.6f, Smooth(dives - before, dives, along)); }});
}

std::vector<std::vector<Vec>> Draped(const std::vector<std::vector<Vec>>& net, int rows, int columns, float below, float thickness) {
  std::vector<std::vector<Vec>> out(static_cast<size_t>(rows));
  for (int c = 0; c < columns; ++c) {
    std::vector<Vec> across;
    for (const auto& row : net) across.push_back(CurveAt(row, float(c) / float(columns - 1)));
    for (int r = 0; r < rows; ++r) out[size_t(r)].push_back(Below(CurveAt(across, float(r) / float(rows - 1)), below));
  }
  // What a bone lifts takes its surroundings along, as cloth does.
  std::vector<std::vector<Vec>> by(out.size(), std::vector<Vec>(size_t(columns), Vec(0)));
  for (int round = 0; round < 4; ++round) {
    for (size_t r = 0; r < out.size(); ++r)
      for (size_t c = 0; c < out[r].size(); ++c) by[r][c] = OnBone(out[r][c] + by[r][c], thickness) - out[r][c];
    if (round == 3) break;
    const auto rough = by;
    for (size_t r = 0; r < out.size(); ++r)
      for (size_t c = 0; c < out[r].size(); ++c)
        by[r][c] = 0.4f * rough[r][c] + 0.15f * (rough[r > 0 ? r - 1 : 0][c] + rough[std::min(r + 1, out.size() - 1)][c] + rough[r][c > 0 ? c - 1 : 0] + rough[r][std::min(c + 1, out[r].size() - 1)]);
  }
  for (size_t r = 0; r < out.size(); ++r)
    for (size_t c = 0; c < out[r].size(); ++c) out[r][c] += by[r][c];
  return out;
}

Field Ring(const RingStyle& style) {
  constexpr int Rows = 7, Points = 32;
  std::vector<std::vector<Vec>> rows(Rows, std::vector<Vec>(Points));
  for (int r = 0; r < Rows; ++r)
    for (int i = 0; i < Points; ++i) {
      const Vec place = style.place(glm::radians(style.seam) + float(i) * 6.2831853f / Points, float(r) / (Rows - 1));
      rows[size_t(r)][size_t(i)] = FromFront({place.x, place.y}, place.z);
    }
  const auto level = [&] {
    const auto rough = rows;
    for (size_t r = 0; r < Rows; ++r)
      for (size_t i = 0; i < Points; ++i)
        rows[r][i].z = 0.4f * rough[r][i].z + 0.15f * (rough[r][(i + 1) % Points].z + rough[r][(i + Points - 1) % Points].z + rough[r > 0 ? r - 1 : 0][i].z + rough[std::min(r + 1, size_t(Rows - 1))][i].z);
  };
  for (int round = 0; round < style.levelling; ++round) level();
  const auto lift = [&] {
    for (auto& row : rows)
      for (Vec& at : row)
        for (int i = 0; i < 3; ++i) at.z += glm::distance(OnBone(at, style.thickness), at);
  };
  lift(), level(), lift();
  for (auto& row : rows) row.push_back(row[0]), row.push_back(row[1]);  // the ends overlap
  // Its outer border runs out into what lies around it.
  return Sheet(rows, {.thickness = style.thickness, .profile = [border = style.border](float, float across) { return Mix(0.7f, 1, Smooth(0, 0.2f, across)) * Mix(1, border, Smooth(0.6f, 1, across)); }, .broadest = 0.25f});
}

Strand Cord(const std::vector<Vec>& way, float first, float last) {
  std::vector<Station> stations;
  for (size_t i = 0; i < way.size(); ++i) stations.push_back({way[i], Mix(first, last, float(i) / float(way.size() - 1)), Mix(first, last, float(i) / float(way.size() - 1))});
  const Vec run = way.back() - way.front();
  return {stations, glm::cross(run, std::abs(run.y) < 0.7f * glm::length(run) ? Vec(0, 1, 0) : Vec(1, 0, 0))};
}

Flesh RayTendons(std::vector<Vec> (*joints)(int ray), const std::vector<Vec>& from, size_t lastJoint, Vec lift, float radius, Vec outerBy, Tips tips) {
  std::vector<Flesh> all;
  const Vec across = glm::normalize(joints(2)[1] - joints(5)[1]);
  for (int ray = 2; ray <= 5; ++ray) {
    const auto j = joints(ray);
    const float place = 3.5f - float(ray);
    const bool isInSecondLayer = outerBy != Vec(0) && std::abs(place) > 1;
    std::vector<Vec> way{from[0] + across * place * radius * 0.9f};
    for (size_t i = 1; i < from.size(); ++i) way.push_back(from[i] + across * (isInSecondLayer ? place * 0.47f : place) * radius * 2.3f * float(i) + (isInSecondLayer ? outerBy : Vec(0)));
    // Straight to the knuckle.
    const Vec knuckle = j[1] + lift * 1.05f;
    way.insert(way.end(), {glm::mix(way.back(), knuckle, 0.45f), glm::mix(way.back(), knuckle, 0.8f), knuckle});
    if (tips == Tips::Split) {
      const Vec bone = j[lastJoint - 1] - j[lastJoint - 2], fork = j[lastJoint - 2] + 0.35f * bone + lift * 0.85f, aside = 0.36f * glm::normalize(glm::cross(bone, lift));
      way.push_back(fork);
      for (const Vec by : {aside, -aside}) all.push_back(Cord({fork, glm::mix(fork, j[lastJoint - 1] + lift * 0.5f, 0.5f) + 0.8f * by, j[lastJoint - 1] + lift * 0.45f + by, glm::mix(j[lastJoint - 1], j[lastJoint], 0.25f) + lift * 0.3f + by}, radius * 0.75f, radius * 0.7f));
    } else
      for (size_t i = 2; i <= lastJoint; ++i) way.push_back(glm::mix(j[i - 1], j[i], i == lastJoint ? 0.25f : 1.f) + lift * 0.62f);
    all.push_back(Cord(way, radius, radius * 0.8f));
  }
  return Together(all, 0.08f);
}

Painter LongMusclePainter(std::function<float(Vec)> reached, float firstTendon) {
  return [flesh = MusclePainter(firstTendon, 0), sinew = PainterFor("tendon"), reached = std::move(reached)](Vec p, Vec n, const FieldNode& body) {
    const float tendon = Smooth(-1.5f, 1.5f, reached(p) + 0.8f * Clouds(p / 0.7f, 2, 12));
    const Paint a = flesh(p, n, body), b = sinew(p, n, body);
    return Paint{glm::mix(a.colour, b.colour, tendon), Mix(a.height, b.height, tendon)};
  };
}

Painter TwoBelliedPainter(float from, float to) {
  return [flesh = MusclePainter(0.04f, 0.04f), sinew = PainterFor("tendon"), from, to](Vec p, Vec n, const FieldNode& body) {
    constexpr float Soft = 0.02f;
    const float along = body.GrainAt(p).along;
    const Paint a = flesh(p, n, body), b = sinew(p, n, body);
    return Paint{glm::mix(a.colour, b.colour, Smooth(from - Soft, from + Soft, along) * Smooth(to + Soft, to - Soft, along)), a.height};
  };
}

Shape& AddMuscle(ShapeList& list, const std::string& id, size_t triangles, std::function<Flesh()> model, float firstTendon, float lastTendon) {
  AddToArrangement(id, std::move(model));
  return list.Add(id, triangles, [id] { return Arranged(id); }).Painted(MusclePainter(firstTendon, lastTendon)).Single();
}

}  // namespace sample
