/*
 * Checks how text with markup becomes lines and placed characters: which tags vanish, how large
 * the result is, where it breaks, indents or is cut off, and in which order right-to-left words
 * stand. Most checks lay out a short string with the fixture's settings and read back the lines,
 * runs and characters, where a line refers to its characters by index. Expected sizes mostly come
 * from other measurements, such as the height of a one-letter line, so few font metrics are
 * written down. The last check feeds random mixtures and asks just that lines and characters
 * agree.
 */
#include "engine/text/TextLayout.h"

#include <gmock/gmock.h>
#include "support/TestWorld.h"

#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/io/Programs.h"
#include "engine/text/IconFont.h"

using namespace engine;

namespace {

class TextLayoutTest : public TestWorld {
protected:
    // Some expected numbers rest on the default of 20, such as the icon width of 20 and the half
    // width at size 10.
    static TextSettings Rich(float size = 20) { return {.font = "OpenSans-Regular", .size = size, .isRich = true}; }
    // The height is unlimited, so a text can wrap here but does not run out of room below.
    static TextLayout Set(std::string_view text, float width = 400) { return {text, Rich(), {width, Infinity}}; }
    // With unlimited width nothing wraps, so this is the length of the text on one line, markup
    // excluded.
    static float WidthOf(std::string_view text) { return TextLayout::Measure(text, Rich(), Infinity).x; }
    // What is shown, with the markup gone.
    static std::string Shown(const TextLayout& layout) {
        std::u32string text;
        for (const TextCharacter& character : layout.Characters()) text += character.code;
        // Narrows each code to one char, which suits ASCII results; the right-to-left test
        // converts with FromUtf32 instead.
        return std::string(text.begin(), text.end());
    }
};

}  // namespace

TEST_F(TextLayoutTest, MarkupThatIsNoneIsShown) {
    // A closing tag with nothing open vanishes, while an unknown tag or a size that is no number
    // stays as text. In the size=big case the closing tag still goes, so just the opening one is
    // shown. An unknown font or style name is dropped and the letter kept.
    const std::pair<std::string_view, std::string_view> cases[] = {
        {"</indent></b>a", "a"},
        {"a < b", "a < b"},
        {"a <b> b</b>", "a  b"},
        {"<c>a</c>", "<c>a</c>"},
        {"1<2, 3>2", "1<2, 3>2"},
        {"<size=big>a</size>", "<size=big>a"},
        {"a<br>b", "a\nb"},
        {"<#FF0000>a</color><color=#00FF0080>b</color>", "ab"},
        {"<font=Nobody><style=none>a</style></font>", "a"},
        {"<align=\"center\"><size=120%>a</size></align>", "a"},
    };
    for (const auto& [text, shown] : cases) EXPECT_EQ(Shown(Set(text)), shown);
    // The count covers the whole table, so a new case that warns changes it.
    EXPECT_THAT(Logged(LogLevel::Warning), testing::SizeIs(2));  // the font and the style, once
}

TEST_F(TextLayoutTest, SizesFollowTheText) {
    EXPECT_EQ(TextLayout::Measure("", Rich(), 400), Vector2(0));
    const float line = TextLayout::Measure("a", Rich(), 400).y;
    // A break at the very end adds no height; a second one does, as it closes an empty line.
    EXPECT_EQ(TextLayout::Measure("a\n", Rich(), 400).y, line);
    EXPECT_EQ(TextLayout::Measure("a\n\n", Rich(), 400).y, 2 * line);
    // One normal line plus one of double size: 1 + 2 = 3.
    EXPECT_EQ(TextLayout::Measure("a\n<size=200%>b</size>", Rich(), 400).y, 3 * line);
    // The value at a line's end sets the step to the next one; the sign makes no difference.
    EXPECT_EQ(TextLayout::Measure("a<line-height=50%>\n</line-height>b", Rich(), 400).y, 1.5f * line);
    // Without the percent sign the value is a distance, not a share of the line, so the second
    // line starts about 50 below the first.
    EXPECT_NEAR(TextLayout::Measure("a<line-height=50>\n</line-height>b", Rich(), 400).y, 50 + line, 2);
    // Closed before the break, the value no longer holds at the line's end, and both lines keep
    // their normal height.
    EXPECT_EQ(TextLayout::Measure("<line-height=50%>a</line-height>\nb", Rich(), 400).y, 2 * line);
    // A text fits into its own width.
    const std::string_view words = "Musculus sternocleidomastoideus";
    // The exact width must not wrap through rounding; one unit less breaks at the blank.
    EXPECT_EQ(TextLayout::Measure(words, Rich(), WidthOf(words)).y, line);
    EXPECT_EQ(TextLayout::Measure(words, Rich(), WidthOf(words) - 1).y, 2 * line);
    EXPECT_NEAR(TextLayout::Measure(words, Rich(10), Infinity).x, WidthOf(words) / 2, 0.01f);
}

