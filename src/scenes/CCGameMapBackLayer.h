// The map of the main city: its picture in the present season, the player's buildings, and what moves between them. All
// of them are placed in points of the picture.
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

    // Moves the map to `position` on the screen, and logs the position.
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

    // The walkers on the map. Each goes back and forth on its path; its tag tells which one it is.
    void npcListener(float);
    void showNewNpcs(float);
    void addNpcRun(const std::string& look, const std::vector<CCPoint>& path, int tag);
    void faceTowards(CCMenuItemSprite* walker, const std::string& look, CCPoint distance);
    bool addMovingNPC(size_t index);
    void showAuctioneer();
    void npcCallBack(CCObject* walker);
    void openAuction();

    // Purses appear one after the other. The player taps one to get the reward in it.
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
