// The court: the seven highest posts of the country, and buttons to its politics. The holders of the first three posts
// use their power by a tap on their seat.
#pragma once
#include "ui/Dialog.h"
#include "ui/ScreenMedia.h"

class CCNoticeLayer;

class CCPoliticsBackLayer : public Dialog {
public:
    CCPoliticsBackLayer();

private:
    void build();
    void OnClick(int index) override;
    void issueOrder(uint8_t order);

    std::optional<SheetInUse> m_sheet;
    CCNoticeLayer* m_notices = nullptr;
};
