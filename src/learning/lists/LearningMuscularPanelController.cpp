/*
 * Builds the rows of a chapter, measures and colours them, and answers taps on them, for the five
 * systems that HasList knows. CreateChapter finds the row system of the structure and turns its
 * tree into cell models. Later colours and taps depend on whether a row is highlighted;
 * ColorizeRow leaves the rows that aren't to the base class.
 */
#include "learning/lists/LearningMuscularPanelController.h"

#include "body/looks/ModelObjectMaterialSetter.h"
#include "common/GlobalState.h"
#include "engine/base/Log.h"

namespace atlas {

REGISTER_CLASS(LearningMuscularPanelController);

namespace {

constexpr int GroupSize = 90;
constexpr int PaddedGroupSize = 100;

bool HasList(const RowSystem* system) {
    using enum BodySystemsType;
    constexpr std::array Systems{Muscular, Connective, Urogenital, Respiratory, Skeletal};
    return system && std::ranges::find(Systems, system->type) != Systems.end();
}

std::shared_ptr<ITreeWrapper> TreeOf(const RowSystem& system, const ModelObject& structure) {
    const AbstractObjectContent& content = *structure.Texts();
    if (system.type == BodySystemsType::Skeletal) return LearningRows::GetLearningTree(system, content, structure);
    return system.emptyTree().GetTree(&content, false, AbstractObjectContent::VisibilityEnum::Learning, false, false);
}

}  // namespace

LearningSinglePanelController::Chapter LearningMuscularPanelController::CreateChapter(
    const ModelObjectPtr& modelObject) {
    const RowSystem* system = RowSystemOf(modelObject->Texts().get());
    // HasList is also false for null, so *system below is not reached without a system.
    if (!HasList(system)) {
        engine::LogError("Learning Panel - can not create learning for content type: " +
                         modelObject->Texts()->GetName());
        return {_allCellModels, false};
    }
    LearningCellModels rows = LearningRows::GetCellModels(*system, TreeOf(*system, *modelObject).get(), SelectedIds());
    // The first overview row, if there is one, is replaced in place, so the other rows keep their
    // index.
    const auto title = std::ranges::find_if(rows, [](const auto& row) { return row->IsOverview; });
    if (title != rows.end()) *title = LearningRows::GetTitleCellModel(*system, "List of muscles");
    return {std::move(rows)};
}

// The id is the row's, but the cloned flag comes from the other object.
ModelObjectPtr LearningMuscularPanelController::StandIn(const ModelObjectPtr& rowObject,
                                                        const ModelObject& modelObject) const {
    return LearningRows::GetRelatedObject(rowObject->ObjectId(), modelObject.IsCloned());
}

// A group has a fixed height plus its description: 40 of text give 140, no text gives 90, or 100
// for connective content. The text is rounded up, so that a fraction isn't cut off.
int LearningMuscularPanelController::SizeForCell(const LearningCellModelPtr& row) const {
    if (row->Content() && row->Content()->CellType == CellTypeEnum::Type5) engine::LogInfo("Found type5");
    LearningCell& cell = *_cellTemplate;
    const int description = static_cast<int>(std::ceil(cell.GetDescriptionHeight(row, true)));
    if (!RowKinds::IsGroup(row->TreeNode.get()))
        return description + cell.GetCurrentPadding(row) + static_cast<int>(cell.GetHeadingCurrentHeight(row, true));
    return description + (description > 0 || RowKinds::IsConnective(row->Content()) ? PaddedGroupSize : GroupSize);
}

void LearningMuscularPanelController::ColorizeRow(const LearningCellModel& row) {
    const ModelObjectPtr object = KeptObject(row);
    if (!object || !row.IsHighlighted) return LearningSinglePanelController::ColorizeRow(row);
    const engine::Color color = row.Content()->GetColor();
    if (object->ColorizedColor() != color)
        object->SetColorizedColorAndHueModifier(ModelObjectMaterialSetter::Instance(), color,
                                                row.ModelObject->ColorizedHueModifier());
    // This stands outside the check of the colour, since an object can have the right one and
    // still be hidden.
    ChapterDisplay::Reveal(*object);
}

// An empty selection takes the same path as any other change of it.
void LearningMuscularPanelController::Clear() { RenderModelSelectionChanged({}); }

// A lit row gets the camera, another one the selection; on phones each gets both.
bool LearningMuscularPanelController::DidSelectRow(int index) {
    // A tap during an isolation ends here, before the row is looked up or the camera moves.
    if (ChapterDisplay::IsIsolated()) return false;
    const LearningCellModelPtr row = GetCellModel(index);
    _dontScroll = true;
    if (row->IsHighlighted || GlobalState::IsPhone()) FocusOnRow(*row);
    if (row->IsHighlighted && !GlobalState::IsPhone()) return true;
    return SelectRow(*row, false);
}

}  // namespace atlas
