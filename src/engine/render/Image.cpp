/*
 * Decodes PNG and JPEG pictures into RGBA pixels, crops and resizes them, and encodes them as PNG.
 * Read picks a reader by the first bytes of the file; the reader's Decode checks the claimed size
 * against the file's length before it allocates the image. The codecs deliver and take rows from
 * the top down, so their loops run from the highest row to row 0. Errors inside the C libraries
 * become exceptions, and the structs of the codecs are freed by destructors.
 */
#include "engine/render/Image.h"

#include <cstdio>

#include <jerror.h>
#include <jpeglib.h>
#include <png.h>

#include "engine/base/Text.h"

namespace engine {

static_assert(sizeof(Color32) == 4, "pixels are handed to the codecs as bytes");

namespace {

constexpr std::int64_t MaxSide = 16384;

// Widens before it multiplies, so the product is not limited to int. With a row number as `height`
// it also gives the index of that row's first pixel. Zero is allowed and gives an empty picture.
std::size_t Count(int width, int height) {
    if (width < 0 || height < 0) throw std::invalid_argument("A picture cannot have a negative size.");
    return static_cast<std::size_t>(width) * static_cast<std::size_t>(height);
}

// A header can claim any size. It is believed only when the bytes of the file could hold that many pixels.
void CheckClaim(std::int64_t width, std::int64_t height, std::int64_t leastBytes, std::size_t fileSize) {
    // The sides are tested first, which keeps the product that RequireBelievable forms small.
    if (width > MaxSide || height > MaxSide)
        throw std::runtime_error(
            Format("The picture has {0} x {1} pixels; at most {2} x {2} can be read.", width, height, MaxSide));
    Image::RequireBelievable(width, height, static_cast<std::int64_t>(fileSize));
    if (leastBytes > static_cast<std::int64_t>(fileSize))
        throw std::runtime_error(
            Format("The picture claims {0} x {1} pixels, but the file is too short for them.", width, height));
}

// --- PNG ---

// libpng reports an error by calling a function that must not return; an exception leaves through its frames.
[[noreturn]] void ThrowPngError(png_structp, png_const_charp message) {
    throw std::runtime_error(std::string("The PNG picture is broken: ") + message + ".");
}
// Warnings do not stop the decoding; only errors do.
void IgnorePngWarning(png_structp, png_const_charp) {}

// Size and Decode each read the header from the same advancing stream, so a reader serves for one
// call of one of them. libpng holds a pointer to the reader, which therefore must stay where it
// is; the deleted copies see to that.
class PngReader {
public:
    explicit PngReader(std::span<const std::uint8_t> file)
        : _file(file),
          _rest(file),
          _png(png_create_read_struct(PNG_LIBPNG_VER_STRING, nullptr, ThrowPngError, IgnorePngWarning)) {
        _info = png_create_info_struct(_png);
        // Texts, profiles and the like are skipped: libpng would take as much memory as they claim.
        png_set_keep_unknown_chunks(_png, PNG_HANDLE_CHUNK_NEVER, nullptr, -1);
        // The lambda without captures converts to the plain function pointer libpng wants; `this`
        // travels as its io pointer.
        png_set_read_fn(_png, this, [](png_structp png, png_bytep target, std::size_t size) {
            static_cast<PngReader*>(png_get_io_ptr(png))->Read(target, size);
        });
    }
    ~PngReader() { png_destroy_read_struct(&_png, &_info, nullptr); }
    PngReader(const PngReader&) = delete;
    PngReader& operator=(const PngReader&) = delete;

    std::pair<int, int> Size() {
        png_read_info(_png, _info);
        return {static_cast<int>(png_get_image_width(_png, _info)),
                static_cast<int>(png_get_image_height(_png, _info))};
    }

