// The names of the bones' texture files. Small bones share numbered sheets; every other id names its own texture.
#pragma once

#include <string>

#include "engine/base/Text.h"

namespace atlas {

class ModelObject;

struct ModelObjectTextureMapper {
    // The stem of the file: "002" for "os talus", "os_coxae" for "os coxae"; none for none.
    static engine::OptionalText TextureName(const engine::OptionalText& normalizedObjectId);
    static std::string TextureName(const ModelObject& modelObject);
};

}  // namespace atlas
