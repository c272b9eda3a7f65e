// Base classes of older dialogs that are smaller than the screen. `CCDialogBase2` has a title. `CCDialogLayer` gets
// touches before all normal dialogs.
#pragma once
#include "ui/Dialog.h"

class CCDialogBase2 : public Dialog {
public:
    CCDialogBase2();
    CCLabel* getTitle() const { return m_title; }
    void setTitle(const std::string& text) { m_title->setString(text); }

private:
    CCLabel* m_title;
};

class CCDialogLayer : public Dialog {
public:
    CCDialogLayer();
};
