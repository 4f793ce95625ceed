/*
 * Checks a reader and a writer of binary object records against bytes spelled out by hand and
 * against each other. Place, Pin, Scene and Shade describe their fields and the stored names that
 * a file knows them by, while ByHand strings raw records together. Lists and objects are read,
 * written and read back, cut short at each byte, and replaced by claims that no file could back;
 * such damage has to end in ObjectFileError. The last test covers Base64 on its own.
 */
#include "engine/fields/ObjectFile.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/base/DateTime.h"
#include "engine/base/Text.h"

using namespace engine;

namespace {

enum class Shade { Light = 0, Dark = 3 };
BOOST_DESCRIBE_ENUM(Shade, Light, Dark)
inline EnumMarks MarksOf(Shade) { return {.storedName = "Old.Shades+Shade"}; }

struct Place {
    static constexpr std::string_view StoredName = "Old.Place";
    float x = 0, y = 0, z = 0;
    bool operator==(const Place&) const = default;
};
BOOST_DESCRIBE_STRUCT(Place, (), (x, y, z))

struct Pin {
    static constexpr std::string_view StoredName = "Old.Pin";
    OptionalText parent;
    std::optional<Place> place;
    std::string title;
};
BOOST_DESCRIBE_STRUCT(Pin, (), (parent, place, title))

struct Scene {
    static constexpr std::string_view StoredName = "Old.Scene";
    bool builtIn = false;
    // The defaults differ from what ReadsBackWhatItWrote sets, apart from note and light, which
    // stay empty, so a field that the reader left out would show as a difference.
    std::string name = "constructed";
    OptionalText note;
    int language = -1;
    double scale = 1;
    DateTime date;
    Shade shade = Shade::Light;
    Place origin;
    std::optional<Place> camera;
    std::optional<Place> light;
    std::optional<std::vector<int>> ids;
    std::optional<std::vector<std::string>> tags;
    std::vector<std::uint8_t> pixels;
    std::vector<Pin> pins;
    std::vector<Shade> shades;
};
BOOST_DESCRIBE_STRUCT(Scene, (),
                      (builtIn, name, note, language, scale, date, shade, origin, camera, light, ids, tags, pixels,
                       pins, shades))

// Writes records by hand, after the published layout.
struct ByHand {
    ByteWriter bytes;
    ByHand& Byte(int value) { return bytes.Add(static_cast<std::uint8_t>(value)), *this; }
    ByHand& Int(std::int32_t value) { return bytes.Add(value), *this; }
    ByHand& Float(float value) { return bytes.Add(value), *this; }
    ByHand& Text(std::string_view text) {
        // Seven bits of the length go into each byte, the low ones first, and the top bit says
        // that another byte follows. 300 letters give 44 + 128 = 0xAC and then 300 >> 7 = 2. Two
        // bytes suffice for lengths up to 16383.
        Byte(static_cast<int>(text.size() & 0x7F) | (text.size() > 0x7F ? 0x80 : 0));
        if (text.size() > 0x7F) Byte(static_cast<int>(text.size() >> 7));
        for (const char character : text) Byte(character);
        return *this;
    }
    ByHand& Header(int root) { return Byte(0).Int(root).Int(-1).Int(1).Int(0); }
};

// A generic list with room for four pins, of which two are there: one whole, one that shares the first one's title.
Bytes PinsByHand() {
    ByHand file;
    file.Header(1).Byte(12).Int(2).Text("Some.Other.Library, Version=0.0.0.0");
    file.Byte(4).Int(1).Text(
        "System.Collections.Generic.List`1[[Old.Pin, Some.Other.Library, Version=0.0.0.0, Culture=neutral, "
        "PublicKeyToken=null]]");
    file.Int(3)
        .Text("_items")
        .Text("_size")
        .Text("_version")
        .Byte(4)
        .Byte(0)
        .Byte(0)
        .Text("Old.Pin[]")
        .Int(2)
        .Byte(8)
        .Byte(8);
    // _items points ahead to array 3, which comes later in the file. _size is 2, and this, not the
    // four places of the array, decides how many pins the list has.
    file.Byte(9).Int(3).Int(2).Int(2);
    file.Byte(7)
        .Int(3)
        .Byte(0)
        .Int(1)
        .Int(4)
        .Byte(4)
        .Text("Old.Pin")
        .Int(2)
        .Byte(9)
        .Int(4)
        .Byte(9)
        .Int(5)
        .Byte(13)
        .Byte(2);
    // The fields stand in another order than in Pin, so they must be matched by name. Pin has no
    // field called unknown; its values, 77 and 78 below, must be read past to reach the fields
    // after it.
    file.Byte(5).Int(4).Text("Old.Pin").Int(4).Text("title").Text("unknown").Text("parent").Text("place");
    file.Byte(1).Byte(0).Byte(1).Byte(4).Byte(8).Text("Old.Place").Int(2).Int(2);
    file.Byte(6).Int(6).Text("a title").Int(77).Byte(6).Int(7).Text("os talus").Byte(9).Int(8);
    // The second pin takes over the field list of object 4 instead of repeating it, and its title
    // is a reference to text 6, the first pin's.
    file.Byte(1).Int(5).Int(4).Byte(9).Int(6).Int(78).Byte(10).Byte(10);
    file.Byte(5).Int(8).Text("Old.Place").Int(3).Text("x").Text("y").Text("z");
    file.Byte(0).Byte(0).Byte(0).Byte(11).Byte(11).Byte(11).Int(2).Float(1).Float(2).Float(3);
    // The end mark: without it the file counts as cut off, and whatever follows it is ignored.
    file.Byte(11);
    return file.bytes.Take();
}

}  // namespace

