// The player recruits generals, and dismisses them.
#pragma once
#include "ui/CCDialogBase1.h"
#include "ui/ScreenMedia.h"

class CCGeneralsPanel;
class NewRecruitePanel;

class CCRecruitDialog : public CCDialogBase1 {
public:
    CCRecruitDialog();

private:
    void recruit();
    void askToDismiss();
    // Pass the id of the general just requested, so that his missing record can be noticed. After
    // a dismissal, 0 leaves out that check.
    void changed(uint32_t recruitedId = 0);
    void reloadGenerals();
    void showGenerals();
    void showAll();

    // Both panels are created in the constructor as children of the dialog.
    CCGeneralsPanel* m_generals;
    NewRecruitePanel* m_recruits;
    const SoundInUse m_sound{"Sound/23-With.mp3"};
};
