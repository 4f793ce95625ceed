// Where paintings are written: a picture for each painted structure, and the last one of the screen. They are never
// read back. A file that cannot be written is an error in the log, and nothing more.
#pragma once

#include <optional>
#include <string_view>

#include "engine/render/Image.h"

namespace atlas {

class ModelObject;

class DataPaint3DTextures {
public:
    static constexpr std::string_view DIRECTORY_NAME = "3dpaints";
    static constexpr std::string_view USED_EXTENSION = ".png";

    // Both make the folder, and throw FileError when that fails.
    static engine::Path GetDirectoryPath();
    // Of each of its meshes. None where its id names a folder.
    static std::optional<engine::Path> GetPathFor3d(const ModelObject& modelObject, int mesh = 0);

    // Without alpha.
    static void SaveTexture(const ModelObject& modelObject, const engine::Image& texture, int mesh = 0);
    static void SaveTexture2dPaint(std::string_view paint2dName, const engine::Image& texture);

private:
    static std::optional<engine::Path> PathOf(std::string_view name);
};

}  // namespace atlas
