// Lists the plunder wars that countries have declared, and leads to their battlefields.
#pragma once
#include "ui/Dialog.h"
#include "ui/Numbers.h"

class CCPlunderWarDialog : public Dialog {
public:
    CCPlunderWarDialog();
    void menuCloseCallback(CCObject* sender = nullptr) override;

private:
    struct Row {
        CCMenuItem* button;  // its tag is the country that declared the war, or 0 until the war begins
        CCLabel *name, *status;
        CCLabelBMFont* countdown;
    };
    void showWars(float = 0);
    void OnClick(int sponsor) override;
    void opened();

    std::array<Row, 3> m_rows;
    uint8_t m_opening = 0;  // the country whose battlefield the server is opening
};
