// The rules of the war and the time that it has left. Below them the player may leave his lord.
#pragma once
#include "features/war_fight/WarFight.h"

class WarFightIntro : public Dialog {
public:
    explicit WarFightIntro(CCNode* owner);  // which closes with it when he leaves

private:
    CCSize addRules(WarFight::ScrollList& list, CCNode* top);
    void addCountdown();
    void updateTime(float = 0);
    void askToLeave();
    void leaveLord();

    const Weak<CCNode> m_owner;
    std::vector<CCNode*> m_pieces;  // of the countdown, in reading order
    std::vector<CCLabelBMFont*> m_numbers;
};
