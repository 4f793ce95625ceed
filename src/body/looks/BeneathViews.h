// What the user's commands go by: how a structure is beneath the passing views.
#pragma once

namespace atlas {

class ModelObject;

// By its type, by the region filter, or by the sex filter.
bool IsHiddenBeneath(const ModelObject& object);
// Shows it again; what a view alone has hidden looks as before.
void Reveal(ModelObject& object);

}  // namespace atlas
