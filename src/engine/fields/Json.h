// Records and lists as compact JSON, described fields in their order. Enumerators are integers, bytes are numbers, an
// absent text is "", an absent list [], and an absent record one of zeros. Unknown keys are skipped; where a key is
// missing or null, the value keeps what its constructor gave it. Refs, events and undescribed classes are not stored.
// Both directions stream: no tree of the text is ever in memory.
#pragma once

#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>

#include "engine/fields/TypeInfo.h"

namespace engine {

// Names the key and what is wrong with it: "labelStates[2].text: ...".
class JsonError : public std::runtime_error {
    using std::runtime_error::runtime_error;
};

using TextSink = std::function<void(std::string_view part)>;

void WriteJson(const ValueType& type, const void* value, const TextSink& write);
void ReadJson(const ValueType& type, void* value, std::string_view json);

template <class T>
std::string ToJson(const T& value) {
    // Measured first, because a text that grows step by step takes three times its memory.
    std::size_t size = 0;
    WriteJson(ValueTypeOf<T>(), &value, [&](std::string_view part) { size += part.size(); });
    std::string json;
    json.reserve(size);
    WriteJson(ValueTypeOf<T>(), &value, [&](std::string_view part) { json += part; });
    return json;
}

template <class T>
T FromJson(std::string_view json) {
    T value{};
    ReadJson(ValueTypeOf<T>(), &value, json);
    return value;
}

}  // namespace engine
