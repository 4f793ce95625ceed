/*
 * Checks what a label says about itself, such as preferred height, lines and overflow, and
 * compares some of it with the pixels that are drawn. LabelTest works without a window, while
 * DrawnLabelTest renders off screen and searches the image for rows of one exact colour. A Step
 * has to come before such a search, since it draws the frame that is read.
 */
#include "engine/ui/Label.h"

#include "engine/render/Screen.h"
#include "engine/text/TextStyleSheet.h"
#include "engine/ui/CanvasScaler.h"
#include "engine/ui/IconView.h"
#include "support/TestCanvas.h"

using namespace engine;

namespace {

struct LabelTest : TestCanvas {
    explicit LabelTest(const ApplicationOptions& options = WithoutWindow()) : TestCanvas(options) {}

    Label* AddLabel(std::string_view text, Vector2 size, Vector2 place = {0, 0}, bool isActive = true) {
        Node* node = Node::CreateRect("Label", canvas);
        node->SetActive(isActive);
        // Anchors and pivot at the lower left corner make place and size plain canvas coordinates,
        // which the drawing tests count on.
        node->Rect()->SetAnchors({0, 0}, {0, 0});
        node->Rect()->SetPivot({0, 0});
        node->Rect()->SetSizeDelta(size);
        node->Rect()->SetAnchoredPosition(place);
        auto* label = node->Add<Label>();
        label->SetRich(true);
        label->SetText(text);
        return label;
    }
};

struct DrawnLabelTest : LabelTest {
    DrawnLabelTest() : LabelTest(OffScreen(400, 200)) {}

    // Rows in which something of this colour was drawn, from the lower one to the upper one.
    static std::pair<int, int> RowsOf(Color32 color) {
        const Image image = Screen::Read();
        std::pair<int, int> rows(-1, -1);
        // The first hit sets both ends and later ones move only the second; without a hit both
        // stay -1.
        for (int y = 0; y < image.Height(); ++y)
            for (int x = 0; x < image.Width(); ++x)
                if (image.At(x, y) == color) rows = {rows.first < 0 ? y : rows.first, y};
        return rows;
    }
};

}  // namespace

TEST_F(LabelTest, AnInactiveTemplateMeasuresAsADrawnLabel) {
    const std::string_view text =
        "<style=headline>Femur</style><indent=10%>a description that needs more than one line</indent>";
    Label* shown = AddLabel(text, {200, 50});
    Label* hidden = AddLabel(text, {200, 50}, {0, 0}, false);
    const float height = shown->PreferredHeight();
    EXPECT_GT(height, 2 * shown->HeightOf("x", 200));
    EXPECT_EQ(hidden->PreferredHeight(), height);
    EXPECT_TRUE(hidden->IsOverflowing());

    auto* scaler = canvas->Add<CanvasScaler>();
    scaler->SetMode(ScaleMode::ScaleWithScreenSize);
    scaler->SetReferenceResolution({960, 540});
    Step();
    // Preferred heights are in canvas units, so another scale leaves them alone.
    EXPECT_EQ(shown->PreferredHeight(), height);
    EXPECT_EQ(hidden->PreferredHeight(), height);
    EXPECT_EQ(hidden->HeightOf("", 200), 0);
    EXPECT_EQ(hidden->Text(), text);
}

TEST_F(LabelTest, LettersShrinkUntilTheTextFitsAndNoWordIsSplit) {
    Label* label = AddLabel("Bookmarks", {60, 24});
    const auto heightOfLine = [&] { return label->Lines().front().height; };
    const float whole = heightOfLine();
    EXPECT_TRUE(label->IsOverflowing());
    // Letters may now go down to size 8. The set size stays the starting point, so the short
    // "Home" below is back at full height.
    label->SetSmallestFontSize(8);
    EXPECT_FALSE(label->IsOverflowing());
    EXPECT_EQ(label->Lines().size(), 1u);
    EXPECT_LT(heightOfLine(), whole);
    label->SetText("Home");
    EXPECT_EQ(heightOfLine(), whole);
}

TEST_F(LabelTest, ANewStyleSheetLaysLabelsOutAnew) {
    Label* label = AddLabel("<style=big>a</style>", {200, 50});
    const float height = label->PreferredHeight();
    TextStyleSheet::SetDefault(std::make_shared<TextStyleSheet>(
        std::map<std::string, StyleMarkup, std::less<>>{{"big", {"<size=200%>", "</size>"}}}));
    // The text is the same, but the sheet now turns the style into double size: the label has to
    // notice that by itself.
    EXPECT_EQ(label->PreferredHeight(), 2 * height);
    TextStyleSheet::SetDefault(nullptr);
    EXPECT_EQ(label->PreferredHeight(), height);
}

TEST_F(DrawnLabelTest, TextIsDrawnWhereItsMetricsSay) {
    Label* label = AddLabel("<#FF0000>H</color>\n<#00000000>H</color>\n<#0000FF>H</color>", {200, 100}, {20, 50});
    label->SetFontSize(24);
    Step();
    const auto red = RowsOf({255, 0, 0, 255});
    const auto blue = RowsOf({0, 0, 255, 255});
    const float line = label->Lines()[0].height;
    // The transparent H draws nothing but keeps its line, so blue is two lines below red. An H
    // stands on its baseline, which is counted down from the label's top at 50 + 100 = 150.
    EXPECT_NEAR(static_cast<float>(red.first - blue.first), 2 * line, 1);
    EXPECT_NEAR(static_cast<float>(red.first), 150 - label->Lines()[0].baseline, 1);
    EXPECT_EQ(red.second - red.first, blue.second - blue.first);
}

TEST_F(DrawnLabelTest, AMissingIconDrawsNothing) {
    Label* label = AddLabel("J", {100, 100});
    label->SetFont("Somavista2");
    label->SetFontSize(48);
    label->SetColor({1, 0, 0});
    Step();
    EXPECT_EQ(RowsOf({255, 0, 0, 255}).first, -1);
    // The same font does draw a 5, so the empty image above is due to the letter it lacks.
    label->SetText("5");
    Step();
    EXPECT_NE(RowsOf({255, 0, 0, 255}).first, -1);
}
