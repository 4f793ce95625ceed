// Keeps the slide as the user has arranged it, and shows it in the window. Only what he moves is written into it; a
// window that has no room for it shows it otherwise, and the slide stays.
#pragma once

#include <optional>
#include <set>

#include "annotation/LastView.h"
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
    // --- what files hold besides the slide ---
    void OpenAsIn(const Bookmark& bookmark);  // after its labels and pictures have come
    // The camera stands there on the slide; `way` leads from there to where it does in this window.
    void Store(Bookmark& bookmark, const SceneSetup& pose, const WayOfWindow& way) const;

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
    void ShowAsBefore(const LastView& view);
    bool IsFitted() const;
    // Where windows like that of the slide have the camera then.
    SceneSetup PoseForOthers(SceneSetup pose, const WayOfWindow& way) const;
    SceneSetup PoseForOthers() const;
    static void StandOnSlide();
    void LieDown(float left, bool isPlannedAnew = true);
    engine::Vector2 WithinSlide(const CanvasPlace& own, const CanvasPlace& here) const;
    void KeepLying(ArrangedPanel& note);
    void FollowCamera();
    void BelongTo(const SlideWindow& window);
    void KeepWideSlide();
    bool IsArrangedAnew(bool isOfPhone) const;
    void ArrangeAnew(const SceneSetup& before);
    float ScaleOfLabels() const;  // here

    bool _hasBegun = false;
    Slide _slide;
    std::optional<WideSlide> _wideSlide;        // only on phones
    std::optional<LastView> _lastView;          // of the file, until it is shown
    std::optional<ShownSlide> _shown;           // before anything makes way for the cards; none while it is opened
    std::optional<Lying> _lying;                // the same as it is seen
    std::set<const ArrangedPanel*> _movedHere;  // in this window
    bool _isFittedBehind = false;               // another scene, which has the camera
};

}  // namespace atlas
