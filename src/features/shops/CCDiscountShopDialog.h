// Sells gift packs at a discount while an event lasts. Each pack has a limit for the player, and one for all players
// together.
#pragma once
#include "net/messages/events.h"
#include "state/event_details.h"
#include "ui/Dialog.h"

class CCDiscountShopDialog : public Dialog {
public:
    CCDiscountShopDialog();

private:
    struct Pack : G::DiscountShopItem {
        int32_t boughtByPlayer = 0, boughtByAll = 0;
        bool isOrdered = false;
        CCMenuItem* button = nullptr;
        CCSprite* picture = nullptr;

        bool isLeft() const { return boughtByPlayer < limitNum && boughtByAll < count; }
    };
    void build();
    void addBackground();
    void countLeftime(float);
    void showPacks();
    void readSales();
    void updatePacks();
    void showPack(size_t index);
    void OnClick(int index) override;
    void bought();
    void showContents(const Pack& pack, CCPoint at);
    int rows() const { return std::max(2, (int(m_packs.size()) + 2) / 3); }

    bool ccTouchBegan(CCTouch* touch) override;
    void ccTouchMoved(CCTouch* touch) override;
    void ccTouchEnded(CCTouch*) override;
    void ccTouchCancelled(CCTouch* touch) override { ccTouchEnded(touch); }

    const std::string m_sale;  // the server's description of the displayed sale
    std::vector<Pack> m_packs;
    CCSprite* m_panel = nullptr;
    CCNode *m_gifts = nullptr, *m_arrow = nullptr, *m_contents = nullptr;
    CCMenu* m_menu = nullptr;
    CCRect m_view;  // the part of the screen in which the packs are visible
    CCLabel* m_countdown = nullptr;
    float m_touchY = 0;
};
