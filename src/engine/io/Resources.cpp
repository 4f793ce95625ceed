/*
 * Finds resource files by path and turns them into shared objects, in the way registered for their
 * type. LoadAny asks the kind's make first; without one, Find settles the file, and LoadNow gives
 * the object still held for that type and file or reads it anew. FindFile tries exact names in the
 * folders and then, through FolderNames, names in any letter case; both ways end at Files::Inside.
 * The kinds, the folders, the held objects and the load count are state that the calls share.
 */
#include "engine/io/Resources.h"

#include <chrono>
#include <set>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/fields/Json.h"

namespace engine {

namespace fs = std::filesystem;

namespace {

const std::vector<std::string> recordEndings{".json"};

// Built at the first call, so that AddKind also works from a static initialiser in another file.
// The ending "" lets a path bring its own extension: "notes.txt" is tried as "notes.txt.txt" first
// and as it stands last.
std::unordered_map<std::type_index, Resources::Kind>& Kinds() {
    static std::unordered_map<std::type_index, Resources::Kind> kinds{
        {typeid(TextAsset),
         {{".txt", ".json", ".xml", ".tsv", ".html", ""},
          [](const Path& file, std::string_view path) -> std::shared_ptr<void> {
              return std::make_shared<TextAsset>(TextAsset{Path(path).filename().string(), Files::ReadText(file)});
          }}},
        {typeid(BytesAsset),
         {{".bytes", ".sqlite", ".bin", ""},
          [](const Path& file, std::string_view path) -> std::shared_ptr<void> {
              return std::make_shared<BytesAsset>(BytesAsset{Path(path).filename().string(), Files::ReadBytes(file)});
          }}},
    };
    return kinds;
}

// What somebody holds, by type and file.
std::map<std::pair<std::type_index, Path>, std::weak_ptr<void>>& Held() {
    // Weak pointers keep nothing alive. The type is part of the key because one file can be held
    // both as text and as bytes.
    static std::map<std::pair<std::type_index, Path>, std::weak_ptr<void>> held;
    return held;
}

int loadCount = 0;

// The names in a folder by their lower case, for looking them up in any case.
class FolderNames {
public:
    static std::optional<std::string> Find(const Path& folder, const std::string& name) {
        static std::map<Path, FolderNames> folders;
        FolderNames& names = folders[folder];
        names.Refresh(folder);
        const auto found = names._byLowerCase.find(ToLower(name));
        return found == names._byLowerCase.end() ? std::nullopt : std::optional(found->second);
    }

private:
    void Refresh(const Path& folder) {
        std::error_code error;
        const fs::file_time_type changed = fs::last_write_time(folder, error);
        // A folder that has just changed may change again without showing it.
        const bool isSettled = !error && _read - changed > std::chrono::seconds(2);
        // A folder changed at second 10 and read at second 11 is listed again at the next lookup,
        // since 1 is not more than 2. Once read at second 13, its list stays until the folder's
        // time changes.
        if (isSettled && changed == _changed) return;
        _changed = changed;
        _read = fs::file_time_type::clock::now();
        _byLowerCase.clear();
        if (error) return;
        // Of two names that differ only in case the first in the sorted list stays, so "A.png"
        // wins over "a.png".
        for (const Path& path : Files::List(folder))
            _byLowerCase.emplace(ToLower(path.filename().string()), path.filename().string());
    }

    fs::file_time_type _changed{};
    fs::file_time_type _read{};
    std::unordered_map<std::string, std::string> _byLowerCase;
};

std::string LeadsOut(const Path& file) {
    return "\"" + file.string() + "\" leads out of its folder by a link: put the file itself there";
}

// Most names that are asked for are not there, so the cheap question comes first.
std::optional<Path> FindExactly(const Path& folder, const std::string& name) {
    std::error_code ignored;
    if (!fs::is_regular_file(folder / name, ignored)) return std::nullopt;
    std::optional<Path> file = Files::Inside(folder, name);
    static std::set<Path> told;
    if (!file && told.insert(folder / name).second) LogWarning(LeadsOut(folder / name));
    return file;
}

std::optional<Path> FindInAnyCase(const Path& folder, const std::string& name) {
    Path found;
    // Corrects the path one part at a time: "materials/SELECTED.json" becomes "Materials", then
    // "Materials/selected.json". A ".." is in no listing and so finds nothing.
    for (const Path& part : Path(name)) {
        const std::optional<std::string> actual = FolderNames::Find(folder / found, part.string());
        if (!actual) return std::nullopt;
        found /= *actual;
    }
    return FindExactly(folder, found.string());
}

std::vector<Path> FoldersBesideTheProgram() {
    std::error_code error;
    // For "/opt/atlas/bin/atlas" this looks for "assets" in "/opt/atlas/bin", "/opt/atlas" and
    // "/opt". It stops at the root, or at once when the link could not be read.
    for (Path folder = fs::read_symlink("/proc/self/exe", error).parent_path(); folder.has_relative_path();
         folder = folder.parent_path())
        if (Files::IsFolder(folder / "assets")) return {folder / "assets"};
    return {};
}

std::vector<Path>& SearchedFolders() {
    static std::vector<Path> folders = FoldersBesideTheProgram();
    return folders;
}

std::shared_ptr<void> LoadRecord(const Path& file, const TypeInfo& type) {
    std::shared_ptr<void> record = type.CreateShared();
    if (record) ReadJson(type.AsValue(), record.get(), Files::ReadText(file));
    return record;
}

// A load that has found its file but not read it.
struct Found {
    std::type_index type;
    std::string path;
    Path file;
    // Not null when the type has no kind of its own: Find sees to that, and Read relies on it.
    const TypeInfo* record;

