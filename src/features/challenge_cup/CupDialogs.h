// What the dialog of a challenge cup opens and carries.
#pragma once
#include "ui/Dialog.h"

class CCScrollView;

// All fights of the cup so far; a tap replays one.
class CCChallengeBattleDialog : public Dialog {
public:
    explicit CCChallengeBattleDialog(int cupType = 0);
    // The ordinary cup is fought in duels, the king's by armies.
    static void replay(int cupType, uint64_t reportId);

private:
    void showFights();

    const int m_cupType;
    CCScrollView* m_fights = nullptr;
};

// The rules.
class CCChallengeIntroDialog : public Dialog {
public:
    CCChallengeIntroDialog();
};

// The general who fights for the player, and the button that chooses another.
class CCSoloGeneral : public CCLayer, public Widgets {
public:
    CCSoloGeneral();

private:
    void chooseSoloGeneral(int generalId);
    void setSoloGeneral();

    CCSprite* m_portrait = nullptr;
    CCLabel* m_valueLabel;
};
