// The base class of older full-screen dialogs. It has a background and a close button. `setDialogTopTag` adds a row of
// tabs, which lead to related dialogs. This line makes a dialog available as a tab:
//
//     static const DialogTab<CCMedalDialog> NAMELESS{Tab::Medals};
#pragma once
#include "ui/Dialog.h"
#include "ui/Tab.h"

class CCDialogBase1 : public Dialog {
public:
    // During the events `Activity::Demotion` and `Activity::Rebuild`, the constructor asks the server which generals
    // the player can no longer reset (`Packet_S2C_RebuildGeneralInfo`). `asksForGenerals` = false prevents this.
    explicit CCDialogBase1(bool asksForGenerals = true);
    ~CCDialogBase1() override;

    // Adds those tabs of the row that the player has unlocked, and disables `current`.
    void setDialogTopTag(const std::vector<Tab>& row, Tab current);
    void setDialogTopTag(Tab current) { setDialogTopTag(rowOf(current), current); }
    // When the game offers to share a moment (`CCShareNodeLayer`), it closes the dialog with the `UsualTag`, unless one
    // with the `KeepsTag` is open.
    static constexpr int UsualTag = 12345, KeepsTag = 12346;
    virtual int getUserDefTag() const { return UsualTag; }
    void menuCloseCallback(CCObject* sender = nullptr) override;
    void menuItemCallback(CCObject* sender);
    virtual void updateItems() {}  // for dialogs that list the player's items: shows the list again
    // Opens the dialog of a tab. `row` is the row of tabs at its top, by default that of `rowOf`.
    static void openTab(Tab tab, int z = 50) { openTab(tab, rowOf(tab), z); }
    static void openTab(Tab tab, const std::vector<Tab>& row, int z = 50);
    static std::vector<Tab> rowOf(Tab tab);
    static std::vector<Tab> rowWithout(Tab tab);  // the other tabs in the row of this tab
    // The row of tabs for the storage, with the mall. `rowOf` leaves the mall out while `G::s_isSpecialVersion` is set.
    static inline const std::vector<Tab> rowWithMall{Tab::Storage, Tab::Resources, Tab::Mall,
                                                     Tab::Smithy,  Tab::Chests,    Tab::Utensils};
    // Closes this dialog and opens the one that shows the generals.
    void reloadView();

    // Records each `CCDialogBase1` that is created between `beginRecordDlg` and `endRecordDlg`. `destroyRecordDlgs`
    // removes these dialogs.
    static void beginRecordDlg();
    static void endRecordDlg();
    static void destroyRecordDlgs();

protected:
    CCMenu* m_closeMenu;

private:
    std::vector<Tab> m_row;
    static inline bool s_bNeedRecordDlg = false;
    static inline std::vector<CCDialogBase1*> s_recorded;
};

class DialogTabRow {
public:
    // Returns null if no dialog belongs to the tab.
    static CCDialogBase1* make(Tab tab);

protected:
    DialogTabRow(Tab tab, CCDialogBase1* (*build)());

private:
    const Tab m_tab;
    CCDialogBase1* (*const m_build)();
    const DialogTabRow* const m_next;
    static inline const DialogTabRow* s_all = nullptr;
};

template <class T>
class DialogTab : DialogTabRow, Opens<T> {
public:
    explicit DialogTab(Tab tab) : DialogTabRow(tab, []() -> CCDialogBase1* { return ::make<T>(); }) {}
};

// Registers a function that runs whenever `CCDialogBase1::menuCloseCallback` closes a dialog, but not when the player
// switches to another tab:
//     static const DialogClosed forget{[] { lastRow = 0; }};
class DialogClosed {
public:
    explicit DialogClosed(void (*call)());
};
