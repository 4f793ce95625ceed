// Makes its own rect as large as its content: the children of a layout group, or a text. With it, scroll contents grow.
#pragma once

#include "engine/ui/Layout.h"

namespace engine {

class ContentSizer final : public Component, public ILayoutController {
public:
    bool FitsWidth() const { return _fitWidth; }
    void SetFitsWidth(bool fits);
    bool FitsHeight() const { return _fitHeight; }
    void SetFitsHeight(bool fits);

    void OnEnabled() override;
    void OnRectSizeChanged() override;
    void Arrange(Axis axis) override;
    float ContentSize(Axis) const override { return -1; }

    BOOST_DESCRIBE_CLASS(ContentSizer, (Component), (), (), (_fitWidth, _fitHeight))

private:
    bool _fitWidth = false;
    bool _fitHeight = true;
};

}  // namespace engine
