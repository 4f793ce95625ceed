// The theme as the scene authors it. A change of the visual style puts its colours in here before it has everything
// decorated anew.
#pragma once

#include <memory>
#include <vector>

#include "engine/scene/Component.h"
#include "ui/theme/Decoration.h"

namespace atlas {

class DecorationUISetup : public engine::Component {
public:
    static DecorationUISetup* Instance();  // null without one in the scene
    // Those of the scene, else of the light theme.
    static const ColorSetup& PresentColors();

    std::shared_ptr<ColorSetup> colorSetup;  // "themes/dark"
    std::shared_ptr<engine::TextStyleSheet> richTextStyleSheet;
    engine::Ref<engine::Camera> backgroundCamera;  // its clear colour follows Background1
    bool start = true;                             // decorates everything in the next frame

    // The buttons of the menus.
    ThemeColor MB_NormalBackground = ThemeColor::INVISIBLE;
    ThemeColor MB_NormalColor = ThemeColor::TextLight;
    ThemeColor MB_HighlightedBackground = ThemeColor::INVISIBLE;
    ThemeColor MB_HighlightedColor = ThemeColor::TextDark;
    ThemeColor MB_SelectedBackground = ThemeColor::TextLight;
    ThemeColor MB_SelectedColor = ThemeColor::TextInverse;

    // What the annotation tools offer.
    std::vector<engine::Color> ColorPalette{{1, 0, 0},          {0, 0, 0}, {0, 0, 1},
                                            {0.5f, 0.5f, 0.5f}, {0, 1, 0}, {1, 235 / 255.0f, 4 / 255.0f},
                                            {1, 0, 1},          {1, 1, 1}, {0.5f, 0, 0.5f}};

    void OnUpdate() override;

    BOOST_DESCRIBE_CLASS(DecorationUISetup, (engine::Component),
                         (colorSetup, richTextStyleSheet, backgroundCamera, start, MB_NormalBackground, MB_NormalColor,
                          MB_HighlightedBackground, MB_HighlightedColor, MB_SelectedBackground, MB_SelectedColor,
                          ColorPalette),
                         (), ())
};

}  // namespace atlas
