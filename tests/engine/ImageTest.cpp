/*
 * Checks decoding, encoding, resizing and cropping of images. The PNG and JPEG input is written in
 * memory by libpng and libjpeg themselves, so that formats which the engine's own encoder is not
 * asked for here can be read as well. Decoded pixels are then compared with known colours, exactly
 * for PNG and within a small margin for JPEG, and damaged or oversized files must end in an
 * exception.
 */
#include "engine/render/Image.h"

#include <cstdio>
#include <random>

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <jpeglib.h>
#include <png.h>

using namespace engine;

namespace {

Image RandomImage(int width, int height) {
    // The fixed seed gives the same pixels on each run, so a failure can be repeated.
    std::mt19937 random(7);
    Image image(width, height);
    for (Color32& pixel : image.Pixels()) {
        const auto bits = random();
        pixel = {std::uint8_t(bits), std::uint8_t(bits >> 8), std::uint8_t(bits >> 16), std::uint8_t(bits >> 24)};
    }
    return image;
}

// The row is packed as the format stores it, and left and right are the pixels expected after
// decoding. At one bit per pixel both fit into a single byte.
struct PngKind {
    const char* name;
    int colorType;
    int depth;
    Bytes row;  // two pixels
    Color32 left, right;
    bool hasClearColor = false;  // the first colour
    int interlace = PNG_INTERLACE_NONE;
};

// Without a row only the header is written.
Bytes WritePng(const PngKind& kind, int width, int height) {
    Bytes file;
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png_create_info_struct(png);
    png_set_write_fn(
        png, &file,
        [](png_structp writer, png_bytep data, std::size_t size) {
            auto* target = static_cast<Bytes*>(png_get_io_ptr(writer));
            target->insert(target->end(), data, data + size);
        },
        nullptr);
    png_set_IHDR(png, info, png_uint_32(width), png_uint_32(height), kind.depth, kind.colorType, kind.interlace, 0, 0);
    png_color palette[] = {{10, 20, 30}, {40, 50, 60}};
    if (kind.colorType == PNG_COLOR_TYPE_PALETTE) png_set_PLTE(png, info, palette, 2);
    png_byte alpha[] = {0};
    // The fields are palette index, red, green, blue and grey, so one value marks the first colour
    // of both the RGB and the grey rows. A palette image uses the alpha array instead: its first
    // entry becomes clear and the second stays opaque.
    png_color_16 clear{0, 10, 20, 30, 100};
    if (kind.hasClearColor) png_set_tRNS(png, info, alpha, 1, &clear);
    png_write_info(png, info);
    if (!kind.row.empty()) {
        // There is a single row pointer, so an image with pixels must be one row high.
        png_bytep rows[] = {const_cast<png_bytep>(kind.row.data())};
        png_write_image(png, rows);
        png_write_end(png, info);
    }
    png_destroy_write_struct(&png, &info);
    return file;
}

Bytes WriteJpeg(J_COLOR_SPACE space, int channels, Bytes pixel, int side = 16) {
    jpeg_compress_struct jpeg{};
    jpeg_error_mgr errors{};
    jpeg.err = jpeg_std_error(&errors);
    jpeg_create_compress(&jpeg);
    unsigned char* data = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&jpeg, &data, &size);
    jpeg.image_width = jpeg.image_height = JDIMENSION(side);
    jpeg.input_components = channels;
    jpeg.in_color_space = space;
    // Has to follow the input colour space, because libjpeg derives the colour space of the file
    // from it.
    jpeg_set_defaults(&jpeg);
    jpeg_set_quality(&jpeg, 100, TRUE);
    jpeg_start_compress(&jpeg, TRUE);
    Bytes row;
    // The whole image has one colour, so compression blurs no edges and any pixel can be compared.
    for (int x = 0; x < side; ++x) row.insert(row.end(), pixel.begin(), pixel.end());
    JSAMPROW line = row.data();
    for (int y = 0; y < side; ++y) jpeg_write_scanlines(&jpeg, &line, 1);
    jpeg_finish_compress(&jpeg);
    jpeg_destroy_compress(&jpeg);
    // The size is final only after jpeg_finish_compress. The buffer was allocated by jpeg_mem_dest
    // and belongs to the caller, so it is copied and then freed.
    Bytes file(data, data + size);
    std::free(data);
    return file;
}

