// Without a graphics card each pixel costs, and copying one costs least. So a camera's picture is kept at each stage of
// its making: the backdrop, with the solid surfaces on it, and with the patches (see-through surfaces and overlays) on
// those. A change begins at the last stage that still holds, and only its part of the screen goes on to the target.
//
// Several samples for each pixel would cost too much at once. In their place the solid surfaces are drawn in several
// turns, shifted by parts of a pixel, and averaged. Where somebody watches, each frame takes one turn: the first is
// shown with its edges smoothed, and gives way to the average when that is complete.
#pragma once

#include <functional>
#include <vector>

#include "engine/render/gpu/DraftSize.h"
#include "engine/render/gpu/RecentPictures.h"
#include "engine/render/gpu/Recipe.h"
#include "engine/render/gpu/TargetBuffers.h"

namespace engine {

struct Patch {
    Recipe recipe;
    PixelArea area;
    bool operator==(const Patch&) const = default;
};

// What a picture is made of. Areas have a margin that is wide enough for outlines, occlusion and smoothing.
struct PicturePlan {
    Recipe backdrop;
    Recipe solid;  // with the camera, the lights and the settings
    PixelArea solidArea;
    std::vector<Patch> patches;  // in the order of drawing
    bool isDraft = false;
    float draftShare = 1;  // of the width and the height
    bool isSmoothed = false;
    bool isWatched = false;

    PixelArea Covered() const;
    Recipe Whole() const;
};

class PictureStages {
public:
    explicit PictureStages(const TargetBuffers& target);

    struct Steps {
        std::function<void()> backdrop;
        std::function<void(const TargetBuffers& into, Vector2 shift)> solid;  // in pixels
    };
    // In place of all drawing, when the target has shown this picture a short while ago. False when it has not.
    bool Repeat(const PicturePlan& plan, TargetBuffers& target);
    static glm::ivec2 SizeOfDraft(const PixelArea& whole, float share);
    // A draft keeps to a picture of its own, which may be smaller. All that is drawn next belongs to it.
    void BeginDraft(const PicturePlan& plan, const Steps& steps);
    // Takes the steps that are needed. The patches come next, into the frame that is then bound, within its limit.
    void Begin(const PicturePlan& plan, const Steps& steps);
    // Brings the target up to date, after a draft little by little.
    void Deliver(TargetBuffers& target);
    // Whether the target will show something finer without any change.
    bool IsUnsettled() const { return _plan.isDraft || _fadeLeft > 0 || HasTurnsLeft(); }
    bool IsFading() const { return _fadeLeft > 0; }
    bool HasTurnsLeft() const { return _turnsLeft > 0; }
    DraftSize& SizeOfDrafts() { return _sizeOfDrafts; }

private:
    void DeliverDraft(TargetBuffers& target);
    bool SolidHoldsFor(const PicturePlan& plan) const;
    void DrawSolid(const PicturePlan& plan, const Steps& steps);
    void SmoothFirstTurn(const PixelArea& area, bool isOfNewView);
    bool TakeTurns(const PicturePlan& plan, const Steps& steps);
    float NextShare();

    // What a draft is made of.
    struct Draft {
        TargetBuffers backdrop, picture;
        std::optional<Recipe> ofBackdrop;
        PixelArea covered;  // where the picture is no bare backdrop, in pixels of the whole one
    };

    TargetBuffers _backdrop;
    std::optional<Recipe> _ofBackdrop;
    TargetBuffers _first;  // turn of the solid surfaces, with the depths for the patches
    TargetBuffers _turn;   // a further one
    TargetBuffers _average;
    int _turnsLeft = 0;
    // Where `_solid` keeps what was there before until the turns are complete: thin things that the first one misses.
    PixelArea _unrefined;
    TargetBuffers _solid;  // as they are shown
    TargetBuffers _patched;
    PixelArea _patchedArea;  // where it is no bare backdrop
    std::optional<Draft> _draft;
    DraftSize _sizeOfDrafts;
    double _draftBegan = 0;
    PicturePlan _plan;       // of what is in them
    PixelArea _skipped;      // where `_patched` lags behind it, because pictures were repeated
    RecentPictures _recent;  // all with these solid surfaces
    bool _mayComeAgain = false;
    PixelArea _undelivered;
    std::uint64_t _delivered = 0;  // the target's version after the last delivery
    float _fadeLeft = 0;           // seconds
};

}  // namespace engine
