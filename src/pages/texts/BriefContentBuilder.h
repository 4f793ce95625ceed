// Trees of groups, and short rich texts about a structure, for each body system. A structure of another system gives
// an error in the log, and never more than that.
#pragma once

#include "content/trees/GroupTrees.h"
#include "state/ModelObjects.h"

namespace atlas {

class SkeletalPartHierarchy;

namespace BriefContentBuilder {
// The rows of a main group; with a sub group, only those that name it. Null where there are none.
std::shared_ptr<ITreeWrapper> GetGroupTree(BodySystemsType system, std::string_view mainGroup,
                                           const engine::OptionalText& subGroup, bool isFullExpanded);
std::shared_ptr<ITreeWrapper> GetGroupTree(BodySystemsType system, const ModelObject& modelObject, bool isFullExpanded);
// The rows that have the content's main group and sub group, or lack the latter as it does; all open.
std::shared_ptr<ITreeWrapper> GetTreeOfSiblings(BodySystemsType system, const AbstractObjectContent& content);

// Description, clinical notes, general description. The format frames each headline.
std::string GetOwnText(const AbstractObjectContent& content, std::string_view format);
// Lists the structure's group with names, Latin names and descriptions.
std::string GetContentText(BodySystemsType system, const ModelObject& modelObject);
std::string GetConnectiveContentText(const AbstractObjectContent& objectContent, std::string_view modelObjectId,
                                     std::string_view tabreloPage);
std::string GetMuscularDescriptionText(const ModelObject& modelObject);
}  // namespace BriefContentBuilder

// The same for one system, with its own class of tree.
template <class Tree, BodySystemsType System>
struct BriefContentBuilderOf {
    static std::shared_ptr<Tree> GetGroupTree(std::string_view mainGroup, const engine::OptionalText& subGroup,
                                              bool isFullExpanded) {
        return std::static_pointer_cast<Tree>(
            BriefContentBuilder::GetGroupTree(System, mainGroup, subGroup, isFullExpanded));
    }
    static std::shared_ptr<Tree> GetGroupTree(const ModelObject& modelObject, bool isFullExpanded) {
        return std::static_pointer_cast<Tree>(BriefContentBuilder::GetGroupTree(System, modelObject, isFullExpanded));
    }
    static std::string GetContentText(const ModelObject& modelObject) {
        return BriefContentBuilder::GetContentText(System, modelObject);
    }
};

using BriefArterialContentBuilder = BriefContentBuilderOf<ArterialGroupTree, BodySystemsType::Arterial>;
using BriefCNSContentBuilder = BriefContentBuilderOf<CNSGroupTree, BodySystemsType::CNS>;
using BriefConnectiveContentBuilder = BriefContentBuilderOf<ConnectiveJointTree, BodySystemsType::Connective>;
using BriefDigestiveContentBuilder = BriefContentBuilderOf<DigestiveGroupTree, BodySystemsType::Digestive>;
using BriefEndocrynContentBuilder = BriefContentBuilderOf<EndocrynGroupTree, BodySystemsType::Endocryn>;
using BriefGeneralContentBuilder = BriefContentBuilderOf<GeneralGroupTree, BodySystemsType::GeneralAnatomy>;
using BriefMuscularContentBuilder = BriefContentBuilderOf<MuscleGroupTree, BodySystemsType::Muscular>;
using BriefNervousContentBuilder = BriefContentBuilderOf<NervousGroupTree, BodySystemsType::Nervous>;
using BriefRespiratoryContentBuilder = BriefContentBuilderOf<RespiratoryGroupTree, BodySystemsType::Respiratory>;
using BriefUrogenitalContentBuilder = BriefContentBuilderOf<UrogenitalGroupTree, BodySystemsType::Urogenital>;
using BriefVenousContentBuilder = BriefContentBuilderOf<VenousGroupTree, BodySystemsType::Venous>;

// The own text of a bone.
struct BriefSkeletalContentBuilder {
    static std::string GetSkeletalContentText(const ModelObject& modelObject, std::string_view format);
    static std::string GetSkeletalContentText(const SkeletalPartHierarchy* skeletalContent, std::string_view format);
};

}  // namespace atlas
