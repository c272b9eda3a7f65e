// The three tabs of the harem. Each has a list on the left side, and details on the right side.
#pragma once
#include "features/harem/Harem.h"
#include "ui/CCDialogBase1.h"

class BeautyPage : public CCDialogBase1 {
protected:
    BeautyPage();
    void addFooter(float backX, float helpX);
    void addListTitle(const char* key);

    CCMenu* m_menu;
    CCSprite* m_listPanel = nullptr;
    Harem::List* m_list = nullptr;
};

class BosomFriendsPage : public BeautyPage {
public:
    void refreshWoman();
    virtual void showSums() {}  // for pages with the total bonuses from all confidants: updates them

protected:
    BosomFriendsPage();
    virtual void build();
    virtual void addSummary(CCPoint) {}
    CCMenuItem* addOneKeyFind();

private:
    void chooseWoman(int id);
    void byeCallback(bool withGold);
    void sayGoodbye(int id, bool withGold);
    void oneKeyFindCallback();

    CCLabel* m_numLabel = nullptr;
    int m_chosenWomanId = 0;
};

class AttributeDialog : public BosomFriendsPage {
    void build() override;
    void addSummary(CCPoint at) override;
    void showSums() override;

    CCSprite* m_sums = nullptr;
};

class IntimateDialog : public BosomFriendsPage {
public:
    static constexpr int Tag = 44;

private:
    void build() override;
};

// Lists all beauties to whom the player has talked.
class BeautyListDialog : public BeautyPage {
public:
    BeautyListDialog();
    void refreshBeauties();
};
