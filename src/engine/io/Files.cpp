/*
 * Reads, writes, copies, moves and looks up files and folders. New content goes through Replace,
 * which claims a name beside the target under a lock, lets a callback fill that file and renames
 * it over the target, so that a reader meets either the old content or the new. Descriptor carries
 * the system calls beneath this, and Check and ThrowLast turn failures into FileError. The
 * functions share one piece of state, the data folder, which is set on request or worked out from
 * the environment at its first use.
 */
#include "engine/io/Files.h"

#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <fstream>

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include "engine/base/Text.h"
#include "engine/io/SystemFaults.h"

namespace engine {

namespace fs = std::filesystem;

namespace {

Path dataFolder;  // empty until somebody asks

Path HomeFolder() {
    const char* home = std::getenv("HOME");
    return home && *home ? Path(home) : fs::temp_directory_path();
}

// A value that does not begin with a slash is passed over, for a relative path would change its
// meaning with the working folder.
Path FolderFromEnvironment(const char* variable, const Path& fallback) {
    const char* value = std::getenv(variable);
    return value && *value == '/' ? Path(value) : fallback;
}

[[noreturn]] void ThrowLast(const Path& path) { throw FileError(path, SystemFaults::Text(errno)); }

void Check(const Path& path, const std::error_code& error) {
    if (error) throw FileError(path, SystemFaults::Text(error.value()));
}

// An open file that closes with its scope.
class Descriptor {
public:
    // Keeps only a reference to the path, which therefore has to outlive the object. When opening
    // fails the constructor throws and the destructor does not run, so close gets no negative
    // number.
    Descriptor(const Path& path, int flags, mode_t mode = 0)
        : _path(path), _number(open(path.c_str(), flags | O_CLOEXEC | O_NONBLOCK, mode)) {  // a pipe would hang
        if (_number < 0) ThrowLast(path);
    }
    ~Descriptor() { close(_number); }
    Descriptor(const Descriptor&) = delete;
    Descriptor& operator=(const Descriptor&) = delete;

