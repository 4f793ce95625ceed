/*
 * Samples what the slide's picture shows, then finds the smallest camera move that shows nearly as
 * much in another window. The constructor measures through the live camera; MoveCamera measures
 * the same world points again from wherever the camera stands then. Candidate steps are tried by
 * arithmetic alone: the places are projected, held against a grid of boxes, and priced by what is
 * lost, by the lines of the labels and by effort. Just the cheapest step reaches the camera.
 */
#include "annotation/SlideSight.h"

#include "annotation/labels/LabelArrangement.h"
#include "annotation/labels/LabelView.h"
#include "engine/render/Camera.h"
#include "interaction/touch/PointedAt.h"
#include "ui/panels/StandingCards.h"

namespace atlas {

using engine::Rect;
using engine::Vector2;
using engine::Vector3;

namespace {

const engine::Camera& Camera() { return *GlobalState::MainCamera(); }

// Multiplies picture coordinates by the depth, so that a later step only has to add to x and z and
// divide again. With an aspect of 1.6, a point at 0.75 of the width, half the height and depth 4
// becomes (3.2, 0, 4).
Vector3 FromCamera(Vector3 world) {
    const Vector3 seen = Camera().WorldToViewport(world);
    return Vector3((Vector2(seen) * 2.0f - 1.0f) * Vector2(Camera().Aspect(), 1), 1) * seen.z;
}

Vector3 InWorld(Vector2 inPicture, float distance) {
    return Camera().ViewportToWorld({(inPicture / Vector2(Camera().Aspect(), 1) + 1.0f) / 2.0f, distance});
}

// They are as far from the nearest corner in every window, but upright ones have them elsewhere.
std::vector<Rect> CardsOn(Vector2 canvas) {
    const SlideWindow now = SlideWindow::Present();
    std::vector<Rect> cards;
    if ((canvas.x < canvas.y) != (now.canvas.x < now.canvas.y)) return cards;
    for (const Rect& card : StandingCards::Places()) {
        const Vector2 low = now.ToCanvas(card.Min()), high = now.ToCanvas(card.Max());
        // From a canvas 1600 wide to one 1200 wide, a card right of the middle moves by -200, one
        // left of it by 200. One centred on an axis has sign 0 there and stays centred.
        const Vector2 way = glm::sign(low + high) * (canvas - now.canvas) / 2.0f;
        cards.push_back(Rect::FromCorners(low + way, high + way));
    }
    return cards;
}

// Evenly among all of them: more would only take time.
template <class Place>
void KeepSome(std::vector<Place>& places, std::size_t most) {
    if (places.size() <= most) return;
    // The source index is never below i, so nothing is read after it was overwritten. Of 10 places
    // cut to 4, those at 0, 2, 5 and 7 stay.
    for (std::size_t i = 0; i < most; ++i) places[i] = places[i * places.size() / most];
    places.resize(most);
}

}  // namespace

// How the camera moves: back, in shares of its distance, and so that all is seen further to the right, in halves of the
// picture's height.
struct SlideSight::Step {
    float back = 0, aside = 0;
    float Effort() const { return back + 0.3f * std::abs(aside); }
};

class SlideSight::View {
public:
    View(Vector2 ofCanvas, const Notes& ofNotes) : canvas(ofCanvas), notes(ofNotes) {
        for (const Rect& card : CardsOn(canvas)) Add(card);
        for (const auto& [note, box] : notes) Add(box);
    }

    bool IsCutOff(Vector2 place, float air = 0) const {
        return glm::any(glm::greaterThan(glm::abs(place) + air, canvas / 2.0f));
    }
    // One cell is enough because Add grows the boxes by Knob; an `air` above Knob could miss a box
    // in the next cell.
    bool IsHidden(Vector2 place, float air = 0.5f) const {
        if (IsCutOff(place, air)) return true;
        const auto there = _boxes.find(CellOf(place));
        const Rect around = Rect::FromCorners(place - air, place + air);
        return there != _boxes.end() &&
               std::ranges::any_of(there->second, [&](const Rect& box) { return box.Overlaps(around); });
    }
    // 0 is free, 1 means that the knob alone touches a box, 2 that the point is covered or the
    // knob alone reaches over the edge, 3 that the point itself is cut off, or covered so near the
    // edge.
    int HowHidden(Vector2 mark) const { return IsHidden(mark) + IsHidden(mark, Knob) + IsCutOff(mark, Knob); }

    const Vector2 canvas;
    const Notes& notes;

private:
    static constexpr float Knob = 6;   // of the label's line, and some air
    static constexpr float Cell = 64;  // so a place is only held against what lies near it

