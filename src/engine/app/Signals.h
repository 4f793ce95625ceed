// What the system around the program sends when it wants it to end.
#pragma once

namespace engine::Signals {

// From now on Ctrl+C, termination and hang-up quit as closing the window does, in the next frame. A second Ctrl+C ends
// the program at once, and a signal that it was told to ignore (nohup) stays ignored.
void QuitInOrder();

}  // namespace engine::Signals
