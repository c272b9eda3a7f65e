// The base class of older full-screen dialogs. It has a background, a close button and, if the dialog asks for it, a
// row of tabs that lead to related dialogs. This line makes a dialog available as a tab:
//
//     static const DialogTab<CCMedalDialog> NAMELESS{Tab::Medals};
#pragma once
#include "ui/Dialog.h"
#include "ui/Tab.h"

class CCDialogBase1 : public Dialog {
public:
    // During some events, the player can reset his generals to level 1 for a refund. A dialog of this class that opens
    // during such an event requests how much gold he has bought and spent, and which generals he has reset. The dialogs
    // about generals need these data. `asksForGenerals` = false prevents the request.
    explicit CCDialogBase1(bool asksForGenerals = true);
    ~CCDialogBase1() override;

    // Adds those tabs of the row that the player has unlocked. `current` is the tab of this dialog.
    void setDialogTopTag(const std::vector<Tab>& row, Tab current);
    void setDialogTopTag(Tab current) { setDialogTopTag(rowOf(current), current); }
    virtual int getUserDefTag() const { return 12345; }
    void menuCloseCallback(CCObject* sender = nullptr) override;
    void menuItemCallback(CCObject* sender);
    virtual void updateItems() {}  // for dialogs that list the player's items: shows the list again
    // Opens the dialog of a tab. `row` contains the tabs that it shows, normally those of `rowOf`.
    static void openTab(Tab tab, int z = 50) { openTab(tab, rowOf(tab), z); }
    static void openTab(Tab tab, const std::vector<Tab>& row, int z = 50);
    static std::vector<Tab> rowOf(Tab tab);
    static std::vector<Tab> rowWithout(Tab tab);  // the other tabs in the row of this tab
    // This row of tabs always contains the mall, which `rowOf` hides while `G::s_isSpecialVersion` is set.
    static inline const std::vector<Tab> rowWithMall{Tab::Storage, Tab::Resources, Tab::Mall,
                                                     Tab::Smithy,  Tab::Chests,    Tab::Utensils};
    // Closes this dialog and opens the one that shows the generals.
    void reloadView();

    // Records the dialogs that open between `beginRecordDlg` and `endRecordDlg`. `destroyRecordDlgs` removes them, for
    // example when the screen that has opened them closes.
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

// Registers a function that runs whenever `menuCloseCallback` closes a `CCDialogBase1`:
//     static const DialogClosed forget{[] { lastRow = 0; }};
class DialogClosed {
public:
    explicit DialogClosed(void (*call)());
};
