// The screen painter alone, with the options that the atlas's own template leaves off.
#include "annotation/paint/ScreenPainter.h"

#include <gmock/gmock.h>

#include "annotation/paint/PanelPickers.h"
#include "engine/ui/Label.h"
#include "support/TestInterface.h"

using namespace atlas;
using engine::Image;
using engine::InputEvent;
using engine::Vector2;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

constexpr engine::Color32 Red{255, 0, 0, 255};

// On a screen of 800 x 600, with a panel of 100 x 100 in its middle.
struct ScreenPainterTest : TestInterface {
    // Builds the scene by pasting options in as attributes of the ScreenPainter and drawing as
    // those of its drawing child. The setting is handed over as a copy of its own. painter is
    // looked up anew at the end of loading, so a test may call this several times with other
    // options, but must not keep an older pointer.
    void Start(const std::string& options, const std::string& drawing = "", PaintSetting setting = {}) {
        Load(R"(<node name="Painter" use="annotation/painter"><ScreenPainter )" + options + "><drawing " + drawing +
             R"(/></ScreenPainter><node name="Mask" anchor="fill"><RawImageView takesPointers="false"/></node></node>
                <node name="Panel" anchor="center" size="100 100"><ImageView/></node>)");
        painter = engine::FindNode("Canvas")->GetBelow<ScreenPainter>(true);
        painter->SetPaintSetting(std::make_shared<PaintSetting>(setting), true);
    }
    // Presses at the first point, moves through the points from the first on, and lets go at the
    // last. A single point thus makes a click without a way. The list must not be empty, since
    // front() and back() are read.
    static void Stroke(std::vector<Vector2> points) {
        Mouse(Kind::Press, points.front());
        for (const Vector2 point : points) Mouse(Kind::Move, point);
        Mouse(Kind::Release, points.back());
        Step();
    }
    // Takes pixels of the picture, not points of the screen. The two agree while the picture is
    // 800 x 600; with the mask of 8 x 6 below, IsRed(1, 5) means a pixel in the top row of that
    // small picture.
    bool IsRed(int x, int y) const { return painter->Pixels().At(x, y) == Red; }

    ScreenPainter* painter = nullptr;
};

// The screenshot below reads what was drawn, so this test has an off-screen world rather than the
// plain interface of the others.
struct DrawnPainterTest : TestWorld {
    DrawnPainterTest() : TestWorld(OffScreen()) {}
};

}  // namespace

TEST_F(ScreenPainterTest, JoinsAStrokeButNotAcrossAPanelOrToTheNextOne) {
    Start("");
    // The panel covers x from 350 to 450 and y from 250 to 350, so the third point lies on it. 200
    // is red because 100 and 300 are joined; 320 and 480 stay blank because neither 300 to 400 nor
    // 400 to 500 is.
    Stroke({{100, 300}, {300, 300}, {400, 300}, {500, 300}});
    EXPECT_TRUE(IsRed(200, 300) && IsRed(500, 300));
    EXPECT_FALSE(IsRed(320, 300) || IsRed(480, 300));
    // A click at 700 after a stroke that ended at 500: had the old end been kept as a starting
    // point, the middle at 600 would be red.
    Stroke({{700, 300}});
    EXPECT_FALSE(IsRed(600, 300));
    Stroke({{400, 300}, {400, 500}});
    EXPECT_FALSE(IsRed(400, 500)) << "it began on the panel";

    // Spray is not joined: the crop from x 150 to 250 must equal a blank picture, while the one
    // around the second point, 300, must not.
    painter->SetPaintSetting(std::make_shared<PaintSetting>(PaintSetting{.BrushType = PaintBrushType::Spray}), false);
    Stroke({{100, 100}, {300, 100}});
    EXPECT_TRUE(painter->Pixels().Crop(150, 90, 100, 20) == Image(100, 20));
    EXPECT_FALSE(painter->Pixels().Crop(290, 90, 20, 20) == Image(20, 20));
}

