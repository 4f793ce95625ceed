/*
 * Serves a list whose rows come from several templates, with one pooler for each kind of row.
 * Poolers builds them when they are first asked for, ReadRowTypes gets the kind of each row from a
 * callback, and PoolerOf joins the two, so it needs both to have run.
 */
#include "ui/lists/MultiTemplateTableView.h"

#include "engine/base/Log.h"
#include "ui/lists/Poolers.h"

namespace atlas {

REGISTER_CLASS(MultiTemplateTableView);

const TableViewCell* MultiTemplateTableView::TemplateOf(TableViewCellType cellType) const {
    for (const engine::Ref<TableViewCell>& cell : _cellTemplates)
        if (cell && cell->cellType == cellType) return cell;
    return nullptr;
}

int MultiTemplateTableView::SizeOfCellType(TableViewCellType cellType) const {
    if (const TableViewCell* cell = TemplateOf(cellType)) return cell->size;
    engine::LogError("dictionary of cell sizes from the table in " + GetNode()->Name() +
                     "doesn't contain that type of cell");
    // Stands for a kind without a template and is no size to add up.
    return -1;
}

void MultiTemplateTableView::MakePoolers() {
    // While there are poolers nothing is built again, so templates changed later are not picked
    // up.
    if (!_poolers.empty()) return;
    if (_cellTemplates.empty())
        return engine::LogError("The list needs a cell template and has none: " + GetNode()->Name());
    for (const engine::Ref<TableViewCell>& cell : _cellTemplates) {
        if (!cell) continue;
        if (_poolers.contains(cell->cellType))
            return engine::LogError("The list has two templates for one kind of row: " + GetNode()->Name());
        auto* pooler = GetNode()->Add<IntKeyedPooler>();
        pooler->SetTemplate(cell->GetNode());
        pooler->Register();
        _poolers[cell->cellType] = pooler;
    }
}

std::vector<IntKeyedPooler*> MultiTemplateTableView::Poolers() {
    MakePoolers();
    std::vector<IntKeyedPooler*> poolers;
    for (const auto& [type, pooler] : _poolers) poolers.push_back(pooler);
    return poolers;
}

IntKeyedPooler* MultiTemplateTableView::PoolerOf(int row) {
    // A negative row becomes a huge index here and fails the same check as one past the end.
    const auto index = static_cast<std::size_t>(row);
    if (index >= _rowTypes.size()) return nullptr;
    const auto pooler = _poolers.find(_rowTypes[index]);
    return pooler == _poolers.end() ? nullptr : pooler->second.Get();
}

void MultiTemplateTableView::ReadRowTypes() {
    // Without the callback the kinds read before stay in use.
    if (typeOfCellsIndexesForTableView)
        _rowTypes = typeOfCellsIndexesForTableView(*this);
    else
        engine::LogWarning("typeOfCellsIndexesForTableView is not set: " + GetNode()->Name());
}

}  // namespace atlas
