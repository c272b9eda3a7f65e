// The waiting room of a city battle. It has no buttons: the lobby's stay within reach.
#pragma once
#include "ui/Dialog.h"

class CCLabelBMFont;

class BattleTeamDialog : public Dialog {
public:
    explicit BattleTeamDialog(int enterLevel);  // the field; it is not booked again where the player waits already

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
    CCLabel* m_names[2][Slots]{};  // of the own side and the other, each on its mark
};
