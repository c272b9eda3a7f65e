// Lists the unlocked campaigns of one kind, 15 on each page: those at sea if the player is there, otherwise those on
// land, either normal or hard like the last one that he visited. A tap enters one.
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
