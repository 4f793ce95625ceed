#pragma once

namespace atlas {

// Tells the interface state what it needs to know of the body.
void BindBody();

}  // namespace atlas
