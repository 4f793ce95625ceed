// Where tests and benchmarks find the project. Told from the place of the running program, which keeps the checkout's
// name out of the objects.
#pragma once

#include <cstdlib>
#include <filesystem>
#include <stdexcept>
#include <string>

inline std::filesystem::path BuildFolder() {
    return std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path();
}
inline std::filesystem::path SourceFolder() { return BuildFolder().parent_path().parent_path(); }
inline std::filesystem::path SampleAtlas() { return SourceFolder() / "build/sample"; }
inline bool HasSampleAtlas() { return std::filesystem::exists(SampleAtlas() / "Models/main_scene.glb"); }
inline std::string SampleGenerator() { return (BuildFolder() / "bin/sample_generator").string(); }

// In the temporary directory, for this process alone; it goes when the process ends.
inline const std::filesystem::path& ScratchFolder() {
    static const struct Scratch {
        Scratch() {
            std::string name = (std::filesystem::temp_directory_path() / "atlas-test-XXXXXX").string();
            if (!mkdtemp(name.data())) throw std::runtime_error("cannot make " + name);
            folder = name;
        }
        ~Scratch() {
            std::error_code ignored;
            std::filesystem::remove_all(folder, ignored);
        }
        std::filesystem::path folder;
    } scratch;
    return scratch.folder;
}
