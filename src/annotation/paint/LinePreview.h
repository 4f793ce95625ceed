// The rubber band of the screen painter's line tool, with a marker at each end. It lies over the painter's picture.
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/ImageView.h"
#include "engine/ui/Polyline.h"

namespace atlas {

class LinePreview : public engine::Component {
public:
    // In canvas units, from the middle.
    void Show(engine::Vector2 start, engine::Vector2 end, float width, engine::Color color);
    void Hide();

    BOOST_DESCRIBE_CLASS(LinePreview, (engine::Component), (), (),
                         (lineRenderer, previewLineCircleStart, previewLineCircleEnd))

private:
    engine::Ref<engine::Polyline> lineRenderer;
    engine::Ref<engine::ImageView> previewLineCircleStart, previewLineCircleEnd;
};

}  // namespace atlas
