// Records and files of ePosters for tests.
#pragma once

#include <sys/resource.h>

#include <csignal>

#include "bookmarks/store/BookmarkDatabase.h"
#include "engine/base/Random.h"

inline atlas::BookmarkDatabase& Store() { return atlas::BookmarkDatabase::Instance(); }
inline engine::Path UserFolder() { return engine::Files::DataFolder() / "Custom Bookmarks"; }

// The random ID keeps records with equal names apart. With the ID number left at 0, the store
// picks one while saving.
inline atlas::Bookmark Named(std::string name, int id = 0) {
    atlas::Bookmark bookmark;
    bookmark.name = std::move(name);
    bookmark.id = id;
    bookmark.uniqueID = atlas::SerializableGuid{engine::Random::Guid()};
    return bookmark;
}

// As a file from a colleague arrives.
inline void Put(std::string_view file, std::string_view content) {
    // Taking the parent of the whole path also makes "Previews" for a file such as
    // "Previews/1.preview".
    engine::Files::MakeFolder((UserFolder() / file).parent_path());
    engine::Files::Write(UserFolder() / file, content);
}
// The ending picks the form: "7.bookmark" gets the old binary one, "7.bookmarkx" gets JSON. For
// JSON under the old ending, pass the text itself.
inline void Put(std::string_view file, const atlas::Bookmark& bookmark) {
    const engine::Bytes binary = ToBookmarkObjectFile(bookmark);
    Put(file, file.ends_with(".bookmark") ? std::string(binary.begin(), binary.end()) : ToBookmarkJson(bookmark));
}

// With a small preview.
inline atlas::BookmarkPtr Saved(atlas::Bookmark bookmark) {
    const engine::Image preview(4, 4, engine::Color32{200, 80, 60, 255});
    auto saved = std::make_shared<atlas::Bookmark>(std::move(bookmark));
    Store().Save(saved, &preview);
    return saved;
}

inline std::vector<std::string> NamesOf(const atlas::BookmarkList& bookmarks) {
    std::vector<std::string> names;
    for (const atlas::BookmarkPtr& bookmark : bookmarks) names.push_back(bookmark->name.value_or(""));
    return names;
}

// Sorted, because a directory is walked in no fixed order and the tests compare whole lists. Links
// to files are listed too, and a missing folder throws.
inline std::vector<std::string> FilesIn(const engine::Path& folder) {
    std::vector<std::string> files;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
        if (!entry.is_directory()) files.push_back(entry.path().lexically_relative(folder).string());
    std::ranges::sort(files);
    return files;
}

// While it lives, every write breaks off where its file reaches this size.
class FullDisk {
public:
    explicit FullDisk(rlim_t bytes) {
        getrlimit(RLIMIT_FSIZE, &_before);
        const rlimit limit{bytes, _before.rlim_max};
        // A write past the limit raises SIGXFSZ, which would end the process. Once it is ignored,
        // the write just fails, so this has to come before the limit.
        std::signal(SIGXFSZ, SIG_IGN);
        // Only the soft limit is lowered; the hard one stays, so the destructor may raise it
        // again. The limit counts for each file by itself and for the whole process.
        setrlimit(RLIMIT_FSIZE, &limit);
    }
    ~FullDisk() { setrlimit(RLIMIT_FSIZE, &_before); }

private:
    rlimit _before{};
};
