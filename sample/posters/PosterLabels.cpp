/*
 * Finds where each label of a poster can point, sets the labels beside or around the picture and
 * hands them on as label states. The constructor does all of this: FindMarks sifts and sorts the
 * places of each label, then ArrangeInColumns or ArrangeAround fills _marks and _places. Two
 * numberings must not be mixed: _labelOf and Sight count the poster's labels, while Place::label
 * is an index into _marks, and they drift apart once a label is left out. What rays have met is
 * remembered, so the view and the models must stay as they are meanwhile.
 */
#include "PosterLabels.h"

#include <numeric>
#include <span>

#include "body/model/BodyModelManager.h"
#include "body/model/ModelObject.h"

namespace sample {

using namespace atlas;
using namespace engine;

namespace {

// Without its side.
std::string NameOf(const ModelObject& structure) { return Split(structure.GetName(), " (").front(); }

}  // namespace

PosterLabels::PosterLabels(const Poster& poster, const View& view, const Page& page)
    : _poster(poster), _view(view), _page(page) {
    // This has to be complete before the first FindMarks, which looks up the number of its own
    // structures and tells others by theirs. Where several labels match a structure, the last one
    // keeps it.
    for (int number = 0; const Poster::Label& label : poster.labels) {
        for (const ModelObjectPtr& structure : Structures({label.pattern})) _labelOf[structure->ObjectId()] = number;
        ++number;
    }
    std::vector<Marks> choices;
    for (const Poster::Label& label : poster.labels) {
        // Once the page has its number of labels, only those that colour their structure are still
        // taken. The others are passed over and do not count as left out.
        if (choices.size() >= page.mostLabels && !label.colours) continue;
        if (Marks marks = FindMarks(label); !marks.empty())
            choices.push_back(std::move(marks));
        else
            _leftOut.push_back(label.pattern);
    }
    page.hasColumns ? ArrangeInColumns(choices) : ArrangeAround(choices);
}

// Where lines would meet something or go a long way, a label points at another place of its structure. One that cannot
// be helped is left out.
void PosterLabels::ArrangeInColumns(const std::vector<Marks>& choices) {
    for (const Marks& marks : choices) _marks.push_back(marks.front());
    Arrange();
    for (std::size_t label = 0; label < choices.size(); ++label)
        for (const Mark& other : choices[label])
            if (HasMeetings() || other.room >= 0.75f * _marks[label].room) Try([&] { _marks[label] = other; });
    // From the last to the first, so that erasing one does not shift those still to be looked at.
    // The text is copied beforehand, as the mark is gone afterwards.
    for (std::size_t label = _marks.size(); label-- > 0;)
        if (const std::string text = _marks[label].text;
            HasMeetings() && Try([&] { _marks.erase(_marks.begin() + static_cast<std::ptrdiff_t>(label)); }))
            _leftOut.push_back(text);
}

const PosterLabels::Sight& PosterLabels::SeenAt(Vector2 place) const {
    constexpr float Cell = 1.5f;
    // Places are rounded to a grid of 1.5, so that near ones share a ray: (10, 4) falls into cell
    // (7, 3) and is looked at in (10.5, 4.5). A ray that meets nothing is remembered, too, with
    // the Sight as it was made.
    const glm::ivec2 cell(glm::round(place / Cell));
    const auto [known, isNew] = _seen.try_emplace({cell.x, cell.y});
    if (!isNew) return known->second;
    if (const std::optional<MeshHit> hit = _view.HitAt(Vector2(cell) * Cell)) {
        const std::string& id = hit->hitObject->Name();
        const auto label = _labelOf.find(id);
        known->second = {label == _labelOf.end() ? -1 : label->second, ThicknessOf(id)};
    }
    return known->second;
}

float PosterLabels::ThicknessOf(const std::string& id) const {
    const auto [known, isNew] = _thickness.try_emplace(id, 0.0f);
    if (isNew) known->second = Thickness(*BodyModelManager::Instance().FindBy(id));
    return known->second;
}

int PosterLabels::StepsOverOthers(const Mark& mark, const Rect& box) const {
    constexpr float Step = 6;
    // Walks from the mark towards the middle of the box and stops where the box begins; the length
    // of the way ends the walk in any case. Only steps over structures of other labels count, so a
    // line that crosses 60 of one adds about 10.
    const Vector2 way = box.Center() - mark.place, step = glm::normalize(way) * Step;
    const int own = _labelOf.at(mark.structure->ObjectId());
    int count = 0;
    for (Vector2 at = mark.place + step; !box.Contains(at) && glm::distance(at, mark.place) < glm::length(way);
         at += step)
        if (const int other = SeenAt(at).label; other >= 0 && other != own) ++count;
    return count;
}

LabelArrangement::Tangle PosterLabels::Tangle() const {
    // Everything is added to the length, to be weighed in one sum: two points closer than 16 cost
    // 200 * 200 = 40000, as much as 50 steps over other labelled structures.
    constexpr float LeastApart = 16, LongLine = 200, StepCounts = 800;
    LabelArrangement::Tangle tangle = LabelArrangement::Measure(_places);
    for (const LabelArrangement::Place& one : _places)
        for (const LabelArrangement::Place& other : _places)
            if (one.label < other.label && glm::distance(one.point, other.point) < LeastApart)
                tangle.length += LongLine * LongLine;
    for (const LabelArrangement::Place& place : _places)
        tangle.length += StepCounts * static_cast<float>(StepsOverOthers(_marks[place.label], place.box));
    return tangle;
}

// Takes the change back unless the lines are much easier to read with it.
bool PosterLabels::Try(const std::function<void()>& change) {
    // Places refer to marks by index, and a change may erase a mark, so both are kept and put back
    // together.
    const Marks marks = _marks;
    const LabelArrangement::Places places = _places;
    LabelArrangement::Tangle before = Tangle();
    // Where the length decides, one of 10000 has to fall below 6500 for the change to stay.
    // Without such a margin, labels would leave their best places for next to nothing.
    before.length *= 0.65f;
    change();
    Arrange();
    if (Tangle() < before) return true;
    _marks = marks;
    _places = places;
    return false;
}

// How far it is to what a reader could take for the structure instead, as far as that matters. Behind an artery, that
// is another artery, but not the bone or the organ on which it runs; beside what has a colour, only what has a name,
// too.
float PosterLabels::ClearWayAround(const Mark& mark) const {
    constexpr float Most = 16, Step = 1.5f, MuchThicker = 4;
    constexpr int Directions = 16;
    const int own = _labelOf.at(mark.structure->ObjectId());
    const bool isColoured = _poster.labels[static_cast<std::size_t>(own)].colours;
    // What is at least four times as thick as the structure counts as background: beside an artery
    // of thickness 3, only things thinner than 12 can be mistaken for it.
    const float thickest = MuchThicker * ThicknessOf(mark.structure->ObjectId());
    // Looks along ever wider rings, so the first hit is the nearest within a step. At distance 0
    // it is the place itself: if something else that counts shows there, the result is 0.
    for (float distance = 0; distance < Most; distance += Step)
        for (int direction = 0; direction < Directions; ++direction) {
            const float angle = glm::two_pi<float>() * static_cast<float>(direction) / Directions;
            const Sight& sight = SeenAt(mark.place + distance * Vector2(std::cos(angle), std::sin(angle)));
            const bool isOther = sight.label != own && (sight.label >= 0 || !isColoured);
            if (isOther && sight.thickness > 0 && sight.thickness < thickest) return distance;
        }
    return Most;
}

// Of several structures, those of the middle one are the least remote.
PosterLabels::Marks PosterLabels::PlacesSeen(const Poster::Label& label) const {
    constexpr std::size_t Few = 12;
    Marks seen;
    const ModelObjectList structures = Structures({label.pattern});
    const auto look = [&](int rows) {
        seen.clear();
        for (const ModelObjectPtr& structure : structures)
            for (const Vector3 point : PointsOn(*structure, 300 / structures.size() + 10, rows))
                if (_view.filled.Contains(_view.Project(point)) && _view.Sees(*structure, point))
                    seen.push_back(
                        {label.text.empty() ? NameOf(*structure) : label.text, structure, point, _view.Project(point)});
    };
    look(1);
    if (seen.size() < Few) look(5);  // a narrow strip shows the middles of hardly any triangles

    const auto middleOf = [&](const ModelObject* structure) {
        Vector2 sum(0);
        float count = 0;
        for (const Mark& mark : seen)
            if (!structure || mark.structure.get() == structure) sum += mark.place, ++count;
        return sum / count;
    };
    // With nothing seen this divides by zero, but then there is no mark that would use the result.
    const Vector2 middle = middleOf(nullptr);
    std::map<const ModelObject*, Vector2> middles;
    for (const Mark& mark : seen) middles.try_emplace(mark.structure.get(), middleOf(mark.structure.get()));
    // The distance from the middle of its own structure, and half of that from the middle of all:
    // 10 from the one and 40 from the other make 30.
    for (Mark& mark : seen)
        mark.remoteness =
            glm::distance(mark.place, middles[mark.structure.get()]) + glm::distance(mark.place, middle) / 2;
    return seen;
}

// Of a vessel or nerve, only those on its trunk: a branch would be taken for a structure of its own.
PosterLabels::Marks PosterLabels::OnTrunks(Marks seen) const {
    constexpr float AboutAsThick = 0.65f;
    using enum BodySystemsType;
    std::map<const ModelObject*, std::vector<float>> found;
    const auto thicknessAt = [this](const Mark& mark) {
        constexpr float Touching = 0.01f, Deepest = 10;
        RayShapes own;
        std::ranges::copy(mark.structure->Shapes(), std::back_inserter(own));
        // The ray is cast against the structure's own shapes alone, so that nothing in front of it
        // gets measured.
        const auto front = Rays::CastShapes(own, {_view.camera, glm::normalize(mark.point - _view.camera)});
        if (!front) return 0.0f;
        // Surfaces are met from outside alone: from ever deeper, until the far side is.
        for (float reach = 4 * Touching; reach < Deepest; reach *= 1.3f)
            if (const auto back = Rays::CastShapes(own, {front->hitPoint - front->hitNormal * reach, front->hitNormal},
                                                   reach - Touching))
                return glm::distance(back->hitPoint, front->hitPoint);
        return 0.0f;
    };
    // `all` must be sorted before the comparison below, which takes the value nine tenths of the
    // way up: of 20 marks, the second thickest. A single odd measurement thus does not set the
    // scale. If that value is 4, marks of a vessel thinner than 2.6 are dropped.
    for (Mark& mark : seen) found[mark.structure.get()].push_back(mark.thickness = thicknessAt(mark));
    for (auto& [structure, all] : found) std::ranges::sort(all);
    std::erase_if(seen, [&](const Mark& mark) {
        const bool isBranched =
            std::ranges::count(std::array{Arterial, Venous, Nervous}, mark.structure->GetParentSystemType());
        const std::vector<float>& all = found[mark.structure.get()];
        return isBranched && mark.thickness < AboutAsThick * all[all.size() * 9 / 10];
    });
    return seen;
}

// Without the small pieces that show between other structures, away from where most of it is seen.
PosterLabels::Marks PosterLabels::InPlainView(Marks seen) const {
    // A fifteenth of the picture's diagonal: in one of 300 by 400, marks up to about 33 apart hang
    // together.
    const float apart = glm::length(_view.filled.Size()) / 15;
    std::vector<Marks> pieces;
    while (!seen.empty()) {
        Marks piece{seen.back()};
        seen.pop_back();
        // The piece grows while it is walked through: each mark draws in all that are near it, and
        // these draw in theirs. `place` is a copy, since the insertion may move the marks of the
        // piece.
        for (std::size_t next = 0; next < piece.size(); ++next) {
            const Vector2 place = piece[next].place;
            const auto rest = std::ranges::partition(
                seen, [&](const Mark& mark) { return glm::distance(mark.place, place) > apart; });
            piece.insert(piece.end(), rest.begin(), rest.end());
            seen.erase(rest.begin(), rest.end());
        }
        pieces.push_back(std::move(piece));
    }
    const std::size_t most = pieces.empty() ? 0 : std::ranges::max(pieces, {}, &Marks::size).size();
    // `seen` is empty by now and is filled again with the pieces that have at least half as many
    // marks as the largest. The largest always stays, so a structure that was seen does not get
    // lost here.
    for (const Marks& piece : pieces)
        if (piece.size() >= most / 2) seen.insert(seen.end(), piece.begin(), piece.end());
    return seen;
}

// The best first: near the middle, and yet far from the edges of its structure and from others like it. Where it can be
// taken for one of these, it has no point unless there is no better place.
PosterLabels::Marks PosterLabels::FindMarks(const Poster::Label& label) const {
    constexpr std::size_t MostChoices = 6;
    constexpr float Apart = 14, WorthOfRoom = 6, ClearEnough = 9, NearlyMost = 0.75f;
    Marks seen = InPlainView(OnTrunks(PlacesSeen(label))), found;
    for (Mark& mark : seen) mark.clearWay = ClearWayAround(mark);
    const float clearest = seen.empty() ? 0 : std::ranges::max(seen, {}, &Mark::clearWay).clearWay;
    // The bar sinks with what is to be had: if the clearest way is 16, marks need 9; if it is 6,
    // they need 4.5. The clearest mark itself always passes.
    std::erase_if(seen, [&](const Mark& mark) { return mark.clearWay < std::min(ClearEnough, NearlyMost * clearest); });
    for (Mark& mark : seen)
        for (const float room : {1.0f, 2.0f, 3.0f, 5.0f, 7.0f, 10.0f, 14.0f, 20.0f, 28.0f, 40.0f, 56.0f}) {
            if (!_view.Surrounds(*mark.structure, mark.place, room)) break;
            mark.room = room;
        }
    // A thin branch would be taken for a structure of its own.
    const float thickest = seen.empty() ? 0 : std::ranges::max(seen, {}, &Mark::room).room;
    std::erase_if(seen, [&](const Mark& mark) { return mark.room < std::min(thickest / 2, 3.0f); });
    // Only after the thin places are gone, for otherwise a clear way around them would pass for
    // breadth.
    for (Mark& mark : seen) mark.room += mark.clearWay / 2;
    const float most = seen.empty() ? 0 : std::ranges::max(seen, {}, &Mark::room).room;
    std::ranges::stable_sort(seen, {}, [&](const Mark& mark) {
        // Marks with less than half of the most room come last, however central they are. Among
        // the rest, one unit of room makes up for 6 of remoteness: room 5 at 10 gives -20 and goes
        // before room 10 at 50, which gives -10.
        return std::pair(mark.room < most / 2, mark.remoteness - WorthOfRoom * mark.room);
    });
    for (const Mark& mark : seen) {
        // The best are taken first, and each further one must lie at least 14 from all taken
        // before, so that the choices are real alternatives and not neighbours of one place.
        const auto isNear = [&](const Mark& other) { return glm::distance(mark.place, other.place) < Apart; };
        if (found.size() < MostChoices && std::ranges::none_of(found, isNear)) found.push_back(mark);
    }
    return found;
}

// As many on one side as on the other, give or take one.
void PosterLabels::Arrange() {
    // The last label of a column needs no gap below it, so one gap is added to the room: with
    // labels of 30, gaps of 10 and a room of 390, 400 / 40 = 10 fit.
    const auto most = static_cast<std::size_t>((_page.room.height + Gap) / (_page.label.y + Gap));
    std::optional<LabelArrangement::Places> best;
    LabelArrangement::Tangle least;
    // Five labels are tried as 2 and 3, then as 3 and 2. If no division fits the room, there is no
    // best one and value() throws.
    for (std::size_t first = (_marks.size() - 1) / 2; first <= _marks.size() / 2 + 1; ++first) {
        if (std::max(first, _marks.size() - first) > most) continue;
        ArrangeBeside(first);
        if (const LabelArrangement::Tangle tangle = Tangle(); !best || tangle < least) best = _places, least = tangle;
    }
    _places = best.value();
}

// With so many labels on the first side: those that point there, in the order of their points.
void PosterLabels::ArrangeBeside(std::size_t first) {
    const float side = (_view.filled.width + _page.label.x) / 2 + _page.margin;
    std::vector<std::size_t> labels(_marks.size());
    std::iota(labels.begin(), labels.end(), 0);
    // Sorted by x, the first ones are those furthest to the left and go to the left side. The
    // spans look into the same vector, so each side is then put in order of height in place.
    std::ranges::sort(labels, {}, [this](std::size_t label) { return _marks[label].place.x; });
    const std::span all(labels);
    for (const std::span<std::size_t> oneSide : {all.first(first), all.subspan(first)})
        std::ranges::sort(oneSide, {}, [this](std::size_t label) { return _marks[label].place.y; });

    _places.clear();
    for (std::size_t place = 0; place < labels.size(); ++place) {
        const bool isFirst = place < first;
        const std::size_t index = isFirst ? place : place - first, count = isFirst ? first : labels.size() - first;
        // Rows are counted from the middle of the picture: three labels get -1, 0 and 1, two get
        // -0.5 and 0.5.
        const float row = (static_cast<float>(2 * index + 1) - static_cast<float>(count)) / 2;
        const Vector2 corner =
            _view.filled.Center() - _page.label / 2.0f + Vector2(isFirst ? -side : side, row * (_page.label.y + Gap));
        _places.push_back(
            {{corner.x, corner.y, _page.label.x, _page.label.y}, _marks[labels[place]].place, labels[place]});
    }
    LabelArrangement::ExchangeAndMove(_places, Vector2(0, 1), _page.room, Gap);
}

bool PosterLabels::CoverTheBody() const {
    const auto covers = [&](const LabelArrangement::Place& place) {
        // Tries 15 points of each box, its corners and edges among them; something small between
        // these points goes unnoticed.
        for (const float x : {0.0f, 0.25f, 0.5f, 0.75f, 1.0f})
            for (const float y : {0.0f, 0.5f, 1.0f})
                if (_view.HitAt(place.box.Min() + Vector2(x, y) * place.box.Size())) return true;
        return false;
    };
    return std::ranges::any_of(_places, covers);
}

std::vector<Bookmark::LabelState> PosterLabels::States() const {
    std::vector<Bookmark::LabelState> states;
    for (const auto& [box, place, label] : _places) {
        const Mark& mark = _marks[label];
        // Runs from the mark to the pivot, not the other way round, and is handed on in the local
        // frame of the structure's node.
        const Vector3 offset = mark.structure->WorldPivot() - mark.point;
        states.push_back({.textColor = SomaColor(Color(0.11f, 0.13f, 0.15f)),
                          .fillColor = SomaColor(White),
                          .text = mark.text,
                          .anchorId = mark.structure->ObjectId(),
                          .anchorOffset = mark.structure->SceneNode()->VectorToLocal(offset),
                          .size = box.Size(),
                          .position = glm::round(Vector2(box.x, box.Max().y))});
    }
    return states;
}

}  // namespace sample
