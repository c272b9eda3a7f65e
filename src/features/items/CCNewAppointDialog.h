// Rewards are drawn from a chest of silver and one of gold, singly or ten at a time. Pieces of low quality can be sold
// as they come.
#pragma once
#include "net/messages/equipment_draw.h"
#include "ui/CCDialogBase1.h"
#include "ui/ScreenMedia.h"

class CCNew10Choose;
class CCNoticeLayer;
class ItemInfoPanel;
class ResStorageItemInfoPanel;

// A reward as it is shown.
struct DrawnReward {
    explicit DrawnReward(const Protocol::AppointItem& reward);
    bool isSoldAtOnce() const;
    void announce(CCNoticeLayer* notices, CCPoint at) const;

    uint32_t uniqueId = 0, amount;  // the first is 0 for what is no item
    int itemId = 0, quality = 0;
    std::string icon, name, color = "0xff0000";
};

// One of the four ways to draw.
struct DrawOffer {
    bool isGold, isTen;

    std::string priceText() const;
    // Asks about the price, unless the player has declined that.
    void confirm(Widgets& screen, Callback<> agreed) const;
    // Takes the price off until the server tells the new stock. False, with a notice, where it cannot be paid.
    bool pay(CCNoticeLayer* notices) const;
    Protocol::Packet_C2S_AppointItem message() const;
};

class CCNewAppointDialog : public CCDialogBase1 {
public:
    CCNewAppointDialog();
    ~CCNewAppointDialog() override;
    int getUserDefTag() const override { return 12346; }
    CCNoticeLayer* shareNoticeLayer() const { return m_notices; }
    // Tells there how it went, once the server has.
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
    std::vector<Sale> m_sales;  // not answered yet
    bool m_isComing = false;    // what has been drawn is not in the store yet
};
