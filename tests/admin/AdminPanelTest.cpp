// Who is an administrator, what the others cannot reach, and the panel with its benchmark.
#include "admin/AdminPanel.h"

#include "admin/AdminShowSelectedObjectsController.h"
#include "admin/RenderingBenchmark.h"
#include "common/SettingsStore.h"
#include "common/UserManager.h"
#include "engine/io/Settings.h"
#include "engine/render/AmbientOcclusion.h"
#include "engine/render/Camera.h"
#include "engine/render/LodGroup.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Overlay.h"
#include "engine/render/QualitySettings.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Slider.h"
#include "interaction/camera/CameraController.h"
#include "interaction/camera/ScenePose.h"
#include "support/Menus.h"
#include "ui/panels/PanelOfLayout.h"

using namespace atlas;
using namespace engine;
using testing::Contains;
using testing::HasSubstr;

using AdministratorTest = TestWorld;

// The setting is a list parted by commas. Blanks around a name do not count, but case and the
// whole name do: "bob, ada ,eve" names ada, while "adam,nada" does not, though both of its names
// contain these letters. A user without a name is no administrator even if the list has empty
// entries, as "ada,," does.
TEST_F(AdministratorTest, IsWhoeverTheSettingNamesExactly) {
    EXPECT_FALSE(UserManager::IsCurrentUserAdmin());
    const std::tuple<const char*, const char*, bool> cases[] = {
        {"ada", "ada", true},        {"bob, ada ,eve", "ada", true},
        {"adam,nada", "ada", false}, {"Ada", "ada", false},
        {"", "ada", false},          {"ada,,", "", false}};
    for (const auto& [setting, name, isAdmin] : cases) {
        Settings::SetText("Administrators", setting);
        EXPECT_EQ(User{name}.IsAdmin(), isAdmin) << setting;
    }
}

struct OrdinaryUserTest : OnBothLayouts {};
ON_BOTH_LAYOUTS(OrdinaryUserTest);

TEST_P(OrdinaryUserTest, MeetsNoControlOfTheAdministrators) {
    // The one entry contains the user's name without being equal to it, so a comparison by part of
    // the text would let this user in and fail the test.
    Settings::SetText("Administrators", "not " + UserManager::CurrentUser().Name);
    Open();
    const auto expectNone = [] {
        for (const Component* shown : MainCanvasNode()->GetAllBelow<Component>()) {
            const auto isForAdministrators = testing::AnyOf(HasSubstr("Admin"), HasSubstr("PivotSelect"));
            EXPECT_THAT(shown->GetNode()->Path(), testing::Not(isForAdministrators));
        }
        EXPECT_FALSE(MainCanvasNode()->GetBelow<AdminShowSelectedObjectsController>());
    };
    // Checked before and after the tap, as a selection can bring up controls that were not there
    // at the start.
    expectNone();
    TapStructure("femur");
    expectNone();
}

namespace {

// The user becomes an administrator before the program opens, and the panel is reached through the
// menu as a user would do it. Each test therefore starts with the panel open.
struct AdminPanelTest : AtlasProgram {
    void SetUp() override {
        AtlasProgram::SetUp();
        BecomeAdministrator();
        Open();
        Menus::Choose("Settings");
    }
    static std::string Row(std::string_view path) {
        return "SideZone/Admin/Card/Content/View/Rows/" + std::string(path);
    }
    // The text of a button after each press.
    static std::vector<std::string> Cycle(std::string_view button, int presses) {
        std::vector<std::string> texts;
        for (int i = 0; i < presses; ++i) {
            Press(Row(button));
            texts.push_back(TextOf(Row(button)));
        }
        return texts;
    }
    static const RenderingBenchmark& Benchmark() { return *NodeAt("SideZone/Benchmark").Get<RenderingBenchmark>(); }
    static AmbientOcclusion& Occlusion() { return *GlobalState::MainCamera()->Get<AmbientOcclusion>(); }
};

}  // namespace

