/*
 * Checks how glTF files become meshes, materials and nodes in the program's space, and how faulty
 * files are refused. Many tests build a small model in memory with GltfFile, alter it directly
 * where they need something odd, save it and read it back through ModelFile::Read; FaultOf turns a
 * refusal into its message. Behind the expected numbers stand the same changes: x changes its
 * sign, two corners of a triangle change places, and v becomes 1 - v.
 */
#include "engine/render/GltfMesh.h"
#include "engine/render/ModelFile.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <glm/gtc/matrix_transform.hpp>

#include "engine/io/Resources.h"
#include "support/GltfFile.h"

using namespace engine;
using support::GltfFile;
using testing::HasSubstr;
using tinygltf::Value;

namespace {

const std::vector<Vector3> corners{{0, 0, 0}, {2, 0, 0}, {0, 3, 0}};  // seen from +z, counter-clockwise
const std::vector<Vector2> cornersUV{{0, 1}, {1, 1}, {0, 0.25f}};

GltfFile OneTriangle() {
    // The inner call runs first, so root is node 0 and leaf is node 1; tests below reach for the
    // leaf as Node(1).
    GltfFile gltf;
    gltf.AddNode("leaf", gltf.AddNode("root"),
                 gltf.AddMesh("triangle", gltf.AddMaterial("skin"), corners, cornersUV, {0, 1, 2}));
    return gltf;
}

std::string FaultOf(const Path& file) {
    // A refusal has to be a std::runtime_error. An exception of another kind goes through and
    // fails the test that called this.
    try {
        ModelFile::Read(file);
    } catch (const std::runtime_error& error) {
        return error.what();
    }
    return "";
}

Matrix4 PoseOf(const ModelFile::NodeData& node) {
    // A point is scaled first, then rotated, then moved, which is the order that glTF lays down
    // for a node given in parts.
    return glm::scale(glm::translate(Matrix4(1), node.position) * glm::mat4_cast(node.rotation), node.scale);
}

}  // namespace

TEST(ModelFile, TurnsMeshesIntoTheProgramsSpace) {
    for (const char* name : {"triangle.glb", "triangle.gltf"}) {
        const auto file = ModelFile::Read(OneTriangle().Save(name));
        const Mesh& mesh = *file->meshes[0].mesh;
        EXPECT_EQ(mesh.Positions(), (std::vector<Vector3>{{0, 0, 0}, {-2, 0, 0}, {0, 3, 0}}));
        // With x mirrored, the cross product of corners 0, 1, 2 would point to -z. Changing the
        // last two round makes it point along the normal, Forward, again.
        EXPECT_EQ(mesh.Triangles(), (std::vector<unsigned>{0, 2, 1}));
        EXPECT_EQ(mesh.UV(), (std::vector<Vector2>{{0, 0}, {1, 0}, {0, 0.75f}}));
        EXPECT_EQ(mesh.Normals()[0], Forward);
        // u grows towards -x now. The cross product of Forward and that tangent points down, so w
        // = -1 turns the bitangent up, where v grows.
        EXPECT_EQ(mesh.Tangents()[0], Vector4(-1, 0, 0, -1));
    }
}

// Baked pictures often have coordinates of their own.
TEST(ModelFile, APictureLiesByTheCoordinatesThatItsMaterialNames) {
    GltfFile gltf;
    const std::vector<Vector2> own{{0.25f, 0}, {0.5f, 0}, {0.25f, 0.5f}};
    gltf.AddMesh("baked", gltf.AddMaterial("picture"), {{0, 0, 0}, {1, 0, 0}, {0, 1, 0}}, own, {0, 1, 2});
    auto& attributes = gltf.model.meshes[0].primitives[0].attributes;
    // The baked coordinates move to the second set, and the first now names the positions, so
    // reading the wrong set would show at once in the result.
    attributes["TEXCOORD_1"] = std::exchange(attributes["TEXCOORD_0"], attributes["POSITION"]);
    // The index says that there is a picture, though the model holds none: ReadGltfMesh is called
    // directly and looks just for the coordinates.
    gltf.model.materials[0].pbrMetallicRoughness.baseColorTexture.index = 0;
    gltf.model.materials[0].pbrMetallicRoughness.baseColorTexture.texCoord = 1;
    const auto mesh = ReadGltfMesh(gltf.model, gltf.model.meshes[0]);
    EXPECT_EQ(mesh->UV(), (std::vector<Vector2>{{0.25f, 1}, {0.5f, 1}, {0.25f, 0.5f}}));
}

