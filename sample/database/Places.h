// Finds places on the surfaces of the model scene, for the pins of parts and attachments.
#pragma once

#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <vector>

#include <glm/glm.hpp>

namespace sample {

class Places {
public:
    explicit Places(const std::filesystem::path& scene);  // the file may be absent: then there is no place anywhere

    const std::set<std::string>& Nodes() const { return _nodes; }  // those with a mesh

    // As the database stores them, in the program's space; empty when the structure has no mesh.
    struct Place {
        std::string position, normal, bodyRotation;
    };
    // `point` is "x,y,z" in the structure's box, as the tables write it.
    Place On(const std::string& structure, const std::string& point) const;

private:
    struct Surface {
        std::vector<glm::vec3> positions, normals;
        glm::vec3 low, high;
    };
    std::set<std::string> _nodes;
    std::map<std::string, Surface> _surfaces;
};

}  // namespace sample
