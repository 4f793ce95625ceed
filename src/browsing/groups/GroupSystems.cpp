/*
 * Keeps one constant entry for each body system that has a group page and finds it by type. An
 * entry gives the usage event, a function that makes the matching tree model, the habits as bit
 * flags and the wording for messages. The table controllers take their entry once, when
 * constructed, and ask it from then on.
 */
#include "browsing/groups/GroupSystems.h"

#include <stdexcept>

#include "content/trees/GroupTrees.h"
#include "pages/trees/TableModelHelper.h"

namespace atlas {

namespace {

using enum BodySystemsType;
using enum GroupSystem::Habit;

// Each pair of types yields its own plain function, whose address fits into the constant table.
// Every call makes a new model that the caller owns.
template <class Tree, class Node>
std::unique_ptr<TableModel> Model() {
    return std::make_unique<TableModelHelper<Tree, Node>>();
}

// Habits add up as bits: Urogenital has 2 + 8 + 16 + 32 = 58, so `Has(FiltersByTags)` gives 58 &
// 16 = 16, true, and `Has(KeepsOtherSystems)` gives 58 & 4 = 0, false.
constexpr GroupSystem GroupSystems[] = {
    {Venous, "Show Venous Group", Model<VenousGroupTree, VenousTreeNode>, KnowsHideParts},
    {Arterial, "Show Arterial Group", Model<ArterialGroupTree, ArterialTreeNode>, KnowsHideParts},
    {Nervous, "Show Nervous Group", Model<NervousGroupTree, NervousTreeNode>, KnowsHideParts},
    {CNS, "Show CNS Group", Model<CNSGroupTree, CNSTreeNode>, KnowsHideParts},
    {Endocryn, "Show Endocryn Group", Model<EndocrynGroupTree, EndocrynTreeNode>, KnowsHideParts},
    {Digestive, "Show Digestive Group", Model<DigestiveGroupTree, DigestiveTreeNode>, NamesMainGroup | KnowsHideParts},
    {Urogenital, "Show Urogenital Group", Model<UrogenitalGroupTree, UrogenitalTreeNode>,
     NamesMainGroup | TapsCaptions | FiltersByTags | FiltersAfterTree, "sub group", "muscle groups", "subGroup"},
    {Respiratory, "Show Respiratory Group", Model<RespiratoryGroupTree, RespiratoryTreeNode>,
     NamesMainGroup | FiltersByTags},
    {GeneralAnatomy, "Show General Group", Model<GeneralGroupTree, GeneralTreeNode>,
     NamesMainGroup | KeepsOtherSystems},
    {Muscular, "Show Muscle Group", Model<MuscleGroupTree, MuscleTreeNode>, TapsCaptions | FiltersAfterTree,
     "muscle group"},
    {Connective, "Show Connective Joint", Model<ConnectiveJointTree, ConnectiveJointNode>,
     TapsCaptions | FiltersAfterTree, "content SubGroup", "content objects"},
};

}  // namespace

// The entries are static, so the reference may be kept for as long as the program runs.
const GroupSystem& GroupSystemOf(BodySystemsType type) {
    for (const GroupSystem& system : GroupSystems)
        if (system.type == type) return system;
    throw std::logic_error("There is no group page for this body system");
}

}  // namespace atlas
