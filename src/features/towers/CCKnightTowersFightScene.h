// The fight of a team against a boss of the prison. Each member sends his soldier through one of three gaps.
#pragma once
#include <map>

#include "features/towers/Towers.h"
#include "net/messages/towers_prison.h"
#include "ui/Dialog.h"
#include "ui/ScreenMedia.h"

class CCKnightTowersFightScene : public CCScene {
public:
    CCKnightTowersFightScene();

private:
    void resCheck();
};

class CCKnightTowersFightLayer : public CCLayer, public Widgets {
public:
    CCKnightTowersFightLayer();
    ~CCKnightTowersFightLayer() override;

private:
    CCAction* playBoss(int phase, int frames, int framesOfSeventh) const;
    void showState();
    void showHealth(int32_t damage);
    void updataCountDownDT(float = 0);
    void waitMemberRes(float);

    void OnClick(int aperture) override;
    void move(int aperture);
    void askAnew(float);
    void waitMoveRes();
    void strike(CCNode* walker, bool isOwn);
    void waitAttackBossRes();
    void waitRewardRes();

    const std::string m_bossSheetName = Towers::bossSheet(), m_bossFrames = Towers::bossArt() + "_2_";
    const SheetInUse m_walkerSheet{"Image/PlunderWar/LD_BLUE.plist"}, m_apertureSheet{"Image/PlunderWar/LD_CSZ.plist"},
        m_bossSheet{m_bossSheetName.c_str()};
    std::string m_bossName;
    int m_bossLevel, m_bossSoldierNum;

    std::vector<Protocol::KnightMoveInfo> m_roster;
    int64_t m_attackOrdinal = 1;  // number of the player's next attack

    CCSprite *m_healthBar, *m_boss;
    CCLabel *m_healthLabel, *m_countdownLabel, *m_slotLabels[Towers::TeamSize];
    std::map<std::string, Weak<CCNode>> m_walkers;  // the attackers' soldiers, by the texts of their labels
};

// Shows the result of the fight and its rewards.
class CCKnightTowersFightReward : public Dialog {
public:
    CCKnightTowersFightReward();

private:
    void build();
    void OnClick(int) override;
};
