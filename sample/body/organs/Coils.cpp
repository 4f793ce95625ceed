#include "body/organs/Coils.h"

#include <random>

namespace sample {
namespace {

class Growth {
public:
  Growth(const std::vector<Vec>& start, const Field& room, const Coils& coils) : _room(room), _radius(coils.radius), _step(coils.radius) {
    float length = 0;
    for (size_t i = 1; i < start.size(); ++i) length += glm::length(start[i] - start[i - 1]);
    const int count = int(length / _step);
    for (int i = 0; i <= count; ++i) _way.push_back(CurveAt(start, float(i) / float(count)));
  }

  void GrowTo(size_t points) {
    while (_way.size() < points) {
      for (size_t i = 0; i < 1 + _way.size() / 24; ++i) Split(1 + _random() % (_way.size() - 2));
      for (int i = 0; i < 4; ++i) Settle();
    }
    for (int i = 0; i < 60; ++i) Settle();
    for (int i = 0; i < 4; ++i) Unkink();
  }

  const std::vector<Vec>& Way() const { return _way; }

private:
  void Split(size_t at) { _way.insert(_way.begin() + long(at), (_way[at - 1] + _way[at]) * 0.5f + Vec(0.01f, 0.02f, 0.015f)); }

  // Where the way turns back on itself, the tube would get a horn.
  void Unkink() {
    for (size_t i = 1; i + 1 < _way.size(); ++i)
      if (glm::length(_way[i + 1] - _way[i - 1]) < 1.3f * _step) _way[i] = 0.25f * _way[i - 1] + 0.5f * _way[i] + 0.25f * _way[i + 1];
  }

  // One step towards even distances, soft bends, room between the coils, and no coil outside.
  void Settle() {
    std::vector<Vec> pull(_way.size(), Vec(0));
    const auto keepApart = [&](size_t i, size_t j, float distance, float share) {
      const Vec d = _way[j] - _way[i];
      const float l = std::max(glm::length(d), 1e-3f);
      const Vec move = d / l * ((l - distance) * 0.5f * share);
      pull[i] += move, pull[j] -= move;
    };
    const float apart = 2 * _radius + 0.1f;
    const size_t neighbours = size_t(apart / _step * 1.5f) + 1;
    for (size_t i = 0; i < _way.size(); ++i) {
      if (i + 1 < _way.size()) keepApart(i, i + 1, _step, 0.7f);
      // Bends no tighter than the tube is wide.
      if (i + 3 < _way.size() && glm::length(_way[i + 3] - _way[i]) < 2.0f * _radius) keepApart(i, i + 3, 2.0f * _radius, 0.5f);
      for (size_t j = i + neighbours; j < _way.size(); ++j) {
        const Vec d = _way[j] - _way[i];
        if (glm::dot(d, d) < apart * apart) keepApart(i, j, apart, 0.6f);
      }
    }
    for (size_t i = 1; i + 1 < _way.size(); ++i) {
      const Vec bend = (_way[i - 1] + _way[i + 1]) * 0.5f - _way[i];
      _way[i] += glm::clamp(pull[i], -0.5f, 0.5f) + bend * 0.25f;
      const float out = _room(_way[i]) + _radius;
      if (out <= 0) continue;
      const Vec slope = Slope(_room, _way[i], 0.2f);
      _way[i] -= slope * (std::min(out, 1.f) * 0.7f / std::max(glm::dot(slope, slope), 0.1f));
    }
  }

  std::vector<Vec> _way;
  const Field& _room;
  float _radius, _step;
  std::minstd_rand _random{7};
};

}  // namespace

std::vector<Vec> Coiled(const std::vector<Vec>& start, const Field& room, const Coils& coils) {
  Growth growth(start, room, coils);
  growth.GrowTo(coils.points);
  return growth.Way();
}

}  // namespace sample
