/*
 * Draws labelled cuts through solids and finds the places where solids come close. For each of
 * three planes, DrawCut turns the items into masks of pixels, paints these from the largest to the
 * smallest, then writes the names and the scale on top. ContactsAmong works apart from this and
 * compares the solids pair by pair. Both spread their work with InParallel, where each range
 * writes to its own slots of vectors sized beforehand. The contacts returned point into the
 * caller's items.
 */
#include "Sections.h"

#include <numeric>

#include "sculpt/Parallel.h"
#include "sculpt/Solid.h"

namespace sample {
namespace {

// Letters of three dots by five: an octal digit for each row, from the top.
int Letter(char c) {
    // Within a digit, 4 is the left dot, 2 the middle and 1 the right one. The hyphen has its one
    // 7 as the third digit, which fills the middle row.
    static const std::map<char, int> letters = {
        {'a', 025755}, {'b', 065656}, {'c', 034443}, {'d', 065556}, {'e', 074647}, {'f', 074644}, {'g', 034553},
        {'h', 055755}, {'i', 072227}, {'j', 011152}, {'k', 055655}, {'l', 044447}, {'m', 057755}, {'n', 065555},
        {'o', 025552}, {'p', 065644}, {'q', 025563}, {'r', 065655}, {'s', 034216}, {'t', 072222}, {'u', 055557},
        {'v', 055552}, {'w', 055775}, {'x', 055255}, {'y', 055222}, {'z', 071247}, {'0', 075557}, {'1', 026227},
        {'2', 071747}, {'3', 071717}, {'4', 055711}, {'5', 074717}, {'6', 074757}, {'7', 071122}, {'8', 075757},
        {'9', 075717}, {'.', 000002}, {'-', 000700}};
    const auto it = letters.find(c);
    // A character without an entry, such as an underscore or a capital, leaves a gap of full
    // width.
    return it == letters.end() ? 0 : it->second;
}

// A letter is 6 pixels wide and 10 high, with a gap of one dot before the next, so the advance is
// 8.
constexpr int Dot = 2, Advance = 4 * Dot, Height = 5 * Dot;  // pixels

struct Place {
    int x, y;
};

// The names in a picture, none over another.
class Names {
public:
    explicit Names(Picture& picture) : _picture(picture) {}

    // As near to its structure as there is room, with a line to it.
    void Write(Place at, const std::string& name) {
        const int width = int(name.size()) * Advance;
        const auto fits = [&](Place corner) { return IsFree(corner, width); };
        Place best = InPicture({at.x - width / 2, at.y - Height / 2}, width);
        // Moves outwards by 5 pixels at a time, trying above before below, and the middle before
        // the sides. The first free place ends the search. If none is free within the limit, the
        // name stays at its first place, even over another.
        for (int away = 0; away < 12 * Height && !fits(best); away += Height / 2)
            for (const int up : {-1, 1})
                for (const int aside : {0, -1, 1})
                    if (const Place corner = InPicture({at.x - width / 2 + aside * away, at.y + up * away}, width);
                        !fits(best) && fits(corner))
                        best = corner;
        _taken.push_back({best, width});
        DrawLine(at, {best.x + width / 2, best.y + Height / 2});
        WriteAt(best, name);
    }

    void WriteAt(Place corner, const std::string& text) {
        // The shift picks the bit of a dot: 14 for the upper left one, 0 for the lower right one.
        // Dividing by Dot makes each bit a square of 2 by 2 pixels. Places are neither checked nor
        // noted as taken here.
        for (size_t i = 0; i < text.size(); ++i)
            for (int y = 0; y < Height; ++y)
                for (int x = 0; x < 3 * Dot; ++x)
                    if (Letter(text[i]) >> (3 * (4 - y / Dot) + 2 - x / Dot) & 1)
                        Dark({corner.x + int(i) * Advance + x, corner.y + y});
    }

private:
    struct Taken {
        Place corner;
        int width;
    };

    Place InPicture(Place corner, int width) const {
        // A name wider than the picture makes the upper limit negative, which std::clamp doesn't
        // allow; this way it starts at the left edge.
        return {std::max(0, std::min(corner.x, _picture.width - width)),
                std::clamp(corner.y, 0, _picture.height - Height)};
    }
    bool IsFree(Place corner, int width) const {
        // Names at a vertical distance of exactly one height still count as colliding, which keeps
        // at least a row of pixels between them.
        return std::none_of(_taken.begin(), _taken.end(), [&](const Taken& taken) {
            return std::abs(taken.corner.y - corner.y) <= Height && corner.x < taken.corner.x + taken.width &&
                   taken.corner.x < corner.x + width;
        });
    }
    void DrawLine(Place from, Place to) {
        // At least one step, as the line may have no length and the steps are a divisor. Every
        // second pixel is set, so the line is dotted.
        const int steps = std::max({1, std::abs(to.x - from.x), std::abs(to.y - from.y)});
        for (int i = 0; i < steps; i += 2)
            Dark({from.x + (to.x - from.x) * i / steps, from.y + (to.y - from.y) * i / steps});
    }
    void Dark(Place at) {
        if (at.x >= 0 && at.y >= 0 && at.x < _picture.width && at.y < _picture.height) _picture.Set(at.x, at.y, Vec(0));
    }

