#include "engine/scene/NodeImporter.h"

namespace engine {

namespace {
NodeImporter::Maker& TheMaker() {
    static NodeImporter::Maker maker;
    return maker;
}
}  // namespace

bool NodeImporter::SetMaker(Maker maker) {
    TheMaker() = std::move(maker);
    return true;
}

std::unique_ptr<NodeImporter> NodeImporter::Make(Node& target, std::string_view path) {
    return TheMaker() ? TheMaker()(target, path) : nullptr;
}

}  // namespace engine
