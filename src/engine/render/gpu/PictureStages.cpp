/*
 * Builds a picture in stages, so that little is drawn again when little changes. The solid
 * surfaces lie on a backdrop and are averaged from several slightly shifted turns, patches go on
 * top, and Deliver brings the result to the target, at once or as a fade. Repeat is the shortest
 * way, for a picture that was kept; otherwise Begin or BeginDraft comes before Deliver. What has
 * changed gathers in an undelivered area until the target shows it, and the target's version tells
 * whether somebody else has drawn there meanwhile.
 */
#include "engine/render/gpu/PictureStages.h"

#include <span>

#include <epoxy/gl.h>

#include "engine/app/Clock.h"
#include "engine/render/gpu/GpuState.h"
#include "engine/render/gpu/Motion.h"
#include "engine/render/gpu/ScreenPass.h"

namespace engine {

namespace {

constexpr float FadeSeconds = 0.25f;
constexpr float RefiningSeconds = 0.1f;

// Parts of a pixel. No two turns share a row or a column, so upright and level edges gain most.
constexpr std::array<Vector2, 4> Shifts{{{0, 0}, {0.5f, 0.25f}, {0.25f, -0.25f}, {-0.25f, 0.5f}}};

// Outside of it both lists lay the same patches in the same order.
PixelArea Difference(std::span<const Patch> a, std::span<const Patch> b) {
    while (!a.empty() && !b.empty() && a.back() == b.back()) a = a.first(a.size() - 1), b = b.first(b.size() - 1);
    // With {P, Q, R} and {P, R}, the common end R is cut off first and P matches in its place, so
    // only Q's area is left. Without the cut, R would count as changed as well.
    PixelArea area;
    for (std::size_t i = 0; i < std::max(a.size(), b.size()); ++i) {
        if (i < a.size() && i < b.size() && a[i] == b[i]) continue;
        if (i < a.size()) area.Add(a[i].area);
        if (i < b.size()) area.Add(b[i].area);
    }
    return area;
}

TargetBuffers Like(const TargetBuffers& target, bool depth) {
    return {target.Width(), target.Height(), {.alpha = target.Options().alpha, .depth = depth}};
}

// Over what is in the frame that is bound, by this share.
void Lay(TargetBuffers& picture, const ScreenPass& pass, float share) {
    // A share of 0.25 gives a quarter of the new picture and three quarters of what is there; a
    // share of 1 simply replaces it.
    GpuState::Set({.sourceBlend = share < 1 ? BlendFactor::Share : BlendFactor::One,
                   .targetBlend = share < 1 ? BlendFactor::OneMinusShare : BlendFactor::Zero,
                   .depthTest = DepthTest::Always,
                   .writesDepth = false,
                   .cull = CullMode::Off});
    glBlendColor(0, 0, 0, share);
    pass.SetTexture("_MainTex", picture.TextureName());
    pass.Run();
}

void LayCopy(TargetBuffers& picture, float share) {
    static const ScreenPass copy("Internal/Copy");
    copy.Set("_Part", {1, 1, 0, 0});
    Lay(picture, copy, share);
}

// With smooth edges wherever the picture differs from `before`; there the other one is as smooth as it gets.
void LaySmoothed(TargetBuffers& picture, TargetBuffers& before, TargetBuffers& smooth, float share) {
    static const ScreenPass changes("Internal/Smooth", 1);
    changes.SetTexture("_Before", before.TextureName());
    changes.SetTexture("_Smooth", smooth.TextureName());
    Lay(picture, changes, share);
}

}  // namespace

PixelArea PicturePlan::Covered() const {
    PixelArea area = solidArea;
    for (const Patch& patch : patches) area.Add(patch.area);
    return area;
}

Recipe PicturePlan::Whole() const {
    Recipe recipe = backdrop;
    recipe.AddRecipe(solid);
    for (const Patch& patch : patches) recipe.AddRecipe(patch.recipe);
    return recipe;
}

// The average and the finished solid picture hold colours only. The depths that patches need come
// from the first turn.
PictureStages::PictureStages(const TargetBuffers& target)
    : _backdrop(Like(target, target.Options().depth)),
      _first(Like(target, target.Options().depth)),
      _turn(Like(target, target.Options().depth)),
      _average(Like(target, false)),
      _solid(Like(target, false)),
      _patched(Like(target, target.Options().depth)) {}

// Works only while the target is as it was delivered, nothing is left to refine or fade, and the
// solid surfaces are the same.
bool PictureStages::Repeat(const PicturePlan& plan, TargetBuffers& target) {
    if (target.Version() != _delivered || IsUnsettled() || !SolidHoldsFor(plan)) return false;
    const PixelArea changed = Difference(_plan.patches, plan.patches);
    if (!_recent.Restore(plan.Whole(), target, changed)) return false;
    GpuState::Limit({});
    target.SetRecipe(plan.Whole());
    _delivered = target.Version();
    // The target is now ahead of the stage that patches are drawn on, so the next Begin has to
    // renew this area there.
    _skipped.Add(changed);
    _plan = plan;
    return true;
}

glm::ivec2 PictureStages::SizeOfDraft(const PixelArea& whole, float share) {
    const auto drawn = [&](int size) {
        // Never less than one pixel: 3 at a share of 0.1 rounds to 0 and becomes 1.
        return std::max(static_cast<int>(std::lround(static_cast<float>(size) * share)), 1);
    };
    return {drawn(whole.Width()), drawn(whole.Height())};
}

void PictureStages::BeginDraft(const PicturePlan& plan, const Steps& steps) {
    _draftBegan = Clock::Stopwatch();
    const auto [width, height] = SizeOfDraft(_backdrop.Area(), plan.draftShare);
    if (!_draft || _draft->picture.Width() != width || _draft->picture.Height() != height) {
        const RenderTargetOptions options = _backdrop.Options();
        _draft.emplace(Draft{{width, height, options}, {width, height, options}, {}, {}});
    }
    // The backdrop is kept between drafts. When it is new, the whole area counts as covered, so
    // that all of it is copied into the picture below.
    if (std::exchange(_draft->ofBackdrop, plan.backdrop) != plan.backdrop) {
        _draft->backdrop.Begin(1, false);
        steps.backdrop();
        _draft->covered = _backdrop.Area();
    }
    _draft->picture.Begin(1, false);
    // Takes what the last draft covered and notes what this one will, scaled to the draft's own
    // pixels. Only there does the backdrop have to be restored.
    const PixelArea stale = std::exchange(_draft->covered, plan.Covered()).Scaled(plan.draftShare);
    _draft->picture.CopyWithDepthFrom(_draft->backdrop, stale.Within(_draft->picture.Area()));  // quicker than wiping
    steps.solid(_draft->picture, Shifts[0]);

    PixelArea changed = plan.backdrop == _plan.backdrop ? plan.Covered() : _backdrop.Area();
    // The old plan's area counts, too, because what has moved away must vanish from the target.
    changed.Add(_plan.Covered());
    changed.Add(_unrefined);
    _undelivered.Add(changed);
    // Kept pictures, open turns and a running fade belong to the view before this draft.
    _recent.Clear();
    _turnsLeft = 0;
    _fadeLeft = 0;
    _mayComeAgain = false;
    _plan = plan;
}

void PictureStages::DeliverDraft(TargetBuffers& target) {
    target.BeginWithin(_undelivered);
    // A draft of full width is copied; a smaller one has to be drawn to be stretched.
    if (_draft->picture.Width() == target.Width())
        target.CopyFrom(_draft->picture, _undelivered);
    else
        LayCopy(_draft->picture, 1);
    GpuState::Limit({});
    glFinish();  // the window would wait for it, too
    // Without the wait above, the stopwatch would tell how long it took to give the commands, not
    // to carry them out.
    _sizeOfDrafts.Note(Clock::Stopwatch() - _draftBegan);
    _undelivered = {};
    _delivered = target.Version();
}

// If the solid surfaces are the same, only the patches that differ are renewed and the next turn
// is taken. Otherwise the first turn is drawn; further turns follow at once only if nobody
// watches.
void PictureStages::Begin(const PicturePlan& plan, const Steps& steps) {
    const bool holds = SolidHoldsFor(plan);
    PixelArea changed = plan.Covered();
    if (holds) {
        changed = Difference(_plan.patches, plan.patches);
    } else {
        changed.Add(_plan.Covered());
        DrawSolid(plan, steps);
    }
    const bool isRefined = (holds || !plan.isWatched) && TakeTurns(plan, steps);
    // With the last turn the average replaces the first smoothing, so all that was smoothed
    // provisionally has to be delivered again.
    if (!HasTurnsLeft()) changed.Add(std::exchange(_unrefined, {}));
    changed.Add(std::exchange(_skipped, {}));
    _undelivered.Add(changed);
    _patched.BeginWithin(changed);
    // Patches from the last picture have left their depths here. After DrawSolid the depths are
    // right already, and only the colours follow.
    if (holds) _patched.CopyWithDepthFrom(_first, changed);
    _patched.CopyFrom(_solid, changed);

    // Only a picture whose solid surfaces were complete before this frame is worth keeping for
    // Repeat.
    _mayComeAgain = holds && !isRefined && !HasTurnsLeft();
    if (isRefined && plan.isWatched) _fadeLeft = std::max(_fadeLeft, RefiningSeconds);
    if (_plan.isDraft) _fadeLeft = FadeSeconds;
    _sizeOfDrafts.Rest();
    _patchedArea = plan.Covered();
    _patchedArea.Add(_unrefined);
    _plan = plan;
}

bool PictureStages::SolidHoldsFor(const PicturePlan& plan) const {
    return plan.backdrop == _plan.backdrop && plan.solid == _plan.solid;
}

// The first turn, into what the patches will lie on.
void PictureStages::DrawSolid(const PicturePlan& plan, const Steps& steps) {
    _recent.Clear();
    // Only where patches or skipped changes lie does the old stage differ from the backdrop and
    // need it back, unless the backdrop itself is new.
    PixelArea stale = _patchedArea;
    stale.Add(std::exchange(_skipped, {}));
    const bool hasNewBackdrop = plan.backdrop != _ofBackdrop;
    if (hasNewBackdrop) {
        _backdrop.Begin(1, false);
        steps.backdrop();
        _ofBackdrop = plan.backdrop;
        _undelivered = stale = _backdrop.Area();
    }
    _patched.Begin(1, false);
    _patched.CopyWithDepthFrom(_backdrop, stale);  // quicker than wiping all depths
    steps.solid(_patched, Shifts[0]);
    // One turn is drawn here, which leaves three of the four. Without smoothing or solid surfaces
    // none are left.
    _turnsLeft = plan.isSmoothed && !plan.solidArea.IsEmpty() ? static_cast<int>(Shifts.size()) - 1 : 0;
    const bool isOfNewView = hasNewBackdrop || _plan.isDraft;
    if (isOfNewView || !plan.isWatched || !HasTurnsLeft()) _solid.CopyFrom(_patched, _solid.Area());
    stale.Add(plan.solidArea);
    if (plan.isWatched && HasTurnsLeft()) SmoothFirstTurn(stale, isOfNewView);
    // Has to come last, because SmoothFirstTurn still compares with the first turn of the picture
    // before.
    _first.CopyWithDepthFrom(_patched, _first.Area());
}

// While the view stays, what looks as it did in the first turn before keeps its average: a tap on one structure must
// not make all others flicker.
void PictureStages::SmoothFirstTurn(const PixelArea& area, bool isOfNewView) {
    // Drawn into a spare buffer, since the pass reads the solid picture that it is going to
    // replace.
    _turn.BeginWithin(area);
    LaySmoothed(_patched, isOfNewView ? _backdrop : _first, isOfNewView ? _backdrop : _solid, 1);
    _solid.CopyFrom(_turn, area);
    _unrefined.Add(area);
}

// One, or all that are left. True when they are complete now.
bool PictureStages::TakeTurns(const PicturePlan& plan, const Steps& steps) {
    if (!HasTurnsLeft()) return false;
    do {
        // With 3, 2 and 1 turns left this is 1, 2 and 3; turn 0 was drawn by DrawSolid.
        const std::size_t turn = Shifts.size() - static_cast<std::size_t>(_turnsLeft--);
        if (turn == 1) _average.CopyFrom(_first, _average.Area());
        _turn.Begin(1, false);
        _turn.CopyWithDepthFrom(_backdrop, plan.solidArea);
        steps.solid(_turn, Shifts[turn]);
        _average.BeginWithin(plan.solidArea);
        // Shares of 1/2, 1/3 and 1/4 one after the other leave each of the four turns with a
        // quarter of the average.
        LayCopy(_turn, 1 / static_cast<float>(turn + 1));
    } while (HasTurnsLeft() && !plan.isWatched);
    if (!HasTurnsLeft()) _solid.CopyFrom(_average, _solid.Area());
    return !HasTurnsLeft();
}

void PictureStages::Deliver(TargetBuffers& target) {
    // Nothing in the target can be relied on then, so all of it is delivered, without a fade from
    // strange contents.
    if (target.Version() != _delivered) _undelivered = target.Area(), _fadeLeft = 0;  // somebody else has drawn there
    if (_plan.isDraft) return DeliverDraft(target);
    const float share = NextShare();
    target.BeginWithin(_undelivered);
    if (share == 1) target.CopyFrom(_patched, _undelivered);
    GpuState::Limit(_undelivered.Within(_plan.Covered()));
    // What differs from the solid picture are the patches, so only these get their edges smoothed
    // here; the solid surfaces have their average.
    if (_plan.isSmoothed && !_plan.patches.empty())
        LaySmoothed(_patched, _solid, _solid, share);
    else if (share < 1)
        LayCopy(_patched, share);
    GpuState::Limit({});
    if (share == 1 && _mayComeAgain) _recent.Keep(_plan.Whole(), target, _undelivered);
    // During a fade the area stays noted, so the next frame goes on with the same part.
    if (share == 1) _undelivered = {};
    _delivered = target.Version();
}

// How much of the way from what the target shows to the whole picture is gone in this frame. Slow frames take several
// steps, too.
float PictureStages::NextShare() {
    // At most a fifth of the long fade in one frame, so even slow frames show about five steps.
    const float step = std::clamp(Clock::RealFrameTime(), 1 / 60.0f, FadeSeconds / 5);
    const float left = Motion::AllowsDrafts() ? _fadeLeft : 0;
    _fadeLeft = std::max(left - step, 0.0f);
    // The share is of what is still missing, which makes even steps: with 0.25 left and steps of
    // 0.05 it is 1/5, 1/4, 1/3, 1/2 and then 1. Without drafts nothing is left to fade and it is 1
    // at once.
    return _fadeLeft > 0 ? step / left : 1;
}

}  // namespace engine
