// The sample atlas as other modelling programs would have exported it: every mesh in a nameless node below that of its
// structure.
#pragma once

#include "engine/io/Files.h"

engine::Path AtlasOfNestedMeshes();  // only its model; made at its first use
