// Shows the souls of a general, and those that the player owns.
#pragma once
#include "ui/Dialog.h"

class CCGeneralSoulDialog;
class CCGeneralsPanel;
class CCLabelBMFont;

class CCAppendGeneralSoulDialog : public Dialog {
public:
    CCAppendGeneralSoulDialog();
    void setGeneralSoulDialogRef(CCGeneralSoulDialog* dialog);

private:
    void addSlots();
    void updataSoulInfo(uint32_t generalId);
    void showOwned();
    void updataInfo();

    struct Slot {
        CCMenuItem* button;
        CCLabel* level;
        CCSprite* fill;
    };
    CCGeneralsPanel* m_generalsPanel;
    CCSprite* m_portrait;
    std::array<Slot, 4> m_slots{};
    std::array<CCLabelBMFont*, 4> m_soulCountLabels{};
    CCRect m_fillFrameRect;
    // The soul screen sets this through `setGeneralSoulDialogRef` only after this dialog has been
    // put into the scene, so it is still empty in the constructor. The reference is weak, so it
    // doesn't keep that screen alive.
    Weak<CCGeneralSoulDialog> m_generalSoulDialog;
};
