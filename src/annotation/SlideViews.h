// The slide: how the user has left it in each window. What he does in one of them goes into its view as it is, so it
// comes back there exactly. Other windows follow as far as it concerns them, when they show it the next time.
#pragma once

#include <vector>

#include "annotation/Slide.h"

namespace atlas {

class SlideViews {
public:
    SlideViews() = default;
    explicit SlideViews(std::vector<SlideView> views) : _views(std::move(views)) {}
    const std::vector<SlideView>& All() const { return _views; }  // the one that was changed last is the last

    // What the present window shows. Nothing changes by that.
    SlideView For(const SlideWindow& window) const;

    // --- what the user does in a window ---
    // All of it, `from` where he has found it; `isTurned`: the body, meanwhile.
    void Keep(SlideView view, const SlideView& from, bool isTurned);
    // The others, of phones or of the desk as this one, will have the note where this one has it.
    void MoveElsewhere(const ArrangedPanel& note, const SlideWindow& here);
    void ResizeElsewhere(const ArrangedPanel& note, engine::Vector2 before, engine::Vector2 now);
    void Remove(const ArrangedPanel& note);

private:
    const SlideView* Find(const SlideWindow& window) const;
    // The one from which a new window begins: the newest of its kind that was arranged by hand, or else of all.
    const SlideView& FirstFor(const SlideWindow& window) const;
    const SlideView& NewestWith(const ArrangedPanel& note, SlideWindow::Kind kind) const;
    const SlideView& LookedAtLast() const;
    SlideView WithCameraLed(SlideView view) const;

    void AddNewNotes(SlideView& view) const;
    void KeepPointsInSight(SlideView& view, const SlideView* asLeft) const;

    std::vector<SlideView> _views;
};

}  // namespace atlas
