// For authoring: makes the mirrored copies of all structures that are modelled on one side only. The copies of a body
// system hang from one container that mirrors them.
#pragma once

#include "body/model/ModelObject.h"
#include "engine/scene/Component.h"

namespace atlas {

class BodyPartsCloner : public engine::Component {
public:
    void Clone();
    void DeleteClonesIfNeeded();

    static void CloneBodyModel();
    static void CloneBodySystem(BodySystemsType type);
    // Destroys the copies and their containers below the node.
    static void IterateAndDelete(engine::Node& node);

    BOOST_DESCRIBE_CLASS(BodyPartsCloner, (engine::Component), (Clone, DeleteClonesIfNeeded), (), ())

private:
    static engine::Node* CopyMembers(const BodySystemObject& system);
};

}  // namespace atlas
