// The player selects the questions that the game shouldn't ask any more.
#pragma once
#include "ui/Dialog.h"

class CCDefaultSettingLayer;

class CCDefaltSettingsDialog : public Dialog {
public:
    CCDefaltSettingsDialog();

private:
    void preload(float);
    void allCallback();
    void tickAllBox();

    CCMenu* m_buttonMenu;
    CCMenuItem* m_allBox = nullptr;
    CCDefaultSettingLayer* m_settingList = nullptr;
};
