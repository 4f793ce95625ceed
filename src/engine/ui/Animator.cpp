/*
 * Plays clips that lead a node from its present pose to the clip's end pose when a named bool
 * changes. SetBool stores the value and starts a routine, which shows a pose in between on each
 * frame and calls an operation at the end. Show applies each pose relative to a home that it
 * remembers the first time. A node that was inactive meanwhile takes its end poses in OnEnabled.
 */
#include "engine/ui/Animator.h"

#include "engine/app/Clock.h"
#include "engine/base/Log.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"

namespace engine {

REGISTER_CLASS(Animator);

namespace {

// Unclamped, so a curve may overshoot: at 1.1 a move from 0 to 100 stands at 110.
AnimatorPose Between(const AnimatorPose& from, const AnimatorPose& to, float t) {
    return {LerpUnclamped(from.move, to.move, t), LerpUnclamped(from.moveBySize, to.moveBySize, t),
            LerpUnclamped(from.scale, to.scale, t), LerpUnclamped(from.alpha, to.alpha, t)};
}

}  // namespace

bool Animator::GetBool(std::string_view name) const {
    // A value that was set goes before the authored start, also when it is false.
    if (const auto found = _values.find(name); found != _values.end()) return found->second;
    return std::find(_start.begin(), _start.end(), name) != _start.end();
}

void Animator::SetBool(std::string_view name, bool value) {
    if (GetBool(name) == value) return;
    _values.insert_or_assign(std::string(name), value);
    const AnimatorClip* clip = ClipFor(name, value);
    // One routine runs at a time. A new clip displaces any other, but a value without a clip stops
    // only the clip of its own parameter.
    if (clip || _playingParameter == name) _playing.Stop();
    if (!clip || !IsActiveAndEnabled()) return;
    _playingParameter = name;
    _playing = StartRoutine(Play(*clip));
}

const AnimatorClip* Animator::ClipFor(std::string_view name, bool value) const {
    for (const AnimatorClip& clip : _clips)
        if (clip.parameter == name && clip.value == value) return &clip;
    return nullptr;
}

// The clip is a copy, because the routine lives on across frames.
Routine Animator::Play(AnimatorClip clip) {
    // Starting from the pose shown now keeps an interrupted movement from jumping.
    const AnimatorPose from = _pose;
    const Curve curve = clip.curve.Keys().empty() ? Curve::EaseInOut(0, 0, 1, 1) : clip.curve;
    // With a duration of 0 the loop is skipped, so nothing is divided by it.
    for (float time = 0; time < clip.duration; time += Clock::SmoothFrameTime()) {
        Show(Between(from, clip.end, curve.Evaluate(time / clip.duration)));
        co_await NextFrame();
    }
    // The last frame of the loop falls short of the full duration, so the end is set exactly here.
    Show(clip.end);
    if (!clip.onEnd.empty()) CallOperation(clip.onEnd);
}

// What the values ask for holds at once: nobody has seen the panel move.
void Animator::OnEnabled() {
    // Where several clips match, the later one in the list wins.
    for (const AnimatorClip& clip : _clips)
        if (GetBool(clip.parameter) == clip.value) Show(clip.end);
}

void Animator::OnDisabled() { _playing.Stop(); }

void Animator::OnRectSizeChanged() {
    // An offset in own widths and heights changes with the size. Before the first pose there is
    // nothing to correct.
    if (_home) Show(_pose);
}

void Animator::Show(const AnimatorPose& pose) {
    RectTransform* rect = GetNode()->Rect();
    if (!rect) return;
    // Taken once, before the node is first moved; a later reading would include the pose itself.
    if (!_home) _home = Home{rect->AnchoredPosition(), GetNode()->LocalScale()};
    _pose = pose;
    // Home at 100, a move of 10 and 0.5 of a width of 400 give 310.
    rect->SetAnchoredPosition(_home->position + pose.move + pose.moveBySize * rect->Size());
    GetNode()->SetLocalScale(_home->scale * Vector3(pose.scale, pose.scale, 1));
    CanvasGroup* group = Get<CanvasGroup>();
    // A group is added only once a pose is not fully opaque.
    if (!group && pose.alpha != 1) group = GetNode()->Add<CanvasGroup>();
    if (group) group->SetAlpha(pose.alpha);
}

// "Operation" or "Class.Operation", of this node or the nearest one above that has it.
void Animator::CallOperation(std::string_view name) {
    const std::size_t dot = name.find('.');
    const std::string_view className = dot == std::string_view::npos ? "" : name.substr(0, dot);
    const std::string_view operationName = dot == std::string_view::npos ? name : name.substr(dot + 1);
    for (const Node* node = GetNode(); node; node = node->Parent())
        for (Component* component : node->Components()) {
            if (!className.empty() && component->Type().Name() != className) continue;
            const OperationInfo* operation = component->Type().Operation(operationName);
            // Operations with parameters are passed over and the search goes on upwards. The cast
            // yields the address of the complete object, whichever base the pointer has.
            if (operation && operation->parameters.empty())
                return operation->call(dynamic_cast<void*>(component), nullptr);
        }
    LogError("The animation has nothing to call by the name \"" + std::string(name) + "\"", GetNode());
}

}  // namespace engine
