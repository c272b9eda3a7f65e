// Conscription: food turns into soldiers, and now and then some come free of charge.
#pragma once
#include "ui/CCDialogBase1.h"
#include "ui/ScreenMedia.h"

class AmountInput;
class CCLabelBMFont;
class CCNoticeLayer;

class CCDraftDialog : public CCDialogBase1 {
public:
    CCDraftDialog();
    ~CCDraftDialog() override;

private:
    void buildDraft();
    void buildFreeDraft();
    CCSprite* addRow(CCNode* panel, CCPoint at, const char* key);

    void followStocks(float);
    void updateMaximum();
    void showMaximum();
    void showAmount(int amount);
    void updateTimer(float = 0);
    void OnClick(int tag) override;
    void draft();
    void drafted();

    const uint32_t m_battleId;  // of the city battle from whose field it is opened, also by way of another tab
    std::pair<uint32_t, uint32_t> m_stocks;  // soldiers and food
    const SoundInUse m_sound{"Sound/12-Conscription.mp3"};
    AmountInput* m_amount;
    CCLabelBMFont *m_soldierLabel, *m_foodLabel;
    CCLabel* m_freeStatusLabel;
    CCNoticeLayer* m_noticeLayer;
    CCMenuItem *m_draftButton, *m_freeButton;
};
