/*
 * Translates the short rect attributes of scene files into the raw fields of a RectTransform. The
 * setters build on each other: SetAnchor also replaces the pivot and may clear sizes, and
 * SetMargin reads the pivot and then overwrites size and position. So the anchor has to come
 * first, and the pivot before the margin.
 */
#include "engine/scene/SceneRects.h"

#include "engine/base/Text.h"
#include "engine/ui/RectTransform.h"

namespace engine {

namespace {

// Min and max are fractions of the parent, with y upwards. Where they differ on an axis, the rect
// stretches along with the parent there.
struct Anchor {
    std::string_view name;
    Vector2 min;
    Vector2 max;
    Vector2 pivot;
};

// Edges and bands are as long as the parent.
constexpr Anchor anchors[] = {
    {"fill", {0, 0}, {1, 1}, {0.5f, 0.5f}},
    {"top", {0, 1}, {1, 1}, {0.5f, 1}},
    {"bottom", {0, 0}, {1, 0}, {0.5f, 0}},
    {"left", {0, 0}, {0, 1}, {0, 0.5f}},
    {"right", {1, 0}, {1, 1}, {1, 0.5f}},
    {"row", {0, 0.5f}, {1, 0.5f}, {0.5f, 0.5f}},
    {"column", {0.5f, 0}, {0.5f, 1}, {0.5f, 0.5f}},
    {"center", {0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}},
    {"top-left", {0, 1}, {0, 1}, {0, 1}},
    {"top-center", {0.5f, 1}, {0.5f, 1}, {0.5f, 1}},
    {"top-right", {1, 1}, {1, 1}, {1, 1}},
    {"middle-left", {0, 0.5f}, {0, 0.5f}, {0, 0.5f}},
    {"middle-right", {1, 0.5f}, {1, 0.5f}, {1, 0.5f}},
    {"bottom-left", {0, 0}, {0, 0}, {0, 0}},
    {"bottom-center", {0.5f, 0}, {0.5f, 0}, {0.5f, 0}},
    {"bottom-right", {1, 0}, {1, 0}, {1, 0}},
};

// A described field; the setters would send callbacks.
template <class T>
T& FieldOf(RectTransform& rect, std::string_view name) {
    // The name must be that of a described field and T its exact type, since neither is checked
    // here.
    return *static_cast<T*>(TypeInfo::Of<RectTransform>().Field(name)->address(&rect));
}

// Throws unless each part is a number and their count is among the allowed ones, so callers may
// index the result without looking.
std::vector<float> Numbers(const std::string& text, std::initializer_list<std::size_t> allowedCounts) {
    std::vector<float> numbers;
    for (const std::string& part : Split(text, " ", false)) {
        const std::optional<float> number = ParseFloat(part);
        if (!number) throw ValueError("\"" + part + "\" is no number");
        numbers.push_back(*number);
    }
    if (std::find(allowedCounts.begin(), allowedCounts.end(), numbers.size()) == allowedCounts.end())
        throw ValueError("\"" + text + "\" has another count of numbers than it should");
    return numbers;
}

}  // namespace

// One of these attributes or child elements is enough; a position alone does not ask for a rect.
bool SceneRects::IsWanted(pugi::xml_node element) {
    for (const char* attribute : {"anchor", "size", "pivot", "margin"})
        if (element.attribute(attribute)) return true;
    return element.child("Canvas") || element.child("RectTransform");
}

void SceneRects::SetAnchor(RectTransform& rect, const std::string& name) {
    const auto anchor =
        std::find_if(std::begin(anchors), std::end(anchors), [&](const Anchor& a) { return a.name == name; });
    if (anchor == std::end(anchors)) throw ValueError("there is no anchor \"" + name + "\"");
    FieldOf<Vector2>(rect, "_anchorMin") = anchor->min;
    FieldOf<Vector2>(rect, "_anchorMax") = anchor->max;
    FieldOf<Vector2>(rect, "_pivot") = anchor->pivot;
    Vector2& size = FieldOf<Vector2>(rect, "_sizeDelta");
    for (int axis = 0; axis < 2; ++axis)
        if (anchor->min[axis] != anchor->max[axis]) size[axis] = 0;
}

void SceneRects::SetPivot(RectTransform& rect, const std::string& pivot) {
    const std::vector<float> numbers = Numbers(pivot, {2});
    FieldOf<Vector2>(rect, "_pivot") = {numbers[0], numbers[1]};
}

void SceneRects::SetSize(RectTransform& rect, const std::string& size) {
    const std::vector<float> numbers = Numbers(size, {2});
    FieldOf<Vector2>(rect, "_sizeDelta") = {numbers[0], numbers[1]};
}

void SceneRects::SetPosition(RectTransform& rect, const std::string& position) {
    const std::vector<float> numbers = Numbers(position, {2, 3});
    FieldOf<Vector2>(rect, "_anchoredPosition") = {numbers[0], numbers[1]};
    // With two numbers the old z stays.
    if (numbers.size() == 3) FieldOf<float>(rect, "_z") = numbers[2];
}

void SceneRects::SetMargin(RectTransform& rect, const std::string& margin) {
    std::vector<float> numbers = Numbers(margin, {1, 4});
    if (numbers.size() == 1) numbers.assign(4, numbers[0]);
    // The margins shrink the rect, and the position moves the pivot to where the remaining area
    // has it. For "10 20 30 40" and a pivot in the middle, the size is (-40, -60) and the position
    // (10 * 0.5 - 30 * 0.5, 40 * 0.5 - 20 * 0.5) = (-10, 10).
    const float left = numbers[0], top = numbers[1], right = numbers[2], bottom = numbers[3];
    const Vector2 pivot = FieldOf<Vector2>(rect, "_pivot");
    FieldOf<Vector2>(rect, "_sizeDelta") = {-left - right, -top - bottom};
    FieldOf<Vector2>(rect, "_anchoredPosition") = {left * (1 - pivot.x) - right * pivot.x,
                                                   bottom * (1 - pivot.y) - top * pivot.y};
}

}  // namespace engine
