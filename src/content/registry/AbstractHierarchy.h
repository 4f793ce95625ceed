// The hierarchy rows of one body system, by the structures that they describe.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "content/rows/AbstractObjectHierarchy.h"

namespace atlas {

class BodySystemMemberContent;
class IModelObject;

class AbstractHierarchy {
public:
    explicit AbstractHierarchy(BodySystemsType system) : _system(system) {}
    virtual ~AbstractHierarchy() = default;
    // A system without a table has one layer and no rows.
    virtual void LoadFromDb();

    BodySystemsType SystemType() const { return _system; }
    // The deepest layer. Throws std::logic_error when no row has one.
    int NumberOfLevels() const;

    // None when the system has no row for it. A structure and its mirrored copy share their row.
    AbstractObjectHierarchy* GetObjectHierarchy(const IModelObject& modelObject);
    AbstractObjectHierarchy* GetObjectHierarchy(std::string_view objectId);
    // The regions that contain the structure; none when it has no row.
    const std::vector<std::string>* GetHierarchyBodyRegionsIdBreadcrumb(const IModelObject& modelObject);
    const ObjectHierarchies& Objects() const { return _objects; }

    // Only bones can be asked for by their id in the database; others throw std::logic_error.
    virtual std::shared_ptr<BodySystemMemberContent> Get(int dbId) const;

private:
    const BodySystemsType _system;
    ObjectHierarchies _objects;
    int _numberOfLevels = 0;
};

}  // namespace atlas
