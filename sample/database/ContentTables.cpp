/*
 * Writes the content tables, one for each body system that names one, with the texts, groups and
 * related structures of its list rows. Bones, muscles and joints have column layouts of their own,
 * while the other systems go through one shared layout. Rows come from the outline of a system,
 * from the bones of the atlas or from structures that other systems lend, and small helpers turn
 * each row into cells. The rows point into the atlas, which must therefore outlive them, and the
 * cells must stand in the order of the columns.
 */
#include "database/Hues.h"
#include "database/Tables.h"

namespace sample {

namespace {

// The program's kinds of list rows; it decides by itself about an unknown one.
enum CellType {
    UnknownCell = 0,
    GroupCell = 1,
    MasterGroupCell = 2,
    ItemCell = 3,
    SubGroupCell = 4,
    NoteCell = 5,
    CaptionCell = 9
};
// The position in this list is the number that ends up in the type column, so a new kind belongs
// at the end.
enum RowType { WholeStructure, PartOfStructure, SurfaceOfStructure, Duplicate };

// SharedTable lists its cells in exactly this order; a column added here needs its cell at the
// same place there. The quotes around "order" are needed because it is a keyword in SQL.
const char* const SharedColumns =
    "id INTEGER PRIMARY KEY, system TEXT, master_object TEXT, object_id TEXT, latin TEXT, en TEXT, "
    "custom_hierarchy TEXT, main_group TEXT, sub_group TEXT, parent TEXT, en_description TEXT, related_objects TEXT, "
    "tabrelo_page TEXT, \"order\" INTEGER, general_description TEXT, clinical_notes TEXT, cell_type TEXT, "
    "visibility INTEGER, color TEXT, hit_position TEXT, hit_normal TEXT, body_rotation TEXT, type INTEGER, tags TEXT";
// Begins with a comma because it is appended to the shared columns as it stands.
const char* const RelationColumns = ", blood_supply TEXT, innervation TEXT, syntopy TEXT";

// Rows of the regular outline are told apart by what they carry: a part gives 3, a structure 0 and
// a bare heading 1. The part is asked for before the entry, since the row of a part has both.
// Extra rows go by their kind instead.
int CellOf(const OutlineRow& row) {
    if (!row.extra) return row.part ? ItemCell : row.entry ? UnknownCell : GroupCell;
    switch (row.extra->kind) {
        case Extra::Kind::Group:
            // The overview of muscles leaves a deeper group's members out: a heading would seem to head the next rows.
            return row.group->system == "muscular" ? ItemCell : SubGroupCell;
        case Extra::Kind::Note:
            return NoteCell;
        case Extra::Kind::Caption:
            return CaptionCell;
        default:
            // The remaining kinds of extra rows count as a master group once they stand for two or
            // more objects, and as a plain item with one or none.
            return row.objects.size() > 1 ? MasterGroupCell : ItemCell;
    }
}

// Only the kind "part" counts as a piece of the structure; any other kind of part is taken as
// something on its surface. Headings, notes and captions fall through to WholeStructure.
int TypeOf(const OutlineRow& row) {
    if (row.part) return row.part->kind == "part" ? PartOfStructure : SurfaceOfStructure;
    return row.Is(Extra::Kind::Duplicate) ? Duplicate : WholeStructure;
}

// What the row stands for, and after a "!" each, what it hides.
Cell ObjectIds(const OutlineRow& row) {
    // With the objects "a" and "b" and a hidden "c" the cell reads "a,b,!c".
    std::vector<std::string> ids = row.objects;
    for (const std::string& id : row.GetListing().hides) ids.push_back("!" + id);
    return OrNull(Joined(ids));
}

// The search finds a structure by itself, and must not offer it once more as the group of its parts.
Cell VisibilityOf(const OutlineRow& row) {
    const int lists = row.GetListing().lists | (row.IsStructure() && row.hasChildren ? NotSearched : 0);
    // Null stands for a row that is in all lists; any other combination of flags is written as its
    // number.
    return lists == InAll ? Cell(nullptr) : Cell(lists);
}

// Only the row of a structure has related objects. The test also comes first because headings have
// no entry to look at.
Cell ShownWith(const Atlas& atlas, const OutlineRow& row) {
    return row.IsStructure() ? OrNull(Joined(atlas.ShownWith(*row.entry))) : nullptr;
}

// The kind must be spelled like a key of Entry::relations. An unknown kind gives null, just like a
// structure without that relation, so a misspelling would go unnoticed.
Cell Relation(const OutlineRow& row, const std::string& kind) {
    if (!row.IsStructure()) return nullptr;
    const auto found = row.entry->relations.find(kind);
    return found == row.entry->relations.end() ? Cell(nullptr) : OrNull(found->second);
}

// A structure answers to the tags of its main group, which decide what the group page offers. The first tag names its
// tab.
std::string TagsOf(const Atlas& atlas, const std::string& system, const OutlineRow& row) {
    // A group's own row carries its tags unchanged; what follows is for structures, parts and
    // extra rows.
    if (row.IsMainOrSubGroup()) return row.group->tags;
    std::vector<std::string> tags = Split(row.GetListing().tags);
    if (row.IsStructure() && !row.entry->listing.hides.empty()) tags.push_back("hide_parts");
    // The tags of the main group go in front, because the first one names the tab. With "x" on the
    // main group, "a,b" on the structure and something that it hides, the result is
    // "x,a,b,hide_parts".
    if (system == "urogenital") tags.insert(tags.begin(), atlas.FindGroup(system, row.group->mainGroup, "")->tags);
    return Joined(tags);
}

// What stays in sight around a part that is shown: its system, without what the row hides, and without the other sex.
std::vector<std::string> SeenBeside(const Atlas& atlas, const OutlineRow& row) {
    std::vector<std::string> ids;
    const std::vector<std::string>& hidden = row.GetListing().hides;
    // Only "m" makes "f" the other sex. For a part of a structure without a sex the male
    // structures are therefore left out, and the female ones stay.
    const std::string otherSex = row.entry->sex == "m" ? "f" : "m";
    const bool isOfShell = row.entry->system == "generalanatomy";  // its planes and arrows are looked at for themselves
    for (const Entry& entry : atlas.entries) {
        // Skipping an entry here drops both of its sides, as the counterpart is only added further
        // down.
        if (entry.system != row.entry->system || entry.sex == otherSex || std::ranges::count(hidden, entry.id) > 0)
            continue;
        if (isOfShell && entry.mainGroup != row.entry->mainGroup) continue;
        if (entry.id != row.entry->id) ids.push_back(entry.id);
        // Entries hold one id for a pair, so the other side is derived from it. This also holds
        // for the structure itself: its own id is left out above, but its counterpart stays in
        // sight.
        if (entry.IsPaired()) ids.push_back(OtherSide(entry.id));
    }
    return ids;
}

// Fills one table in the shared layout, with a row for each outline row it is given. Only parts
// get a position, normal and body rotation; they are looked for with the view of their structure
// and with its neighbours from SeenBeside in place.
void SharedTable(SqliteFile& file, const Atlas& atlas, const Places& places, const std::string& table,
                 const std::string& system, const std::vector<OutlineRow>& rows, bool withRelations) {
    file.Table(table, std::string(SharedColumns) + (withRelations ? RelationColumns : ""));
    for (const OutlineRow& row : rows) {
        const Texts texts(row);
        const Places::Place place = row.part ? places.InPlainView(row.entry->id, places.Of(row.entry->id, *row.part),
                                                                  row.entry->view, SeenBeside(atlas, row))
                                             : Places::Place{};
        // The colour of a part comes before that of its structure, and a heading has none.
        const std::string color = row.part ? row.part->color : row.entry ? row.entry->color : "";
        // The program puts captions between the respiratory main groups; they keep their place only without keys.
        const bool hasKey = system != "respiratory" || !row.parentLatin.empty();
        // The order follows SharedColumns. The row's id is written twice, as its key and as its
        // place in the list, and the kind of cell goes in as text because the column is declared
        // so.
        std::vector<Cell> cells = {row.id,
                                   system,
                                   OrNull(row.IsStructure() ? row.entry->master : ""),
                                   ObjectIds(row),
                                   texts.latin,
                                   texts.english,
                                   OrNull(hasKey ? row.key : ""),
                                   row.group->mainGroup,
                                   OrNull(row.group->subGroup),
                                   OrNull(row.parentLatin),
                                   texts.description,
                                   ShownWith(atlas, row),
                                   nullptr,
                                   row.id,
                                   OrNull(texts.general),
                                   OrNull(texts.clinical),
                                   std::to_string(CellOf(row)),
                                   VisibilityOf(row),
                                   OrNull(color),
                                   OrNull(place.position),
                                   OrNull(place.normal),
                                   OrNull(place.bodyRotation),
                                   TypeOf(row),
                                   OrNull(TagsOf(atlas, system, row))};
        // The three kinds match blood_supply, innervation and syntopy in RelationColumns, so their
        // order here is fixed.
        if (withRelations)
            for (const char* kind : {"blood supply", "innervation", "neighbours"}) cells.push_back(Relation(row, kind));
        file.Row(cells);
    }
}

// Muscles need columns for origin, insertion, function and innervation, which the shared layout
// does not have. The innervation appears twice: once as a text to read and once, at the end, as
// the ids of related structures.
void Muscular(SqliteFile& file, const Atlas& atlas) {
    file.Table(
        "content_muscular",
        "id INTEGER PRIMARY KEY, system TEXT, object_id TEXT, latin TEXT, en TEXT, custom_hierarchy TEXT, "
        "main_group TEXT, muscle_group TEXT, parent TEXT, brief_parent TEXT, en_description TEXT, en_origin TEXT, "
        "en_insertion TEXT, en_function TEXT, en_innervation TEXT, related_objects TEXT, tabrelo_page TEXT, "
        "\"order\" INTEGER, general_description TEXT, clinical_notes TEXT, cell_type INTEGER, "
        "bloodsupply_related TEXT, innervation_related TEXT, syntopy_related TEXT");
    // Stands in for the muscle in headings and other rows without one, so that the four muscle
    // texts are empty there. It is declared outside the loop because `muscle` refers to it.
    const Entry none;
    for (const OutlineRow& row : OutlineOf(atlas, "muscular")) {
        const Texts texts(row);
        const Entry& muscle = row.entry ? *row.entry : none;
        file.Row({row.id,
                  "muscular",
                  ObjectIds(row),
                  texts.latin,
                  texts.english,
                  row.key,
                  row.group->mainGroup,
                  OrNull(row.group->subGroup),
                  OrNull(row.parentLatin),
                  OrNull(row.parentLatin),
                  texts.description,
                  OrNull(muscle.origin),
                  OrNull(muscle.insertion),
                  OrNull(muscle.function),
                  OrNull(muscle.innervation),
                  ShownWith(atlas, row),
                  nullptr,
                  row.id,
                  OrNull(texts.general),
                  OrNull(texts.clinical),
                  CellOf(row),
                  Relation(row, "blood supply"),
                  Relation(row, "innervation"),
                  Relation(row, "neighbours")});
    }
}

void Connective(SqliteFile& file, const Atlas& atlas) {
    file.Table(
        "content_connective",
        "id INTEGER PRIMARY KEY, object_id TEXT, joint TEXT, group_name TEXT, parent TEXT, custom_hierarchy TEXT, "
        "latin TEXT, name TEXT, description TEXT, tabrelo_page TEXT, related_objects TEXT, "
        "general_description TEXT, clinical_notes TEXT, cell_type INTEGER");
    for (const OutlineRow& row : OutlineOf(atlas, "connective")) {
        // The joint column takes the main group and group_name the sub group, which is empty for a
        // main group's own row.
        const Texts texts(row);
        // Joints are sub groups by their key; only the main groups say what they are.
        const int cell = row.parentLatin.empty() ? GroupCell : UnknownCell;
        file.Row({row.id, ObjectIds(row), row.group->mainGroup, OrNull(row.group->subGroup), OrNull(row.parentLatin),
                  row.key, texts.latin, texts.english, texts.description, nullptr, ShownWith(atlas, row),
                  OrNull(texts.general), OrNull(texts.clinical), cell});
    }
}

// Lists the bones straight from the entries, without headings or parts: those are in the table of
// the skeletal hierarchy.
void Skeletal(SqliteFile& file, const Atlas& atlas) {
    file.Table(
        "content_skeleton",
        "id INTEGER PRIMARY KEY, object_id TEXT, latin TEXT, en TEXT, sk TEXT, en_description TEXT, en_url TEXT, "
        "en_general_description TEXT, en_clinical_notes TEXT");
    int id = 0;
    for (const Entry& bone : atlas.entries)
        if (bone.system == "skeletal")
            file.Row({id = NextNumber(id, bone), bone.id, bone.latin, bone.english, nullptr, bone.description, nullptr,
                      OrNull(bone.general), OrNull(bone.clinical)});
}

// Systems without structures of their own list those that other systems lend them.
std::vector<OutlineRow> Borrowed(const Atlas& atlas, const std::string& enumerator) {
    std::vector<OutlineRow> rows;
    for (const TableRow& extension : atlas.extensions) {
        const Entry* entry = atlas.Find(extension.at("structure"));
        // The extension table names systems by their enumerator, such as "Sensory", and not by the
        // lower-case name. A structure that the atlas does not have is passed over.
        if (!entry || extension.at("system") != enumerator) continue;
        // Counted from the rows kept so far, so skipped extensions leave no gaps: after two kept
        // rows the next one gets 3.
        const int id = int(rows.size()) + 1;
        // The group is that of the lending system, so a borrowed structure still shows where it
        // belongs. Only its own id is listed as an object, even if it is paired.
        rows.push_back({id,
                        std::to_string(id),
                        atlas.FindGroup(entry->system, entry->mainGroup, entry->subGroup),
                        entry,
                        nullptr,
                        nullptr,
                        {entry->id}});
    }
    return rows;
}

}  // namespace

// The one list of systems that the writers go through, built at the first call and then shared. A
// null in place of a table name means that the system has no such table.
const std::vector<BodySystem>& BodySystems() {
    static const std::vector<BodySystem> systems = {
        {"skeletal", 1, "Skeletal", "content_skeleton", "hierarchy_skeleton"},
        {"skeletal_foramen", 2, "SkeletalForamen", nullptr, nullptr},
        {"connective", 3, "Connective", "content_connective", "hierarchy_connective"},
        {"muscular", 4, "Muscular", "content_muscular", "hierarchy_muscular"},
        {"nervous", 5, "Nervous", "content_nervous", "hierarchy_nervous"},
        {"digestive", 6, "Digestive", "content_digestive", "hierarchy_digestive"},
        {"respiratory", 7, "Respiratory", "content_respiratory", "hierarchy_respiratory"},
        {"urogenital", 8, "Urogenital", "content_urinary", "hierarchy_urinary"},
        {"integumentary", 9, "Integumentary", nullptr, nullptr},
        {"generalanatomy", 10, "GeneralAnatomy", "content_generalanatomy", "hierarchy_generalanatomy"},
        {"arterial", 11, "Arterial", "content_arterial", "hierarchy_arterial"},
        {"venous", 12, "Venous", "content_venous", "hierarchy_venous"},
        {"regions", 13, "Regions", nullptr, "hierarchy_regions"},
        {"cns", 14, "CNS", "content_cns", "hierarchy_cns"},
        {"endocryn", 15, "Endocryn", "content_endocryn", "hierarchy_endocryn"},
        {"sensory", 16, "Sensory", "content_sensory", "hierarchy_sensory"},
        {"lymphatic", 17, "Lymphatic", "content_lymphatic", nullptr},  // shares the endocrine hierarchy
    };
    return systems;
}

// The three systems with layouts of their own are written first and then passed over in the loop,
// which would otherwise write their tables a second time in the shared layout.
void WriteContentTables(SqliteFile& file, const Atlas& atlas, const Places& places) {
    Skeletal(file, atlas);
    Muscular(file, atlas);
    Connective(file, atlas);
    for (const BodySystem& system : BodySystems()) {
        const std::string name = system.name;
        if (!system.content || name == "skeletal" || name == "muscular" || name == "connective") continue;
        // These two have no outline of their own to follow and are filled from the extensions.
        const bool isBorrowed = name == "sensory" || name == "lymphatic";
        // Only these four tables get the relation columns; in the others the relations of a
        // structure are not written.
        const bool withRelations =
            name == "digestive" || name == "endocryn" || name == "respiratory" || name == "urogenital";
        SharedTable(file, atlas, places, system.content, name,
                    isBorrowed ? Borrowed(atlas, system.enumerator) : OutlineOf(atlas, name), withRelations);
    }
}

}  // namespace sample
