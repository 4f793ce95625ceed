// A list whose rows come from several templates, one for each kind of row. It makes its poolers itself;
// templates of one name share their idle cells with those of other lists.
#pragma once

#include "ui/lists/TableView.h"

namespace atlas {

class MultiTemplateTableView : public TableView {
public:
    // The kind of every row.
    std::function<std::vector<TableViewCellType>(TableView&)> typeOfCellsIndexesForTableView;
    int SizeOfCellType(TableViewCellType cellType) const;  // -1, with an error, without a template of that kind

    void OnStart() override { MakePoolers(); }

    BOOST_DESCRIBE_CLASS(MultiTemplateTableView, (TableView), (), (), (_cellTemplates))

protected:
    std::vector<IntKeyedPooler*> Poolers() override;
    IntKeyedPooler* PoolerOf(int row) override;
    void ReadRowTypes() override;

private:
    void MakePoolers();
    const TableViewCell* TemplateOf(TableViewCellType cellType) const;

    std::vector<engine::Ref<TableViewCell>> _cellTemplates;
    std::map<TableViewCellType, engine::Ref<IntKeyedPooler>> _poolers;
    std::vector<TableViewCellType> _rowTypes;
};

}  // namespace atlas
