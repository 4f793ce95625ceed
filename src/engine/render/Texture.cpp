/*
 * Holds pictures made by code or named by a file, and brings them to the GPU when GpuName is
 * called. For a file only the size is found at once; its pixels come through a PictureReading, or
 * through Load when somebody wants them in memory. SetPixels writes to the picture in memory and
 * widens the changed area, which the next GpuName uploads.
 */
#include "engine/render/Texture.h"

#include <fstream>

#include <epoxy/gl.h>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/render/PictureReading.h"
#include "engine/render/QualitySettings.h"
#include "engine/render/gpu/GpuObject.h"
#include "engine/render/gpu/GpuState.h"

namespace engine {

namespace {

int liveCount = 0;

// Data must arrive unmixed, so smoothing, repeating and smaller pictures are overruled, whatever
// the caller chose.
TextureOptions Checked(TextureOptions options) {
    if (options.content == TextureContent::Data) {
        options.filter = TextureFilter::Nearest;
        options.wrap = TextureWrap::Clamp;
        options.wrapUpwards.reset();
        options.mipmaps = false;
    }
    return options;
}

// Brings any place into 0 to size - 1. At size 4, -1 becomes 3 with Repeat and 0 with Mirror,
// where 5 becomes 2. The second % is needed because the first one keeps the sign of a negative
// place.
int Wrapped(int place, int size, TextureWrap wrap) {
    if (wrap == TextureWrap::Clamp) return std::clamp(place, 0, size - 1);
    const int period = wrap == TextureWrap::Mirror ? 2 * size : size;
    const int within = (place % period + period) % period;
    return within < size ? within : period - 1 - within;
}

GLint GpuWrap(TextureWrap wrap) {
    if (wrap == TextureWrap::Mirror) return GL_MIRRORED_REPEAT;
    return wrap == TextureWrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
}

// As if there were no picture: white leaves a material its colour, and directions are straight.
Color32 PlainFor(TextureContent content) {
    if (content == TextureContent::Color) return {255, 255, 255, 255};
    return content == TextureContent::Linear ? Color32{128, 128, 255, 255} : Color32{0, 0, 0, 255};
}

// Hundreds of pictures are named at the start, and most headers stand right at the beginning.
std::pair<int, int> SizeIn(const Path& file) {
    Bytes beginning(4096);
    std::ifstream stream(file, std::ios::binary);
    stream.read(reinterpret_cast<char*>(beginning.data()), std::ssize(beginning));
    // A shorter file fills only part of the buffer; the zeros behind it are not its own.
    beginning.resize(static_cast<std::size_t>(std::max<std::streamsize>(stream.gcount(), 0)));
    try {
        return Image::SizeOf(beginning);
    } catch (const std::runtime_error&) {
        // The header may reach beyond the first 4096 bytes, so the whole file gets a second try.
        // If that fails too, the exception goes to the caller.
        return Image::SizeOf(Files::ReadBytes(file));
    }
}

// Without the largest ones, as many as the limit says.
void UploadAll(const std::vector<Image>& pictures, int limit) {
    // From sizes 256, 128, 64 and so on, a limit of 2 makes 64 level 0. The last picture always
    // stays, so the list must not be empty.
    const std::size_t first = std::min(static_cast<std::size_t>(limit), pictures.size() - 1);
    for (std::size_t i = first; i < pictures.size(); ++i)
        glTexImage2D(GL_TEXTURE_2D, static_cast<GLint>(i - first), GL_RGBA8, pictures[i].Width(), pictures[i].Height(),
                     0, GL_RGBA, GL_UNSIGNED_BYTE, pictures[i].Pixels().data());
}

// A part of the picture in pixels.
struct Area {
    // Right and top lie just outside the area.
    int left = 0, bottom = 0, right = 0, top = 0;
    bool IsEmpty() const { return right <= left || top <= bottom; }
    // Keeps one rectangle around both: (0, 0) to (2, 2) and (6, 6) to (8, 8) give (0, 0) to (8,
    // 8), with all that lies between.
    void Add(const Area& other) {
        if (IsEmpty())
            *this = other;
        else
            *this = {std::min(left, other.left), std::min(bottom, other.bottom), std::max(right, other.right),
                     std::max(top, other.top)};
    }
};

}  // namespace

struct Texture::Content {
    Path file;                   // empty for pictures made by code
    std::optional<Image> image;  // always there when there is no file
    Area changed;                // since the last upload
    GpuObject gpu;
    int limit = 0;                            // how often the uploaded picture was halved
    std::shared_ptr<PictureReading> reading;  // of the file, until the GPU has it
};

Texture::Texture(int width, int height, TextureOptions options, std::string name)
    : _name(std::move(name)), _width(width), _height(height), _options(options) {
    ++liveCount;
}

Texture::Texture(Image image, TextureOptions options, std::string name)
    : Texture(image.Width(), image.Height(), Checked(options), std::move(name)) {
    _content = std::make_unique<Content>();
    _content->image = std::move(image);
}

Texture::Texture(const Path& file, TextureOptions options, std::string name)
    : Texture(0, 0, Checked(options), std::move(name)) {
    // From here on an exception runs the destructor, as the delegated constructor is done. The
    // count is then right again, and _content is still null.
    const auto [width, height] = SizeIn(file);
    Image::RequireBelievable(width, height, Files::Size(file));
    SetSize(width, height);
    _content = std::make_unique<Content>();
    _content->file = file;
    _content->reading = std::make_shared<PictureReading>(file, width, height, _options.mipmaps);
    PictureReading::SetReader(*this, _content->reading);
}

Texture::~Texture() {
    --liveCount;
    // The reader must not outlast the texture that it is entered for.
    if (_content && _content->reading) PictureReading::SetReader(*this, nullptr);
}

int Texture::LiveCount() { return liveCount; }

// Does a reading of its own, without smaller pictures, and leaves the one meant for the GPU alone.
Image Texture::ReadFile() const {
    return std::move(PictureReading(_content->file, _width, _height, false).Take(PlainFor(_options.content)).front());
}

// The picture stays in memory from the first call on, so later reads and changes work on the same
// pixels.
const Image& Texture::Load() const {
    if (!_content->image) _content->image = ReadFile();
    return *_content->image;
}

Color32 Texture::Pixel(int x, int y) const {
    return Load().At(Wrapped(x, _width, _options.wrap),
                     Wrapped(y, _height, _options.wrapUpwards.value_or(_options.wrap)));
}

Color32 Texture::PixelAt(float u, float v) const {
    // floor, not a mere cast, takes -0.1 at size 4 to -1 instead of 0. A value of 1 gives 4, which
    // wraps to 0 with Repeat and to 3 with Clamp.
    const auto place = [](float at, int size) { return static_cast<int>(std::floor(at * static_cast<float>(size))); };
    return Pixel(place(u, _width), place(v, _height));
}

Image Texture::Pixels() const { return Load(); }

void Texture::CheckFits(const Image& image, int x, int y) const {
    // Subtracts on the right because x plus the width could overflow.
    if (x < 0 || y < 0 || image.Width() > _width - x || image.Height() > _height - y)
        throw std::invalid_argument(
            Format("{0} x {1} pixels at ({2}, {3}) reach out of the texture \"{4}\" of {5} x {6}.", image.Width(),
                   image.Height(), x, y, _name, _width, _height));
}

void Texture::SetPixels(const Image& image, int x, int y) {
    CheckFits(image, x, y);
    // The upload takes its pixels from the picture in memory, so a file must be loaded before a
    // part of it is changed.
    Load();
    for (int row = 0; row < image.Height(); ++row)
        std::copy_n(&image.Pixels()[static_cast<std::size_t>(row) * static_cast<std::size_t>(image.Width())],
                    image.Width(), &_content->image->At(x, y + row));
    _content->changed.Add({x, y, x + image.Width(), y + image.Height()});
    _version = NextVersion();
}

// Works on the texture that is bound at the moment, so GpuName binds first.
void Texture::ApplySampling() const {
    const bool smooth = _options.filter == TextureFilter::Smooth;
    const GLint within = smooth ? GL_LINEAR : GL_NEAREST;
    // Without smaller pictures the filter must not ask for them, or OpenGL holds the texture to be
    // incomplete.
    const GLint shrunk = !_options.mipmaps ? within : smooth ? GL_LINEAR_MIPMAP_LINEAR : GL_NEAREST_MIPMAP_NEAREST;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, within);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, shrunk);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GpuWrap(_options.wrap));
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GpuWrap(_options.wrapUpwards.value_or(_options.wrap)));
}