TEST_F(TextLayoutTest, AnchorLinesOfSizeZeroAreFound) {
    std::string text = "<indent=5>";
    for (int i = 0; i < 3; ++i)
        text += "\n<size=0%>@@@@@</size>\nAn entry whose description is long enough to be broken.";
    const TextLayout layout = Set(text, 200);
    std::vector<float> anchors;
    for (const TextLine& line : layout.Lines()) {
        const TextCharacter& first = layout.Characters()[static_cast<std::size_t>(line.firstCharacter)];
        // Five signs and the break that ends their line make 6 characters. The code is compared
        // too, since a line of the description could also have six.
        if (line.characterCount != 6 || first.code != U'@') continue;
        // The break stands after the closing size tag, yet it must not give the line any height.
        EXPECT_EQ(line.height, 0);
        anchors.push_back(first.bottom);
    }
    ASSERT_EQ(anchors.size(), 3u);
    // Positions grow downwards, so a later anchor has the larger bottom.
    EXPECT_LT(anchors[0], anchors[1]);
    EXPECT_LT(anchors[1], anchors[2]);
}

TEST_F(TextLayoutTest, IndentsMoveOnAndHoldForFollowingLines) {
    const TextLayout bullet =
        Set("<indent=20>•</indent><indent=40>several words that go on below each other</indent>\nx", 200);
    // The bullet ends before 40, so the second indent moves the text on to exactly there.
    EXPECT_EQ(bullet.Runs()[1].left, 40);
    ASSERT_GT(bullet.Lines().size(), 2u);
    EXPECT_EQ(bullet.Lines()[1].left, 40);
    EXPECT_EQ(bullet.Lines().back().left, 0);
    // 90% of 100 leaves 10 units for each line. Broken at each letter, the 14 letters would take
    // 14 lines.
    EXPECT_LT(Set("<indent=90%>three words here</indent>", 100).Lines().size(), 9u);  // not a letter on each line
    // Never back over what stands there.
    const TextLayout late = Set("a long beginning<indent=10%>b</indent>");
    // 10% of 400 is 40, which the beginning has already passed, so the run starts where that text
    // ends.
    EXPECT_FLOAT_EQ(late.Runs().back().left, WidthOf("a long beginning"));
}

TEST_F(TextLayoutTest, ATextIsCutByItsSourcePlace) {
    const std::string text = "<b>Žluťoučký kůň</b> úpěl <i>ďábelské ódy</i>";
    const TextLayout layout(
        text, {.font = "OpenSans-Regular", .size = 20, .isRich = true, .overflow = TextOverflow::Truncate}, {170, 30});
    ASSERT_EQ(layout.Lines().size(), 1u);
    const int last = layout.Lines().back().lastVisibleCharacter;
    const int place = layout.Characters()[static_cast<std::size_t>(last)].sourcePlace;
    // The place counts bytes of the source, tags included, and points to the start of the last
    // visible character: 3 for the tag, 13 for the first word, 1 for the blank and 3 for two
    // letters give 20.
    EXPECT_EQ(text.substr(0, static_cast<std::size_t>(place)), "<b>Žluťoučký ků");
}

TEST_F(TextLayoutTest, WhatDoesNotFitIsLeftOut) {
    TextSettings settings = Rich();
    settings.overflow = TextOverflow::Ellipsis;
    const TextLayout wrapped("one two three four five six seven", settings, {100, 60});
    EXPECT_EQ(wrapped.Lines().size(), 2u);
    // The ellipsis is a character of the layout itself and comes last.
    EXPECT_EQ(wrapped.Characters().back().code, U'…');
    EXPECT_LE(wrapped.Size().y, 60);
    // The settings are carried on, so wrapping stays off for the remaining checks.
    settings.wraps = false;
    const TextLayout line("one two three four five six seven", settings, {100, 60});
    EXPECT_EQ(line.Characters().back().code, U'…');
    EXPECT_LE(line.Characters().back().right, 100.01f);
    settings.overflow = TextOverflow::Truncate;
    EXPECT_TRUE(TextLayout("no room", settings, {0, 0}).Characters().empty());
}

TEST_F(TextLayoutTest, IconFontsHaveNoOtherCharacters) {
    TextSettings icons = Rich();
    icons.font = "Somavista2";
    EXPECT_EQ(TextLayout::Measure("4", icons, 400).x, 20);
    // A letter without an icon takes no width instead of coming from another font, and it must not
    // cause a warning either.
    EXPECT_EQ(TextLayout::Measure("J", icons, 400).x, 0);
    for (const std::string& name : IconFont::Names())
        EXPECT_FALSE(IconFont::All()->Rasterize(*IconFont::FindIcon(name), 24, 0).coverage.empty()) << name;
    EXPECT_TRUE(Logged(LogLevel::Warning).empty());
}

