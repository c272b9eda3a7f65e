// The older full-screen dialogs: a picture over the whole screen, a close button, and on demand a row of tabs to the
// dialogs that belong together.
//
//     static const DialogTab<CCMedalDialog> NAMELESS{17};      // the number under which the rows of tabs know it
#pragma once
#include "ui/Dialog.h"

class CCDialogBase1 : public Dialog {
public:
    // Most ask for the generals anew while the server has some of them demoted.
    explicit CCDialogBase1(bool asksForGenerals = true);
    ~CCDialogBase1() override;

    // Shows those tabs that the player has reached; the one whose id is `current` belongs to this dialog.
    virtual void setDialogTopTag(const std::vector<std::string>& menuIds, const std::string& current);
    virtual int getUserDefTag() const { return 12345; }
    void menuCloseCallback(CCObject* sender = nullptr) override;
    void menuItemCallback(CCObject* sender);
    virtual void updateItems() {}  // the player's items have changed in a dialog above this one
    // Opens the dialog of the current tab, with the row that it stands in.
    static void openTab(const std::string& current, const std::vector<std::string>& menuIds, int z = 50);
    static std::vector<std::string> tabsOfGenerals();
    static std::vector<std::string> tabsOfItems();
    // Goes to the generals and their tabs.
    void reloadView();

    // A screen that opens such dialogs and must take them with it lets them be recorded between the first two.
    static void beginRecordDlg();
    static void endRecordDlg();
    static void destroyRecordDlgs();

protected:
    CCMenu* m_closeMenu;

private:
    std::vector<std::string> m_menuIds;
    std::string m_current;
    static inline bool s_bNeedRecordDlg = false;
    static inline std::vector<CCDialogBase1*> s_recorded;
};

class DialogTabRow {
public:
    // Null where no dialog has the number.
    static CCDialogBase1* make(int number);

protected:
    DialogTabRow(int number, CCDialogBase1* (*build)());

private:
    const int m_number;
    CCDialogBase1* (*const m_build)();
    const DialogTabRow* const m_next;
    static inline const DialogTabRow* s_all = nullptr;
};

template <class T>
class DialogTab : DialogTabRow, Opens<T> {
public:
    explicit DialogTab(int number) : DialogTabRow(number, []() -> CCDialogBase1* { return ::make<T>(); }) {}
};

// Called whenever the player closes such a dialog: static const DialogClosed forget{[] { lastRow = 0; }};
class DialogClosed {
public:
    explicit DialogClosed(void (*call)());
};
