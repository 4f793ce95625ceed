// The rows that name what is painted on a bone: its parts and surfaces, and the attachments of muscles. An area that
// none of them names is bare bone for the user.
#pragma once

#include "body/model/BodyModel.h"
#include "content/rows/HierarchyIO.h"

namespace atlas::AreaRows {

// Those that a tap on an area may mean: of all kinds together, or only the attachments.
SkeletalPartList On(const ModelObject& bone, SkeletalPartHierarchy::CoverType kind);
// Of a bone or a muscle, in their stored order.
HierarchyIOList AttachmentsOf(const ModelObject& object);
// For the log: attachments that nobody sees, because neither the body nor the row itself names one of their ends.
void TellLostAttachments(const BodyModel& body);

}  // namespace atlas::AreaRows
