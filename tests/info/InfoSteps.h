// Starting the program costs more than what these tests do in it, so they share a start.
#pragma once

#include "interaction/SceneCommands.h"
#include "support/InfoPages.h"

class InfoSteps : public WithInfoPanel {
protected:
    // Each step begins at home. What else a step changes, the language say, stays for those after it.
    static void InTurn(std::initializer_list<void (*)()> steps) {
        for (const auto step : steps) {
            step();
            if (HasFatalFailure()) return;
            atlas::SceneCommands::ResetAllEnvironment();
            Settle();
        }
    }
};
