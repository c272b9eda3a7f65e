// Binds confidants, women who fight beside the player's generals, to one general each. Each row shows one pair.
#pragma once
#include <map>

#include "net/messages/bosom_formations.h"
#include "ui/CCDialogViewUiExt.h"
#include "ui/DoubleTap.h"

class MyMenu;

class BosmFriendFormationList : public CCDialogViewUiExt {
public:
    // `parted` gets the row whose pair the player separates. `offered` is called when he wants to buy a row.
    BosmFriendFormationList(Callback<int> parted, Callback<> offered);
    int rowAt(CCPoint onScreen) const;  // 0 for the first row, -1 if no row lies there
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
    // The last pair that the player has requested for each row. The next change must start from it, because
    // `s_bosomFriendBindGeneral` is outdated until the server has answered.
    std::map<int, Protocol::BosomFriendBinding> m_asked;
};
