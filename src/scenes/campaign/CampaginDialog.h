// Lists unlocked campaigns. The player taps the one that he wants to enter.
#pragma once
#include "ui/Dialog.h"

class CCScrollLayer;

// Adds a button for a campaign, with the campaign's number as its tag. A "-" in the campaign's title separates the two
// lines of the caption.
CCMenuItemSprite* addCampaignButton(Widgets* screen, CCMenu* menu, int campaign, CCPoint at,
                                    Callback<CCObject*> pressed);

class CampaginDialog : public Dialog {
public:
    CampaginDialog();

private:
    void loadingStep(float);
    void turnBy(int pages);
    void menuCamEnterCallback(CCObject* button);

    CCMenuItem* m_closeButton;
    CCScrollLayer* m_pages = nullptr;
    int m_pageCount = 0;
};