TEST_F(AdminPanelTest, TunesThePicture) {
    using testing::ElementsAre;
    Picture("admin");
    NoTextIsCut(Find("SideZone/Admin"));
    Key(Key::Escape);
    ASSERT_FALSE(IsSeen("SideZone/Admin"));
    // Switched off while the panel is closed, which gives the cycle below a known start: the first
    // press leads to Single and the third back to off.
    Occlusion().SetEnabled(false);
    Menus::Choose("Settings");  // a second time: still one step for each press

    // Had the second opening added another listener, one press would go two steps and the first
    // text would be "AO: Double".
    EXPECT_THAT(Cycle("Light/Occlusion", 3), ElementsAre("AO: Single", "AO: Double", "AO: off"));
    EXPECT_FALSE(Occlusion().Enabled());
    // Fastest comes after Fantastic, so the qualities go round. The choice changes the live values
    // but is not stored as the current quality.
    EXPECT_THAT(Cycle("Quality", 2), ElementsAre("quality: Fantastic", "quality: Fastest"));
    EXPECT_EQ(QualitySettings::Values().antiAliasing, 0);
    EXPECT_FALSE(SettingsStore::HasCurrentQuality());
    EXPECT_THAT(Cycle("Light/Backlight", 3), ElementsAre("backlight: ON", "backlight: OFF", "backlight: ON"));
    // Three presses end on ON, so the backlight is the second and last of the enabled lights; the
    // one before it may be any.
    EXPECT_THAT(Light::Enabled(), ElementsAre(testing::_, CameraController::Instance()->Backglight.Get()));

    EXPECT_EQ(TextOf(Row("Sliders/ao_aoRadius")), "AO Radius: 0.8");
    // One change of the slider has to reach both the camera's effect and the caption. 12.5 is
    // exact as a float, so plain equality will do.
    NodeAt(Row("Sliders/ao_aoRadius/Slider")).Get<Slider>()->SetValue(12.5f);
    EXPECT_EQ(Occlusion().Value(OcclusionValue::Radius), 12.5f);
    EXPECT_EQ(TextOf(Row("Sliders/ao_aoRadius")), "AO Radius: 12.5");

    // The button goes to and fro between two sizes: a second press doubles 640 by 400 again
    // instead of halving it further.
    Press(Row("Detail/Resolution"));
    EXPECT_EQ(Device::ScreenSize(), Vector2(640, 400));
    Press(Row("Detail/Resolution"));
    EXPECT_EQ(Device::ScreenSize(), Vector2(1280, 800));
    EXPECT_THAT(Logged(), Contains("trying to change resoltuon to: 640 400"));
}

TEST_F(AdminPanelTest, PutsTheBodyBackAndTellsTheLevelOfDetail) {
    const SceneSetup start = PresentPose();
    Drag({500, 400}, {700, 450});
    GlobalState::MainCamera()->GetNode()->Translate({5, 0, 30});
    // Without this, a drag that did not turn the body would let the check of the rotation after
    // the reset pass for nothing.
    ASSERT_NE(PresentPose().bodyModelRotation, start.bodyModelRotation);
    Press(Row("Scene/Reset"));
    EXPECT_EQ(PresentPose().bodyModelRotation, start.bodyModelRotation);
    EXPECT_EQ(PresentPose().bodyModelPosition, start.bodyModelPosition);
    EXPECT_EQ(PresentPose().cameraPosition, start.cameraPosition);

    std::vector<LodLevel> levels;
    for (const auto& [mesh, height] : {std::pair(Mesh::Sphere(), 0.5f), std::pair(Mesh::Cube(), 0.0f)}) {
        auto* renderer = Node::Create("Level")->Add<MeshRenderer>();
        renderer->SetMesh(mesh);
        levels.push_back({height, {renderer}});
    }
    Node::Create("Example")->Add<LodGroup>()->SetLevels(levels);
    // With the limit at 1, level 0 and its sphere are left out, so the cube is expected however
    // large the example appears. The log must name one level for the group, not one for each that
    // it has.
    QualitySettings::Values().maximumLodLevel = 1;
    Press(Row("Detail/Log"));
    EXPECT_THAT(Logged(), Contains(HasSubstr("This LODlevel is used")).Times(1));
    EXPECT_THAT(Logged(), Contains("This LODlevel is used: " + Mesh::Cube()->Name()));
}