// As packed models have it: the coordinates are kept in a corner, and the material tells how to get back.
TEST(ModelFile, APictureLiesWhereItsMaterialMovesIt) {
    const auto transform = [](Value::Object moves) { return Value(std::move(moves)); };
    const auto numbers = [](double a, double b) { return Value(Value::Array{Value(a), Value(b)}); };
    // Scale comes first, then rotation, then offset, and v is turned over last. Packed, (0, 0.125)
    // becomes (0.5, 0.25 + 4 * 0.125) = (0.5, 0.75) and ends as (0.5, 0.25). Turned by a quarter,
    // it becomes (0.125, 0), moves to (0.125, 1) and ends as (0.125, 0).
    const Value packed = transform({{"offset", numbers(0.5, 0.25)}, {"scale", numbers(2, 4)}, {"texCoord", Value(1)}}),
                turned = transform({{"offset", numbers(0, 1)}, {"rotation", Value(std::numbers::pi / 2)}});
    for (const auto& [moves, expected] :
         {std::pair{packed, std::vector<Vector2>{{0.5f, 0.25f}, {1, 0.75f}, {0.5f, 0.75f}}},
          std::pair{turned, std::vector<Vector2>{{0.125f, 0}, {0, 0.25f}, {0, 0}}}}) {
        GltfFile gltf;
        const std::vector<Vector2> coordinates{{0, 0.125f}, {0.25f, 0}, {0, 0}};
        gltf.AddNode("bone", -1, gltf.AddMesh("bone", gltf.AddMaterial("scan"), corners, coordinates, {0, 1, 2}));
        // The packed case names set 1 within its transform, which takes precedence over the
        // material's own choice; both sets hold the same numbers, so one list of expectations
        // serves.
        gltf.model.meshes[0].primitives[0].attributes["TEXCOORD_1"] =
            gltf.model.meshes[0].primitives[0].attributes["TEXCOORD_0"];
        gltf.AddTexture(Image(1, 1, {1, 2, 3, 255}));
        tinygltf::Material& material = gltf.model.materials[0];
        material.pbrMetallicRoughness.baseColorTexture.index = 0;
        material.pbrMetallicRoughness.baseColorTexture.extensions["KHR_texture_transform"] = moves;
        // The normal map has no transform while the colour has one. A mesh keeps one set of
        // coordinates, already moved for the colour, so the normal map is dropped and a note says
        // so.
        material.normalTexture.index = 0;
        const auto file = ModelFile::Read(gltf.Save("moved.glb"));
        for (std::size_t i = 0; i < expected.size(); ++i)
            EXPECT_LT(glm::distance(file->meshes[0].mesh->UV()[i], expected[i]), 1e-6f) << i;
        EXPECT_EQ(file->materials[0].normalTexture.picture, -1) << "it would lie elsewhere";
        EXPECT_THAT(file->notes, testing::Contains(HasSubstr("\"scan\" is shown without its normal map")));
        EXPECT_THAT(file->notes, testing::Contains(HasSubstr("pictures of parts on them, too: scan")));
        // A material without a name is called by its number in the notes, counted from 1.
        material.name.clear();
        EXPECT_THAT(ModelFile::Read(gltf.Save("nameless.glb"))->notes,
                    testing::Contains(HasSubstr("pictures of parts on them, too: number 1")));
    }
}

