// Finds places on the surfaces of the model scene, for the pins of parts and attachments.
#pragma once

#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <vector>

#include "database/Atlas.h"
#include "sculpt/Sight.h"

namespace sample {

class Places {
public:
    explicit Places(const std::filesystem::path& out);  // the body may be absent: then there is no place anywhere

    const std::set<std::string>& Nodes() const { return _nodes; }  // those with a mesh

    // As the database stores them, in the program's space; empty when the structure has no mesh.
    struct Place {
        std::string position, normal, bodyRotation;
        Vec at{0}, facing{0};  // the first two in the space of the mesh
        std::string foramen;   // whose opening it is
    };
    Place Of(const std::string& structure, const NamedPart& part) const;
    Place OfArea(const std::string& structure, const std::string& kind, const std::string& color) const;
    // Where its label points, and from where it is best seen; what the program finds by itself is empty.
    Place Focus(const Entry& entry) const;
    // The same place, with the body turned so that nothing of the structure lies before it.
    Place InPlainView(const std::string& structure, const Place& place) const;
    // Nor any of its neighbours, and from a side near to that from which the structure is seen best.
    Place InPlainView(const std::string& structure, const Place& place, const View& view,
                      const std::vector<std::string>& neighbours) const;

private:
    Place SeenFrom(const std::string& structure, const Place& place, Vec wanted, const Cover& further) const;
    std::vector<Patch> PatchesOf(const Mesh& mesh, const Place& place) const;
    Vec MouthOf(const std::string& foramen, const Mesh& bone, Vec place, Vec from) const;
    bool IsCoveredBy(const std::string& node, Vec from, Vec direction) const;

    std::set<std::string> _nodes;
    std::map<std::string, Mesh> _meshes;
    std::map<std::string, Box> _boxes;                 // around these
    std::map<std::vector<std::string>, Place> _areas;  // by structure, kind and colour
};

}  // namespace sample
