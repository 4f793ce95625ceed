/*
 * Lays the points of a line renderer anew along a sine curve at each update.
 */
#include "annotation/labels/TextLabelLineConnectors.h"

#include "engine/app/Clock.h"
#include "engine/render/LineRenderer.h"
#include "engine/scene/Node.h"

namespace atlas {

REGISTER_CLASS(TextLabelLineConnectors);

void TextLabelLineConnectors::OnStart() {
    _line = GetNode()->Add<engine::LineRenderer>();
    _line->SetColors(c1, c2);
    _line->SetWidths(0.2f, 0.2f);
}

void TextLabelLineConnectors::OnUpdate() {
    for (int i = 0; _line && i < lengthOfLineRenderer; ++i) {
        const auto step = static_cast<float>(i);
        // Points stand 0.5 apart, so 20 of them span 9.5; the growing time moves the wave towards
        // smaller x.
        _line->SetPoint(i, {0.5f * step, std::sin(engine::Clock::Time() + step), 0});
    }
}

}  // namespace atlas
