// A restless user, who does whatever there is to do, often before the last thing has come to rest. No error may be
// logged; whenever things have come to rest, input is free and the panels agree with the state; and from wherever the
// user has got to, there is a way back to the start screen.
//
// A walk is told by its seed, which also says who walks: a student, an administrator, or somebody on a first run, on
// one system or another, with the sample as it is or as other programs export a model. ATLAS_LOG=1 shows every deed.
#pragma once

#include "state/UIState.h"
#include "support/AtlasProgram.h"
#include "support/RestlessHands.h"

namespace atlas {

class RandomUser : public OnBothLayouts {
protected:
    RandomUser();
    ~RandomUser() override;

    // From an empty data folder, for so many input events or until the first fault.
    void Walk(unsigned seed, long events, const std::function<bool()>& isEnough = {});
    // The environment may ask for others: ATLAS_SEED is the first seed, ATLAS_WALKS their number, and ATLAS_EVENTS the
    // length of each.
    void WalkAsAsked(unsigned seed, int walks, long events);
    // The paths of the panels, dialogs and pages that no walk has seen so far.
    std::vector<std::string> PanelsNotReached() const;

private:
    void Arrive(unsigned seed);
    void Begin();
    void StandInForTheDesktop();
    void DoSomething();
    void ChangeLanguage();
    void DrawFrame();
    void ComeBackLater();
    void Rest();
    void GoBackToTheStart();

    void ExpectNoError();
    void ExpectOrder();
    void ExpectTheBodyToListen();
    std::string WhatHidesTheStart() const;
    static std::string WaysOutThatAreShut();
    void LookAround();

    RestlessHands _hands;
    engine::PlatformKind _platform = engine::PlatformKind::Linux;
    bool _hasBegunWork = false;  // in the background, since the last deed
    bool _hasComeBack = false;   // some things are only asked at a second start
    std::size_t _logRead = 0;
    std::vector<engine::Ref<engine::Node>> _panels;
    std::vector<engine::Ref<engine::Node>> _unseen;  // since the program was started
    std::map<std::string, bool> _isReached;
};

}  // namespace atlas
