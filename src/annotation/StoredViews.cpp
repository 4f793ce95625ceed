/*
 * Turns the views of a slide into their form in bookmarks and back. Files name no notes: places
 * and ends are matched to labels and pictures by their order alone, so reading and writing go
 * through the same lists, and views whose counts do not fit are passed over. Where no stored view
 * is usable, a single one is built from the plain fields.
 */
#include "annotation/StoredViews.h"

#include "annotation/SlideLayout.h"
#include "annotation/labels/LabelManager.h"
#include "annotation/labels/LabelView.h"
#include "annotation/pictures/InsertImageManager.h"
#include "annotation/pictures/InsertImageView.h"

namespace atlas {

namespace {

using Places = std::vector<Bookmark::StoredView::Place>;

// In the order of the bookmark's own lists.
std::vector<ArrangedPanel*> Labels() {
    const std::vector<LabelView*> labels = LabelManager::Instance().StoredLabels();
    return {labels.begin(), labels.end()};
}
std::vector<ArrangedPanel*> Pictures() {
    const std::vector<InsertImageView*> pictures = InsertImageManager::StoredItems();
    return {pictures.begin(), pictures.end()};
}

// One that has no place there yet is stored without a size.
Places PlacesOf(const std::vector<ArrangedPanel*>& notes, const SlideView& view) {
    Places places;
    // Each note gets an entry, even an empty one, since a skipped one would shift all that follow
    // to the wrong notes.
    for (const ArrangedPanel* note : notes) {
        const auto own = view.places.find(note);
        places.push_back(own == view.places.end() ? Places::value_type()
                                                  : Places::value_type{own->second.size, own->second.position});
    }
    return places;
}

std::vector<ArrangedPanel*> WithFreeEnds(std::vector<ArrangedPanel*> labels) {
    // The cast is not checked, so the list may hold nothing but labels. Their order stays, as the
    // ends are matched by it.
    std::erase_if(labels, [](const ArrangedPanel* label) { return !dynamic_cast<const LabelView*>(label)->FreeEnd(); });
    return labels;
}

SlideView ViewOf(const Bookmark::StoredView& stored) {
    SlideView view{.window = {stored.screen.GetVector2(), stored.canvas.GetVector2(), stored.labelScale},
                   .camera = stored.camera.GetVector3(),
                   .lensShift = stored.lensShift.GetVector2(),
                   .isArranged = stored.isArranged,
                   .isCrowded = stored.isCrowded};
    if (stored.isLed) view.led = stored.led.GetVector3();
    const auto add = [&](const std::vector<ArrangedPanel*>& notes, const Places& places) {
        // `places` must have an entry for each note, which is why Of asks IsFor with the present
        // counts first. A size of 0 in both directions means that the note has no place in this
        // view, so it is left out and can be added later.
        for (std::size_t i = 0; i < notes.size(); ++i)
            if (const CanvasPlace place{places[i].position.GetVector2(), places[i].size.GetVector2()};
                place.size != engine::Vector2(0))
                view.places[notes[i]] = notes[i]->GoesWithScene() ? WithinReach(view.window, place) : place;
    };
    add(Labels(), stored.labels);
    add(Pictures(), stored.pictures);
    const std::vector<ArrangedPanel*> lines = WithFreeEnds(Labels());
    // With 2 stored ends for 3 labels nobody could tell whose is missing, so none is taken.
    if (stored.ends.size() == lines.size())
        for (std::size_t i = 0; i < lines.size(); ++i) view.ends[lines[i]] = stored.ends[i].GetVector2();
    return view;
}

Bookmark::StoredView Stored(const SlideView& view) {
    Bookmark::StoredView stored;
    stored.screen = view.window.screen;
    stored.canvas = view.window.canvas;
    stored.labelScale = view.window.labelScale;
    stored.camera = view.camera;
    stored.lensShift = view.lensShift;
    stored.isArranged = view.isArranged;
    stored.isLed = view.led.has_value();
    // Without a led camera this repeats the view's own, and `isLed` tells the reader to ignore it.
    stored.led = view.led.value_or(view.camera);
    stored.isCrowded = view.isCrowded;
    stored.labels = PlacesOf(Labels(), view);
    stored.pictures = PlacesOf(Pictures(), view);
    for (ArrangedPanel* label : WithFreeEnds(Labels()))
        if (const auto end = view.ends.find(label); end != view.ends.end()) stored.ends.push_back(end->second);
    return stored;
}

}  // namespace

std::vector<Bookmark::StoredView> StoredViews::In(const Bookmark& bookmark) {
    const bool areHidden = bookmark.arrangement && bookmark.arrangement->areNotesHidden;
    const auto& labels = areHidden ? bookmark.arrangement->hiddenLabelStates : bookmark.labelStates;
    std::vector<Bookmark::StoredView> views;
    if (bookmark.arrangement) views = bookmark.arrangement->views;
    // Counts are held against the hidden labels while the notes are hidden, as the ordinary list
    // is not the one the views were made for.
    std::erase_if(views,
                  [&](const auto& view) { return !view.IsFor(labels.size(), bookmark.insertImageStates.size()); });
    if (!views.empty()) return views;
    const SlideWindow window = SlideWindow::Of(bookmark);
    Bookmark::StoredView& view = views.emplace_back();
    view.canvas = window.canvas;
    view.isArranged = true;
    for (const Bookmark::LabelState& label : labels) {
        view.labels.push_back({label.size.value_or(SomaVector2()), label.position.value_or(SomaVector2())});
        if (const auto end = label.GetFreeEnd()) view.ends.push_back(*end);
    }
    // Pictures are converted to the canvas here, while the positions of labels are taken as they
    // are.
    for (const Bookmark::InsertImageState& picture : bookmark.insertImageStates)
        view.pictures.push_back({picture.size.value_or(SomaVector2()),
                                 window.ToCanvas(picture.position.value_or(SomaVector2()).GetVector2())});
    return views;
}

SlideViews StoredViews::Of(const Bookmark& bookmark, const SlideView& known) {
    const bool isAtHome = bookmark.arrangement && bookmark.arrangement->isAtHome;
    // The result has no views at all, so the caller must not ask it For a window, which reads the
    // last one.
    if (isAtHome && known.places.empty()) return {};
    const std::size_t labels = Labels().size(), pictures = Pictures().size();
    std::vector<SlideView> views;
    if (bookmark.arrangement)
        for (const Bookmark::StoredView& stored : bookmark.arrangement->views)
            if (stored.IsFor(labels, pictures)) views.push_back(ViewOf(stored));
    const auto hasAll = [&](const SlideView& view) { return view.places.size() == known.places.size(); };
    // The last view is the one that For compares the others with, so it has to hold as many notes
    // as are known. If it lacks one, all stored views are given up for the known one.
    if (!views.empty() && hasAll(views.back())) return SlideViews(std::move(views));
    SlideView own = known;
    // Lets FirstFor prefer this view to those that were merely shown.
    own.isArranged = true;
    for (auto& [note, place] : own.places)
        if (note->GoesWithScene()) place = WithinReach(own.window, place);
    return SlideViews({std::move(own)});
}

// The bookmark must already have an arrangement. Views are appended in their order, so that the
// one changed last is also the last in the file.
void StoredViews::Store(const SlideViews& views, Bookmark& bookmark) {
    Bookmark::Arrangement& arrangement = *bookmark.arrangement;
    for (const SlideView& view : views.All()) arrangement.views.push_back(Stored(view));
    std::vector<std::string> words;
    for (const LabelView* label : LabelManager::Instance().StoredLabels())
        words.push_back(label->WordsOfBox() == label->ShownWords() ? "" : label->WordsOfBox());
    if (std::ranges::any_of(words, [](const std::string& text) { return !text.empty(); }))
        arrangement.wordsOfBoxes = std::move(words);
}

}  // namespace atlas
