// The owner of all bookmarks for the whole run. What writes or deletes throws engine::FileError, and leaves files and
// records as they were.
#pragma once

#include "bookmarks/store/BookmarkFolder.h"
#include "engine/base/Async.h"

namespace atlas {

class BookmarkDatabase {
public:
    static constexpr std::string_view CUSTOM_BOOKMARK_FOLDER = "Custom Bookmarks";

    static BookmarkDatabase& Instance();
    static void Init() { Instance(); }
    BookmarkDatabase();

    // Those of the resources, then those of the user's folder that are marked as part of the collection.
    BookmarkList GetPredefinedBookmarks() const;
    BookmarkList GetUserBookmarks() const;
    BookmarkList GetAllBookmarks() const;  // the user's first
    bool ExistsBookmarkWithName(std::string_view name) const;

    // Gives it its GUID, its id and its file. The preview may be null.
    void Save(const BookmarkPtr& bookmark, const engine::Image* preview);
    // The edit of one from the resources lasts until the program ends.
    void Change(const BookmarkPtr& bookmark, Bookmark edited);
    // The same without holding up the frame: large files, which are those with pictures, are read and written in the
    // background. Until it is done, and when it fails, nothing has changed.
    using Work = std::shared_ptr<engine::AsyncResult<bool>>;
    Work BeginSave(const BookmarkPtr& bookmark, engine::Image preview);
    Work BeginChange(const BookmarkPtr& bookmark, Bookmark edited);
    // Those of a copy, for which the list has no room.
    Work BeginReadingPictures(const BookmarkPtr& copy) const;
    // `whenDone` hears of the new folder.
    Work BeginExport(const engine::Path& folder, std::function<void(const engine::Path&)> whenDone = {}) const;
    void SaveDatabase() const { _customizedBookmarks.SaveData(); }
    bool CanDelete(const BookmarkPtr& bookmark) const { return _customizedBookmarks.Contains(bookmark); }
    void Delete(const BookmarkPtr& bookmark) { _customizedBookmarks.Remove(bookmark); }
    // The file of a preview that a bookmark names; none when the user's folder does not have it.
    std::optional<engine::Path> FindPreview(const engine::Path& named) const {
        return _customizedBookmarks.OwnPreview(named);
    }
    // Copies the user's folder into a new one inside this one, which it returns. When some of it cannot be copied, the
    // rest is, and the failure names them.
    engine::Path ExportCustomBookmarks(const engine::Path& folder) const;

private:
    int NextId();
    void Name(Bookmark& bookmark);
    void WriteNew(Bookmark& bookmark, const engine::Image& preview) const;
    void Copy(const Bookmark& bookmark, const engine::Path& target) const;

    UserBookmarksFolder _customizedBookmarks{CUSTOM_BOOKMARK_FOLDER};
    BookmarkStreamingFolder _predefinedBookmarks;
    int _highestId = 0;
};

}  // namespace atlas
