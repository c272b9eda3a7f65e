// Conscription: the player drafts soldiers, for food or for free.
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

    const uint32_t m_battleId;               // id of the city battle if its map is open, otherwise 0
    std::pair<uint32_t, uint32_t> m_stocks;  // the soldiers and the food for which the maximum was calculated
    const SoundInUse m_sound{"Sound/12-Conscription.mp3"};
    AmountInput* m_amount;
    CCLabelBMFont *m_soldierLabel, *m_foodLabel;
    CCLabel* m_freeStatusLabel;
    CCNoticeLayer* m_noticeLayer;
    CCMenuItem *m_draftButton, *m_freeButton;
};
