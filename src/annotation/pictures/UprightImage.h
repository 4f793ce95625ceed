// Cameras store a photograph as their sensor lay, and note in the file how it has to be turned (EXIF orientation).
#pragma once

#include "engine/render/Image.h"

namespace atlas {

// A PNG or JPEG file as it is meant to be seen. Throws what Image::Decode throws; a broken note counts as none.
engine::Image DecodeUpright(engine::ByteSpan file);

}  // namespace atlas
