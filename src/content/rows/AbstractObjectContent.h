// One row of the content database: a structure, the heading of a group, or a text between them. Its names and texts are
// read in the current language; the database's own text stands in where that language has none.
//
// Rows are shared: registries, trees and panels hold them by ContentPtr. A row with an absent text has an empty one.
#pragma once

#include <array>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "content/rows/IBaseContentUnit.h"
#include "engine/base/Color.h"
#include "engine/base/Text.h"

namespace atlas {

class AbstractObjectContent;
using ContentPtr = std::shared_ptr<AbstractObjectContent>;
using ContentList = std::vector<ContentPtr>;

// The texts of a row that exist in every language.
enum class ContentText {
    English,
    Description,
    GeneralDescription,
    ClinicalNotes,
    Origin,  // these four: muscles
    Insertion,
    Function,
    Innervation,
    PartDescription,  // areas of bones
    OtherNames,       // only among the localized texts
    Count,
};

class AbstractObjectContent : public IBaseContentUnit {
public:
    // Parts of a structure are shown in its colour-coded textures.
    enum class TypeEnum { Default = 0, Part1 = 1, Part2 = 2, Duplicate = 3 };
    BOOST_DESCRIBE_NESTED_ENUM(TypeEnum, Default, Part1, Part2, Duplicate)
    // The lists that show the row: a set of bits.
    enum class VisibilityEnum { None = 0, Group = 1, Learning = 2, Brief = 4, All = 7, NoSearch = 8 };
    BOOST_DESCRIBE_NESTED_ENUM(VisibilityEnum, None, Group, Learning, Brief, All, NoSearch)
    // The kind of list row that the row is drawn as.
    enum class CellTypeEnum {
        Unknown = 0,
        Group = 1,
        MasterGroup = 2,
        Item = 3,
        SubGroup = 4,
        Type5 = 5,
        Type6 = 6,
        Type7 = 7,
        Type8 = 8,
        Type9 = 9,
        Type10 = 10,
    };
    BOOST_DESCRIBE_NESTED_ENUM(CellTypeEnum, Unknown, Group, MasterGroup, Item, SubGroup, Type5, Type6, Type7, Type8,
                               Type9, Type10)
    // What is shown of a name ends here.
    static constexpr char IgnoreDelimiter = '*';

    int DbId = 0;
    std::string System;
    // The structures of all rows that share it are selected, hidden and faded together.
    std::string MasterObject;
    std::string MainGroup;
    std::string SubGroup;
    std::string Parent;  // the name of the row above in the tree of groups
    std::string BriefParent;
    std::string CustomHierarchy;  // "1.2.10": the place among the siblings
    std::string Slovak;
    std::string EnglishUrl;
    std::string RelatedObjects;
    std::string TabreloPage;
    VisibilityEnum Visibility = VisibilityEnum::All;
    CellTypeEnum CellType = CellTypeEnum::Unknown;
    TypeEnum Type = TypeEnum::Default;
    std::vector<std::string> Tags;
    // Ids of related structures.
    std::vector<std::string> BloodSupply;
    std::vector<std::string> Innervation;
    std::vector<std::string> Syntopy;

    // --- the structures that the row stands for ---
    // Joined by ","; one that begins with "!" is not looked up by its id.
    std::string ModelObjectId() const override { return _modelObjectId; }
    virtual void SetModelObjectId(std::string ids) { _modelObjectId = std::move(ids); }
    std::vector<std::string> ModelObjectIds() const;  // empty pieces stay
    std::string GetId() const override { return ModelObjectId(); }

    // --- names and texts ---
    std::string Text(ContentText text) const;
    const engine::OptionalText& StoredText(ContentText text) const { return _texts[static_cast<std::size_t>(text)]; }
    void SetText(ContentText text, engine::OptionalText stored) {
        _texts[static_cast<std::size_t>(text)] = std::move(stored);
    }
    std::string English() const { return Text(ContentText::English); }
    void SetEnglish(engine::OptionalText text) { SetText(ContentText::English, std::move(text)); }
    std::string OriginalEnglish() const { return StoredText(ContentText::English).value_or(""); }
    std::string EnglishDescription() const { return Text(ContentText::Description); }
    void SetEnglishDescription(engine::OptionalText text) { SetText(ContentText::Description, std::move(text)); }
    std::string GeneralDescription() const { return Text(ContentText::GeneralDescription); }
    void SetGeneralDescription(engine::OptionalText text) { SetText(ContentText::GeneralDescription, std::move(text)); }
    std::string ClinicalNotes() const { return Text(ContentText::ClinicalNotes); }
    void SetClinicalNotes(engine::OptionalText text) { SetText(ContentText::ClinicalNotes, std::move(text)); }

    std::string OtherNames() const override { return Text(ContentText::OtherNames); }

    std::string Latin() const { return _latin.value_or(""); }
    void SetLatin(engine::OptionalText latin);
    std::string Name() const { return NameText().value_or(""); }
    // These two are what lists show: some classes choose among several names.
    std::string GetName() const override { return ShownName().value_or(""); }
    std::string GetLatin() const override { return ShownLatin().value_or(""); }

    // What the key of a localized text names: "venous_42_english" the row 42 of the veins. None for other keys.
    struct KeyedRow {
        std::string_view root;
        int id = 0;
    };
    static std::optional<KeyedRow> RowOfKey(std::string_view key);

    // --- ready for display ---
    std::string DecoratedName() const override;
    std::string DecoratedLatin() const override;
    std::string DecoratedMainGroup() const { return GetDecorated(NoneIfEmpty(MainGroup)); }
    std::string DecoratedSubGroup() const { return GetDecorated(NoneIfEmpty(SubGroup)); }
    // Cut before the "*". An absent name is logged.
    static std::string GetDecorated(const engine::OptionalText& name);
    virtual engine::Color GetColor() const;  // the row's colour in lists

    const std::set<std::string, std::less<>>& TagSet() const;

    // Rows with the same answer are the same to trees and lists. Most rows are only equal to themselves.
    virtual bool Equals(const AbstractObjectContent& other) const { return this == &other; }
    virtual std::size_t GetHashCode() const;

    // How a structure is displayed when its row of this type is chosen.
    static SpecialSelection FromType(TypeEnum type);
    // A blank row for panels that make rows of their own.
    template <class Content>
    static std::shared_ptr<Content> EmptyObjectContent();

protected:
    virtual engine::OptionalText NameText() const { return LocalizedText(ContentText::English); }
    virtual engine::OptionalText ShownName() const { return NameText(); }
    virtual engine::OptionalText ShownLatin() const { return _latin; }
    // What the keys of the row's localized texts begin with, before its id.
    virtual std::string_view LocalizationKeyRoot() const { return "aoc"; }
    engine::OptionalText LocalizedText(ContentText text) const;

private:
    static engine::OptionalText NoneIfEmpty(const std::string& text);
    static std::string CutAtMark(const engine::OptionalText& name);

    std::string _modelObjectId;
    engine::OptionalText _latin = "";
    std::array<engine::OptionalText, static_cast<std::size_t>(ContentText::Count)> _texts;
    // Found at their first use, and kept whatever changes afterwards.
    mutable std::string _decoratedLatin;
    mutable std::optional<engine::Color> _color;
    mutable std::optional<std::set<std::string, std::less<>>> _tagSet;
};

template <class Content>
std::shared_ptr<Content> AbstractObjectContent::EmptyObjectContent() {
    auto content = std::make_shared<Content>();
    content->SetEnglish("");
    content->SetEnglishDescription("");
    return content;
}

}  // namespace atlas