TEST_F(AdminPanelTest, TheIdsFollowTheSelectionAndAnIsolationGoesFirst) {
    const auto ids = [] { return NodeAt("SelectedIds/Ids").Get<InputField>()->Text(); };
    Press(Row("Scene/Ids"));
    EXPECT_EQ(ids(), "");
    TapStructure("femur");
    EXPECT_EQ(ids(), "femur");

    Step(4);
    BodyModelManager::Instance().DoIsolate({Structure("tibia"), Structure("fibula")});
    Step();
    // A box has twelve edges, hence twelve lines. They are counted one step after the isolation,
    // before Settle lets the movement end, and are recorded even though they are not displayed.
    EXPECT_EQ(DebugLines::Count(), 12);  // the box that the camera moves to
    EXPECT_FALSE(DebugLines::Shown());
    Settle();
    // The femur was selected before and nothing here deselects it, yet the isolated structures are
    // listed, in the order in which they were given.
    EXPECT_EQ(ids(), "tibia, fibula");
    Picture("admin-ids");
    Press("SelectedIds/Header/Close");
    EXPECT_FALSE(IsSeen("SelectedIds"));
    EXPECT_TRUE(IsSeen("SideZone/Admin"));
}

TEST_F(AdminPanelTest, GivesWayToWhatOpensLater) {
    // Each turn ends by opening the settings again, so that the second panel meets the same state
    // as the first.
    for (const auto& [other, close] :
         {std::pair("Search", "Search/Card/Head/Back"), std::pair("History", "History/Header/Close")}) {
        Menus::Choose(other);
        Settle();
        EXPECT_FALSE(IsSeen("SideZone/Admin")) << "it would lie over " << other;
        Press(close);
        Settle();
        Menus::Choose("Settings");
    }
}