    // The system may take fewer bytes than offered: of 10 bytes with 4 written, the loop goes on
    // with the last 6. An interrupted call gives -1, which counts as 0 written and is tried again.
    void Write(std::span<const std::uint8_t> bytes) {
        while (!bytes.empty()) {
            const ssize_t written = write(_number, bytes.data(), bytes.size());
            if (written < 0 && errno != EINTR) ThrowLast(_path);
            bytes = bytes.subspan(static_cast<std::size_t>(std::max<ssize_t>(written, 0)));
        }
    }
    std::size_t Read(std::span<std::uint8_t> bytes) {
        const ssize_t count = read(_number, bytes.data(), bytes.size());
        if (count < 0) ThrowLast(_path);
        return static_cast<std::size_t>(count);
    }
    struct stat Status() const {
        struct stat status {};
        if (fstat(_number, &status) != 0) ThrowLast(_path);
        return status;
    }
    // Until it closes. False when another writer has the file, or has had it and moved it away. Where the file system
    // knows no locks, everybody gets it.
    bool Claim() {
        if (flock(_number, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) return false;
        // Between the opening and the lock, another writer may have renamed the file onto its
        // target. The lock would then be on the finished file, so the name must still lead to the
        // same inode.
        struct stat named {};
        return stat(_path.c_str(), &named) == 0 && named.st_ino == Status().st_ino;
    }
    // On the disk, not only on its way there, so that the rename cannot overtake it.
    void Settle() {
        if (fsync(_number) != 0) ThrowLast(_path);
    }

private:
    const Path& _path;
    int _number;
};

// On failure nothing is left of the new content.
template <class Make>
void MakeAndRename(const Path& beside, const Path& target, Make make) {
    std::error_code error;
    try {
        make(beside);
        fs::rename(beside, target, error);
        Check(target, error);
    } catch (const FileError&) {
        fs::remove(beside, error);
        throw;
    }
}

// Makes the new content beside the file and then puts it in its place. Each writer takes the first name that no other
// holds, so that two never share one, and what a killed program has left is used again instead of piling up.
template <class Make>
void Replace(const Path& target, Make make) {
    constexpr int MostWriters = 100;
    std::error_code ignored;
    for (int writer = 0; writer < MostWriters; ++writer) {
        // For "a.txt" the names are "a.txt.part", "a.txt.part1", "a.txt.part2" and so on. They lie
        // in the target's own folder, where a rename needs no copying.
        const Path beside = target.native() + ".part" + (writer == 0 ? "" : ToText(writer));
        if (fs::is_symlink(beside, ignored)) fs::remove(beside, ignored);  // or it would be written through
        // Opened without O_TRUNC, because until Claim succeeds the content may belong to another
        // writer. The lock lasts to the end of this scope and so covers the rename.
        Descriptor held(beside, O_WRONLY | O_CREAT, 0666);
        if (held.Claim()) return MakeAndRename(beside, target, make);
    }
    throw FileError(target, "too many programs write it at once");
}

// The rename in Replace would put a plain file where the link is. With the path of the file behind
// it, the link stays and that file gets the new content.
Path BehindLink(const Path& path) {
    std::error_code ignored;
    return fs::is_symlink(path, ignored) ? fs::weakly_canonical(path, ignored) : path;
}

// Truncation clears what a killed writer has left under this name. Replace holds its claim through
// another descriptor, and closing this one does not end that lock.
void Fill(const Path& path, std::span<const std::uint8_t> bytes) {
    Descriptor file(path, O_WRONLY | O_CREAT | O_TRUNC, 0666);
    file.Write(bytes);
    file.Settle();
}

std::span<const std::uint8_t> BytesOf(std::string_view text) {
    return {reinterpret_cast<const std::uint8_t*>(text.data()), text.size()};
}

template <class Content>
Content ReadAll(const Path& path) {
    Descriptor file(path, O_RDONLY);
    const struct stat status = file.Status();
    if (S_ISDIR(status.st_mode)) throw FileError(path, "it is a folder");
    // The opening does not wait, so a pipe gets as far as this check and is refused before
    // anything is read.
    if (!S_ISREG(status.st_mode)) throw FileError(path, "it is a device or a pipe, no file");
    Content content;
    // One more than the size shows the end; files without a known size grow step by step.
    content.resize(static_cast<std::size_t>(status.st_size) + 1);
    std::size_t length = 0;
    // A file of 10 bytes gets room for 11: once 10 are read, the next read brings 0 and the
    // content is cut to 10. A file that states size 0 but has content starts with room for 1 and
    // grows to 2, 4, 8.
    while (const std::size_t count =
               file.Read({reinterpret_cast<std::uint8_t*>(content.data()) + length, content.size() - length})) {
        length += count;
        if (length == content.size()) content.resize(length * 2);
    }
    content.resize(length);
    return content;
}

// "$HOME/Desktop" from the line XDG_DESKTOP_DIR="..." of the user's folder settings.
std::optional<Path> DesktopFromSettings() {
    const Path settings = FolderFromEnvironment("XDG_CONFIG_HOME", HomeFolder() / ".config") / "user-dirs.dirs";
    std::ifstream file(settings);
    constexpr std::string_view key = "XDG_DESKTOP_DIR=";
    for (std::string line; std::getline(file, line);) {
        if (!line.starts_with(key)) continue;
        // With the home folder "/home/u", the value "$HOME/Desktop" loses its quotes, then its
        // first 5 characters, and becomes "/home/u/Desktop". The first line with the key decides.
        const std::string value = Trim(Trim(line.substr(key.size())), '"');
        return value.starts_with("$HOME") ? Path(HomeFolder().native() + value.substr(5)) : Path(value);
    }
    return std::nullopt;
}

}  // namespace

FileError::FileError(const Path& path, std::string_view reason)
    : std::runtime_error("\"" + path.string() + "\": " + std::string(reason)) {}

const Path& Files::DataFolder() {
    if (dataFolder.empty())
        SetDataFolder(FolderFromEnvironment("XDG_DATA_HOME", HomeFolder() / ".local/share") / "atlas");
    return dataFolder;
}

void Files::SetDataFolder(const Path& folder) {
    dataFolder = folder;
    MakeFolder(folder);
}

Path Files::DesktopFolder() {
    const Path folder = DesktopFromSettings().value_or(HomeFolder() / "Desktop");
    return IsFolder(folder) ? folder : HomeFolder();
}

bool Files::Exists(const Path& path) {
    std::error_code ignored;
    return fs::exists(path, ignored);
}

bool Files::IsFolder(const Path& path) {
    std::error_code ignored;
    return fs::is_directory(path, ignored);
}

std::vector<Path> Files::List(const Path& folder) {
    if (!IsFolder(folder)) return {};
    std::vector<Path> paths;
    std::error_code error;
    // An error midway ends the loop and throws below, so that nobody takes part of a list for the
    // whole.
    for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error))
        paths.push_back(entry->path());
    Check(folder, error);
    std::sort(paths.begin(), paths.end());
    return paths;
}

