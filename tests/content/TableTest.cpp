// What the tables of the content database become in memory, and what goes back.
#include "ContentWorld.h"
#include "content/database/ContentTable.h"

using namespace atlas;
using engine::Vector3;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Pair;

namespace {

using TableTest = ContentWorld;

template <class Map>
std::vector<std::pair<std::string, int>> Ids(const Map& map) {
    // Keeps the order in which the map is walked, so comparisons with ElementsAre also check where
    // an id was filed first.
    std::vector<std::pair<std::string, int>> ids;
    for (const auto& [key, content] : map) ids.emplace_back(key, content->DbId);
    return ids;
}

std::vector<int> Ids(const ContentList& contents) {
    std::vector<int> ids;
    for (const ContentPtr& content : contents) ids.push_back(content->DbId);
    return ids;
}

template <class Part>
std::vector<int> Ids(const std::vector<std::shared_ptr<Part>>& parts) {
    std::vector<int> ids;
    for (const auto& part : parts) ids.push_back(part->DbId);
    return ids;
}

}  // namespace

TEST_F(TableTest, ContentIsFiledInSixWays) {
    // Rows 1 and 3 are ordinary. Rows 2 and 4 both look like the row of the main group itself,
    // because they lack sub group, parent and object id; row 5 escapes that by its parent. Row 6
    // has no main group, and row 7 is of type 1.
    const std::string rows =
        "(1, 'Veins', NULL, NULL, ' Femur_L,!femur_r', 'thigh', 0), (2, 'Veins', NULL, NULL, NULL, NULL, 0),"
        "(3, 'Veins', 'Deep', NULL, 'a,,b', 'thigh', 0), (4, 'Veins', NULL, NULL, NULL, 'thigh', 0),"
        "(5, 'Veins', NULL, 'x', NULL, NULL, 0), (6, NULL, NULL, NULL, 'femur_l', NULL, 0),"
        "(7, 'Arches', NULL, NULL, 'arcus', 'thigh', 1)";
    Run("INSERT INTO content_venous (id, main_group, sub_group, parent, object_id, master_object, type) VALUES " +
        rows);
    DataControl::Instance().InitDatabase();
    // The messages of the start are dropped, so that NewErrors() below tells only of this loading.
    NewErrors();
    const ContentMaps maps = DataControl::Instance().LoadObjectContent(BodySystemsType::Venous);

    EXPECT_EQ(maps.dbidToObject.size(), 8u);
    EXPECT_EQ(Ids(maps.mainGroupToObjects.at("Veins")), (std::vector{1, 2, 3, 4, 5}));
    // Rows 1 and 6 both claim femur_l: the later one wins but keeps the place of the first, and
    // the clash is logged. An id with an exclamation mark gets a main group but no content, the
    // empty id in 'a,,b' counts like the others, and arcus, of type 1, is missing from both maps.
    EXPECT_THAT(Ids(maps.objectIdToContentObject),
                ElementsAre(Pair("femur_l", 6), Pair("a", 3), Pair("", 3), Pair("b", 3)));
    EXPECT_THAT(maps.objectIdToMainGroup, ElementsAre(Pair("femur_l", "Veins"), Pair("!femur_r", "Veins"),
                                                      Pair("a", "Veins"), Pair("", "Veins"), Pair("b", "Veins")));
    EXPECT_THAT(Ids(maps.mainGroupToMainGroupObject), ElementsAre(Pair("Veins", 2)));
    // Row 4 names thigh as well, but has no object id. Row 7 is listed here despite its type.
    EXPECT_EQ(Ids(maps.masterObjectToObjects.at("thigh")), (std::vector{1, 3, 7}));
    EXPECT_THAT(NewErrors(), ElementsAre(HasSubstr("must be only one! But are multiple: Veins dbid: 4"),
                                         HasSubstr("multiple content objects with object_id: femur_l")));

    // Muscles have no variants of rows: each of them is found by its ids.
    EXPECT_THAT(DataControl::Instance().LoadObjectContent(BodySystemsType::Muscular).objectIdToContentObject,
                IsEmpty());
}