TEST_F(ScreenPainterTest, TheRoundTipLeavesRoundDots) {
    for (const PaintBrushSize size : {PaintBrushSize::Small, PaintBrushSize::Middle, PaintBrushSize::Large}) {
        Start("", "", {.BrushSize = size});
        Stroke({{100, 100}});
        // The limits start the wrong way round, so that the first red pixel sets all four. If
        // nothing is red, the differences are -800 and -600, and the comparison fails as it
        // should.
        int left = 800, right = 0, bottom = 600, top = 0;
        for (int y = 0; y < 600; ++y)
            for (int x = 0; x < 800; ++x)
                if (IsRed(x, y))
                    left = std::min(left, x), right = std::max(right, x), bottom = std::min(bottom, y),
                    top = std::max(top, y);
        EXPECT_EQ(right - left, top - bottom);
        // Tells a disc from a square of the same size: the middle of the lowest row is painted,
        // the corners of the enclosing box are not.
        EXPECT_TRUE(IsRed((left + right) / 2, bottom));
        EXPECT_FALSE(IsRed(left, bottom) || IsRed(right, top)) << int(size);
    }
}

TEST_F(ScreenPainterTest, EveryFingerDrawsItsOwnLineInOneStep) {
    Start("");
    // All the fingers go down at y = 50 in one frame, move to 150 in the next and leave in a
    // third, so their events arrive interleaved and the painter has to keep a last point for each
    // finger.
    for (const auto& [kind, y] : {std::pair(Kind::Press, 50), {Kind::Move, 150}, {Kind::Release, 150}}) {
        for (int finger = 0; finger < 25; ++finger)
            engine::Input::Feed(InputEvent::Finger(kind, finger, {20 + finger * 30, y}));
        Step();
    }
    Step();
    // Nothing was fed at y = 100, so red there comes from joining 50 and 150. The columns are 30
    // apart; 15 beside each one must be blank, or points of neighbouring fingers were joined.
    for (int finger = 0; finger < 25; ++finger)
        EXPECT_TRUE(IsRed(20 + finger * 30, 100) && !IsRed(35 + finger * 30, 100)) << finger;
    // One call has to take back all 25 lines, as they were drawn together.
    painter->DoUndo();
    EXPECT_TRUE(painter->Pixels() == Image(800, 600));
}

TEST_F(ScreenPainterTest, TheLineToolDrawsAtTheReleaseOnAGridOfAnySize) {
    // With a resolution of 8 the line drawn at y = 150 lands on row 100. With 0 and 5000 it stays
    // at 150, so these extremes must neither fail nor shift it.
    for (const auto& [resolution, row] : {std::pair(8, 100), {0, 150}, {5000, 150}}) {
        Start(engine::Format(R"(snapLinesToGrid="true" gridResolution="{0}")", resolution));
        painter->SetDrawModeLine();
        Mouse(Kind::Press, {110, 150});
        Mouse(Kind::Move, {310, 150});
        // During the drag only the node Line shows where the stroke would go. The picture itself
        // changes at the release, when that node is switched off again.
        EXPECT_TRUE(painter->GetNode()->FindDeep("Line")->ActiveSelf());
        EXPECT_FALSE(IsRed(200, row));
        Mouse(Kind::Release, {310, 150});
        Step();
        EXPECT_FALSE(painter->GetNode()->FindDeep("Line")->ActiveSelf());
        // 250 - row is the other of the two rows: 150 for 100 and 100 for 150. So the line is on
        // one of them and not on both.
        EXPECT_TRUE(IsRed(200, row) && !IsRed(200, 250 - row));
    }
}

TEST_F(ScreenPainterTest, AMaskGivesTheSizeHoldsTheBrushAndTellsTheShare) {
    Start(R"(maskView="Mask" getAreaSize="true")", R"(useLockArea="true" useThreshold="true" useMaskLayerOnly="true")");
    Image mask(8, 6);
    // One opaque column at x = 2 parts the mask. To its left lie 2 columns of 6 pixels, which are
    // the 12 reported as the full count below.
    for (int y = 0; y < 6; ++y) mask.At(2, y) = {0, 0, 0, 255};
    painter->SetMaskImage(std::make_shared<engine::Texture>(mask));
    painter->SetDrawModeBrush();
    std::vector<float> told;
    // Each report replaces the one before, so told ends up with the last one.
    painter->AreaPaintedEvent.Add(painter, [&](int full, int, float share, engine::Vector3) {
        told = {float(full), share};
    });
    // A pixel of the 8 x 6 picture covers 100 x 100 of the screen, so the stroke begins in pixel
    // (0, 0) and runs to the far corner, past the black column. The brush must still stay on the
    // side where it began.
    Stroke({{50, 50}, {800, 600}});
    EXPECT_TRUE(IsRed(1, 5) && !IsRed(3, 0));
    EXPECT_THAT(told, ElementsAre(12, 100));
}

