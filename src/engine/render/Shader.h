// A way to draw surfaces: GLSL from `assets/shaders/`, with the values that materials may set. The file declares them in
// lines that begin with `//!`:
//
//     //! color _Color 1 1 1 1          sRGB, converted to linear light (above 1 allowed)
//     //! data _ActiveColor 0 0 0 0     four numbers, sent as stored
//     //! float _Cutoff 0.5
//     //! colors _ShownColors 256       data, too
//     //! texture _MainTex white        white, black, clear or flat (a level normal map) when none is set
//     //! keyword _NORMALMAP            compiled in or out
//     //! state _ZWrite 1               render state: _SrcBlend _DstBlend _ZWrite _ZTest _Cull
//     //! queue 2000
//
// The source is compiled at the first drawing, once for each set of keywords in use.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Color.h"

namespace engine {

class Shader {
public:
    enum class Kind { Float, Color, Data, Colors, Texture };
    struct Property {
        std::string name;
        Kind kind = Kind::Float;
        Color standard;               // a float is in r
        std::string standardTexture;  // white, black, clear, flat
        int slot = 0;                 // among the properties of its kind
    };

    // By name ("Surface", "Somavista/Highlight"); an unknown one is logged and gives the shader that shows magenta.
    static std::shared_ptr<Shader> Find(std::string_view name);
    // Every shader in `assets/shaders/`.
    static std::vector<std::string> Names();

    ~Shader();

    const std::string& Name() const { return _name; }
    const std::vector<Property>& Properties() const { return _properties; }
    const Property* Find(std::string_view property, Kind kind) const;
    const Property* FindAny(std::string_view property) const;
    const std::vector<std::string>& Keywords() const { return _keywords; }
    int Queue() const { return _queue; }

    struct Programs;  // compiled, by keywords; for drawing only
    Programs& GetPrograms() const;

private:
    Shader();

    std::string _name;
    std::string _file;
    std::string _source;
    std::vector<Property> _properties;
    std::vector<std::string> _keywords;
    int _queue = 2000;
    mutable std::unique_ptr<Programs> _programs;
};

}  // namespace engine
