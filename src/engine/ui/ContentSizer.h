// Makes its own rect as large as its content: the children of a layout group, or a text. With it, scroll contents grow.
#pragma once

#include "engine/ui/Layout.h"

namespace engine {

class ContentSizer final : public Component {
public:
    void Fit(Axis axis);  // for the layout

    BOOST_DESCRIBE_CLASS(ContentSizer, (Component), (), (), (_fitWidth, _fitHeight))

private:
    bool _fitWidth = false;
    bool _fitHeight = true;
};

}  // namespace engine
