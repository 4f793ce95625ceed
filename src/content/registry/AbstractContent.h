// The content of one body system, loaded from its table. Bones have a table of their own kind, and body systems
// themselves none yet.
#pragma once

#include "content/database/ContentMaps.h"
#include "content/registry/IContent.h"

namespace atlas {

class AbstractContent : public IContent {
public:
    explicit AbstractContent(BodySystemsType system) : _system(system) {}

    void LoadFromDb() override;
    // A structure and its mirrored copy share their row.
    ContentPtr Get(const IModelObject& modelObject) const override;
    ContentPtr Get(int dbId) const override;
    const ContentList& GetSubGroupObjects(std::string_view mainGroup) const override;
    const ContentList& GetMasterObjectObjects(std::string_view masterObject) const override;
    ContentPtr GetMainGroup(std::string_view mainGroup) const override;
    ContentList GetMainGroups() const override;

protected:
    ContentMaps _maps;

private:
    const BodySystemsType _system;
};

// Bones know no groups here: those are rows of the skeletal hierarchy.
class SkeletalContent : public AbstractContent {
public:
    SkeletalContent() : AbstractContent(BodySystemsType::Skeletal) {}
    void LoadFromDb() override;
};

class SystemsContent : public IContent {
public:
    void LoadFromDb() override;
    ContentPtr Get(const IModelObject&) const override { return nullptr; }
    // These throw std::logic_error.
    ContentPtr Get(int dbId) const override;
    ContentPtr GetMainGroup(std::string_view mainGroup) const override;
    ContentList GetMainGroups() const override;
    const ContentList& GetSubGroupObjects(std::string_view mainGroup) const override;
    const ContentList& GetMasterObjectObjects(std::string_view masterObject) const override;
};

}  // namespace atlas
