// A region of the body's surface. It comes from the content database and has an empty node of its own; its children are
// the bones that lie in it.
#pragma once

#include "body/model/ModelObject.h"

namespace atlas {

class BodyRegionContentObject;

class BodyRegion final : public ModelObject {
public:
    explicit BodyRegion(std::shared_ptr<BodyRegionContentObject> content);

    engine::Node* SceneNode() const override { return _ownNode; }
    void SetSceneNode(engine::Node* node) override { _ownNode = node; }
    BodyObjectType GetBodyObjectType() const override { return BodyObjectType::BodyRegionType; }
    bool IsFinalBodyObject() const override { return false; }
    BodySystemsType GetBodySystem() const override { return _bodySystem; }
    // A region has no openings: throws std::logic_error.
    ModelObjectList GetSkeletalExternalObjects(const BodyModel& body) const override;

private:
    engine::Ref<engine::Node> _ownNode;
    const BodySystemsType _bodySystem;
};

}  // namespace atlas
