// What can be done with the values of one C++ type without knowing it when compiling: the ground under scene files,
// JSON, the binary object format, copies of templates and the object dump.
#pragma once

#include <typeindex>

namespace engine {

class ValueType {
public:
    explicit ValueType(std::type_index index) : _index(index) {}
    virtual ~ValueType() = default;
    std::type_index Index() const { return _index; }

private:
    std::type_index _index;
};

template <class T>
const ValueType& ValueTypeOf() {
    static const ValueType type{std::type_index(typeid(T))};
    return type;
}

}  // namespace engine
