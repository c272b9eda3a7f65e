// The entrance of the trials tower, where the player selects a floor.
#pragma once
#include "state/towers_floors.h"
#include "ui/CCDialogBase1.h"
#include "ui/ScreenMedia.h"

class CCTowerFightDialog : public CCDialogBase1 {
public:
    CCTowerFightDialog();

    CCSprite* m_floorPicture;  // the list of floors shows the picture of the selected floor here

private:
    enum { Enter, AutoRush, Walkthrough };
    void OnClick(int tag) override;
    void sendEnter();
    void entered();
    void closeAndOpen();

    int m_floor = G::curTowerLayerId;  // selected in the list of floors; -1 for none
    const SoundInUse m_collect{"Sound/5-Collect.mp3"};
};
