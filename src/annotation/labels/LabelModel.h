// One label: a text in a box, perhaps pinned to a structure. Without a text of its own, it says the name of that one.
// Immutable, and the same label only if it is the same object; a changed copy keeps the internal id.
#pragma once

#include <memory>

#include "body/model/StructureNames.h"
#include "common/saved/LabelSetting.h"
#include "engine/base/Text.h"

namespace atlas {

class LabelModel;
using LabelModelPtr = std::shared_ptr<const LabelModel>;

class LabelModel {
public:
    LabelModel(engine::OptionalText text, bool isSelected, int internalId, engine::OptionalText anchorObjectId,
               LabelSetting setting)
        : _internalId(internalId),
          _text(std::move(text)),
          _isSelected(isSelected),
          _anchorObjectId(std::move(anchorObjectId)),
          _labelSetting(setting) {}

    int InternalId() const { return _internalId; }
    const engine::OptionalText& Text() const { return _text; }
    bool IsSelected() const { return _isSelected; }
    // None or empty: it has never pointed at anything.
    const engine::OptionalText& AnchorObjectId() const { return _anchorObjectId; }
    std::string Words() const;  // as they are read
    const LabelSetting& GetLabelSetting() const { return _labelSetting; }

    LabelModelPtr ChangeText(engine::OptionalText text) const { return With(&LabelModel::_text, std::move(text)); }
    LabelModelPtr ChangeNameForm(NameForm form) const { return With(&LabelModel::_nameForm, form); }
    LabelModelPtr ChangeSelected(bool isSelected) const { return With(&LabelModel::_isSelected, isSelected); }
    LabelModelPtr ChangeSetting(const LabelSetting& setting) const { return With(&LabelModel::_labelSetting, setting); }
    LabelModelPtr ChangeAnchorObjectId(engine::OptionalText id) const {
        return With(&LabelModel::_anchorObjectId, std::move(id));
    }

private:
    template <class Value>
    LabelModelPtr With(Value LabelModel::*part, Value value) const {
        const auto changed = std::make_shared<LabelModel>(*this);
        (*changed).*part = std::move(value);
        return changed;
    }

    int _internalId;
    engine::OptionalText _text;
    NameForm _nameForm = NameForm::Whole;
    bool _isSelected;
    engine::OptionalText _anchorObjectId;
    LabelSetting _labelSetting;
};

}  // namespace atlas
