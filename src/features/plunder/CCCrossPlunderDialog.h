// The lobby of the plunder across servers. During the war, it stays open below the battlefield.
#pragma once
#include "features/plunder/CrossPlunder.h"
#include "ui/CCDialogUiExt.h"

class CCCrossPlunderDialog : public CCDialogUiExt<CCCrossPlunderDialog> {
public:
    static int getMyBattleType();  // the player's group: 1 or 2

private:
    void OnInit() override;
    void OnTick() override;
    void OnClick(int tag) override;
    bool OnCmdIdObserverImmediately(int id) override;
    bool OnCmdIdObserver(int id) override;
    void OnOKDialog(int box, bool ticked, bool cancelled) override;

    void addGroup(int group, const char* panel, const char* picture, const char* key, float x);
    void showCounts();
    void enterField();
    void changeSignUp(uint8_t from, uint8_t to, int change);
    void tickTimeLoadChallengeNum(float);
    void leaveUnanswered(float);

    const CrossPlunder::Sheets m_sheets;
    std::optional<uint8_t> m_status;
    Weak<CCOKDialog> m_call;        // asks the player whether he wants to enter the battlefield
    std::array<int, 2> m_counts{};  // number of players who have signed up, by group
    CCLabel* m_countdownLabel = nullptr;
    std::array<CCLabel*, 2> m_countLabels{};
};
