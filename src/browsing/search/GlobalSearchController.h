// The search: the user types a piece of a name, and a tap on a result leads to it. A structure is shown and selected, a
// group selects all its structures, a part of a bone isolates that bone. On tablets the panel stays for the next
// result.
#pragma once

#include <optional>

#include "browsing/search/GlobalSearchCellModel.h"
#include "common/LocalizationManager.h"
#include "content/rows/SkeletalPartHierarchy.h"
#include "interaction/touch/TapGuard.h"
#include "ui/panels/PanelController.h"

namespace engine {
class Button;
class InputField;
class Label;
class ScrollView;
}  // namespace engine

namespace atlas {

class MultiTemplateTableView;

class GlobalSearchController : public PanelController, public ILocalizable {
public:
    static GlobalSearchController* Instance();  // the phone's or the tablet's

    void Initialize();
    void SetSearchFilterText(std::string text);
    const SearchRows& GetFilteredCells() const { return _filteredCells; }
    const ContentUnitPtr& GetBodyObject(int index) const { return _filteredCells[index]->objectContent; }
    int GetNumberOfRowsForTableView() const { return _matchCount; }  // what was found, before it became rows
    void DidSelectRow(int index);

    void Localize() override;
    void OnUpdate() override;

    BOOST_DESCRIBE_CLASS(GlobalSearchController, (PanelController), (), (),
                         (ClosePanelButton, _inputField, DiscardInputTextButton, _tableView, SearchMessage, _emptyList,
                          _scrollView))

private:
    // Whether the results stay beside the body after one was chosen.
    virtual bool StaysOpen() const { return true; }

    // --- the panel ---
    void BindList();
    void FollowOpened(bool isOpened);
    void ForgetBody();
    void ForgetNames();
    void SearchAgain();
    void Search();
    std::string_view Message() const;
    void Render();
    void MarkRow(int index);
    void ResetSelection();
    void ClearResults();
    const ModelsHierarchy& Groups();

    // --- a chosen result (GlobalSearchChoice.cpp) ---
    engine::Routine DoDidSelectRow(int index, ContentUnitPtr contentUnit);
    ModelObjectList ObjectsOf(const ContentUnitPtr& contentUnit);
    engine::Routine DoClickOnTarget(ModelObjectPtr target);
    engine::Routine DoSelectMultiple(ModelObjectList targets, ContentUnitPtr group);
    void SelectSkeletalPartOrSurface(const ModelObjectPtr& bone, const SkeletalPartPtr& part);
    void GiveWay() const;

    engine::Ref<engine::Button> ClosePanelButton;
    engine::Ref<engine::InputField> _inputField;
    engine::Ref<engine::Button> DiscardInputTextButton;
    engine::Ref<MultiTemplateTableView> _tableView;
    engine::Ref<engine::Label> SearchMessage;
    engine::Ref<engine::Node> _emptyList;         // holds the message
    engine::Ref<engine::ScrollView> _scrollView;  // may be absent

    // Of the present body, from their first use.
    std::optional<ModelsHierarchy> _modelsHierarchy;
    std::optional<SearchIndex> _index;

    bool _initialized = false;
    TapGuard _taps;
    std::string _searchedText;  // without the blanks around it
    int _matchCount = 0;
    SearchRows _filteredCells;
    SearchRow _previouslySelectedCell;
    float _lastScrollPosition = 1;
    engine::RoutineHandle _choice;  // waits for camera and input
    engine::RoutineHandle doWait;   // waits for the turn to a part
};

// Fills the screen, so it closes for the result.
class PhoneGlobalSearchController : public GlobalSearchController {
public:
    BOOST_DESCRIBE_CLASS(PhoneGlobalSearchController, (GlobalSearchController), (), (), ())

private:
    bool StaysOpen() const override { return false; }
};

}  // namespace atlas
