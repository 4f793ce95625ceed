// Keeps the slide as the user has arranged it, and shows it in the window. Only what he moves is written into it; a
// window that has no room for it shows it otherwise, and the slide stays.
#pragma once

#include <optional>
#include <set>

#include "annotation/WideSlide.h"

namespace atlas {

class SlideFit {
public:
    static SlideFit& Instance();
    SlideFit();

    // Before a scene comes with its labels and pictures, which are fitted then.
    void Begin(const SlideWindow& arrangedFor);
    void Fit();
    void FitAnew();  // the words of the labels have changed
    SlideWindow ArrangedFor();
    CanvasPlace OwnPlace(const ArrangedPanel& note) const;
    // What a phone keeps for the desk: after a scene has come with its labels and pictures, and for its file.
    void KeepWideSlideOf(const Bookmark& bookmark);
    std::optional<Bookmark::StoredSlide> StoredWideSlide() const;
    // From a place of the slide to where the window shows what lies there, both in canvas units.
    SlideMap Scene() const;
    // In each frame, after the camera has moved: what lies over the picture goes along where that makes way for a page,
    // and comes back with it.
    void FollowPicture();

    // --- what the user does: each note is where he has it now ---
    void Add(ArrangedPanel& note);
    void KeepPosition(ArrangedPanel& note);
    void KeepSize(ArrangedPanel& note);
    void Remove(const ArrangedPanel& note);
    void ShowAgain(ArrangedPanel& note) const;  // which has stepped aside
    void ResizeLabels(float scale);
    // In this part of the screen; the camera flies to where the body is seen between them.
    void ArrangeInRows(const engine::Rect& room);

private:
    void ShowIn(const SlideWindow& window);
    ShownSlide OnPicture() const;
    void KeepOnPicture(const SlideMap& picture);
    void FollowCamera();
    void KeepWideSlide();
    bool IsArrangedAnew(bool isOfPhone) const;
    void ArrangeAnew();
    float ScaleOfLabels() const;  // here

    Slide _slide;
    std::optional<WideSlide> _wideSlide;        // only on phones
    std::optional<ShownSlide> _shown;           // before anything makes way for the cards; none while it is opened
    std::set<const ArrangedPanel*> _movedHere;  // in this window
    SlideMap _picture;   // from where the window shows the slide to where it makes way for a page
    SceneSetup _camera;  // in the last frame
    bool _isFlying = false;
};

}  // namespace atlas
