// The assistant, and the list of what she is to do. Nothing counts before it is saved.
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
