// The numbers behind an accessor of a glTF file, whatever type they are stored in. What the file claims is held against
// the data that is there; std::runtime_error tells what does not fit.
#pragma once

#include <vector>

#include "engine/base/Bytes.h"
#include "engine/base/Color.h"
#include "engine/base/Maths.h"

namespace tinygltf {
class Model;
struct Accessor;
}  // namespace tinygltf

namespace engine {

class GltfNumbers {
public:
    GltfNumbers(const tinygltf::Model& file, int accessorIndex);
    GltfNumbers(const GltfNumbers&) = delete;

    std::size_t Count() const;

    template <class Vector>
    std::vector<Vector> As() const;  // of 2 to 4 components
    std::vector<Matrix4> AsMatrices() const;
    std::vector<Color> AsColors() const;
    std::vector<unsigned> AsIndices() const;

private:
    std::size_t ElementSize() const { return static_cast<std::size_t>(_componentSize * _componentCount); }
    void BeginWithView(const tinygltf::Model& file);
    void BeginWithZeros(const tinygltf::Model& file);
    void ApplySparse(const tinygltf::Model& file);
    template <class T>
    T Stored(std::size_t element, int component) const;
    template <class T>
    float Scaled(std::size_t element, int component) const;
    float Float(std::size_t element, int component) const;

    const tinygltf::Accessor& _accessor;
    int _componentSize;
    int _componentCount;
    ByteSpan _data;
    std::size_t _stride = 0;
    Bytes _own;  // what a sparse accessor's data lies in
};

// Throws for a view that is not there, or not inside its buffer.
ByteSpan GltfViewBytes(const tinygltf::Model& file, int viewIndex);

}  // namespace engine
