#include "ui/widgets/EvenTexts.h"

#include "engine/scene/Node.h"
#include "engine/ui/Label.h"
#include "engine/ui/LayoutItem.h"

namespace atlas {

REGISTER_CLASS(EvenTexts);

void EvenTexts::OnStart() {
    const std::vector<engine::Label*> labels = GetNode()->GetAllBelow<engine::Label>(true);
    _labels.assign(labels.begin(), labels.end());
}

void EvenTexts::ShareWidth() {
    constexpr float Margins = 8;
    for (const auto& label : _labels) {
        if (!label) continue;
        engine::Node* child = label->GetNode();
        while (child->Parent() != GetNode()) child = child->Parent();
        child->GetOrAdd<engine::LayoutItem>()->SetGrowth(label->PreferredWidth() + Margins);
    }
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
