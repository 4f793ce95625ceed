/*
 * Keeps the hierarchy rows of one body system and finds them by the id of a structure. LoadFromDb
 * has to run first, as it fills the rows and derives the number of layers from them.
 */
#include "content/registry/AbstractHierarchy.h"

#include <stdexcept>

#include "common/ObjectIds.h"
#include "content/ContentSystems.h"
#include "content/database/DataControl.h"
#include "engine/base/Log.h"

namespace atlas {

void AbstractHierarchy::LoadFromDb() {
    if (ContentSystemOf(_system).hierarchyTable.empty()) {
        if (_system == BodySystemsType::Integumentary)
            engine::LogError("this is temporary, we don't have a database for Integumentary hierarchy");
        _numberOfLevels = 1;
        return;
    }
    _objects = DataControl::Instance().LoadObjectHierarchy(_system);
    // Starts anew so that a reload can also lower the number. Rows at levels 1, 3 and 2 give 3.
    _numberOfLevels = 0;
    for (const auto& [id, row] : _objects) _numberOfLevels = std::max(_numberOfLevels, row.Level);
}

int AbstractHierarchy::NumberOfLevels() const {
    // Zero means that nothing was loaded or that no row has a level above zero.
    if (_numberOfLevels != 0) return _numberOfLevels;
    throw std::logic_error("NumberOfLevels is not defined for: " + engine::EnumName(_system));
}

AbstractObjectHierarchy* AbstractHierarchy::GetObjectHierarchy(const IModelObject& modelObject) {
    return GetObjectHierarchy(GetNormalizedObjectId(modelObject.GetId()));
}

AbstractObjectHierarchy* AbstractHierarchy::GetObjectHierarchy(std::string_view objectId) {
    // Only case is evened out here, so a caller with a mirrored structure's id has to normalize it
    // first. The pointer leads into _objects and must not be kept across another LoadFromDb.
    auto found = _objects.find(engine::ToLower(objectId));
    return found == _objects.end() ? nullptr : &found.value();
}

const std::vector<std::string>* AbstractHierarchy::GetHierarchyBodyRegionsIdBreadcrumb(
    const IModelObject& modelObject) {
    const AbstractObjectHierarchy* row = GetObjectHierarchy(modelObject);
    return row ? &row->HierarchiesList : nullptr;
}

std::shared_ptr<BodySystemMemberContent> AbstractHierarchy::Get(int) const {
    throw std::logic_error("Only the skeletal hierarchy can be asked for a row by its id");
}

}  // namespace atlas
