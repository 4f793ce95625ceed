// Bent layers over a net of curves.
#include <cmath>

#include "sculpt/Field.h"

namespace sample {
namespace {

struct Net {
    // Row after row, with one more knot beyond every border, where the net goes on straight.
    std::vector<Vec> knots;
    int rows = 0, columns = 0;
    SheetStyle style;
    float length = 0, width = 0;
    Box bounds;

    // Needs at least two rows of at least two points, all equally long, since a border knot is
    // computed from the two next to it. The row 1, 3, 4 becomes -1, 1, 3, 4, 5.
    explicit Net(const std::vector<std::vector<Vec>>& points)
        : rows(int(points.size())), columns(int(points.front().size())) {
        std::vector<std::vector<Vec>> wide;
        const auto beyond = [](Vec end, Vec before) { return 2.f * end - before; };
        for (auto row : points) {
            row.insert(row.begin(), beyond(row[0], row[1]));
            row.push_back(beyond(row[row.size() - 1], row[row.size() - 2]));
            wide.push_back(std::move(row));
        }
        // Made from rows that are already widened, so the corners go on straight both ways and
        // knots gets (rows + 2) * (columns + 2) entries, as Row expects.
        std::vector<Vec> first, last;
        for (size_t i = 0; i < wide[0].size(); ++i) {
            first.push_back(beyond(wide[0][i], wide[1][i]));
            last.push_back(beyond(wide[wide.size() - 1][i], wide[wide.size() - 2][i]));
        }
        knots = first;
        for (const auto& row : wide) knots.insert(knots.end(), row.begin(), row.end());
        knots.insert(knots.end(), last.begin(), last.end());
    }
    // Four neighbouring knots of a row; row and column count from the knot beyond the border.
    const Vec* Row(int row, int column) const { return &knots[size_t(row * (columns + 2) + column)]; }
};

// Catmull-Rom weights w of four knots for the share f between the middle two, and their
// derivatives d. f = 0 gives 0, 1, 0, 0, so the surface passes through the knots; f = 0.5 gives
// -0.0625, 0.5625, 0.5625, -0.0625.
void Weights(float f, float w[4], float d[4]) {
    const float f2 = f * f, f3 = f2 * f;
    w[0] = 0.5f * (-f3 + 2 * f2 - f), w[1] = 0.5f * (3 * f3 - 5 * f2 + 2), w[2] = 0.5f * (-3 * f3 + 4 * f2 + f),
    w[3] = 0.5f * (f3 - f2);
    d[0] = 0.5f * (-3 * f2 + 4 * f - 1), d[1] = 0.5f * (9 * f2 - 10 * f), d[2] = 0.5f * (-9 * f2 + 8 * f + 1),
    d[3] = 0.5f * (3 * f2 - 2 * f);
}

struct Spot {
    Vec at, du, dv;
};

// u runs along the rows (0 to columns - 1), v across them (0 to rows - 1).
Spot SpotAt(const Net& net, float u, float v) {
    // The last cell takes the far border, too: with 4 columns u = 3 gives i = 2 and a share of 1.
    // Row(j + r, i) starts one knot before the cell, thanks to the border knots.
    const int i = std::clamp(int(u), 0, net.columns - 2), j = std::clamp(int(v), 0, net.rows - 2);
    float wu[4], du[4], wv[4], dv[4];
    Weights(u - float(i), wu, du);
    Weights(v - float(j), wv, dv);
    Spot out{Vec(0), Vec(0), Vec(0)};
    for (int r = 0; r < 4; ++r) {
        const Vec* k = net.Row(j + r, i);
        const Vec row = k[0] * wu[0] + k[1] * wu[1] + k[2] * wu[2] + k[3] * wu[3];
        const Vec slope = k[0] * du[0] + k[1] * du[1] + k[2] * du[2] + k[3] * du[3];
        out.at += row * wv[r], out.du += slope * wv[r], out.dv += row * dv[r];
    }
    return out;
}

struct Mark {
    Spot spot;
    float u, v;
};

// The marks' places, laid out so that the compiler measures many distances at once.
class Places {
public:
    explicit Places(const std::vector<Mark>& marks) {
        for (const Mark& m : marks) _x.push_back(m.spot.at.x), _y.push_back(m.spot.at.y), _z.push_back(m.spot.at.z);
        const size_t full = (marks.size() + Batch - 1) / Batch * Batch;  // filled up with places that are never near
        _x.resize(full, 1e8f), _y.resize(full, 1e8f), _z.resize(full, 1e8f);
    }

