/*
 * At startup the painter and the screen cover are connected to the one renderer. A request first
 * compares the revision of CanvasStack; if that has moved, the canvases are walked from back to
 * front and the drawings of their graphics gathered, where a graphic draws anew only if it is
 * stale or its colour, matrix, size or clip differ. The drawings are then joined into stretches,
 * whose lists are handed out. IsStill only looks at the time of the last such pass and starts none
 * itself.
 */
#include "engine/ui/CanvasRenderer.h"

#include "engine/app/Application.h"
#include "engine/app/Clock.h"
#include "engine/app/Device.h"
#include "engine/base/Single.h"
#include "engine/render/ScreenCover.h"
#include "engine/scene/Failure.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/CanvasStack.h"
#include "engine/ui/Mask.h"

namespace engine {

namespace {

const PhaseHook startupPhase(FramePhase::Startup, [] {
    CanvasPainter::SetSource([] { return CanvasRenderer::Instance().Lists(); });
    ScreenCover::SetSource({.isClosed = [] { return CanvasRenderer::Instance().HidesCameras(); },
                            .isStill = [] { return CanvasRenderer::Instance().IsStill(); }});
});

// Without a clip so far, b is taken whole. Where the two do not meet, the upper corner is raised
// to the lower one: 0..10 and 20..30 give 20..20, a width of 0 that IsEmpty recognises, and not a
// negative one.
std::optional<Rect> Intersection(const std::optional<Rect>& a, const Rect& b) {
    if (!a) return b;
    const Vector2 min = glm::max(a->Min(), b.Min());
    return Rect::FromCorners(min, glm::max(min, glm::min(a->Max(), b.Max())));
}

bool IsEmpty(const std::optional<Rect>& clip) { return clip && (clip->width <= 0 || clip->height <= 0); }

bool IsOutOfSight(const CanvasDrawList& list, const std::optional<Rect>& clip) {
    if (!clip || list.vertices.empty()) return false;
    Vector2 min(Infinity), max(-Infinity);
    for (const CanvasVertex& vertex : list.vertices) {
        min = glm::min(min, vertex.position);
        max = glm::max(max, vertex.position);
    }
    // Only a box wholly beyond one side counts as out of sight; one that just touches the edge of
    // the clip is kept.
    return min.x > clip->Max().x || min.y > clip->Max().y || max.x < clip->x || max.y < clip->y;
}

// A plain opaque rectangle over the whole screen, as the ground of a page.
bool HidesAllBehind(const CanvasDrawList& list) {
    // Four vertices in one batch are taken for a quad with vertices 0 and 2 at opposite corners,
    // lower left and upper right.
    if (list.vertices.size() != 4 || list.batches.size() != 1) return false;
    const CanvasBatch& batch = list.batches.front();
    const Vector2 low = list.vertices[0].position, high = list.vertices[2].position;
    return !batch.texture && !batch.clip && batch.blend == CanvasBatch::Blend::Straight &&
           list.vertices[0].color.a == 255 && low.x <= 0 && low.y <= 0 &&
           high.x >= static_cast<float>(Device::ScreenWidth()) && high.y >= static_cast<float>(Device::ScreenHeight());
}

void Append(CanvasDrawList& list, const CanvasDrawList& part) {
    const unsigned firstVertex = static_cast<unsigned>(list.vertices.size());
    const int firstIndex = static_cast<int>(list.indices.size());
    list.vertices.insert(list.vertices.end(), part.vertices.begin(), part.vertices.end());
    // The indices of a part count from its own first vertex. With 8 vertices already in the list,
    // its 0, 1, 2 become 8, 9, 10.
    for (const unsigned index : part.indices) list.indices.push_back(firstVertex + index);
    for (CanvasBatch batch : part.batches) {
        CanvasBatch* last = list.batches.empty() ? nullptr : &list.batches.back();
        // The part's indices were put right behind those of the last batch, so a batch with the
        // same texture, blend and clip can simply lengthen it, which saves the painter a batch.
        if (last && last->texture == batch.texture && last->blend == batch.blend && last->clip == batch.clip) {
            last->indexCount += batch.indexCount;
            continue;
        }
        batch.firstIndex += firstIndex;
        list.batches.push_back(std::move(batch));
    }
}

}  // namespace

CanvasRenderer& CanvasRenderer::Instance() { return Single<CanvasRenderer>::Instance(); }

bool CanvasRenderer::HidesCameras() {
    Refresh();
    // Testing the backmost drawing is enough: DrawGraphic drops everything behind a covering one,
    // so that one comes to stand first.
    return !_drawn.empty() && HidesAllBehind(_drawn.front().first->list);
}

bool CanvasRenderer::IsStill() const {
    constexpr double RestSeconds = 0.3;
    return Clock::RealTime() - _changedAt > RestSeconds;
}

std::vector<const CanvasDrawList*> CanvasRenderer::Lists() {
    Refresh();
    std::vector<const CanvasDrawList*> lists;
    for (const auto& stretch : _stretches) lists.push_back(&stretch->list);
    return lists;
}

void CanvasRenderer::Refresh() {
    // The new revision is stored before anything draws. A change made during the drawing therefore
    // shows as a difference at the next call and is not lost.
    if (std::exchange(_revision, CanvasStack::Revision()) == CanvasStack::Revision()) return;
    _changedAt = Clock::RealTime();
    _drawn.clear();
    for (const Canvas* canvas : CanvasStack::BackToFront()) Draw(*canvas);
    JoinStretches();
}

void CanvasRenderer::Draw(const Canvas& canvas) {
    const RectTransform* rect = canvas.GetNode()->Rect();
    const Node* above = canvas.GetNode()->Parent();
    // The alpha is gathered from the parent on, because DrawBelow multiplies in the group on the
    // canvas's own node. Starting at the node itself would count it twice, and 0.5 would become
    // 0.25.
    if (rect) DrawBelow(*rect, canvas, {rect->PresentParentSize(), CanvasGroup::AlphaAbove(above), {}});
}

// Where a stretch begins depends only on the graphic there. So whatever comes, goes or changes, the stretches before
// and behind it are those of the last frame.
void CanvasRenderer::JoinStretches() {
    // The first graphic opens a stretch, and so does each one whose number is a multiple of this.
    // Graphics 5, 70, 128, 9, 192 make the stretches 5 70, 128 9 and 192; when 70 goes, only the
    // first is built again.
    constexpr std::uint64_t UsualLength = 64;
    std::map<std::uint64_t, std::unique_ptr<Stretch>> before;
    for (auto& stretch : std::exchange(_stretches, {})) {
        // A stretch is never empty, since it takes in at least the graphic at which it begins.
        const std::uint64_t first = stretch->graphics.front().first->number;
        before[first] = std::move(stretch);
    }
    for (auto begin = _drawn.begin(); begin != _drawn.end();) {
        const auto end = std::find_if(begin + 1, _drawn.end(),
                                      [](const auto& drawn) { return drawn.first->number % UsualLength == 0; });
        std::unique_ptr<Stretch> stretch = std::move(before[begin->first->number]);
        if (!stretch) stretch = std::make_unique<Stretch>();
        // The pairs compare by pointer and version, so a graphic that came, went, moved or drew
        // anew causes a rebuild. The old pairs share ownership of their drawings, so no new
        // drawing can turn up at the address of one still listed here.
        if (!std::equal(begin, end, stretch->graphics.begin(), stretch->graphics.end())) {
            stretch->graphics.assign(begin, end);
            stretch->list.Clear();
            for (const auto& [graphic, version] : stretch->graphics) Append(stretch->list, graphic->list);
        }
        _stretches.push_back(std::move(stretch));
        begin = end;
    }
}

void CanvasRenderer::DrawBelow(const RectTransform& rect, const Canvas& canvas, Surroundings surroundings) {
    const RectTransform::Parts& parts = rect.GetParts();
    // A disabled canvas hides its whole branch. One that draws by itself is left to its own turn
    // in Refresh, or it would be drawn twice. The canvas being drawn is exempt, as it would
    // otherwise stop at its own node.
    if (parts.canvas && parts.canvas != &canvas &&
        (!parts.canvas->Enabled() || CanvasStack::DrawsByItself(*parts.canvas)))
        return;
    if (parts.group && parts.group->Enabled()) surroundings.alpha *= Clamp01(parts.group->Alpha());
    if (surroundings.alpha <= 0) return;
    const Vector2 size = rect.SizeIn(surroundings.parentSize);
    if (parts.graphic && parts.graphic->Enabled()) DrawGraphic(*parts.graphic, surroundings, size);
    // The node's own graphic has been drawn by now, so a mask cuts what is below it but not that
    // graphic. The surroundings are a copy, and siblings keep the wider clip.
    if (parts.mask && parts.mask->Enabled()) surroundings.clip = Intersection(surroundings.clip, rect.WorldRect());
    if (IsEmpty(surroundings.clip)) return;
    surroundings.parentSize = size;
    for (int i = 0; i < rect.GetNode()->ChildCount(); ++i) {
        const Node& child = *rect.GetNode()->Child(i);
        if (child.ActiveSelf() && child.Rect()) DrawBelow(*child.Rect(), canvas, surroundings);
    }
}

void CanvasRenderer::DrawGraphic(Graphic& graphic, const Surroundings& surroundings, Vector2 size) {
    const Color color = graphic.OwnColor() * Color(1, 1, 1, surroundings.alpha);
    if (color.a <= 0) return;
    if (!graphic._drawn) graphic._drawn = std::make_shared<DrawnGraphic>(DrawnGraphic{.number = ++_lastNumber});
    DrawnGraphic& drawn = *graphic._drawn;
    const Matrix4& toScreen = graphic.GetNode()->LocalToWorld();
    const auto now = std::tie(color, toScreen, size, surroundings.clip);
    if (drawn.isStale || std::tie(drawn.color, drawn.toScreen, drawn.size, drawn.clip) != now) {
        // The state is stored before the drawing. A graphic whose Draw throws is logged once and
        // keeps what it had added until then; it is not tried again until something about it
        // changes.
        std::tie(drawn.color, drawn.toScreen, drawn.size, drawn.clip) = now;
        drawn.isStale = false;
        drawn.list.Clear();
        try {
            graphic.Draw({drawn.list, color, toScreen, surroundings.clip});
        } catch (...) {
            LogFailure(&graphic, "Draw");
        }
        if (IsOutOfSight(drawn.list, surroundings.clip)) drawn.list.Clear();
        ++drawn.version;
        ++_drawCount;
    }
    // Everything gathered so far lies behind this graphic, that of earlier canvases included. The
    // dropped drawings stay with their graphics and can be used again once the cover is gone.
    if (HidesAllBehind(drawn.list)) _drawn.clear();
    _drawn.emplace_back(graphic._drawn, drawn.version);
}

}  // namespace engine
