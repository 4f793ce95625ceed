// The content table of a body system: reads its rows and files them, and writes a row back.
#pragma once

#include "content/ContentSystems.h"
#include "content/database/ContentMaps.h"
#include "content/database/SqliteDatabase.h"

namespace atlas {

class ContentTable {
public:
    explicit ContentTable(BodySystemsType system) : _system(ContentSystemOf(system)) {}

    // Of every system but the skeleton. Throws for a table that cannot be read, a cell of the wrong kind and an id that
    // stands twice; other contradictions are logged.
    ContentMaps GetContentObjects(SqliteDatabase& connection) const;
    // The bones by their object ids; those without one are left out.
    engine::OrderedMap<std::string, ContentPtr> LoadSkeletonObjectContent(SqliteDatabase& connection) const;
    bool TestIntegrity(SqliteDatabase& connection) const;
    void Save(SqliteDatabase& connection, const PartContent& content) const;

private:
    ContentList Load(SqliteDatabase& connection) const;
    void FileByObjectId(ContentMaps& maps, const ContentPtr& content) const;
    void FileMainGroup(ContentMaps& maps, const ContentPtr& content) const;

    const ContentSystem& _system;
};

}  // namespace atlas
