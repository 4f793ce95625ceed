// The picture of an ePoster: fills its rect with round corners, never stretched. Cropped only when it has another shape
// and its edges could not go on unseen. Nothing without one.
#pragma once

#include "bookmarks/editing/EPosterPreviewLoader.h"
#include "engine/ui/RawImageView.h"

namespace atlas {

struct Bookmark;

class PreviewView : public engine::RawImageView {
public:
    // Both take the place of what is shown or awaited. A picture fades in, unless it was at hand.
    void Load(const Bookmark& bookmark);
    void Show(EPosterPreviewLoader::Preview picture, bool fadesIn = false);

    void Draw(const Paint& paint) override;

    BOOST_DESCRIBE_CLASS(PreviewView, (engine::RawImageView), (), (), (_topRadius, _bottomRadius))

private:
    void DrawRounded(const Paint& paint, engine::Vector2 uvPerUnit);

    // Nothing but background stands there.
    bool _hasPlainSides = false;
    bool _hasPlainEnds = false;
    float _topRadius = 0;
    float _bottomRadius = 0;
    int _loading = EPosterPreviewLoader::NoRequest;
};

}  // namespace atlas
