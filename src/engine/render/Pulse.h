// The clock of whatever pulses in a camera's picture.
#pragma once

namespace engine {

// The scene's time within a beat of this length. Without a graphics card it goes in steps, thirty to the second and the
// same in every beat, so that the pictures of one beat serve for all others.
float TimeWithinBeat(float seconds);

}  // namespace engine
