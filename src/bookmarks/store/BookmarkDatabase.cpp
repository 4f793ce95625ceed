/*
 * Keeps the user's bookmarks and the ready-made ones behind one interface, and does the file work
 * at once or in the background. A new bookmark takes three steps in a fixed order: it gets its id
 * and file name, its preview and file are written, and then it joins the list. The methods that
 * begin with Begin split this into file work and a later step that changes lists or records and
 * runs when the work has succeeded. Ids come from one counter that starts at the highest id
 * loaded.
 */
#include "bookmarks/store/BookmarkDatabase.h"

#include "bookmarks/store/PictureData.h"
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

// Pictures count whether they are held in memory or still left in the file, since both make the
// file slow to read or write.
bool HasPictures(const Bookmark& bookmark) {
    return bookmark.arePicturesInFile ||
           std::ranges::any_of(bookmark.insertImageStates, &Bookmark::InsertImageState::HasImage);
}

// Runs `work` on files, in the background when that may take long, and then `whenDone` unless it has failed.
BookmarkDatabase::Work Begin(bool takesLong, std::function<void()> work, std::function<void()> whenDone = nullptr) {
    auto running = std::make_shared<engine::AsyncResult<bool>>();
    // An exception cannot cross to the other thread by itself, so it travels as text. No text
    // means success, while an empty one still counts as a failure.
    const auto attempt = [work = std::move(work)]() -> engine::OptionalText {
        try {
            work();
            return std::nullopt;
        } catch (const std::exception& error) {
            return error.what();
        }
    };
    // The step `whenDone` comes before the result is finished, so whoever waits for the result
    // finds the lists and records already changed.
    const auto finish = [running, whenDone = std::move(whenDone)](const engine::OptionalText& failure) {
        if (failure) return running->Fail(*failure);
        if (whenDone) whenDone();
        running->FinishWith(true);
    };
    // Short work is finished before Begin returns, so the caller may get a result that is already
    // complete.
    if (!takesLong)
        finish(attempt());
    else
        engine::Background::Run([attempt, finish]() -> engine::Background::Delivery {
            // The work itself runs here, in the background, while the capture `failure` is being
            // filled. What is returned is the delivery, which just reports the outcome.
            return [finish, failure = attempt()] { finish(failure); };
        });
    return running;
}

// As many as a message has room for.
std::string FirstOf(std::vector<std::string> failures) {
    constexpr std::size_t Most = 4;
    // Six failures give the first four lines and then "… + 2"; four or fewer stay as they are.
    if (failures.size() > Most) {
        const std::size_t rest = failures.size() - Most;
        failures.resize(Most);
        failures.push_back(engine::Format("… + {0}", rest));
    }
    return engine::Join(failures, "\n");
}

}  // namespace

BookmarkDatabase& BookmarkDatabase::Instance() { return engine::Single<BookmarkDatabase>::Instance(); }

BookmarkDatabase::BookmarkDatabase() {
    Load(_customizedBookmarks);
    Load(_predefinedBookmarks);
    // Both folders must be loaded by now. With no bookmarks the counter stays at 0, and the first
    // new id is 1.
    for (const BookmarkPtr& bookmark : GetAllBookmarks()) _highestId = std::max(_highestId, bookmark->id);
}

// The marked ones of the user's folder are listed here and left out of GetUserBookmarks, so the
// two lists together hold each of them once. The lists are copies, but their pointers lead to the
// shared records.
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
    // The counter moves on even before a file exists, so two saves that are both under way get
    // different ids. With 7 as the highest and a stray file for 8, the next id is 9; after the
    // largest int it starts again at 1.
    do _highestId = _highestId == std::numeric_limits<int>::max() ? 1 : _highestId + 1;
    while (!_customizedBookmarks.IsNameFree(engine::ToText(_highestId)));
    return _highestId;
}

// So that no other takes its file.
void BookmarkDatabase::Name(Bookmark& bookmark) {
    bookmark.uniqueID = SerializableGuid{engine::Random::Guid()};
    bookmark.id = NextId();
    bookmark.fileName = engine::ToText(bookmark.id).append(BookmarkFolder::BookXFileExtentions);
}

// The preview first: a bookmark is never seen without it.
void BookmarkDatabase::WriteNew(Bookmark& bookmark, const engine::Image& preview) const {
    const Path previewFile = _customizedBookmarks.PreviewFolder() / (engine::ToText(bookmark.id) + ".preview");
    if (!preview.IsEmpty()) {
        Files::MakeFolder(previewFile.parent_path());
        Files::Write(previewFile, preview.EncodePng(false));
    }
    try {
        _customizedBookmarks.SaveFile(bookmark);
    } catch (const engine::FileError&) {
        // The preview is taken back when the bookmark's file fails, as it would otherwise keep
        // this id from being free.
        if (!preview.IsEmpty()) Files::Delete(previewFile);
        throw;
    }
}

