/*
 * Loads the colour table at the first call and hands out the same one afterwards.
 */
#include "common/ColorLookup.h"

#include "engine/base/Log.h"
#include "engine/base/Single.h"
#include "engine/io/Resources.h"

namespace atlas {

namespace {
struct LoadedColors {
    std::shared_ptr<const ColorsSetup> setup;
};
}  // namespace

const std::vector<engine::Color>& ColorLookup() {
    constexpr std::string_view path = "Colors/Color Setup";
    static const std::vector<engine::Color> none;
    auto& setup = engine::Single<LoadedColors>::Instance().setup;
    // A failed load leaves the pointer null, so each further call tries again and logs again.
    if (!setup) setup = engine::Resources::Load<ColorsSetup>(path);
    if (setup) return setup->_colorLookup;
    engine::LogError("Must contains Color Setup file at" + std::string(path));
    return none;
}

}  // namespace atlas