TEST(ModelFile, OlderMaterialsHaveTheirColourInAnExtension) {
    GltfFile gltf;
    gltf.AddNode("bone", -1, gltf.AddMesh(*Mesh::Cube(), gltf.AddMaterial("scan")));
    gltf.AddTexture(Image(1, 1, {1, 2, 3, 255}));
    // 0 and 1 are the same in linear and in sRGB colour, so the expected bytes hold whichever of
    // them the factor is taken for.
    const Value::Array half{Value(0.0), Value(1.0), Value(0.0), Value(0.5)};
    gltf.model.materials[0].extensions["KHR_materials_pbrSpecularGlossiness"] = Value(
        Value::Object{{"diffuseFactor", Value(half)}, {"diffuseTexture", Value(Value::Object{{"index", Value(0)}})}});
    const auto file = ModelFile::Read(gltf.Save("older.glb"));
    EXPECT_EQ(file->materials[0].colorTexture.picture, 0);
    EXPECT_EQ(file->materials[0].color.To32(), Color(0, 1, 0, 0.5f).To32());
}

TEST(ModelFile, AFaceWithAnEndlessPointIsLeftOut) {
    for (const float nowhere : {std::numeric_limits<float>::infinity(), std::numeric_limits<float>::quiet_NaN()}) {
        GltfFile gltf;
        // The first point is the endless one, so the triangle 0, 1, 2 goes and 1, 2, 3 stays.
        const std::vector<Vector3> points{{0, nowhere, 0}, {0, 0, 0}, {2, 0, 0}, {0, 3, 0}};
        gltf.AddNode("bone", -1, gltf.AddMesh("bone", -1, points, {}, {0, 1, 2, 1, 2, 3}));
        const auto file = ModelFile::Read(gltf.Save("endless.glb"));
        EXPECT_THAT(file->notes,
                    testing::ElementsAre(HasSubstr("no numbers, and the faces at them are left out: bone")));
        const auto mesh = file->meshes[0].mesh;
        // The indices still count from the old list: the bad point keeps its place in the mesh,
        // and it is the faces that are dropped.
        EXPECT_EQ(mesh->Triangles(), (std::vector{1u, 3u, 2u}));
        // The point left behind must neither stretch the bounds nor have a normal without length.
        EXPECT_EQ(mesh->LocalBounds(), Bounds::FromMinMax({-2, 0, 0}, {0, 3, 0}));
        for (const Vector3 normal : mesh->Normals()) EXPECT_NEAR(glm::length(normal), 1, 1e-5f);
    }
}

// The triangle is half as large again by a shape key, and stands where its joint does, not its node.
TEST(ModelFile, AMeshHasTheShapeThatItsSkinAndShapeKeysGiveIt) {
    GltfFile gltf = OneTriangle();
    tinygltf::Model& model = gltf.model;
    // A skinned mesh stands where its joints put it, so this shift must not move the shape in the
    // world. As the mesh still hangs on the node, its points are written relative to it, and the
    // shift appears in them the other way round.
    gltf.Node(1).translation = {5, 0, 0};
    tinygltf::Node& joint = gltf.Node(gltf.AddNode("joint"));
    joint.translation = {0, 1, 0};
    joint.scale = {100, 100, 100};
    gltf.AddSkin(1, {2});
    tinygltf::Primitive& part = model.meshes[0].primitives[0];
    // The shape key adds the positions to themselves, and its weight of 0.5 makes every point one
    // and a half times as far out.
    part.targets = {{{"POSITION", part.attributes["POSITION"]}}};
    model.meshes[0].weights = {0.5};
    const auto file = ModelFile::Read(gltf.Save("bent.glb"));
    // The second corner goes from 2 to 3 by the key and to 300 by the joint's scale, which is -300
    // here. The node stands at -5, so 5 is added: -295. The third one's height is 3 * 1.5 * 100 +
    // 1 = 451.
    EXPECT_EQ(file->meshes[0].mesh->Positions(), (std::vector<Vector3>{{5, 1, 0}, {-295, 1, 0}, {5, 451, 0}}));

    // This node shows the same mesh without a skin. One mesh cannot hold both the bent and the
    // plain points, so the file is refused and both nodes are named.
    gltf.AddNode("stiff", -1, 0);
    EXPECT_THAT(FaultOf(gltf.Save("two shapes.glb")), HasSubstr("\"leaf\" and \"stiff\" give one mesh two shapes"));
}

