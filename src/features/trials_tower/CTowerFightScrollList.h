// Lists the floors of the trials tower that the player can reach. Also adds the ranking and a preview of the selected
// floor to the dialog that contains this list, and stores the number of that floor in `floor`.
#pragma once
#include "engine/CCScrollView.h"
#include "ui/Widgets.h"

class CTowerFightScrollPanel : public CCLayer {
public:
    CTowerFightScrollPanel(CCNode* dialog, CCSprite* floorPicture, int& floor);
};

class CTowerFightScrollList : public CCScrollView, public Widgets {
public:
    CTowerFightScrollList(CCNode* dialog, CCSprite* floorPicture, int& floor);

private:
    void onExit() override;
    void waitRes();
    void addRanking();
    void choose(int floor);
    void showTroop(int floor);

    CCNode* const m_dialog;
    CCSprite* const m_floorPicture;
    int& m_floor;
    CCMenu* m_menu;
    std::vector<CCNode*> m_troop;  // the nodes that show the selected floor's formation and armies
};
