/*
 * Turns the XML of scene and template files into nodes and components, in small steps that can be
 * spread over frames. Jobs, one for each node or "at" element, lie on a stack; doing one creates
 * or finds its node, reads the attributes, adds the components and pushes the children. Reading
 * component fields and binding clicks is put off as links, which run once the jobs are used up,
 * and FillAbsentFields comes last. A running model import goes before all of these. PartsOf
 * resolves templates by listing an element together with the templates it builds on, each with its
 * own scope of parameters.
 */
#include "engine/scene/SceneBuilder.h"

#include "engine/app/Clock.h"
#include "engine/base/Text.h"
#include "engine/io/Resources.h"
#include "engine/scene/Failure.h"
#include "engine/scene/NodeLife.h"
#include "engine/scene/Scene.h"
#include "engine/scene/SceneFields.h"
#include "engine/scene/SceneRects.h"
#include "engine/ui/RectTransform.h"

namespace engine {

namespace {

template <class T>
T Read(const std::string& text) {
    T value{};
    ValueTypeOf<T>().FromText(&value, text);
    return value;
}

bool IsNamed(pugi::xml_node element, const char* name) { return std::strcmp(element.name(), name) == 0; }

RectTransform& RectOf(Node& node) {
    if (!node.Rect()) throw ValueError("the node has no rect");
    return *node.Rect();
}

// How much there is to do, for the progress.
void Count(pugi::xml_node element, int& elements, int& imports) {
    // Sees only the file itself, not what its templates bring. A node with an import and one
    // component inside it adds 2 to the elements and 1 to the imports.
    for (const pugi::xml_node child : element.children()) {
        if (child.type() != pugi::node_element) continue;
        ++elements;
        imports += !child.attribute("import").empty();
        Count(child, elements, imports);
    }
}

}  // namespace

std::string SceneBuilder::Part::Text(const char* attribute) const {
    // A missing attribute has the value "" in pugixml, so it reads as empty text here.
    return scope->Text(element, element.attribute(attribute).value());
}

SceneBuilder::SceneBuilder(std::string_view sceneName, Scene& scene) : _scene(&scene) {
    const auto scope = std::make_shared<SceneScope>();
    scope->file = SceneFile::Load("scenes/" + std::string(sceneName));
    const Part root{scope->file->Root(), scope};
    if (!IsNamed(root.element, "scene")) root.Fail("a scene file begins with <scene>");
    Count(root.element, _elements, _imports);
    // Pushed from last to first, because DoNext takes jobs from the back: the first root in the
    // file is made first. Without a parent, the nodes become roots of the scene.
    for (pugi::xml_node node = root.element.last_child(); node; node = node.previous_sibling())
        if (node.type() == pugi::node_element) _jobs.push_back({{node, scope}, nullptr});
}

SceneBuilder::SceneBuilder(std::shared_ptr<const SceneFile> file, const SceneParameters& parameters, Node* parent,
                           Scene* scene)
    : _scene(scene) {
    Part part = TemplatePart(std::move(file), {});
    // The given values go into a copy of the scope, over the defaults that TemplatePart has read.
    // Only names that the template declares are accepted.
    const auto scope = std::make_shared<SceneScope>(*part.scope);
    for (const auto& [name, value] : parameters) {
        if (!scope->parameters.contains(name)) part.Fail("the template has no parameter \"" + name + "\"");
        scope->parameters[name] = value;
    }
    part.scope = scope;
    _jobs.push_back({part, parent});
}

Node* SceneBuilder::Make(std::shared_ptr<const SceneFile> file, const SceneParameters& parameters, Node* parent) {
    // The scene matters only for a node without a parent, so the active scene is asked for, and
    // perhaps created, only then.
    SceneBuilder builder(std::move(file), parameters, parent, parent ? nullptr : SceneManager::Active());
    try {
        while (!builder.Continue(Infinity)) continue;
    } catch (...) {
        // Takes the half-built tree away before the error goes on. It is still null if the failure
        // came before the first node, for example in a template file.
        if (builder._made) builder._made->Destroy();
        throw;
    }
    // The only job at the start is a template's node, so success means that _made is set. Refresh
    // waits until the tree is complete and its fields are read.
    builder._made->RectsMayHaveChangedSize();
    NodeLife::Refresh(*builder._made);
    return builder._made;
}

bool SceneBuilder::Continue(double seconds) {
    const double began = Clock::Stopwatch();
    // Returns true once everything is built and false when the time is up. Any budget above 0 does
    // at least one step, and a long step can overrun it. With 0 nothing is done.
    for (double spent = 0; spent < seconds; spent = Clock::Stopwatch() - began)
        if (!DoNext(seconds - spent)) return true;
    return false;
}

float SceneBuilder::Progress() const {
    const float elements = static_cast<float>(_elementsDone) / static_cast<float>(std::max(_elements, 1));
    if (_imports == 0) return std::min(elements, 1.0f);
    // Imports inside templates count as done but were never counted by Count, so the sum can
    // exceed _imports; the limit of 1 below absorbs that.
    const float imports = static_cast<float>(_importsDone) + (_importer ? _importer->Progress() : 0.0f);
    // Imports weigh nine tenths. With 2 of 4 elements done, and one of 2 imports done and the
    // other half way, this gives 0.1 * 0.5 + 0.9 * 0.75 = 0.725.
    return 0.1f * std::min(elements, 1.0f) + 0.9f * std::min(imports / static_cast<float>(_imports), 1.0f);
}

bool SceneBuilder::DoNext(double seconds) {
    // The import ends before the next job starts, so that an "at" inside the node can find what
    // the model has brought.
    if (_importer) {
        if (!_importer->Continue(seconds)) return true;
        _importer.reset();
        ++_importsDone;
    } else if (!_jobs.empty()) {
        // Moved out before the work, since reading the node pushes new jobs and may reallocate the
        // vector.
        const Job job = std::move(_jobs.back());
        _jobs.pop_back();
        // A scope with a user belongs to a template, whose elements are not in the total.
        if (!job.part.scope->user) ++_elementsDone;
        if (IsNamed(job.part.element, "at"))
            AddToNode(job);
        else
            MakeNode(job);
    } else if (_linked < _links.size()) {
        // By now the jobs are used up, so a field or click can refer to nodes and components that
        // stand later in the file.
        _links[_linked++]();
    } else {
        // A failure here is logged and the other components still get their turn, unlike the
        // errors before, which end the build. The list is emptied, so a further call finds nothing
        // left and returns false again.
        for (Component* component : std::exchange(_components, {})) {
            try {
                component->FillAbsentFields();
            } catch (...) {
                LogFailure(component, "FillAbsentFields");
            }
        }
        return false;
    }
    return true;
}

// --- nodes ---

void SceneBuilder::MakeNode(const Job& job) {
    if (!IsNamed(job.part.element, "node"))
        job.part.Fail("a component such as <" + std::string(job.part.element.name()) + "> stands inside a <node>");
    // Resolved before the node exists, so a bad template leaves no node behind.
    const std::vector<Part> parts = PartsOf(job.part);
    auto* node = new Node("Node");
    node->Attach(job.parent, job.parent ? nullptr : _scene);
    // Only the first node is remembered; for Make that is the root of the result.
    if (!_made) _made = node;
    const auto wantsRect = [](const Part& part) { return SceneRects::IsWanted(part.element); };
    // Decided before the attributes are read: anchor, pivot, size and margin need the rect, and
    // position means something else with one.
    if ((job.parent && job.parent->Rect()) || std::any_of(parts.begin(), parts.end(), wantsRect))
        node->Append(TypeInfo::Of<RectTransform>());
    ReadNode(parts, *node, true);
}

void SceneBuilder::AddToNode(const Job& job) {
    const std::string path = job.part.Text("path");
    // The path starts from the node around the "at", and "." is that node itself. At the top of a
    // scene file there is no such node, so an "at" there fails.
    Node* node = job.parent && path != "." ? job.parent->Find(path) : job.parent;
    if (!node) job.part.Fail("there is no node \"" + path + "\"");
    ReadNode(PartsOf(job.part), *node, false);
}

// The template comes first, so that whoever uses it has the last word and stands behind what it brings.
void SceneBuilder::ReadNode(const std::vector<Part>& parts, Node& node, bool isNew) {
    std::vector<Job> content;
    // parts[0] is the element itself and the last part the deepest template, so this runs from the
    // template to its user. templatePart is the template that this part uses directly, null for
    // the deepest.
    for (std::size_t i = parts.size(); i-- > 0;) {
        const Part* templatePart = i + 1 < parts.size() ? &parts[i + 1] : nullptr;
        ReadAttributes(parts[i], templatePart, node);
        for (const pugi::xml_node child : parts[i].element.children()) {
            if (child.type() != pugi::node_element) continue;
            const Part part{child, parts[i].scope};
            if (IsNamed(child, "node") || IsNamed(child, "at"))
                content.push_back({part, &node});
            else
                MakeComponent(part, node, !isNew || templatePart);
        }
    }
    // Reversed for the stack. With A from the template and B from its user, A is made first with
    // everything below it, then B, so an "at" of the user finds the template's nodes.
    _jobs.insert(_jobs.end(), content.rbegin(), content.rend());
}

void SceneBuilder::MakeComponent(const Part& part, Node& node, bool mayExist) {
    const std::string name = IsNamed(part.element, "Component")
                                 ? part.scope->Text(part.element, part.element.attribute("class").value())
                                 : part.element.name();
    const TypeInfo* type = TypeInfo::Find(name);
    if (!type) part.Fail("there is no component \"" + name + "\"");
    Component* component = nullptr;
    // MakeNode may already have added the RectTransform, so its element always looks for that one
    // first. Only the exact type matches, and among several the last is taken.
    if (mayExist || type->Index() == typeid(RectTransform))
        for (Component* existing : node.Components())
            if (&existing->Type() == type) component = existing;
    if (!component) {
        try {
            component = &node.Append(*type);
        } catch (const std::invalid_argument& error) {
            part.Fail(error.what());
        }
        _components.push_back(component);
    }
    // Links run in the order they were added, so the template's fields are read before the user's,
    // which win. The copy of the part holds on to its scope until then.
    _links.push_back([part, component] { SceneFields(*part.scope, *component).Read(part.element); });
    if (!part.scope->user) ++_elementsDone;
}

// --- attributes of nodes ---

const std::vector<SceneBuilder::Attribute>& SceneBuilder::Attributes() {
    using Builder = SceneBuilder;
    using Value = const std::string&;
    // The order counts, since ReadAttributes goes through this table: the rect settings come
    // before position. "use" does nothing here because PartsOf has dealt with it, but it must be
    // listed to be accepted.
    static const std::vector<Attribute> attributes = {
        {"use", [](Builder&, const Part&, Node&, Value) {}},
        {"path",
         [](Builder&, const Part& part, Node&, Value) {
             if (!IsNamed(part.element, "at")) part.Fail("only <at> has a path");
         }},
        {"name", [](Builder&, const Part&, Node& node, Value value) { node._name = value; }},
        {"tag", [](Builder&, const Part&, Node& node, Value value) { node._tag = value; }},
        {"layer", [](Builder&, const Part&, Node& node, Value value) { node.SetLayer(Read<int>(value)); }},
        {"active", [](Builder&, const Part&, Node& node, Value value) { node._activeSelf = Read<bool>(value); }},
        {"anchor", [](Builder&, const Part&, Node& node, Value value) { SceneRects::SetAnchor(RectOf(node), value); }},
        {"pivot", [](Builder&, const Part&, Node& node, Value value) { SceneRects::SetPivot(RectOf(node), value); }},
        {"size", [](Builder&, const Part&, Node& node, Value value) { SceneRects::SetSize(RectOf(node), value); }},
        {"margin", [](Builder&, const Part&, Node& node, Value value) { SceneRects::SetMargin(RectOf(node), value); }},
        {"position",
         [](Builder&, const Part&, Node& node, Value value) {
             if (node.Rect())
                 SceneRects::SetPosition(*node.Rect(), value);
             else
                 node.SetLocalPosition(Read<Vector3>(value));
         }},
        {"rotation",
         [](Builder&, const Part&, Node& node, Value value) { node.SetLocalRotation(Read<Quaternion>(value)); }},
        {"scale", [](Builder&, const Part&, Node& node, Value value) { node.SetLocalScale(Read<Vector3>(value)); }},
        {"import", [](Builder& builder, const Part&, Node& node, Value value) { builder.Import(node, value); }},
        {"click",
         [](Builder& builder, const Part& part, Node& node, Value value) { builder.BindClick(part, node, value); }},
    };
    return attributes;
}

// In the order of the table, whatever order the file has. What the template takes as a parameter is not for the node.
void SceneBuilder::ReadAttributes(const Part& part, const Part* templatePart, Node& node) {
    const auto isParameter = [&](const char* name) {
        return templatePart && templatePart->scope->parameters.contains(name);
    };
    const std::vector<Attribute>& known = Attributes();
    // Checks all names before any value is applied. A name that is a parameter of the template is
    // also allowed.
    for (const pugi::xml_attribute attribute : part.element.attributes()) {
        const auto isThis = [&](const Attribute& other) { return std::strcmp(other.name, attribute.name()) == 0; };
        if (!isParameter(attribute.name()) && std::none_of(known.begin(), known.end(), isThis))
            part.Fail("a node has no \"" + std::string(attribute.name()) + "\"");
    }
    for (const Attribute& attribute : known) {
        // In pugixml, empty() means that the attribute is missing; one written as name="" is still
        // read.
        if (part.element.attribute(attribute.name).empty() || isParameter(attribute.name)) continue;
        try {
            attribute.read(*this, part, node, part.Text(attribute.name));
        } catch (const std::logic_error& error) {
            part.Fail(std::string(attribute.name) + ": " + error.what());
        }
    }
}

// What is wrong with a model is no fault of the scene file that shows it.
void SceneBuilder::Import(Node& node, const std::string& path) {
    // Only sets the import up; DoNext carries it out in the following steps.
    _importer = NodeImporter::Make(node, path);
    if (!_importer) {
        const std::string reason = Resources::WhyRefused(path, {".glb", ".gltf"});
        throw std::runtime_error(
            Format("There is no model \"{0}\": {1}", path,
                   reason.empty() ? "no such .glb or .gltf in " + Resources::Folders().front().string() : reason));
    }
}

void SceneBuilder::BindClick(const Part& part, Node& node, const std::string& operation) {
    // Put off because the component to click may be added after this attribute is read. The first
    // component that accepts the binding takes it.
    _links.push_back([part, &node, operation] {
        for (Component* component : node.Components())
            if (SceneFields(*part.scope, *component).Bind(part.element, "OnClick", operation)) return;
        part.Fail("the node has nothing to click");
    });
}

// --- templates ---

std::vector<SceneBuilder::Part> SceneBuilder::PartsOf(const Part& part) {
    std::vector<Part> parts{part};
    // The node of a template may itself use a template, so the list grows until a part has no
    // "use".
    while (!parts.back().element.attribute("use").empty()) {
        const Part& user = parts.back();
        const std::string name = user.Text("use");
        // Kept by name, so a template used many times is loaded once per builder.
        std::shared_ptr<const SceneFile>& file = _templates[name];
        if (!file) {
            if (!SceneFile::Exists("templates/" + name)) user.Fail("there is no template \"" + name + "\"");
            file = SceneFile::Load("templates/" + name);
        }
        parts.push_back(TemplatePart(file, user));
    }
    return parts;
}

// The node of a template file, with the parameters that its user gives.
SceneBuilder::Part SceneBuilder::TemplatePart(std::shared_ptr<const SceneFile> file, const Part& user) const {
    constexpr int Deepest = 50;
    const auto scope = std::make_shared<SceneScope>();
    scope->file = std::move(file);
    scope->isTemplate = true;
    scope->user = user.scope;
    scope->usedBy = user.element;
    // Grows along "use" and also when a template's child nodes use templates, so a template that
    // contains itself is stopped too.
    scope->depth = user.scope ? user.scope->depth + 1 : 0;
    const Part root{scope->file->Root(), scope};
    if (scope->depth > Deepest) root.Fail("the templates use one another without end");
    if (!IsNamed(root.element, "template")) root.Fail("a template file begins with <template>");
    for (const pugi::xml_attribute parameter : root.element.attributes()) {
        const bool isGiven = user.element && !user.element.attribute(parameter.name()).empty();
        // The attributes of the template's root declare the parameters and their defaults: with
        // size="10" there, a user with size="20" gets 20 and one without gets 10. A given value is
        // read in the user's scope, not the template's.
        scope->parameters[parameter.name()] = isGiven ? user.Text(parameter.name()) : parameter.value();
    }
    const Part node{root.element.child("node"), scope};
    if (!node.element) root.Fail("the template has no <node>");
    return node;
}

}  // namespace engine
