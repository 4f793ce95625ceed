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
    float labelScale = 1;

    static SlideWindow Present();
    static SlideWindow Of(const Bookmark& bookmark);  // as far as its file tells, or as it must have been

    engine::Vector2 ToCanvas(engine::Vector2 pixel) const { return (pixel - screen / 2.0f) * canvas / screen; }
    engine::Vector2 ToScreen(engine::Vector2 place) const { return screen / 2.0f + place * screen / canvas; }
    bool HasRoomFor(const SlideWindow& other) const;
};

class GroundOfPictures;

class SlideFit {
public:
    using NoteAt = std::pair<ArrangedPanel*, CanvasPlace>;
    // From the canvas of the slide to that of the window, for what stays on the scene.
    struct WithScene {
        float scale;
        engine::Vector2 way;
    };

    static SlideFit& Instance();

    // Before a scene comes with its labels and pictures, which are fitted then.
    void Begin(const SlideWindow& arrangedFor);
    void Fit();
    SlideWindow ArrangedFor() const;
    // Whether what the window shows has become a slide of its own, because the user has moved something there.
    bool IsArrangedAnew() const;
    // Where the slide has this note when it lies here in the window.
    CanvasPlace InSlide(const ArrangedPanel& note, const CanvasPlace& place) const;
    // Where the window shows what lies at a place of the slide, and back, both in canvas units.
    engine::Vector2 FromSlide(engine::Vector2 place) const;
    engine::Vector2 ToSlide(engine::Vector2 place) const;

private:
    void KeepAsItIsShown();
    SlideWindow ArrangedIn(const SlideWindow& window) const;
    float WayAside(const SlideWindow& now) const;
    engine::Vector2 WayOf(const ArrangedPanel& note) const;
    static void FitLabels();
    void FitLabelsWithCamera(const SlideWindow& now, std::vector<NoteAt> notes);
    void FitOnTablet(std::vector<NoteAt> notes);
    void FitOnPhone(const SlideWindow& now, const std::vector<NoteAt>& notes, const GroundOfPictures& ground,
                    const std::vector<engine::Vector3>& structures, bool mayMoveCamera);
    void ShrinkLabels(const SlideWindow& now, const std::vector<NoteAt>& notes) const;
    void MakeRoomOnPhone(const std::vector<engine::Vector3>& structures, std::vector<engine::Vector3> belowPictures);
    void ShowPicturesWithScene(const std::vector<NoteAt>& notes);
    void RaiseLabels();
    void StepBackWhereNarrower(const SlideWindow& now);
    static void FitInRows(const std::vector<engine::Vector3>& structures);

    std::optional<SlideWindow> _arrangedFor;
    std::optional<SlideWindow> _fittedTo;
    std::optional<WithScene> _withScene;  // how a phone shows the pictures
    std::optional<WithScene> _scene;      // how a window of another size shows the scene itself
    bool _isInRows = false;
    bool _isShrunk = false;  // the labels are, with the scene
    float _aside = 0;        // by how much the window shows all of it further to the right
    float _up = 0;           // and the labels that point at something further up
};

}  // namespace atlas
