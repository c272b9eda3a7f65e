// The older full-screen dialogs: a picture over the whole screen, a close button, and on demand a row of tabs to the
// dialogs that belong together.
//
//     static const DialogTab<CCMedalDialog> NAMELESS{Tab::Medals};
#pragma once
#include "ui/Dialog.h"
#include "ui/Tab.h"

class CCDialogBase1 : public Dialog {
public:
    // Most ask for the generals anew while the server has some of them demoted.
    explicit CCDialogBase1(bool asksForGenerals = true);
    ~CCDialogBase1() override;

    // Shows those tabs that the player has reached; `current` is this dialog's own.
    void setDialogTopTag(const std::vector<Tab>& row, Tab current);
    void setDialogTopTag(Tab current) { setDialogTopTag(rowOf(current), current); }
    virtual int getUserDefTag() const { return 12345; }
    void menuCloseCallback(CCObject* sender = nullptr) override;
    void menuItemCallback(CCObject* sender);
    virtual void updateItems() {}  // the player's items have changed in a dialog above this one
    // Opens the dialog of a tab, in its usual row or in another.
    static void openTab(Tab tab, int z = 50) { openTab(tab, rowOf(tab), z); }
    static void openTab(Tab tab, const std::vector<Tab>& row, int z = 50);
    static std::vector<Tab> rowOf(Tab tab);
    static std::vector<Tab> rowWithout(Tab tab);  // the others of its usual row
    // Also in the edition that hides the mall from the usual row.
    static inline const std::vector<Tab> rowWithMall{Tab::Storage, Tab::Resources, Tab::Mall,
                                                     Tab::Smithy,  Tab::Chests,    Tab::Utensils};
    // Goes to the generals and their tabs.
    void reloadView();

    // A screen that opens such dialogs and must take them with it lets them be recorded between the first two.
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
    // Null where no dialog has the tab.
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

// Called whenever the player closes such a dialog: static const DialogClosed forget{[] { lastRow = 0; }};
class DialogClosed {
public:
    explicit DialogClosed(void (*call)());
};
