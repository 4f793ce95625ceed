/*
 * Asks for a picture file, decodes it on a worker and gives the result to a view on the main
 * thread. Both ways of asking check for file dialogs first and share one answer handler, which
 * starts the loading. FinishedLoadingImage is the signal that a pick is over, also after a
 * cancelled dialog or an unreadable file, and the owner relies on it to stop waiting.
 */
#include "annotation/pictures/ImageFileBrowsingHelper.h"

#include "annotation/pictures/InsertImageView.h"
#include "annotation/pictures/UprightImage.h"
#include "common/LocalizationManager.h"
#include "engine/base/Async.h"
#include "engine/base/Log.h"
#include "engine/io/Files.h"
#include "ui/dialogs/ModalDialogPanel.h"

namespace atlas {

using engine::Desktop;
using engine::Image;

REGISTER_CLASS(ImageFileBrowsingHelper);

namespace {

// None for a file that is no picture, or too large to hold.
std::optional<Image> ReadPicture(const engine::Path& path) {
    constexpr std::int64_t LargestFile = 256 << 20;
    try {
        // The limit is 268,435,456 bytes, and it is checked before reading so that a huge file
        // does not fill the memory first.
        if (engine::Files::Size(path) > LargestFile) return std::nullopt;
        return DecodeUpright(engine::Files::ReadBytes(path));
    } catch (const std::exception&) {
        // A file that is missing, locked or damaged ends here too, and the caller gets the same
        // answer as for one that is too large.
        return std::nullopt;
    }
}

void TellThatItIsNoPicture(const engine::Path& path) {
    engine::LogError("Couldn't load texture from " + path.string());
    // The English text stands in when there is no translation. The user sees the file name alone,
    // while the log has the whole path.
    const std::string text =
        LocalizationManager::Instance()
            .Get("Image_NoPicture")
            .value_or("The file {0} cannot be shown as a picture. Please choose a PNG or JPEG file.");
    ModalDialogPanel::Instance()->ShowMessage(engine::Format(text, path.filename().string()));
}

}  // namespace

void ImageFileBrowsingHelper::LoadImageFromFile(InsertImageView& imageView) {
    if (!CanAsk()) return;
    Desktop::PickPicture(this, Localized("Image_SelectPng"), Localized("Image_Files"), LoadingInto(imageView));
    engine::LogInfo("Load image from file Permission result: Granted");  // what the user picks may be read
}

void ImageFileBrowsingHelper::BrowseForImage(InsertImageView& imageView) {
    if (!CanAsk()) return;
    Desktop::OpenFile(this, Localized("Image_LoadFile"), {{Localized("Image_Files"), {"jpg", "jpeg", "png"}}},
                      LoadingInto(imageView));
}

// Reports the end of the pick itself when it answers no, so the callers just return.
bool ImageFileBrowsingHelper::CanAsk() {
    if (Desktop::HasFileDialogs()) return true;
    ModalDialogPanel::Instance()->ShowMessage(Localized("Image_NoFileDialog"));
    Finish();
    return false;
}

Desktop::PathAnswer ImageFileBrowsingHelper::LoadingInto(InsertImageView& imageView) {
    // The view is held by a Ref, because the user may delete the picture before the answer comes.
    return [this, view = engine::Ref(&imageView)](const std::optional<engine::Path>& path) {
        if (path)
            LoadingImage(*path, view);
        else if (!Desktop::IsPickingPicture())  // or that one will finish
            Finish();
    };
}

void ImageFileBrowsingHelper::LoadingImage(const engine::Path& filePath, engine::Ref<InsertImageView> imageView) {
    // Refs belong to the main thread, so the worker only hands on what waits there.
    const auto loading = std::make_shared<engine::AsyncResult<std::optional<Image>>>();
    // The callback gets a plain pointer to the result. A shared one would make the result own
    // itself through its callback and keep it from being freed.
    loading->WhenDone([self = engine::Ref(this), imageView, filePath, result = loading.get()] {
        std::optional<Image> image = result->TakeResult();
        if (!image) TellThatItIsNoPicture(filePath);
        if (image && imageView) imageView->SetPickedImage(std::move(*image));
        if (self) self->Finish();
    });
    engine::Background::Run([loading, filePath]() -> engine::Background::Delivery {
        // The picture is read while this inner function is being made, on the worker; what is
        // handed back merely passes it on.
        return [loading, image = ReadPicture(filePath)]() mutable { loading->FinishWith(std::move(image)); };
    });
}

void ImageFileBrowsingHelper::Finish() const {
    if (FinishedLoadingImage) FinishedLoadingImage();
}

}  // namespace atlas
