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

// Outside of it both lists lay the same patches in the same order.
PixelArea Difference(std::span<const Patch> a, std::span<const Patch> b) {
    while (!a.empty() && !b.empty() && a.back() == b.back()) a = a.first(a.size() - 1), b = b.first(b.size() - 1);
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

PictureStages::PictureStages(const TargetBuffers& target)
    : _backdrop(Like(target, target.Options().depth)),
      _solid(Like(target, false)),
      _patched(Like(target, target.Options().depth)) {}

bool PictureStages::Repeat(const PicturePlan& plan, TargetBuffers& target) {
    if (target.Version() != _delivered || IsUnsettled() || !SolidHoldsFor(plan) || plan.Covered() != _plan.Covered())
        return false;
    const PixelArea changed = Difference(_plan.patches, plan.patches);
    if (!_recent.Restore(plan.Whole(), target, changed)) return false;
    GpuState::Limit({});
    target.SetRecipe(plan.Whole());
    _delivered = target.Version();
    _skipped.Add(changed);
    _plan = plan;
    return true;
}

void PictureStages::Begin(const PicturePlan& plan, const Steps& steps) {
    const bool holds = SolidHoldsFor(plan);
    if (holds)
        RestoreSolid(Difference(_plan.patches, plan.patches));
    else
        DrawSolid(plan, steps);
    _mayComeAgain = holds && plan.Covered() == _plan.Covered();
    if (!_mayComeAgain) {
        _undelivered.Add(_plan.Covered());
        _undelivered.Add(plan.Covered());
    }
    if (_plan.isDraft) _fadeLeft = FadeSeconds;
    if (plan.isDraft) _fadeLeft = 0;
    _plan = plan;
}

// Of a draft no copy is kept.
bool PictureStages::SolidHoldsFor(const PicturePlan& plan) const {
    return !plan.isDraft && plan.backdrop == _plan.backdrop && plan.solid == _plan.solid &&
           std::ranges::none_of(_plan.patches, &Patch::writesDepth);
}

void PictureStages::DrawSolid(const PicturePlan& plan, const Steps& steps) {
    _recent.Clear();
    _skipped = {};
    PixelArea stale = _plan.Covered();
    if (plan.backdrop != _plan.backdrop) {
        _backdrop.Begin(1, false);
        steps.backdrop();
        _undelivered = stale = _backdrop.Area();
    }
    _patched.Begin(1, false);
    _patched.CopyWithDepthFrom(_backdrop, stale);  // quicker than wiping all depths
    steps.solid(_patched);
    if (!plan.isDraft) _solid.CopyFrom(_patched, _solid.Area());
}

void PictureStages::RestoreSolid(PixelArea area) {
    area.Add(std::exchange(_skipped, {}));
    _undelivered.Add(area);
    _patched.BeginWithin(area);
    _patched.CopyFrom(_solid, area);
    GpuState::ClearStencil();
}

void PictureStages::Deliver(TargetBuffers& target) {
    if (target.Version() != _delivered) _undelivered = target.Area(), _fadeLeft = 0;  // somebody else has drawn there
    const float share = NextShare();
    target.BeginWithin(_undelivered);
    if (share == 1) target.CopyFrom(_patched, _undelivered);
    if (share < 1 || _plan.isSmoothed) Lay(_undelivered.Within(_plan.Covered()), share);
    GpuState::Limit({});
    if (share == 1 && _mayComeAgain) _recent.Keep(_plan.Whole(), target, _undelivered);
    if (share == 1) _undelivered = {};
    _delivered = target.Version();
}

// How much of the way from what the target shows to the whole picture is gone in this frame. Slow frames take several
// steps, too.
float PictureStages::NextShare() {
    const float step = std::clamp(Clock::RealFrameTime(), 1 / 60.0f, FadeSeconds / 5);
    const float left = Motion::AllowsDrafts() ? _fadeLeft : 0;
    _fadeLeft = std::max(left - step, 0.0f);
    return _fadeLeft > 0 ? step / left : 1;
}

void PictureStages::Lay(const PixelArea& area, float share) {
    static const ScreenPass smooth("Internal/Smooth"), copy("Internal/Copy");
    const ScreenPass& pass = _plan.isSmoothed ? smooth : copy;
    GpuState::Limit(area);
    GpuState::Set({.sourceBlend = share < 1 ? BlendFactor::Share : BlendFactor::One,
                   .targetBlend = share < 1 ? BlendFactor::OneMinusShare : BlendFactor::Zero,
                   .depthTest = DepthTest::Always,
                   .writesDepth = false,
                   .cull = CullMode::Off});
    glBlendColor(0, 0, 0, share);
    pass.SetTexture("_MainTex", _patched.TextureName());
    pass.Set("_Part", {1, 1, 0, 0});
    pass.Run();
}

}  // namespace engine
