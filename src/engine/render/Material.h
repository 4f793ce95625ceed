// How a surface looks: a shader with its values, textures, keywords and place in the drawing order. Material files
// (`Materials/selected.material`) are JSON, and the same path gives the same shared object: copy before you change it.
//
//     { "shader": "Surface",
//       "values": { "_Color": "E9DFC7", "_Glossiness": 0.2, "_EmissionColor": [0, 0, 0, 1],
//                   "_MainTex": "skeleton/albedo/bone-tex" },
//       "keywords": ["_NORMALMAP"],
//       "queue": 3000 }
//
// Everything here works without an OpenGL context.
#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Color.h"
#include "engine/render/Versions.h"

namespace engine {

class MaterialState;
class Shader;
class Texture;

class Material {
public:
    explicit Material(std::string_view shader, std::string name = "");
    explicit Material(std::shared_ptr<Shader> shader, std::string name = "");
    ~Material();
    Material& operator=(const Material&) = delete;
    // Named after the original + " (Instance)".
    std::shared_ptr<Material> Copy() const;

    const std::string& Name() const { return _name; }
    void SetName(std::string name) { _name = std::move(name); }
    const std::shared_ptr<Shader>& GetShader() const { return _shader; }

    // Whether the shader declares the property, whatever its kind.
    bool Has(std::string_view property) const;
    // Values that were never set read as the shader's defaults; setting what the shader lacks does nothing.
    float Float(std::string_view property) const;
    int Int(std::string_view property) const;
    Color GetColor(std::string_view property = "_Color") const;
    std::shared_ptr<Texture> GetTexture(std::string_view property = "_MainTex") const;
    std::vector<Color> Colors(std::string_view property) const;
    void SetFloat(std::string_view property, float value);
    void SetInt(std::string_view property, int value) { SetFloat(property, static_cast<float>(value)); }
    void SetColor(std::string_view property, Color color);  // channels above 1 allowed
    void SetColor(Color color) { SetColor("_Color", color); }
    void SetTexture(std::string_view property, std::shared_ptr<Texture> texture);  // null: none
    void SetTexture(std::shared_ptr<Texture> texture);                             // "_MainTex"
    void SetColors(std::string_view property, const std::vector<Color>& colors);   // up to 256

    bool HasKeyword(std::string_view keyword) const;
    void SetKeyword(std::string_view keyword, bool on);
    void EnableKeyword(std::string_view keyword) { SetKeyword(keyword, true); }
    void DisableKeyword(std::string_view keyword) { SetKeyword(keyword, false); }
    const std::vector<std::string>& Keywords() const { return _keywords; }

    // -1: the shader's own. Up to 2500 solid, above it see-through and drawn from far to near.
    int Queue() const { return _queue; }
    void SetQueue(int queue);
    int EffectiveQueue() const;

    // Values that reach every material at once.
    static void SetGlobalFloat(std::string_view property, float value);
    static float GlobalFloat(std::string_view property);  // 0 when it was never set

    static int LiveCount();

    // A number that no other content has, and grows with every change of it.
    std::uint64_t Version() const { return _version; }
    // Grow with every change of the values that reach every material, and of any material's place in the drawing order.
    static std::uint64_t GlobalVersion();
    static unsigned OrderVersion();

private:
    friend class MaterialState;
    Material(const Material& other);
    template <class T>
    void Change(T& value, T to);

    std::string _name;
    std::shared_ptr<Shader> _shader;
    std::vector<float> _numbers;  // each list by the slots of the shader's properties
    std::vector<Color> _colors;
    std::vector<std::vector<Color>> _colorLists;
    std::vector<std::shared_ptr<Texture>> _textures;
    std::vector<std::string> _keywords;  // those that are on
    int _queue = -1;
    std::uint64_t _version = NextVersion();
    mutable std::shared_ptr<MaterialState> _state;
};

}  // namespace engine