TEST_F(TableTest, CellsBecomeFields) {
    Run("INSERT INTO content_digestive (id, system, latin, main_group, cell_type, visibility, tags, hit_position, "
        "color, "
        "`order`, innervation) VALUES (1, ' Digestive ', 'Gaster', ' Abdomen ', ' 3 ', NULL, 'a,, b', '1.5,2,3', "
        "'FF0000', 5, 'n. vagus'), (2, NULL, NULL, NULL, 'abc', 2, '', 7, '', NULL, NULL)");
    Run("INSERT INTO content_connective (id, joint, group_name, name, description, cell_type) VALUES (1, 'Knee', "
        "'Ligaments', "
        "'Cruciate', 'Crosses', 4)");
    Run("INSERT INTO content_muscular (id, muscle_group, en_origin, syntopy_related) VALUES (1, 'Flexors', 'Hip', "
        "'femur')");
    DataControl& data = DataControl::Instance();

    const ContentMaps digestive = data.LoadObjectContent(BodySystemsType::Digestive);
    const auto& stomach = dynamic_cast<const DigestiveObjectContent&>(*digestive.dbidToObject.at(1));
    // Columns are cleaned differently: system loses its blanks and capitals, main_group keeps
    // both, and cell_type may have blanks around its number.
    EXPECT_EQ(stomach.System, "digestive");
    EXPECT_EQ(stomach.MainGroup, " Abdomen ");
    EXPECT_EQ(stomach.CellType, AbstractObjectContent::CellTypeEnum::Item);
    EXPECT_EQ(stomach.Visibility, AbstractObjectContent::VisibilityEnum::All);
    EXPECT_THAT(stomach.Tags, ElementsAre("a", " b"));
    EXPECT_EQ(stomach.HitPosition, Vector3(1.5f, 2, 3));
    EXPECT_EQ(stomach.GetColor(), engine::Color(1, 0, 0));
    EXPECT_EQ(stomach.Order, 5);
    EXPECT_THAT(stomach.Innervation, ElementsAre("n. vagus"));

    // Bad or missing cells fall back instead of failing: 'abc' becomes Unknown, a NULL visibility
    // becomes All, and the position 7, which is no triple, becomes the zero vector.
    const auto& strange = dynamic_cast<const DigestiveObjectContent&>(*digestive.dbidToObject.at(2));
    EXPECT_EQ(strange.CellType, AbstractObjectContent::CellTypeEnum::Unknown);
    EXPECT_EQ(strange.Visibility, AbstractObjectContent::VisibilityEnum::Learning);
    EXPECT_THAT(strange.Tags, IsEmpty());
    EXPECT_EQ(strange.HitPosition, Vector3(0));

    const ContentPtr ligament = data.LoadObjectContent(BodySystemsType::Connective).dbidToObject.at(1);
    EXPECT_EQ(ligament->MainGroup + ligament->SubGroup + ligament->OriginalEnglish(), "KneeLigamentsCruciate");
    EXPECT_EQ(ligament->CellType, AbstractObjectContent::CellTypeEnum::SubGroup);
    const ContentPtr muscle = data.LoadObjectContent(BodySystemsType::Muscular).dbidToObject.at(1);
    EXPECT_EQ(muscle->SubGroup, "Flexors");
    EXPECT_EQ(muscle->StoredText(ContentText::Origin), "Hip");
    EXPECT_THAT(muscle->Syntopy, ElementsAre("femur"));
}

TEST_F(TableTest, FaultsAreNamed) {
    // SQLite can keep text in a column meant for numbers, so the type is checked on reading. A bad
    // level stops the loading and names table, row and column, whereas a bad cell_type only falls
    // back.
    Run("INSERT INTO hierarchy_venous (id, object_id, level) VALUES (7, 'v. cava', 'deep')");
    const auto load = [] { DataControl::Instance().LoadObjectHierarchy(BodySystemsType::Venous); };
    EXPECT_THAT(load, testing::ThrowsMessage<DataError>(HasSubstr(
                          "table hierarchy_venous, row 7, column level: it should be a whole number and is text")));
    Run(InstalledDatabase(), "DROP TABLE content_cns");
    EXPECT_THROW(DataControl::Instance().LoadObjectContent(BodySystemsType::CNS), DataError);
}

