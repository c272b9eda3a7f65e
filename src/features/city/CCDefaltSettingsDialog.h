// Which kinds of gold cost the player wants to be asked about no more: one by one, or all at once.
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
