/*
 * Checks that a bookmark survives being written and read as JSON and as a binary object file, and
 * that sparse, broken and older input ends in a defined result. Filled supplies the sample for the
 * round trips, and the JSON text doubles as the means of comparing two bookmarks after a binary
 * one. What the binary record does not hold follows in bytes behind it, which the tests cut off,
 * keep or join to another record. The last tests cover the conversion of older arrangements into
 * views, preview paths and GUID text.
 */
#include "common/saved/Bookmark.h"

#include "engine/fields/Json.h"
#include "engine/fields/ObjectFile.h"
#include "support/TestWorld.h"

using namespace atlas;

namespace {

// Leaves tags, folderID, date and arrangement unset, because the tests tell absent members from
// empty ones. The quotes in the name need escaping in JSON, and the negative region id checks that
// the sign survives.
Bookmark Filled() {
    Bookmark bookmark;
    bookmark.id = 17;
    bookmark.name = "Knie \"links\"";
    bookmark.uniqueID = SerializableGuid{"0F8FAD5B-D9CB-469F-A165-70867728950E"};
    bookmark.bodyRotation = SomaQuaternion(engine::Quaternion(0.9f, 0.1f, 0.2f, 0.3f));
    bookmark.lockedRegionIDs = {5, -7};
    bookmark.objectStates = {{"femur", SelectionType::Fade, SomaColor({1, 0, 0, 1}), 0.25f}};
    bookmark.labelStates = {{.labelSize = LabelSize::Large, .text = "Patella", .anchorOffset = SomaVector3({1, 2, 3})}};
    bookmark.insertImageStates.resize(1);
    bookmark.insertImageStates[0].SetImage(engine::Image(1, 2, {{1, 2, 3, 4}, {5, 6, 7, 8}}));
    bookmark.bodySystemLayerStates = {{BodySystemsType::Muscular, {1, 2}, true}};
    bookmark.sex = Sex::Female;
    return bookmark;
}

}  // namespace

TEST_F(TestWorld, BookmarksKeepTheirJsonForm) {
    const std::string json = ToBookmarkJson(Filled());
    // Absent texts, lists and holders are written as empty ones.
    EXPECT_TRUE(json.starts_with(
        R"({"builtIn":false,"description":"","date":"","uniqueID":{"Value":"0F8FAD5B-D9CB-469F-A165-70867728950E"},"id":17,)"
        R"("customID":"","bodyRotation":{"w":0.9,"x":0.1,"y":0.2,"z":0.3},"bodyPosition":{"x":0,"y":0,"z":0},)"))
        << json;
    // Enums are written as their numbers, so Fade appears as 7 and renumbering the enum would
    // change the meaning of stored bookmarks.
    EXPECT_NE(
        json.find(
            R"("objectStates":[{"objectId":"femur","selectionType":7,"color":{"r":1,"g":0,"b":0,"a":1},"hue":0.25}])"),
        std::string::npos)
        << json;
    // The fourth component of each pixel is written first: {1, 2, 3, 4} becomes 4,1,2,3 and {5, 6,
    // 7, 8} becomes 8,5,6,7.
    EXPECT_NE(json.find(R"("imageData":[4,1,2,3,8,5,6,7],"imageWidth":1,"imageHeight":2)"), std::string::npos) << json;
    EXPECT_TRUE(json.ends_with(R"("tags":[],"language":-1,"folderID":"","isSomavista":false,"sex":1})")) << json;
    // Reading and writing again must give the same text, which also covers the members not
    // compared above.
    EXPECT_EQ(ToBookmarkJson(FromBookmarkJson(json)), json);
}

TEST_F(TestWorld, BookmarksFromOutsideAreReadWithCare) {
    // Unknown keys are skipped, null stands in for a list, and missing members keep their
    // defaults. The picture claims 60000 x 60000 pixels but brings two bytes, so its size has to
    // be checked against the data before it is used.
    const Bookmark sparse =
        FromBookmarkJson(R"({"id":3,"unknown":[1,{}],"sex":9,"objectStates":[{"selectionType":44}],"labelStates":null,)"
                         R"("insertImageStates":[{"imageData":[1,2],"imageWidth":60000,"imageHeight":60000}]})");
    EXPECT_EQ(sparse.language, -1);
    EXPECT_EQ(sparse.sex, static_cast<Sex>(9));  // for the sex filter to ignore
    // An unknown selection type falls back to Default, unlike the unknown sex above, which keeps
    // its number.
    EXPECT_EQ(sparse.objectStates[0].selectionType, SelectionType::Default);
    EXPECT_FALSE(sparse.insertImageStates[0].GetImage());
    EXPECT_FALSE(sparse.Date());
    // An empty text, a list at the root, a text cut short and a member of the wrong type must all
    // end in the same kind of exception.
    for (const std::string_view broken : {"", "[]", "{\"id\":", "{\"id\":\"x\"}"})
        EXPECT_THROW(FromBookmarkJson(broken), std::runtime_error) << broken;
}

