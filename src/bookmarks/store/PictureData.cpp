/*
 * Keeps the pixels of pictures out of memory or turns them into images. A file is read in chunks,
 * and the lists of pixels are dropped on the way, so that the whole text never has to be held. The
 * other functions work on bookmarks already loaded.
 */
#include "bookmarks/store/PictureData.h"

#include <fstream>

namespace atlas {

// No text in the file can hold the beginning of such a list, since its quotes would be escaped. A file that is laid out
// otherwise comes as it is.
std::string PictureData::ReadWithout(const engine::Path& path, bool& hasPixels) {
    // Has 13 characters, so up to 12 at the end of a chunk are held back: a chunk that ends in
    // "imageDa is joined with the next before it is searched.
    constexpr std::string_view Beginning = "\"imageData\":[";
    std::ifstream file(path, std::ios::binary);
    if (!file || file.peek() == '\0') return engine::Files::ReadText(path);
    std::string text, chunk(1 << 20, '\0'), undecided;
    bool isInPixels = false;
    // The last read usually comes up short and fails, but its bytes still count, hence the test of
    // gcount.
    while (file.read(chunk.data(), static_cast<std::streamsize>(chunk.size())), file.gcount() > 0) {
        undecided.append(chunk, 0, static_cast<std::size_t>(file.gcount()));
        std::string_view rest = undecided;
        while (!rest.empty()) {
            if (isInPixels) {
                const std::size_t end = std::min(rest.find(']'), rest.size());
                // Is only ever set, so the caller starts it as false. An empty list leaves it
                // alone.
                hasPixels = hasPixels || end > 0;
                rest.remove_prefix(end);
                isInPixels = rest.empty();
                continue;
            }
            const std::size_t found = rest.find(Beginning);
            isInPixels = found != std::string_view::npos;
            if (!isInPixels) break;
            text += rest.substr(0, found + Beginning.size());
            rest.remove_prefix(found + Beginning.size());
        }
        // Its last letters may begin such a list.
        const std::size_t decided = rest.size() - std::min(rest.size(), Beginning.size() - 1);
        text += rest.substr(0, decided);
        undecided = std::string(rest.substr(decided));
    }
    return text + undecided;
}

Bookmark PictureData::Decoded(Bookmark bookmark) {
    for (Bookmark::InsertImageState& picture : bookmark.insertImageStates) {
        // Decoded once and shared by the copies of the source.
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
