// The sex filter: structures that only one sex has are shown for that sex alone.
#pragma once

#include <string>
#include <string_view>
#include <unordered_map>

#include "common/BodySystems.h"
#include "engine/base/OrderedMap.h"
#include "engine/scene/Event.h"

namespace atlas {

class AbstractObjectContent;
class TreeNode;
struct Bookmark;

class SexObjectDataManager {
public:
    using Sex = atlas::Sex;

    static SexObjectDataManager& Instance();
    SexObjectDataManager();

    Sex CurrentSex() const { return _currentSex; }
    void ChangeCurrentSex(Sex sex);
    engine::Event<> OnCurrentSexUpdated;  // also when the sex stays the same

    // By the id without the mark of a mirrored copy.
    Sex GetSex(std::string_view objectId) const;
    bool IsVisible(std::string_view modelObjectId) const;
    // Rows without structures are visible, others when one of their structures is.
    bool IsVisible(const AbstractObjectContent& content) const;
    // A row with structures that are visible, or with such a row below it.
    bool IsVisible(const TreeNode& node) const;

    // Content rows follow the filter from now on, as they do from the start.
    static void FilterRows();

    // A value that is no sex is ignored.
    void SetupFromBookmark(const Bookmark& bookmark);
    // Reads the content's table anew; the current sex stays.
    void Reload();

private:
    std::unordered_map<std::string, Sex, engine::TextHash, std::equal_to<>> _sexes;  // neutral structures are left out
    Sex _currentSex = Sex::Female;
};

}  // namespace atlas
