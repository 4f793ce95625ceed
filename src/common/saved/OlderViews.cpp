/*
 * Turns the scene of an older file, and up to two arrangements kept beside it, into a list of
 * views of one common form. Positions end up in canvas units from the middle, and the free line
 * ends of each view are worked out from those of the record. Views that do not fit the bookmark's
 * labels and pictures are dropped last, and a list left with fewer than two comes back empty.
 */
#include "common/saved/OlderViews.h"

namespace atlas {

using engine::Vector2;

namespace {

using View = Bookmark::StoredView;
using Labels = std::vector<Bookmark::LabelState>;

void AddPlaces(std::vector<View::Place>& places, const std::vector<OlderPlace>& older, Vector2 middle = Vector2(0),
               Vector2 scale = Vector2(1)) {
    for (const OlderPlace& place : older)
        places.push_back({place.size, (place.position.GetVector2() - middle) * scale});
}

// From those of the record.
void AddEnds(View& view, const Labels& labels, float scale, Vector2 way) {
    for (const Bookmark::LabelState& label : labels)
        if (const auto end = label.GetFreeEnd()) view.ends.push_back(*end * scale + way);
}

template <class State>
std::vector<OlderPlace> PlacesOf(const std::vector<State>& states) {
    std::vector<OlderPlace> places;
    for (const State& state : states)
        places.push_back({state.size.value_or(SomaVector2()), state.position.value_or(SomaVector2())});
    return places;
}

}  // namespace

std::vector<View> ArrangementInFile::OlderViews(const Bookmark& bookmark) const {
    // Places, free ends and the count for IsFor must all come from this one list, whichever of the
    // two holds the labels.
    const Labels& own = areNotesHidden ? hiddenLabelStates : bookmark.labelStates;
    const std::size_t pictures = bookmark.insertImageStates.size();
    std::vector<View> older;
    if (!bookmark.cameraPosition) return older;
    const engine::Vector3 camera = bookmark.cameraPosition->GetVector3();
    const auto addFromPixels = [&](const SomaVector2& ofScreen, const SomaVector2& ofCanvas, float scaleOfLabels,
                                   const std::vector<OlderPlace>& labels, const std::vector<OlderPlace>& inPixels) {
        View& view = older.emplace_back();
        view.screen = ofScreen;
        view.canvas = ofCanvas;
        view.labelScale = scaleOfLabels;
        view.isArranged = true;
        AddPlaces(view.labels, labels);
        // Pixels become canvas units from the middle: on a screen 1920 wide with a canvas 960
        // wide, x = 1440 gives (1440 - 960) * 0.5 = 240. Sizes are taken over unscaled.
        AddPlaces(view.pictures, inPixels, ofScreen.GetVector2() / 2.0f, ofCanvas.GetVector2() / ofScreen.GetVector2());
        return &view;
    };
    if (wideSlide) {
        // Points into `older`, so it must be done with before the next view is added, which may
        // move the elements.
        View* view = addFromPixels(wideSlide->screen, wideSlide->canvas, wideSlide->labelScale, wideSlide->labels,
                                   wideSlide->pictures);
        view->camera = camera + wideSlide->cameraWay.GetVector3();
        view->lensShift = lensShift.GetVector2() + wideSlide->lensWay.GetVector2();
        // Solves record = wide * scale + way for the wide slide: with scale 2 and way 10, an end
        // at 50 gives 50 / 2 - 10 / 2 = 20.
        AddEnds(*view, own, 1 / wideSlide->scale, -wideSlide->way.GetVector2() / wideSlide->scale);
    }
    View* ofRecord = addFromPixels(screen, canvas, labelScale, PlacesOf(own), PlacesOf(bookmark.insertImageStates));
    ofRecord->camera = camera;
    ofRecord->lensShift = lensShift;
    AddEnds(*ofRecord, own, 1, Vector2(0));
    if (lastView) {
        View& view = older.emplace_back();
        // The pictures of this view are in canvas units already, so the canvas stands in for the
        // screen and nothing is converted.
        view.screen = view.canvas = lastView->canvas;
        if (!lastView->labels.empty()) view.labelScale = lastView->labels.front().scale;
        view.camera = lastView->camera;
        view.lensShift = lensShift.GetVector2() + lastView->lensWay.GetVector2();
        AddPlaces(view.labels, lastView->labels);
        AddPlaces(view.pictures, lastView->pictures);
        AddEnds(view, own, lastView->scale, lastView->way.GetVector2());
    }
    // An absent one may have been written as an empty one.
    std::erase_if(older, [&](const View& view) { return !view.IsFor(own.size(), pictures); });
    if (older.size() < 2) older.clear();
    return older;
}

}  // namespace atlas
