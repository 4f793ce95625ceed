// The look of one label. Immutable: every change gives a new setting.
#pragma once

#include "engine/base/Color.h"
#include "engine/fields/Enums.h"

namespace atlas {

enum class LabelSize { Small = 0, Medium = 1, Large = 2 };
BOOST_DESCRIBE_ENUM(LabelSize, Small, Medium, Large)
inline engine::EnumMarks MarksOf(LabelSize) { return {.storedName = "Somavista.App.Model.Canvas.Label.LabelSize"}; }

struct LabelSetting {
    // The member has the same name as its type and hides it inside the struct, which is why the
    // type is written with `atlas::` here and below.
    atlas::LabelSize LabelSize = atlas::LabelSize::Small;
    int LabelTypeIndex = 0;  // into the style templates of the label tools
    engine::Color TextColor{0, 0, 0, 1};
    engine::Color FillColor{1, 1, 1, 1};
    engine::Color ColorizeButtonColor{0, 0, 0, 0};  // clear: none was given
    bool IsButton = false;

    LabelSetting ChangeIsButton(bool isButton) const { return With(&LabelSetting::IsButton, isButton); }
    LabelSetting ChangeTextColor(engine::Color color) const { return With(&LabelSetting::TextColor, color); }
    // The colourize colour goes along.
    LabelSetting ChangeFillColor(engine::Color color) const {
        // Both fields get the same colour. A caller who wants another colourize colour must set it
        // after the fill, or this call overwrites it.
        return With(&LabelSetting::FillColor, color).ChangeColorizeColor(color);
    }
    LabelSetting ChangeColorizeColor(engine::Color color) const {
        return With(&LabelSetting::ColorizeButtonColor, color);
    }
    LabelSetting ChangeLabelSize(atlas::LabelSize size) const { return With(&LabelSetting::LabelSize, size); }
    LabelSetting ChangeLabelType(int typeIndex) const { return With(&LabelSetting::LabelTypeIndex, typeIndex); }
    LabelSetting ChangeColors(engine::Color text, engine::Color fill) const {
        // Goes straight to the field and not through ChangeFillColor, so the colourize colour
        // stays as it was.
        return ChangeTextColor(text).With(&LabelSetting::FillColor, fill);
    }
    bool operator==(const LabelSetting&) const = default;

private:
    // Changes one member of a copy, so the setting that was asked keeps its values and calls can
    // be chained, each starting from the result of the one before. `Value` is deduced from both
    // arguments, so their types must agree exactly.
    template <class Value>
    LabelSetting With(Value LabelSetting::*part, Value value) const {
        LabelSetting changed = *this;
        changed.*part = value;
        return changed;
    }
};

}  // namespace atlas
