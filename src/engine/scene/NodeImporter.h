// Fills a node of a scene that is being loaded from a file of another kind, such as a model: in slices, so that the
// loading bar moves. In a scene file: `<node name="Body" import="models/body"/>`. The importer makes nodes with
// Node::Create(name, parent) and components with Node::Add; no callback runs before the scene is activated.
#pragma once

#include <functional>
#include <memory>
#include <string_view>

#include "engine/scene/Object.h"

namespace engine {

class Node;

class NodeImporter {
public:
    virtual ~NodeImporter() = default;

    // Works on for about this long and returns true when everything is there. Throws std::runtime_error with what is
    // wrong with the file; the half-filled node is then thrown away.
    virtual bool Continue(double seconds) = 0;
    virtual float Progress() const = 0;

    // Makes the importer for a path; null when there is no such file. One for the whole program.
    using Maker = std::function<std::unique_ptr<NodeImporter>(Node& target, std::string_view path)>;
    static bool SetMaker(Maker maker);
    static const Maker& TheMaker();
    static std::unique_ptr<NodeImporter> Make(Node& target, std::string_view path);
};

}  // namespace engine