void BookmarkDatabase::Save(const BookmarkPtr& bookmark, const engine::Image* preview) {
    Name(*bookmark);
    WriteNew(*bookmark, preview ? *preview : engine::Image());
    _customizedBookmarks.Add(bookmark);
}

// The file is written first, so a failure leaves the record as it was. SaveFile may give `edited`
// a new file name by migrating it, and the assignment carries that name into the record. One from
// the resources has no file here and changes in memory alone.
void BookmarkDatabase::Change(const BookmarkPtr& bookmark, Bookmark edited) {
    edited.fileName = bookmark->fileName;
    if (_customizedBookmarks.Contains(bookmark)) _customizedBookmarks.SaveFile(edited);
    *bookmark = std::move(edited);
}

BookmarkDatabase::Work BookmarkDatabase::BeginSave(const BookmarkPtr& bookmark, engine::Image preview) {
    // The name is taken before the work starts, so a second save begun meanwhile cannot get the
    // same one. The work reads the bookmark itself and not a copy, so nobody may change it until
    // the work is done.
    Name(*bookmark);
    return Begin(
        HasPictures(*bookmark), [=, this] { WriteNew(*bookmark, preview); },
        [=, this] { _customizedBookmarks.Add(bookmark); });
}

BookmarkDatabase::Work BookmarkDatabase::BeginChange(const BookmarkPtr& bookmark, Bookmark edited) {
    // Both steps share this one object: the first may rename it while migrating, and the second
    // moves it into the record.
    const auto changed = std::make_shared<Bookmark>(std::move(edited));
    changed->fileName = bookmark->fileName;
    // This is asked now, so that the background work need not look into the list.
    const bool hasFile = _customizedBookmarks.Contains(bookmark);
    return Begin(
        hasFile && HasPictures(*changed),
        [=, this] {
            if (hasFile) _customizedBookmarks.SaveFile(*changed);
        },
        [=] { *bookmark = std::move(*changed); });
}

BookmarkDatabase::Work BookmarkDatabase::BeginReadingPictures(const BookmarkPtr& copy) const {
    // The work writes into `copy` directly, so the caller must leave it alone until the result is
    // there.
    return Begin(copy->arePicturesInFile,
                 [=, this] { *copy = PictureData::Decoded(_customizedBookmarks.Whole(*copy)); });
}

BookmarkDatabase::Work BookmarkDatabase::BeginExport(const Path& folder,
                                                     std::function<void(const Path&)> whenDone) const {
    // Carries the new folder from the work to `whenDone`, which is not called after a failure.
    const auto exported = std::make_shared<Path>();
    return Begin(
        true, [=, this] { *exported = ExportCustomBookmarks(folder); },
        [=] {
            if (whenDone) whenDone(*exported);
        });
}

Path BookmarkDatabase::ExportCustomBookmarks(const Path& folder) const {
    const Path target = folder / engine::Format("somavista_export_{0}", engine::Clock::UtcNow().ToFileTimeUtc());
    Files::MakeFolder(target / "Previews");
    std::vector<std::string> failures;
    for (const BookmarkPtr& bookmark : _customizedBookmarks.GetAllBookmarks()) {
        // Each bookmark is tried by itself, and the failures are thrown together after the loop,
        // when all that can be copied has been.
        try {
            Copy(*bookmark, target);
        } catch (const std::exception& error) {
            failures.push_back(engine::Format("{0}: {1}", *bookmark->fileName, error.what()));
        }
    }
    if (!failures.empty()) throw std::runtime_error(FirstOf(failures));
    return target;
}

void BookmarkDatabase::Copy(const Bookmark& bookmark, const Path& target) const {
    const Path file = target / *bookmark.fileName;
    const Bookmark whole = _customizedBookmarks.Whole(bookmark);
    // The form follows the ending, so that the exported file has the content that its name
    // promises. The record may lack its pictures, which is why `whole` is written.
    if (file.extension() == BookmarkFolder::BookFileExtentions)  // it could not be migrated
        Files::Write(file, ToBookmarkObjectFile(whole));
    else
        Files::Write(file, ToBookmarkJson(whole));

    if (const std::optional<Path> preview = _customizedBookmarks.OwnPreview(bookmark.TexturePreviewFullPath()))
        Files::Copy(*preview, target / "Previews" / preview->filename());
    else
        engine::LogWarning("Exported without a preview: " + *bookmark.fileName);
}

}  // namespace atlas
