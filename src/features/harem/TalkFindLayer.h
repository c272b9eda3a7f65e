// The place that the player visits and the people whom he meets there, on the right of a page.
#pragma once
#include "features/harem/Harem.h"

class TalkFindLayer : public CCLayer, public Widgets {
public:
    // In place of whatever the host shows on its right.
    static TalkFindLayer* open(CCLayer* host);
    explicit TalkFindLayer(CCLayer* host);

    // The steps of the automatic search: a new place, and after a talk whoever is wanted next. Neither does anything
    // once the run is over.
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
    int m_visited = 0;  // the beauty whom he has chosen at this place
};
