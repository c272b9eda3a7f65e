// The column of the player's generals at the left of every dialog that works on one of them. What stands beside it
// follows the choice:
//
//     m_generals = add(this, make<CCGeneralsPanel>(CCPoint{12, 11}), {12, 11});
//     m_generals->follow({m_slots, &MenuLayer::updateGeneralItems});
//     m_generals->loadGenerals();
//
// Going from one of these dialogs to the next keeps the choice; the close button forgets it.
#pragma once
#include "ui/IconGrid.h"

class CCLabelBMFont;
namespace Protocol {
struct SGeneralInfo;
}

class CCGeneralsPanel : public CCLayer, public Widgets {
public:
    // One that is not the main column of its dialog leaves the choice of the others alone.
    explicit CCGeneralsPanel(CCPoint at, bool isMain = true);
    ~CCGeneralsPanel() override;
    void onExit() override;

    static inline CCGeneralsPanel* pThis = nullptr;  // the main column that was opened last
    static void forgetChoice();

    void follow(Callback<uint32_t> follower) { m_followers.push_back(std::move(follower)); }
    // Lists the player's own as soon as they are known.
    void loadGenerals(Callback<> listed = nullptr);
    void updateGenerals(const std::vector<Protocol::SGeneralInfo*>& generals);
    // The player's confidants in place of his generals, whose choice waits for them.
    void updateBosomFriend();
    void updateGeneralInfo();  // when something about the chosen one has changed
    uint32_t getSelected() const { return m_selected; }
    int getSelectedIndex() const { return m_selectedIndex; }
    void select(int index) { m_grid->choose(index); }

    void setGeneralStatus(uint32_t generalId, bool isMarked);
    void setGeneralEqNumIconStatus(uint32_t generalId);  // how much he wears
    void setGeneralInFormation();                        // marks those who fight in the one in use

    // How many there are below the list, of how many there may be: called first before the list is there.
    void updateGeneralNums();
    void updateTrainNums();
    void updateSeaTrainNums();

    // For those that drag generals out of the column.
    uint32_t getFingerOnGeneral() const { return m_grid ? m_grid->pressed() : 0; }
    void forgetTouch() {
        if (m_grid) m_grid->forgetTouch();
    }

private:
    void list(std::function<void(IconGrid&)> fill);
    void choose(int index);
    void becameGreater();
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
