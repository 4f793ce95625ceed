// Bent layers over a net of curves.
#include <cmath>

#include "sculpt/Field.h"

namespace sample {
namespace {

struct Net {
  std::vector<Vec> points;  // row after row
  int rows = 0, columns = 0;
  SheetStyle style;
  float length = 0, width = 0;
  Box bounds;

  Vec Knot(int row, int column) const {
    // Beyond the border the net goes on straight.
    if (row < 0) return 2.f * Knot(0, column) - Knot(1, column);
    if (row >= rows) return 2.f * Knot(rows - 1, column) - Knot(rows - 2, column);
    if (column < 0) return 2.f * Knot(row, 0) - Knot(row, 1);
    if (column >= columns) return 2.f * Knot(row, columns - 1) - Knot(row, columns - 2);
    return points[size_t(row * columns + column)];
  }
};

void Weights(float f, float w[4], float d[4]) {
  const float f2 = f * f, f3 = f2 * f;
  w[0] = 0.5f * (-f3 + 2 * f2 - f), w[1] = 0.5f * (3 * f3 - 5 * f2 + 2), w[2] = 0.5f * (-3 * f3 + 4 * f2 + f), w[3] = 0.5f * (f3 - f2);
  d[0] = 0.5f * (-3 * f2 + 4 * f - 1), d[1] = 0.5f * (9 * f2 - 10 * f), d[2] = 0.5f * (-9 * f2 + 8 * f + 1), d[3] = 0.5f * (3 * f2 - 2 * f);
}

struct Spot {
  Vec at, du, dv;
};

// u runs along the rows (0 to columns - 1), v across them (0 to rows - 1).
Spot SpotAt(const Net& net, float u, float v) {
  const int i = std::clamp(int(u), 0, net.columns - 2), j = std::clamp(int(v), 0, net.rows - 2);
  float wu[4], du[4], wv[4], dv[4];
  Weights(u - float(i), wu, du);
  Weights(v - float(j), wv, dv);
  Spot out{Vec(0), Vec(0), Vec(0)};
  for (int r = 0; r < 4; ++r) {
    Vec row(0), slope(0);
    for (int c = 0; c < 4; ++c) {
      const Vec k = net.Knot(j + r - 1, i + c - 1);
      row += k * wu[c], slope += k * du[c];
    }
    out.at += row * wv[r], out.du += slope * wv[r], out.dv += row * dv[r];
  }
  return out;
}

struct Mark {
  Vec at;
  float u, v;
};

class SheetNode : public FieldNode {
public:
  SheetNode(std::shared_ptr<const Net> net, std::vector<Mark> marks) : _net(std::move(net)), _marks(std::move(marks)) {}

  float At(Vec p) const override {
    float u, v;
    const Vec at = Locate(p, u, v);
    return glm::length(p - at) - HalfThickness(u / float(_net->columns - 1), v / float(_net->rows - 1));
  }
  Box Bounds() const override { return _net->bounds; }

  FieldPtr Near(Vec centre, float radius, float) const override {
    if (_marks.size() < 6) return nullptr;
    float least = 1e9f;
    for (const Mark& m : _marks) least = std::min(least, glm::length(m.at - centre));
    std::vector<Mark> near;
    for (const Mark& m : _marks)
      if (glm::length(m.at - centre) <= least + 2 * radius + 1e-3f) near.push_back(m);
    return near.size() < _marks.size() ? std::make_shared<SheetNode>(_net, std::move(near)) : nullptr;
  }

  Grain GrainAt(Vec p) const override {
    float u, v;
    Locate(p, u, v);
    return {u / float(_net->columns - 1), v / float(_net->rows - 1) * _net->width, _net->length};
  }

  float Thinnest() const override { return _net->style.thickness * (_net->style.profile ? 0.5f : std::max(_net->style.edge, 0.1f)); }

private:
  float HalfThickness(float along, float across) const {
    const SheetStyle& s = _net->style;
    if (s.profile) return 0.5f * s.thickness * std::max(s.profile(along, across), 0.02f);
    const auto full = [](float x) { return 1 - std::pow(2 * x - 1, 4.f); };
    return 0.5f * s.thickness * Mix(s.edge, 1, full(along) * full(across));
  }

  Vec Locate(Vec p, float& u, float& v) const {
    float least = 1e18f;
    for (const Mark& m : _marks) {
      const Vec d = m.at - p;
      const float l = glm::dot(d, d);
      if (l < least) least = l, u = m.u, v = m.v;
    }
    const float lastU = float(_net->columns - 1), lastV = float(_net->rows - 1);
    Spot s = SpotAt(*_net, u, v);
    for (int round = 0; round < 3; ++round) {
      const Vec off = p - s.at;
      const float a = glm::dot(s.du, s.du) + 1e-9f, b = glm::dot(s.du, s.dv), c = glm::dot(s.dv, s.dv) + 1e-9f;
      const float e = glm::dot(off, s.du), f = glm::dot(off, s.dv), det = a * c - b * b;
      const bool flat = det > 1e-4f * a * c;
      float du = flat ? (e * c - f * b) / det : e / a, dv = flat ? (f * a - e * b) / det : 0;
      // At the border slide along it.
      if ((u <= 0 && du < 0) || (u >= lastU && du > 0)) du = 0, dv = f / c;
      if ((v <= 0 && dv < 0) || (v >= lastV && dv > 0)) dv = 0, du = (u <= 0 && e < 0) || (u >= lastU && e > 0) ? 0 : e / a;
      u = std::clamp(u + std::clamp(du, -0.5f, 0.5f), 0.f, lastU);
      v = std::clamp(v + std::clamp(dv, -0.5f, 0.5f), 0.f, lastV);
      s = SpotAt(*_net, u, v);
    }
    return s.at;
  }

  std::shared_ptr<const Net> _net;
  std::vector<Mark> _marks;
};

}  // namespace

Field Sheet(const std::vector<std::vector<Vec>>& rows, const SheetStyle& style) {
  auto net = std::make_shared<Net>();
  net->rows = int(rows.size()), net->columns = int(rows.front().size());
  net->style = style;
  for (const auto& row : rows) net->points.insert(net->points.end(), row.begin(), row.end());
  const int stepsU = 5 * (net->columns - 1), stepsV = 5 * (net->rows - 1);
  std::vector<Mark> marks;
  for (int j = 0; j <= stepsV; ++j)
    for (int i = 0; i <= stepsU; ++i) {
      const float u = float(i) / 5, v = float(j) / 5;
      marks.push_back({SpotAt(*net, u, v).at, u, v});
      net->bounds.Add(marks.back().at);
    }
  const auto mark = [&](int j, int i) { return marks[size_t(j * (stepsU + 1) + i)].at; };
  for (int i = 0; i < stepsU; ++i) net->length += glm::length(mark(stepsV / 2, i + 1) - mark(stepsV / 2, i));
  for (int j = 0; j < stepsV; ++j) net->width += glm::length(mark(j + 1, stepsU / 2) - mark(j, stepsU / 2));
  net->bounds = net->bounds.Grown(style.thickness * 0.75f);
  return Field(std::make_shared<SheetNode>(net, std::move(marks)));
}

}  // namespace sample
