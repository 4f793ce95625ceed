// Files and texts as anybody may have made them. Each is refused with a clear reason, or used where it is sound; none
// crashes, hangs or takes the memory that it claims.
#include <gmock/gmock.h>
#include <sys/resource.h>
#include <sys/stat.h>

#include <future>

#include "engine/base/Culture.h"
#include "engine/base/Text.h"
#include "engine/fields/Json.h"
#include "engine/fields/ObjectFile.h"
#include "engine/io/Resources.h"
#include "engine/io/Settings.h"
#include "engine/render/Material.h"
#include "engine/render/ModelFile.h"
#include "engine/text/TextEditor.h"
#include "engine/text/TextLayout.h"
#include "support/PngFile.h"
#include "support/TestWorld.h"

using namespace engine;
using namespace std::string_literals;

namespace {

struct Note {
    static constexpr std::string_view StoredName = "N";
    float size = 0;
};
BOOST_DESCRIBE_STRUCT(Note, (), (size))

struct Folder {
    std::vector<Folder> Subfolders;
};
BOOST_DESCRIBE_STRUCT(Folder, (), (Subfolders))

template <class Number>
std::string Raw(std::initializer_list<Number> numbers) {
    // Copies the numbers as they lie in memory. glTF stores them little-endian, so the models
    // built here come out right on machines of that byte order.
    return {reinterpret_cast<const char*>(numbers.begin()), numbers.size() * sizeof(Number)};
}
Bytes BytesOf(std::string_view text) { return {text.begin(), text.end()}; }

// --- models ---

std::shared_ptr<ModelFile> ReadModel(const std::string& data, const std::string& members) {
    // The data are written first and byteLength is their true size, so a refusal has to come from
    // members. These go in after a comma: they must be top-level entries, at least one, without a
    // comma at the end.
    const Path file = Files::DataFolder() / "model.gltf";
    Files::Write(Files::DataFolder() / "data.bin", data);
    Files::Write(file, R"({"asset": {"version": "2.0"}, "scenes": [{"nodes": [0]}], "nodes": [{"name": "x"}],
                           "buffers": [{"uri": "data.bin", "byteLength": )" +
                           ToText(data.size()) + "}], " + members + "}");
    return ModelFile::Read(file);
}

void ReadAsModel(const std::string& bytes) {
    const Path file = Files::DataFolder() / "model.glb";
    Files::Write(file, bytes);
    ModelFile::Read(file);
}

const std::string OneMesh = R"("meshes": [{"primitives": [{"attributes": {"POSITION": 0}, "indices": 0}]}])";

// The accessor names no buffer view, as usual where the real data lie in the compressed block.
void ReadCompressed(const std::string& extension) {
    ReadModel("1234", R"("extensionsRequired": [")" + extension + R"("], )" + OneMesh +
                          R"(, "accessors": [{"componentType": 5123, "type": "SCALAR", "count": 3}])");
}

// Three corners, of which one becomes (7, 8, 9).
std::vector<Vector3> ReadSparse(const std::string& beginning, std::uint16_t changed) {
    // Nine floats for the corners take 36 bytes; three more floats and one index of two bytes make
    // the second view of 14, with the index at offset 12. beginning gives the count and, if
    // wanted, the buffer view of the corners; without a view they begin as zeros.
    const std::string data = Raw<float>({1, 0, 0, 0, 1, 0, 0, 0, 1, 7, 8, 9}) + Raw({changed});
    const auto model = ReadModel(data, R"("meshes": [{"primitives": [{"attributes": {"POSITION": 0}}]}],
        "bufferViews": [{"buffer": 0, "byteLength": 36}, {"buffer": 0, "byteOffset": 36, "byteLength": 14}],
        "accessors": [{"componentType": 5126, "type": "VEC3", )" +
                                           beginning + R"(, "sparse": {"count": 1,
            "values": {"bufferView": 1}, "indices": {"bufferView": 1, "byteOffset": 12, "componentType": 5123}}}])");
    return model->meshes[0].mesh->Positions();
}

