// The generator's body is what the program expects: nodes by their ids, closed surfaces, areas where the tables say.
#include <tiny_gltf.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <map>
#include <set>

#include <gmock/gmock.h>

#include "engine/io/Files.h"
#include "engine/render/Image.h"
#include "support/Folders.h"

namespace {

using std::filesystem::path;
using Point = std::array<float, 3>;

// Made once, from a few structures of the real tables: two paired bones, one in the middle, a twin and a plane.
class BodyTest : public testing::Test {
protected:
    // Runs once before the tests of this class, which then share the folder and the loaded model.
    // A test that needs other tables copies the folder first and leaves these as they are.
    static void SetUpTestSuite() {
        folder = ScratchFolder() / "sample_body";
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        std::filesystem::copy(SourceFolder() / "sample/tables", folder / "tables", Whole);
        CopyRows({"femur", "scapula", "os hyoideum", "foramen mentale", "planum medianum"},
                 folder / "tables/structures.tsv");
        // With no ids only a header line remains, so there are no enclosures. The courses are
        // emptied below as well, since both may name structures that the short table no longer
        // has.
        CopyRows({}, folder / "tables/enclosures.tsv");
        std::filesystem::remove_all(folder / "tables/courses");
        std::filesystem::create_directory(folder / "tables/courses");
        const std::string command = SampleGenerator() + " --body --out " + folder.string() + " --tables " +
                                    (folder / "tables").string() + " > /dev/null";
        // The generator must succeed before its model is loaded; an assertion stops here
        // otherwise.
        ASSERT_EQ(std::system(command.c_str()), 0);
        std::string error, warning;
        ASSERT_TRUE(tinygltf::TinyGLTF().LoadBinaryFromFile(&gltf, &error, &warning,
                                                            (folder / "Models/main_scene.glb").string()))
            << error;
    }
    static void TearDownTestSuite() { std::filesystem::remove_all(folder); }

    // The rows of the real table of structures that begin with these ids.
    static void CopyRows(std::vector<std::string> ids, const path& to) {
        // The header line begins with "id" and is needed in every copy. The list is taken by value
        // so that this can be added to it.
        ids.push_back("id");
        std::ifstream all(SourceFolder() / "sample/tables/structures.tsv");
        std::ofstream few(to);
        // Only the whole first column counts: "femur" takes the row of that id and none whose id
        // merely begins with it. The target is opened for writing, so a full table copied there
        // before is replaced.
        for (std::string line; std::getline(all, line);)
            if (std::ranges::count(ids, line.substr(0, line.find('\t')))) few << line << "\n";
    }

    static const tinygltf::Node& Node(const std::string& name) {
        for (const tinygltf::Node& node : gltf.nodes)
            if (node.name == name) return node;
        throw std::runtime_error("There is no node " + name);
    }
    // The names come out sorted by their bytes, not in the order of the file, so the lists
    // expected below are sorted too, with capitals before small letters.
    static std::set<std::string> Children(const std::string& name) {
        std::set<std::string> names;
        for (const int child : Node(name).children) names.insert(gltf.nodes[size_t(child)].name);
        return names;
    }
    template <class T>
    static std::vector<T> Values(int accessor) {
        // Copies the accessor's elements as they lie in the first buffer. T must have exactly the
        // size of one element and the elements must follow each other without gaps: 100 points are
        // read as 1200 bytes.
        const auto& a = gltf.accessors[size_t(accessor)];
        const auto& view = gltf.bufferViews[size_t(a.bufferView)];
        std::vector<T> values(a.count);
        std::memcpy(values.data(), &gltf.buffers[0].data[view.byteOffset + a.byteOffset], a.count * sizeof(T));
        return values;
    }

