// A picture that shaders and canvases can draw. It has its size and pixels without an OpenGL context; the GPU's copy is
// made at the first drawing and freed with the last holder.
//
// Picture files are textures by their path. How one is used stands in a JSON file beside it, "bone-nor.png.texture", or
// for all in a folder and below it in "folder.texture": { "content": "Linear", "mipmaps": true, "wrap": "Clamp" }.
#pragma once

#include <memory>
#include <optional>
#include <string>

#include <boost/describe.hpp>

#include "engine/render/Image.h"
#include "engine/render/Versions.h"

namespace engine {

enum class TextureFilter { Smooth, Nearest };
enum class TextureWrap { Repeat, Clamp, Mirror };
// Color is sRGB, Linear holds directions and amounts; Data keeps the stored values: no mipmaps, nearest, clamp.
enum class TextureContent { Color, Linear, Data };

struct TextureOptions {
    TextureContent content = TextureContent::Color;
    TextureFilter filter = TextureFilter::Smooth;
    TextureWrap wrap = TextureWrap::Repeat;
    std::optional<TextureWrap> wrapUpwards = {};  // where it differs along v
    bool mipmaps = false;
    bool operator==(const TextureOptions&) const = default;
};

class Texture {
public:
    explicit Texture(Image image, TextureOptions options = {}, std::string name = "");
    // Reads the file's pixels when somebody wants them; throws std::runtime_error when it is no picture.
    Texture(const Path& file, TextureOptions options, std::string name);
    virtual ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    const std::string& Name() const { return _name; }
    int Width() const { return _width; }  // never changed by a texture limit
    int Height() const { return _height; }
    const TextureOptions& Options() const { return _options; }

    // The stored values; where no copy is held in memory, from the file or the GPU. Coordinates outside follow the wrap
    // mode, so u = 1 is safe.
    virtual Color32 Pixel(int x, int y) const;
    Color32 PixelAt(float u, float v) const;  // the texel that a nearest look-up gives
    virtual Image Pixels() const;
    // Whether the stored colours are multiplied with their alpha.
    virtual bool IsPremultiplied() const { return false; }
    // Uploads the whole picture or the rectangle that the image covers at (x, y).
    virtual void SetPixels(const Image& image, int x = 0, int y = 0);

    // The OpenGL name, made or brought up to date on demand. Drawing only.
    virtual unsigned GpuName();

    static int LiveCount();
    // A number that no other content has, and grows with every change of it.
    virtual std::uint64_t Version() const { return _version; }

protected:
    // For those that keep their pixels elsewhere.
    Texture(int width, int height, TextureOptions options, std::string name);
    // Throws std::invalid_argument when the image reaches out of the texture.
    void CheckFits(const Image& image, int x, int y) const;
    // Sets how the texture that is bound to the scratch unit is sampled.
    void ApplySampling() const;
    void SetSize(int width, int height) { _width = width, _height = height; }
    void MarkSamplingChanged() {
        _samplingChanged = true;
        _version = NextVersion();
    }
    bool TakeSamplingChanged() { return std::exchange(_samplingChanged, false); }

private:
    struct Content;
    Image ReadFile() const;
    const Image& Load() const;
    void Upload(Image image, int limit) const;

    std::string _name;
    int _width = 0;
    int _height = 0;
    TextureOptions _options;
    bool _samplingChanged = false;
    std::uint64_t _version = NextVersion();
    std::unique_ptr<Content> _content;
};

BOOST_DESCRIBE_ENUM(TextureFilter, Smooth, Nearest)
BOOST_DESCRIBE_ENUM(TextureWrap, Repeat, Clamp, Mirror)
BOOST_DESCRIBE_ENUM(TextureContent, Color, Linear, Data)

}  // namespace engine