// Frame times are given by hand, so the rates are known: a step of 2 seconds counts as 0.5 FPS and
// one of 0.5 seconds as 2 FPS.
TEST_F(AdminPanelTest, TheBenchmarkGoesThroughAllSystemsAlsoBehindAClosedPanel) {
    const SceneSetup start = PresentPose();
    Press(Row("Measure/Benchmark"));
    EXPECT_EQ(TextOf(Row("Rate")), "10.00 FPS");
    Picture("admin-running");
    // The check further down that no 59_render.png exists relies on this press being ignored.
    Press(Row("Measure/Pictures"));  // not while it runs
    Press("SideZone/Admin/Card/Header/Close");

    // Frames of a half and of two seconds take turns.
    bool wasClose = false, hadMusclesAlone = false;
    int frames = 0;
    // The limit of 1000 frames ends the test if the benchmark never does. The two flags gather
    // states that last for a part of the run, so one frame that shows them is enough.
    for (; Benchmark().IsRunning() && frames < 1000; ++frames) {
        Step(frames % 2 ? 0.5f : 2);
        wasClose |= PresentPose().cameraPosition.z < start.cameraPosition.z * 0.7f;
        hadMusclesAlone |= IsShown("m. trapezius") && !IsShown("femur");
        EXPECT_EQ(LastingPose().cameraPosition, start.cameraPosition) << "by which the next start finds the body";
    }
    Settle();
    EXPECT_TRUE(wasClose);
    EXPECT_TRUE(hadMusclesAlone);
    const auto& systems = BodyModelManager::Instance().GetBodyModel().BodySystems;
    // Two frames take 2.5 seconds, 1.25 on average, so the product is about the time gone by. Its
    // share for one system may lie between 15.5 and 20.5 seconds, which holds the sixteen of the
    // two turns and leaves room for long frames that reach beyond a turn's end.
    EXPECT_NEAR(frames * 1.25 / static_cast<double>(systems.size()), 18, 2.5);  // two turns of eight seconds
    const std::string message = TextOf("Dialog/Window/Card/Message");
    EXPECT_THAT(message, testing::StartsWith("benchmark result\nSkeletal FPS: min: 0.50 max: "));
    for (const auto& system : systems) EXPECT_THAT(message, HasSubstr("\n" + EnumName(system->Type()) + " FPS: min"));
    // Rates of 0.5 and 2 in equal numbers average to 1.25. Just "1." is matched, because an odd
    // number of frames shifts the digits after it.
    EXPECT_THAT(message, HasSubstr("Muscular FPS: min: 0.50 max: 2.00 avg: 1."));  // frames over time would be 0.8
    EXPECT_THAT(Logged(), Contains(testing::StartsWith("bechmark result: ")).Times(systems.size()));
    EXPECT_FALSE(Files::Exists(DataFolder() / "59_render.png"));
    EXPECT_LT(NodeAt("Dialog/Window/Card").Rect()->Height(), 600);
    Picture("admin-result");
    Menus::Confirm();

    EXPECT_EQ(PresentPose().cameraPosition, start.cameraPosition);
    // A quaternion and its negative are the same rotation, so the dot product may be 1 or -1.
    EXPECT_NEAR(std::abs(glm::dot(PresentPose().bodyModelRotation, start.bodyModelRotation)), 1, 1e-4);
    EXPECT_TRUE(IsShown("femur") && !IsShown("m. trapezius"));
    Menus::Choose("Settings");
    // The row keeps the result for a panel opened later: the dialog's message without its first
    // line.
    EXPECT_EQ("benchmark result\n" + TextOf(Row("Rate")), message);
    Picture("admin-after");
}

TEST_F(AdminPanelTest, TheBenchmarkNeedsBodySystems) {
    auto& systems = BodyModelManager::Instance().GetBodyModel().BodySystems;
    // The reference leads to the manager's own list, which is emptied for the one call and filled
    // again before anything is checked.
    auto kept = std::exchange(systems, {});
    ExpectError("There are no body systems");
    AdminPanel::Instance()->StartBenchmark();
    systems = std::move(kept);
    EXPECT_FALSE(Benchmark().IsRunning());
    EXPECT_THAT(Logged(), Contains("There are no body systems - can not make benchmark test!"));
}

// Red ends below 10 and green begins at 30, both limits belonging to the faster side. In the
// meter, a frame of no duration gives no rate. The frames of 0.01 and 0.1 seconds are 100 and 10
// FPS, on average 55; the next value is 10, so that average has started afresh. The maximum is 55,
// the best of these averages and not the single 100, while the overall average takes the frames:
// (100 + 10 + 10) / 3 = 40.
TEST(FrameRateMeterTest, ColoursTheRateAndAveragesRatesNotTimes) {
    EXPECT_EQ(FrameRateMeter::ColorOf(9.5f), Color(1, 0, 0, 1));
    EXPECT_EQ(FrameRateMeter::ColorOf(10), White);
    EXPECT_EQ(FrameRateMeter::ColorOf(29.99f), White);
    EXPECT_EQ(FrameRateMeter::ColorOf(30), Color(0, 1, 0, 1));
    FrameRateMeter meter;
    EXPECT_FALSE(meter.AddFrame(0, 1));
    EXPECT_FALSE(meter.AddFrame(0.01f, 1));
    EXPECT_FLOAT_EQ(meter.AddFrame(0.1f, 1).value(), 55);
    EXPECT_FLOAT_EQ(meter.AddFrame(0.1f, 1).value(), 10);
    EXPECT_FLOAT_EQ(meter.MaxFps(), 55);
    EXPECT_FLOAT_EQ(meter.AvgFps(), 40);
}