    std::weak_ptr<void>& Place() const { return Held()[{type, file}]; }

    // Reads the file; what is wrong with it is for the caller.
    std::shared_ptr<void> Read() const {
        const auto kind = Kinds().find(type);
        return kind != Kinds().end() ? kind->second.load(file, path) : LoadRecord(file, *record);
    }
};

void LogUnreadable(const Found& found, const std::string& reason) {
    LogError("Cannot read " + found.file.string() + ": " + reason);
}

std::optional<Found> Find(std::type_index type, std::string_view path, const TypeInfo* record) {
    const auto kind = Kinds().find(type);
    if (kind == Kinds().end() && !record) return std::nullopt;
    const Path file = Resources::FindFile(path, kind != Kinds().end() ? kind->second.endings : recordEndings);
    return file.empty() ? std::nullopt : std::optional(Found{type, std::string(path), file, record});
}

// The object is noted only after its read has succeeded, so a file that failed is read again at
// the next call.
std::shared_ptr<void> LoadNow(const Found& found) {
    if (std::shared_ptr<void> held = found.Place().lock()) return held;
    ++loadCount;
    try {
        const std::shared_ptr<void> resource = found.Read();
        found.Place() = resource;
        return resource;
    } catch (const std::exception& error) {
        LogUnreadable(found, error.what());
        return nullptr;
    }
}

}  // namespace

std::shared_ptr<void> Resources::LoadAny(std::type_index type, std::string_view path, const TypeInfo* record) {
    // Objects from make are neither noted in Held nor counted as loads.
    if (const auto kind = Kinds().find(type); kind != Kinds().end() && kind->second.make)
        return kind->second.make(path);
    const std::optional<Found> found = Find(type, path, record);
    return found ? LoadNow(*found) : nullptr;
}

// With make, the object is really made for the answer. Otherwise the file is only looked for, so
// one with unreadable content still counts.
bool Resources::Exists(std::type_index type, std::string_view path) {
    const auto kind = Kinds().find(type);
    if (kind != Kinds().end() && kind->second.make) return kind->second.make(path) != nullptr;
    return !FindFile(path, kind != Kinds().end() ? kind->second.endings : recordEndings).empty();
}

void Resources::AddKind(std::type_index type, Kind kind) { Kinds().insert_or_assign(type, std::move(kind)); }

const std::vector<Path>& Resources::Folders() { return SearchedFolders(); }

void Resources::SetFolders(std::vector<Path> folders) { SearchedFolders() = std::move(folders); }

// Letter case outranks the order of folders: with "Icon.png" in the first and "icon.png" in the
// second, "icon" gives the file in the second.
Path Resources::FindFile(std::string_view path, const std::vector<std::string>& endings) {
    for (const auto find : {&FindExactly, &FindInAnyCase})
        for (const Path& folder : Folders())
            for (const std::string& ending : endings)
                if (std::optional<Path> file = find(folder, std::string(path) + ending)) return *file;
    return {};
}

std::string Resources::WhyRefused(std::string_view path, const std::vector<std::string>& endings) {
    // Reads the whole file only to learn whether it can be read; its content is not judged.
    if (const Path file = FindFile(path, endings); !file.empty()) try {
            Files::ReadBytes(file);
            return "";
        } catch (const FileError& error) {
            return error.what();
        }
    // FindFile passes over a file that leads out by a link, so the names are tried here without
    // that check.
    std::error_code ignored;
    for (const Path& folder : Folders())
        for (const std::string& ending : endings)
            if (const Path file = folder / (std::string(path) + ending); fs::is_regular_file(file, ignored))
                return LeadsOut(file);
    return "";
}

void Resources::ReleaseUnused() {
    // Removes only the entries of objects that are already gone; nothing that somebody holds is
    // touched.
    std::erase_if(Held(), [](const auto& held) { return held.second.expired(); });
}

int Resources::LoadCount() { return loadCount; }

}  // namespace engine
