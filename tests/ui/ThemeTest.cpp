// What the theme decorates: texts, images, buttons.
#include <gmock/gmock.h>

#include "common/LocalizationManager.h"
#include "engine/io/Resources.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "support/TestCanvas.h"
#include "ui/theme/ButtonDecorator.h"
#include "ui/theme/DecorationUISetup.h"
#include "ui/theme/ImageBackgroundColor.h"
#include "ui/theme/TextDecorator.h"

using namespace atlas;
using namespace engine;

namespace {

// Loads a small scene with a theme, two buttons and an image, and checks that the colours on the
// graphics are those the current theme gives for their slots. ColorAt reads what a node under the
// canvas really shows, and Of asks the theme, so most checks compare the two and hold for whatever
// colours the theme has. Later tests switch the theme, number the fields of a colour setup to see
// which slot reads which, shorten rich text, and measure the contrast of both shipped themes. The
// scene is written before it is loaded, and one frame lets its components start.
struct ThemeTest : TestCanvas {
    ThemeTest() {
        LocalizationManager::SetContentProvider({});
        WriteAsset("scenes/theme.xml", R"(<scene>
  <node name="Theme" use="theme"/>
  <node name="Canvas"><Canvas/>
    <node name="Light" use="button/secondary" text="Go"/>
    <node name="Dark" use="button/primary" text="Go"/>
    <node name="Image" size="10 10"><ImageView/><ImageBackgroundColor color="KeyColor" opacity="0.4"/></node>
  </node>
</scene>)");
        SceneManager::Load("theme");
        Step();
    }
    static Color ColorAt(std::string_view path) { return FindNode("Canvas")->Find(path)->Get<Graphic>()->GetColor(); }
    static Color Of(ThemeColor slot) { return Decoration::Instance().GetColor(slot); }
};

}  // namespace

TEST_F(ThemeTest, ButtonsTurnRoundWithTheirTexts) {
    auto* light = FindNode("Light")->Get<ButtonDecorator>();
    // The second round shows that releasing leads back to the very colours of the start.
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(ColorAt("Light"), Of(ThemeColor::ButtonTintSource));
        EXPECT_EQ(ColorAt("Light/Text"), Of(ThemeColor::TextDark));
        light->SetIsSelected(true);
        // Selecting twice must not turn the colours back: the call sets a state and does not
        // toggle it.
        light->SetIsSelected(true);
        EXPECT_EQ(ColorAt("Light"), Of(ThemeColor::ButtonTintSelected));
        EXPECT_EQ(ColorAt("Light/Text"), Of(ThemeColor::TextInverse));
        light->SetIsSelected(false);
    }
    auto* dark = FindNode("Dark")->Get<ButtonDecorator>();
    dark->SetIsEnabled(false);
    EXPECT_FALSE(dark->Button()->Interactable());
    EXPECT_EQ(ColorAt("Dark/Text"), Of(ThemeColor::TextLightDisabled));
    dark->SetIsEnabled(true);
    // The primary button carries inverse text from the start, unlike the secondary one, which gets
    // it by being selected.
    EXPECT_EQ(ColorAt("Dark/Text"), Of(ThemeColor::TextInverse));
}

// The text of a part that is switched off for now must not fall behind.
TEST_F(ThemeTest, InactiveTextsFollowTheirButton) {
    Node* text = FindNode("Light")->Find("Text");
    text->SetActive(false);
    // The text is off at this moment, and nothing is called on it later but SetActive, so the new
    // colour has to reach it now or when it wakes.
    FindNode("Light")->Get<ButtonDecorator>()->SetIsSelected(true);
    text->SetActive(true);
    EXPECT_EQ(ColorAt("Light/Text"), Of(ThemeColor::TextInverse));
}

