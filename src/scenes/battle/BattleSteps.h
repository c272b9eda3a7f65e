// Plays the steps in a battle's record one after the other. A step without an animation takes no time.
#pragma once
#include <string>

#include "scenes/battle/BattleEffects.h"

class BattleSteps {
public:
    BattleSteps(CCPersonerBattleLayer& layer, BattleArt& art)
        : m_layer(layer), m_effects(layer, art, [this] { goOn(); }) {}

    void begin();
    void stop();  // stops the animations that hold up the next step

private:
    void goOn();
    void advance();
    void actionShow(const BattleSingleRound& step);
    void attck_launchIcon(const BattleSingleRound& step);
    void attck_shotIcon(const BattleSingleRound& step);
    void attck_effectIcon(const BattleSingleRound& step);
    void showBuff(const BattleSingleRound& step);
    void shiqi_effect(const BattleSingleRound& step);
    void revive(const BattleSingleRound& step);

    // playSound(), playEffectSound() and hasShieldHeal() use `m_lastSkill`.
    void playSound(const char* attribute) const;
    void playEffectSound();
    bool hasShieldHeal(const BattleTroop& troop) const;

    CCPersonerBattleLayer& m_layer;
    BattleEffects m_effects;
    size_t m_roundIndex = 0;
    CCXMLData m_lastSkill, m_lastShotSkill;
    bool m_isShotFlying = false;
    bool m_isLauncherBuffHidden = false;
    std::string m_effectSound;
    int m_effectSoundId = -1;
};
