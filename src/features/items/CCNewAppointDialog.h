// The player pays silver or gold to draw random rewards. Each currency has its own chest.
#pragma once
#include "net/messages/equipment_draw.h"
#include "ui/CCDialogBase1.h"
#include "ui/ScreenMedia.h"

class CCNew10Choose;
class CCNoticeLayer;
class ItemInfoPanel;
class ResStorageItemInfoPanel;

// A drawn reward, with its picture and texts.
struct DrawnReward {
    explicit DrawnReward(const Protocol::AppointItem& reward);
    bool isSoldAtOnce() const;
    void announce(CCNoticeLayer* notices, CCPoint at) const;

    uint32_t uniqueId = 0, amount;  // `uniqueId` is 0 unless the reward is an item in the storage
    int itemId = 0, quality = 0;
    std::string icon, name, color = "0xff0000";
};

// One of the four kinds of draws: one or ten rewards, for silver or for gold.
struct DrawOffer {
    bool isGold, isTen;

    std::string priceText() const;
    // Asks the player to agree to the price, unless he has switched this question off.
    void confirm(Widgets& screen, Callback<> agreed) const;
    // Subtracts the price at once, before the server sends the new amount. If the player can't pay, shows a notice and
    // returns false.
    bool pay(CCNoticeLayer* notices) const;
    Protocol::Packet_C2S_AppointItem message() const;
};

class CCNewAppointDialog : public CCDialogBase1 {
public:
    CCNewAppointDialog();
    ~CCNewAppointDialog() override;
    int getUserDefTag() const override { return KeepsTag; }
    CCNoticeLayer* shareNoticeLayer() const { return m_notices; }
    // Sells an item, and shows the result when the server has answered.
    void sell(const DrawnReward& item, CCNoticeLayer* notices, CCPoint at);

private:
    enum { OneForSilver = 1, TenForSilver, OneForGold, TenForGold, Settings, Sell };
    struct Chest {
        CCSprite *panel, *picture;
        CCLabel *free, *price, *stock;
    };
    struct Sale {
        DrawnReward item;
        Weak<CCNoticeLayer> notices;
        CCPoint at;
    };

    void loadRes();
    void addChest(bool isGold);
    void tickTime(float = 0);
    void OnClick(int tag) override;
    bool isBusy() const;
    void offer(DrawOffer draw);
    void draw(DrawOffer draw, bool isFree);
    void drawn(DrawOffer draw);
    void showItemInfo(const DrawnReward& reward);
    void openChest(bool isGold);
    void sellDrawn(const DrawnReward& piece);
    void waitSaleResponse();

    const SoundInUse m_saleSound{"Sound/5-Collect.mp3"};
    ItemInfoPanel* m_itemCard;
    ResStorageItemInfoPanel* m_resourceCard;
    CCNoticeLayer* m_notices;
    std::array<Chest, 2> m_chests{};  // silver, gold
    CCMenuItem* m_sellButton = nullptr;
    Weak<CCNew10Choose> m_tenDrawn;
    std::optional<DrawnReward> m_drawn;
    std::vector<Sale> m_sales;  // sales that the server hasn't answered
    bool m_isComing = false;    // true while the drawn items are on their way to the storage
};