// Two cubes, one above the other, each on a joint of its own. Node and joints may be mirrored.
TEST(ModelFile, ASkinnedMeshShowsItsOutside) {
    const auto lifted = [](float y) { return Mesh::Part{Mesh::Cube(), glm::translate(Matrix4(1), {0, y, 0})}; };
    const auto cubes = Mesh::Combine({lifted(2), lifted(-2)});
    enum class Stored { Plain, WithoutNormals, InsideOut };
    for (const Stored stored : {Stored::Plain, Stored::WithoutNormals, Stored::InsideOut})
        for (const auto& [node, upper, lower] :
             {std::array{1, 1, 1}, {1, 1, -1}, {1, -1, -1}, {-1, 1, 1}, {-1, 1, -1}, {-1, -1, -1}}) {
            SCOPED_TRACE(testing::Message() << int(stored) << ": " << node << ", " << upper << ", " << lower);
            Mesh mesh = *cubes;
            std::vector<unsigned> triangles = mesh.Triangles();
            // Reversing the whole list also reverses the corners within each triangle, so the
            // winding now contradicts the normals that are stored with it.
            if (stored == Stored::InsideOut) std::ranges::reverse(triangles);
            if (stored == Stored::WithoutNormals) mesh.SetNormals({});
            mesh.SetTriangles(triangles);
            GltfFile gltf;
            gltf.AddNode("cubes", -1, gltf.AddMesh(mesh, -1));
            gltf.AddSkin(0, {gltf.AddNode("upper"), gltf.AddNode("lower")});
            // The nodes were added in this order: 0 is the mesh, 1 the upper joint and 2 the lower
            // one. A scale of -1 along x mirrors.
            for (int i = 0; const int side : {node, upper, lower}) gltf.Node(i++).scale = {double(side), 1, 1};

            const auto read = ModelFile::Read(gltf.Save("skinned.glb"))->meshes[0].mesh;
            const std::vector<Vector3>& points = read->Positions();
            const std::vector<unsigned> faces = read->Triangles();
            for (std::size_t i = 0; i < faces.size(); i += 3) {
                const Vector3 a = points[faces[i]], b = points[faces[i + 1]], c = points[faces[i + 2]];
                // The cubes are centred at heights 2 and -2, so taking that away leaves the
                // direction from a cube's own middle to the corner. Winding and normal must both
                // agree with it.
                const Vector3 outwards = a - Vector3(0, a.y > 0 ? 2 : -2, 0);
                EXPECT_GT(glm::dot(glm::cross(b - a, c - a), outwards), 0) << i;
                EXPECT_GT(glm::dot(read->Normals()[faces[i]], outwards), 0) << i;
            }
        }
}

TEST(ModelFile, LightFallsOnNormalsOfAnyLength) {
    // A normal of length 0 cannot just be divided by its length, yet a direction has to come out
    // for it as well.
    for (const float length : {0.0f, 0.2f, 30.0f}) {
        Mesh cube = *Mesh::Cube();
        std::vector<Vector3> normals = cube.Normals();
        for (Vector3& normal : normals) normal *= length;
        cube.SetNormals(normals);
        GltfFile gltf;
        gltf.AddNode("cube", -1, gltf.AddMesh(cube, -1));
        const auto file = ModelFile::Read(gltf.Save("normals.glb"));
        for (const Vector3 normal : file->meshes[0].mesh->Normals())
            EXPECT_NEAR(glm::length(normal), 1, 1e-5f) << length;
    }
}

