// Whether the structures run and lie where their texts say: tables/courses/ and tables/relations.tsv, measured on the
// finished body.
#pragma once

#include <optional>

#include "body/joints/Beneath.h"
#include "body/muscles/Arrangement.h"
#include "examination/Solids.h"
#include "output/Faults.h"

namespace sample {

// One statement about two structures, or about one and its size.
struct Statement {
    Named structure;
    std::vector<std::string> places;  // that it is said of; none: all of the structure
    std::string relation;
    std::optional<Named> other;
    float centimetres;  // or cubic ones; 0: as usual for the relation

    std::vector<Named> Names() const;  // of all that is needed to measure it
};
std::vector<Statement> ReadCourses(const std::filesystem::path& tables);

// What they say of two whole muscles.
std::vector<MuscleOrder> MuscleOrdersIn(const std::vector<Statement>& courses);
// Where they say what lies deep to what, be it in one place.
Coverings CoveringsIn(const std::vector<Statement>& courses);

std::vector<Fault> FalseCourses(const std::vector<Statement>& courses, const Solids& solids);

}  // namespace sample
