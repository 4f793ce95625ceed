#include "ui/widgets/EvenTexts.h"

#include "engine/scene/Node.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutItem.h"
#include "engine/ui/RectTransform.h"

namespace atlas {

REGISTER_CLASS(EvenTexts);

void EvenTexts::OnStart() {
    const std::vector<engine::Label*> labels = GetNode()->GetAllBelow<engine::Label>(true);
    _labels.assign(labels.begin(), labels.end());
}

// Equal widths, as long as every text fits into its own.
void EvenTexts::ShareWidth() {
    constexpr float Margins = 8;
    struct Share {
        engine::Node* child;
        float wanted;
    };
    std::vector<Share> shares;
    float width = 0, widest = 0;
    for (const auto& label : _labels) {
        if (!label || !label->IsActiveAndEnabled()) continue;
        engine::Node* child = label->GetNode();
        while (child->Parent() != GetNode()) child = child->Parent();
        shares.push_back({child, label->PreferredWidth() + Margins});
        width += child->Rect()->Width();
        widest = std::max(widest, shares.back().wanted);
    }
    const bool fitsEqual = widest * static_cast<float>(shares.size()) <= width;
    for (const Share& share : shares)
        share.child->GetOrAdd<engine::LayoutItem>()->SetGrowth(fitsEqual ? 1 : share.wanted);
}

void EvenTexts::OnLateUpdate() {
    if (_sharesWidth) ShareWidth();
    float size = engine::Infinity;
    for (const auto& label : _labels)
        if (label && label->MayShrink() && label->IsActiveAndEnabled() && !label->Text().empty())
            size = std::min(size, label->FittingSize());
    for (const auto& label : _labels)
        if (label && label->MayShrink()) label->SetLargestFontSize(size);
}

}  // namespace atlas