TEST(ObjectFile, ReadsAListMadeByHand) {
    Bytes file = PinsByHand();
    const std::size_t length = file.size();
    for (const char junk : std::string_view("junk of an older, longer file"))
        file.push_back(static_cast<std::uint8_t>(junk));
    const auto pins = FromObjectFile<std::vector<Pin>>(file);
    ASSERT_EQ(pins.size(), 2u);
    EXPECT_EQ(pins[0].title, "a title");
    EXPECT_EQ(pins[0].parent, "os talus");
    EXPECT_EQ(pins[0].place, (Place{1, 2, 3}));
    EXPECT_EQ(pins[1].title, "a title");
    EXPECT_EQ(pins[1].parent, std::nullopt);
    EXPECT_EQ(pins[1].place, std::nullopt);

    for (std::size_t cut = 0; cut < length; ++cut)
        EXPECT_THROW(FromObjectFile<std::vector<Pin>>(ByteSpan(file).first(cut)), ObjectFileError) << cut;
    EXPECT_THROW(FromObjectFile<std::vector<Place>>(file), ObjectFileError);
    EXPECT_THROW(FromObjectFile<Scene>(file), ObjectFileError);
}

TEST(ObjectFile, ReadsBackWhatItWrote) {
    Scene scene;
    scene.builtIn = true;
    scene.name = std::string(300, 'n');
    scene.language = 7;
    scene.scale = 0.1;
    scene.date = DateTime::Of(2019, 5, 4, 12, 30, 0, DateTimeKind::Utc);
    scene.shade = Shade::Dark;
    scene.origin = {1, 2, 3};
    scene.camera = Place{4, 5, 6};
    scene.ids = {-1, 2};
    scene.tags = {"a", ""};
    scene.pixels = {0, 128, 255};
    scene.pins = {{"one", Place{7, 8, 9}, "t"}, {std::nullopt, std::nullopt, ""}};
    scene.shades = {Shade::Dark, Shade::Light};
    const Bytes file = ToObjectFile(scene);
    const Scene read = FromObjectFile<Scene>(file);
    EXPECT_TRUE(TypeInfo::Of<Scene>().EqualFields(&read, &scene));
    EXPECT_EQ(read.date.kind, DateTimeKind::Utc);
    EXPECT_EQ(read.note, std::nullopt);
    EXPECT_EQ(read.light, std::nullopt);
    EXPECT_EQ(read.pins[1].parent, std::nullopt);
    for (std::size_t cut = 0; cut < file.size(); ++cut)
        EXPECT_THROW(FromObjectFile<Scene>(ByteSpan(file).first(cut)), ObjectFileError) << cut;
}

