// The player recruits the generals of the trials tower here, one after the other.
#pragma once
#include "config/CCXMLData.h"
#include "ui/CCDialogBase1.h"
#include "ui/NextChoice.h"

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
    NextChoice<int> m_next;
    CCGeneralInfoPanel* m_infoPanel;
};
