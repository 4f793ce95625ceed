// The small tables of the content database.
#pragma once

#include "common/LocalizationContent.h"
#include "content/database/Table.h"
#include "content/rows/HierarchyIO.h"
#include "content/rows/ReferenceRows.h"

namespace atlas {

extern const Table<HierarchyIO> HierarchyIOTable;  // without hidden rows when read whole
extern const Table<LanguageEntry> LanguageContentTable;
extern const Table<LocalizationEntry> LocalizationContentTable;
extern const Table<QuestionEntry> QuestionContentTable;
extern const Table<RegionEntry> RegionEntryTable;
extern const Table<RegionObjectEntry> RegionObjectDataTable;
extern const Table<SexObjectEntry> SexObjectDataTable;
extern const Table<BodySystemExtension> BodySystemExtensionTable;
extern const Table<BodyRegionContentObject> BodyRegionTable;

}  // namespace atlas
