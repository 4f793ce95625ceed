// Whether other programs use this one's data folder.
#pragma once

namespace engine::SharedFolder {

bool IsInUseByOthers();  // that run now, and have asked this, too

}  // namespace engine::SharedFolder
