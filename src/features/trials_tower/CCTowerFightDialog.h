// The door of the trials tower: the floor that is chosen can be entered, rushed through or looked up.
#pragma once
#include "ui/CCDialogBase1.h"
#include "ui/ScreenMedia.h"

class CCTowerFightDialog : public CCDialogBase1 {
public:
    CCTowerFightDialog();

    CCSprite* m_floorPicture;  // the list of floors shows the chosen one on it

private:
    enum { Enter, AutoRush, Walkthrough };
    void OnClick(int tag) override;
    void sendEnter();
    void entered();
    void closeAndOpen();

    const SoundInUse m_collect{"Sound/5-Collect.mp3"};
};
