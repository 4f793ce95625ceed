// The info panel of phones: it never folds, and a caption names the open page.
#pragma once

#include "info/InfoPanelContentController.h"

namespace engine {
class Label;
}

namespace atlas {

class PhoneInfoPanelContentController : public InfoPanelContentController {
public:
    static constexpr std::string_view DefaultCaption = "Phone_Info_Default";

    static PhoneInfoPanelContentController* Instance();  // null on tablets
    static void EndIsolation();                          // when one runs; nothing to undo
    static void Leave();                                 // closes the open page, and ends an isolation with it

    void Initialize();
    void Select(InfoPanelContentType contentType, bool forceToRender, Callback onCompletionFinished,
                bool clickedByUser) override;
    void Select(const PartOnSide& picked, bool isClickedByUser) override;
    void Close() override { CloseCurrent(true); }
    void SetCaption(std::string_view key);

    BOOST_DESCRIBE_CLASS(PhoneInfoPanelContentController, (InfoPanelContentController), (), (), (selectedInfo))

private:
    void Localize();  // the caption of the page of parts
    static void FrameIsolated();

    engine::Ref<engine::Label> selectedInfo;
    std::string _captionKey{DefaultCaption};
};

}  // namespace atlas
