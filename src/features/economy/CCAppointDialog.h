// The player sends a merchant, who brings an item. No button of the game opens this dialog.
#pragma once
#include "ui/CCDialogBase1.h"
#include "ui/ScreenMedia.h"

class AppointDownPanel;
class AppointTopPanel;
class CCLabelBMFont;
class CCNoticeLayer;
class ItemInfoPanel;

class CCAppointDialog : public CCDialogBase1 {
public:
    CCAppointDialog();

private:
    enum Tag { Appoint = 2, Sell, AutoSell = 5 };
    void OnClick(int tag) override;
    void updateTimer(float = 0);
    void showSale(bool isOffered);
    bool isBusy() const;
    void endWait();
    void appoint();
    void order();
    void appointed();
    void sell();
    void sold();

    const SoundInUse m_coins{"Sound/5-Collect.mp3"};
    AppointTopPanel* m_rewards;
    AppointDownPanel* m_merchants;
    CCNoticeLayer* m_notices;
    ItemInfoPanel* m_card;
    CCLabelBMFont *m_coolDownLabel, *m_priceLabel;
    CCLabel* m_priceCaption;
    CCMenuItem* m_sellButton;
    bool m_isComing = false;  // true after the reply to `order`, while the dialog waits for the new item
};
