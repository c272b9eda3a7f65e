// The menu over the map of a running city battle.
#pragma once
#include "state/city_battle.h"
#include "ui/Widgets.h"

class CCLabelBMFont;
class CityBattleFightLayer;

class CityBattleMenuLayer : public CCLayer, public Widgets {
public:
    explicit CityBattleMenuLayer(CityBattleFightLayer* fightLayer);
    static bool isCanZB() { return canDraftInCityBattle(); }

    void updateTimer(float = 0);
    void showDraftButton() { m_draftButton->setEnabled(isCanZB()); }
    void reloadItemMenu();
    void toldAnew();
    // Sells one item and buys another. Pass 0 as one of the ids to only buy, or to only sell.
    void tradeItems(int soldId, int boughtId);
    void upgradeItem(int heldId);

private:
    enum Tag { Exit, Chat, Market, Situation, Generals, Soldiers, CoinInspire, GoldInspire, Draft, Reports, Automatic };
    void addButtons();
    void addValues();
    void showInspireLevels();
    void OnClick(int tag) override;
    void openSoldiers();
    void inspire(bool isByGold);
    void slotPressed(size_t slot, int itemId);
    void leave();
    void tellStreak();
    void tellEndOfStreak();

    CityBattleFightLayer* const m_fightLayer;
    CCLabelBMFont *m_coinLabel, *m_moveCooldownLabel, *m_battleTimeLabel, *m_soldierLabel;
    CCLabel *m_moveReadyLabel, *m_coinInspireLabel, *m_goldInspireLabel, *m_gateBonusLabel, *m_sideCreditLabel;
    CCMenuItem* m_draftButton;
    CCMenu* m_itemMenu;
    uint32_t m_shownSoldiers;
};
