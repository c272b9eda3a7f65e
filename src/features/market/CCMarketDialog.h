// The player buys and sells food at a changing price, up to a limit. On the black market he can buy more for twice the
// price.
#pragma once
#include "ui/CCDialogBase1.h"
#include "ui/CCNoticeLayer.h"
#include "ui/ScreenMedia.h"

class CMarketPanel;

class CCMarketDialog : public CCDialogBase1 {
public:
    CCMarketDialog();

private:
    CCLabel* addPrice(CCPoint at, const char* key, ccColor3B color);
    void load();
    void loadInfo();
    void showTraded(uint32_t amount);
    void tellDone(const char* key) { m_noticeLayer->showMsg(key, "0x00ff00", {400, 240}); }
    void traded(uint32_t amount, const char* key);
    void bought();
    void sold();
    void boughtIllegally();

    const SoundInUse m_sound{"Sound/8-Market.mp3"};
    CCLabel *m_priceLabel, *m_blackPriceLabel;
    CMarketPanel *m_buyPanel, *m_salePanel;
    CCNoticeLayer* const m_noticeLayer = add(this, make<CCNoticeLayer>(), {}, 10);
};