    Picture& _picture;
    std::vector<Taken> _taken;
};

struct Plane {
    Vec at;         // the middle of the picture
    Vec right, up;  // as one looks at it
    float around;   // centimetres
    int size;       // pixels
    float Step() const { return 2 * around / float(size); }
    // Measured from the middle of the picture to the middle of the pixel: with 3 cm around and 800
    // pixels, a step is 0.0075 and pixel 0 lies at -2.99625.
    float Of(int pixel) const { return (float(pixel) + 0.5f) * Step() - around; }
    // Two opposite corners suffice because the directions in use run along the axes; for a slanted
    // plane this box could be too small.
    Box Bounds() const {
        Box box;
        box.Add(at - (right + up) * around), box.Add(at + (right + up) * around);
        return box;
    }
};

// Where the plane runs within the solid, row by row.
std::vector<char> Inside(const Solid& solid, const Plane& plane) {
    std::vector<char> inside(size_t(plane.size) * size_t(plane.size));
    // A hair beside the corners of the triangles, which lie at even places.
    const Vec aside = Vec(1.3e-4f, 1.7e-4f, 1.1e-4f);
    // One line through the solid serves a whole row. Row 0 is the top of the picture, hence the
    // minus before the upward direction.
    for (int y = 0; y < plane.size; ++y) {
        const std::vector<float> crossings = solid.Crossings(plane.at - plane.up * plane.Of(y) + aside, plane.right);
        // Crossings pair up as entry and exit: -1, 0.5, 1 and 2 fill from -1 to 0.5 and from 1 to
        // 2. An unpaired last one is ignored.
        for (size_t i = 0; i + 1 < crossings.size(); i += 2)
            for (int x = 0; x < plane.size; ++x)
                if (plane.Of(x) > crossings[i] && plane.Of(x) < crossings[i + 1])
                    inside[size_t(y) * size_t(plane.size) + size_t(x)] = 1;
    }
    return inside;
}

// What shares a family's colour is told apart by its shade.
Vec ShadeOf(const CutItem& item) {
    const size_t hash = std::hash<std::string>()(item.name);
    // Takes different parts of the hash, each giving -0.5 to 0.5, so brightness varies between 0.8
    // and 1.2 times the colour. The same name has the same shade in all three cuts.
    const auto by = [&](size_t divisor) { return float(hash / divisor % 101) / 100 - 0.5f; };
    return glm::clamp(item.shown.colour * (1 + 0.4f * by(1)) + 0.25f * Vec(by(101), by(10007), by(1000003)), 0.1f, 1.f);
}

struct Cut {
    const CutItem* item;
    std::vector<char> inside;
    int area = 0;
    Place middle{0, 0};
};

Cut CutThrough(const CutItem& item, const Plane& plane) {
    Cut cut{&item, {}};
    const Solid solid(TrianglesOf(item.shown.model->mesh, item.shown.mirrored));
    // The mask stays empty and the area 0 here, so such a cut must be dropped before Fill reads
    // the mask.
    if (!solid.Bounds().Meets(plane.Bounds())) return cut;
    cut.inside = Inside(solid, plane);
    int64_t sumX = 0, sumY = 0;
    const auto forEach = [&](auto&& use) {
        for (int i = 0; i < plane.size * plane.size; ++i)
            if (cut.inside[size_t(i)]) use(i % plane.size, i / plane.size);
    };
    forEach([&](int x, int y) { sumX += x, sumY += y, ++cut.area; });
    // The mean of a bent or hollow cut can lie outside it, so the pixel of the cut nearest to the
    // mean is taken. With no pixels the division by the area is never reached.
    int64_t nearest = INT64_MAX;
    forEach([&](int x, int y) {
        const int64_t dx = x - sumX / cut.area, dy = y - sumY / cut.area;
        if (dx * dx + dy * dy < nearest) nearest = dx * dx + dy * dy, cut.middle = {x, y};
    });
    return cut;
}

void Fill(Picture& picture, const Cut& cut) {
    const int size = picture.width;
    const auto isIn = [&](int x, int y) {
        // Beyond the picture counts as inside, so a solid that runs out of the picture gets no
        // dark border along its edge.
        return x < 0 || y < 0 || x >= size || y >= size || cut.inside[size_t(y) * size_t(size) + size_t(x)];
    };
    const Vec colour = ShadeOf(*cut.item);
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            if (!isIn(x, y)) continue;
            const bool border = !isIn(x - 1, y) || !isIn(x + 1, y) || !isIn(x, y - 1) || !isIn(x, y + 1);
            if (cut.item->outline && !border) continue;
            // What lies in another shows through.
            picture.Set(x, y, border ? colour * 0.5f : glm::mix(picture.Get(x, y), colour, 0.7f));
        }
}

// Centimetres along the left and the lower border.
void Measure(Picture& picture, Names& names, const Plane& plane) {
    const int every = plane.around > 12 ? 5 : 1;
    for (const bool level : {true, false}) {
        const Vec along = level ? plane.right : plane.up;
        // Marks show the coordinates of the body, not distances from the middle: around 8.8 with 3
        // cm to each side they run from 6 to 11.
        const float middle = glm::dot(plane.at, along);
        for (int mark = int(std::ceil(middle - plane.around)); float(mark) < middle + plane.around; ++mark) {
            if (mark % every) continue;
            // Counted from the left or the lower edge. In that example mark 6 lies 0.2 cm in, at
            // pixel 26 of 800; upright it is turned over, since rows count from the top.
            const int place = int((float(mark) - middle + plane.around) / plane.Step());
            const int x = level ? place : 0, y = level ? plane.size - 1 : plane.size - 1 - place;
            for (int i = 0; i < 6; ++i)
                if (y >= 0 && x < plane.size) picture.Set(level ? x : i, level ? y - i : y, Vec(0));
            names.WriteAt({level ? x - Advance / 2 : 9, level ? y - 18 : y - Height / 2}, std::to_string(mark));
        }
    }
}

Picture DrawCut(const std::vector<CutItem>& items, const Plane& plane) {
    std::vector<Cut> cuts(items.size());
    InParallel(int(items.size()), [&](int from, int to) {
        for (int i = from; i < to; ++i) cuts[size_t(i)] = CutThrough(items[size_t(i)], plane);
    });
    std::erase_if(cuts, [](const Cut& cut) { return cut.area == 0; });
    // Small cuts come after large ones, which would otherwise paint over them. The large ones also
    // get first choice of a place for their names.
    std::stable_sort(cuts.begin(), cuts.end(), [](const Cut& a, const Cut& b) { return a.area > b.area; });
    Picture picture(plane.size, plane.size);
    std::fill(picture.bytes.begin(), picture.bytes.end(), uint8_t(255));
    for (const Cut& cut : cuts) Fill(picture, cut);
    Names names(picture);
    // Names wait until all cuts are filled, or a later cut would paint over them.
    for (const Cut& cut : cuts)
        if (!cut.item->outline) names.Write(cut.middle, cut.item->name);
    Measure(picture, names, plane);
    return picture;
}

}  // namespace

