#include "body/muscles/FoundCourses.h"

#include <algorithm>
#include <fstream>
#include <numeric>
#include <sstream>
#include <stdexcept>

namespace sample {
namespace {

constexpr size_t Few = 5;  // places, on a line of the file

std::vector<Vec> MiddlesOf(const std::vector<Vec>& places) {
  std::vector<Vec> middles;
  for (size_t from = 0; from < places.size(); from += Few) {
    const size_t to = std::min(from + Few, places.size());
    middles.push_back(std::accumulate(places.begin() + long(from), places.begin() + long(to), Vec(0)) / float(to - from));
  }
  return middles;
}

// Short: without zeros at the end, and never "-0".
std::string Text(float value) {
  char text[32];
  std::snprintf(text, sizeof text, "%.2f", double(value));
  std::string number = text;
  number.erase(number.find_last_not_of('0') + 1);
  if (number.back() == '.') number.pop_back();
  return number == "-0" ? "0" : number;
}

std::string Text(Vec p) {
  const std::string text = Text(p.x) + ',' + Text(p.y) + ',' + Text(p.z);
  return text == "0,0,0" ? "0" : text;
}

Vec ReadVec(const std::string& text) {
  Vec p(0);
  if (text != "0" && std::sscanf(text.c_str(), "%f,%f,%f", &p.x, &p.y, &p.z) != 3)
    throw std::runtime_error(std::string(FoundCoursesFile) + ": \"" + text + "\" is no place; without its line, `sample_generator --lay` mends the file");
  return p;
}

}  // namespace

FoundCourse::FoundCourse(const std::vector<Vec>& meant, std::vector<Vec> moved) : by(std::move(moved)), middles(MiddlesOf(meant)) {}

bool FoundCourse::IsFor(const std::vector<Vec>& meant) const {
  constexpr float Same = 0.05f;
  const std::vector<Vec> now = MiddlesOf(meant);
  return meant.size() == by.size() && std::ranges::equal(now, middles, [](Vec a, Vec b) { return glm::distance(a, b) < Same; });
}

FoundCourses ReadFoundCourses(const std::filesystem::path& tables) {
  FoundCourses courses;
  std::ifstream file(tables / FoundCoursesFile);
  std::string muscle;
  for (std::string line; std::getline(file, line);) {
    if (line.empty() || line[0] == '#') continue;
    if (line[0] != '\t') {
      muscle = line;
      continue;
    }
    FoundCourse& course = courses[muscle];
    std::istringstream places(line);
    std::string place;
    places >> place, course.middles.push_back(ReadVec(place));
    while (places >> place) course.by.push_back(ReadVec(place));
  }
  return courses;
}

void WriteFoundCourses(const FoundCourses& courses, const std::filesystem::path& tables) {
  std::ofstream file(tables / FoundCoursesFile);
  file << "# How far the muscles give way to their neighbours: the middle of some places, and each of them.\n# Written by sample_generator --lay, never by hand.\n";
  for (const auto& [muscle, course] : courses) {
    file << muscle;
    for (size_t i = 0; i < course.by.size(); ++i) {
      if (i % Few == 0) file << "\n\t" << Text(course.middles[i / Few]);
      file << ' ' << Text(course.by[i]);
    }
    file << '\n';
  }
  if (!file.flush()) throw std::runtime_error("Cannot write " + (tables / FoundCoursesFile).string());
}

}  // namespace sample
