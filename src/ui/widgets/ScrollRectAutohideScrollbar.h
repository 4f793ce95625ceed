// A scroll view whose scrollbar is seen only while the user drags.
#pragma once

#include "engine/ui/ScrollView.h"

namespace atlas {

class ScrollRectAutohideScrollbar : public engine::ScrollView {
public:
    void OnStart() override;
    void OnBeginDrag(const engine::PointerData& data) override;
    void OnEndDrag(const engine::PointerData& data) override;

    BOOST_DESCRIBE_CLASS(ScrollRectAutohideScrollbar, (engine::ScrollView), (), (),
                         (_scrollbarContainerToHide, _scrollbarFadeTime))

private:
    void FadeScrollbar(float alpha);
    engine::Graphic* HandleImage() const;

    engine::Ref<engine::Node> _scrollbarContainerToHide;
    float _scrollbarFadeTime = 0.3f;  // seconds
};

}  // namespace atlas
