// The court shows the country's officers on their seats, and buttons for the four pages of its politics. Each of the
// first three officers can tap his own seat to use the power of his post.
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
