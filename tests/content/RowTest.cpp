// Names, texts, colours and identity of content rows.
#include "ContentWorld.h"
#include "content/rows/DummyContent.h"

using namespace atlas;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

using RowTest = ContentWorld;
using CoverType = SkeletalPartHierarchy::CoverType;

}  // namespace

TEST_F(RowTest, NamesFollowTheLanguage) {
    Run("INSERT INTO LocalizationData (LanguageCode, Key, Value) VALUES (2, 'venous_7_english', 'Vene*tief'), "
        "(2, 'muscle_7_origin', '')");
    VenousObjectContent vein;
    vein.DbId = 7;
    vein.SetEnglish("vein *deep");
    MuscularObjectContent muscle;
    muscle.DbId = 7;
    muscle.SetText(ContentText::Origin, "Hip");
    // The first language has no text for this row, so its own one is shown up to the star, and the
    // blank before the star stays. In the second language the kind of row and its DbId lead to
    // "Vene*tief", which gives "Vene".
    EXPECT_EQ(vein.DecoratedName(), "vein ");
    EXPECT_EQ(muscle.DescriptionOrigin(), "Hip");
    LocalizationManager::Instance().SetCurrentLanguage(2);
    EXPECT_EQ(vein.DecoratedName(), "Vene");
    EXPECT_EQ(vein.OriginalEnglish(), "vein *deep");
    EXPECT_EQ(muscle.DescriptionOrigin(), "");  // a text that is empty there is no missing one
}

TEST_F(RowTest, PlaceholdersCarryTheirNumber) {
    EXPECT_EQ(Dummy<MuscularObjectContent>(7)->ModelObjectId(), "My ObjectId 7");
    EXPECT_EQ(Dummy<SkeletalPartHierarchy>(7)->Description(), "Lorem ipsum description");
    // With 0 the placeholder gets a number greater than 0 by itself, and its texts carry that same
    // number.
    const HierarchyIOPtr attachment = Dummy<HierarchyIO>(0);
    EXPECT_GT(attachment->DbId, 0);
    EXPECT_EQ(attachment->BoneId, "BoneId " + std::to_string(attachment->DbId));
}

TEST_F(RowTest, LatinNamesBeginWithACapital) {
    AbstractObjectContent row;
    row.SetLatin("vena cava*1");
    EXPECT_EQ(row.DecoratedLatin(), "Vena cava");
    AbstractObjectContent other;
    NewErrors();
    // A Latin name that was never set is empty and no fault. One set to nullopt is told, and so is
    // the main group, which nobody has set.
    EXPECT_EQ(other.DecoratedLatin(), "");
    EXPECT_THAT(NewErrors(), IsEmpty());
    other.SetLatin(std::nullopt);
    EXPECT_EQ(other.DecoratedLatin() + other.DecoratedMainGroup(), "");
    EXPECT_THAT(NewErrors(), ElementsAre("trying to decorated null name!", "trying to decorated null name!"));
    // The first letter takes two bytes in UTF-8, so the capital has to be made from the whole
    // character.
    other.SetLatin("šíje");
    EXPECT_EQ(other.DecoratedLatin(), "Šíje");
    other.SetLatin("");
    EXPECT_THAT(NewErrors(), ElementsAre("Previous latin šíje"));
}

TEST_F(RowTest, ColoursOfRows) {
    WriteAsset("Colors/Color Setup.json", R"({"_colorLookup":[{"r":1,"g":0,"b":0,"a":1},{"r":0,"g":1,"b":0,"a":1}]})");
    const engine::Color red(1, 0, 0), green(0, 1, 0), group(65 / 255.0f, 62 / 255.0f, 76 / 255.0f);
    // Without a colour of its own a row takes one of the two in the setup by its number: 3 % 2 = 1
    // is green, 2 % 2 = 0 is red. Empty text and black count as no colour, and what follows the
    // sixth digit is ignored. A colour never set gives Clear; an empty object id or a negative
    // number gives the colour of groups.
    const auto colorOf = [](int id, const char* objectId, std::optional<std::string> hex) {
        VenousObjectContent row;
        row.DbId = id;
        row.SetModelObjectId(objectId);
        if (hex) row.SetColorHex(*hex);
        return row.GetColor();
    };
    EXPECT_EQ(colorOf(3, "v", ""), green);
    EXPECT_EQ(colorOf(2, "v", "000000"), red);
    EXPECT_EQ(colorOf(2, "v", "0000FFzz"), engine::Color(0, 0, 1));
    EXPECT_EQ(colorOf(3, "", ""), group);
    EXPECT_EQ(colorOf(-3, "v", ""), group);
    EXPECT_EQ(colorOf(3, "v", std::nullopt), engine::Clear);
}

TEST_F(RowTest, KindsOfBoneRows) {
    struct Case {
        std::string text;
        CoverType type;
    };
    for (const Case& c :
         {Case{"Foramen", CoverType::Foramen}, Case{"BONE", CoverType::Bone}, Case{"", CoverType::Landmark},
          Case{"xyz", CoverType::Landmark}, Case{"parent", CoverType::Parent}}) {
        SkeletalPartHierarchy part;
        part.SetType(c.text);
        EXPECT_EQ(part.EnumCoverType(), c.type) << c.text;
    }
    SkeletalPartHierarchy part;
    // All has no text of its own and is kept as landmark, like the unknown texts above.
    part.SetEnumCoverType(CoverType::All);
    EXPECT_EQ(part.Type(), "landmark");
}

