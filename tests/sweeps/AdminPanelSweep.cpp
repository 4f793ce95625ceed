// What the administrators' panel does to the drawn picture.
#include "admin/AdminPanel.h"
#include "engine/render/AmbientOcclusion.h"
#include "engine/render/Camera.h"
#include "engine/render/Image.h"
#include "engine/ui/Slider.h"
#include "support/Menus.h"

using namespace atlas;
using namespace engine;

namespace {

// Each test begins as an administrator with the Settings chosen, so the rows of the panel are at
// hand.
struct AdminPanelSweep : AtlasProgram {
    AdminPanelSweep() : AtlasProgram(OffScreen(640, 400)) {}
    void SetUp() override {
        AtlasProgram::SetUp();
        BecomeAdministrator();
        Open();
        Menus::Choose("Settings");
    }
    static Node& Rows() { return NodeAt("SideZone/Admin/Card/Content/View/Rows"); }
    // Without the interface.
    static Image Body() {
        // The camera draws alone into a square target of its own, so moving a slider's handle
        // can't pass for a change of the body.
        const auto target = RenderTarget::Temporary(400, 400, {.alpha = false});
        GlobalState::MainCamera()->DrawInto(target);
        return target->Pixels();
    }
};

}  // namespace

TEST_F(AdminPanelSweep, EverySliderAndTheBackLightChangeThePicture) {
    auto* occlusion = GlobalState::MainCamera()->Get<AmbientOcclusion>();
    occlusion->SetEnabled(true);
    occlusion->SetFrequency(OcclusionFrequency::Double);
    const Image usual = Body();
    // Two drawings with nothing changed must be equal, or the differences below would prove
    // nothing about the sliders.
    ASSERT_TRUE(Body() == usual);
    const auto sliders = Rows().GetAllBelow<Slider>();
    ASSERT_EQ(sliders.size(), 9u);
    for (Slider* slider : sliders) {
        const float value = slider->Value();
        // Goes to the far side, so the slider moves by at least 0.4 of its range: 0.3 becomes 0.9,
        // and 0.5 becomes 0.1.
        slider->SetNormalizedValue(slider->NormalizedValue() < 0.5f ? 0.9f : 0.1f);
        EXPECT_FALSE(Body() == usual) << slider->GetNode()->Path();
        slider->SetValue(value);
        // Ends the test here if the old picture doesn't come back, because each later slider is
        // compared with that same picture.
        ASSERT_TRUE(Body() == usual) << slider->GetNode()->Path();
    }
    // Comes last, as the light is not switched back.
    Press(Rows().Find("Light/Backlight"));
    EXPECT_FALSE(Body() == usual);
}

TEST_F(AdminPanelSweep, TheBenchmarkWritesSixtyPictures) {
    GlobalState::MainCamera()->SetLayerMask(0);  // empty pictures are quick
    GlobalState::MainCamera()->SetBackgroundPicture(nullptr);
    GlobalState::MainCamera()->Get<AmbientOcclusion>()->SetEnabled(false);
    AdminPanel::Instance()->StartRendering();
    // Looked for before any frame has passed: the picture with the highest number must be there as
    // soon as StartRendering returns.
    EXPECT_TRUE(Files::Exists(DataFolder() / "59_render.png"));
    // 140 frames of a quarter second make 35 seconds.
    Step(140, 0.25f);  // into the third system
    const auto isPicture = [](const Path& file) { return file.string().ends_with("_render.png"); };
    // Exactly sixty, so that running on past the last picture would fail as well.
    EXPECT_EQ(std::ranges::count_if(Files::List(DataFolder()), isPicture), 60);
    EXPECT_TRUE(Files::Exists(DataFolder() / "0_render.png"));
}
