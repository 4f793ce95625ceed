// Labels in rows above and below what they point at.
#include <random>

#include "annotation/labels/LabelArrangement.h"

namespace atlas::LabelArrangement {

namespace {

// Where the room goes that the labels of a row leave over, in shares of it.
struct Spacing {
    // The first is the share left of the first box, the second is split among the gaps; together
    // they must not exceed 1, or boxes would leave the strip.
    float before, between;
};
// The first one centres a row and is the default that SetInRows relies on; {0, 1} pushes the outer
// boxes to both ends.
constexpr Spacing Spacings[] = {{0.5f, 0},     {0, 0},         {1, 0},         {0, 1},
                                {0.25f, 0.5f}, {0.33f, 0.33f}, {0.25f, 0.25f}, {0.75f, 0}};

struct SpacedRow : Row {
    Spacing spacing = Spacings[0];
};

float RoomLeft(const Places& places, const Row& row, float gap) {
    // One gap is added in advance, as n boxes have n - 1 gaps: a strip of 300, a gap of 10 and
    // boxes of 100 and 80 leave 110. Less than 0 means that they do not fit.
    float room = row.strip.width + gap;
    for (const std::size_t place : row.places) room -= places[place].box.width + gap;
    return room;
}

void Set(Places& places, const SpacedRow& row, float gap) {
    // At least 1 gap, as a single box would otherwise lead to a division by zero.
    const float room = RoomLeft(places, row, gap), gaps = std::max(static_cast<float>(row.places.size()) - 1, 1.0f);
    // Centred, a room of 110 puts boxes of 100 and 80 with a gap of 10 at 55 and 165, and leaves
    // 55 at the end.
    float left = row.strip.x + row.spacing.before * room;
    for (const std::size_t place : row.places) {
        engine::Rect& box = places[place].box;
        // Boxes of different heights line up at the strip's greatest y.
        box = {left, row.strip.Max().y - box.height, box.width, box.height};
        left += box.width + gap + row.spacing.between * room / gaps;
    }
}

float WidestOf(const std::vector<Row>& rows) {
    // There must be a row, as the maximum of an empty range is undefined.
    return std::ranges::max(rows, {}, [](const Row& row) { return row.strip.width; }).strip.width;
}

// Labels change rows, places and spacings at random: at first also for the worse, later hardly ever.
class RowSearch {
public:
    // One meeting weighs as much as the squares of two lines as long as the widest row. The
    // beginning seeds the chance, so the same input gives the same result.
    RowSearch(const Places& places, const std::vector<Row>& rows, float gap, unsigned beginning)
        : _places(places), _gap(gap), _meeting(2 * WidestOf(rows) * WidestOf(rows)), _chance(beginning) {
        for (const Row& row : rows) _rows.push_back({row});
        SetInRows(_places, rows, gap);
        // SetInRows has moved the boxes since this member was built, so they are measured again.
        _tangle = MovingTangle(_places);
    }

    Places Run() {
        constexpr std::size_t Most = 6000, Usual = 24;  // of more labels, each step takes longer
        // Up to 24 labels get 6000 steps, 48 get 3000; there must be at least one label.
        const std::size_t steps = std::min(Most, Most * Usual / _places.size());
        // At first, one more meeting is accepted with a chance of exp(-2), about 14%, at the end
        // practically never.
        const float hottest = _meeting / 2, coldest = _meeting / 1500;
        const float cooling = std::pow(coldest / hottest, 1.0f / static_cast<float>(steps));
        Places best = _places;
        // The gain adds up the steps since the start, losses too, so the best places are copied
        // only at a new peak.
        float gain = 0, most = 0, heat = hottest;
        for (std::size_t step = 0; step < steps; ++step, heat *= cooling) {
            gain += Step(heat);
            if (gain > most) most = gain, best = _places;
        }
        return best;
    }

private:
    std::size_t Below(std::size_t count) { return _chance() % count; }
    float Share() { return static_cast<float>(_chance()) / static_cast<float>(std::mt19937::max()); }

