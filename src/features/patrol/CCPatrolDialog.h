// The player sends out patrols. The server draws an area, a place and a person, which decide the reward of the next
// patrol. The player can pay silver to have one of them drawn again.
#pragma once
#include "ui/CCDialogBase1.h"
#include "ui/ScreenMedia.h"

class CCNoticeLayer;
class PatrolInfoPanel;

class CCPatrolDialog : public CCDialogBase1 {
public:
    CCPatrolDialog();
    void OnClick(int tag) override;

    void AutoPatrol();  // called once the targets of the automatic patrol have been drawn
    void StopAutoPatrol();

private:
    enum Tag { Free = 1, Paid, Combinations, Automatic };

    void onPatrolAutoConfirm(const std::vector<std::string>& targets, int count);
    void askToPay();
    void pay();
    void setOut(CCMenuItem* button);
    void showDraw();
    void loadPotral();
    void showRewards();

    CCMenuItem *m_freeButton, *m_paidButton;
    CCNoticeLayer* m_notices;
    PatrolInfoPanel* m_infoPanel;
    CCLabel* m_autoCaption;
    bool awaitsDraw() const { return isAsking(S_2_C_PATROL_INFO); }
    const SoundInUse m_sound{"Sound/13-Rounds.mp3"};
};
