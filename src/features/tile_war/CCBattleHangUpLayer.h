// The settings of the automatic play, and its switch. Every choice goes into `GlobelValue` at once, where the runners
// look for it.
//
//     addToScene(make<CCBattleHangUpLayer>(CCBattleHangUpLayer::CrossServer), 50);
#pragma once
#include "ui/Dialog.h"

class CCBattleHangUpLayer : public Dialog {
public:
    // In the lobby the switch is for the city battle to come.
    enum Kind { CityBattle, CrossServer, CityLobby };
    // Its buttons would take the touches of the result: closeOverlay(CCBattleHangUpLayer::Tag) at the end of a battle.
    static constexpr int Tag = 1004328;
    // `switched` hears whether the automatic play is on now.
    explicit CCBattleHangUpLayer(Kind kind, Callback<bool> switched = nullptr);
    void menuCloseCallback(CCObject* sender = nullptr) override;

private:
    void menuStartAndStopCallback();
    void menuSelectAutoEnterBattleCallback();

    const Kind m_kind;
    const Callback<bool> m_switched;
    CCLabel* m_startStopLabel;
    CCNode* m_autoEnterTick = nullptr;
};
