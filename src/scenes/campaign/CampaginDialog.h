// Lists all unlocked campaigns, 15 to a page. A tap enters one.
#pragma once
#include "ui/Dialog.h"

class CCScrollLayer;

// Adds a campaign's button, with the campaign's number as its tag. A title like "Chapter-place" is split into two
// lines.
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
