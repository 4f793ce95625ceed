// Adds the body regions to a parsed body. They come from the content database and get empty nodes below "BodyRegions".
#pragma once

#include <unordered_map>

#include "body/model/BodyModel.h"

namespace atlas {

class BodyRegionsFactory {
public:
    BodyRegionsFactory(engine::Node& rootNode, BodyModel& model);

    void AddRegions();
    // The bones that lie in a region, mirrored copies too; teeth count with the jaws.
    ModelObjectList GetChildrens(const std::string& regionId) const;

private:
    engine::Node& _rootNode;
    BodyModel& _model;
    std::unordered_map<std::string, ModelObjectList> _objects;  // by normalized id
};

}  // namespace atlas