// A text that comes later is as dark as the others when the button is released, and so is the copy of a selected one.
TEST_F(ThemeTest, TextsTakeTheSideOfTheirButtonWheneverTheyCome) {
    Node* button = FindNode("Light");
    auto* decorator = button->Get<ButtonDecorator>();
    decorator->SetIsSelected(true);
    // Copied while selected, so the copied text carries the turned colour. Releasing the original
    // does not touch the copy, yet its text has to end up dark.
    Node* copy = Node::Copy(button, FindNode("Canvas"));
    copy->SetName("Copy");
    // Put into a button that is already selected. The decorator must not take this colour for one
    // it has turned itself: after the release it has to match its source, Dark/Text, and not
    // Light/Text.
    Node::Copy(FindNode("Dark")->Find("Text"), button)->SetName("Late");
    decorator->SetIsSelected(false);
    Step();
    EXPECT_EQ(ColorAt("Light/Text"), Of(ThemeColor::TextDark));
    EXPECT_EQ(ColorAt("Light/Late"), ColorAt("Dark/Text"));
    EXPECT_EQ(ColorAt("Copy/Text"), Of(ThemeColor::TextDark));
}

TEST_F(ThemeTest, ANewThemeReachesEverything) {
    const Color before = ColorAt("Image");
    EXPECT_EQ(before, Of(ThemeColor::KeyColor).WithAlpha(0.4f));
    DecorationUISetup::Instance()->colorSetup = Resources::Load<ColorSetup>("themes/dark");
    // The flag asks for the new setup to be applied; the colours are read after the next frame.
    DecorationUISetup::Instance()->start = true;
    Step();
    // Needed beside the next check: Of reads the current theme, so that check alone would also
    // pass if nothing had changed.
    EXPECT_NE(ColorAt("Image"), before);
    EXPECT_EQ(ColorAt("Image"), Of(ThemeColor::KeyColor).WithAlpha(0.4f));
    EXPECT_EQ(ColorAt("Light/Text"), Of(ThemeColor::TextDark));
    // The pressed tint is kept in the button's own colour block and is not on the graphic until a
    // press, so it is read from there.
    EXPECT_EQ(FindNode("Light")->Get<Button>()->Colors().pressed, Of(ThemeColor::ButtonTintPressed));
}

TEST_F(ThemeTest, AnImageMayHaveAColourOfItsOwnForAWhile) {
    auto* image = FindNode("Image")->Get<ImageBackgroundColor>();
    image->OverrideColor({1, 0, 0, 0.3f});
    // The override brings its own alpha of 0.3; the opacity of 0.4 from the scene is not applied
    // to it.
    EXPECT_EQ(ColorAt("Image"), Color(1, 0, 0, 0.3f));
    image->RemoveOverrideColor();
    EXPECT_EQ(ColorAt("Image"), Of(ThemeColor::KeyColor).WithAlpha(0.4f));
}

TEST_F(ThemeTest, EverySlotHasItsColour) {
    ColorSetup colors;
    int number = 0;
    // Writes 1, 2, 3 and so on into the red of the fields, in the order the type information lists
    // them, so that a red value tells which field a slot reads. Each field has to be a Color for
    // the cast to hold.
    for (const FieldInfo& field : TypeInfo::Of<ColorSetup>().Fields())
        *static_cast<Color*>(field.address(&colors)) = Color(static_cast<float>(++number), 0, 0);
    // Hands the numbered colours to GetColor without touching the theme in use.
    struct Style : IColorStyle {
        explicit Style(const ColorSetup& setup) : colors(setup) {}
        const ColorSetup& Colors() const override { return colors; }
        ColorSetup colors;
    } style(colors);
    // The numbers are places in the field list. Adding, removing or moving a field of ColorSetup
    // shifts those after it, and this table has to follow.
    const std::pair<ThemeColor, float> slots[] = {
        {ThemeColor::TextLight, 1},           {ThemeColor::TextDarkDisabled, 4},
        {ThemeColor::Background1, 7},         {ThemeColor::ButtonTintNormal, 13},
        {ThemeColor::ButtonTintSelected, 14}, {ThemeColor::Hierarchy_HighlightedText, 21},
        {ThemeColor::TextError, 22},
    };
    for (const auto& [slot, field] : slots) EXPECT_EQ(Decoration::Instance().GetColor(slot, style).r, field);
    EXPECT_EQ(Of(ThemeColor::INVISIBLE), Clear);
    // A number without a slot gives plain red.
    EXPECT_EQ(Of(static_cast<ThemeColor>(99)), Color(1, 0, 0));
}

