/*
 * Creation, a new key and a call through ILocalizable all end in Localize(), which looks the key
 * up afresh. Registration lasts from creation to destruction, so a disabled component stays
 * registered too.
 */
#include "ui/theme/TextLocalizer.h"

#include "engine/ui/Label.h"

namespace atlas {

REGISTER_CLASS(TextLocalizer);

void TextLocalizer::OnCreated() {
    LocalizationManager::Instance().RegisterLocalizable(this);
    Localize();
}

void TextLocalizer::OnDestroyed() { LocalizationManager::Instance().UnregisterLocalizable(this); }

void TextLocalizer::Localize(std::string_view key) {
    _localizationTextKey = key;
    Localize();
}

void TextLocalizer::Localize() {
    if (auto* label = Get<engine::Label>())
        label->SetText(LocalizationManager::Instance().Get(_localizationTextKey).value_or(""));
}

}  // namespace atlas
