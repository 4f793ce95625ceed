// Moves a panel between poses, driven by named bools: a new value plays the authored clip for it from the present pose
// and calls the clip's operation at its end. Poses are relative to the authored place of the node, which is the pose of
// all defaults.
#pragma once

#include "engine/base/Curve.h"
#include "engine/scene/Component.h"

namespace engine {

struct AnimatorPose {
    Vector2 move{0};        // canvas units
    Vector2 moveBySize{0};  // in own widths and heights
    float scale = 1;
    float alpha = 1;  // of the node's canvas group
    bool operator==(const AnimatorPose&) const = default;
};
BOOST_DESCRIBE_STRUCT(AnimatorPose, (), (move, moveBySize, scale, alpha))

struct AnimatorClip {
    std::string parameter = "isDisplayed";
    bool value = true;  // played when the parameter takes this value
    AnimatorPose end;
    float duration = 0.3f;  // seconds
    Curve curve;            // from 0 to 1 over 0 to 1; eased when empty
    std::string onEnd;      // "OnAnimationShowFinished", of a component of the same node or of the nearest one above
};
BOOST_DESCRIBE_STRUCT(AnimatorClip, (), (parameter, value, end, duration, curve, onEnd))

class Animator final : public Component {
public:
    bool HasClips() const { return !_clips.empty(); }
    bool GetBool(std::string_view name) const;  // false until set
    // An equal value does nothing. An interrupted clip never calls. While the node is inactive, the end pose is taken
    // at its next activation, without the call.
    void SetBool(std::string_view name, bool value);
    bool IsPlaying() const { return _playing.IsRunning(); }

    void OnEnabled() override;
    void OnDisabled() override;
    void OnRectSizeChanged() override;

    BOOST_DESCRIBE_CLASS(Animator, (Component), (), (), (_clips, _start))

private:
    const AnimatorClip* ClipFor(std::string_view name, bool value) const;
    Routine Play(AnimatorClip clip);
    void Show(const AnimatorPose& pose);
    void CallOperation(std::string_view name);

    std::vector<AnimatorClip> _clips;
    std::vector<std::string> _start;  // the parameters that are true at the start

    std::map<std::string, bool, std::less<>> _values;
    struct Home {
        Vector2 position;
        Vector3 scale;
    };
    std::optional<Home> _home;  // the authored place
    AnimatorPose _pose;
    RoutineHandle _playing;
    std::string _playingParameter;
};

}  // namespace engine
