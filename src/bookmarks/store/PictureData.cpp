#include "bookmarks/store/PictureData.h"

#include <fstream>

namespace atlas {

// No text in the file can hold the beginning of such a list, since its quotes would be escaped. A file that is laid out
// otherwise comes as it is.
std::string PictureData::ReadWithout(const engine::Path& path, bool& hasPixels) {
    constexpr std::string_view Beginning = "\"imageData\":[";
    std::ifstream file(path, std::ios::binary);
    if (!file || file.peek() == '\0') return engine::Files::ReadText(path);
    std::string text, chunk(1 << 20, '\0');
    bool isInPixels = false;
    while (file.read(chunk.data(), static_cast<std::streamsize>(chunk.size())), file.gcount() > 0) {
        std::string_view rest(chunk.data(), static_cast<std::size_t>(file.gcount()));
        while (!rest.empty()) {
            if (isInPixels) {
                const std::size_t end = std::min(rest.find(']'), rest.size());
                hasPixels = hasPixels || end > 0;
                rest.remove_prefix(end);
                isInPixels = rest.empty();
                continue;
            }
            const std::size_t before = text.size();
            text += rest;
            // It may have begun in the chunk before.
            const std::size_t found = text.find(Beginning, before - std::min(before, Beginning.size() - 1));
            if (found == std::string::npos) break;
            isInPixels = true;
            text.resize(found + Beginning.size());
            rest.remove_prefix(text.size() - before);
        }
    }
    return text;
}

Bookmark PictureData::Decoded(Bookmark bookmark) {
    for (Bookmark::InsertImageState& picture : bookmark.insertImageStates) {
        const auto image = std::make_shared<const std::optional<engine::Image>>(picture.GetImage());
        picture.imageData.reset();
        if (*image) picture.source = [image] { return **image; };
    }
    return bookmark;
}

void PictureData::LeaveInFile(Bookmark& bookmark) {
    for (Bookmark::InsertImageState& picture : bookmark.insertImageStates) {
        if (!picture.HasImage()) continue;
        picture.imageData.reset();
        picture.source = nullptr;
        bookmark.arePicturesInFile = true;
    }
}

}  // namespace atlas
