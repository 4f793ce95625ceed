// The short form of rects in scene files: `anchor="top" size="0 64"` is as wide as the parent, 64 high, at its top.
// Sets the fields without any callback.
#pragma once

#include <string>

#include <pugixml.hpp>

namespace engine {

class RectTransform;

class SceneRects {
public:
    // Whether the element of a node speaks of a rect.
    static bool IsWanted(pugi::xml_node element);

    // These throw std::invalid_argument for a wrong value.
    static void SetAnchor(RectTransform& rect, const std::string& name);
    static void SetPivot(RectTransform& rect, const std::string& pivot);
    static void SetSize(RectTransform& rect, const std::string& size);
    static void SetPosition(RectTransform& rect, const std::string& position);  // two numbers, or three with z
    static void SetMargin(RectTransform& rect, const std::string& margin);  // left, top, right, bottom, or one for all
};

}  // namespace engine
