/*
 * Reads the content table of one body system into row objects and files them in the maps by which
 * the rest of the program finds them. The system's line in ContentSystems chooses the column list
 * and the class of the rows; each column pairs a reader with a writer, so loading and saving share
 * one description. GetContentObjects loads all rows, files them one after the other and only then
 * reports lost rows, because that check looks into the finished maps. A repeated row id stops the
 * load, whereas repeated object ids and main groups are logged and the load goes on.
 */
#include "content/database/ContentTable.h"

#include "content/database/LostRows.h"
#include "content/database/Table.h"
#include "engine/base/Log.h"

namespace atlas {

namespace {

using Row = AbstractObjectContent;
using ContentColumn = Column<Row>;
using columns::Localized;

// Fixes the row type, so that the column lists below name only the field and the column.
template <auto Field>
constexpr ContentColumn Text(std::string_view name) {
    return columns::Text<Row, Field>(name);
}
template <auto Field>
constexpr ContentColumn List(std::string_view name) {
    return columns::List<Row, Field>(name);
}
// A place on the structure. One that somebody has typed as anything but a text is logged and left out.
template <auto Field>
constexpr ContentColumn Place(std::string_view name) {
    // NULL is read like an empty text. The cast to PartContent is unchecked, so this column
    // belongs only in lists whose rows derive from that class.
    return {name,
            [](Row& row, const DataValue& cell) {
                if (cell.IsNull() || cell.Is<std::string>())
                    static_cast<PartContent&>(row).*Field = SomaVector3(cell.TextOrNone().value_or("")).GetVector3();
                else
                    engine::LogError(engine::Format("The place is no text but {0}", cell.Kind()));
            },
            [](const Row& row) { return SomaVector3(static_cast<const PartContent&>(row).*Field).ToString(); }};
}
// A number that may be absent.
template <auto Field>
constexpr ContentColumn Integer(std::string_view name) {
    // Starts as the plain integer column and replaces only its reader: a NULL cell is skipped, and
    // the field keeps the value that the new row was made with. The lambda captures nothing, so it
    // builds the plain column again to reach its reader.
    ContentColumn column = columns::Integer<Row, Field>(name);
    column.read = [](Row& row, const DataValue& cell) {
        if (!cell.IsNull()) columns::Integer<Row, Field>("").read(row, cell);
    };
    return column;
}
// Names by which other rows and the model find the row.
template <auto Field>
constexpr ContentColumn Identifier(std::string_view name) {
    // Lower case and without outer blanks, so " Femur_L " is found as "femur_l". Only reading does
    // this; the writer is that of the plain text column.
    ContentColumn column = Text<Field>(name);
    column.read = [](Row& row, const DataValue& cell) {
        columns::FieldOf<Field>(row) = engine::Trim(engine::ToLower(cell.TextOrNone().value_or("")));
    };
    return column;
}

// The plain reader and not the lenient Integer above, so a NULL id is not passed over: rows are
// filed by this number and it has to be unique.
constexpr ContentColumn Id = columns::Integer<Row, &Row::DbId>("id");
// Normalized like the other identifiers, but passed through the setter. One cell can name several
// structures: ModelObjectIds gives them singly when the row is filed.
constexpr ContentColumn ObjectId{
    "object_id",
    [](Row& row, const DataValue& cell) {
        row.SetModelObjectId(engine::Trim(engine::ToLower(cell.TextOrNone().value_or(""))));
    },
    [](const Row& row) { return row.ModelObjectId(); }};
constexpr ContentColumn Latin = columns::Latin<Row>("latin");
// A text in most tables, a number in others. What is neither is told, and counts as unknown.
constexpr ContentColumn CellType{
    "cell_type",
    [](Row& row, const DataValue& cell) {
        // A cell with the integer 3 and one with the text "3" both give 3. The field is set before
        // the throw, so after a text such as "abc" the row already holds 0 if the caller carries
        // on with it.
        const std::string text = cell.Is<std::int32_t>() ? "" : cell.TextOrNone().value_or("");
        const std::optional<int> type = cell.Is<std::int32_t>() ? cell.Integer() : engine::ParseInt(text);
        row.CellType = static_cast<Row::CellTypeEnum>(type.value_or(0));
        if (!type && !engine::IsBlank(text)) throw UnknownWord(engine::Format("\"{0}\" is no number", text));
    },
    [](const Row& row) { return engine::ToText(static_cast<int>(row.CellType)); }};
constexpr ContentColumn Color{
    "color",
    [](Row& row, const DataValue& cell) { static_cast<PartContent&>(row).SetColorHex(cell.TextOrNone().value_or("")); },
    [](const Row& row) { return static_cast<const PartContent&>(row).ColorHex(); }};

// The relation columns must stay at the end, because ColumnsOf cuts them off by count for the
// systems that lack them. Add any other column above them.
constexpr ContentColumn PartColumns[] = {
    Id,
    Identifier<&Row::System>("system"),
    Identifier<&Row::MasterObject>("master_object"),
    ObjectId,
    Latin,
    Localized<Row, ContentText::English>("en"),
    Text<&Row::CustomHierarchy>("custom_hierarchy"),
    Text<&Row::MainGroup>("main_group"),
    Text<&Row::SubGroup>("sub_group"),
    Text<&Row::Parent>("parent"),
    Localized<Row, ContentText::Description>("en_description"),
    Text<&Row::RelatedObjects>("related_objects"),
    Text<&Row::TabreloPage>("tabrelo_page"),
    Integer<&PartContent::Order>("order"),
    Localized<Row, ContentText::GeneralDescription>("general_description"),
    Localized<Row, ContentText::ClinicalNotes>("clinical_notes"),
    CellType,
    Integer<&Row::Visibility>("visibility"),
    Color,
    Place<&PartContent::HitPosition>("hit_position"),
    Place<&PartContent::HitNormal>("hit_normal"),
    Place<&PartContent::BodyRotation>("body_rotation"),
    Integer<&Row::Type>("type"),
    List<&Row::Tags>("tags"),
    List<&Row::BloodSupply>("blood_supply"),
    List<&Row::Innervation>("innervation"),
    List<&Row::Syntopy>("syntopy"),
};
constexpr std::size_t RelationColumns = 3;  // the last ones, which only some systems have

// The table calls the subgroup "muscle_group". It has no `type` column, so that field keeps the
// value a new row starts with. "en_innervation" is a localized text, while "innervation_related"
// fills the list of related structures.
constexpr ContentColumn MuscularColumns[] = {
    Id,
    Identifier<&Row::System>("system"),
    ObjectId,
    Latin,
    Localized<Row, ContentText::English>("en"),
    Text<&Row::CustomHierarchy>("custom_hierarchy"),
    Text<&Row::MainGroup>("main_group"),
    Text<&Row::SubGroup>("muscle_group"),
    Text<&Row::Parent>("parent"),
    Text<&Row::BriefParent>("brief_parent"),
    Localized<Row, ContentText::Description>("en_description"),
    Localized<Row, ContentText::Origin>("en_origin"),
    Localized<Row, ContentText::Insertion>("en_insertion"),
    Localized<Row, ContentText::Function>("en_function"),
    Localized<Row, ContentText::Innervation>("en_innervation"),
    Text<&Row::RelatedObjects>("related_objects"),
    Text<&Row::TabreloPage>("tabrelo_page"),
    Integer<&MuscleContent::Order>("order"),
    Localized<Row, ContentText::GeneralDescription>("general_description"),
    Localized<Row, ContentText::ClinicalNotes>("clinical_notes"),
    CellType,
    List<&Row::BloodSupply>("bloodsupply_related"),
    List<&Row::Innervation>("innervation_related"),
    List<&Row::Syntopy>("syntopy_related"),
};

// "joint" and "group_name" fill the main group and the subgroup, so that the filing below works on
// these rows as on any other.
constexpr ContentColumn ConnectiveColumns[] = {
    Id,
    ObjectId,
    Text<&Row::MainGroup>("joint"),
    Text<&Row::SubGroup>("group_name"),
    Text<&Row::Parent>("parent"),
    Text<&Row::CustomHierarchy>("custom_hierarchy"),
    Latin,
    Localized<Row, ContentText::English>("name"),
    Localized<Row, ContentText::Description>("description"),
    Text<&Row::TabreloPage>("tabrelo_page"),
    Text<&Row::RelatedObjects>("related_objects"),
    Localized<Row, ContentText::GeneralDescription>("general_description"),
    Localized<Row, ContentText::ClinicalNotes>("clinical_notes"),
    CellType,
};

// Without columns for main group, subgroup and parent, so these rows are found by their ids and
// not through groups.
constexpr ContentColumn SkeletalColumns[] = {
    Id,
    ObjectId,
    Latin,
    Localized<Row, ContentText::English>("en"),
    Text<&Row::Slovak>("sk"),
    Localized<Row, ContentText::Description>("en_description"),
    Text<&Row::EnglishUrl>("en_url"),
    Localized<Row, ContentText::GeneralDescription>("en_general_description"),
    Localized<Row, ContentText::ClinicalNotes>("en_clinical_notes"),
};

// The spans point into the constant arrays above and stay valid. A system without a table ends in
// the exception, which therefore also reaches callers of Load, Save and TestIntegrity.
std::span<const ContentColumn> ColumnsOf(const ContentSystem& system) {
    switch (system.columns) {
        case ContentColumns::Skeletal:
            return SkeletalColumns;
        case ContentColumns::Connective:
            return ConnectiveColumns;
        case ContentColumns::Muscular:
            return MuscularColumns;
        case ContentColumns::Parts:
            // Of the 27 columns the first 24 remain, the last of them "tags".
            return std::span(PartColumns).first(std::size(PartColumns) - RelationColumns);
        case ContentColumns::PartsAndRelations:
            return PartColumns;
        case ContentColumns::None:
            break;
    }
    throw std::invalid_argument("There is no content table for " + engine::EnumName(system.type));
}

Table<Row> TableOf(const ContentSystem& system) { return {system.contentTable, ColumnsOf(system)}; }

// The Latin name, or the English one where there is none. Lower case and trimmed like the parents
// in TellLost, since the two are to be compared.
std::string NameOf(const Row& row) {
    const std::string latin = row.GetLatin();
    return engine::ToLower(engine::Trim(latin.empty() ? row.OriginalEnglish() : latin));
}

// Needs the finished maps: whether a row stands for its main group is read from
// mainGroupToMainGroupObject. A group without such a row yields a null pointer there, which equals
// no row.
void TellLost(const ContentSystem& system, const ContentMaps& maps) {
    std::vector<GroupedRow> rows;
    const auto named = [](const std::string& parent) { return engine::ToLower(engine::Trim(parent)); };
    for (const auto& [id, row] : maps.dbidToObject)
        rows.push_back({.id = id,
                        .name = NameOf(*row),
                        .parent = named(row->Parent),
                        .briefParent = named(row->BriefParent),
                        .mainGroup = row->MainGroup,
                        .subGroup = row->SubGroup,
                        .isMainGroup = ValueIn(maps.mainGroupToMainGroupObject, row->MainGroup) == row,
                        .isGroup = row->ModelObjectId().empty()});
    // These names repeat those under which ConnectiveColumns and MuscularColumns read the two
    // group fields. Change them together.
    const GroupColumns columns = system.columns == ContentColumns::Connective ? GroupColumns{"joint", "group_name"}
                                 : system.columns == ContentColumns::Muscular
                                     ? GroupColumns{"main_group", "muscle_group", true}
                                     : GroupColumns();
    TellLostRows(system.contentTable, columns, rows);
}

}  // namespace

// Keeps the order of the table, on which the order of all the maps rests. Each row is created by
// the system's own class and then filled through the shared columns.
ContentList ContentTable::Load(SqliteDatabase& connection) const {
    const Table<Row> table = TableOf(_system);
    const DataTable rows = table.Load(connection);
    ContentList contents;
    for (const DataRow& cells : rows.Rows()) {
        contents.push_back(_system.content.make());
        table.Read(*contents.back(), cells);
    }
    return contents;
}

// Asks for one row at most, so the cost does not grow with the table. A select without a result
// and an empty table both count as failure.
bool ContentTable::TestIntegrity(SqliteDatabase& connection) const {
    const std::optional<DataTable> rows = TableOf(_system).Select(connection, "LIMIT 1");
    return rows && rows->Rows().size() == 1;
}

// Takes a PartContent because the writers of colour and places cast the row to that class.
void ContentTable::Save(SqliteDatabase& connection, const PartContent& content) const {
    TableOf(_system).Save(connection, content.DbId, content);
}

// Uses the object id as one text, without splitting it, and leaves out rows that have none. Of two
// rows with the same id the first stays and the second is only logged, unlike in FileByObjectId,
// where the later one wins.
engine::OrderedMap<std::string, ContentPtr> ContentTable::LoadSkeletonObjectContent(SqliteDatabase& connection) const {
    engine::OrderedMap<std::string, ContentPtr> bones;
    for (const ContentPtr& bone : Load(connection)) {
        if (bone->ModelObjectId().empty()) continue;
        if (!bones.emplace(bone->ModelObjectId(), bone).second)
            engine::LogError("duplicated: " + bone->ModelObjectId());
    }
    return bones;
}

ContentMaps ContentTable::GetContentObjects(SqliteDatabase& connection) const {
    ContentMaps maps;
    for (const ContentPtr& content : Load(connection)) {
        // Thrown and not just logged, so no maps come back at all: everything else refers to rows
        // by this number.
        if (!maps.dbidToObject.emplace(content->DbId, content).second)
            throw DataError(engine::Format("The table {0} of the content database has the id {1} twice",
                                           _system.contentTable, content->DbId));
        const bool hasObjectId = !content->ModelObjectId().empty();
        if (!content->MainGroup.empty()) maps.mainGroupToObjects[content->MainGroup].push_back(content);
        // Parts and duplicates leave it to the structure's own row to answer for its ids.
        if (hasObjectId && content->Type == AbstractObjectContent::TypeEnum::Default) FileByObjectId(maps, content);
        // Only a row with a main group and neither object id, subgroup nor parent stands for the
        // group. With main group "arm" alone it does; with subgroup "forearm" as well it is merely
        // a member.
        if (!content->MainGroup.empty() && !hasObjectId && content->SubGroup.empty() && content->Parent.empty())
            FileMainGroup(maps, content);
        // Master objects are normalized in the same way as object ids, so an object id can serve
        // as the key here.
        if (hasObjectId && !content->MasterObject.empty())
            maps.masterObjectToObjects[content->MasterObject].push_back(content);
    }
    TellLost(_system, maps);
    return maps;
}

// Files the row under each of its ids, so several keys may share one row.
void ContentTable::FileByObjectId(ContentMaps& maps, const ContentPtr& content) const {
    for (const std::string& id : content->ModelObjectIds()) {
        // Stands before the test for '!', so an id with that mark still leads to its main group
        // though not to a content object.
        if (!content->MainGroup.empty()) maps.objectIdToMainGroup[id] = content->MainGroup;
        if (id.starts_with('!')) continue;
        // The lookup creates an empty entry for a new id, so a null pointer means that no row has
        // claimed it yet.
        ContentPtr& registered = maps.objectIdToContentObject[id];
        if (registered)
            engine::LogError(
                engine::Format("Model object - there are multiple content objects with object_id: {0} x: {1} {2}", id,
                               _system.contentTable, registered->DbId));
        // The later row replaces the earlier: if rows 7 and 9 share an id, the log names 7 and the
        // map ends with 9.
        registered = content;
    }
}

// The first row keeps the group, as emplace does not replace it. A later one is logged with its
// own id and remains in mainGroupToObjects as a member.
void ContentTable::FileMainGroup(ContentMaps& maps, const ContentPtr& content) const {
    if (maps.mainGroupToMainGroupObject.emplace(content->MainGroup, content).second) return;
    engine::LogError(
        engine::Format("Inconsistency in '{0}ContentTable' database; A main group without object_id, sub_group and "
                       "parent must be only one! But are multiple: {1} dbid: {2}",
                       engine::EnumName(_system.type), content->MainGroup, content->DbId));
}

}  // namespace atlas
