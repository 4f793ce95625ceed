// Puts a pin in the middle of an object.
#pragma once

#include <functional>

#include "body/model/ModelObject.h"

namespace atlas {

class ObjectHighlighter {
public:
    // How pins are placed; set by the pin manager.
    using PlacePin =
        std::function<engine::Node*(engine::Node& parent, engine::Vector3 position, engine::Quaternion rotation)>;
    static void SetPlacePin(PlacePin placePin);

    // One that has a pin keeps it.
    static void HightlightObject(const ModelObject& modelObject);
};

}  // namespace atlas
