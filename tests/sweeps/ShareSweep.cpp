// Sharing in the whole program, with every frame drawn.
#include "engine/io/Desktop.h"
#include "engine/render/Image.h"
#include "support/Menus.h"

struct ShareSweep : OnBothLayouts {
    ShareSweep() : OnBothLayouts(OffScreen(1280, 800)) {}
};
ON_BOTH_LAYOUTS(ShareSweep);

TEST_P(ShareSweep, ThePictureIsSavedWithoutThePanelWhichStaysOpen) {
    const engine::Path file = DataFolder() / "shared.png";
    engine::Desktop::SetStand({{.answer = [&](std::string_view) { return file; }}});
    Open();
    Menus::Choose("Share");
    const glm::ivec2 onButton(MiddleOf("ShareTool/Panel/Share") - engine::Vector2(120, 0));
    Press("ShareTool/Panel/Share");
    const engine::Image picture = engine::Image::Load(file);
    EXPECT_EQ(picture.Width(), engine::Device::ScreenWidth());
    EXPECT_GT(picture.At(onButton.x, onButton.y).r, 150);  // the button is blue, what lies behind it is light
    EXPECT_TRUE(IsSeen("Cube"));
    Press("ShareTool/Panel/Header/Close");
    EXPECT_FALSE(IsSeen("ShareTool"));
}
