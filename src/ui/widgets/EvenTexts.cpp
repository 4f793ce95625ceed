#include "ui/widgets/EvenTexts.h"

#include "engine/base/Text.h"
#include "engine/scene/Node.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/LayoutItem.h"
#include "engine/ui/RectTransform.h"

namespace atlas {

REGISTER_CLASS(EvenTexts);

namespace {

constexpr float Margins = 8;  // on both sides of a text together

// Of the longest one: a text may take a line for each, and for each part of one with hyphens.
float WidthOfWords(const engine::Label& label) {
    return label.SizeOf(engine::Replace(engine::Replace(label.Text(), " ", "\n"), "-", "-\n")).x;
}

}  // namespace

// The child of the node that the label stands in.
engine::Node* EvenTexts::ChildOf(const engine::Label& label) const {
    engine::Node* child = label.GetNode();
    while (child->Parent() != GetNode()) child = child->Parent();
    return child;
}

// What a row arranges: such a child, or one of a row further in.
engine::Node* EvenTexts::TileOf(const engine::Label& label) const {
    engine::Node* tile = label.GetNode();
    while (tile->Parent() != GetNode() && !tile->Parent()->Get<engine::LayoutGroup>()) tile = tile->Parent();
    return tile;
}

bool EvenTexts::IsShown(const engine::Label& label) const {
    const engine::Node* node = label.GetNode();
    while (node != GetNode() && node->ActiveSelf()) node = node->Parent();
    return node == GetNode() && label.Enabled();
}

// A column is as wide as its longest word needs.
void EvenTexts::ShareColumns(engine::GridGroup& grid) const {
    const auto columns = static_cast<std::size_t>(grid.Columns());
    std::vector<float> needed(columns, Margins);
    std::size_t place = 0;
    for (const engine::Node* child : GetNode()->Children()) {
        if (!child->ActiveSelf()) continue;
        float& width = needed[place++ % columns];
        if (const auto* label = child->GetBelow<engine::Label>(true))
            width = std::max(width, WidthOfWords(*label) + Margins);
    }
    const float equal = GetNode()->Rect()->Width() / static_cast<float>(columns);
    grid.SetColumnShares(std::ranges::max(needed) > equal ? needed : std::vector<float>());
}

// Equal widths, as long as every text fits into its own.
void EvenTexts::ShareWidth() {
    if (auto* grid = GetNode()->Get<engine::GridGroup>()) return ShareColumns(*grid);
    float count = 0, width = 0, widest = 0;  // of those that are shown
    for (const auto& label : _labels) {
        if (!label || !IsShown(*label)) continue;
        ++count;
        width += ChildOf(*label)->Rect()->Width();
        widest = std::max(widest, WidthOfWords(*label) + Margins);
    }
    const bool fitsEqual = count > 0 && widest * count <= width;
    for (const auto& label : _labels)
        if (label)
            ChildOf(*label)->GetOrAdd<engine::LayoutItem>()->SetGrowth(fitsEqual ? 1 : WidthOfWords(*label) + Margins);
}

void EvenTexts::Widen() {
    for (const auto& label : _labels) {
        if (!label) continue;
        engine::RectTransform* tile = TileOf(*label)->Rect();
        const float authored = _authoredWidths.try_emplace(label.Get(), tile->Width()).first->second;
        tile->SetWidth(std::max(authored, WidthOfWords(*label) + Margins));
    }
}

void EvenTexts::Arrange() {
    if (_labels.empty()) {
        const std::vector<engine::Label*> labels = GetNode()->GetAllBelow<engine::Label>(true);
        _labels.assign(labels.begin(), labels.end());
    }
    if (_sharesWidth) ShareWidth();
    if (_widens) Widen();
    float size = engine::Infinity;
    for (const auto& label : _labels)
        if (label && label->MayShrink() && IsShown(*label) && !label->Text().empty())
            size = std::min(size, label->FittingSize());
    for (const auto& label : _labels)
        if (label && label->MayShrink()) label->SetLargestFontSize(size);
}

}  // namespace atlas
