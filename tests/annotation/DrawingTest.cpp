// Brushes, lines, fills and their undo, on drawings small enough to be written down.
#include <random>

#include <gtest/gtest.h>

#include "annotation/paint/DrawingHistory.h"
#include "annotation/paint/ScreenPainterDrawer.h"
#include "annotation/paint/ScreenPainterFill.h"
#include "engine/base/Text.h"
#include "engine/render/Texture.h"

using namespace atlas;
using namespace atlas::ScreenPainterDrawer;
using engine::Color32;
using engine::Image;
using ScreenPainterFill::Kind;

namespace {

// White, nearly white, black, the paint, clear.
const std::map<char, Color32> Colors{{'.', {255, 255, 255, 255}},
                                     {',', {200, 200, 200, 255}},
                                     {'#', {0, 0, 0, 255}},
                                     {'o', {255, 0, 0, 255}},
                                     {'_', {0, 0, 0, 0}}};

// Rows from the top, with a blank between them.
Image Picture(std::string_view text) {
    // The first blank ends the first row. Without one, find gives npos and the smaller value is
    // the whole length, so the text is a single row.
    const int width = static_cast<int>(std::min(text.find(' '), text.size()));
    // Each row but the last brings a blank with it, hence one is added to both: "._ .." has 5
    // signs and a width of 2, which gives 6 / 3 = 2 rows.
    const int height = static_cast<int>(text.size() + 1) / (width + 1);
    Image image(width, height);
    // Row 0 of an image is the lowest, while the text begins with the highest, so y is counted
    // back from height - 1. A sign that is not in Colors makes at() throw.
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            image.At(x, y) = Colors.at(text[std::size_t((height - 1 - y) * (width + 1) + x)]);
    return image;
}

// With an L for what is locked and not painted.
std::string Text(const Drawing& drawing) {
    std::string text;
    // Goes from the highest row down, the reverse of Picture. The step of the loop adds the blank
    // only while another row follows, so the result has none at its end.
    for (int y = drawing.pixels.Height() - 1; y >= 0; --y, text += y >= 0 ? " " : "")
        for (int x = 0; x < drawing.pixels.Width(); ++x) {
            // Stays in the text when a pixel has none of the known colours, so that a mixed colour
            // shows up as a difference.
            char sign = '?';
            for (const auto& [letter, color] : Colors)
                if (color == drawing.pixels.At(x, y)) sign = letter;
            // The lock mask may be empty, which has to be asked before it is indexed.
            const bool isLocked = !drawing.lockMaskPixels.empty() && drawing.lockMaskPixels[drawing.IndexOf({x, y})];
            // Paint wins over the lock: a locked pixel that is painted stays an o, so LoL is a
            // locked area of three with paint in its middle.
            text += isLocked && sign != 'o' ? 'L' : sign;
        }
    return text;
}

}  // namespace

TEST(DrawingTest, BrushesLeaveTheirShapes) {
    // The circle of size 2 at (2, 2) reaches two texels to the left and down, to (0, 2) and (2,
    // 0), but only one up, so the top row stays black. Size 0 leaves no mark.
    const struct {
        Brush brush;
        int size;
        Texel at;
        std::string_view after;
    } cases[] = {
        {DrawCircle, 2, {2, 2}, "#### #ooo oooo #ooo ##o#"},
        {DrawCircle, 2, {0, 0}, "#### #### #### oo## oo##"},
        {DrawCircle, 0, {2, 2}, "#### #### #### #### ####"},
        {EraseWithBackgroundColor, 1, {3, 4}, "##.. ###. #### #### ####"},
        {EraseWithImage, 1, {1, 1}, "#### #### #### ,,## #,##"},
        {DrawPatternCircle, 9, {1, 1}, ".o.o ,_,_ .o.o ,_,_ .o.o"},
        {DrawCustomBrush, 2, {0, 0}, "#### #### o### oo## ####"},  // never in the lowest row
        {DrawCustomBrush, 2, {9, 9}, "##o# ##oo #### #### ####"},
    };
    for (const auto& test : cases) {
        // The pattern repeats with its axes exchanged: texel (x, y) takes pattern (y % 2, x % 2),
        // so (1, 0) shows the o of pattern (0, 1). The custom brush gives only the shape, without
        // its clear texel, and the paint gives the colour. At (9, 9) it is pushed back inside the
        // image.
        Drawing drawing{.pixels = Image(4, 5, Colors.at('#')),
                        .clearPixels = Image(4, 5, Colors.at(',')),
                        .customBrush = Picture("._ .."),
                        .customPattern = Picture("o_ .,"),
                        .BrushSize = test.size};
        test.brush(drawing, test.at);
        EXPECT_EQ(Text(drawing), test.after);
    }
}

