// Which structures share their learning content.
#include "body/model/ModelObject.h"
#include "content/rows/AbstractObjectContent.h"
#include "state/LearningTextModel.h"

namespace atlas {

bool LearningTextModel::IsSameLearningTextModel(const ModelObject* a, const ModelObject* b) {
    // Two structures without a known system pass this test, as Unknown equals Unknown.
    if (!a || !b || a->GetParentSystemType() != b->GetParentSystemType()) return false;
    // Bones don't share by group: the full id has to match.
    if (a->GetParentSystemType() == BodySystemsType::Skeletal) return a->ObjectId() == b->ObjectId();
    const std::string& group = a->Texts()->MainGroup;
    // Without the test for empty text, structures without a main group would all count as sharing.
    return !group.empty() && group == b->Texts()->MainGroup;
}

}  // namespace atlas
