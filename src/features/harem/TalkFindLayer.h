// Shows the place that the player visits, and the persons whom he meets there. This layer is on the right side of a
// page.
#pragma once
#include "features/harem/Harem.h"

class TalkFindLayer : public CCLayer, public Widgets {
public:
    // Replaces the layer on the right side of `host`.
    static TalkFindLayer* open(CCLayer* host);
    explicit TalkFindLayer(CCLayer* host);

    // The steps of the automatic search. `oneKeyFindFun` looks for a new place. `oneKeyNext` talks to the next selected
    // person, or looks for a new place if nobody is left. When the search has ended, neither sends anything.
    void oneKeyFindFun();
    void oneKeyNext();

private:
    void showPlace(bool isNew);
    void addPerson(const Harem::Woman& person);
    void lineUp();
    void showLevels();
    void showTalksLeft();
    void tick(float = 0);

    void mindingBeauties(Callback<> leave);
    void search();
    void countDownCallback();
    void hightFindCallback();
    void offerSearch();
    void searchForGold();
    void arrived();
    void found();
    void talkWithWanted();
    void talkWithMan(int id);
    void talkedWithOrdinary();

    CCLayer* const m_host;
    CCSprite* m_panel;
    CCMenu* m_womenMenu;
    CCNode *m_place = nullptr, *m_placeName = nullptr;
    CCLabel *m_talkLeftLabel, *m_countDownLabel;
    CCMenuItem* m_skipButton;
    std::map<int, CCLabel*> m_levelLabels;
    int m_visited = 0;  // id of the selected beauty, 0 for none
};
