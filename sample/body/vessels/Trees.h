// The trees of vessels and nerves as they are planned, and how each one's runs are laid among the others.
#pragma once

#include <mutex>
#include <span>

#include "body/vessels/Vessel.h"

namespace sample {

struct Plan {
  std::function<std::vector<Run>()> makeRuns;
  TreeStyle style;
  std::vector<Run> runs;
  std::vector<Course> courses;
  Field heeded;
  std::once_flag runsOnce, coursesOnce, heededOnce;
  bool isWritten = false;  // its runs ask for no other shape

  const std::vector<Run>& Runs() {
    std::call_once(runsOnce, [this] { runs = makeRuns(); });
    return runs;
  }
};
std::map<std::string, Plan>& Plans();

bool IsAmong(const std::string& id, std::span<const char* const> names);  // by how it begins
bool IsNerve(const std::string& id);
enum Kind { Artery, Vein, Nerve };
Kind KindOf(const std::string& id);
inline constexpr const char* GreatVessels[] = {"pars ascendens aortae", "arcus aortae", "pars thoracica aortae", "pars abdominalis aortae", "truncus pulmonalis", "v. cava superior", "v. cava inferior"};

// What has room enough bends as smoothly as what has grown, and runs out into twigs; the others keep to their places.
Room RoomFor(const std::string& id);
// The places of a run, a centimetre apart, with the radius there; its tube runs between two of them.
struct RunPlaces {
  std::vector<Vec> way;
  std::vector<float> radii;
  size_t from = 0, to = 0;
};
RunPlaces PlacesOf(const Run& run, Room room);

// Around the places of a tree, and where it may give way to.
Box RoomOf(Plan& plan);
Box Mirrored(const Box& box);  // the same on the right
bool Meet(const Box& a, const Box& b);
bool HasOwnRight(const std::string& id);

float Apart(Vec p, const std::vector<Vec>& way);
// The piece of a way that is nearest to a place.
size_t NearestPiece(const std::vector<Vec>& way, Vec p);
// The runs of its kind that a run may go on in.
std::vector<const Run*> RunsAround(const std::string& id, const std::vector<Run>& runs);
// Whether nothing of its kind goes on from the end of a run.
bool IsFree(const Run& run, bool last, const std::string& id, const std::vector<const Run*>& around);

const std::vector<Course>& CoursesOf(const std::string& id);
std::vector<Course> CoursesOf(const std::vector<Run>& runs, const TreeStyle& style, const std::string& id);

}  // namespace sample
