/*
 * Turns the normalized id of a bone into the stem of its texture's file name. The id is looked up
 * in a fixed table of numbered sheets, each shared by several bones; an id that no sheet lists
 * becomes its own name, with underscores for spaces. The overload for a ModelObject only fetches
 * the id and passes it on. Nothing here checks that a file of that name exists.
 */
#include "admin/tools/ModelObjectTextureMapper.h"

#include "body/model/ModelObject.h"

namespace atlas {

namespace {

// Both members are views of string literals, which live as long as the program, so nothing is
// copied or owned here.
struct Sheet {
    // Kept as text, since the leading zeros belong to the file name: "003" and "3" would be
    // different files.
    std::string_view number;
    std::vector<std::string_view> bones;
};

// Built at the first call and shared by all later ones. The entries are compared letter by letter,
// so they have to be spelled exactly as the normalized ids are: "costa prima 1" is on sheet "009",
// while "os costale 1" is on none and would give "os_costale_1". The number at the end counts too:
// "maxilla 1" is on "016" and "maxilla 2" on "017", but both "os nasale 1" and "os nasale 2" are
// on "018".
const std::vector<Sheet>& Sheets() {
    // clang-format off
    static const std::vector<Sheet> sheets{
        {"001", {"os metatarsale 1", "os metatarsale 2", "os metatarsale 3", "os metatarsale 4", "os metatarsale 5",
                 "phalanx proximalis hallucis 1", "phalanx distalis hallucis 1", "phalanx proximalis pedis 2",
                 "phalanx media pedis 2", "phalanx distalis pedis 2", "phalanx proximalis pedis 3",
                 "phalanx media pedis 3", "phalanx distalis pedis 3", "phalanx proximalis pedis 4",
                 "phalanx media pedis 4", "phalanx distalis pedis 4", "phalanx proximalis pedis 5",
                 "phalanx media pedis 5", "phalanx distalis pedis 5"}},
        {"002", {"os cuboideum", "os talus", "os naviculare", "os cuneiforme mediale", "os cuneiforme intermedium",
                 "os cuneiforme laterale"}},
        {"003", {"corpus fibula", "os calcis", "patella"}},
        {"004", {"os scaphoideum", "os lunatum", "os triquetrum", "os pisiforme", "os trapezium", "os trapezoideum",
                 "os capitatum", "os hamatum", "os metacarpale 1", "os metacarpale 2", "os metacarpale 3",
                 "os metacarpale 4", "os metacarpale 5", "phalanx proximalis pollicis 1", "phalanx distalis pollicis 1",
                 "phalanx proximalis manus 2", "phalanx media manus 2", "phalanx distalis manus 2",
                 "phalanx proximalis manus 3", "phalanx media manus 3", "phalanx distalis manus 3",
                 "phalanx proximalis manus 4", "phalanx media manus 4", "phalanx distalis manus 4",
                 "phalanx proximalis manus 5", "phalanx media manus 5", "phalanx distalis manus 5"}},
        {"005", {"radius", "ulna"}},
        {"006", {"clavicula", "manubrium sterni", "corpus sterni", "processus xiphoideus"}},
        {"007", {"os costale 9", "os costale 10", "os costale 11", "os costale 12"}},
        {"008", {"os costale 5", "os costale 6", "os costale 7", "os costale 8"}},
        {"009", {"costa prima 1", "costa secunda 2", "os costale 3", "os costale 4"}},
        {"010", {"vertebra lumbalis l5", "vertebra lumbalis l4", "vertebra lumbalis l3", "vertebra lumbalis l2"}},
        {"011", {"vertebra lumbalis l1", "vertebra thoracica t12", "vertebra thoracica t11", "vertebra thoracica t10"}},
        {"012", {"vertebra thoracica t9", "vertebra thoracica t8", "vertebra thoracica t7", "vertebra thoracica t6"}},
        {"013", {"vertebra thoracica t5", "vertebra thoracica t4", "vertebra thoracica t3", "vertebra thoracica t2"}},
        {"014", {"vertebra thoracica t1", "vertebra cervicalis c7", "vertebra cervicalis c6",
                 "vertebra cervicalis c5"}},
        {"015", {"vertebra cervicalis c4", "vertebra cervicalis c3", "axis c2", "atlas c1"}},
        {"016", {"maxilla 1", "os palatinum 1"}},
        {"017", {"maxilla 2", "os palatinum 2"}},
        {"018", {"os nasale 1", "os nasale 2", "os zygomaticum 1", "os zygomaticum 2"}},
        {"019", {"dentes incisivi 1", "dentes incisivi 1r", "dentes incisivi 2", "dentes incisivi 2r",
                 "dentes incisivi 3", "dentes incisivi 3r", "dentes incisivi 4", "dentes incisivi 4r",
                 "dentes canini 1", "dentes canini 1r", "dentes canini 2", "dentes canini 2r", "dentes premorales 1",
                 "dentes premorales 1r", "dentes premorales 2", "dentes premorales 2r", "dentes premorales 3",
                 "dentes premorales 3r", "dentes premorales 4", "dentes premorales 4r", "dentes morales 1",
                 "dentes morales 1r", "dentes morales 2", "dentes morales 2r", "dentes morales 3", "dentes morales 3r",
                 "dentes morales 4", "dentes morales 4r", "dentes morales 5", "dentes morales 5r", "dentes morales 6",
                 "dentes morales 6r"}},
        {"020", {"os frontale", "os hyoideum"}},
        {"021", {"concha nasi inferior 1", "os lacrimale 1", "os parietale 1"}},
        {"022", {"concha nasi inferior 2", "os lacrimale 2", "os parietale 2"}},
        {"023", {"os occipitale", "vomer"}},
        {"024", {"os coccygis", "os sacrum"}},
    };
    // clang-format on
    return sheets;
}

}  // namespace

engine::OptionalText ModelObjectTextureMapper::TextureName(const engine::OptionalText& normalizedObjectId) {
    if (!normalizedObjectId) return std::nullopt;
    // The first sheet that lists the id decides, so a bone should stand on one sheet only; a
    // second entry further down would have no effect. "patella" is found on the third sheet and
    // gives "003".
    for (const Sheet& sheet : Sheets())
        if (std::ranges::count(sheet.bones, *normalizedObjectId) > 0) return std::string(sheet.number);
    // An id without a sheet is no error: "mandibula 1" gives "mandibula_1". A misspelled entry in
    // the table therefore shows up as a different texture name, not as a failure.
    return engine::Replace(*normalizedObjectId, " ", "_");
}

std::string ModelObjectTextureMapper::TextureName(const ModelObject& modelObject) {
    // The object must have an id. The other overload returns none only for none, so with an id the
    // result can be dereferenced without a test.
    return *TextureName(modelObject.GetNormalizedObjectId());
}

}  // namespace atlas
