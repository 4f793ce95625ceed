// Where tests and benchmarks find the project. Told from the place of the running program, which keeps the checkout's
// name out of the objects.
#pragma once

#include <filesystem>
#include <string>

inline std::filesystem::path BuildFolder() {
    return std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path();
}
inline std::filesystem::path SourceFolder() { return BuildFolder().parent_path().parent_path(); }
inline std::filesystem::path SampleAtlas() { return SourceFolder() / "build/sample"; }
inline std::string SampleGenerator() { return (BuildFolder() / "bin/sample_generator").string(); }
