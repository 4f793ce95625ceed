// A node in a template file, to be made as often as wanted. Scene files use templates by `use`, code may load them as
// resources: `Resources::Load<NodeTemplate>("templates/list/row")`.
#pragma once

#include <memory>

#include "engine/scene/SceneFile.h"

namespace engine {

class Node;

class NodeTemplate {
public:
    explicit NodeTemplate(std::shared_ptr<const SceneFile> file) : _file(std::move(file)) {}

    // Below the parent, or at the root of the active scene; created and enabled where it is active. Throws SceneError.
    Node* Make(Node* parent, const SceneParameters& parameters = {}) const;

private:
    std::shared_ptr<const SceneFile> _file;
};

}  // namespace engine
