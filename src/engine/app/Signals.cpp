/*
 * A signal handler may do very little, so it only raises an atomic flag, which a hook in the
 * Window phase lowers again as it quits.
 */
#include "engine/app/Signals.h"

#include <signal.h>

#include <atomic>

#include "engine/app/Application.h"

namespace engine {

namespace {

std::atomic<bool> isAskedToQuit = false;

const PhaseHook answer(FramePhase::Window, [] {
    if (isAskedToQuit.exchange(false)) Application::Quit();
});

}  // namespace

void Signals::QuitInOrder() {
    for (const int number : {SIGINT, SIGTERM, SIGHUP}) {
        struct sigaction action {};
        if (sigaction(number, nullptr, &action) != 0 || action.sa_handler == SIG_IGN) continue;
        action.sa_handler = [](int) { isAskedToQuit = true; };
        // SA_RESTART lets system calls that the signal interrupts go on.
        action.sa_flags = static_cast<int>(SA_RESTART | (number == SIGINT ? SA_RESETHAND : 0));
        sigaction(number, &action, nullptr);
    }
}

}  // namespace engine
