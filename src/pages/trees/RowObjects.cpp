/*
 * Finds the structures that a row stands for and picks the one that suits the structure of the
 * page. The constructor collects the row's ids, and GetRelatedObjects looks them up in the body.
 * Selection and colouring choose from that result, while HasPageObject and IsColorized compare ids
 * without a lookup.
 */
#include "pages/trees/RowObjects.h"

#include "body/model/BodyModelManager.h"
#include "content/rows/AbstractObjectContent.h"
#include "content/rows/AbstractObjectHierarchy.h"
#include "engine/base/Log.h"

namespace atlas {

namespace {

std::string MirrorOf(const std::string& id) { return id + std::string(CLONED_NAME_SUFFIX); }

}  // namespace

RowObjects::RowObjects(const AbstractObjectContent& row, ModelObjectPtr pageObject)
    : _pageObject(std::move(pageObject)) {
    // Trimmed here once, as the ids are later compared exactly.
    for (const std::string& id : row.ModelObjectIds()) _ids.push_back(engine::Trim(id));
}

ModelObjectList RowObjects::GetRelatedObjects() const {
    BodyModelManager& body = BodyModelManager::Instance();
    const bool isPageMirrored = _pageObject && _pageObject->ObjectHierarchy() && _pageObject->ObjectHierarchy()->Clone;
    ModelObjectList objects;
    for (const std::string& id : _ids) {
        if (id.starts_with('!')) continue;
        if (id.empty()) {
            engine::LogError("ID is EMPTY or NULL");
            // An empty id discards the structures found so far as well, while an unknown one is
            // merely passed over.
            return {};
        }
        const ModelObjectPtr object = body.FindBy(id);
        if (!object) {
            engine::LogError("Body model doesnt contains object with ID: " + id);
            continue;
        }
        objects.push_back(object);
        // Copies are added only for a mirrored page, and not for structures in the middle. One id
        // can thus give two entries, the original before its copy.
        if (!isPageMirrored || object->BodyPosition() == BodyObjectPosition::Center) continue;
        if (ModelObjectPtr mirror = body.FindBy(MirrorOf(id))) objects.push_back(std::move(mirror));
    }
    return objects;
}

ModelObjectPtr RowObjects::FirstOnPageSide(const ModelObjectList& objects) const {
    for (const ModelObjectPtr& object : objects)
        if (_pageObject && object->BodyPosition() == _pageObject->BodyPosition()) return object;
    // With nothing on the page's side, or no page structure, the first one is taken.
    return objects.empty() ? nullptr : objects.front();
}

ModelObjectPtr RowObjects::GetCandidantForSelection() const { return FirstOnPageSide(GetRelatedObjects()); }

ModelObjectPtr RowObjects::GetCurrentSelectedForFixedSelection(const ColorizedList& colorized,
                                                               bool shouldBeColorized) const {
    ModelObjectList candidates = GetRelatedObjects();
    // A single structure is returned even if its colour is already as wanted.
    if (candidates.size() == 1) return candidates.front();
    // Leaves those that would change. If the original is coloured and its copy is not, switching
    // on leaves the copy and switching off leaves the original.
    std::erase_if(candidates, [&](const ModelObjectPtr& object) { return colorized.Has(object) == shouldBeColorized; });
    return Contains(candidates, _pageObject) ? _pageObject : FirstOnPageSide(candidates);
}

bool RowObjects::HasPageObject() const {
    return _pageObject && std::find(_ids.begin(), _ids.end(), _pageObject->GetNormalizedObjectId()) != _ids.end();
}

bool RowObjects::IsColorized(const ColorizedList& colorized, bool isFocused) const {
    for (const std::string& id : _ids)
        for (const ModelObjectPtr& object : colorized)
            if (Means(id, *object, isFocused)) return true;
    return false;
}

// Whether the colour of this object is shown by the toggle of a row with this id.
bool RowObjects::Means(const std::string& id, const ModelObject& object, bool isFocused) const {
    if (object.GetNormalizedObjectId() != id) return false;
    if (!_pageObject) return true;
    const BodyObjectPosition side = _pageObject->BodyPosition();
    // The focused row shows the very structure of the page. With an original on the left, a
    // coloured copy does not turn this toggle on, though it does in the other rows.
    if (isFocused) return object.IsCloned() == _pageObject->IsCloned() && object.BodyPosition() == side;
    if (side != BodyObjectPosition::Left && side != BodyObjectPosition::Right) return !object.IsCloned();
    if (!_pageObject->IsCloned()) return true;
    // What lies in the middle has no mirrored copy, and belongs to both sides.
    return object.BodyPosition() == BodyObjectPosition::Center || (object.IsCloned() && object.BodyPosition() == side);
}

}  // namespace atlas