    Image Decode() {
        png_read_info(_png, _info);
        const auto width = png_get_image_width(_png, _info);
        const auto height = png_get_image_height(_png, _info);
        constexpr std::int64_t MostPixelBytesPerFileByte = 1032;  // of the deflate method
        // Each row is preceded by one filter byte. The row size must be asked for before
        // ConvertToRgba changes it to that of the output. An 8-bit RGB picture of 100 x 100 has
        // 301 * 100 = 30100 bytes, so its file needs at least 30100 / 1032 = 29.
        const auto pixelBytes = static_cast<std::int64_t>(png_get_rowbytes(_png, _info) + 1) * height;
        CheckClaim(width, height, pixelBytes / MostPixelBytesPerFileByte, _file.size());

        ConvertToRgba();
        Image image(static_cast<int>(width), static_cast<int>(height));
        std::vector<png_bytep> rows;
        // libpng writes straight into the image, whose rows are width * 4 bytes, just what
        // ConvertToRgba sets up. The first pointer is the top row.
        for (int y = image.Height() - 1; y >= 0; --y) rows.push_back(reinterpret_cast<png_bytep>(&image.At(0, y)));
        png_read_image(_png, rows.data());
        // Reads on to the end mark, so a file that breaks off after its pixels is refused as well.
        png_read_end(_png, nullptr);
        return image;
    }

private:
    void Read(png_bytep target, std::size_t size) {
        // png_error ends in ThrowPngError and does not return, so the copy never runs past the end
        // of the file.
        if (size > _rest.size()) png_error(_png, "it ends too early");
        std::copy_n(_rest.begin(), size, target);
        _rest = _rest.subspan(size);
    }

    // Brings each kind of PNG to 8-bit RGBA: palettes, low bit depths and transparency chunks are
    // expanded, 16 bits scaled to 8, grey spread over three channels, and an alpha of 255 added
    // where there is none. The update must come last, as it makes the requests above take effect
    // on the row size.
    void ConvertToRgba() {
        png_set_expand(_png);
        png_set_scale_16(_png);
        png_set_gray_to_rgb(_png);
        png_set_add_alpha(_png, 255, PNG_FILLER_AFTER);
        png_set_interlace_handling(_png);
        png_read_update_info(_png, _info);
    }

    std::span<const std::uint8_t> _file;
    std::span<const std::uint8_t> _rest;
    png_structp _png;
    png_infop _info = nullptr;
};

// --- JPEG ---

std::string JpegMessage(j_common_ptr jpeg) {
    // libjpeg's formatter expects a buffer of at least this size.
    char text[JMSG_LENGTH_MAX];
    jpeg->err->format_message(jpeg, text);
    return std::string("The JPEG picture is broken: ") + text + ".";
}

// Like libpng, libjpeg reports errors by a function that must not return. Lost pixels are only a warning to it, and it
// would make some up.
[[noreturn]] void ThrowJpegError(j_common_ptr jpeg) { throw std::runtime_error(JpegMessage(jpeg)); }
// libjpeg calls this for traces too, with a level of 0 or more; those are ignored. A warning
// outside the list, such as a premature end of the data, is treated as an error.
void ThrowWhenPixelsAreLost(j_common_ptr jpeg, int level) {
    constexpr std::array harmless{JWRN_ADOBE_XFORM, JWRN_EXTRANEOUS_DATA, JWRN_JFIF_MAJOR, JWRN_TOO_MUCH_DATA};
    const bool isWarning = level < 0;
    if (isWarning && std::ranges::count(harmless, jpeg->err->msg_code) == 0) ThrowJpegError(jpeg);
}

// _jpeg points to _errors in the same object, so a reader must not be copied. As with PngReader,
// the destructor frees what the library took, also when an exception leaves Decode.
class JpegReader {
public:
    explicit JpegReader(std::span<const std::uint8_t> file) : _file(file) {
        // The error handlers must be in place before jpeg_create_decompress, which can already
        // report an error.
        _jpeg.err = jpeg_std_error(&_errors);
        _errors.error_exit = ThrowJpegError;
        _errors.emit_message = ThrowWhenPixelsAreLost;
        jpeg_create_decompress(&_jpeg);
    }
    ~JpegReader() { jpeg_destroy_decompress(&_jpeg); }
    JpegReader(const JpegReader&) = delete;
    JpegReader& operator=(const JpegReader&) = delete;

    std::pair<int, int> Size() {
        jpeg_mem_src(&_jpeg, _file.data(), _file.size());
        jpeg_read_header(&_jpeg, TRUE);
        return {static_cast<int>(_jpeg.image_width), static_cast<int>(_jpeg.image_height)};
    }

