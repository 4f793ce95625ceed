// What the user does to the scene as a whole.
#pragma once

#include "common/BodySystems.h"

namespace atlas {
struct Bookmark;
}

namespace atlas::SceneCommands {

// Of which the card of the layers speaks. One that the body lacks, or that is no system to begin with, changes nothing.
BodySystemsType SystemOfCard();
void TurnCardTo(BodySystemsType system);
void MoveCameraAndBodyModelToDefaultPosition();
void ResetAllEnvironment();  // Home
void BeginAnew();            // where no scene of this body was kept: a body without bones shows what it has
void DoUndo();
void DoRedo();
void ChangeSex(Sex sex);  // what the body no longer has is no longer selected
void LoadFromBookmark(const Bookmark& bookmark);

}  // namespace atlas::SceneCommands
