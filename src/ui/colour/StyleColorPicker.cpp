/*
 * Shows six theme colours on buttons and lets the user replace each through the shared
 * ColorPicker. The table Entries ties a button to its theme slot and caption, and both OnStart and
 * Decorate walk it. A finished choice is written into Decoration, which decorates everything anew,
 * and then the buttons here are repainted to match.
 */
#include "ui/colour/StyleColorPicker.h"

#include "common/Utils3D.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Animator.h"
#include "engine/ui/ImageView.h"
#include "engine/ui/Label.h"
#include "ui/colour/ColorPicker.h"
#include "ui/theme/ButtonDecorator.h"

namespace atlas {

REGISTER_CLASS(StyleColorPicker);

struct StyleColorPicker::Entry {
    // A pointer to a member, since the static table serves every instance; this->*button yields
    // the button of the one at hand.
    engine::Ref<engine::Button> StyleColorPicker::*button;
    ThemeColor slot;
    std::string_view name;
};

// A further colour needs a row here, a button field and its entry in the class description.
const StyleColorPicker::Entry StyleColorPicker::Entries[] = {
    {&StyleColorPicker::_textLightColorButton, ThemeColor::TextLight, "TEXT LIGHT"},
    {&StyleColorPicker::_textDarkColorButton, ThemeColor::TextDark, "TEXT DARK"},
    {&StyleColorPicker::_textInverseColorButton, ThemeColor::TextInverse, "TEXT INVERSE"},
    {&StyleColorPicker::_menuBackgroundColorButton, ThemeColor::BackgroundMenu, "BG MENU"},
    {&StyleColorPicker::_background1ColorButton, ThemeColor::Background1, "BG 1"},
    {&StyleColorPicker::_background2ColorButton, ThemeColor::Background2, "BG 2"},
};

StyleColorPicker* StyleColorPicker::Instance() {
    auto* picker = engine::FindFirst<StyleColorPicker>(true);
    if (!picker) engine::LogError("There is no StyleColorPicker in the scene");
    return picker;
}

// Paints the buttons before it connects them. Buttons that are not assigned are skipped.
void StyleColorPicker::OnStart() {
    Decorate();
    for (const Entry& entry : Entries)
        if (engine::Button* button = this->*entry.button)
            button->OnClick.Add(this, [this, slot = entry.slot] { ButtonPressed(slot); });
}

void StyleColorPicker::Decorate() {
    for (const Entry& entry : Entries) {
        const engine::Button* button = this->*entry.button;
        if (!button) continue;
        // Read from the live theme each time, so calling Decorate again is enough to catch up with
        // a change.
        const engine::Color color = Decoration::Instance().GetColor(entry.slot);
        if (auto* image = button->Get<engine::ImageView>()) image->SetColor(color);
        auto* label = button->GetNode()->GetBelow<engine::Label>(true);
        if (label)
            label->SetText(engine::Format("{0} rgb({1},{2},{3}) #{4}", entry.name, color.r * 255, color.g * 255,
                                          color.b * 255, Utils3D::ColorToHex(color.To32())));
    }
}

void StyleColorPicker::ButtonPressed(ThemeColor themeColor) {
    ColorPicker* picker = ColorPicker::Instance();
    if (!picker) return;
    // The callback captures the slot but not this, because the shared picker may keep it longer
    // than this object lives. It therefore looks up the StyleColorPicker again when the colour is
    // chosen.
    picker->Show(Decoration::Instance().GetColor(themeColor), [themeColor](engine::Color color) {
        Decoration::Instance().SetColor(themeColor, color);
        Decoration::Instance().DecorateAll();
        if (auto* open = engine::FindFirst<StyleColorPicker>(true)) open->Decorate();
    });
}

void StyleColorPicker::SetDisplayed(bool displayed) {
    if (auto* animator = Get<engine::Animator>()) animator->SetBool("isDisplayed", displayed);
    if (auto* button = Get<ButtonDecorator>()) button->SetIsSelected(displayed);
}

void StyleColorPicker::OnMenuButtonClick() {
    const auto* animator = Get<engine::Animator>();
    // The animator's flag is the only record of whether the panel is displayed. Without an
    // animator it counts as hidden, so each click then asks to display it.
    SetDisplayed(!animator || !animator->GetBool("isDisplayed"));
}

}  // namespace atlas