void ExpectNear(Color32 actual, Color32 expected) {
    EXPECT_NEAR(actual.r, expected.r, 3);
    EXPECT_NEAR(actual.g, expected.g, 3);
    EXPECT_NEAR(actual.b, expected.b, 3);
    // JPEG has no alpha, so the decoder must fill in exactly 255, without a margin.
    EXPECT_EQ(actual.a, 255);
}

}  // namespace

TEST(Image, RandomPixelsSurvivePng) {
    const Image image = RandomImage(37, 21);
    EXPECT_EQ(Image::Decode(image.EncodePng()), image);

    Image solid = image;
    for (Color32& pixel : solid.Pixels()) pixel.a = 255;
    // Without alpha the colours must stay as they are, even where a pixel was fully transparent.
    EXPECT_EQ(Image::Decode(image.EncodePng(false)), solid);
}

TEST(Image, ReadsEveryKindOfPng) {
    // In the one-bit row 0x40 the highest bits are 0 and 1, which gives black and then white. The
    // 16-bit row repeats each byte, so a sample such as 0x0101 becomes 1 at 8 bits. Clear pixels
    // keep their colour and lose only their alpha.
    const std::vector<PngKind> kinds = {
        {"interlaced",
         PNG_COLOR_TYPE_GRAY,
         8,
         {100, 7},
         {100, 100, 100, 255},
         {7, 7, 7, 255},
         false,
         PNG_INTERLACE_ADAM7},
        {"grey", PNG_COLOR_TYPE_GRAY, 8, {100, 7}, {100, 100, 100, 255}, {7, 7, 7, 255}},
        {"grey, one bit", PNG_COLOR_TYPE_GRAY, 1, {0x40}, {0, 0, 0, 255}, {255, 255, 255, 255}},
        {"grey with a clear value", PNG_COLOR_TYPE_GRAY, 8, {100, 7}, {100, 100, 100, 0}, {7, 7, 7, 255}, true},
        {"grey with alpha", PNG_COLOR_TYPE_GRAY_ALPHA, 8, {9, 8, 7, 6}, {9, 9, 9, 8}, {7, 7, 7, 6}},
        {"palette", PNG_COLOR_TYPE_PALETTE, 8, {0, 1}, {10, 20, 30, 0}, {40, 50, 60, 255}, true},
        {"RGB with a clear colour",
         PNG_COLOR_TYPE_RGB,
         8,
         {10, 20, 30, 1, 2, 3},
         {10, 20, 30, 0},
         {1, 2, 3, 255},
         true},
        {"RGB, 16 bits", PNG_COLOR_TYPE_RGB, 16, {1, 1, 2, 2, 3, 3, 9, 9, 8, 8, 7, 7}, {1, 2, 3, 255}, {9, 8, 7, 255}},
    };
    for (const PngKind& kind : kinds)
        EXPECT_EQ(Image::Decode(WritePng(kind, 2, 1)).Pixels(), (std::vector{kind.left, kind.right})) << kind.name;
}

// In the CMYK case each colour is multiplied by black over 255: 255 * 128 / 255 = 128, 128 * 128 /
// 255 = 64 and 64 * 128 / 255 = 32.
TEST(Image, ReadsEveryKindOfJpeg) {
    ExpectNear(Image::Decode(WriteJpeg(JCS_RGB, 3, {200, 100, 50})).At(3, 3), {200, 100, 50});
    ExpectNear(Image::Decode(WriteJpeg(JCS_GRAYSCALE, 1, {77})).At(3, 3), {77, 77, 77});
    // Written with the Adobe mark, so the values are the light that is left: cyan, magenta and yellow times black.
    ExpectNear(Image::Decode(WriteJpeg(JCS_CMYK, 4, {255, 128, 64, 128})).At(3, 3), {128, 64, 32});
}

