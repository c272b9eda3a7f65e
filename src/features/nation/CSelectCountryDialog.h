// Lets the player choose his country, and then moves his city to the world city `G::worldIndex`.
#pragma once
#include "ui/Dialog.h"

class MyRadioMenu;

class CSelectCountryDialog : public Dialog {
public:
    CSelectCountryDialog();

private:
    void choose(int country);  // 0 leaves the choice to the server
    void chosen(int asked);

    MyRadioMenu* m_choices;
    std::array<CCMenuItem*, 4> m_buttons;
    CCLabel* m_name;
    int m_country = 0;
};
