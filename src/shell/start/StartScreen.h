// What the scenes before the model have in common: they open the content database, and when something fails they show a
// box that says why and can only quit. The reason goes to the terminal too, and the exit code is 1.
#pragma once

#include <string>
#include <string_view>

#include "engine/scene/Component.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"

namespace atlas {

class StartScreen : public engine::Component {
public:
    static bool HasFailed();  // one of them shows its error

    void OnQuitting() override;

    BOOST_DESCRIBE_CLASS(StartScreen, (engine::Component), (),
                         (_dbErrorMessage, _dbErrorAdvice, _dbErrorReason, _dbErrorExitButton), ())

protected:
    // Installs it and reads the content. False when that fails; the reason is noted.
    bool OpenDatabase();
    // For the log, and for the box in case it is shown.
    void NoteError(std::string_view reason);
    // The end of the start: all that is left to do is to quit.
    void ShowError();

    engine::Ref<engine::Node> _dbErrorMessage;
    engine::Ref<engine::Label> _dbErrorAdvice;  // blames the content, unless the data folder is at fault
    engine::Ref<engine::Label> _dbErrorReason;
    engine::Ref<engine::Button> _dbErrorExitButton;

private:
    std::string _reason;
    bool _hasFailed = false;
};

}  // namespace atlas
