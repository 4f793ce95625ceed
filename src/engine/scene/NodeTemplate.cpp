/*
 * Registers node templates as a kind of resource for .xml files and leaves the making of nodes to
 * SceneBuilder.
 */
#include "engine/scene/NodeTemplate.h"

#include "engine/io/Resources.h"
#include "engine/scene/SceneBuilder.h"

namespace engine {

namespace {
// The variable exists for its initialiser, which registers the kind at program start.
[[maybe_unused]] const bool isKindOfResource =
    Resources::AddKind<NodeTemplate>({{".xml"}, [](const Path& file, std::string_view) -> std::shared_ptr<void> {
                                          return std::make_shared<NodeTemplate>(std::make_shared<SceneFile>(file));
                                      }});
}

Node* NodeTemplate::Make(Node* parent, const SceneParameters& parameters) const {
    return SceneBuilder::Make(_file, parameters, parent);
}

}  // namespace engine
