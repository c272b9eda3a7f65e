// What the skill of a general does, and a battle that shows it.
//
//     addToScene(make<CCSkillInfoDialog>(nullptr, generalId), 100);
#pragma once
#include "ui/Dialog.h"

class CCGeneralInfoPanelNew;

class CCSkillInfoDialog : public Dialog {
public:
    // The dialog around the panel makes way for the battle.
    CCSkillInfoDialog(CCGeneralInfoPanelNew* panel, int generalId);
    bool ccTouchBegan(CCTouch* touch) override;

private:
    void menuCallBack(CCObject*);
    void runBattleSence();

    const int m_generalId;
    const Weak<CCGeneralInfoPanelNew> m_opener;
    CCNode* m_panel = nullptr;
};
