/*
 * Looks the words up anew on each call; an empty text counts as none, and an unknown structure
 * gives "".
 */
#include "annotation/labels/LabelModel.h"

#include "body/model/BodyModelManager.h"

namespace atlas {

std::string LabelModel::Words() const {
    if (_text && !_text->empty()) return *_text;
    const ModelObjectPtr structure = BodyModelManager::Instance().FindBy(_anchorObjectId.value_or(""));
    return structure ? NameOf(*structure, _nameForm) : "";
}

}  // namespace atlas
