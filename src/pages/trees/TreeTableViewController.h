// A tree table that knows the class of its rows. Subclasses describe TreeTable as their base, and may begin with a
// model for another kind of parts:
//
//     class IOTable : public TreeTableViewController<SkeletalPartsTree, SkeletalPartsNode> {
//     public:
//         IOTable() : TreeTableViewController(CoverType::IO) {}
//         BOOST_DESCRIBE_CLASS(IOTable, (TreeTable), (), (), ())
#pragma once

#include "pages/trees/TableModelHelper.h"
#include "pages/trees/TreeTable.h"

namespace atlas {

template <class TTree, class TNode>
class TreeTableViewController : public TreeTable {
public:
    using CoverType = SkeletalPartHierarchy::CoverType;

    explicit TreeTableViewController(CoverType coverType = CoverType::All) : _modelHelper(coverType) {}

    TableModelHelper<TTree, TNode>& ModelHelper() override { return _modelHelper; }

private:
    TableModelHelper<TTree, TNode> _modelHelper;
};

}  // namespace atlas
