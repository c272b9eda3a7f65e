// Replays the duel of two generals above the running scene. `G::reportId` names its record. Only one replay can be
// open.
#pragma once
#include <array>
#include <memory>
#include <string>

#include "scenes/battle/BattleArt.h"
#include "ui/Dialog.h"

class CCItemReportArea;
class CCLabelBMFont;
class CCNoticeLayer;
struct ChallengeBattle;

class CChallengeBattleSence : public Dialog {
public:
    // `result` is shown at the end of the duel. The close button posts the notification `closedNotice`.
    static void openChallengeBattleLayer(const std::string& result = "", const std::string& closedNotice = "",
                                         const std::string& color = "", const std::string& background = "");
    static void closeChallengeBattleLayer();
    static Weak<CChallengeBattleSence> challengeBattleLayer;  // null if no replay is open

    CChallengeBattleSence(const std::string& result, const std::string& closedNotice, const std::string& color,
                          const std::string& background);

private:
    enum Tag { Close, Skip, Replay, Share };
    struct Side {
        CCSprite *healthBar = nullptr, *fighter = nullptr;
        CCLabelBMFont* healthLabel = nullptr;
        CCPoint entrance, place;
        int fullHealth = 0;
        int64_t health = 0;
    };

    void OnClick(int tag) override;
    void menuCloseCallback(CCObject* sender) override;
    void resCheck(bool areThere);
    void waitBattle();
    void addSide(bool isAttacker);

    // The course of the duel: the fighters walk in and strike in turn. Then the result appears.
    void battleBegin(float = 0);
    void runEnd();
    void runRound();
    void runHurt(float);
    void attackEnd(CCNode* fighter);
    void hurtEnd();
    void showResult();
    void skipToResult();

    void stand(const Side& side);
    void showHealth(const Side& side);
    CCAnimation* getBattleAnimation(int index);
    CCAnimation* deathBy(size_t action);
    Side& strikerOf(size_t action) { return m_sides[action % 2]; }
    Side& victimOf(size_t action) { return m_sides[(action + 1) % 2]; }

    const std::string m_result, m_closedNotice, m_color, m_background;
    std::shared_ptr<ChallengeBattle> m_record;
    bool m_isAnswered = false;  // true when the download of the record has succeeded or failed
    BattleArt m_art;
    std::array<Side, 2> m_sides;  // the attacker, who strikes first, and the defender
    size_t m_actionIndex = 0;     // index of the next action
    int m_walkersLeft = 0;

    CCNoticeLayer* m_notices;
    CCMenuItem *m_skipItem = nullptr, *m_replayItem = nullptr, *m_shareItem = nullptr;
    CCLabelBMFont* m_roundLabel = nullptr;
    CCItemReportArea* m_reportArea = nullptr;
    CCSprite* m_banner = nullptr;
};
