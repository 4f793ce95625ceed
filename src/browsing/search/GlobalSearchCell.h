// How the rows of the search look.
#pragma once

#include <functional>

#include "browsing/search/GlobalSearchCellModel.h"
#include "content/rows/SkeletalPartHierarchy.h"
#include "ui/theme/Decoration.h"

namespace engine {
class Button;
class Label;
}  // namespace engine

namespace atlas {

class ImageBackgroundColor;

struct CoverTypeIcon {
    SkeletalPartHierarchy::CoverType CoverType = SkeletalPartHierarchy::CoverType::Part;
    std::string Character;
};
BOOST_DESCRIBE_STRUCT(CoverTypeIcon, (), (CoverType, Character))

// The glyphs that tell what kind of result a row is.
class IconSettings : public engine::Component {
public:
    // Empty for structures that are no bones.
    std::string GetIconSymbol(const IBaseContentUnit& target) const;

    BOOST_DESCRIBE_CLASS(IconSettings, (engine::Component), (), (), (_coverTypeIcons, _allOther))

private:
    std::string GlyphOf(const SkeletalPartHierarchy& row) const;

    std::vector<CoverTypeIcon> _coverTypeIcons;
    std::string _allOther = "J";
};

class GlobalSearchCell : public TableViewCell {
public:
    using OnClick = std::function<void(int index)>;
    virtual void Decorate(const SearchRow& cellModel, int index, OnClick onClick);

    engine::Ref<engine::Button> button;

    BOOST_DESCRIBE_CLASS(GlobalSearchCell, (TableViewCell), (button), (), ())
};

class GlobalSearchGroupCell : public GlobalSearchCell {
public:
    void Decorate(const SearchRow& cellModel, int index, OnClick onClick) override;

    engine::Ref<engine::Label> groupTitle;

    BOOST_DESCRIBE_CLASS(GlobalSearchGroupCell, (GlobalSearchCell), (groupTitle), (), ())
};

// The Latin name over the user's, or the user's alone.
class GlobalSearchItemCell : public GlobalSearchCell {
public:
    void Decorate(const SearchRow& cellModel, int index, OnClick onClick) override;
    void Highlight(std::string_view searchText);  // its first occurrence in each label
    void Deselect();

    engine::Ref<engine::Label> title;
    engine::Ref<engine::Label> titleOnly;
    engine::Ref<engine::Label> subtitle;
    engine::Ref<engine::Label> icon;
    engine::Ref<ImageBackgroundColor> BackgroundImage;  // may be absent
    ThemeColor DefaultBackgroundColor = ThemeColor::BackgroundMenu;
    ThemeColor BackgroundColorSelected = ThemeColor::BackgroundMenu;
    ThemeColor HighlightColor = ThemeColor::KeyColor;

    BOOST_DESCRIBE_CLASS(GlobalSearchItemCell, (GlobalSearchCell),
                         (title, titleOnly, subtitle, icon, BackgroundImage, DefaultBackgroundColor,
                          BackgroundColorSelected, HighlightColor),
                         (), (_iconSettings))

private:
    engine::Ref<IconSettings> _iconSettings;
    std::weak_ptr<GlobalSearchCellModel> _shown;
};

// A result in a plain list: its name with what tells it from others, over the Latin name.
class ContentCell : public TableViewCell {
public:
    void Decorate(const IBaseContentUnit& contentUnit);
    void NotifyBecameVisible() {}  // it has nothing to load

    engine::Ref<engine::Label> title;
    engine::Ref<engine::Label> subtitle;

    BOOST_DESCRIBE_CLASS(ContentCell, (TableViewCell), (title, subtitle), (), ())
};

}  // namespace atlas
