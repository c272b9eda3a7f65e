// The row of cards in the trials tower's dialog.
#pragma once
#include "config/CCXMLData.h"
#include "ui/CCDialogViewUiExt.h"

class CCGeneralChooseDialog;

class CGenChoScrollList : public CCDialogViewUiExt {
public:
    explicit CGenChoScrollList(CCGeneralChooseDialog* dialog);

    const CCXMLData& next() const { return m_next; }  // empty once all are recruited
    void show();                                      // up to the next card

private:
    CCSize OnInit() override;
    void OnClick(int generalId) override;
    void addCard(CCMenu* menu, const CCXMLData& card, size_t place, bool isRecruited);

    CCGeneralChooseDialog* const m_dialog;
    std::vector<CCXMLData> m_cards;  // that are open to the player's country
    size_t m_recruitedCount;
    CCXMLData m_next;
    CCNode* m_selectMark = nullptr;
};
