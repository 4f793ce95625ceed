// Everything that the content database says about structures and groups: a container for each body system, attachments
// of muscles, interface texts, regions and sexes. Loaded whole at its first use.
#pragma once

#include <map>
#include <memory>

#include "common/LocalizationContent.h"
#include "content/registry/AbstractContent.h"
#include "content/registry/ReferenceContents.h"

namespace atlas {

class ContentWrapper {
public:
    static ContentWrapper& Instance();
    // The next use reads the database anew. Whatever somebody holds of the old content stays valid.
    static void Reset();

    // None for a system without content.
    IContent* GetContent(BodySystemsType systemType) const;
    // The container of exactly this class of rows.
    IContent* GetContent(const AbstractObjectContent& content) const;
    // Never none: a structure that the database lacks gets a row that says so.
    ContentPtr GetContent(const IModelObject& modelObject) const;
    // Where a muscle is attached, or what is attached to a bone; null when there is nothing.
    const HierarchyIOList* GetIOContent(const IModelObject& modelObject) const { return _hierarchyIO.Get(modelObject); }

    IContent& GetConnectiveContent() const { return *GetContent(BodySystemsType::Connective); }
    IContent& GetMuscularContent() const { return *GetContent(BodySystemsType::Muscular); }
    IContent& GetUrogenitalContent() const { return *GetContent(BodySystemsType::Urogenital); }
    IContent& GetRespiratoryContent() const { return *GetContent(BodySystemsType::Respiratory); }
    IContent& GetDigestiveContent() const { return *GetContent(BodySystemsType::Digestive); }
    IContent& GetArterialContent() const { return *GetContent(BodySystemsType::Arterial); }
    IContent& GetVenousContent() const { return *GetContent(BodySystemsType::Venous); }
    IContent& GetNervousContent() const { return *GetContent(BodySystemsType::Nervous); }
    IContent& GetCNSContent() const { return *GetContent(BodySystemsType::CNS); }
    IContent& GetEndocrynContent() const { return *GetContent(BodySystemsType::Endocryn); }
    IContent& GetGeneralAnatomyContent() const { return *GetContent(BodySystemsType::GeneralAnatomy); }
    const HierarchyIOContent& GetHierarchyIOContent() const { return _hierarchyIO; }
    const std::shared_ptr<LocalizationContent>& GetLocalizationContent() const { return _localization; }
    const RegionObjectDataContent& GetRegionObjectDataContent() const { return _regionObjectData; }
    const SexObjectDataContent& GetSexObjectDataContent() const { return _sexObjectData; }

    void LoadFromDb();

private:
    ContentPtr GetContentOrDefault(const IModelObject& modelObject) const;

    std::map<BodySystemsType, std::unique_ptr<IContent>> _contents;
    std::unique_ptr<SystemsContent> _systems;
    HierarchyIOContent _hierarchyIO;
    // Whoever takes the texts while the rest still loads gets them as soon as they are there.
    std::shared_ptr<LocalizationContent> _localization = std::make_shared<LocalizationContent>();
    RegionObjectDataContent _regionObjectData;
    SexObjectDataContent _sexObjectData;
};

}  // namespace atlas
