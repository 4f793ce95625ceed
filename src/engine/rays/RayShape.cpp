#include "engine/rays/RayShape.h"

#include "engine/render/Renderer.h"
#include "engine/scene/Places.h"

namespace engine {

namespace {
std::vector<RayShape*>& Shapes() {
    static auto* shapes = new std::vector<RayShape*>();  // outlives static components
    return *shapes;
}
}  // namespace

const std::vector<RayShape*>& RayShape::All() { return Shapes(); }

RayShape::RayShape() { Shapes().push_back(this); }

RayShape::~RayShape() {
    Shapes().erase(std::ranges::find(Shapes(), this));
    Places::Changed();
}

void RayShape::OnEnabled() { Places::Changed(); }

Renderer* RayShape::ShownBy() const { return GetNode()->Get<Renderer>(); }

}  // namespace engine
