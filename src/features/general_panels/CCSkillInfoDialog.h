// Explains a general's skill, and plays a battle that demonstrates it.
//
//     addToScene(make<CCSkillInfoDialog>(nullptr, generalId), 100);
#pragma once
#include "ui/Dialog.h"

class CCGeneralInfoPanelNew;

class CCSkillInfoDialog : public Dialog {
public:
    // Calls `closeDialog` of `panel` when the sample battle that shows the skill starts. `panel` can be null.
    CCSkillInfoDialog(CCGeneralInfoPanelNew* panel, int generalId);
    bool ccTouchBegan(CCTouch* touch) override;

private:
    void menuCallBack(CCObject*);
    void runBattleSence();

    const int m_generalId;
    const Weak<CCGeneralInfoPanelNew> m_opener;
    CCNode* m_panel = nullptr;
};