// Each word in brackets, from left to right as they stand.
TEST_F(TextLayoutTest, WordsStandWhereTheyAreRead) {
    const auto shown = [](const TextLayout& layout) {
        std::vector<TextCharacter> characters = layout.Characters();
        // Characters come in reading order, so sorting by line and left edge gives the order seen.
        // The sort is stable to keep reading order among characters with the same left edge.
        std::ranges::stable_sort(characters, {},
                                 [](const TextCharacter& one) { return std::pair(one.line, one.left); });
        std::u32string text;
        for (const TextCharacter& character : characters) text += character.code;
        return FromUtf32(text);
    };
    // The first strong letter sets the direction of the whole text. In the second case 12 follows
    // Hebrew and so stands left of it, though it is read last. Brackets keep their codes and just
    // change places, which is why the closing one comes first from the left.
    const std::pair<std::string_view, std::string_view> cases[] = {
        {"אבג דהו", "והד גבא"},                  // Hebrew as it is read: the first letter stands at the right
        {"Hand אבג דהו 12", "Hand 12 והד גבא"},  // within a text that is not
        {"אבג Hand 12 דהו", "והד Hand 12 גבא"},  // and the other way round
        {"<b>אב</b>ג דהו", "והד גבא"},
        {"(אבג) דהו", "והד )גבא("},
        {"femur left", "femur left"},
    };
    for (const auto& [text, order] : cases) EXPECT_EQ(shown(Set(text)), order) << text;
    // Lines begin anew, and a blank at the end takes no room.
    const TextLayout lines = Set("אבג דהו", WidthOf("אבג") + 1);
    ASSERT_EQ(lines.Lines().size(), 2u);
    // The first letter is the rightmost, and its right edge shows that the blank did not push the
    // word aside.
    EXPECT_NEAR(lines.Characters().front().right, WidthOf("אבג"), 0.1f);
    // What is cut off is the end, which stands at the left.
    TextSettings settings = Rich();
    settings.wraps = false, settings.overflow = TextOverflow::Ellipsis;
    EXPECT_THAT(shown(TextLayout("אבגדהו אבגדהו אבגדהו", settings, {WidthOf("אבגדהו אבגדהו"), 60})),
                testing::StartsWith("…"));
}

TEST_F(TextLayoutTest, WhatTheBundledFontsLackComesFromTheSystem) {
    const auto known = Programs::OutputOf({"fc-list", ":charset=5fc3"}, false);
    if (!known || known->empty()) GTEST_SKIP() << "This machine has no font for it.";
    const auto font = Font::Find("OpenSans-Regular");
    // This code point is a noncharacter, so its glyph serves as the picture of a missing one.
    const ShapedGlyph none = font->Shape("\U000FFFFE")->glyphs.front();
    const auto pixelsOf = [&](const ShapedGlyph& glyph) { return font->Rasterize(glyph, 24, 0).coverage; };
    for (const std::string_view text : {"心", "a心", "心heart"}) {
        const std::vector<ShapedGlyph>& glyphs = font->Shape(text)->glyphs;
        for (const ShapedGlyph& glyph : glyphs) EXPECT_NE(pixelsOf(glyph), pixelsOf(none)) << text;
        // Just the Chinese character may come from another face; the Latin letters beside it stay
        // with face 0.
        EXPECT_EQ(std::ranges::count_if(glyphs, [](const ShapedGlyph& glyph) { return glyph.face != 0; }), 1) << text;
    }
}

// Also of texts that run from right to left.
TEST_F(TextLayoutTest, LinesAndCharactersAgreeWhateverTheTextIs) {
    // The pieces include an invalid byte, invisible marks, joined emoji and single angle brackets,
    // which may or may not form tags with their neighbours.
    const std::vector<std::string> pieces = Split(
        "a|b| | "
        "|\t|\n|\r\n|ש|ל|ו|ع|ر|لا|é|e\u0301|👨‍👩‍👧|中|文|ไ|ท|\u200B|\u200F|\xFF|-|(|…|ffl|<"
        "|"
        ">"
        "|"
        "<b>|</b>|<size=0>|</size>|<indent=20%>|<br>|<align=right>",
        "|");
    for (int round = 0; round < 1000; ++round) {
        std::string text;
        // The index below relies on Int leaving out its upper bound, so a text has 0 to 23 pieces.
        for (int i = Random::Int(0, 24); i > 0; --i)
            text += pieces[static_cast<std::size_t>(Random::Int(0, static_cast<int>(pieces.size())))];
        const TextSettings settings{.font = "OpenSans-Regular",
                                    .size = Random::Float(0, 40),
                                    .isRich = Random::Int(0, 2) == 0,
                                    .wraps = Random::Int(0, 2) == 0,
                                    .overflow = static_cast<TextOverflow>(Random::Int(0, 3))};
        const TextLayout layout(text, settings, {Random::Float(0, 200), Random::Float(0, 200)});
        int count = 0;
        for (const TextLine& line : layout.Lines()) {
            // Lines must follow each other without gap or overlap: with 3 and 2 characters they
            // start at 0 and 3, and the layout holds 5.
            ASSERT_EQ(line.firstCharacter, count) << text;
            count += line.characterCount;
        }
        ASSERT_EQ(layout.Characters().size(), static_cast<std::size_t>(count)) << text;
    }
}
