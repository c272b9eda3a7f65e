// Where the cards of a skill are won: the armies of hard campaigns that the player has passed. He can go
// there.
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

    void menuGotoCapCallBack(int campaignId);

    const Weak<CCDialogBase1> m_dialog;
    const Weak<GeneralSkillUpgradePanel> m_upgradePanel;
    std::vector<InstanceNpcInfo> m_stages;
};