TEST(ModelFile, APictureOfLightAloneIsTheColour) {
    GltfFile gltf;
    // The base colour is black and the picture is given as emission at full strength, so without
    // special care the model would glow and take no shading. The picture is to move over to the
    // colour, with white as its factor, and the emission is to go out.
    const int material = gltf.AddMaterial("photographed", Black);
    gltf.AddNode("skull", -1, gltf.AddMesh(*Mesh::Cube(), material));
    gltf.model.images.emplace_back().uri = "skull.png";
    gltf.model.textures.emplace_back().source = 0;
    gltf.model.materials[0].emissiveFactor = {1, 1, 1};
    gltf.model.materials[0].emissiveTexture.index = 0;
    const auto file = ModelFile::Read(gltf.Save("light.glb"));
    EXPECT_EQ(file->materials[0].colorTexture.picture, 0);
    EXPECT_EQ(file->materials[0].color.To32(), White.To32());
    EXPECT_EQ(file->materials[0].emission.To32(), Black.To32());
}

TEST(ModelFile, ReadingEndsWhenNobodyWaitsAnyMore) {
    ModelFile::Reading reading;
    const Path file = OneTriangle().Save("triangle.glb");
    EXPECT_TRUE(ModelFile::Read(file, &reading));
    EXPECT_FLOAT_EQ(reading.progress, 1);
    // The flag is set before the second reading begins. It ends in an exception, so a caller never
    // takes a half-read model for a whole one.
    reading.isUnwanted = true;
    EXPECT_THROW(ModelFile::Read(file, &reading), std::runtime_error);
}

// A point that the file places somewhere lies at the same place with x turned round.
TEST(ModelFile, TurnsPosesIntoTheProgramsSpace) {
    const Quaternion rotation = glm::normalize(Quaternion(0.4f, 0.1f, -0.7f, 0.3f));
    const Vector3 position(1, 2, 3), scale(2, 3, 0.5f);
    const Matrix4 inFile = glm::scale(glm::translate(Matrix4(1), position) * glm::mat4_cast(rotation), scale);
    // Mirrored on both sides, a pose takes a point of the program's space into the file's, moves
    // it there and brings it back.
    const Matrix4 mirror = glm::scale(Matrix4(1), {-1, 1, 1});

    GltfFile gltf;
    tinygltf::Node& parts = gltf.Node(gltf.AddNode("in parts"));
    parts.translation = {position.x, position.y, position.z};
    parts.rotation = {rotation.x, rotation.y, rotation.z, rotation.w};
    parts.scale = {scale.x, scale.y, scale.z};
    // In these units the scales are 0.002, 0.003 and 0.0005, with a determinant of about 3e-9:
    // very small, but not to be mistaken for a flat matrix.
    const Matrix4 inMillimetres = glm::scale(inFile, Vector3(0.001f));
    // The second matrix mirrors within itself, so taking it apart has to yield a negative scale.
    // Its own mirror cancels the right-hand one, which leaves mirror * inFile.
    for (const Matrix4& matrix : {inFile, inFile * mirror, inMillimetres})
        gltf.Node(gltf.AddNode("as a matrix")).matrix.assign(&matrix[0][0], &matrix[0][0] + 16);

    const auto file = ModelFile::Read(gltf.Save("poses.glb"));
    const std::vector<Matrix4> expected{mirror * inFile * mirror, mirror * inFile * mirror, mirror * inFile,
                                        mirror * inMillimetres * mirror};
    for (std::size_t node = 0; node < expected.size(); ++node)
        for (int column = 0; column < 4; ++column)
            EXPECT_LT(glm::distance(PoseOf(file->nodes[node])[column], expected[node][column]), 1e-5f) << node;
}

