// Raises the level of a general's skill. This costs cards for this kind of skill, or common cards, which fit every
// skill.
#pragma once
#include "config/CCXMLData.h"
#include "ui/Dialog.h"

class CCDialogBase1;

class GeneralSkillUpgradePanel : public Dialog {
public:
    GeneralSkillUpgradePanel(uint32_t generalId, CCDialogBase1* opener);

private:
    enum { Close = 1, Upgrade, ShowCampaigns, OwnCards = 1000, CommonCards = 2000 };

    void OnClick(int tag) override;
    void addCards(CCNode* area, CCMenu* menu, const CCXMLData& card);
    void updateSkillDesInfoExt();
    void menuUpGradeCallBack();
    void menuShowCampaignCallBack();

    const uint32_t m_generalId;
    const Weak<CCDialogBase1> m_opener;
    int m_skillId = 0, m_level = 0, m_cardId = 0;
    CCLabel *m_titleLabel = nullptr, *m_levelLabel = nullptr, *m_textLabel = nullptr;
    struct Cards {
        CCMenuItem* box;
        CCMenuItemLabel* count;
    };
    Cards m_own{}, m_common{};
};