TEST(DrawingTest, LinesStepAlongOneAxisAndStampAQuarterBrushApart) {
    // A quarter of size 10 is 2.5, and the stamps fall on 2 and 5; high quality stamps each texel
    // instead. The slanting line changes one coordinate at a time and so leaves a stair, and the
    // last line shows that ends outside the image are allowed.
    const struct {
        int size;
        bool hiQuality;
        Texel from, to;
        std::string_view after;
    } cases[] = {
        {10, false, {0, 0}, {6, 0}, "....... ....... ..o..o."},
        {10, true, {6, 0}, {0, 0}, "....... ....... ooooooo"},
        {1, false, {0, 0}, {2, 2}, "..o.... .oo.... oo....."},
        {1, false, {3, 5}, {3, -5}, "...o... ...o... ...o..."},
    };
    for (const auto& test : cases) {
        Drawing drawing{
            .pixels = Image(7, 3, Colors.at('.')), .BrushSize = test.size, .hiQualityBrush = test.hiQuality};
        DrawLine(drawing, test.from, test.to, DrawPoint);
        EXPECT_EQ(Text(drawing), test.after);
    }
}

TEST(DrawingTest, EachFillSpreadsByItsOwnRule) {
    using enum Kind;
    // Each picture is one row, filled from its first sign. The plain kinds stop at the nearly
    // white pixel; those with a threshold pass it and stop at black. The kinds for the mask spread
    // over the mask's colours and ignore those of the drawing.
    const struct {
        Kind kind;
        std::string_view pixels, mask, after;
        bool canDrawOnBlack = true;
    } cases[] = {
        {FloodFill, "..,.#.", "", "oo,.#."},
        {FloodFill, ".#....", "", ".#...."},  // an island of one pixel
        {FloodFill, "##....", "", "oo....", false},
        {FloodFillWithTreshold, "..,.#.", "", "oooo#."},
        {FloodFillWithTreshold, "##....", "", "##....", false},
        {FloodFillMaskOnly, ".#....", "..,.#.", "oo...."},
        {FloodFillMaskOnly, "......", "__####", "......", false},
        {FloodFillMaskOnly, "......", "", "......"},
        {FloodFillMaskOnlyWithThreshold, ".#....", "..,.#.", "oooo.."},
        {FloodFillMaskOnlyWithThreshold, "......", "..,.#.", "......", false},
        {FloodFillMaskOnlyWithThreshold, "......", "oo####", "......"},
        {LockAreaFill, ".o.,#.", "", "LoL,#."},
        {LockAreaFill, "##....", "", "##....", false},
        {LockMaskFillWithThreshold, ".o.,#.", "", "LoLL#."},
        {LockAreaFillMaskOnly, "......", ".o.,#.", "LLL..."},
        {LockAreaFillWithThresholdMaskOnly, "......", ".,o.#.", "LL...."},
        {LockAreaFillWithThresholdMaskOnlyGetArea, "......", "", "......"},
    };
    for (const auto& test : cases) {
        Drawing drawing{.pixels = Picture(test.pixels), .canDrawOnBlack = test.canDrawOnBlack};
        // Left alone otherwise, so that the kinds that need a mask also meet a drawing without
        // one.
        if (!test.mask.empty()) drawing.maskPixels = Picture(test.mask);
        Fill(drawing, test.kind, {0, 0});
        // The loop binds by reference, so the distance from the start of the array is the number
        // of the case.
        EXPECT_EQ(Text(drawing), test.after) << "case " << &test - cases;
    }
}

