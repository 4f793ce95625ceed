/*
 * Turns the attributes and child elements of one XML element into field values of one component,
 * with the type descriptions deciding how each text is read. Attributes go to ReadText, child
 * elements to ReadElement, which descends into records, lists and optionals and hands the rest to
 * ReadText. Refs and events are looked up in the node tree at that moment, so the nodes and
 * components that they name must already exist. Errors about values, thrown deep inside, become a
 * SceneError with file and line on the way out.
 */
#include "engine/scene/SceneFields.h"

#include "engine/base/Text.h"
#include "engine/scene/FieldWalk.h"
#include "engine/scene/Scene.h"

namespace engine {

namespace {

// Private fields are authored without their underscore.
const FieldInfo& FieldOf(const TypeInfo& type, const std::string& name) {
    const FieldInfo* field = type.Field(name);
    // The exact name goes first: "speed" finds a field "speed" before "_speed" is tried.
    if (!field) field = type.Field("_" + name);
    if (!field) throw ValueError(type.Name() + " has no field \"" + name + "\"");
    return *field;
}

// "." is the node itself, a path without a leading slash is searched from the node, and
// "/Hud/Bar/Fill" takes the root "Hud" and searches "Bar/Fill" from there. Null when nothing
// matches.
Node* FindNodeFrom(const Node& node, std::string_view path) {
    if (path == ".") return const_cast<Node*>(&node);
    if (!path.starts_with('/')) return node.Find(path);
    path.remove_prefix(1);
    for (Node* root : node.GetScene()->Roots()) {
        if (root->Name() == path) return root;
        // A root that matches but lacks the rest of the path does not end the search, because
        // another root may have the same name.
        if (path.starts_with(root->Name() + "/"))
            if (Node* found = root->Find(path.substr(root->Name().size() + 1))) return found;
    }
    return nullptr;
}

Component* FindAbove(const Node* node, std::string_view className) {
    for (; node; node = node->Parent())
        for (Component* component : node->Components())
            if (component->Type().Is(className)) return component;
    return nullptr;
}

}  // namespace

void SceneFields::Read(pugi::xml_node element) {
    ReadFields(element, _component.Type(), FieldWalk::AddressOf(_component));
}

// Also runs for a nested record, with that record's type and address. Attributes come first, so a
// child element for the same field has the last word.
void SceneFields::ReadFields(pugi::xml_node element, const TypeInfo& type, void* object) {
    for (const pugi::xml_attribute attribute : element.attributes()) {
        const std::string text = _scope.Text(element, attribute.value());
        ReadField(element, type, attribute.name(), [&](const std::string& name) {
            if (ReadEnabled(name, type, text)) return;
            const FieldInfo& field = FieldOf(type, name);
            ReadText(element, *field.type, field.address(object), text);
        });
    }
    for (const pugi::xml_node child : element.children()) {
        if (child.type() != pugi::node_element) continue;
        ReadField(child, type, child.name(), [&](const std::string& name) {
            const FieldInfo& field = FieldOf(type, name);
            ReadElement(child, *field.type, field.address(object));
        });
    }
}

// Fail throws a SceneError, which is no invalid_argument, so enclosing ReadField calls let it pass
// and the message names the innermost field.
void SceneFields::ReadField(pugi::xml_node place, const TypeInfo& type, const std::string& name,
                            const std::function<void(const std::string& name)>& read) {
    try {
        read(name);
    } catch (const std::invalid_argument& error) {
        _scope.Fail(place, type.Name() + "." + name + ": " + error.what());
    }
}

// Every component has this flag, which is no field of its class; nor is the name of that class.
bool SceneFields::ReadEnabled(const std::string& name, const TypeInfo& type, const std::string& text) {
    // Comparing the types limits this to the component itself, as a nested record may have its own
    // "enabled". If "class" names another type, the result is false and FieldOf then looks for a
    // field called "class".
    if (name == "class" && &type == &_component.Type()) return TypeInfo::Find(text) == &type;
    if (name != "enabled" || &type != &_component.Type()) return false;
    bool enabled = true;
    ValueTypeOf<bool>().FromText(&enabled, text);
    _component.SetEnabled(enabled);
    return true;
}

void SceneFields::ReadElement(pugi::xml_node element, const ValueType& type, void* value) {
    if (const auto* record = type.As<RecordType>()) return ReadFields(element, record->Info(), value);
    // A list without <item> children falls through to ReadText, which takes the short form with
    // semicolons for refs.
    if (const auto* list = type.As<ListType>(); list && element.child("item")) return ReadList(element, *list, value);
    if (const auto* optional = type.As<OptionalType>(); optional && !optional->IsShared())
        return ReadElement(element, optional->Content(), optional->Make(value));
    ReadText(element, type, value, _scope.Text(element, element.text().get()));
}

void SceneFields::ReadList(pugi::xml_node element, const ListType& type, void* list) {
    // What the file says replaces the earlier content of the list instead of adding to it.
    type.Clear(list);
    for (const pugi::xml_node item : element.children("item"))
        type.Add(list, [&](void* value) { ReadElement(item, type.Element(), value); });
}

void SceneFields::ReadText(pugi::xml_node element, const ValueType& type, void* value, const std::string& text) {
    if (const auto* ref = type.As<RefType>()) return SetRef(*ref, value, text);
    if (const auto* event = type.As<EventType>()) return BindEvent(*event, value, text);
    const auto* list = type.As<ListType>();
    // A list of refs is split here, because each path has to be looked up from the component's
    // node: "A; B/C" gives two entries. Other lists parse their own text.
    if (!list || list->Element().Kind() != ValueKind::Ref) return type.FromText(value, text);
    list->Clear(value);
    for (const std::string& path : Split(text, ";", false))
        list->Add(value, [&](void* item) { ReadText(element, list->Element(), item, Trim(path)); });
}

void SceneFields::SetRef(const RefType& type, void* ref, const std::string& path) {
    if (path.empty()) {
        type.Set(ref, nullptr);
        return;
    }
    Node* node = FindNodeFrom(*_component.GetNode(), path);
    if (!node) throw ValueError("there is no node \"" + path + "\"");
    // Set tells whether the ref can hold what it is offered. The node itself is tried first, then
    // its components in order, and the first that fits wins.
    if (type.Set(ref, node)) return;
    for (Component* component : node->Components())
        if (type.Set(ref, component)) return;
    throw ValueError("the node \"" + path + "\" has no " + type.Name());
}

void SceneFields::BindEvent(const EventType& type, void* event, const std::string& operations) {
    for (const std::string& part : Split(operations, ";", false)) {
        const std::string name = Trim(part);
        // The first dot divides the name: "Menu.Open" looks for a Menu at this node or the nearest
        // one above, then for its operation "Open".
        const std::size_t dot = name.find('.');
        if (dot == std::string::npos) throw ValueError("\"" + name + "\" should be \"Class.Operation\"");
        const std::string className = name.substr(0, dot);
        Component* target = FindAbove(_component.GetNode(), className);
        if (!target) throw ValueError("there is no " + className + " at the node or above it");
        const OperationInfo* operation = target->Type().Operation(name.substr(dot + 1));
        if (!operation) throw ValueError("there is no operation \"" + name + "\"");
        if (!type.Bind(event, target, *operation))
            throw ValueError("\"" + name + "\" takes other arguments than the event has");
    }
}

bool SceneFields::Bind(pugi::xml_node element, std::string_view event, const std::string& operation) {
    const FieldInfo* field = _component.Type().Field(event);
    const auto* type = field ? field->type->As<EventType>() : nullptr;
    // False also covers a field that is no event. Here the name must match exactly, without the
    // underscore that FieldOf would try.
    if (!type) return false;
    try {
        BindEvent(*type, field->address(FieldWalk::AddressOf(_component)), operation);
    } catch (const std::invalid_argument& error) {
        _scope.Fail(element, error.what());
    }
    return true;
}

}  // namespace engine