    Image Decode() {
        jpeg_mem_src(&_jpeg, _file.data(), _file.size());
        jpeg_read_header(&_jpeg, TRUE);
        // This comes to 8192 pixels per byte: a claim of 4096 x 4096 pixels needs a file of at
        // least 2048 bytes.
        constexpr std::int64_t MostPixelsPerFileByte = 8 * 64 * 16;  // a block of 8 x 8 takes at least a bit
        const std::int64_t pixels = static_cast<std::int64_t>(_jpeg.image_width) * _jpeg.image_height;
        CheckClaim(_jpeg.image_width, _jpeg.image_height, pixels / MostPixelsPerFileByte, _file.size());

        // libjpeg does not turn CMYK or YCCK into RGB, but it does turn YCCK into CMYK. Both
        // output formats take four bytes per pixel, so either fits the rows of the image.
        const bool isForPrint = _jpeg.jpeg_color_space == JCS_CMYK || _jpeg.jpeg_color_space == JCS_YCCK;
        _jpeg.out_color_space = isForPrint ? JCS_CMYK : JCS_EXT_RGBA;
        jpeg_start_decompress(&_jpeg);
        Image image(static_cast<int>(_jpeg.output_width), static_cast<int>(_jpeg.output_height));
        for (int y = image.Height() - 1; y >= 0; --y) {
            auto* row = reinterpret_cast<JSAMPROW>(&image.At(0, y));
            jpeg_read_scanlines(&_jpeg, &row, 1);
        }
        jpeg_finish_decompress(&_jpeg);
        if (isForPrint) ConvertFromCmyk(image);
        return image;
    }

private:
    // On entry r, g, b and a hold cyan, magenta, yellow and black. XOR with 255 is 255 - x, so
    // after the flip all four mean light, and each colour is multiplied by the black channel's
    // light. Adding 127 rounds to the nearest: 200 and 128 give (25600 + 127) / 255 = 100.
    void ConvertFromCmyk(Image& image) const {
        const int flip = _jpeg.saw_Adobe_marker ? 0 : 255;  // such files hold how much light is left, not the ink
        for (Color32& pixel : image.Pixels()) {
            const int light = pixel.a ^ flip;
            const auto mixed = [&](int ink) { return static_cast<std::uint8_t>(((ink ^ flip) * light + 127) / 255); };
            pixel = {mixed(pixel.r), mixed(pixel.g), mixed(pixel.b), 255};
        }
    }

