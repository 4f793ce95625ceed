#include "bookmarks/store/BookmarkDatabase.h"

#include "engine/app/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/Single.h"

namespace atlas {

using engine::Files;
using engine::Path;

namespace {

// One folder that fails does not keep the other from being read.
template <class Folder>
void Load(Folder& folder) {
    try {
        folder.LoadData();
    } catch (const std::exception& error) {
        engine::LogError(std::string("Bookmarks cannot be loaded: ") + error.what());
    }
}

}  // namespace

BookmarkDatabase& BookmarkDatabase::Instance() { return engine::Single<BookmarkDatabase>::Instance(); }

BookmarkDatabase::BookmarkDatabase() {
    Load(_customizedBookmarks);
    Load(_predefinedBookmarks);
    for (const BookmarkPtr& bookmark : GetAllBookmarks()) _highestId = std::max(_highestId, bookmark->id);
}

BookmarkList BookmarkDatabase::GetPredefinedBookmarks() const {
    BookmarkList bookmarks = _predefinedBookmarks.GetAllBookmarks();
    std::ranges::copy_if(_customizedBookmarks.GetAllBookmarks(), std::back_inserter(bookmarks), &Bookmark::isSomavista);
    return bookmarks;
}

BookmarkList BookmarkDatabase::GetUserBookmarks() const {
    BookmarkList bookmarks = _customizedBookmarks.GetAllBookmarks();
    std::erase_if(bookmarks, std::mem_fn(&Bookmark::isSomavista));
    return bookmarks;
}

BookmarkList BookmarkDatabase::GetAllBookmarks() const {
    BookmarkList bookmarks = GetUserBookmarks();
    std::ranges::copy(GetPredefinedBookmarks(), std::back_inserter(bookmarks));
    return bookmarks;
}

bool BookmarkDatabase::ExistsBookmarkWithName(std::string_view name) const {
    return std::ranges::any_of(GetAllBookmarks(), [&](const BookmarkPtr& bookmark) { return bookmark->name == name; });
}

// Files from elsewhere may have any name, and any id.
int BookmarkDatabase::NextId() {
    do _highestId = _highestId == std::numeric_limits<int>::max() ? 1 : _highestId + 1;
    while (!_customizedBookmarks.IsNameFree(engine::ToText(_highestId)));
    return _highestId;
}

// The preview first: a bookmark is never seen without it.
void BookmarkDatabase::Save(const BookmarkPtr& bookmark, const engine::Image* preview) {
    bookmark->uniqueID = SerializableGuid{engine::Random::Guid()};
    bookmark->id = NextId();
    bookmark->fileName = engine::ToText(bookmark->id);
    const Path previewFile = _customizedBookmarks.PreviewFolder() / (*bookmark->fileName + ".preview");
    if (preview) {
        Files::MakeFolder(previewFile.parent_path());
        Files::Write(previewFile, preview->EncodePng(false));
    }
    try {
        _customizedBookmarks.Add(bookmark);
    } catch (const engine::FileError&) {
        if (preview) Files::Delete(previewFile);
        throw;
    }
}

void BookmarkDatabase::Change(const BookmarkPtr& bookmark, Bookmark edited) {
    edited.fileName = bookmark->fileName;
    if (_customizedBookmarks.Contains(bookmark)) _customizedBookmarks.SaveFile(edited);
    *bookmark = std::move(edited);
}

Path BookmarkDatabase::ExportCustomBookmarks(const Path& folder) const {
    const Path target = folder / engine::Format("somavista_export_{0}", engine::Clock::UtcNow().ToFileTimeUtc());
    Files::MakeFolder(target / "Previews");
    for (const BookmarkPtr& bookmark : _customizedBookmarks.GetAllBookmarks()) {
        const Path file = target / *bookmark->fileName;
        if (file.extension() == BookmarkFolder::BookFileExtentions)  // it could not be migrated
            Files::Write(file, ToBookmarkObjectFile(*bookmark));
        else
            Files::Write(file, ToBookmarkJson(*bookmark));

        if (const std::optional<Path> preview = _customizedBookmarks.OwnPreview(bookmark->TexturePreviewFullPath()))
            Files::Copy(*preview, target / "Previews" / preview->filename());
        else
            engine::LogWarning("Exported without a preview: " + *bookmark->fileName);
    }
    return target;
}

}  // namespace atlas
