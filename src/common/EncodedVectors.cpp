/*
 * Converts vectors to comma-separated text and back. The constructors pass the addresses of their
 * own fields to Decode, which fills them from left to right, so the order in those lists is the
 * order in the text.
 */
#include "common/EncodedVectors.h"

#include <initializer_list>

#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace atlas {

namespace {

// Five decimals are kept, so finer differences are lost on the way through text.
std::string Encode(std::initializer_list<float> components) {
    std::vector<std::string> texts;
    for (const float component : components) texts.push_back(engine::ToFixed(component, 5));
    return engine::Join(texts, ",");
}

void Decode(std::string_view encoded, std::initializer_list<float*> components) {
    // An absent vector is no error: the fields keep their zeros and nothing is logged.
    if (encoded.empty() || engine::ToLower(encoded) == "null") return;
    // Typed texts may hold the typographic minus sign.
    const std::string text = engine::Replace(encoded, "\u2212", "-");
    const std::vector<std::string> pieces = engine::Split(text, ",");
    std::size_t index = 0;
    for (float* component : components) {
        // Stops at the first bad piece: "1.5,abc,2" gives 1.5, 0, 0. Surplus pieces are ignored
        // without a message.
        const auto value = index < pieces.size() ? engine::ParseFloat(pieces[index]) : std::nullopt;
        if (!value) {
            const std::string reason = index < pieces.size() ? "\"" + pieces[index] + "\" is not a number"
                                                             : "component " + std::to_string(index + 1) + " is missing";
            engine::LogError("error parsing " + text + " + : " + reason);
            return;
        }
        *component = *value;
        ++index;
    }
}

}  // namespace

SomaVector2::SomaVector2(std::string_view encoded) { Decode(encoded, {&x, &y}); }
std::string SomaVector2::ToString() const { return Encode({x, y}); }

SomaVector3::SomaVector3(std::string_view encoded) { Decode(encoded, {&x, &y, &z}); }
std::string SomaVector3::ToString() const { return Encode({x, y, z}); }

}  // namespace atlas