unsigned Texture::GpuName() {
    Content& content = *_content;
    // Only textures with smaller pictures can leave the largest out.
    const int limit = _options.mipmaps ? std::max(QualitySettings::Values().textureLimit, 0) : 0;
    // Another limit makes level 0 another size, so all levels are uploaded again.
    const bool isNew = !content.gpu.IsValid() || content.limit != limit;
    if (!isNew && content.changed.IsEmpty() && !_samplingChanged) return content.gpu.Name();

    if (!content.gpu.IsValid()) content.gpu = GpuObject(GpuKind::Texture);
    GpuState::BindTexture(ScratchUnit, GL_TEXTURE_2D, content.gpu.Name());
    // TakeSamplingChanged stands first so that it is called for a new texture too.
    if (TakeSamplingChanged() || isNew) ApplySampling();
    // A change also shows in the smaller pictures, so with mipmaps a part is not enough.
    if (isNew || (_options.mipmaps && !content.changed.IsEmpty())) {
        // A picture that has a file is read for the GPU only.
        const auto reading = std::exchange(content.reading, nullptr);
        if (reading) PictureReading::SetReader(*this, nullptr);
        // If there is a picture in memory it may hold changes that the file lacks, so it goes
        // before the reading.
        if (reading && !content.image)
            UploadAll(reading->Take(PlainFor(_options.content)), limit);
        else
            Upload(content.image ? *content.image : ReadFile(), limit);
        content.limit = limit;
    } else if (!content.changed.IsEmpty()) {
        const Area area = content.changed;
        // The part lies in rows of the whole picture: for 4 pixels out of a width of 256, OpenGL
        // must step 256 pixels from row to row.
        glPixelStorei(GL_UNPACK_ROW_LENGTH, _width);
        glTexSubImage2D(GL_TEXTURE_2D, 0, area.left, area.bottom, area.right - area.left, area.top - area.bottom,
                        GL_RGBA, GL_UNSIGNED_BYTE, &content.image->At(area.left, area.bottom));
        // This setting holds for all uploads, and UploadAll counts on rows without gaps.
        glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
    }
    content.changed = {};
    return content.gpu.Name();
}

void Texture::Upload(Image image, int limit) const {
    UploadAll(WithSmallerPictures(std::move(image), _options.mipmaps), limit);
}

}  // namespace engine
