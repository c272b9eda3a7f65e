// Shows a stage of the ancient battle, with an enemy for each member of the team. Open the dialog when the server has
// sent the stage.
#pragma once
#include "features/ancient_battle/AncientBattle.h"
#include "state/ancient_battle.h"
#include "ui/CCDialogUiExt.h"

class CCAncientBattleItemDialog : public CCDialogUiExt<CCAncientBattleItemDialog> {
public:
    explicit CCAncientBattleItemDialog(int ownClearedStages) : m_ownClearedStages(ownClearedStages) {}

private:
    enum Tag { Back = 1, FirstAttack, SecondAttack, Buy, FirstPortrait = 100 };
    enum State { NotFought, Won, Lost };

    void OnInit() override;
    void OnClick(int tag) override;
    bool OnCmdIdObserver(int id) override;
    void CreateEnemyitem(int index);
    void addAction(Tag tag, const char* frames, float x, const char* caption);
    void checkGenerals(uint32_t mode);
    void attack(uint32_t mode);
    void offerAttack();
    void replay();

    const int m_ownClearedStages;
    const Protocol::Packet_S2C_CrossInstanceLookup m_stage = G::s_crossInstanceLookup;
    int m_ownState = NotFought;
    CCSprite* m_backSprite = nullptr;
    CCMenu* m_menu = nullptr;
};