std::string Files::ReadText(const Path& path) { return ReadAll<std::string>(path); }

Bytes Files::ReadBytes(const Path& path) { return ReadAll<Bytes>(path); }

void Files::Write(const Path& path, std::string_view text) { Write(path, BytesOf(text)); }

void Files::Write(const Path& path, std::span<const std::uint8_t> bytes) { WriteOverLink(BehindLink(path), bytes); }

void Files::WriteOverLink(const Path& path, std::string_view text) { WriteOverLink(path, BytesOf(text)); }

void Files::WriteOverLink(const Path& path, std::span<const std::uint8_t> bytes) {
    Replace(path, [&](const Path& beside) { Fill(beside, bytes); });
}

void Files::Copy(const Path& from, const Path& to) {
    Replace(BehindLink(to), [&](const Path& beside) {
        std::error_code error;
        // Replace has already created this file to claim its name, so without overwrite_existing
        // the copy would fail.
        fs::copy_file(from, beside, fs::copy_options::overwrite_existing, error);
        Check(from, error);
        Descriptor(beside, O_RDONLY).Settle();
    });
}

void Files::Move(const Path& from, const Path& to) {
    std::error_code error;
    fs::rename(from, to, error);
    // A rename cannot cross file systems, so a file is copied and its source deleted once the copy
    // is in place; if Copy throws, the source stays. A folder goes on to Check instead, which
    // throws.
    if (error == std::errc::cross_device_link && !IsFolder(from)) {
        Copy(from, to);
        Delete(from);
        return;
    }
    Check(from, error);
}

void Files::Delete(const Path& path) {
    std::error_code error;
    fs::remove_all(path, error);
    Check(path, error);
}

void Files::MakeFolder(const Path& path) {
    std::error_code error;
    if (fs::is_symlink(path, error) && !Exists(path))
        throw FileError(path, "it is a link to " + fs::read_symlink(path, error).string() + ", which is not there");
    fs::create_directories(path, error);
    Check(path, error);
    if (!IsFolder(path)) throw FileError(path, "it is no folder");
}

std::int64_t Files::Size(const Path& path) {
    std::error_code error;
    const std::uintmax_t size = fs::file_size(path, error);
    Check(path, error);
    return static_cast<std::int64_t>(size);
}

// Goes through the name part by part; a ".." ends it even in "a/../b". Real places are compared
// only when a part below the folder is a link. The folder itself may be one, and the path need not
// exist yet.
std::optional<Path> Files::Inside(const Path& folder, std::string_view name) {
    const Path relative(name);
    if (relative.lexically_normal() == "." || relative.empty() || relative.has_root_path() ||
        name.find('\0') != name.npos)
        return std::nullopt;
    Path path = folder;
    std::error_code error;
    bool hasLink = false;
    for (const Path& part : relative) {
        if (part == "..") return std::nullopt;
        path /= part;
        if (!fs::is_symlink(path, error)) continue;
        hasLink = true;
        // A link to nothing would hide where a file written through it ends up.
        if (!fs::exists(path, error)) return std::nullopt;
    }
    if (!hasLink) return path;
    // The added "" gives the folder a closing slash: "/data/assets" would also match the beginning
    // of "/data/assets-old/x", but "/data/assets/" does not.
    const Path realFolder = fs::weakly_canonical(folder, error) / "";
    const Path realPath = error ? Path() : fs::weakly_canonical(path, error);
    if (error || !realPath.native().starts_with(realFolder.native())) return std::nullopt;
    return path;
}

// O_PATH: closing any other descriptor would end the locks that this program has on the file.
FileMark::FileMark(const Path& path) : _path(path), _number(open(path.c_str(), O_PATH | O_CLOEXEC)) {
    if (_number < 0) ThrowLast(path);
}

FileMark::~FileMark() { close(_number); }

// Inode numbers are unique only within one device, so both are compared. A file changed in place
// still counts as there; one that was deleted or replaced by a rename does not.
bool FileMark::IsStillThere() const {
    struct stat marked {
    }, present{};
    return fstat(_number, &marked) == 0 && stat(_path.c_str(), &present) == 0 && marked.st_dev == present.st_dev &&
           marked.st_ino == present.st_ino;
}

}  // namespace engine
