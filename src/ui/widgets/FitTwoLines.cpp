/*
 * Works in two passes: the first gives the text its full height up to 44, the second shrinks that
 * to what the layout used.
 */
#include "ui/widgets/FitTwoLines.h"

#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"

namespace atlas {

void FitTwoLines(const engine::Label& label) {
    constexpr float MostHeight = 44;
    engine::RectTransform& rect = *label.GetNode()->Rect();
    rect.SetHeight(std::min(std::ceil(label.HeightOf(label.Text(), rect.Width())), MostHeight));
    rect.SetHeight(std::ceil(label.Layout().Size().y));  // with those, one line may do
}

}  // namespace atlas