    // What it makes better. The hotter, the more of a loss is taken, too.
    float Step(float heat) {
        const std::size_t a = Below(_rows.size()), b = Below(_rows.size());
        const SpacedRow rowA = _rows[a], rowB = _rows[b];
        Numbers touched = rowA.places;
        // A row drawn twice is listed once, since MovingTangle would count the lengths of its
        // labels double.
        if (a != b) touched.insert(touched.end(), rowB.places.begin(), rowB.places.end());

        Change(_rows[a], _rows[b]);
        // Boxes are set only once both rows fit, so otherwise just the rows need putting back.
        if (HasRoom(_rows[a]) && HasRoom(_rows[b])) {
            std::vector<engine::Rect> boxes;
            for (const std::size_t place : touched) boxes.push_back(_places[place].box);
            Set(_places, _rows[a], _gap);
            Set(_places, _rows[b], _gap);
            // Squares of lengths, as a line that meets something were so much longer.
            const auto [before, after] = _tangle.Follow(_places, touched);
            const float gain =
                _meeting * static_cast<float>(before.meetings - after.meetings) + before.length - after.length;
            if (gain >= 0 || std::exp(gain / heat) > Share()) return gain;
            _tangle.TakeBack();
            for (std::size_t i = 0; i < touched.size(); ++i) _places[touched[i]].box = boxes[i];
        }
        _rows[a] = rowA;
        _rows[b] = rowB;
        return 0;
    }

    void Change(SpacedRow& a, SpacedRow& b) {
        enum { Respace, Move, Exchange };
        // 0 and 1 also choose a new spacing; 2 and 3 both exchange.
        const std::size_t kind = Below(4);  // every other time an exchange
        if (kind <= Move) a.spacing = Spacings[Below(std::size(Spacings))];
        if (kind == Respace || a.places.empty()) return;
        const auto one = a.places.begin() + static_cast<std::ptrdiff_t>(Below(a.places.size()));
        if (kind == Move) {
            // Copied first, as erasing invalidates the iterator; both rows may be the same one.
            const std::size_t place = *one;
            a.places.erase(one);
            b.places.insert(b.places.begin() + static_cast<std::ptrdiff_t>(Below(b.places.size() + 1)), place);
        } else if (!b.places.empty()) {
            std::swap(*one, b.places[Below(b.places.size())]);
        }
    }

    bool HasRoom(const Row& row) const {
        const auto isLower = [&](std::size_t place) { return _places[place].box.height <= row.strip.height; };
        return RoomLeft(_places, row, _gap) >= 0 && std::ranges::all_of(row.places, isLower);
    }

    Places _places;
    // Has to stand after _places, from which it is built.
    MovingTangle _tangle{_places};
    std::vector<SpacedRow> _rows;
    float _gap, _meeting;
    std::mt19937 _chance;
};

}  // namespace

void SetInRows(Places& places, const std::vector<Row>& rows, float gap) {
    for (const Row& row : rows) Set(places, {row}, gap);
}

void ChooseInRows(Places& places, const std::vector<Row>& rows, float gap) {
    if (places.empty()) return;
    // 8 labels get up to 8 attempts, 32 and more get 2.
    const std::size_t beginnings = std::max<std::size_t>(64 / places.size(), 2);
    const Places given = places;
    std::optional<Tangle> least;
    for (unsigned beginning = 1; beginning <= beginnings; ++beginning) {
        const Places tried = RowSearch(given, rows, gap, beginning).Run();
        if (const Tangle tangle = Measure(tried); !least || tangle < *least) least = tangle, places = tried;
        // Ends early once the best attempt has no meeting left that could be avoided.
        if (AvoidableMeetings(places) == 0) return;
    }
}

}  // namespace atlas::LabelArrangement
