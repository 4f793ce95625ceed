// Lets the user pick a picture file, and reads it in the background into a view.
#pragma once

#include <functional>

#include "engine/io/Desktop.h"
#include "engine/scene/Component.h"

namespace atlas {

class InsertImageView;

class ImageFileBrowsingHelper : public engine::Component {
public:
    // Once for every pick, however it ends.
    std::function<void()> FinishedLoadingImage;

    void LoadImageFromFile(InsertImageView& imageView);  // by the picker of pictures
    void BrowseForImage(InsertImageView& imageView);     // by a plain file dialog

    BOOST_DESCRIBE_CLASS(ImageFileBrowsingHelper, (engine::Component), (), (), ())

private:
    bool CanAsk();
    engine::Desktop::PathAnswer LoadingInto(InsertImageView& imageView);
    void LoadingImage(const engine::Path& filePath, engine::Ref<InsertImageView> imageView);
    void Finish() const;
};

}  // namespace atlas
