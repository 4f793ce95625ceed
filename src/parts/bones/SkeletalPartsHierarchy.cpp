/*
 * Turns the flat rows of a bone into an outline and draws one row of it. Nodes point to their
 * parents, and flattenTree follows these links from the top down; IsParent tells from the names in
 * two rows whether one belongs under the other.
 */
#include "parts/bones/SkeletalPartsHierarchy.h"

#include "common/Utils3D.h"
#include "engine/ui/RectTransform.h"
#include "ui/widgets/Widgets.h"

namespace atlas {

REGISTER_CLASS(SkeletalPartsCell);

namespace SkeletalPartsHierarchyBuilder {

// Called with nullptr, this starts at the roots. A node whose chain of parents doesn't lead to the
// given one is left out. Keys are compared as text, so "1.10" comes before "1.2"; equal keys keep
// their order.
Nodes flattenTree(const Nodes& nodes, const SkeletalHierarchyTreeNode* parent) {
    Nodes children, flat;
    std::ranges::copy_if(nodes, std::back_inserter(children), [&](const auto* node) { return node->parent == parent; });
    std::ranges::stable_sort(children, {}, [](const auto* node) { return node->part->CustomHierarchy; });
    for (const SkeletalHierarchyTreeNode* child : children) {
        flat.push_back(child);
        std::ranges::copy(flattenTree(nodes, child), std::back_inserter(flat));
    }
    return flat;
}

std::map<std::string, const SkeletalHierarchyTreeNode*> GetMapping(const Nodes& nodes) {
    std::map<std::string, const SkeletalHierarchyTreeNode*> mapping;
    for (const SkeletalHierarchyTreeNode* node : nodes)
        if (!node->part->NameId().empty()) mapping.emplace(node->part->NameId(), node);
    return mapping;
}

bool IsParent(const SkeletalPartHierarchy& parent, const SkeletalPartHierarchy& child) {
    const auto plain = [](const std::string& name) { return engine::ToLower(engine::Trim(name)); };
    // Case and outer blanks don't count, so " Caput" finds "caput". An empty id has to be refused,
    // or it would match a parent with an empty name.
    const std::string id = plain(child.ParentPartId);
    return !id.empty() && (id == plain(parent.GetLatin()) || id == plain(parent.GetName()));
}

}  // namespace SkeletalPartsHierarchyBuilder

void SkeletalPartsCell::Render(const SkeletalPartHierarchy& part, bool isSelected) {
    SetText(title, part.DecoratedName());
    SetText(latinTitle, part.CustomHierarchy + " " + part.DecoratedLatin());
    if (partImageColor) partImageColor->SetColor(Utils3D::HexToColor(part.ColorHex()));
    if (auto* own = Get<engine::ImageView>()) {
        // The background is seen on chosen rows, in cyan, and on landmarks, in white.
        own->SetEnabled(isSelected || part.EnumCoverType() == SkeletalPartHierarchy::CoverType::Landmark);
        own->SetColor(isSelected ? engine::Color(0, 1, 1) : engine::White);
    }
    // The indent grows with the length of the key, dots included: "1.2" has 3 characters, which at
    // a padding of 3 gives 9. The height is kept.
    engine::RectTransform& rect = *GetNode()->Rect();
    rect.SetAnchoredPosition(
        {treeDepthPadding * static_cast<float>(part.CustomHierarchy.size()), rect.AnchoredPosition().y});
}

}  // namespace atlas
