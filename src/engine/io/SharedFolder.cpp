#include "engine/io/SharedFolder.h"

#include <cerrno>

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include "engine/io/Files.h"

namespace engine {

// Each program holds a lock on the folder for as long as it runs, which others may hold too. Where the file system knows
// no locks, everybody is alone.
bool SharedFolder::IsInUseByOthers() {
    static Path folder;
    static int held = -1;
    if (folder != Files::DataFolder()) {
        if (held >= 0) close(held);
        folder = Files::DataFolder();
        held = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    }
    if (held < 0) return false;
    const bool isShared = flock(held, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
    flock(held, LOCK_SH);
    return isShared;
}

}  // namespace engine
