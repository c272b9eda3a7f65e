// The waiting room of a city battle.
#pragma once
#include "ui/Dialog.h"

class CCLabelBMFont;

class BattleTeamDialog : public Dialog {
public:
    // `enterLevel` is the number of the battlefield to book. It is ignored if the player already waits for a battle, or
    // is in one.
    explicit BattleTeamDialog(int enterLevel);

private:
    static constexpr size_t Slots = 10;
    void build();
    void join();
    void book(Waiting how);
    void answered();
    void updateTeamInfos();
    void battleBegins();
    void callToBattle(float = 0);
    void enterBattle();

    const int m_enterLevel;
    CCLabelBMFont* m_countLabel = nullptr;
    CCLabel* m_names[2][Slots]{};  // labels for the waiting players: [0] is the player's side, [1] the other side
};
