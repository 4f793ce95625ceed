// A way to draw surfaces: GLSL from `assets/shaders/`, with the values that materials may set. The file declares them
// in lines that begin with `//!`, and the source finds them as uniforms of the same names:
//
//     //! name Custom/Skin
//     //! color _Color 1 1 1 1          sRGB, arrives as linear light (channels above 1 allowed)
//     //! data _ActiveColor 0 0 0 0     four numbers, arrive as stored
//     //! float _Cutoff 0.5
//     //! global _CompareColorDelta 0.1 a float that is the same for all materials
//     //! colors _ShownColors 256       data
//     //! texture _MainTex white        white, black, clear or flat (a level normal map) when a material has none
//     //! state _ZWrite 1               how it is drawn: _SrcBlend _DstBlend _ZWrite _ZTest _Cull
//     //! keyword _NORMALMAP            defined when the material has it on
//     //! queue 3000
//     //! stencil mark                  mark, unmarked, first (unmarked, and marks it) or once
//     //! covered                       is drawn a second time, with COVERED defined, where something lies in front
//
// The source is compiled at the first drawing, once for each set of keywords in use.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Color.h"

namespace engine {

class ShaderPrograms;
class Texture;

class Shader {
public:
    enum class Kind { Float, Global, State, Color, Data, Colors, Texture };
    struct Property {
        std::string name;
        Kind kind = Kind::Float;
        Color standard;  // a single number is in r
        std::shared_ptr<Texture> standardTexture;
        int slot = 0;   // in the list that materials keep it in
        int count = 1;  // of a list
    };
    // Materials keep values of like kind together.
    enum class List { Numbers, Colors, ColorLists, Textures };
    static List ListOf(Kind kind);
    int CountOf(List list) const;
    enum class Stencil { None, Mark, Unmarked, First, Once };

    // By name ("Surface", "Somavista/Highlight"); an unknown one is logged and gives a shader that shows magenta.
    static std::shared_ptr<Shader> Find(std::string_view name);
    // Stands in for whatever is missing or broken.
    static std::shared_ptr<Shader> Magenta();
    // Every shader in `assets/shaders/`.
    static std::vector<std::string> Names();

    // Reads the text of a shader file; includes are looked for among the others in `assets/shaders/`.
    Shader(std::string_view source, std::string file);
    ~Shader();

    const std::string& Name() const { return _name; }
    const std::vector<Property>& Properties() const { return _properties; }
    const Property* Declared(std::string_view property) const;
    const std::vector<std::string>& Keywords() const { return _keywords; }
    int Queue() const { return _queue; }
    Stencil StencilUse() const { return _stencil; }
    bool DrawsCovered() const { return _drawsCovered; }

    // The text without the preamble of the OpenGL in use, with the declarations written out.
    const std::string& Source() const { return _source; }
    // The files that the text came from; #line directives count them.
    const std::vector<std::string>& Files() const { return _files; }

    ShaderPrograms& Programs() const;  // for drawing only

private:
    void Read(std::string_view text, const std::string& file);
    void Declare(std::string_view declaration);
    void Add(Kind kind, std::string_view rest);
    std::string DeclareUniforms() const;

    std::string _name;
    std::vector<std::string> _files;
    std::string _source;
    std::vector<Property> _properties;
    std::vector<std::string> _keywords;
    int _queue = 2000;
    Stencil _stencil = Stencil::None;
    bool _drawsCovered = false;
    mutable std::unique_ptr<ShaderPrograms> _programs;
};

}  // namespace engine
