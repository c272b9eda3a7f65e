// All campaigns that the player has reached, page by page. He goes to the one that he taps.
#pragma once
#include "ui/Dialog.h"

class CCScrollLayer;

// A campaign on a button, whose tag it is: "Chapter-place" on two lines.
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