TEST_F(ScreenPainterTest, ClearsToItsPictureAndCorrectsWhatCannotWork) {
    Start(R"(eraserMode="Default" useMaskImage="true" customBrushes="" hideUIWhilePainting="true")");
    // ElementsAre wants exactly these four in this order, so a further warning or a changed order
    // of the checks fails here too.
    EXPECT_THAT(Logged(engine::LogLevel::Warning),
                ElementsAre(HasSubstr("disabling hideUI"), HasSubstr("disabling customBrushes"),
                            HasSubstr("maskImage is not assigned"), HasSubstr("eraseMode to BackgroundColor")));
    const Image blue(4, 3, {0, 0, 255, 255});
    painter->SetCanvasImage(std::make_shared<engine::Texture>(blue));
    painter->SetDrawModeFill();
    // The outermost corner of the screen must still hit the picture of 4 x 3.
    Stroke({{800, 600}});
    painter->ClearImage();
    EXPECT_TRUE(painter->Pixels() == blue);
    // Clearing is a step of its own: taking it back brings the red fill, not the blue picture from
    // before it.
    painter->DoUndo();
    EXPECT_TRUE(painter->Pixels() == Image(4, 3, Red));
}

TEST_F(DrawnPainterTest, AScreenshotShowsThePaintWithoutTheInterface) {
    WriteAsset("scenes/paint.xml", R"(<scene><node name="Camera"><Camera/></node><node name="Canvas"><Canvas/>
            <node name="Painter" use="annotation/painter"><ScreenPainter referenceArea="../Area" userInterface="../Area"/></node>
            <node name="Area" anchor="fill" margin="100 0 0 200"><ImageView takesPointers="false"/></node></node></scene>)");
    engine::SceneManager::Load("paint");
    auto* painter = engine::FindNode("Canvas")->GetBelow<ScreenPainter>(true);
    painter->SetPaintSetting(std::make_shared<PaintSetting>(), true);
    engine::Input::Feed(InputEvent::Mouse(InputEvent::Kind::Press, {150, 260}));
    Step();
    // The area leaves out 100 at the left and 200 at the bottom, hence 700 x 400, and the press at
    // (150, 260) is found at (50, 60). The same node is named as the interface, so it has to be
    // out of the picture and yet active again afterwards.
    const Image picture = painter->GetScreenshot();
    EXPECT_EQ(Texel(picture.Width(), picture.Height()), Texel(700, 400));
    EXPECT_EQ(picture.At(50, 60), Red);
    EXPECT_TRUE(engine::FindNode("Area")->ActiveSelf());
}

TEST_F(ScreenPainterTest, PickersMakeAButtonForEachValue) {
    Load(R"(<node name="Model" use="button/secondary" active="false"/>
            <node name="Sizes"><PanelBrushPicker buttonsContainer="." buttonBrushPickerTemplate="../Model"/><node name="Old"/></node>
            <node name="Colours"><PanelColorPicker buttonsContainer="." buttonColorPickerTemplate="../Model"/></node>)");
    const auto sizes = engine::FindNode("Sizes")->Children();
    // Stops the test if the count is wrong, because the third button is read next. The node Old
    // was in the container before the picker filled it.
    ASSERT_EQ(sizes.size(), 4u);
    EXPECT_EQ(sizes[2]->GetBelow<engine::Label>()->Text(), "20");
    engine::Color picked;
    At<PanelColorPicker>("Colours")->ChangedSelectedColor.Add(sizes[0], [&](engine::Color color) { picked = color; });
    engine::FindNode("Colours")->Children().at(2)->Get<engine::Button>()->OnClick.Raise();
    EXPECT_EQ(picked, engine::Color(0, 0, 1));
}
