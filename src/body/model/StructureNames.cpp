/*
 * Builds the name that is shown for a structure, and recognises such a name in a text. NameOf
 * starts from the name of the content row, or for regions from a localized key made of the id.
 * FormOfName goes the other way by comparing the text with what NameOf gives, first in the current
 * language and then in the others. SaysName asks this for a label.
 */
#include "body/model/StructureNames.h"

#include "body/model/BodyModelManager.h"
#include "body/model/ModelObject.h"
#include "common/LocalizationManager.h"
#include "content/rows/AbstractObjectContent.h"

namespace atlas {

namespace {

// What is shown of a name ends at the mark; a name that begins with it is shown whole.
std::string CutAtMark(const std::string& name) {
    // Without a mark, find gives npos and substr takes the whole name.
    const std::string cut = name.substr(0, name.find(AbstractObjectContent::IgnoreDelimiter));
    return cut.empty() ? name : cut;
}

// "(po lewej)" stays on one line.
std::string Unbroken(std::string_view text) { return engine::Replace(text, " ", "\u00A0"); }

}  // namespace

std::string WithSide(const ModelObject& structure, const std::string& name, bool inLowerCase) {
    const BodyObjectPosition position = structure.BodyPosition();
    if (position != BodyObjectPosition::Left && position != BodyObjectPosition::Right) return name;
    const bool isLeft = position == BodyObjectPosition::Left;
    const std::string side =
        Localized(isLeft ? ShortLocalizationKeys::BodyObjectLeft : ShortLocalizationKeys::BodyObjectRight);
    return engine::Format("{0} ({1})", name, Unbroken(inLowerCase ? engine::ToLower(side) : side));
}

std::string NameOf(const ModelObject& structure, NameForm form) {
    // Only spaces inside the brackets are unbreakable; the one before them is ordinary, so the
    // split finds it: "Hand (left)" gives "Hand".
    if (form == NameForm::Short) return engine::Split(NameOf(structure, NameForm::Whole), " (").front();
    if (!structure.ObjectHierarchy() || structure.GetBodySystem() != BodySystemsType::Regions)  // the skin has no row
        return WithSide(structure, CutAtMark(structure.Texts()->Name()), true);
    // A clone shares the key of its original. The id "Arm" on the left becomes "arm_left", in the
    // centre just "arm".
    std::string key = engine::ToLower(engine::Replace(structure.ObjectId(), CLONED_NAME_SUFFIX, ""));
    if (structure.BodyPosition() != BodyObjectPosition::Center)
        key += "_" + engine::ToLower(engine::EnumName(structure.BodyPosition()));
    return Localized(key);
}

std::optional<NameForm> FormOfName(const ModelObject& structure, std::string_view text) {
    std::optional<NameForm> found;
    const auto look = [&] {
        // A name without brackets is the same in both forms, and Whole is tried first, so it wins.
        // Both sides are made unbroken, so the kind of space makes no difference.
        for (const NameForm form : {NameForm::Whole, NameForm::Short})
            if (!found && !text.empty() && Unbroken(NameOf(structure, form)) == Unbroken(text)) found = form;
    };
    look();  // so what is read in this language already stays as it is
    // Once a form is found, look leaves it alone in the languages that follow.
    if (!found) LocalizationManager::Instance().InEveryLanguage(look);
    return found;
}

bool SaysName(const Bookmark::LabelState& label) {
    const ModelObjectPtr structure = BodyModelManager::Instance().FindBy(label.anchorId.value_or(""));
    return structure && !label.isTyped && FormOfName(*structure, label.text.value_or(""));
}

}  // namespace atlas
