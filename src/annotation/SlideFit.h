// Keeps the slide as the user has arranged it, and shows it in the window. Only what he moves is written into it; a
// window that has no room for it shows it otherwise, and the slide stays.
#pragma once

#include <optional>
#include <set>

#include "annotation/WideSlide.h"
#include "engine/scene/Component.h"

namespace atlas {

class SlideFit : public engine::Component {
public:
    static SlideFit& Instance();
    static SlideFit* Find();  // null once the scene ends

    // Before a scene comes with its labels and pictures, which are fitted then.
    void Begin(const SlideWindow& arrangedFor);
    void Fit();
    void FitAnew();  // the words of the labels have changed
    const SlideWindow& ArrangedFor() const { return _slide.window; }
    CanvasPlace OwnPlace(const ArrangedPanel& note) const;
    // What a phone keeps for the desk: after a scene has come with its labels and pictures, and for its file.
    void KeepWideSlideOf(const Bookmark& bookmark);
    std::optional<Bookmark::StoredSlide> StoredWideSlide(
        engine::Vector3 camera) const;  // which stands there on this phone
    // From a place of the slide to where the screen shows now what lies there, both in canvas units.
    SlideMap Scene() const;
    void LieOnSheet();  // all of them go along with that

    // --- what the user does: each note is where he has it now ---
    void Add(ArrangedPanel& note);
    void KeepPosition(ArrangedPanel& note);
    void KeepSize(ArrangedPanel& note);
    void Remove(const ArrangedPanel& note);
    void ShowAgain(ArrangedPanel& note) const;  // which has stepped aside
    void ResizeLabels(float scale);
    // In this part of the screen; the camera flies to where the body is seen between them.
    void ArrangeInRows(const engine::Rect& room);

    void OnLateUpdate() override;  // when the sheet has moved, and it is settled what is hidden

    BOOST_DESCRIBE_CLASS(SlideFit, (engine::Component), (), (), ())

private:
    // Where they lie on the sheet, when it rests.
    struct Lying {
        SlideMap sheet;
        ByNote<ShownSlide::Note> notes;
    };

    void ShowIn(const SlideWindow& window);
    static void StandOnSlide();
    void LieDown(float left, bool isPlannedAnew = true);
    engine::Vector2 WithinSlide(const CanvasPlace& own, const CanvasPlace& here) const;
    void KeepLying(ArrangedPanel& note);
    void FollowCamera();
    void KeepWideSlide();
    bool IsArrangedAnew(bool isOfPhone) const;
    void ArrangeAnew(SceneSetup before);
    float ScaleOfLabels() const;  // here

    bool _hasBegun = false;
    Slide _slide;
    std::optional<WideSlide> _wideSlide;        // only on phones
    std::optional<ShownSlide> _shown;           // before anything makes way for the cards; none while it is opened
    std::optional<Lying> _lying;                // the same as it is seen
    std::set<const ArrangedPanel*> _movedHere;  // in this window
    bool _isFittedBehind = false;               // another scene, which has the camera
};

}  // namespace atlas
