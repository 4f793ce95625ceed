/*
 * Fills the label on its own node with the words for _key; without words the authored text stays.
 */
#include "shell/start/EarlyText.h"

#include "common/InterfaceWords.h"
#include "engine/ui/Label.h"

namespace atlas {

REGISTER_CLASS(EarlyText);

void EarlyText::OnCreated() {
    const std::string text = InterfaceWords::Instance().Get(_key);
    if (auto* label = GetNode()->Get<engine::Label>(); label && !text.empty()) label->SetText(text);
}

}  // namespace atlas
