/*
 * Keeps the shapes by name and builds the field of each when it is first asked for. Registering
 * stores only a function, so models may refer to shapes that are added later.
 */
#include "sculpt/Shape.h"

#include <stdexcept>

namespace sample {

const Field& Shape::Model() const {
    // Other threads wait until the first has built the field. If the model throws, the next call
    // tries again.
    std::call_once(_once, [this] { _field = _model(); });
    return _field;
}

// Created on first use, so the static objects that register shapes can run in any order.
ShapeList& ShapeList::Instance() {
    static ShapeList list;
    return list;
}

Shape& ShapeList::Add(const std::string& id, size_t triangles, std::function<Field()> model) {
    auto& shape = _shapes[id];
    if (shape) throw std::logic_error("Two shapes for " + id);
    shape = std::make_unique<Shape>(id, triangles, std::move(model));
    return *shape;
}

void ShapeList::AddMovedRight(const std::string& id, Vec by, const Shape::Reshaping& reshaping) {
    // Captures copies, as it runs long after this call has returned.
    const auto model = [=] {
        const Field moved = FieldOf(id).Mirrored().Moved(by);
        if (!reshaping.back) return moved;
        Box box = moved.Node()->Bounds();
        for (int corner = 0; corner < 8; ++corner)
            box.Add(reshaping.there({corner & 1 ? box.low.x : box.high.x, corner & 2 ? box.low.y : box.high.y,
                                     corner & 4 ? box.low.z : box.high.z}));
        return Formula([=](Vec p) { return moved(reshaping.back(p)); }, box);
    };
    // The left one must be registered already, as its triangle count is read at once.
    Add(id + "_CLONED", Find(id)->triangles, model).copy = {id, by, reshaping};
}

const Shape* ShapeList::Find(const std::string& id) const {
    const auto it = _shapes.find(id);
    return it == _shapes.end() ? nullptr : it->second.get();
}

void ShapeList::SetTissue(const std::string& id, const Tissue& tissue) {
    // Either side may be absent and is then passed over.
    for (const std::string& side : {id, id + "_CLONED"})
        if (const auto it = _shapes.find(side); it != _shapes.end()) it->second->ConsistOf(tissue);
}

const Field& FieldOf(const std::string& id) {
    const Shape* shape = ShapeList::Instance().Find(id);
    if (!shape) throw std::runtime_error("There is no shape " + id);
    return shape->Model();
}

}  // namespace sample
