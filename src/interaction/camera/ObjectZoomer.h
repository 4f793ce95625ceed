// Brings structures into the picture: clear of the panels, at a distance at which they fill the free part of the
// screen, turned to their best side. The camera never turns, the body does. Also turns the body under the user's
// finger.
//
//     ObjectZoomer().IsolationFocus(objects, {.direction = DirectionTerm::Anterior, .resetModelToDefaultPosition =
//     true});
#pragma once

#include <vector>

#include "engine/base/Maths.h"
#include "engine/rays/MeshHit.h"
#include "engine/scene/Object.h"
#include "interaction/InteractionServices.h"
#include "interaction/camera/DirectionTerm.h"
#include "interaction/camera/Transition.h"

namespace atlas {

class IBodySystemMemberPart;

struct FocusOptions {
    DirectionTerm direction = DirectionTerm::Default;
    // Turns the body upright, or as the rows of the focus object or of all objects say, and brings the camera in front
    // of it. Otherwise only the camera moves (Default), or only the body turns (other directions).
    bool resetModelToDefaultPosition = false;
    ModelObjectPtr focus;
    // Those among all that the view is about. What their author has stored for most of them holds over the direction.
    ModelObjectList subject;
    bool zoomCloser = false;
    bool isAlone = false;  // nothing else is shown
};

class ObjectZoomer {
public:
    // These replace the moves under way (Flight.h), and return how many seconds they take. What has no size is not
    // moved to.
    float Zoom(const ModelObjectPtr& object);
    float Zoom(const ModelObjectList& objects, const ModelObjectPtr& focus = nullptr);
    float IsolationFocus(const ModelObjectList& objects, const FocusOptions& options);
    // On a part of a bone. The camera stays when the bone was isolated before.
    float IsolationFocus(const ModelObjectPtr& object, const IBodySystemMemberPart& part, bool zoomCloser,
                         bool wasAlreadyIsolated, bool assumeThereIsTwoSided);
    // Into the middle of the free part of the screen, which they fill alone, unless the user has come closer.
    void ComeCloserTo(const ModelObjectList& alone);
    static int FlightCount();                  // of those to something
    static ModelObjectList WhollyInPicture();  // of what is shown, also behind cards
    // Where the screen shows them, in pixels; none when it does not.
    static std::optional<engine::Rect> PlaceInPicture(const ModelObjectList& objects);
    static engine::Rect Room(PagesOnScreen pages);  // that the panels leave free, in pixels
    // The nearest place of the camera to this one from where no card covers them.
    static engine::Vector3 ClearOfCards(const ModelObjectList& objects, engine::Vector3 place);
    // At once, and no further back and aside than it takes to see all of these places between the cards of a phone.
    static void KeepInPicture(const std::vector<engine::Vector3>& points);
    // In this part of the screen, straight before the camera, unless they would be too small there.
    static void MoveInto(const engine::Rect& partOfScreen, const std::vector<engine::Vector3>& points);

    // --- turning ---
    // From what the user works on and sees. Without a selection, what is in the middle of the picture stays there.
    void CalculatePivot();
    void CalculatePivotFromVisible();  // from everything that is not hidden
    engine::Vector3 Pivot() const { return _pivot; }
    // The program takes the camera there, and what the user has looked at about the pivot is that still.
    void KeepPivotFrom(engine::Vector3 camera) const;
    // In degrees, to the left and downwards; a step is held within the limits.
    void Rotate(float deltaX, float deltaY, float yMinLimit, float yMaxLimit);

    // In the world, after everything there has moved in this way.
    static engine::Bounds GetBounds(const ModelObjectList& objects,
                                    const engine::Matrix4& movement = engine::Matrix4(1));
    // What is tiny and far apart in pairs, as the ossicles are, would be specks: then only those on the side of this
    // one.
    static ModelObjectList LargeEnough(const ModelObjectList& objects, const ModelObject& chosen);
    // The structure that was turned about last, or the body's own pivot.
    static engine::Vector3 GetRotationPivot();
    static engine::Vector3 GetRotationPivot(const ModelObjectList& objects);
    static void ResetLastPivot();
    // The moves that would bring each object back to its own place.
    static std::vector<TransitionPtr> RotateAndMoveToOriginPosition(const ModelObjectList& objects);

private:
    void TurnAbout(const ModelObjectList& objects);
    void KeepLookedAt(const ModelObjectList& visible);
    void TurnAboutThoseAround(const engine::MeshHit& lookedAt, const ModelObjectList& visible);

    engine::Vector3 _pivot{0};
    engine::Ref<ModelObject> _pivotObject;
};

}  // namespace atlas
