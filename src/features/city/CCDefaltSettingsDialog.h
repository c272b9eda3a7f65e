// The player selects the kinds of gold cost for which he doesn't want to be asked any more.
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
