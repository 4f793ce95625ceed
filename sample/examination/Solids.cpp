/*
 * Makes the solids of structures and their parts when they are first asked for, and keeps them.
 * The constructor sorts the structures by side and reads the pins; Of turns a name and a side into
 * a key and has Triangles gather the surface, which takes a part from PartOf and mirrors the left
 * model where the right has none of its own. Several threads may call Of at once. The structures
 * and models are held by reference and pointer, so they must outlive the object.
 */
#include "examination/Solids.h"

#include <stdexcept>

#include "output/AreaTables.h"
#include "sculpt/Paint.h"
#include "sculpt/Parallel.h"
#include "sculpt/Texels.h"
#include "sculpt/Ways.h"

namespace sample {

std::string Named::Text() const {
    return id + (side == 'l' ? ", left" : side == 'r' ? ", right" : "") + (part.empty() ? "" : ": " + part);
}

Named ReadNamed(const std::string& text) {
    Named named;
    const size_t colon = text.find(": ");
    named.id = text.substr(0, colon);
    if (colon != std::string::npos) named.part = text.substr(colon + 2);
    // Tested after the part is cut off, so an ending of the part's name does not count. "ren_r"
    // becomes the id "ren" with side 'r'.
    if (named.id.ends_with("_l") || named.id.ends_with("_r"))
        named.side = named.id.back(), named.id.resize(named.id.size() - 2);
    return named;
}

Solids::Solids(const std::vector<Structure>& structures, const std::vector<const Model*>& models,
               std::set<std::string> examined, const std::filesystem::path& tables)
    : _structures(structures), _examined(std::move(examined)) {
    for (const Model* model : models) _models[model->id] = model;
    for (const Structure& s : structures)
        if (s.IsPaired() || s.IsTwin())
            _paired.insert(s.id);
        else if (s.side != "middle")
            _oneSided.insert(s.id);
    for (const TableRow& row : ReadTable(tables / "parts.tsv"))
        if (row.at("kind") == "landmark" || row.at("kind") == "foramen")
            _pins[{row.at("structure"), row.at("latin")}] = ReadPoint(row.at("from"));
}

bool Solids::IsSymmetric(const std::string& id) const {
    constexpr float Middle = 0.05f;
    // A paired structure without a right model of its own is mirrored, hence symmetric. An
    // unpaired one has to be centred on the plane x = 0.
    if (IsPaired(id)) return !HasOwnRight(id);
    return !IsOneSided(id) && std::abs(Of({id}, 'l').Bounds().Centre().x) < Middle;
}

const Solid& Solids::Of(const Named& named, char side) const {
    if (named.side) side = named.side;
    // Stands after the line above so that it wins over a side in the name too: all sides of an
    // unpaired structure share one solid.
    if (!IsPaired(named.id)) side = 'l';
    Lazy* lazy;
    {
        // The lock covers just the lookup. Entries of a std::map stay where they are when others
        // are added, so the pointer holds after it is released.
        const std::lock_guard lock(_lock);
        lazy = &_solids[named.id + side + named.part];
    }
    // Threads that want the same solid wait for one to make it, while different solids are made
    // side by side. If Triangles throws, the flag stays unset and the next call tries again.
    std::call_once(lazy->once, [&] { lazy->solid = std::make_unique<Solid>(Triangles(named, side)); });
    return *lazy->solid;
}

std::vector<Placed> Solids::All(const std::string& names) const {
    std::vector<Placed> all;
    for (const Structure& s : _structures)
        if (Matches(s, names) && Has(s.id))
            for (char side : IsPaired(s.id) ? std::string("lr") : std::string("l")) all.push_back({&s, side});
    // The results are dropped here: the calls fill the store, so that later ones find the solids
    // ready.
    InParallel(int(all.size()), [&](int from, int to) {
        for (size_t i = size_t(from); i < size_t(to); ++i) Of(all[i]);
    });
    return all;
}

bool Solids::IsMirrored(const Placed& one, const Placed& other) const {
    const auto mirrored = [&](const Placed& placed) {
        return IsPaired(placed.structure->id) && !HasOwnRight(placed.structure->id);
    };
    return one.side == 'r' && mirrored(one) && mirrored(other);
}

std::vector<Solid::Triangle> Solids::Triangles(const Named& named, char side) const {
    const Model& left = *_models.at(named.id);
    const auto triangles = [&](const Model& model) {
        return named.part.empty() ? TrianglesOf(model.mesh) : PartOf(model, named.part);
    };
    std::vector<Solid::Triangle> all;
    // 'l' takes the left triangles, 'r' the right ones, and 'b' both in one list.
    if (side != 'r') all = triangles(left);
    if (side == 'l') return all;
    const auto right = _models.find(named.id + "_CLONED");
    std::vector<Solid::Triangle> others = triangles(right == _models.end() ? left : *right->second);
    if (right == _models.end())
        for (Solid::Triangle& triangle : others)
            for (Vec& corner : triangle) corner = Mirror(corner);
    all.insert(all.end(), others.begin(), others.end());
    return all;
}

// The places of its texels or its pin, each as a triangle without size.
std::vector<Solid::Triangle> Solids::PartOf(const Model& model, const std::string& part) const {
    constexpr int Every = 3;
    std::vector<Solid::Triangle> places;
    if (const auto pin = _pins.find({model.id, part}); pin != _pins.end()) {
        const Box box = model.mesh.Bounds();
        // The pin is kept in shares of the box: 0.5 in a box from 2 to 6 means 4. That place may
        // lie off the surface, so the nearest spot on it is taken.
        const Vec at = NearestSpot(model.mesh, box.low + pin->second * box.Size()).at;
        return {{at, at, at}};
    }
    for (const PaintedMap& map : model.maps)
        for (const PaintedArea& area : map.areas) {
            if (area.name != part) continue;
            const Vec colour = Colour(area.colour.c_str());
            // One texel in nine is enough to show where the area lies, and keeps the number of
            // places down.
            for (const Texel& texel : TexelsOf(model.mesh, map.picture.width, map.picture.height))
                if (texel.x % Every == 0 && texel.y % Every == 0 &&
                    glm::distance(map.picture.Get(texel.x, texel.y), colour) < 0.01f)
                    places.push_back({texel.point, texel.point, texel.point});
        }
    // Also reached when the area is painted but none of the texels looked at has its colour.
    if (places.empty()) throw std::runtime_error(model.id + " has no part " + part);
    return places;
}

}  // namespace sample