TEST_F(TableTest, AMisspeltCellIsToldWithItsPlace) {
    // Rows 1 to 3 are well formed: the main group's row, the group Neck with it as parent, and a
    // member whose parent matches despite its capitals. Each row after them has a fault of its
    // own, and row 6 has two.
    Run("INSERT INTO content_venous (id, object_id, latin, main_group, sub_group, parent, cell_type) VALUES "
        "(1, '', 'Venae', 'Heart & veins', '', '', '1'), (2, '', 'Venae colli', 'Heart & veins', 'Neck', 'Venae', "
        "'1'), "
        "(3, 'v. a', 'V. a', 'Heart & veins', 'Neck', 'venae COLLI', ''), "
        "(4, 'v. b', 'V. b', 'Heart and veins', 'Neck', 'Venae colli', ''), "
        "(5, 'v. c', 'V. c', 'Heart & veins', 'Nekc', 'Venae colli', ''), "
        "(6, 'v. d', 'V. d', 'Heart & veins', 'Neck', 'Venae coli', 'vein'), "
        "(7, 'v. e', 'V. e', '', 'Neck', 'Venae colli', ''), "
        "(8, 'v. f', 'V. f', 'Heart & veins', '', 'Venae colli', ''), "
        "(9, 'v. g', 'V. g', 'Heart & veins', 'Neck', '', '')");
    Run("INSERT INTO hierarchy_venous (id, object_id, clone, hit_normal) VALUES (7, 'v. a', 'ja', '0;0;1')");
    DataControl::Instance().InitDatabase();
    // Recording starts after InitDatabase(), so that only messages of the two loads are compared.
    // Warnings and errors count, information does not.
    engine::Log::StartRecording();
    DataControl::Instance().LoadObjectContent(BodySystemsType::Venous);
    DataControl::Instance().LoadObjectHierarchy(BodySystemsType::Venous);
    std::vector<std::string> told;
    for (const engine::LogEntry& entry : engine::Log::Recorded())
        if (entry.level != engine::LogLevel::Information) told.push_back(entry.text + " @ " + entry.node);
    // Row 6 comes first because its cell type is told before names are compared between rows. Row
    // 4 is told once: with an unknown main group, its group and parent bring no further message.
    EXPECT_THAT(
        told, ElementsAre(
                  "\"vein\" is no number @ table content_venous, row 6, column cell_type",
                  "There is no main group \"Heart and veins\" @ table content_venous, row 4, column main_group",
                  "Its main group has no group \"Nekc\" @ table content_venous, row 5, column sub_group",
                  "No row of its main group is called \"venae coli\" @ table content_venous, row 6, column parent",
                  "No list shows a row without a main group: \"v. e\" @ table content_venous, row 7, column main_group",
                  "Only a main group may be without a group: \"v. f\" @ table content_venous, row 8, column sub_group",
                  "Only a main group may be without a parent: \"v. g\" @ table content_venous, row 9, column parent",
                  HasSubstr("row 900"),  // at which nobody looks
                  "Clone value ja text @ table hierarchy_venous, row 7, column clone",
                  HasSubstr("@ table hierarchy_venous, row 7, column hit_normal")));
}

TEST_F(TableTest, RowsAreSavedWithTheirOwnTexts) {
    Run("INSERT INTO LocalizationData (LanguageCode, Key, Value) VALUES (1, 'venous_12_english', 'Hohlvene'), "
        "(1, 'skeletalpart_5_description', 'Kopf')");
    DataControl& data = DataControl::Instance();
    VenousObjectContent vein;
    vein.DbId = 12;
    vein.SetModelObjectId("v. cava");
    // Quotes, a semicolon and a comment sign have to come back unchanged, so the text must not
    // become part of the statement.
    vein.SetEnglish("Vena \"cava\"; it's '--");
    vein.HitNormal = {0, 0, -1.25f};
    vein.SetColorHex("0000FF");
    vein.Tags = {"a", "b"};
    vein.CellType = AbstractObjectContent::CellTypeEnum::Group;
    // The current language has another text for this row. It is shown but must not be saved in
    // place of the row's own.
    EXPECT_EQ(vein.English(), "Hohlvene");
    data.Save(vein);
    data.Save(vein);  // in place of the first one
    const ContentMaps maps = data.LoadObjectContent(BodySystemsType::Venous);
    const auto& saved = dynamic_cast<const VenousObjectContent&>(*maps.dbidToObject.at(12));
    EXPECT_EQ(saved.OriginalEnglish(), vein.OriginalEnglish());
    EXPECT_EQ(saved.HitNormal, vein.HitNormal);
    EXPECT_EQ(saved.GetColor(), vein.GetColor());
    EXPECT_EQ(saved.Tags, vein.Tags);
    EXPECT_EQ(saved.CellType, vein.CellType);

    // A part comes back with its flags, although their codes are other numbers.
    for (const Visibility flags :
         {Visibility::None, Visibility::Landmark, Visibility::Learning, Visibility::LandmarkAndLearning}) {
        SkeletalPartHierarchy part;
        part.DbId = 5;
        part.SetModelObjectId("femur");
        part.SetEnglish("Head");
        part.SetDescription("Round");
        part.SetType("surface");
        part.Visibility = flags;
        data.Save(part);
        // With true, parts come back whatever their visibility, which the pass with None needs.
        // Each pass saves over row 5, so at(0) is the part just written.
        const SkeletalPartPtr loaded = data.LoadSkeletalPartHierarchyByObjectId("femur", true).at(0);
        EXPECT_EQ(loaded->Visibility, flags);
        EXPECT_EQ(loaded->OriginalEnglish(), "Head");
        EXPECT_EQ(loaded->StoredText(ContentText::PartDescription), "Round");
        EXPECT_EQ(loaded->EnumCoverType(), SkeletalPartHierarchy::CoverType::Surface);
    }

    HierarchyIO origin;
    origin.DbId = 3;
    origin.BoneId = "Femur";
    origin.MuscleId = "m. iliacus";
    origin.EnumType = HierarchyIO::IOType::Origin;
    data.SaveHierarchyIO(origin);
    const HierarchyIOPtr loaded = data.LoadHierarchyIO().perBone.at("femur").at(0);
    EXPECT_EQ(loaded->EnumType, HierarchyIO::IOType::Origin);
    // Hidden attachments are saved like others but left out on loading, so the bone loses its
    // entry with its last visible one.
    origin.Hidden = true;
    data.SaveHierarchyIO(origin);
    EXPECT_FALSE(data.LoadHierarchyIO().perBone.contains("femur"));
}

