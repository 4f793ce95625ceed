// Makes the objects of the body from its nodes in the scene: the root, a body system for each node below it that bears
// the name of one, a structure or group for every node below these. A node with the tag "Model" is a structure.
#pragma once

#include "body/model/BodyModel.h"

namespace atlas {

class BodyModelParser {
public:
    // Objects go on from those of the previous body with the same id. Without a node the body is empty.
    static std::unique_ptr<BodyModel> ParseModel(engine::Node* rootNode, const BodyModel* previous = nullptr);

    explicit BodyModelParser(BodyModel& model, const BodyModel* previous = nullptr)
        : _model(model), _previous(previous) {}
    // Null for a node that bears no system's name.
    std::shared_ptr<BodySystemObject> ParseSystem(engine::Node& node);

private:
    void ParseRoot(engine::Node& node);
    ModelObjectPtr ParseObject(engine::Node& node, BodySystemObject& system);
    void ParseChildren(engine::Node& node, ModelObject& parent, BodySystemObject& system);
    void AddToModel(const ModelObjectPtr& object);
    void AddLentObjects(BodySystemObject& system);

    BodyModel& _model;
    const BodyModel* _previous;
};

}  // namespace atlas
