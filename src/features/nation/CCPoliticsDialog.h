// The frame of the four pages of the country's politics.
#pragma once
#include "features/nation/Nation.h"
#include "ui/CCNoticeLayer.h"

class CCPoliticsDialog : public Dialog {
public:
    enum Tab { Affairs, War, Officers, Treasury, Tabs };
    static void open(Tab tab);

protected:
    explicit CCPoliticsDialog(Tab own);

    CCNoticeLayer* m_notices;
};

// Each function creates one page, and is defined in the file of that page.
CCPoliticsDialog *makeCountryPolitics(), *makeCountryWar(), *makeCountryOfficer(), *makeCountryTreasury();