TEST_F(TableTest, HierarchyRows) {
    // Clone is set by a number, 1 or 1.0; the text '1' is told and read as false. Of two rows
    // whose ids differ only in capitals the first stays, and the second is told as duplicated.
    Run("INSERT INTO hierarchy_arterial (id, object_id, clone, position, level, body_region, hierarchy1, hierarchy2, "
        "hierarchy3, pivot) VALUES (1, 'Aorta', 1, 'LEFT', 3, 'Thorax , abdomen', 'trunk', ' ', ' chest ', '1,2,3'), "
        "(2, 'aorta', 0, '', 9, NULL, '', '', '', NULL), (3, 'a. carotis', 1.0, 'Right', 1, '', '', '', '', ''), "
        "(4, 'a. nodi', '1', 'middle', 1, 'knee', '', '', '', 'null')");
    DataControl& data = DataControl::Instance();
    data.InitDatabase();
    NewErrors();
    ObjectHierarchies rows = data.LoadObjectHierarchy(BodySystemsType::Arterial);
    EXPECT_THAT(NewErrors(),
                ElementsAre("duplicated: aorta", "Clone value 1 text", "Unknown isolated region for string: knee"));

    AbstractObjectHierarchy& aorta = rows.find("aorta").value();
    EXPECT_EQ(aorta.DbId, 1);
    EXPECT_TRUE(aorta.Clone);
    EXPECT_EQ(aorta.BodyPosition(), BodyObjectPosition::Left);
    // Each region is a bit, and the two in the cell add up to 8 + 2. Blanks around the comma do
    // not matter.
    EXPECT_EQ(aorta.IsolatedRegions(), 8 + 2);
    EXPECT_THAT(aorta.HierarchiesList, ElementsAre("trunk", " chest "));
    EXPECT_TRUE(aorta.IsPartOfBodyRegion("TRUNK"));
    EXPECT_EQ(aorta.Pivot, Vector3(1, 2, 3));
    EXPECT_TRUE(rows.at("a. carotis").Clone);
    // An empty cell is no pivot at all, while the text null gives a pivot at the origin.
    EXPECT_FALSE(rows.at("a. carotis").Pivot);
    EXPECT_FALSE(rows.at("a. nodi").Clone);
    EXPECT_EQ(rows.at("a. nodi").Pivot, Vector3(0));

    // This has to be a copy, as aorta refers to the row in the map: SaveChanges gets the row as it
    // is and as it was. A pivot that was taken away must be missing after loading, too.
    const AbstractObjectHierarchy before = aorta;
    aorta.Pivot.reset();
    aorta.BodyRotation = Vector3(0, 90, 0);
    data.SaveChanges(aorta, before);
    rows = data.LoadObjectHierarchy(BodySystemsType::Arterial);
    EXPECT_FALSE(rows.at("aorta").Pivot);
    EXPECT_EQ(rows.at("aorta").BodyRotation, Vector3(0, 90, 0));
}

