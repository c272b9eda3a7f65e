// Rewards for recharging. The server sends two totals to reach, each with its rewards.
#pragma once
#include <array>

#include "state/Reward.h"
#include "ui/CCDialogBase1.h"

class ItemInfoPanel;
namespace Json {
class Value;
}

class CSupperFirstRechargeDialog : public CCDialogBase1 {
public:
    CSupperFirstRechargeDialog();

private:
    struct Level {
        uint32_t threshold = 0;
        std::vector<Reward> rewards;
        CCSprite* stamp = nullptr;
    };

    void readLevels();
    // Being static, it can't store anything in the dialog: the caller gets the rewards only
    // through the returned list.
    static std::vector<Reward> readRewards(const Json::Value& byType);
    void resCheck();
    void addLevel(int index);
    void addSlot(const Reward& reward, CCPoint at);
    void describe(const Reward& reward);
    void menuPanelCloseCallBack();
    void menuReceiveRewardCallBack();
    void showRewardMsg();

    // Both entries exist from the start, with threshold 0, no rewards and a null stamp, so the
    // size doesn't show whether the totals have been read. Valid indices are 0 and 1.
    std::array<Level, 2> m_levels;
    CCSprite* m_back = nullptr;
    CCMenuItem* m_panelClose = nullptr;
    ItemInfoPanel* m_itemPanel = nullptr;
};
