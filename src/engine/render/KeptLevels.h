// The coarser levels of a model's meshes in a file, so that they are made only once. A file that is broken, foreign or
// out of date costs the time to make them again, and nothing else.
#pragma once

#include <cstdint>
#include <functional>
#include <mutex>
#include <unordered_map>

#include "engine/io/Files.h"
#include "engine/render/Mesh.h"

namespace engine {

class KeptLevels {
public:
    explicit KeptLevels(Path file);  // may not exist yet; without a name nothing is kept

    // From the file where it has those of this very shape, else by `make`. Several threads may ask at once.
    std::vector<MeshLevel> Get(const Mesh& mesh, const std::function<std::vector<MeshLevel>()>& make);
    // Writes what was asked for, if any of it is new.
    void Save() const;

private:
    using Key = std::uint64_t;
    static Key KeyOf(const Mesh& mesh);

    Path _file;
    Bytes _bytes;
    std::unordered_map<Key, ByteSpan> _stored;
    std::mutex _mutex;  // of what follows
    std::unordered_map<Key, Bytes> _wanted;
    bool _hasNew = false;
};

}  // namespace engine
