// Moves of the camera that pass: it makes way for a page, shows a slide in a narrower window, follows the benchmark.
// They lie over each other, the newest uppermost, and end in any order. `LastingPose` is where the camera is going
// without them. Home and an ePoster forget them all.
#pragma once

#include <functional>
#include <optional>

#include "interaction/camera/Flight.h"

namespace atlas {

// Ends with its owner: then the camera comes back to where it stood before, unless somebody has moved it elsewhere
// since.
class PassingMove {
public:
    // Where to go from where the camera stands then; none: it stays.
    using Plan = std::function<std::optional<CameraGoal>()>;

    PassingMove() = default;
    ~PassingMove() { End(); }
    PassingMove(const PassingMove&) = delete;
    PassingMove& operator=(const PassingMove&) = delete;

    // In place of its earlier one, once the moves under way have ended. A window of another shape has it planned anew.
    void Begin(Plan plan);
    // Whatever moves the scene from now on passes, the turns of the body, too.
    void Hold();
    void End();
    CameraGoal Before() const;  // where the camera stands without this one

private:
    int _id = 0;  // none before it begins
};

// What only the present window asks of the camera, beneath all other passing moves. While this is there, the camera
// stands where it lasts; where it has been moved to by the end is for this window.
class MoveForWindow {
public:
    MoveForWindow();
    ~MoveForWindow();
    MoveForWindow(const MoveForWindow&) = delete;
    MoveForWindow& operator=(const MoveForWindow&) = delete;

    static void KeepForGood();  // the user has arranged the scene anew there

private:
    CameraGoal _from;
};

namespace PassingMoves {

SceneSetup Without(SceneSetup pose);       // what lasts of it
SceneSetup SeenInWindow(SceneSetup pose);  // of one that lasts, where the window has the camera
// The camera stands where it does without them, at once. From there they are planned anew in the next frame.
void StandAside();
void Forget();     // those for pages: nothing comes back
void ForgetAll();  // for another scene

}  // namespace PassingMoves

}  // namespace atlas
