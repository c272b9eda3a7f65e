// A column of the player's generals in a dialog. The widgets beside it follow the selection:
//
//     m_generals = add(this, make<CCGeneralsPanel>(CCPoint{12, 11}), {12, 11});
//     m_generals->follow({m_slots, &MenuLayer::updateGeneralItems});
//     m_generals->loadGenerals();
//
// The next such dialog starts with the same selection. But the close button of a `CCDialogBase1` resets it.
#pragma once
#include "ui/IconGrid.h"

class CCLabelBMFont;
namespace Protocol {
struct SGeneralInfo;
}

class CCGeneralsPanel : public CCLayer, public Widgets {
public:
    // If `isMain` is true, the column of generals in the next dialog normally starts with the same selection as this
    // column.
    explicit CCGeneralsPanel(CCPoint at, bool isMain = true);
    ~CCGeneralsPanel() override;
    void onExit() override;

    static inline CCGeneralsPanel* pThis = nullptr;  // the main column that was opened last; null once it has closed
    static void forgetChoice();

    void follow(Callback<uint32_t> follower) { m_followers.push_back(std::move(follower)); }
    // Lists the player's generals when the server has sent them, then runs `listed`.
    void loadGenerals(Callback<> listed = nullptr);
    void updateGenerals(const std::vector<Protocol::SGeneralInfo*>& generals);
    // Lists the player's confidants, the women who fight beside his generals. `updateGenerals` lists the generals again
    // and restores the selection.
    void updateBosomFriend();
    // Runs the callbacks that `follow` has registered. Call it after the selected general's data has changed.
    void updateGeneralInfo();
    uint32_t getSelected() const { return m_selected; }
    int getSelectedIndex() const { return m_selectedIndex; }
    void select(int index) { m_grid->choose(index); }

    void setGeneralStatus(uint32_t generalId, bool isMarked);
    void setGeneralEqNumIconStatus(uint32_t generalId);  // shows how much equipment the general wears
    void setGeneralInFormation();                        // marks the generals in the active formation

    // These functions show a number and its limit below the list. Call one of them before the list is filled. Otherwise
    // the list would cover the number.
    void updateGeneralNums();
    void updateTrainNums();
    void updateSeaTrainNums();

    // For dialogs that drag persons out of the column. The first function returns the id of the person under the
    // finger, or 0.
    uint32_t getFingerOnGeneral() const { return m_grid ? m_grid->pressed() : 0; }
    void forgetTouch() {
        if (m_grid) m_grid->forgetTouch();
    }

private:
    void list(std::function<void(IconGrid&)> fill);
    void choose(int index);
    void listAgain();
    void markMainGeneral();
    void addCell(IconGrid& grid, uint32_t generalId);
    void showNums(size_t there, int most);
    void addGeneralPos(CCObject*);
    void buyGeneralPos();
    void boughtGeneralPos();

    const CCPoint m_at;
    const bool m_isMain;
    CCLabel* m_titleLabel;
    CCLabelBMFont* m_numsLabel;
    bool m_countsGenerals = false, m_listsFriends = false;
    IconGrid* m_grid = nullptr;
    std::vector<Callback<uint32_t>> m_followers;
    uint32_t m_selected = 0;
    int m_selectedIndex;
};
