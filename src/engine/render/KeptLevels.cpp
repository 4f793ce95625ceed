/*
 * Keeps the detail levels of meshes in a file, so that they need not be made at each start. The
 * constructor indexes the old file by key in _stored; Get returns the entry for a mesh if it
 * passes the checks in Read, and otherwise calls `make`. Each key that was asked for is noted in
 * _wanted, and Save writes just those, so entries no longer used drop out when the file is
 * rewritten.
 */
#include "engine/render/KeptLevels.h"

#include <functional>

namespace engine {

namespace {

// Goes up with every change of how levels are made or written.
constexpr std::uint64_t Mark = 0x4c45'5645'4c53'0001;

// Only a view: it holds as long as the vector lives and is not resized.
template <class T>
ByteSpan AsBytes(const std::vector<T>& values) {
    return {reinterpret_cast<const std::uint8_t*>(values.data()), values.size() * sizeof(T)};
}

// Writes the number of levels, then for each its error and, per submesh, the index count and the
// indices. The number of submeshes is not written; Read takes it from the mesh. Even without
// levels the count is there, so the result is never empty, which Save relies on.
Bytes Written(const std::vector<MeshLevel>& levels) {
    ByteWriter writer;
    writer.Add(static_cast<std::int32_t>(levels.size()));
    for (const MeshLevel& level : levels) {
        writer.Add(level.error);
        for (const SubMesh& part : level.subMeshes) {
            writer.Add(static_cast<std::int32_t>(part.indices.size()));
            writer.AddBytes(AsBytes(part.indices));
        }
    }
    return writer.Take();
}

std::vector<unsigned> ReadTriangles(ByteReader& reader, std::size_t vertexCount) {
    std::vector<unsigned> indices(reader.GetCount(sizeof(unsigned)));
    const ByteSpan bytes = reader.GetBytes(indices.size() * sizeof(unsigned));
    // The bytes may lie at any address, so they are copied rather than read as unsigned in place.
    if (!bytes.empty()) std::memcpy(indices.data(), bytes.data(), bytes.size());
    if (indices.size() % 3 != 0 || std::ranges::any_of(indices, [&](unsigned index) { return index >= vertexCount; }))
        throw std::runtime_error("its triangles are not those of the mesh");
    return indices;
}

std::vector<MeshLevel> Read(ByteSpan bytes, const Mesh& mesh) {
    ByteReader reader(bytes);
    std::vector<MeshLevel> levels(reader.GetCount(sizeof(float)));
    float error = 0;
    for (MeshLevel& level : levels) {
        level.error = reader.Get<float>();
        // Errors may stay equal but not fall: 0.1, 0.1, 0.3 passes, 0.3, 0.1 throws. Starting from
        // 0 and negating the test also refuses negative values and NaN.
        if (!(level.error >= error)) throw std::runtime_error("its levels are out of order");
        error = level.error;
        for (std::size_t part = 0; part < mesh.SubMeshes().size(); ++part)
            level.subMeshes.push_back({ReadTriangles(reader, mesh.Positions().size())});
    }
    return levels;
}

}  // namespace

KeptLevels::KeptLevels(Path file) : _file(std::move(file)) {
    if (_file.empty() || !Files::Exists(_file)) return;
    try {
        _bytes = Files::ReadBytes(_file);
        ByteReader reader(_bytes);
        // A file with another mark is ignored as a whole, so all levels are made anew.
        if (reader.Get<std::uint64_t>() != Mark) return;
        while (!reader.AtEnd()) {
            const Key key = reader.Get<Key>();
            // The right side is evaluated first, so an entry that is cut short throws before its
            // key gets into _stored.
            _stored[key] = reader.GetBytes(reader.GetCount(1));
        }
    } catch (const std::exception&) {
        // The entries before the fault still hold.
    }
}

// All that the levels are made from.
KeptLevels::Key KeptLevels::KeyOf(const Mesh& mesh) {
    Key key = 0;
    const auto add = [&](const auto& values) {
        const ByteSpan bytes = AsBytes(values);
        const Key hash = std::hash<std::string_view>()({reinterpret_cast<const char*>(bytes.data()), bytes.size()});
        // Multiplying at each step makes the order of the lists count, so the same indices split
        // differently among submeshes lead to another key in practice. Should std::hash give other
        // values elsewhere, the old keys are just not found.
        key = (key ^ hash) * 0x9e37'79b9'7f4a'7c15 + bytes.size();
    };
    add(mesh.Positions()), add(mesh.Normals()), add(mesh.UV());
    for (const SubMesh& part : mesh.SubMeshes()) add(part.indices);
    return key;
}

// Without a file nothing is kept. The lock guards only _wanted and _hasNew: _stored no longer
// changes after the constructor, and `make` runs outside the lock so that threads can work side by
// side. Two threads with the same mesh may both make its levels; the later result is kept.
std::vector<MeshLevel> KeptLevels::Get(const Mesh& mesh, const std::function<std::vector<MeshLevel>()>& make) {
    if (_file.empty()) return make();
    const Key key = KeyOf(mesh);
    if (const auto stored = _stored.find(key); stored != _stored.end()) {
        try {
            std::vector<MeshLevel> levels = Read(stored->second, mesh);
            const std::lock_guard lock(_mutex);
            // Adds an empty entry, which tells Save to copy the stored bytes; bytes already made
            // for this key are left alone.
            _wanted.try_emplace(key);  // its bytes are in the old file
            return levels;
        } catch (const std::exception&) {
            // They are made again.
        }
    }
    std::vector<MeshLevel> levels = make();
    const std::lock_guard lock(_mutex);
    _wanted[key] = Written(levels);
    _hasNew = true;
    return levels;
}

// If nothing was made, the file stays untouched, unused entries included. No lock is taken, so no
// Get may run at the same time.
void KeptLevels::Save() const {
    if (!_hasNew) return;
    ByteWriter writer;
    writer.Add(Mark);
    for (const auto& [key, made] : _wanted) {
        const ByteSpan levels = made.empty() ? _stored.at(key) : ByteSpan(made);
        writer.Add(key);
        writer.Add(static_cast<std::int32_t>(levels.size()));
        writer.AddBytes(levels);
    }
    try {
        Files::MakeFolder(_file.parent_path());
        Files::WriteOverLink(_file, writer.Written());
    } catch (const std::exception&) {
        // The next start makes them again.
    }
}

}  // namespace engine
