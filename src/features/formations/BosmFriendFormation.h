// Confidants and the generals whom they are bound to, a pair in each row. Somebody who is dropped on a row joins it;
// two taps part them. Two more rows can be bought.
#pragma once
#include <map>

#include "net/messages/bosom_formations.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/DoubleTap.h"

class MyMenu;

class BosmFriendFormationList : public CCDialogViewUiExt {
public:
    // Called with the row whose pair is to part, and when another one is to be bought.
    BosmFriendFormationList(Callback<int> parted, Callback<> offered);
    int rowAt(CCPoint onScreen) const;  // from 0, -1 for none
    void scrollLike(const BosmFriendFormationList& former);

private:
    CCSize OnInit() override;
    void OnClick(int row) override;
    void menuTagCallback(int row);

    const Callback<int> m_parted;
    const Callback<> m_offered;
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
    void bound();
    void ask(int row, const Protocol::BosomFriendBinding& pair);
    void offerPair();

    CCSprite* m_back;
    BosmFriendFormationList* m_rowList = nullptr;
    // What the player has last asked for, by its row. Earlier answers don't know it.
    std::map<int, Protocol::BosomFriendBinding> m_asked;
};