    static constexpr auto Whole = std::filesystem::copy_options::recursive;
    static inline path folder;
    static inline tinygltf::Model gltf;
};

TEST_F(BodyTest, NodesStandWhereTheProgramLooksForThem) {
    using testing::ElementsAre;
    EXPECT_THAT(Children("BodyModel"), ElementsAre("HelpLines", "general", "skeletal", "skeletal_foramen"));
    EXPECT_THAT(Children("skeletal"), ElementsAre("femur", "os hyoideum", "scapula", "skeletal_CLONED_PARENT__CLONED"));
    // Paired bones have their twins below a node of their own, which mirrors them by its scale of
    // -1 in x. The hyoid bone lies in the middle and has none.
    EXPECT_THAT(Children("skeletal_CLONED_PARENT__CLONED"), ElementsAre("femur_CLONED", "scapula_CLONED"));
    EXPECT_THAT(Children("skeletal_foramen"), ElementsAre("foramen mentale 1", "foramen mentale 2"));
    EXPECT_THAT(Node("skeletal_CLONED_PARENT__CLONED").scale, ElementsAre(-1, 1, 1));
    EXPECT_EQ(Node("femur").extras.Get("tag").Get<std::string>(), "Model");
    EXPECT_TRUE(Node("femur").extras.Get("active").Get<bool>());
    EXPECT_FALSE(Node("foramen mentale 1").extras.Get("active").Get<bool>()) << "the program begins with the skeleton";
}

TEST_F(BodyTest, SurfacesAreClosedAndFaceOutwards) {
    // Two checks on the triangles: every edge must be met by a neighbour that runs along it the
    // other way, and the volume they enclose must be positive.
    for (const tinygltf::Mesh& mesh : gltf.meshes) {
        const auto points = Values<Point>(mesh.primitives[0].attributes.at("POSITION"));
        const auto corners = Values<std::uint16_t>(mesh.primitives[0].indices);
        std::map<std::pair<Point, Point>, int> edges;  // texture seams double vertices, not places
        double volume = 0;
        for (size_t i = 0; i < corners.size(); i += 3) {
            const Point p[3] = {points[corners[i]], points[corners[i + 1]], points[corners[i + 2]]};
            // A triangle adds 1 to each of its edges and takes 1 from the reverse. A neighbour
            // with the same winding does the opposite, so the sum is 0. An edge without a
            // neighbour keeps 1 and -1, and one shared by two triangles of opposite winding gets 2
            // and -2.
            for (int k = 0; k < 3; ++k) ++edges[{p[k], p[(k + 1) % 3]}], --edges[{p[(k + 1) % 3], p[k]}];
            // Six times the signed volume between the triangle and the origin. The corners
            // (1,0,0), (0,1,0), (0,0,1) give 1, in the reverse order -1. Over a closed surface the
            // sum is positive when the triangles face outwards. Only the sign matters, so it is
            // not divided.
            volume += p[0][0] * (p[1][1] * p[2][2] - p[1][2] * p[2][1]) +
                      p[0][1] * (p[1][2] * p[2][0] - p[1][0] * p[2][2]) +
                      p[0][2] * (p[1][0] * p[2][1] - p[1][1] * p[2][0]);
        }
        int open = 0;
        for (const auto& [edge, balance] : edges) open += balance != 0;
        EXPECT_EQ(open, 0) << mesh.name;
        EXPECT_GT(volume, 0) << mesh.name;
    }
}

// Also where the body around it is drawn into its proportions.
TEST_F(BodyTest, APlaneIsFlat) {
    const tinygltf::Mesh& plane = gltf.meshes[size_t(Node("planum medianum").mesh)];
    const auto& places = gltf.accessors[size_t(plane.primitives[0].attributes.at("POSITION"))];
    // The plane divides left from right, so its thickness is its extent in x.
    EXPECT_LT(places.maxValues[0] - places.minValues[0], 1);
}

TEST_F(BodyTest, ATapOnTheHeadOfTheFemurFindsItsColour) {
    const auto& attributes = gltf.meshes[size_t(Node("femur").mesh)].primitives[0].attributes;
    const auto points = Values<Point>(attributes.at("POSITION"));
    const auto places = Values<std::array<float, 2>>(attributes.at("TEXCOORD_0"));
    // The innermost point of the bone's upper end is on the head.
    size_t head = 0;
    // The first point above 85 replaces the starting index whatever its x is, because point 0 may
    // lie lower; after that only a smaller x wins.
    for (size_t i = 0; i < points.size(); ++i)
        if (points[i][1] > 85 && (points[head][1] <= 85 || points[i][0] < points[head][0])) head = i;
    const engine::Image picture =
        engine::Image::Decode(engine::Files::ReadBytes(folder / "skeleton/parts/femur-par.png"));
    // The texture coordinate is turned upside down before it becomes a row: with a height of 400,
    // a value of 0.25 leads to row 300.
    const engine::Color32 color =
        picture.At(int(places[head][0] * picture.Width()), int((1 - places[head][1]) * picture.Height()));
    EXPECT_EQ(color, (engine::Color32{0xE4, 0x84, 0x7A, 0xFF})) << "Caput femoris";
}

TEST_F(BodyTest, AreasKeepToTheirSideOfAThinBone) {
    const auto& attributes = gltf.meshes[size_t(Node("scapula").mesh)].primitives[0].attributes;
    const auto points = Values<Point>(attributes.at("POSITION")), normals = Values<Point>(attributes.at("NORMAL"));
    const auto places = Values<std::array<float, 2>>(attributes.at("TEXCOORD_0"));
    const engine::Image picture =
        engine::Image::Decode(engine::Files::ReadBytes(folder / "skeleton/parts/scapula-par.png"));
    const engine::Color32 infraspinousFossa{0xFF, 0xD9, 0x66, 0xFF};
    int seen = 0;
    for (size_t i = 0; i < points.size(); ++i) {
        // The blade below the spine, without its borders; its costal side looks forwards and inwards.
        const float forwards = 0.87f * normals[i][2] - 0.5f * normals[i][0];
        // The limit of 0.9 keeps points whose normal is within about 26 degrees of that direction
        // or its opposite, so the edges of the blade are left out.
        if (points[i][1] > 136 || std::abs(forwards) < 0.9f) continue;
        const engine::Color32 color =
            picture.At(int(places[i][0] * picture.Width()), int((1 - places[i][1]) * picture.Height()));
        // Checked both ways: the back of the blade must have this colour, and the front must not,
        // which would fail if an area came through the thin bone.
        EXPECT_EQ(color == infraspinousFossa, forwards < 0) << testing::PrintToString(points[i]);
        ++seen;
    }
    // Without enough points the loop above would pass having compared little or nothing.
    EXPECT_GT(seen, 40);
}

TEST_F(BodyTest, AnAreaTooSmallToTapIsRefused) {
    std::filesystem::copy(folder / "tables", folder / "faulty", Whole);
    // The stream is a temporary and closes at the end of the statement, so the row is on disk
    // before the generator starts.
    std::ofstream(folder / "faulty/attachments.tsv", std::ios::app)
        << "m. soleus\tos hyoideum\torigin\t00FF00\t1,1,0\t\t0.1\n";
    // The command changes into the folder, so the short names in it and the log are found there.
    // Error output goes into the log too, as the message is looked for in it.
    const std::string command =
        "cd " + folder.string() + " && " + SampleGenerator() + " --body --out refused --tables faulty > log 2>&1";
    EXPECT_NE(std::system(command.c_str()), 0);
    EXPECT_THAT(engine::Files::ReadText(folder / "log"),
                testing::HasSubstr("too small to tap: os hyoideum, origin of m. soleus"));
    // The refusal has to come before anything is written there as a model.
    EXPECT_FALSE(std::filesystem::exists(folder / "refused/Models"));
}

TEST_F(BodyTest, APreviewNeedsNoFolderInItsName) {
    // The picture is given by a bare name, so its path has no parent folder, and the file must
    // land in the current one.
    const std::string command =
        "cd " + folder.string() + " && " + SampleGenerator() + " --preview x.png --only patella --size 40x40 > log";
    EXPECT_EQ(std::system(command.c_str()), 0);
    EXPECT_TRUE(std::filesystem::exists(folder / "x.png"));
}

// Of each two statements about some bones the first is true, the second one false.
TEST_F(BodyTest, WhatCoursesSayIsMeasured) {
    // Each statement holds structure, place, relation, others and cm, parted by bars that become
    // tabs below. Many pairs differ only in the number: the femur is long 45 is true, 35 is not.
    // Others change the relation or the structures.
    const std::string statements[][2] = {
        {"femur|upper end|touches|femur: Caput femoris|", "femur|lower end|touches|femur: Caput femoris|"},
        {"femur||runs along|scapula|105", "femur||runs along|scapula|50"},
        {"femur||keeps clear of|scapula|", "femur||touches|scapula|"},
        {"femur||is away from|scapula|35", "femur||is away from|scapula|20"},
        {"femur||is long||45", "femur||is long||35"},
        {"femur||runs for||60", "femur||runs for||90"},
        {"femur||is wide||10", "femur||is wide||5"},
        {"femur|by femur: Corpus femoris|is thick||2.8", "femur|by femur: Corpus femoris|is thick||1.5"},
        {"femur||is large||600", "femur||is large||300"},
        {"femur||is longer than|all skeletal|", "os hyoideum||is longer than|scapula|"},
        {"scapula||is smaller than|femur|", "scapula||is about as large as|femur|"},
        {"scapula||reaches higher than|femur|", "scapula||reaches lower than|femur|"},
        {"scapula: Angulus superior scapulae||is level with|scapula|", "femur||is level with|scapula|"},
        {"femur: Trochanter minor||rises||0.6", "femur: Caput femoris||rises||0.6"},
        {"femur: Fossa intercondylaris||sinks||0.8", "femur: Linea aspera||sinks||0.8"},
        {"scapula: origin of m. infraspinatus||touches|scapula: Fossa infraspinata|0.1",
         "scapula: origin of m. infraspinatus||touches|scapula: Fossa subscapularis|0.1"},
        {"scapula: Fossa subscapularis||is covered by|scapula|", "scapula: Fossa infraspinata||is covered by|scapula|"},
        {"femur|below scapula|below|scapula|", "femur||above|scapula|"},
        {"os hyoideum||behind|mandibula: Protuberantia mentalis|",
         "os hyoideum||in front of|mandibula: Protuberantia mentalis|"},
        {"mandibula||medial to|scapula_r|", "mandibula||lateral to|scapula_r|"},
        {"scapula|back end|superficial to|scapula|", "scapula: Fossa subscapularis||superficial to|scapula|"},
        {"femur||leaves free|scapula|", "mandibula||leaves free|foramen mentale|0.01"},
    };
    std::filesystem::copy(folder / "tables", folder / "stated", Whole);
    // Some statements speak of the lower jaw, which the short table lacks.
    std::ofstream(folder / "stated/structures.tsv", std::ios::app)
        << "mandibula\tskeletal\tmiddle\t\t\t\t\t1\tbone\tmandibula\n";
    // Chosen by the same index as the statements: none with the true ones, and with the false ones
    // a demand that cannot hold, the femur lying in the scapula.
    const std::string enclosures[] = {"", "femur\tscapula\t1\t\t\n"};  // what must lie in what
    for (const size_t column : {0, 1}) {
        std::ofstream(folder / "stated/enclosures.tsv") << "structure\tin\tmust\tcm\twhy\n" << enclosures[column];
        std::string table = "structure|place|relation|others|cm\n";
        for (const auto& pair : statements) table += pair[column] + "\n";
        std::ranges::replace(table, '|', '\t');
        std::ofstream(folder / "stated/courses/all.tsv") << table;
        const std::string command =
            "cd " + folder.string() + " && " + SampleGenerator() + " --check --only '*' --tables stated > log 2>&1";
        // The exit status is ignored, as so small a body may have faults of other kinds. The log
        // decides instead, and its closing line shows that the examination came to its end.
        std::ignore = std::system(command.c_str());
        const std::string log = engine::Files::ReadText(folder / "log");
        EXPECT_THAT(log, testing::HasSubstr(" faults\n"));
        // There are 22 false statements and one false enclosure, so the log must count exactly 23.
        const std::string found = "course: " + std::to_string(std::size(statements) + 1) + "\n";
        // With the true statements no line about courses may appear at all; with the false ones
        // the full count must.
        EXPECT_EQ(log.find(column == 0 ? "course:" : found) != std::string::npos, column == 1) << log;
    }
}

// The lens lies in the eye, which is a fault until a row says so, and two veins are apart without the heart.
TEST_F(BodyTest, WhatLiesInAnotherOrHangsOnNothingIsFound) {
    std::filesystem::copy(folder / "tables", folder / "lying", Whole);
    CopyRows({"lens", "bulbus oculi", "sinus coronarius", "v. cava superior"}, folder / "lying/structures.tsv");
    // Writes the given enclosures after the header, examines the four structures and returns what
    // was said. Each call overwrites both the table and the log of the one before.
    const auto examine = [](const std::string& enclosures) {
        std::ofstream(folder / "lying/enclosures.tsv") << "structure\tin\tmust\tcm\twhy\n" << enclosures;
        const std::string command =
            "cd " + folder.string() + " && " + SampleGenerator() + " --check --only '*' --tables lying > log 2>&1";
        std::ignore = std::system(command.c_str());
        return engine::Files::ReadText(folder / "log");
    };
    EXPECT_THAT(examine(""), testing::AllOf(testing::HasSubstr("lens lies in bulbus oculi"),
                                            testing::HasSubstr("hangs on nothing, next to it is ")));
    // The row names a group and not the eyeball itself, and that has to be enough to allow the
    // lens to lie in it.
    EXPECT_THAT(examine("lens\tOrgan of sight\t\t\t\n"), testing::Not(testing::HasSubstr("lies in bulbus oculi")));
}

// The nerve of the lower jaw runs through solid bone as long as the jaw has no opening for it, and is seen nowhere
// there.
TEST_F(BodyTest, NervesRunThroughNoBoneWithoutAnOpening) {
    std::filesystem::copy(folder / "tables", folder / "closed", Whole);
    // The rows of the jaw's openings are not copied, so the nerve has no way in. Both findings are
    // expected: its course through the bone and its being out of sight there.
    CopyRows({"mandibula", "n. alveolaris inferior"}, folder / "closed/structures.tsv");
    const std::string command =
        "cd " + folder.string() + " && " + SampleGenerator() + " --check --only '*' --tables closed > log 2>&1";
    std::ignore = std::system(command.c_str());
    EXPECT_THAT(engine::Files::ReadText(folder / "log"),
                testing::AllOf(testing::HasSubstr("n. alveolaris inferior runs through mandibula"),
                               testing::HasSubstr("n. alveolaris inferior disappears in mandibula")));
}

// Uses none of the shortened tables: no folder is named, so the generator examines the body of its
// own ones.
TEST(SampleBody, StandsItsExamination) {
    const path log = ScratchFolder() / "examination";
    EXPECT_EQ(std::system((SampleGenerator() + " --check > " + log.string() + " 2>&1").c_str()), 0);
    const std::string found = engine::Files::ReadText(log);
    // The newline before the number matters: without it "10 faults" would pass as well.
    EXPECT_TRUE(found.ends_with("\n0 faults\n")) << found;
    std::filesystem::remove(log);
}

}  // namespace
