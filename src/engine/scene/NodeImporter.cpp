/*
 * Keeps one replaceable factory function for the whole program and makes importers through it;
 * while none is set, Make returns null.
 */
#include "engine/scene/NodeImporter.h"

namespace engine {

namespace {
// Built on first use, so a maker may be set even during static initialisation.
NodeImporter::Maker& Stored() {
    static NodeImporter::Maker maker;
    return maker;
}
}  // namespace

bool NodeImporter::SetMaker(Maker maker) {
    Stored() = std::move(maker);
    return true;
}

const NodeImporter::Maker& NodeImporter::TheMaker() { return Stored(); }

std::unique_ptr<NodeImporter> NodeImporter::Make(Node& target, std::string_view path) {
    return Stored() ? Stored()(target, path) : nullptr;
}

}  // namespace engine
