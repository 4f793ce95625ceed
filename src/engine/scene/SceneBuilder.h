// Builds nodes from a scene or template file, as far as it gets in the time that it is given. No callback runs: first
// all nodes and components are made, then their fields are set, because these may point anywhere. The format is
// described in docs/scene-files.md.
#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Node.h"
#include "engine/scene/NodeImporter.h"
#include "engine/scene/SceneFile.h"

namespace engine {

class SceneBuilder {
public:
    // Into a scene that is not activated. Throws SceneError, as Continue does.
    SceneBuilder(std::string_view sceneName, Scene& scene);
    // One node from a template, below the parent or at the root of the scene.
    SceneBuilder(std::shared_ptr<const SceneFile> file, const SceneParameters& parameters, Node* parent, Scene* scene);

    // Works on for about this long; true when everything is built.
    bool Continue(double seconds);
    float Progress() const;

    // A node from a template, with its callbacks run where it is active.
    static Node* Make(std::shared_ptr<const SceneFile> file, const SceneParameters& parameters, Node* parent);

private:
    using Scope = std::shared_ptr<const SceneScope>;

    // An element that says something about a node, with the file that it stands in.
    struct Part {
        pugi::xml_node element;
        Scope scope;

        std::string Text(const char* attribute) const;
        [[noreturn]] void Fail(std::string_view reason) const { scope->Fail(element, reason); }
    };
    struct Job {
        Part part;
        Node* parent;
    };
    struct Attribute {
        const char* name;
        void (*read)(SceneBuilder& builder, const Part& part, Node& node, const std::string& value);
    };
    static const std::vector<Attribute>& Attributes();

    bool DoNext(double seconds);
    void MakeNode(const Job& job);
    void AddToNode(const Job& job);
    void ReadNode(const std::vector<Part>& parts, Node& node, bool isNew);
    void ReadAttributes(const Part& part, const Part* templatePart, Node& node);
    void MakeComponent(const Part& part, Node& node, bool mayExist);
    void Import(Node& node, const std::string& path);
    void BindClick(const Part& part, Node& node, const std::string& operation);

    // The element, the template that it uses, the one which that uses, ...
    std::vector<Part> PartsOf(const Part& part);
    Part TemplatePart(std::shared_ptr<const SceneFile> file, const Part& user) const;

    Scene* _scene = nullptr;
    Node* _made = nullptr;  // the first one
    std::map<std::string, std::shared_ptr<const SceneFile>> _templates;
    std::vector<Job> _jobs;  // the next one last
    std::vector<Component*> _components;
    std::vector<std::function<void()>> _links;  // what waits until all nodes are there
    std::size_t _linked = 0;

    std::unique_ptr<NodeImporter> _importer;
    int _elements = 0;  // in the scene's own file
    int _elementsDone = 0;
    int _imports = 0;
    int _importsDone = 0;
};

}  // namespace engine
