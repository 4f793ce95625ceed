// Fits what the user has arranged to the window. Labels and pictures keep their own places, and the slide keeps the
// window for which it was arranged; another one shows them as near to those places as it has room for, and takes the
// camera back until all is seen there that the slide showed. In a window of the first size everything is where it was.
#pragma once

#include <optional>

#include "annotation/ArrangedPanel.h"
#include "common/GlobalState.h"
#include "common/saved/Bookmark.h"

namespace atlas {

// The window for which a slide was arranged, or the one that shows it.
struct SlideWindow {
    engine::Vector2 screen{0};  // drawn pixels
    engine::Vector2 canvas{0};  // canvas units

    static SlideWindow Present();
    static SlideWindow Of(const Bookmark& bookmark);  // as far as its file tells, or as it must have been

    engine::Vector2 ToCanvas(engine::Vector2 pixel) const { return (pixel - screen / 2.0f) * canvas / screen; }
    engine::Vector2 ToScreen(engine::Vector2 place) const { return screen / 2.0f + place * screen / canvas; }
    bool HasRoomFor(const SlideWindow& other) const;
};

class SlideFit {
public:
    using NoteAt = std::pair<ArrangedPanel*, CanvasPlace>;

    static SlideFit& Instance();

    // Before a scene comes with its labels and pictures, which are fitted then.
    void Begin(const SlideWindow& arrangedFor);
    void Fit();
    SlideWindow ArrangedFor() const;
    // Without what the window has asked of the camera, unless somebody has moved it since.
    SceneSetup OwnPose(SceneSetup pose) const;
    // Where the slide has this note when it lies here in the window.
    engine::Vector2 InSlide(const ArrangedPanel& note, engine::Vector2 place) const;

private:
    struct StepBack {
        engine::Vector3 from, to;
    };

    SlideWindow ArrangedIn(const SlideWindow& window) const;
    float WayAside(const SlideWindow& now) const;
    engine::Vector2 WayOf(const ArrangedPanel& note) const;
    static void FitLabels();
    void FitLabelsWithCamera(const SlideWindow& now, std::vector<NoteAt> notes);
    void FitOnPhone();
    void FitOnTablet(std::vector<NoteAt> notes);
    void RaiseLabels();
    void StepBackWhereNarrower(const SlideWindow& now);
    static void FitInRows(const std::vector<engine::Vector3>& structures);
    void GoBackToOwnPose();

    std::optional<SlideWindow> _arrangedFor;
    std::optional<SlideWindow> _fittedTo;
    std::optional<StepBack> _stepBack;
    bool _isInRows = false;
    float _aside = 0;  // by how much the window shows all of it further to the right
    float _up = 0;     // and the labels that point at something further up
};

}  // namespace atlas