TEST(ModelFile, KeepsNamesOrderAndExtras) {
    GltfFile gltf;
    const int body = gltf.AddNode("body");
    const int arm = gltf.AddNode("arm", body, -1, {{"tag", Value(std::string("Model"))}, {"layer", Value(9)}});
    gltf.AddNode("arm", body, -1, {{"active", Value(false)}, {"notDrawn", Value(true)}, {"notHit", Value(1)}});
    // The hand is added last but read before the second arm: nodes come out depth first, a parent
    // before its children, and parents are given as indices into that new order. Two nodes may
    // share a name.
    gltf.AddNode("hand", arm);

    const auto file = ModelFile::Read(gltf.Save("names.glb"));
    std::vector<std::pair<std::string, int>> tree;
    for (const ModelFile::NodeData& node : file->nodes) tree.emplace_back(node.name, node.parent);
    EXPECT_EQ(tree, (std::vector<std::pair<std::string, int>>{{"body", -1}, {"arm", 0}, {"hand", 1}, {"arm", 0}}));
    EXPECT_EQ(file->nodes[1].tag, "Model");
    EXPECT_EQ(file->nodes[1].layer, 9);
    // What the extras leave out counts as active, drawn and hit.
    EXPECT_TRUE(file->nodes[1].isActive && file->nodes[1].isDrawn && file->nodes[1].isHit);
    // notHit was given as the number 1, which is taken as true just as the word is.
    EXPECT_FALSE(file->nodes[3].isActive || file->nodes[3].isDrawn || file->nodes[3].isHit);
}

TEST(ModelFile, NamesHaveTheirAccentsAsTheyAreTyped) {
    GltfFile gltf = OneTriangle();
    // Here the u is followed by a combining mark of its own; the name read has the single letter
    // instead, so that a name typed on a keyboard matches it.
    gltf.AddNode("Mu\xCC\x88ller");  // as a scanner's computer has stored it
    EXPECT_EQ(ModelFile::Read(gltf.Save("accents.glb"))->nodes.back().name, "M\xC3\xBCller");
}

TEST(ModelFile, NamesTheFault) {
    // Each entry pairs a part of the expected message with a change that spoils an otherwise good
    // triangle, so the message can come from nothing else.
    const std::vector<std::pair<std::string, std::function<void(GltfFile&)>>> faults{
        {"claims 2000000000 elements", [](GltfFile& f) { f.model.accessors[1].count = 2000000000; }},
        {"mesh \"cut\"",
         [](GltfFile& f) {
             // The mesh has three points, so index 9 points past them.
             f.AddMesh("cut", 0, corners, {}, {0, 1, 9});
         }},
        {"mesh \"triangle\"", [](GltfFile& f) { f.model.meshes[0].primitives[0].attributes.erase("POSITION"); }},
        {"material that is not there", [](GltfFile& f) { f.model.meshes[0].primitives[0].material = 5; }},
        {"\"leaf\" hangs on two others", [](GltfFile& f) { f.model.scenes[0].nodes.push_back(1); }},
        {"node \"leaf\": \"layer\"",
         [](GltfFile& f) {
             f.Node(1).extras = Value(Value::Object{{"layer", Value(32)}});
         }},
        {"nodes hang on one another too deeply",
         [](GltfFile& f) {
             // In the file these nodes stand side by side in one list, and the depth arises as
             // each names the next as its child. The last case differs: there the text itself is
             // nested.
             for (int i = 0, last = 1; i < 1000; ++i) last = f.AddNode("deeper", last);
         }},
        {"it is nested too deeply",
         [](GltfFile& f) {
             Value deep(1);
             for (int i = 0; i < 1000; ++i) deep = Value(Value::Array{deep});
             f.Node(1).extras = Value(Value::Object{{"deep", deep}});
         }},
    };
    for (const auto& [message, spoil] : faults) {
        GltfFile gltf = OneTriangle();
        spoil(gltf);
        // The message has to name the file besides the fault, since a user may have several.
        EXPECT_THAT(FaultOf(gltf.Save("faulty.glb")), AllOf(HasSubstr("faulty.glb"), HasSubstr(message)));
    }
}