    std::span<const std::uint8_t> _file;
    jpeg_decompress_struct _jpeg{};
    jpeg_error_mgr _errors{};
};

// --- resizing ---

// One line of pixels from another: pixel i mixes the source pixels from `first` on by their weights.
struct Mix {
    int first;
    std::vector<float> weights;
};

// `center` is measured in source pixels, whose own centres lie at 0.5, 1.5 and so on. Clamping
// repeats the edge pixels, and `first` stops at count - 2 so that a second pixel exists. With 4
// pixels, a centre of 3.75 gives at = 3, first = 2 and the weights 0 and 1.
Mix BetweenTwo(double center, int count) {
    const double at = std::clamp(center - 0.5, 0.0, count - 1.0);
    const int first = std::min(static_cast<int>(at), std::max(count - 2, 0));
    const auto second = static_cast<float>(at - first);
    return count == 1 ? Mix{0, {1}} : Mix{first, {1 - second, second}};
}

// Weighs each source pixel by the share of [from, to) it covers, so the weights add up to 1 save
// for rounding. From 2.5 to 5 gives pixels 2, 3 and 4 the weights 0.2, 0.4 and 0.4. The limit
// `count` keeps a `to` that was rounded up from reaching past the last pixel.
Mix AverageOf(double from, double to, int count) {
    Mix mix{static_cast<int>(from), {}};
    for (int i = mix.first; i < std::min(static_cast<int>(std::ceil(to)), count); ++i)
        mix.weights.push_back(static_cast<float>((std::min(to, i + 1.0) - std::max(from, double(i))) / (to - from)));
    return mix;
}

// `step` is the number of source pixels per new one. Above 2, mixing two neighbours would leave
// pixels out, so the whole stretch is averaged: 10 to 4 has a step of 2.5 and averages, while 4 to
// 8 has 0.5 and interpolates.
std::vector<Mix> MixesFor(int oldCount, int newCount) {
    const double step = static_cast<double>(oldCount) / newCount;
    std::vector<Mix> mixes;
    for (int i = 0; i < newCount; ++i)
        mixes.push_back(step > 2 ? AverageOf(i * step, (i + 1) * step, oldCount)
                                 : BetweenTwo((i + 0.5) * step, oldCount));
    return mixes;
}

// `pixelAt` maps a source position to four channels, which lets the same sum run along a row or
// along a column.
std::array<float, 4> Mixed(const Mix& mix, const auto& pixelAt) {
    std::array<float, 4> sum{};
    for (std::size_t i = 0; i < mix.weights.size(); ++i) {
        const std::array<float, 4> pixel = pixelAt(mix.first + static_cast<int>(i));
        for (std::size_t channel = 0; channel < 4; ++channel) sum[channel] += pixel[channel] * mix.weights[i];
    }
    return sum;
}

// Adding 0.5 before the cast cuts off the fraction rounds to the nearest; the clamp keeps 255.5 at
// 255.
std::uint8_t ToByte(float value) { return static_cast<std::uint8_t>(std::clamp(value + 0.5f, 0.0f, 255.0f)); }

void CheckNewSize(const Image& image, int width, int height) {
    if (width <= 0 || height <= 0 || image.IsEmpty())
        throw std::invalid_argument("A picture can only be resized from and to at least one pixel.");
}

}  // namespace

Image::Image(int width, int height, Color32 fill)
    : _width(width), _height(height), _pixels(Count(width, height), fill) {}

Image::Image(int width, int height, std::vector<Color32> pixels)
    : _width(width), _height(height), _pixels(std::move(pixels)) {
    // Must look at _pixels, as the parameter has been moved from by now.
    if (_pixels.size() != Count(width, height))
        throw std::invalid_argument(
            Format("{0} pixels do not make a picture of {1} x {2}.", _pixels.size(), width, height));
}

// A square of 16384 x 16384 pixels, 268435456 in all, is believed from 3145728 bytes on: 67108864
// + 64 * 3145728 is exactly that number.
void Image::RequireBelievable(std::int64_t width, std::int64_t height, std::int64_t fileBytes) {
    if (width * height > MostPixelsIn(fileBytes))
        throw std::runtime_error(
            Format("The picture claims {0} x {1} pixels, far more than a file of its size holds.", width, height));
}

// The pixels are packed without padding between rows, even with three bytes each.
Bytes Image::ToBytes(PixelOrder order) const {
    const bool hasAlpha = order == PixelOrder::RGBA;
    Bytes bytes(_pixels.size() * (hasAlpha ? 4 : 3));
    std::uint8_t* to = bytes.data();
    for (const Color32 pixel : _pixels) {
        *to++ = pixel.r, *to++ = pixel.g, *to++ = pixel.b;
        if (hasAlpha) *to++ = pixel.a;
    }
    return bytes;
}

Image Image::Crop(int x, int y, int width, int height) const {
    // Comparing with _width - x instead of adding x + width avoids an overflow. A part of zero
    // width or height is allowed.
    if (x < 0 || y < 0 || width < 0 || height < 0 || width > _width - x || height > _height - y)
        throw std::invalid_argument("The part to crop reaches out of the picture.");
    Image part(width, height);
    for (int row = 0; row < height; ++row)
        std::copy_n(_pixels.begin() + std::ptrdiff_t{y + row} * _width + x, width,
                    part._pixels.begin() + std::ptrdiff_t{row} * width);
    return part;
}

Image Image::ResizedNearest(int width, int height) const {
    CheckNewSize(*this, width, height);
    const auto source = [](int i, int oldCount, int newCount) {
        // The pixel centre rule in whole numbers, free of rounding errors. Shrinking 5 to 2 takes
        // pixels 5 / 4 = 1 and 15 / 4 = 3. As 2 * i + 1 is less than 2 * newCount, the result
        // stays below oldCount.
        return static_cast<int>((2 * std::int64_t{i} + 1) * oldCount / (2 * std::int64_t{newCount}));
    };
    Image resized(width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) resized.At(x, y) = At(source(x, _width, width), source(y, _height, height));
    return resized;
}

// Works in two passes, first along the rows and then along the columns, so a pixel costs the sum
// of both weight counts and not their product. The values between the passes stay floats, so
// rounding happens once. All four channels are mixed alike; colours are not weighted by alpha.
Image Image::ResizedBilinear(int width, int height) const {
    CheckNewSize(*this, width, height);
    const std::vector<Mix> columns = MixesFor(_width, width);
    const std::vector<Mix> rows = MixesFor(_height, height);

    // Already has the new width but still the old height.
    std::vector<std::array<float, 4>> narrowed(Count(width, _height));
    const auto narrowedAt = [&](int x, int y) -> auto& {
        return narrowed[Count(width, y) + static_cast<std::size_t>(x)];
    };
    for (int y = 0; y < _height; ++y)
        for (int x = 0; x < width; ++x)
            narrowedAt(x, y) = Mixed(columns[static_cast<std::size_t>(x)], [&](int from) {
                const Color32 pixel = At(from, y);
                return std::array<float, 4>{float(pixel.r), float(pixel.g), float(pixel.b), float(pixel.a)};
            });

    Image resized(width, height);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const auto mixed = Mixed(rows[static_cast<std::size_t>(y)], [&](int from) { return narrowedAt(x, from); });
            resized.At(x, y) = {ToByte(mixed[0]), ToByte(mixed[1]), ToByte(mixed[2]), ToByte(mixed[3])};
        }
    return resized;
}

