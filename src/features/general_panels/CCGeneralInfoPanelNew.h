// Shows one general: his portrait and his data. The panel scrolls.
//
//     m_generalPanel = add(this, make<CCGeneralInfoPanelNew>(this), {143, 59}, 5);
//     m_generalPanel->updateGeneralInfo(generalId);
#pragma once
#include "engine/CCLayer.h"
#include "engine/CCScrollView.h"
#include "features/general_panels/GeneralView.h"

class CCGeneralInfoPanelNew;
class TextTip;

class CCGeneralInfoPanelList : public CCScrollView {
public:
    CCGeneralInfoPanelList(CCGeneralInfoPanelNew* panel, CCPoint at, CCSize view, float height);
    bool ccTouchBegan(CCTouch* touch) override;
    void ccTouchEnded(CCTouch* touch) override;

    CCNode* const content;

private:
    CCGeneralInfoPanelNew* const m_panel;
};

class CCGeneralInfoPanelNew : public CCLayer, public GeneralView {
public:
    CCGeneralInfoPanelNew() : CCGeneralInfoPanelNew(nullptr, true) {}  // for the arena's shop
    explicit CCGeneralInfoPanelNew(CCDialogBase1* owner) : CCGeneralInfoPanelNew(owner, false) {}

    // `m_list` calls these functions when a finger touches the list, and when the finger lifts.
    void touchHelp(CCPoint at);
    void touchCheck();
    void touchEnd() { hideTips(); }

private:
    CCGeneralInfoPanelNew(CCDialogBase1* owner, bool isInArena);
    void show(const GeneralDetails& general) override;
    void followRecord(float);
    void hideTips() override;
    void decompositionCallback(CCObject* sender);
    void ganeralLinkCallback(CCObject*);
    void generalSkillUpgrade(CCObject*);
    void bingliLblClick(CCObject*);

    const bool m_isInArena;
    uint32_t m_shownId = 0;  // id of the displayed general
    CCGeneralInfoPanelList* m_list;
    CCMenuItem *m_linkButton, *m_skillButton;
    CCMenuItemLabel* m_soldiersButton = nullptr;
    TextTip* m_helpTip;
};
