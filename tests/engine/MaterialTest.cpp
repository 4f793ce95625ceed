/*
 * Checks what materials and textures answer when asked for their values, and how they are read
 * from files. The fixture puts DataFolder() at the front of the resource folders and takes it out
 * again at the end, so a test can write look/bone.material and then load it as look/bone. Where a
 * test needs a faulty or changed file, it writes that first and then looks at what was loaded and
 * logged.
 */
#include "engine/render/Material.h"

#include <gmock/gmock.h>

#include "engine/io/Resources.h"
#include "engine/render/Texture.h"
#include "support/TestWorld.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct MaterialTest : TestWorld {
    MaterialTest() {
        Files::MakeFolder(DataFolder() / "look");
        Files::Write(DataFolder() / "look/folder.texture", R"({"content": "Data"})");
        Files::Write(DataFolder() / "look/bone.png", Image(4, 2, {10, 20, 30, 255}).EncodePng());
        // The list of folders outlasts a test, so it is kept as it was found; without putting it
        // back, later tests would go on searching this folder.
        _folders = Resources::Folders();
        auto folders = _folders;
        folders.insert(folders.begin(), DataFolder());
        Resources::SetFolders(folders);
    }
    ~MaterialTest() override { Resources::SetFolders(_folders); }

    void Write(std::string_view text) const { Files::Write(DataFolder() / "look/bone.material", text); }

private:
    std::vector<Path> _folders;
};

}  // namespace

TEST_F(MaterialTest, ValuesReadAsTheShadersUntilTheyAreSet) {
    Material material("Regions");
    // A value counts as present because the shader declares it: the texture is there by name
    // although it is still null.
    EXPECT_TRUE(material.Has("_RegionsTex"));
    EXPECT_FALSE(material.Has("_Cutoff"));
    EXPECT_EQ(material.Float("_ShowNonHighlightedRegions"), 1);
    EXPECT_EQ(material.GetTexture("_RegionsTex"), nullptr);
    EXPECT_EQ(material.EffectiveQueue(), 2600);
    material.SetQueue(3000);
    EXPECT_EQ(material.EffectiveQueue(), 3000);

    material.SetColor("_ActiveColorToHighlight", {2, 0.5f, 0, 1});
    EXPECT_EQ(material.GetColor("_ActiveColorToHighlight"), Color(2, 0.5f, 0, 1));
    // Longer lists are cut, not refused: of 300 colours 256 remain.
    material.SetColors("_ShownColors", std::vector<Color>(300, White));
    EXPECT_EQ(material.Colors("_ShownColors").size(), 256u);

    Material::SetGlobalFloat("_CompareColorDelta", 0.05f);
    EXPECT_EQ(material.Float("_CompareColorDelta"), 0.05f);
    material.EnableKeyword("_ANY");
    EXPECT_TRUE(material.Copy()->HasKeyword("_ANY"));
    EXPECT_FALSE(Material("Regions").HasKeyword("_ANY"));
}

TEST_F(MaterialTest, FilesNameShaderValuesTexturesKeywordsAndQueue) {
    // Picture and material share the name look/bone; the type asked for decides between bone.png
    // and bone.material.
    Write(R"({"shader": "Surface", "values": {"_Color": "FF8000", "_Glossiness": 0.25, "_EmissionColor": [2, 0, 0],
              "_MainTex": "look/bone"}, "keywords": ["_EMISSION"], "queue": 2450})");
    const auto material = Resources::Load<Material>("look/bone");
    ASSERT_TRUE(material);
    EXPECT_EQ(material, Resources::Load<Material>("look/bone"));
    EXPECT_EQ(material->Name(), "bone");
    EXPECT_EQ(material->GetColor().ToHex(), "FF8000");
    EXPECT_EQ(material->GetColor("_EmissionColor").r, 2);
    EXPECT_EQ(material->Float("_Glossiness"), 0.25f);
    EXPECT_THAT(material->Keywords(), ElementsAre("_EMISSION"));
    EXPECT_EQ(material->EffectiveQueue(), 2450);

    const auto texture = material->GetTexture();
    EXPECT_EQ(texture, Resources::Load<Texture>("look/bone"));
    EXPECT_EQ(texture->Width(), 4);
    EXPECT_EQ(texture->Options().filter, TextureFilter::Nearest);  // as the folder's settings say
    EXPECT_EQ(texture->PixelAt(1, 1), (Color32{10, 20, 30, 255}));
}

TEST_F(MaterialTest, AFaultyFileSaysWhatIsWrong) {
    // Surface declares no such value, and one unknown name is enough to refuse the whole file.
    Write(R"({"shader": "Surface", "values": {"_Colour": "FF8000"}})");
    EXPECT_EQ(Resources::Load<Material>("look/bone"), nullptr);
    EXPECT_THAT(Logged(LogLevel::Error), ElementsAre(testing::AllOf(HasSubstr("bone.material"), HasSubstr("_Colour"))));
}

TEST_F(MaterialTest, TexturesTakeOnlyWhatFits) {
    Texture texture(Image(4, 4, {1, 1, 1, 1}), {.wrap = TextureWrap::Repeat});
    // The nines cover x and y from 2 to 3. With Repeat, -1 and 7 both come to 3, inside them, and
    // 4 comes to 0, outside.
    texture.SetPixels(Image(2, 2, {9, 9, 9, 9}), 2, 2);
    EXPECT_EQ(texture.Pixel(3, 3), (Color32{9, 9, 9, 9}));
    EXPECT_EQ(texture.Pixel(-1, 7), (Color32{9, 9, 9, 9}));
    EXPECT_EQ(texture.Pixel(4, 0), (Color32{1, 1, 1, 1}));
    EXPECT_THROW(texture.SetPixels(Image(2, 2), 3, 0), std::invalid_argument);
    // Clamp holds x = 9 at 3, while Mirror runs back upwards: y = 4 becomes 3 and y = 7 becomes 0.
    const Texture mirrored(texture.Pixels(), {.wrap = TextureWrap::Clamp, .wrapUpwards = TextureWrap::Mirror});
    EXPECT_EQ(mirrored.Pixel(9, 4), (Color32{9, 9, 9, 9}));
    EXPECT_EQ(mirrored.Pixel(9, 7), (Color32{1, 1, 1, 1}));
}

TEST_F(MaterialTest, AFileMayBeReplacedByASmallerPicture) {
    const Path file = DataFolder() / "picture.png";
    Files::Write(file, Image(64, 64, {1, 2, 3, 255}).EncodePng());
    // The size is taken here but the pixels are read when first asked for, by which time the file
    // holds a picture of another size.
    const Texture texture(file, {}, "picture");
    Files::Write(file, Image(2, 2, {1, 2, 3, 255}).EncodePng());
    EXPECT_EQ(texture.Pixel(63, 63), (Color32{255, 255, 255, 255})) << "a picture that cannot be read leaves no mark";
    EXPECT_EQ(Logged(LogLevel::Error).size(), 1u);
}
