/*
 * Reads the numbers of a glTF accessor out of the file's buffers as vectors, matrices, colours or
 * indices. The constructor does the checking: it finds the element's size, begins with a buffer
 * view or with zeros, and then writes sparse changes over them. From then on _data and _stride
 * describe where each element lies, and the reading methods rely on that without testing bounds
 * again. Vertex values pass through Float, which picks the stored type and scales normalized
 * integers, while indices are read directly as whole numbers.
 */
#include "engine/render/GltfNumbers.h"

#include <tiny_gltf.h>

#include "engine/base/Text.h"

namespace engine {

namespace {

// Negative indices throw as well, so the -1 by which the parser marks an absent reference ends
// here, too.
template <class T>
const T& At(const std::vector<T>& list, int index, const char* what) {
    if (index < 0 || static_cast<std::size_t>(index) >= list.size())
        throw std::runtime_error(Format("{0} {1} is named, but there are only {2}", what, index, list.size()));
    return list[static_cast<std::size_t>(index)];
}

// From the first element to the last.
ByteSpan Elements(ByteSpan view, std::size_t offset, std::size_t count, std::size_t size, std::size_t stride) {
    // Without elements the offset does not matter, and count - 1 below would wrap round.
    if (count == 0) return {};
    const std::size_t room = offset <= view.size() ? view.size() - offset : 0;
    // Dividing avoids a product that a huge count could overflow. The stride must not be 0. With
    // 36 bytes of room, a size of 12 and a stride of 16, (36 - 12) / 16 is 1, so two elements fit
    // and take 16 + 12 = 28 bytes: the last one needs no gap behind it.
    if (size > room || count - 1 > (room - size) / stride)
        throw std::runtime_error(Format("an accessor claims {0} elements, but the data is too short for them", count));
    return view.subspan(offset, (count - 1) * stride + size);
}

}  // namespace

ByteSpan GltfViewBytes(const tinygltf::Model& file, int viewIndex) {
    const tinygltf::BufferView& view = At(file.bufferViews, viewIndex, "buffer view");
    const ByteSpan buffer = At(file.buffers, view.buffer, "buffer").data;
    // Compared in two steps, since the sum of offset and length could overflow. The returned span
    // refers to the file's own buffer, so the file must stay alive and unchanged while it is used.
    if (view.byteOffset > buffer.size() || view.byteLength > buffer.size() - view.byteOffset)
        throw std::runtime_error(Format("buffer view {0} lies outside its buffer", viewIndex));
    return buffer.subspan(view.byteOffset, view.byteLength);
}

GltfNumbers::GltfNumbers(const tinygltf::Model& file, int accessorIndex)
    : _accessor(At(file.accessors, accessorIndex, "accessor")),
      _componentSize(tinygltf::GetComponentSizeInBytes(static_cast<std::uint32_t>(_accessor.componentType))),
      _componentCount(tinygltf::GetNumComponentsInType(static_cast<std::uint32_t>(_accessor.type))) {
    // The parser's size functions answer with a negative number for types that they do not know.
    if (_componentSize <= 0 || _componentCount <= 0) throw std::runtime_error("an accessor has an unknown type");
    if (_accessor.sparse.isSparse && _accessor.bufferView < 0)
        BeginWithZeros(file);
    else
        BeginWithView(file);
    // Comes last, as it needs the stride and the first values that either beginning has set.
    if (_accessor.sparse.isSparse) ApplySparse(file);
}

std::size_t GltfNumbers::Count() const { return _accessor.count; }

template <class Vector>
std::vector<Vector> GltfNumbers::As() const {
    // More components than needed are fine, and the rest is ignored: four can be read as a
    // Vector3, but three not as a Vector4.
    if (_componentCount < Vector::length()) throw std::runtime_error("an accessor has too few components for its use");
    std::vector<Vector> values(Count());
    for (std::size_t i = 0; i < Count(); ++i)
        for (int component = 0; component < Vector::length(); ++component) values[i][component] = Float(i, component);
    return values;
}
// The template's body is in this file alone, so other files can use just the vector types that are
// listed here.
template std::vector<Vector2> GltfNumbers::As() const;
template std::vector<Vector3> GltfNumbers::As() const;
template std::vector<Vector4> GltfNumbers::As() const;

// Stored column by column, as glm keeps them: component 13 goes to column 3, row 1.
std::vector<Matrix4> GltfNumbers::AsMatrices() const {
    if (_componentCount != 16) throw std::runtime_error("an accessor has too few components for its use");
    std::vector<Matrix4> matrices(Count());
    for (std::size_t i = 0; i < Count(); ++i)
        for (int component = 0; component < 16; ++component)
            matrices[i][component / 4][component % 4] = Float(i, component);
    return matrices;
}

// The file's colours are linear and are converted just like the material's factors. Those with
// three components take the alpha that Color gives by default.
std::vector<Color> GltfNumbers::AsColors() const {
    std::vector<Color> colors;
    if (_componentCount > 3)
        for (const Vector4 c : As<Vector4>()) colors.push_back(Color(c.x, c.y, c.z, c.w).ToSRGB());
    else
        for (const Vector3 c : As<Vector3>()) colors.push_back(Color(c.x, c.y, c.z).ToSRGB());
    return colors;
}

// Does not go through Float, since a float cannot hold every whole number above 16777216.
std::vector<unsigned> GltfNumbers::AsIndices() const {
    std::vector<unsigned> indices(Count());
    for (std::size_t i = 0; i < Count(); ++i) {
        switch (_accessor.componentType) {
            case TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE:
                indices[i] = Stored<std::uint8_t>(i, 0);
                break;
            case TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT:
                indices[i] = Stored<std::uint16_t>(i, 0);
                break;
            case TINYGLTF_COMPONENT_TYPE_UNSIGNED_INT:
                indices[i] = Stored<std::uint32_t>(i, 0);
                break;
            default:
                throw std::runtime_error("indices are stored as numbers of a wrong type");
        }
    }
    return indices;
}

void GltfNumbers::BeginWithView(const tinygltf::Model& file) {
    const int stride = _accessor.ByteStride(At(file.bufferViews, _accessor.bufferView, "buffer view"));
    // Compared as signed numbers, because the parser answers -1 for a stride that does not suit
    // the component type. That is caught here, too.
    if (stride < static_cast<int>(ElementSize())) throw std::runtime_error("the elements of an accessor overlap");
    _stride = static_cast<std::size_t>(stride);
    _data = Elements(GltfViewBytes(file, _accessor.bufferView), _accessor.byteOffset, Count(), ElementSize(), _stride);
}

// Zeros take no room in the file, but whatever uses them does.
void GltfNumbers::BeginWithZeros(const tinygltf::Model& file) {
    // Limits the claimed count by the bytes in all buffers, so a small file cannot ask for any
    // amount of memory: with 1000 bytes, at most 1000 elements are accepted.
    std::size_t most = 0;
    for (const tinygltf::Buffer& buffer : file.buffers) most += buffer.data.size();
    if (Count() > most)
        throw std::runtime_error(Format("a sparse accessor claims {0} elements, too many for this file", Count()));
    _stride = ElementSize();
    _own.resize(Count() * _stride);
}

// A sparse accessor lists the elements that differ from what it begins with.
void GltfNumbers::ApplySparse(const tinygltf::Model& file) {
    const auto& sparse = _accessor.sparse;
    const int indexSize = tinygltf::GetComponentSizeInBytes(static_cast<std::uint32_t>(sparse.indices.componentType));
    if (indexSize <= 0 || indexSize > 4) throw std::runtime_error("indices are stored as numbers of a wrong type");
    // A negative count turns into a huge one here, which Elements then refuses.
    const auto count = static_cast<std::size_t>(sparse.count), step = static_cast<std::size_t>(indexSize);
    const auto listed = [&](const auto& list, std::size_t size) {
        return Elements(GltfViewBytes(file, list.bufferView), static_cast<std::size_t>(list.byteOffset), count, size,
                        size);
    };
    const ByteSpan indices = listed(sparse.indices, step), values = listed(sparse.values, ElementSize());
    // After BeginWithZeros the storage is already filled. Otherwise the viewed bytes are copied
    // with their gaps, so the same stride fits and the file's buffer is not written to.
    if (_own.empty()) _own.assign(_data.begin(), _data.end());
    for (std::size_t i = 0; i < count; ++i) {
        std::uint32_t index = 0;
        // Indices of one or two bytes fill the low end of the zeroed number on little-endian
        // machines: the bytes 5 and 1 give 5 + 256 = 261.
        std::memcpy(&index, &indices[i * step], step);
        if (index >= Count()) throw std::runtime_error("a sparse accessor changes an element that is not there");
        std::memcpy(&_own[index * _stride], &values[i * ElementSize()], ElementSize());
    }
    _data = _own;
}

template <class T>
T GltfNumbers::Stored(std::size_t element, int component) const {
    // Copied byte by byte, as an element need not lie at an address that suits T. The caller must
    // choose a T that matches the accessor's component type.
    T value;
    std::memcpy(&value, _data.data() + element * _stride + static_cast<std::size_t>(component * _componentSize),
                sizeof(T));
    return value;
}

template <class T>
float GltfNumbers::Scaled(std::size_t element, int component) const {
    const auto value = static_cast<float>(Stored<T>(element, component));
    // A normalized unsigned byte of 255 becomes 1. Signed types reach one step further below zero,
    // so -128 / 127 is held at -1. Without the flag the number stays as it is, as joint numbers
    // need.
    return _accessor.normalized ? std::max(value / static_cast<float>(std::numeric_limits<T>::max()), -1.0f) : value;
}

float GltfNumbers::Float(std::size_t element, int component) const {
    switch (_accessor.componentType) {
        case TINYGLTF_COMPONENT_TYPE_FLOAT:
            return Stored<float>(element, component);
        case TINYGLTF_COMPONENT_TYPE_BYTE:
            return Scaled<std::int8_t>(element, component);
        case TINYGLTF_COMPONENT_TYPE_UNSIGNED_BYTE:
            return Scaled<std::uint8_t>(element, component);
        case TINYGLTF_COMPONENT_TYPE_SHORT:
            return Scaled<std::int16_t>(element, component);
        case TINYGLTF_COMPONENT_TYPE_UNSIGNED_SHORT:
            return Scaled<std::uint16_t>(element, component);
        default:
            // Unsigned 32-bit integers end here as well: AsIndices accepts them, but vertices may
            // not use them.
            throw std::runtime_error("vertices are stored as numbers of a wrong type");
    }
}

}  // namespace engine
