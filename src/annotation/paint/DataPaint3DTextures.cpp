/*
 * Names the files of paintings and writes the images as PNG into one folder. Both kinds of
 * painting get their path from PathOf, which refuses names with a separator. Both save methods do
 * their work inside LoggingFailure, so that a failed save does not interrupt the caller.
 */
#include "annotation/paint/DataPaint3DTextures.h"

#include "body/model/BodySystemObject.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace atlas {

using engine::Files;
using engine::Format;
using engine::Path;

namespace {

// Catches runtime errors and what derives from them; other exceptions pass on to the caller.
void LoggingFailure(const std::function<void()>& save) {
    try {
        save();
    } catch (const std::runtime_error& error) {
        engine::LogError(Format("The painting cannot be saved: {0}", error.what()));
    }
}

}  // namespace

Path DataPaint3DTextures::GetDirectoryPath() {
    const Path folder = Files::DataFolder() / DIRECTORY_NAME;
    engine::LogInfo("directory texture 3dpaint path: " + folder.string());
    Files::MakeFolder(folder);
    return folder;
}

std::optional<Path> DataPaint3DTextures::PathOf(std::string_view name) {
    // Comes before GetDirectoryPath, so a refused name does not make the folder.
    if (name.find_first_of("/\\") != std::string_view::npos) return std::nullopt;
    return Files::Inside(GetDirectoryPath(), std::string(name).append(USED_EXTENSION));
}

std::optional<Path> DataPaint3DTextures::GetPathFor3d(const ModelObject& modelObject, int mesh) {
    const BodySystemObject* system = modelObject.ParentBodySystem();
    const std::string name = (system ? system->GetName() : "") + "_" + modelObject.ObjectId();
    // The first mesh has no number and the others count from 2: for a structure 12 of the system
    // Skin, mesh 0 gives Skin_12 and mesh 1 gives Skin_12_2.
    const auto path = PathOf(mesh == 0 ? name : name + "_" + engine::ToText(mesh + 1));
    if (path)
        engine::LogInfo(Format("texture filepath for object '{0}' is: '{1}'", modelObject.ObjectId(), path->string()));
    return path;
}

void DataPaint3DTextures::SaveTexture(const ModelObject& modelObject, const engine::Image& texture, int mesh) {
    LoggingFailure([&] {
        // The return leaves the lambda, so the error below is logged only without a path.
        if (const auto path = GetPathFor3d(modelObject, mesh)) return Files::Write(*path, texture.EncodePng(false));
        engine::LogError(
            Format("trying to save texture for _modelObject: {0}, but path is null!", modelObject.ObjectId()));
    });
}

void DataPaint3DTextures::SaveTexture2dPaint(std::string_view paint2dName, const engine::Image& texture) {
    LoggingFailure([&] {
        const auto path = PathOf(paint2dName);
        // Thrown to the surrounding LoggingFailure.
        if (!path) throw engine::FileError(paint2dName, "the name leads out of the folder of paintings");
        engine::LogInfo(Format("texture filepath for 2d paint '{0}' is: '{1}'", paint2dName, path->string()));
        Files::Write(*path, texture.EncodePng());
    });
}

}  // namespace atlas
