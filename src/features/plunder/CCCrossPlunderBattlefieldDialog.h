// The battlefield of the plunder across servers. The player sends his army along one of five lanes, and uses skills.
// The armies plunder the stores at the ends of the lanes.
#pragma once
#include "engine/lastTouch.h"
#include "features/plunder/CrossPlunderMarch.h"
#include "features/plunder/CrossPlunderPanels.h"
#include "ui/DoubleTap.h"

class CCCrossPlunderBattlefieldDialog : public CCDialogUiExt<CCCrossPlunderBattlefieldDialog> {
public:
    // Closes the battlefield with its panels, and the lobby below it.
    void menuCloseCallback(CCObject* = nullptr) override;
    const CrossPlunderMarch& march() const { return *m_march; }

private:
    struct BattleResInfo {
        CCNode* effect;
        CCLabel* timeLabel;
        int64_t endTime;
    };

    void OnInit() override;
    void OnTick() override;
    void OnClick(int tag) override;
    bool OnCmdIdObserverImmediately(int id) override;
    bool OnCmdIdObserver(int id) override;

    void addLeaveButton(float = 0);
    void buildField();
    void beginAndEndPostion();
    void takeTimes();
    void showHistory();
    void addHistoryRecord(const Protocol::PlunderWarId& winner, const Protocol::PlunderWarId& loser, uint64_t battleId);
    void showPlunder(const Protocol::PlunderWarPlunderRes& plunder);
    void showPoints();
    void refillPoints();
    void refreshAllWidgets(float);

    void calLBackTouchCsz(CCObject* circle);
    void OnSkillRelease(int ident);
    void releaseSkillEnd();
    void refuseSkill(const char* key);
    bool isCoolingDown() const;
    int64_t secondsLeft() const;

    const CrossPlunder::Sheets m_sheets;
    CrossPlunderMarch* m_march = nullptr;
    CCMenu* m_menu = nullptr;
    Weak<CCCrossPlunderInformationDialog> m_information;
    Weak<CCCrossPlunderHistoryDialog> m_history;
    // The stores, first those of side 1. Empty until the server has sent the times of the war.
    std::vector<BattleResInfo> m_resPoints;
    Protocol::Packet_S2C_CrossServerPlunderWarSynCredit m_credit;
    int m_mySide = 0;  // 1 or 2, or 0 while it is unknown
    DoubleTap m_taps{DoubleTapSeconds};
    bool m_skillArmed = false, m_hasHistory = false;
};
