// The tabs of phones: the items of one menu. None is marked, since the caption of the page says which one is open.
#pragma once

#include "info/actions/SkeletalActionButtons.h"

namespace atlas {

class PhoneSkeletalActionButtons : public SkeletalActionButtons {
public:
    BOOST_DESCRIBE_CLASS(PhoneSkeletalActionButtons, (SkeletalActionButtons), (), (), ())

protected:
    void ShowRows(InfoPanelContentType) override { PartsActionButtons->SetShown(HasParts()); }
};

class PhoneSkeletalPanelActionButtons : public SkeletalPanelActionButtons {
public:
    void Render(InfoPanelContentType currentInfoType, bool hasContent) override;

    BOOST_DESCRIBE_CLASS(PhoneSkeletalPanelActionButtons, (SkeletalPanelActionButtons), (), (), ())

protected:
    void Press(const ActionButton& tab) override;
};

class PhoneSkeletalPartsActionButtons : public SkeletalPartsActionButtons {
public:
    void Render(CoverType coverType, bool hasContent) override;

    BOOST_DESCRIBE_CLASS(PhoneSkeletalPartsActionButtons, (SkeletalPartsActionButtons), (), (), ())

protected:
    void Press(const ActionButton& tab) override;
};

}  // namespace atlas
