/*
 * Starts other programs with posix_spawnp and, where wanted, collects what they print. Start and
 * OutputOf share Spawn: Start keeps the process numbers to clear away ended programs later, while
 * OutputOf reads a pipe until its end or the stop and then waits for the exit status. Its output
 * counts only when the program exits by itself with 0.
 */
#include "engine/io/Programs.h"

#include <csignal>
#include <cstdlib>

#include <fcntl.h>
#include <poll.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/base/Text.h"

extern char** environ;

namespace engine {

namespace {

// Starts the program in a session of its own, so that it outlives this one; its output goes to the descriptor, if any.
std::optional<pid_t> Spawn(const std::vector<std::string>& command, int output) {
    if (command.empty()) return std::nullopt;
    std::vector<char*> arguments;
    // The strings stay the caller's and are only pointed to, so the command must outlive the call;
    // the null added below marks the end of the list.
    for (const std::string& argument : command) arguments.push_back(const_cast<char*>(argument.c_str()));
    arguments.push_back(nullptr);

    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_addopen(&actions, STDIN_FILENO, "/dev/null", O_RDONLY, 0);
    if (output >= 0) posix_spawn_file_actions_adddup2(&actions, output, STDOUT_FILENO);
    posix_spawnattr_t attributes;
    posix_spawnattr_init(&attributes);
    posix_spawnattr_setflags(&attributes, POSIX_SPAWN_SETSID);
    pid_t process = 0;
    const int error = posix_spawnp(&process, arguments[0], &actions, &attributes, arguments.data(), environ);
    posix_spawnattr_destroy(&attributes);
    posix_spawn_file_actions_destroy(&actions);
    return error == 0 ? std::optional(process) : std::nullopt;
}

bool EndedWell(pid_t process) {
    int status = 0;
    while (waitpid(process, &status, 0) < 0 && errno == EINTR) {
    }
    return WIFEXITED(status) && WEXITSTATUS(status) == 0;
}

// Everything up to the end of the output, or to the stop.
std::string ReadUntilEnd(int input, const std::atomic<bool>& stop) {
    std::string output;
    char buffer[4096];
    // Waits at most 50 ms at a time, so that a raised stop is seen even while the program prints
    // nothing.
    for (pollfd waiting{input, POLLIN, 0}; !stop;) {
        if (poll(&waiting, 1, 50) <= 0) continue;
        const ssize_t count = read(input, buffer, sizeof(buffer));
        if (count <= 0) break;
        output.append(buffer, static_cast<std::size_t>(count));
    }
    return output;
}

}  // namespace

bool Programs::Exists(std::string_view name) {
    const char* path = std::getenv("PATH");
    for (const std::string& folder : Split(path ? path : "/usr/bin:/bin", ":", false))
        if (access((folder + "/" + std::string(name)).c_str(), X_OK) == 0) return true;
    return false;
}

bool Programs::Start(const std::vector<std::string>& command) {
    // Whoever has ended since the last start is let go here.
    static std::vector<pid_t> running;
    // waitpid gives 0 for a program that still runs; asking about an ended one also frees its
    // entry in the process table.
    std::erase_if(running, [](pid_t process) { return waitpid(process, nullptr, WNOHANG) != 0; });
    const std::optional<pid_t> process = Spawn(command, -1);
    if (process) running.push_back(*process);
    return process.has_value();
}

std::optional<std::string> Programs::OutputOf(const std::vector<std::string>& command, const std::atomic<bool>& stop) {
    int ends[2];
    // Close-on-exec keeps the pipe out of other programs started meanwhile, whose copy of the
    // writing end would hold back the end of the output.
    if (pipe2(ends, O_CLOEXEC) != 0) return std::nullopt;
    const std::optional<pid_t> process = Spawn(command, ends[1]);
    // As long as this writing end were open, the reader would not meet the end of the output.
    close(ends[1]);
    std::string output;
    if (process) output = ReadUntilEnd(ends[0], stop);
    close(ends[0]);
    if (process && stop) kill(*process, SIGTERM);
    return process && EndedWell(*process) ? std::optional(output) : std::nullopt;
}

}  // namespace engine
