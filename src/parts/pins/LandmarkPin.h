// A pin that stands on one part of a bone: a line, and a head in the part's colour that faces the camera. It is as
// large on the screen on the smallest bone as on the largest. The pin of the chosen part pulses; the others give way to
// it.
#pragma once

#include "content/rows/SkeletalPartHierarchy.h"
#include "engine/render/LineRenderer.h"
#include "interaction/selection/ILandmarkPin.h"

namespace atlas {

class ModelObject;

class LandmarkPin : public engine::Component, public ILandmarkPin {
public:
    engine::Ref<engine::Node> Size;  // scaled so that a unit below it is a unit of the canvas
    engine::Ref<engine::Node> Pivot;
    engine::Ref<engine::Node> HeadPivot;
    engine::Ref<engine::LineRenderer> Line;
    engine::Ref<engine::Renderer> Head;
    engine::Ref<engine::Renderer> HeadOutline;  // takes the taps
    std::vector<engine::Ref<engine::Node>> ObjectsRotateToCamera;
    float HihglihtedTiming = 1;      // seconds of one pulse
    float HighlightedRotation = 15;  // how far it leans aside where the head would hide the part
    float highlightedScaleMax = 2;

    engine::Event<LandmarkPin&> HighlightingBegin;
    engine::Event<LandmarkPin&> HighlightingEnd;

    // Mirrored, it stands on the other side of a bone that lies in the middle.
    void SetupAndRender(const ModelObject& modelObject, SkeletalPartPtr part, bool mirror,
                        std::function<void()> onClick, bool highlighted);
    void SetActive(bool active, bool isHighlighted, bool isThereSelection);
    void Render(const SkeletalPartHierarchy& part);
    void ClickedOnPin();
    bool IsSeenFrom(engine::Vector3 eye) const;  // nothing of the body lies before its place

    // In the world. PinHeads tells it where to point.
    engine::Vector3 OutOfBone() const;
    float Length() const;
    float HeadRadius() const;
    void PointTo(engine::Vector3 way);
    void SetIsAway(bool isAway);  // neither drawn nor tapped, until the next view

    bool IsHighlighted() const { return _isHighlighted; }
    bool IsThereSelection() const { return _isThereSelection; }
    bool IsActive() const { return GetNode()->ActiveSelf(); }
    const SkeletalPartPtr& PartHierarchy() const { return _part; }
    bool IsMirrored() const { return _isMirrored; }

    void OnClick() override { ClickedOnPin(); }
    engine::Vector3 HeadPosition() const override { return HeadPivot->Position(); }
    void OnLateUpdate() override;

    BOOST_DESCRIBE_CLASS(LandmarkPin, (engine::Component),
                         (Size, Pivot, HeadPivot, Line, Head, HeadOutline, ObjectsRotateToCamera, HihglihtedTiming,
                          HighlightedRotation, highlightedScaleMax),
                         (), ())

private:
    void SetIsHighlighted(bool isHighlighted);
    void FaceCamera();
    void Pulse();

    SkeletalPartPtr _part;
    std::function<void()> _onClick;
    std::optional<engine::Color> _lineSelectedColor;
    engine::Color _originalHeadColor = engine::Black;
    bool _isHighlighted = false;
    bool _isThereSelection = false;
    bool _isAway = false;
    bool _isMirrored = false;
};

// Shows a halo around the head of a pin while it pulses.
class LandmarkHighlighter : public engine::Component {
public:
    engine::Ref<LandmarkPin> targetPin;  // without one, the nearest from its own node outwards
    engine::Ref<engine::Node> visualEffect;

    void OnCreated() override;

    BOOST_DESCRIBE_CLASS(LandmarkHighlighter, (engine::Component), (targetPin, visualEffect), (), ())
};

}  // namespace atlas
