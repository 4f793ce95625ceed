/*
 * Draws one straight line with a marker image at each end; a further Show overwrites its points,
 * width, colour and marker places, and Hide switches the whole node off.
 */
#include "annotation/paint/LinePreview.h"

namespace atlas {

using engine::Vector2;

REGISTER_CLASS(LinePreview);

void LinePreview::Show(Vector2 start, Vector2 end, float width, engine::Color color) {
    GetNode()->SetActive(true);
    lineRenderer->SetPoints({start, end});
    lineRenderer->SetLineWidth(width);
    lineRenderer->SetColor(color);
    const auto mark = [&](engine::ImageView& marker, Vector2 place) {
        marker.SetColor(color);
        marker.Rect()->SetAnchoredPosition(place);
        // The markers grow with the line: a width of 10 gives them a scale of 8.
        marker.GetNode()->SetLocalScale(engine::Vector3(width * 0.8f));
    };
    mark(*previewLineCircleStart, start);
    mark(*previewLineCircleEnd, end);
}

void LinePreview::Hide() { GetNode()->SetActive(false); }

}  // namespace atlas