// Of three indices, which are zeros in no buffer view, the last two become 1 and this one.
std::vector<unsigned> ReadSparseIndices(std::uint16_t last) {
    // The second view holds the two places to change, 1 and 2, and four bytes further on their new
    // values. From 0, 0, 0 the indices become 0, 1, last.
    const std::string data = Raw<float>({1, 0, 0, 0, 1, 0, 0, 0, 1}) + Raw<std::uint16_t>({1, 2, 1, last});
    const auto model = ReadModel(data, R"("meshes": [{"primitives": [{"attributes": {"POSITION": 0}, "indices" : 1}]}],
        "bufferViews": [{"buffer": 0, "byteLength": 36}, {"buffer": 0, "byteOffset": 36, "byteLength": 8}],
        "accessors": [{"componentType": 5126, "type": "VEC3", "count": 3, "bufferView": 0},
            {"componentType": 5123, "type": "SCALAR", "count": 3, "sparse": {"count": 2,
             "indices": {"bufferView": 1, "componentType": 5123}, "values": {"bufferView": 1, "byteOffset": 4}}}])");
    EXPECT_EQ(model->nodes.size(), 1u);
    return model->meshes[0].mesh->Triangles();
}

// --- the others ---

// A list that refers again and again to one object, whose members have no names and hold nothing.
Bytes SharedObject(std::int32_t members, std::int32_t uses) {
    // The suffix s matters: a plain literal would end at its zero byte, and the file would lack
    // its first byte.
    std::string file = "\0"s + Raw({1, -1, 1, 0}) + "\x10" + Raw({1, uses});
    for (int i = 0; i < uses; ++i) file += "\x09" + Raw({2});
    const auto count = static_cast<std::size_t>(members);
    // The object comes after all references to it. Each member costs two bytes, an empty name and
    // an empty value, but counts again for each use: 100,000 members used 40,000 times make four
    // billion from a file of about 400,000 bytes.
    return BytesOf(file + "\x02" + Raw({2}) + "\1N" + Raw({members}) + std::string(count, '\0') +
                   std::string(count, '\x0A') + "\x0B");
}

