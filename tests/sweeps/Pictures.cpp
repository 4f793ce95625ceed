// Not tests: "./atlas pictures" runs these to take the pictures of the tutorial, of the styles and of the documents.
#include <cstdio>
#include <numeric>

#include <jpeglib.h>

#include "body/filters/BodySystemLayersHelper.h"
#include "body/looks/ModelObjectMaterialSetter.h"
#include "engine/render/Camera.h"
#include "engine/render/Image.h"
#include "support/InfoPages.h"
#include "support/Menus.h"

using namespace atlas;
using namespace engine;
using enum BodySystemsType;

namespace {

// Brings the app into chosen views and writes what the screen shows as JPEG files into the source
// folder. Show, See and Face choose layers, camera and turn; Look waits until the screen is at
// rest and returns it as an image; Take scales that for the tutorial, and WriteJpeg encodes it in
// memory before it is written. Every picture test calls Open first. Because of the DISABLED_ in
// their names, GoogleTest skips them unless it is told to run disabled tests too.
void WriteJpeg(const Image& image, const Path& file) {
    constexpr int Quality = 85;
    jpeg_compress_struct jpeg;
    jpeg_error_mgr errors;
    // libjpeg wants its error handler before the compressor is created. The standard one ends the
    // program on a fatal error, so no return values are checked below.
    jpeg.err = jpeg_std_error(&errors);
    jpeg_create_compress(&jpeg);
    unsigned char* bytes = nullptr;
    unsigned long count = 0;
    // With a null buffer libjpeg allocates one itself and may replace it as it grows. The pointer
    // and the count are valid only after jpeg_finish_compress, and the buffer is ours to free.
    jpeg_mem_dest(&jpeg, &bytes, &count);
    jpeg.image_width = static_cast<JDIMENSION>(image.Width());
    jpeg.image_height = static_cast<JDIMENSION>(image.Height());
    jpeg.input_components = 3;
    jpeg.in_color_space = JCS_RGB;
    // Reads the colour space, which therefore has to be set before. It also overwrites quality and
    // sampling, so those come after it.
    jpeg_set_defaults(&jpeg);
    jpeg_set_quality(&jpeg, Quality, TRUE);
    // One sample of brightness for each sample of colour; by default the colours would be stored
    // at half the width and height.
    jpeg.comp_info[0].h_samp_factor = jpeg.comp_info[0].v_samp_factor = 1;  // coloured letters stay sharp
    jpeg.optimize_coding = TRUE;
    jpeg_start_compress(&jpeg, TRUE);
    Bytes pixels = image.ToBytes(PixelOrder::RGB);
    // The image has its bottom row first, while a JPEG begins at the top, so the rows are written
    // from the last to the first. At 1024 by 640 the first one written starts at byte 3 * 1024 *
    // 639 = 1963008.
    for (int y = image.Height() - 1; y >= 0; --y) {
        JSAMPROW row = pixels.data() + std::ptrdiff_t{3} * image.Width() * y;
        jpeg_write_scanlines(&jpeg, &row, 1);
    }
    jpeg_finish_compress(&jpeg);
    Files::Write(file, Bytes(bytes, bytes + count));
    jpeg_destroy_compress(&jpeg);
    // Destroying the compressor does not release the buffer that jpeg_mem_dest allocated.
    std::free(bytes);
}

struct Pictures : WithInfoPanel {
    static std::string Layout() { return IsPhone() ? "-phone" : "-tablet"; }
    // With the mouse out of the way, and after the notices have gone.
    static Image Look() {
        Input::Feed(InputEvent::Mouse(Kind::Move, {1, 1}));
        for (int i = 0; i < 30; ++i) Settle();  // previews come one after the other
        // The picture goes through a file that is overwritten on each call, so it has to be loaded
        // before the next Look.
        Picture("look");
        return Image::Load(BuildFolder() / "pictures" / ("look" + Layout() + ".png"));
    }
    static void Take(const std::string& name) {
        const Image screen = Look();
        const glm::ivec2 size = IsPhone() ? glm::ivec2(480, 1040) : glm::ivec2(1024, 640);
        WriteJpeg(screen.ResizedBilinear(size.x, size.y),
                  SourceFolder() / "assets/pictures/tutorial" / (name + Layout() + ".jpg"));
        const std::filesystem::path ofDocuments = SourceFolder() / "docs/pictures" / (name + ".jpg");
        // A picture of the documents is only ever replaced, at full size and from the tablet
        // layout; a new one needs a file of that name first.
        if (!IsPhone() && exists(ofDocuments)) WriteJpeg(screen, ofDocuments);  // they show only some of them
    }
    // Shows the levels from 1 up to the given number, cut to what the system has: 1 gives {1}, the
    // default of 99 gives all of them, and 0 gives an empty list, which Body uses for systems it
    // does not want.
    static void Show(BodySystemsType system, int layers = 99) {
        std::vector<int> levels(
            static_cast<std::size_t>(std::min(layers, BodySystemLayersHelper::NumberOfLevels(system))));
        std::iota(levels.begin(), levels.end(), 1);
        BodySystemLayersHelper::ShowLayers(system, levels);
        Settle();
    }
    // Brings the camera before this place, so far away that it sees so many centimetres from top to bottom.
    static void See(Vector2 middle, float height) {
        engine::Camera& camera = *GlobalState::MainCamera();
        // HalfHeight(1) is half of what is seen at distance 1, and it grows evenly with the
        // distance. If it were 0.5, a height of 100 would need 50 / 0.5 = 100.
        camera.GetNode()->SetPosition({middle.x, middle.y, height / 2 / camera.HalfHeight(1)});
        Settle();
    }
    // Turns the body, too. Phones show more above and below.
    static void Face(float degrees, float middle, float height) {
        BodyModelManager::Instance().BodyModelNode()->Rotate({0, degrees, 0});
        // On phones a height of 100 becomes 125, which moves the camera further away.
        See({0, middle}, height * (IsPhone() ? 1.25f : 1));
    }
};
ON_BOTH_LAYOUTS(Pictures);

}  // namespace

