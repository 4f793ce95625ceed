// Tells the interface state what it needs to know of the body.
#pragma once

#include "state/StateSurroundings.h"

namespace atlas {

class BodySurroundings : public StateSurroundings {
public:
    int NumberOfLevels(BodySystemsType system) const override;
    std::string ObjectId(const ModelObject& modelObject) const override;
};

}  // namespace atlas
