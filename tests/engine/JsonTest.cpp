/*
 * Checks how described structs are written as JSON and read back, and what an error says about the
 * place where reading stopped. The types at the top gather many kinds of fields: optionals, lists,
 * bytes, an ordered map, an enum and a shared pointer to a struct that contains itself. The last
 * test counts the heap through sanitizer hooks.
 */
#include "engine/fields/Json.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <atomic>

#include <sanitizer/allocator_interface.h>

#include "engine/base/Text.h"

using namespace engine;

namespace {

enum class Kind { None = 0, Big = 5 };
BOOST_DESCRIBE_ENUM(Kind, None, Big)

struct Point {
    // Not zero, so that a coordinate missing in the JSON can be told from one read as 0.
    float x = 7, y = 7;
    bool operator==(const Point&) const = default;
};
BOOST_DESCRIBE_STRUCT(Point, (), (x, y))

struct Folder {
    OptionalText name;
    std::optional<std::vector<Folder>> folders;
};
BOOST_DESCRIBE_STRUCT(Folder, (), (name, folders))

struct Picture {
    bool on = false;
    int language = -1;
    Kind kind = Kind::None;
    OptionalText title;
    std::optional<Point> place;
    std::vector<Point> points;
    std::optional<std::vector<int>> numbers;
    std::vector<std::uint8_t> bytes;
    OrderedMap<std::string, double> sizes;
    Color tint;
    std::shared_ptr<const Folder> folder;
};
BOOST_DESCRIBE_STRUCT(Picture, (), (on, language, kind, title, place, points, numbers, bytes, sizes, tint, folder))

std::string ErrorOf(std::string_view json) {
    try {
        FromJson<Picture>(json);
    } catch (const JsonError& error) {
        return error.what();
    }
    return "";
}

}  // namespace

TEST(Json, WritesCompactlyInOrderOfDeclaration) {
    // Empty optionals and pointers are written as empty values, not as null or left out. An unset
    // place gives zeros, not the 7 of Point's own defaults.
    EXPECT_EQ(
        ToJson(Picture()),
        R"({"on":false,"language":-1,"kind":0,"title":"","place":{"x":0,"y":0},"points":[],"numbers":[],"bytes":[],)"
        R"("sizes":{},"tint":{"r":0,"g":0,"b":0,"a":1},"folder":{"name":"","folders":[]}})");
}

TEST(Json, ReadsBackWhatItWrote) {
    Picture picture;
    picture.on = true;
    picture.kind = Kind::Big;
    picture.title = "a \"b\"\n\xC3\xA9";
    picture.place = Point{0.1f, -1e-20f};
    picture.points = {{1, 2}, {3, 4}};
    picture.numbers = {5, 6};
    picture.bytes = {0, 17, 255};
    picture.sizes["b"] = 0.1;
    picture.sizes["a"] = 2;
    picture.folder = std::make_shared<Folder>(Folder{"outer", std::vector<Folder>{{"inner", {}}}});
    const std::string json = ToJson(picture);
    EXPECT_NE(json.find(R"("x":0.1,)"), json.npos);
    const Picture read = FromJson<Picture>(json);
    EXPECT_EQ(read.title, picture.title);
    EXPECT_EQ(read.place, picture.place);
    EXPECT_EQ(read.points, picture.points);
    EXPECT_EQ(read.bytes, picture.bytes);
    // Insertion order counts: b went in before a.
    EXPECT_EQ(read.sizes.front().first, "b");
    EXPECT_EQ(read.folder->folders->at(0).name, "inner");
    // Compares the rest as text, where a missing list and an empty one look the same; the inner
    // folder has no list.
    EXPECT_EQ(ToJson(read), json);
}

TEST(Json, KeepsDefaultsAndSkipsTheUnknown) {
    const Picture picture = FromJson<Picture>(
        R"( { "unknown" : {"a":[1,{"on":true}]}, "title":null, "points":[{"x":1}, {}], "bytes":[ 1 , 2 ], "other":[[]], "kind":5 } )");
    EXPECT_EQ(picture.language, -1);
    EXPECT_EQ(picture.title, std::nullopt);
    EXPECT_EQ(picture.points, (std::vector<Point>{{1, 7}, {7, 7}}));
    EXPECT_EQ(picture.bytes, (std::vector<std::uint8_t>{1, 2}));
    EXPECT_EQ(picture.kind, Kind::Big);
}

TEST(Json, NamesTheKeyOfWhatIsWrong) {
    EXPECT_THAT(ErrorOf(R"({"points":[{"x":1},{"x":"a"}]})"), testing::StartsWith("points[1].x: "));
    EXPECT_THAT(ErrorOf(R"({"language":1.5})"), testing::StartsWith("language: "));
    // This is above the largest int, 2147483647, and must not wrap around; the same goes for 256
    // in a byte.
    EXPECT_THAT(ErrorOf(R"({"language":3000000000})"), testing::StartsWith("language: "));
    EXPECT_THAT(ErrorOf(R"({"bytes":[1,256]})"), testing::StartsWith("bytes[1]: "));
    EXPECT_THAT(ErrorOf(R"({"title":[]})"), testing::StartsWith("title: "));
    for (const char* broken : {"", "{", "[]", "3", R"({"on":true)", R"({"bytes":[1,2})", R"({"bytes":[1,]})",
                               R"({"bytes":[1,2)", R"({"on":true} x)"})
        EXPECT_NE(ErrorOf(broken), "") << broken;
}

namespace {

std::atomic<std::size_t> heapSize = 0;
std::atomic<std::size_t> heapPeak = 0;

void OnAllocated(const volatile void*, std::size_t size) {
    heapSize += size;
    if (heapSize > heapPeak) heapPeak = heapSize.load();
}
void OnFreed(const volatile void* memory) {
    // A free is told no size, so the sanitizer is asked for it.
    if (memory) heapSize -= __sanitizer_get_allocated_size(const_cast<const void*>(memory));
}

}  // namespace

// A picture of 40 million bytes may take 300 MB, so a tenth of it a tenth of that.
TEST(Json, LongListsOfBytesTakeLittleMemory) {
    const Picture picture{.bytes = std::vector<std::uint8_t>(4'000'000, 255)};
    __sanitizer_install_malloc_and_free_hooks(&OnAllocated, &OnFreed);
    // The source was allocated before the hooks were there. Counting it by hand keeps the unsigned
    // total from wrapping when it is freed.
    heapSize = picture.bytes.size();
    heapPeak = 0;
    const Picture read = FromJson<Picture>(ToJson(picture));
    // Each 255 takes four characters with its comma, so 16 MB of JSON, 4 MB of source and 4 MB of
    // result make 24 MB. The lower bound fails if the hooks count nothing.
    EXPECT_LT(heapPeak, 30'000'000u);
    EXPECT_GT(heapPeak, 20'000'000u);
    EXPECT_EQ(read.bytes, picture.bytes);
}
