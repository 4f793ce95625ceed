// The bones: their hierarchy rows, and the rows of their parts and groups. What lists ask for is in memory, each row
// once; only the look for a foramen's rows reads the database.
#pragma once

#include "content/database/ContentMaps.h"
#include "content/registry/AbstractHierarchy.h"

namespace atlas {

class SkeletalHierarchy : public AbstractHierarchy {
public:
    SkeletalHierarchy() : AbstractHierarchy(BodySystemsType::Skeletal) {}
    void LoadFromDb() override;

    const ObjectHierarchies& SkeletalObjects() const { return Objects(); }
    std::shared_ptr<BodySystemMemberContent> Get(int dbId) const override;
    SkeletalPartPtr GetBone(std::string_view modelObjectId) const;
    SkeletalPartList GetMainGroups() const;
    SkeletalPartList GetSubGroups() const;
    // Without hidden rows, as they are now: an administrator may have hidden or listed one.
    SkeletalPartList GetPartsAndSurfaces(std::string_view modelObjectId) const;
    SkeletalPartList GetAllParts(std::string_view modelObjectId) const;  // also those that no list shows
    // Hidden rows too. Empty for an unknown group.
    const SkeletalPartList& GetPartsAndSurfacesPerMainGroup(std::string_view mainGroup) const;
    SkeletalPartList GetPartsAndSurfacesByExternalObjectId(std::string_view externalObjectId) const;
    // The first row of a bone, hidden or not.
    SkeletalPartPtr GetHierarchy(std::string_view modelObjectId) const;
    // Every row, by bones; hidden rows too.
    const SkeletalPartList& FullHierarchy() const { return _fullHierarchy; }

private:
    SkeletalPartsPerBone _perBone;
    SkeletalPartMaps _parts;
    SkeletalPartList _fullHierarchy;
};

}  // namespace atlas
