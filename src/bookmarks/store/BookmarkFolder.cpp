/*
 * Loads bookmarks from the user's folder and from the resources, and writes the user's back to the
 * disk. A user file is read without its pictures, recognised as binary or JSON by its content, and
 * moved to the newer form if its name has the older ending. The record in the list then carries a
 * flag in place of the pictures, and Whole fetches them from the file before it is written again.
 * Files change before records do, so that a failed write leaves a record that still fits the disk.
 */
#include "bookmarks/store/BookmarkFolder.h"

#include "bookmarks/store/OlderScreen.h"
#include "bookmarks/store/PictureData.h"
#include "common/GlobalState.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/fields/Json.h"
#include "engine/io/Resources.h"
#include "engine/io/UnfinishedFiles.h"

namespace atlas {

using engine::Files;
using engine::Format;
using engine::Path;

namespace {

constexpr std::string_view PreviewEnding = ".preview";

// Goes by the name and not by the content, so a file whose migration was broken off is still taken
// up and finished. The newer ending does not match here, because of its last letter.
bool IsLegacy(const Bookmark& bookmark) { return bookmark.fileName->ends_with(BookmarkFolder::BookFileExtentions); }

bool IsBookmarkFile(const Path& file) {
    const bool isNamedSo = file.native().ends_with(BookmarkFolder::BookFileExtentions) ||
                           file.native().ends_with(BookmarkFolder::BookXFileExtentions);
    // With an error code, an entry that cannot be examined counts as no bookmark file and does not
    // end the loading. A link to a regular file does count.
    std::error_code unreadable;
    return isNamedSo && std::filesystem::is_regular_file(file, unreadable);  // a device or a pipe may have no end
}

std::string StemOf(const Bookmark& bookmark) { return Path(*bookmark.fileName).stem().string(); }

// Throws for a text that is no GUID.
bool HasGuid(const Bookmark& bookmark) {
    // A default GUID counts as none, and LoadBookmark then gives the bookmark a new one.
    return bookmark.uniqueID && bookmark.uniqueID->ToGuid() != SerializableGuid().ToGuid();
}

// The older form is binary. A migration that was broken off leaves the newer one under the old name.
Bookmark Read(const std::string& content) {
    // JSON text cannot begin with a zero byte, so the first byte tells the two forms apart.
    const bool isOlder = content.starts_with('\0');
    Bookmark bookmark =
        isOlder ? FromBookmarkObjectFile({reinterpret_cast<const std::uint8_t*>(content.data()), content.size()})
                : FromBookmarkJson(content);
    // JSON of some other kind may parse without an error. Asking for a name and a camera position
    // keeps it out of the list.
    if (!isOlder && !(bookmark.name && bookmark.cameraPosition)) throw std::runtime_error("it holds no ePoster");
    return bookmark;
}

bool Exists(const Path& file) {  // also as a link to nothing
    std::error_code ignored;
    // The status is that of the link itself. Following it would report a link to nothing as
    // missing, and its name would be given to a new bookmark.
    return std::filesystem::exists(std::filesystem::symlink_status(file, ignored));
}

// A link may lead to somebody else's file, which stays as it is.
void Write(const Path& file, const Bookmark& bookmark) { Files::WriteOverLink(file, ToBookmarkJson(bookmark)); }

}  // namespace

// --- the user's ---

UserBookmarksFolder::UserBookmarksFolder(std::string_view folderName) : _fullPath(Files::DataFolder() / folderName) {}

Path UserBookmarksFolder::PreviewFolder() const { return _fullPath / "Previews"; }

void UserBookmarksFolder::LoadData() {
    Files::MakeFolder(_fullPath);
    // What broken-off writes have left behind is removed before the folder is listed.
    for (const std::string_view ending : {BookFileExtentions, BookXFileExtentions})
        engine::DeleteUnfinishedFiles(_fullPath, ending);
    engine::DeleteUnfinishedFiles(PreviewFolder(), PreviewEnding);
    for (const Path& file : Files::List(_fullPath)) {
        if (!IsBookmarkFile(file)) continue;
        try {
            _bookmarks.push_back(LoadBookmark(file));
        } catch (const std::exception& error) {
            engine::LogError(Format("The bookmark {0} cannot be read: {1}", file.string(), error.what()));
        }
    }
}

BookmarkPtr UserBookmarksFolder::LoadBookmark(const Path& file) const {
    bool hasPictures = false;
    auto bookmark = std::make_shared<Bookmark>(Read(PictureData::ReadWithout(file, hasPictures)));
    // Flag and file name must be set before SaveFile below: Whole needs both to fetch the
    // pictures, and without the flag a migration would write the file without them.
    bookmark->arePicturesInFile = hasPictures;
    bookmark->fileName = file.filename().string();
    // This must be asked before a new GUID is given, since the answer decides below whether the
    // file is rewritten.
    const bool hadGuid = HasGuid(*bookmark);
    if (!hadGuid) bookmark->uniqueID = SerializableGuid{engine::Random::Guid()};
    // Writing would take from a linked file its link, and from a newer one what only newer programs know.
    const bool isOwn = !std::filesystem::is_symlink(file) && bookmark->version <= GlobalState::AppVersion;
    try {
        // The older form is migrated in any case. A newer file is rewritten just to keep its new
        // GUID, and not when it is a link or comes from a newer version; its GUID then lasts for
        // this run. A failure here costs nothing but the rewriting, and the bookmark is still
        // listed.
        if (IsLegacy(*bookmark) || (!hadGuid && isOwn)) SaveFile(*bookmark);
    } catch (const engine::FileError& error) {
        engine::LogWarning(Format("The bookmark {0} stays in its older form: {1}", file.string(), error.what()));
    }
    PictureData::LeaveInFile(*bookmark);
    // Needs the GUID, so it comes after one has been given.
    AddOlderScreen(*bookmark, bookmark->uniqueID->ToGuid());
    return bookmark;
}

// For the stem "12" this looks for 12.bookmarkx, 12.bookmark and Previews/12.preview. The preview
// matters too: a new bookmark would otherwise show one that was left behind.
bool UserBookmarksFolder::IsNameFree(std::string_view stem) const {
    const auto has = [&](const Path& folder, std::string_view ending) {
        return Exists(folder / std::string(stem).append(ending));
    };
    return !has(_fullPath, BookXFileExtentions) && !has(_fullPath, BookFileExtentions) &&
           !has(PreviewFolder(), PreviewEnding);
}

void UserBookmarksFolder::Add(const BookmarkPtr& bookmark) {
    // Adding the same record twice has no effect.
    if (Contains(bookmark)) return;
    PictureData::LeaveInFile(*bookmark);
    _bookmarks.push_back(bookmark);
}

Bookmark UserBookmarksFolder::Whole(Bookmark bookmark) const {
    // The bookmark comes by value, so the flag is cleared in the copy and the record in the list
    // keeps its own. Just the pictures are taken from the file; the other fields stay as given, so
    // edits are not lost.
    if (std::exchange(bookmark.arePicturesInFile, false))
        bookmark.insertImageStates = Read(Files::ReadText(_fullPath / *bookmark.fileName)).insertImageStates;
    return bookmark;
}

void UserBookmarksFolder::Remove(const BookmarkPtr& bookmark) {
    if (!Contains(bookmark)) return;
    // When this throws, the bookmark is still in the list. It leaves the list before the search
    // below, which would otherwise find the bookmark itself still using its preview.
    Files::Delete(_fullPath / *bookmark->fileName);
    std::erase(_bookmarks, bookmark);

    const std::optional<Path> preview = OwnPreview(bookmark->TexturePreviewFullPath());
    const auto showsIt = [&](const BookmarkPtr& other) { return other->TexturePreviewFullPath() == *preview; };
    std::error_code ignored;  // a preview that stays behind harms nobody
    // The test for a preview must come first, because `showsIt` reads it without asking. A preview
    // that another bookmark shows is kept.
    if (preview && std::ranges::none_of(_bookmarks, showsIt)) std::filesystem::remove(*preview, ignored);
}

void UserBookmarksFolder::SaveFile(Bookmark& bookmark) const {
    Files::MakeFolder(_fullPath);
    // Migrating changes the file name of the bookmark, which is why it is not taken as const.
    if (IsLegacy(bookmark)) return Migrate(bookmark);
    // Whole has read the pictures from the old file before Write replaces it.
    Write(_fullPath / *bookmark.fileName, Whole(bookmark));
}

void UserBookmarksFolder::SaveData() const {
    for (const BookmarkPtr& bookmark : _bookmarks) SaveFile(*bookmark);
}

// The new form is written under the old name and then renamed: a program that is killed leaves it there once. A preview
// is found by the name of its bookmark, so another name needs a copy of it.
void UserBookmarksFolder::Migrate(Bookmark& bookmark) const {
    const std::string stem = NameAfterMigration(StemOf(bookmark));
    // The pictures must be fetched now, since the old file is overwritten below.
    Bookmark migrated = Whole(bookmark);
    migrated.fileName = stem + std::string(BookXFileExtentions);
    const std::optional<Path> preview = OwnPreview(bookmark.TexturePreviewFullPath());
    const bool copiesPreview = preview && migrated.TexturePreviewFullPath() != bookmark.TexturePreviewFullPath();
    // The copy is made before the bookmark takes its new name, so that it has its preview from the
    // start.
    if (copiesPreview) Files::Copy(*preview, migrated.TexturePreviewFullPath());
    const Path old = _fullPath / *bookmark.fileName;
    try {
        // If the renaming fails, the old name holds the newer form, which Read recognises by its
        // content at the next start.
        Write(old, migrated);
        Files::Move(old, _fullPath / *migrated.fileName);
    } catch (const engine::FileError&) {
        if (copiesPreview) Files::Delete(migrated.TexturePreviewFullPath());
        throw;
    }
    // The record takes the new name last, when the file really has it.
    bookmark.fileName = migrated.fileName;
}

std::string UserBookmarksFolder::NameAfterMigration(const std::string& stem) const {
    // Just the newer ending is tested for the stem itself, because the older file and the preview
    // of that name belong to this bookmark. Beside a 5.bookmarkx, 5.bookmark becomes
    // 5-2.bookmarkx, or 5-3 if anything already uses 5-2.
    if (!Exists(_fullPath / (stem + std::string(BookXFileExtentions)))) return stem;
    for (int number = 2;; ++number)
        if (std::string name = Format("{0}-{1}", stem, number); IsNameFree(name)) return name;
}

std::optional<Path> UserBookmarksFolder::OwnPreview(const Path& named) const {
    // Just the last part of the named path is looked up among the previews. The comparison below
    // then asks whether both paths lead to the same file, so /other/5.preview gives none even when
    // this folder has a 5.preview of its own. An error also gives none.
    const std::optional<Path> preview = Files::Inside(PreviewFolder(), named.filename().string());
    std::error_code unreadable;
    if (!preview || !std::filesystem::is_regular_file(*preview, unreadable)) return std::nullopt;
    return std::filesystem::equivalent(named, *preview, unreadable) ? preview : std::nullopt;
}

// --- the ready-made ones ---

void BookmarkStreamingFolder::LoadData() {
    for (const std::string& id : LoadManifest()) {
        try {
            // A null stands for a missing resource, which has been logged already, and is left
            // out.
            if (BookmarkPtr bookmark = LoadBookmark(id)) _bookmarks.push_back(std::move(bookmark));
        } catch (const std::exception& error) {
            engine::LogError(Format("The bookmark {0} cannot be read: {1}", id, error.what()));
        }
    }
}

std::vector<std::string> BookmarkStreamingFolder::LoadManifest() {
    engine::LogInfo("Loading manifest");
    const auto text = engine::Resources::Load<engine::TextAsset>("Bookmarks/Manifest");
    // Without a manifest there are no ready-made bookmarks, and this is no failure.
    if (!text) return {};
    const auto manifest = engine::FromJson<BookmarkManifest>(text->text);
    std::vector<std::string> ids;
    const auto offer = [&](std::string id) {
        if (std::ranges::find(ids, id) == ids.end()) ids.push_back(std::move(id));
    };
    // Entries for all devices come first, whatever their place in the manifest, and those for the
    // device in use follow. On a phone, A for phones and then B for all give B, A. An entry that
    // both passes pick keeps its first place.
    for (const BookmarkManifestEntry& entry : manifest.data)
        if (entry.All()) offer(engine::Trim(entry.id));
    for (const BookmarkManifestEntry& entry : manifest.data)
        if (GlobalState::IsPhone() ? entry.phone : entry.tablet) offer(engine::Trim(entry.id));
    return ids;
}

BookmarkPtr BookmarkStreamingFolder::LoadBookmark(const std::string& id) {
    const auto text = engine::Resources::Load<engine::TextAsset>("Bookmarks/" + id);
    if (!text) {
        engine::LogWarning("Missing " + id);
        return nullptr;
    }
    auto bookmark = std::make_shared<Bookmark>(FromBookmarkJson(text->text));
    // The name is the last part of the id without an ending, and no file on the disk belongs to
    // it.
    bookmark->fileName = Path(id).stem().string();
    bookmark->builtIn = true;
    return bookmark;
}

}  // namespace atlas
