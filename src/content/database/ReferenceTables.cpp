/*
 * Describes how the cells of the small tables become row objects. An array of columns lists, for
 * one table, the column names and the functions or fields that take their cells, and a table
 * object at the end binds that array to the table's name in SQL. Loading itself is the work of
 * Table; here stand just the conversions and the checks that a cell needs on its way in.
 */
#include "content/database/ReferenceTables.h"

#include "common/ObjectIds.h"

namespace atlas {

using columns::Integer;
using columns::Localized;
using columns::LowerCase;
using columns::Text;
using columns::Vector;

namespace {

// Groups the rows of its table, so it may not be absent.
template <class Row, auto Field>
constexpr Column<Row> Key(std::string_view name) {
    // Text() is asked for directly, without the TextOrNone() and "" used for optional cells, so a
    // missing key is not quietly turned into an empty one.
    return {name, [](Row& row, const DataValue& cell) { row.*Field = cell.Text(); }};
}

// The colour passes through the row's own setter and getter instead of a plain field, and an
// absent colour reaches the setter as "".
constexpr Column<HierarchyIO> HierarchyIOColumns[] = {
    Integer<HierarchyIO, &HierarchyIO::DbId>("id"),
    LowerCase<HierarchyIO, &HierarchyIO::BoneId>("bone_id"),
    LowerCase<HierarchyIO, &HierarchyIO::MuscleId>("muscle_id"),
    Integer<HierarchyIO, &HierarchyIO::EnumType>("type"),
    {"color", [](HierarchyIO& row, const DataValue& cell) { row.SetColorHex(cell.TextOrNone().value_or("")); },
     [](const HierarchyIO& row) { return row.ColorHex(); }},
    Localized<HierarchyIO, ContentText::PartDescription>("description"),
    Vector<HierarchyIO, &HierarchyIO::HitPosition>("hit_position"),
    Vector<HierarchyIO, &HierarchyIO::HitNormal>("hit_normal"),
    Vector<HierarchyIO, &HierarchyIO::BodyRotation>("body_rotation"),
    Text<HierarchyIO, &HierarchyIO::OverrideSourceName>("override_source_name"),
    Text<HierarchyIO, &HierarchyIO::OverrideSourceLatin>("override_source_latin"),
    Integer<HierarchyIO, &HierarchyIO::Hidden>("hidden"),
};

constexpr Column<LanguageEntry> LanguageColumns[] = {
    Integer<LanguageEntry, &LanguageEntry::DBId>("Id"),
    Text<LanguageEntry, &LanguageEntry::Language>("Language"),
};

// Value keeps the optional as it comes, so an absent translation can be told from an empty one.
constexpr Column<LocalizationEntry> LocalizationColumns[] = {
    Integer<LocalizationEntry, &LocalizationEntry::DBId>("Id"),
    Integer<LocalizationEntry, &LocalizationEntry::LanguageCode>("LanguageCode"),
    Key<LocalizationEntry, &LocalizationEntry::Key>("Key"),
    {"Value", [](LocalizationEntry& row, const DataValue& cell) { row.Value = cell.TextOrNone(); }},
};

// Category is read as a key because questions are grouped by it, while the other texts are plain
// fields.
constexpr Column<QuestionEntry> QuestionColumns[] = {
    Integer<QuestionEntry, &QuestionEntry::Id>("Id"),
    Key<QuestionEntry, &QuestionEntry::Category>("Category"),
    Integer<QuestionEntry, &QuestionEntry::Type>("Type"),
    Text<QuestionEntry, &QuestionEntry::EPosterID>("EPosterID"),
    Text<QuestionEntry, &QuestionEntry::CorrectAnswers>("CorrectAnswers"),
    Integer<QuestionEntry, &QuestionEntry::AnswerCount>("AnswerCount"),
};

// A region counts as cloned when the cell is exactly 1; 0 and 2 both give false.
constexpr Column<RegionEntry> RegionColumns[] = {
    Integer<RegionEntry, &RegionEntry::DBId>("id"),
    Text<RegionEntry, &RegionEntry::Name>("name"),
    {"cloned", [](RegionEntry& row, const DataValue& cell) { row.Cloned = cell.Integer() == 1; }},
    {"neighbours",
     [](RegionEntry& row, const DataValue& cell) {
         // The text is stored before it is checked, since NeighbourMap() works on what the row
         // holds.
         row.Neighbours = cell.TextOrNone().value_or("");
         try {
             // The result is dropped: the call is there to have a malformed list found while
             // loading, not when the neighbours are first asked for.
             row.NeighbourMap();
         } catch (const std::invalid_argument& fault) {
             // Turned into the error that other faulty cells raise, so that callers have one type
             // to handle.
             throw DataError(fault.what());
         }
     }},
};

constexpr Column<RegionObjectEntry> RegionObjectColumns[] = {
    Integer<RegionObjectEntry, &RegionObjectEntry::DBId>("id"),
    Integer<RegionObjectEntry, &RegionObjectEntry::RegionId>("region_id"),
    Text<RegionObjectEntry, &RegionObjectEntry::ObjectId>("object_id"),
};

constexpr Column<SexObjectEntry> SexObjectColumns[] = {
    Integer<SexObjectEntry, &SexObjectEntry::DBId>("id"),
    Integer<SexObjectEntry, &SexObjectEntry::Sex>("sex"),
    Text<SexObjectEntry, &SexObjectEntry::ObjectId>("object_id"),
};

// The system stays a text here, whereas hierarchy_body_region turns its system into a
// BodySystemsType while reading.
constexpr Column<BodySystemExtension> ExtensionColumns[] = {
    Integer<BodySystemExtension, &BodySystemExtension::DbId>("id"),
    LowerCase<BodySystemExtension, &BodySystemExtension::ObjectId>("object_id"),
    Text<BodySystemExtension, &BodySystemExtension::SystemValue>("system"),
    Integer<BodySystemExtension, &BodySystemExtension::Layer>("layer"),
};

using BodyRegion = BodyRegionContentObject;
// The region's id goes through SetModelObjectId, with "" for an absent cell, so whatever the
// setter does with an id also holds for loaded rows.
constexpr Column<BodyRegion> BodyRegionColumns[] = {
    Integer<BodyRegion, &BodyRegion::DbId>("id"),
    {"system", [](BodyRegion& row, const DataValue& cell) { row.BodySystemType = GetSystemType(cell.Text()); }},
    {"body_region_id",
     [](BodyRegion& row, const DataValue& cell) { row.SetModelObjectId(cell.TextOrNone().value_or("")); }},
    columns::Latin<BodyRegion>("latin"),
    Localized<BodyRegion, ContentText::English>("en"),
};

}  // namespace

// A constexpr variable would be private to this file, but the extern declarations in the header
// come first and give these tables external linkage, so the include must stay. Being constant
// initialised, they are ready before dynamic initialisers elsewhere run.
constexpr Table<HierarchyIO> HierarchyIOTable("hierarchy_io", HierarchyIOColumns);
constexpr Table<LanguageEntry> LanguageContentTable("Languages", LanguageColumns);
constexpr Table<LocalizationEntry> LocalizationContentTable("LocalizationData", LocalizationColumns);
constexpr Table<QuestionEntry> QuestionContentTable("QuestionData", QuestionColumns);
constexpr Table<RegionEntry> RegionEntryTable("region", RegionColumns);
constexpr Table<RegionObjectEntry> RegionObjectDataTable("region_object_data", RegionObjectColumns);
constexpr Table<SexObjectEntry> SexObjectDataTable("sex_object_data", SexObjectColumns);
constexpr Table<BodySystemExtension> BodySystemExtensionTable("bodysystem_extension", ExtensionColumns);
constexpr Table<BodyRegionContentObject> BodyRegionTable("hierarchy_body_region", BodyRegionColumns);

}  // namespace atlas
