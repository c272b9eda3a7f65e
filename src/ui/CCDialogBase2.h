// Base classes of older dialogs. `CCDialogBase2` has a title. `CCDialogLayer` gets touches before most other dialogs.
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