    size_t Nearest(Vec p) const {
        size_t nearest = 0;
        // The fillers lie some 3e16 away in squares, under this start, but share their batch with
        // at least one real mark, which is nearer. Of equally near marks the first wins.
        float least = 1e18f, away[Batch];
        for (size_t from = 0; from < _x.size(); from += Batch) {
            const float *x = &_x[from], *y = &_y[from], *z = &_z[from];
            for (size_t i = 0; i < Batch; ++i) {
                const float dx = x[i] - p.x, dy = y[i] - p.y, dz = z[i] - p.z;
                away[i] = dx * dx + dy * dy + dz * dz;
            }
            for (size_t i = 0; i < Batch; ++i)
                if (away[i] < least) least = away[i], nearest = from + i;
        }
        return nearest;
    }

private:
    static constexpr size_t Batch = 32;
    std::vector<float> _x, _y, _z;
};

// A distance field: Locate finds the nearest place on the middle surface, and DepthAt takes half
// the thickness there off the distance. Near gives smaller copies that share the net but keep
// fewer marks to search.
class SheetNode : public FieldNode {
public:
    SheetNode(std::shared_ptr<const Net> net, std::vector<Mark> marks)
        : _net(std::move(net)), _marks(std::move(marks)), _places(_marks) {}

    float At(Vec p) const override { return DepthAt(p).distance; }
    Depth DepthAt(Vec p) const override {
        float u, v;
        const Vec at = Locate(p, u, v);
        const float half = HalfThickness(u / float(_net->columns - 1), v / float(_net->rows - 1));
        return {glm::length(p - at) - half, half};
    }
    Box Bounds() const override { return _net->bounds; }

    FieldPtr Near(Vec centre, float radius, float) const override {
        if (_marks.size() < 6) return nullptr;
        float least = 1e9f;
        for (const Mark& m : _marks) least = std::min(least, glm::length(m.spot.at - centre));
        // For a place within radius of centre some mark is at most least + radius away, so its
        // nearest one lies at most least + 2 * radius from centre and is kept. With least 1 and
        // radius 0.5 marks up to 2.001 stay.
        std::vector<Mark> near;
        for (const Mark& m : _marks)
            if (glm::length(m.spot.at - centre) <= least + 2 * radius + 1e-3f) near.push_back(m);
        return near.size() < _marks.size() ? std::make_shared<SheetNode>(_net, std::move(near)) : nullptr;
    }

    Grain GrainAt(Vec p) const override {
        constexpr int Exactly = 30;  // far from the net it takes many; what is left would part the fibres into scales
        float u, v;
        const Vec nearest = Locate(p, u, v, Exactly);
        const float rows = float(_net->rows - 1);
        const Spot spot = SpotAt(*_net, u, v);
        const Vec fibre = glm::normalize(spot.du + Vec(0, 0, 1e-6f)),
                  aside = spot.dv - fibre * glm::dot(spot.dv, fibre);
        // The breadth here compared with where width was measured: 0.5 for each of 4 spans and a
        // width of 4 give 0.5. Dividing by it below brings distances beside the net to the scale
        // of across.
        const float spread = glm::length(aside) * rows / _net->width;
        // Beside the net its fibres go on.
        const float beyond = glm::dot(p - nearest, aside) / std::max(glm::length(aside) * spread, 1e-3f);
        return {.along = u / float(_net->columns - 1),
                .across = v / rows * _net->width + beyond,
                .length = _net->length,
                .spread = spread,
                .breadth = _net->width};
    }

    float Thinnest() const override {
        return _net->style.thickness * (_net->style.profile ? 0.5f : std::max(_net->style.edge, 0.1f));
    }

private:
    float HalfThickness(float along, float across) const {
        const SheetStyle& s = _net->style;
        if (s.profile) {
            // A negative share goes through and keeps the distance in DepthAt above 0, which
            // leaves a hole; other shares are held at 0.02 or more, so that the sheet does not
            // vanish.
            const float share = s.profile(along, across);
            return 0.5f * s.thickness * (share < 0 ? share : std::max(share, 0.02f));
        }
        const auto full = [](float x) { return 1 - std::pow(2 * x - 1, 4.f); };
        return 0.5f * s.thickness * Mix(s.edge, 1, full(along) * full(across));
    }

