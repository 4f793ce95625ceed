/*
 * Decides which structures and content rows are visible for the current sex. Reload fills a table
 * from structure id to sex, GetSex reads it, and the IsVisible overloads build on one another from
 * a single id up to a tree of rows. Changing the sex raises an event, while Reload raises none.
 */
#include "body/filters/SexObjectDataManager.h"

#include "common/ObjectIds.h"
#include "common/saved/Bookmark.h"
#include "content/registry/ContentWrapper.h"
#include "content/trees/TreeNode.h"
#include "engine/base/Single.h"

namespace atlas {

SexObjectDataManager& SexObjectDataManager::Instance() { return engine::Single<SexObjectDataManager>::Instance(); }

SexObjectDataManager::SexObjectDataManager() {
    Reload();
    FilterRows();
}

void SexObjectDataManager::FilterRows() {
    // The filter asks for the instance at each call and holds no pointer to it.
    SexVisibility::SetFilter([](const AbstractObjectContent& content) { return Instance().IsVisible(content); });
}

void SexObjectDataManager::Reload() {
    _sexes.clear();
    for (const SexObjectEntry& entry : ContentWrapper::Instance().GetSexObjectDataContent().GetSexObjects()) {
        const std::string id = engine::ToLower(entry.ObjectId);
        // A structure listed with both 1 and 2 ends as male in either order: insert_or_assign
        // overwrites, try_emplace does not. Keys are lower case, so GetSex must be given ids in
        // lower case.
        if (entry.Sex == 1) _sexes.insert_or_assign(id, Sex::Male);  // counts before the other
        if (entry.Sex == 2) _sexes.try_emplace(id, Sex::Female);
    }
}

void SexObjectDataManager::ChangeCurrentSex(Sex sex) {
    _currentSex = sex;
    OnCurrentSexUpdated.Raise();
}

Sex SexObjectDataManager::GetSex(std::string_view objectId) const {
    const auto found = _sexes.find(objectId);
    return found == _sexes.end() ? Sex::Neutral : found->second;
}

bool SexObjectDataManager::IsVisible(std::string_view modelObjectId) const {
    const Sex sex = GetSex(modelObjectId);
    // With Neutral as the current sex, structures of either sex are hidden.
    return sex == Sex::Neutral || sex == _currentSex;
}

bool SexObjectDataManager::IsVisible(const AbstractObjectContent& content) const {
    const std::vector<std::string> ids = content.ModelObjectIds();
    // Ids that begin with '!' never make a row visible, so a row that has no others is hidden.
    return ids.empty() || std::any_of(ids.begin(), ids.end(),
                                      [&](const std::string& id) { return !id.starts_with('!') && IsVisible(id); });
}

bool SexObjectDataManager::IsVisible(const TreeNode& node) const {
    const ContentPtr& content = node.Content();
    // Unlike in the overload for rows, a node without a structure does not count by itself; it
    // needs a visible node below it.
    if (content && !content->ModelObjectId().empty() && IsVisible(*content)) return true;
    return std::any_of(node.Children().begin(), node.Children().end(),
                       [&](const TreeNode* child) { return IsVisible(*child); });
}

void SexObjectDataManager::SetupFromBookmark(const Bookmark& bookmark) {
    // The stored value may lie outside the enum. The current sex is then set again, so listeners
    // still hear of the bookmark.
    const bool isSex = bookmark.sex == Sex::Male || bookmark.sex == Sex::Female || bookmark.sex == Sex::Neutral;
    ChangeCurrentSex(isSex ? bookmark.sex : _currentSex);
}

}  // namespace atlas
