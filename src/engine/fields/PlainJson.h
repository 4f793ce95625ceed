// JSON without a class of its own, as its library knows it.
#pragma once

#include <stdexcept>
#include <string_view>

#include <nlohmann/json.hpp>

namespace engine {

// Throws std::exception for what is no JSON, or is nested so deeply that nobody can have meant it: whoever copies such
// values goes one call deeper for each bracket.
template <class Json = nlohmann::json>
Json ParsePlainJson(std::string_view text) {
    constexpr int MaxDepth = 50;
    return Json::parse(text, [](int depth, auto, const auto&) {
        if (depth > MaxDepth) throw std::runtime_error("it is nested too deeply");
        return true;
    });
}

}  // namespace engine
