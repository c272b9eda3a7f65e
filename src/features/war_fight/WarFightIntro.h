// Shows the rules of the war and the time that is left. A button below the rules lets the player leave his lord.
#pragma once
#include "features/war_fight/WarFight.h"

class WarFightIntro : public Dialog {
public:
    explicit WarFightIntro(CCNode* owner);  // `owner` closes, too, if the player leaves his lord

private:
    CCSize addRules(WarFight::ScrollList& list, CCNode* top);
    void addCountdown();
    void updateTime(float = 0);
    void askToLeave();
    void leaveLord();

    const Weak<CCNode> m_owner;
    std::vector<CCNode*> m_pieces;  // the texts and numbers of the countdown, from left to right
    std::vector<CCLabelBMFont*> m_numbers;
};
