#include "engine/rays/RayShape.h"

#include "engine/rays/ShapeBoxes.h"
#include "engine/render/Renderer.h"

namespace engine {

RayShape::RayShape() { ShapeBoxes::Add(*this); }
RayShape::~RayShape() { ShapeBoxes::Remove(*this); }

// A scene file sets fields without telling.
void RayShape::OnCreated() { ShapeBoxes::Changed(*GetNode()); }

Renderer* RayShape::ShownBy() const { return GetNode()->Get<Renderer>(); }

}  // namespace engine
