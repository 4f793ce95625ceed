// A structure's whole group as one long rich text. Before each entry stands an invisible line, by which the entry is
// found again once the text is laid out:
//
//     LearningTextModel model = LearningTexts::GetContentText_Pro(system, structure, {20, 30});
//     label->SetText(model.Text);
//     model.TextNodes = TextPositionCalc::FindPositions(*label);
#pragma once

#include "content/trees/TreeWrapper.h"
#include "pages/texts/LearningTextModel.h"

namespace engine {
class Label;
}

namespace atlas {

struct LearningTextSpacing {
    int marginWidth = 0;                    // for each level
    int paragraphNewLineHeightPercent = 0;  // of the line that ends an entry
};

namespace LearningTexts {
std::string GetMainTitle(std::string_view name, std::string_view latin, std::string_view description);
std::string GetAnchor();
LearningTextModel GetContentText_Pro(const ITreeWrapper& tree, LearningTextSpacing spacing);
// A bone with its parts, or any other structure with its sub group. Empty for a structure of another system.
LearningTextModel GetContentText_Pro(BodySystemsType system, const ModelObject& modelObject,
                                     LearningTextSpacing spacing);
LearningTextModel GetSkeletalContentText_Pro(const ModelObject& modelObject, LearningTextSpacing spacing);
}  // namespace LearningTexts

struct TextPositionCalc {
    static constexpr std::string_view Anchor = "@@@@@";
    // From each line that holds nothing but the sought text to the next such line.
    static std::vector<LearningTextNode> FindPositions(const engine::Label& text, std::string_view toFind = Anchor);
};

}  // namespace atlas
