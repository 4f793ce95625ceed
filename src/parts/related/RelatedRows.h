// What supplies a structure and lies beside it, as rows below up to four headings. The content names structures by
// their ids, and whole groups by their stored names.
#pragma once

#include <map>
#include <optional>

#include "pages/rows/LearningCellModel.h"

namespace atlas {

// The groups of all systems with their structures, read at the first look.
class RelatedGroups {
public:
    struct Group {
        ContentPtr content;
        ModelObjectList objects;
    };
    const Group* Find(const std::string& storedName);

private:
    std::optional<std::map<std::string, Group>> _groups;
};

class RelatedRows {
public:
    RelatedRows() = default;
    RelatedRows(const ModelObject& structure, RelatedGroups& groups);

    const LearningCellModels& Headings() const { return _headings; }
    const LearningCellModels& Items() const { return _items; }  // all rows below them
    LearningCellModels ChildrenOf(const LearningCellModel& row) const;
    LearningCellModels SubtreeOf(const LearningCellModelPtr& row) const;  // the row first
    // What a tap on these rows highlights, each structure once.
    ModelObjectList ObjectsOf(const LearningCellModels& rows) const;
    // The structures of a content row on the side of the structure that the page is about, or on the side that
    // its entry names.
    ModelObjectList GetModels(const AbstractObjectContent& content) const;

    static bool IsListed(std::string_view id);  // not with "!" before it, nor of the other sex
    // "_l" and "_r" at the end choose a side. None for an id that is not listed.
    static ModelObjectPtr GetModelObjectFromID(std::string_view id);

private:
    void AddBloodSupply(const std::vector<std::string>& entries, RelatedGroups& groups);
    LearningCellModels RowsOf(const std::vector<std::string>& entries, RelatedGroups& groups);
    // None when its content has a row already.
    LearningCellModelPtr StructureRow(const ModelObjectPtr& object, bool isOfEitherSide);
    LearningCellModelPtr GroupRow(const RelatedGroups::Group& group);
    void AddHeading(std::string_view key, const LearningCellModels& children);
    LearningCellModelPtr ParentRow(const ContentPtr& content, CellTypeEnum type, const LearningCellModels& children);

    BodyObjectPosition _side = BodyObjectPosition::Unknown;
    LearningCellModels _headings;
    LearningCellModels _items;
    std::map<const LearningCellModel*, LearningCellModels> _children;
    std::map<const AbstractObjectContent*, ModelObjectList> _objects;
    std::map<const AbstractObjectContent*, ModelObjectList> _namedWithSide;
};

}  // namespace atlas
