// Where the muscles found room among their neighbours. It is written down beside the tables, so that a muscle that changes
// moves no other.
#pragma once

#include <filesystem>
#include <map>
#include <set>
#include <string>

#include "sculpt/Field.h"

namespace sample {

struct FoundCourse {
  std::vector<Vec> by;       // how far each place of the muscle gave way to its neighbours
  std::vector<Vec> middles;  // of a few places at a time, where they would be without neighbours

  FoundCourse() = default;
  FoundCourse(const std::vector<Vec>& meant, std::vector<Vec> by);
  // It was found for these places, or nearly: where a bone has been mended, what holds on to it keeps its course.
  bool IsFor(const std::vector<Vec>& meant) const;
};
using FoundCourses = std::map<std::string, FoundCourse>;  // by muscle

inline constexpr const char* FoundCoursesFile = "found_courses.txt";
FoundCourses ReadFoundCourses(const std::filesystem::path& tables);
// In the order of their names, with a line of its own for each name: branches that change different muscles can be merged.
void WriteFoundCourses(const FoundCourses& courses, const std::filesystem::path& tables);

// Before the first muscle is asked for its shape. What has no course here, or other places by now, is laid anew beside its neighbours;
// and so are these, with all that they touch.
void SetFoundCourses(FoundCourses courses, std::set<std::string> anew = {});
// Of all muscles, as they lie now.
const FoundCourses& CoursesOfMuscles();

}  // namespace sample
