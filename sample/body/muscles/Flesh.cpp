/*
 * Keeps a muscle as a list of parts and turns them into one solid by joining them in order. The
 * methods that change something return an altered copy and leave the original as it was. Relief,
 * furrow and general cover belong to the whole and not to a part.
 */
#include "body/muscles/Flesh.h"

#include <algorithm>

namespace sample {

// A finished field is taken as it is, since the plain overload wins over the template; strands and
// layers are built by their own Solid.
static constexpr struct {
  Field operator()(const Field& fixed) const { return fixed; }
  template <class T>
  Field operator()(const T& body) const { return body.Solid(); }
} Solidified;

float Layer::HalfThickness(size_t row, size_t column) const {
  // Needs two rows and two places in a row, or it divides zero by zero.
  const float along = float(column) / float(rows[row].size() - 1), across = float(row) / float(rows.size() - 1);
  return 0.5f * style.thickness * (style.profile ? style.profile(along, across) : 0.7f);
}

// Only the parts of `other` come along: its relief, furrow and general cover are left behind.
Flesh Flesh::Join(const Flesh& other, float blend) const {
  Flesh both = *this;
  for (const Part& part : other._parts) both._parts.push_back(part), both._parts.back().blend = std::max(part.blend, blend);
  return both;
}

Flesh Flesh::Ridged(std::function<float(Vec)> height, float highest) const {
  Flesh ridged = *this;
  ridged._relief = std::move(height), ridged._highest = highest;
  return ridged;
}

Flesh Flesh::Parted(std::function<float(Vec)> depth) const {
  Flesh parted = *this;
  parted._parting = std::move(depth);
  return parted;
}

// The first two parts must be strands. The result holds their solids itself, so it may outlive
// this Flesh. Places 0.3 from one and 0.9 from the other are 0.6 apart and still get a little
// depth; from 0.75 on there is none.
std::function<float(Vec)> Flesh::Furrow() const {
  constexpr float Width = 0.75f;
  if (!_parting) return {};
  const auto head = [this](size_t i) { return std::get<Strand>(_parts[i].body).Solid(); };
  return [depth = _parting, one = head(0), other = head(1)](Vec p) {
    const float apart = std::abs(one(p) - other(p));
    return apart < Width ? depth(p) * Smooth(Width, 0, apart) : 0;
  };
}

Flesh Flesh::Flattened() const {
  Flesh flat = *this;
  for (Strand* strand : flat.Strands()) strand->isFlat = true;
  return flat;
}

Flesh Flesh::Covered(float cover) const {
  Flesh covered = *this;
  covered._cover = cover;
  return covered;
}

float Flesh::Cover() const {
  float cover = _cover;
  for (const Part& part : _parts)
    if (const Strand* strand = std::get_if<Strand>(&part.body)) cover = std::max(cover, strand->cover);
  return cover;
}

bool Flesh::IsOne() const {
  return _parts.size() < 2 || std::ranges::any_of(_parts, [](const Part& part) { return part.blend > 0; });
}

Field Flesh::Solid() const {
  Field solid;
  for (const Part& part : _parts) {
    const Field next = std::visit(Solidified, part.body);
    solid = solid ? solid.Join(next, part.blend) : next;
  }
  // Laid on after all joining, so that it runs across the seams.
  return _relief ? solid.Ridged(_relief, _highest) : solid;
}

Flesh Together(const std::vector<Flesh>& parts, float blend) {
  // Begins with an empty Flesh: relief, furrow or general cover must be given to the result, not
  // to the parts.
  Flesh all;
  for (const Flesh& part : parts) all = all.Join(part, blend);
  return all;
}

}  // namespace sample
