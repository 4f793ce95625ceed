// Where every structure of the model belongs: the hierarchies of all body systems, and the structures that belong to a
// further one. Loaded whole at its first use, before the model scene.
#pragma once

#include <map>
#include <memory>

#include "content/registry/ReferenceContents.h"
#include "content/registry/SkeletalHierarchy.h"

namespace atlas {

class HierarchyWrapper {
public:
    static HierarchyWrapper& Instance();
    static void Init();
    // Reads the database anew before it returns. Whatever somebody holds of the old hierarchies stays valid.
    static void Reset();

    // None for a system without a hierarchy.
    AbstractHierarchy* GetHierarchy(BodySystemsType bodySystemType) const;
    AbstractHierarchy* GetHierarchy(const IModelObject& modelObject) const;
    SkeletalHierarchy& GetSkeletalHierarchy() const;
    AbstractObjectHierarchy* GetObjectHierarchy(const IModelObject& modelObject) const;
    const BodySystemExtensionContent& GetBodySystemExtension() const { return _bodySystemExtension; }

    void LoadFromDb();

private:
    std::map<BodySystemsType, std::unique_ptr<AbstractHierarchy>> _hierarchies;
    BodySystemExtensionContent _bodySystemExtension;
};

}  // namespace atlas
