// The battlefield of a replay. It loads what the record needs, plays the steps and opens the result.
#pragma once
#include <array>
#include <memory>

#include "engine/CCLayer.h"
#include "scenes/battle/BattleArt.h"
#include "scenes/battle/BattleSteps.h"
#include "scenes/battle/BattleTroop.h"

class BattleBackground;
class BattleUILayer;
class CCProgress;
struct PersonalBattleData;

class CCPersonerBattleLayer : public CCLayer {
public:
    static constexpr int Tag = 10;  // finds this layer on its scene
    // Factors for the durations of most animations in a replay.
    static constexpr float Fast = 0.8f, Slow = 1.6f;

    CCPersonerBattleLayer(std::shared_ptr<PersonalBattleData> record, CCScene* scene);
    void onExit() override;
    // Touching a troop shows the card of its general until a finger lifts.
    void ccTouchesBegan(const CCSet& touches) override;
    void ccTouchesEnded(const CCSet&) override { closeInfoPanel(); }
    void ccTouchesCancelled(const CCSet&) override { closeInfoPanel(); }

    // `pos` is the position in the formation, from 1 to 9. Any other value returns an unused troop.
    BattleTroop& troop(bool isAttacker, int pos) {
        return (isAttacker ? attackers : defenders)[pos >= 1 && pos <= 9 ? size_t(pos) : 0];
    }
    // Creates the nine soldiers of a troop. Of large soldiers, only one is visible.
    static CCSprite* getFZ(int soldierType, bool isAttacker);

    // startReplay() first shows the strategies of the lords, startPlayAction() doesn't.
    void startReplay();
    void startPlayAction();
    void rePlay();
    void showReportRound(int round);  // -1 removes the banner
    void openResultDialog();

    const std::shared_ptr<PersonalBattleData> battleData;
    BattleBackground* background = nullptr;
    BattleUILayer* battleUILayer = nullptr;
    BattleArt art;
    std::array<BattleTroop, 10> attackers, defenders;
    CCNode* infoPanel = nullptr;  // the card of the touched general, null without a touch

    bool isOpenTX;           // the player wants to see and hear the skills' effects
    float timeCoff;          // Fast or Slow
    bool isPlaying = false;  // true from the first step on
    bool seeResult = false;  // true once the player has skipped to the result; no further step is played

    // Loads the pictures and sounds for one step of the battle in each frame.
    void actionPreLoading(float);
    // Starts to play the steps.
    void actionPerform(float);

private:
    void initShiQiInfo();
    void touchAble(float);
    void closeInfoPanel();
    bool playStrategies();
    void nextPlayMastartStrateg(float);

    void waitDownloadRes(float);
    void placeTroops(bool isAttacker);
    void addBadge(const BattleTroop& troop, bool isAttacker, bool isHigh);

    BattleSteps m_steps{*this, art};
    CCProgress* m_progress = nullptr;
    size_t m_loadedSteps = 0;
    CCSprite* m_roundBanner = nullptr;
    int m_curRound = -1;
};
