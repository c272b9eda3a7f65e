// The map of the main city: its picture in the present season, the player's buildings, and what moves between them.
// Positions on it are those of the picture.
#pragma once
#include <string>

#include "ui/Widgets.h"

class CCLabelBMFont;
class CCLayerPanZoom;
class MyMenu;
class MyMenuNotPass;

class CCGameMapBackLayer : public CCLayer, Widgets {
public:
    CCGameMapBackLayer();
    void onEnter() override;
    void onExit() override;

    // The guide shows the player a place in his city.
    void moveMainCity(CCPoint position);

private:
    void buildMap();
    void buildDecorations();
    void buildBuildings();
    CCSprite* createAnimal(CCNode* parent, CCPoint at, int frames, const std::string& prefix, float seconds);

    void menuBuildingCallback(CCObject* building);
    void listener(float);
    void showBuildings();
    void showLevel(CCNode* item, int level);
    void showLevelUp();
    void showPort();
    void levelUpNotice();

    // The people and the purses on the map.
    void npcListener(float);
    void walletListener(float);

    CCSprite *m_city = nullptr, *m_portMarker = nullptr, *m_levelUpArrow = nullptr;
    MyMenu* m_buildingMenu = nullptr;
    MyMenuNotPass *m_walletMenu = nullptr, *m_npcMenu = nullptr;
    CCLayerPanZoom* m_map = nullptr;
};
