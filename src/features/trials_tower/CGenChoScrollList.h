// The row of generals' cards in CCGeneralChooseDialog.
#pragma once
#include "config/CCXMLData.h"
#include "ui/CCDialogViewUiExt.h"

class CCGeneralChooseDialog;

class CGenChoScrollList : public CCDialogViewUiExt {
public:
    explicit CGenChoScrollList(CCGeneralChooseDialog* dialog);

    const CCXMLData& next() const { return m_next; }  // the next general to recruit, empty if there is none
    void show();                                      // builds the list and scrolls to its end

private:
    CCSize OnInit() override;
    void OnClick(int generalId) override;
    void addCard(CCMenu* menu, const CCXMLData& card, size_t place, bool isRecruited);

    CCGeneralChooseDialog* const m_dialog;
    std::vector<CCXMLData> m_cards;  // cards for the player's country, and cards for every country
    size_t m_recruitedCount;
    CCXMLData m_next;
    CCNode* m_selectMark = nullptr;
};
