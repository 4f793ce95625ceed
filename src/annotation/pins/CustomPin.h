// A pin that the user has stuck into a structure, as the file of pins holds it.
#pragma once

#include <memory>
#include <optional>

#include "common/EncodedVectors.h"
#include "engine/base/Text.h"

namespace atlas {

struct CustomPin {
    static constexpr std::string_view StoredName = "CustomPin";

    engine::OptionalText parentSceneNodeName;
    std::optional<SomaVector3> serializablePosition;  // both in the world
    std::optional<SomaQuaternion> serializableRotation;
    engine::OptionalText pinId;
    engine::OptionalText title;
    engine::OptionalText description;

    engine::Vector3 Position() const;
    engine::Quaternion Rotation() const;  // the identity for what is no rotation, such as four zeros
};
BOOST_DESCRIBE_STRUCT(CustomPin, (),
                      (parentSceneNodeName, serializablePosition, serializableRotation, pinId, title, description))

using CustomPinPtr = std::shared_ptr<CustomPin>;

}  // namespace atlas
