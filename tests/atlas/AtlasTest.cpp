#include "atlas/AtlasProgram.h"

#include "common/SettingsStore.h"

using namespace atlas;
using testing::StartsWith;

namespace {

struct AtlasTest : AtlasProgram {};

}  // namespace

TEST_F(AtlasTest, AUserMeetsTheBody) {
    Open();
    EXPECT_TRUE(IsShown("femur"));
    EXPECT_FALSE(IsShown("m. sartorius")) << "the skeleton comes first";

    TapStructure("femur");
    EXPECT_THAT(TextOf("Selected/Names/Title"), StartsWith("Femur"));
    EXPECT_TRUE(IsSeen("Actions"));

    Press("Actions/Hide");
    EXPECT_FALSE(IsShown("femur"));
    EXPECT_FALSE(IsSeen("Actions")) << "nothing is selected any more";
    Press("Menu/Undo");
    EXPECT_TRUE(IsShown("femur"));

    TapStructure("femur_CLONED");
    const engine::Vector3 home = GlobalState::GetMainCameraPosition();
    Press("Actions/Isolate");
    EXPECT_TRUE(IsShown("femur_CLONED"));
    EXPECT_FALSE(IsShown("tibia"));
    EXPECT_LT(GlobalState::GetMainCameraPosition().z, home.z) << "the camera comes closer";
    Press("Isolation/Exit");
    EXPECT_TRUE(IsShown("tibia"));
    EXPECT_TRUE(engine::Same(GlobalState::GetMainCameraPosition(), home));

    Press("Cube/Left");
    Press("Cube/Left");
    EXPECT_NEAR(TurnOfBody(), 180, 0.5f);
    Press("Menu/Home");
    EXPECT_NEAR(std::cos(glm::radians(TurnOfBody())), 1, 1e-3f);
    EXPECT_EQ(GlobalState::Instance()->InteractionBlockCount(), 0);

    Restart();
    SetUp();
    Open();
    EXPECT_FALSE(GlobalState::IsFirstTimeRun());
    EXPECT_TRUE(IsShown("femur"));
}

TEST_F(AtlasTest, PhonesHaveTheirOwnPanels) {
    engine::Device::SetResolution(720, 1560, false);
    Open(true);
    TapStructure("sternum");
    EXPECT_THAT(TextOf("Selected/Names/Title"), StartsWith("Sternum"));
    Press("Actions/Isolate");
    EXPECT_FALSE(IsShown("femur"));
    Press("Isolation/Exit");
    EXPECT_TRUE(IsShown("femur"));
}