TEST_P(Pictures, DISABLED_Welcome) {
    Open();
    for (const auto system : {Arterial, Venous, Respiratory, Digestive}) Show(system);
    Show(Urogenital, 1);
    Face(-15, 125, 107);
    Take("welcome");
}

TEST_P(Pictures, DISABLED_StartAndTurn) {
    Open();
    Take("start");
    Face(35, 142, 68);
    Take("turn");
}

TEST_P(Pictures, DISABLED_LayersAndInfo) {
    Open();
    Key(Key::Digit3);
    // One press for each level the muscles have, so the number follows the data.
    for (int layer = 0; layer < BodySystemLayersHelper::NumberOfLevels(Muscular); ++layer) Key(Key::Plus);
    Face(15, 125, 112);
    Take("layers");
    Choose("m. pectoralis major");
    if (IsPhone()) OpenPage(InfoPanelContentType::Brief);
    if (IsPhone()) Face(0, 105, 102);
    Take("info");
}

TEST_P(Pictures, DISABLED_Parts) {
    Open();
    Choose(IsPhone() ? "mandibula" : "scapula");
    PressTab(IsPhone() ? "Kinds/Parts" : "Landmarks");
    Take("parts");
}

TEST_P(Pictures, DISABLED_Search) {
    Open();
    Menus::Choose("Search");
    Type("femor");
    Take("search");
}

TEST_P(Pictures, DISABLED_Learning) {
    Open();
    Choose("m. rectus femoris");
    Menus::Choose("Learning");
    Take("learning");
}

TEST_P(Pictures, DISABLED_Labels) {
    Open();
    Menus::Choose("Labels");
    float hue = 0;
    for (const char* id : {"mandibula", "os frontale", "maxilla", "os parietale", "os zygomaticum", "os nasale"}) {
        // The hue grows by a sixth before each use, which spreads the six bones evenly round the
        // circle of colours.
        const Color color = Color::FromHSV(hue += 1.0f / 6, 0.4f, 0.95f);
        Structure(id)->SetColorizedColor(ModelObjectMaterialSetter::Instance(), color);
    }
    Face(0, 162, 44);
    // Replaces only the place of the camera that Face has just set; the turn of the body stays.
    if (IsPhone()) See({7, 156}, 72);
    Key(Key::B);  // plain labels, which have lines
    Press("LabelTool/Head/Actions/Coloured");
    Press("LabelTool/Head/Actions/Arrange");
    Take("labels");
}

TEST_P(Pictures, DISABLED_EPosters) {
    Open();
    Menus::Choose("EPosters");
    Take("eposters");
}

TEST_P(Pictures, DISABLED_Body) {
    if (IsPhone()) return;
    constexpr int Width = 290, Height = 720;
    const std::vector<std::vector<BodySystemsType>> bodies = {{Integumentary},
                                                              {Skeletal, Connective, Muscular},
                                                              {Arterial, Venous, Nervous, CNS},
                                                              {Skeletal, Respiratory, Digestive, Urogenital},
                                                              {Skeletal}};
    Open();
    // Five bodies side by side, 290 pixels each, make a picture of 1450 by 720.
    Image all(Width * static_cast<int>(bodies.size()), Height);
    for (int left = 0; const auto& systems : bodies) {
        // Goes through every system that any of the bodies uses, also to switch it off, so nothing
        // of the body before remains.
        for (const auto system : {Skeletal, Connective, Muscular, Arterial, Venous, Nervous, CNS, Respiratory,
                                  Digestive, Urogenital, Integumentary})
            Show(system, std::ranges::count(systems, system) > 0 ? 99 : 0);
        Face(0, 87, 212);
        // Cuts a strip around x = 640, from 495 up to 785, so the body has to stand in the middle
        // of the screen.
        const Image body = Look().Crop(640 - Width / 2, 40, Width, Height);
        for (int y = 0; y < Height; ++y)
            for (int x = 0; x < Width; ++x) all.At(left + x, y) = body.At(x, y);
        left += Width;
    }
    WriteJpeg(all, SourceFolder() / "docs/pictures/body.jpg");
}

TEST_P(Pictures, DISABLED_Styles) {
    if (IsPhone()) return;  // both layouts have the same tiles
    Open();
    Face(25, 163, 40);
    Menus::Choose("Styles");
    for (const Node* tile : NodeAt("StyleTool/Tiles").Children()) {
        Press(tile);
        // 528 by 480 is exactly three times 176 by 160, so the tile is scaled without distortion.
        // The file takes the name of the tile.
        WriteJpeg(Look().Crop(376, 160, 528, 480).ResizedBilinear(176, 160),
                  SourceFolder() / "assets/pictures/styles" / (tile->Name() + ".jpg"));
    }
}
