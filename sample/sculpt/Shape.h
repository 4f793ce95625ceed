// The list of all shapes: one entry for each structure of the body, filled by the files in body/.
#pragma once

#include <map>
#include <mutex>
#include <optional>
#include <string>

#include "sculpt/Paint.h"
#include "sculpt/Reduce.h"
#include "sculpt/Slender.h"

namespace sample {

// The form that a shape is lit as, if any, and how far from its surface the shape's own light returns.
struct Lighting {
    Field form;
    float soft = 0;
};

// How a sheet shows what it lies on. That stays when the user hides what lies beneath, so tint little.
struct Veil {
    float relief = 1;      // the share of its form that is seen
    float tint = 0.15f;    // and of its colour
    float soft = 0.5f;     // centimetres: what is finer is lost, so that a groove is no crack
    float deepest = 0.8f;  // beneath the surface; farther nothing is seen
};

// What the tables say of a structure.
struct Tissue {
    Painter painter;
    bool isPaired = false;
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
    // Texels to a centimetre, for what is small or looked at closely, and at most for all of it.
    Shape& Sharp(float density, int most = 512 * 512) { return _density = density, _mostTexels = most, *this; }
    // Instead of the painter of the structure's material.
    Shape& Painted(Painter painter) { return _painter = std::move(painter), *this; }
    // Lit as if it were all of this form, of which it is a piece: where it ends, no edge is seen. With a `soft` width
    // it only comes to the surface of the form: its own light returns over so many centimetres above it, and beneath,
    // where it is seen when the others are hidden.
    Shape& LitAs(std::function<Field()> form, float soft = 0) {
        return _litAs = std::move(form), _litSoftly = soft, *this;
    }
    // A sheet through which these structures are seen: near they are high, farther away they sink, in its light alone.
    Shape& Showing(std::vector<std::string> beneath, const Veil& veil = {}) {
        return _beneath = std::move(beneath), _veil = veil, *this;
    }
    // Towards its border a sheet takes the colour of what it lies on, over that width, in streaks along its fibres.
    // Thinner borders would fray instead.
    Shape& Feathered(std::vector<std::string> over, float width = 0.8f) {
        return _over = std::move(over), _feathers = width, *this;
    }
    // With a relief that its neighbours don't heed when they share the room.
    Shape& Raised(std::function<float(Vec)> height, float highest) {
        return _model = [plain = _model, height, highest] { return plain().Ridged(height, highest); }, *this;
    }
    // With a part that its neighbours leave whole.
    Shape& Joined(std::function<Field()> part, float blend) {
        return _model = [plain = _model, part, blend] { return plain().Join(part(), blend); }, *this;
    }
    // Only what lies within that room is seen of it. Neighbours that share the room with it don't heed that.
    Shape& Trimmed(std::function<Field()> room, float blend) {
        return _model = [plain = _model, room, blend] { return plain().Keep(room(), blend); }, *this;
    }
    // Consists of tubes, which bend as smoothly as its triangles allow; those that it does not need are `spared`.
    Shape& Branching(std::function<Branches()> branches, bool spared = false, TubeEnds ends = TubeEnds::Domed) {
        return _branches = std::move(branches), _isSparing = spared, _ends = ends, *this;
    }
    // Its ends grow into this ground and take on its light and colour. Neighbours that share the room don't heed it.
    Shape& Rooted(std::function<Field()> ground, float foot) {
        constexpr float Light = 0.12f;
        _model = [plain = _model, ground, foot] { return plain().Rooted(ground(), foot); };
        return LitAs(ground, Light);
    }
    // Keeps loose pieces however small; without this, crumbs are swept away.
    Shape& Loose() { return _crumbs = 0, *this; }
    // Keeps only the largest piece.
    Shape& Single() { return _crumbs = 1, *this; }

    // No part of the body: it keeps its form when the body is drawn into its proportions.
    Shape& Rigid() { return _isRigid = true, *this; }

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
    int MostTexels() const { return _mostTexels; }
    float Crumbs() const { return _crumbs; }
    bool IsSingle() const { return _crumbs >= 1; }
    FineArea FinerArea() const { return _finer ? FineArea{_finer(), _finerShare} : FineArea{}; }
    Branches BranchesOf() const { return _branches ? _branches() : Branches{}; }
    bool IsRigid() const { return _isRigid; }
    bool IsSparing() const { return _isSparing; }
    TubeEnds EndsOf() const { return _ends; }
    Field SharpArea() const { return _sharpAt ? _sharpAt() : FinerArea().area; }
    // What the tables say of it, for those that are painted as it looks.
    void ConsistOf(const Tissue& tissue) { _tissue = tissue; }
    const Painter& Look() const { return _painter ? _painter : _tissue.painter; }
    bool IsPaired() const { return _tissue.isPaired; }
    const std::vector<std::string>& Beneath() const { return _beneath; }
    const Veil& Veiled() const { return _veil; }
    const std::vector<std::string>& Over() const { return _over; }
    float Feathers() const { return _feathers; }
    Lighting LitBy() const { return {_litAs ? _litAs() : Field(), _litSoftly}; }

private:
    std::function<Field()> _model;
    std::function<Field()> _finer, _sharpAt, _litAs;
    std::function<Branches()> _branches;
    bool _isSparing = false, _isRigid = false;
    TubeEnds _ends = TubeEnds::Domed;
    Painter _painter;
    Tissue _tissue;
    std::vector<std::string> _beneath, _over;
    Veil _veil;
    float _feathers = 0;
    float _detail = 0, _crumbs = 0.03f, _finerShare = 0, _density = 0, _litSoftly = 0;
    int _mostTexels = 0;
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
    void SetTissue(const std::string& id, const Tissue& tissue);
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
