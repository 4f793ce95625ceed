#include "body/organs/Laying.h"

namespace sample {
namespace {

constexpr float Step = 0.5f, Highest = 6;

float Lift(const std::vector<Field>& bodies, Vec from, Vec up, float radius) {
  float lift = 0;
  for (const Field& body : bodies)
    while (lift < Highest && body(from + up * lift) < radius) lift += std::max(0.8f * (radius - body(from + up * lift)), 0.02f);
  return lift;
}

}  // namespace

std::vector<Vec> LaidOver(const std::vector<Field>& bodies, const std::vector<Vec>& way, Vec up, float radius) {
  float length = 0;
  for (size_t i = 1; i < way.size(); ++i) length += glm::length(way[i] - way[i - 1]);
  const size_t last = size_t(length / Step) + 2;
  std::vector<Vec> out;
  std::vector<float> lifts;
  for (size_t i = 0; i <= last; ++i) {
    out.push_back(CurveAt(way, float(i) / float(last)));
    lifts.push_back(i == 0 ? 0 : Lift(bodies, out.back(), glm::normalize(up), radius));
  }
  for (int round = 0; round < 6; ++round)
    for (size_t i = 1; i < last; ++i) lifts[i] = std::max(lifts[i], 0.5f * (lifts[i - 1] + lifts[i + 1]));
  for (size_t i = 0; i <= last; ++i) out[i] += glm::normalize(up) * lifts[i];
  return out;
}

}  // namespace sample
