// One of the program's own icons by name: a line drawing from `assets/icons/`, crisp at every size, in the graphic's
// colour.
#pragma once

#include <string>
#include <string_view>

#include "engine/ui/Graphic.h"

namespace engine {

class IconView : public Graphic {
public:
    void SetIcon(std::string_view name);

    void Draw(const Paint& paint) override;

    BOOST_DESCRIBE_CLASS(IconView, (Graphic), (SetIcon), (), (_icon))

private:
    std::string _icon;  // "search"; as large as the rect allows
};

}  // namespace engine
