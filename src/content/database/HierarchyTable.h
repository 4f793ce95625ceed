// The hierarchy table of a body system: one row for each structure of the model.
#pragma once

#include "content/database/SqliteDatabase.h"
#include "content/rows/AbstractObjectHierarchy.h"

namespace atlas {

class HierarchyTable {
public:
    explicit HierarchyTable(BodySystemsType system);

    // Throws for a table that cannot be read and for a cell of the wrong kind.
    ObjectHierarchies LoadObjectHierarchies(SqliteDatabase& connection, std::string_view condition = "") const;
    AbstractObjectHierarchy LoadRow(SqliteDatabase& connection, int id) const;
    bool TestIntegrity(SqliteDatabase& connection) const;
    // Of its pivot, normal and body rotation what has changed since it was `before`.
    void SaveChanges(SqliteDatabase& connection, const AbstractObjectHierarchy& row,
                     const AbstractObjectHierarchy& before) const;

private:
    BodySystemsType _system;
    std::string_view _name;
};

}  // namespace atlas
