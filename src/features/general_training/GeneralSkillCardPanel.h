// Where the cards of a skill are won: the armies of hard campaigns that the player has passed. He goes there, or has
// all of them attacked, one after the other.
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
    size_t m_next = 0;      // to be attacked
    size_t m_answered = 0;  // of whom it is known how the battle ended
    CCMenuItem* m_oneKeyButton;
};
