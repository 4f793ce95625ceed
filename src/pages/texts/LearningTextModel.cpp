/*
 * Finds the entry of a learning text that belongs to a position in it, and decides whether a new
 * selection keeps the same text. ListNodes and TextNodes are matched by index, so TextNodes must
 * be filled from the same text before a lookup can succeed.
 */
#include "pages/texts/LearningTextModel.h"

#include <cstdlib>

#include "body/model/ModelObject.h"
#include "content/rows/AbstractObjectContent.h"
#include "engine/base/Log.h"

namespace atlas {

// Signs are dropped, so positions may count up or down. With starts 0, 100 and 250, position 50
// gives index 1, while 100 gives 2, since a start must lie strictly below. Past the last start the
// last index is returned. Testing for it first keeps i + 1 in range.
int LearningTextModel::FindIndex(int textPosition) const {
    const int position = std::abs(textPosition);
    const int count = static_cast<int>(TextNodes.size());
    const auto isBelow = [&](int index) {
        return std::abs(TextNodes[static_cast<std::size_t>(index)].StartPositionY) > position;
    };
    for (int i = 0; i < count; ++i)
        if (i == count - 1 || (isBelow(i) && (i == 0 || isBelow(i + 1)))) return i;
    engine::LogInfo("couldn't find index for textPosition: " + std::to_string(position));
    return -1;
}

std::optional<std::pair<LearningTextModel::Node, LearningTextNode>> LearningTextModel::FindLearningTreeNode(
    int positionInText) const {
    const int index = FindIndex(positionInText);
    if (index < 0) {
        engine::LogError("couldn't find anything for position: " + std::to_string(positionInText));
        return std::nullopt;
    }
    const auto place = static_cast<std::size_t>(index);
    return std::pair(ListNodes.at(place), TextNodes[place]);
}

bool LearningTextModel::IsSameLearningTextModel(const LearningPanelState& oldState,
                                                const LearningPanelState& newState) {
    const SharedModelObjects& before = oldState.CurrentModelObjects;
    const SharedModelObjects& now = newState.CurrentModelObjects;
    if (!before || before->empty() || !now || now->empty()) return false;
    // Each old structure must match each new one; a single mismatch gives false.
    for (const ModelObjectPtr& a : *before)
        for (const ModelObjectPtr& b : *now)
            if (!IsSameLearningTextModel(a.get(), b.get())) return false;
    return true;
}

bool LearningTextModel::IsSameLearningTextModel(const ModelObject* a, const ModelObject* b) {
    if (!a || !b || a->GetParentSystemType() != b->GetParentSystemType()) return false;
    // Bones are compared one by one, other structures by main group; an empty group matches
    // nothing.
    if (a->GetParentSystemType() == BodySystemsType::Skeletal) return a->ObjectId() == b->ObjectId();
    const std::string& group = a->Texts()->MainGroup;
    return !group.empty() && group == b->Texts()->MainGroup;
}

}  // namespace atlas
