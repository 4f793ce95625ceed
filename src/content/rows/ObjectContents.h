// The rows of each body system's content table. Panels choose what to do by these classes.
#pragma once

#include "content/rows/AbstractObjectContent.h"
#include "content/rows/IBodySystemMemberPart.h"

namespace atlas {

class BodySystemMemberContent : public AbstractObjectContent, public IBodySystemMember {
protected:
    std::string_view LocalizationKeyRoot() const override;  // the system's
};

// A row that may be a part of its structure.
class ColoredContent : public BodySystemMemberContent, public IBodySystemMemberPart {
public:
    // The part's own colour, or the row's colour in lists when it has none.
    engine::Color GetColor() const override;
};

class PartContent : public ColoredContent {
public:
    int Order = 0;
};

class MuscleContent : public BodySystemMemberContent {
public:
    int Order = 0;

    std::string DescriptionOrigin() const { return Text(ContentText::Origin); }
    std::string DescriptionInsertion() const { return Text(ContentText::Insertion); }
    std::string DescriptionFunction() const { return Text(ContentText::Function); }
    std::string DescriptionInnervation() const { return Text(ContentText::Innervation); }
};

template <class Base, BodySystemsType System>
class MemberContentOf : public Base {
public:
    BodySystemsType GetBodySystem() const override { return System; }
};

class SkeletalObjectContent : public MemberContentOf<BodySystemMemberContent, BodySystemsType::Skeletal> {};
class ConnectiveObjectContent : public MemberContentOf<BodySystemMemberContent, BodySystemsType::Connective> {};
class MuscularObjectContent : public MemberContentOf<MuscleContent, BodySystemsType::Muscular> {};
class ArterialObjectContent : public MemberContentOf<PartContent, BodySystemsType::Arterial> {};
class CNSObjectContent : public MemberContentOf<PartContent, BodySystemsType::CNS> {};
class DigestiveObjectContent : public MemberContentOf<PartContent, BodySystemsType::Digestive> {};
class EndocrynObjectContent : public MemberContentOf<PartContent, BodySystemsType::Endocryn> {};
class GeneralAnatomyObjectContent : public MemberContentOf<PartContent, BodySystemsType::GeneralAnatomy> {};
class LymphaticObjectContent : public MemberContentOf<PartContent, BodySystemsType::Lymphatic> {};
class NervousObjectContent : public MemberContentOf<PartContent, BodySystemsType::Nervous> {};
class RespiratoryObjectContent : public MemberContentOf<PartContent, BodySystemsType::Respiratory> {};
class SensoryObjectContent : public MemberContentOf<PartContent, BodySystemsType::Sensory> {};
class UrogenitalObjectContent : public MemberContentOf<PartContent, BodySystemsType::Urogenital> {};
class VenousObjectContent : public MemberContentOf<PartContent, BodySystemsType::Venous> {};

// A region of the body's surface; its name is its id.
class BodyRegionContentObject : public AbstractObjectContent {
public:
    BodySystemsType BodySystemType = BodySystemsType::Unknown;

protected:
    engine::OptionalText NameText() const override { return ModelObjectId(); }
};

// A whole body system.
class SystemsObjectContent : public AbstractObjectContent {};

// Teeth are listed among the bones, but nobody calls them so.
bool IsTooth(const AbstractObjectContent& content);

// What the interface calls the texts of a kind of content: by its class, subclasses included.
engine::OptionalText GetGeneralDescriptionHeadline(const AbstractObjectContent* content);
engine::OptionalText GetLearningMainListName(std::type_index contentType);

}  // namespace atlas
