// Lists the armies that drop cards for a skill, in the hard campaigns that are open to the player. From VIP level 6 on,
// he can attack them all with one tap.
#pragma once
#include <string>
#include <vector>

#include "ui/PanelDialog.h"

class CCDialogBase1;
class GeneralSkillUpgradePanel;

class GeneralSkillCardPanel : public PanelDialog {
public:
    GeneralSkillCardPanel(int skillId, CCDialogBase1* dialog, GeneralSkillUpgradePanel* upgradePanel);

private:
    struct InstanceNpcInfo {
        int campaignId, armyId;
        std::string campaignName, armyName;
    };
    class List;

    void OnClick(int) override { menuOneKeyBattleCallBack(); }
    void menuGotoCapCallBack(int campaignId);
    void menuOneKeyBattleCallBack();
    void attackNext(float = 0);
    void updateGetBattleNum();
    void updateOneKeyBattleState();
    void refused();

    const Weak<CCDialogBase1> m_dialog;
    const Weak<GeneralSkillUpgradePanel> m_upgradePanel;
    std::vector<InstanceNpcInfo> m_stages;
    size_t m_next = 0;      // index of the next army to attack
    size_t m_answered = 0;  // index after the last army whose result has arrived
    CCMenuItem* m_oneKeyButton;
};
