/*
 * Stores how far each place of a muscle gave way, and tells whether that still fits the places it
 * is meant for. Writing and reading share one layout: a line with the muscle's name, then indented
 * lines with the middle of up to five places and the shift of each. Shifts are kept bit for bit,
 * while middles are rounded, as they only serve the comparison in IsFor.
 */
#include "body/muscles/FoundCourses.h"

#include <algorithm>
#include <bit>
#include <fstream>
#include <iomanip>
#include <numeric>
#include <sstream>
#include <stdexcept>

namespace sample {
namespace {

constexpr size_t Few = 5;  // places, on a line of the file

// Twelve places give three middles, of 5, 5 and 2 places; the last is divided by its own count.
std::vector<Vec> MiddlesOf(const std::vector<Vec>& places) {
  std::vector<Vec> middles;
  for (size_t from = 0; from < places.size(); from += Few) {
    const size_t to = std::min(from + Few, places.size());
    middles.push_back(std::accumulate(places.begin() + long(from), places.begin() + long(to), Vec(0)) / float(to - from));
  }
  return middles;
}

// To the last bit, or the triangles come out otherwise each time: six characters for each number, and "0" for no way at all.
constexpr int Characters = 6, Bits = 6;

// Six bits to a character, lowest first, from '0' to 'o', so none is a space that would split the
// word. 1.0f becomes "000Po0".
std::string Exactly(Vec p) {
  std::string text;
  for (int axis = 0; p != Vec(0) && axis < 3; ++axis)
    for (int i = 0; i < Characters; ++i) text += char('0' + ((uint64_t(std::bit_cast<uint32_t>(p[axis])) >> (Bits * i)) & 63));
  return text.empty() ? "0" : text;
}

Vec ReadExactly(const std::string& text) {
  if (text == "0") return Vec(0);
  if (text.size() != 3 * Characters) throw std::runtime_error(std::string(FoundCoursesFile) + " is torn at \"" + text + "\": without that line, `sample_generator --lay` mends it");
  Vec p;
  for (int axis = 0; axis < 3; ++axis) {
    uint64_t bits = 0;
    // Six times six bits are 36, more than a float has, hence the wider type while shifting.
    for (int i = 0; i < Characters; ++i) bits |= uint64_t(text[size_t(axis * Characters + i)] - '0') << (Bits * i);
    p[axis] = std::bit_cast<float>(uint32_t(bits));
  }
  return p;
}

}  // namespace

FoundCourse::FoundCourse(const std::vector<Vec>& meant, std::vector<Vec> moved) : by(std::move(moved)), middles(MiddlesOf(meant)) {}

// Middles are compared, so one place of five may move by 1 cm, which shifts its middle by 0.2, but
// not by 2 cm, which makes it 0.4.
bool FoundCourse::IsFor(const std::vector<Vec>& meant) const {
  constexpr float Same = 0.3f;
  const std::vector<Vec> now = MiddlesOf(meant);
  return meant.size() == by.size() && std::ranges::equal(now, middles, [](Vec a, Vec b) { return glm::distance(a, b) < Same; });
}

FoundCourses ReadFoundCourses(const std::filesystem::path& tables) {
  FoundCourses courses;
  // Without the file the loop reads nothing and the result is empty: no error.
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
    Vec middle(0);
    places >> middle.x >> middle.y >> middle.z;
    course.middles.push_back(middle);
    // If a whole line is gone, the course comes out shorter than its muscle, and IsFor turns it
    // down.
    for (std::string place; places >> place;) course.by.push_back(ReadExactly(place));
  }
  return courses;
}

void WriteFoundCourses(const FoundCourses& courses, const std::filesystem::path& tables) {
  std::ofstream file(tables / FoundCoursesFile);
  file << "# How far the muscles give way to their neighbours: the middle of some places, and each of them.\n# Written by sample_generator --lay, never by hand.\n" << std::fixed << std::setprecision(2);
  for (const auto& [muscle, course] : courses) {
    file << muscle;
    for (size_t i = 0; i < course.by.size(); ++i) {
      if (const Vec middle = course.middles[i / Few]; i % Few == 0) file << "\n\t" << middle.x << ' ' << middle.y << ' ' << middle.z;
      file << ' ' << Exactly(course.by[i]);
    }
    file << '\n';
  }
  // Also catches a file that could not be opened, since the stream stays failed from then on.
  if (!file.flush()) throw std::runtime_error("Cannot write " + (tables / FoundCoursesFile).string());
}

}  // namespace sample