void WriteSideBySide() {
    const Path file = Files::DataFolder() / "shared";
    const auto write = [&](char letter) {
        for (int i = 0; i < 50; ++i) {
            Files::Write(file, std::string(20'000, letter));
            const std::string read = Files::ReadText(file);
            // Reading may meet either writer's text, but never a mixture or a half.
            ASSERT_TRUE(read == std::string(20'000, 'a') || read == std::string(20'000, 'b'));
        }
    };
    // What an earlier run left behind may neither hinder the writing nor stay in the folder.
    Files::Write(file.native() + ".part", "left by a program that was killed");
    // std::launch::async forces a second thread; otherwise the work could wait until get() and the
    // two would never overlap.
    auto other = std::async(std::launch::async, write, 'a');
    write('b');
    other.get();
    for (const Path& left : Files::List(Files::DataFolder())) EXPECT_NE(left.extension(), ".part");
}

// --- settings ---

Path SettingsFile() { return Files::DataFolder() / "settings.json"; }

void ReadSettings(std::string_view text) {
    Files::Write(SettingsFile(), text);
    Settings::Reload();
}

void UseSettingsWithOddValues() {
    // None of these four is a whole number that fits an int: 99999999999 is beyond 2147483647.
    // GetInt must give its fallback for them, and Save must keep them unchanged and in their
    // order.
    const std::string odd = R"("flag": true, "list": [1, {"a": null}], "half": 0.5, "huge": 99999999999)";
    ReadSettings("{\"count\": 5, " + odd + R"(, "name": "x"})");
    EXPECT_EQ(Settings::GetInt("count"), 5);
    EXPECT_EQ(Settings::GetText("name"), "x");
    for (const char* key : {"flag", "list", "half", "huge"}) EXPECT_EQ(Settings::GetInt(key, 7), 7) << key;
    Settings::SetInt("count", 6);
    EXPECT_TRUE(Settings::Save());
    std::string written = Files::ReadText(SettingsFile());
    std::erase_if(written, [](char letter) { return letter == ' ' || letter == '\n'; });
    EXPECT_EQ(written, "{\"count\":6," + Replace(odd, " ", "") + ",\"name\":\"x\"}");
}

void DamageSettingsTwice() {
    // Each damaged text is kept under a name of its own; the second must not replace the first.
    ReadSettings("{first");
    ReadSettings("{second");
    EXPECT_EQ(Files::ReadText(SettingsFile().native() + ".damaged"), "{first");
    EXPECT_EQ(Files::ReadText(SettingsFile().native() + ".damaged2"), "{second");
}

// The folder in their place stands for a disk that takes nothing.
void SaveSettingsLater() {
    Settings::Reload();
    // The folder inside keeps the one at the path of the settings from being empty, so no file can
    // be moved over it.
    Files::MakeFolder(SettingsFile() / "full");
    Settings::SetInt("count", 5);
    // Saving fails during all these frames, yet the log may hold one error and not one for each
    // attempt.
    for (int frame = 0; frame < 100; ++frame) Application::Step(0.1f);
    EXPECT_EQ(std::ranges::count(Log::Recorded(), LogLevel::Error, &LogEntry::level), 1);
    Files::Delete(SettingsFile());
    // Nothing is set again here: the value from before must still be waiting to be saved and reach
    // the file within these frames.
    for (int frame = 0; frame < 110; ++frame) Application::Step(0.1f);
    EXPECT_THAT(Files::ReadText(SettingsFile()), testing::HasSubstr("\"count\": 5"));
}

// --- texts ---

void SetInLines(const std::string& text) {
    TextSettings settings{.font = "OpenSans-Regular", .size = 20, .wraps = false, .overflow = TextOverflow::Ellipsis};
    const TextLayout title(text, settings, {300, 30});
    EXPECT_EQ(title.Lines().size(), 1u);
    // The shortened line has to nearly fill the width of 300, so cutting the text far too early
    // fails as well.
    EXPECT_THAT(title.Size().x, testing::AllOf(testing::Gt(250), testing::Le(300)));
    settings = {.font = "OpenSans-Regular", .size = 20};
    EXPECT_GT(TextLayout::Measure(text.substr(0, 100'000), settings, 300).y, 10'000);
}

// Outcome returns this when nothing was thrown, so a row with it as its outcome says that the data
// must be accepted.
constexpr std::string_view Used = "is used";

struct Input {
    // Becomes part of the test's name, for which GoogleTest wants letters, digits and underscores,
    // and no name twice.
    std::string_view name;
    std::string_view outcome;  // a part of the refusal
    void (*use)();
};

const Input Inputs[] = {
    {"APictureOutsideItsBuffer", "buffer view 0 lies outside its buffer",
     [] {
         ReadModel("1234", R"("bufferViews": [{"buffer": 0, "byteOffset": 900000000, "byteLength": 5000000}],
                              "images": [{"bufferView": 0, "mimeType": "image/png"}])");
     }},
    {"AHugePictureNamedTwice", "its pictures claim far more pixels",
     [] {
         const std::string picture = png_file::Head(16384) + png_file::Chunk("IDAT", std::string(33'000, '\0'));
         ReadModel(picture, R"("images": [{"bufferView": 0}, {"bufferView": 0}],
                               "bufferViews": [{"buffer": 0, "byteLength": )" +
                                ToText(picture.size()) + "}]");
     }},
    {"AHugePictureBesideTheModel", "its pictures claim far more pixels",
     [] {
         // The model writes the spaces as %20, so the name must be decoded before the picture can
         // be found.
         Files::Write(Files::DataFolder() / "a plain one.png",
                      png_file::Head(16384) + png_file::Chunk("IDAT", std::string(33'000, '\0')));
         ReadModel("1234", R"("images": [{"uri": "a%20plain%20one.png"}])");
     }},
    {"AModelOfAnotherKind", "it is no glTF file", [] { ReadAsModel("v 0 0 0\nv 1 0 0\n"); }},
    {"HalfAModel", "it ends after 16 of its 20 bytes",
     [] {
         // Four letters, two numbers of four bytes and "half" make 16 bytes, while the second
         // number claims 20.
         ReadAsModel("glTF" + Raw<std::uint32_t>({2, 20}) + "half");
     }},
    {"ATextChunkOfTwoGigabytes", "it ends too early",
     [] { Image::Decode(BytesOf(png_file::Head(1) + png_file::BigEndian(0x7FFF'FFF0) + "tEXt")); }},
    {"Draco", "compressed with Draco. Export it without", [] { ReadCompressed("KHR_draco_mesh_compression"); }},
    {"Meshopt", "compressed with meshopt. Export it without", [] { ReadCompressed("EXT_meshopt_compression"); }},
    {"CopiesWithoutNodes", "Export it without instancing",
     [] { ReadModel("1234", R"("extensionsRequired": ["EXT_mesh_gpu_instancing"])"); }},
    {"AnUnknownExtensionThatIsNeeded", "without its extension \"NEW_surfaces\"",
     [] { ReadModel("1234", R"("extensionsRequired": ["NEW_surfaces"])"); }},
    {"ExtensionsThatOnlyChangeTheLook", Used,
     [] {
         const auto model = ReadModel("1234", R"("extensionsRequired": ["KHR_lights_punctual", "KHR_materials_unlit"],
             "extensionsUsed": ["KHR_lights_punctual", "KHR_materials_unlit", "KHR_texture_transform"])");
         EXPECT_THAT(model->notes, testing::ElementsAre(testing::EndsWith("add: KHR_materials_unlit")));
     }},
    {"WebpTextures", Used,
     [] {
         const auto model = ReadModel("RIFF", R"("extensionsRequired": ["EXT_texture_webp"],
             "bufferViews": [{"buffer": 0, "byteLength": 4}],
             "images": [{"name": "bark", "bufferView": 0, "mimeType": "image/webp"}],
             "textures": [{"extensions": {"EXT_texture_webp": {"source": 0}}}],
             "materials": [{"pbrMetallicRoughness": {"baseColorTexture": {"index": 0}}}])");
         EXPECT_THAT(model->notes, testing::ElementsAre(testing::HasSubstr("without its picture \"bark\"")));
     }},
    {"SparseAccessors", Used,
     [] {
         using Corners = std::vector<Vector3>;
         // The reader mirrors x, so the stored (7, 8, 9) comes out as (-7, 8, 9). In the second
         // call there is no buffer view, which leaves zeros around the changed corner.
         EXPECT_EQ(ReadSparse(R"("count": 3, "bufferView": 0)", 1), (Corners{{-1, 0, 0}, {-7, 8, 9}, {0, 0, 1}}));
         EXPECT_EQ(ReadSparse(R"("count": 3)", 2), (Corners{{0, 0, 0}, {0, 0, 0}, {-7, 8, 9}}));
     }},
    {"SparseIndices", Used,
     [] {
         // The indices 0, 1, 2 come back as 0, 2, 1: mirroring x turns triangles over, and
         // swapping two corners turns them back.
         EXPECT_EQ(ReadSparseIndices(2), (std::vector{0u, 2u, 1u}));
     }},
    {"SparseIndicesOfNoVertex", "vert", [] { ReadSparseIndices(3); }},
    {"ASparseIndexBeyondTheEnd", "an element that is not there", [] { ReadSparse(R"("count": 3)", 3); }},
    {"BillionsOfSparseZeros", "claims 2000000000 elements", [] { ReadSparse(R"("count": 2000000000)", 0); }},
    {"ANulInAText", Used,
     [] {
         const TextSettings settings{.font = "OpenSans-Regular", .size = 20};
         // Ending at the zero byte would give the width of "a" alone, and dropping it the width of
         // "ab"; the text has to be wider than both.
         EXPECT_GT(TextLayout::Measure("a\0b"s, settings, Infinity).x, TextLayout::Measure("ab", settings, Infinity).x);
         TextEditor().SetText("a\0b"s);
     }},
    {"ASmallObjectUsedOften", Used,
     [] { EXPECT_EQ(FromObjectFile<std::vector<Note>>(SharedObject(10, 40'000)).size(), 40'000u); }},
    {"AHugeObjectUsedOften", "claims more than it can hold",
     [] { FromObjectFile<std::vector<Note>>(SharedObject(100'000, 40'000)); }},
    {"TheLargestFloat", Used,
     [] {
         // In short form the largest float reads 3.4028235e38, which is slightly above its exact
         // value, so a limit checked before rounding to float would refuse it. 3.4028236e38 in the
         // next row rounds past it and is refused.
         for (const float size : {std::numeric_limits<float>::max(), std::numeric_limits<float>::lowest()})
             EXPECT_EQ(FromJson<Note>(ToJson(Note{size})).size, size);
     }},
    {"MoreThanTheLargestFloat", "size: ", [] { FromJson<Note>(R"({"size": 3.4028236e38})"); }},
    {"AYearOfFiveDigits", "is no date",
     [] {
         EXPECT_TRUE(Culture("en-US").ParseDate("12/31/9999 11:59:59 PM"));
         // A date that cannot be parsed gives a result that tests false, not an exception, so the
         // row itself throws the words that the table looks for.
         if (!Culture("en-US").ParseDate("5/1/72024 10:30:00 AM")) throw std::runtime_error("is no date");
     }},
    {"SettingsOfBrackets", "The settings are damaged and begin anew",
     [] {
         const std::string brackets = std::string(200'000, '[') + std::string(200'000, ']');
         ReadSettings(R"({"a": )" + brackets + R"(, "b": 1, "c": 2})");
         // Settings tell the log instead of throwing; the last entry is thrown on so that Outcome
         // can hand it to the comparison.
         if (!Log::Recorded().empty()) throw std::runtime_error(Log::Recorded().back().text);
     }},
    {"AMaterialOfBrackets", "it is nested too deeply",
     [] {
         Files::Write(Files::DataFolder() / "bone.material", R"({"values": )" + std::string(100'000, '['));
         Resources::SetFolders({Files::DataFolder()});
         EXPECT_FALSE(Resources::Load<Material>("bone"));
         throw std::runtime_error(Log::Recorded().back().text);
     }},
    {"SettingsThatAreAPipe", "it is a device or a pipe",
     [] {
         // Opening a pipe to read normally waits until somebody opens it to write, which nobody
         // does here, so the kind of file must be looked at first.
         mkfifo(SettingsFile().c_str(), 0600);
         Settings::Reload();
         if (!Log::Recorded().empty()) throw std::runtime_error(Log::Recorded().back().text);
     }},
    {"SettingsWithOddValues", Used, UseSettingsWithOddValues},
    {"SettingsDamagedTwice", Used, DamageSettingsTwice},
    {"SettingsThatCannotBeWrittenForNow", Used, SaveSettingsLater},
    {"AHundredThousandNestedFolders", "nested too deeply",
     [] {
         std::string json;
         for (int i = 0; i < 100'000; ++i) json += R"({"Subfolders":[)";
         FromJson<Folder>(json);
     }},
    {"AWordOfTwoMillionLetters", Used, [] { SetInLines(std::string(2'000'000, 'n')); }},
    {"TwoMillionLettersInWords", Used,
     [] {
         std::string text;
         for (int i = 0; text.size() < 2'000'000; ++i) text += "word" + ToText(i) + " ";
         SetInLines(text);
     }},
    {"AHundredThousandWordsInANarrowField", Used,
     [] {
         std::string text;
         for (int i = 0; i < 100'000; ++i) text += "word ";
         TextLayout::Measure(text, {.font = "OpenSans-Regular", .size = 20}, 5);
     }},
    {"TwoWritersOfOneFile", Used, WriteSideBySide},
};

struct OutsideDataTest : TestWorld, testing::WithParamInterface<Input> {
    // Only a std::runtime_error counts as a refusal; anything else that is thrown goes on to
    // GoogleTest and fails the test.
    static std::string Outcome() {
        try {
            GetParam().use();
            return std::string(Used);
        } catch (const std::runtime_error& error) {
            return error.what();
        }
    }
    static rusage Usage() {
        rusage usage{};
        getrusage(RUSAGE_SELF, &usage);
        return usage;
    }
};

}  // namespace

TEST_P(OutsideDataTest, HasItsOutcome) {
    const rusage before = Usage();
    EXPECT_THAT(Outcome(), testing::HasSubstr(GetParam().outcome));
    EXPECT_LT(Usage().ru_utime.tv_sec - before.ru_utime.tv_sec, 10) << "seconds";
    // ru_maxrss is the highest use so far and never falls, so the difference shows only what this
    // row added above the peak of those before it in the same process.
    EXPECT_LT(Usage().ru_maxrss - before.ru_maxrss, 400'000) << "kilobytes";
}

INSTANTIATE_TEST_SUITE_P(, OutsideDataTest, testing::ValuesIn(Inputs),
                         [](const auto& test) { return std::string(test.param.name); });
