// Pictures as resources, with the settings that stand beside them.
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/fields/Enums.h"
#include "engine/fields/PlainJson.h"
#include "engine/io/Resources.h"
#include "engine/render/RenderTarget.h"

namespace engine {

namespace {

// The file's own settings, or those of the nearest folder that has some.
Path SettingsFor(const Path& picture) {
    // Appended to the full name, not put in place of the extension, so "a.png" and "a.jpg" keep
    // separate settings.
    const Path own = picture.string() + ".texture";
    if (Files::Exists(own)) return own;
    const auto isResourceFolder = [](const Path& folder) {
        const auto& folders = Resources::Folders();
        return std::find(folders.begin(), folders.end(), folder) != folders.end();
    };
    // Climbs from the picture's folder, so the nearest "folder.texture" wins as a whole; settings
    // further up are not merged in. A resource folder is itself looked into before the climb ends
    // there.
    for (Path folder = picture.parent_path(); folder.has_relative_path(); folder = folder.parent_path()) {
        if (Files::Exists(folder / "folder.texture")) return folder / "folder.texture";
        if (isResourceFolder(folder)) break;
    }
    // The empty path tells ReadOptions to keep the defaults.
    return {};
}

template <class T>
void Read(const nlohmann::json& json, const char* key, T& value) {
    // A missing key leaves the default in value.
    if (!json.contains(key)) return;
    const auto name = json[key].get<std::string>();
    const auto read = EnumFromName<T>(name);
    if (!read) throw std::runtime_error(Format("\"{0}\" is no {1}", name, key));
    value = *read;
}

TextureOptions ReadOptions(const Path& settings) {
    TextureOptions options;
    if (settings.empty()) return options;
    try {
        const auto json = ParsePlainJson(Files::ReadText(settings));
        Read(json, "content", options.content);
        Read(json, "filter", options.filter);
        Read(json, "wrap", options.wrap);
        options.mipmaps = json.value("mipmaps", options.mipmaps);
    } catch (const std::exception& error) {
        // Catches parser errors, values of a wrong type and the unknown names that Read throws
        // for, and adds the path of the settings file.
        throw std::runtime_error(Format("The settings \"{0}\" cannot be read: {1}", settings.string(), error.what()));
    }
    return options;
}

std::shared_ptr<RenderTarget> ReadTarget(const Path& file) {
    const auto json = ParsePlainJson(Files::ReadText(file));
    // Alpha and depth may be missing and are then on; at() throws for a missing width or height.
    const RenderTargetOptions options{.alpha = json.value("alpha", true), .depth = json.value("depth", true)};
    return std::make_shared<RenderTarget>(json.at("width").get<int>(), json.at("height").get<int>(), options,
                                          file.stem().string());
}

// A camera and a canvas that name the same target share it.
std::shared_ptr<Texture> ReadTexture(const Path& file, std::string_view path) {
    if (file.extension() == ".target") return Resources::Load<RenderTarget>(path);
    return std::make_shared<Texture>(file, ReadOptions(SettingsFor(file)), file.stem().string());
}

// Registration happens while this constant is initialised. The && lets the second kind be added
// only when the first call returned true.
const bool areKnown = Resources::AddKind<Texture>({{".png", ".jpg", ".jpeg", ".target", ""}, &ReadTexture}) &&
                      Resources::AddKind<RenderTarget>(
                          {{".target"}, [](const Path& file, std::string_view) { return ReadTarget(file); }});

}  // namespace

}  // namespace engine
