// Confidants and the generals whom they are bound to, a pair in each row. Somebody who is dropped on a row joins it;
// two taps part them. Two more rows can be bought.
#pragma once
#include "net/messages/bosom_formations.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/DoubleTap.h"

class MyMenu;

class BosmFriendFormationList : public CCDialogViewUiExt {
public:
    BosmFriendFormationList();
    int rowAt(CCPoint onScreen) const;  // from 0, -1 for none

private:
    CCSize OnInit() override;
    void OnClick(int row) override;
    void menuTagCallback(int row);
    void buy();

    std::vector<CCMenuItem*> m_rowItems;
    std::vector<CCNode*> m_marks;
    DoubleTap m_taps{2};
};

class BosmFriendFormation : public CCLayer, public Widgets {
public:
    BosmFriendFormation();
    int rowAt(CCPoint onScreen) const { return m_rowList ? m_rowList->rowAt(onScreen) : -1; }
    void bind(int row, uint32_t id, bool isFriend);

private:
    void load();
    void updateBosmInfo();

    CCSprite* m_back;
    BosmFriendFormationList* m_rowList = nullptr;
    Protocol::Packet_C2S_BosomFriendBindGeneral m_asked;
};
