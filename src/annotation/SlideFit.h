// Keeps the slide, and shows it in the window. What the user does here goes into the view of this window; opening it
// changes nothing.
#pragma once

#include <optional>

#include "annotation/NotesOnSheet.h"
#include "annotation/SlideViews.h"
#include "engine/scene/Component.h"

namespace atlas {

class SlideFit : public engine::Component {
public:
    static SlideFit& Instance();
    static SlideFit* Find();  // null once the scene ends

    // Before a scene comes with its labels and pictures, which stand as in this window.
    void Begin(const SlideWindow& window);
    void OpenAsIn(const Bookmark& bookmark);  // after they have come
    void Fit();
    CanvasPlace OwnPlace(const ArrangedPanel& note) const;
    const SlideWindow& Window() const { return _shown.window; }
    // The scene is taken down with this pose: the user's own one, or an isolation, which no other window has shown.
    void Store(Bookmark& bookmark, const SceneSetup& pose, bool isOwnScene) const;

    void LieOnSheet();  // all of them go along with that

    // --- what the user does: each note is where he has it now ---
    void Add(ArrangedPanel& note);
    void KeepPosition(ArrangedPanel& note);
    void KeepSize(ArrangedPanel& note);
    void Remove(const ArrangedPanel& note);
    void ShowAgain(ArrangedPanel& note) const { _sheet.ShowAgain(note); }  // which has stepped aside
    void ResizeLabels(float scale);
    // In this part of the screen; the camera flies to where the body is seen between them.
    void ArrangeInRows(const engine::Rect& room);

    void OnLateUpdate() override;  // when the sheet has moved, and it is settled what is hidden

    BOOST_DESCRIBE_CLASS(SlideFit, (engine::Component), (), (), ())

private:
    void ShowIn(const SlideWindow& window);
    void BeginView(SlideView view);
    // With what has been done since this window shows the slide; the camera stands there.
    SlideView ShownWith(const SceneSetup& pose) const;
    SlideViews ViewsWith(const SceneSetup& pose) const;

    bool _hasBegun = false;
    SlideViews _views;         // without that
    SlideView _shown;          // where the user has everything in this window
    SceneSetup _found;         // when it began to show the slide
    bool _isArranged = false;  // since then
    bool _isOpening = false;   // the labels and pictures of a file have come
    bool _isBehind = false;    // the window has changed while another scene has the camera
    NotesOnSheet _sheet;
};

}  // namespace atlas
