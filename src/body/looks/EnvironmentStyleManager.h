// Applies a visual style to the whole scene, and loads the materials of the body for it.
#pragma once

#include "common/BodySystems.h"
#include "engine/base/Text.h"
#include "engine/scene/Event.h"

namespace engine {
class Material;
class Texture;
}  // namespace engine

namespace atlas {

class BodyModel;
class EnvironmentStyle;
struct Bookmark;

class EnvironmentStyleManager {
public:
    // The style that is shown already is only applied again when that is forced.
    static void ChangeStyle(EnvironmentStyle& style, bool force);
    static engine::Event<>& OnStyleChanged();
    // The style of the last run; the scene's own when none is stored or it exists no longer.
    static void SetupFromSettings();
    // The style that the bookmark names; one that does not exist changes nothing.
    static void SetupFromBookmark(const Bookmark& bookmark);
    // Loads the materials of one body system for the current style.
    static void ModifyMaterials(BodyModel& bodyModel, BodySystemsType type);
    static void ModifySkin(BodyModel& bodyModel);
    static void ProcessShaderKeywords(engine::Material& material);
};

}  // namespace atlas