TEST_F(TableTest, BonesAreFoundByNamesAndByTheirOpenings) {
    Run("INSERT INTO skeletal_hierarchy_parts (id, object_id, la_tabrelo, en_tabrelo, visibility, external_objects) "
        "VALUES "
        "(1, 'femur', 'Caput femoris', 'Head of femur', 1, NULL), (2, 'os sphenoidale', 'Foramen ovale', NULL, 0, "
        "'foramen_ovale_1,foramen_ovale_2'), (3, 'os sphenoidale', 'x', 'Oval OPENING', 1, 'Foramen_ovale_1'), "
        "(4, 'Femur', 'Tuberculum 100%', 'a''b', 1, NULL), (0, NULL, 'Caput', 'Head', 1, NULL)");
    DataControl& data = DataControl::Instance();
    data.InitDatabase();
    EXPECT_THAT(NewErrors(), IsEmpty());  // a row that belongs to nothing is no fault
    // Row 2 has this opening as well, but its visibility is 0. Capitals and underscores do not
    // count: 'Foramen_ovale_1' is found as foramen ovale 1.
    EXPECT_EQ(Ids(data.LoadSkeletalPartHierarchyByExternalObjectsId("foramen ovale 1")), (std::vector{3}));
    EXPECT_THAT(data.LoadSkeletalPartHierarchyByExternalObjectsId("' OR '1' = '1"), IsEmpty());
    EXPECT_EQ(Ids(data.LoadSkeletalPartHierarchyByObjectId("os sphenoidale", false)), (std::vector{3}));

    // The search ignores accents and capitals, looks at Latin and English names, and takes the
    // text as a whole. It finds row 2 despite its visibility, but not row 0 for caput, as that row
    // belongs to no bone. The percent sign is no wildcard.
    const std::pair<std::string_view, std::vector<int>> searches[] = {
        {"cáput", {1}}, {"Head of femur", {1}}, {"oval", {2, 3}}, {"opening", {3}}, {"a'b", {4}},
        {"%", {}},      {"x' OR 1=1 --", {}},   {"a of", {}},     {"", {}}};
    for (const auto& [text, found] : searches) EXPECT_EQ(Ids(data.FulltextSearchSkeletal(text)), found) << text;
}

TEST_F(TableTest, SmallTables) {
    // Diaphragma joins the row that is there under the same id, as capitals do not count. Its
    // system is told as unknown, and the row is kept under Unknown.
    Run("INSERT INTO bodysystem_extension VALUES (2, 'Diaphragma', 'muscular', 1)");
    DataControl& data = DataControl::Instance();
    const BodySystemExtensionMaps extensions = data.LoadBodySystemExtension();
    EXPECT_EQ(extensions.perObjectId.at("diaphragma").size(), 2u);
    EXPECT_EQ(extensions.perSystem.at(BodySystemsType::Unknown).size(), 1u);
    EXPECT_THAT(NewErrors(), Contains("muscular system does not exist."));
    EXPECT_EQ(data.GetBodyRegionContentObjects().at("caput")->BodySystemType, BodySystemsType::Skeletal);
    EXPECT_EQ(data.GetBodyRegionContentObjects().at("caput")->GetName(), "caput");
    EXPECT_EQ(data.LoadQuestions().at("Bones").size(), 1u);

    using enum BodyObjectPosition;
    // A side and a colon precede each list, 0 for left and 1 for right. An ending such as _0 is
    // the side of the neighbour itself, and without one it is in the centre: "0:a_0,b" gives the
    // left side two neighbours, the left a and the central b.
    const Neighbours sides = RegionEntry::Parse("0:a_0,b;1:c_1");
    EXPECT_THAT(sides.NeighbourList.at(Left), ElementsAre(Neighbour{"a", Left}, Neighbour{"b", Center}));
    EXPECT_THAT(sides.NeighbourList.at(Right), ElementsAre(Neighbour{"c", Right}));
    EXPECT_THAT(data.LoadRegions().at(0).NeighbourMap()->NeighbourList.at(Center),
                ElementsAre(Neighbour{"abdomen", Center}));
    // Refused are a list of two without a side, a side given twice, and 1 together with 2.
    for (const char* fault : {"a,b", "0:a;0:b", "1:a;2:b"})
        EXPECT_THROW(RegionEntry::Parse(fault), std::invalid_argument);
}
