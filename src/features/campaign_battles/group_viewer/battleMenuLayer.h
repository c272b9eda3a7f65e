// The overlay of a group battle: the titles of both sides, the buttons, the opening animation and the result.
#pragma once
#include <array>

#include "ui/Widgets.h"

class BattleReportLayer;
class BattleWinNumLayer;
class CCGroupBattleSence;
class CCItemReportArea;
struct GroupReplay;

class battleMenuLayer : public CCLayer, Widgets {
public:
    explicit battleMenuLayer(CCGroupBattleSence* scene);
    // Adds the list of duels above this layer. If the battle has the newer kind of record, also adds the board of the
    // best teams.
    void addOverlays();

    void updateTitle();
    void showResult();
    BattleWinNumLayer* winNumLayer() const { return m_winNumLayer; }  // null for an older record

private:
    enum Tag { Skip = 1, List, Replay, Exit, Share };
    void OnClick(int tag) override;
    void animSchedule(float);
    void showReward();
    void showEndButtons(bool on);
    void slideList();
    void showWinNumLayer(bool on);
    void replay();

    CCGroupBattleSence* const m_scene;
    const GroupReplay& m_battle;
    CCMenuItem *m_skipItem, *m_replayItem, *m_listItem, *m_exitItem, *m_reportItem, *m_winNumItem = nullptr;
    CCItemReportArea* m_reportArea;
    std::array<CCLabel*, 2> m_titles;
    CCNode* m_result;
    BattleReportLayer* m_reportLayer = nullptr;
    BattleWinNumLayer* m_winNumLayer = nullptr;
};
