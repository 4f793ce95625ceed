// The registry of the model scene initialises the panels of the layout in use, whatever one of them does.
#include <gmock/gmock.h>

#include "common/GlobalState.h"
#include "engine/io/Settings.h"
#include "engine/ui/Button.h"
#include "menus/MainMenuPanel.h"
#include "menus/MenuController.h"
#include "selection/ModelControlButtonsController.h"
#include "shell/ControllerReferenceHolder.h"
#include "support/TestWorld.h"

using namespace atlas;
using namespace engine;
using testing::Contains;
using testing::HasSubstr;

namespace {

// A panel whose initialisation always throws. It is registered like any other class so that the
// scene below can create it by name.
class BrokenMenu : public MenuController {
public:
    void Initialize() override { throw std::runtime_error("no menu today"); }
    BOOST_DESCRIBE_CLASS(BrokenMenu, (MenuController), (), (), ())
};
REGISTER_CLASS(BrokenMenu);

// Both layouts hold the same panels, so only the choice of layout can make a difference. The
// broken menu stands before the bar in each, so a bar that is initialised shows that the exception
// did not end the round.
struct RegistryTest : TestWorld {
    RegistryTest() {
        WriteAsset("scenes/panels.xml", R"(<scene>
            <node name="State"><GlobalState/></node>
            <node name="Phone"><Canvas/><BrokenMenu/>
              <node name="Bar"><ModelControlButtonsController HideButton="Hide"/><node name="Hide"><Button/></node></node>
            </node>
            <node name="Tablet"><Canvas/><BrokenMenu/>
              <node name="Bar"><ModelControlButtonsController HideButton="Hide"/><node name="Hide"><Button/></node></node>
            </node>
            <node name="Registry">
              <ControllerReferenceHolder PhoneCanvas="/Phone" TabletCanvas="/Tablet"/>
            </node></scene>)");
    }
    static bool IsInitialised(std::string_view layout) {
        // The scene gives the button no listener. If it has one, the bar's controller was
        // initialised and has connected it.
        return FindNode(layout)->Find("Bar/Hide")->Get<Button>()->OnClick.HasListeners();
    }
};

}  // namespace

TEST_F(RegistryTest, OnlyThePanelsOfTheLayoutAreInitialisedAndNoneStopsTheOthers) {
    for (const bool isPhone : {true, false}) {
        GlobalState::SetIsPhone(isPhone);
        // The registry is only asked for when the canvas is needed, since it does not exist before
        // the scene is loaded.
        GlobalState::SetServices({.mainCanvas = [] { return ControllerReferenceHolder::Instance()->GetMainCanvas(); }});
        Log::StartRecording();
        SceneManager::Load("panels");
        Step();
        EXPECT_EQ(IsInitialised("Phone"), isPhone);
        EXPECT_EQ(IsInitialised("Tablet"), !isPhone);
        EXPECT_THAT(Logged(LogLevel::Error), Contains(HasSubstr("no menu today")));
        // A panel that the scene does not have is only worth a warning, while one that throws is
        // logged as an error.
        EXPECT_THAT(Logged(LogLevel::Warning), Contains(HasSubstr("SelectPanelController is not set!")));
        Restart();
    }
}

TEST_F(RegistryTest, TheFirstRunLeavesItsSettings) {
    SceneManager::Load("panels");
    // Loading alone writes nothing; the settings appear with the first step. The answer to whether
    // this is the first run stays true afterwards, although the setting is now there.
    EXPECT_FALSE(Settings::Has("FirstRun"));
    EXPECT_TRUE(GlobalState::IsFirstTimeRun());
    Step();
    for (const char* key : {"FirstRun", "HintsClosedColorize", "FirstVersionRun"})
        EXPECT_TRUE(Settings::Has(key)) << key;
    EXPECT_TRUE(GlobalState::IsFirstTimeRun()) << "for the whole run";

    // Deleting this key shows whether a later run writes it again, which it must not. The old
    // version is put in for the opposite reason: it has to be replaced by the running one even
    // when the run is not the first.
    Settings::Delete("HintsClosedColorize");
    Settings::SetText("FirstVersionRun", "0.9");
    Restart();
    SceneManager::Load("panels");
    Step();
    EXPECT_FALSE(GlobalState::IsFirstTimeRun());
    EXPECT_FALSE(Settings::Has("HintsClosedColorize"));
    EXPECT_EQ(Settings::GetText("FirstVersionRun"), Device::Facts().version);
}