TEST_F(RowTest, BoneRowsHaveNamesAndOpenings) {
    SkeletalPartHierarchy part;
    part.DbId = 17;
    EXPECT_EQ(part.NameId(), "17");
    part.SetEnglish("  Head ");
    part.SetModelObjectId("femur");
    EXPECT_EQ(part.GetName(), "  Head ");
    SkeletalPartHierarchy same = part;
    // Colour and Latin name now differ, yet the parts stay equal; another DbId below is what
    // separates them.
    same.SetColorHex("FF0000");
    same.LatinTabrelo = "Caput";
    EXPECT_EQ(same.GetLatin(), "Caput");
    EXPECT_TRUE(part.Equals(same));  // the names were told before
    same.DbId = 18;
    EXPECT_FALSE(part.Equals(same));
    EXPECT_FALSE(part.Equals(AbstractObjectContent()));

    part.SetExternalObjects("Foramen_ovale_1, foramen ovale_2,,x");
    EXPECT_THAT(part.GetExternalObjectsNormalized(), ElementsAre("foramen ovale 1", "foramen ovale 2", "", "x"));
    FakeBody body;
    body.foramina = {"foramen ovale 1", "foramen ovale 2", "x"};
    // An ending 1 belongs to the left side and 2 to the right, while x without a number is found
    // for both. The empty id between the commas finds nothing, so NotPaired gives three.
    const auto found = [&](PairedType side) {
        std::vector<std::string> ids;
        for (const auto& object : part.GetExternalModelObjects(body, side)) ids.push_back(object->GetId());
        return ids;
    };
    EXPECT_THAT(found(PairedType::PairedRight), ElementsAre("foramen ovale 2", "x"));
    EXPECT_THAT(found(PairedType::PairedLeft), ElementsAre("foramen ovale 1", "x"));
    EXPECT_EQ(found(PairedType::NotPaired).size(), 3u);

    NewErrors();
    EXPECT_EQ(part.GetSearchDescription(body), "");
    EXPECT_THAT(NewErrors(), ElementsAre("not able to find modelobject: femur for skeletalPart: 17   Head "));
    body.objects = {"femur"};
    EXPECT_EQ(same.GetSearchDescription(body), "(the femur)");
}

TEST_F(RowTest, AttachmentsAreObjectsOfTheirOwn) {
    HierarchyIO origin;
    origin.DbId = 1;
    origin.BoneId = "radius";
    origin.MuscleId = "m. biceps brachii";
    origin.SetType(1);
    origin.SetColorHex("FF0000");
    // This setter and the next have no effect on an attachment: its id is put together from
    // muscle, bone, type and colour, and its cover type stays IO.
    origin.SetModelObjectId("radius");
    origin.SetEnumCoverType(CoverType::Part);
    EXPECT_EQ(origin.ModelObjectId(), "m. biceps brachiiradiusOriginRGBA(1.000, 0.000, 0.000, 1.000)");
    EXPECT_EQ(origin.EnumCoverType(), CoverType::IO);
    HierarchyIO other = origin;
    other.DbId = 2;
    // Equality goes by that id and not by DbId, so a new colour is enough to end it.
    EXPECT_TRUE(origin.Equals(other));
    EXPECT_NE(origin.GetHashCode(), other.GetHashCode());
    other.SetColorHex("00FF00");
    EXPECT_FALSE(origin.Equals(other));
}

TEST_F(RowTest, HeadlinesFollowTheClassOfContent) {
    Run("INSERT INTO LocalizationData (LanguageCode, Key, Value) VALUES (1, 'GeneralDescription_Headline_Muscles', "
        "'M'), "
        "(1, 'GeneralDescription_Headline_Bones', 'B'), (1, 'GeneralDescription_Headline_Default', 'D'), "
        "(1, 'Learning_List_Bones', 'Bones'), (1, 'IsolatedRegion_Thorax', 'Chest')");
    // A class derived from the muscles shows that the headline goes by inheritance and not by the
    // exact class. Attachments count as bones, and a null pointer gets the default.
    struct Biceps : MuscularObjectContent {};
    const Biceps biceps;
    const HierarchyIO origin;
    const VenousObjectContent vein;
    EXPECT_EQ(GetGeneralDescriptionHeadline(&biceps), "M");
    EXPECT_EQ(GetGeneralDescriptionHeadline(&origin), "B");
    EXPECT_EQ(GetGeneralDescriptionHeadline(&vein), "D");
    EXPECT_EQ(GetGeneralDescriptionHeadline(nullptr), "D");
    EXPECT_EQ(GetLearningMainListName(typeid(SkeletalPartHierarchy)), "Bones");
    EXPECT_EQ(IsolatedRegionHelper::GetLocalizedName(IsolatedRegionEnum::Thorax), "Chest");
    // 3 is no single region, so its number stands in for the name.
    EXPECT_EQ(IsolatedRegionHelper::GetLocalizedName(static_cast<IsolatedRegionEnum>(3)), "3");
}