Picture DrawCuts(const std::vector<CutItem>& items, Vec at, float around, int size) {
    const Vec left(1, 0, 0), up(0, 1, 0), front(0, 0, 1);
    std::vector<Picture> pictures;
    // Each pair gives what points right and up in the picture. The first plane thus depends on the
    // height of the place, the second on its depth and the third on its side.
    for (const auto& [right, upwards] : {std::pair(left, front), std::pair(left, up), std::pair(front, up)})
        pictures.push_back(DrawCut(items, {at, right, upwards, around, size}));
    return SideBySide(pictures);
}

std::vector<Contact> ContactsAmong(const std::vector<CutItem>& items) {
    constexpr float Near = 0.3f;
    std::vector<std::unique_ptr<Solid>> solids(items.size());
    std::vector<std::vector<Contact>> found(items.size());
    const auto compare = [&](size_t one, size_t other) {
        const Solid &a = *solids[one], &b = *solids[other];
        // Solids whose boxes are too far apart are passed over before any point is measured.
        if (!a.Bounds().Grown(Near).Meets(b.Bounds())) return;
        // The points of the solid with fewer of them are tested against the other, which saves
        // distance queries.
        const bool swapped = a.Points().size() > b.Points().size();
        std::vector<Vec> touching;
        for (const Vec p : (swapped ? b : a).Points())
            if (const Solid& to = swapped ? a : b; DistanceTo(to.Bounds(), p) < Near && to.DistanceTo(p) < Near)
                touching.push_back(p);
        if (touching.empty()) return;
        // The mean can lie off the surface, so the touching point nearest to it is reported.
        const Vec middle = std::accumulate(touching.begin(), touching.end(), Vec(0)) / float(touching.size());
        const auto nearer = [&](Vec p, Vec q) { return glm::distance(p, middle) < glm::distance(q, middle); };
        // Written under the lower index, which belongs to a single worker, so no lock is needed.
        found[one].push_back({&items[one], &items[other], *std::ranges::min_element(touching, nearer)});
    };
    InParallel(int(items.size()), [&](int from, int to) {
        for (size_t i = size_t(from); i < size_t(to); ++i)
            solids[i] = std::make_unique<Solid>(TrianglesOf(items[i].shown.model->mesh, items[i].shown.mirrored));
    });
    // Must follow the loop above as a separate pass, since a comparison needs solids that another
    // worker may have built. Starting at i + 1 takes each pair once: 6 for 4 items.
    InParallel(int(items.size()), [&](int from, int to) {
        for (size_t i = size_t(from); i < size_t(to); ++i)
            for (size_t j = i + 1; j < items.size(); ++j) compare(i, j);
    });
    // Joined in the order of the items, so the result doesn't depend on which worker finished
    // first.
    std::vector<Contact> contacts;
    for (const auto& some : found) contacts.insert(contacts.end(), some.begin(), some.end());
    return contacts;
}

}  // namespace sample
