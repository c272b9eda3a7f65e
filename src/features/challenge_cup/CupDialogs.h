// Smaller parts of the challenge cup's dialog: its list of fights, its rules, and the panel with the player's general.
#pragma once
#include "ui/Dialog.h"

class CCScrollView;

// Lists all fights of the cup so far. A tap on a fight replays it, unless the winner had no opponent.
class CCChallengeBattleDialog : public Dialog {
public:
    explicit CCChallengeBattleDialog(int cupType = 0);
    // Cup type 0, the arena ring, has duels. Type 1, the battle for the throne, has battles between armies.
    static void replay(int cupType, uint64_t reportId);

private:
    void showFights();

    const int m_cupType;
    CCScrollView* m_fights = nullptr;
};

class CCChallengeIntroDialog : public Dialog {
public:
    CCChallengeIntroDialog();
};

// Shows the general who fights the player's duels in the arena ring, with a button to choose another.
class CCSoloGeneral : public CCLayer, public Widgets {
public:
    CCSoloGeneral();

private:
    void chooseSoloGeneral(int generalId);
    void setSoloGeneral();

    CCSprite* m_portrait = nullptr;
    CCLabel* m_valueLabel;
};