namespace {
// Hands the reader for the file's kind to `use`.
auto Read(std::span<const std::uint8_t> file, const auto& use) {
    const auto startsWith = [&](std::initializer_list<std::uint8_t> mark) {
        // The length is tested first, so a file shorter than the mark is not read past its end.
        return file.size() >= mark.size() && std::equal(mark.begin(), mark.end(), file.begin());
    };
    // The reader is a temporary that lives until `use` returns, so the result must not refer to
    // it. Both calls of `use` must return the same type, as the return type is deduced from them.
    if (startsWith({0x89, 'P', 'N', 'G'})) return use(PngReader(file));
    if (startsWith({0xFF, 0xD8})) return use(JpegReader(file));
    throw std::runtime_error("The file is neither a PNG nor a JPEG picture.");
}
}  // namespace

Image Image::Decode(std::span<const std::uint8_t> file) {
    return Read(file, [](auto&& reader) { return reader.Decode(); });
}

std::pair<int, int> Image::SizeOf(std::span<const std::uint8_t> file) {
    return Read(file, [](auto&& reader) { return reader.Size(); });
}

Image Image::Load(const Path& file) {
    try {
        // A FileError is passed on as it is; other runtime errors, such as those of the decoders,
        // get the path put in front.
        return Decode(Files::ReadBytes(file));
    } catch (const FileError&) {
        throw;
    } catch (const std::runtime_error& error) {
        throw std::runtime_error(file.string() + ": " + error.what());
    }
}

Bytes Image::EncodePng(bool withAlpha) const {
    if (IsEmpty()) throw std::invalid_argument("A picture without pixels cannot be written.");
    // The destructor frees the libpng structs also when ThrowPngError throws through EncodePng.
    // `info` is made from `png`, so the order of the members matters.
    struct Writer {
        png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, ThrowPngError, IgnorePngWarning);
        png_infop info = png_create_info_struct(png);
        ~Writer() { png_destroy_write_struct(&png, &info); }
    } writer;

    Bytes file;
    const auto append = [](png_structp png, png_bytep data, std::size_t size) {
        auto& target = *static_cast<Bytes*>(png_get_io_ptr(png));
        target.insert(target.end(), data, data + size);
    };
    // The flush function does nothing, since the output is only appended to a vector.
    png_set_write_fn(writer.png, &file, append, [](png_structp) {});
    png_set_IHDR(writer.png, writer.info, static_cast<png_uint_32>(_width), static_cast<png_uint_32>(_height), 8,
                 withAlpha ? PNG_COLOR_TYPE_RGBA : PNG_COLOR_TYPE_RGB, PNG_INTERLACE_NONE, PNG_COMPRESSION_TYPE_DEFAULT,
                 PNG_FILTER_TYPE_DEFAULT);
    png_write_info(writer.png, writer.info);
    // The header promises three channels while each pixel in memory has four bytes, so without
    // this the rows would be misread.
    if (!withAlpha) png_set_filler(writer.png, 0, PNG_FILLER_AFTER);  // the alpha bytes are skipped
    for (int y = _height - 1; y >= 0; --y)
        png_write_row(writer.png, reinterpret_cast<png_const_bytep>(&_pixels[Count(_width, y)]));
    png_write_end(writer.png, nullptr);
    return file;
}

}  // namespace engine
