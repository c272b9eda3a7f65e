// The player recruits the generals of the trials tower here, one after the other.
#pragma once
#include "config/CCXMLData.h"
#include "ui/CCDialogBase1.h"
#include "ui/DoubleTap.h"

class CCGeneralInfoPanel;
class CGenChoScrollList;

class CCGeneralChooseDialog : public CCDialogBase1 {
public:
    CCGeneralChooseDialog();
    void choose(int generalId);  // called when the player taps a card

private:
    void load();
    void showCards();
    void menuChooseCallBack(CCObject*);
    void recruited(const CCXMLData& general);

    CCMenuItem* m_chooseButton;
    CCLabel* m_soulLabel;
    CGenChoScrollList* m_list = nullptr;
    DoubleTap m_taps{0.3};
    CCGeneralInfoPanel* m_infoPanel;
};