TEST(ObjectFile, WritesThePublishedLayout) {
    ByHand expected;
    expected.Header(1).Byte(12).Int(2).Text("Atlas, Version=0.0.0.0, Culture=neutral, PublicKeyToken=null");
    expected.Byte(5).Int(1).Text("Old.Pin").Int(3).Text("parent").Text("place").Text("title");
    expected.Byte(1).Byte(4).Byte(1).Text("Old.Place").Int(2).Int(2);
    // place gets id 3 and title id 4 although the record of object 3 comes last: the ids follow
    // the fields, and the referenced object is written after the one that names it.
    expected.Byte(10).Byte(9).Int(3).Byte(6).Int(4).Text("t");
    expected.Byte(5).Int(3).Text("Old.Place").Int(3).Text("x").Text("y").Text("z");
    expected.Byte(0).Byte(0).Byte(0).Byte(11).Byte(11).Byte(11).Int(2).Float(1).Float(2).Float(3);
    expected.Byte(11);
    EXPECT_EQ(ToObjectFile(Pin{std::nullopt, Place{1, 2, 3}, "t"}), expected.bytes.Written());
}

TEST(ObjectFile, RefusesClaimsThatTheFileCannotHold) {
    const auto claims = [](auto fill) {
        ByHand file;
        file.Header(1);
        fill(file);
        return file.Byte(11).bytes.Take();
    };
    // Counts of two billion stand before a few bytes, and a run of three fills an array of two.
    // 65536 three times over multiplies to 2^48, which is 0 in 32 bits, so a product taken too
    // narrowly would look like an empty array.
    const Bytes files[] = {
        claims([](ByHand& file) { file.Byte(15).Int(1).Int(2'000'000'000).Byte(2); }),
        claims([](ByHand& file) { file.Byte(17).Int(1).Int(2'000'000'000).Byte(14).Int(2'000'000'000); }),
        claims([](ByHand& file) { file.Byte(16).Int(1).Int(2).Byte(14).Int(3); }),
        claims([](ByHand& file) { file.Byte(7).Int(1).Byte(2).Int(3).Int(65536).Int(65536).Int(65536).Byte(1); }),
        claims([](ByHand& file) { file.Byte(5).Int(1).Text("Old.Pin").Int(2'000'000'000); }),
        claims([](ByHand& file) {  // an array that holds itself
            file.Byte(16).Int(1).Int(2).Byte(9).Int(1).Byte(9).Int(1);
        }),
        claims([](ByHand& file) {  // arrays in arrays in arrays
            // A reader that calls itself once per level would use up the stack here unless it
            // limits the depth.
            for (int i = 0; i < 100'000; ++i) file.Byte(16).Int(i + 1).Int(1);
            file.Byte(10);
        }),
    };
    for (const Bytes& file : files) EXPECT_THROW(FromObjectFile<std::vector<std::string>>(file), ObjectFileError);
}

TEST(Bytes, GoThroughBase64) {
    // All three remainders of a length divided by three occur, as they decide the padding. One
    // byte, f = 01100110, gives 011001 = Z and 10 filled up to 100000 = g, then two equals signs.
    const std::pair<std::string, std::string> cases[] = {
        {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {"foob\xFF", "Zm9vYv8="}};
    for (const auto& [plain, encoded] : cases) {
        const Bytes bytes(plain.begin(), plain.end());
        EXPECT_EQ(ToBase64(bytes), encoded);
        EXPECT_EQ(FromBase64(encoded), bytes);
    }
    EXPECT_EQ(FromBase64("Zm9v\r\nZg=="), FromBase64("Zm9vZg=="));
    // The last one holds a byte above 127, which is negative where char is signed and must not be
    // used as an index as it stands.
    for (const char* wrong : {"Zg=", "Z", "Zm9v!", "Zg==Zg==", "====", "Zm\xE9v"})
        EXPECT_EQ(FromBase64(wrong), std::nullopt) << wrong;
}