TEST_F(ThemeTest, RichTextsAreCutBetweenCharactersAndOutsideTags) {
    Node* node = Node::CreateRect("Text", FindNode("Canvas"));
    node->Rect()->SetSizeDelta({120, 45});
    auto* label = node->Add<Label>();
    label->SetRich(true);
    auto* decorator = node->Add<TextDecorator>();
    *static_cast<bool*>(decorator->Type().Field("_truncateText")->address(dynamic_cast<void*>(decorator))) = true;
    // 74 bytes in UTF-8, with five letters of two bytes and two pairs of tags, so a cut by bytes
    // could split a letter or a tag. The box of 120 by 45 is too small for all of it.
    decorator->SetText("Ein <b>großer Muskel</b> für Öffnungen und <i>Übergänge</i> aller Art");
    Step(2, 0.1f);
    EXPECT_TRUE(label->Text().ends_with(".")) << label->Text();
    EXPECT_LT(label->Text().size(), 60u);
    EXPECT_TRUE(IsValidUtf8(label->Text()));
    EXPECT_FALSE(label->IsOverflowing()) << label->Text();
    // A text that fits must come out whole, with nothing kept from the shortening before.
    decorator->SetText("<b>Kurz</b>");
    Step(2, 0.1f);
    EXPECT_EQ(label->Text(), "<b>Kurz</b>");
}

// By the usual formula: 4.5 is what small texts need, 3 what is large or a sign.
TEST_F(ThemeTest, TextsStandOutFromTheirBackgrounds) {
    // The weights apply to linear light, so the colour is converted first. They add up to 1, which
    // makes white 1 and black 0.
    const auto brightness = [](Color color) {
        const Color linear = color.ToLinear();
        return 0.2126f * linear.r + 0.7152f * linear.g + 0.0722f * linear.b;
    };
    const auto contrast = [&](Color a, Color b) {
        // The braces matter: minmax on a list returns values, while the form with two arguments
        // returns references, here to temporaries that would be gone in the next line. Sorting
        // makes the order of the two colours irrelevant. Black and white give 1.05 / 0.05 = 21,
        // equal colours 1.
        const auto [dark, bright] = std::minmax({brightness(a), brightness(b)});
        return (bright + 0.05f) / (dark + 0.05f);
    };
    for (const char* theme : {"themes/light", "themes/dark"}) {
        const auto colors = Resources::Load<ColorSetup>(theme);
        // Asserted rather than expected, as the lines below read through it.
        ASSERT_TRUE(colors);
        for (const Color& back : {colors->backgroundMenuColor, colors->backgroundColor1, colors->backgroundColor2}) {
            EXPECT_GE(contrast(colors->textDarkColor, back), 7) << theme;
            EXPECT_GE(contrast(colors->textLightColor, back), 4.5f) << theme;
            EXPECT_GE(contrast(colors->keyColor, back), 4.5f) << theme;
            EXPECT_GE(contrast(colors->textLightDisabledColor, back), 2) << theme;
        }
        EXPECT_GE(contrast(colors->textInverseColor, colors->ButtonTintSelected), 4.5f) << theme;
        // The light text colour is the background here, with inverse text upon it.
        EXPECT_GE(contrast(colors->textInverseColor, colors->textLightColor), 4.5f) << theme;
        EXPECT_GE(contrast(colors->Hierarchy_DefaultText, colors->Hierarchy_DefaultBackground), 7) << theme;
        EXPECT_GE(contrast(colors->Hierarchy_HighlightedText, colors->Hierarchy_HighlightedBackground), 4.5f) << theme;
    }
}
