// The field of a replayed battle: it loads what the record needs, plays it step by step and opens the result at its
// end. Places on it are design points.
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
    static constexpr int Tag = 10;  // on its scene
    // All times of the replay are multiplied by one of these.
    static constexpr float Fast = 0.8f, Slow = 1.6f;

    CCPersonerBattleLayer(std::shared_ptr<PersonalBattleData> record, CCScene* scene);
    void onExit() override;
    // A finger on a troop shows who leads it.
    void ccTouchesBegan(const CCSet& touches) override;
    void ccTouchesEnded(const CCSet&) override { closeInfoPanel(); }
    void ccTouchesCancelled(const CCSet&) override { closeInfoPanel(); }

    // By its place from 1 to 9. Nobody stands on any other: those share the one before the first.
    BattleTroop& troop(bool isAttacker, int pos) {
        return (isAttacker ? attackers : defenders)[pos >= 1 && pos <= 9 ? size_t(pos) : 0];
    }
    // Nine figures, those of the attacker looking to the right.
    static CCSprite* getFZ(int soldierType, bool isAttacker);

    // Once everything is loaded: the strategies of the two lords, if they have any, then the first step.
    void startReplay();
    void startPlayAction();
    void rePlay();
    void showReportRound(int round);  // -1 for none
    void openResultDialog();

    const std::shared_ptr<PersonalBattleData> battleData;
    BattleBackground* background = nullptr;
    BattleUILayer* battleUILayer = nullptr;
    BattleArt art;
    std::array<BattleTroop, 10> attackers, defenders;
    CCNode* infoPanel = nullptr;  // of the general that is being touched; its `update` shows his present numbers

    bool isOpenTX;           // skills are seen and heard
    float timeCoff;          //
    bool isPlaying = false;  // the first step has begun
    bool seeResult = false;  // the player has gone on to the result: no further step is shown

    // In every frame until all is loaded; it ends with `startReplay`.
    void actionPreLoading(float);
    // The first step.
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
