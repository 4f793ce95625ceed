/*
 * Writes two tables about bones: the tree of headings, bones and their parts, and the areas where
 * muscles attach. The first takes its rows and their order from the outline of the skeletal
 * system, the second goes straight through the attachments of the atlas. Both ask Places where a
 * spot lies and how the body is turned to show it, and both pass their cells to the file in the
 * order in which the table's columns are declared.
 */
#include <algorithm>

#include "database/Tables.h"

namespace sample {

namespace {

// The program's codes for the lists that show a part of a bone.
int ListCode(const OutlineRow& row) {
    constexpr int InNone = 0, InBoth = 1, AmongPartsOnly = 2, InLearningOnly = 3;
    // A heading or a whole bone has no part and so ends at 0. For a part, both flags give 1,
    // InGroups alone 2 and InLearning alone 3.
    const int lists = row.part ? row.part->listing.lists : 0;
    if (lists & InGroups) return lists & InLearning ? InBoth : AmongPartsOnly;
    return lists & InLearning ? InLearningOnly : InNone;
}

// Foramina as the program looks for them: blanks become underscores, and a paired one has two objects.
std::string ForamenObjects(const Atlas& atlas, const std::string& id) {
    const Entry* foramen = atlas.Find(id);
    // A foramen that the atlas does not have gives an empty text, so the part is still written,
    // only without a companion.
    if (!foramen) return "";
    std::string name = id;
    std::replace(name.begin(), name.end(), ' ', '_');
    // A twin called "foramen ovale" becomes "foramen_ovale_1,foramen_ovale_2"; any other keeps its
    // single name.
    return foramen->IsTwin() ? name + "_1," + name + "_2" : name;
}

// What comes along with a row: the foramen with its pin, and what a chapter is shown with.
std::string ExternalObjects(const Atlas& atlas, const OutlineRow& row) {
    if (row.part) return ForamenObjects(atlas, row.part->foramen);
    return row.IsMainOrSubGroup() ? Joined(row.group->shownWith) : "";
}

}  // namespace

void WriteSkeletalParts(SqliteFile& file, const Atlas& atlas, const Places& places) {
    file.Table(
        "skeletal_hierarchy_parts",
        "id INTEGER PRIMARY KEY, object_id TEXT, parent TEXT, la TEXT, en TEXT, la_tabrelo TEXT, en_tabrelo TEXT, "
        "custom_hierarchy TEXT, color TEXT, type TEXT, external_objects TEXT, description TEXT, "
        "hierarchy_state INTEGER DEFAULT 0, visibility INTEGER DEFAULT 1, comment TEXT, hit_position TEXT, hit_normal "
        "TEXT, "
        "body_rotation TEXT, main_group TEXT, sub_group TEXT, general_description TEXT, clinical_notes TEXT, "
        "cell_type INTEGER DEFAULT 0");
    for (const OutlineRow& row : OutlineOf(atlas, "skeletal")) {
        // Sub groups find their main group by this text, which is also its place in the tree.
        const std::string mainGroup = Lower(atlas.FindGroup("skeletal", row.group->mainGroup, "")->latin);
        const Texts texts(row);
        // Headings and whole bones get an empty part, so that its colour can be read below without
        // asking again whether there is one.
        const NamedPart part = row.part ? *row.part : NamedPart{};
        const Places::Place place =
            row.part ? places.InPlainView(row.entry->id, places.Of(row.entry->id, part)) : Places::Place{};
        // A part brings its own kind. The part must be asked for first, because its row has an
        // entry too and would otherwise pass for a bone.
        const std::string type = row.part ? part.kind : row.entry ? "bone" : "parent";
        // The tags of the bone are compared as a whole: a second tag beside "numbered" would
        // switch this off for its parts.
        const bool isNumbered = row.part && row.entry->listing.tags == "numbered";
        file.Row({row.id,
                  Joined(row.objects),
                  Lower(row.parentLatin),
                  texts.latin,
                  texts.english,
                  texts.latin,
                  texts.english,
                  row.key,
                  part.color,
                  type,
                  ExternalObjects(atlas, row),
                  texts.description,
                  int(isNumbered),
                  ListCode(row),
                  "",
                  place.position,
                  place.normal,
                  place.bodyRotation,
                  mainGroup,
                  row.group->subGroup,
                  texts.general,
                  texts.clinical,
                  int(!row.entry)});
    }
}

void WriteAttachments(SqliteFile& file, const Atlas& atlas, const Places& places) {
    file.Table("hierarchy_io",
               "id INTEGER PRIMARY KEY, bone_id TEXT, muscle_id TEXT, type INTEGER, color TEXT, description TEXT, "
               "hit_position TEXT, hit_normal TEXT, body_rotation TEXT, override_source_name TEXT, "
               "override_source_latin TEXT, hidden INTEGER DEFAULT 0");
    int id = 0;
    // The ids count from 1 in the order of the atlas.
    for (const Attachment& attachment : atlas.attachments) {
        const Entry* muscle = atlas.Find(attachment.muscle);
        // The page of the muscle shows it among all of its bones.
        const Places::Place area = places.OfArea(attachment.bone, "attachment", attachment.color);
        // With a muscle, its own view and the structures shown with it are taken into account;
        // without one, only the bone and the area are known.
        const Places::Place place =
            muscle ? places.InPlainView(attachment.bone, area, muscle->view, atlas.ShownWith(*muscle))
                   : places.InPlainView(attachment.bone, area);
        // A text of the attachment's own wins. Otherwise the muscle's text for the same end steps
        // in, its origin for an origin and its insertion for the other; without a muscle the
        // description stays empty.
        std::string description = attachment.description;
        if (description.empty() && muscle) description = attachment.isOrigin ? muscle->origin : muscle->insertion;
        file.Row({++id, attachment.bone, attachment.muscle, int(attachment.isOrigin), attachment.color, description,
                  OrNull(place.position), OrNull(place.normal), OrNull(place.bodyRotation), OrNull(attachment.name),
                  OrNull(attachment.latin), 0});
    }
}

}  // namespace sample