TEST_F(TestWorld, BookmarksSurviveTheBinaryForm) {
    const Bookmark original = Filled();
    engine::Bytes file = ToBookmarkObjectFile(original);
    const std::string text(file.begin(), file.end());
    // The type names are part of the format and are looked for as plain bytes, so renaming a C++
    // type must not change them. Their spelling counts, odd as it may be.
    for (const std::string_view name :
         {"Somavista.App.Model.Bookmarks.Bookmark+ModelObjectState",
          "Somavista.App.Database.Persistance.SomaQuaternion", "Somavista.App.Model.Body.ObjectSelection.SelectionType",
          "Somavista.App.SexObjectDataManager+Sex", "value__"})
        EXPECT_NE(text.find(name), std::string::npos) << name;

    file.insert(file.end(), {1, 2, 3});  // left over from an older, longer write
    const Bookmark read = FromBookmarkObjectFile(file);
    EXPECT_EQ(ToBookmarkJson(read), ToBookmarkJson(original));
    // JSON writes absent and empty alike, so the comparison above cannot notice an absent text
    // that came back as an empty one.
    EXPECT_FALSE(read.tags);
    EXPECT_FALSE(read.folderID);

    // Three bytes were added, so the longest prefix tried is still at least two bytes shorter than
    // the file as written. Steps of 7 sample the cuts instead of trying each one.
    for (std::size_t length = 0; length < file.size() - 4; length += 7)
        EXPECT_THROW(FromBookmarkObjectFile(engine::ByteSpan(file).first(length)), std::runtime_error) << length;
}

// As files had it before.
struct WithArrangementInside : Bookmark {
    // The same stored name makes the reader take this for an ordinary bookmark.
    static constexpr std::string_view StoredName = Bookmark::StoredName;
    // Lists the inherited arrangement as a member of this type, so it is written inside the record
    // instead of behind it.
    BOOST_DESCRIBE_CLASS(WithArrangementInside, (Bookmark), (arrangement), (), ())
};

TEST_F(TestWorld, WhatOtherReadersDoNotKnowStandsBehindTheBinaryRecord) {
    Bookmark scene = Filled();
    // Taken before the date and the arrangement are set, so this record differs from the one
    // written below.
    const engine::Bytes known = ToBookmarkObjectFile(scene);
    scene.date = "4.5.2019 12:30";
    scene.arrangement.emplace().pins = {{.structure = "femur", .title = "mine"}};
    const auto pinsIn = [](const Bookmark& read) { return read.arrangement ? read.arrangement->pins.size() : 0; };

    engine::Bytes file = ToObjectFile({scene, "/my/atlas", BodySystemsType::Muscular});
    Bookmark plain;
    // The reader returns what it has not consumed, and the difference in size gives the length of
    // the record itself.
    const engine::ByteSpan behind = engine::ReadObjectFile(engine::ValueTypeOf<Bookmark>(), &plain, file);
    const std::string record(file.begin(), file.end() - static_cast<std::ptrdiff_t>(behind.size()));
    // Leaving out the first letter finds the member's name in either case.
    EXPECT_EQ(record.find("rrangement"), record.npos);
    EXPECT_EQ(plain.name, scene.name);
    EXPECT_EQ(pinsIn(FromBookmarkObjectFile(file)), 1u);
    EXPECT_EQ(FromKeptSceneFile(file).contentFolder, "/my/atlas");
    EXPECT_EQ(FromKeptSceneFile(file).systemOfCard, BodySystemsType::Muscular);

    // Another program has written a record of its own over the first one, and left the rest.
    engine::Bytes foreign = known;
    foreign.insert(foreign.end(), behind.begin(), behind.end());
    // The remainder belongs to the record with the date, and the record now in front has none. An
    // arrangement left by another scene must not be attached to it.
    EXPECT_FALSE(FromBookmarkObjectFile(foreign).arrangement);

    EXPECT_EQ(pinsIn(FromBookmarkObjectFile(engine::ToObjectFile(WithArrangementInside{scene}))), 1u);
}

