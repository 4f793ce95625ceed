/*
 * Draws the picture of one camera into a target, or leaves the old one standing when nothing in it
 * has changed. The constructor either draws at once or only notes the overlays that follow;
 * NeedsOverlaysAgain then decides through DrawWhatChanged, and when it returns true the caller
 * issues the overlays a second time, now to be drawn. The destructor delivers the stages, stores
 * the recipe that later frames compare with, and gives the state back to the painter around it.
 * What must outlast a frame is in CameraMemory, held by the target's buffers.
 */
#include "engine/render/gpu/CameraPainter.h"

#include <epoxy/gl.h>

#include "engine/render/AmbientOcclusion.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawLists.h"
#include "engine/render/QualitySettings.h"
#include "engine/render/RenderTarget.h"
#include "engine/render/Screen.h"
#include "engine/render/gpu/GpuMesh.h"
#include "engine/render/gpu/HiddenMeshes.h"
#include "engine/render/gpu/MaterialState.h"
#include "engine/render/gpu/Motion.h"
#include "engine/render/gpu/OcclusionPass.h"
#include "engine/render/gpu/ScreenPass.h"
#include "engine/render/gpu/ScreenPicture.h"
#include "engine/render/gpu/ShadowPass.h"
#include "engine/render/gpu/Uniforms.h"
#include "engine/scene/Node.h"

namespace engine {

struct CameraMemory {
    Recipe glance;  // of the last frame
    Motion motion;
    LastDraft lastDraft;
    std::optional<PictureStages> stages;
    bool wasDraft = false;  // in the last frame
    bool isPlain = false;   // the picture was drawn without its stages, because it moved
    bool isFlat = false;    // some of what is near is not yet rounded
    HiddenMeshes hidden;

