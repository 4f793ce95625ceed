/*
 * Keeps a shared stack of temporary camera moves, each with the place it left and the place it led
 * to, so that one can be undone without disturbing the others. A routine waits until nothing
 * moves, asks the plan, records the way and flies there. A way is undone only while the camera is
 * at its end. Beneath the stack lies one more way, for the present window.
 */
#include "interaction/camera/PassingMoves.h"

#include <ranges>

#include "body/model/BodyModelManager.h"
#include "engine/base/Single.h"
#include "engine/render/Camera.h"
#include "interaction/camera/CameraController.h"

namespace atlas {

namespace {

struct Way {
    CameraGoal from, to;
};

struct Move {
    int id;
    PassingMove::Plan plan{};
    std::optional<Way> way{};
    std::optional<SceneSetup> held{};
    engine::RoutineHandle doPlan{};
};

struct Stack {
    std::vector<Move> moves;  // the newest is the last
    std::optional<Way> ofWindow;
    // Not reset with the moves, so that an owner whose move was forgotten cannot reach a later one
    // by its old id.
    int lastId = 0;
};
Stack& TheStack() { return engine::Single<Stack>::Instance(); }

// Searched afresh at each use, because adding or erasing a move can invalidate iterators. Ids
// start at 1, so 0 finds none.
auto Find(int id) { return std::ranges::find(TheStack().moves, id, &Move::id); }

CameraGoal CameraOf(const SceneSetup& pose) { return {pose.cameraPosition, pose.lensShift}; }

SceneSetup WithCamera(SceneSetup pose, const CameraGoal& camera) {
    pose.cameraPosition = camera.place;
    pose.lensShift = camera.lensShift;
    return pose;
}

bool IsSame(const CameraGoal& one, const CameraGoal& other) {
    return glm::distance(one.place, other.place) < 0.01f && glm::distance(one.lensShift, other.lensShift) < 1e-4f;
}

// The user or a flight may have moved the camera elsewhere.
bool IsAtEnd(const std::optional<Way>& way, const SceneSetup& pose) { return way && IsSame(way->to, CameraOf(pose)); }

SceneSetup Back(const std::optional<Way>& way, const SceneSetup& pose) {
    return IsAtEnd(way, pose) ? WithCamera(pose, way->from) : pose;
}

void FlyTo(const CameraGoal& goal) {
    if (IsSame(CameraOf(GoalPose()), goal)) return;
    Flight flight;
    flight.MoveCamera(goal);
    const CameraController* controller = CameraController::Instance();
    if (!controller) return;
    flight.Begin(CameraController::GetSelectionAnimationDuration(flight.Start(), goal.place),
                 controller->selectionAnimationCurve);
}

// The move has to be in the stack whenever this resumes, so whatever erases a move stops its
// routine first.
engine::Routine PlanWhenAtRest(int id, bool beginsInNextFrame) {
    if (beginsInNextFrame) co_await engine::NextFrame();
    while (CameraController::IsAnythingMoving()) co_await engine::NextFrame();
    const std::optional<CameraGoal> planned = Find(id)->plan();
    const CameraGoal present = CameraOf(PresentPose());
    std::optional<Way>& way = Find(id)->way;
    // Planned again at the end of A to B, the way becomes A to C rather than B to C, so that
    // ending it still leads to A. If the plan names no goal, the camera stays and its present
    // place is the end.
    way = {CameraOf(Back(way, PresentPose())), planned.value_or(present)};
    FlyTo(way->to);
}

void PlanAnew(Move& move, bool beginsInNextFrame) {
    move.doPlan.Stop();
    move.doPlan = engine::RoutineRunner::StartPersistent(PlanWhenAtRest(move.id, beginsInNextFrame));
}

}  // namespace

// --- a move ---

void PassingMove::Begin(Plan plan) {
    if (Find(_id) == TheStack().moves.end()) TheStack().moves.push_back({_id = ++TheStack().lastId});
    Find(_id)->plan = std::move(plan);
    PlanAnew(*Find(_id), false);
}

void PassingMove::Hold() {
    End();
    TheStack().moves.push_back({.id = _id = ++TheStack().lastId, .held = GoalPose()});
}

CameraGoal PassingMove::Before() const {
    const auto move = Find(_id);
    return CameraOf(move == TheStack().moves.end() ? GoalPose() : Back(move->way, GoalPose()));
}

void PassingMove::End() {
    if (_id == 0 || !engine::Single<Stack>::Exists()) return;
    std::vector<Move>& moves = TheStack().moves;
    const auto own = Find(std::exchange(_id, 0));
    if (own == moves.end()) return;
    own->doPlan.Stop();
    const auto [way, held] = std::pair(own->way, own->held);
    const auto next = moves.erase(own);
    if (!BodyModelManager::InstanceExists()) return;  // the scene ends
    if (held) {
        CameraController::FinishMoves();
        return Take(*held);
    }
    if (!way) return;
    // If A to B ends beneath B to C, the upper one becomes A to C and the camera stays at C. It
    // goes back to A once that one ends, too.
    const auto above = std::find_if(next, moves.end(),
                                    [&](const Move& other) { return other.way && IsSame(other.way->from, way->to); });
    if (above != moves.end())
        above->way->from = way->from;
    else if (IsAtEnd(way, GoalPose()))
        FlyTo(way->from);
}

// --- the window's ---

MoveForWindow::MoveForWindow() {
    PassingMoves::StandAside();
    Take(PassingMoves::Without(PresentPose()));
    TheStack().ofWindow.reset();
    _from = CameraOf(PresentPose());
}

MoveForWindow::~MoveForWindow() { TheStack().ofWindow = Way{_from, CameraOf(PresentPose())}; }

void MoveForWindow::KeepForGood() { TheStack().ofWindow.reset(); }

// --- all of them ---

SceneSetup PassingMoves::Without(SceneSetup pose) {
    // Newest first: from C, the ways B to C and A to B lead back to B and then to A. Oldest first,
    // A to B would not match at C, and the result would be B.
    for (const Move& move : std::views::reverse(TheStack().moves)) pose = Back(move.way, move.held.value_or(pose));
    return Back(TheStack().ofWindow, pose);
}

SceneSetup PassingMoves::SeenInWindow(SceneSetup pose) {
    const std::optional<Way>& ofWindow = TheStack().ofWindow;
    return ofWindow && IsSame(ofWindow->from, CameraOf(pose)) ? WithCamera(pose, ofWindow->to) : pose;
}

void PassingMoves::StandAside() {
    CameraController::FinishMoves();
    SceneSetup pose = PresentPose();
    for (Move& move : std::views::reverse(TheStack().moves)) {
        if (move.held) return;
        // Judged before the way is dropped, and against the pose without the newer moves. If the
        // camera has left the end of a finished way, the move loses its plan and is not flown
        // again.
        const bool wasLeft = move.way && !move.doPlan.IsRunning() && !IsAtEnd(move.way, pose);
        pose = Back(std::exchange(move.way, std::nullopt), pose);
        if (wasLeft) move.plan = nullptr;
        if (move.plan) PlanAnew(move, true);
    }
    Take(pose);
}

void PassingMoves::Forget() {
    for (Move& move : TheStack().moves) move.doPlan.Stop();
    std::erase_if(TheStack().moves, [](const Move& move) { return !move.held; });
}

void PassingMoves::ForgetAll() {
    // This also stops the routines of the held moves, which Forget itself leaves in the stack.
    Forget();
    TheStack().moves.clear();
    TheStack().ofWindow.reset();
}

}  // namespace atlas
