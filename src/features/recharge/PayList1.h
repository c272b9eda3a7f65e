// The amounts that drop down from a box of the pay form. It closes with the choice, or with a touch beside it.
#pragma once
#include "ui/Dialog.h"

class PayList1 : public Dialog {
public:
    // The box is in design points of the screen.
    PayList1(const CCRect& box, std::vector<std::string> captions, Callback<int> chosen);
    bool ccTouchBegan(CCTouch* touch) override;

private:
    const CCRect m_box;
    CCRect m_view;
};