TEST(Image, CutFilesGiveAMessage) {
    for (const Bytes& whole : {RandomImage(9, 9).EncodePng(), WriteJpeg(JCS_RGB, 3, {200, 100, 50}, 24)})
        for (std::size_t length = 0; length < whole.size(); ++length)
            EXPECT_THROW(Image::Decode({whole.data(), length}), std::runtime_error) << length << " of " << whole.size();
}

TEST(Image, ClaimedSizesAreNotBelieved) {
    const PngKind empty{"", PNG_COLOR_TYPE_RGBA, 8, {}, {}, {}};
    // At four bytes per pixel this would be 14.4 billion bytes, and the next one about a billion.
    // A failed allocation would not satisfy the check, since std::bad_alloc is no
    // std::runtime_error.
    EXPECT_THROW(Image::Decode(WritePng(empty, 60000, 60000)), std::runtime_error);
    EXPECT_THROW(Image::Decode(WritePng(empty, 16000, 16000)), std::runtime_error);

    for (const std::uint8_t highByte : {0xEA, 0x3E}) {  // about 60,000 and 16,000
        Bytes jpeg = WriteJpeg(JCS_RGB, 3, {1, 2, 3});
        const std::array<std::uint8_t, 2> startOfFrame{0xFF, 0xC0};
        const auto frame = std::ranges::search(jpeg, startOfFrame).begin();
        // After the two marker bytes come two of length and one of precision, then height and
        // width with the high byte first. The low bytes still hold 16, so 0xEA gives 59920 and
        // 0x3E gives 15888.
        frame[5] = frame[7] = highByte;
        EXPECT_THROW(Image::Decode(jpeg), std::runtime_error);
    }
}

TEST(Image, Resizes) {
    const Image ramp(4, 1, {{0, 0, 0, 255}, {40, 0, 0, 255}, {80, 0, 0, 255}, {120, 0, 0, 255}});
    const auto reds = [](const Image& image) {
        std::vector<int> values;
        for (const Color32 pixel : image.Pixels()) values.push_back(pixel.r);
        return values;
    };
    using testing::ElementsAre;
    // The centre of each target pixel picks the source: (i + 0.5) * 4 / 3 is 0.67, 2 and 3.33, so
    // pixels 0, 2 and 3 are taken.
    EXPECT_THAT(reds(ramp.ResizedNearest(3, 1)), ElementsAre(0, 80, 120));
    EXPECT_THAT(reds(ramp.ResizedNearest(8, 1)), ElementsAre(0, 0, 40, 40, 80, 80, 120, 120));
    EXPECT_THAT(reds(ramp.ResizedBilinear(2, 1)), ElementsAre(20, 100));
    // The centres fall at -0.25, 0.25, 0.75 and so on. The outer ones are held at the edge, which
    // gives 0 and 120, while 0.25 lies a quarter of the way from 0 to 40 and gives 10.
    EXPECT_THAT(reds(ramp.ResizedBilinear(8, 1)), ElementsAre(0, 10, 30, 50, 70, 90, 110, 120));
    EXPECT_THAT(reds(ramp.ResizedBilinear(1, 1)), ElementsAre(60));
}

TEST(Image, CropsFromTheLowerLeft) {
    const Image image = RandomImage(5, 4);
    const Image part = image.Crop(1, 2, 3, 2);
    EXPECT_EQ(part.At(0, 0), image.At(1, 2));
    // The last pixel of the part is (1 + 2, 2 + 1) in the source, its top row.
    EXPECT_EQ(part.At(2, 1), image.At(3, 3));
    // Columns 3 to 5 would be needed, but the last one is 4; a crop is refused and not shortened.
    EXPECT_THROW(image.Crop(3, 0, 3, 1), std::invalid_argument);
}
