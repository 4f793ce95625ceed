/*
 * Picks the card's width in each late update by the label's length: 400 UTF-16 units keep the
 * usual width, 401 take _width.
 */
#include "ui/dialogs/WidenForLongText.h"

#include "engine/base/Text.h"
#include "engine/ui/RectTransform.h"

namespace atlas {

REGISTER_CLASS(WidenForLongText);

void WidenForLongText::OnLateUpdate() {
    constexpr std::size_t LongText = 400;  // characters
    engine::RectTransform& card = *GetNode()->Rect();
    // Taken once, before the first widening, or the wide width would become the usual one.
    if (!_usualWidth) _usualWidth = card.SizeDelta().x;
    const float width = engine::Utf16Length(_label->Text()) > LongText ? _width : *_usualWidth;
    if (width != card.SizeDelta().x) card.SetSizeDelta({width, card.SizeDelta().y});
}

}  // namespace atlas