    // Starts at the nearest mark and steps to the foot of p on the tangent plane, round after
    // round. The rounds refine that start but do not look elsewhere, so the marks must be dense
    // enough to begin on the right fold. u and v stay within the net and belong to the place
    // returned.
    Vec Locate(Vec p, float& u, float& v, int rounds = 3) const {
        const Mark& nearest = _marks[_places.Nearest(p)];
        Spot s = nearest.spot;
        u = nearest.u, v = nearest.v;
        const float lastU = float(_net->columns - 1), lastV = float(_net->rows - 1);
        for (int round = 0; round < rounds; ++round) {
            const Vec off = p - s.at;
            const float a = glm::dot(s.du, s.du) + 1e-9f, b = glm::dot(s.du, s.dv), c = glm::dot(s.dv, s.dv) + 1e-9f;
            const float e = glm::dot(off, s.du), f = glm::dot(off, s.dv), det = a * c - b * b;
            // Where both slopes are nearly parallel, with a squared sine of 1e-4 or less between
            // them, the equations have no steady solution, so the step goes along u alone.
            const bool flat = det > 1e-4f * a * c;
            float du = flat ? (e * c - f * b) / det : e / a, dv = flat ? (f * a - e * b) / det : 0;
            // At the border slide along it.
            if ((u <= 0 && du < 0) || (u >= lastU && du > 0)) du = 0, dv = f / c;
            // The other direction is solved anew by itself, as the joint solution counted on both.
            // In a corner with both steps pointing outwards neither is left.
            if ((v <= 0 && dv < 0) || (v >= lastV && dv > 0))
                dv = 0, du = (u <= 0 && e < 0) || (u >= lastU && e > 0) ? 0 : e / a;
            // The tangent plane tells little about places far off, so a du of 1.7 moves u by just
            // 0.5.
            u = std::clamp(u + std::clamp(du, -0.5f, 0.5f), 0.f, lastU);
            v = std::clamp(v + std::clamp(dv, -0.5f, 0.5f), 0.f, lastV);
            s = SpotAt(*_net, u, v);
            if (rounds > 3 && std::max(std::abs(du), std::abs(dv)) < 1e-3f) break;
        }
        return s.at;
    }

    std::shared_ptr<const Net> _net;
    // Has to stay before _places, which is built from it in the constructor.
    std::vector<Mark> _marks;
    Places _places;
};

// Rows become columns.
std::vector<std::vector<Vec>> Transposed(const std::vector<std::vector<Vec>>& rows) {
    std::vector<std::vector<Vec>> out(rows.front().size());
    for (const auto& row : rows)
        for (size_t i = 0; i < row.size(); ++i) out[i].push_back(row[i]);
    return out;
}

float WidestSpan(const std::vector<std::vector<Vec>>& rows) {
    float widest = 0;
    for (const auto& row : rows)
        for (size_t i = 0; i + 1 < row.size(); ++i) widest = std::max(widest, glm::distance(row[i], row[i + 1]));
    return widest;
}

// Every span is divided into equally many, so that shares along the rows stay what they were.
std::vector<std::vector<Vec>> FinerAlong(const std::vector<std::vector<Vec>>& rows, float step) {
    // The widest span of all rows sets the count, so the rows stay equally long: 4 knots, a widest
    // span of 1 and a step of 0.4 give 3 * 3 = 9 spans.
    const int spans = int(rows.front().size() - 1) * std::max(int(std::ceil(WidestSpan(rows) / step)), 1);
    std::vector<std::vector<Vec>> out;
    for (const auto& row : rows) {
        std::vector<Vec>& finer = out.emplace_back();
        for (int i = 0; i <= spans; ++i) finer.push_back(CurveAt(row, float(i) / float(spans)));
    }
    return out;
}

}  // namespace

std::vector<std::vector<Vec>> Finer(const std::vector<std::vector<Vec>>& rows, float step) {
    return Transposed(FinerAlong(Transposed(FinerAlong(rows, step)), step));
}

Field Sheet(const std::vector<std::vector<Vec>>& rows, const SheetStyle& style) {
    auto net = std::make_shared<Net>(rows);
    net->style = style;
    // Marks lie close enough to find the nearest place from them.
    constexpr float Apart = 0.8f;
    const int fineU = std::clamp(int(std::ceil(WidestSpan(rows) / Apart)), 3, 5);
    const int fineV = std::clamp(int(std::ceil(WidestSpan(Transposed(rows)) / Apart)), 3, 5);
    const int stepsU = fineU * (net->columns - 1), stepsV = fineV * (net->rows - 1);
    std::vector<Mark> marks;
    for (int j = 0; j <= stepsV; ++j)
        for (int i = 0; i <= stepsU; ++i) {
            const float u = float(i) / float(fineU), v = float(j) / float(fineV);
            marks.push_back({SpotAt(*net, u, v), u, v});
            net->bounds.Add(marks.back().spot.at);
        }
    const auto mark = [&](int j, int i) { return marks[size_t(j * (stepsU + 1) + i)].spot.at; };
    for (int i = 0; i < stepsU; ++i) net->length += glm::length(mark(stepsV / 2, i + 1) - mark(stepsV / 2, i));
    // broadest has to be a share from 0 to 1 of the rows' course, or mark would read outside its
    // row.
    const int broadest = int(float(stepsU) * style.broadest);
    for (int j = 0; j < stepsV; ++j) net->width += glm::length(mark(j + 1, broadest) - mark(j, broadest));
    // 0.5 would be the sheet's own half thickness; the rest leaves room for bulges between the
    // marks.
    net->bounds = net->bounds.Grown(style.thickness * 0.75f);
    return Field(std::make_shared<SheetNode>(net, std::move(marks)));
}

}  // namespace sample
