// The base of every panel: shows and closes it, calls back when it has arrived, and blocks the user's input while it
// moves. A panel slides by the UIAnimator of its node, else moves by the engine's Animator there, else appears and
// disappears at once.
//
//     void HelpPanel::Initialize() { ShowWhile(this, UIFlag::IsHelpPanelOpen); }
#pragma once

#include <functional>

#include "common/InputBlock.h"
#include "engine/scene/Component.h"

namespace engine {
class Animator;
class Canvas;
}  // namespace engine

namespace atlas {

class UIAnimator;

class PanelController : public engine::Component {
public:
    using Callback = std::function<void()>;

    // Of a panel that slides: from when it has arrived until it is gone. So not yet on its way in, but still on its
    // way out.
    bool IsShown() const;
    // For whoever owns the panel; whether it began to move.
    bool SetShown(bool isShown, Callback onFinished = {}) {
        return isShown ? ShowPanel(std::move(onFinished)) : ClosePanel(std::move(onFinished));
    }
    // What runs when the move under way has ended. Each is taken out of its field before it is called.
    Callback OnHideFinished;
    Callback OnShowFinished;

    engine::Node* ContainerPanel() const { return GetNode(); }
    // Null where the node has none.
    atlas::UIAnimator* UIAnimator() const;
    engine::Animator* Animator() const;
    // Its present size in canvas units.
    engine::Vector2 UISize() const;

    // Subclasses that override one of these call the base first.
    void OnDisabled() override;
    // The move is over.
    virtual void OnAnimationHideFinished();
    virtual void OnAnimationShowFinished();

    BOOST_DESCRIBE_CLASS(PanelController, (engine::Component), (OnAnimationShowFinished, OnAnimationHideFinished), (),
                         ())

protected:
    // False, without any effect, when the panel is there already or on its way. Either call turns a panel round that
    // is on its way; what waited for the earlier move is then never called.
    bool ShowPanel(Callback onFinish = {});
    bool ClosePanel(Callback onFinished = {});

    // Start the move. Its end comes by OnAnimation...Finished, so the callback is only for those who want to know it.
    virtual void OnClosePanel(const Callback& onFinished);
    virtual void OnBeginShow(const Callback& onComplete);

    bool HasUIAnimator() const;
    bool HasAnimator() const;
    bool IsInTransitToShow() const;
    bool IsInTransitToHide() const { return _transit == Transit::Hiding; }

    enum class Transit { None, Showing, Hiding };
    void BeginMove(Transit transit, Callback onFinished);
    // Ends the present move, and only that one, however late it is called.
    Callback EndOfMove();

private:
    void FinishMove(Callback& onFinished);
    // By the engine's Animator. False when there is nothing to wait for.
    bool Animate(bool displayed);
    engine::Routine AwaitAnimator(Callback end);

    Transit _transit = Transit::None;
    unsigned _move = 0;  // counts the moves
    InputBlock _block;   // held while it moves
    mutable engine::Ref<atlas::UIAnimator> _uiAnimator;
};

}  // namespace atlas
