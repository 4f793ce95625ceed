/*
 * Makes a list row from a tree node: the helper looks up the first structure that the node's
 * content names, and the constructor joins texts and flags into the row's identifier. The
 * identifier is computed once, after the flags, the node and the structure are in place, because
 * it reads all three.
 */
#include "pages/rows/LearningCellModel.h"

#include "body/model/BodyModelManager.h"
#include "engine/fields/Enums.h"

namespace atlas {

using engine::ToText;

namespace {

std::string HashOf(const std::string& text) {
    return text.empty() ? "" : ToText(static_cast<std::int32_t>(std::hash<std::string>()(text)));
}

ModelObjectPtr FirstStructureOf(const AbstractObjectContent* content) {
    if (!content) return nullptr;
    const std::vector<std::string> ids = content->ModelObjectIds();
    return ids.empty() ? nullptr : BodyModelManager::Instance().FindBy(engine::Trim(ids.front()));
}

}  // namespace

LearningCellModel::LearningCellModel(ModelObjectPtr modelObject, TreePtr<atlas::TreeNode> treeNode, RowFlags flags)
    : RowFlags(std::move(flags)),
      TreeNode(std::move(treeNode)),
      ModelObject(std::move(modelObject)),
      Identifier(MakeIdentifier()) {}

// Flags such as IsHighlighted, Hidden and Tag stay out, so rows that differ only there share one
// identifier.
std::string LearningCellModel::MakeIdentifier() const {
    std::string identifier = ModelObject ? ModelObject->ObjectId() : "";
    if (const AbstractObjectContent* content = Content())
        identifier += content->GetName() + HashOf(content->EnglishDescription()) + content->CustomHierarchy +
                      HashOf(content->GeneralDescription()) + std::string(engine::EnumName(content->CellType));
    return identifier + ToText(IsOverview) + ToText(IsListObjectsTitle) + ToText(UseOverviewGroupBackground) +
           ToText(DepthOffset) + ToText(IsToggle);
}

LearningCellModelPtr LearningHelper::CreateLearningCellModel(TreePtr<TreeNode> treeNode, RowFlags flags) {
    // The lookup has to come before the return, which moves treeNode away.
    ModelObjectPtr structure = FirstStructureOf(treeNode ? treeNode->Content().get() : nullptr);
    return std::make_shared<LearningCellModel>(std::move(structure), std::move(treeNode), std::move(flags));
}

}  // namespace atlas
