// The picture of an ePoster: covers its rect, cropped and never stretched, with round corners. Nothing without one.
#pragma once

#include "bookmarks/editing/EPosterPreviewLoader.h"
#include "engine/ui/RawImageView.h"

namespace atlas {

class PreviewView : public engine::RawImageView {
public:
    // Both take the place of what is shown or awaited. A picture fades in, unless it was at hand.
    void Load(std::string location);
    void Show(EPosterPreviewLoader::Preview picture, bool fadesIn = false);

    void Draw(const Paint& paint) override;

    BOOST_DESCRIBE_CLASS(PreviewView, (engine::RawImageView), (), (), (_topRadius, _bottomRadius))

private:
    float _topRadius = 0;
    float _bottomRadius = 0;
    int _loading = EPosterPreviewLoader::NoRequest;
};

}  // namespace atlas
