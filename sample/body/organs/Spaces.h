// The rooms that the organs of the trunk share.
#pragma once

#include "sculpt/Field.h"

namespace sample {

const Field& ChestRoom();       // within the ribs and the muscles between them
const Field& LungTop();         // around the upper part of the left lung, up to the root of the neck: what runs over it is laid on it
const Field& UnderDiaphragm();  // below the domes; further down it goes on as a column
const Field& BellyRoom();       // below the domes and behind the muscles of the belly's wall
// What closes the belly behind: the muscles on both sides of the spine and in the pelvis, and all vessels, nerves and ureters that run there.
const Field& BackWall();
const Field& BehindOmentum();
const Field& BowelRoom();  // between these two

inline constexpr float BehindRectus = 2.05f;  // from the skin to the back of the straight muscle
inline constexpr float BellyWall = 2.8f;     // and to that of all muscles

// The flat muscles of the belly's wall lie deeper at the back: the share of that, by degrees from the front.
inline float TowardsBack(float degrees) { return Smooth(88, 110, degrees); }

// Where the duodenum goes on as the jejunum, and the way there.
inline constexpr Vec Flexure{3.7f, 113.3f, 1.37f}, BeyondFlexure{0.87f, 0.45f, -0.2f};

inline constexpr float OmentumThickness = 0.42f;

}  // namespace sample