TEST(ModelFile, CutFilesAreFaulty) {
    const Path file = OneTriangle().Save("whole.glb");
    const Bytes whole = Files::ReadBytes(file);
    // Starts with an empty file and stops short of the whole one, so a cut may fall into the
    // header, the text or the buffer.
    for (std::size_t length = 0; length < whole.size(); length += 7) {
        const Path cut = file.parent_path() / "cut.glb";
        Files::Write(cut, std::span(whole.data(), length));
        EXPECT_NE(FaultOf(cut), "") << length << " of " << whole.size();
    }
}

TEST(ModelFile, ReadsBuffersOfItsOwnFolderOnly) {
    GltfFile gltf = OneTriangle();
    // Saving a file that is not used otherwise is a way to get the folder that GltfFile writes to.
    const Path folder = gltf.Save("unused.glb").parent_path();
    const auto fileWithBuffer = [&](const std::string& name) {
        const std::string text = R"({"asset": {"version": "2.0"}, "scenes": [{"nodes": [0]}], "nodes": [{"name": "x"}],
                                     "buffers": [{"byteLength": 4, "uri": ")" +
                                 name + R"("}]})";
        Files::Write(folder / "beside.gltf", text);
        return folder / "beside.gltf";
    };
    Files::Write(folder / "own.bin", "1234");
    // It exists and has the right length, so nothing but its place can be the reason for refusing
    // it.
    Files::Write(folder.parent_path() / "foreign.bin", "1234");
    EXPECT_EQ(FaultOf(fileWithBuffer("own.bin")), "");
    EXPECT_NE(FaultOf(fileWithBuffer("../foreign.bin")), "");
}

TEST(ModelFile, APictureWithinTheTextIsReadWhateverItCallsItself) {
    const Path file = OneTriangle().Save("unused.glb").parent_path() / "within.gltf";
    // The type is given as image/jpg, while the registered name is image/jpeg. The picture must be
    // read all the same, without a note.
    Files::Write(file, R"({"asset": {"version": "2.0"}, "scenes": [{"nodes": [0]}], "nodes": [{"name": "x"}],
        "images": [{"uri": "data:image/jpg;base64,iVBORw0KGgoAAAANSUhEUgAAAAMAAAABCAAAAAA+i0toAAAADElEQVR42mMQUDAAAACkAGEKm67eAAAAAElFTkSuQmCC"}]})");
    const auto model = ModelFile::Read(file);
    EXPECT_EQ(model->pictures.at(0).image.Width(), 3);
    EXPECT_TRUE(model->notes.empty());
}

TEST(ModelFile, ItsMeshesAreResources) {
    const std::vector<Path> folders = Resources::Folders();
    // Two steps up from the saved file is the folder that holds models, so the resource's name
    // consists of that folder, the file without its ending and the node.
    Resources::SetFolders({OneTriangle().Save("triangle.glb").parent_path().parent_path()});
    const auto mesh = Resources::Load<Mesh>("models/triangle/leaf");
    ASSERT_TRUE(mesh);
    EXPECT_EQ(mesh->TriangleCount(), 1);
    EXPECT_EQ(Resources::Load<Mesh>("models/triangle/leaf"), mesh);
    // The root is a node without a mesh, so there is nothing to load under its name.
    EXPECT_FALSE(Resources::Load<Mesh>("models/triangle/root"));
    // The ready shapes are found by their bare names and are the same objects that Mesh hands out.
    EXPECT_EQ(Resources::Load<Mesh>("Cube"), Mesh::Cube());
    Resources::SetFolders(folders);
}
