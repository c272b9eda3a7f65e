// The settings of the automatic play, and the button that starts or stops it.
//
//     addToScene(make<CCBattleHangUpLayer>(CCBattleHangUpLayer::CrossServer), 50);
#pragma once
#include "ui/Dialog.h"

class CCBattleHangUpLayer : public Dialog {
public:
    // The screen below this layer. In the lobby, the player starts the automatic play for the next city battle.
    enum Kind { CityBattle, CrossServer, CityLobby };
    // Call closeOverlay(CCBattleHangUpLayer::Tag) at the end of a battle. Otherwise this layer could take the touches
    // of the result.
    static constexpr int Tag = 1004328;
    // Calls `switched` with true when the player starts the automatic play, and with false when he stops it.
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
