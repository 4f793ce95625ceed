// The two places that bookmarks come from: the user's folder on the disk, and the collection among the resources.
#pragma once

#include "common/saved/Bookmark.h"
#include "engine/io/Files.h"

namespace atlas {

using BookmarkPtr = std::shared_ptr<Bookmark>;
using BookmarkList = std::vector<BookmarkPtr>;

class BookmarkFolder {
public:
    static constexpr std::string_view BookFileExtentions = ".bookmark";  // the older, binary form
    static constexpr std::string_view BookXFileExtentions = ".bookmarkx";

    // In the order of loading, then in that of adding.
    const BookmarkList& GetAllBookmarks() const { return _bookmarks; }
    bool Contains(const BookmarkPtr& bookmark) const { return std::ranges::count(_bookmarks, bookmark) > 0; }

protected:
    BookmarkList _bookmarks;
};

// A bookmark's `fileName` is always the name of the file that holds it, whatever the file says. What changes a file
// throws engine::FileError, and leaves files and records as they were.
class UserBookmarksFolder : public BookmarkFolder {
public:
    explicit UserBookmarksFolder(std::string_view folderName);

    const engine::Path& FullPath() const { return _fullPath; }
    engine::Path PreviewFolder() const;

    // Files that cannot be read are logged and skipped; those of the older form are migrated.
    void LoadData();
    // Neither a bookmark of either form nor a preview has this name before its ending.
    bool IsNameFree(std::string_view stem) const;
    void Add(const BookmarkPtr& bookmark);  // whose file has been written
    void Remove(const BookmarkPtr& bookmark);
    void SaveFile(Bookmark& bookmark) const;
    // With its pictures, for which the list has no room.
    Bookmark Whole(Bookmark bookmark) const;
    void SaveData() const;
    // The named preview; none when it is missing or lies anywhere but among this folder's previews.
    std::optional<engine::Path> OwnPreview(const engine::Path& named) const;

private:
    BookmarkPtr LoadBookmark(const engine::Path& file) const;
    void Migrate(Bookmark& bookmark) const;
    std::string NameAfterMigration(const std::string& stem) const;

    engine::Path _fullPath;
};

class BookmarkStreamingFolder : public BookmarkFolder {
public:
    void LoadData();
    // The resources that the layout in use offers, each once.
    static std::vector<std::string> LoadManifest();

private:
    static BookmarkPtr LoadBookmark(const std::string& id);
};

}  // namespace atlas
