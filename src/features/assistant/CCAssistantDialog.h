// The player chooses what his assistant does. Most changes take effect only when he saves them.
#pragma once
#include "ui/Dialog.h"

class CCAssistantScroll;

class CCAssistantDialog : public Dialog {
public:
    CCAssistantDialog();
    void menuCloseCallback(CCObject* sender = nullptr) override;

private:
    void waitRes();
    void menuSaveConfig();
    void askToDiscard();
    void discard();

    CCAssistantScroll* m_list = nullptr;
};
