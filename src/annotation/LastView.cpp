/*
 * Turns what one window shows of a slide into a bookmark's stored view, and back again. Stored
 * writes the places, the camera and the scene's scale and way; Of gives them back only where the
 * canvas, the counts and the label sizes still agree, and otherwise nothing. Places are stored
 * without naming their note: both ways pair them by index with the lists of LabelManager and
 * InsertImageManager, so these must keep their order between writing and reading.
 */
#include "annotation/LastView.h"

#include "annotation/labels/LabelManager.h"
#include "annotation/labels/LabelView.h"
#include "annotation/pictures/InsertImageManager.h"
#include "annotation/pictures/InsertImageView.h"
#include "interaction/camera/ScenePose.h"

namespace atlas {

namespace {

using Places = std::vector<Bookmark::StoredView::Place>;

template <class Panel>
Places PlacesOf(const std::vector<Panel*>& panels, const ByNote<ShownSlide::Note>& notes) {
    Places places;
    for (Panel* panel : panels)
        if (const auto found = notes.find(panel); found != notes.end()) {
            // A panel without an entry in the notes is left out, with no gap in its stead, so the
            // result may be shorter than the list of panels.
            const ShownSlide::Note& note = found->second;
            places.push_back({note.place.size, note.place.position, note.way, note.scale});
        }
    return places;
}

// In another language, it may have grown with its words.
bool HasSize(const LabelView& label, const std::optional<SomaVector2>& size) {
    // Measured in both directions together: 200 x 40 against 200.6 x 40 passes, against 201 x 40
    // it fails. A label with no stored size fails, too.
    return size && glm::distance(label.OwnPlace().size, size->GetVector2()) < 1;
}

}  // namespace

std::optional<LastView> LastView::Of(const Bookmark& bookmark) {
    if (!bookmark.arrangement || !bookmark.arrangement->lastView) return std::nullopt;
    const Bookmark::StoredView& stored = *bookmark.arrangement->lastView;
    const SlideWindow window = SlideWindow::Present();
    const auto labels = LabelManager::Instance().StoredLabels();
    const auto pictures = InsertImageManager::StoredItems();
    const auto& own =
        bookmark.arrangement->areNotesHidden ? bookmark.arrangement->hiddenLabelStates : bookmark.labelStates;
    // The counts have to be compared before the loop, which reads own by the index of a label, and
    // before add below, which reads the stored places unchecked.
    if (glm::distance(stored.canvas.GetVector2(), window.canvas) > 0.5f ||
        !stored.IsFor(labels.size(), pictures.size()) || own.size() != labels.size())
        return std::nullopt;
    for (std::size_t i = 0; i < labels.size(); ++i)
        if (!HasSize(*labels[i], own[i].size)) return std::nullopt;

    LastView view;
    view.way = {stored.firstOnSlide.GetVector3(), stored.firstCamera.GetVector3(), stored.lensWay.GetVector2(),
                stored.depth};
    view.shown.window = window;
    // The present pose fills in what the stored view does not set. Its camera position is
    // replaced, but the stored way of the lens is added to its shift, so the result depends on
    // where the lens is at the time of the call.
    view.shown.pose = PresentPose();
    view.shown.pose.cameraPosition = stored.camera.GetVector3();
    view.shown.pose.lensShift += view.way.lensWay;
    view.shown.scene = {stored.scale, stored.way.GetVector2()};
    const auto add = [&](const auto& panels, const Places& places) {
        for (std::size_t i = 0; i < panels.size(); ++i)
            view.shown.notes[panels[i]] = {{places[i].position.GetVector2(), places[i].size.GetVector2()},
                                           places[i].scale,
                                           places[i].way.GetVector2()};
    };
    add(labels, stored.labels);
    add(pictures, stored.pictures);
    return view;
}

// The camera comes from the caller, not from shown.pose, whose own camera position and lens shift
// are not written.
Bookmark::StoredView LastView::Stored(engine::Vector3 camera) const {
    Bookmark::StoredView stored;
    stored.canvas = shown.window.canvas;
    stored.labels = PlacesOf(LabelManager::Instance().StoredLabels(), shown.notes);
    stored.pictures = PlacesOf(InsertImageManager::StoredItems(), shown.notes);
    stored.camera = camera;
    stored.firstCamera = way.inWindow;
    stored.firstOnSlide = way.onSlide;
    stored.lensWay = way.lensWay;
    stored.depth = way.scale;
    stored.scale = shown.scene.scale;
    stored.way = shown.scene.way;
    return stored;
}

}  // namespace atlas
