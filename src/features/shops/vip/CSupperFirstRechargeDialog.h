// Rewards for a new player's recharges. The server sends two totals to reach, each with its rewards.
#pragma once
#include <array>

#include "config/Reward.h"
#include "ui/CCDialogBase1.h"

class ItemInfoPanel;
namespace Json {
class Value;
}

class CSupperFirstRechargeDialog : public CCDialogBase1 {
public:
    CSupperFirstRechargeDialog();

private:
    struct rewardInfo : Reward {
        bool perLevel = false;  // true if the amount is multiplied by the level of the main building
    };
    struct Level {
        uint32_t threshold = 0;
        std::vector<rewardInfo> rewards;
        CCSprite* stamp = nullptr;
    };

    void readLevels();
    static std::vector<rewardInfo> readRewards(const Json::Value& byType);
    void resCheck();
    void addLevel(int index);
    void addSlot(const rewardInfo& reward, CCPoint at);
    void describe(const rewardInfo& reward);
    void menuPanelCloseCallBack();
    void menuReceiveRewardCallBack();
    void showRewardMsg();

    std::array<Level, 2> m_levels;
    CCSprite* m_back = nullptr;
    CCMenuItem* m_panelClose = nullptr;
    ItemInfoPanel* m_itemPanel = nullptr;
};
