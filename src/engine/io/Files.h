// Files and folders. Writing goes beside the file and renames, so a failed write leaves the old file whole. Errors
// throw FileError, which names the path and the reason.
#pragma once

#include <cstddef>
#include <cstdint>
#include <filesystem>
#include <memory>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Bytes.h"

namespace engine {

using Path = std::filesystem::path;

class FileError : public std::runtime_error {
public:
    FileError(const Path& path, std::string_view reason);
};

class Files {
public:
    static const Path& DataFolder();  // this user's persistent data; made at its first use
    static void SetDataFolder(const Path& folder);
    static Path DesktopFolder();

    static bool Exists(const Path& path);
    static bool IsFolder(const Path& path);
    static std::vector<Path> List(const Path& folder);  // files and folders in it, by name; empty when there is none
    static std::string ReadText(const Path& path);
    static Bytes ReadBytes(const Path& path);
    static void Write(const Path& path, std::string_view text);
    static void Write(const Path& path, std::span<const std::uint8_t> bytes);
    // A link gives way to the new file; writing follows it to a file that may be somebody else's.
    static void WriteOverLink(const Path& path, std::span<const std::uint8_t> bytes);
    static void WriteOverLink(const Path& path, std::string_view text);
    static void Copy(const Path& from, const Path& to);
    static void Move(const Path& from, const Path& to);  // replaces
    static void Delete(const Path& path);                // absent is fine; a folder goes with all in it
    static void MakeFolder(const Path& path);            // with its parents
    static std::int64_t Size(const Path& path);

    // The place of a foreign name inside a folder; none when it leads outside: `..`, an absolute path, a link out.
    static std::optional<Path> Inside(const Path& folder, std::string_view name);
};

// A file as it is now, to be told from another one that takes its place later.
class FileMark {
public:
    explicit FileMark(const Path& path);
    ~FileMark();
    FileMark(const FileMark&) = delete;
    FileMark& operator=(const FileMark&) = delete;

    bool IsStillThere() const;

private:
    Path _path;
    int _number;  // while it is held, no other file gets the same identity
};

}  // namespace engine
