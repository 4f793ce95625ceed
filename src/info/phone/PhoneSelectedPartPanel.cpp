/*
 * Collects the choice of a part from several pages and shows it in one of several designs. Each
 * listener ends in the private Decorate, which fills the design for its kind and then refreshes
 * the panel. Two flags decide whether it is seen: Show and Close set the one, Decorate the other.
 * A part chosen while the panel is closed is thus kept, and appears with the next Show.
 */
#include "info/phone/PhoneSelectedPartPanel.h"

#include "engine/ui/ImageView.h"
#include "engine/ui/Label.h"
#include "info/InfoPanelContentController.h"
#include "pages/IPartChoices.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(PhoneSelectedPartPanel);

void PhoneSelectedPartPanel::Initialize(const InfoPanelContentController& pages) {
    using enum InfoPanelContentType;
    if (ISkeletalPartsPage* parts = pages.PartsPage())
        parts->OnPartSelectionChange.Add(this, [this](const SkeletalPartPtr& part) { Decorate(part); });
    for (const InfoPanelContentType page : engine::EnumValues<InfoPanelContentType>()) {
        // A page may have no node, or no choices below it; such pages are passed over.
        const engine::Node* node = pages.NodeOfPage(page);
        IPartChoices* choices = node ? node->GetBelow<IPartChoices>(true) : nullptr;
        if (!choices) continue;
        const Kind kind = page == IO ? Kind::OfBone : Kind::OfGroup;
        choices->OnPartSelectionChange.Add(
            this, [this, kind](const std::string& title, const std::string& latin, engine::Color color) {
                Decorate(title, latin, color, kind);
            });
    }
}

void PhoneSelectedPartPanel::Show() {
    _canShow = true;
    Refresh();
}

void PhoneSelectedPartPanel::Close() {
    _canShow = false;
    Refresh();
}

void PhoneSelectedPartPanel::Decorate(const SkeletalPartPtr& skeletalPart) {
    // Two empty names mean no part, which hides every design and the panel.
    if (!skeletalPart) return Decorate("", "", engine::Clear, Kind::OfBone);
    // As the list has it: DecoratedLatin would keep the name from before an administrator's edit.
    const std::string latin = AbstractObjectContent::GetDecorated(skeletalPart->GetLatin());
    Decorate(skeletalPart->DecoratedName(), latin, skeletalPart->GetColor(), Kind::OfBone);
}

void PhoneSelectedPartPanel::Decorate(const std::string& title, const std::string& latin, engine::Color color,
                                      Kind kind) {
    _hasPart = !title.empty() || !latin.empty();
    // The kind is the index, so _designs needs an entry for each kind; at() throws if one is
    // missing. OfGroup is 1 and picks the second design.
    const Design& chosen = _designs.at(static_cast<std::size_t>(kind));
    // Compared by address, so exactly the chosen entry stays active, and none does without a part.
    for (const Design& design : _designs) SetActive(design.Go, _hasPart && &design == &chosen);
    SetText(chosen.PartName, title);
    SetText(chosen.LatinPartName, latin);
    chosen.ModelObjectColor->SetColor(color);
    Refresh();
}

}  // namespace atlas