    // Floor keeps -10 and 10 in different cells, which a plain conversion to int would not. The
    // place (100, -10) is in cell (1, -1), with the key 1023.
    static int CellOf(Vector2 place) {
        const glm::ivec2 cell(glm::floor(place / Cell));
        return cell.x * 1024 + cell.y;
    }
    void Add(const Rect& box) {
        // Cells far outside the canvas stay empty, since IsHidden answers for places beyond the
        // edge before it looks at boxes.
        const Vector2 most = canvas / 2.0f + Cell, low = glm::floor(glm::max(box.Min() - Knob, -most) / Cell) * Cell,
                      high = glm::min(box.Max() + Knob, most);
        for (float x = low.x; x <= high.x; x += Cell)
            for (float y = low.y; y <= high.y; y += Cell) _boxes[CellOf({x, y})].push_back(box);
    }

    std::unordered_map<int, std::vector<Rect>> _boxes;  // by the cells that they touch
};

// --- the slide ---

SlideSight::SlideSight(const SlideWindow& slide, const Notes& notes, What what) : _what(what) {
    const View view{slide.canvas, notes};
    for (const auto& [note, box] : notes) {
        const LabelView* label = LabelView::Pointing(note);
        if (!label) continue;
        const Seen seen{label->AnchorPoint(), FromCamera(label->AnchorPoint())};
        const Vector2 onCanvas = OnCanvas(view, seen.place, {});
        if (seen.place.z <= 0 || view.IsCutOff(onCanvas)) continue;
        // Capped, so that a mark at the very edge of the slide still counts as lost where it is
        // cut off: 3 there against 2 here.
        const int hidden = std::min(view.HowHidden(onCanvas), Mark::Covered);
        _marks.push_back({label, seen, hidden, onCanvas.x > box.Center().x});
        if (what == What::Everything) _parts[label->ModelAnchor().get()].places.push_back(seen);
    }
    // Comes after the loop, as it adds places to the parts that labels have named. The shares and
    // meetings below need the measured places, so they come last.
    if (what == What::Everything) LookAround({slide.canvas.x / slide.canvas.y, 1});
    KeepSome(_body, 300);
    for (auto& [structure, part] : _parts) KeepSome(part.places, std::clamp<std::size_t>(1500 / _parts.size(), 6, 60));
    MeasureFromCamera();
    for (auto& [structure, part] : _parts) part.hiddenShare = HiddenShare(view, part.places, {});
    _meetings = MeetingsOfLines(view, {});
}

// The distance is the mean depth of the parts' places, or of the marks when there are no parts, as
// with What::Points.
void SlideSight::MeasureFromCamera() {
    float count = 0;
    _distance = 0;
    const auto measure = [&](Seen& seen) { seen.place = FromCamera(seen.inWorld); };
    const auto measureNamed = [&](Seen& seen) { measure(seen), _distance += seen.place.z, ++count; };
    std::ranges::for_each(_body, measure);
    for (auto& [structure, part] : _parts) std::ranges::for_each(part.places, measureNamed);
    for (Mark& mark : _marks) _parts.empty() ? measureNamed(mark.seen) : measure(mark.seen);
    _distance /= std::max(count, 1.0f);
}

// Without labels, the slide speaks of everything.
void SlideSight::LookAround(Vector2 most) {
    constexpr float Grid = 0.03f;
    // Asked before the loop, since the first hit already puts an entry into _parts.
    const bool isOfAll = _parts.empty();
    for (float x = Grid / 2 - most.x; x < most.x; x += Grid)
        for (float y = Grid / 2 - most.y; y < most.y; y += Grid) {
            const Vector2 inViewport = (Vector2(x / Camera().Aspect(), y) + 1.0f) / 2.0f;
            const auto seen = PointedAt::On(Camera().ScreenRay(inViewport * Camera().PixelSize()));
            if (!seen) continue;
            const Seen place{seen->hit.hitPoint};
            _body.push_back(place);
            const void* structure = isOfAll ? nullptr : seen->structure.get();
            if (isOfAll || _parts.contains(structure)) _parts[structure].places.push_back(place);
        }
}

// --- another window ---

Vector2 SlideSight::OnCanvas(const View& view, Place place, const Step& step) const {
    // Scaled so that at `_distance` the picture shifts by just `step.aside`, however far back the
    // camera goes. With a distance of 10, back 0.5 and aside 0.2, a point in the middle at depth
    // 10 comes to 3 / 15 = 0.2.
    const float aside = step.aside * (1 + step.back) * _distance;
    return Vector2(place.x + aside, place.y) / (place.z + step.back * _distance) * view.canvas.y / 2.0f;
}

float SlideSight::HiddenShare(const View& view, const std::vector<Seen>& places, const Step& step) const {
    const auto isHidden = [&](const Seen& seen) { return view.IsHidden(OnCanvas(view, seen.place, step)); };
    return static_cast<float>(std::ranges::count_if(places, isHidden)) / static_cast<float>(places.size());
}

float SlideSight::CutOffShare(const View& view, const Step& step) const {
    const auto isCutOff = [&](const Seen& seen) { return view.IsCutOff(OnCanvas(view, seen.place, step)); };
    return static_cast<float>(std::ranges::count_if(_body, isCutOff)) /
           std::max(static_cast<float>(_body.size()), 1.0f);
}

// What the slide shows and this view does not.
float SlideSight::Loss(const View& view, const Step& step) const {
    constexpr float Unnoticed = 0.05f, UnnoticedOfBody = 0.02f;
    float loss = std::max(CutOffShare(view, step) - UnnoticedOfBody, 0.0f);
    // A part hidden to 10% on the slide and to 25% here loses 0.25 - 0.10 - 0.05 = 0.10. Nearest
    // counts that as 3, more than the effort of any step it tries.
    for (const auto& [structure, part] : _parts)
        loss += std::max(HiddenShare(view, part.places, step) - part.hiddenShare - Unnoticed, 0.0f);
    for (const Mark& mark : _marks)
        loss += static_cast<float>(std::max(view.HowHidden(OnCanvas(view, mark.seen.place, step)) - mark.hidden, 0));
    return loss;
}

int SlideSight::ChangedSides(const View& view, const Step& step) const {
    return static_cast<int>(std::ranges::count_if(_marks, [&](const Mark& mark) {
        const auto box = view.notes.find(mark.label);
        const float point = OnCanvas(view, mark.seen.place, step).x;
        return box != view.notes.end() && (point > box->second.Center().x) != mark.isRightOfLabel;
    }));
}

int SlideSight::MeetingsOfLines(const View& view, const Step& step) const {
    constexpr std::size_t Most = 40;  // of more, some tell enough
    LabelArrangement::Places places;
    // Of 100 marks every third is taken, which gives at most 34 lines.
    for (std::size_t i = 0; i < _marks.size(); i += 1 + _marks.size() / Most)
        if (const auto box = view.notes.find(_marks[i].label); box != view.notes.end())
            places.push_back({box->second, OnCanvas(view, _marks[i].seen.place, step), places.size()});
    return LabelArrangement::AvoidableMeetings(places);
}

SlideSight::Step SlideSight::Nearest(const View& view) const {
    constexpr float Farthest = 2, MostAside = 1, Fine = 0.03f;
    constexpr float LossCounts = 30;    // against the effort
    constexpr float LineCounts = 0.5f;  // one that meets something, or comes from the other side of its label
    const auto costOfLines = [&](const Step& step) {
        if (_what == What::Points) return 0.0f;
        const int meetings = std::max(MeetingsOfLines(view, step) - _meetings, 0);
        return LineCounts * static_cast<float>(meetings + ChangedSides(view, step));
    };
    Step best;
    float least = LossCounts * Loss(view, best) + costOfLines(best);
    // A step costs at least its `back`, so the search ends where that reaches the least cost so
    // far. If nothing is lost at the start, the camera stays.
    for (float back = 0; back < std::min(Farthest, least); back += Fine)
        for (float aside = 0; aside < MostAside; aside += Fine)
            for (const Step& step : {Step{back, aside}, Step{back, -aside}}) {
                if (step.Effort() >= least) continue;
                const float cost = step.Effort() + LossCounts * Loss(view, step);
                if (cost >= least) continue;
                if (const float whole = cost + costOfLines(step); whole < least) least = whole, best = step;
            }
    return best;
}

// Measures from that window's camera without touching the stored places, which MoveCamera renews.
// The caller has to let its own view stand again afterwards.
void SlideSight::LeaveOutside(const SlideView& window) {
    window.Stand();
    const Notes none;
    const View view{window.window.canvas, none};
    std::erase_if(_marks, [&](const Mark& mark) {
        const Place place = FromCamera(mark.seen.inWorld);
        return window.places.contains(mark.label) && (place.z <= 0 || view.IsCutOff(OnCanvas(view, place, {})));
    });
}

bool SlideSight::MoveCamera(const Notes& notes) {
    if (_body.empty() && _marks.empty()) return true;
    MeasureFromCamera();
    const View view{SlideWindow::Present().canvas, notes};
    const Step step = Nearest(view);
    Take(step);
    // The places are still those from before the move, so the step is handed in; measuring them
    // again first would count it twice.
    return MeetingsOfLines(view, step) <= _meetings;
}

// Going back along the line to the picture's middle keeps that middle in place, even with a
// shifted lens. The camera goes left so that the picture goes right, by the same amounts that
// OnCanvas reckons with.
void SlideSight::Take(const Step& step) const {
    engine::Node& camera = *Camera().GetNode();
    const Vector3 middle = InWorld({0, 0}, _distance), toRight = InWorld({1, 0}, _distance) - middle;
    camera.SetPosition(camera.Position() - step.back * (middle - camera.Position()) -
                       (1 + step.back) * step.aside * toRight);
}

}  // namespace atlas
