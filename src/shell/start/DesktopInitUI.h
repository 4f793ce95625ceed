// The loading scene of computers: looks for a newer version of the program first.
#pragma once

#include "shell/start/LoadingScreen.h"

namespace atlas {

// OnCreated must call the base, which measures the full bar and empties it; LoadModelScene relies
// on both.
class DesktopInitUI : public LoadingScreen {
public:
    void OnNewVersionContinue();
    void OnNewVersionUpdate();

    void OnCreated() override;
    void OnStart() override;

    BOOST_DESCRIBE_CLASS(DesktopInitUI, (LoadingScreen), (OnNewVersionContinue, OnNewVersionUpdate), (),
                         (_version, _newVersion, _newVersionContinue, _newVersionUpdate, _loading, _spinner))

private:
    void CheckNeedUpdate();
    // Reached from the version check or from the continue button; hides the version box before
    // loading starts.
    void Load();
    engine::Routine DoHideSpinner();

    // These references may be unset: the code tests each before using it.
    engine::Ref<engine::Label> _version;
    engine::Ref<engine::Node> _newVersion;
    engine::Ref<engine::Button> _newVersionContinue;
    engine::Ref<engine::Button> _newVersionUpdate;
    engine::Ref<engine::Node> _loading;
    engine::Ref<engine::CanvasGroup> _spinner;
};

}  // namespace atlas
