// The map of the main city, with its buildings, the people who walk there, and purses that contain rewards.
#pragma once
#include <set>
#include <string>

#include "scenes/MapLayer.h"

class CCLabelBMFont;
class MyMenu;
class MyMenuNotPass;

class CCGameMapBackLayer : public MapLayer {
public:
    CCGameMapBackLayer();
    ~CCGameMapBackLayer() override;
    void onEnter() override;
    void onExit() override;

    // Calls moveCampagin(), and logs the position.
    void moveMainCity(CCPoint position);

private:
    void buildMap();
    void buildDecorations();
    void buildBuildings();

    void menuBuildingCallback(CCObject* building);
    void showCity();
    void showBuildings();
    void showLevel(CCNode* item, int level);
    void showLevelUp();
    void showPort();
    void levelUpNotice();

    // The people on the map. Their tags tell who they are.
    void npcListener(float);
    void showNewNpcs(float);
    void addNpcRun(const std::string& look, const std::vector<CCPoint>& path, int tag);
    void faceTowards(CCMenuItemSprite* walker, const std::string& look, CCPoint distance);
    bool addMovingNPC(size_t index);
    void showAuctioneer();
    void npcCallBack(CCObject* walker);
    void openAuction();

    // A purse appears at the time that the server has set. The player taps it to get the reward in it.
    void walletListener(float);
    void layWallets();
    void walletShowTimeUpRepeat(float);
    void walletCallBack(CCObject* wallet);
    void waitWalletReward();

    CCSprite *m_city = nullptr, *m_portMarker = nullptr, *m_levelUpArrow = nullptr;
    MyMenu* m_buildingMenu = nullptr;
    MyMenuNotPass *m_walletMenu = nullptr, *m_npcMenu = nullptr;
    std::set<std::string> m_npcSheets;
    size_t m_npcCount = 0;  // how many entries of G::patrolNpcInfos have been handled; some of them may show no walker
};
