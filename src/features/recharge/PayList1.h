// The drop-down list of amounts in the payment form. It closes after a selection, or at a touch beside it.
#pragma once
#include "ui/Dialog.h"

class PayList1 : public Dialog {
public:
    // The list opens below `box`, the area of the form's amount field, in points of the 800×480 layout.
    PayList1(const CCRect& box, std::vector<std::string> captions, Callback<int> chosen);
    bool ccTouchBegan(CCTouch* touch) override;

private:
    const CCRect m_box;
    CCRect m_view;
};
