// Finds the side of the body from which most of a structure is seen.
#pragma once

#include <functional>
#include <map>

#include "engine/base/Maths.h"
#include "state/ModelObjects.h"

namespace atlas {

// Where the camera will stand once the body has turned to this rotation: in the world as it is now, so that nothing has
// to turn to find out what is seen from there.
using EyeAfterTurn = std::function<engine::Vector3(engine::Quaternion)>;

// What lies before the structures for somebody who stands there, with the share of their picture that it covers. Faded
// ones cover nothing.
using Covers = std::map<ModelObjectPtr, float>;
Covers CoversOf(const ModelObjectList& objects, engine::Vector3 eye);
float ShareSeen(const Covers& covers);

// The share of what another rotation shows that is enough for the preferred one to hold. What an author has chosen
// gives way only where it hides most of the structure.
constexpr float EnoughSeen = 0.65f, EnoughForAuthors = 0.5f;

// The preferred rotation, unless plainly more is seen after another one. Nobody looks from above or below for little.
engine::Quaternion TurnToSee(const ModelObjectList& objects, engine::Quaternion preferred, const EyeAfterTurn& eye,
                             float enough = EnoughSeen);
// The same where nothing but its companions will be shown with a structure. The preferred rotation holds unless they
// hide most of it.
engine::Quaternion TurnToSeeAmong(const ModelObjectList& companions, const ModelObjectPtr& object,
                                  engine::Quaternion preferred, const EyeAfterTurn& eye);

}  // namespace atlas
