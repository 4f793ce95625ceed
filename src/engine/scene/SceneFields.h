// Sets the fields of a component as an element of a scene file says: values, refs by path, events bound to operations,
// records and lists.
#pragma once

#include "engine/scene/Component.h"
#include "engine/scene/SceneFile.h"

namespace engine {

class SceneFields {
public:
    SceneFields(const SceneScope& scope, Component& component) : _scope(scope), _component(component) {}

    // Throws SceneError for anything that is unknown.
    void Read(pugi::xml_node element);
    // `event` is the name of a field: "OnClick"; `operation` is "Class.Operation", or several with ";" between.
    // False when the component has no such event.
    bool Bind(pugi::xml_node element, std::string_view event, const std::string& operation);

private:
    void ReadFields(pugi::xml_node element, const TypeInfo& type, void* object);
    // Says of which field an error speaks.
    void ReadField(pugi::xml_node place, const TypeInfo& type, const std::string& name,
                   const std::function<void(const std::string& name)>& read);
    bool ReadEnabled(const std::string& name, const TypeInfo& type, const std::string& text);
    void ReadElement(pugi::xml_node element, const ValueType& type, void* value);
    void ReadText(pugi::xml_node element, const ValueType& type, void* value, const std::string& text);
    void ReadList(pugi::xml_node element, const ListType& type, void* list);
    void SetRef(const RefType& type, void* ref, const std::string& path);
    void BindEvent(const EventType& type, void* event, const std::string& operations);

    const SceneScope& _scope;
    Component& _component;
};

}  // namespace engine
