#include <algorithm>

#include "database/Tables.h"

namespace sample {

namespace {

constexpr int InNoList = 0, InAllLists = 1;  // the program's codes for the lists that show a row

// Foramina as the program looks for them: blanks become underscores, and a paired one has two objects.
std::string ForamenObjects(const Atlas& atlas, const std::string& id) {
    const Entry* foramen = atlas.Find(id);
    if (!foramen) return "";
    std::string name = id;
    std::replace(name.begin(), name.end(), ' ', '_');
    return foramen->IsTwin() ? name + "_1," + name + "_2" : name;
}

}  // namespace

void WriteSkeletalParts(SqliteFile& file, const Atlas& atlas, const Places& places) {
    file.Table(
        "skeletal_hierarchy_parts",
        "id INTEGER PRIMARY KEY, object_id TEXT, parent TEXT, la TEXT, en TEXT, la_tabrelo TEXT, en_tabrelo TEXT, "
        "custom_hierarchy TEXT, color TEXT, type TEXT, external_objects TEXT, description TEXT, "
        "hierarchy_state INTEGER, visibility INTEGER, comment TEXT, hit_position TEXT, hit_normal TEXT, "
        "body_rotation TEXT, main_group TEXT, sub_group TEXT, general_description TEXT, clinical_notes TEXT, "
        "cell_type INTEGER");
    for (const OutlineRow& row : OutlineOf(atlas, "skeletal")) {
        // Sub groups find their main group by this text, which is also its place in the tree.
        const std::string mainGroup = Lower(atlas.FindGroup("skeletal", row.group->mainGroup, "")->latin);
        std::string object, latin, english, color, type, foramen, description, general, clinical;
        Places::Place place;
        if (row.IsGroup()) {
            latin = row.group->latin, english = row.group->English(), type = "parent";
            description = row.group->description, general = row.group->general, clinical = row.group->clinical;
        } else if (row.part) {
            latin = row.part->latin, english = row.part->english, type = row.part->kind, color = row.part->color;
            description = row.part->description, foramen = ForamenObjects(atlas, row.part->foramen);
            place = places.On(row.entry->id, row.part->pin);
        } else {
            latin = row.entry->latin, english = row.entry->english, type = "bone";
            description = row.entry->description, general = row.entry->general, clinical = row.entry->clinical;
        }
        if (row.entry) object = row.entry->id;
        file.Row({row.id,
                  object,
                  Lower(row.parentLatin),
                  latin,
                  english,
                  latin,
                  english,
                  row.key,
                  color,
                  type,
                  foramen,
                  description,
                  0,
                  row.part ? InAllLists : InNoList,
                  "",
                  place.position,
                  place.normal,
                  place.bodyRotation,
                  mainGroup,
                  row.group->subGroup,
                  general,
                  clinical,
                  int(row.IsGroup())});
    }
}

void WriteAttachments(SqliteFile& file, const Atlas& atlas, const Places& places) {
    file.Table("hierarchy_io",
               "id INTEGER PRIMARY KEY, bone_id TEXT, muscle_id TEXT, type INTEGER, color TEXT, description TEXT, "
               "hit_position TEXT, hit_normal TEXT, body_rotation TEXT, override_source_name TEXT, "
               "override_source_latin TEXT, hidden INTEGER");
    int id = 0;
    for (const Attachment& attachment : atlas.attachments) {
        const Entry& muscle = *atlas.Find(attachment.muscle);
        const Places::Place place = places.On(attachment.bone, attachment.pin);
        file.Row({++id, attachment.bone, attachment.muscle, int(attachment.isOrigin), attachment.color,
                  attachment.isOrigin ? muscle.origin : muscle.insertion, OrNull(place.position), OrNull(place.normal),
                  OrNull(place.bodyRotation), nullptr, nullptr, 0});
    }
}

}  // namespace sample
