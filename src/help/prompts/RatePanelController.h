// Asks for stars on the second start and then on every fourth, until the user has rated or declined for good. The
// satisfied are sent to the store, the others get a second page. Without a store page it never asks.
#pragma once

#include <vector>

#include "ui/panels/PanelController.h"

namespace engine {
class Button;
class Toggle;
}  // namespace engine

namespace atlas {

class RatePanelController : public PanelController {
public:
    int MinStartTimes = 2;   // until the first question
    int MaxStartTimes = 4;   // from one to the next
    float OpenAfter = 0.5f;  // seconds

    void Initialize();
    void CheckShowOnRun();
    int GetStars() const;
    void OnStarValueChanged(int selectedIndex);
    // The store pages of this program and of the promoted one.
    static void Rate();
    static void OpenSomavista();

    BOOST_DESCRIBE_CLASS(RatePanelController, (PanelController), (MinStartTimes, MaxStartTimes, OpenAfter), (),
                         (_stars, _rateButton, _closeButton, _dontShowButton, _noButton, _firstPage, _noPanel,
                          _noPanelEmailButton, _noPanelCloseButton, _noPanelRateButton, _noPanelSomavistaButton))

private:
    void WireFirstPage();
    void WireSecondPage();
    void Show();
    void Close();
    void FillStars(int count);
    void ShowSecondPage(bool isShown);

    std::vector<engine::Ref<engine::Toggle>> _stars;
    engine::Ref<engine::Button> _rateButton, _closeButton, _dontShowButton, _noButton;
    engine::Ref<engine::Node> _firstPage, _noPanel;
    engine::Ref<engine::Button> _noPanelEmailButton, _noPanelCloseButton, _noPanelRateButton, _noPanelSomavistaButton;
};

}  // namespace atlas
