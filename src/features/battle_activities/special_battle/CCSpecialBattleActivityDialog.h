// The special battle. Each battle uses up one battle order, and brings one of the rewards that the player has chosen.
#pragma once
#include <deque>

#include "state/Reward.h"
#include "ui/CCDialogUiExt.h"
#include "ui/ScreenMedia.h"

class CCProgressBar;

class CCSpecialBattleActivityDialog : public CCDialogUiExt<CCSpecialBattleActivityDialog> {
public:
    CCSpecialBattleActivityDialog();
    ~CCSpecialBattleActivityDialog() override;

    void sendBuyOrderMsg(int orderCount, int64_t goldCost);
    void beginBattle(int count);
    void changeReward(int option);

private:
    enum Tag { Leave = 1, Battle, Buy, FirstBox, Stop = 9, Explain, FirstSlot = 1000 };

    void OnInit() override;
    void OnInitUi();
    void load();
    void OnInitScrollView(std::vector<InitViewStu>& views) override;
    void OnTick() override;
    void OnClick(int tag) override;
    bool OnCmdIdObserverImmediately(int id) override;
    bool OnCmdIdObserver(int id) override;

    void showOrders();
    void showBoxes();
    void showSlots();
    void openBox(size_t box);
    void chooseReward(size_t slot);

    void runBattleAnimal(float);
    void battleFought();
    void changeBattleBtnState(bool idle);
    void addRewardInfo(const std::string& line);

    const SheetInUse m_sheet{"Image/TowerPicture.plist"};
    std::deque<std::string> m_rewardLog;
    std::vector<std::vector<Reward>> m_slotRewards;  // by slot and option
    CCMenu* m_menu = nullptr;
    CCProgressBar* m_progressBar = nullptr;
    CCLabel *m_orderCountLabel = nullptr, *m_progressTipLabel = nullptr, *m_countdownLabel = nullptr,
            *m_messageLabel = nullptr;
    CCMenuItem *m_battleButton = nullptr, *m_stopButton = nullptr;
    std::vector<CCMenuItem*> m_boxButtons, m_slotButtons;  // a slot's button is null until the slot has a reward
    size_t m_selectedSlot = 0;
    std::optional<std::array<uint32_t, 10>> m_chosenRewards;
    int m_autoBattlesLeft = 0;  // including the current one
    bool m_hasDetails = false, m_hasState = false;
};
