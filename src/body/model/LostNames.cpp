/*
 * Compares the names in the content database with the loaded body and with other tables, and logs
 * a warning where nothing answers. TellLostNames runs the checks in turn: hierarchy rows and
 * pictures for the systems of the body, then the naming columns of the content tables, the
 * regions, and last the keys of the translations. The findings go through Tell, which adds table,
 * row and column. ContentSystems says which tables there are, and a NamingColumn which test suits
 * a column. The checks read the body and the tables without changing them.
 */
#include "body/model/LostNames.h"

#include <unordered_set>

#include "body/looks/TextureLoader.h"
#include "common/ObjectIds.h"
#include "content/ContentSystems.h"
#include "content/database/DataControl.h"
#include "content/database/Table.h"
#include "content/registry/ContentWrapper.h"
#include "content/registry/HierarchyWrapper.h"
#include "engine/base/Log.h"

namespace atlas {

namespace {

// The place is a local object that lives until the warning has been logged, so the message can be
// traced to its cell.
void Tell(std::string_view table, int row, std::string_view column, const std::string& fault) {
    const engine::LogPlace place([&] { return PlaceText(table, DataValue(row), column); });
    engine::LogWarning(fault);
}

// --- structures ---

// What a body has that was made without a whole system is no fault, nor is what its own row has told already.
bool HasRow(const std::string& id) {
    // A row in the hierarchy of any system will do; systems without a hierarchy are passed over.
    const auto has = [&](const ContentSystem& system) {
        AbstractHierarchy* hierarchy = HierarchyWrapper::Instance().GetHierarchy(system.type);
        return hierarchy && hierarchy->GetObjectHierarchy(id);
    };
    return std::ranges::any_of(ContentSystems, has);
}

bool IsStructure(const BodyModel& body, const std::string& id) {
    // The body is asked for the name as it is written, the rows for its lower-case, normalized
    // form.
    return body.Find(id) || HasRow(GetNormalizedObjectId(engine::ToLower(id)));
}

// The openings of bones may come later.
bool IsOpeningOrStructure(const BodyModel& body, const std::string& id) {
    // Without the system of openings in the body, a missing opening can't be told from a misspelt
    // one, so any name passes.
    const bool areThere = body.FindBodySystem(BodySystemsType::SkeletalForamen) != nullptr;
    return !areThere || body.FindForamen(NormalizeName(id)) || IsStructure(body, id);
}

// A group is a row without a model object id. Its original English name has to match exactly, case
// included.
bool IsGroup(const std::string& english) {
    const auto isCalledSo = [&](const ContentPtr& row) {
        return row->ModelObjectId().empty() && row->OriginalEnglish() == english;
    };
    const auto has = [&](const ContentSystem& system) {
        const IContent* content = ContentWrapper::Instance().GetContent(system.type);
        return content && std::ranges::any_of(content->GetMainGroups(), [&](const ContentPtr& main) {
                   return std::ranges::any_of(content->GetSubGroupObjects(main->MainGroup), isCalledSo);
               });
    };
    return std::ranges::any_of(ContentSystems, has);
}

// What supplies an organ or lies beside it may be of one side ("ren_l"), or a whole group by its English name.
bool IsRelated(const BodyModel& body, const std::string& id) {
    // For "ren_l" the structure "ren" is looked for, two characters shorter. The group test gets
    // the text whole, since a group's name is no id.
    const bool hasSide = id.ends_with("_l") || id.ends_with("_r");
    return IsStructure(body, hasSide ? id.substr(0, id.size() - 2) : id) || IsGroup(id);
}

// The test defaults to IsStructure, so a column of plain structures needs no more than its name.
struct NamingColumn {
    std::string_view name;
    bool (*isAnswered)(const BodyModel& body, const std::string& id) = &IsStructure;
};

// Lists stand in many rows alike, so each text is looked through once.
void TellLostStructures(const BodyModel& body, std::string_view table, const std::vector<NamingColumn>& columns) {
    // Texts with a fault aren't remembered, so each row that bears one is told with its own id.
    std::unordered_set<std::string> sound;
    std::vector<std::string> names;
    for (const NamingColumn& column : columns) names.emplace_back(column.name);
    // The loop also reads "id", which isn't among the names asked for; it relies on Cells to
    // supply it.
    const DataTable cells = DataControl::Instance().Cells(table, names);
    for (const DataRow& row : cells.Rows())
        for (const NamingColumn& column : columns) {
            const DataValue& cell = row[column.name];
            // Cells that hold no text, null among them, name nothing and are passed over.
            if (!cell.Is<std::string>() || cell.Text().empty() || sound.contains(cell.Text())) continue;
            bool isSound = true;
            for (const std::string& listed : engine::Split(cell.Text(), ",")) {
                // Blanks go first, as they would shield the marks at the ends: " !ulna" becomes
                // "!ulna" and then "ulna".
                const std::string id = engine::Trim(engine::Trim(listed), '!');
                // Empty entries, as after a trailing comma, are no names and don't count as
                // faults.
                if (id.empty() || column.isAnswered(body, id)) continue;
                isSound = false;
                Tell(table, row["id"].Integer(), column.name, engine::Format("The model has no structure \"{0}\"", id));
            }
            if (isSound) sound.insert(cell.Text());
        }
}

std::vector<NamingColumn> ColumnsOf(const ContentSystem& system) {
    // The kind of table decides which columns are read. A muscular one gives five: object_id,
    // related_objects and the three that end in "_related".
    std::vector<NamingColumn> columns{{"object_id"}};
    if (system.columns != ContentColumns::Skeletal) columns.push_back({"related_objects"});
    if (system.columns == ContentColumns::PartsAndRelations)
        columns.insert(columns.end(),
                       {{"blood_supply", &IsRelated}, {"innervation", &IsRelated}, {"syntopy", &IsRelated}});
    if (system.columns == ContentColumns::Muscular)
        columns.insert(columns.end(), {{"bloodsupply_related", &IsRelated},
                                       {"innervation_related", &IsRelated},
                                       {"syntopy_related", &IsRelated}});
    return columns;
}

// Rows of a system that the model has, for structures that it lacks.
void TellMissing(const BodySystemObject& system, const BodyModel& body) {
    const AbstractHierarchy* hierarchy = HierarchyWrapper::Instance().GetHierarchy(system.Type());
    if (!hierarchy) return;
    for (const auto& [id, row] : hierarchy->Objects())
        if (!body.Find(id))
            Tell(ContentSystemOf(system.Type()).hierarchyTable, row.DbId, "object_id",
                 engine::Format("The model has no structure \"{0}\"", id));
}

// --- pictures ---

// Each kind may be missing, but a name that no file has is misspelt.
void TellLostPictures(const BodySystemObject& system) {
    const AbstractHierarchy* hierarchy = HierarchyWrapper::Instance().GetHierarchy(system.Type());
    // The regions are empty nodes, so there is nothing that a picture could cover.
    if (!hierarchy || system.Type() == BodySystemsType::Regions) return;
    for (const auto& [id, row] : hierarchy->Objects())
        if (!row.Texture.empty() && !TextureLoader::HasAny(system.Type(), row.Texture))
            Tell(ContentSystemOf(system.Type()).hierarchyTable, row.DbId, "texture",
                 engine::Format("There is no picture of the name \"{0}\"", row.Texture));
}

// --- regions ---

void TellLostRegions(const BodyModel& body) {
    // In a body without the regions, each of their rows would seem lost.
    if (!body.FindBodySystem(BodySystemsType::Regions)) return;
    const std::vector<RegionEntry>& regions = ContentWrapper::Instance().GetRegionObjectDataContent().GetRegions();
    const auto isRegion = [&](const std::string& name) {
        return std::ranges::find(regions, name, &RegionEntry::Name) != regions.end();
    };
    for (const RegionEntry& region : regions) {
        if (!IsStructure(body, region.Name))
            Tell("region", region.DBId, "name", engine::Format("The model has no region \"{0}\"", region.Name));
        const std::optional<Neighbours> neighbours = region.NeighbourMap();
        // The region's own name has been checked by now; without a neighbour map there is nothing
        // more to compare.
        if (!neighbours) continue;
        for (const auto& [side, list] : neighbours->NeighbourList)
            for (const Neighbour& neighbour : list)
                if (!isRegion(neighbour.Name))
                    Tell("region", region.DBId, "neighbours",
                         engine::Format("There is no region \"{0}\"", neighbour.Name));
    }
    // These rows refer to a region by its number, so the comparison goes by DBId and not by name.
    for (const RegionObjectEntry& object : DataControl::Instance().LoadRegionObjectData())
        if (std::ranges::find(regions, object.RegionId, &RegionEntry::DBId) == regions.end())
            Tell("region_object_data", object.DBId, "region_id",
                 engine::Format("There is no region {0}", object.RegionId));
}

// --- translations ---

using RowIds = std::unordered_set<int>;

RowIds IdsIn(std::string_view table) {
    RowIds ids;
    // No columns are asked for, since the id comes with each row anyway.
    const DataTable rows = DataControl::Instance().Cells(table, {});
    for (const DataRow& row : rows.Rows()) ids.insert(row["id"].Integer());
    return ids;
}

std::map<std::string, RowIds, std::less<>> RowsByKeyRoot() {
    // These two roots are entered by hand, as their tables are not the content table of a system.
    std::map<std::string, RowIds, std::less<>> rows{{"skeletalpart", IdsIn("skeletal_hierarchy_parts")},
                                                    {"io", IdsIn("hierarchy_io")}};
    // emplace leaves a root that is already there alone, so the first table entered for it counts.
    for (const ContentSystem& system : ContentSystems)
        if (!system.contentTable.empty()) rows.emplace(system.keyRoot, IdsIn(system.contentTable));
    return rows;
}

void TellLostTranslations(const BodyModel& body) {
    // The ids are read once before the loops; otherwise the tables would be queried again for each
    // key.
    const auto rows = RowsByKeyRoot();
    const auto isAnswered = [&](const AbstractObjectContent::KeyedRow& row) {
        const std::string id(row.root);
        // A key without a row number names a structure or an opening by its id. One with a number
        // must have a known root, and that root's table must hold the row: "io" with 12 needs row
        // 12 in hierarchy_io.
        if (row.id == 0) return IsOpeningOrStructure(body, id);
        const auto known = rows.find(row.root);
        return known != rows.end() && known->second.contains(row.id);
    };
    const LocalizationContent& texts = *ContentWrapper::Instance().GetLocalizationContent();
    for (const auto& [language, entries] : texts.GetAllTexts()) {
        // An unknown language is told once, at its first entry, rather than for each text. The
        // test for empty entries has to come first, because begin() is dereferenced.
        if (!entries.empty() && !texts.GetLanguage(language))
            Tell("LocalizationData", entries.begin()->second.DBId, "LanguageCode",
                 engine::Format("There is no language {0}", language));
        // Keys from which RowOfKey reads no row belong to other texts and are passed over.
        for (const auto& [key, entry] : entries)
            if (const auto row = AbstractObjectContent::RowOfKey(key); row && !isAnswered(*row))
                Tell("LocalizationData", entry.DBId, "Key", engine::Format("No row is called \"{0}\"", key));
    }
}

}  // namespace

void TellLostNames(const BodyModel& body) {
    // Goes by the systems that the body has, so a body made without one isn't told of all that
    // system's rows.
    for (const auto& system : body.BodySystems) {
        TellMissing(*system, body);
        TellLostPictures(*system);
    }
    // Content tables are read even for systems that the body lacks. HasRow keeps their structures
    // from being told as lost, as long as a hierarchy row names them.
    for (const ContentSystem& system : ContentSystems)
        if (!system.contentTable.empty()) TellLostStructures(body, system.contentTable, ColumnsOf(system));
    TellLostStructures(body, "skeletal_hierarchy_parts", {{"object_id"}, {"external_objects", &IsOpeningOrStructure}});
    for (const std::string_view table : {"sex_object_data", "region_object_data"})
        TellLostStructures(body, table, {{"object_id"}});
    TellLostRegions(body);
    TellLostTranslations(body);
}

}  // namespace atlas
