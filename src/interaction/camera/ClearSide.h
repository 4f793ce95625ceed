// Finds the side of the body from which a book would show a structure: as its author says, or else from the front or
// from its own side. What is covered there shines through, and tells more than all of it from a strange side.
#pragma once

#include <functional>
#include <map>

#include "engine/base/Maths.h"
#include "state/ModelObjects.h"

namespace atlas {

// What lies before the structures for somebody who stands there, with the share of their picture that it covers. Faded
// ones cover nothing.
using Covers = std::map<ModelObjectPtr, float>;
Covers CoversOf(const ModelObjectList& objects, engine::Vector3 eye);
float ShareSeen(const Covers& covers);

// A piece of surface: where it lies, and its normal with the length of its area.
struct SurfaceSpot {
    engine::Vector3 place, surface;
};

class ClearSide {
public:
    // Where the camera will stand once the body has turned to this rotation: in the world as it is now, so that nothing
    // has to turn to find out what is seen from there.
    using EyeAfterTurn = std::function<engine::Vector3(engine::Quaternion)>;

    // Seen among all that is shown now, or with these companions alone.
    ClearSide(const ModelObjectList& objects, EyeAfterTurn eye);
    ClearSide(const ModelObjectList& objects, EyeAfterTurn eye, const ModelObjectList& companions);

    // This side, or where next to nothing is seen from there, the nearest one that shows something.
    engine::Quaternion Near(engine::Quaternion preferred) const;
    // For what no author speaks of.
    engine::Quaternion FromFrontOrOwnSide() const;
    // Whether this one does as well for somebody who looks from there already.
    bool IsAsGood(engine::Quaternion present, engine::Quaternion other) const;
    // Whether both look at the body from about the same side.
    static bool AreAlike(engine::Quaternion one, engine::Quaternion other);

private:
    // In a picture from far away, and what of it nothing else covers. From near by, the end of a long bone would fill
    // it.
    struct Size {
        float all = 0, seen = 0;
    };
    Size SizeAfter(engine::Quaternion turn) const;

    ModelObjectList _objects;
    EyeAfterTurn _eye;
    std::function<bool(const ModelObjectPtr&)> _mayCover;
    std::vector<SurfaceSpot> _spots;
    bool _doCoversShine = true;  // then what they hide is seen through them, and a strange side isn't worth it
};

}  // namespace atlas
