// The list of all shapes: one entry for each structure of the body, filled by the files in body/.
#pragma once

#include <map>
#include <mutex>
#include <optional>
#include <string>

#include "sculpt/Paint.h"
#include "sculpt/Reduce.h"

namespace sample {

// The form that a shape is lit as, if any, and how far above it the shape's own light returns.
struct Lighting {
    Field form;
    float soft = 0;
};

class Shape {
public:
    std::string id;
    size_t triangles;

    Shape(std::string name, size_t budget, std::function<Field()> model)
        : id(std::move(name)), triangles(budget), _model(std::move(model)) {}

    // The finest detail in centimetres; needed for thin walls and holes that the budget alone would overlook.
    Shape& Detail(float cell) { return _detail = cell, *this; }
    // Gives that share of the triangles to an area that is looked at more closely, as the face of the skin.
    Shape& Finer(std::function<Field()> area, float share) {
        return _finer = std::move(area), _finerShare = share, *this;
    }
    // Draws this area larger in the texture, instead of the finer one.
    Shape& SharpAt(std::function<Field()> area) { return _sharpAt = std::move(area), *this; }
    // Texels to a centimetre, for what is small or looked at closely.
    Shape& Sharp(float density) { return _density = density, *this; }
    // Instead of the painter of the structure's material.
    Shape& Painted(Painter painter) { return _painter = std::move(painter), *this; }
    // Lit as if it were all of this form, of which it is a piece: where it ends, no edge is seen. With a `soft` width
    // it only grows out of the form: its own light returns over so many centimetres above it.
    Shape& LitAs(std::function<Field()> form, float soft = 0) {
        return _litAs = std::move(form), _litSoftly = soft, *this;
    }
    // Keeps loose pieces however small; without this, crumbs are swept away.
    Shape& Loose() { return _crumbs = 0, *this; }
    // Keeps only the largest piece.
    Shape& Single() { return _crumbs = 1, *this; }

    // For a right one that is the mirrored left one, moved. It gets the same triangles, and so can wear its textures.
    // It may have a form of its own as well, where each place of the moved one goes `there`.
    struct Reshaping {
        std::function<Vec(Vec)> there, back;
    };
    struct Copy {
        std::string of;
        Vec by;
        Reshaping reshaping{};
    };
    std::optional<Copy> copy;
    // The same mesh at another place.
    bool IsOnlyMoved() const { return copy && !copy->reshaping.there; }

    const Field& Model() const;
    float DetailSize() const { return _detail; }
    float Density() const { return _density; }
    float Crumbs() const { return _crumbs; }
    bool IsSingle() const { return _crumbs >= 1; }
    FineArea FinerArea() const { return _finer ? FineArea{_finer(), _finerShare} : FineArea{}; }
    Field SharpArea() const { return _sharpAt ? _sharpAt() : FinerArea().area; }
    const Painter& OwnPainter() const { return _painter; }
    Lighting LitBy() const { return {_litAs ? _litAs() : Field(), _litSoftly}; }

private:
    std::function<Field()> _model;
    std::function<Field()> _finer, _sharpAt, _litAs;
    Painter _painter;
    float _detail = 0, _crumbs = 0.03f, _finerShare = 0, _density = 0, _litSoftly = 0;
    mutable Field _field;
    mutable std::once_flag _once;
};

class ShapeList {
public:
    static ShapeList& Instance();
    // `id` as in tables/structures.tsv; of paired structures the body's left one. A right one that is no mirror image
    // of the left is added as well, as id + "_CLONED", modelled where it is.
    Shape& Add(const std::string& id, size_t triangles, std::function<Field()> model);
    void AddMovedRight(const std::string& id, Vec by, const Shape::Reshaping& reshaping = {});
    const Shape* Find(const std::string& id) const;
    const std::map<std::string, std::unique_ptr<Shape>>& All() const { return _shapes; }

private:
    std::map<std::string, std::unique_ptr<Shape>> _shapes;
};

// The field of another shape, to lie against it or to leave room for it. Shapes must not ask for each other in circles.
const Field& FieldOf(const std::string& id);

// A file in body/ registers its shapes with one such static object.
struct Shapes {
    explicit Shapes(void (*add)(ShapeList&)) { add(ShapeList::Instance()); }
};

}  // namespace sample
