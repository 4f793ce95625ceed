/*
 * Spreads from a seed over neighbouring pixels of like colour, to paint the area, to lock the
 * brushes into it, or both, and counts it on the way. Fill looks up the Rule of the Kind, picks
 * the pixels or the mask to compare and turns away unfit seeds. Spread then walks the area breadth
 * first and asks Matches about each neighbour. The lock ends up in drawing.lockMaskPixels, which
 * the brushes read.
 */
#include "annotation/paint/ScreenPainterFill.h"

#include <queue>

#include "annotation/paint/ScreenPainterDrawer.h"

namespace atlas::ScreenPainterFill {

using engine::Color32;

namespace {

bool Never(Color32) { return false; }
bool IsBlack(Color32 seed) { return seed.a != 0 && seed.r == 0 && seed.g == 0 && seed.b == 0; }
bool IsClear(Color32 seed) { return seed.a == 0; }
bool IsNotClear(Color32 seed) { return seed.a != 0; }

enum Trait : unsigned {
    ByMask = 1,          // compares the mask, not the pixels
    Tolerant = 2,        // within the threshold
    CrossesPaint = 4,    // a channel may also be that of the paint colour
    SkipsPaintSeed = 8,  // does not start on the paint colour
    Paints = 16,
    Marks = 32,           // its area becomes the locked one
    PullsSeedInside = 64  // from beyond the right and the top edge
};

struct Rule {
    unsigned traits;
    bool (*isOutline)(Color32 seed);  // where it starts only with `canDrawOnBlack`

    bool Has(Trait trait) const { return (traits & trait) != 0; }
};

// By Kind.
constexpr Rule Rules[] = {
    {Paints | SkipsPaintSeed, Never},
    {Paints | Marks | SkipsPaintSeed | Tolerant, IsBlack},
    {Paints | Marks | ByMask, IsClear},
    {Paints | Marks | SkipsPaintSeed | ByMask | Tolerant, IsNotClear},
    {Marks | CrossesPaint, IsBlack},
    {Marks | CrossesPaint | Tolerant, IsBlack},
    {Marks | CrossesPaint | ByMask, IsBlack},
    {Marks | ByMask | Tolerant, IsBlack},
    {Marks | ByMask | Tolerant | PullsSeedInside, IsBlack},
};

// Each channel is judged by itself. Where paint may be crossed, a red seed and blue paint of equal
// alpha also let black through: its red is the paint's, its green and blue are near one or the
// other.
bool Matches(const Drawing& drawing, const Rule& rule, Color32 color, Color32 seed) {
    const int tolerance = rule.Has(Tolerant) ? drawing.paintThreshold : 0;
    const auto fits = [&](std::uint8_t Color32::*channel) {
        const auto isNear = [&](Color32 other) { return std::abs(color.*channel - other.*channel) <= tolerance; };
        return isNear(seed) || (rule.Has(CrossesPaint) && isNear(drawing.paintColor));
    };
    return fits(&Color32::r) && fits(&Color32::g) && fits(&Color32::b) && fits(&Color32::a);
}

// Leaves alpha out, so a pixel of the same colour but another opacity counts as painted.
bool HasPaintColor(const Drawing& drawing, Texel at) {
    const Color32 pixel = drawing.pixels.At(at.x, at.y), paint = drawing.paintColor;
    return pixel.r == paint.r && pixel.g == paint.g && pixel.b == paint.b;
}

Area Spread(Drawing& drawing, const Rule& rule, const engine::Image& compared, Texel seed) {
    // Kept by value, since painting may overwrite the seed's pixel while the fill still compares
    // with it.
    const Color32 seedColor = compared.At(seed.x, seed.y);
    // Keeps the walk finite: with a tolerance, a painted pixel could match again and be queued
    // without end.
    std::vector<std::uint8_t> reached(drawing.pixels.Pixels().size());
    Area area;
    std::queue<Texel> pending;
    // The pop waits until all four neighbours are done, because the inner loop still reads the
    // front.
    for (pending.push(seed); !pending.empty(); pending.pop())
        for (const Texel step : {Texel(0, -1), Texel(1, 0), Texel(-1, 0), Texel(0, 1)}) {
            const Texel at = pending.front() + step;
            if (!drawing.Contains(at) || reached[drawing.IndexOf(at)]) continue;
            if (!Matches(drawing, rule, compared.At(at.x, at.y), seedColor)) continue;
            reached[drawing.IndexOf(at)] = 1;
            pending.push(at);
            // Painted before it is counted, so in a painting fill each reached pixel also counts
            // as filled.
            if (rule.Has(Paints)) ScreenPainterDrawer::DrawPoint(drawing, at);
            ++area.fullArea;
            area.filledArea += HasPaintColor(drawing, at);
        }
    if (rule.Has(Marks)) drawing.lockMaskPixels = std::move(reached);
    return area;
}

Kind BySwitches(const Drawing& drawing, Kind plain) {
    // Relies on the order of Kind. LockAreaFill is 4; with the mask switch alone it becomes 6,
    // LockAreaFillMaskOnly, and with both switches 7.
    return static_cast<Kind>(static_cast<int>(plain) + drawing.useThreshold + 2 * drawing.useMaskLayerOnly);
}

}  // namespace

float Area::PercentageFilled() const {
    return fullArea == 0 ? 0 : 100 * static_cast<float>(filledArea) / static_cast<float>(fullArea);
}

std::optional<Area> Fill(Drawing& drawing, Kind kind, Texel seed) {
    const Rule& rule = Rules[static_cast<int>(kind)];
    const engine::Image& compared = rule.Has(ByMask) ? drawing.maskPixels : drawing.pixels;
    // At a width of 100, x = 105 becomes 99. A negative seed is not pulled in and fails the next
    // check.
    if (rule.Has(PullsSeedInside)) seed = glm::min(seed, drawing.Whole().max - 1);
    if (!drawing.Contains(seed) || !drawing.Covers(compared)) return std::nullopt;

    const Color32 seedColor = compared.At(seed.x, seed.y);
    if (!drawing.canDrawOnBlack && rule.isOutline(seedColor)) return std::nullopt;
    if (rule.Has(SkipsPaintSeed) && seedColor == drawing.paintColor) return std::nullopt;
    return Spread(drawing, rule, compared, seed);
}

void CallFloodFill(Drawing& drawing, Texel seed) { Fill(drawing, BySwitches(drawing, Kind::FloodFill), seed); }

// If the fill does not start, the former lock stays as it was.
void CreateAreaLockMask(Drawing& drawing, Texel seed) { Fill(drawing, BySwitches(drawing, Kind::LockAreaFill), seed); }

}  // namespace atlas::ScreenPainterFill
