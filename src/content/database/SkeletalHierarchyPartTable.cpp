/*
 * Loads the bones, their areas and their groups, searches them, and writes edited rows back. The
 * column list converts between cells and rows in both directions; Load builds shared row objects
 * from it, which the public functions then sort into maps or order by bone. The full load fills
 * the maps in two passes, because a sub group is recognised by a main group that may stand further
 * down the table, and finally reports rows that no list would show.
 */
#include "content/database/SkeletalHierarchyPartTable.h"

#include "common/NameMatch.h"
#include "content/database/LostRows.h"
#include "content/database/Table.h"

namespace atlas::SkeletalHierarchyPartTable {

namespace {

using Row = SkeletalPartHierarchy;
using PartColumn = Column<Row>;
using columns::Localized;
using CoverType = SkeletalPartHierarchy::CoverType;

// By their stored codes, which are not the numbers of the flags.
constexpr Visibility VisibilityCodes[] = {Visibility::None, Visibility::LandmarkAndLearning, Visibility::Landmark,
                                          Visibility::Learning};

template <auto Field>
constexpr PartColumn Text(std::string_view name) {
    return columns::Text<Row, Field>(name);
}

// The columns are listed in the order in which they must take effect: "en" and "en_tabrelo" fill
// the same text, and the later one wins.
constexpr PartColumn PartColumns[] = {
    columns::Integer<Row, &Row::DbId>("id"),
    {"object_id",
     [](Row& row, const DataValue& cell) { row.SetModelObjectId(engine::ToLower(cell.TextOrNone().value_or(""))); },
     [](const Row& row) { return row.ModelObjectId(); }},
    {"parent",
     [](Row& row, const DataValue& cell) { row.ParentPartId = engine::ToLower(cell.TextOrNone().value_or("")); },
     [](const Row& row) { return row.ParentPartId; }},
    columns::Latin<Row>("la"),
    Localized<Row, ContentText::English>("en"),
    Text<&Row::LatinTabrelo>("la_tabrelo"),
    Localized<Row, ContentText::English>("en_tabrelo"),  // takes the place of "en", also when it is absent
    Text<&Row::CustomHierarchy>("custom_hierarchy"),
    {"color", [](Row& row, const DataValue& cell) { row.SetColorHex(cell.TextOrNone().value_or("")); },
     [](const Row& row) { return row.ColorHex(); }},
    {"type",
     [](Row& row, const DataValue& cell) {
         row.SetType(cell.TextOrNone().value_or(""));
         // What is checked is the type as the row gives it back after SetType, not the raw text of
         // the cell.
         RequireKnown(row.Type(), {"landmark", "part", "surface", "foramen", "parent", "bone", "io", ""});
     },
     [](const Row& row) { return row.Type(); }},
    {"external_objects",
     [](Row& row, const DataValue& cell) { row.SetExternalObjects(cell.TextOrNone().value_or("")); },
     [](const Row& row) { return row.GetNotNormalizedExternalObjects(); }},
    {"description",
     [](Row& row, const DataValue& cell) {
         // One cell feeds two texts of the row. Both get the optional itself, so an absent
         // description is not stored as an empty one, and saving writes the PartDescription text
         // back.
         row.SetEnglishDescription(cell.TextOrNone());
         row.SetDescription(cell.TextOrNone());
     },
     [](const Row& row) { return row.StoredText(ContentText::PartDescription).value_or(""); }},
    columns::Integer<Row, &Row::HierarchyState>("hierarchy_state"),
    {"visibility",
     [](Row& row, const DataValue& cell) {
         // The cast turns a negative code into a huge number, so one comparison catches both ends:
         // -1 and 4 give None, 1 gives LandmarkAndLearning.
         const auto code = static_cast<std::size_t>(cell.Integer());
         row.Visibility = code < std::size(VisibilityCodes) ? VisibilityCodes[code] : Visibility::None;
     },
     [](const Row& row) {
         // The code is the position of the flag in the table, so Landmark is written as "2". A row
         // read with the unknown code 7 has become None and is written as "0".
         return engine::ToText(static_cast<int>(std::ranges::find(VisibilityCodes, row.Visibility) - VisibilityCodes));
     }},
    Text<&Row::Comment>("comment"),
    columns::Vector<Row, &Row::HitPosition>("hit_position"),
    columns::Vector<Row, &Row::HitNormal>("hit_normal"),
    columns::Vector<Row, &Row::BodyRotation>("body_rotation"),
    Text<&Row::MainGroup>("main_group"),
    Text<&Row::SubGroup>("sub_group"),
    Localized<Row, ContentText::GeneralDescription>("general_description"),
    Localized<Row, ContentText::ClinicalNotes>("clinical_notes"),
    columns::Integer<Row, &Row::CellType>("cell_type"),
};

constexpr Table<Row> PartTable("skeletal_hierarchy_parts", PartColumns);

// Rows without a bone or group to belong to are left out.
SkeletalPartList Load(SqliteDatabase& connection, std::string_view condition = "",
                      const SqliteDatabase::Binds& binds = {}) {
    SkeletalPartList parts;
    // Select gives nothing when the table cannot be read, and the caller then gets an empty list
    // instead of an exception.
    const std::optional<DataTable> rows = PartTable.Select(connection, condition, binds);
    if (!rows) return parts;
    for (const DataRow& cells : rows->Rows()) {
        // Tested before a row object is made. An empty text is not null, so such a row stays.
        if (cells["object_id"].IsNull()) continue;
        parts.push_back(std::make_shared<SkeletalPartHierarchy>());
        PartTable.Read(*parts.back(), cells);
    }
    return parts;
}

// Rows for the bones a, b, a come out with both rows of a side by side. Within one bone they keep
// the order in which they were loaded.
SkeletalPartList BoneByBone(const SkeletalPartList& parts, bool showHidden) {
    SkeletalPartsPerBone bones;
    for (const SkeletalPartPtr& part : parts)
        if (showHidden || part->Visibility != Visibility::None) bones[part->ModelObjectId()].push_back(part);
    SkeletalPartList ordered;
    for (const auto& [bone, itsParts] : bones) ordered.insert(ordered.end(), itsParts.begin(), itsParts.end());
    return ordered;
}

// "Head of femur" → "Hea": the companion book puts such words elsewhere. One character more than the blank goes.
std::string CleanFromParent(std::string_view searchText) {
    std::size_t place = searchText.find(" of");
    // Catches an " of" that is still being typed, but also other words with o: "Tuberositas ossis"
    // is cut at 11 and becomes "Tuberosita".
    if (place == std::string_view::npos) place = searchText.find(" o");
    // With the match at the very start nothing would be left to take a character from, and
    // pop_back on an empty string is undefined, so the text is returned whole.
    if (place == std::string_view::npos || place == 0) return std::string(searchText);
    // Shortened as UTF-32, so that a whole character goes and not one byte of a longer UTF-8
    // sequence.
    std::u32string kept = engine::ToUtf32(searchText.substr(0, place));
    kept.pop_back();
    return engine::FromUtf32(kept);
}

// A sub group hangs below the row of its main group.
bool IsSubGroup(const SkeletalPartHierarchy& row, const SkeletalPartMaps& maps) {
    // Needs maps.mainGroups to be complete; asked too early, it would turn away sub groups whose
    // main group has not been read yet.
    return !row.MainGroup.empty() && !row.SubGroup.empty() && maps.mainGroups.contains(row.ParentPartId);
}

// Names and parents are trimmed and put in lower case alike, so they can be compared. A main group
// is recognised by its pointer: a second row that claims the same main group is not the one in the
// map, and is reported as a row without a group.
void TellLost(const SkeletalPartMaps& maps) {
    std::vector<GroupedRow> rows;
    for (const auto& [id, part] : maps.dbidToPart)
        rows.push_back({.id = part->DbId,
                        .name = engine::ToLower(engine::Trim(part->NameId())),
                        .parent = engine::ToLower(engine::Trim(part->ParentPartId)),
                        .mainGroup = part->MainGroup,
                        .subGroup = part->SubGroup,
                        .isMainGroup = ValueIn(maps.mainGroups, part->MainGroup) == part,
                        .isGroup = part->EnumCoverType() == CoverType::Parent});
    TellLostRows(PartTable.Name(), {}, rows);
}

}  // namespace

bool TestIntegrity(SqliteDatabase& connection) { return PartTable.TestIntegrity(connection); }

// LIMIT 0 fetches no rows, so the check stays cheap however large the table is. Load is used
// because it throws, where Select would return nothing.
void RequireReadable(SqliteDatabase& connection) { PartTable.Load(connection, "LIMIT 0"); }

SkeletalPartMaps LoadAllSkeletalPartHierarchyPerMainGroup(SqliteDatabase& connection) {
    SkeletalPartMaps maps;
    SkeletalPartList groups;
    for (const SkeletalPartPtr& part : Load(connection)) {
        maps.dbidToPart[part->PartId()] = part;
        maps.perMainGroup[part->MainGroup].push_back(part);
        // emplace keeps the first bone row of an object id and ignores later ones.
        if (part->EnumCoverType() == CoverType::Bone) maps.bones.emplace(part->ModelObjectId(), part);
        if (part->EnumCoverType() != CoverType::Parent) continue;
        // A main group row names its main group and nothing above or below it. A second one for
        // the same name goes to the groups, where its empty sub group keeps it out of the map.
        const bool isMainGroup = !part->MainGroup.empty() && part->ParentPartId.empty() && part->SubGroup.empty();
        if (!isMainGroup || !maps.mainGroups.emplace(part->MainGroup, part).second) groups.push_back(part);
    }
    // Runs after the loop above so that sub groups listed before their main group are found too.
    for (const SkeletalPartPtr& group : groups)
        if (IsSubGroup(*group, maps)) maps.subGroups.emplace(group->SubGroup, group);
    TellLost(maps);
    return maps;
}

SkeletalPartList LoadSkeletalPartHierarchyByObjectId(SqliteDatabase& connection, std::string_view objectId,
                                                     bool showHidden) {
    return BoneByBone(Load(connection, "WHERE object_id = ?", {std::string(objectId)}), showHidden);
}

// The underscore stands for any character, so that both spellings are found.
SkeletalPartList LoadSkeletalPartHierarchiesByExternalObjectId(SqliteDatabase& connection,
                                                               std::string_view externalObjectId) {
    // The bound text may stand anywhere in the column, and "os coxae" is sought as "os_coxae",
    // which matches it with a blank and with an underscore.
    return BoneByBone(
        Load(connection, "WHERE external_objects LIKE '%' || ? || '%'", {engine::Replace(externalObjectId, " ", "_")}),
        false);
}

SkeletalPartList FulltextSearch(SqliteDatabase& connection, std::string_view searchText, bool showHidden) {
    const std::string text = CleanFromParent(searchText);
    // The whole table is loaded and filtered here, because the comparison is done by NameMatch and
    // not by SQL. One matching name, Latin or English, is enough to keep a row.
    SkeletalPartList found = Load(connection);
    std::erase_if(found, [&](const SkeletalPartPtr& row) {
        return !NameMatch::Find(row->LatinTabrelo, text) &&
               !NameMatch::Find(row->StoredText(ContentText::English).value_or(""), text);
    });
    return BoneByBone(found, showHidden);
}

SkeletalPartHierarchy LoadRow(SqliteDatabase& connection, int id) { return PartTable.LoadRow(connection, id); }

void Save(SqliteDatabase& connection, const SkeletalPartHierarchy& part) {
    PartTable.Save(connection, part.DbId, part);
}

// `before` must be the row as it was loaded, since the changes are worked out against it; the row
// to update is found by the id of `part`.
void SaveChanges(SqliteDatabase& connection, const SkeletalPartHierarchy& part, const SkeletalPartHierarchy& before) {
    PartTable.SaveChanges(connection, part.DbId, part, before);
}

}  // namespace atlas::SkeletalHierarchyPartTable
