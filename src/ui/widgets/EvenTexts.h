// Gives the texts below its node that may shrink one size: the largest at which each of those that are shown fits into
// its place.
#pragma once

#include <map>
#include <vector>

#include "engine/scene/Component.h"

namespace engine {
class GridGroup;
class Label;
}  // namespace engine

namespace atlas {

class EvenTexts : public engine::Component {
public:
    void OnLateUpdate() override { Arrange(); }
    void Arrange();  // at once, also while the row is away

    BOOST_DESCRIBE_CLASS(EvenTexts, (engine::Component), (), (), (_sharesWidth, _widens))

private:
    engine::Node* ChildOf(const engine::Label& label) const;
    engine::Node* TileOf(const engine::Label& label) const;
    bool IsShown(const engine::Label& label) const;  // whenever the row is
    void ShareWidth();
    void ShareColumns(engine::GridGroup& grid) const;
    void Widen();

    bool _sharesWidth =
        false;  // in a stretched row or grid: where equal widths are too narrow, the longer its text, the wider a child
    bool _widens = false;  // in a row that scrolls, or holds one that does: a tile is as wide as its longest word needs
    std::map<const engine::Label*, float> _authoredWidths;
    std::vector<engine::Ref<engine::Label>> _labels;
};

}  // namespace atlas
