// How vessels and nerves find their course: from the places that they are meant to pass, around bones, muscles and each
// other, and under the skin.
#pragma once

#include <optional>
#include <string>

#include "sculpt/Field.h"
#include "sculpt/Solid.h"

namespace sample {

enum class Laid {
  Deep,  // beside bones and muscles, and out of the fat
  Flat,  // right under the skin
  Free,  // as the places say, beside the muscles: through a bone only where they lie in it
  OnBed,  // free, but on the front of the tree's bed: its first place stays, the others rise or sink until they lie there
};

// The side on which a muscle is passed, where the places alone leave that open, or an organ. Only the organs that are named are heeded,
// and they must not ask for the vessel or nerve themselves.
struct Side {
  std::string body;
  Vec towards;
};
inline constexpr Vec Inwards{0};  // away from the skin

// How much a way may leave what its places and its neighbours say for a smoother bend.
enum class Room { None, Little, Ample };

struct Laying {
  Laid laid;
  std::vector<std::string> through;  // the muscles that it pierces
  std::vector<Side> past;
  std::vector<std::string> around;  // the vessels that are there already
  // From its ends to where it goes on in others, so that no corner is left between them.
  std::optional<Vec> before{}, after{};
  Room room = Room::Ample;
};

// A way as it was meant and as it was laid, place by place.
struct Course {
  std::vector<Vec> meant, laid;
  Laying laying;
  // How far what lies beside the meant way, or begins on it, has to move to lie there still. Nothing when it is far away.
  Vec ShiftAt(Vec p) const;
  float DistanceTo(Vec p) const;  // of the meant way
};

inline constexpr float UnderTheSkin = 0.1f;  // what lies right there
// Right under the skin, for something that thick; in the neck under its thin muscle, too.
Vec UnderSkin(Vec at, float radius);

// The ends stay, as other vessels go on from there.
std::vector<Vec> Lay(const std::vector<Vec>& meant, const std::vector<float>& radii, const Laying& laying);
// What was laid, in even steps, as if drawn with one stroke: each place may leave its own by its `room`, though not into what lies beside it.
std::vector<Vec> DrawnAlong(const std::vector<Station>& laid, std::vector<float> room, const Laying& laying);
// How far the nearest muscle, tendon or bone is; the skull is left out.
float FromFlesh(Vec p);
bool IsFlesh(const std::string& id);
// From now on it goes by what was made before. That spares laying all muscles, when the skin alone is made anew.
void TakeFlesh(std::vector<Solid::Triangle> made);
// In and below the skull the places alone lead what does not run under the skin: there is no room to spare.
bool IsLedByPlaces(Vec meant, Laid laid);

}  // namespace sample
