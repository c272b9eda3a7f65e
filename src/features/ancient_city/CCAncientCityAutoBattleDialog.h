// The automatic run through an ancient city. It evades every garrison, but stops at merchants, other players and secret
// rooms so that the player can decide.
#pragma once
#include "ui/Dialog.h"

class CCAncientCityRewardList;
class RewardChoice;

class CCAncientCityAutoBattleDialog : public Dialog {
public:
    CCAncientCityAutoBattleDialog(int cityId, Callback<> ended);

private:
    void start();
    void enterStage(int stage);
    void move();
    void step(float);
    void stop();
    void treasureFound();
    void meetSecretRoom();
    void autoBattleEnd();
    void close();
    void end();

    const int m_cityId;
    const Callback<> m_ended;
    bool m_isSweeping = false;  // true once the server has accepted the run
    CCMenuItem* m_start;
    CCSprite* m_leftPanel;
    RewardChoice* m_choice;
    CCAncientCityRewardList* m_list = nullptr;
    std::vector<std::pair<int, std::string>> m_found;  // stage and its rewards
};
