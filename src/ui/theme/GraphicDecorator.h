// Paints a graphic with a colour of the theme.
#pragma once

#include "engine/scene/Component.h"
#include "ui/theme/Decoration.h"

namespace engine {
class Graphic;
}

namespace atlas {

class GraphicDecorator : public engine::Component {
public:
    void Render();
    void OnStart() override { Render(); }

    BOOST_DESCRIBE_CLASS(GraphicDecorator, (engine::Component), (), (), (_graphic, _color, _forceAlwaysThisStyle))

private:
    engine::Ref<engine::Graphic> _graphic;
    ThemeColor _color = ThemeColor::TextLight;
    engine::Ref<IColorStyle> _forceAlwaysThisStyle;
};

}  // namespace atlas