// The scene as a phone has it, that of the desk, and how a third window had shown it last.
TEST_F(TestWorld, AnOlderFileBringsTheViewsOfUpToThreeWindows) {
    // The others text follows a comma and is closed by two braces, one for the arrangement and one
    // for the bookmark, so it must be non-empty and must not end in a comma.
    const auto read = [](const std::string& others) {
        return FromBookmarkJson(
            R"({"cameraPosition":{"x":1,"y":2,"z":50},"labelStates":[{"size":{"x":90,"y":40},"position":{"x":5,"y":6}}],)"
            R"("insertImageStates":[{"size":{"x":60,"y":45},"position":{"x":0,"y":800}}],)"
            R"("arrangement":{"screen":{"x":720,"y":1600},"canvas":{"x":360,"y":800},"labelScale":0.8,)" +
            others + "}}");
    };
    // A slide with zero sizes stands for no view at all.
    const std::string empty =
        R"("wideSlide":{"screen":{"x":0,"y":0},"canvas":{"x":0,"y":0},"labelScale":0,"labels":[],"pictures":[],"scale":0})";
    const std::string places = R"("labels":[{"size":{"x":90,"y":40},"position":{"x":-300,"y":7},"scale":1}],)";
    const std::string ofDesk =
        R"("wideSlide":{"screen":{"x":2560,"y":1600},"canvas":{"x":1280,"y":800},"labelScale":1,)" + places +
        R"("pictures":[{"size":{"x":60,"y":45},"position":{"x":1280,"y":0}}],"cameraWay":{"x":0,"y":0,"z":-20},"scale":2})";
    const std::string last = R"("lastView":{"canvas":{"x":900,"y":900},)" + places +
                             R"("pictures":[{"size":{"x":6,"y":4},"position":{"x":8,"y":9}}],)"
                             R"("camera":{"x":3,"y":4,"z":70},"scale":1})";
    EXPECT_TRUE(read(empty).arrangement->views.empty()) << "the scene itself is all that there is";

    const std::vector<Bookmark::StoredView> two = read(empty + "," + last).arrangement->views;
    ASSERT_EQ(two.size(), 2u);
    EXPECT_EQ(two[0].camera.GetVector3(), engine::Vector3(1, 2, 50));
    // The screen has 720 / 360 = 2 pixels per canvas unit, and the origin moves from the corner to
    // the middle: x is 0 / 2 - 360 / 2 = -180, y is 800 / 2 - 800 / 2 = 0.
    EXPECT_EQ(two[0].pictures[0].position.GetVector2(), engine::Vector2(-180, 0)) << "it was in pixels";
    EXPECT_EQ(two[1].camera.GetVector3(), engine::Vector3(3, 4, 70));
    // Positions in the last view are already in canvas units and are taken over unchanged.
    EXPECT_EQ(two[1].pictures[0].position.GetVector2(), engine::Vector2(8, 9));
    EXPECT_FALSE(two[1].isArranged);

    const std::vector<Bookmark::StoredView> three = read(ofDesk + "," + last).arrangement->views;
    ASSERT_EQ(three.size(), 3u);
    // The desk comes first when it is there. Its camera is the scene's plus cameraWay: 50 - 20 =
    // 30.
    EXPECT_EQ(three[0].camera.GetVector3(), engine::Vector3(1, 2, 30));
    EXPECT_EQ(three[0].labels[0].position.GetVector2(), engine::Vector2(-300, 7));
    // Again from pixels: 1280 / 2 - 1280 / 2 = 0 and 0 / 2 - 800 / 2 = -400.
    EXPECT_EQ(three[0].pictures[0].position.GetVector2(), engine::Vector2(0, -400));
}

TEST_F(TestWorld, PreviewsAndGuids) {
    Bookmark bookmark;
    bookmark.fileName = "17.bookmarkx";
    // The preview takes the file's name with its extension replaced.
    EXPECT_EQ(bookmark.TexturePreviewFullPath(), DataFolder().string() + "/Custom Bookmarks/Previews/17.preview");
    EXPECT_FALSE(bookmark.IsInResources());
    bookmark.overrideTexturePreviewPath = "Bookmarks/Previews/heart";
    EXPECT_TRUE(bookmark.IsInResources());

    // Braces and missing dashes are accepted and the result is in lower case, while the JSON form
    // keeps the text as it was given.
    EXPECT_EQ((SerializableGuid{"{0F8FAD5BD9CB469FA16570867728950E}"}).ToGuid(),
              "0f8fad5b-d9cb-469f-a165-70867728950e");
    EXPECT_EQ(SerializableGuid().ToGuid(), "00000000-0000-0000-0000-000000000000");
    EXPECT_THROW((SerializableGuid{"no guid"}).ToGuid(), std::invalid_argument);
}
