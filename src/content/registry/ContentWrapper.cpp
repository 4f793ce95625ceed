#include "content/registry/ContentWrapper.h"

#include "common/LocalizationManager.h"
#include "common/ObjectIds.h"
#include "content/ContentSystems.h"
#include "content/database/DataControl.h"
#include "content/registry/Registry.h"
#include "engine/base/Log.h"
#include "engine/base/Single.h"

namespace atlas {

using enum BodySystemsType;

namespace {

Registry<ContentWrapper>& TheRegistry() { return engine::Single<Registry<ContentWrapper>>::Instance(); }

// Without a readable database the program still speaks: it has to say what is wrong.
std::shared_ptr<const LocalizationContent> InterfaceTexts() {
    try {
        return ContentWrapper::Instance().GetLocalizationContent();
    } catch (const std::exception& error) {
        engine::LogError(std::string("The interface has no texts: ") + error.what());
        return nullptr;
    }
}
const bool isProvider = (LocalizationManager::SetContentProvider(InterfaceTexts), true);

constexpr std::string_view DUMMY_CONTENT_SIGN = " (X)";

// Stands in for the row that the database lacks. Some body systems have no table at all: what there is to say of their
// structures stands among the interface texts, by their ids, as if each were the first row of its own:
// "cutis_0_english".
class DummyContent : public AbstractObjectContent {
public:
    explicit DummyContent(std::string objectId) : _objectId(std::move(objectId)) { SetModelObjectId(_objectId); }

protected:
    std::string_view LocalizationKeyRoot() const override { return _objectId; }

private:
    const std::string _objectId;
};

ContentPtr CreateDummyContent(const std::string& objectId) {
    auto content = std::make_shared<DummyContent>(objectId);
    const std::string name = objectId + std::string(DUMMY_CONTENT_SIGN);
    content->SetEnglish(name);
    content->SetLatin(LocalizationManager::Instance().Get(objectId + "_0_latin").value_or(name));
    content->SetEnglishDescription(objectId + " Does not exist in the Database! " + objectId);
    return content;
}

}  // namespace

ContentWrapper& ContentWrapper::Instance() { return TheRegistry().Get(); }

void ContentWrapper::Reset() { TheRegistry().SetOutdated(); }

void ContentWrapper::LoadFromDb() {
    const auto load = [&](std::initializer_list<BodySystemsType> systems) {
        for (const BodySystemsType system : systems) {
            auto& content = _contents[system];
            content = std::make_unique<AbstractContent>(system);
            content->LoadFromDb();
        }
    };
    _contents[Skeletal] = std::make_unique<SkeletalContent>();
    _contents[Skeletal]->LoadFromDb();
    _systems = std::make_unique<SystemsContent>();
    _systems->LoadFromDb();
    load({Muscular, Connective, Urogenital, Respiratory, GeneralAnatomy});
    _hierarchyIO.LoadFromDB();
    load({Digestive, Arterial, Venous, Nervous, CNS, Endocryn});
    std::vector<LanguageEntry> languages = DataControl::Instance().LoadLanguages();
    _localization->Set(std::move(languages), DataControl::Instance().LoadLocalization());
    _regionObjectData.LoadFromDb();
    _sexObjectData.LoadFromDb();
}

IContent* ContentWrapper::GetContent(BodySystemsType systemType) const {
    const auto found = _contents.find(systemType);
    return found == _contents.end() ? nullptr : found->second.get();
}

IContent* ContentWrapper::GetContent(const AbstractObjectContent& content) const {
    if (typeid(content) == typeid(SystemsObjectContent)) return _systems.get();
    const auto* member = dynamic_cast<const BodySystemMemberContent*>(&content);
    if (!member) return nullptr;
    // A subclass, as the rows of bone parts are, is no row of the system's table.
    const ContentSystem& system = ContentSystemOf(member->GetBodySystem());
    return typeid(content) == *system.content.type ? GetContent(system.type) : nullptr;
}

ContentPtr ContentWrapper::GetContent(const IModelObject& modelObject) const {
    const ContentPtr content = GetContentOrDefault(modelObject);
    return content ? content : CreateDummyContent(GetNormalizedObjectId(modelObject.GetId()));
}

ContentPtr ContentWrapper::GetContentOrDefault(const IModelObject& modelObject) const {
    if (modelObject.GetBodyObjectType() == BodyObjectType::BodySystemType) return _systems->Get(modelObject);
    const IContent* content = GetContent(modelObject.GetParentSystemType());
    return content ? content->Get(modelObject) : nullptr;
}

}  // namespace atlas
