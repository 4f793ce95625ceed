/*
 * Removes leftover ".part" files from a folder, using a file lock to tell abandoned ones from
 * those still being written.
 */
#include "engine/io/UnfinishedFiles.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

namespace engine {

namespace {

// Further writers of one file have a number behind the name.
bool IsUnfinished(const Path& file, std::string_view ending) {
    std::string name = file.filename().string();
    // "a.zip.part12" becomes "a.zip.part". A name of digits alone becomes empty, since npos + 1 is
    // 0.
    name.erase(name.find_last_not_of("0123456789") + 1);
    return name.ends_with(std::string(ending) + ".part");
}

}  // namespace

void DeleteUnfinishedFiles(const Path& folder, std::string_view ending) {
    for (const Path& file : Files::List(folder)) {
        if (!IsUnfinished(file, ending)) continue;
        const int number = open(file.c_str(), O_WRONLY | O_CLOEXEC | O_NONBLOCK | O_NOFOLLOW);
        if (number < 0) continue;
        // Getting the lock without waiting means that no writer holds it.
        if (flock(number, LOCK_EX | LOCK_NB) == 0) unlink(file.c_str());
        close(number);
    }
}

}  // namespace engine