    // While this holds, an unchanged glance does not end DrawWhatChanged early, so the picture is
    // still worked on when nothing moves.
    bool IsUnsettled() const { return isPlain || isFlat || (stages && stages->IsUnsettled()); }
};

namespace {

// The innermost living painter. Painters nest, so they must be destroyed in the reverse order of
// their making.
CameraPainter* current = nullptr;

CameraMemory& MemoryOf(TargetBuffers& target) {
    if (!target.cameraMemory) target.cameraMemory = std::make_shared<CameraMemory>();
    return *target.cameraMemory;
}

}  // namespace

CameraPainter* CameraPainter::Current() { return current; }

bool CameraPainter::IsDraftOnScreen() { return MemoryOf(ScreenPicture::World().Buffers()).IsUnsettled(); }

CameraPainter::CameraPainter(const Camera& camera, RenderTarget* target, bool mayStand)
    : _camera(camera), _isScreen(!target) {
    // Leaves _target null, by which the destructor knows that there is nothing to finish and that
    // current was not replaced.
    if (!Graphics::IsAvailable()) return;
    _target = &(target ? *target : ScreenPicture::World()).Buffers();
    _isOld = _isScreen && ScreenPicture::TakeOld();
    // Noting first is possible only where the picture may stand and would otherwise be wiped
    // entirely.
    _values = MakeValues();
    // A camera that does not wipe the target draws over what is there.
    _isNotingOverlays = mayStand && (_isOld || _camera.Clear() == CameraClear::ColorAndDepth);
    if (!_isNotingOverlays) {
        if (CameraMemory& memory = MemoryOf(*_target); memory.IsUnsettled())
            memory.stages.reset();  // no fade over this
        Prepare(false);
        DrawAtOnce(QualitySettings::Values().antiAliasing);
    }
    _outer = std::exchange(current, this);
}

CameraPainter::~CameraPainter() {
    if (!_target) return;
    if (_stages) _stages->Deliver(*_target);
    if (!_isScreen) {
        _target->Finish();        // whoever samples the picture from now on finds it complete
        if (_isDrawn) glFlush();  // nobody has to wait for it later
    }
    // A painter that drew nothing leaves the stored recipe alone, as it still describes what the
    // target shows.
    if (_isDrawn || _stages) {
        std::ranges::move(_overlays, std::back_inserter(_plan.patches));
        _target->SetRecipe(_plan.Whole());
    }
    GpuContext::CollectErrors("while a camera was drawing");
    current = _outer;
    // This painter has replaced the bound frame, the camera values and the lights, so an outer one
    // that is in the middle of drawing needs its own again.
    if (_outer && _outer->_isDrawn) _outer->MakeCurrent();
}

// Returns whether the caller is to draw the overlay now. While overlays are only noted, _isDrawn
// is false and so is the answer; in the second round they are drawn but not noted twice.
bool CameraPainter::BeginOverlay(Patch overlay, const Bounds& bounds, const Matrix4& localToWorld) {
    overlay.area = AreaOf(bounds, localToWorld);
    // Has to be known before the overlay is moved away.
    const bool isDrawn = _isDrawn && IsWithinLimit(overlay.area);
    if (!_hasAllOverlays) _overlays.push_back(std::move(overlay));
    return isDrawn;
}

// Lets something drawn over a mesh use the same triangles as the mesh itself. The placement must
// match exactly; a mesh that the camera did not list comes in full detail, level 0.
CameraPainter::Shown CameraPainter::AsShown(const Mesh& mesh, const Matrix4& placement) const {
    const auto shown = std::ranges::find_if(
        _seen, [&](const Seen& seen) { return seen.source == &mesh && seen.placement == placement; });
    if (shown == _seen.end()) return {&GpuMesh::Of(mesh), 0};
    return {shown->mesh, _plan.isDraft ? shown->draft.level : 0};
}

bool CameraPainter::NeedsOverlaysAgain() {
    // The exchange makes this work once; a second call returns false and draws nothing.
    if (!std::exchange(_isNotingOverlays, false)) return false;
    _hasAllOverlays = true;
    const bool hasOverlays = !_overlays.empty();
    DrawWhatChanged();
    return _isDrawn && hasOverlays;
}

// Goes from the cheapest test to the dearest: the glance, then the prepared plan against the
// target's recipe, then a repeat by the stages, and only then drawing.
void CameraPainter::DrawWhatChanged() {
    CameraMemory& memory = MemoryOf(*_target);
    _lastDraft = &memory.lastDraft;
    const bool isStaged = GpuContext::IsSoftware();
    DrawLists::Instance().Refresh();
    const Recipe glance = Glance();
    // The new glance is stored whether or not it differs, so the next frame compares with this
    // one.
    if (std::exchange(memory.glance, glance) == glance && !memory.IsUnsettled()) {
        // A frame on the screen with nothing to draw is used to get ready for the next movement.
        if (!_isScreen || !Motion::AllowsDrafts()) return;
        if (isStaged) PrepareDraft();
        return memory.hidden.PrepareSome();
    }

    _lastDraft->isPrepared = false;
    if (isStaged && !memory.stages) memory.stages.emplace(*_target);
    const bool isMoving = isStaged && memory.motion.Follow(_camera, _values.viewProjection);
    // Movement has two answers: a target off the screen is drawn plainly with one sample, the
    // screen gets a draft at a reduced size.
    const bool wasPlain = std::exchange(memory.isPlain, isMoving && !_isScreen);
    const bool isDraft = isMoving && _isScreen;
    if (isDraft) _draftShare = memory.stages->SizeOfDrafts().Share();
    // The whole picture after a draft comes in steps, so that it holds up nobody who turns on: the shadows have a frame
    // of their own.
    const bool wasDraft = std::exchange(memory.wasDraft, isDraft);
    // wasDraft is already cleared in the memory, so the next whole picture does not stop here
    // again.
    if (wasDraft && !isDraft && Motion::AllowsDrafts() && ShadowPass::Draw(_camera)) return;
    Prepare(isDraft);
    // Returning below keeps the previous picture, and isFlat marks the memory as unsettled, so the
    // next frame tries again.
    memory.isFlat = !isDraft && !_isRounded;
    if (isStaged && memory.isFlat) return;  // each whole picture takes long
    // A plain picture can come from the very same plan, so the recipe alone would not show that it
    // has to be drawn anew.
    const bool isToBeFiner = wasPlain && !memory.isPlain;
    // Nothing is drawn here. The stages are handed to the destructor only while a fade still has
    // to be delivered.
    if (!isToBeFiner && _target->IsMadeFrom(_plan.Whole()) && !(isStaged && memory.stages->HasTurnsLeft()))
        _stages = isStaged && memory.stages->IsFading() ? &*memory.stages : nullptr;
    else if (!isStaged || memory.isPlain)
        DrawAtOnce(memory.isPlain ? 1 : QualitySettings::Values().antiAliasing);
    else if (!memory.stages->Repeat(_plan, *_target))
        DrawInStages(*memory.stages);
}

void CameraPainter::MakeCurrent(Vector2 shift) const {
    GpuState::BindFrame(_frame);
    // The shift goes into a copy, so _values stays exact for everything else. It is applied after
    // the projection and therefore moves near and far things alike.
    CameraValues values = _values;
    values.viewProjection =
        glm::translate(Matrix4(1), Vector3(shift * 2.0f * Vector2(values.screenSize.z, values.screenSize.w), 0)) *
        values.viewProjection;
    Uniforms::SetCamera(values);
    MaterialState::SetLights(static_cast<int>(_values.lightCounts.x), _values.lightCounts.w > 0);
}

// The order matters: see-through things blend with the backdrop and the solid ones behind them.
// _isDrawn is set last and makes BeginOverlay let overlays through.
void CameraPainter::DrawAtOnce(int samples) {
    _target->Begin(TargetBuffers::SamplesFor(samples), _camera.Clear() != CameraClear::ColorAndDepth && !_isOld);
    Uniforms::UploadObjects();
    DrawBackdrop();
    DrawSolid(*_target, Vector2(0));
    Draw(_seeThrough);
    _isDrawn = true;
    ++Graphics::Statistics().cameras;
}

void CameraPainter::DrawInStages(PictureStages& stages) {
    // A draft picks its triangles once for both lists. A whole picture picks for each list just
    // before drawing it, since the solid one may come with a shift.
    if (_plan.isDraft) PickTriangles();
    Uniforms::UploadObjects();
    const PictureStages::Steps steps{[&] { DrawBackdrop(); },
                                     [&](const TargetBuffers& into, Vector2 shift) { DrawSolid(into, shift); }};
    if (_plan.isDraft)
        stages.BeginDraft(_plan, steps);
    else
        stages.Begin(_plan, steps);
    // DrawSolid has set _frame to the one it drew into; what follows goes into the frame that the
    // stages left bound.
    _frame = GpuState::BoundFrame();
    // Replaces the ranges picked for the solid list, so this has to wait until that is drawn.
    if (!_plan.isDraft) PickAllSeen(_seeThrough, Vector2(0));
    MakeCurrent();
    Draw(_seeThrough);
    _stages = &stages;
    _isDrawn = true;
    ++Graphics::Statistics().cameras;
}

void CameraPainter::DrawBackdrop() const {
    if (_camera.Clear() == CameraClear::ColorAndDepth)
        GpuState::Clear(_camera.BackgroundColor(), true);
    else if (_isOld)
        GpuState::Clear(Black, true);
    else if (_camera.Clear() == CameraClear::Depth)
        GpuState::Clear({}, true);

    const auto& picture = _camera.BackgroundPicture();
    // An empty picture would lead to a division by zero below.
    if (!picture || picture->Width() <= 0 || picture->Height() <= 0) return;
    static const ScreenPass background("Internal/Background");
    // The part of the picture that has the shape of the screen.
    const float wider = static_cast<float>(picture->Width()) / static_cast<float>(picture->Height()) / _camera.Aspect();
    // A picture of 400 x 200 on a square screen is twice as wide: the part is (0.5, 1), and the
    // offset of (0.25, 0) centres it.
    const Vector2 part(std::min(1 / wider, 1.0f), std::min(wider, 1.0f));
    const unsigned texture = picture->GpuName();
    // Premultiplied colours already hold their alpha; multiplying again would darken soft edges.
    GpuState::Set({.sourceBlend = picture->IsPremultiplied() ? BlendFactor::One : BlendFactor::SourceAlpha,
                   .targetBlend = BlendFactor::OneMinusSourceAlpha,
                   .depthTest = DepthTest::Always,
                   .writesDepth = false});
    background.SetTexture("_MainTex", texture);
    background.Set("_Part", {part, (1.0f - part) / 2.0f});
    background.Run();
}

void CameraPainter::DrawSolid(const TargetBuffers& into, Vector2 shift) {
    _frame = GpuState::BoundFrame();
    if (!_plan.isDraft) PickAllSeen(_solid, shift);
    MakeCurrent(shift);
    Draw(_solid);
    if (_plan.isDraft) {
        // The area is in pixels of the full target, the draft is smaller: at a share of 0.5, 801
        // becomes 400.
        const auto scaled = [&](int edge) { return static_cast<int>(static_cast<float>(edge) * _draftShare); };
        const auto [left, bottom, right, top] = _plan.solidArea;
        // Read before see-through things are drawn, so only solid ones count as cover. The next
        // draft uses these depths to leave out hidden triangles.
        _lastDraft->depths.Read(into.Width(), into.Height(), {scaled(left), scaled(bottom), scaled(right), scaled(top)},
                                _values.viewProjection);
    }
    const AmbientOcclusion* occlusion = _camera.Get<AmbientOcclusion>();
    if (occlusion && occlusion->IsActiveAndEnabled() && !_plan.isDraft && !_plan.solidArea.IsEmpty())
        OcclusionPass::Draw(_camera, *occlusion, into, _plan.solidArea);
}

void CameraPainter::Draw(const std::vector<Drawn>& list) const {
    long long begun = Graphics::Statistics().triangles;
    for (auto next = list.begin(); next != list.end();) {
        // Renderers with a first one are drawn as a group; the iterator returned is past what that
        // call has handled.
        if (next->seen->first) {
            next = DrawTogether(next, list.end());
            continue;
        }
        const auto& [item, seen] = *next++;
        if (!IsWithinLimit(seen->area)) continue;
        // A negative number means that no triangles were picked and the mesh is drawn whole.
        const bool isPicked = seen->firstPicked >= 0;
        DraftTriangles::Range picked = isPicked ? PickedOf(*item, *seen) : DraftTriangles::Range();
        // None of its triangles can be seen, so the draw call is saved.
        if (isPicked && picked.count == 0) continue;
        if (isPicked) next = AddAlike(picked, next, list.end());
        Uniforms::UseObject(seen->object);
        // Long drafts are passed to the driver in portions, counted from the last flush.
        if (_plan.isDraft && Graphics::Statistics().triangles - begun > TrianglesAtOnce) {
            glFlush();
            begun = Graphics::Statistics().triangles;
        }
        if (_plan.isDraft) MaterialState::SetShading(seen->draft.isTiny ? Shading::Coarse : Shading::Draft);
        // A layer beyond the parts is a further material over the entire mesh.
        const bool isPart = item->layer < seen->mesh->PartCount();
        if (isPicked)
            MaterialState::DrawPicked(*item->material, *seen->mesh, picked);
        else
            MaterialState::Draw(*item->material, *seen->mesh, isPart ? item->layer : GpuMesh::AllParts,
                                seen->draft.level);
    }
    // The shading is shared state and would otherwise carry over into later draws.
    MaterialState::SetShading(Shading::Whole);
}

// Those that follow and differ in nothing but their triangles, which then lie side by side. Up to the first other one.
CameraPainter::DrawnIterator CameraPainter::AddAlike(DraftTriangles::Range& picked, DrawnIterator next,
                                                     DrawnIterator end) const {
    // The caller has already stepped past the first item, so there is one before next.
    const Drawn& first = *std::prev(next);
    for (; next != end; ++next) {
        const auto& [item, seen] = *next;
        // One draw call has one material, one object and one set of buffers, so all of these must
        // agree.
        const bool isAlike = item->material == first.item->material && seen->object == first.seen->object &&
                             seen->draft.isTiny == first.seen->draft.isTiny && !seen->first && seen->firstPicked >= 0 &&
                             seen->mesh->SharesBuffers(*first.seen->mesh);
        if (!isAlike || !IsWithinLimit(seen->area)) break;
        const DraftTriangles::Range more = PickedOf(*item, *seen);
        // Ranges must touch: 12 from 30 and 6 from 42 become 18 from 30. An empty range is passed
        // over and does not end the run.
        if (more.count > 0 && more.first != picked.first + picked.count) break;
        picked.count += more.count;
    }
    return next;
}

}  // namespace engine
