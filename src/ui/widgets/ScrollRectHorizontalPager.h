// Lets a horizontal scroll view rest on whole pages and marks the present one. A swipe turns one page at most.
#pragma once

#include <vector>

#include "engine/scene/Component.h"

namespace engine {
class EventTrigger;
class ScrollView;
}  // namespace engine

namespace atlas {

class ScrollRectHorizontalPager : public engine::Component {
public:
    void OnStart() override;
    void OnUpdate() override;

    BOOST_DESCRIBE_CLASS(ScrollRectHorizontalPager, (engine::Component), (), (),
                         (_scrollRect, _eventTrigger, _pageCount, _pageButtons, _scrollToSpeed))

private:
    void SnapToPage();
    void ShowPageButtons();

    engine::Ref<engine::ScrollView> _scrollRect;  // without one, that of the node
    engine::Ref<engine::EventTrigger> _eventTrigger;
    int _pageCount = 2;
    std::vector<engine::Ref<engine::Node>> _pageButtons;  // the present page's is active
    int _scrollToSpeed = 5;

    int _currentPage = 0;
    std::optional<float> _targetScroll;  // while it scrolls by itself
};

}  // namespace atlas