TEST(DrawingTest, ALockHoldsTheBrushAndKnowsItsPaintedShare) {
    // The black pixel of the mask parts it into 0 and 2 to 6. The lock takes the five on the
    // right; the circle around 1 reaches 3, so 2 and 3 are painted and the share is 2 / 5 = 40.
    Drawing drawing{.pixels = Picture("......."), .maskPixels = Picture(".#....."), .BrushSize = 3};
    drawing.useLockArea = drawing.useMaskLayerOnly = true;
    const auto share = [&](Texel seed) {
        return Fill(drawing, Kind::LockAreaFillWithThresholdMaskOnlyGetArea, seed)->PercentageFilled();
    };
    ScreenPainterFill::CreateAreaLockMask(drawing, {3, 0});
    DrawCircle(drawing, {1, 0});
    EXPECT_EQ(Text(drawing), "..ooLLL");
    // The seed lies one beyond the image in both directions and still finds the area at its right
    // end.
    EXPECT_EQ(share({7, 1}), 40);
    EXPECT_EQ(share({0, 0}), 0) << "an area of no pixels";
}

TEST(DrawingTest, TheHistoryKeepsItsLastStepsAndForgetsWhatWasUndone) {
    Drawing drawing{.pixels = Picture("....")};
    DrawingHistory history(drawing, 2);
    for (int x = 0; x < 3; ++x) DrawPoint(drawing, {x, 0}), history.Record();
    // Three undos meet only two steps kept, so the first point stays. After one redo a new point
    // is drawn, and the last redo must not bring the third one back, even though the new point was
    // not recorded.
    for (int i = 0; i < 3; ++i) history.Undo();
    EXPECT_EQ(Text(drawing), "o...");
    history.Redo();
    DrawPoint(drawing, {3, 0});
    history.Redo();
    EXPECT_EQ(Text(drawing), "oo.o");
}

// The sanitizers watch the edges; the texture and the history show whether every change was noted.
TEST(DrawingTest, RandomStrokesStayInsideAreUploadedAndCanBeUndone) {
    // A fixed seed, so that a failing round can be repeated.
    std::mt19937 random(24);
    const auto upTo = [&](int most) { return static_cast<int>(random() % static_cast<unsigned>(most + 1)); };
    // From -10 to 30, while the images measure 1 to 21 a side: many strokes begin or end outside.
    const auto somewhere = [&] { return Texel(upTo(40) - 10, upTo(40) - 10); };
    const Brush brushes[] = {DrawCircle, DrawPatternCircle, EraseWithImage, EraseWithBackgroundColor, DrawCustomBrush};
    for (int round = 0; round < 200; ++round) {
        const Image start(1 + upTo(20), 1 + upTo(20), Colors.at('.'));
        // Either side of the pattern may be 0, so the brush that uses it also meets an empty one.
        Drawing drawing{.pixels = start, .customPattern = Image(upTo(4), upTo(4))};
        // In about half of the rounds there is neither a clear picture nor a mask, and the brushes
        // and fills that read them have to cope.
        if (upTo(1)) drawing.clearPixels = drawing.maskPixels = start;
        engine::Texture texture(start);
        // Room for 8 steps, as many as are recorded below; with less, the undos could not lead
        // back to the start.
        DrawingHistory history(drawing, 8);
        for (int stroke = 0; stroke < 8; ++stroke) {
            drawing.BrushSize = 1 + upTo(30);
            drawing.customBrush = Image(drawing.BrushSize, 1 + upTo(30), Colors.at('#'));
            drawing.paintColor = {std::uint8_t(upTo(255)), 0, 0, std::uint8_t(upTo(255))};
            drawing.useLockArea = upTo(3) == 0;
            Fill(drawing, static_cast<Kind>(upTo(8)), somewhere());
            DrawLine(drawing, drawing.TexelAt({1, upTo(1)}), somewhere(), brushes[upTo(4)]);
            history.Record();
            drawing.Upload(texture);
            ASSERT_TRUE(texture.Pixels() == drawing.pixels);
        }
        const Image end = drawing.pixels;
        for (int i = 0; i < 8; ++i) history.Undo();
        drawing.Upload(texture);
        ASSERT_TRUE(texture.Pixels() == start);
        for (int i = 0; i < 8; ++i) history.Redo();
        ASSERT_TRUE(drawing.pixels == end);
    }
}
