// Brings back the scene that this body had in its last run, and writes the present one whenever the program is paused,
// resumed or quits.
#pragma once

#include "common/saved/Bookmark.h"
#include "engine/io/Files.h"
#include "engine/scene/Component.h"

namespace atlas {

class AutoSaveController : public engine::Component {
public:
    static engine::Path File();  // of the first body that was shown on this data folder
    // For the rest of this run the stored scene stays as it is: the start has failed, or only a picture is wanted.
    static void KeepStoredScene();

    // Nothing, until the stored scene has been applied or found missing or unreadable. A failure is logged.
    void Save();

    void OnStart() override;
    void OnPaused() override { Save(); }
    void OnResumed() override { Save(); }
    void OnQuitting() override { Save(); }

    BOOST_DESCRIBE_CLASS(AutoSaveController, (engine::Component), (), (), ())

private:
    engine::Routine Restore();
    void Remember(KeptScene kept);

    bool _hasRestored = false;
    engine::Path _file;
    bool _isFileOurs = false;  // it holds a scene of this body
    KeptScene _kept;           // what the file says, as far as this run knows
};

}  // namespace atlas
