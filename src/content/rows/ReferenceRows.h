// Rows of the small tables: regions and what lies in them, sexes, structures that also belong to a further body system,
// quiz questions.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "common/BodySystems.h"

namespace atlas {

struct Neighbour {
    std::string Name;  // of a region
    BodyObjectPosition Position = BodyObjectPosition::Unknown;
    bool operator==(const Neighbour&) const = default;
};

struct Neighbours {
    std::map<BodyObjectPosition, std::vector<Neighbour>> NeighbourList;  // by the side of the region itself
};

// A region of the body that the user can lock.
struct RegionEntry {
    int DBId = 0;
    std::string Name;
    bool Cloned = false;  // there is one on the left and one on the right
    std::string Neighbours;

    // Parsed at every call; none without neighbours. Throws std::invalid_argument for a text that says no side, or the
    // same one twice.
    std::optional<atlas::Neighbours> NeighbourMap() const;
    static atlas::Neighbours Parse(std::string_view neighbours);
    static std::vector<Neighbour> ParseNeighbourList(std::string_view list);
};

struct RegionObjectEntry {
    int DBId = 0;
    int RegionId = 0;
    std::string ObjectId;
};

struct SexObjectEntry {
    int DBId = 0;
    int Sex = 0;  // 1 male, 2 female
    std::string ObjectId;
};

// Places a structure in a further body system, on one of its layers.
struct BodySystemExtension {
    int DbId = 0;
    std::string ObjectId;
    std::string SystemValue;  // the name of a BodySystemsType
    int Layer = 0;

    BodySystemsType SystemEnum() const;  // an unknown name is logged
    bool operator==(const BodySystemExtension& other) const {
        return ObjectId == other.ObjectId && SystemValue == other.SystemValue && Layer == other.Layer;
    }
};

struct QuestionEntry {
    int Id = 0;
    std::string Category;
    int Type = 0;
    std::string EPosterID;
    std::string CorrectAnswers;
    int AnswerCount = 0;
};

}  // namespace atlas
